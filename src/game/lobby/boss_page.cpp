#include "game/lobby/boss_page.h"
#include <cmath>
#include "base/clocks.h"
#include "base/frame.h"
#include "base/maths.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "game/fight/maps/battle_map.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/means.h"
#include "game/look/on_art.h"
#include "game/look/ornaments.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_backdrop.h"
#include "game/look/warm_glass.h"
#include "game/rules/boss_parts.h"
#include "game/rules/combat_power.h"
#include "game/rules/daily_status.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"
#include "game/run/journey.h"

namespace boss_page {
namespace {

constexpr Vec2 SIZE{1100, 636};
constexpr float LEFT = 20, WIDE = 540;                 // the column of words; the boss has the rest
constexpr Color NIGHT = rgb(0x1d1430), GLASS{0.09, 0.06, 0.17, 0.62}, RIM = rgb(0xcbb8f5, 0.4);
constexpr Color WON = rgb(0x9be7a8), REFUSED = rgb(0xff9a8a), RESTING = rgb(0xb9b4c6);

// How the hunt of one boss stands today.
struct Hunt {
  Hunt(const Value& state, std::string of)
      : stage(std::move(of)), boss(expedition_rules::boss(stage)), cleared(int(state["cleared"][stage].whole())),
        waits(expedition_rules::boss_available(state, stage)), full(expedition_rules::full(state)),
        won(state["boss_wins"][stage].text() == progression_rules::day()) {}

  std::string stage;
  Value boss;
  int cleared;                                         // floors of its sector
  bool waits, full, won;                               // it can be hunted; no room for what it gives; it was beaten today
  bool found() const { return cleared >= progression_rules::FLOORS; }
  bool returns() const { return found() && !waits; }   // at midnight
};

Text next_step(const Hunt& hunt) {
  if (hunt.full) return "Stash full / clear items";
  if (hunt.waits) return "Prepare";
  if (!hunt.found()) return "Clear Diff 5 first";
  return exact(Text("Respawns in").shown() + " " + daily_status::countdown());
}

Panel& slab(Node& parent, Rect at) {
  BoxStyle style = BoxStyle::flat(GLASS, 18);
  style.border = RIM;
  style.border_width = {2, 1, 1, 1};
  Panel& made = parent.add<Panel>(style);
  made.place(at);
  return made;
}

Label& soft(Game& game, Node& parent, Text words, Rect at, int size, Across across = Across::LEFT) {
  Label& label = game.label(parent, std::move(words), at, size, on_art::SOFT).aligned(across);
  on_art::ink(label, 2);
  thai_wrap::fit(label, size, 10, 1);
  return label;
}

// ---- the boss, behind everything ----

// The boss; where nobody has painted them, the field of their stage.
Picture backdrop(const Game& game, const std::string& stage) {
  const std::string file = ui_backdrop::boss_path(stage);
  if (!file.empty()) return pictures::load(file);
  return battle_map::field(game.content["stages"][stage]);
}

void add_backdrop(const Game& game, Panel& page, const std::string& stage) {
  BoxStyle night = page.style;
  night.fill = NIGHT;
  night.border = rgb(0xe6d9ff);
  night.glass = false;
  night.sheen = 0;
  page.style = night;
  for (const auto& child : page.children()) {
    Label* title = dynamic_cast<Label*>(child.get());
    if (!title) continue;
    title->ink = on_art::LIGHT;
    on_art::ink(*title);
  }
  const Rect inside = Rect(Vec2(), SIZE).grown(-3);
  Control& banner = named("BossBanner", page.add<Control>());
  banner.put_at(0);
  banner.place(inside);
  banner.clips = true;
  banner.clip_radius = 19;
  const Picture art = backdrop(game, stage);
  if (art) painted_window(banner, {Vec2(), inside.size()}, art, {0.5, 0.5}, {.radius = 19, .rim = 0, .foot = 0.3f});
  banner.add<Drawing>([size = inside.size()](Canvas& canvas) {
    constexpr Color DUSK{0.05, 0.035, 0.09};
    const Color dark = DUSK.alpha(0.82), half = DUSK.alpha(0.62), none = DUSK.alpha(0);
    const float words = size.x * 0.42f, art = size.x * 0.64f;
    canvas.gradient({0, 0, words, size.y}, dark, half, half, dark);
    canvas.gradient({words, 0, art - words, size.y}, half, none, none, half);
  });
}

// ---- how the hunt stands ----

class HuntRing : public Control {
 public:
  HuntRing(Game& game, const Hunt& hunt) : ink_(hunt.returns() ? RESTING : on_art::GOLD) {
    name = "BossRing";
    size = {176, 176};
    large_ = &on_art::words(game, *this, Text(), {18, 52, 140, 44}, 32, Across::CENTRE);
    Text below = "Fight now";
    if (hunt.returns()) {
      below = "Respawns in";
      tell_time();
    } else {
      large_->text = hunt.waits ? Text("READY") : fill(exact("%d / %d"), hunt.cleared, progression_rules::FLOORS);
      share_ = hunt.waits ? 1 : double(hunt.cleared) / progression_rules::FLOORS;
      if (!hunt.waits) below = "Diff cleared";
    }
    soft(game, *this, below, {26, 96, 124, 22}, 15, Across::CENTRE);
  }

  void tell_time() {
    share_ = double(daily_status::seconds_left()) / double(clocks::DAY);
    large_->text = exact(daily_status::countdown());
    redraw();
  }

 protected:
  void draw(Canvas& canvas) override {
    constexpr float RADIUS = 80, WIDTH = 10;
    constexpr double TOP = -maths::TURN / 4;
    const Vec2 heart = size / 2;
    canvas.disc(heart, RADIUS, Color(0.05, 0.035, 0.11, 0.55));
    canvas.ring(heart, RADIUS, WIDTH, WHITE.alpha(0.2));
    if (share_ >= 1) {
      canvas.glow(heart, RADIUS + 8, ink_.alpha(0), ink_.alpha(0.18));
      canvas.ring(heart, RADIUS, WIDTH, ink_);
    } else if (share_ > 0) {
      canvas.arc(heart, RADIUS, TOP, TOP + maths::TURN * share_, WIDTH, ink_);
    }
  }

 private:
  const Color ink_;
  double share_ = 0;
  Label* large_;
};

Text status_of(const Hunt& hunt) {
  if (hunt.full) return "Stash full / clear items";
  if (!hunt.found()) return "Clear Diff 5 first";
  return hunt.won ? Text("Defeated today") : Text("Not defeated today");
}
Text note_of(const Hunt& hunt) {
  if (!hunt.found()) return "Clear Diff 5 of this sector to unlock the hunt";
  return expedition_rules::daily_reset_enabled() ? Text("Respawns daily at midnight (UTC+7)") : Text("Win as many times as you like");
}

// How strong one should be, as the mission page says it.
void add_power(Game& game, Panel& card, const Hunt& hunt, float left) {
  constexpr float ACROSS = 170;
  const int64_t wanted = hunt.boss["power"].whole(), mine = combat_power::best(*game.profile, game.content, game.data);
  const std::string_view rating = combat_power::rating(game.data, mine, wanted);
  const Color ink = rating == "ready" ? WON : rating == "close" ? on_art::GOLD : REFUSED;
  struct Figure { const char* name; Text caption; int64_t power; Color ink; };
  for (const Figure& one : {Figure{"BossPower", "Recommended CP", wanted, on_art::LIGHT}, {"BossMyPower", "Your CP", mine, ink}}) {
    soft(game, card, one.caption, {left, 130, ACROSS - 10, 18}, 14);
    named(one.name, on_art::words(game, card, exact(combat_power::text(one.power)), {left, 147, ACROSS - 10, 28}, 20)).ink = one.ink;
    left += ACROSS;
  }
}

HuntRing& add_today(Game& game, Panel& page, const Hunt& hunt) {
  constexpr float WORDS = 204;
  Panel& card = slab(page, {LEFT, 142, WIDE, 188});
  HuntRing& ring = card.add<HuntRing>(game, hunt);
  ring.position = {10, 6};

  soft(game, card, "Today", {WORDS, 14, WIDE - WORDS - 16, 22}, 16);
  Label& shown = named("BossStatus", on_art::words(game, card, status_of(hunt), {WORDS, 36, WIDE - WORDS - 16, 34}, 24));
  shown.ink = hunt.full ? REFUSED : hunt.won ? WON : hunt.waits ? on_art::GOLD : on_art::LIGHT;
  Label& more = game.label(card, note_of(hunt), {WORDS, 70, WIDE - WORDS - 16, 42}, 16, on_art::SOFT).aligned(Across::LEFT);
  on_art::ink(more, 2);
  thai_wrap::fit(more, 16, 11, 2);
  add_power(game, card, hunt, WORDS);
  return ring;
}

// ---- what it gives ----

void add_reward(Game& game, Panel& card, int place, const std::string& icon, Text title, const std::string& amount, bool rare = false) {
  constexpr float ICON = 40, TILE = 128;
  const float x = 14 + TILE * float(place);
  if (rare) card.add<Panel>(rarity_ui::tile("sr")).place({x, 34, ICON, ICON});
  PictureArea& picture = game.picture(card, icon, Rect(x, 34, ICON, ICON).grown(rare ? -4 : 0));
  icon_visual::shadow(picture);
  picture.pointer = Pointer::STOP;
  picture.tip = title;
  thai_wrap::fit(on_art::words(game, card, exact(amount), {x + ICON + 8, 34, TILE - ICON - 20, ICON}, 20), 20, 15, 1);
  soft(game, card, std::move(title), {x, 78, TILE - 8, 20}, 14);
}

void add_rewards(Game& game, Panel& page, const Hunt& hunt) {
  Panel& card = slab(page, {LEFT, 338, WIDE, 106});
  soft(game, card, "GUARANTEED VICTORY REWARDS", {16, 8, 370, 20}, 14);
  soft(game, card, "WITH LUCK", {398, 8, 128, 20}, 14);
  auto range = [&hunt](const char* least, const char* most) { return fill(exact("%d-%d"), hunt.boss[least].whole(), hunt.boss[most].whole()).shown(); };
  add_reward(game, card, 0, "assets/items/gear/gloves_v1.png", "Glove", std::to_string(expedition_rules::MOST_GLOVES));
  add_reward(game, card, 1, item_names::icon("crystals"), "Crystals", range("crystals", "crystals_max"));
  add_reward(game, card, 2, item_names::icon("iron"), "Iron", range("iron", "iron_max"));
  const std::string part = boss_parts::icon_path(hunt.boss["monster"].text(), boss_parts::parts()[0].text());
  add_reward(game, card, 3, part, "Boss part", format::fill("%d%%", maths::round(boss_parts::config()["drop_chance"].real() * 100)), true);
}

// ---- the five of them ----

void add_boss(Game& game, Panel& page, const Value& boss, int place, bool chosen) {
  constexpr float GAP = 7, TILE = (WIDE - 4 * GAP) / 5;
  const std::string stage = boss["stage"].text();
  const Hunt hunt(game.profile->state, stage);
  const Rect at = Rect(LEFT + (TILE + GAP) * float(place), 458, TILE, 154).grown(chosen ? 3 : 0);
  Button& tile = named("BossSector_" + stage, game.button(page, Text(), at, [&game, stage] {
    game.turn_page();
    open(game, stage);
  }));
  tile.focusable = false;
  BoxStyle style = BoxStyle::flat(NIGHT, 16);
  style.border = chosen ? rgb(0xf5c65c) : WHITE.alpha(0.5);
  style.border_width = chosen ? 4 : 1.5f;
  style.shadow = chosen ? rgb(0xffc23a, 0.55) : rgb(0x0c0424, 0.4);
  style.shadow_size = chosen ? 16 : 6;
  warm_glass::color_button(tile, style, 0, 0);
  const float rim = chosen ? 4 : 1.5f;
  PaintedLook look{.radius = 16 - rim, .rim = 0, .zoom = 1.02f, .colour = hunt.found() ? 1.0f : 0.4f, .light = chosen ? 1.08f : hunt.found() ? 0.92f : 0.7f, .foot = 0.75f};
  painted_window(tile, Rect(Vec2(), at.size()).grown(-rim), ui_backdrop::boss_path(stage, true), {0.78, 0.5}, look);
  if (!hunt.found()) on_art::lock(game, tile, {at.width / 2 - 17, 48, 34, 34});
  else if (hunt.won) tick(tile, {at.width - 16, 16}, 9);
  Label& name = on_art::words(game, tile, english(boss["name"].text()), {5, at.height - 32, at.width - 10, 26}, 16, Across::CENTRE);
  if (chosen) name.ink = on_art::GOLD;
}

// ---- off to it ----

Button& add_start(Game& game, Panel& page, const Hunt& hunt) {
  const bool ready = hunt.waits;
  constexpr Rect AT{750, 546, 330, 70};
  on_art::dark_button(as(Means::BACK, game.button(page, "Back", {604, 552, 134, 60}, [&game] { game.close_modal(); }, 19)));
  if (hunt.full) return named("BossDeploy", places::button(game, page, next_step(hunt), AT, "make_room"));
  Button& prepare = named("BossDeploy", game.button(page, next_step(hunt), AT, [&game, stage = hunt.stage] { return journey::prepare_stage(game, stage, 1, true); }, ready ? 29 : 20));
  prepare.disabled = !ready;
  if (!ready) {
    on_art::dark_button(prepare);
    prepare.set_ink(::Look::DISABLED, on_art::SOFT);     // it says why
    return prepare;
  }
  warm_glass::gold_button(prepare);
  prepare.icon_width = 36;
  prepare.icon_gap = 12;
  prepare.take_focus();
  return prepare;
}

// Counts down to midnight while the boss rests. With a new day the page is built anew: it is back, and whatever was won today
// was won yesterday.
Task follow_day(Panel&, Game& game, Hunt hunt, Handle<HuntRing> ring, Handle<Button> prepare) {
  const std::string today = progression_rules::day();
  for (;;) {
    const double now = clocks::unix_time();
    co_await seconds(std::floor(now) + 1 - now);
    if (progression_rules::day() != today) {
      open(game, hunt.stage);
      co_return;
    }
    if (!hunt.returns()) continue;
    if (ring) ring->tell_time();
    if (prepare) prepare->text = next_step(hunt);
  }
}

}  // namespace

void open(Game& game, const std::string& stage) {
  game.menu_route("boss", [&game, stage] { open(game, stage); });
  Panel& page = named("BossPage", game.open_modal("BOSS", SIZE.y, SIZE.x));
  const Value bosses = expedition_rules::bosses();
  const int sector = progression_rules::sector_number(stage);
  const Hunt hunt(game.profile->state, bosses[size_t(sector - 1)]["stage"].text());
  add_backdrop(game, page, hunt.stage);
  on_art::words(game, page, capitals(english(hunt.boss["name"].text())), {LEFT + 8, 66, WIDE - 8, 46}, 38);
  const Text about = expedition_rules::daily_reset_enabled() ? Text("Single boss / no difficulty / Gold %d / retries until victory") : Text("Single boss / no difficulty / Gold %d");
  soft(game, page, fill(about, profile_progression::stage_gold(game.profile->state, hunt.stage)), {LEFT + 8, 112, WIDE - 8, 22}, 15);
  HuntRing& ring = add_today(game, page, hunt);
  add_rewards(game, page, hunt);
  for (int i = 0; i < int(bosses.size()); i++) if (i != sector - 1) add_boss(game, page, bosses[size_t(i)], i, false);
  add_boss(game, page, bosses[size_t(sector - 1)], sector - 1, true);  // it stands out over its neighbours
  follow_day(page, game, hunt, Handle(ring), Handle(add_start(game, page, hunt)));
}

places::List places_here() {
  static const places::Place LIST[] = {{"bosses", [](Game& game, const Value& with) { open(game, with["stage"].text("stage_01")); }}};
  return LIST;
}

}  // namespace boss_page
