// How a mission ends and what follows it: the damage test, the summary, the modes, the run without end and its receipt.
#include <cstdlib>
#include "base/files.h"
#include "base/text.h"
#include "engine/tree/tween.h"
#include "stage/bout.h"
#include "game/fight/active_hero.h"
#include "game/fight/battlefield.h"
#include "game/fight/bunker.h"
#include "game/fight/casting.h"
#include "game/fight/damage_test.h"
#include "game/fight/endless_run.h"
#include "game/fight/gains/field_cards.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/battle_map.h"
#include "game/hud/field_hud.h"
#include "game/look/ui_theme.h"
#include "game/rules/account_progression.h"
#include "game/rules/local_scores.h"
#include "game/run/endless_receipt.h"
#include "game/run/run_life.h"
#include "game/run/run_modes_page.h"
#include "game/run/run_summary.h"
#include "game/run/stage_ranking.h"
#include "game/settings/user_settings.h"
#include "stage/grown_hero.h"
#include "stage/snap.h"

namespace {

Game& mission(Item& page, const char* hero = "jane", const char* stage = "stage_01", bool hunt = false) {
  page.scale = {1, 1}, page.position = {};
  if (const char* theme = std::getenv("THEME")) ui_theme::apply(theme);
  Game& game = page.add<Game>();
  game.profile->state.push("owned_heroes", hero);
  game.profile->state.set("cards", hero, dict_of("ssr", 1));
  game.profile->state.set("display_name", "Mali");
  account_progression::initialize(game.profile->state);
  game.profile->state.set("account", "exp", account_progression::EXP_PER_LEVEL - 1);  // the summary has the most to say
  game.hero_id = hero;
  game.kind = {stage, 1, hunt, true};
  game.map_id = game.content["stages"][stage]["map_id"].text();
  game.map_profile = battle_map::published(game.map_id);
  active_hero::refresh(game);
  game.add<Battlefield>(game);
  game.add<FieldHud>(game);
  battle_setup::prepare(game);
  game.run.run_id = "picture";
  game.run.level = 24;
  waves::begin(game);
  return game;
}

void play(Game& game, double seconds) {
  for (double until = game.run.elapsed + seconds; battle::on(game) && game.run.elapsed < until;) battle::step(game, Bout::STEP);
}

void end_wave(Game& game) {
  game.run.wave_time = 0.001;
  battle::step(game, 0.01);
  for (Enemy& enemy : game.fight.enemies) {
    enemy.hp = 0;
    kills::settle(game, enemy);
  }
  battle::step(game, 0.01);
}

// Only the last boss is left.
Game& nearly_won(Item& page) {
  Game& game = mission(page);
  for (int i = 0; i < 400; i++) {
    Enemy& enemy = waves::spawn(game);
    enemy.hp = 0;
    kills::settle(game, enemy);
  }
  play(game, 20);
  for (int wave = 0; wave < 3; wave++) end_wave(game);
  return game;
}

Game& won(Item& page) {
  Game& game = nearly_won(page);
  end_wave(game);
  return game;
}

Game& ended(Item& page) {
  Game& game = won(page);
  play(game, 60);
  return game;
}

Game& endless(Item& page) {
  Game& game = ended(page);
  endless_run::begin(game);
  play(game, 25);
  struct Card { const char *monster, *tier; };
  for (Card card : {Card{"mantis", "common"}, Card{"worm", "common"}, Card{"scorpion", "rare"}, Card{"scarab", "uncommon"}, Card{"worm", "common"}, Card{"mantis", "sr"}, Card{"mantis", "common"}})
    game.run.endless_cards.push_back({card.monster, card.tier});
  return game;
}

}  // namespace

// END=noah/stage_04: that hero on that stage; with /hunt behind it, only the boss. The last wave's has come, and the bunker holds.
Game& before_the_end(Item& page) {
  const char* asked = std::getenv("END");
  const std::vector<std::string> words = text::split(asked ? asked : "jane/stage_01", "/");
  Game& game = mission(page, words[0].c_str(), words.size() > 1 ? words[1].c_str() : "stage_01", words.size() > 2);
  grow_for_stage(game);
  game.run.wave_index = int(game.fight.waves.size()) - 1;
  auto hold_for = [&game](double seconds) {
    for (double left = seconds; left > 0; left -= Bout::STEP) {
      game.run.hp = 1e9;
      battle::step(game, Bout::STEP);
    }
  };
  if (!game.kind.boss_mode) hold_for(20);
  game.run.wave_time = 0.001;
  hold_for(7);
  game.run.hp = game.stats[Stat::MAX_HP];
  return game;
}

SNAP_PAGE("victory") {  // --seconds 0 --film 4
  Game& game = before_the_end(page);
  after(game, 0.3, [&game] {
    for (Enemy& enemy : game.fight.enemies) {
      enemy.hp = 0;
      kills::settle(game, enemy);
    }
  });
}
SNAP_PAGE("defeat") {
  Game& game = before_the_end(page);
  casting::use(game, 2);
  after(game, 0.8, [&game] { while (battle::on(game)) bunker::strike(game, 1e6, false); });
}
SNAP_PAGE("damage_test") {  // after 14 seconds the boss is there
  Game& game = nearly_won(page);
  at_frame_end(game, [&game] { end_wave(game); });
}
SNAP_PAGE("damage_test_chooses") {  // a card, while the boss is announced
  Game& game = nearly_won(page);
  game.gains.economy.held = {0, 0, 1000};
  at_frame_end(game, [&game] { end_wave(game), field_cards::open_draw(game); });
}
SNAP_PAGE("summary") { run_summary::open(ended(page)); }
SNAP_PAGE("stage_ranking") {
  Game& game = ended(page);
  for (int i = 0; i < 14; i++) local_scores::record_stage(*game.profile, "stage_01", "Player " + std::to_string(i + 1), i % 2 ? "saki" : "max", 4e5 - 2.7e4 * i);
  run_summary::open(game);
  stage_ranking::open(game, *game.find<Panel>("RunSummary"));
}
SNAP_PAGE("run_modes") { run_modes_page::open(ended(page)); }
SNAP_PAGE("endless") { endless(page); }
SNAP_PAGE("endless_receipt") {
  Game& game = endless(page);
  game.settings->persistent = game.profile->persistent = true;
  endless_receipt::close(game);
  game.base_menu = &game.add<Item>();
  endless_receipt::show_last(game);
}
