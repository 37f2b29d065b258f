// The way into a fight, as the player sees it: the choice of a defender, the free wall, and the upper edge while the fight goes on.
#include <cmath>
#include <cstdlib>
#include "base/text.h"
#include "engine/tree/tree.h"
#include "game/fight/active_hero.h"
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/battlefield.h"
#include "game/fight/bunker.h"
#include "game/fight/casting.h"
#include "game/fight/challenges.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/hero_stats.h"
#include "game/fight/maps/battle_map.h"
#include "game/fight/waves.h"
#include "game/fight/zombie_legs.h"
#include "game/hub/game.h"
#include "game/hub/pause_menu.h"
#include "game/hub/places.h"
#include "game/hud/boss_aura_card.h"
#include "game/hud/card_swap_page.h"
#include "game/hud/field_card_face.h"
#include "game/hud/field_hud.h"
#include "game/hud/stat_glyph.h"
#include "game/look/ui_theme.h"
#include "game/rules/player_profile.h"
#include "game/run/defender_page.h"
#include "game/run/journey.h"
#include "game/run/run_life.h"
#include "game/settings/user_settings.h"
#include "stage/grown_hero.h"
#include "stage/snap.h"

namespace {

// A player who owns a few cards, before the first stage. THEME=honey_dark snap …: any of these pages in another theme.
Game& begin(Item& page, std::string_view theme = ui_theme::DEFAULT, const char* stage = "stage_01") {
  page.scale = {1, 1}, page.position = {};  // the game fits itself into the window
  const char* asked = std::getenv("THEME");
  ui_theme::apply(asked ? asked : theme);
  Game& game = page.add<Game>();
  struct Card { const char *hero, *tier; };
  for (Card card : {Card{"saki", "ur"}, Card{"lucas", "sr"}, Card{"emily", "rare"}, Card{"rose", "ssr"}, Card{"marry", "uncommon"}}) {
    game.profile->state.push("owned_heroes", card.hero);
    game.profile->state.set("cards", card.hero, dict_of(card.tier, 1));
  }
  game.kind.stage_id = stage;
  game.map_id = game.content["stages"][stage]["map_id"].text();
  game.map_profile = battle_map::published(game.map_id);
  active_hero::refresh(game);
  game.add<Battlefield>(game);
  game.add<FieldHud>(game);
  return game;
}

void fight(Game& game, double seconds) {
  battle_setup::prepare(game);
  game.rng.seed(5);
  game.art_rng.seed(5);
  waves::begin(game);
  for (double time = 0; time < seconds; time += 1.0 / 30) battle::step(game, 1.0 / 30);
}

// Struck, and with a level of wood on the field.
void trouble(Game& game) {
  fight(game, 45);
  game.run.hp *= 0.28;
  challenges::summon(game, "wood");
  challenges::summon(game, "exp");
  game.fight.dealt = {48200, 61000, 0, 0, 0, 2100};
  game.fight.dealt_magical = {0, 0, 23000, 0, 0, 0};
}
void end(Game& game, bool won, double seconds = 45) {
  game.kind.reward_eligible = true;
  fight(game, seconds);
  game.run.run_id = "snap";
  after(game, 0, [&game, won] { run_life::finish(game, won); });
}

}  // namespace

SNAP_PAGE("defenders") {
  Game& game = begin(page);
  game.hero_id = "saki";
  defender_page::open(game);
}
SNAP_PAGE("defenders_dark") {
  Game& game = begin(page, "honey_dark");
  game.hero_id = "rose";
  defender_page::open(game);
}
// The pointer rests on a card.
SNAP_PAGE("defenders_lore") {
  Game& game = begin(page);
  defender_page::open(game);
  after(game, 0.4, [&page] {
    InputEvent move;
    move.at = page.tree().size() * Vec2(0.5, 0.42);
    page.tree().send(move);
  });
}
// The wheel turns, for those who look at it in motion.
SNAP_PAGE("defenders_turning") {
  Game& game = begin(page);
  defender_page::open(game);
  after(game, 0.6, [&game] { defender_page::choose(game, "saki"); });
}
SNAP_PAGE("free_wall") { begin(page); }
SNAP_PAGE("field_trouble") { trouble(begin(page)); }
SNAP_PAGE("menu_in_run") {
  Game& game = begin(page);
  fight(game, 45);
  pause_menu::menu(game);
}
SNAP_PAGE("quit_in_run") {
  Game& game = begin(page);
  fight(game, 20);
  pause_menu::confirm_quit(game);
}
SNAP_PAGE("restart_run") {
  Game& game = begin(page, "honey_dark");
  fight(game, 20);
  pause_menu::confirm_restart(game);
}
SNAP_PAGE("run_won") { end(begin(page), true); }
SNAP_PAGE("run_lost") { end(begin(page), false); }
// With pick axes that were never used, and before a sector that asks for more power.
SNAP_PAGE("run_won_unused") {
  Game& game = begin(page);
  game.profile->state.set("pick_axes", 86);
  end(game, true);
}
SNAP_PAGE("run_won_sector") {
  Game& game = begin(page);
  game.profile->state.set("pick_axes", 86);
  game.profile->state.set("cleared", "stage_01", 4);
  game.kind.difficulty_floor = 5;
  end(game, true, 12);
}
SNAP_PAGE("run_lost_unused") {
  Game& game = begin(page, ui_theme::DEFAULT, "stage_02");
  game.profile->state.set("pick_axes", 86);
  end(game, false, 12);
}

// The first half minute of each stage as the player sees it: snap mission_desert --seconds 0 --film 30 --out FOLDER
namespace {

Game& mission(Item& page, const char* stage, const char* hero, double seconds = 0, bool hunt = false) {
  Game& game = begin(page, ui_theme::DEFAULT, stage);
  game.kind.boss_mode = hunt;
  game.hero_id = hero;
  fight(game, 0);
  grow_for_stage(game);
  for (double time = 0; time < seconds; time += 1.0 / 30) {
    game.run.hp = game.stats[Stat::MAX_HP];  // whatever happens before somebody looks
    battle::step(game, 1.0 / 30);
  }
  return game;
}

}  // namespace

// The boss of a wave falls, and the next wave begins; with the last one the mission is won.
void fell_boss(Game& game, int wave) {
  game.run.wave_index = wave;
  game.run.wave_time = 0;
  battle::step(game, 0.01);
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.boss) game.fight.enemies.remove(enemy);
    enemy.at.x = 640;
    enemy.hp = 20;
  }
}

SNAP_PAGE("mission_boss") { fell_boss(mission(page, "stage_01", "jane", 30), 0); }
SNAP_PAGE("mission_won") { fell_boss(mission(page, "stage_04", "john", 30), 3); }
// Plain zombies stand in for the monsters of stages without own ones. Here they walk on legs of their own.
SNAP_PAGE("zombies_walk") {
  Game& game = mission(page, "stage_01", "jane");
  static MonsterCast cast;
  cast = breeds::cast_of("stage_none");
  for (Breed& breed : cast.regular) breed.legs = zombie_legs::kind_of(breed.sheet);
  game.fight.enemies.clear();
  game.fight.monsters = &cast;
  game.fight.hero.muzzle.x = -9999;  // nobody shoots
  for (int i = 0; i < 8; i++) {
    Enemy& enemy = waves::spawn(game);
    enemy.at = {560 + 90 * float(i), 330 + 55 * float(i % 4)};
  }
}
SNAP_PAGE("mission_lost") {
  Game& game = mission(page, "stage_01", "steve", 0);
  for (int i = 0; i < 5; i++) {
    Enemy& enemy = waves::spawn(game);
    enemy.at = {float(enemy.stop_x) + 60 + 12 * float(i), 320 + 45 * float(i)};
    enemy.hp = enemy.max_hp = 1e5;
  }
  after(game, 0.6, [&game] { bunker::strike(game, 1e9, false); });
}
// A wall that is struck until little of it is left, and healed. WALL=stage_04/lucas: there, and with him. Film it: --film 16.
SNAP_PAGE("wall_falls_and_heals") {
  const char* asked = std::getenv("WALL");
  const std::vector<std::string> words = text::split(asked ? asked : "stage_01/jane", "/");
  Game& game = mission(page, words[0].c_str(), words[1].c_str(), 20);
  run_items::add(game, *run_shop::find("green_potion"));
  struct Turn { double at, share; };
  for (const Turn& turn : {Turn{1, 0.8}, {2, 0.62}, {4, 0.45}, {6, 0.28}, {10, 0.4}, {12, 0.6}, {14, 0.8}}) {
    after(game, turn.at, [&game, turn] { game.run.hp = game.stats[Stat::MAX_HP] * turn.share; });
  }
}
SNAP_PAGE("mission_desert") { mission(page, "stage_01", "jane"); }
SNAP_PAGE("mission_city") { mission(page, "stage_02", "kenny"); }
SNAP_PAGE("mission_school") { mission(page, "stage_03", "charlotte"); }
SNAP_PAGE("mission_harbour") { mission(page, "stage_04", "lucas"); }
SNAP_PAGE("mission_hospital") { mission(page, "stage_05", "saki"); }
namespace {

class Healer : public Node {
 public:
  explicit Healer(Game& game) : game_(game) {}

 protected:
  void update(double) override { game_.run.hp = std::max(game_.run.hp, game_.stats[Stat::MAX_HP] / 2); }

 private:
  Game& game_;
};

}  // namespace

// MISSION=stage_04/lucas/75: that stage with that hero, who cannot fall, after so many seconds; "boss" behind them: its boss stands there. Film it.
SNAP_PAGE("mission") {
  const char* asked = std::getenv("MISSION");
  const std::vector<std::string> words = text::split(asked ? asked : "stage_04/lucas/75", "/");
  Game& game = mission(page, words[0].c_str(), words[1].c_str(), std::atof(words[2].c_str()));
  game.gains.economy.held = {900, 300, 400};
  game.add<Healer>(game);
  if (words.size() < 4) return;
  game.run.wave_time = 0;
  battle::step(game, 0.01);
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.boss) enemy.at.x += 300;                // so that the hero shoots at the boss
    else enemy.at.x = float(enemy.stop_x) + 20, enemy.attack /= 5;
  }
}

// BOSS=stage_03/lucas: the boss of that stage is about to come into the picture. BOSS=stage_03/lucas/hunt: it is hunted. BOSS=stage_03/lucas/cards: while cards lie open.
SNAP_PAGE("boss_comes") {
  const char* asked = std::getenv("BOSS");
  const std::vector<std::string> words = text::split(asked ? asked : "stage_01/jane", "/");
  const std::string more = words.size() > 2 ? words[2] : "";
  const bool hunt = more == "hunt";
  Game& game = mission(page, words[0].c_str(), words[1].c_str(), hunt ? 0 : 100, hunt);
  game.run.wave_time = 0;
  battle::step(game, 0.01);
  const auto comes = [&game] {
    for (const Enemy& enemy : game.fight.enemies) if (enemy.boss) return aim(enemy, true).x > 1290;
    return false;
  };
  while (comes()) {
    game.run.hp = game.stats[Stat::MAX_HP];
    battle::step(game, 1.0 / 30);
  }
  if (more == "cards") field_cards::open_draw(game);
  game.add<Healer>(game);
}

SNAP_PAGE("field_hud") { fight(begin(page), 45); }
SNAP_PAGE("hero_stats") {
  Game& game = begin(page);
  fight(game, 45);
  places::open(game, "hero_stats");
}
SNAP_PAGE("boss_aura") {
  Game& game = begin(page);
  fight(game, 45);
  after(game, 0.1, [&game] { boss_aura_card::open(game, 0.2); });
}
// A skill's card, another that waits, and one that casts itself.
SNAP_PAGE("skill_card") {
  Game& game = begin(page);
  fight(game, 45);
  game.fight.weapon.cooldowns[2] = 6.4;
  casting::toggle(game, 2);
  after(game, 0.4, [&page] {
    InputEvent move;
    move.at = page.tree().size() * Vec2(0.33, 0.86);
    page.tree().send(move);
  });
}
// Everything at once that a player can choose from.
Game& choices(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = begin(page, theme);
  fight(game, 45);
  RunGains& gains = game.gains;
  gains.economy.held = {900, 300, 1500};
  for (const char* id : {"courier_motor", "courier_satchel", "yard_dumbbell"}) {
    const size_t card = field_card_data::find(id)->place;
    gains.cards.open = gains.cards.paid = true;
    gains.cards.offers = {card};
    field_cards::choose(game, card);
  }
  for (const ShopItem& item : run_shop::items()) if (item.in_bag() && item.id != "lucky_bag") run_items::add(game, item);
  field_cards::open_draw(game);
  gains.cards.offers = {field_card_data::find("dawn_lantern")->place, field_card_data::find("courier_goggles")->place, field_card_data::find("hunter_trophy")->place};
  return game;
}
SNAP_PAGE("choices") { choices(page); }
SNAP_PAGE("choices_dark") { choices(page, "honey_dark"); }
// Whoever has reached the highest level learns nothing more from a card or a book.
SNAP_PAGE("choices_learned") {
  Game& game = choices(page);
  game.run.level = game.fight.max_level;
  game.gains.economy.offers[0] = {run_shop::find("exp_book")};
  game.gains.cards.offers[0] = field_card_data::find("dawn_journal")->place;
}
// A beam is never loaded, and hits no head.
SNAP_PAGE("choices_in_vain") {
  Game& game = choices(page);
  game.fight.weapon.unlimited = true;
  game.gains.cards.offers[0] = field_card_data::find("courier_satchel")->place;
}
// The pointer rests on a card that still has to see kills.
SNAP_PAGE("card_tip") {
  Game& game = choices(page);
  field_cards::hide_draw(game);
  after(game, 0.4, [&page] {
    InputEvent move;
    move.at = page.tree().size() * Vec2(0.877, 0.722);
    page.tree().send(move);
  });
}
// Everything works on the hero at once, and the pointer rests on what the cards give.
SNAP_PAGE("buff_card") {
  Game& game = choices(page);
  for (size_t i = 0; i < game.gains.items.bag.size(); i++) run_items::use(game, i);
  for (const ShopItem& item : run_shop::items()) if (item.use == ShopItem::BOOK) for (int i = 0; i < 3; i++) run_items::add_book(game, item);
  field_cards::hide_draw(game);
  game.gains.perks.kills = perks::kills_needed();
  for (const Perk& perk : perks::all()) if (perk.id == "battle_trance") game.gains.perks.offer = {&perk};
  perks::choose(game, 0);
  after(game, 0.4, [&page, &game] {
    const Control& bar = *game.find<Control>("RunBuffBar");
    const Control& icon = *bar.children()[bar.children().size() / 2]->as_control();
    InputEvent move;
    move.at = page.tree().size() * (bar.position + icon.position + icon.size / 2) / Game::CANVAS;
    page.tree().send(move);
  });
}
// They are taken one after another, and a skill is ready again: snap choices_taken --seconds 0.5 --film 1.5 --out FOLDER
SNAP_PAGE("choices_taken") {
  Game& game = choices(page);
  game.fight.weapon.cooldowns[2] = 1;
  after(game, 0.6, [&page] { page.find<Button>("StatChoice0")->press(); });
  after(game, 1, [&page] { page.find<Button>("CardOffer_hunter_trophy")->press(); });
}
// What a player can call for: a bonus for many kills, a boss for Wood.
SNAP_PAGE("calls_ready") {
  Game& game = begin(page);
  fight(game, 45);
  game.gains.perks.kills = perks::kills_needed();
  game.fight.challenges.wood_level = game.fight.challenges.boss_every;
}
SNAP_PAGE("perk_choice") {
  Game& game = begin(page);
  fight(game, 45);
  game.gains.perks.kills = perks::kills_needed();
  perks::open(game);
}
// The signs of all stats that a new level can bring.
SNAP_PAGE("level_signs") {
  Game& game = begin(page);
  fight(game, 1);
  float y = 100, x = 400;
  for (const stat_table::Row& row : stat_table::all()) {
    game.add<Drawing>([stat = row.id, at = Vec2(x, y)](Canvas& canvas) { stat_glyph::badge(canvas, stat, at, 26); }).z = 97;
    x += 70;
    if (x > 1000) x = 400, y += 80;
  }
}
SNAP_PAGE("candy_choice") {
  Game& game = begin(page);
  fight(game, 45);
  run_items::add(game, *run_shop::find("tri_candy"));
  run_items::use(game, 0);
}
namespace {
void fill_slots(Game& game) {
  for (const char* id : {"courier_motor", "courier_satchel", "courier_goggles", "yard_dumbbell", "dawn_lantern", "hunter_trophy", "choir_horn", "eagle_scope"}) {
    const size_t card = field_card_data::find(id)->place;
    game.gains.cards.open = game.gains.cards.paid = true;
    game.gains.cards.offers = {card};
    field_cards::choose(game, card);
  }
}
void replace_a_card(Game& game) {
  fight(game, 45);
  fill_slots(game);
  game.gains.cards.open = true;
  card_swap_page::open(game, field_card_data::find("choir_chime")->place);
}
}  // namespace
SNAP_PAGE("card_swap") { replace_a_card(begin(page)); }
// One is chosen, and the pointer rests on another.
SNAP_PAGE("card_swap_chosen") {
  Game& game = begin(page);
  replace_a_card(game);
  after(game, 0.6, [&page] {
    const Vec2 window = page.tree().size(), chosen = window * Vec2(0.404, 0.417), other = window * Vec2(0.584, 0.417);
    page.tree().send({.kind = InputEvent::MOVE, .at = chosen});
    for (auto kind : {InputEvent::PRESS, InputEvent::RELEASE}) page.tree().send({.kind = kind, .at = chosen, .button = PointerButton::LEFT});
    page.tree().send({.kind = InputEvent::MOVE, .at = other});
  });
}
SNAP_PAGE("run_cards") {
  Game& game = begin(page);
  fight(game, 45);
  fill_slots(game);
  places::open(game, "run_cards");
}
// A card by itself, large enough to be read, with and without its tale.
SNAP_PAGE("large_cards") {
  Game& game = begin(page);
  fight(game, 45);
  fill_slots(game);
  Panel& body = game.open_modal("CARD INVENTORY", 560, 900);
  float x = 30;
  for (const char* id : {"camp_sawmill", "market_strongbox", "yard_dumbbell"}) {
    field_card_face::add(game, body, {x, 90, 260, 260}, *field_card_data::find(id), true);
    x += 290;
  }
}
// A quiet wall, and somebody who has never called for more monsters.
void quiet(Game& game) {
  fight(game, 160);
  game.run.hp = game.stats[Stat::MAX_HP];
}
SNAP_PAGE("quiet_wall") { quiet(begin(page)); }
SNAP_PAGE("quiet_wall_dark") { quiet(begin(page, "honey_dark")); }
// The pointer rests on what a challenge promises.
SNAP_PAGE("challenge_tip") {
  Game& game = begin(page);
  fight(game, 45);
  after(game, 0.4, [&page] {
    InputEvent move;
    move.at = page.tree().size() * Vec2(0.68, 0.07);
    page.tree().send(move);
  });
}
SNAP_PAGE("shop_offer") {
  Game& game = begin(page);
  fight(game, 45);
  after(game, 0.4, [&page] {
    InputEvent move;
    move.at = page.tree().size() * Vec2(0.862, 0.86);
    page.tree().send(move);
  });
}
// PALETTE=07: the controls in one of their twelve sets of colours.
SNAP_PAGE("hud_colours") {
  Game& game = begin(page);
  const char* asked = std::getenv("PALETTE");
  game.settings->hud_colour = asked ? asked : "07";
  fight(game, 45);
}
SNAP_PAGE("field_hud_dark") { fight(begin(page, "honey_dark"), 45); }

// From the camp to the first monsters, in motion: snap first_mission --seconds 0 --film 12
namespace {

Task play(Game& game) {
  co_await seconds(0.4);
  journey::prepare_stage(game, "stage_01", 1);
  while (!game.modal || game.stage_loading) co_await next_frame();
  co_await seconds(0.6);
  defender_page::confirm(game);
  co_await seconds(0.8);
  run_life::deploy(game);
  while (!battle::on(game)) co_await next_frame();
}

}  // namespace

SNAP_PAGE("first_mission") {
  page.scale = {1, 1}, page.position = {};
  Game& game = page.add<Game>();
  after(game, 0, [&game] {
    journey::show_base(game);
    play(game);
  });
}
