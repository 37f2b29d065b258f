// A card that lies face down until the player pulls its back away: it lifts with the pointer, shakes, and from SR on light
// flickers beneath it. Pulled far enough it flies off. The page that owns the card says when it may be opened, can open it
// itself, and is told once that the face shows.
#pragma once
#include <string>
#include <vector>
#include "engine/canvas/beat.h"
#include "engine/controls/panel.h"
#include "game/gacha/flipbook.h"

class RevealCard : public Control {
 public:
  static constexpr Vec2 SIZE{120, 180};
  RevealCard(Rect at, std::string tier, Picture front, std::string hero = {});

  const std::string tier, hero;                 // `hero`: whose card it is, if it is a hero's
  const Picture front;

  bool ready_to_open = false;
  bool opened() const { return opened_; }
  void reveal();                                // the back flies off; nothing unless it is ready
  void reveal_instant();                        // at once, ready or not
  static void reveal_in_turn(const std::vector<RevealCard*>& cards, double apart);  // those that are closed still, so many seconds apart
  Signal<> revealed;                            // exactly once
  Signal<> pulled;                              // the player has pulled its back away

  PictureArea& art() const { return *art_; }    // the back, later the face; there once the card has joined its page
  bool precious() const;                        // SR and above: it has light of its own

 protected:
  void enter() override;
  void update(double seconds) override;
  bool input(const InputEvent& event) override;
  void press_cancelled() override { holding_ = false; }

 private:
  bool closed() const { return ready_to_open && !opened_ && !revealing_; }
  void add_lights();
  void add_halo();
  void pull(Vec2 offset);
  void pull_away();
  void place_top();
  void turn_up(double hidden);

  PictureArea *art_ = nullptr, *bottom_ = nullptr;
  Flipbook* flicker_ = nullptr;
  ColorArea* glow_ = nullptr;
  Drawing* squeeze_ = nullptr;
  Panel* flash_ = nullptr;
  bool opened_ = false, revealing_ = false, holding_ = false;
  Beat beat_{15};
  double lift_ = 0, clock_ = 0;                 // how far the back is pulled, 0 to 1
  Vec2 held_at_, offset_;                       // where on the screen, and how far from its place
};
