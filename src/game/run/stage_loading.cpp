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
#include "game/fight/hero_on_wall.h"
#include "game/fight/maps/battle_map.h"
#include "game/fight/stage_light.h"
#include "game/fight/world_boss.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/look/hero_assets.h"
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
constexpr size_t READ_AHEAD = 32;               // frames of his: all of them would take more memory than the stage
constexpr double FOR_HERO = 15e6;               // pixels of who has most frames and skills: who will fight is not known when their room is made
constexpr double FOR_THE_REST = 2e6;            // likewise of letters, cards and controls that come with a fight
constexpr int PATIENCE = 60;                    // frames: while the window is not shown no room is made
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

void forget_other_skills(const Game& game) {
  const HeroCraft& own = crafts::of_hero(game.hero_id);
  for (const HeroCraft* other : crafts::heroes()) if (other != &own) effect_clips::let_go(other->clips);
}

std::string backdrop_of(const Game& game, const std::string& stage) {
  const Value map = battle_map::published(game.content["stages"][stage]["map_id"].text());
  return battle_map::picture(map["background_file"].text()).path();
}

// The frames hold the pictures from here on, and those of the stage before are let go.
void keep(const std::vector<std::string>& sheets) {
  enemy_frames::keep_only(sheets);
  for (const std::string& sheet : sheets) enemy_frames::frames(sheet);
}

// All of it at once, as a larger one is made beside the smaller.
Task make_room(Game&, double pixels) {
  spare_memory::settle();                         // what is shown now needs its pixels no longer
  spare_memory::set_aside(pixels + FOR_THE_REST);
  for (int i = 0; i < PATIENCE && spare_memory::comes(); i++) co_await next_frame();
}

// What can be seen of the stage, or of the hero, is read and drawn once, unseen beneath the loading screen.
Task show_once(Game& game, FirstShowing::Cast cast, Handle<StartupLoading> screen, double from, double to) {
  const Handle<FirstShowing> showing = game.add<FirstShowing>(game, cast);
  while (game.in_tree() && showing && showing->progress() < 1) {
    if (screen) screen->progress = from + (to - from) * showing->progress();
    co_await next_frame();
  }
  if (showing) showing->remove();
  spare_memory::settle();
}

void load_sounds(Game& game) {
  for (const Value& monster : cast_of(game.kind.stage_id, game.kind.boss_mode)) game.sfx->load_monster(monster["id"].text());
}

void request(const std::string& file) {
  if (!pictures::in_memory(file)) pictures::request(file);
}

void read_some(const std::string& backdrop, const std::vector<std::string>& sheets) {
  constexpr size_t MOST = 5;                      // the others are read when these have been drawn
  std::vector<std::string> files = {backdrop};
  for (const std::string& sheet : sheets) for (const std::string& file : enemy_frames::sheet_files(sheet)) files.push_back(file);
  for (size_t i = 0; i < std::min(files.size(), MOST); i++) request(files[i]);
}

Task read(Game&, std::string file) {
  request(file);
  while (pictures::state(file) == pictures::State::LOADING) co_await next_frame();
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
  co_await next_frame();
  co_await next_frame();
  const web_extra::Parts parts = web_extra::for_fight(stage, "jane");  // who fights is chosen there
  const std::string backdrop = backdrop_of(game, stage);
  const std::vector<std::string> sheets = sheets_of(stage, as_boss);
  read_some(backdrop, sheets);                    // a browser unpacks what has come while the rest is on its way
  const bool there = co_await web_extra::wait(game, parts, screen, 0, FIRST_SHARE);
  if (!there) {
    give_up(game, screen);
    co_return;
  }

  // The stage's light follows from its backdrop, so that one is there before all else.
  co_await read(game, backdrop);
  const Picture scene = pictures::load(backdrop);
  stage_light::warm_up(scene);                    // in a frame of its own
  co_await next_frame();
  if (const std::optional<Text> refused = journey::start_stage(game, stage, floor, as_boss)) {
    give_up(game, screen);
    entry::notice(game, *refused);
    co_return;
  }
  keep(sheets);
  load_sounds(game);
  const double monsters = FirstShowing(game, FirstShowing::MONSTERS).room();
  co_await make_room(game, monsters + FOR_HERO);
  co_await show_once(game, FirstShowing::MONSTERS, screen, FIRST_SHARE, 1);
  co_await uncover(game, screen);
}

TaskOf<bool> before_deploy(Game& game) {
  if (!game.in_tree()) co_return true;
  const web_extra::Parts parts = web_extra::for_fight(game.kind.stage_id, game.hero_id);
  const bool there = co_await web_extra::wait(game, parts);
  if (!there) co_return false;
  keep(sheets_of(game.kind.stage_id, game.kind.boss_mode));
  forget_other_skills(game);
  active_hero::ensure_pictures(game);
  game.scene.hero_texture = HeroOnWall::looks(game).front().frame;  // nobody else holds it before they stand on the wall
  const bool lacks_monsters = FirstShowing(game, FirstShowing::MONSTERS).reads();  // where one waited for long before the fight
  if (!lacks_monsters && !FirstShowing(game, FirstShowing::HERO).reads()) co_return true;
  const double room = FirstShowing(game, FirstShowing::HERO).room();
  const Handle<StartupLoading> screen = cover(game, StartupLoading::DEPLOY, game.kind.stage_id);
  co_await make_room(game, room);
  if (lacks_monsters) co_await show_once(game, FirstShowing::MONSTERS, screen, 0, FIRST_SHARE);
  co_await show_once(game, FirstShowing::HERO, screen, lacks_monsters ? FIRST_SHARE : 0, 1);
  co_await uncover(game, screen);
  co_return true;
}

TaskOf<bool> fetch_raid(Game& game, Handle<StartupLoading> screen) {
  web_extra::Parts parts = web_extra::for_fight(game.kind.stage_id, game.hero_id);
  parts.push_back(web_extra::RAID);
  const bool there = co_await web_extra::wait(game, parts, screen, 0, RAID_BEGUN);
  if (!there) give_up(game, screen);
  co_return there;
}

Task load_raid(Game& game, Handle<StartupLoading> screen) {
  co_await read(game, world_boss::ARENA);
  while (screen && screen->updating && !screen->covers()) co_await next_frame();
  forget_other_skills(game);
  active_hero::ensure_pictures(game);
}

Task reveal_raid(Game& game, Handle<StartupLoading> screen) {
  constexpr double HALF = 0.5;
  const double boss = FirstShowing(game, FirstShowing::MONSTERS).room(), hero = FirstShowing(game, FirstShowing::HERO).room();
  co_await make_room(game, boss + hero);
  co_await show_once(game, FirstShowing::MONSTERS, screen, RAID_BEGUN, HALF);
  co_await show_once(game, FirstShowing::HERO, screen, HALF, 1);
  co_await uncover(game, screen);
}

Task warm(Game& game, std::string hero) {
  web_extra::soon({hero});
  co_await seconds(LOOKS_AT_LEAST);
  if (game.run.selected_defender_id != hero || !edition().threads) co_return;
  HeroAssets::drop_unused();
  HeroAssets::prefetch(game.content["heroes"][hero]["assets"]["animation_manifest"].text(), READ_AHEAD);
}

}  // namespace stage_loading
