#include "game/rules/card_rewards.h"
#include <algorithm>
#include <unordered_set>
#include "base/maths.h"
#include "base/module_state.h"
#include "base/package.h"
#include "base/remembered.h"
#include "base/text.h"
#include "game/rules/game_clock.h"
#include "game/rules/operations.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"
#include "game/rules/tiers.h"

namespace card_rewards {
namespace {

using state_rules::add_missing;

constexpr int MOST_REROLLS = 5;
constexpr size_t KEPT_LAPSED = 100;  // as many as one press can open
constexpr int64_t PRICES[3][MOST_REROLLS] = {
  {300,  500,  1000, 1500, 2000},
  {500,  1000, 2000, 3000, 4000},
  {1000, 2000, 3000, 4000, 5000},
};
constexpr const char* SOURCES[] = {"gacha", "fusion", "guarantee", "box"};

int high_place(std::string_view tier) {
  const auto it = std::find(HIGH.begin(), HIGH.end(), tier);
  return it == HIGH.end() ? -1 : int(it - HIGH.begin());
}

// The heroes of the content, looked up for every card that is remembered or checked.
using Ids = std::unordered_set<std::string>;
ModuleState<Remembered<Ids>> heroes;
bool is_hero(const std::string& id) {
  const Value document = package::document("data/core/heroes.json");
  return heroes->from({document}, [&] {
    Ids ids;
    for (const auto& hero : document["heroes"].items()) ids.insert(text::trim(hero["id"].id()));
    return ids;
  }).count(id);
}
bool is_hero_card(const std::string& id) {
  const size_t cut = id.rfind('_');
  return cut != std::string::npos && tiers::known(id.substr(cut + 1)) && is_hero(id.substr(0, cut));
}

bool is_pending(const Value& receipt) { return !receipt.has("expires_at") || receipt["expires_at"].real() > game_clock::now(); }

// The place of a pending receipt in the record; -1 when there is none.
int place_of(const Value& state, const std::string& id) {
  const auto& receipts = state["card_receipts"];
  for (size_t i = 0; i < receipts.size(); i++) if (receipts[i]["id"].text() == id && is_pending(receipts[i])) return int(i);
  return -1;
}

void complete_receipts(Value& state) {
  const Value receipts = state["card_receipts"];
  const int64_t now = int64_t(game_clock::now());
  for (size_t i = 0; i < receipts.size(); i++) {
    const auto& receipt = receipts[i];
    if (!receipt.has("expires_at")) {
      state.set("card_receipts", i, "created_at", now);
      state.set("card_receipts", i, "expires_at", now + LIFE_SECONDS);
    }
    if (!receipt.has("choices")) {
      state.set("card_receipts", i, "choices", list_of(receipt["hero_id"]));
      state.set("card_receipts", i, "history_start", receipt["rerolls"].whole());
      state.set("card_receipts", i, "selected_index", 0);
    }
  }
}

// The newest lapsed receipts stay, though nobody can use them: if only the device's clock ran ahead, they are good again.
void forget_lapsed(Value& state) {
  const Value receipts = state["card_receipts"];
  const size_t lapsed = receipts.size() - pending(state).size();
  if (lapsed <= KEPT_LAPSED) return;
  size_t too_many = lapsed - KEPT_LAPSED;
  Value kept = Value::list();
  for (const auto& receipt : receipts.items()) {
    if (too_many > 0 && !is_pending(receipt)) too_many--;
    else kept.push(receipt);
  }
  state.set("card_receipts", kept);
}

// Cards were once spent when they were registered in the book. They come back, once.
void refund_registered(Value& state) {
  if (state["collection_refund_v0756"].flag()) return;
  std::unordered_set<std::string> registered;
  for (const auto& id : state["collections"].items()) registered.insert(id.text());
  const Value entries = package::document("data/collections.json");
  for (const auto& entry : entries.items())
    if (entry.has("hero_id") && registered.count(entry["id"].text())) grant(state, entry["hero_id"].text(), entry["tier"].text());
  state.set("collection_refund_v0756", true);
}

bool choices_valid(const Value& receipt) {
  const auto& choices = receipt["choices"];
  const int64_t rerolls = receipt["rerolls"].whole();
  if (!choices.is_list() || !maths::is_whole(receipt["history_start"], 0, rerolls)) return false;
  if (int64_t(choices.size()) != rerolls - receipt["history_start"].whole() + 1) return false;
  if (!maths::is_whole(receipt["selected_index"], 0, int64_t(choices.size()) - 1)) return false;
  if (!(choices[choices.size() - 1] == receipt["hero_id"])) return false;
  for (size_t i = 0; i < choices.size(); i++) {
    bool in_pool = false;
    for (const auto& hero : receipt["pool"].items()) in_pool = in_pool || hero == choices[i];
    if (!in_pool || (i > 0 && choices[i] == choices[i - 1])) return false;
  }
  return true;
}

bool receipt_valid(const Value& receipt, int64_t serial, bool needs_choices) {
  const auto& id = receipt["id"].text();
  if (!text::begins(id, "card_") || !text::is_whole(id.substr(5)) || !maths::is_whole(text::to_whole(id.substr(5)), 1, serial)) return false;
  if (!is_hero(receipt["hero_id"].text()) || high_place(receipt["tier_id"].text()) < 0 ||
      !maths::is_whole(receipt["rerolls"], 0, MOST_REROLLS))
    return false;
  if (std::find(std::begin(SOURCES), std::end(SOURCES), receipt["source"].text()) == std::end(SOURCES) || !receipt["pool"].is_list()) return false;
  std::unordered_set<std::string> pool;
  for (const auto& hero : receipt["pool"].items()) if (!is_hero(hero.text()) || !pool.insert(hero.text()).second) return false;
  if (!pool.count(receipt["hero_id"].text())) return false;
  if ((needs_choices || receipt.has("choices")) && !choices_valid(receipt)) return false;
  if (!receipt.has("expires_at")) return true;
  return maths::is_whole(receipt["created_at"]) && maths::is_whole(receipt["expires_at"]) &&
         receipt["expires_at"].whole() - receipt["created_at"].whole() == LIFE_SECONDS;
}

}  // namespace

void initialize(Value& state) {
  add_missing(state, "diamonds", 0);
  add_missing(state, "card_receipts", Value::list());
  add_missing(state, "card_receipt_serial", 0);
  complete_receipts(state);
  if (!state.has("card_history")) {
    state.set("card_history", Value::list());
    for (const auto& [hero, counts] : state["cards"].entries())
      for (const auto& [tier, count] : counts.entries()) if (is_hero(hero)) state.push("card_history", hero + "_" + tier);
  }
  refund_registered(state);
  forget_lapsed(state);
  remember_owned(state);
}

Value receive(Value& state, const std::string& hero_id, const std::string& tier, const std::string& source, const Value& pool) {
  initialize(state);
  return add(state, hero_id, tier, source, pool);
}

Value add(Value& state, const std::string& hero_id, const std::string& tier, const std::string& source, const Value& pool) {
  if (high_place(tier) < 0) {
    grant(state, hero_id, tier);
    return dict_of("hero_id", hero_id, "tier_id", tier);
  }
  const int64_t serial = state["card_receipt_serial"].whole() + 1, now = int64_t(game_clock::now());
  const std::string id = "card_" + std::to_string(serial);
  state.set("card_receipt_serial", serial);
  state.push("card_receipts", dict_of(
    "id", id, "hero_id", hero_id, "tier_id", tier, "source", source, "rerolls", 0, "pool", pool, "choices", list_of(hero_id),
    "history_start", 0, "selected_index", 0, "created_at", now, "expires_at", now + LIFE_SECONDS));
  return dict_of("hero_id", hero_id, "tier_id", tier, "receipt_id", id);
}

void grant(Value& state, const std::string& hero_id, const std::string& tier) {
  state.set("cards", hero_id, tier, state["cards"][hero_id][tier].whole() + 1);
  if (!state["owned_heroes"].lists(hero_id)) state.push("owned_heroes", hero_id);
  const std::string entry = hero_id + "_" + tier;
  if (is_hero(hero_id) && !state["card_history"].lists(entry)) state.push("card_history", entry);
}

void remember_owned(Value& state) {
  add_missing(state, "card_history", Value::list());
  std::unordered_set<std::string> known;
  for (const auto& id : state["card_history"].items()) known.insert(id.text());
  for (const auto& [hero, counts] : state["cards"].entries())
    for (const auto& [tier, count] : counts.entries())
      if (count.whole() > 0 && !known.count(hero + "_" + tier) && is_hero(hero)) state.push("card_history", hero + "_" + tier);
}

Value pending(const Value& state) {
  Value alive = Value::list();
  for (const auto& receipt : state["card_receipts"].items()) if (is_pending(receipt)) alive.push(receipt);
  return alive;
}

Value find(const Value& state, const std::string& receipt_id) {
  const int place = place_of(state, receipt_id);
  return place < 0 ? Value::dict() : state["card_receipts"][place];
}

int64_t price(const Value& receipt) { return roll_price(receipt["tier_id"].text(), int(receipt["rerolls"].whole(MOST_REROLLS))); }
int64_t roll_price(const std::string& tier, int rerolls) {
  const int place = high_place(tier);
  return place < 0 || rerolls < 0 || rerolls >= MOST_REROLLS ? 0 : PRICES[place][rerolls];
}

std::string highest_pending(const Value& state) {
  int highest = -1;
  for (const auto& receipt : state["card_receipts"].items())
    if (is_pending(receipt)) highest = std::max(highest, high_place(receipt["tier_id"].text()));
  return highest < 0 ? "" : std::string(HIGH[size_t(highest)]);
}

std::string selected_hero(const Value& receipt) { return receipt["choices"][receipt["selected_index"].whole()].text(); }

bool select(PlayerProfile& profile, const std::string& receipt_id, int index) {
  if (auto reply = profile.server("card_rewards.select", receipt_id, index)) return reply->flag();
  auto& state = profile.state;
  const int place = place_of(state, receipt_id);
  if (profile.loadout_locked || place < 0) return false;
  const auto& receipt = state["card_receipts"][place];
  if (index < 0 || size_t(index) >= receipt["choices"].size()) return false;
  if (receipt["selected_index"].whole() == index) return true;
  const Value previous = state;
  state.set("card_receipts", place, "selected_index", index);
  return profile.commit(previous);
}

bool reroll(PlayerProfile& profile, const std::string& receipt_id, Random& random) {
  if (auto reply = profile.server("card_rewards.reroll", receipt_id)) return reply->flag();
  auto& state = profile.state;
  const int place = place_of(state, receipt_id);
  const Value receipt = find(state, receipt_id);
  const int64_t cost = price(receipt);
  if (profile.loadout_locked || place < 0 || cost == 0 || outpost_shop::cash_total(state) < cost) return false;
  Value candidates = Value::list();
  for (const auto& hero : receipt["pool"].items()) if (!(hero == receipt["hero_id"])) candidates.push(hero);
  if (candidates.empty()) return false;

  const Value previous = state;
  const uint64_t dice = random.state();
  const Value& hero = candidates[random.whole(0, int64_t(candidates.size()) - 1)];
  state.set("card_receipts", place, "hero_id", hero);
  state.set("card_receipts", place, "rerolls", receipt["rerolls"].whole() + 1);
  state.push("card_receipts", place, "choices", hero);
  state.set("card_receipts", place, "selected_index", receipt["choices"].size());
  outpost_shop::spend_cash(state, cost);
  return profile.commit(previous, random, dice);
}

bool claim(PlayerProfile& profile, const std::string& receipt_id) {
  if (auto reply = profile.server("card_rewards.claim", receipt_id)) return reply->flag();
  auto& state = profile.state;
  const int place = place_of(state, receipt_id);
  if (profile.loadout_locked || place < 0) return false;
  const Value previous = state, receipt = state["card_receipts"][place];
  grant(state, selected_hero(receipt), receipt["tier_id"].text());
  state.erase("card_receipts", place);
  return profile.commit(previous);
}

bool claim_all(PlayerProfile& profile) {
  if (auto reply = profile.server("card_rewards.claim_all")) return reply->flag();
  auto& state = profile.state;
  const Value previous = state, waiting = pending(state);
  if (profile.loadout_locked || waiting.empty()) return false;
  for (const auto& receipt : waiting.items()) {
    grant(state, selected_hero(receipt), receipt["tier_id"].text());
    state.erase("card_receipts", place_of(state, receipt["id"].text()));
  }
  return profile.commit(previous);
}

bool valid(const Value& state) {
  if (!maths::is_whole(state["diamonds"]) || !maths::is_whole(state["card_receipt_serial"])) return false;
  if (!state["card_history"].is_list() || !state["card_receipts"].is_list() || !state["collection_refund_v0756"].flag()) return false;
  std::unordered_set<std::string> seen;
  for (const auto& id : state["card_history"].items()) if (!is_hero_card(id.text()) || !seen.insert(id.text()).second) return false;
  const bool needs_choices = state["schema_version"].whole() >= 10;
  for (const auto& receipt : state["card_receipts"].items())
    if (!receipt_valid(receipt, state["card_receipt_serial"].whole(), needs_choices) || !seen.insert(receipt["id"].text()).second) return false;
  return true;
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"card_rewards.select",    "receipt index", [](const Call& c) -> Value { return select(c.profile, c.text(0), c.count(1)); }},
    {"card_rewards.reroll",    "receipt",       [](const Call& c) -> Value { return reroll(c.profile, c.text(0), c.random); }},
    {"card_rewards.claim",     "receipt",       [](const Call& c) -> Value { return claim(c.profile, c.text(0)); }},
    {"card_rewards.claim_all", "",              [](const Call& c) -> Value { return claim_all(c.profile); }},
  };
  return LIST;
}

}  // namespace card_rewards
