#include "game/run/summary_art.h"
#include "base/duration.h"
#include "base/maths.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/on_art.h"
#include "game/look/ui_backdrop.h"
#include "game/rules/expedition_rules.h"

namespace {

constexpr float WIDTH = SUMMARY_ART_WIDTH;
constexpr double EMPTY_PART = 0.14, MONSTERS = 0.64;   // of what the column cuts off the picture, to the left
constexpr Color NIGHT{0.055, 0.04, 0.12};
constexpr int CONFETTI = 46;

void add_stage(Game& game, Control& column, bool won) {
  const std::string& stage = game.kind.stage_id;
  const std::string boss = game.kind.boss_mode ? ui_backdrop::boss_path(stage) : "";
  const Picture picture = pictures::load(boss.empty() ? ui_backdrop::stage_path(stage, 1) : boss);
  if (picture.size().y <= 0) return;
  const Vec2 size = picture.size() * std::max(column.size.y / picture.size().y, column.size.x / picture.size().x);
  PictureArea& area = column.add<PictureArea>(picture, Canvas::STRETCH);
  area.place({{-float(won ? EMPTY_PART : MONSTERS) * (size.x - WIDTH), 0}, size});
  if (!won) area.tint = Color(0.62, 0.6, 0.66);
}

void add_hero(Game& game, Control& column) {
  sunlight(column, {Vec2(), column.size}, {165, 290}, rgb(0xfff0b8, 0.9), {.count = 20, .reach = 480}, Blend::NORMAL);
  column.add<Drawing>([](Canvas& canvas) { canvas.glow({165, 300}, 230, rgb(0xfff3c4, 0.85), rgb(0xffd98a, 0)); });
  const std::string cheering = "assets/heroes/" + game.hero_definition["id"].text() + "/cheer.png";
  if (pictures::has(cheering)) game.picture(column, cheering, {-42, 92, 414, 513}, true);
}

void draw_confetti(Canvas& canvas) {
  constexpr Color PAPER[] = {rgb(0xffb547), rgb(0x62c2b4), rgb(0xff7a6b), rgb(0xfff1b0), rgb(0x8e9cff)};
  for (int i = 0; i < CONFETTI; i++) {
    const Vec2 at{WIDTH * maths::sine_hash(i + 3), 70 + 380 * maths::sine_hash(i + 90)};
    canvas.push(Transform::of(at, maths::TURN * maths::sine_hash(i + 40), {1, 0.5 + 0.5 * maths::sine_hash(i + 61)}));
    canvas.box(BoxStyle::flat(PAPER[i % 5], 1.5f), {-4, -2.5, 8, 5});
    canvas.pop();
  }
}

// So that light words can be read on its foot. Over a defeat no sun shines, of which only a piece would look out from behind the ribbon.
void add_dusk(Control& column, bool won) {
  column.add<Drawing>([won, high = column.size.y](Canvas& canvas) {
    auto fade = [&](float top, float foot, double from, double to) {
      canvas.gradient({0, top, WIDTH, foot - top}, NIGHT.alpha(from), NIGHT.alpha(from), NIGHT.alpha(to), NIGHT.alpha(to));
    };
    if (!won) fade(0, high * 0.3f, 0.9, 0);
    fade(high * 0.54f, high * 0.72f, 0, 0.4);
    fade(high * 0.72f, high, 0.4, 0.94);
  });
}

void add_ribbon(Game& game, Control& column, bool won) {
  BoxStyle style = BoxStyle::flat(won ? rgb(0xf2d29a) : rgb(0xf0a8a0), 14);
  style.border = won ? rgb(0xfff3c4) : rgb(0xffdcd6);
  style.border_width = 2;
  style.shadow = rgb(0x4a2a10, 0.45);
  style.shadow_size = 12;
  style.shadow_offset = {0, 4};
  style.sheen = 0.5f;
  Panel& ribbon = column.add<Panel>(style);
  ribbon.place({22, 24, WIDTH - 44, 58});
  const Text clear = game.kind.boss_mode ? Text("VICTORY!") : Text("STAGE CLEAR!");
  const bool too_late = game.kind.boss_mode && expedition_rules::hunt_seconds() > 0 && game.fight.hunt.left <= 0;
  const Text lost = too_late ? both("TIME UP!", "หมดเวลา!") : Text("DEFEAT");
  game.heading(ribbon, won ? clear : lost, {8, 0, WIDTH - 60, 58}, 31, won ? rgb(0x5a3b16) : rgb(0x5a2420)).aligned(Across::CENTRE);
  motion::arrive(ribbon, {0, -90}, 0.3);
}

void add_place(Game& game, Control& column) {
  constexpr Color SOFT = rgb(0xffe6b8);
  const RunState& run = game.run;
  const int64_t seconds = maths::floor(run.elapsed);
  const Text detail = run.endless ? Text("Endless") : fill("Difficulty %d", game.kind.difficulty_floor);
  const float foot = column.size.y;
  const std::string& stage = game.kind.stage_id;
  const Value place = game.kind.boss_mode ? expedition_rules::boss(stage)["name"] : game.content["stages"][stage]["display_name"];
  on_art::words(game, column, english(place.text()), {10, foot - 120, WIDTH - 20, 40}, 27, Across::CENTRE);
  on_art::words(game, column, game.kind.boss_mode ? Text("Boss") : detail, {10, foot - 82, WIDTH - 20, 26}, 17, Across::CENTRE).ink = SOFT;
  on_art::words(game, column, exact(Text("Time").shown() + "  " + duration::minutes(seconds)), {10, foot - 56, WIDTH - 20, 26}, 17, Across::CENTRE).ink = SOFT;
}

}  // namespace

void summary_art(Game& game, Panel& page, bool won) {
  const float high = page.size.y - 2;
  Control& corners = page.add<Control>();               // wider than the column: only its left corners are seen
  corners.place({1, 1, WIDTH + 30, high});
  corners.clips = true;
  corners.clip_radius = 20;
  Control& column = corners.add<Control>();
  column.size = {WIDTH, high};
  column.clips = true;
  column.add<ColorArea>(rgb(0x1d1430)).cover_parent();
  add_stage(game, column, won);
  if (won) add_hero(game, column);
  add_dusk(column, won);
  if (won) column.add<Drawing>(draw_confetti);
  add_ribbon(game, column, won);
  add_place(game, column);
}
