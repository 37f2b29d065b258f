#include "game/gacha/draw_page.h"
#include <algorithm>
#include "base/package.h"
#include "engine/canvas/canvas.h"
#include "game/fight/active_hero.h"
#include "game/gacha/card_ring.h"
#include "game/gacha/combine_waits.h"
#include "game/gacha/draw_frame.h"
#include "game/gacha/flipbook.h"
#include "game/gacha/reveal_page.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/items/rates_sheet.h"
#include "game/look/light.h"
#include "game/look/on_art.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_backdrop.h"
#include "game/look/ui_fonts.h"
#include "game/rules/player_profile.h"
#include "game/start/web_extra.h"

namespace draw_page {
namespace {

constexpr Color PLUM = rgb(0x4b3a73);           // words on the hall's clouds
constexpr Vec2 GLOBE{128, 190}, TRAY{128, 360};  // of the machine

Value rules() { return package::document("data/gacha.json"); }

bool may_draw(const Game& game) { return game.base_menu && !game.gacha_animating; }

void add_machine(Game& game, Node& hall) {
  sunlight(hall, {0, 0, 480, 526}, GLOBE, rgb(0xfffbe0, 0.85), {18, 330, 0.5f}, Blend::NORMAL);
  hall.add<Drawing>([](Canvas& canvas) {
    canvas.glow(GLOBE, 240, rgb(0xfff7d0, 0.95), rgb(0xfff2b8, 0));
    soft_spot(canvas, {GLOBE.x, 414}, {128, 20}, rgb(0x4a2f78, 0.6));
  });
  game.picture(hall, "assets/gacha/machine.png", {-14, 52, 284, 376});
  hall.add<Drawing>([](Canvas& canvas) {
    canvas.glow(TRAY, 62, rgb(0xfff0b0, 0.75), rgb(0xffd070, 0));  // something lies in the tray already
    constexpr struct { Vec2 at; int size; } STARS[] = {{{96, 338}, 7}, {{170, 372}, 9}, {{232, 176}, 9}, {{200, 284}, 11}, {{96, 290}, 8}, {{30, 226}, 10}, {{52, 108}, 12}, {{178, 84}, 8}};
    for (const auto& one : STARS) star(canvas, one.at, one.size);
  });
}

void add_pool(Game& game, Node& hall, const Value& pool) {
  Panel& glass = slip(hall, {262, 16, 540, 382}, WHITE.alpha(0.72), 22, WHITE, 2);
  CardRing& ring = named("GachaPoolCarousel", glass.add<CardRing>());
  ring.place({3, 46, 534, 333});
  ring.configure(game, pool);
  game.heading(glass, "POSSIBLE CARDS", {20, 10, 360, 34}, 24, PLUM).aligned(Across::LEFT);
  Button& rates = named("GachaRates", game.button(glass, "?", {486, 9, 42, 38}, [&game] { rates_sheet::open_cards(game, rules()); }));
  rates.titled("View draw rates");
}

void say_where_tickets_are(Game& game, Button& roll) {
  constexpr float HIGH = 26, FOOT = 10;
  BoxStyle style = roll.style(Look::DISABLED);
  style.margin.bottom = HIGH + FOOT / 2;
  roll.set_style(Look::DISABLED, style);
  Label& words = game.label(roll, both("No tickets left. Quests bring more.", "ตั๋วหมดแล้ว ทำเควสเพื่อรับเพิ่ม"), {12, roll.size.y - FOOT - HIGH, roll.size.x - 24, HIGH}, game.print(15), PLUM).aligned(Across::CENTRE);
  thai_wrap::fit(words, game.print(15), 11, 1);
}

void add_rolls(Game& game, Node& hall) {
  const int count = most(game);
  named("GachaDraw1", draw_frame::roll_button(game, hall, {262, 412, 180, 96}, 1, "tickets", count >= 1, [&game] { return draw(game, 1); }, 30));
  Button& ten = named("GachaDraw10", draw_frame::roll_button(game, hall, {456, 412, 346, 96}, count, "tickets", count >= 1, [&game, count] { return draw(game, count); }, 40));
  draw_frame::call(hall, ten);
  if (count < 1) say_where_tickets_are(game, ten);
}

}  // namespace

void open(Game& game) {
  game.menu_route("gacha", [&game] { open(game); });
  flipbook::warm_up();
  Panel& body = named("GachaModal", draw_frame::open(game, "GACHA", draw_frame::Tab::CARDS));
  Panel& hall = body.add<Panel>();
  hall.place(draw_frame::HALL);
  painted_window(hall, {Vec2(), hall.size}, ui_backdrop::gacha_path(), {0.62, 0.5}, {.radius = 20, .colour = 1.2f, .light = 1.02f});
  add_machine(game, hall);
  on_art::words(game, hall, "Card Draw", {22, 10, 240, 44}, 32).set_font(ui_fonts::display());
  Label& note = game.label(hall, "Duplicates are kept: use them in Combine.", {14, 448, 236, 56}, 15, PLUM).aligned(Across::CENTRE);
  note.wrap = true;
  thai_wrap::fit(note, 15, 11, 2);
  ByDay light;                                  // the hall is bright in every theme
  add_pool(game, hall, rules()["hero_ids"]);
  add_rolls(game, hall);
}

int most(const Game& game) {
  const int64_t cost = std::max<int64_t>(1, rules()["ticket_cost_per_draw"].whole(1));
  return int(std::clamp<int64_t>(game.profile->state["tickets"].whole() / cost, 0, int64_t(reveal_page::MOST)));
}

Task draw(Game& game, int count) {
  if (reveal_page::preroll(game)) game.gacha_animating = false;  // the answer has come: it may be shown
  if (!may_draw(game)) co_return;
  bool ready = co_await web_extra::wait(game, web_extra::GACHA);
  if (!ready || !may_draw(game)) co_return;
  const Value cards = game.profile->draw_cards(game.content, rules(), count, game.rng);
  if (cards.empty()) {
    if (reveal_page::waiting(game, "player_profile.draw_cards")) reveal_page::open_pending(game, count);
    else open(game);
    co_return;
  }
  active_hero::refresh(game);
  reveal_page::open(game, {.rewards = cards, .back = [&game] { open(game); }, .again = [&game](int more) { return draw(game, more); }});
}

places::List places_here() {
  static const places::Place LIST[] = {{"gacha", [](Game& game, const Value&) { open(game); }, [](const Game& game) { return combine_waits::waits(game.profile->state); }}};
  return LIST;
}

}  // namespace draw_page
