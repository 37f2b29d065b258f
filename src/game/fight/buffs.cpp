#include "game/fight/buffs.h"
#include <algorithm>
#include "base/maths.h"
#include "base/module_state.h"
#include "base/text.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/goods/gear_stat_text.h"
#include "game/goods/skill_card.h"
#include "game/goods/weapon_words.h"
#include "game/hub/game.h"
#include "game/rules/farm_rules.h"
#include "game/rules/skill_description.h"

namespace buffs {
namespace {

constexpr const char *FOOD_ICON = "assets/ui/v087/food.png", *CARDS_ICON = "assets/items/field825/dawn_journal.png";

const ShopItem& item(const Buff& buff) { return run_shop::items()[buff.which]; }
const Perk& perk(const Buff& buff) { return perks::all()[buff.which]; }
const Value& skill_of(const Game& game, const Buff& buff) { return game.active_loadout["skills"][buff.which]; }

// The set of cards with which each kill hastens the hero, and by how much.
struct Haste { CardSet set; CardEffect kill; };
const Haste& haste() {
  static ReadOnce<Haste> found([] {
    for (const CardSet& set : field_card_data::all().sets)
      for (const CardEffect& effect : set.effects) if (effect.kind == CardEffect::KILL_HASTE) return Haste{set, effect};
    return Haste();
  });
  return *found;
}

// What a skill has given the hero for a while stands on the field like everything that it leaves behind.
void add_skill(const Game& game, size_t which, std::vector<Buff>& all) {
  const Skill& skill = game.fight.hero.skills[which];
  Buff buff{Buff::SKILL, which};
  if (skill.craft && skill.craft->shots_left) buff.shots = skill.craft->shots_left(game);
  for (const Deployed& one : game.fight.deployed) {
    const bool of_hero = one.kind->modifiers || one.kind->guards || one.kind->aura;
    if (buff.shots || !of_hero || one.left <= 0 || !one.effect.same_as(skill.effect)) continue;
    buff.left = one.left;
    buff.seconds = std::max(one.left, skill.effect["duration_seconds"].real());
  }
  if (!skill.active || buff.shots > 0 || buff.left > 0) all.push_back(buff);
}

void add_perk(const Perk& perk, double left, std::vector<Buff>& all) {
  all.push_back({Buff::PERK, size_t(&perk - perks::all().data()), perk.seconds, left});
}

// Points count from the first whole one on.
bool has_grown(const FieldCards& cards, Stat stat) { return cards.grown[size_t(stat)] >= 1 || (is_point_stat(stat) && cards.grown[size_t(stat)] > 0); }

std::vector<std::string> card_lines(const Game& game) {
  const FieldCards& cards = game.gains.cards;
  const FieldCardData& data = field_card_data::all();
  std::vector<std::string> lines;
  auto add = [&lines](const std::string& name, const Text& bonus) { lines.push_back(english(name).shown() + ": " + bonus.shown()); };
  for (const auto* some : {&cards.slots, &cards.kept})
    for (size_t one : *some) if (field_cards::works(game, one)) add(data.cards[one].name, field_card_data::bonus(data.cards[one]));
  for (size_t i = 0; i < data.sets.size(); i++) if (cards.complete[i]) add(data.sets[i].name, field_card_data::bonus(data.sets[i]));
  for (size_t i = 0; i < cards.grown.size(); i++) {
    if (!has_grown(cards, Stat(i))) continue;
    const Text name = capitals(english(stat_table::in_run(Stat(i))));
    if (is_point_stat(Stat(i))) lines.push_back(fill("Earned Base %s +%.2f%%", name, 100 * cards.grown[i]).shown());
    else lines.push_back(fill("Earned Base %s +%d", name, maths::cut(cards.grown[i])).shown());
  }
  return lines;
}

// Whether card_lines has any. Asked in every frame.
bool any_card(const Game& game) {
  const FieldCards& cards = game.gains.cards;
  for (const auto* some : {&cards.slots, &cards.kept}) for (size_t one : *some) if (field_cards::works(game, one)) return true;
  for (size_t i = 0; i < cards.grown.size(); i++) if (has_grown(cards, Stat(i))) return true;
  return std::find(cards.complete.begin(), cards.complete.end(), true) != cards.complete.end();
}

std::string lines_of(const Modifiers& modifiers, int times = 1) {
  std::vector<std::string> lines;
  for (const Modifier& one : modifiers) {
    const bool share = one.operation == Modifier::PERCENT || is_point_stat(one.stat);
    lines.push_back(gear_stat_text::stat_name(name_of(one.stat)) + format::fill(" %+.1f", one.value * times * (share ? 100 : 1)) + (share ? "%" : ""));
  }
  return text::join(lines, "\n");
}

}  // namespace

void list(const Game& game, std::vector<Buff>& all) {
  all.clear();
  if (!battle::on(game)) return;
  const RunGains& gains = game.gains;
  if (!game.run.run_foods.empty()) all.push_back({Buff::FOOD});
  for (size_t i = 0; i < game.fight.hero.skills.size(); i++) add_skill(game, i, all);
  if (gains.cards.haste_left > 0) all.push_back({.kind = Buff::HASTE, .seconds = haste().kill.seconds, .left = gains.cards.haste_left, .count = gains.cards.haste});
  if (any_card(game)) all.push_back({Buff::CARDS});
  for (const ShopItem& one : run_shop::items()) {
    const double left = gains.items.works[one.place];
    if (left > 0) all.push_back({Buff::POTION, one.place, std::max(left, one.seconds), left});
  }
  for (const RunItems::Read& one : gains.items.read) all.push_back({.kind = Buff::BOOK, .which = one.book->place, .count = one.count});
  for (const Perks::Buff& one : gains.perks.buffs) add_perk(*one.perk, one.left, all);
  if (gains.perks.heal_left > 0) add_perk(*gains.perks.heal, gains.perks.heal_left, all);
}

Text title(const Game& game, const Buff& buff) {
  switch (buff.kind) {
    case Buff::FOOD: return "Food";
    case Buff::SKILL: return english(skill_of(game, buff)["display_name"].text());
    case Buff::HASTE: return english(haste().set.name);
    case Buff::CARDS: return "Run Cards";
    case Buff::PERK: return english(perk(buff).name);
    default: return english(item(buff).label);
  }
}

std::string icon(const Game& game, const Buff& buff) {
  switch (buff.kind) {
    case Buff::FOOD: return FOOD_ICON;
    case Buff::SKILL: return skill_card::icon(skill_of(game, buff), buff.which);
    case Buff::HASTE: return haste().set.cards.empty() ? CARDS_ICON : field_card_data::all().cards[haste().set.cards[0]].art;
    case Buff::CARDS: return CARDS_ICON;
    case Buff::PERK: return perk(buff).art;
    default: return item(buff).icon;
  }
}

std::string description(const Game& game, const Buff& buff) {
  switch (buff.kind) {
    case Buff::FOOD: return lines_of(farm_rules::modifiers(game.run.run_foods));
    case Buff::SKILL: {
      const Value& skill = skill_of(game, buff);
      const std::string detail = skill_description::plain_detail(skill, game.stats);
      return skill_description::with_whole_numbers(skill["kind"].text() == "passive" ? detail + "\n\n" + weapon_words::description(game.weapon_definition).shown() : detail);
    }
    case Buff::HASTE: {
      const int64_t each = maths::round(100 * haste().kill.value);
      return fill("Attack Speed +%d%% / +%d%% per kill, max %d stacks", buff.count * each, each, int64_t(haste().kill.limit)).shown();
    }
    case Buff::CARDS: return text::join(card_lines(game), "\n");
    case Buff::POTION: return item(buff).description.text().shown();
    case Buff::PERK: return perk(buff).description.text().shown();
    default: return lines_of(item(buff).modifiers, buff.count);
  }
}

}  // namespace buffs
