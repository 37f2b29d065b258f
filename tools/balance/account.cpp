#include "balance/account.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/files.h"
#include "base/format.h"
#include "base/json.h"
#include "base/package.h"
#include "game/hub/game.h"
#include "game/rules/account_progression.h"
#include "game/rules/achievement_rules.h"
#include "game/rules/card_rewards.h"
#include "game/rules/collection_rules.h"
#include "game/rules/combat_power.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/farm_rules.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gear_forge.h"
#include "game/rules/gear_lock.h"
#include "game/rules/gem_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"
#include "game/rules/talent_rules.h"
#include "game/rules/weekly_rules.h"
#include "game/rules/world_boss_rewards.h"

namespace {

constexpr std::string_view FIRST_EVENING = "2027-01-04T11:00:00";  // a Monday, 18:00 in the game's zone
constexpr double AROUND_A_FIGHT = 60, DAMAGE_TEST = 45, WORLD_BOSS = 90;  // seconds, with loading and looking around
constexpr double ENDLESS = 600;                                // of battle time, after an evening's last mission
constexpr double TOO_SHORT = 600;                              // for another fight, to who keeps time
constexpr double STRONGER = 1.08;                              // than when they lost: then they try again
constexpr int DRAWS = 10, DRAWS_OF_A_QUEST = 3;
constexpr int64_t SSR_PACK = 5000, DISHES = 3, KEPT_PRODUCE = 12;
constexpr int SPARE_ROOM = 8;
constexpr int SAFE_UPGRADES = 10;                              // beyond, mithril helps
constexpr const char* CURRENCIES[] = {"coins", "crystals", "iron", "tickets", "pick_axes", "gem_fragments", "diamonds", "mithril", "aetherite", "set_stone"};

std::string stage(int sector) { return format::fill("stage_%02d", sector); }

}  // namespace

Account::Account(Game& game, const Habits& habits) : game_(game), profile_(*game.profile), habits_(habits), dice_(habits.seed) {
  clocks::drive(double(clocks::unix_time(FIRST_EVENING)));
  profile_.ensure_gear(game.content);
  profile_.grant_starter_tickets();
}

const Value& Account::state() const { return profile_.state; }
int64_t Account::power() const { return combat_power::hero(profile_, game_.content, hero_, game_.data); }
int64_t Account::won(int sector) const { return state()["cleared"][stage(sector)].whole(); }

int64_t Account::held(const std::string& currency) const {
  if (currency == "diamonds") return outpost_shop::cash_total(state());
  return inventory_rules::catalog().has(currency) ? inventory_rules::count(state(), currency) : state()[currency].whole();
}

Account::Place Account::next() const {
  for (int sector = 1; sector <= progression_rules::SECTORS; sector++) if (won(sector) < progression_rules::FLOORS) return {sector, int(won(sector)) + 1};
  return {};
}

Account::Place Account::latest() const {
  int sector = 1;
  while (sector < progression_rules::SECTORS && won(sector + 1) > 0) sector++;
  return {sector, int(std::max<int64_t>(1, won(sector)))};
}

void Account::book(const char* what, const std::function<void()>& act) {
  std::map<std::string, int64_t> before;
  for (const char* currency : CURRENCIES) before[currency] = held(currency);
  act();
  for (const char* currency : CURRENCIES) {
    const int64_t more = held(currency) - before[currency];
    if (more > 0) came_[what][currency] += more;
    if (more < 0) went_[what][currency] -= more;
  }
}

// ---- the evening ----

Value Account::day() {
  const double began = clocks::unix_time();
  day_++;
  hunts_ = 0;
  fights_ = Value::list();
  came_.clear();
  went_.clear();
  left_ = habits_.minutes * 60 + (habits_.keeps_time ? std::min(0.0, left_) : 0);
  state_rules::initialize(profile_.state);
  manage();
  if (habits_.online) book("world boss", [this] { fight_world_boss(); });
  while (left_ > (habits_.keeps_time ? TOO_SHORT : 0)) fight();
  clocks::advance(began + clocks::DAY - clocks::unix_time());
  return told();
}

void Account::pass(double seconds) {
  left_ -= seconds;
  clocks::advance(seconds);
}

// One hunt an evening, then something new. Who lost there hunts on for what makes them stronger, or plays again what they have won.
void Account::fight() {
  make_room();
  int open = 0;
  for (int sector = 1; sector <= progression_rules::SECTORS; sector++) if (expedition_rules::boss_available(state(), stage(sector))) open = sector;
  const Place wanted = next();
  if (open && hunts_++ == 0) beaten_ = hunt(open) ? open : std::max(beaten_, open - 1);
  else if (wanted.sector && double(power()) >= dares_at_) dares_at_ = mission(wanted) ? 0 : double(power()) * STRONGER;
  else if (beaten_) hunt(beaten_);
  else mission(latest());
  manage();
}

rehearsal::Outcome Account::play(const std::string& place, rehearsal::Run run) {
  run.hero = hero_;
  run.seed = habits_.seed * 100'000 + uint64_t(++runs_);
  run.earns = true;
  const int64_t strength = power();
  const rehearsal::Outcome end = rehearsal::play(game_, run);
  fights_.push(dict_of("place", place, "won", end.won, "seconds", end.seconds, "health", end.least_health, "hunted", end.hunted, "power", strength));
  return end;
}

void Account::keep(const std::string& place, Value record) const {
  if (habits_.keeps.empty()) return;
  record.set("active_hero_id", hero_);
  files::save(format::fill("%s/%s-%d.json", habits_.keeps, place, int64_t(habits_.seed)), json::write(record));
}

bool Account::mission(Place place) {
  const std::string name = format::fill("%d-%d", place.sector, place.floor);
  const Value before = state();
  const bool known = won(place.sector) >= place.floor, last = left_ < habits_.minutes * 60 / 2;
  const double endless = last ? ENDLESS : 0;
  rehearsal::Run run = habits_.fights;
  run.stage = stage(place.sector);
  run.floor = place.floor;
  run.endless = endless;
  run.calls = run.calls && (known || dares_at_ == 0);  // who has lost there calls for nobody the next time
  rehearsal::Outcome end;
  book("missions", [&] { end = play(name, run); });
  if (end.won && !known) keep(name, before);
  pass(end.seconds / (known ? 2 : 1) + AROUND_A_FIGHT + (end.won ? DAMAGE_TEST + endless / 2 : 0));  // what was won before runs at twice the speed
  return end.won;
}

bool Account::hunt(int sector) {
  rehearsal::Run run = habits_.fights;
  run.stage = stage(sector);
  run.hunt = true;
  rehearsal::Outcome end;
  book("hunts", [&] { end = play(format::fill("hunt %d", sector), run); });
  pass(end.seconds + AROUND_A_FIGHT);
  return end.won;
}

void Account::fight_world_boss() {
  const std::string today = progression_rules::day();
  for (int i = 0; i < world_boss_rewards::TRIES; i++) {
    progression_rules::add_daily(profile_.state, "world", 1);
    world_boss_rewards::claim(profile_, today, i, i + 1);
    pass(WORLD_BOSS);
  }
}

// ---- between fights ----

bool Account::uses(std::string_view page) const { return habits_.uses.empty() || habits_.uses.find(page) != std::string::npos; }

void Account::manage() {
  book("claims", [this] { claim(); });
  book("draws", [this] { draw_cards(); });
  if (uses("gems")) book("gems", [this] { dig_gems(); });
  if (uses("combining")) for (const char* mode : {"cards", "monsters"}) combine(mode);
  if (uses("book")) for (const char* category : {"Cards", "Materials", "Monsters"}) collection_rules::register_all(profile_, category);
  if (std::string best = combat_power::best_hero(profile_, game_.content, game_.data); best != hero_) {
    hero_ = std::move(best);
    tried_on_.clear();
  }
  if (uses("heroes")) book("hero cards", [this] { while (profile_progression::enhance(profile_, hero_)) {} });
  if (uses("talents")) learn();
  wear();
  if (uses("forge")) book("gear", [this] { forge(); });
  if (uses("garden")) book("garden", [this] { tend_garden(); });
  if (uses("packs")) book("packs", [this] { buy_packs(); });
}

void Account::claim() {
  for (bool weekly : {false, true}) profile_progression::claim_all(profile_, weekly);
  for (const auto& chest : progression_rules::DAILY_POINT_REWARDS) profile_progression::claim_daily_points(profile_, chest.points);
  for (int step : weekly_rules::MILESTONES) weekly_rules::claim_progress(profile_, step);
  pass_rules::claim(profile_);
  for (int sector = 1; sector <= progression_rules::SECTORS; sector++)
    for (int floor = 1; floor <= progression_rules::FLOORS; floor++)
      for (size_t i = 0; i < achievement_rules::MILESTONES.size(); i++) achievement_rules::claim(profile_, stage(sector), floor, int(i));
  for (const char* category : {"heroes", "account"})
    for (const std::string& id : achievement_rules::milestone_ids(category)) achievement_rules::claim_milestone(profile_, game_.content, id);
}

// Ten at a time, and what the day's quest still asks for.
void Account::draw_cards() {
  const Value config = package::document("data/gacha.json");
  while (held("tickets") >= DRAWS && !profile_.draw_cards(game_.content, config, DRAWS, dice_).empty()) {}
  const int64_t missing = DRAWS_OF_A_QUEST - state()["daily"]["draws"].whole();
  if (missing > 0 && held("tickets") >= missing) profile_.draw_cards(game_.content, config, int(missing), dice_);
  for (const char* box : {"rare_sr", "ssr"}) {
    const int64_t packs = std::min<int64_t>(pass_rules::MAX_PACKS, held(std::string("card_box_") + box));
    if (packs > 0) pass_rules::open_box(profile_, game_.content, box, dice_, int(packs));
    while (!state()["box_reveal"].empty() && pass_rules::acknowledge_box(profile_)) {}
  }
  card_rewards::claim_all(profile_);
}

// Fragments are saved for the dearest gem that helps their own hero.
void Account::dig_gems() {
  while (!gem_rules::draw(profile_, DRAWS, dice_).empty()) gem_rules::acknowledge(profile_);
  const std::string own = game_.content["heroes"][hero_]["primary_stat"].text();
  const Value gems = gem_rules::all();
  Value wish;
  for (const Value& gem : gems.items())
    if (gem["stats"].lists(own) && !state()["gems"].lists(gem["id"].text()) && gem["price"].whole() >= wish["price"].whole()) wish = gem;
  if (!wish.is_none()) gem_rules::exchange(profile_, wish["id"].text());
}

// Gear that was upgraded and is no longer worn goes last.
Value Account::to_combine(const std::string& mode, const std::string& tier) const {
  const Value pool = fusion_rules::available(profile_, game_.content, mode, tier);
  Value plain = Value::list(), upgraded = Value::list();
  for (const Value& one : pool.items()) (state()["gear"][one.text()]["level"].whole() > 0 ? upgraded : plain).push(one);
  for (const Value& one : upgraded.items()) plain.push(one);
  return plain;
}

// All that can go together: monsters only with those of their stage.
void Account::combine(const std::string& mode) {
  for (std::string_view tier : tiers::ALL) {
    const std::string id(tier);
    while (true) {
      const Value pool = to_combine(mode, id);
      std::map<std::string, Value> by_stage;
      for (const Value& one : pool.items()) by_stage.try_emplace(mode == "monsters" ? monster_cards::stage_of(one.text()) : "", Value::list()).first->second.push(one);
      bool any = false;
      for (const auto& [stage, alike] : by_stage) {
        const Value wanted = fusion_rules::quote(profile_, game_.content, mode, id, fusion_rules::pick_max(alike, mode));
        if (wanted.empty() || fusion_rules::execute(profile_, game_.content, wanted, dice_, true).empty()) continue;
        any = fusion_rules::acknowledge(profile_);
        break;                                             // what came back may belong to any of them
      }
      if (!any) break;
    }
    if (!fusion_rules::claim_guarantee_all(profile_, game_.content, mode, id, dice_).empty()) fusion_rules::acknowledge(profile_);
  }
  card_rewards::claim_all(profile_);
}

void Account::wear() {
  const Value gear = state()["gear"];
  int64_t now = power();
  for (const auto& [uid, piece] : gear.entries()) {
    if (!tried_on_.insert(uid).second) continue;
    const int64_t then = combat_power::preview_gear(profile_, game_.content, hero_, uid, game_.data);
    if (then > now && profile_.equip_gear(hero_, uid)) now = then;
  }
}

// The piece with the lowest level goes first.
void Account::forge() {
  while (true) {
    Value lowest;
    std::string which;
    const Value worn = profile_.shared_gear();
    for (const auto& [slot, uid] : worn.entries()) {
      const Value& piece = state()["gear"][uid.text()];
      if (piece["potential"].whole() == 0 || (!which.empty() && piece["level"].whole() >= lowest["level"].whole())) continue;
      lowest = piece;
      which = uid.text();
    }
    const bool mithril = lowest["level"].whole() >= SAFE_UPGRADES && held("mithril") > 0;
    if (which.empty() || gear_forge::upgrade(profile_, which, mithril, dice_).empty()) return;
  }
}

// One's own branch from its root, then the others.
void Account::learn() {
  const std::string own = game_.content["heroes"][hero_]["primary_stat"].text();
  const Value nodes = talent_rules::config()["nodes"];
  for (bool first : {true, false})
    for (const auto& [id, node] : nodes.entries())
      if ((node["branch"].text() == own) == first) while (talent_rules::unlock(profile_, id)) {}
}

// What never grew here, else the best that is known.
std::string Account::wanted_seed() const {
  const Value& farm = state()["farm"];
  const Value crops = farm_rules::config()["crops"];
  std::string best;
  for (const auto& [id, crop] : crops.entries()) {
    if (farm_rules::level(farm) < crop["level"].whole()) break;
    best = id;
    if (!farm["discovered"]["produce"].lists(id)) break;
  }
  return best;
}

void Account::tend_garden() {
  const auto act = [this](const char* command, const std::string& id = "", int index = 0, int count = 1) { return farm_rules::action(profile_, command, id, index, count, &dice_); };
  while (act("unlock", "", int(state()["farm"]["unlocked"].whole()))) {}
  act("sprinkler");
  for (int i = 0; i < state()["farm"]["unlocked"].whole(); i++) {
    const Value bed = farm_rules::view(state()["farm"], i, farm_rules::clock(profile_));
    if (bed["waiting"].flag()) act("water", "", i);
    if (!bed.empty() && !act("harvest", "", i)) continue;
    const std::string seed = wanted_seed();
    if (state()["farm"]["seeds"][seed].whole() > 0 || act("buy_seed", seed)) act("plant", seed, i);
  }
  cook();
  const Value produce = state()["farm"]["produce"];
  for (const auto& [id, count] : produce.entries()) if (count.whole() > KEPT_PRODUCE) act("sell", id, 0, int(count.whole() - KEPT_PRODUCE));
}

// Some of each dish, and the best three for the next run.
void Account::cook() {
  const Value foods = farm_rules::config()["foods"];
  int slot = 0;
  for (size_t i = foods.size(); i-- > 0;) {
    const std::string& id = foods.name_at(i);
    while (state()["farm"]["foods"][id].whole() < DISHES && farm_rules::action(profile_, "cook", id)) {}
    if (slot < farm_rules::FOOD_SLOTS && state()["farm"]["foods"][id].whole() > 0) farm_rules::action(profile_, "equip_food", id, slot++);
  }
}

void Account::buy_packs() {
  if (held("coins") < SSR_PACK) return;
  inventory_rules::exchange(profile_, "card_box_ssr", held("coins") / SSR_PACK);
  draw_cards();
}

// A full stash stops every run: what is not worn is combined, and a page is bought when that is not enough.
void Account::make_room() {
  const auto narrow = [this] { return int(state()["gear"].size()) + SPARE_ROOM > expedition_rules::capacity(state()); };
  if (narrow()) for (const char* mode : {"gear", "gloves"}) combine(mode);
  if (narrow()) book("stash", [this] { outpost_shop::buy_stash(profile_); });
}

// ---- what there is to tell ----

Value Account::told() const {
  const auto table = [](const Books& books) {
    Value all = Value::dict();
    for (const auto& [what, amounts] : books) for (const auto& [currency, amount] : amounts) all.set(what, currency, amount);
    return all;
  };
  const Place place = next();
  Value purse = Value::dict(), gear = Value::list(), strength = Value::dict();
  for (const char* currency : CURRENCIES) purse.set(currency, held(currency));
  const Value worn = profile_.shared_gear();
  for (const auto& [slot, uid] : worn.entries()) gear.push(state()["gear"][uid.text()]["level"]);
  for (const auto& [name, points] : combat_power::breakdown(profile_, game_.content, hero_, game_.data)) strength.set(name, points);
  return dict_of("day", day_, "hero", hero_, "tier", profile_.current_card_tier(hero_), "enhancement", profile_.enhancement_level(hero_), "power", power(),
                 "strength", strength, "level", account_progression::level(state()), "next", place.sector ? format::fill("%d-%d", place.sector, place.floor) : "",
                 "heroes", state()["owned_heroes"].size(), "book", state()["collections"].size(), "gems", state()["gems"].size(), "garden",
                 farm_rules::level(state()["farm"]), "pass", pass_rules::level(state()), "room", expedition_rules::capacity(state()) - int64_t(state()["gear"].size()), "gear", gear, "held", purse, "came", table(came_), "went", table(went_), "fights", fights_);
}
