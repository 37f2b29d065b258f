/*
 * Lets the player pick one owned card before a run and carries the pick on to the items page.
 * open() puts a Choice into a modal, Choice fills the wheel through the remembered filter, and the
 * wheel's faced signal redraws the details and, for an owned hero, ends in choose(). The shared
 * state is game.run.selected_defender_id: open() and a locked card clear it, choose() sets it,
 * confirm() reads it. choose() is also called by the cards themselves, so it finds the page
 * through game.modal and does without it when none is open.
 */
#include "game/run/defender_page.h"
#include "base/maths.h"
#include "base/text.h"
#include "game/fight/active_hero.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/items/items_page.h"
#include "game/look/larger_print.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "game/run/defender_wheel.h"
#include "game/run/stage_loading.h"
#include "game/run/stat_radar.h"
#include "game/sound/game_audio.h"

namespace defender_page {
namespace {

constexpr const char* FILTER = "defender_filter";      // the game remembers it from page to page
// In the order of the chips from left to right. filter() leaves the ink of the first chip alone
// and takes the others' from their attribute, so no attribute may stand at place 0.
constexpr std::array<const char*, 4> FILTERS = {"", "str", "dex", "int"};
// Fills two columns of three, downwards first: add_stats() takes the column from i / 3 and the row
// from i % 3.
constexpr std::array<Stat, 6> LISTED = {Stat::MAX_HP, Stat::DEF, Stat::CRIT, Stat::STR, Stat::DEX, Stat::INT};
constexpr double MOST_CRIT = 0.3, MOST_GROWTH = 3;     // what fills an axis: so much chance, or so many times the best hero's base

struct Tag { Color paper, ink; };
constexpr Tag TAGS[] = {{rgb(0xf0a8a0), rgb(0x5a2420)}, {rgb(0xa9d8b0), rgb(0x24452c)}, {rgb(0xa9cbf3), rgb(0x1f3350)}};  // of STR, DEX and INT

// The result indexes TAGS and HUD_COLORS without a check, so both must keep the order of
// attribute_rules::place(), and the id must be one of the three attributes.
size_t attribute_place(std::string_view id) { return attribute_rules::place(stat_of(id)); }

// Both must hold: a hero that the save still lists but the content no longer has counts as not
// owned, so nobody looks up an entry that is not there.
bool owns(const Game& game, const std::string& hero) { return game.content["heroes"].has(hero) && game.profile->state["owned_heroes"].lists(hero); }

// ---- who is on the wheel ----

bool passes(const Value& hero, const std::string& filter) { return filter.empty() || attribute_rules::primary(hero) == filter; }

// The player's own first.
std::vector<std::string> heroes_for(const Game& game, const std::string& filter) {
  // Within each group the order of the content stays. With A, B, C in the content and only B
  // owned, the wheel gets B, A, C.
  std::vector<std::string> own, others;
  for (auto [id, hero] : game.content["heroes"].entries()) if (passes(hero, filter)) (owns(game, id) ? own : others).push_back(id);
  own.insert(own.end(), others.begin(), others.end());
  return own;
}

// The hero in use, else "jane", else the first of the owned list that the content knows. With none
// of these the answer is empty, and the wheel falls back to its first card.
std::string first_choice(const Game& game) {
  for (const std::string& hero : {game.hero_id, std::string("jane")}) if (owns(game, hero)) return hero;
  for (const Value& hero : game.profile->state["owned_heroes"].items()) if (owns(game, hero.text())) return hero.text();
  return "";
}

// ---- what a card can do ----

double fills_axis(const Game& game, Stat stat) {
  // Divides a stat in shares_of(). The best base is sought among all heroes, owned or not, so the
  // axes mean the same on each card: with a best base of 120 an axis is full at 360, and 180
  // reaches half way. Starting from 1 keeps the divisor above zero when no hero has the stat.
  if (stat == Stat::CRIT) return MOST_CRIT;
  double best = 1;
  for (auto [id, hero] : game.content["heroes"].entries()) best = std::max(best, hero["base_stats"][name_of(stat)].real());
  return MOST_GROWTH * best;
}

// Shares are not capped here: a crit chance of 0.15 gives 0.5, one of 0.45 gives 1.5.
StatRadar::Shares shares_of(const Game& game, const Stats& stats) {
  StatRadar::Shares shares;
  for (size_t i = 0; i < shares.size(); i++) shares[i] = stats[StatRadar::AXES[i]] / fills_axis(game, StatRadar::AXES[i]);
  return shares;
}

std::string caption_of(Stat stat) { return stat == Stat::MAX_HP ? "HP" : text::upper(name_of(stat)); }
// Crit is kept as a fraction, so 0.12 is shown as 12%; the other stats are rounded to whole
// numbers.
std::string shown(Stat stat, double value) {
  return stat == Stat::CRIT ? format::fill("%d%%", maths::round(value * 100)) : format::grouped(maths::round(value));
}

// The weapon knows only the id of its category, so the categories are searched for its display
// name. When none matches, the brackets stay empty.
std::string weapon_words(const Game& game, const Value& hero) {
  const Value& weapon = game.content["weapons"][hero["weapon_id"].text()];
  std::string kind;
  for (const Value& category : game.content["documents"]["weapons"]["categories"].items())
    if (category["id"].text() == weapon["category_id"].text()) kind = english(category["display_name"].text()).shown();
  return format::fill("%s (%s)", english(weapon["display_name"].text()).shown(), kind);
}

// For example DEX, at i = 4, stands in column 1, row 1: x = 752, y = 57. The hero's primary
// attribute is found by name and takes the card's tint. The thin line is left out beneath the last
// row of each column.
void add_stats(Game& game, Panel& info, const Stats& stats, std::string_view primary, Color tint) {
  for (size_t i = 0; i < LISTED.size(); i++) {
    const float x = 552 + 200 * float(i / 3), y = 17 + 40 * float(i % 3);
    const bool leads = name_of(LISTED[i]) == primary;
    game.label(info, english(caption_of(LISTED[i])), {x, y, 70, 30}, game.print(17), Game::INK_MUTED).aligned(Across::LEFT);
    game.heading(info, exact(shown(LISTED[i], stats[LISTED[i]])), {x + 70, y, 104, 30}, 21, leads ? inked(tint.darker(0.12)) : Game::INK).aligned(Across::RIGHT);
    if (i % 3 < 2) info.add<ColorArea>(Game::INK.alpha(0.1)).place({x, y + 34, 174, 1.5});
  }
}

void add_name(Game& game, Panel& info, const std::string& id, const Value& hero, const std::string& tier, bool owned) {
  const std::string& attribute = attribute_rules::primary(hero);
  const Tag& tag = TAGS[attribute_place(attribute)];
  game.heading(info, exact(hero["display_name"].text()), {28, 10, 320, 46}, 34);
  // max() keeps a negative place from turning into a huge index; such a tier gets the first
  // letter.
  pill(game, info, {28, 62, 58, 26}, exact(tier == "uncommon" ? "UC" : std::string(tiers::LETTERS[size_t(std::max(0, tiers::place(tier)))])), rgb(0xf2d29a), warm_glass::HONEY_INK, game.print(15), CLEAR);
  pill(game, info, {94, 62, 58, 26}, exact(text::upper(attribute)), tag.paper, tag.ink, game.print(15), CLEAR);
  const Rect beside{166, 62, 178, 26};
  if (owned) {
    const std::string power = combat_power::text(combat_power::card(*game.profile, game.content, id, game.data));
    Label& label = named("DefenderCardCP", game.label(info, fill(both("Card CP %s", "CP การ์ด %s"), power), beside, game.print(17))).aligned(Across::LEFT);
    label.pointer = Pointer::PASS;
    label.tip = "CP of this card alone, without equipment or account bonuses.";
  } else {
    game.label(info, "Locked", beside, game.print(15), Game::INK_MUTED).aligned(Across::LEFT);
  }
  const bool small = game.is_small();                  // there the words need more of the box
  // `name` is where the weapon's words begin. Their width is 308 - name, so they end at 308 on
  // either layout: 88 + 220 or 74 + 234.
  const float high = small ? 50 : 40, name = small ? 88 : 74;
  Panel& box = well(info, {28, small ? 94 : 98, 316, high}, 14);
  game.label(box, "Weapon", {14, 0, name - 14, high}, game.print(13), Game::INK_MUTED).aligned(Across::LEFT);
  Label& weapon = game.label(box, exact(weapon_words(game, hero)), {name, 0, 308 - name, high}, 17).aligned(Across::LEFT);
  weapon.clipped = true;
  weapon.pointer = Pointer::PASS;
  // The label is clipped, so the tip holds the whole text; it is taken before fit() works on the
  // label.
  weapon.tip = weapon.text;
  thai_wrap::fit(weapon, game.print(17), 12, 2);
}

// Rebuilds the whole panel for each card faced. A hero not owned is shown with the stats of a
// common card. The old children must go before the new ones are added, and grow() comes last, when
// all the print is in place.
void show_details(Game& game, Panel& info, const std::string& id) {
  const Value& hero = game.content["heroes"][id];
  const bool owned = owns(game, id);
  const std::string tier = owned ? game.profile->current_card_tier(id) : "common";
  const Stats stats = game.profile->card_only_stats(game.content, id, tier);
  const std::string& primary = attribute_rules::primary(hero);
  const Color tint = rgb(attribute_rules::tone(stat_of(primary)));
  info.remove_children();
  add_name(game, info, id, hero, tier, owned);
  info.add<ColorArea>(Game::INK.alpha(0.14)).place({366, 16, 2, 118});
  named("DefenderStatRadar", info.add<StatRadar>(shares_of(game, stats), tint, game.print(12))).place({382, 2, 150, 146});
  add_stats(game, info, stats, primary, tint);
  larger_print::grow(info);
}

// ---- the page ----

Text question(const Game& game) {
  if (!raid::chosen(game)) return "Select one owned card to defend the bunker.";
  if (game.fight.raid.of_guild()) return both("Pick the card that fights the Guild Boss.", "เลือกการ์ดที่จะสู้กับบอสกิลด์");
  return both("Pick the card that fights the World Boss.", "เลือกการ์ดที่จะสู้กับบอสโลก");
}

// The content of the modal. `wheel` and `next` are public because choose() reaches them through
// find_kind(); both are null until build() has run.
class Choice : public Control {
 public:
  explicit Choice(Game& game) : game_(game) { cover_parent(); }

  // The order matters: filling the wheel emits `faced` at once, and face() writes to info_ and
  // next. So these are made and the signal is connected before filter() is called as the last
  // step.
  void build(Panel& body) {
    game_.label(*this, question(game_), {28, 60, 600, 26}, 17, Game::INK_MUTED);
    wheel = &add<DefenderWheel>(game_, Rect{1, 92, body.size.x - 2, 388});  // cards slide behind the page's own edge
    for (size_t i = 0; i < FILTERS.size(); i++) chips_[i] = &add_chip(i);
    add_arrow("‹", "DefenderWheelLeft", 40, -1);
    add_arrow("›", "DefenderWheelRight", 1090, 1);
    info_ = &named("DefenderInfo", sheet(*this, {24, 488, 1132, 150}));
    next = &named("DefenderNext", game_.button(*this, "Next", {980, 532, 152, 62}, [&game = game_] { confirm(game); }, 22));
    warm_glass::gold_button(*next);
    // Stays so until choose() accepts an owned hero.
    next->disabled = true;
    wheel->faced.connect([this](int which) { face(wheel->heroes()[size_t(which)]); });
    filter(first_choice(game_));
  }

  DefenderWheel* wheel = nullptr;
  Button* next = nullptr;

 protected:
  void enter() override {
    // The wheel is looked up when a key comes, not here, so enter() does not depend on build()
    // having run.
    tree().watch_keys(*this, [this](const InputEvent& event) {
      if (event.key != Key::LEFT && event.key != Key::RIGHT) return false;
      wheel->turn(event.key == Key::LEFT ? -1 : 1);
      return true;
    });
  }

 private:
  // The number on a chip counts all heroes that pass, locked ones too, as the wheel shows both.
  // The third chip, which = 2, stands at x = 864, or at 832 on a small screen.
  Button& add_chip(size_t which) {
    const std::string kind = FILTERS[which];
    int count = 0;
    for (auto [id, hero] : game_.content["heroes"].entries()) count += passes(hero, kind);
    const Text caption = fill(exact("%s  %d"), kind.empty() ? Text("All") : exact(text::upper(kind)), count);
    const Rect at = game_.is_small() ? Rect(616 + 108 * float(which), 13, 102, 50) : Rect(676 + 94 * float(which), 20, 88, 38);
    Button& chip = named("DefenderFilter_" + std::to_string(which), game_.button(*this, caption, at, [this, kind] {
      game_.marks.set(FILTER, kind);
      // The card chosen so far stays in the middle if it passes the new filter; otherwise, or when
      // a locked card had cleared the choice, the wheel faces its first card.
      filter(game_.run.selected_defender_id);
    }, game_.print(16)));
    chip.focusable = false;
    if (kind.empty()) return chip;
    chip.icon = pictures::load("assets/gems/v080/attribute_" + kind + ".png");
    chip.icon_width = 18;
    chip.icon_gap = 3;
    return chip;
  }

  void add_arrow(const char* sign, const char* name, float x, int step) {
    Button& arrow = named(name, game_.button(*this, exact(sign), {x, 262, 50, 50}, [this, step] { wheel->turn(step); }, 28));
    menu_icons::apply(arrow, sign);
    arrow.focusable = false;
    arrow.z = 20;                                       // above the cards
  }

  // Repaints the chips from the remembered mark, then refills the wheel, which selects anew
  // through `faced`. Inks are set again after apply_button(), for every look but the disabled one.
  void filter(const std::string& facing) {
    const std::string chosen = game_.marks[FILTER].text();
    for (size_t i = 0; i < FILTERS.size(); i++) {
      warm_glass::apply_button(*chips_[i], 12, FILTERS[i] == chosen);
      if (i == 0) continue;
      const Color ink = inked(rgb(attribute_rules::HUD_COLORS[attribute_place(FILTERS[i])]));
      for (Look look : ALL_LOOKS) if (look != Look::DISABLED) chips_[i]->set_ink(look, ink);
    }
    const std::vector<std::string> heroes = heroes_for(game_, chosen);
    // A filter that nobody passes leaves the cards that were there.
    if (!heroes.empty()) wheel->fill(heroes, facing);
  }

  // A locked card can be looked at but not taken: the earlier choice is dropped with it, or
  // confirm() would go on with a hero who is no longer in the middle.
  void face(const std::string& hero) {
    show_details(game_, *info_, hero);
    if (owns(game_, hero)) return choose(game_, hero);
    game_.run.selected_defender_id.clear();
    next->disabled = true;
  }

  Game& game_;
  Panel* info_ = nullptr;
  std::array<Button*, FILTERS.size()> chips_{};
};

}  // namespace

// The route is set even if the phase then keeps the page shut. The choice is cleared before
// build(), which selects a card again; cleared afterwards, it would undo that.
void open(Game& game) {
  game.menu_route("hero_select", [&game] { open(game); });
  if (game.phase != Phase::SELECT) return;
  game.run.selected_defender_id.clear();
  Panel& body = game.open_modal("CHOOSE A DEFENDER CARD", 660, 1180);
  body.add<Choice>(game).build(body);
}

void choose(Game& game, const std::string& hero) {
  if (game.phase != Phase::SELECT || !owns(game, hero)) return;
  // exchange() hands back the former choice, so warm() runs only on a change: from "jane" to
  // "jane" does nothing.
  if (std::exchange(game.run.selected_defender_id, hero) != hero) stage_loading::warm(game, hero);
  Choice* page = game.modal ? game.modal->find_kind<Choice>() : nullptr;
  if (!page) return;
  const std::vector<std::string>& heroes = page->wheel->heroes();
  const int place = int(std::find(heroes.begin(), heroes.end(), hero) - heroes.begin());
  // turn_to() emits `faced`, which leads through face() back into choose(). That inner call finds
  // facing() already at this place and does not turn again, which ends the circle. A hero whom the
  // filter hides gets the place heroes.size(), which turn_to() ignores.
  if (place != page->wheel->facing()) page->wheel->turn_to(place);
  page->next->disabled = false;
  page->next->take_focus();
}

void confirm(Game& game) {
  const std::string hero = game.run.selected_defender_id;
  if (game.phase != Phase::SELECT || hero.empty()) return;
  // When the change of hero fails, the page stays open with the choice as it was.
  if (hero != game.hero_id && !active_hero::choose(game, hero)) return;
  items_page::open(game, {.tab = items_page::Tab::STATS, .before_run = true});
}

places::List places_here() {
  static const places::Place LIST[] = {{"defenders", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace defender_page
