#include "game/fight/breeds.h"
#include <map>
#include "base/maths.h"
#include "base/module_state.h"
#include "base/package.h"
#include "game/fight/enemy_frames.h"
#include "game/rules/monster_sets.h"

namespace breeds {
namespace {

constexpr double ZOMBIE_HEIGHT = 140, BOSS_HEIGHT = 221;

Vec2 pair(const Value& list) { return {list[0].real(), list[1].real()}; }

ShotStyle shot_style(const Value& record) {
  ShotStyle style;
  style.color = Color::from_text(record["color"].text());
  style.head = int(record["kind"].whole(2));
  style.speed = record["speed"].real(340);
  style.release = record["release"].real();
  style.hidden = record["hidden"].flag();
  style.alpha = float(record["alpha"].real(0.75));
  style.sprite = record["sprite"].text();
  style.width = float(record["size"].real(52));
  style.spin = record["spin"].real() * maths::PI / 180;
  return style;
}

ShieldRule shield_rule(const Value& record) {
  ShieldRule rule;
  rule.first = record["first"].real(rule.first);
  rule.every = record["every"].real(rule.every);
  rule.share = record["pct"].real(rule.share);
  rule.radius = record["radius"].real(rule.radius);
  rule.targets = int(record["targets"].whole(rule.targets));
  rule.bosses = record["boss"].flag();
  return rule;
}

void read_body(Breed& breed, const Value& entry) {
  const Value sheet = enemy_frames::info(breed.sheet);
  const double height = entry["height"].real(ZOMBIE_HEIGHT);
  const Vec2 body = sheet.has("body") ? pair(sheet["body"]) : Vec2(1, 1);
  breed.size = body * (height / body.y);
  breed.bar_height = breed.size.y;
  const Value points = entry.has("aim") ? entry["aim"] : list_of(-0.1, 0.8, 0, 0.4);
  breed.head = breed.size * Vec2(points[0].real(), -points[1].real());
  breed.body = breed.size * Vec2(points[2].real(), -points[3].real());
  for (size_t i = 0; i < MOVES.size(); i++) {
    const Value clip = sheet["anims"][MOVES[i]];
    breed.seconds[i] = double(clip["frames"].size()) / std::max(1.0, clip["fps"].real());
  }
}

Breed read(const Value& entry);

MonsterCast plain_zombies() {
  MonsterCast cast;
  const Value art = package::document("data/scene_art.json");
  for (const Value& zombie : art["zombies"].items()) cast.regular.push_back(read(zombie));
  Value boss = art["zombies"][0];
  boss.set("height", BOSS_HEIGHT);
  cast.boss = read(boss);
  return cast;
}

Breed read(const Value& entry) {
  Breed breed;
  breed.id = entry["id"].text();
  breed.sheet = entry["sheet"].text();
  breed.weight = entry["weight"].real(1);
  read_body(breed, entry);
  breed.hp = entry["hp"].real(1);
  breed.attack = entry["atk"].real(1);
  breed.speed = entry["speed"].real(1);
  if (entry.has("damage_type")) breed.magical = entry["damage_type"].text() == "magical";
  if (entry.has("shield")) breed.shield = shield_rule(entry["shield"]);
  if (entry.has("hunt_shot")) breed.hunt_shot = shot_style(entry["hunt_shot"]);
  if (!entry.has("shot")) return breed;
  const Value shooters = monster_sets::sets()["_approach"];
  breed.shot = shot_style(entry["shot"]);
  breed.attack *= shooters["shot_damage_scale"].real(1);
  breed.fire_range = entry["fire_range"].real(shooters["fire_range"].real());
  breed.halt = entry["halt"].real(shooters["halt"].real());
  breed.interval = entry["interval"].real(breed.interval);
  breed.windup = entry["windup"].real(breed.windup);
  if (entry.has("range")) breed.stands_off = pair(entry["range"]);
  return breed;
}

MonsterCast read_cast(const std::string& stage) {
  const Value set = monster_sets::sets()[stage];
  if (set.empty()) return plain_zombies();
  MonsterCast cast;
  for (const Value& entry : set["normal"].items()) cast.regular.push_back(read(entry));
  cast.boss = read(set["boss"]);
  if (set["spawn_x"].size() == 2) cast.spawn_x = pair(set["spawn_x"]);
  if (set.has("boss_aura")) cast.boss_aura = set["boss_aura"]["damage_cut"].real(0.2);
  return cast;
}

ModuleState<std::map<std::string, MonsterCast>> casts;

}  // namespace

const MonsterCast& cast_of(const std::string& stage) {
  auto known = casts->find(stage);
  if (known == casts->end()) known = casts->emplace(stage, read_cast(stage)).first;
  return known->second;
}

}  // namespace breeds
