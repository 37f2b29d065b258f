// The table where rooms meet: who is there, what the game is made of, and the run that is on. Nearly every function of a page
// or of the fight takes it as its first argument, so it stays small: a field comes with its first reader, in the record of
// its room, and what can be done with it is a function of the module that it is about.
//
// Pages are built with the calls of Pages, on a canvas of 1280 × 720 units that always fits the window.
#pragma once
#include <memory>
#include <string>
#include "base/random.h"
#include "game/hub/battle_scene.h"
#include "game/hub/hud.h"
#include "game/hub/run_state.h"
#include "game/look/pages.h"
#include "game/rules/endless_loot.h"
#include "game/rules/stat_ledger.h"

class HeroAssets;
class LayoutTools;
class MapTools;
class OnlineClient;
class PlayerProfile;
class ProfileSlots;
class SignIn;
class UserSettings;
struct Fight;
struct RunGains;

class Game : public Pages {
 public:
  Game();
  ~Game() override;

  // ---- who is there ----
  std::shared_ptr<PlayerProfile> profile;       // a fresh one, bound to the server, after signing in
  std::shared_ptr<UserSettings> settings;
  std::shared_ptr<ProfileSlots> profile_slots;
  OnlineClient* online_client = nullptr;
  SignIn* sign_in = nullptr;
  Item* base_menu = nullptr;                    // the camp, while the player is in it
  bool stage_loading = false;                   // a loading screen is up: keys rest
  bool dev_tools_enabled() const;               // nobody is signed in, and this is a developer's build
  Handle<LayoutTools> layout_tools;             // and what else a developer brings along
  Handle<MapTools> map_tools;

  // ---- content ----
  const Value data;                             // the fight's numbers
  const Value content;                          // heroes, weapons, skills, stages, card tiers
  const Value art_data;                         // where things stand in pictures

  // ---- who defends the wall ----
  std::string hero_id;
  Value active_loadout, hero_definition, weapon_definition;
  std::shared_ptr<HeroAssets> hero_assets;
  StatLedger stat_ledger;
  Stats stats;                                  // folded from the ledger
  Value stats_for;                              // the player's record as it was then

  // ---- the run ----
  Phase phase = Phase::SELECT;
  RunKind kind;
  RunState run;
  const std::unique_ptr<Fight> fight_;          // a pointer, so that pages need not know what it is made of
  Fight& fight;                                 // who and what is on the field
  const std::unique_ptr<RunGains> gains_;
  RunGains& gains;                              // what grows within the run: currencies, level-ups, items, cards, perks
  endless_loot::Purse purse;                    // what endless runs gave and is not claimed yet
  Value maps;                                   // all that are known, by id; missions stand on published ones only
  std::string map_id;
  Value map_profile;                            // the map as it is now: a boss brings an arena of their own
  BattleScene scene;
  Hud hud;
  Random rng, art_rng{3003};                    // rolls of the fight; who of a stage's cast comes: the same from start to start

  void perform(Action action, bool in_a_row = false) override;

 protected:
  void enter() override;
  void update(double seconds) override;         // the fight goes on
  bool left_by_its_own_buttons() const override { return is_over(phase); }
  void button_made(Button& button) override;
};
