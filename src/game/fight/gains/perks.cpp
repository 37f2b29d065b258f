#include "game/fight/gains/perks.h"
#include <algorithm>
#include "base/module_state.h"
#include "base/package.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/gains_rising.h"
#include "game/fight/hero_stats.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"

namespace perks {
namespace {

constexpr double BUFF_SECONDS = 30, HEAL_SECONDS = 10, HEAL_SHARE = 0.05;
constexpr int ELITES = 5;

struct Word { const char* effect; Perk::Effect is; };
constexpr Word EFFECTS[] = {{"elites", Perk::ELITES}, {"boss", Perk::BOSS}, {"store_card", Perk::STORE_CARD}, {"buff", Perk::BUFF}, {"heal", Perk::HEAL}};

struct Data {
  int kills_needed;
  size_t choices;
  std::string button_art;
  std::vector<Perk> perks;
};

Perk read(const Value& data) {
  Perk perk{data["id"].text(), data["name"].text(), data["art"].text(), {data["description"].text(), data}};
  for (const Word& word : EFFECTS) if (data["effect"].text() == word.effect) perk.effect = word.is;
  perk.count = perk.effect == Perk::BOSS ? 1 : int(data["count"].whole(ELITES));
  perk.seconds = data["duration"].real(perk.effect == Perk::HEAL ? HEAL_SECONDS : BUFF_SECONDS);
  perk.value = data["value"].real(HEAL_SHARE);
  perk.color = Color::from_text(data["color"].text(), rgb(0x808985));
  perk.tint = Color::from_text(data["tint"].text(), rgb(0xffd59b));
  perk.modifiers = modifiers_of(data["modifiers"]);
  perk.reward_modifiers = modifiers_of(data["reward_modifiers"]);
  for (size_t i = 0; i < CURRENCIES; i++) perk.reward[i] = int(data["reward"][run_economy::name_of(Currency(i))].whole());
  return perk;
}

const Data& data() {
  static ReadOnce<Data> found([] {
    const Value document = package::document("data/perks.json");
    Data made{int(document["kills_needed"].whole(2000)), size_t(document["choices"].whole(3)), document["button_art"].text(), {}};
    for (const Value& one : document["perks"].items()) made.perks.push_back(read(one));
    return made;
  });
  return *found;
}

void refresh(Game& game) {
  const Perks& state = game.gains.perks;
  Modifiers all = state.earned;
  for (const Perks::Buff& buff : state.buffs) append(all, buff.perk->modifiers);
  game.stat_ledger.set_source("perks", all);
  hero_stats::rebuild(game);
}

void begin_hunt(Game& game, const Perk& perk) {
  Perks& state = game.gains.perks;
  state.hunts.push_back({&perk, ++state.hunts_begun, perk.count});
  for (int i = 0; i < perk.count; i++) {
    Enemy& enemy = waves::spawn(game, {.boss = perk.effect == Perk::BOSS, .summoner = Summoner::PERK});
    enemy.summons = state.hunts_begun;
    enemy.tint = perk.tint;
  }
}

bool apply(Game& game, const Perk& perk) {
  Perks& state = game.gains.perks;
  switch (perk.effect) {
    case Perk::ELITES:
    case Perk::BOSS: begin_hunt(game, perk); return true;
    case Perk::STORE_CARD: return field_cards::store_any(game);
    case Perk::BUFF:
      state.buffs.push_back({&perk, perk.seconds});
      refresh(game);
      return true;
    case Perk::HEAL:
      state.heal = &perk;
      state.heal_left = perk.seconds;
      return true;
  }
  return false;
}

// The last one has fallen.
void pay(Game& game, const Perk& perk, Vec2 at) {
  for (size_t i = 0; i < CURRENCIES; i++) {
    if (!perk.reward[i]) continue;
    game.gains.economy.held[i] += perk.reward[i];
    gains_rising::show(game, gains_rising::of(Currency(i)), at);
  }
  if (perk.reward_modifiers.empty()) return;
  append(game.gains.perks.earned, perk.reward_modifiers);
  gains_rising::show(game, gains_rising::STATS, at);
  refresh(game);
}

void count_hunt(Game& game, const Enemy& enemy) {
  std::vector<Perks::Hunt>& hunts = game.gains.perks.hunts;
  const auto hunt = std::find_if(hunts.begin(), hunts.end(), [&](const Perks::Hunt& one) { return one.number == enemy.summons; });
  if (hunt == hunts.end() || --hunt->left > 0) return;
  const Perk& perk = *hunt->perk;
  hunts.erase(hunt);
  pay(game, perk, aim(enemy));
}

}  // namespace

const std::vector<Perk>& all() { return data().perks; }
int kills_needed() { return data().kills_needed; }
const std::string& button_art() { return data().button_art; }

bool enabled(const Game& game) { return battle::on(game) && !game.run.endless; }
bool ready(const Game& game) { return game.gains.perks.kills >= data().kills_needed; }

void killed(Game& game, const Enemy& enemy) {
  if (enemy.summoner == Summoner::PERK) count_hunt(game, enemy);
  if (!enabled(game) || ready(game)) return;
  game.gains.perks.kills++;
  if (ready(game)) show::sound(game, "ui_perk_ready");
}

bool open(Game& game) {
  Perks& state = game.gains.perks;
  if (!enabled(game) || !ready(game)) return false;
  if (!state.offer.empty()) return state.open = true;
  for (const Perk& perk : data().perks) if (perk.effect != Perk::STORE_CARD || !game.gains.cards.slots.empty()) state.offer.push_back(&perk);
  game.rng.shuffle(state.offer);
  if (state.offer.size() > data().choices) state.offer.resize(data().choices);
  return state.open = !state.offer.empty();
}
void close(Game& game) { game.gains.perks.open = false; }

bool choose(Game& game, size_t which) {
  Perks& state = game.gains.perks;
  if (!enabled(game) || !ready(game) || which >= state.offer.size() || !apply(game, *state.offer[which])) return false;
  state.offer.clear();
  state.open = false;
  state.kills = 0;
  return true;
}

void advance(Game& game, double seconds) {
  Perks& state = game.gains.perks;
  if (state.heal_left > 0) {
    const double most = game.stats[Stat::MAX_HP], time = std::min(seconds, state.heal_left);
    state.heal_left -= time;
    game.run.hp = std::min(most, game.run.hp + most * state.heal->value * time);
  }
  for (Perks::Buff& buff : state.buffs) buff.left -= seconds;
  if (std::erase_if(state.buffs, [](const Perks::Buff& buff) { return buff.left <= 0; })) refresh(game);
}

}  // namespace perks
