#include "game/fight/world_boss.h"
#include <map>
#include "base/maths.h"
#include "base/module_state.h"
#include "engine/canvas/canvas.h"
#include "game/fight/bare_shapes.h"
#include "game/fight/effect_clip.h"
#include "game/fight/fight.h"
#include "game/fight/maps/battle_map.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/look/light.h"

namespace world_boss {
namespace {

constexpr double RELEASE = 0.45;                     // of its attack's clip: with the lightning
constexpr double TRAVEL = 1, FADE = 0.3;             // of the tornado, in seconds
constexpr float ABOVE_FEET = 70, BEFORE_WALL = 80;
constexpr Color BLUE = rgb(0x9fd4ff), FLAME = rgb(0xff8a2e);

ModuleState<std::map<std::pair<std::string, double>, Breed>> known;

const Breed& breed_of(const std::string& sheet, double height) {
  const auto [place, fresh] = known->try_emplace({sheet, height});
  Breed& breed = place->second;
  if (!fresh) return breed;
  breed = breeds::of_sheet(sheet, height);
  const size_t name = sheet.rfind('/') + 1;
  breed.id = sheet.substr(name, sheet.rfind('.') - name);  // its voice goes by it
  breed.shot = ShotStyle{.color = BLUE, .speed = 2400, .release = RELEASE * breed.length(Move::ATTACK), .hidden = true};
  return breed;
}

// ---- its blows: their pictures are asked for when it comes, and read by the first blow ----

const EffectClip LIGHTNING{.files = "assets/vfx/saki_magic/chain_bolt_%02d.png", .first = 1, .last = 20, .loop = true, .gaps = true};
const EffectClip STRUCK{.files = "assets/vfx/saki_magic/chain_hit_%02d.png", .first = 1, .last = 15, .per_second = 12, .gaps = true, .scale = 0.5};
const EffectClip WHIRL{.files = "assets/vfx/gate_fire/whirl_%02d.png", .last = 15, .per_second = 20, .loop = true, .gaps = true};
constexpr const EffectClip* BLOWS[] = {&LIGHTNING, &STRUCK, &WHIRL};

const SightKind BOLT{Depth::AIR, 0.3, [](Canvas& canvas, const Sight& bolt) {
  const Vec2 way = bolt.to - bolt.at, middle = bolt.at.mix(bolt.to, 0.5);
  const double along = way.length() / 534, across = maths::clamp(along * 0.7, 0.12, 0.3);
  const double seen = std::min(1.0, (1 - bolt.progress()) * 2.5);
  if (LIGHTNING.missing()) return bare_shapes::lightning(canvas, bolt.at, bolt.to, bolt.age, seen);
  for (int i = 0; i <= 8; i++) soft_dot(canvas, bolt.at.mix(bolt.to, i / 8.0), {64, 64}, BLUE.alpha(0.3 * seen));
  for (double branch : {-1.5, 2.2}) LIGHTNING.draw(canvas, middle, bolt.age + std::abs(branch), 0.8 * seen, way.angle(), Vec2(along, across * branch));
  LIGHTNING.draw(canvas, middle, bolt.age, seen, way.angle(), Vec2(along, across));
  for (const Vec2 end : {bolt.at, bolt.to}) soft_dot(canvas, end, {46, 46}, WHITE.alpha(seen));
}};

const SightKind SPARKS{Depth::AIR, 1.25, [](Canvas& canvas, const Sight& sparks) { STRUCK.draw(canvas, sparks.at, sparks.age); }};

float swelling(const Sight& tornado) { return float(std::min(1.0, 0.35 + tornado.age * 3.1)); }
double left_of(const Sight& tornado) { return maths::clamp((tornado.seconds - tornado.age) / FADE, 0.0, 1.0); }
Vec2 foot(const Sight& tornado) { return tornado.at.mix(tornado.to, std::min(1.0, tornado.age / TRAVEL)) + Vec2(0, ABOVE_FEET); }

const SightKind GLOW{Depth::GROUND, TRAVEL + FADE, [](Canvas& canvas, const Sight& tornado) {
  soft_dot(canvas, foot(tornado), Vec2(210, 70) * swelling(tornado), FLAME.alpha(0.8 * left_of(tornado)));
}};
const SightKind TORNADO{Depth::AIR, TRAVEL + FADE, [](Canvas& canvas, const Sight& tornado) {
  const float side = 265 * swelling(tornado);
  soft_dot(canvas, foot(tornado) - Vec2(0, side * 0.55f), Vec2(0.72, 0.78) * side, FLAME.alpha(0.5 * left_of(tornado)));
  canvas.picture(WHIRL.at(tornado.age), {foot(tornado) - Vec2(side / 2, side * 0.98f), Vec2(side, side)}, WHITE.alpha(left_of(tornado)));
}};

}  // namespace

std::string arena(const Game& game) {
  constexpr const char* OTHER_STAGE = "stage_03";
  if (pictures::has(ARENA)) return ARENA;
  return battle_map::published(game.content["stages"][OTHER_STAGE]["map_id"].text())["background_file"].text();
}

// Nothing of the stage's boss stays, whose place it takes; only its looks, where nobody has drawn this one.
bool dress(Game& game, Enemy& boss, const std::string& sheet, double height) {
  boss.card_bonus = boss.aura = 0;
  boss.shields = nullptr;
  if (!pictures::has(sheet) || !enemy_frames::info(sheet).has("body")) return false;
  boss.breed = &breed_of(sheet, height);
  boss.shot = &*boss.breed->shot;
  boss.world_boss = true;
  boss.tint = WHITE;
  enemies::embody(boss);
  for (const EffectClip* blow : BLOWS) blow->frames();
  show::sound(game, *boss.breed, Move::SPAWN);
  return true;
}

double leave(Game& game, Enemy& boss) {
  game.fight.enemies.remove(boss);
  show::fall(game, boss, Move::WARPOUT);
  return boss.breed->length(Move::WARPOUT);
}

void strike(Game& game, const Enemy& boss, Move clip) {
  const Vec2 wall = game.fight.ground.hit_point;
  const float wide = boss.breed->size.x;
  if (clip == Move::CAST) {
    const Vec2 from = boss.at - Vec2(0.3 * wide, ABOVE_FEET);
    for (const SightKind* kind : {&GLOW, &TORNADO}) show::sight(game, *kind, from, {wall.x + BEFORE_WALL, from.y});
    sparks::explosion(game, {wall.x + BEFORE_WALL, boss.at.y}, 110, TRAVEL);
    show::sound(game, "lin_tornado");
    return show::sound(game, "lin_tornado_hit", TRAVEL);
  }
  const Vec2 from = aim(boss, true) - Vec2(0.25 * wide, 0);
  show::sight(game, BOLT, from, wall);
  show::sight(game, SPARKS, wall);
  show::gleam(game, {from.x, boss.at.y}, BLUE, 260, 0.3);
  show::gleam(game, wall, BLUE, 260, 0.4);
  show::shake(game, 0.25, 3.5);
  show::sound(game, "magic_chain");
}

void let_go_of_blows() { effect_clips::let_go(BLOWS); }

}  // namespace world_boss
