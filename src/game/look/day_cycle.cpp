#include "game/look/day_cycle.h"
#include "base/clocks.h"
#include "engine/controls/boxes.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/game_clock.h"

namespace day_cycle {
namespace {

struct Hours { int until; std::string_view phase; };
constexpr Hours DAY[] = {{4, "night"}, {6, "predawn"}, {9, "morning"}, {12, "noon"}, {16, "afternoon"}, {18, "evening"}, {21, "dusk"}, {24, "night"}};

clocks::Date date_at(double unix_time) { return clocks::date(int64_t(unix_time) + clocks::GAME_ZONE); }

}  // namespace

std::string_view phase_at(double unix_time) {
  int hour = date_at(unix_time).hour;
  for (const Hours& hours : DAY) if (hour < hours.until) return hours.phase;
  return "night";
}

}  // namespace day_cycle

void DayCycle::enter() {
  Panel& frame = named("ClockFrame", game_.panel(lobby_, {clock_, {153, 32}}, Pages::GLASS_SOLID));
  frame.style = warm_glass::surface(warm_glass::NORMAL);
  time_label_ = &game_.label(frame, {}, {0, 0, 153, 32}, 18, warm_glass::INK).aligned(Across::CENTRE);
  time_label_->set_font(ui_fonts::regular());
  every(*this, 1, [this] { refresh(); });
  refresh();
}

void DayCycle::refresh() {
  double now = game_clock::now();
  clocks::Date date = day_cycle::date_at(now);
  if (time_label_) time_label_->text = fill(exact("%02d:%02d:%02d"), date.hour, date.minute, date.second);
  std::string_view phase = day_cycle::phase_at(now);
  if (phase == current_) return;
  bool first = current_.empty();
  current_ = phase;
  std::string path = "assets/art_v0827/" + std::string(phase) + ".png";
  auto show = [background = Handle(lobby_.find<PictureArea>(day_cycle::BACKGROUND))](const Picture& picture) {
    if (background && picture) background->picture = picture;
  };
  if (first) show(pictures::load(path));
  else pictures::request(path).then(show);  // a new light must not hold up a frame
}
