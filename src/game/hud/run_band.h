// The band below the battlefield: the hero, their skills, and what is held and bought in a run.
#pragma once
#include "game/hud/run_part.h"

class RunBand : public RunPart {
 public:
  explicit RunBand(Game& game);

 private:
  void fill(const HudColours& colours) override;
};
