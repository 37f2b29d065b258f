#include "game/fight/figures.h"
#include "base/maths.h"
#include "base/options.h"
#include "base/written.h"
#include "engine/canvas/canvas.h"
#include "game/fight/elbow_room.h"
#include "game/fight/fight.h"
#include "game/fight/stage_light.h"
#include "game/fight/visual_polish.h"
#include "game/fight/zombie_legs.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/look/light.h"
#include "game/look/scene_art.h"

namespace {

constexpr float FADE = 0.3f, SLIDE = 22;         // of the fallen: seconds, pixels
constexpr float FLASH = 0.1f, BRIGHT = 0.04f;    // a blow shows so long; the first part of it is bright
constexpr float GATE = 0.75f, STEPS_OUT = 0.12f, EDGE = 1270;  // who appears on the field itself comes through a gate
constexpr double GATE_SHARE = 0.8;               // of a clip in which a monster appears; its gate closes before that is over
constexpr int MOST_BUBBLES = 5;
constexpr float BRIGHTEST = 0.6f;                // of the light that blasts throw on a figure
constexpr float DANGER = 46;                     // pixels before the wall where its red pool begins
constexpr double CALMS = 0.6;                    // seconds after the end, when there is none any more
constexpr double CLOCK_ENDS = 124, NAME_HIGH = 18;  // a boss keeps its health in sight below it, and its name above that
constexpr double COUNTER_ENDS = 192, COUNTER_WIDE = 204, SLIDES = 90;  // on a small window it hangs lower, at the right edge
constexpr float FILLS = 0.6f, HOLDS = 0.15f, DRAINS = 0.35f;   // a boss's bar, in seconds
constexpr double STEPS = 56, BOSS_STEPS = 19.5;  // pixels a second for which their walks are drawn
constexpr double QUICKEST = 3;                   // times the usual steps: beyond that one would see them stand still
constexpr double RUNS = 140, DUSTY = 0.42;       // who runs, in pixels a second, leaves dust for so many seconds
constexpr double READ = 1.2, PALES = 0.5, PALE = 0.35;  // anybody else's, after a blow: it lies on the next one's face

// Where a plain body's feet stand in its eight steps, in shares of its width.
constexpr float FEET[][2] = {{-0.18f, 0.18f}, {-0.12f, 0.2f}, {-0.02f, 0.17f}, {0.12f, -0.16f},
                             {0.19f, -0.13f}, {0.12f, -0.2f}, {0.01f, -0.18f}, {-0.13f, 0.16f}};

constexpr Color RED = rgb(0xff4a3d), PLUM = rgb(0x2b1238), GOLD = rgb(0xffe3a0), SHIELD = rgb(0xf4f7ff), STAR = rgb(0xfff0a6), FILM = rgb(0x9fdcff), SAND = rgb(0xfff1d8);
constexpr Color DUSKY = rgb(0x7d78a0);            // everybody else, while a boss makes its entrance
constexpr Color SICK_HEAD{0.98, 1.08, 0.93}, SICK_FEET{0.84, 1.24, 0.8};  // it rises in them, and their own colours stay: one knows who it is
constexpr Color SICK_GLOW{1.2, 10, 0.8, 0.9};          // so bright that a figure is nothing but its outline
constexpr Vec2 SICK_RIM[] = {{-2.2, -0.6}, {2.2, -0.6}, {0, -2.4}};  // pixels to which it shines out behind them
constexpr Color TONES[] = {{1.0, 1.0, 1.0}, {1.2, 1.13, 1.02}, {0.8, 0.85, 1.0}, {1.14, 0.95, 0.88}, {0.94, 1.06, 1.1}};  // no fur is quite like the next
constexpr Color VENOM = rgb(0x8ff04e), VENOM_RIM = rgb(0x2f7a2a);

bool monster_effects() { return options::get("monster_effects").flag(true); }

// Some zombies walk on legs of their own, but for their blows.
bool on_legs(const Enemy& enemy) { return enemy.breed->legs != zombie_legs::NONE && enemy.action_left <= 0; }
zombie_legs::Legs legs_of(const Enemy& enemy) { return zombie_legs::after(-enemy.at.x / zombie_legs::scale(enemy.breed->size.y)); }

Color tint_of(const Enemy& enemy) {
  const Color own = enemy.boss ? enemy.tint : enemy.tint * TONES[enemy.serial % std::size(TONES)];
  if (enemy.flash <= BRIGHT) return own;
  return own * (enemy.boss ? Color(1.16, 1.1, 1.06) : Color(1.42, 1.32, 1.26));
}

FrameSetPtr frames_of(const Breed& breed) {
  if (breed.still.is_none()) return enemy_frames::frames(breed.sheet);
  const auto body = std::make_shared<FrameSet>();
  const std::string& steps = breed.still["walk_sheet"].text();
  FrameClip& walk = body->clips[MOVES[0]];
  if (!steps.empty()) walk = FrameClip::cut(pictures::load(scene_art::ROOT + steps), 4, 2, breed.still["walk_fps"].real(9), true);
  if (walk.frames.empty()) walk.frames = {scene_art::cutout(breed.still["file"].text(), scene_art::ROOT, breed.still["bounds"])};
  return body;
}

// A new shield closes around a monster as a soap bubble does, and is gone before it hides a face.
void draw_bubble(Canvas& canvas, Vec2 middle, float wide, double spread) {
  const float radius = wide * float(0.45 + 0.25 * spread);
  const double seen = 0.85 * (1 - spread);
  canvas.glow(middle, radius, FILM.alpha(0.05 * seen), FILM.alpha(0.5 * seen));
  canvas.ring(middle, radius, 1.5f, WHITE.alpha(0.8 * seen));
  canvas.arc(middle, 0.8f * radius, 3.5, 4.3, 0.07f * radius, WHITE.alpha(seen));
  canvas.disc(middle + Vec2::at_angle(4.7, 0.8f * radius), 0.045f * radius, WHITE.alpha(seen));
}

}  // namespace

// ---- who is there ----

const Figures::Look& Figures::look_of(const Breed& breed) {
  for (const Look& look : looks_) if (look.breed == &breed) return look;
  Look look{&breed, frames_of(breed), {}, {}, {}, {}, {}};
  for (size_t i = 0; i <= Look::GESTURE; i++) {
    const std::string name = i < Look::GESTURE ? MOVES[i] : entrance::GESTURE;
    look.clips[i] = look.frames->clip(name);
    look.shadows[i] = look.frames->clip(name + " shadow");
  }
  if (!breed.still.is_none()) {
    const Picture& frame = look.clips[0]->at(0);
    look.scale = frame ? breed.size / frame.size() : Vec2(1, 1);
    look.corner = Vec2(-breed.size.x / 2, -breed.size.y);
    return looks_.emplace_back(look);
  }
  const Value entry = enemy_frames::info(breed.sheet), shadow = entry["shadow"];
  const Vec2 canvas = written::point(entry["canvas"]), ground = written::point(shadow["canvas"]);
  const float scale = breed.size.y / std::max(1.0f, entry.has("body") ? float(entry["body"][1].real()) : canvas.y);
  look.scale = {scale, scale};
  look.corner = Vec2(-canvas.x / 2, entry["foot"].real() - canvas.y) * look.scale;
  const float grain = scale * float(shadow["grain"].real());  // shadows are soft, and kept small
  look.shadow = {Vec2(-ground.x / 2, shadow["foot"].real() - ground.y) * grain, ground * grain};
  return looks_.emplace_back(look);
}

double Figures::Figure::clip_age() const {
  if (fallen) return fallen->age;
  if (gesture >= 0) return gesture;
  if (enemy->clip != Move::WALK) return enemy->clip_age;
  const double steps = enemy->boss ? BOSS_STEPS : STEPS;
  return enemy->clip_age * std::min(QUICKEST, enemy->speed / steps) - enemy->aside.x / steps;  // who is quick takes quicker steps, and none is taken on the spot
}

const FrameClip* Figures::Figure::clip(const FrameClip* const* clips) const {
  const size_t move = gesture >= 0 ? Look::GESTURE : size_t(fallen ? fallen->clip : waits ? Move::IDLE : enemy->clip);
  return clips[move] ? clips[move] : clips[0];
}

const Picture* Figures::Figure::frame(const FrameClip* const* clips) const {
  const FrameClip* now = clip(clips);
  return now ? &now->at(clip_age()) : nullptr;
}

float Figures::since(const Enemy& enemy) const { return float(game_.run.elapsed - enemy.spawned_at); }

// How long its gate stands; 0: it has none. World bosses bring one of their own in their clips.
double Figures::gate_seconds(const Enemy& enemy) const {
  const double appears = enemy.breed->length(Move::SPAWN);
  if (!monster_effects() || (appears > 0 && !enemy.breed->gate)) return 0;
  if (appears > 0) return GATE_SHARE * appears;
  return enemy.breed->gate || enemy.at.x + float(enemy.speed) * since(enemy) < EDGE ? GATE : 0;
}

void Figures::gather(const Spectacle& seen, const std::vector<Enemy>& victors, double frame_seconds) {
  figures_.clear();
  entrance_ = &seen.entrance;
  elbow_room::make(game_, *entrance_, frame_seconds);
  auto meet = [this](const Enemy& enemy) {
    const bool appears = enemy.breed->has(Move::SPAWN), steps_out = !appears && since(enemy) < gate_seconds(enemy);
    const float waits = steps_out ? STEPS_OUT : 0;       // others come from beyond the canvas, which wide windows show
    const float out = steps_out || (!appears && enemy.at.x > EDGE) ? maths::clamp((since(enemy) - waits) / 0.2f, 0.0f, 1.0f) : 1;
    figures_.push_back({enemy.seen_at(), &look_of(*enemy.breed), &enemy, nullptr, out, float(entrance_->gesture_age(enemy)), entrance_->stops(enemy)});
  };
  for (const Enemy& enemy : victors) meet(enemy);
  if (victors.empty()) for (const Enemy& enemy : game_.fight.enemies) meet(enemy);
  for (const Fallen& fallen : seen.fallen) {
    const float gone = maths::clamp(float(fallen.age - fallen.breed->length(fallen.clip)) / FADE, 0.0f, 1.0f);
    const float slid = 1 - std::min(1.0f, fallen.age / 0.3f);
    figures_.push_back({fallen.at + Vec2(fallen.boss ? 0 : SLIDE * (1 - slid * slid), 0), &look_of(*fallen.breed), nullptr, &fallen, 1 - gone});
  }
  std::sort(figures_.begin(), figures_.end(), [](const Figure& a, const Figure& b) { return a.at.y < b.at.y; });
  standing_.clear();
  const bool effects = show::skill_effects();
  for (const Deployed& one : game_.fight.deployed)
    if (one.kind->draw && one.kind->depth == Depth::STANDING && one.wait <= 0 && (effects || one.kind->solid)) standing_.push_back({one.at.y, &one, nullptr, {}});
  for (const Affliction& one : game_.fight.afflictions) if (victors.empty() && afflictions::shows(one)) standing_.push_back({one.on->seen_at().y, nullptr, &one, {}});
  for (const Sight& one : seen.sights) if (one.kind->depth == Depth::STANDING && one.age >= 0) standing_.push_back({one.at.y, nullptr, nullptr, one});
  std::sort(standing_.begin(), standing_.end(), [](const Standing& a, const Standing& b) { return a.foot < b.foot; });
  gleams_ = seen.gleams;
  over_ = seen.since_end;
  follow_health(frame_seconds);
}

Color Figures::lit(Vec2 at) const {
  Color light = BLACK;
  for (const Gleam& gleam : gleams_) {
    const float far = at.distance(gleam.at) / gleam.radius;
    if (far >= 1) continue;
    const float strength = gleam.strength() * gleam.color.a * (1 - far) * 0.8f;
    light = {light.r + gleam.color.r * strength, light.g + gleam.color.g * strength, light.b + gleam.color.b * strength};
  }
  const float dimmed = std::min(1.0f, BRIGHTEST / std::max({light.r, light.g, light.b, 0.001f}));  // many blasts would leave a white spot for a face
  return {1 + light.r * dimmed, 1 + light.g * dimmed, 1 + light.b * dimmed};
}

void Figures::stand_in(const StageLight& light, double dusk) {
  light_ = light.corners();
  dusk_ = dusk;
}

std::array<Color, 4> Figures::shaded(Color tint, bool poisoned) const {
  const Color head = poisoned ? tint * SICK_HEAD : tint, feet = poisoned ? tint * SICK_FEET : tint;
  return {light_[0] * head, light_[1] * head, light_[2] * feet, light_[3] * feet};
}

// ---- on the ground ----

void Figures::draw_ground(Canvas& canvas) {
  const bool darker = options::get("foot_shadows").flag();
  for (const Figure& figure : figures_) {
    const Vec2 size = figure.look->breed->size;
    const Enemy* enemy = figure.enemy;
    if (enemy && !enemy->ranged && enemy->spawn_left <= 0) {
      const float near = 1 - (enemy->at.x - float(enemy->stop_x)) / DANGER;
      if (near > 0 && over_ < CALMS) soft_dot(canvas, figure.at, Vec2(0.95, 0.27) * size.x, RED.alpha(0.85 * std::min(1.0f, near) * (1 - over_ / CALMS)));
    }
    const float lift = enemy ? enemy->lift : 0, scale = enemy ? enemy->scale : figure.fallen->scale, grown = scale * std::max(0.4f, 1 - lift / 160);
    if (enemy) draw_trail(canvas, *enemy);
    const Picture* frame = figure.frame(figure.look->shadows);
    if (!frame || (enemy && on_legs(*enemy))) draw_feet(canvas, figure);
    if (frame) canvas.picture(*frame, {figure.at + figure.look->shadow.place() * grown, figure.look->shadow.size() * grown}, WHITE.alpha(figure.there));
    if (!darker) continue;
    const FootShadow under = foot_shadow({size, enemy ? enemy->spawn_left : 0, figure.look->breed->length(Move::SPAWN), !enemy, lift}, scale);
    soft_dot(canvas, figure.at, Vec2(1.2, 0.36) * under.width, BLACK.alpha(1.6 * under.opacity));
  }
}

// Each puff stays where a foot has thrown it up, and the monster runs on.
void Figures::draw_trail(Canvas& canvas, const Enemy& enemy) const {
  constexpr int PUFFS = 6;
  if (enemy.speed < RUNS || enemy.clip != Move::WALK || !enemy.walks() || enemy.lift > 0) return;
  for (int i = 0; i < PUFFS; i++) {
    const double t = maths::fract(enemy.clip_age / DUSTY + double(i) / PUFFS);
    if (DUSTY * t > enemy.clip_age) continue;
    const Vec2 at = enemy.seen_at() + Vec2(0.2 * enemy.breed->size.x + enemy.speed * DUSTY * t, -3 - 12 * t);
    soft_dot(canvas, at, Vec2(1.35, 0.9) * (11 + 17 * t), SAND.alpha(0.85 * (1 - t)));
  }
}

// Of those who walk on legs of their own, or whose pictures come without shadows.
void Figures::draw_feet(Canvas& canvas, const Figure& figure) const {
  const Vec2 size = figure.look->breed->size;
  const auto shade = [&](float x, double wide, double strength) {
    soft_dot(canvas, figure.at + Vec2(x, 0), Vec2(1, 0.3) * (wide * size.x), PLUM.alpha(0.5 * strength * figure.there));
  };
  const auto step = [&](float x, double strength) { shade(x, 0.2, strength); };
  if (figure.enemy ? figure.enemy->boss : figure.fallen->boss) return shade(0, 0.5, 1);
  if (figure.enemy && on_legs(*figure.enemy)) {
    const float unit = zombie_legs::scale(size.y);
    for (const zombie_legs::Leg& leg : legs_of(*figure.enemy)) step(leg.sole.x * unit, maths::clamp(1 + leg.sole.y * unit / 12, 0.25f, 1.0f));
    return;
  }
  const FrameClip* clip = figure.clip(figure.look->clips);
  const int frame = clip ? std::min(clip->frame(figure.clip_age()), int(std::size(FEET)) - 1) : 0;
  for (float x : FEET[frame]) step(x * size.x, 1);
}

// ---- figures ----

void Figures::draw(Canvas& canvas, float from, float to) {
  auto figure = figures_.begin();
  auto draw_figures = [&](float up_to) {
    for (; figure != figures_.end() && figure->at.y <= up_to; ++figure) if (figure->at.y > from) draw_figure(canvas, *figure);
  };
  for (const Standing& one : standing_) {
    if (one.foot <= from || one.foot > to) continue;
    draw_figures(one.foot);
    draw_standing(canvas, one);
  }
  draw_figures(to);
}

void Figures::draw_standing(Canvas& canvas, const Standing& one) const {
  if (one.deployed) deployed::draw(canvas, *one.deployed, over_);
  else if (one.affliction) afflictions::draw(canvas, *one.affliction, game_.run.elapsed);
  else show::draw(canvas, one.sight, over_);
}

void Figures::draw_figure(Canvas& canvas, const Figure& figure) const {
  const Picture* frame = figure.frame(figure.look->clips);
  if (!frame) return;
  if (figure.fallen) draw_fallen(canvas, figure, *frame);
  else draw_enemy(canvas, figure, *frame);
}

// It opens wide at once and closes slowly.
void Figures::draw_gate(Canvas& canvas, const Enemy& enemy) const {
  static const Picture gate = pictures::load("assets/monsters/fx/warpgate.png");
  const double t = since(enemy) / gate_seconds(enemy), open = maths::clamp(std::min(t / 0.18, (1 - t) / 0.4), 0.0, 1.0);
  const float high = 1.35f * enemy.breed->size.y;
  const Vec2 size = gate.size() * (high / gate.size().y) * Vec2(0.15 + 0.85 * open, 0.6 + 0.4 * open);
  canvas.picture(gate, {enemy.at - Vec2(size.x / 2, high / 2 - 6 + size.y / 2), size}, WHITE.alpha(open));
}

// A blow pushes it back and squashes it for a moment. All of that is looks: it stands where it stood.
void Figures::draw_enemy(Canvas& canvas, const Figure& figure, const Picture& frame) const {
  const Enemy& enemy = *figure.enemy;
  const Look& look = *figure.look;
  if (since(enemy) < gate_seconds(enemy)) draw_gate(canvas, enemy);
  const float struck = enemy.boss ? 0 : enemy.flash / FLASH, grown = enemy.scale * (0.7f + 0.3f * figure.there);
  const Vec2 feet = figure.at + Vec2(4 * struck, -enemy.lift);
  const bool star = entrance_->is_of(enemy);
  if (star) entrance::draw_light(canvas, *entrance_, dusk_);
  const std::array<Color, 4> tint = shaded((star ? WHITE : WHITE.mix(DUSKY, dusk_)) * tint_of(enemy) * lit(enemy.at).alpha(figure.there), enemy.poisons > 0);
  if (on_legs(enemy)) {
    canvas.push(Transform::of(feet, enemy.lean, Vec2(1 + 0.06 * struck, 1 - 0.06 * struck) * grown));
    zombie_legs::draw(canvas, look.breed->legs, legs_of(enemy), zombie_legs::scale(look.breed->size.y), tint[0].mix(tint[2], 0.5));
    canvas.pop();
    return;
  }
  const bool upright = struck == 0 && enemy.lean == 0 && grown == 1;
  const Vec2 middle = upright ? -feet : Vec2(0, -look.breed->size.y / 2);
  if (!upright) canvas.push(Transform::of(feet, 0, Vec2(1 + 0.06 * struck, 1 - 0.06 * struck) * grown) * Transform::of(middle, enemy.lean + 0.05 * struck));
  const Rect body{look.corner - middle, frame.size() * look.scale};
  if (enemy.poisons > 0) for (const Vec2 side : SICK_RIM) canvas.picture(frame, body.moved(side), SICK_GLOW.faded(figure.there));
  canvas.shaded_picture(frame, body, tint);
  if (!upright) canvas.pop();
}

void Figures::draw_fallen(Canvas& canvas, const Figure& figure, const Picture& frame) const {
  const Fallen& fallen = *figure.fallen;
  const float struck = std::max(0.0f, 1 - fallen.age / FLASH);
  const Color tint = WHITE.mix(DUSKY, dusk_) * Color(1 + 0.5 * struck, 1 + 0.4 * struck, 1 + 0.35 * struck) * lit(figure.at).alpha(figure.there);
  const Vec2 hop{0, fallen.boss ? 0 : -16 * std::sin(maths::PI * std::min(1.0f, fallen.age / 0.3f))};
  canvas.shaded_picture(frame, {figure.at + hop + figure.look->corner * fallen.scale, frame.size() * figure.look->scale * fallen.scale}, shaded(tint));
}

// ---- over their heads ----

// One for each dose. They rise along the body and burst over the head.
void Figures::draw_venom(Canvas& canvas, const Enemy& enemy) const {
  const Vec2 size = enemy.breed->size * enemy.scale;
  for (int i = 0; i < std::min(enemy.poisons, MOST_BUBBLES); i++) {
    const double own = maths::sine_hash(enemy.serial * 1.7 + i * 7.3), way = maths::fract(0.7 * game_.run.elapsed + own + 0.37 * i);
    const Vec2 at = enemy.seen_at() + Vec2((own - 0.5) * 0.8 * size.x + 3 * std::sin(9 * way), -size.y * (0.2 + 0.9 * way) - enemy.lift);
    const float wide = float(2.2 + 3.2 * way);
    const double seen = std::min(1.0, 4 * (1 - way));
    canvas.disc(at, wide + 1.2f, VENOM_RIM.alpha(0.7 * seen));
    canvas.disc(at, wide, VENOM.alpha(0.9 * seen));
    canvas.disc(at - Vec2(1, 1) * wide * 0.3f, wide * 0.3f, WHITE.alpha(seen));
  }
}

void Figures::follow_health(double seconds) {
  std::erase_if(bars_, [&](const BossBar& bar) {
    return std::none_of(figures_.begin(), figures_.end(), [&](const Figure& one) { return one.enemy && one.enemy->serial == bar.serial; });
  });
  for (const Figure& figure : figures_) {
    if (!figure.enemy || !figure.enemy->boss) continue;
    auto bar = std::find_if(bars_.begin(), bars_.end(), [&](const BossBar& one) { return one.serial == figure.enemy->serial; });
    if (bar == bars_.end()) bar = bars_.insert(bars_.end(), {figure.enemy->serial, 0, HOLDS});
    const float now = float(figure.enemy->hp / figure.enemy->max_hp), time = float(seconds);
    if (bar->shown <= now) {
      bar->shown = std::min(now, bar->shown + time / FILLS);
      bar->held = HOLDS;
    } else if ((bar->held -= time) <= 0) {
      bar->shown = std::max(now, bar->shown - time * std::max(0.1f, bar->shown - now) / DRAINS);
    }
  }
}

float Figures::health_seen(const Enemy& enemy) const {
  if (enemy.raid_boss || enemy.test_boss) return 0;
  if (enemy.boss || enemy.shield_glow > 0) return 1;
  if (enemy.hp >= enemy.max_hp && enemy.shield <= 0) return 0;
  return float((1 - 0.6 * dusk_) * maths::mix(1.0, PALE, maths::clamp((game_.run.elapsed - enemy.hurt_at - READ) / PALES, 0.0, 1.0)));
}

Rect Figures::health_bar(const Enemy& enemy) const {
  const float width = 0.78f * enemy.breed->size.x, high = enemy.boss ? 8 : 3;
  const bool star = entrance_->is_of(enemy);
  const double over_head = enemy.seen_at().y - enemy.lift - enemy.breed->bar_height - 12 - high - (star ? entrance_->headroom() : 0);
  const HudRoom& room = game_.hud.room;
  const double counter = Game::CANVAS.x - room.place.x - COUNTER_WIDE * room.scale, right = enemy.seen_at().x + width / 2;
  const double highest = room.small ? maths::mix(CLOCK_ENDS, COUNTER_ENDS, maths::smoothstep(counter - SLIDES, counter, right))
                                    : CLOCK_ENDS + (star ? NAME_HIGH * entrance_->named() : 0);
  return {enemy.seen_at().x - width / 2, float(enemy.boss ? std::max(highest, over_head) : over_head), width, high};
}

void Figures::draw_health(Canvas& canvas, const Enemy& enemy) const {
  const float seen = health_seen(enemy);
  if (seen <= 0) return;
  const Rect bar = health_bar(enemy);
  const float width = bar.width, high = bar.height;
  const double total = std::max(enemy.max_hp, enemy.hp + enemy.shield);
  BoxStyle back = BoxStyle::flat(PLUM.alpha(0.86 * seen), high / 2 + 2);
  if (enemy.boss) {
    back.border = GOLD;
    back.border_width = 1.5f;
  }
  canvas.box(back, bar.grown(enemy.boss ? 3 : 1));
  float health = float(width * enemy.hp / total);
  const float shield = float(width * enemy.shield / total);
  for (const BossBar& one : bars_) {
    if (one.serial != enemy.serial) continue;
    const float lost = width * one.shown;
    if (lost > health) canvas.box(BoxStyle::flat(WHITE, high / 2), {bar.x, bar.y, lost, high});
    health = std::min(health, lost);
  }
  BoxStyle fill = BoxStyle::flat((enemy.boss ? rgb(0xff5a4e) : rgb(0x6fdc7a)).alpha(seen), high / 2);
  fill.sheen = 0.45f;
  if (health > 0) canvas.box(fill, {bar.x, bar.y, std::max(health, high), high});
  if (shield > 0) canvas.box(BoxStyle::flat(SHIELD.alpha(seen), high / 2), {bar.x + health, bar.y, shield, high});
  if (entrance_->is_of(enemy)) entrance::draw_name(canvas, *entrance_);
}

void Figures::draw_signs(Canvas& canvas) {
  for (const Figure& figure : figures_) {
    if (!figure.enemy || figure.there < 1) continue;
    const Enemy& enemy = *figure.enemy;
    const Vec2 size = enemy.breed->size;
    draw_health(canvas, enemy);
    draw_venom(canvas, enemy);
    if (enemy.shield_glow > 0) draw_bubble(canvas, figure.at - Vec2(0, size.y / 2), size.x, 1 - enemy.shield_glow / 0.6);
    for (int i = 0; enemy.stun_left > 0 && i < 3; i++) {
      const Vec2 round = Vec2::at_angle(4 * game_.run.elapsed + i * maths::TURN / 3);
      const Vec2 at = figure.at + Vec2(16 * round.x, 4 * round.y - enemy.breed->bar_height - 14);
      soft_dot(canvas, at, {9, 9}, STAR.alpha(0.7));
      canvas.disc(at, 3, STAR);
    }
  }
}
