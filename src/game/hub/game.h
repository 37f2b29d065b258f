// The game itself: one object that owns what lives as long as the main scene, holds the state of the current run, and
// builds every page. Nearly every page, effect and rule of the fight takes it as its first argument.
//
// Its state is grouped: kind and run (run_state.h), pose (the hero on the wall), scene (battle_scene.h), hud (hud.h).
// Pages are built with the calls below, on a canvas of 1280 × 720 units that always fits the window.
#pragma once
#include <memory>
#include <string>
#include "base/random.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/controls/range.h"
#include "game/hub/battle_scene.h"
#include "game/hub/hud.h"
#include "game/hub/run_state.h"
#include "game/rules/stat_ledger.h"

class BoundaryPaint;
class DamageTest;
class FieldCards;
class GameAudio;
class HeroAssets;
class HeroCombat;
class InventoryAttention;
class MenuHistory;
class OnlineClient;
class PerkRun;
class PlayerProfile;
class ProfileSlots;
class RaidRun;
class RunEconomy;
class RunItems;
class SocialClient;
class UserSettings;

class Game : public Control {
 public:
  static constexpr Vec2 CANVAS{1280, 720};
  static constexpr double UI_SCALE = 0.9;  // of every layer but the battlefield, about the canvas's middle

  Game();
  ~Game() override;

  // ---- what lives as long as the main scene ----
  std::shared_ptr<PlayerProfile> profile;       // a fresh one, bound to the server, after signing in
  std::shared_ptr<UserSettings> settings;
  std::shared_ptr<ProfileSlots> profile_slots;
  std::shared_ptr<MenuHistory> menu_history;
  std::shared_ptr<HeroAssets> hero_assets;
  OnlineClient* online_client = nullptr;
  SocialClient* social = nullptr;
  GameAudio* sfx = nullptr;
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
  HeroPose pose;
  BattleScene scene;
  Hud hud;
  Stats stats;                                  // the hero's, folded from the ledger
  StatLedger stat_ledger;
  Random rng, art_rng{3003};                    // rolls of the fight; looks that repeat from start to start
  double test_speed = 1;                        // play speed: 1, 2 or 16
  Value endless_cards;                          // monster id -> tier -> how many dropped
  std::string selected_defender_id;
  std::shared_ptr<HeroCombat> weapon_state;
  std::shared_ptr<RunEconomy> run_economy;
  std::shared_ptr<RunItems> run_items;
  std::shared_ptr<FieldCards> field_cards;
  std::shared_ptr<PerkRun> perks;
  std::shared_ptr<RaidRun> raid;
  std::shared_ptr<DamageTest> damage_test;
  std::shared_ptr<BoundaryPaint> boundary_paint;

  // ---- the shell ----
  Control* modal = nullptr;                     // the open page
  std::function<void()> result_exit;            // leaving the open page runs this instead of closing it
  bool login_gate = false;                      // the open page is the sign-in or the first set-up
  bool modal_pauses_combat = true;
  bool gacha_animating = false;                 // a reveal is under way: pages stay until it ends
  bool stage_loading = false;                   // a loading screen is up: keys rest
  bool hero_frames_pending = false;

  // ---- colours of texts and surfaces, taken from the player's theme ----
  static Color INK, INK_MUTED, GLASS, GLASS_SOLID, GLASS_CLEAR, GLASS_BORDER, TRACK;
  static void sync_ui_theme();

  // ---- building pages ----
  Label& label(Node& parent, Text text, Rect at, int size = 20, Color ink = INK);
  Label& heading(Node& parent, Text text, Rect at, int size = 22, Color ink = INK);  // bold; large ones shrink until they fit
  RichLabel& rich_label(Node& parent, Text markup, Rect at, int size = 17);
  RichLabel& centered_rich_label(Node& parent, Text markup, Rect at, int size = 17);
  Panel& panel(Node& parent, Rect at, Color fill = GLASS);
  Button& button(Node& parent, Text text, Rect at, Action action, int size = 20);
  Button& folder_tab(Node& parent, Text caption, Rect at, Action action, bool selected, bool below_panel = false);
  Button& navigation_button(Node& parent, Text caption, const std::string& icon, Vec2 at, Action action);
  PictureArea& picture(Node& parent, const std::string& path, Rect at, bool stretch = false);
  Bar& bar(Node& parent, Rect at, Color fill);
  void currency_amount(Node& parent, const std::string& icon, int64_t amount, Rect at, int size = 18);
  void material_cost(Node& parent, const std::string& material, int64_t owned, int64_t required, Rect at);
  BoxStyle style(Color fill, Color border = GLASS_BORDER, float radius = 16);
  void style_button(Button& button);
  static std::string button_sound(const std::string& caption);  // the cue that a caption clicks with

  // Controls of the HUD that a stored layout may move.
  void register_layout(const std::string& id, const std::string& title, Control& node);
  Control& group_layout(const std::string& id, const std::string& title, Rect at, const std::vector<Control*>& items);

  // ---- pages: one at a time, with a way back ----
  void menu_route(std::string key, Action rebuild);  // call before open_modal: how this page is built again
  Panel& open_modal(Text title, float height = 448, float width = 556, bool pause_combat = true);
  void close_modal(bool clear_history = true);
  void menu_back();
  bool exit_result_modal();
  bool login_gate_open() const { return modal && login_gate; }

  // ---- around every page (shell.cpp) ----
  void menu();                                  // the pause menu, where most pages' "Cancel" leads
  void confirm_quit();
  void save_and_quit();
  void toggle_fullscreen();
  void show_currency();                         // what the player can pay with; a fight goes on beneath
  Panel& hotkey_badge(Node& parent, const std::string& caption, Vec2 at);  // the key that does the same as a button
  bool dev_tools_enabled() const;               // nobody is signed in, and this is a developer's build

  // ---- the lobby ----
  void show_base();
  void rebuild_base();                          // in other colours or words, when it is open
  static std::vector<std::string> first_pictures();  // what to load before the main scene opens

  // Runs a player's action: through the server while signed in, else at once.
  void perform(Action action);

  // Scales the canvas to the window and centres it; what the window leaves free is covered by bars.
  void fit_display_canvas();

 protected:
  void enter() override;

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
