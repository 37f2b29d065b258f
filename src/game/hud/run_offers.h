// What lies over the battlefield in a run: what works on the hero, the cards they hold, and whatever there is to choose from.
#pragma once
#include "game/hud/run_part.h"

class RunOffers : public RunPart {
 public:
  explicit RunOffers(Game& game);

 private:
  void fill(const HudColours& colours) override;
};
