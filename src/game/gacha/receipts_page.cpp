#include "game/gacha/receipts_page.h"
#include <algorithm>
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "game/fight/active_hero.h"
#include "game/gacha/combine_page.h"
#include "game/gacha/reveal_page.h"
#include "game/goods/amounts.h"
#include "game/goods/hero_card.h"
#include "game/goods/names.h"
#include "game/goods/reward_receipt.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/hud_look.h"
#include "game/look/camp_corner.h"
#include "game/look/countdown.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/rarity_ui.h"
#include "game/look/rising.h"
#include "game/look/thai_wrap.h"
#include "game/rules/card_rewards.h"
#include "game/rules/game_clock.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"

namespace receipts_page {
namespace {

constexpr const char* PAGE = "CardReceipts";
constexpr int ON_A_PAGE = 6, ROLLS = 5;
constexpr Rect LIST{18, 76, 326, 500}, STAGE{356, 76, 340, 500}, CHOICES{708, 76, 374, 500};
constexpr float ROW = 80, ROW_HIGH = 74, EDGE = 12;
constexpr Color RED = rgb(0xd83232), WINE = rgb(0x9b493e);

// The hint below the card: why something was refused. The page may have gone when the server has answered.
void say(Game& game, const std::string& words) {
  if (Label* hint = game.modal ? game.modal->find<Label>("ReceiptHint") : nullptr) hint->text = english(words);
}

// For a press that is only beginning: what went wrong before has nothing to do with it.
PlayerProfile& player(Game& game) {
  game.profile->error.clear();
  return *game.profile;
}

// ---- rows: a small card, a name, and what there is to say about it ----

Button& add_row(Game& game, Panel& sheet, int place, const std::string& hero, const std::string& tier, bool chosen, const Action& press) {
  const Color tone = rarity_ui::color(tier);
  Button& row = game.button(sheet, Text(), {EDGE, 10 + ROW * float(place), sheet.size.x - 2 * EDGE, ROW_HIGH}, press);
  BoxStyle style = paper::slip(chosen ? rgb(0xfff3c8) : warm_glass::CREAM.alpha(0.85), 14, tone, chosen ? 3.0f : 1.0f);
  if (rarity_ui::is_ur(tone)) rarity_ui::watch_style(style);
  warm_glass::color_button(row, style);
  hero_card::add(game, row, hero, tier, {10, 4, 44, 66});
  Label& name = game.heading(row, names::hero(game, hero), {66, 10, row.size.x - 76, 28}, 19).aligned(Across::LEFT);
  thai_wrap::fit(name, 19, 13, 1);
  return row;
}

void add_list(Game& game, Panel& body, const Value& receipts, const std::string& chosen, int page) {
  Panel& list = sheet(body, LIST, 18);
  for (int i = 0; i < ON_A_PAGE && size_t(page * ON_A_PAGE + i) < receipts.size(); i++) {
    const Value& receipt = receipts[page * ON_A_PAGE + i];
    const std::string &id = receipt["id"].text(), &tier = receipt["tier_id"].text();
    Button& row = named("Receipt_" + id, add_row(game, list, i, card_rewards::selected_hero(receipt), tier, id == chosen, [&game, id, page] { open(game, id, page); }));
    const Color tone = rarity_ui::color(tier);
    game.heading(row, fill(exact("%s · %d/5"), text::upper(tier), receipt["rerolls"].whole()), {66, 40, 200, 24}, 16, rarity_ui::is_ur(tone) ? tone : lit(tone)).aligned(Across::LEFT);
  }
}

// ---- the chosen one ----

// What was just claimed, for the page that opens after it.
struct Taken { std::string hero, tier; };
void show(Game& game, const std::string& receipt, int page, const Taken& taken);

void claim(Game& game, const Value& receipt, int page) {
  if (!card_rewards::claim(player(game), receipt["id"].text())) return say(game, game.profile->error);
  active_hero::refresh(game);
  const Taken taken{card_rewards::selected_hero(receipt), receipt["tier_id"].text()};
  show(game, {}, page, taken);
  Button* next = game.modal ? game.modal->find<Button>("ClaimReceipt") : nullptr;
  if (!next) return;
  rise(*game.modal->find<Panel>(PAGE), STAGE.middle(), ::fill(exact("%s · %s"), names::hero(game, taken.hero), text::upper(taken.tier)), hero_card::path(game, taken.hero, taken.tier), 1.6);
  hud_look::settle(*next, next->bounds());               // it stands in the same place: a double click would give away its other choices
}

Text expires_in(int64_t left) {
  constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;
  return fill("Expires in %dd %02d:%02d:%02d", left / DAY, left % DAY / HOUR, left / 60 % 60, left % 60);
}

void add_light(Panel& stage, Rect card, std::string_view tier) {
  const Color tone = rarity_ui::color(tier);
  Control& room = stage.add<Control>();
  room.place({2, 2, stage.size.x - 4, stage.size.y - 4});
  room.clips = true;
  room.clip_radius = 16;
  const Vec2 heart = card.middle() - Vec2(2, 2);
  room.add<Drawing>([tone, heart, size = room.size](Canvas& canvas) {
    const Color high = warm_glass::DARK ? tone.darker(0.45) : tone.lighter(0.78), low = high.alpha(0);
    canvas.gradient({0, 0, size.x, size.y * 0.7f}, high, high, low, low);
    canvas.glow(heart, 200, WHITE.alpha(warm_glass::DARK ? 0.3 : 0.95), WHITE.alpha(0));
  });
  sunlight(room, {Vec2(), room.size}, heart, tone.lighter(0.35).alpha(0.5), {.count = 20, .reach = 280, .width = 0.55f, .prism = tier == "ur" ? 0.8f : 0}, Blend::NORMAL);
}

void add_card(Game& game, Panel& stage, const std::string& hero, const std::string& tier) {
  constexpr Vec2 SIZE{190, 285};
  const Rect at{(stage.size.x - SIZE.x) / 2, 18, SIZE.x, SIZE.y};
  add_light(stage, at, tier);
  named("SelectedRewardCard", hero_card::add(game, stage, hero, tier, at)).shadow = rgb(0x2a1d3c, 0.3);
}

// Where nothing waits any more, the card that was claimed last has all the room.
void add_taken(Game& game, Panel& body, const Taken& taken) {
  Panel& stage = sheet(body, {LIST.x, LIST.y, CHOICES.right() - LIST.x, LIST.height}, 18);
  const float wide = stage.size.x - 32;
  add_card(game, stage, taken.hero, taken.tier);
  game.heading(stage, names::hero(game, taken.hero), {16, 330, wide, 34}, 24).aligned(Across::CENTRE);
  const Text owned = fill(both("You have %d of this card now", "ตอนนี้คุณมีการ์ดนี้ %d ใบ"), game.profile->card_count(taken.hero, taken.tier));
  named("ClaimedCard", game.label(stage, owned, {16, 366, wide, 28}, 16, Game::INK_MUTED)).aligned(Across::CENTRE);
}

void add_chosen(Game& game, Panel& body, const Value& receipt, int page) {
  Panel& stage = sheet(body, STAGE, 18);
  add_card(game, stage, card_rewards::selected_hero(receipt), receipt["tier_id"].text());
  Label& hint = named("ReceiptHint", game.label(stage, Text(), {16, 322, STAGE.width - 32, 44}, 15, lit(RED))).aligned(Across::CENTRE);
  hint.wrap = true;

  Button& take = named("ClaimReceipt", game.button(stage, "Claim", {40, 374, STAGE.width - 80, 64}, [&game, receipt, page] { claim(game, receipt, page); }, 24));
  as(Means::CLAIM, take);
  take.tip = "Claim the selected card only. Other choices in this reward will be discarded.";
  take.disabled = game.profile->loadout_locked;
  leads_by_key(take);
  Label& left = named("ReceiptCountdown", game.label(stage, Text(), {16, 450, STAGE.width - 32, 30}, 16, lit(WINE))).aligned(Across::CENTRE);
  const double until = receipt.has("expires_at") ? receipt["expires_at"].real() : game_clock::now() + double(card_rewards::LIFE_SECONDS);
  countdown(left, until, expires_in, [&game, page, here = Handle<Control>(game.modal)] {
    at_frame_end(game, [&game, page, here] { if (here && game.modal == here.get()) open(game, {}, page); });
  });
}

// ---- what was rolled, and what still can be ----

void reroll(Game& game, const std::string& id, int page) {
  const bool rolled = card_rewards::reroll(player(game), id, game.rng);
  if (game.profile->online && game.profile->online->busy()) return;
  open(game, id, page);
  if (!rolled) say(game, game.profile->error);
}

// The button lies among the cards to choose from: no stray click pays for another.
void offer_reroll(Game& game, const std::string& id, int page, int64_t price) {
  const Question question{both("Another hero", "ฮีโร่ตัวใหม่"),
                          fill(both("Roll one for %d Cash? The rarity stays, and you can still choose this card.", "สุ่มใหม่ด้วย %d แคชไหม? ระดับคงเดิม และยังเลือกการ์ดใบนี้ได้"), price), "Buy"};
  ask(game, question, [&game, id, page] { reroll(game, id, page); });
}

void choose(Game& game, const std::string& id, int index, int page) {
  if (card_rewards::select(player(game), id, index)) open(game, id, page);
  else say(game, game.profile->error);
}

Text roll_name(int slot) { return slot ? fill("Reroll %d", slot) : Text("Original"); }

void add_choice(Game& game, Panel& sheet, const Value& receipt, int slot, int index, int page) {
  const std::string &id = receipt["id"].text(), &tier = receipt["tier_id"].text(), &hero = receipt["choices"][index].text();
  const bool chosen = index == receipt["selected_index"].whole();
  Button& row = named("RewardChoice_" + std::to_string(slot), add_row(game, sheet, slot, hero, tier, chosen, [&game, id, index, page] { choose(game, id, index, page); }));
  row.disabled = game.profile->loadout_locked;
  const Text words = chosen ? fill(exact("%s · %s"), roll_name(slot), both("Selected", "เลือกอยู่")) : roll_name(slot);
  game.label(row, words, {66, 40, row.size.x - 76, 24}, 15, Game::INK_MUTED).aligned(Across::LEFT);
  if (game.profile->card_count(hero, tier) > 0) named("OwnedCardNotice", game.label(row, "Owned", {row.size.x - 90, 10, 78, 28}, 15, lit(RED))).aligned(Across::RIGHT);
}

void add_choices(Game& game, Panel& body, const Value& receipt, int page) {
  Panel& choices = sheet(body, CHOICES, 18);
  const std::string &id = receipt["id"].text(), &tier = receipt["tier_id"].text();
  const int64_t cash = outpost_shop::cash_total(game.profile->state), price = card_rewards::price(receipt);
  const int rerolls = int(receipt["rerolls"].whole()), start = int(receipt["history_start"].whole());
  for (int slot = 0; slot <= ROLLS; slot++) {
    const Rect at{EDGE, 10 + ROW * float(slot), CHOICES.width - 2 * EDGE, ROW_HIGH};
    const int index = slot - start;
    if (index >= 0 && size_t(index) < receipt["choices"].size()) {
      add_choice(game, choices, receipt, slot, index, page);
    } else if (slot == rerolls + 1) {
      Button& roll = named("RerollReceipt", price_button(game, choices, at, "diamonds", price, cash, [&game, id, page, price] { offer_reroll(game, id, page, price); }, 23));
      roll.tip = "Keeps the same rarity. Excludes the last rolled character, regardless of your selection.";
      roll.disabled = game.profile->loadout_locked || cash < price || receipt["pool"].size() < 2;
      game.label(roll, roll_name(slot), {16, 0, 120, at.height}, 16, Game::INK_MUTED).aligned(Across::LEFT);
    } else {
      const bool lost = slot < start;
      Button& later = game.button(choices, lost ? Text("Unavailable") : roll_name(slot), at, {}, 17);
      later.tip = lost ? Text("This result was not stored in the older save.") : fill("%d Cash", card_rewards::roll_price(tier, slot - 1));
      later.disabled = true;
    }
  }
}

// ---- all of them ----

std::vector<RewardEntry> cards_in(const Game& game, const Value& receipts) {
  std::vector<RewardEntry> cards;
  for (const Value& receipt : receipts.items()) {
    const std::string hero = card_rewards::selected_hero(receipt), &tier = receipt["tier_id"].text();
    const std::string path = hero_card::path(game, hero, tier);
    const auto same = std::find_if(cards.begin(), cards.end(), [&path](const RewardEntry& card) { return card.path == path; });
    if (same != cards.end()) same->amount++;
    else cards.push_back({.name = names::hero(game, hero).shown(), .path = path, .amount = 1, .card_tier = tier});
  }
  return cards;
}

void claim_all(Game& game) {
  PlayerProfile& profile = player(game);
  const std::vector<RewardEntry> cards = cards_in(game, card_rewards::pending(profile.state));
  if (card_rewards::claim_all(profile)) {
    active_hero::refresh(game);
    return reward_receipt::open(game, cards, [&game] { open(game); });
  }
  if (reveal_page::waiting(game, "card_rewards.claim_all")) return;
  notice(game, "REWARDS", profile.error.empty() ? both("Could not claim the rewards. Please try again.", "รับรางวัลไม่สำเร็จ กรุณาลองอีกครั้ง") : english(profile.error));
}

void ask_for_all(Game& game, size_t count) {
  const Question question{fill(both("Claim all %d rewards?", "รับรางวัลทั้งหมด %d ชิ้น?"), count),
                          both("Each reward gives the card selected in it. No rerolls, no Cash spent.", "จะได้การ์ดที่เลือกไว้ในแต่ละรางวัล ไม่รีโรล ไม่เสียแคช"),
                          both("Yes", "ใช่"), both("No", "ไม่")};
  ask(game, question, [&game] { claim_all(game); });
}

void add_foot(Game& game, Panel& body, size_t count, int page, int pages) {
  constexpr float TOP = 590, HIGH = 52;
  Button& back = game.button(body, "‹", {18, TOP, 56, HIGH}, [&game, page] { open(game, {}, page - 1); });
  back.disabled = page == 0;
  game.heading(body, fill(exact("%d / %d"), page + 1, pages), {80, TOP, 90, HIGH}, 18).aligned(Across::CENTRE);
  Button& next = game.button(body, "›", {176, TOP, 56, HIGH}, [&game, page] { open(game, {}, page + 1); });
  next.disabled = page + 1 >= pages;
  Button& all = named("ClaimAllReceipts", game.button(body, fill(both("Claim All (%d)", "รับทั้งหมด (%d)"), count), {356, TOP, 340, HIGH}, [&game, count] { ask_for_all(game, count); }, 20));
  all.disabled = !count || game.profile->loadout_locked;
  game.button(body, "Combine", {858, TOP, 224, HIGH}, [&game] { combine_page::open(game); }, 20);
}

void show(Game& game, const std::string& receipt, int page, const Taken& taken) {
  if (game.gacha_animating) return;
  const Value receipts = card_rewards::pending(game.profile->state);
  const int pages = std::max(1, (int(receipts.size()) + ON_A_PAGE - 1) / ON_A_PAGE);
  page = std::clamp(page, 0, pages - 1);
  std::string chosen = receipt;
  if (card_rewards::find(game.profile->state, chosen).empty()) chosen = receipts[page * ON_A_PAGE]["id"].text();
  game.menu_route("rewards", [&game, chosen, page] { open(game, chosen, page); });
  Panel& body = named(PAGE, game.open_modal("REWARDS", 660, 1100));
  amount_chip(game, body, {800, 18, 170, 42}, "diamonds", outpost_shop::cash_total(game.profile->state));
  if (receipts.empty() && taken.hero.empty()) {
    Panel& ground = sheet(body, {LIST.x, LIST.y, CHOICES.right() - LIST.x, LIST.height}, 18);
    camp_corner(game, ground, {20, 90, ground.size.x - 40, 330}, "party", "No pending rewards");
  } else if (receipts.empty()) {
    add_taken(game, body, taken);
  } else {
    const Value shown = card_rewards::find(game.profile->state, chosen);
    add_list(game, body, receipts, chosen, page);
    add_chosen(game, body, shown, page);
    add_choices(game, body, shown, page);
  }
  add_foot(game, body, receipts.size(), page, pages);
}

}  // namespace

void open(Game& game, const std::string& receipt, int page) { show(game, receipt, page, {}); }

places::List places_here() {
  static const places::Place LIST[] = {{"rewards",
                                        [](Game& game, const Value& with) {
                                          const Value receipts = card_rewards::pending(game.profile->state);
                                          int place = 0;
                                          for (size_t i = 0; i < receipts.size(); i++) if (receipts[i]["id"].text() == with["receipt"].text()) place = int(i);
                                          open(game, with["receipt"].text(), place / ON_A_PAGE);
                                        },
                                        [](const Game& game) { return !card_rewards::highest_pending(game.profile->state).empty(); }}};
  return LIST;
}

}  // namespace receipts_page
