#include "game/fight/gains/field_card_data.h"
#include <algorithm>
#include <span>
#include "base/module_state.h"
#include "base/must.h"
#include "base/package.h"
#include "base/text.h"

bool CardEffect::gains_as(const CardEffect& other) const {
  return kind == other.kind && operation == other.operation && value == other.value && limit == other.limit && seconds == other.seconds;
}

namespace field_card_data {
namespace {

struct Word { const char* word; CardEffect::Kind kind; };
constexpr Word KINDS[] = {{"per_second", CardEffect::PER_SECOND}, {"per_kill", CardEffect::PER_KILL}, {"kill_haste", CardEffect::KILL_HASTE}, {"income_second", CardEffect::INCOME}};

CardEffect read_effect(const Value& data, size_t source) {
  CardEffect effect;
  const std::string &kind = data["kind"].text(), &operation = data["operation"].text();
  for (const Word& word : KINDS) if (kind == word.word) effect.kind = word.kind;
  if (operation == "snapshot") effect.kind = CardEffect::SNAPSHOT;
  if (operation == "percent" || operation == "multiply") effect.operation = Modifier::PERCENT;
  effect.stat = stat_of(data["stat"].text());
  for (Currency currency : {Currency::SILVER, Currency::BLOOD, Currency::WOOD}) if (data["stat"].text() == run_economy::name_of(currency)) effect.currency = currency;
  effect.value = data["value"].real();
  effect.limit = data["cap"].real(effect.limit);
  effect.seconds = data["duration"].real();
  effect.source = source;
  return effect;
}

std::vector<CardEffect> read_effects(const Value& entry, size_t& sources) {
  std::vector<CardEffect> effects;
  for (const Value& one : entry["effects"].items()) effects.push_back(read_effect(one, sources++));
  if (effects.empty() && entry.has("stat")) effects.push_back(read_effect(entry, sources++));
  return effects;
}

FieldCardData read() {
  const Value data = package::document("data/field_cards.json");
  FieldCardData all;
  all.slots = int(data["initial_slots"].whole());
  all.refreshes = int(data["initial_refreshes"].whole());
  all.cost = int(data["draw_cost_wood"].whole());
  all.choices = size_t(data["choices_per_draw"].whole());
  for (const Value& one : data["cards"].items()) {
    FieldCard card{one["id"].text(), one["tier"].text(), one["name"].text(), one["art"].text(), {one["description"].text(), one}};
    card.place = all.cards.size();
    card.from_start = one["available_from_start"].flag();
    card.kills = one["stack"].flag() ? int(one["stack_target"].whole(100)) : 0;
    card.effects = read_effects(one, all.effects);
    card.bonus = one["bonus_text"].text();
    all.cards.push_back(std::move(card));
  }
  for (const Value& one : data["sets"].items()) {
    CardSet set{one["id"].text(), one["name"].text()};
    for (FieldCard& card : all.cards) {
      if (!one["required"].lists(card.id)) continue;
      set.cards.push_back(card.place);
      card.set = all.sets.size();
    }
    must(set.cards.size() == one["required"].size(), "a set names cards that are there");
    set.effects = read_effects(one, all.effects);
    set.bonus = one["bonus_text"].text();
    all.sets.push_back(std::move(set));
  }
  return all;
}

// ---- in words ----

// What cards call by a name of their own: mostly stats that they raise together.
struct Name { std::vector<Stat> stats; const char *english, *thai; };
const Name NAMES[] = {
  {{Stat::STR, Stat::DEX, Stat::INT}, "STR, DEX and INT", "STR DEX และ INT"},
  {{Stat::IGNORE_DEF, Stat::IGNORE_MDEF}, "Ignore DEF and MDEF", "เจาะ DEF และ MDEF"},
  {{Stat::XP_INCOME}, "EXP", "EXP"},
};

const Name* own_name(std::span<const CardEffect> effects) {
  for (const Name& name : NAMES) {
    auto alike = [&effects](Stat stat, const CardEffect& effect) { return effect.stat == stat && effect.gains_as(effects[0]); };
    if (name.stats.size() <= effects.size() && std::equal(name.stats.begin(), name.stats.end(), effects.begin(), alike)) return &name;
  }
  return nullptr;
}

std::string name_of_gain(const CardEffect& effect) {
  if (effect.kind == CardEffect::KILL_HASTE) return stat_table::in_run(Stat::ATTACK_SPEED);
  return effect.stat == Stat::NONE ? text::first_upper(run_economy::name_of(effect.currency)) : stat_table::in_run(effect.stat);
}

Text words_of(const CardEffect& effect, const Text& name) {
  const bool is_share = effect.operation == Modifier::PERCENT || effect.kind == CardEffect::SNAPSHOT || effect.kind == CardEffect::KILL_HASTE;
  const bool percent = is_share || stat_table::of(effect.stat).unit == stat_table::PERCENT;
  auto number = [percent](double value) { return exact(format::trimmed(value * (percent ? 100 : 1)) + (percent ? "%" : "")); };
  const Text gain = fill(exact("%s +%s"), name, number(effect.value));
  const Text each_second = fill(both("%s every second", "%s ทุกวินาที"), gain), each_kill = fill(both("%s per kill", "%s ต่อการฆ่า"), gain);
  switch (effect.kind) {
    case CardEffect::INCOME: return each_second;
    case CardEffect::PER_SECOND: return fill(both("%s, up to +%s", "%s สูงสุด +%s"), each_second, number(effect.limit));
    case CardEffect::PER_KILL: return fill(both("%s, up to +%s", "%s สูงสุด +%s"), each_kill, number(effect.limit));
    case CardEffect::KILL_HASTE: return fill(both("%s, up to %d times, for %d seconds", "%s ซ้อนได้ %d ครั้ง นาน %d วินาที"), each_kill, int64_t(effect.limit), int64_t(effect.seconds));
    default: return effect.stat == Stat::REGEN_MAX_HP ? each_second : gain;
  }
}

Text words_of(std::span<const CardEffect> effects) {
  std::vector<std::string> all;
  while (!effects.empty()) {
    const Name* name = own_name(effects);
    all.push_back(words_of(effects[0], name ? both(name->english, name->thai) : english(name_of_gain(effects[0]))).shown());
    effects = effects.subspan(name ? name->stats.size() : 1);
  }
  return exact(text::join(all, " / "));
}

}  // namespace

const FieldCardData& all() {
  static ReadOnce<FieldCardData> data(read);
  return *data;
}

const FieldCard* find(std::string_view id) {
  for (const FieldCard& card : all().cards) if (card.id == id) return &card;
  return nullptr;
}

Text bonus(const FieldCard& card) { return card.bonus.empty() ? words_of(card.effects) : english(card.bonus); }
Text bonus(const CardSet& set) { return set.bonus.empty() ? words_of(set.effects) : english(set.bonus); }

}  // namespace field_card_data
