#include "game/run/stage_loading.h"
#include "base/edition.h"
#include "base/package.h"
#include "base/random.h"
#include "engine/canvas/spare_memory.h"
#include "engine/tree/tree.h"
#include "game/fight/active_hero.h"
#include "game/fight/breeds.h"
#include "game/fight/crafts.h"
#include "game/fight/first_showing.h"
#include "game/fight/maps/battle_map.h"
#include "game/fight/stage_light.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/look/hero_assets.h"
#include "game/look/scene_art.h"
#include "game/rules/lies_unused.h"
#include "game/run/entry.h"
#include "game/run/journey.h"
#include "game/sound/game_audio.h"
#include "game/start/startup_loading.h"
#include "game/start/web_extra.h"

namespace stage_loading {
namespace {

constexpr double FIRST_SHARE = 0.4;             // of the ring: what the web build and the hero need
constexpr double RAID_BEGUN = 0.1;              // likewise for a raid
constexpr double LOOKS_AT_LEAST = 0.45;         // seconds at a defender, before his pictures load
constexpr Color GOLD = rgb(0xf6c04a), CREAM = rgb(0xfffbea);

// ---- what a stage needs ----

// The monsters that can come, the boss last. Whom one hunts has no place among them.
std::vector<Value> cast_of(const std::string& id, bool as_boss) {
  std::vector<Value> all;
  if (as_boss) return all;
  const Value stage = package::document("data/monster_sets.json")[id];
  for (const Value& monster : stage["normal"].items()) all.push_back(monster);
  if (!stage["boss"].empty()) all.push_back(stage["boss"]);
  return all;
}

std::vector<std::string> sheets_of(const std::string& stage, bool as_boss) {
  if (as_boss) return {breeds::cast_of(stage).hunted.sheet};
  std::vector<std::string> all;
  for (const Value& monster : cast_of(stage, as_boss)) {
    const std::string& sheet = monster["sheet"].text();
    if (pictures::has(sheet) && std::find(all.begin(), all.end(), sheet) == all.end()) all.push_back(sheet);
  }
  return all;
}

std::vector<std::string> files_of(const std::vector<std::string>& sheets) {
  std::vector<std::string> files;
  for (const std::string& sheet : sheets) for (const std::string& file : enemy_frames::sheet_files(sheet)) files.push_back(file);
  return files;
}

// The moving pictures of this hero's skills, and how they stand when they have reloaded; those of the others go.
std::vector<std::string> files_of_hero(const Game& game) {
  const HeroCraft& own = crafts::of_hero(game.hero_id);
  for (const HeroCraft* other : crafts::heroes()) if (other != &own) effect_clips::let_go(other->clips);
  std::vector<std::string> files = effect_clips::files(own.clips);
  files.push_back(scene_art::ROOT + active_hero::field_look(game)["field_file"].text());
  return files;
}

std::string backdrop_of(const Game& game, const std::string& stage) {
  const Value map = battle_map::published(game.content["stages"][stage]["map_id"].text());
  return battle_map::picture(map["background_file"].text()).path();
}

bool on_its_way(const std::string& file) { return pictures::state(file) == pictures::State::LOADING; }

// The frames hold the pictures from here on, and those of the stage before are let go.
void keep(const std::vector<std::string>& sheets) {
  enemy_frames::keep_only(sheets);
  for (const std::string& sheet : sheets) enemy_frames::frames(sheet);
}

// What the stage and the hero's skills can show is drawn once, unseen beneath the loading screen.
Task show_once(Game& game, Handle<FirstShowing> showing) {
  while (game.in_tree() && showing && showing->progress() < 1) co_await next_frame();
  if (showing) showing->remove();
  spare_memory::set_aside();                      // the hero's own film comes with the fight
  spare_memory::settle();
}

void load_sounds(Game& game) {
  for (const Value& monster : cast_of(game.kind.stage_id, game.kind.boss_mode)) game.sfx->load_monster(monster["id"].text());
}

// Looks once a frame how much has come. What fails to load counts as well, so every wait ends.
Task wait(Game&, std::vector<std::string> files, Handle<StartupLoading> screen, double from, double to) {
  while (!files.empty()) {
    const size_t missing = size_t(std::count_if(files.begin(), files.end(), on_its_way));
    if (screen) screen->progress = from + (to - from) * double(files.size() - missing) / double(files.size());
    if (!missing) co_return;
    co_await next_frame();
  }
}

std::vector<std::string> request(const std::vector<std::string>& files) {
  std::vector<std::string> asked;
  for (const std::string& file : files) {
    if (pictures::in_memory(file)) continue;
    pictures::request(file);
    asked.push_back(file);
  }
  return asked;
}

// ---- the screen on the way to a stage ----

void add_banner(StartupLoading& screen, Text tag, const std::string& stage) {
  constexpr float WIDE = 1060;
  Control& box = screen.corner({0.5, 0}).add<Control>();
  box.place({-WIDE / 2, 8, WIDE, 150});
  auto line = [&box](Text words, float y, float high, int size, float outline, Color ink) {
    Label& label = box.add<Label>(std::move(words));
    StartupLoading::stroke(label, size, outline / 2);
    label.place({0, y, WIDE, high});
    label.ink = ink;
    label.align = Across::CENTRE;
    label.ellipsis = true;
  };
  line(std::move(tag), 0, 40, 33, 9, GOLD);
  line(capitals(english(stage)), 44, 90, 69, 16, CREAM);
  for (float x : {260.0f, 650.0f}) box.add<ColorArea>(GOLD).place({x, 20, 150, 3});
}

// One of the things that would help and are not used. The summary names the best of them, so here any may come.
void add_tip(Game& game, StartupLoading& screen) {
  const std::vector<lies_unused::Find> finds = lies_unused::all(*game.profile, game.content, game.data);
  if (!finds.empty()) screen.tell(loose_random().pick(finds).words);
}

// Nothing came of it: the page that led here is as it was.
void give_up(Game& game, Handle<StartupLoading> screen) {
  if (screen) screen->remove();
  game.stage_loading = false;
}

// It fades by itself from here; keys rest until it does.
Task uncover(Game& game, Handle<StartupLoading> screen) {
  if (screen) {
    screen->progress = 1;
    screen->game_ready = true;
    const Later<bool> over = screen->over;
    co_await over;
  }
  game.stage_loading = false;
}

}  // namespace

Handle<StartupLoading> cover(Game& game, const char* name, const std::string& stage) {
  game.stage_loading = true;
  return game.tree().root().add<StartupLoading>(name, 0.0, stage);
}

Task enter(Game& game, std::string stage, int floor, bool as_boss) {
  const Handle<StartupLoading> screen = cover(game, StartupLoading::STAGE, stage);
  if (screen && screen->updating) {
    add_banner(*screen, as_boss ? Text("BOSS HUNT") : Text("OPERATION"), game.content["stages"][stage]["display_name"].text());
    add_tip(game, *screen);
  }
  while (screen && screen->updating && !screen->covers()) co_await next_frame();
  spare_memory::give_back();                      // a fight needs much of it
  spare_memory::set_aside();                      // first for its monsters
  co_await next_frame();
  co_await next_frame();
  const web_extra::Parts parts = web_extra::for_fight(stage, "jane");  // who fights is chosen there
  const std::vector<std::string> backdrop = {backdrop_of(game, stage)}, sheets = sheets_of(stage, as_boss);
  std::vector<std::string> needed = files_of(sheets);
  for (const std::string& file : FirstShowing::files()) needed.push_back(file);
  request(backdrop);                              // a browser unpacks what has come while the rest is on its way
  request(needed);
  const bool there = co_await web_extra::wait(game, parts, screen, 0, FIRST_SHARE);
  if (!there) {
    give_up(game, screen);
    co_return;
  }

  // The stage's light follows from its backdrop, so that one is there before all else.
  const std::vector<std::string> asked = request(backdrop);
  co_await wait(game, asked, screen, FIRST_SHARE, FIRST_SHARE);
  const Picture scene = pictures::load(backdrop.front());
  stage_light::warm_up(scene);                    // in a frame of its own
  co_await next_frame();
  if (const std::optional<Text> refused = journey::start_stage(game, stage, floor, as_boss)) {
    give_up(game, screen);
    entry::notice(game, *refused);
    co_return;
  }
  const std::vector<std::string> files = request(needed);
  co_await wait(game, files, screen, FIRST_SHARE, 1);
  keep(sheets);
  load_sounds(game);
  const Handle<FirstShowing> monsters = game.add<FirstShowing>(game);
  co_await show_once(game, monsters);
  co_await uncover(game, screen);
}

TaskOf<bool> before_deploy(Game& game) {
  if (!game.in_tree()) co_return true;
  const web_extra::Parts parts = web_extra::for_fight(game.kind.stage_id, game.hero_id);
  const bool there = co_await web_extra::wait(game, parts);
  if (!there) co_return false;
  active_hero::request_pictures(game);
  const std::vector<std::string> sheets = sheets_of(game.kind.stage_id, game.kind.boss_mode);
  std::vector<std::string> needed = files_of(sheets);
  for (const std::string& file : files_of_hero(game)) needed.push_back(file);
  std::vector<std::string> files = request(needed);
  for (const std::string& file : HeroAssets::prefetched()) files.push_back(file);
  if (std::any_of(files.begin(), files.end(), on_its_way)) {
    const Handle<StartupLoading> screen = cover(game, StartupLoading::DEPLOY, game.kind.stage_id);
    co_await wait(game, files, screen, 0, 1);
    keep(sheets);
    active_hero::ensure_pictures(game);
    const Handle<FirstShowing> skills = game.add<FirstShowing>(crafts::of_hero(game.hero_id).clips);
    co_await show_once(game, skills);
    co_await uncover(game, screen);
    co_return true;
  }
  keep(sheets);
  active_hero::ensure_pictures(game);
  co_return true;
}

TaskOf<bool> fetch_raid(Game& game, Handle<StartupLoading> screen) {
  web_extra::Parts parts = web_extra::for_fight(game.kind.stage_id, game.hero_id);
  parts.push_back(web_extra::RAID);
  const bool there = co_await web_extra::wait(game, parts, screen, 0, RAID_BEGUN);
  if (!there) give_up(game, screen);
  co_return there;
}

Task load_raid(Game& game, Handle<StartupLoading> screen, std::vector<std::string> needed) {
  constexpr double NEARLY = 0.8;
  active_hero::request_pictures(game);
  for (const std::string& file : FirstShowing::files()) needed.push_back(file);
  for (const std::string& file : files_of_hero(game)) needed.push_back(file);
  std::vector<std::string> files = request(needed);
  for (const std::string& file : HeroAssets::prefetched()) files.push_back(file);
  co_await wait(game, files, screen, RAID_BEGUN, NEARLY);
  while (screen && screen->updating && !screen->covers()) co_await next_frame();
  active_hero::ensure_pictures(game);
}

Task reveal_raid(Game& game, Handle<StartupLoading> screen) {
  const Handle<FirstShowing> boss = game.add<FirstShowing>(game);
  co_await show_once(game, boss);
  const Handle<FirstShowing> skills = game.add<FirstShowing>(crafts::of_hero(game.hero_id).clips);
  co_await show_once(game, skills);
  co_await uncover(game, screen);
}

Task warm(Game& game, std::string hero) {
  co_await seconds(LOOKS_AT_LEAST);
  if (game.run.selected_defender_id != hero || !edition().threads) co_return;
  HeroAssets::drop_unused();
  HeroAssets::prefetch(game.content["heroes"][hero]["assets"]["animation_manifest"].text());
}

}  // namespace stage_loading
