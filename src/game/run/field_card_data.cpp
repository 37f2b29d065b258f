#include "game/run/field_card_data.h"
#include "base/must.h"
#include "base/package.h"
#include "base/text.h"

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
    FieldCard card{one["id"].text(), one["tier"].text(), one["name"].text(), one["bonus_text"].text(), one["description"].text(), one["art"].text()};
    card.place = all.cards.size();
    card.from_start = one["available_from_start"].flag();
    card.kills = one["stack"].flag() ? int(one["stack_target"].whole(100)) : 0;
    card.effects = read_effects(one, all.effects);
    all.cards.push_back(std::move(card));
  }
  for (const Value& one : data["sets"].items()) {
    CardSet set{one["id"].text(), one["name"].text(), one["bonus_text"].text()};
    for (FieldCard& card : all.cards) {
      if (!one["required"].lists(card.id)) continue;
      set.cards.push_back(card.place);
      card.set = all.sets.size();
    }
    must(set.cards.size() == one["required"].size(), "a set names cards that are there");
    set.effects = read_effects(one, all.effects);
    all.sets.push_back(std::move(set));
  }
  return all;
}

}  // namespace

const FieldCardData& all() {
  static const FieldCardData data = read();
  return data;
}

const FieldCard* find(std::string_view id) {
  for (const FieldCard& card : all().cards) if (card.id == id) return &card;
  return nullptr;
}

Text bonus(const CardSet& set) {
  if (!set.bonus.empty()) return english(set.bonus);
  std::vector<std::string> all;
  for (const CardEffect& effect : set.effects) {
    const bool share = is_point_stat(effect.stat) || effect.operation == Modifier::PERCENT || effect.kind == CardEffect::SNAPSHOT;
    all.push_back(format::fill("%s +%s%s", text::words_from_id(name_of(effect.stat)), format::trimmed(effect.value * (share ? 100 : 1), 2), share ? "%" : ""));
  }
  return exact(text::join(all, " / "));
}

}  // namespace field_card_data
