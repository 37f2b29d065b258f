#include "game/fight/challenges.h"
#include "base/package.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gains/levels.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/gains_rising.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"

namespace challenges {
namespace {

constexpr const char* WOOD = "wood";

Challenge* find(Challenges& challenges, const std::string& id) {
  for (Challenge& one : challenges.all) if (one.id == id) return &one;
  return nullptr;
}

// Each one of a pack carries its share of the reward; what can't be divided goes to the first.
int share(const Challenges& challenges, int reward, int place) { return reward / challenges.pack + (place < reward % challenges.pack); }

void gain_charge(const Challenges& challenges, Challenge& one, double seconds) {
  if (one.id == WOOD || one.charges >= challenges.most_charges) return;
  one.clock += seconds;
  while (one.clock >= challenges.recharge_seconds && one.charges < challenges.most_charges) {
    one.clock -= challenges.recharge_seconds;
    one.charges++;
  }
  if (one.charges >= challenges.most_charges) one.clock = 0;
}

void note(Game& game, const char* reason, const std::string& type, const char* count, int value) {
  run_economy::note(game, reason, Value::dict(), dict_of("type", type, count, value));
}

bool summon_wood(Game& game) {
  Challenges& all = game.fight.challenges;
  if (all.wood_is_on() || all.wood_is_done()) return false;
  const bool boss = all.wood_level % std::max(1, all.boss_every) == 0;
  all.wood_left = boss ? 1 : all.pack;
  for (int i = 0; i < all.wood_left; i++) waves::spawn(game, {.boss = boss, .summoner = Summoner::WOOD, .wood_level = all.wood_level});
  note(game, "challenge_summon", WOOD, "level", all.wood_level);
  return true;
}

bool summon_pack(Game& game, Challenge& one) {
  const Challenges& all = game.fight.challenges;
  if (all.seconds < Challenges::OPEN_AFTER || one.charges <= 0) return false;
  one.charges--;
  for (int i = 0; i < all.pack; i++) {
    Enemy& enemy = waves::spawn(game, {.summoner = Summoner::CHALLENGE});
    enemy.summons = uint8_t(&one - all.all.data());
    enemy.reward = share(all, one.reward, i);
  }
  note(game, "challenge_summon", one.id, "charges_left", one.charges);
  return true;
}

void pay(Game& game, const Challenge& one, int amount, Vec2 at) {
  if (one.id == "exp") {
    levels::gain_xp(game, amount);
    return gains_rising::show(game, gains_rising::EXPERIENCE, at);
  }
  for (Currency currency : {Currency::SILVER, Currency::BLOOD, Currency::WOOD}) {
    if (one.id != run_economy::name_of(currency)) continue;
    run_economy::gain(game, currency, amount, Income::CHALLENGE);
    gains_rising::show(game, gains_rising::of(currency), at);
  }
}

void climb(Game& game, const Enemy& fallen) {
  Challenges& all = game.fight.challenges;
  if (!all.wood_is_on() || fallen.wood_level != all.wood_level || --all.wood_left > 0) return;
  if (const Challenge* wood = find(all, WOOD)) pay(game, *wood, wood->reward, aim(fallen));
  note(game, "challenge_complete", WOOD, "level", all.wood_level);
  all.wood_level++;
}

}  // namespace

bool enabled(const Game& game) { return battle::on(game) && !game.kind.boss_mode && !game.fight.test.on(); }

void reset(Game& game) {
  const Value data = package::document("data/mission_challenges.json"), &wood = data["wood"];
  Challenges& all = game.fight.challenges = {};
  for (const auto& [id, reward] : data["rewards"].entries()) all.all.push_back({id, int(reward.whole())});
  all.pack = std::max(1, int(data["elite_count"].whole()));
  all.pack_hp = data["elite_hp_multiplier"].real(1);
  all.most_charges = int(data["charge_cap"].whole());
  all.recharge_seconds = std::max(1.0, data["recharge_seconds"].real());
  all.wood_levels = int(wood["max_level"].whole());
  all.boss_every = int(wood["boss_interval"].whole());
  all.wood_hp_step = wood["hp_step"].real();
  all.wood_attack_step = wood["attack_step"].real();
}

void advance(Game& game, double seconds) {
  if (!enabled(game)) return;
  Challenges& all = game.fight.challenges;
  all.seconds += seconds;
  for (Challenge& one : all.all) gain_charge(all, one, seconds);
}

bool summon(Game& game, const std::string& id) {
  Challenge* one = find(game.fight.challenges, id);
  if (!one || !enabled(game) || game.run.endless) return false;
  if (!(id == WOOD ? summon_wood(game) : summon_pack(game, *one))) return false;
  game.fight.challenges.called_at = std::max(game.fight.challenges.seconds, 1e-6);
  show::sound(game, "ui_challenge");
  return true;
}

void cancel_wood(Game& game) {
  if (!game.fight.challenges.wood_is_on()) return;
  game.fight.challenges.wood_left = 0;
  note(game, "challenge_cancel", WOOD, "level", game.fight.challenges.wood_level);
  for (Enemy& enemy : game.fight.enemies) if (enemy.summoner == Summoner::WOOD) game.fight.enemies.remove(enemy);
}

void reward(Game& game, const Enemy& fallen) {
  if (fallen.summoner == Summoner::WOOD) return climb(game, fallen);
  if (fallen.summoner != Summoner::CHALLENGE) return;
  const Challenges& all = game.fight.challenges;
  if (fallen.summons < all.all.size()) pay(game, all.all[fallen.summons], fallen.reward, aim(fallen));
}

}  // namespace challenges
