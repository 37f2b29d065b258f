// The event centre: daily quests, and a login-reward calendar.
#include "game/rules/progression_rules.h"
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

constexpr Rect COLUMN{20, 76, 238, 558}, CONTENT{270, 76, 830, 558};

// A cream pill with a small clock: how long until the next day.
void reset_chip(Game& game, Panel& body, Vec2 at, const char* left) {
  Panel& chip = slip(body, {at, {292, 32}}, rgb(0xfff6de), 16, rgb(0xeed49a), 1);
  chip.add<Drawing>([](Canvas& canvas) {
    canvas.disc({18, 16}, 9, rgb(0xc9923a));
    canvas.disc({18, 16}, 6.8f, WHITE);
    canvas.line({18, 16}, {18, 11.5}, 1.8f, BROWN);
    canvas.line({18, 16}, {21.2, 17.6}, 1.8f, BROWN);
  });
  game.rich_label(chip, exact("Resets in [b]" + std::string(left) + "[/b]  [color=#8b8476]· 00:00 UTC+7[/color]"), {34, 6, 256, 22}, 15);
}

// ---- daily quests ----

void chest(Game& game, Panel& card, int points, int have, bool taken) {
  float x = 196 + 5.2f * float(points);
  bool reached = have >= points, ready = reached && !taken;
  Button& button = game.button(card, Text(), {x - 31, 6, 62, 82}, {});
  warm_glass::color_button(button, BoxStyle::flat(CLEAR));
  if (ready) {
    Drawing& light = button.add<Drawing>([](Canvas& canvas) {
      canvas.glow({31, 34}, 46, rgb(0xffc63d, 0.85), rgb(0xffd868, 0));
      for (int i = 0; i < 10; i++) {  // rays, turning slowly
        Vec2 a = Vec2::at_angle(i * 0.628 + 0.1, 44), b = Vec2::at_angle(i * 0.628 + 0.32, 44), middle{31, 34};
        Vec2 ray[] = {middle, middle + a, middle + b};
        Color ink[] = {rgb(0xfff2b8, 0.9), rgb(0xfff2b8, 0), rgb(0xfff2b8, 0)};
        canvas.polygon(ray, ink);
      }
    });
    light.put_at(0);
  }
  PictureArea& picture = game.picture(button, CHEST, {ready ? 5.f : 9.f, ready ? 6.f : 12.f, ready ? 52.f : 44.f, ready ? 52.f : 44.f});
  if (!reached) picture.material = materials::grey(0.5);
  if (taken) picture.tint = WHITE.alpha(0.45), tick(button, {31, 38}, 10);
  pill(game, button, {13, 60, 36, 20}, exact(points), ready ? rgb(0xf0a92c) : taken ? LEAF : rgb(0xfffaf0), ready || taken ? WHITE : Game::INK_MUTED, 14);
}

void points(Game& game, Panel& body, int have) {
  Panel& card = sheet(body, {286, 138, 798, 96}, 18);
  bold(game, card, "Daily Points", {20, 14, 160, 24}, 17, BROWN);
  game.rich_label(card, exact("[b]" + std::to_string(have) + "[/b]"), {20, 36, 80, 46}, 36);
  game.label(card, exact("/ 100"), {66, 52, 80, 24}, 17, Game::INK_MUTED);
  well(card, {196, 36, 520, 16}, 8, 0.14);
  Panel& filled = slip(card, {196, 36, 5.2f * float(have), 16}, rgb(0xffca4f), 8, WHITE.alpha(0.9), 1);
  BoxStyle style = filled.style;
  style.sheen = 0.6f;
  filled.style = style;
  for (int tier : {20, 40, 60, 80, 100}) chest(game, card, tier, have, tier <= 20);
}

void quest(Game& game, Panel& body, float y, const progression_rules::Quest& quest, int count, bool claimed) {
  bool ready = count >= quest.target && !claimed;
  Panel& row = ready ? glowing(body, {286, y, 798, 47}, 14, 12) : claimed ? well(body, {286, y, 798, 47}, 14, 0.06) : sheet(body, {286, y, 798, 47}, 14);
  double pale = claimed ? 0.55 : 1;
  Color ink = claimed ? rgb(0x4f9f63) : ready ? rgb(0x9a7420) : Game::INK_MUTED;
  bold(game, row, english(quest.label), {16, 4, 250, 22}, 17, Game::INK.faded(pale));
  game.label(row, fill("%s / %s", format::grouped(count), format::grouped(quest.target)), {16, 26, 96, 16}, 14, inked(ink)).aligned(Across::LEFT);
  well(row, {112, 30, 150, 8}, 4, 0.16);
  if (count) slip(row, {112, 30, std::max(8.f, 150.f * float(count) / float(quest.target)), 8}, claimed ? rgb(0x8fcf9f) : ready ? GOLD : rgb(0xefcd72), 4);
  PictureArea& ticket = game.picture(row, TICKET, {296, 6, 34, 34});
  icon_visual::shadow(ticket);
  ticket.tint = WHITE.alpha(pale);
  bold(game, row, exact("×" + std::to_string(quest.tickets)), {334, 6, 50, 34}, 18, Game::INK.faded(pale));
  pill(game, row, {386, 11, 122, 25}, fill("+%d Pass EXP", quest.pass_exp), rgb(0xdcecfb, pale), rgb(0x2c6db0, pale), 14);
  pill(game, row, {516, 11, 96, 25}, fill("+%d Points", 20), rgb(0xffe9b0, pale), rgb(0x8a5f10, pale), 14);
  Button& claim = game.button(row, claimed ? Text("Claimed") : Text("Claim"), {654, 6, 132, 35}, {}, 17);
  claim.disabled = !ready;
  if (claimed) claim.icon = Picture(), tick(claim, {22, 17}, 9);
}

Panel& centre(Game& game, Text title, const std::vector<PageTab>& tabs, int open) {
  Panel& body = game.open_modal(std::move(title), 654, 1120);
  game.panel(body, COLUMN, Game::GLASS_CLEAR);
  game.panel(body, CONTENT, Game::GLASS_CLEAR);
  side_tabs(game, body, COLUMN.grown(-12), tabs, open, {});
  return body;
}

void quests(Game& game) {
  Panel& body = centre(game, "DAILY", {{"Daily Quest", {}, WAITS}, {"Weekly Quest"}, {"Progress", CHEST}}, 0);
  host(game, body, {34, 300, 210, 330}, "joy");
  game.heading(body, "DAILY QUEST", {290, 88, 240, 40}, 27);
  reset_chip(game, body, {486, 92}, "05:03:10");
  Button& all = game.button(body, "Claim All", {914, 86, 170, 44}, {}, 20);
  Panel& count = slip(all, {153, -9, 25, 25}, ROSE, 12.5f, WHITE, 2);
  bold(game, count, exact("2"), {0, 0, 25, 25}, 14, WHITE, Across::CENTRE);
  points(game, body, 40);
  const std::pair<int, bool> done[] = {{1, true}, {3, false}, {1, true}, {1, false}, {640, false}, {1, false}, {0, false}};
  float y = 244;
  for (size_t i = 0; const auto& one : progression_rules::QUESTS) quest(game, body, y, one, done[i].first, done[i].second), y += 54, i++;
}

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

SNAP_SKETCH("art_quests") { quests(lobby(page)); }
SNAP_SKETCH("art_quests_dark") { quests(lobby(page, "honey_dark")); }
SNAP_SKETCH("art_calendar") { calendar(lobby(page)); }
SNAP_SKETCH("art_calendar_dark") { calendar(lobby(page, "honey_dark")); }
