// How the main scene begins, in the one order in which it works: the files of the chosen profile before its settings and its
// save are read; the settings before the language and the colours; the player before whatever shows what they own.
//
// Each part of the game joins here when it exists, at the place where it stands in this list:
//   the online client and the social one   before the profile is chosen; what a card draw loads ahead, beside them
//   marks on new things                    after the save is read, before anything is built
//   the hero's stats                       after the saved hero is chosen
//   pictures of monster cards              then, in the background
//   maps, the battlefield and its display  then; the developer's map tools after them
//   signing in                             last: it leads to the lobby, which opens by itself until then
//   --smoke-test, --capture-game           when all stands: the game plays a moment of a fight by itself
#include "base/edition.h"
#include "base/game_locale.h"
#include "base/must.h"
#include "base/text.h"
#include "engine/system/window.h"
#include "engine/tree/tree.h"
#include "game/hub/clearing.h"
#include "game/hub/game.h"
#include "game/look/aspect_bars.h"
#include "game/look/chosen_look.h"
#include "game/look/drag_scroll.h"
#include "game/hub/game_cursors.h"
#include "game/look/glass_tooltips.h"
#include "game/look/hero_assets.h"
#include "game/look/ui_fonts.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"
#include "game/sound/game_audio.h"
#include "game/start/startup_loading.h"
#include "game/start/status_chip.h"
#include "game/settings/user_settings.h"

void Game::enter() {
  stand();
  if (tree().scene() == this) start_up();  // else it is only there for the pages of a test
}

// What every page needs.
void Game::stand() {
  sfx = &add<GameAudio>(edition().test_mode || tree().scene() != this);
  add<DragScroll>();
  add<GameCursors>(*this);
  watch_texts();
  tree().resized.connect(*this, [this] { fit_display_canvas(); });
  tree().watch_keys(*this, [this](const InputEvent& event) { return key(event); });
  aspect_bars::ensure(*this);
  fit_display_canvas();
  glass_tooltips::install(*this);
}

Task Game::start_up() {
  stage_loading = true;
  // The loading screen is up, or it comes now; between the steps it goes on. Without a display nobody waits.
  Handle<StartupLoading> screen = tree().root().child<StartupLoading>(StartupLoading::START);
  if (!screen) screen = tree().root().add<StartupLoading>("", 0.0);
  status_chip::ensure(tree());
  if (!check_content()) {
    if (screen) screen->game_ready = true;
    co_return;
  }
  if (edition().display) co_await next_frame();

  bool plays = !edition().test_mode;
  profile->persistent = settings->persistent = plays;
  if (plays) {
    profile_slots->load_index();
    profile->path = profile_slots->save_path(profile_slots->active);
    settings->path = profile_slots->settings_path(profile_slots->active);
    settings->load_preferences();
  }
  settings->apply_sound();
  game_locale::apply(settings->language);
  chosen_look::apply(*this, *settings);
  if (edition().display) co_await next_frame();

  if (plays) load_player();
  choose_saved_hero();
  read_hero_pictures();
  if (edition().display) co_await next_frame();

  show_base();
  if (!profile->error.empty()) tell_of_broken_save();
  if (edition().display) co_await appear_part_by_part(*this, *base_menu);
  if (screen) screen->game_ready = true;
  stage_loading = false;
}

// Texts on buttons are bold, whoever puts them there.
void Game::watch_texts() {
  tree().node_entered.connect(*this, [](Node& node) {
    Control* control = node.as_control();
    if (!control) return;
    std::string_view kind = control->kind();
    if (kind == "Label" || kind == "RichLabel") ui_fonts::button_text(*control);
  });
}

// With broken content nothing would work, and a save could be harmed. The player is told, and the game ends.
bool Game::check_content() {
  if (content["ok"].flag()) return true;
  std::vector<std::string> errors;
  for (const Value& error : content["errors"].items()) errors.push_back(error.text());
  std::string all = text::join(errors, "\n");
  journal::warn("Data Core validation failed: " + all);
  if (edition().test_mode || !edition().display) return machine::quit(1), false;
  Panel& body = named("ContentBroken", open_modal(both("THE GAME IS DAMAGED", "ไฟล์เกมเสียหาย"), 420, 760));
  result_exit = [] { machine::quit(1); };  // there is no way around it
  Label& label = this->label(body, both("Some of the game's files are missing or broken. Please install it again.", "ไฟล์บางส่วนของเกมหายหรือเสียหาย โปรดติดตั้งเกมใหม่"), {32, 84, 696, 60}, 20);
  label.wrap = true;
  Label& details = this->label(body, exact(all), {32, 150, 696, 190}, 14, INK_MUTED);
  details.wrap = details.clipped = true;
  button(body, "Quit game", {270, 354, 220, 46}, [] { machine::quit(1); });
  return false;
}

void Game::load_player() {
  const std::string& slot = profile_slots->active;
  if (slot != "main" && settings->player_name.empty()) settings->player_name = profile_slots->slots[slot].text();
  Window::current().close_asked = [game = Handle(*this)] {
    if (game) game->confirm_quit();
    return !game;
  };
  profile->load_profile();
  if (slot == "main" && dev_tools_enabled()) grant_playtest_heroes();
}

// The save could not be read and stays as it is. Nothing of this evening will be kept, and the player should know.
void Game::tell_of_broken_save() {
  Panel& body = named("SaveBroken", open_modal("SAVE FAILED", 270, 650));
  Label& label = this->label(body, both("Your save could not be read. You can play, but nothing will be saved.", "อ่านเซฟไม่ได้ เล่นต่อได้แต่จะไม่มีการบันทึก"), {32, 84, 586, 60}, 20);
  label.wrap = true;
  Label& reason = this->label(body, exact(profile->error), {32, 146, 586, 44}, 14, INK_MUTED);
  reason.wrap = reason.clipped = true;
  button(body, "Resume", {225, 204, 200, 46}, [this] { close_modal(); });
}

// Heroes that developers want to play with at once. Each grant is given once a save, and its receipt is kept there.
void Game::grant_playtest_heroes() {
  struct Grant { const char* receipt; std::vector<std::string> heroes; };
  for (const Grant& grant : {Grant{"kenny_playtest_v1", {"kenny"}}, Grant{"roster_playtest_v0729", {"max", "charlotte", "marry"}}}) {
    if (profile->state["event_receipts"].lists(grant.receipt)) continue;
    const Value before = profile->state;
    for (const std::string& hero : grant.heroes) {
      if (profile->state["owned_heroes"].lists(hero)) continue;
      profile->state.push("owned_heroes", hero);
      profile->state.set("cards", hero, dict_of("common", 1));
    }
    profile->state.push("event_receipts", grant.receipt);
    profile->commit(before);
  }
}

void Game::choose_saved_hero() {
  std::string hero = profile->state["active_hero_id"].text(content["active_hero_id"].text());
  if (content["heroes"].has(hero) && profile->state["owned_heroes"].lists(hero)) content.set("active_hero_id", hero);
}

// They are read from the disk when a fight is near; from here on it is known which there are.
void Game::read_hero_pictures() {
  const Value& hero = content["heroes"][content["active_hero_id"].text()];
  if (!hero_assets->read(hero["assets"]["animation_manifest"].text())) journal::warn("Hero assets: " + text::join(hero_assets->errors, ", "));
}

// ---- the lobby ----

std::vector<std::string> Game::first_pictures() { return {Clearing::picture_now(), "assets/ui/imagegen_v0769/base/settings.png"}; }

void Game::show_base() {
  if (base_menu) base_menu->remove();
  base_menu = &add<Clearing>(*this);
  if (sfx) sfx->play_music("lobby");
}

void Game::rebuild_base() {
  if (!base_menu) return;
  int place = base_menu->place();
  show_base();
  base_menu->put_at(place);  // beneath the page that is open
}
