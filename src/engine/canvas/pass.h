// Everything that is drawn onto one target, in its order: the window, or one surface.
//
// A pass remembers the frame before. When the same lists come in the same order and none has changed, there is nothing
// to do; else what stayed as it was is copied from the last frame's vertices, and only the rest is traced anew.
#pragma once
#include "engine/canvas/changes.h"
#include "engine/canvas/painter.h"

class ScreenCopy;

class Pass {
 public:
  struct Entry {
    DrawList* list;
    const ScreenCopy* copy;  // none for what draws
    int z;
    uint16_t layer, clip;
    uint32_t place = 0;      // on the way through the tree: what is equal else keeps that order
    bool operator==(const Entry&) const = default;
  };

  void begin();
  uint16_t add_clip(uint16_t outer, const Transform& place, Rect bounds, float radius, Sides fades);
  const CutOff& clip(uint16_t number) const { return clips_[number]; }
  void add(const Entry& entry);
  size_t mark() const { return entries_.size(); }
  // What came after `from` is drawn before what came after `to`.
  void put_before(size_t to, size_t from) { std::rotate(entries_.begin() + long(to), entries_.begin() + long(from), entries_.end()); }
  void end();                                   // all that is drawn has been added

  bool asks() const { return changed_; }        // for a frame: what can be seen is not what it was
  // True when there is something new to send. Whoever wants to know where the frame differs from the last one gives the picture's squares,
  // and then calls add_damage() if it was asked for.
  bool build(Atlas& atlas, Tracer::Care care, const Damage* squares = nullptr);
  void add_damage(Damage& damage, bool on_beat) { changes_.add_to(damage, on_beat); }
  void paint(Painter& painter, const Target& target, double time, Color ground, const std::vector<Rect>& parts = {}, float fine = 1);
  bool shows_scene() const;                     // one that can be drawn with fewer pixels
  void send(Painter& painter) { painter.send(sheet_, quads_[now_]); }

  bool moves() const { return moves_; }        // looks different in the next frame, although nothing changed
  int missing() const { return tracer_.missing(); }  // pictures that are being read
  const std::vector<Call>& calls() const { return calls_; }
  size_t quads() const { return quads_[now_].size(); }

 private:
  bool same_order() const;
  size_t same_from_first() const;
  bool same_where_seen() const;
  void trace_all(Atlas& atlas, Tracer::Care care, const Damage* squares, bool anew);
  void add_drawing(const Entry& entry, bool known, const Atlas& atlas);
  bool trace(DrawList& list, bool known, const Atlas& atlas);
  void add_mark(const Entry& entry, uint32_t place);
  void number_copies();
  bool hidden_may_wait(bool same, bool seen_before);
  void look_who_reads_copies();
  void sort_entries();
  void add_call(const Tracer::Run& run, uint32_t first_quad, const Entry& entry);

  std::vector<Entry> entries_, before_;
  std::vector<CutOff> clips_, clips_before_;
  std::vector<Call> calls_;
  std::vector<uint64_t> contents_, contents_before_;  // of the copies of the screen
  Changes changes_;
  bool compares_ = false;                          // somebody wants to know of them
  Tracer tracer_;
  Quads quads_[2];
  std::vector<Tracer::Run> runs_[2];
  Sheet sheet_;
  int now_ = 0;
  uint64_t built_ = 0;      // the number of its vertices
  uint32_t atlas_round_ = 0;
  uint64_t sent_seen_ = 0;  // of the atlas, too
  size_t hidden_ = 0, hidden_before_ = 0;          // so many entries lie behind a page
  bool mixed_order_ = false, moves_ = false;
  bool changed_ = false, changed_unseen_ = false;  // something that can be seen; something that is hidden
  bool other_order_ = true;                        // than in its vertices
  const ScreenCopy* hidden_by_ = nullptr;          // what a page lies over, as far as it was drawn
  double hidden_seen_ = 0;
  bool hidden_changed_ = false;                    // since then
  size_t same_until_ = 0;                          // so many of the first entries have the order that they have there
};
