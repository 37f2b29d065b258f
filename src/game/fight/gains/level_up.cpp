#include "game/fight/gains/level_up.h"
#include <algorithm>
#include "base/maths.h"
#include "base/module_state.h"
#include "base/package.h"
#include "base/text.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/hero_stats.h"
#include "game/hub/game.h"
#include "game/rules/tiers.h"

namespace level_up {
namespace {

constexpr int FIRST_GAINED = 2;

struct Range { double from, to; };
struct Entry {
  Stat stat = Stat::NONE;
  bool flat = false, special = false;
  double step = 1;
  int most_picks = 1;
  std::vector<Range> bands;     // none: it grows as all stats do that have no line of their own
  std::string label;
  const StatRarity* rarity = nullptr;  // of special ones
};
struct PercentBand {
  int level;                    // from which it holds
  std::vector<Range> ranges;    // whole percents, for each rarity
};
struct Rules {
  size_t choices;
  double special_chance;
  std::vector<int> band_levels;
  std::vector<StatRarity> rarities;
  std::vector<Range> spans;     // of each rarity: where in a band it rolls
  std::vector<Entry> entries;
  std::vector<PercentBand> percent_bands;
};

Range pair(const Value& list) { return {list[0].real(), list[1].real()}; }

const StatRarity* rarity_of(const Rules& rules, const std::string& id) {
  for (const StatRarity& rarity : rules.rarities) if (rarity.id == id) return &rarity;
  return nullptr;
}

Rules read() {
  const Value data = package::document("data/run_economy.json"), &table = data["level_up"];
  Rules rules{size_t(data["stat_choice_count"].whole()), table["special_chance"].real(0.03)};
  for (const Value& level : table["band_levels"].items()) rules.band_levels.push_back(int(level.whole()));
  for (const Value& one : data["stat_rarities"].items()) {
    rules.rarities.push_back({one["id"].text(), one["weight"].real(), Color::from_text(one["color"].text())});
    const Value& span = table["rarity_span"][one["id"].text()];
    rules.spans.push_back(span.is_none() ? Range{0, 1} : pair(span));
  }
  for (const auto& [name, one] : table["stats"].entries()) {
    Entry entry{stat_of(name), one["unit"].text() == "flat", one["special"].flag(), one["step"].real(1), int(one["max_picks"].whole(1)), {}, one["label"].text(), nullptr};
    for (const Value& band : one["bands"].items()) entry.bands.push_back(pair(band));
    if (entry.special) entry.rarity = rarity_of(rules, one["rarity"].text("ur"));
    rules.entries.push_back(std::move(entry));
  }
  if (rules.entries.empty()) for (const auto& [name, one] : data["stat_gains"].entries()) rules.entries.push_back({.stat = stat_of(name)});
  for (const Value& one : data["stat_percent_bands"].items()) {
    PercentBand band{int(one["level"].whole()), {}};
    for (const Value& range : one["ranges"].items()) band.ranges.push_back(pair(range));
    rules.percent_bands.push_back(std::move(band));
  }
  return rules;
}

const Rules& rules() {
  static ReadOnce<Rules> all(read);
  return *all;
}

const Entry& entry_of(Stat stat) {
  static const Entry PLAIN;
  for (const Entry& entry : rules().entries) if (entry.stat == stat) return entry;
  return PLAIN;
}

// ---- what is offered ----

bool is_full(const Stats& stats, Stat stat) {
  if (stat == Stat::RELOAD_SECONDS || stat == Stat::RELOAD_SPEED) return stats[Stat::RELOAD_SECONDS] <= 0.35;
  return (stat == Stat::CRIT || stat == Stat::HEADSHOT || stat == Stat::COOLDOWN_REDUCE) && stats[stat] >= 1;
}

bool is_of_use(const Game& game, Stat stat) {
  return game.stats.has(stat) && !is_full(game.stats, stat) && suits_hero(game, stat);
}

double roll_whole_percents(int level, size_t rarity, Random& random) {
  Range range{0, 0};
  for (const PercentBand& band : rules().percent_bands) if (band.level <= level && rarity < band.ranges.size()) range = band.ranges[rarity];
  return double(random.whole(int64_t(range.from), int64_t(range.to))) / 100;
}

// A special stat now and then takes the place of a plain one.
const std::vector<const Entry*>& roll_stats(Game& game) {
  static std::vector<const Entry*> found;       // its room is kept
  found.clear();
  for (const Entry& entry : rules().entries) if (!entry.special && is_of_use(game, entry.stat)) found.push_back(&entry);
  game.rng.shuffle(found);
  if (found.size() > rules().choices) found.resize(rules().choices);
  for (const Entry& entry : rules().entries) {
    if (!entry.special || !is_of_use(game, entry.stat) || game.gains.level_up.taken[size_t(entry.stat)] >= entry.most_picks) continue;
    for (const Entry*& place : found) {
      if (place->special || !game.rng.chance(rules().special_chance)) continue;
      place = &entry;
      break;
    }
  }
  return found;
}

// Attributes are known by their letters, whatever the data and other pages call them.
std::string name_of_offer(const Entry& entry, Stat stat) {
  for (Stat one : {Stat::ATK, Stat::STR, Stat::DEX, Stat::INT, Stat::DEF, Stat::MDEF}) if (stat == one) return text::upper(name_of(stat));
  if (!entry.label.empty()) return locale::translate(entry.label);
  const std::string own = stat_table::of(stat).in_run, label = stat_table::in_run(stat);
  if (label == own || stat == Stat::DAMAGE_INCREASE) return locale::translate(own);
  return locale::translate(text::words_from_id(text::replace(label, " ", "_")));  // "WOOD INCOME", as a table of stats has it
}

void offer_next(Game& game) {
  LevelUp& state = game.gains.level_up;
  if (!state.offers.empty() || state.waiting.empty()) return;
  state.level = state.waiting.front();
  state.waiting.erase(state.waiting.begin());
  for (const Entry* entry : roll_stats(game)) {
    const StatRarity& rarity = roll_rarity(entry->stat, game.rng);
    state.offers.push_back({entry->stat, &rarity, roll_amount(entry->stat, state.level, rarity, game.rng)});
  }
}

}  // namespace

bool suits_hero(const Game& game, Stat stat) {
  if (game.fight.weapon.unlimited && (stat == Stat::MAGAZINE_SIZE || stat == Stat::RELOAD_SPEED)) return false;
  if (stat == Stat::MAGAZINE_SIZE) return game.weapon_definition["magazine_limit"].whole() != 1;
  if (stat == Stat::RICOCHET) return !game.fight.hero.passives.pierces;  // what goes through everybody bounces off nobody
  return (stat != Stat::HEADSHOT && stat != Stat::HEADSHOT_DAMAGE) || game.fight.hero.craft->aims_at_heads;
}

void reached(Game& game, int level) {
  game.gains.level_up.waiting.push_back(level);
  offer_next(game);
}

const StatRarity& roll_rarity(Stat stat, Random& random) {
  if (const StatRarity* own = entry_of(stat).rarity) return *own;
  double roll = random.unit() * 100;
  for (const StatRarity& rarity : rules().rarities) {
    roll -= rarity.weight;
    if (roll < 0) return rarity;
  }
  return rules().rarities.back();
}

double roll_amount(Stat stat, int level, const StatRarity& rarity, Random& random) {
  const Entry& entry = entry_of(stat);
  const size_t place = size_t(&rarity - rules().rarities.data());
  if (level < FIRST_GAINED) return 0;
  if (entry.bands.empty()) return roll_whole_percents(level, place, random);
  size_t band = 0;
  while (band + 1 < rules().band_levels.size() && rules().band_levels[band + 1] <= level) band++;
  const Range range = entry.bands[std::min(band, entry.bands.size() - 1)], span = rules().spans[place];
  const double value = range.from + (range.to - range.from) * random.real(span.from, span.to);
  const double rounded = maths::clamp(maths::snap(value, entry.step), range.from, range.to);
  return entry.flat ? rounded : rounded / 100;
}

void add_to(StatLedger& ledger, Stat stat, double amount) {
  if (entry_of(stat).flat) ledger.add_flat("level_up", stat, amount);
  else ledger.apply_level_choice(stat, amount);
}

void take(Game& game, Stat stat, double amount) {
  game.gains.level_up.taken[size_t(stat)]++;
  const double rounds = game.stats[Stat::MAGAZINE_SIZE];
  add_to(game.stat_ledger, stat, amount);
  hero_stats::rebuild(game);
  Weapon& weapon = game.fight.weapon;
  if (stat == Stat::MAGAZINE_SIZE) weapon.ammo = std::min(weapon.capacity, weapon.ammo + std::max(0, int(game.stats[Stat::MAGAZINE_SIZE] - rounds)));
}

bool choose(Game& game, size_t which) {
  LevelUp& state = game.gains.level_up;
  if (!battle::on(game) || which >= state.offers.size()) return false;
  take(game, state.offers[which].stat, state.offers[which].amount);
  state.offers.clear();
  show::sound(game, "ui_talent_pick");
  offer_next(game);
  return true;
}

Text caption(const LevelUp::Offer& offer) {
  const Entry& entry = entry_of(offer.stat);
  std::string label = name_of_offer(entry, offer.stat);
  if (entry.flat) return fill(exact("%s : %+d"), label, std::llround(offer.amount));
  if (!text::ends(label, " %")) label += " %";
  if (entry.step < 1) return fill(exact("%s : %+.1f%%"), label, offer.amount * 100);
  return fill(exact("%s : %+d%%"), label, std::llround(offer.amount * 100));
}

}  // namespace level_up
