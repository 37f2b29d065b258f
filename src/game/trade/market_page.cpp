#include "game/trade/market_page.h"
#include "base/clocks.h"
#include "base/module_state.h"
#include "base/text.h"
#include "game/goods/amounts.h"
#include "game/goods/gear_tile.h"
#include "game/goods/host.h"
#include "game/goods/item_names.h"
#include "game/hub/places.h"
#include "game/items/gear_filter.h"
#include "game/look/camp_corner.h"
#include "game/look/help_card.h"
#include "game/look/icon_visual.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/seen_rows.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/online/sign_in.h"
#include "game/rules/game_clock.h"
#include "game/rules/market_items.h"
#include "game/rules/market_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/trade/market_deals.h"

namespace market_page {
namespace {

constexpr Vec2 PAGE{1160, 654};
constexpr Rect SIDE{18, 80, 186, 558}, HALL{214, 126, 928, 512};
constexpr float ROW = 82, EDGE = 14, HEAD = 40, NOTE = 36;
constexpr float PRICE = 420, QUANTITY = 606, LAST = 724;  // where the columns of a list begin
constexpr const char* ENDS = "ends";                      // mark on a label that says how long an offer stands
constexpr double HOUR = 3600;

struct Category { const char* id; Text caption; };
const std::vector<Category>& categories() {
  static const std::vector<Category> ALL = {{"all", "All"}, {"gear", "Equipment"}, {"material", "Materials"}, {"produce", "Produce"}, {"boss_part", "Boss Parts"}};
  return ALL;
}

// As the server has sent them last.
struct Known { Value offers = Value::list(), trades = Value::list(); };
ModuleState<Known> known;

const Value& entries(Tab tab) { return tab == Tab::HISTORY ? known->trades : known->offers; }

// ---- a row ----

void add_amount(Game& game, Panel& row, const Value& offer, int64_t cash, double ends) {
  game.currency_amount(row, item_names::icon("diamonds"), cash, {PRICE, ends > 0 ? 10.0f : 22.0f, QUANTITY - PRICE - 8, 32}, 20);
  if (ends <= 0) return;
  Label& left = named("MarketTimeLeft_" + offer["id"].text(), game.label(row, Text(), {PRICE + 4, 44, QUANTITY - PRICE - 12, 22}, 14));
  left.marks.set(ENDS, ends);
  show_time_left(left, ends);
}

void cancel(Game& game, const std::string& id, const View& view) {
  if (market_rules::cancel(*game.profile, id)) open(game, view);
  else open_too_late(game, view.category);
}

void add_offer(Game& game, Panel& row, const Value& offer, const View& view) {
  const std::string id = offer["id"].text();
  const bool mine = offer["mine"].flag();
  const Rect at{LAST, 14, row.size.x - LAST - 12, 48};
  Button& button = mine ? named("MarketCancel_" + id, as(Means::CANCEL, game.button(row, "Cancel", at, [&game, id, view] { cancel(game, id, view); }, 18)))
                        : named("MarketBuy_" + id, game.button(row, "Buy", at, [&game, offer, view] { market_deals::purchase(game, offer, view.category); }, 18));
  const std::string reason = closed(game);
  button.disabled = !reason.empty();
  if (!reason.empty()) button.tip = exact(reason);
}

void add_trade(Game& game, Panel& row, const Value& trade) {
  const float wide = row.size.x - LAST - 12;
  game.heading(row, english(trade["status"].text()), {LAST, 12, wide, 28}, 18).aligned(Across::CENTRE);
  game.label(row, exact(text::left(trade["created"].text(), 10)), {LAST, 42, wide, 22}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
}

void add_row(Game& game, Control& place, const Value& entry, const View& view) {
  const Rect at{0, 3, place.size.x - 6, ROW - 6};
  const bool buys = view.tab == Tab::BUY;
  Panel& row = buys && entry["mine"].flag() ? slip(place, at, rgb(0xfff2cc), 15, HONEY.alpha(0.7), 1) : well(place, at, 15, 0.05);
  const Value& item = entry["item"];
  const double ends = buys ? double(clocks::unix_time(entry["expires"].text())) : 0;
  const GearCard about{.traded = true, .price = buys ? entry["total"].whole() : -1, .ends = ends};
  add_item(game, row, {9, 9, PRICE - 24, 58}, item, &about);
  add_amount(game, row, entry, entry[buys && entry["unit_priced"].flag() ? "price" : "total"].whole(), ends);
  game.heading(row, exact("×" + format::grouped(item["quantity"].whole(1))), {QUANTITY, 0, LAST - QUANTITY - 10, at.height}, 19).aligned(Across::LEFT);
  if (buys) add_offer(game, row, entry, view);
  else add_trade(game, row, entry);
}

// ---- the lists ----

void add_list(Game& game, Panel& hall, const View& view, float bottom) {
  std::vector<Value> rows;
  for (const Value& entry : entries(view.tab).items()) if (shows(view.category, entry["item"])) rows.push_back(entry);
  if (rows.empty()) {
    game.label(hall, "No listings", {0, HEAD + 30, HALL.width, 40}, 22, Game::INK_MUTED).aligned(Across::CENTRE);
    const Text words = view.tab == Tab::HISTORY ? both("Your purchases and sales are listed here.", "สิ่งที่คุณซื้อและขายจะบันทึกไว้ที่นี่") : both("The van brings what players sell.", "รถจะนำของที่ผู้เล่นขายมาที่นี่");
    camp_corner(game, hall, {10, HEAD + 90, HALL.width - 20, bottom - HEAD - 110}, "market", words);
    return;
  }
  struct Head { Text caption; float left; };
  for (const Head& head : {Head{"Item", 84}, Head{view.tab == Tab::BUY ? Text("Price") : Text("Total"), PRICE + 4}, Head{"Quantity", QUANTITY}})
    game.label(hall, head.caption, {EDGE + head.left, 10, 160, 26}, 16, Game::INK_MUTED).aligned(Across::LEFT);
  SeenRows& list = named("MarketList", hall.add<SeenRows>());
  list.place({EDGE, HEAD, HALL.width - EDGE - 8, bottom - HEAD});
  list.show(int(rows.size()), [](int) { return ROW; }, [&game, rows, view](Control& place, int which) { add_row(game, place, rows[size_t(which)], view); });
  every(list, 30, [&list] {
    list.each([](Node& node) { if (node.marks.has(ENDS)) show_time_left(static_cast<Label&>(node), node.marks[ENDS].real()); });
  });
}

void add_filter(Game& game, Panel& page, const View& view) {
  if (view.category != "all" && view.category != "gear") return;
  const Value from = view.tab == Tab::SELL ? market_rules::available(game.profile->state, "gear") : entries(view.tab);
  std::vector<Value> pieces;
  for (const Value& entry : from.items()) if (market_items::kind(entry["item"]) == "gear") pieces.push_back(entry["item"]);
  const Rect over{HALL.x + 8, HALL.y + 8, HALL.width - 16, HALL.height - 16};
  gear_filter::add(game, page, {SIDE.x + 8, 430, SIDE.width - 16, 46}, over, pieces, [&game, view] {
    game.turn_page();
    open(game, view, false);
  });
}

// ---- around them ----

std::string fees() {
  std::vector<std::string> all;
  for (const auto& [hours, fee] : market_rules::DURATIONS) all.push_back(fill(both("%d h %s Gold", "%d ชม. %s ทอง"), hours, format::grouped(fee)).shown());
  return text::join(all, " / ");
}

void explain(Game& game, Panel& page) {
  help_card(game, page, "MarketHelpCard", both("HOW THE MARKET WORKS", "ตลาดทำงานอย่างไร"),
            {both("Each sale pays 10% tax; the seller gets the rest.", "ทุกการขายเสียภาษี 10% ผู้ขายได้ส่วนที่เหลือ"),
             fill(both("Listing time: %s (fee not refunded).", "เวลาตั้งขาย: %s (ไม่คืนค่าธรรมเนียม)"), fees()),
             both("Items not sold in time come back to you.", "ของที่ขายไม่ออกในเวลาจะส่งคืนให้คุณ"),
             fill(both("The total must be more than %d Cash.", "ราคารวมต้องมากกว่า %d แคช"), market_rules::LEAST_TOTAL - 1),
             both("Boss parts: only duplicates can be sold (one always stays).", "ชิ้นส่วนบอส: ขายได้เฉพาะชิ้นที่ซ้ำ (ต้องเหลือไว้ 1 ชิ้นเสมอ)")});
}

void add_head(Game& game, Panel& page, const View& view) {
  const Value& state = game.profile->state;
  auto place = [&game](float x, float wide) { return game.pressable({x, 18, wide, 40}, 50); };
  named("MarketCash", amount_chip(game, page, {596, 18, 140, 40}, "diamonds", outpost_shop::cash_total(state))).tip = exact(outpost_shop::cash_tooltip(state));
  named("MarketMail", places::button(game, page, "Mail", place(744, 108), "mail", 17));
  Button& refresh = named("MarketRefresh", game.button(page, "Refresh", place(860, 120), [&game, view] { open(game, view); }, 17));
  menu_icons::apply(refresh, "Retry");
  named("MarketHelp", game.button(page, "?", place(988, game.is_small() ? 46 : 44), [&game, page = Handle<Panel>(page)] { if (page) explain(game, *page); }));
}

// What keeps the player from trading. Where the Cash Shop sells the way out, a press leads there.
void add_note(Game& game, Panel& hall, Rect at, const std::string& note) {
  constexpr Color HONEY_PALE = rgb(0xffe9b8), INK = rgb(0x7a4f0a);
  if (note != market_rules::pass_note()) {
    named("MarketPassNote", pill(game, hall, at, exact(note), HONEY_PALE, INK, 16));
    return;
  }
  Button& way = named("MarketPassNote", game.button(hall, exact(note), at, [&game] { places::open(game, "shop", "cash"); }, 16));
  warm_glass::color_button(way, paper::slip(HONEY_PALE, at.height / 2, WHITE.alpha(0.9), 2));
  way.icon = pictures::load(signs::base("shop"));
  way.icon_width = 22;
}

void add_side(Game& game, Panel& page, const View& view) {
  game.panel(page, SIDE, Game::GLASS_CLEAR);
  std::vector<PageTab> all;
  int here = 0;
  for (const Category& category : categories()) {
    if (category.id == view.category) here = int(all.size());
    all.push_back({category.caption});
  }
  side_tabs(game, page, {SIDE.x + 8, SIDE.y + 9, SIDE.width - 16, 0}, all, here, [&game, view](int which) { open(game, {view.tab, categories()[size_t(which)].id}); });
  host(game, page, {SIDE.x + 43, 482, 100, 153}, "kenny");
}

}  // namespace

// ---- for the dialogs as well ----

std::string closed(const Game& game) {
  if (!game.profile->online) return english("Available online only").shown();
  if (game.profile->loadout_locked) return english("Locked during this run.").shown();
  if (game.sign_in && game.sign_in->guest()) return both("Link your account (Google, Facebook or a username) to use the market", "ผูกบัญชี (Google, Facebook หรือชื่อผู้ใช้) ก่อนใช้ตลาด").shown();
  return market_rules::has_pass(game.profile->state) ? "" : market_rules::pass_note();
}

bool shows(const std::string& category, const Value& item) {
  const std::string kind = market_items::kind(item);
  if (category != "all" && category != kind) return false;
  if ((category != "all" && category != "gear") || !gear_filter::active()) return true;
  return kind == "gear" && gear_filter::matches(item);
}

Text kind_of(const Value& item) {
  const std::string kind = market_items::kind(item);
  if (kind == "gear") return english(text::upper(item["tier"].text("common")));
  if (kind == "material") return both("Material", "วัสดุ");
  if (kind == "produce") return both("Produce", "ผลผลิต");
  return kind == "boss_part" ? both("Boss part", "ชิ้นส่วนบอส") : both("Item", "ไอเทม");
}

Control& add_item(Game& game, Node& parent, Rect at, const Value& item, const GearCard* about) {
  constexpr Color PLAIN = rgb(0x808985);
  constexpr float BESIDE = 14;
  const int print = game.print(13);
  const bool gear = market_items::kind(item) == "gear";
  const std::string tier = item["tier"].text("common");
  const float side = at.height, left = side + BESIDE, inset = side * 0.12f;
  Control& area = parent.add<Control>();
  area.place(at);
  Panel& plate = area.add<Panel>(gear ? rarity_ui::tile(tier, 12) : paper::slip(rgb(0xfff6e0), 12, rgb(0xd9cdb2), 2));
  plate.place({0, 0, side, side});
  const Rect picture{inset, inset, side - 2 * inset, side - 2 * inset};
  if (gear) gear_picture(game, plate, item, picture);
  else icon_visual::shadow(game.picture(plate, market_items::icon(item), picture));
  Label& title = game.heading(area, exact(market_items::title(item)), {left, side / 2 - 28, at.width - left, 28}, 19).aligned(Across::LEFT);
  thai_wrap::fit(title, 19, 14, 1);
  title.ellipsis = true;
  const Text tag = kind_of(item);
  pill(game, area, {left, side / 2 + 4, text_width(tag, ui_fonts::bold(), print) + 24, float(print) + 8}, tag, gear ? rarity_ui::color(tier) : PLAIN, WHITE, print);
  if (gear && about) {
    area.pointer = Pointer::PASS;
    gear_card::attach(game, area, item, *about);
  }
  return area;
}

void show_time_left(Label& label, double ends) {
  const Color late = warm_glass::DARK ? rgb(0xff7a6e) : rgb(0xb53138);
  label.text = exact(market_rules::time_left(ends));
  label.ink = ends - game_clock::now() < HOUR ? late : Game::INK_MUTED;
}

// ---- the page ----

void open_too_late(Game& game, const std::string& category) {
  if (game.profile->error != market_rules::NOT_ENOUGH_LISTED) return;
  open(game, {.category = category, .news = both("That offer has gone or changed. This is what is left.", "รายการนั้นหมดหรือเปลี่ยนไปแล้ว เหลือเท่านี้")});
}

// The way back asks as well. It is a press of its own: run again, that of the back button would go back twice. The page comes with
// the answer, and until then it has not gone.
Task come_back(Game& game, View view) {
  game.perform([&game, view] { open(game, view); });
  while (game.profile->online && game.profile->online->busy()) co_await next_frame();
}

void open(Game& game, const View& wanted, bool ask_server) {
  View view = wanted;
  const std::string news = std::exchange(view.news, Text()).shown();
  PlayerProfile& profile = *game.profile;
  if (!profile.online) known.reset();                  // whose trades these were is no longer here
  if (ask_server && profile.online && view.tab != Tab::SELL) {
    const bool past = view.tab == Tab::HISTORY;
    const Value answer = past ? market_rules::history(profile) : market_rules::list(profile);
    if (profile.online->busy()) return;                // it is on its way, and this runs again
    (past ? known->trades : known->offers) = answer;
  }
  game.menu_route("market", [&game, view] { return come_back(game, view); });
  Panel& page = named("Market", game.open_modal("MARKET", PAGE.y, PAGE.x));
  add_head(game, page, view);
  add_side(game, page, view);
  tabs(game, page, {HALL.x + 16, 80, 460, 46}, {{"Buy", signs::base("shop")}, {"Sell"}, {"History", signs::base("daily")}}, int(view.tab),
      [&game, view](int which) { open(game, {Tab(which), view.category}); });

  Panel& hall = sheet(page, HALL, 20);
  const std::string note = news.empty() ? closed(game) : news;
  const float bottom = HALL.height - (note.empty() ? EDGE : EDGE + NOTE);
  if (!note.empty()) add_note(game, hall, {EDGE, HALL.height - NOTE - 6, HALL.width - 2 * EDGE, 30}, note);
  if (view.tab == Tab::SELL) market_deals::add_sale(game, hall, {EDGE, EDGE, HALL.width - 2 * EDGE, bottom - EDGE}, view);
  else add_list(game, hall, view, bottom);
  add_filter(game, page, view);
}

places::List places_here() {
  static const places::Place LIST[] = {{"market", [](Game& game, const Value& with) {
    if (with.has("sell")) open(game, {Tab::SELL, "gear", with["sell"].text()});
    else if (with.has("produce")) open(game, {Tab::SELL, "produce", with["produce"].text()});
    else open(game);
  }}};
  return LIST;
}

}  // namespace market_page
