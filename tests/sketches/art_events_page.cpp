// A login-reward calendar.
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

constexpr Rect COLUMN{20, 76, 238, 558}, CONTENT{270, 76, 830, 558};

// ---- the calendar ----

struct Coupon : Drawing {  // a ticket with notched sides, for the tabs of the EVENT group
  explicit Coupon(Vec2 size, bool open) : Drawing([size, open](Canvas& canvas) {
    std::vector<Vec2> shape;
    auto arc = [&](Vec2 middle, double from, double to, float radius) { for (int i = 0; i <= 10; i++) shape.push_back(middle + Vec2::at_angle((from + (to - from) * i / 10) * 0.0174533, radius)); };
    float r = 14, n = 8, w = size.x, h = size.y;
    arc({r, r}, 180, 270, r), arc({w - r, r}, 270, 360, r), arc({w, h / 2}, 270, 90, n), arc({w - r, h - r}, 0, 90, r), arc({r, h - r}, 90, 180, r), arc({0, h / 2}, 90, -90, n);
    if (open) for (float reach : {7.f, 4.5f, 2.f}) canvas.lines(shape, reach * 2, rgb(0xf2b94a, 0.16), true);
    std::vector<Color> inks;
    for (Vec2 p : shape) inks.push_back(dyed(open ? rgb(0xfff0c4).mix(rgb(0xffd170), p.y / h) : WHITE.mix(rgb(0xf6f1e6), p.y / h)));
    canvas.polygon(shape, inks);
    canvas.lines(shape, 2, warm_glass::BORDER, true);
    Color dash = rgb(0xd9a54a, open ? 1 : 0.5);
    canvas.dashes({24, 7}, {w - 24, 7}, 1.6f, 5, dash), canvas.dashes({24, h - 7}, {w - 24, h - 7}, 1.6f, 5, dash);
  }) {}
};

void coupon_tab(Game& game, Panel& body, Text caption, const std::string& icon, float y, bool open, bool waits) {
  Button& tab = game.button(body, Text(), {32, y, 214, 64}, {});
  warm_glass::color_button(tab, BoxStyle::flat(CLEAR));
  tab.add<Coupon>(tab.size, open);
  icon_visual::shadow(game.picture(tab, icon, {22, 14, 36, 36}));
  bold(game, tab, std::move(caption), {70, 0, 136, 64}, 19);
  if (waits) notification_dot(tab, {198, 2}, [] { return true; });
}

struct Gift { std::string picture; int64_t amount; int more = 0; };

std::string short_amount(int64_t n) { return "×" + (n >= 10'000 ? std::to_string(n / 1000) + "K" : format::grouped(n)); }

void day(Game& game, Panel& body, int n, Vec2 at, const Gift& gift, int claimed) {
  bool done = n <= claimed, today = n == claimed + 1, big = n % 7 == 0;
  Rect place{at, {72, 88}};
  Panel& cell = today ? glowing(body, place.grown(3), 15, 16)
                      : done ? slip(body, place, rgb(0xeef4ec, 0.85), 12, rgb(0xcfe3cd), 1) : slip(body, place, big ? rgb(0xefe6ff) : WHITE.alpha(0.95), 12, big ? rgb(0xb493ea) : rgb(0xeadfc9), big ? 2 : 1);
  if (!done) {
    BoxStyle style = cell.style;
    if (!today) style.shadow = rgb(0x6b4c17, 0.14), style.shadow_size = 5, style.shadow_offset = {0, 2};
    style.sheen = warm_glass::DARK ? 0.06f : 0.7f;
    cell.style = style;
  }
  float in = today ? 3 : 0;
  bold(game, cell, fill("Day %d", n), {big && !done ? -9 : in, 5 + in, 72, 16}, 13, today ? rgb(0x7a5a10) : done ? Game::INK_MUTED.alpha(0.6) : big ? rgb(0x5f3ba6) : Game::INK_MUTED, Across::CENTRE);
  float side = big ? 46 : 42;
  PictureArea& picture = game.picture(cell, gift.picture, {in + (72 - side) / 2, in + 44 - side / 2, side, side});
  icon_visual::shadow(picture);
  if (done) picture.tint = WHITE.alpha(0.4);
  bold(game, cell, exact(short_amount(gift.amount)), {in, 66 + in, 72, 18}, 14, done ? Game::INK.alpha(0.45) : Game::INK, Across::CENTRE);
  if (gift.more && !done) pill(game, cell, {46 + in, 50 + in, 23, 16}, fill(exact("+%d"), gift.more), rgb(0x6a58a8), WHITE, 11);
  if (done) tick(cell, {36, 44}, 12);
  if (big && !done) pill(game, cell, {44 + in, -10, 34, 19}, "Big", rgb(0xde5b5b), WHITE, 12);
}

void calendar(Game& game) {
  Panel& body = game.open_modal("EVENT", 654, 1120);
  game.panel(body, COLUMN, Game::GLASS_CLEAR);
  game.panel(body, CONTENT, Game::GLASS_CLEAR);
  coupon_tab(game, body, "Pass", "assets/ui/shop/premium_pass.png", 88, false, true);
  coupon_tab(game, body, "Event", BASE + "event.png", 162, true, false);
  coupon_tab(game, body, "Redeem Code", TICKET, 236, false, false);
  host(game, body, {34, 310, 210, 320}, "rose");
  game.heading(body, "EVENT", {290, 88, 240, 40}, 27);

  const std::tuple<const char*, const char*, bool> pages[] = {{"Harvest Calendar", "12 d 5 h left", false}, {"Double Crystals", "2 d 11 h left", true}, {"Soup Week", "6 d 3 h left", false}, {"Night Market", "20 d 0 h left", false}};
  for (int i = 0; const auto& [title, left, fresh] : pages) {
    Button& row = game.button(body, Text(), {290, 144 + 62 * i, 200, 54}, {});
    if (!i) warm_glass::select_button(row, 16);
    bold(game, row, exact(title), {14, 6, 172, 24}, 16);
    game.label(row, exact(left), {14, 29, 172, 18}, 13, Game::INK_MUTED).aligned(Across::LEFT);
    if (fresh) notification_dot(row, [] { return true; });
    i++;
  }

  // The head: the event's picture, with room for its name at the left.
  painted_window(body, {506, 144, 564, 104}, "assets/ui/play_cards/farming_01.jpg", {0.74, 0.925}, {.zoom = 1.2f, .colour = 1.1f, .light = 1.05f, .foot = 0.15f, .dusk = 0.9f});
  on_art::words(game, body, "Harvest Calendar", {524, 164, 300, 36}, 28);
  on_art::words(game, body, exact("Claimed 10 / 21  ·  12 d 5 h left"), {525, 204, 320, 24}, 16);

  const std::vector<Gift> week = {{COIN, 2'000}, {TICKET, 3}, {"assets/items/materials/iron.png", 500}, {CRYSTAL, 40}, {PICK_AXE, 5}, {COIN, 5'000}};
  const Gift big[] = {{"assets/items/v081/card_box_rare_sr.png", 1}, {"assets/ui/shop/tickets_10.png", 10, 1}, {"assets/items/v081/card_box_ssr.png", 1, 2}};
  for (int n = 1; n <= 21; n++) {
    Gift gift = n % 7 ? week[size_t(n % 7 - 1)] : big[n / 7 - 1];
    if (n % 7) gift.amount *= 1 + (n - 1) / 7;
    if (n != 11) day(game, body, n, {506 + 82.f * float((n - 1) % 7), 264 + 98.f * float((n - 1) / 7)}, gift, 10);
  }
  day(game, body, 11, {506 + 82 * 3, 264 + 98}, {CRYSTAL, 80}, 10);

  game.rich_label(body, exact("Today: [b]Crystal 80[/b]"), {510, 578, 310, 28}, 18);
  Button& claim = game.button(body, "Claim today's reward", {834, 564, 236, 50}, {}, 20);
  warm_glass::gold_button(claim);
}

}  // namespace

SNAP_SKETCH("art_calendar") { calendar(lobby(page)); }
SNAP_SKETCH("art_calendar_dark") { calendar(lobby(page, "honey_dark")); }
