// Who defends the wall, in the left block below the battlefield: face, level, attributes, and the rounds in the magazine.
#pragma once
#include <array>
#include "game/hud/hud_look.h"
#include "game/rules/stat_ledger.h"

class LevelRing;
class PictureArea;

class HeroPlate : public Control {
 public:
  HeroPlate(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  static constexpr Stat STATS[] = {Stat::ATK, Stat::DEF, Stat::STR, Stat::DEX, Stat::INT};
  struct Card { Label *value = nullptr, *bonus = nullptr; double shown = -1; };
  // The magazine as it is written.
  struct Rounds { int left = -1, capacity = -1, tenths = -1; bool operator==(const Rounds&) const = default; };

  void show_face();
  std::string_view mood() const;                       // a clip of their portrait
  void add_portrait(const HudColours& colours);
  void add_cards(const HudColours& colours);
  void add_stats(const HudColours& colours);
  void add_magazine(const HudColours& colours);
  void show_level();
  void show_stats();
  void show_magazine();

  Game& game_;
  std::array<Card, std::size(STATS)> cards_;
  PictureArea* face_ = nullptr;
  std::string_view mood_;                              // as it is shown
  LevelRing* ring_ = nullptr;
  Label *level_ = nullptr, *rounds_ = nullptr;
  hud_look::Pips* pips_ = nullptr;
  int shown_level_ = 0;
  double shines_ = 0;                                  // a new level: its ring is full for a moment
  Rounds shown_rounds_;
};
