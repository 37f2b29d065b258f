#include "game/start/status_chip.h"
#include <cmath>
#include "base/edition.h"
#include "base/json.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/system/machine.h"
#include "engine/system/page.h"
#include "engine/tree/tree.h"
#include "game/fight/gains/run_gains.h"
#include "game/hub/game.h"
#include "game/look/ui_fonts.h"
#include "game/look/window_side.h"
#include "game/start/phone_page.h"

namespace status_chip {
namespace {

constexpr int LAYER = 100, VALUE_SIZE = 10, UNIT_SIZE = 7;
constexpr float MARGIN = 2, HEIGHT = 15, PAD = 6, ICON_GAP = 3, PART_GAP = 5, BATTERY_WIDTH = 15, ICON_WIDTH = 11;
constexpr float BELOW_SPEED = 92;        // on a small window, in units of the HUD
constexpr double REFRESH = 0.5;

constexpr Color INK = rgb(0x3b4247), MUTED = rgb(0x7a8388);
struct Tone { Color fill, text; };
constexpr Tone TONES[] = {{rgb(0x7cc995), rgb(0x3d9660)}, {rgb(0xefc463), rgb(0xa87b14)}, {rgb(0xec9a9a), rgb(0xc45656)}};  // good, middling, bad

constexpr const char* READ = R"((function () {
  const own = window.__trelvoStatus || {}, net = navigator.connection || navigator.mozConnection || navigator.webkitConnection || {};
  const number = (n) => typeof n === 'number' ? n : null;
  return JSON.stringify({ level: number(own.level), charging: !!own.charging, rtt: number(net.rtt), type: net.effectiveType || null, online: navigator.onLine !== false });
}()))";

int quality(double value, double good, double middling) {
  if (value >= good) return 0;
  return value >= middling ? 1 : 2;
}

// ---- how good the connection is, in lit bars: 0 to 4 ----

constexpr int QUALITY_OF_BARS[] = {2, 2, 1, 0, 0};

int bars_by_time(int64_t ms) {
  struct Step { int64_t until; int bars; };
  for (Step step : {Step{60, 4}, Step{100, 3}, Step{200, 2}}) if (ms <= step.until) return step.bars;
  return 1;
}

int bars_by_kind(std::string_view kind) {
  struct Kind { std::string_view name; int bars; };
  for (Kind known : {Kind{"4g", 4}, Kind{"3g", 2}, Kind{"2g", 1}, Kind{"slow-2g", 1}}) if (kind == known.name) return known.bars;
  return 3;
}

struct Part {
  enum Kind { SIGNAL, BATTERY, FRAMES } kind;
  std::string value, unit;
  int quality;
  bool operator==(const Part&) const = default;
};

// What the machine says, as it is shown.
struct Status {
  int64_t frames = 0, battery = -1;      // -1: not shown
  bool charging = false;
  int bars = -1;
  std::string signal;

  void show_signal(std::string words, int lit) {
    signal = std::move(words);
    bars = lit;
  }
  void read_page() {
    const Value answer = json::read_object(Page::current()->run(READ).text());
    if (answer.empty()) return;
    if (answer["level"].is_number()) {
      battery = maths::clamp<int64_t>(maths::round(answer["level"].real() * 100), 0, 100);
      charging = answer["charging"].flag();
    }
    const int64_t ms = maths::round(answer["rtt"].real());
    const std::string& kind = answer["type"].text();
    if (!answer["online"].flag(true)) show_signal("--", 0);
    else if (answer["rtt"].real() > 0) show_signal(std::to_string(ms), bars_by_time(ms));
    else if (!kind.empty()) show_signal(text::upper(kind), bars_by_kind(kind));
  }
  bool operator==(const Status&) const = default;
  void read_machine() {
    machine::Battery now = machine::battery();
    if (now.percent < 0) return;
    battery = std::min(now.percent, 100);
    charging = now.charging;
  }

  std::vector<Part> parts() const {
    std::vector<Part> all;
    if (bars >= 0) all.push_back({Part::SIGNAL, signal, text::is_whole(signal) ? "ms" : "", QUALITY_OF_BARS[bars]});
    if (battery >= 0) all.push_back({Part::BATTERY, std::to_string(battery), "%", quality(double(battery), 50, 20)});
    all.push_back({Part::FRAMES, std::to_string(frames), "FPS", quality(double(frames), 50, 30)});
    return all;
  }
};

float width(const std::string& words, int size) { return words.empty() ? 0 : text_width(exact(words), ui_fonts::regular(), size); }
float width(const Part& part) {
  const float icon = part.kind == Part::BATTERY ? BATTERY_WIDTH : ICON_WIDTH, unit = part.unit.empty() ? 0 : 1 + width(part.unit, UNIT_SIZE);
  return icon + ICON_GAP + width(part.value, VALUE_SIZE) + unit;
}
float width(const std::vector<Part>& parts) {
  float all = 2 * PAD - 2 * PART_GAP - 1;
  for (const Part& part : parts) all += width(part) + 2 * PART_GAP + 1;
  return std::ceil(all);
}

class Chip : public Control {
 public:
  void show(const Status& status) { show(status, status.parts()); }

  // Without the frame rate where there is no room for it, or not at all. The signs alone say what the numbers are: units would be too
  // small to read.
  void show_within(float room, const Status& status) {
    std::vector<Part> parts = status.parts();
    for (Part& part : parts) part.unit.clear();
    if (width(parts) > room) parts.pop_back();
    visible = !parts.empty() && width(parts) <= room;
    show(status, std::move(parts));
  }

 protected:
  void draw(Canvas& canvas) override {
    BoxStyle capsule = BoxStyle::flat(WHITE.alpha(0.78), 7);
    capsule.border = WHITE;
    capsule.border_width = 1;
    capsule.shadow = Color(0.16, 0.2, 0.24, 0.18);
    capsule.shadow_size = 2;
    capsule.shadow_offset = {0, 1};
    canvas.box(capsule, {Vec2(), size});
    float x = PAD;
    for (const Part& part : parts_) {
      if (x > PAD) {
        canvas.line({x + PART_GAP, 4}, {x + PART_GAP, HEIGHT - 4}, 1, INK.alpha(0.16));
        x += 2 * PART_GAP + 1;
      }
      draw_part(canvas, part, x);
      x += width(part);
    }
  }

 private:
  void show(const Status& status, std::vector<Part> parts) {
    if (status == status_ && parts == parts_) return;  // a page at rest costs nothing
    status_ = status;
    parts_ = std::move(parts);
    size = {width(parts_), HEIGHT};
    redraw();
  }

  void draw_part(Canvas& canvas, const Part& part, float x) {
    constexpr float MIDDLE = HEIGHT / 2, BASELINE = MIDDLE + 3.6f;
    const Tone& tone = TONES[part.quality];
    Vec2 at{x, MIDDLE};
    if (part.kind == Part::SIGNAL) draw_bars(canvas, at, tone.fill);
    else if (part.kind == Part::BATTERY) draw_battery(canvas, at, tone.fill);
    else draw_gauge(canvas, at, tone.fill);
    x += (part.kind == Part::BATTERY ? BATTERY_WIDTH : ICON_WIDTH) + ICON_GAP;
    TextLook look;
    look.ink = part.kind == Part::SIGNAL || part.quality == 2 ? tone.text : INK;
    canvas.text(part.value, ui_fonts::regular(), VALUE_SIZE, {x, BASELINE}, look);
    look.ink = MUTED;
    if (!part.unit.empty()) canvas.text(part.unit, ui_fonts::regular(), UNIT_SIZE, {x + width(part.value, VALUE_SIZE) + 1, BASELINE}, look);
  }

  void draw_bars(Canvas& canvas, Vec2 at, Color fill) {
    for (int i = 0; i < 4; i++) {
      float height = 3 + 2 * float(i);
      Rect bar{at.x + 2.8f * float(i), at.y + 4.5f - height, 2.1f, height};
      bool lit = i < status_.bars;
      canvas.rect(bar, lit ? fill : WHITE.alpha(0.9));
      canvas.frame(bar.grown(0.4), 0.8f, lit ? INK : INK.alpha(0.45));
    }
  }

  void draw_battery(Canvas& canvas, Vec2 at, Color fill) {
    Rect body{at.x, at.y - 3.5f, 13, 7};
    canvas.rect(body, WHITE.alpha(0.92));
    canvas.rect({body.x + 1.2f, body.y + 1.2f, std::max(1.0, 10.6 * double(status_.battery) / 100), 4.6f}, fill);
    canvas.frame(body, 0.8f, INK);
    canvas.rect({at.x + 13, at.y - 1.6f, 1.6f, 3.2f}, INK);
    if (!status_.charging) return;
    constexpr Vec2 BOLT[] = {{7.9, -4.6}, {4.4, 0.4}, {6.6, 0.4}, {5.7, 4.6}, {9.4, -0.6}, {7.2, -0.6}};
    std::array<Vec2, 6> bolt;
    for (size_t i = 0; i < bolt.size(); i++) bolt[i] = at + BOLT[i];
    canvas.polygon(bolt, rgb(0xffe27a));
    canvas.lines(bolt, 0.7f, INK, true);
  }

  void draw_gauge(Canvas& canvas, Vec2 at, Color fill) {
    constexpr float RADIUS = 5.2f;
    Vec2 c = at + Vec2(5.5, 3.2);
    canvas.pie(c, RADIUS, -maths::PI, 0, WHITE.alpha(0.92));
    double needle = -maths::PI + maths::PI * 0.84 * maths::clamp(double(status_.frames) / 60, 0.0, 1.0);
    if (status_.frames > 0) canvas.arc(c, 3.8f, -maths::PI, needle, 2, fill);
    canvas.arc(c, RADIUS, -maths::PI, 0, 0.8f, INK);
    canvas.line(c - Vec2(RADIUS, 0), c + Vec2(RADIUS, 0), 0.8f, INK);
    canvas.line(c, c + Vec2::at_angle(needle, 3.6), 1, INK);
  }

  Status status_;
  std::vector<Part> parts_;
};

class ChipLayer : public Layer {
 public:
  ChipLayer() : Layer(LAYER), chip_(add<Chip>()) {}
  Handle<Game> game;                   // whose run it makes room for

 protected:
  void enter() override {
    phone_page_ = phone_page::is_phone();
    if (phone_page_) Page::current()->run(package::read("data/page/status.js").value_or(""));
    every(*this, REFRESH, [this] { refresh(); });
    tree().resized.connect(*this, [this] { place(); });
    refresh();
  }
  void update(double) override {
    const bool now = covered();
    const Control* page = game ? game->modal : nullptr;
    if (now == covered_ && page == page_) return;
    covered_ = now;
    page_ = page;
    place();
  }

 private:
  // Whether a page or a choice lies over the field.
  bool covered() const {
    return game && (game->modal || game->gains.cards.open || game->gains.perks.open);
  }
  void refresh() {
    status_ = {};
    status_.frames = maths::round(tree().frame_rate());
    if (phone_page_) status_.read_page();
    else if (!edition().web && edition().phone) status_.read_machine();
    place();
  }

  // At the lower left; during a run at the upper left, beside the damage meter if that is there.
  void place() {
    const bool runs = game && !game->base_menu && game->hud.run_hud && game->hud.run_hud->visible;
    if (game_canvas::is_small(tree())) return place_as_print(runs);
    const float factor = game_canvas::unit(tree());
    chip_.visible = true;
    chip_.show(status_);
    chip_.scale = {factor, factor};
    chip_.position = Vec2(MARGIN * factor, runs ? MARGIN * factor : tree().size().y - (MARGIN + HEIGHT) * factor);
    const Control* meter = game ? game->hud.damage_meter.get() : nullptr;
    if (runs && meter && meter->shown() && chip_.on_screen().meets(meter->on_screen())) chip_.position.x = meter->on_screen().right() + 4 * factor;
  }

  // On a small window it is as large as print, where nothing else stands: beside an open page, and during a run between the damage
  // meter and the clock. The camp's own controls leave no room for it.
  void place_as_print(bool runs) {
    const float print = tree().point(), unit = game_canvas::unit(tree());
    chip_.visible = false;
    chip_.scale = {print, print};
    const Vec2 foot{MARGIN * print, tree().size().y - (MARGIN + HEIGHT) * print};
    if (game_canvas::in_window(tree()).bottom() < foot.y) {  // a phone is held upright: nothing else stands down there
      chip_.position = foot;
      return chip_.show_within(tree().size().x / print, status_);
    }
    if (game && game->modal) {
      const Panel* page = game->modal->find_kind<Panel>();
      const Item* room = page ? page->above<Control>()->above<Control>() : nullptr;  // where the page springs up
      const float left = float(WindowSide::hidden(tree())) * unit + MARGIN * print;
      chip_.position = {left, tree().size().y - (MARGIN + HEIGHT) * print};
      if (room) chip_.show_within(((room->global() * page->position).x - left) / print - MARGIN, status_);
      return;
    }
    if (!runs || covered()) return;
    const Control* meter = game->hud.damage_meter.get();
    const auto clock = game->hud.layout_targets.find("wave");
    if (!meter || clock == game->hud.layout_targets.end()) return;
    const float left = meter->on_screen().right() + 4 * unit;
    chip_.position = {left, BELOW_SPEED * unit * float(game->hud.room.scale)};
    chip_.show_within((clock->second.node->on_screen().x - 4 * unit - left) / print, status_);
  }

  Chip& chip_;
  Status status_;
  bool phone_page_ = false, covered_ = false;
  const Control* page_ = nullptr;      // the one that it was placed beside
};

}  // namespace

void ensure(Tree& tree, Game* game) {
  ChipLayer* layer = tree.root().child<ChipLayer>(NAME);
  if (!layer) layer = &named(NAME, tree.root().add<ChipLayer>());
  if (game) layer->game = *game;
}

}  // namespace status_chip
