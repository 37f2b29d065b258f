// What is around every page: the pause menu, the way out of the game, and the keys that no control has used.
// Still to join:
//   with the online client  signing out, the account page of the profiles
//   with the runs           the way back to the lobby, starting anew, and settling a run before the game ends or another
//                           profile is chosen ("SAVE FAILED" when it cannot)
//   with the fight          1 to 6, Q, W, E, F and the developer's F4
#include "base/edition.h"
#include "engine/system/window.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/menu_icons.h"
#include "game/rules/player_profile.h"
#include "game/start/community_badges.h"
#include "game/start/profile_slots_page.h"

bool Game::dev_tools_enabled() const { return !profile->online && edition().developer && !edition().has("--release-test"); }

// ---- the pause menu ----

void Game::menu() {
  struct Entry { const char* name; Text caption; Action action; };
  std::vector<Entry> entries = {
      {"MenuResume", "Resume", [this] { close_modal(); }},
      {"MenuSettings", "Settings", [this] { places::open(*this, "settings"); }},
      {"MenuQuit", "Quit game", [this] { confirm_quit(); }},
  };
  bool running = profile->loadout_locked || phase != Phase::SELECT;
  if (dev_tools_enabled() && !running) entries.insert(entries.begin() + 1, {"MenuProfiles", "Profiles", [this] { profile_slots_page::open(*this); }});
  constexpr float TOP = 86, STEP = 65, BADGES = 98;
  menu_route("pause", [this] { menu(); });
  Panel& body = open_modal("MENU", TOP + STEP * float(entries.size()) + BADGES);
  float y = TOP;
  for (const Entry& entry : entries) {
    Button& button = named(entry.name, this->button(body, entry.caption, {94, y, 370, 50}, entry.action));
    menu_icons::in_column(button, 126);
    if (y == TOP) button.take_focus();
    y += STEP;
  }
  community_badges::add(*this, body, {214, y - 1});
}

// ---- leaving ----

void Game::confirm_quit() {
  if (gacha_animating) return;
  if (login_gate_open()) return machine::quit();
  Panel& body = named("QuitGameDialog", open_modal("QUIT GAME?", 170, 480));
  named("ConfirmQuit", button(body, "Confirm", {42, 95, 182, 46}, [this] { save_and_quit(); }));
  named("CancelQuit", button(body, "Cancel", {256, 95, 182, 46}, [this] { menu(); }));
}

void Game::save_and_quit() { machine::quit(); }  // whatever the player did is saved already

// ---- for any page or display that needs them ----

Panel& Game::hotkey_badge(Node& parent, const std::string& caption, Vec2 at) {
  constexpr Vec2 SIZE{18, 18};
  Panel& badge = named("Hotkey" + caption, panel(parent, {at, SIZE}, rgb(0xf2f0e7)));
  badge.style = style(rgb(0xf2f0e7), GLASS_BORDER, 5);
  badge.z = 1;
  Label& key = label(badge, exact(caption), {Vec2(), SIZE}, 10, rgb(0x394247));  // dark in every theme
  key.align = Across::CENTRE;
  key.align_down = Down::MIDDLE;
  return badge;
}

// ---- keys ----

// Keys that no control has used.
bool Game::key(const InputEvent& event) {
  if (event.repeated || login_gate_open()) return false;
  if (stage_loading || (profile->online && profile->online->busy())) return true;
  bool over = !base_menu && (phase == Phase::WON || phase == Phase::LOST);  // the summary is left by its own buttons
  if (event.key != Key::ESCAPE || over) return false;
  if (modal) menu_back();
  else menu();
  return true;
}
