// A fight as the game plays it: the first wave in the desert after some twenty seconds, and the largest that is planned for.
#include <cstdlib>
#include "base/text.h"
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/battlefield.h"
#include "game/fight/casting.h"
#include "game/fight/crafts.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/waves.h"
#include "game/fight/world_boss.h"
#include "game/hub/game.h"
#include "stage/grown_hero.h"
#include "stage/snap.h"

namespace {

// Casts a skill a moment after the fight has begun.
class Caster : public Node {
 public:
  explicit Caster(Game& game) : game_(game) {}
  size_t skill = 0;
  double wait = 0;

 protected:
  void update(double seconds) override {
    game_.run.hp = game_.stats[Stat::MAX_HP];     // whoever shows a skill does not fall meanwhile
    wait -= seconds;
    if (wait <= 0 && skill) casting::use(game_, std::exchange(skill, 0));
  }

 private:
  Game& game_;
};

Game& begin(Item& page, const char* stage, const char* hero, double seconds) {
  page.scale = {1, 1}, page.position = {};  // the game fits itself into the window
  Game& game = page.add<Game>();
  game.kind.stage_id = stage;
  game.hero_id = hero;
  battle_setup::prepare(game);
  grow_for_stage(game);
  game.rng.seed(5);
  game.art_rng.seed(5);
  waves::begin(game);
  for (double time = 0; time < seconds; time += 1.0 / 30) {  // nobody looks yet
    game.run.hp = 1e9;
    battle::step(game, 1.0 / 30);
  }
  game.add<Battlefield>(game);
  return game;
}

}  // namespace

// Half a minute into a mission, with nobody choosing anything but skills.
SNAP_PAGE("battlefield") {
  Game& game = begin(page, "stage_01", "jane", 46);
  casting::use(game, 1);
}

SNAP_PAGE("battlefield_boss") {
  Game& game = begin(page, "stage_02", "john", 40);
  game.run.wave_time = 0.4;
}

// The scorpion stings: a heavy blow, long before the next one.
SNAP_PAGE("battlefield_sting") {
  Game& game = begin(page, "stage_01", "jane", 120);
  game.run.hp = game.stats[Stat::MAX_HP];
  game.run.wave_time = 0.4;
}

// Who was called by two challenges at once.
SNAP_PAGE("battlefield_pack") {
  Game& game = begin(page, "stage_01", "jane", 31);
  for (const char* id : {"exp", "wood"}) challenges::summon(game, id);
}

SNAP_PAGE("battlefield_crowd") {
  Game& game = begin(page, "stage_02", "steve", 0);
  game.fight.population.wanted = 120;
  game.run.hp = 1e9;
  while (game.fight.enemies.size() < 120) waves::spawn(game);
  for (Enemy& enemy : game.fight.enemies) {
    enemy.at.x = float(game.rng.real(430, 1250));
    enemy.spawned_at = -10;
  }
}

namespace {

// Strikes everybody three times a second, and each blow is a great one.
class Striker : public Node {
 public:
  explicit Striker(Game& game) : game_(game) {}

 protected:
  void update(double seconds) override {
    if ((wait_ -= seconds) > 0) return;
    wait_ += 0.31;
    blows_++;
    for (Enemy& enemy : game_.fight.enemies) {
      enemies::hurt(game_, enemy, 1);
      show::number(game_, enemy, 90 + 7 * (blows_ % 6), {.critical = blows_ % 4 != 0, .headshot = blows_ % 3 == 0, .magical = blows_ % 5 == 0});
    }
  }

 private:
  Game& game_;
  double wait_ = 0.3;
  int blows_ = 0;
};

}  // namespace

// Whether one still sees whom one hits: everybody of a stage, under a rain of critical hits. STAGE=stage_04
SNAP_PAGE("battlefield_struck") {
  const char* asked = std::getenv("STAGE");
  Game& game = begin(page, asked ? asked : "stage_01", "jane", 0);
  game.fight.population.wanted = 0;
  game.fight.enemies.clear();
  game.fight.hero.muzzle.x = -9999;  // nobody else shoots
  const MonsterCast& cast = *game.fight.monsters;
  for (size_t i = 0; i <= cast.regular.size(); i++) {
    Enemy& enemy = waves::spawn(game, {.boss = i == cast.regular.size()});
    enemy.breed = i < cast.regular.size() ? &cast.regular[i] : &cast.boss;
    enemies::embody(enemy);
    enemy.at = {540 + 180 * float(i), 450};
    enemy.stop_x = enemy.at.x - 60;
    enemy.speed = 20;
    enemy.hp = enemy.max_hp = 1e6;
    enemy.met = true;
    enemy.spawned_at = -10;
  }
  game.add<Striker>(game);
}

// Every hero's shot beside the others', and what the bosses of the five sectors send back.
SNAP_PAGE("battlefield_shots") {
  Game& game = begin(page, "stage_01", "jane", 0);
  game.fight.population.wanted = 0;
  game.fight.enemies.clear();
  int place = 0;
  for (const HeroCraft* hero : crafts::heroes()) {
    Bullet& bullet = game.fight.bullets.add();
    bullet.look = hero->look;
    bullet.straight = true;
    bullet.speed = 20;
    bullet.flown = 200;
    bullet.at = {560.0f + 160 * float(place % 4), 320.0f + 50 * float(place / 4)};
    if (hero->look->casing) show::sight(game, *hero->look->casing, bullet.at);
    place++;
  }
  static std::array<ShotStyle, 5> styles;
  for (int i = 0; i < 5; i++) {
    styles[size_t(i)] = *breeds::cast_of("stage_0" + std::to_string(i + 1)).hunted.shot;
    HostileShot& shot = game.fight.hostile_shots.add();
    shot.style = &styles[size_t(i)];
    shot.breed = &breeds::cast_of("stage_0" + std::to_string(i + 1)).hunted;
    shot.at = {560.0f + 130 * float(i), 530};
  }
}

// A hero who has just drunk the green potion. The light comes a moment later.
SNAP_PAGE("battlefield_potion") {
  Game& game = begin(page, "stage_01", "jane", 20);
  run_items::add(game, *run_shop::find("green_potion"));
  game.run.hp = game.stats[Stat::MAX_HP] / 2;
  run_items::use(game, 0);
}

// Everybody in a crowd is poisoned but for the first row; STAGE=stage_04: there.
SNAP_PAGE("battlefield_poisoned") {
  const char* asked = std::getenv("STAGE");
  Game& game = begin(page, asked ? asked : "stage_02", "evelyn", 30);
  game.fight.population.wanted = 24;
  while (game.fight.enemies.size() < 24) waves::spawn(game);
  waves::spawn(game, {.boss = true});
  int place = 0;
  for (Enemy& enemy : game.fight.enemies) {
    enemy.at = enemy.boss ? Vec2(880, 440) : Vec2(440.0f + 120 * float(place % 6) + 40 * float(place / 6 % 2), 330.0f + 58 * float(place / 6));
    enemy.stop_x = enemy.at.x;
    enemy.spawned_at = -10;
    enemy.hp = enemy.max_hp = 1e9;
    enemy.attack = 0;
    enemy.poisons = place / 6 < 3 || enemy.boss ? 3 : 0;
    place++;
  }
}

// SKILL=saki/1 or saki/1/stage_01: that skill of that hero, cast into a crowd after a second. Film it: --seconds 1 --film 3.
SNAP_PAGE("skill") {
  const char* asked = std::getenv("SKILL");
  const std::vector<std::string> words = text::split(asked ? asked : "jane/1", "/");
  Game& game = begin(page, words.size() > 2 ? words[2].c_str() : "stage_02", words[0].c_str(), 30);
  game.fight.population.wanted = 24;
  while (game.fight.enemies.size() < 24) waves::spawn(game);
  waves::spawn(game, {.boss = true}).at = {900, 440};
  int place = 0;
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.boss) enemy.at = {470.0f + 720 * float(place % 6) / 6 + 60 * float(place / 6 % 2), 330.0f + 55 * float(place / 6)};
    enemy.stop_x = std::min(enemy.stop_x, enemy.at.x - 80.0);
    enemy.spawned_at = -10;
    enemy.hp = enemy.max_hp = 1e7;
    place++;
  }
  game.fight.weapon.cooldowns = {};
  Caster& caster = game.add<Caster>(game);
  caster.skill = words.size() > 1 ? size_t(std::atoi(words[1].c_str())) : 1;
  caster.wait = 1;                // until the boss has been seen to come
}

namespace {

// As a raid brings it, a moment after the page has opened, and takes it away again.
class Raid : public Node {
 public:
  Raid(Game& game, std::string sheet) : game_(game), sheet_(std::move(sheet)) {}

 protected:
  void update(double seconds) override {
    const double before = time_;
    time_ += seconds;
    if (before < COMES && time_ >= COMES) come();
    if (before < GOES && time_ >= GOES) world_boss::leave(game_, *game_.fight.enemies.first());
  }

 private:
  void come() {
    Enemy& boss = waves::spawn(game_, {.boss = true});
    boss.hp = boss.max_hp = 2e20;
    boss.defense = 0;
    boss.raid_boss = boss.ranged = true;
    boss.attack = 40;
    boss.attack_interval = 3;
    boss.attack_clock = 2.5;
    boss.at = {690, 550};
    boss.stop_x = 690;
    world_boss::dress(game_, boss, sheet_, 330);
  }

  Game& game_;
  std::string sheet_;
  static constexpr double COMES = 2.5, GOES = 13.5;
  double time_ = 0;
};

void fight_boss(Item& page, const char* id) {
  Game& game = begin(page, "stage_03", "joy", 0);
  game.fight.population.wanted = game.fight.population.for_each_wave = 0;
  game.fight.enemies.clear();
  game.map_profile.set("background_file", "assets/maps/worldboss/worldboss_arena.png");
  game.add<Raid>(game, std::string("assets/monsters/worldboss/") + id + ".png");
}

}  // namespace

SNAP_PAGE("battlefield_world_boss") { fight_boss(page, "gatequeen"); }
SNAP_PAGE("battlefield_titan") { fight_boss(page, "gatetitan"); }
SNAP_PAGE("battlefield_dragon") { fight_boss(page, "voiddragon"); }
