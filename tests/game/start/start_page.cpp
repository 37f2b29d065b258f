// The screens of the start, the menu and the settings, to look at.
#include "base/edition.h"
#include "base/files.h"
#include "base/json.h"
#include "base/package.h"
#include "base/settings_file.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hub/pause_menu.h"
#include "game/hub/save_trouble.h"
#include "game/lobby/camp.h"
#include "game/lobby/currency_view.h"
#include "game/lobby/settings_page.h"
#include "game/look/ui_theme.h"
#include "game/rules/player_profile.h"
#include "game/run/stage_loading.h"
#include "game/start/patch_check.h"
#include "game/start/preview.h"
#include "game/start/startup_loading.h"
#include "game/start/unsaved_note.h"
#include "game/start/web_extra.h"
#include "game/settings/user_settings.h"
#include "stage/scripted_page.h"
#include "stage/snap.h"

namespace {

// The main scene as a player finds it, with a page open.
Game& scene(Item& page, std::string_view theme) {
  page.scale = {1, 1}, page.position = {};
  ui_theme::apply(theme);
  Game& game = page.add<Game>();
  game.settings->ui_theme = theme;
  game.settings->language = locale::current();
  camp::open(game);
  return game;
}

void loading(Item& page, const char* name, double progress) {
  const Value scenes = package::document("data/loading_scenes.json")["scenes"];
  page.add<PictureArea>(pictures::load(scenes[0]["art"].text())).visible = false;  // there at once
  page.tree().root().add<StartupLoading>(name, progress);
}

void way_to(Item& page, const char* stage) {
  Game& game = scene(page, "honey_light");
  game.profile->state.set("cleared", dict_of("stage_01", 5, "stage_02", 5, "stage_03", 5, "stage_04", 5));
  game.profile->state.set("pick_axes", 86);  // a tip speaks of them, or of the cards for the book
  after(game, 0.1, [&game, stage] { stage_loading::enter(game, stage, 1, false); });
}

}  // namespace

SNAP_PAGE("clearing") { scene(page, "honey_light"); }
SNAP_PAGE("menu") { pause_menu::menu(scene(page, "honey_light")); }
SNAP_PAGE("menu_dark") { pause_menu::menu(scene(page, "honey_dark")); }
SNAP_PAGE("currency") {
  Game& game = scene(page, "honey_light");
  game.profile->state.set("coins", 1234567);
  currency_view::show_currency(game);
  game.picture(*game.modal, "assets/items/field825/camp_handcart.png", {1000, 100, 224, 224});
}
SNAP_PAGE("quit") { pause_menu::confirm_quit(scene(page, "honey_light")); }
SNAP_PAGE("save_restored") { save_trouble::tell(scene(page, "honey_light"), PlayerProfile::RESTORED); }
SNAP_PAGE("save_unreadable") { save_trouble::tell(scene(page, "honey_light"), PlayerProfile::UNREADABLE); }
SNAP_PAGE("save_found") {
  Game& game = scene(page, "honey_light");
  files::save(game.profile->path + ".unread-1.bak", json::write(game.profile->state));
  save_trouble::offer_other_save(game);
}
SNAP_PAGE("save_unwritable") { save_trouble::tell(scene(page, "honey_dark"), "Cannot write save (13)."); }
SNAP_PAGE("save_refused") {
  settings_page::open(scene(page, "honey_light"));
  after(page, 0, [&page] {
    unsaved_note::ensure(page.tree());
    files::save(files::user("file"), "no folder");
    files::save(files::user("file") + "/save.json", "{}");
  });
}
SNAP_PAGE("settings_display") { Game& game = scene(page, "honey_light"); settings_page::open(game); }
SNAP_PAGE("settings_display_dark") { Game& game = scene(page, "honey_dark"); settings_page::open(game); }
SNAP_PAGE("settings_sound") { Game& game = scene(page, "mint_light"); settings_page::open(game, "sound"); }
SNAP_PAGE("credits") { places::open(scene(page, "honey_light"), "credits"); }
SNAP_PAGE("credits_dark") { places::open(scene(page, "honey_dark"), "credits"); }
SNAP_PAGE("settings_gameplay") { Game& game = scene(page, "honey_light"); settings_page::open(game, "gameplay"); }
SNAP_PAGE("settings_gameplay_dark") { Game& game = scene(page, "sakura_dark"); settings_page::open(game, "gameplay"); }
SNAP_PAGE("settings_extras") {
  Game& game = scene(page, "honey_light");
  settings_page::open(game);
  after(game, 0.1, [&game] { game.find<Button>("DisplayAdvanced")->press(); });
}
SNAP_PAGE("settings_ask") {
  Game& game = scene(page, "honey_light");
  files::save(game.settings->path, "");
  game.settings->persistent = true;
  settings_page::open(game, "gameplay");
  after(game, 0.1, [&game] {
    game.settings->save();
    game.find<Panel>("SettingsModal")->find<Button>("SettingsBack")->press();
  });
}
SNAP_PAGE("settings_unapplied") {
  Game& game = scene(page, "honey_light");
  files::save(game.settings->path, "");
  game.settings->persistent = true;
  settings_page::open(game, "gameplay");
  after(game, 0.1, [&game] { game.settings->save(), game.close_modal(); });
}
SNAP_PAGE("loading") { after(page, 0, [&page] { loading(page, StartupLoading::START, 0.7); }); }
SNAP_PAGE("loading_stage") { after(page, 0, [&page] { loading(page, StartupLoading::STAGE, 0.4); }); }
SNAP_PAGE("loading_operation") { way_to(page, "stage_01"); }
SNAP_PAGE("loading_city") { way_to(page, "stage_02"); }
SNAP_PAGE("loading_school") { way_to(page, "stage_03"); }
SNAP_PAGE("loading_harbour") { way_to(page, "stage_04"); }
SNAP_PAGE("loading_hospital") { way_to(page, "stage_05"); }
SNAP_PAGE("loading_deploy") { after(page, 0, [&page] { page.tree().root().add<StartupLoading>(StartupLoading::DEPLOY, 0.4, "stage_03"); }); }
SNAP_PAGE("patch") {
  SettingsFile settings;  // it comes before everything else, and reads the language itself
  settings.set("gameplay", "language", locale::current());
  settings.save(files::user("settings.cfg"));
  PatchCheck& check = *make<PatchCheck>().release();
  check.force = true, check.min_seconds = 10;
  check.latest_url = "http://127.0.0.1:1/none";
  page.adopt(Own<Node>(&check));
}
SNAP_PAGE("preview") {
  page.scale = {1, 1}, page.position = {};
  Preview& preview = page.add<Preview>();
  after(preview, 0, [&preview] { preview.deploy(); });
}
SNAP_PAGE("loading_stuck") {
  edition().web = true;
  ScriptedPage::open().when("status()", [] { return Value(R"({"fight.pack": {"loaded": 9000000, "error": "404"}})"); });
  package::pretend("web_extra.json", dict_of("parts", list_of(dict_of("part", "fight", "file", "fight.pack", "bytes", 10'000'000))));
  after(page, 0, [&page] {
    web_extra::begin(page.tree());
    loading(page, StartupLoading::STAGE, 0.4);
    web_extra::wait(page, {}, page.tree().root().child<StartupLoading>(StartupLoading::STAGE), 0, 0.4);
  });
}
