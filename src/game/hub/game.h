// The game itself: one object that owns what lives as long as the main scene, holds the state of the current run, and
// builds every page. Nearly every page, effect and rule of the fight takes it as its first argument.
//
// Its state is grouped: kind and run (run_state.h), fight (fight/fight.h), scene (battle_scene.h), hud (hud.h).
// Pages are built with the calls below, on a canvas of 1280 × 720 units that always fits the window.
#pragma once
#include <memory>
#include <string>
#include "base/random.h"
#include "game/hub/battle_scene.h"
#include "game/hub/hud.h"
#include "game/hub/run_state.h"
#include "game/look/pages.h"
#include "game/rules/stat_ledger.h"

class BoundaryPaint;
class DamageTest;
class FieldCards;
class HeroAssets;
class InventoryAttention;
class OnlineClient;
class PerkRun;
class PlayerProfile;
class ProfileSlots;
class RaidRun;
class RunEconomy;
class RunItems;
class SocialClient;
class UserSettings;
struct Fight;

class Game : public Pages {
 public:
  Game();
  ~Game() override;

  // ---- what lives as long as the main scene ----
  std::shared_ptr<PlayerProfile> profile;       // a fresh one, bound to the server, after signing in
  std::shared_ptr<UserSettings> settings;
  std::shared_ptr<ProfileSlots> profile_slots;
  std::shared_ptr<HeroAssets> hero_assets;
  OnlineClient* online_client = nullptr;
  SocialClient* social = nullptr;
  InventoryAttention* inventory_attention = nullptr;
  Item* base_menu = nullptr;                    // the lobby, while it is open

  // ---- content ----
  Value data;                                   // the fight's numbers
  Value content;                                // heroes, weapons, skills, stages, card tiers; `active_hero_id`
  Value active_loadout, hero_definition, weapon_definition;
  Value art_data, map_profile, builtin_maps;

  // ---- the run ----
  Phase phase = Phase::SELECT;
  RunKind kind;
  RunState run;
  const std::unique_ptr<Fight> fight_;          // a pointer, so that pages need not know what it is made of
  Fight& fight;                                 // who and what is on the field
  BattleScene scene;
  Hud hud;
  Stats stats;                                  // the hero's, folded from the ledger
  StatLedger stat_ledger;
  Random rng, art_rng{3003};                    // rolls of the fight; looks that repeat from start to start
  double test_speed = 1;                        // play speed: 1, 2 or 16
  Value endless_cards;                          // monster id -> tier -> how many dropped
  std::string selected_defender_id;
  std::shared_ptr<RunEconomy> run_economy;
  std::shared_ptr<RunItems> run_items;
  std::shared_ptr<FieldCards> field_cards;
  std::shared_ptr<PerkRun> perks;
  std::shared_ptr<RaidRun> raid;
  std::shared_ptr<DamageTest> damage_test;
  std::shared_ptr<BoundaryPaint> boundary_paint;

  // ---- the shell ----
  bool stage_loading = false;                   // a loading screen is up: keys rest
  bool hero_frames_pending = false;

  // Controls of the HUD that a stored layout may move.
  void register_layout(const std::string& id, const std::string& title, Control& node);
  Control& group_layout(const std::string& id, const std::string& title, Rect at, const std::vector<Control*>& items);

  // ---- around every page (shell.cpp) ----
  void menu();                                  // the pause menu, where most pages' "Cancel" leads
  void confirm_quit();
  void save_and_quit();
  Panel& hotkey_badge(Node& parent, const std::string& caption, Vec2 at);  // the key that does the same as a button
  bool dev_tools_enabled() const;               // nobody is signed in, and this is a developer's build

  // ---- the lobby ----
  void show_base();
  void rebuild_base();                          // in other colours or words, when it is open
  static std::vector<std::string> first_pictures();  // what to load before the main scene opens

  void perform(Action action) override;

  // Scales the canvas to the window and centres it; what the window leaves free is covered by bars.
  void fit_display_canvas();

 protected:
  void enter() override;
  bool left_by_its_own_buttons() const override { return phase == Phase::WON || phase == Phase::LOST; }
  void button_made(Button& button) override;

 private:
  void stand();
  Task start_up();                              // its order: start_up.cpp
  void watch_texts();
  bool check_content();
  void load_player();
  void tell_of_broken_save();
  void grant_playtest_heroes();
  void choose_saved_hero();
  void read_hero_pictures();
  bool key(const InputEvent& event);
};
