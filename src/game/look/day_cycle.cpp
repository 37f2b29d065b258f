#include "game/look/day_cycle.h"
#include "base/clocks.h"
#include "base/maths.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/game_clock.h"

namespace day_cycle {
namespace {

struct Hours { int until; std::string_view phase; };
constexpr Hours DAY[] = {{4, "night"}, {6, "predawn"}, {9, "morning"}, {12, "noon"}, {16, "afternoon"}, {18, "evening"}, {21, "dusk"}, {24, "night"}};

clocks::Date date_at(double unix_time) { return clocks::date(int64_t(unix_time) + clocks::GAME_ZONE); }

void draw_sun(Canvas& canvas) {
  constexpr int RAYS = 8;
  for (int i = 0; i < RAYS; i++) {
    const Vec2 way = Vec2::at_angle(maths::TURN * i / RAYS);
    canvas.line(way * 7.5, way * 10.5, 2.4f, rgb(0xffb02e));
  }
  canvas.disc({}, 6.6f, rgb(0xffb02e));
  canvas.disc({1, -1}, 4.6f, rgb(0xffd45e));
}

// A disc out of which a smaller one was taken.
void draw_moon(Canvas& canvas) {
  constexpr int STEPS = 16;
  constexpr double TO_BITE = -0.574, OUTER = 1.022, INNER = 1.55, ROUND = 8.6, BITE = 7.34;  // angles and radii
  const Vec2 bite = Vec2::at_angle(TO_BITE, 4.65);
  std::vector<Vec2> edge;
  for (int i = 0; i <= STEPS; i++) edge.push_back(Vec2::at_angle(TO_BITE + OUTER + (maths::TURN - 2 * OUTER) * i / STEPS, ROUND));
  for (int i = 1; i < STEPS; i++) edge.push_back(bite + Vec2::at_angle(TO_BITE + maths::PI + INNER - 2 * INNER * i / STEPS, BITE));
  canvas.polygon(edge, rgb(0xf4b93a));
}

}  // namespace

std::string_view phase_at(double unix_time) {
  int hour = date_at(unix_time).hour;
  for (const Hours& hours : DAY) if (hour < hours.until) return hours.phase;
  return "night";
}

bool dark(std::string_view phase) { return phase == "night" || phase == "predawn" || phase == "dusk"; }

std::string picture_of(std::string_view phase) { return "assets/art_v0827/" + std::string(phase) + ".png"; }

}  // namespace day_cycle

void DayCycle::enter() {
  Panel& frame = named("ClockFrame", game_.panel(side_, {20, 124, 153, 32}, Pages::GLASS_SOLID));
  frame.style = warm_glass::surface(warm_glass::NORMAL);
  sign_ = &frame.add<Drawing>([this](Canvas& canvas) {
    day_cycle::dark(current_) ? day_cycle::draw_moon(canvas) : day_cycle::draw_sun(canvas);
  });
  sign_->position = {34, 16};
  time_label_ = &game_.label(frame, {}, {52, 0, 96, 32}, 18, warm_glass::INK).aligned(Across::LEFT);
  time_label_->set_font(ui_fonts::regular());
  if (const ScreenCopy* scene = lobby_.find_kind<ScreenCopy>()) day_wash_ = scene->wash;
  every(*this, 1, [this] { refresh(); });
  refresh();
}

void DayCycle::refresh() {
  double now = game_clock::now();
  clocks::Date date = day_cycle::date_at(now);
  if (time_label_) time_label_->text = fill(exact("%02d:%02d:%02d"), date.hour, date.minute, date.second);
  std::string_view phase = day_cycle::phase_at(now);
  if (phase == current_) return;
  current_ = phase;
  sign_->redraw();
  if (ScreenCopy* scene = warm_glass::DARK ? nullptr : lobby_.find_kind<ScreenCopy>()) scene->wash = day_cycle::dark(phase) ? day_cycle::NIGHT_WASH : day_wash_;
  PictureArea* background = lobby_.find<PictureArea>(day_cycle::BACKGROUND);
  const std::string path = day_cycle::picture_of(phase);
  if (!background || background->picture->path() == path) return;
  if (!*background->picture) return void(background->picture = pictures::load(path));
  pictures::request(path).then([background = Handle(background)](const Picture& picture) {  // a new light must not hold up a frame
    if (background && picture) background->picture = picture;
  });
}
