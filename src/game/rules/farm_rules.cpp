#include "game/rules/farm_rules.h"
#include <algorithm>
#include <cmath>
#include <unordered_set>
#include "base/clocks.h"
#include "base/maths.h"
#include "base/package.h"
#include "game/rules/farm_collection.h"
#include "game/rules/game_clock.h"
#include "game/rules/operations.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"

namespace farm_rules {
namespace {

constexpr double DOUBLE_HARVEST = 0.4, EXTRA_DISH = 0.3;  // chances that two feasts bring

bool is_moment(const Value& value) { return value.is_number() && std::isfinite(value.real()) && value.real() >= 0; }

double stage_length(const Value& farm, const Value& plot) {
  return config()["crops"][plot["crop"].text()]["seconds"].real() * farm_collection::time_scale(farm) / STAGES;
}

// A clock that is set back makes the garden wait. One that had run ahead for more than a week was wrong: the
// garden comes back with it, and what was planted meanwhile has grown as long as it did.
void come_back(Value& farm, double now) {
  const double ahead = farm["last_time"].real() - now;
  if (ahead <= progression_rules::FAR_AHEAD) return;
  farm.set("last_time", now);
  const Value plots = farm["plots"];
  for (size_t i = 0; i < plots.size(); i++)
    if (plots[i]["started"].real() > now) farm.set("plots", i, "started", std::max(0.0, plots[i]["started"].real() - ahead));
}

// The sprinkler waters on time, also while nobody looks.
void sprinkle(const Value& farm, Value& plot, double now) {
  const double length = stage_length(farm, plot);
  double started = plot["started"].real();
  int64_t watered = plot["watered"].whole();
  if (watered >= STAGES || now < started + length) return;
  for (; watered < STAGES && now >= started + length; watered++) started += length;
  plot.set("started", started);
  plot.set("watered", watered);
}

bool plot_valid(const Value& plot, int index, const Value& farm, const Value& crops) {
  if (!plot.is_dict()) return false;
  return plot.empty() || (index < farm["unlocked"].whole() && crops.has(plot["crop"].text()) &&
                          maths::is_whole(plot["watered"], 0, STAGES) && is_moment(plot["started"]));
}

bool counts_valid(const Value& counts, const Value& known) {
  if (!counts.is_dict()) return false;
  for (const auto& [id, count] : counts.entries()) if (!known.has(id) || !maths::is_whole(count, 0, LIMIT)) return false;
  return true;
}

// One request to the garden. Each command answers whether it was done, and changes the record only then.
struct Work {
  Value& state;
  const std::string& id;
  int index, quantity;
  double now;
  Random& random;
  const Value content = config();

  const Value& farm() const { return state["farm"]; }
  const Value& plot() const { return farm()["plots"][index]; }
  int64_t held(const char* bucket, const std::string& what) const { return farm()[bucket][what].whole(); }
  void put(const char* bucket, const std::string& what, int64_t count) { state.set("farm", bucket, what, count); }
  bool pay_coins(int64_t cost) {
    if (state["coins"].whole() < cost) return false;
    state_rules::gain(state, "coins", -cost);
    return true;
  }

  bool buy_seed() {
    const auto& crop = content["crops"][id];
    if (crop.is_none() || level(farm()) < crop["level"].whole() || held("seeds", id) > LIMIT - quantity) return false;
    if (!pay_coins(crop["price"].whole() * quantity)) return false;
    put("seeds", id, held("seeds", id) + quantity);
    return true;
  }
  bool unlock() {
    const int64_t unlocked = farm()["unlocked"].whole();
    if (unlocked >= PLOTS || index != unlocked || !pay_coins(content["plot_prices"][index - FIRST_PLOTS].whole())) return false;
    state.set("farm", "unlocked", index + 1);
    return true;
  }
  bool sprinkler() {
    const int64_t price = content["sprinkler_price"].whole();
    if (farm()["sprinkler"].flag() || !outpost_shop::spend_cash(state, price)) return false;
    // A stage that waited for water is over now; longer waiting earns nothing more.
    for (int i = 0; i < PLOTS; i++) {
      const auto& plot = farm()["plots"][i];
      if (plot.empty() || plot["watered"].whole() >= STAGES) continue;
      state.set("farm", "plots", i, "started", std::max(plot["started"].real(), now - stage_length(farm(), plot)));
    }
    state.set("farm", "sprinkler", true);
    Value watered = farm();
    advance(watered, now);
    state.set("farm", watered);
    return true;
  }
  bool plant() {
    const auto& crop = content["crops"][id];
    if (index >= farm()["unlocked"].whole() || !plot().empty() || crop.is_none() || held("seeds", id) < 1 ||
        level(farm()) < crop["level"].whole())
      return false;
    put("seeds", id, held("seeds", id) - 1);
    state.set("farm", "plots", index, dict_of("crop", id, "watered", 0, "started", now));
    return true;
  }
  bool water() {
    if (plot().empty() || farm()["sprinkler"].flag() || plot()["watered"].whole() >= STAGES ||
        now < plot()["started"].real() + stage_length(farm(), plot()))
      return false;
    state.set("farm", "plots", index, "watered", plot()["watered"].whole() + 1);
    state.set("farm", "plots", index, "started", now);
    return true;
  }
  bool harvest() {
    if (plot().empty() || plot()["watered"].whole() != STAGES) return false;
    const std::string name = plot()["crop"].text();
    const auto& crop = content["crops"][name];
    int64_t amount = random.whole(crop["yield_min"].whole(), crop["yield_max"].whole());
    if (farm_collection::has(farm(), "king_stew") && random.chance(DOUBLE_HARVEST)) amount *= 2;
    if (held("produce", name) > LIMIT - amount) return false;
    put("produce", name, held("produce", name) + amount);
    state.set("farm", "xp", std::min(LIMIT, farm()["xp"].whole() + crop["xp"].whole()));
    state.set("farm", "plots", index, Value::dict());
    return true;
  }
  bool sell() {
    const auto& crop = content["crops"][id];
    const int64_t worth = crop["sell"].whole() * quantity;
    if (crop.is_none() || held("produce", id) < quantity || state["coins"].whole() > state_rules::MOST - worth) return false;
    put("produce", id, held("produce", id) - quantity);
    state_rules::gain(state, "coins", worth);
    return true;
  }
  bool cook() {
    const auto& food = content["foods"][id];
    if (food.is_none() || held("foods", id) > LIMIT - quantity) return false;
    for (const auto& [crop, count] : food["recipe"].entries()) if (held("produce", crop) < count.whole() * quantity) return false;
    int64_t amount = quantity;
    if (farm_collection::has(farm(), "starlight_rice")) for (int i = 0; i < quantity; i++) amount += random.chance(EXTRA_DISH);
    if (held("foods", id) > LIMIT - amount) return false;
    for (const auto& [crop, count] : food["recipe"].entries()) put("produce", crop, held("produce", crop) - count.whole() * quantity);
    put("foods", id, held("foods", id) + amount);
    return true;
  }
  bool equip_food() {
    if (index >= FOOD_SLOTS || (!id.empty() && (!content["foods"].has(id) || held("foods", id) < 1))) return false;
    const Value before = farm()["food_slots"];
    for (const auto& slot : before.items()) if (!id.empty() && slot.text() == id) return true;  // it feeds the run already
    state.set("farm", "food_slots", index, id);
    if (id.empty() || can_consume(farm())) return true;
    state.set("farm", "food_slots", before);
    return false;
  }
};

}  // namespace

Value config() { return package::document("data/farm.json"); }

void initialize(Value& state) {
  if (!state.has("farm")) {
    std::vector<Value> plots(size_t(PLOTS), Value::dict());
    state.set("farm", dict_of("version", 1, "xp", 0, "unlocked", FIRST_PLOTS, "sprinkler", false, "last_time", 0.0, "plots",
                              Value::list(std::move(plots)), "seeds", dict_of("carrot", 12), "produce", Value::dict(), "foods",
                              Value::dict(), "food_slots", list_of("", "", "")));
  }
  Value farm = state["farm"];
  come_back(farm, std::max(game_clock::now(), clocks::unix_time()));  // the garden runs by either, and they may differ
  farm_collection::remember(farm);
  const Value slots = farm["food_slots"];
  std::unordered_set<std::string> seen;
  for (size_t i = 0; i < slots.size(); i++) {
    const auto& food = slots[i].text();
    if (!food.empty() && (farm["foods"][food].whole() <= 0 || !seen.insert(food).second)) farm.set("food_slots", i, "");
  }
  if (!farm.same_as(state["farm"])) state.set("farm", std::move(farm));
}

bool valid(const Value& farm) {
  const Value content = config();
  const auto& crops = content["crops"];
  if (!farm.is_dict() || !farm_collection::valid(farm, content)) return false;
  if (!maths::is_whole(farm["version"], 1, 1) || !maths::is_whole(farm["xp"], 0, LIMIT) ||
      !maths::is_whole(farm["unlocked"], FIRST_PLOTS, PLOTS))
    return false;
  if (farm["sprinkler"].kind() != Value::FLAG || !is_moment(farm["last_time"])) return false;
  if (!counts_valid(farm["seeds"], crops) || !counts_valid(farm["produce"], crops) || !counts_valid(farm["foods"], content["foods"])) return false;
  const auto& slots = farm["food_slots"];
  if (!slots.is_list() || slots.size() != size_t(FOOD_SLOTS)) return false;
  for (const auto& food : slots.items()) if (!food.is_text() || (!food.text().empty() && !content["foods"].has(food.text()))) return false;
  if (!farm["plots"].is_list() || farm["plots"].size() != size_t(PLOTS)) return false;
  for (int i = 0; i < PLOTS; i++) if (!plot_valid(farm["plots"][i], i, farm, crops)) return false;
  return true;
}

int level(const Value& farm) { return int(std::min<double>(MAX_LEVEL, 1 + std::floor(std::sqrt(double(farm["xp"].whole()) / 50)))); }
int64_t level_xp(int level) { return 50LL * (level - 1) * (level - 1); }

double clock(const PlayerProfile& profile) {
  if (profile.online && profile.online->server_now() > 0) return profile.online->server_now();
  return profile.authority_time >= 0 ? profile.authority_time : clocks::unix_time();
}

void advance(Value& farm, double now) {
  now = std::max(now, farm["last_time"].real());
  if (now != farm["last_time"].real()) farm.set("last_time", now);
  if (!farm["sprinkler"].flag()) return;
  const Value plots = farm["plots"];
  for (size_t i = 0; i < plots.size(); i++) {
    if (plots[i].empty()) continue;
    Value plot = plots[i];
    sprinkle(farm, plot, now);
    if (!plot.same_as(plots[i])) farm.set("plots", i, std::move(plot));
  }
}

Value view(const Value& farm, int index, double now) {
  Value plot = farm["plots"][index];
  if (plot.empty()) return Value::dict();
  now = std::max(now, farm["last_time"].real());
  if (farm["sprinkler"].flag()) sprinkle(farm, plot, now);
  const double length = stage_length(farm, plot), elapsed = now - plot["started"].real();
  const int64_t watered = plot["watered"].whole();
  const bool ready = watered == STAGES;
  const double remaining = ready ? 0 : std::max(0.0, length - elapsed);
  plot.set("ready", ready);
  plot.set("remaining", remaining);
  plot.set("waiting", !ready && remaining == 0);
  plot.set("progress", ready ? 1.0 : (double(watered) + (length > 0 ? maths::clamp(elapsed / length, 0.0, 1.0) : 1.0)) / STAGES);
  return plot;
}

bool action(PlayerProfile& profile, const std::string& command, const std::string& id, int index, int quantity, Random* random) {
  if (auto reply = profile.server("farm_rules.action", command, id, index, quantity)) return reply->flag();
  if (profile.loadout_locked || quantity < 1 || quantity > MOST_AT_ONCE || index < 0 || index >= PLOTS) return false;
  auto& state = profile.state;
  initialize(state);
  const Value previous = state;
  Value farm = state["farm"];
  advance(farm, clock(profile));
  const double now = farm["last_time"].real();
  state.set("farm", farm);

  Random own;
  Random& used = random ? *random : own;
  const uint64_t dice = used.state();
  if (execute(state, command, id, index, quantity, now, used)) return profile.commit(previous, used, dice);
  state = previous;
  used.set_state(dice);
  return false;
}

bool execute(Value& state, const std::string& command, const std::string& id, int index, int quantity, double now, Random& random) {
  Work work{state, id, index, quantity, now, random};
  if (command == "sync") return true;
  if (command == "buy_seed") return work.buy_seed();
  if (command == "unlock") return work.unlock();
  if (command == "sprinkler") return work.sprinkler();
  if (command == "plant") return work.plant();
  if (command == "water") return work.water();
  if (command == "harvest") return work.harvest();
  if (command == "sell") return work.sell();
  if (command == "cook") return work.cook();
  return command == "equip_food" && work.equip_food();
}

Value selected_counts(const Value& farm) {
  Value counts = Value::dict();
  for (const auto& food : farm["food_slots"].items()) if (!food.text().empty()) counts.set(food.text(), 1);
  return counts;
}

bool can_consume(const Value& farm) {
  const Value wanted = selected_counts(farm);
  for (const auto& [food, count] : wanted.entries()) if (farm["foods"][food].whole() < count.whole()) return false;
  return true;
}

Value consume(PlayerProfile& profile) {
  if (profile.online || profile.loadout_locked) return dict_of("ok", false);
  auto& state = profile.state;
  const Value previous = state;
  initialize(state);
  Value eaten = Value::list();
  const Value slots = state["farm"]["food_slots"];
  for (const auto& food : slots.items()) {
    if (food.text().empty()) continue;
    state.set("farm", "foods", food.text(), state["farm"]["foods"][food.text()].whole() - 1);
    eaten.push(food);
  }
  initialize(state);
  return profile.commit(previous) ? dict_of("ok", true, "foods", eaten) : dict_of("ok", false);
}

Modifiers modifiers(const Value& foods) {
  const Value known = config()["foods"];
  std::unordered_set<std::string> seen;
  Modifiers found;
  for (const auto& id : foods.items()) {
    const auto& food = known[id.text()];
    if (food.is_none() || !seen.insert(id.text()).second) continue;
    const Stat stat = stat_of(food["stat"].text());
    auto same = std::find_if(found.begin(), found.end(), [&](const Modifier& entry) { return entry.stat == stat; });
    if (same != found.end()) same->value += food["value"].real();
    else found.push_back({stat, stat == Stat::SKILL_DAMAGE || stat == Stat::BOSS_DAMAGE ? Modifier::FLAT : Modifier::PERCENT, food["value"].real()});
  }
  return found;
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"farm_rules.action", "command crop_or_food index count",
     [](const Call& c) -> Value { return action(c.profile, c.text(0), c.text(1), c.count(2), c.count(3), &c.random); }},
  };
  return LIST;
}

}  // namespace farm_rules
