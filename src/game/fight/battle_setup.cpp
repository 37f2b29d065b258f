#include "game/fight/battle_setup.h"
#include <utility>
#include "base/journal.h"
#include "base/maths.h"
#include "base/must.h"
#include "base/package.h"
#include "base/written.h"
#include "game/fight/active_hero.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/battle_map.h"
#include "game/fight/maps/mission_layout.h"
#include "game/fight/spectacle.h"
#include "game/hub/game.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/collection_rules.h"
#include "game/rules/combat_rules.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/gem_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/monster_sets.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"

namespace battle_setup {
namespace {

constexpr const char* FIRST_MAP = "desert_bunker";

std::vector<Wave> read_waves(const Value& data) {
  std::vector<Wave> waves;
  for (const Value& wave : data["waves"].items())
    waves.push_back({wave["duration"].real(), wave["def"].real(), wave["mdef"].real(0.05), wave["boss_mdef"].real(0.15), wave["speed"].real(),
                     wave["damage_type"].text() == "magical", wave["xp"].whole()});
  must(!waves.empty(), "a mission has at least one wave");
  return waves;
}

// Nobody starts a stage whose map is broken; a fight that is prepared all the same stands on the first one.
Value map_of_stage(const Game& game) {
  const std::string& id = game.content["stages"][game.kind.stage_id]["map_id"].text();
  const Value profile = battle_map::published(id);
  if (!profile.is_none()) return profile;
  journal::warn("No battlefield is known as \"" + id + "\"");
  return battle_map::published(FIRST_MAP);
}

void choose_map(Game& game) {
  if (!game.fight.other_map.is_none()) {
    game.map_profile = game.fight.other_map;
  } else if (game.kind.free_wall) {
    game.map_profile = game.maps[game.map_id];
  } else {
    game.map_profile = map_of_stage(game);
    game.map_id = game.map_profile["layout"]["map"].text();
  }
}

double defense_k(const Game& game) {
  return combat_rules::defense_k(game.data, int(progression_rules::sector_number(game.kind.stage_id)), game.kind.difficulty_floor, game.kind.boss_mode);
}

Ground read_ground(const Game& game) {
  const Value mission = package::document("data/mission_challenges.json");
  const Value &map = game.map_profile, &line = game.data["melee_stop_line"];
  const Vec2 socket = written::point(map["hero_socket"]);
  Ground ground;
  ground.hit_point = written::point(map["bunker_hit"]);
  ground.spawn_x = map["enemy_spawn"]["x"].real();
  ground.spawn_from = map["enemy_spawn"]["min_y"].real();
  ground.spawn_to = map["enemy_spawn"]["max_y"].real();
  const Value& stop = map["enemy_stop"];
  ground.wall = {stop["base_x"].real(), stop["lane_top"].real()};
  ground.wall_slope = stop["slope"].real();
  for (const Value& point : line["points"].items()) ground.stop_line.push_back(socket + written::point(point));
  if (ground.stop_line.empty()) for (double y : {double(ground.wall.y), 720.0}) ground.stop_line.push_back({ground.wall_x(y), y});
  ground.boss_offset = line["boss_offset"].real();
  ground.impact_radius = line["impact_radius"].real(92);
  ground.gate = written::point(mission["gate_center"]);
  ground.gate_radius = written::point(mission["gate_radius"]);
  ground.defense_k = defense_k(game);
  return ground;
}

// A sector's cast may bend what a difficulty asks for everywhere.
Growth read_growth(const Game& game, const Value& mission, int sector) {
  const int difficulty = game.kind.difficulty_floor - 1;
  const Value& floor = game.content["documents"]["stages"]["difficulty_floors"][difficulty];
  const Value here = monster_sets::sets()[game.kind.stage_id]["difficulties"], first = game.data["waves"][0];
  Growth growth;
  growth.regular = {first["hp"].real(), first["atk"].real()};
  growth.boss = {first["boss_hp"].real(), first["boss_atk"].real()};
  growth.hp_rate = {mission["minute_growth_hp"], 2.0 / 3};
  growth.attack_rate = {mission["minute_growth_atk"], 2.0 / 3};
  growth.boss_factor = mission["minute_growth_boss_factor"].real(1.5);
  growth.hp_scale = floor["monster_hp_multiplier"].real(1) * mission["mission_hp_base"].real(1);
  growth.hp_scale *= std::pow(mission["chapter_hp_step"].real(), sector - 1) * here["hp"][difficulty].real(1);
  growth.attack_scale = floor["monster_damage_multiplier"].real(1) * mission["mission_damage_base"].real(1);
  growth.attack_scale *= std::pow(mission["chapter_damage_step"].real(), sector - 1) * here["atk"][difficulty].real(1);
  growth.mission_attack = mission["stage_damage_multiplier"].real(1);
  return growth;
}

Population read_population(const Value& mission, int sector) {
  Population population;
  population.wanted = int(mission["population_base"].whole() + (sector - 1) * mission["population_per_chapter"].whole());
  population.for_each_wave = int(mission["population_per_wave"].whole());
  population.respawn_seconds = {mission["respawn_seconds"], 0};
  population.returning.reserve(128);  // as many as can fall at once
  return population;
}

Spitting read_spitting(const Value& rule, int sector) {
  const double share = rule["share_base"].real() + (sector - 1) * rule["share_per_stage"].real();
  return {rule["start_seconds"].real(), share, rule["share_per_wave"].real(), rule["share_max"].real()};
}

Hunt read_hunt(const std::string& stage) {
  const Value boss = expedition_rules::boss(stage);
  Hunt hunt;
  hunt.hp = expedition_rules::hunt_hp(stage);
  hunt.attack = boss["atk"].real() * expedition_rules::hunt_attack_multiplier();
  hunt.defense = boss["defense"].real();
  hunt.speed = boss["speed"].real();
  hunt.interval = boss["attack_interval"].real(2.5);
  hunt.left = expedition_rules::hunt_seconds();
  return hunt;
}

Passives read_passives(const Value& skills) {
  Passives all;
  for (const Value& skill : skills.items()) {
    if (skill["kind"].text() != "passive") continue;
    const Value& effect = skill["effect"];
    const std::string& type = effect["type"].text();
    all.combos |= effect["allow_critical_headshot"].flag();
    all.boss_headshot += effect["boss_headshot_chance_bonus"].real();
    all.boss_crit += effect["boss_crit_chance_bonus"].real();
    if (type == "precision_lock") all.headshot_damage = effect["conditional_damage_multiplier"].real(1);
    if (type == "low_health_reload") all.rages_below = effect["hp_threshold"].real();
    if (type == "critical_headshot") all.combo_damage = effect["conditional_damage_multiplier"].real(1);
    if (type == "echo") {
      all.echo_chance = effect["chance"].real();
      all.echo_damage = effect["damage_multiplier"].real(0.5);
    }
    if (type == "piercing") {
      all.pierces = true;
      all.keeps = effect["retention"].real();
      all.keeps_least = effect["minimum_retention"].real();
    }
  }
  return all;
}

// The hero's picture, which sits on the wall by its seat: where a point of it, from 0 to 1, lies on the field. Layouts move and
// scale the hero, and their weapon with them.
struct Seated {
  Transform wall;
  Vec2 corner, size;
  Vec2 at(const Value& anchor, Vec2 beside = {}) const { return wall * (corner + size * written::point(anchor) + beside); }
};
Seated seat_of(const Game& game, const Value& look) {
  const Vec2 picture{look["field_bounds"][2].real(), look["field_bounds"][3].real()};
  const Vec2 size = picture * (look["field_width"].real() * game.map_profile["hero_scale"].real(1) / picture.x);
  const Value place = mission_layout::hero(game);
  const double angle = game.map_profile["hero_rotation"].real() * maths::PI / 180;
  return {Transform::of(written::point(place["position"]), angle, written::point(place["scale"])), -size * written::point(look["field_seat_anchor"]), size};
}

constexpr const char *CLIPS[] = {"skill0", "skill1", "skill2"}, *OTHER_CLIPS[] = {"skill0_b", "skill1_b", "skill2_b"};
constexpr const char* MORE_FIRES[] = {"fire_b", "fire_c", "fire_d"};

Gesture read_gesture(const Value& field, const char* name, const Seated& hero, Vec2 muzzle) {
  const Value& clip = field["clips"][name];
  if (clip.is_none()) return {.hand = muzzle};
  return {name, clip["duration"].real(1), clip["release"].real(), clip["min_gap"].real(),
          clip.has("hand") ? hero.at(clip["hand"]) : muzzle, clip["overhead_auto"].flag(), clip["autospell_pose"].flag()};
}

// Where magic circles open for a hero whose picture doesn't say it.
Value usual_circles() { return list_of(list_of(0.55, 0.2), list_of(0.22, 0.26), list_of(0.86, 0.3), list_of(0.38, 0.1)); }

FireMotion read_fire(const char* name, const Value& clip) { return {name, clip["duration"].real(), clip["full_swing"].flag()}; }

// Where shots and spells leave, and what the hero's hands do. All of it stands in the data: no fight waits for a picture.
void read_body(const Game& game, Fighter& hero) {
  const Value& assets = game.hero_definition["assets"];
  const Value look = active_hero::field_look(game);
  const Value field = package::document(assets["animation_manifest"].text())["field"];
  const Seated seated = seat_of(game, look);
  hero.seat = seated.at(look["field_seat_anchor"]);
  hero.muzzle = seated.at(look["field_muzzle_anchor"], written::point(game.map_profile["muzzle_offset"]));
  hero.casting = read_gesture(field, "cast", seated, hero.muzzle);
  hero.loading = read_gesture(field, "buff", seated, hero.muzzle);
  for (size_t i = 0; i < hero.skills.size(); i++) {
    const Gesture own = read_gesture(field, CLIPS[i], seated, hero.muzzle);
    hero.skills[i].gesture = own.clip ? own : hero.casting;
    hero.skills[i].other = read_gesture(field, OTHER_CLIPS[i], seated, hero.muzzle);
  }
  hero.circles.clear();
  const Value circles = field["circle_slots"].empty() ? usual_circles() : field["circle_slots"];
  for (const Value& place : circles.items()) hero.circles.push_back(seated.at(place));
  hero.circle_size = field["circle_size"].real(56);
  const Value& clips = field["clips"];
  hero.fires = {read_fire("fire", clips["fire"])};
  for (const char* name : MORE_FIRES) if (!clips[name]["frames"].empty()) hero.fires.push_back(read_fire(name, clips[name]));
}

// What the player's collection gives to this hero's shots.
void read_collection(const Game& game, Fighter& hero) {
  const Value& state = game.profile->state;
  const std::string& id = game.hero_definition["id"].text();
  const collection_rules::CombatBonus bonus = collection_rules::combat_bonus(state, id);
  if (bonus.kind == "double_volley") hero.double_volley = bonus.value;
  hero.spells = collection_rules::autospell_chance(state, game.hero_definition);
  if (!hero.craft->goes_on) return;
  hero.goes_on = collection_rules::ar_pro_chance(state);
  hero.follow_ups = written::reals(collection_rules::set_config()["ar_pro"]["damage_factors"]);
}

Fighter read_hero(const Game& game) {
  Fighter hero;
  const Value& skills = game.active_loadout["skills"];
  hero.craft = &crafts::of_hero(game.hero_definition["id"].text());
  for (size_t i = 0; i < hero.skills.size(); i++) {
    const Value& skill = skills[i];
    hero.skills[i] = {crafts::of_skill(skill["effect"]["type"].text()), skill["effect"], skill["cooldown_seconds"].real(), skill["kind"].text() == "active"};
  }
  hero.passives = read_passives(skills);
  const Value& pattern = game.weapon_definition["shot_pattern"];
  hero.damage_coefficient = game.weapon_definition["damage_coefficient"].real(1);
  hero.pellets = std::max(1, int(pattern["pellets"].whole(1)));
  hero.spread = pattern["spread_degrees"].real() * maths::PI / 180;
  hero.magical = std::string_view(attribute_rules::damage_type(game.hero_definition)) == "magical";
  hero.hits_more = !game.data["multi_target"]["excluded_heroes"].lists(game.hero_definition["id"].text());
  hero.grows = gem_rules::growth(game.profile->state, 1);
  read_body(game, hero);
  read_collection(game, hero);
  return hero;
}

void clear_field(Fight& fight) {
  fight.enemies.clear();
  fight.bullets.clear();
  fight.volleys.clear();
  fight.hostile_shots.clear();
  fight.deployed.clear();
  fight.afflictions.clear();
  fight.dealt = fight.dealt_magical = {};
  fight.struck.clear();
  fight.casts_itself = fight.encores = {};
  fight.talents = {};
  fight.test = {};
  if (fight.spectacle) *fight.spectacle = {};
}

}  // namespace

void clear(Game& game) {
  clear_field(game.fight);
  game.run = {};
  run_gains::reset(game);
  active_hero::refresh(game);
  game.fight.hunt = read_hunt(game.kind.stage_id);
  game.fight.ground.defense_k = defense_k(game);
}

void apply_map_profile(Game& game, const Value& map) {
  game.map_profile = game.fight.other_map = map;
  if (!battle::on(game)) return;
  const Ground before = std::exchange(game.fight.ground, read_ground(game));
  const Ground& now = game.fight.ground;
  for (Enemy& enemy : game.fight.enemies) enemy.stop_x += now.stop_x(enemy.at.y, enemy.boss) - before.stop_x(enemy.at.y, enemy.boss);
  read_body(game, game.fight.hero);
}

void prepare(Game& game, const Value& foods) {
  Fight& fight = game.fight;
  clear(game);
  game.run.run_foods = foods;
  active_hero::refresh(game);
  choose_map(game);

  const Value mission = package::document("data/mission_challenges.json");
  const int sector = progression_rules::sector_number(game.kind.stage_id);
  fight.waves = read_waves(game.data);
  fight.ground = read_ground(game);
  fight.growth = read_growth(game, mission, sector);
  fight.population = read_population(mission, sector);
  fight.spitting = read_spitting(game.data["spitter"], sector);
  fight.boss_every = std::max(1.0, monster_cards::config()["endless"]["boss_interval_seconds"].real());
  challenges::reset(game);
  fight.monsters = &breeds::cast_of(game.kind.stage_id);
  fight.hero = read_hero(game);
  fight.talents = talents::read(game.profile->state);
  fight.max_level = int(game.data["max_level"].whole());
  fight.smart_targeting = game.data["smart_targeting"].flag();
  fight.lost_bullets_hit = game.data["orphan_bullets_hit"].flag();
  fight.bounce_range = game.data["multi_target"]["ricochet_range"].real(520);
  fight.double_volley_delay = game.data["double_volley_delay"].real();

  fight.weapon.reset(game.stats, game.weapon_definition["infinite_ammo"].flag());
  game.run.hp = game.run.starting_hp = game.run.max_hp_peak = game.stats[Stat::MAX_HP];
}

}  // namespace battle_setup
