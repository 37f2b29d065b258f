// Where a pass differs from its last frame. While one is built, the vertices of both lie side by side, so each drawing is held against
// itself as it was.
//
// What differs is noted for each floor. A copy of the screen, a cover or the end of a scene begins another one: what has changed below
// also shines through the glass above, or is hidden.
#pragma once
#include "engine/canvas/damage.h"
#include "engine/canvas/painter.h"

class Changes {
 public:
  void forget();                                   // another frame begins, and nothing is known of it
  bool has_squares(const Damage& squares) const { return squares.same_squares(at_first_); }  // the last one was looked at by the same ones

  // ---- while it is built ----
  struct Frames { const Quads *before, *now; const std::vector<Tracer::Run>* runs; };  // runs: of now
  void begin(const Frames& frames, const std::vector<CutOff>& clips, const Damage& squares, bool anew);  // anew: there is nothing to hold it against
  void compare(DrawList& list, uint16_t clip, bool known, bool same_pictures);  // known: it was drawn in the last frame, too
  void open_floor(const Call& call);
  void end() { add_gone(drawn_before_.size()); }

  // ---- when it is asked for ----
  void add_to(Damage& damage, bool on_beat);
  void painted(const std::vector<Call>& calls);    // all of it is on the target now

 private:
  // Quads of one drawing.
  struct Drawn { uint32_t first, quads; uint16_t clip, floor; };
  struct Copied { uint64_t content = 0; ScreenSoftness softness; bool operator==(const Copied&) const = default; };
  struct Floor { Damage changes; DrawList::Role begun_by = DrawList::PLAIN; bool hides = false; Copied copied; };
  struct Restless { const DrawList* list; uint16_t clip; size_t floor; };

  void add_gone(size_t until);
  void look_where(const Drawn& drawn);
  void add_difference(const Drawn& before, const Drawn& now, bool alike);
  bool same_quad(const Vertex* before, const Vertex* now) const;
  void add_quads(const std::vector<Damage::Squares>& squares, const Drawn& drawn, uint32_t from, uint32_t to);
  bool may_change_by_itself(const DrawList& list) const;
  void look_beneath(Damage& damage, const Floor& floor, size_t copies);
  void add_restless(Damage& damage, const Restless& one, bool on_beat) const;

  Frames frames_{};
  std::vector<Drawn> drawn_, drawn_before_;
  std::vector<CutOff> clips_, clips_before_;
  std::vector<Damage::Squares> squares_, squares_before_;  // in which each quad lies
  size_t compared_ = 0;                            // so many of drawn_before_ have had their turn
  std::vector<Floor> floors_{1};                   // some may be left from a frame that had more
  size_t floor_ = 0;                               // the highest
  std::vector<Restless> restless_;                 // may look different with the same quads
  std::vector<Copied> painted_copies_;
  uint64_t shapes_before_ = 0, shapes_seen_ = 0;
  bool anew_ = true;
  Damage at_first_, beneath_;                      // before this frame; what the last copy of the screen shows in another way
  float reach_ = 0;                                // of its softness
};
