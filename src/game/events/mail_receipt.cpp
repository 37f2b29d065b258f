#include "game/events/mail_receipt.h"
#include <algorithm>
#include "game/goods/gear_tile.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/look/icon_visual.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/rules/farm_rules.h"
#include "game/rules/gear.h"
#include "game/rules/market_items.h"
#include "game/rules/player_profile.h"

namespace mail_receipt {
namespace {

constexpr const char* ENVELOPE = "assets/ui/imagegen_v0769/base/mail.png";
constexpr Color GAIN = warm_glass::GOOD_INK, FEE = warm_glass::BAD_INK;
constexpr float CARD = 256;

Text amount(int64_t value) { return exact(format::grouped(std::max<int64_t>(value, 0))); }

void add_picture(Game& game, Panel& ground, const Value& item) {
  constexpr Rect AT{8, 8, 56, 56};
  const std::string kind = market_items::kind(item);
  if (kind == "gear" && item.has("slot")) {
    gear_picture(game, ground, item, AT);
    return;
  }
  const bool known = (kind == "material" && market_items::materials().has(item["id"].text())) || (kind == "produce" && farm_rules::config()["crops"].has(item["crop"].text()));
  icon_visual::shadow(game.picture(ground, known ? market_items::icon(item) : ENVELOPE, AT));
}

Text what_happened(const std::string& kind, int64_t quantity) {
  Text words = exact("×%d");
  if (kind == "sold") words = both("Sold ×%d", "ขายแล้ว ×%d");
  if (kind == "bought") words = both("×%d · in the attached items, claim below", "×%d · อยู่ในของที่แนบมา กดรับด้านล่าง");
  if (kind == "expired") words = both("×%d · time ran out, nobody bought it. It came back to you.", "×%d · หมดเวลา ไม่มีคนซื้อ ของกลับมาให้แล้ว");
  if (kind == "returned") words = both("×%d · listing cancelled. It came back to you.", "×%d · ยกเลิกการขาย ของกลับมาให้แล้ว");
  return fill(words, quantity);
}

Text what_to_do(const std::string& kind) {
  if (kind == "sold") return both("Added for you automatically. Nothing to claim.", "เข้าให้อัตโนมัติแล้ว ไม่ต้องกดรับ");
  if (kind == "bought") return both("Claim the item below.", "กดรับของด้านล่าง");
  if (kind == "expired" || kind == "returned") return both("Claim the item back below.", "กดรับของคืนด้านล่าง");
  return {};
}

// What the seller has by now; this sale is in it.
void add_balance(Game& game, Panel& paper) {
  Panel& chip = named("MailMarketCashNow", slip(paper, {16, 94, 330, 36}, rgb(0xdff3e0), 12, WHITE, 1));
  icon_visual::shadow(game.picture(chip, item_names::icon("diamonds"), {8, 4, 28, 28}));
  game.label(chip, both("Market Cash now", "แคชตลาดตอนนี้"), {44, 0, 160, 36}, 14).aligned(Across::LEFT);
  named("MailMarketCashAmount", game.heading(chip, amount(game.profile->state["cash_market"].whole()), {200, 0, 118, 36}, 18, lit(GAIN)).aligned(Across::RIGHT));
}

// ---- the sums ----

struct Line { Text caption, value; float y; int size = 15; Color ink = Game::INK; };

void add_line(Game& game, Panel& card, const std::string& picture, const Line& line) {
  constexpr float HIGH = 30;
  game.label(card, line.caption, {14, line.y, 120, HIGH}, std::min(line.size, 17), line.size > 17 ? Game::INK : Game::INK_MUTED).aligned(Across::LEFT);
  Label& value = game.heading(card, line.value, {100, line.y, CARD - 144, HIGH}, line.size, line.ink).aligned(Across::RIGHT);
  thai_wrap::fit(value, line.size, 10, 1);
  icon_visual::shadow(game.picture(card, picture, {CARD - 38, line.y + 3, 24, 24}));
}

void add_sums(Game& game, Panel& paper, const Value& receipt, bool sold) {
  Panel& card = slip(paper, {356, 12, CARD, 152}, rgb(0xfff4d8), 14, WHITE, 1);
  const std::string picture = item_names::icon(receipt["currency"].text() == "coins" ? "coins" : "diamonds");
  if (sold) {
    add_line(game, card, picture, {both("Sale price", "ราคาขาย"), amount(receipt["total"].whole()), 10});
    add_line(game, card, picture, {both("Market fee", "ภาษีตลาด"), fill(exact("−%s"), amount(receipt["fee"].whole())), 40, 15, inked(FEE)});
    card.add<Drawing>([](Canvas& canvas) { canvas.line({14, 76}, {CARD - 14, 76}, 1, rgb(0xd9c08a, 0.7)); });
    add_line(game, card, picture, {both("You got", "ได้รับ"), amount(receipt["net"].whole()), 84, 22, lit(GAIN)});
    game.label(card, both("Market Cash", "แคชตลาด"), {14, 118, CARD - 28, 22}, 13, Game::INK_MUTED).aligned(Across::RIGHT);
    return;
  }
  if (receipt["qty"].whole(1) > 1) add_line(game, card, picture, {both("Price each", "ราคาต่อชิ้น"), amount(receipt["price"].whole()), 24});
  add_line(game, card, picture, {both("You paid", "จ่าย"), amount(receipt["net"].whole(receipt["total"].whole())), 70, 22});
}

// The server writes the Thai name; in English the item says its own.
std::string name_of(const Value& receipt, const Value& item) {
  const bool known = item.is_dict() && (market_items::kind(item) != "gear" || gear::is_slot(item["slot"].text()));
  const std::string own = known && !locale::thai() ? market_items::title(item) : "";
  if (!own.empty()) return own;
  return receipt["name_th"].text() + (receipt["item_kind"].text() == "gear" ? " +" + std::to_string(receipt["plus"].whole()) : "");
}

}  // namespace

void show(Game& game, Panel& paper, const Value& receipt) {
  const std::string kind = receipt["kind"].text("sold");
  const bool sold = kind == "sold";
  const Value item = receipt["item"]["gear"].is_dict() ? receipt["item"]["gear"] : receipt["item"];
  add_picture(game, well(paper, {16, 12, 72, 72}, 14, 0.07), item);

  Label& title = named("MailReceiptItem", game.heading(paper, exact(name_of(receipt, item)), {100, 12, 246, 28}, 19)).aligned(Across::LEFT);
  title.ellipsis = title.clipped = true;
  Label& happened = game.label(paper, what_happened(kind, std::max<int64_t>(receipt["qty"].whole(1), 1)), {100, 42, 246, 44}, 14, Game::INK_MUTED);
  thai_wrap::fit(happened, 14, 11, 3);

  if (sold) add_balance(game, paper);
  Label& note = game.label(paper, what_to_do(kind), sold ? Rect(16, 134, 330, 31) : Rect(16, 112, 330, 48), sold ? 13 : 14, sold ? inked(GAIN) : Game::INK_MUTED);
  note.align_down = Down::BOTTOM;
  thai_wrap::fit(note, note.text_size, 10, 2);
  if (sold || kind == "bought") add_sums(game, paper, receipt, sold);
}

}  // namespace mail_receipt
