// A player before the first stage: from here tests go on to the wall, as a player does.
#pragma once
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/kills.h"
#include "game/hub/game.h"
#include "game/rules/player_profile.h"
#include "game/run/journey.h"
#include "game/run/run_life.h"
#include "stage/stage.h"

struct Evening {
  Stage stage;
  Game& game = stage.add<Game>();

  explicit Evening(const std::vector<std::string>& heroes = {}) {
    for (const std::string& hero : heroes) {
      game.profile->state.push("owned_heroes", hero);
      game.profile->state.set("cards", hero, dict_of("common", 1));
    }
    journey::show_base(game);
    journey::prepare_stage(game, "stage_01", 1);
    play_until([this] { return !game.stage_loading; });
  }
  // Loading takes the disk's time as well as the game's.
  void play_until(const std::function<bool()>& come_about) {
    for (int tries = 0; tries < 6 && !come_about(); tries++) {
      stage.wait_for([&] {
        stage.run(0.05);
        return come_about();
      });
    }
    ASSERT_TRUE(come_about());
    stage.run(1);  // the loading screen fades
  }
  void play_until_wave() { play_until([this] { return battle::on(game) && !game.stage_loading; }); }
  void deploy() {
    run_life::deploy(game);
    play_until_wave();
  }
  void fell_everybody() {
    for (Enemy& enemy : game.fight.enemies) {
      enemy.hp = 0;
      kills::settle(game, enemy);
    }
  }
  const Value& state() const { return game.profile->state; }
};
