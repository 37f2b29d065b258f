// What moves in the camp: the fire and its sparks, smoke from the chimney, lantern light, fireflies by night, motes and falling
// leaves by day, mist in the morning, and the crowns of the trees in the wind. All by the hour, over the painted clearing.
#pragma once
#include <string_view>
#include <vector>
#include "base/random.h"
#include "engine/canvas/beat.h"
#include "engine/controls/panel.h"

class MirroredSides;

class CampLife : public Control {
 public:
  CampLife(PictureArea& clearing, const MirroredSides& sides);
  void show(std::string_view phase);                   // of day_cycle
  std::string_view phase() const { return phase_; }
  void rest(bool rests);                               // nobody looks: all stands still
  void turn_hour();                                    // to the next one, whatever the clock says from now on

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  struct Firefly { Vec2 home, swing, drift; double age, seed, speed, blink; float size; };
  struct Mote { Vec2 at, flies; double left; float size; };
  struct Leaf { Vec2 at; double age, life, fall, wind, sway, turn, spin; float size; Color color; };
  struct Bank { Vec2 at, size; double speed; };

  Firefly firefly();
  Mote mote(bool spread);
  Leaf leaf();
  Vec2 somewhere(Rect zone);                           // given in shares of the camp
  void layer(void (CampLife::*draw)(Canvas&) const, Blend blend, int per_second);
  void sway(Rect part, Beat beat, bool large);
  void follow_clearing();
  void move_on();
  void draw_mist(Canvas& canvas) const;
  void draw_smoke(Canvas& canvas) const;
  void draw_lights(Canvas& canvas) const;
  void draw_leaves(Canvas& canvas) const;
  void draw_flies(Canvas& canvas) const;
  void draw_sparks(Canvas& canvas) const;

  PictureArea& clearing_;
  const MirroredSides& sides_;
  struct Piece {                                       // what moves at its own pace: a layer, or a part of the clearing over the one that stands still
    Beat beat;
    bool large;
    Drawing* layer;
    PictureArea* area;
    Rect part;
  };
  Beat beat_;
  std::string_view phase_;
  bool by_clock_ = true;
  Random random_;
  double clock_ = 0, next_leaf_ = 0;
  std::vector<Firefly> flies_;
  std::vector<Mote> motes_;
  std::vector<Leaf> leaves_;
  std::vector<Bank> mist_;
  std::vector<Piece> pieces_;
  size_t turn_ = 0;                                    // whose it is, of the large ones
  Picture seen_;                                       // the clearing, as those parts show it
};
