#include "game/hub/start_up.h"
#include "base/document_files.h"
#include "base/edition.h"
#include "base/game_locale.h"
#include "base/journal.h"
#include "base/text.h"
#include "engine/system/machine.h"
#include "engine/system/window.h"
#include "game/fight/active_hero.h"
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/maps/battle_map.h"
#include "game/gacha/warm_up.h"
#include "game/goods/new_marks.h"
#include "game/goods/power_toast.h"
#include "game/hub/authoring.h"
#include "game/hub/game.h"
#include "game/hub/game_cursors.h"
#include "game/hub/keys.h"
#include "game/hub/pause_menu.h"
#include "game/hub/save_trouble.h"
#include "game/lobby/camp.h"
#include "game/look/aspect_bars.h"
#include "game/look/chosen_look.h"
#include "game/look/drag_scroll.h"
#include "game/look/glass_tooltips.h"
#include "game/look/means.h"
#include "game/look/question.h"
#include "game/look/ui_fonts.h"
#include "game/online/online_client.h"
#include "game/online/sign_in.h"
#include "game/rules/first_letters.h"
#include "game/rules/game_files.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"
#include "game/run/capture.h"
#include "game/run/endless_receipt.h"
#include "game/run/journey.h"
#include "game/run/self_check.h"
#include "game/run/settlement.h"
#include "game/run/unfinished_run.h"
#include "game/settings/user_settings.h"
#include "game/social/social_client.h"
#include "game/sound/game_audio.h"
#include "game/start/runs_already.h"
#include "game/start/startup_loading.h"
#include "game/start/status_chip.h"
#include "game/start/unsaved_note.h"

namespace start_up {
namespace {

// Texts on buttons are bold, whoever puts them there.
void watch_texts(Game& game) {
  game.tree().node_entered.connect(game, [](Node& node) {
    Control* control = node.as_control();
    if (!control) return;
    std::string_view kind = control->kind();
    if (kind == "Label" || kind == "RichLabel") ui_fonts::button_text(*control);
  });
}

// With broken content nothing would work, and a save could be harmed. The player is told, and the game ends.
bool check_content(Game& game) {
  std::vector<std::string> errors = game_files::faults();
  if (errors.empty() && game.content["ok"].flag()) return true;
  for (const Value& error : game.content["errors"].items()) errors.push_back(error.text());
  std::string all = text::join(errors, "\n");
  journal::warn("Data Core validation failed: " + all);
  if (edition().test_mode || !edition().display) {
    machine::quit(1);
    return false;
  }
  Panel& body = named("ContentBroken", game.open_modal(both("THE GAME IS DAMAGED", "ไฟล์เกมเสียหาย"), 420, 760));
  game.result_exit = [] { machine::quit(1); };  // there is no way around it
  Text advice = both("Some of the game's files are missing or broken. Please install it again.", "ไฟล์บางส่วนของเกมหายหรือเสียหาย กรุณาติดตั้งเกมใหม่");
  game.label(body, advice, {32, 84, 696, 60}, 20).wrap = true;
  Label& details = game.label(body, exact(all), {32, 150, 696, 190}, 14, Game::INK_MUTED);
  details.wrap = details.clipped = true;
  as(Means::QUIT, game.button(body, "Quit game", {270, 354, 220, 46}, [] { machine::quit(1); }));
  return false;
}

// ---- the player ----

void choose_files(Game& game) {
  game.profile_slots->load_index();
  const std::string& slot = game.profile_slots->active;
  game.profile->path = game.profile_slots->save_path(slot);
  game.settings->path = game.profile_slots->settings_path(slot);
}

void read_settings(Game& game, bool plays) {
  UserSettings& settings = *game.settings;
  if (plays) settings.load_preferences();
  settings.apply_sound();
  game_locale::apply(settings.language);
  chosen_look::apply(game, settings);
  settings.replaced.connect(game, [&game] {
    chosen_look::apply(game, *game.settings);
    camp::rebuild_lobby(game);
  });
}

// Heroes that developers want to play with at once. Each grant is given once a save, and its receipt is kept there.
void grant_playtest_heroes(PlayerProfile& profile) {
  struct Grant { const char* receipt; std::vector<std::string> heroes; };
  for (const Grant& grant : {Grant{"kenny_playtest_v1", {"kenny"}}, Grant{"roster_playtest_v0729", {"max", "charlotte", "marry"}}}) {
    if (profile.state["event_receipts"].lists(grant.receipt)) continue;
    const Value before = profile.state;
    for (const std::string& hero : grant.heroes) {
      if (profile.state["owned_heroes"].lists(hero)) continue;
      profile.state.push("owned_heroes", hero);
      profile.state.set("cards", hero, dict_of("common", 1));
    }
    profile.state.push("event_receipts", grant.receipt);
    profile.commit(before);
  }
}

// A browser asks in its own words, and only where something would be lost.
void ask_before_closing(Game& game) {
  Window::current().close_asked = [game = Handle(game)] {
    if (game && edition().web) return !battle::on(*game) && settlement::settle_progress(*game);
    if (game) pause_menu::confirm_quit(*game);
    return !game;
  };
}

// Answers what was wrong with the save; empty when all is well.
std::string load_player(Game& game) {
  const std::string& slot = game.profile_slots->active;
  std::string& name = game.settings->player_name;
  if (slot != "main" && name.empty()) name = game.profile_slots->slots[slot].text();
  game.profile->load_profile();
  std::string trouble = game.profile->error;
  // The backup becomes the save again at once. Who cannot save is told now, not after the first fight.
  const bool saves = trouble == PlayerProfile::RESTORED ? game.profile->save_profile() : game.profile->can_save();
  if (!saves) trouble = game.profile->error;
  if (slot == "main" && game.dev_tools_enabled()) grant_playtest_heroes(*game.profile);
  if (saves) first_letters::deliver(*game.profile, game.content, game.data);
  return trouble;
}

// The field that stands there before a stage is chosen: a developer's own map, while they draw one, else that of the first stage.
void choose_map(Game& game) {
  constexpr const char* FIRST = "desert_bunker";
  const Edition& started = edition();
  const bool own = game.dev_tools_enabled() && !started.test_mode && !started.has("--ignore-dev-layout") && !started.has("--ignore-custom-map");
  if (game.map_id == FIRST && own) {
    game.maps = battle_map::catalog(game.maps);
    const std::string id = document_files::read(battle_map::own_maps() + battle_map::ACTIVE)["id"].text();
    if (game.maps.has(id) && battle_map::picture(game.maps[id]["background_file"].text())) game.map_id = id;
  } else if (game.map_id == FIRST) {
    const std::string id = game.content["stages"]["stage_01"]["map_id"].text(FIRST);
    if (game.maps.has(id)) game.map_id = id;
  }
  game.map_profile = game.maps[game.map_id];
}

void bring_tools(Game& game) {
  if (game.dev_tools_enabled() && authoring::bring_tools) authoring::bring_tools(game);
}

// What it gave shows for a moment only: once nothing lies over the camp, and after what was wrong with the save.
Task tell_of_last_run(Game& game, Later<bool> loaded) {
  co_await loaded;
  while (game.find<Control>("SaveTrouble")) co_await next_frame();
  unfinished_run::settle(game);
  endless_receipt::show_last(game);
}

// What the player reads first where no server takes over.
void greet(Game& game, const std::string& trouble, bool signs_in, const Later<bool>& loaded) {
  const ServerAddress& address = game.online_client->address;
  if (!trouble.empty()) save_trouble::tell(game, trouble);
  else if (signs_in && address.refused()) notice(game, both("YOU ARE PLAYING OFFLINE", "คุณกำลังเล่นออฟไลน์"), address.why_not());
  else save_trouble::offer_other_save(game);
  tell_of_last_run(game, loaded);
}

// What the game was started for, when nobody is to play.
void do_as_told(Game& game) {
  if (edition().has("--capture-game")) capture::take(game);
  else if (edition().has("--smoke-test")) self_check::smoke(game);
  else if (edition().has("--campaign-test")) self_check::campaign(game);
}

}  // namespace

void furnish(Game& game) {
  Tree& tree = game.tree();
  game.sfx = &game.add<GameAudio>(edition().test_mode || tree.scene() != &game);
  game.add<DragScroll>();
  game.add<GameCursors>(game);
  game.online_client = &game.add<OnlineClient>(game);
  game.sign_in = &game.add<SignIn>(game);
  watch_texts(game);
  tree.watch_keys(game, [&game](const InputEvent& event) { return keys::take(game, event); });
  game_canvas::keep_fitted(game, tree);
  aspect_bars::ensure(game);
  glass_tooltips::install(game);
  warm_up::ensure(game);
}

Task begin(Game& game) {
  Tree& tree = game.tree();
  game.stage_loading = true;
  // The loading screen is up, or it comes now; between the steps it goes on. Without a display nobody waits.
  Handle<StartupLoading> screen = tree.root().child<StartupLoading>(StartupLoading::START);
  if (!screen) screen = tree.root().add<StartupLoading>("", 0.0);
  status_chip::ensure(tree, &game);
  unsaved_note::ensure(tree);
  if (edition().display) co_await next_frame();
  if (!check_content(game)) {
    if (screen) screen->game_ready = true;
    co_return;
  }
  if (edition().display) co_await next_frame();

  SocialClient::of(game);                       // from now on what waits in the outbox goes out by itself
  const bool plays = !edition().test_mode;
  game.profile->persistent = game.settings->persistent = plays;
  if (plays) choose_files(game);
  read_settings(game, plays);
  if (edition().display) co_await next_frame();

  std::string trouble;
  if (plays) {
    RunsAlready::watch(game);
    ask_before_closing(game);
    trouble = load_player(game);
  }
  new_marks::sync(game);
  power_toast::ensure(game);
  active_hero::choose_saved(game);
  active_hero::refresh(game);
  active_hero::read_pictures(game);
  if (edition().display) co_await next_frame();

  choose_map(game);
  bring_tools(game);
  const bool skips_base = edition().has("--skip-base");
  game.kind.free_wall = skips_base;
  battle_setup::clear(game);                               // pages of a run can be opened before the first
  skips_base ? journey::open_field(game) : camp::open(game);
  const bool signs_in = plays && !skips_base && edition().signs_in;
  bool server = false;
  if (signs_in) server = co_await ServerAddress::find(game, game.online_client->address);
  if (server) game.sign_in->open();
  else if (plays) greet(game, trouble, signs_in, screen ? screen->over : Later<bool>(true));
  if (edition().display && game.base_menu) co_await appear_part_by_part(game, *game.base_menu);
  if (screen) screen->game_ready = true;
  game.stage_loading = false;
  do_as_told(game);
}

}  // namespace start_up
