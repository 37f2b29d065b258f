// Every so many kills the player may choose one of three perks: strength for a while, healing, a card that is kept, or a hunt for
// strong monsters that pays when the last of them has fallen.
#pragma once
#include <array>
#include <string>
#include "base/color.h"
#include "game/fight/enemies.h"
#include "game/fight/gains/run_economy.h"
#include "game/fight/gains/run_text.h"

struct Perk {
  enum Effect { ELITES, BOSS, STORE_CARD, BUFF, HEAL };
  std::string id, name, art;
  RunText description;
  Effect effect = BUFF;
  int count = 0;                                // of monsters
  double seconds = 0, value = 0;                // and health a second, as a share of all
  Color color, tint;
  Modifiers modifiers, reward_modifiers;
  std::array<int, CURRENCIES> reward{};
};

struct Perks {
  struct Buff { const Perk* perk; double left; };
  struct Hunt { const Perk* perk; uint8_t number; int left; };
  int kills = 0;
  std::vector<const Perk*> offer;               // kept until one is taken
  bool open = false;                            // the player looks at them: other choices make room
  std::vector<Buff> buffs;
  std::vector<Hunt> hunts;
  Modifiers earned;                             // for the rest of the run
  const Perk* heal = nullptr;                   // the one that heals
  double heal_left = 0;                         // seconds
  uint8_t hunts_begun = 0;
};

namespace perks {

const std::vector<Perk>& all();
int kills_needed();
const std::string& button_art();

void advance(Game& game, double seconds);
void killed(Game& game, const Enemy& enemy);
bool enabled(const Game& game);
bool ready(const Game& game);
bool open(Game& game);                          // there is something to choose from
void close(Game& game);
bool choose(Game& game, size_t which);

}  // namespace perks
