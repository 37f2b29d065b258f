#include "game/rules/mail_rules.h"
#include <algorithm>
#include <unordered_set>
#include "base/maths.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/market_items.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/rules/state_rules.h"

namespace mail_rules {
namespace {

// What a mail may bring besides its attachments.
constexpr const char* CURRENCIES[] = {"coins", "tickets", "crystals", "diamonds", "iron", "pick_axes", "gem_fragments", "mithril", "aetherite"};

bool is_item(const std::string& currency) { return currency == "mithril" || currency == "aetherite"; }

bool mail_valid(const Value& mail) {
  if (mail["id"].text().empty() || !mail["title"].is_text() || !mail["body"].is_text()) return false;
  if (mail["claimed"].kind() != Value::FLAG || !mail["rewards"].is_dict()) return false;
  for (const auto& [currency, amount] : mail["rewards"].entries()) {
    const bool known = std::find(std::begin(CURRENCIES), std::end(CURRENCIES), currency) != std::end(CURRENCIES);
    if (!known || !maths::is_whole(amount, 0, state_rules::MOST)) return false;
  }
  if (mail.has("attachments") && !mail["attachments"].is_list()) return false;
  for (const auto& item : mail["attachments"].items()) if (!market_items::attachment_valid(item)) return false;
  return true;
}

// The rewards into the record; false when one would pass the limit.
bool add_rewards(Value& state, const Value& rewards) {
  for (const auto& [currency, reward] : rewards.entries()) {
    const int64_t amount = reward.whole();
    if (amount == 0) continue;
    if (is_item(currency)) {
      if (!inventory_rules::add(state, currency, amount)) return false;
    } else {
      if (state[currency].whole() > state_rules::MOST - amount) return false;
      state_rules::gain(state, currency, amount);
    }
  }
  return true;
}

}  // namespace

void initialize(Value& state) { state_rules::add_missing(state, "mail", Value::list()); }

bool pending(const PlayerProfile& profile) {
  if (profile.online) return profile.online->waiting_mail() > 0;
  const Value mails = profile.state["mail"];
  for (const auto& mail : mails.items()) if (!mail["claimed"].flag()) return true;
  return false;
}

bool sync(PlayerProfile& profile) {
  if (auto reply = profile.server("mail_rules.sync")) return reply->flag();
  initialize(profile.state);
  return true;
}

bool valid(const Value& state) {
  if (state.has("mail") && !state["mail"].is_list()) return false;
  std::unordered_set<std::string> ids;
  for (const auto& mail : state["mail"].items())
    if (!mail_valid(mail) || !ids.insert(mail["id"].text()).second) return false;
  return true;
}

bool claim(PlayerProfile& profile, const std::string& id) {
  if (auto reply = profile.server("mail_rules.claim", id)) return reply->flag();
  if (profile.loadout_locked) return false;
  const Value previous = profile.state;
  const auto& mails = previous["mail"];
  size_t place = 0;
  while (place < mails.size() && (mails[place]["id"].text() != id || mails[place]["claimed"].flag())) place++;
  if (place == mails.size()) return false;

  Value staged = previous;  // the player's record changes only once everything found its place
  for (const auto& item : mails[place]["attachments"].items()) {
    if (market_items::deliver(staged, item)) continue;
    profile.error = refusals::NO_ROOM;
    return false;
  }
  if (!add_rewards(staged, mails[place]["rewards"])) return false;
  staged.set("mail", place, "claimed", true);
  profile.state = std::move(staged);
  return profile.commit(previous);
}

operations::List offered() {
  static const operations::Operation LIST[] = {
    {"mail_rules.sync",  "",     [](const operations::Call& c) -> Value { return sync(c.profile); }},
    {"mail_rules.claim", "mail", [](const operations::Call& c) -> Value { return claim(c.profile, c.text(0)); }},
  };
  return LIST;
}

}  // namespace mail_rules
