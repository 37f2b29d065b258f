#include "game/run/raid_journey.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/world_boss.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/online/server_run.h"
#include "game/online/server_words.h"
#include "game/rules/player_profile.h"
#include "game/run/entry.h"
#include "game/run/journey.h"
#include "game/run/last_moment.h"
#include "game/run/raid_report.h"
#include "game/run/raid_result_page.h"
#include "game/run/run_life.h"
#include "game/run/stage_loading.h"
#include "game/social/social_client.h"
#include "game/sound/game_audio.h"
#include "game/start/startup_loading.h"

namespace raid_journey {
namespace {

constexpr const char *FOLDER = "assets/monsters/worldboss/", *QUEEN = "gatequeen", *OTHERS[] = {"gatetitan", "voiddragon"};

std::string sheet_of(const std::string& boss) {
  for (const char* other : OTHERS) if (boss == other && pictures::has(FOLDER + boss + ".png")) return FOLDER + boss + ".png";
  return std::string(FOLDER) + QUEEN + ".png";
}

// The service says which one it is when the fight begins; by then its pictures should be there.
std::string expected_boss(const Game& game) {
  return game.fight.raid.of_guild() ? SocialClient::status(game)["guild"]["boss"]["boss"].text(QUEEN) : QUEEN;
}

std::vector<std::string> files_of(const std::string& sheet) {
  std::vector<std::string> files = enemy_frames::sheet_files(sheet);
  files.push_back(world_boss::ARENA);
  return files;
}

// ---- the way in ----

Text refusal(const Value& reply) {
  const std::string& reason = reply["error"].text();
  if (reason != "A raid is already running") return exact(server_words::friendly(reason));
  return both("Your last fight is still open. Wait up to 2 minutes, then try again.", "การต่อสู้ครั้งก่อนยังไม่ปิด รอไม่เกิน 2 นาทีแล้วลองใหม่");
}

// The field of the last stage, in the boss's arena.
void enter_field(Game& game, const Value& begun, const std::string& sheet) {
  run_life::reset(game);
  game.kind.boss_mode = true;
  game.kind.reward_eligible = false;
  run_life::take_wall(game, begun);
  if (std::string arena = world_boss::arena(game); !arena.empty()) game.map_profile.set("background_file", std::move(arena));
  Raid& raid = game.fight.raid;
  const Value night = dict_of("day", begun["day"], "remaining", begun["remaining"]);
  raid = {.kind = raid.kind, .stage = Raid::INTRO, .run_id = begun["run_id"].text(), .night = night, .sheet = sheet, .left = raid::INTRO_SECONDS};
  journey::open_field(game);
}

}  // namespace

// The service is asked while the pictures load.
Task start(Game& game) {
  if (game.stage_loading || battle::on(game) || game.fight.raid.kind.empty()) co_return;
  const Handle<StartupLoading> screen = stage_loading::cover(game, StartupLoading::RAID, "raid");
  const bool there = co_await stage_loading::fetch_raid(game, screen);  // before the service counts it as begun
  if (!there) co_return;
  for (const std::string& file : files_of(sheet_of(expected_boss(game)))) pictures::request(file);
  const Value question = dict_of("kind", game.fight.raid.kind, "hero", game.hero_id);
  Value begun = co_await raid_report::send(game);       // the last one first: the next takes its place
  if (!begun.has("error") || server_run::for_good(begun)) begun = co_await SocialClient::of(game).ask_in_turn("/raid/start", question);
  if (begun.has("error")) {
    if (screen) screen->remove();
    game.stage_loading = false;
    entry::notice(game, refusal(begun));
    co_return;
  }
  const std::string sheet = sheet_of(game.fight.raid.of_guild() ? begun["boss"].text(expected_boss(game)) : QUEEN);
  co_await stage_loading::load_raid(game, screen);
  enter_field(game, begun, sheet);
  if (game.sfx) game.sfx->load_monster(QUEEN);
  co_await stage_loading::reveal_raid(game, screen);
}

void finish(Game& game, bool defeated) {
  if (!game.fight.raid.on()) return;
  raid::end(game, defeated);
  game.profile->loadout_locked = false;
  raid_report::keep(game, game.fight.raid.result);      // the game may end before the page has told it
  last_moment::begin(game);
  raid_result_page::open_when_seen(game);
}

void leave(Game& game) {
  Raid& raid = game.fight.raid;
  if (raid.on()) raid.result = raid::result_of(raid, true);
  if (!raid.result.empty() && !raid.told) {
    raid_report::keep(game, raid.result);
    raid_report::deliver(game);
  }
  if (raid.stage != Raid::NONE) enemy_frames::forget(raid.sheet);
  raid = {};
}

}  // namespace raid_journey
