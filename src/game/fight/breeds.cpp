#include "game/fight/breeds.h"
#include <map>
#include "base/maths.h"
#include "base/module_state.h"
#include "base/package.h"
#include "base/written.h"
#include "game/fight/spitters.h"
#include "game/fight/zombie_legs.h"
#include "game/look/enemy_frames.h"
#include "game/look/scene_art.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/monster_sets.h"
#include "game/rules/progression_rules.h"

namespace breeds {
namespace {

constexpr double ZOMBIE_HEIGHT = 140, BOSS_HEIGHT = 221, HUNTED_HEIGHT = 273;

// Where shots to head and body aim, as shares of the body: x and height of each.
using Aim = std::array<double, 4>;
constexpr Aim MONSTER = {-0.1, 0.8, 0, 0.4}, ZOMBIE = {-0.12, 0.78, 0, 0.36};
constexpr Aim SECTOR_BOSSES[] = {{-0.3, 0.56, 0.1, 0.4}, {-0.17, 0.79, 0, 0.38}, {-0.24, 0.83, 0, 0.35}, {-0.28, 0.38, 0.15, 0.6}, {-0.17, 0.65, 0, 0.38}};

// Of sheets that don't say how large a body is: their clips count for so long, whatever they show.
constexpr std::array<double, MOVES.size()> PLAIN_SECONDS = {0.67, 0, 0.67, 0, 0.4, 0.85, 0, 0};

ShotStyle shot_style(const Value& record) {
  ShotStyle style;
  style.color = Color::from_text(record["color"].text("#ffffff"));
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

// One picture, or eight steps. A sheet that nobody knows leaves its monster with the looks of a plain one.
void read_still_body(Breed& breed, const Value& entry, double height) {
  const Value art = package::document("data/scene_art.json"), &plain = height < BOSS_HEIGHT ? art["zombies"][0] : art["boss"];
  breed.still = entry.has("file") ? entry : plain;
  const Vec2 picture = scene_art::cutout(breed.still["file"].text(), scene_art::ROOT, breed.still["bounds"]).size();
  breed.size = picture * (entry["height"].real(height) / std::max(1.0f, picture.y));
  breed.bar_height = breed.size.y;
  const auto point = [&](const char* name, Vec2 usual) { return breed.size * ((entry.has(name) ? written::point(entry[name]) : usual) - Vec2(0.5, 1)); };
  breed.head = point("head", {0.43, 0.33});
  breed.body = point("body", {0.5, 0.7});
  breed.seconds = PLAIN_SECONDS;
}

// Of a sheet that doesn't say how large a body is: as large as it is seen in the first frame.
Vec2 first_frame(const Value& sheet) { return written::area(sheet.has("anims") ? sheet["anims"]["walk"]["frames"][0] : sheet["regions"][0]).size(); }

// From its feet to the top of whatever it wears on its head, in pixels of the sheet.
double tallest_step(const Value& sheet) {
  double top = 1e9;
  for (const Value& frame : sheet["anims"]["walk"]["frames"].items()) top = std::min(top, frame[5].real());
  return written::point(sheet["canvas"]).y - sheet["foot"].real() - top;
}

void read_body(Breed& breed, const Value& entry, Aim aim, double height) {
  const Value sheet = enemy_frames::info(breed.sheet);
  if (!sheet.has("canvas")) return read_still_body(breed, entry, height);
  const bool has_body = sheet.has("body");
  const Vec2 whole = written::point(sheet[has_body ? "body" : "canvas"]);
  const double scale = entry["height"].real(height) / std::max(1.0f, whole.y);
  breed.size = whole * scale;
  const Vec2 seen = has_body ? breed.size : first_frame(sheet) * scale;
  breed.bar_height = has_body ? std::max(seen.y, float(tallest_step(sheet) * scale)) : seen.y;
  for (size_t i = 0; i < aim.size() && entry["aim"].size() == aim.size(); i++) aim[i] = entry["aim"][i].real();
  breed.head = seen * Vec2(aim[0], -aim[1]);
  breed.body = seen * Vec2(aim[2], -aim[3]);
  if (!has_body) breed.seconds = PLAIN_SECONDS;
  for (size_t i = 0; i < MOVES.size() && has_body; i++) {
    const Value clip = sheet["anims"][MOVES[i]];
    breed.seconds[i] = double(clip["frames"].size()) / std::max(1.0, clip["fps"].real());
  }
  if (!entry["spawn"].flag(true)) breed.seconds[size_t(Move::SPAWN)] = 0;
}

Breed read(const Value& entry, const Aim& aim, double height) {
  Breed breed;
  breed.id = entry["id"].text();
  breed.sheet = entry["sheet"].text();
  breed.weight = {entry["weight"], 1};
  breed.gate = entry["gate"].flag();
  read_body(breed, entry, aim, height);
  breed.hp = {entry["hp"], 1};
  breed.attack = {entry["atk"], 1};
  breed.speed = {entry["speed"], 1};
  breed.reach = entry["reach"].real();
  if (entry.has("damage_type")) breed.magical = entry["damage_type"].text() == "magical";
  if (entry.has("shield")) breed.shield = shield_rule(entry["shield"]);
  if (!entry.has("shot")) return breed;
  const Value shooters = monster_sets::sets()["_approach"];
  breed.shot = shot_style(entry["shot"]);
  breed.attack *= shooters["shot_damage_scale"].real(1);
  breed.fire_range = {entry["fire_range"], shooters["fire_range"].real()};
  breed.halt = entry["halt"].real(shooters["halt"].real());
  breed.interval = {entry["interval"], breed.interval[0]};
  breed.again = {entry["again"], 0};
  breed.windup = entry["windup"].real(breed.windup);
  if (entry.has("range")) breed.stands_off = written::point(entry["range"]);
  return breed;
}

// The boss of the stage's sector, as it stands in the list of hunts.
Breed sector_boss(const std::string& stage, double height) {
  const Value entry = dict_of("sheet", expedition_rules::boss(stage)["sheet"]);
  return read(entry, SECTOR_BOSSES[progression_rules::sector_number(stage) - 1], height);
}

// Hunted, the stage's boss looks as it does in a mission, but nothing else of it counts.
Breed hunted(const std::string& stage, const Value& boss) {
  const Value record = expedition_rules::boss(stage);
  const bool known = boss["id"].text() == record["monster"].text() && !boss.empty();
  Breed breed = sector_boss(stage, HUNTED_HEIGHT);
  if (known) {
    breed.sheet = boss["sheet"].text();
    breed.gate = boss["gate"].flag();
    read_body(breed, boss, MONSTER, HUNTED_HEIGHT);
  }
  if (known && boss.has("hunt_shot")) {
    breed.shot = shot_style(boss["hunt_shot"]);
    return breed;
  }
  ShotStyle plain;
  plain.color = Color::from_text(record["color"].text("#ffffff"));
  plain.head = progression_rules::sector_number(stage) - 1;
  plain.speed = 380;
  plain.alpha = 1;
  breed.shot = plain;
  return breed;
}

std::vector<Breed> plain_zombies() {
  std::vector<Breed> all;
  for (const Value& zombie : package::document("data/scene_art.json")["zombies"].items()) {
    all.push_back(read(zombie, ZOMBIE, ZOMBIE_HEIGHT));
    if (zombie["grounded_rig"].flag(true)) all.back().legs = zombie_legs::kind_of(all.back().sheet);
  }
  return all;
}

MonsterCast read_cast(const std::string& stage) {
  const Value set = monster_sets::sets()[stage];
  MonsterCast cast;
  for (const Value& entry : set["normal"].items()) cast.regular.push_back(read(entry, MONSTER, ZOMBIE_HEIGHT));
  if (cast.regular.empty()) {
    cast.regular = plain_zombies();
    cast.spitters = spitters::of(cast.regular);
  }
  cast.boss = set.has("boss") ? read(set["boss"], MONSTER, BOSS_HEIGHT) : sector_boss(stage, BOSS_HEIGHT);
  cast.hunted = hunted(stage, set["boss"]);
  if (set["spawn_x"].size() == 2) cast.spawn_x = written::point(set["spawn_x"]);
  if (set.has("boss_aura")) cast.boss_aura = set["boss_aura"]["damage_cut"].real(0.2);
  return cast;
}

ModuleState<std::map<std::string, MonsterCast>> casts;

}  // namespace

Breed of_sheet(const std::string& sheet, double height) { return read(dict_of("sheet", sheet), ZOMBIE, height); }

const MonsterCast& cast_of(const std::string& stage) {
  auto known = casts->find(stage);
  if (known == casts->end()) known = casts->emplace(stage, read_cast(stage)).first;
  return known->second;
}

}  // namespace breeds
