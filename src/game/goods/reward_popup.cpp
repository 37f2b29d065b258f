#include "game/goods/reward_popup.h"
#include "base/clocks.h"
#include "base/format.h"
#include "engine/tree/tree.h"
#include "engine/tree/tween.h"
#include "game/goods/gear_tile.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/look/claim_glow.h"
#include "game/look/dusk.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace reward_popup {
namespace {

constexpr const char *WATCHED = "reward_watch", *CARD = "RewardCard";  // the former a mark on a button
constexpr int ABOVE_PAGES = 120;
constexpr int64_t QUIET_MS = 600;                // after one popup: what comes in then belongs to it
constexpr double SHOWN = 2.8;

// Signed in, what a press brings comes with the server's answers, and one press may ask for several things: it is counted when
// nothing is asked any more. What comes later still is looked for five times in two seconds.
constexpr int LOOKS_FOR_ANSWER = 4;
constexpr double WHILE_ASKED = 0.1, BETWEEN_LOOKS = 0.5, BETWEEN_WAITS = 0.3;
constexpr int MOST_WAITS = 1200;                 // for a reveal that never ends

struct Before {
  Handle<PlayerProfile> player;
  Value held;
};

void check(Game& game, const Before& before, int attempt) {
  if (before.player.get() != game.profile.get()) return;  // somebody else has signed in: all they own is not a reward
  auto again = [&](double seconds, int next) { after(game, seconds, [&game, before, next] { check(game, before, next); }); };
  const OnlineLink* online = game.profile->online;
  if (online && online->busy()) return again(WHILE_ASKED, attempt);
  auto entries = reward_receipt::delta(before.held, game.profile->state);
  if (entries.empty()) {
    if (online && attempt < LOOKS_FOR_ANSWER) again(BETWEEN_LOOKS, attempt + 1);
    return;
  }
  if (clocks::running_ms() - game.marks[LAST_SHOWN].whole(-100'000) < QUIET_MS) return;
  if (game.find(reward_receipt::CLOSE)) return;
  if (gacha_busy(game) && attempt < MOST_WAITS) return again(BETWEEN_WAITS, std::max(attempt + 1, LOOKS_FOR_ANSWER));
  show(game, entries);
}

// ---- the card ----

constexpr int IN_ROW = 6;
constexpr float TILE = 120, ACROSS = 132, DOWN = 150, FIRST_ROW = 72;
constexpr Color SILK = rgb(0x1f9c9a), SILK_SHADED = rgb(0x115a5e), THREAD = rgb(0xffe2a0), TITLE = rgb(0xfff6dc);

Panel& add_tile(Game& game, Panel& card, const RewardEntry& entry, Vec2 at) {
  Panel& tile = glowing(card, {at, Vec2(TILE, TILE)}, 16, 9, entry.tone);
  if (rarity_ui::is_ur(entry.tone)) {
    BoxStyle style = tile.style;
    rarity_ui::watch_style(style);
    tile.style = style;
  }
  tile.drawn.connect([](Canvas& canvas) { canvas.glow({TILE / 2, 46}, 54, WHITE.alpha(warm_glass::DARK ? 0.2 : 0.8), WHITE.alpha(0)); });
  const Rect shown{18, 8, 84, 76};
  icon_visual::shadow(entry.gear.is_dict() ? gear_picture(game, tile, entry.gear, shown) : game.picture(tile, entry.path, shown));
  Label& amount = game.label(tile, exact("×" + format::grouped(entry.amount)), {0, 84, TILE, 30}, 20).aligned(Across::CENTRE);
  amount.set_font(ui_fonts::bold());
  thai_wrap::fit(amount, 20, 12, 1);
  Label& name = game.label(tile, english(entry.name), {(TILE - ACROSS) / 2, TILE + 2, ACROSS, 24}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
  name.clipped = name.ellipsis = true;
  thai_wrap::fit(name, 14, 11, 1);
  return tile;
}

// It runs across the sheet and is folded behind its edges.
void add_ribbon(Game& game, Panel& card) {
  constexpr float TOP = 10, HIGH = 50, BEYOND = 20, FOLD = 12;
  const float wide = card.size.x;
  card.drawn.connect([wide](Canvas& canvas) {
    constexpr float FOOT = TOP + HIGH;
    const Vec2 left[] = {{-BEYOND, FOOT - 1}, {1, FOOT - 1}, {1, FOOT + FOLD}}, right[] = {{wide + BEYOND, FOOT - 1}, {wide - 1, FOOT - 1}, {wide - 1, FOOT + FOLD}};
    for (std::span<const Vec2> fold : {std::span<const Vec2>(left), std::span<const Vec2>(right)}) canvas.polygon(fold, SILK_SHADED);
  });
  BoxStyle silk = BoxStyle::flat(SILK, 5);
  silk.border = THREAD;
  silk.border_width = {2, 0, 2, 0};
  silk.sheen = 0.3f;
  silk.shadow = rgb(0x2a1d10, 0.3);
  silk.shadow_size = 8;
  silk.shadow_offset = {0, 3};
  card.add<Panel>(silk).place({-BEYOND, TOP, wide + 2 * BEYOND, HIGH});
  game.heading(card, "Rewards Received", {0, 18, wide, 40}, 26, TITLE).aligned(Across::CENTRE, Down::TOP);
}

// They jump onto the sheet one after the other, each a little larger than it stays.
void pop_one_by_one(const std::vector<Control*>& tiles) {
  constexpr double APART = 0.07, ALL = 0.6, EACH = 0.24;  // however many there are, the last begins within ALL
  if (!motion::on()) return;
  const double apart = std::min(APART, ALL / double(std::max<size_t>(tiles.size(), 1)));
  for (size_t i = 0; i < tiles.size(); i++) {
    Control& tile = *tiles[i];
    auto grow = [&tile, middle = tile.size / 2](double share) {
      tile.scale = Vec2(share, share);
      tile.shift = middle * (1 - share);
    };
    grow(0);
    tween(tile).wait(apart * double(i)).value(0, 1, EACH, grow, Ease::BACK_OUT);
  }
}

Panel& build_card(Game& game, Control& overlay, const std::vector<RewardEntry>& entries) {
  int count = int(entries.size()), rows = (count + IN_ROW - 1) / IN_ROW;
  Vec2 size{std::clamp(float(std::min(count, IN_ROW)) * ACROSS + 48, 340.0f, 840.0f), 112 + float(rows) * DOWN};
  sunlight(overlay, {Vec2(), Game::CANVAS}, Game::CANVAS / 2, rgb(0xffe2a0, 0.55), {.count = 16, .reach = size.length() / 2 + 300});
  Panel& card = named(CARD, game.panel(overlay, {(Game::CANVAS - size) / 2, size}));
  BoxStyle style = BoxStyle::flat(warm_glass::DARK ? warm_glass::PAPER.darker(0.3) : rgb(0xfffaee), 22);
  style.border = warm_glass::GOLD;
  style.border_width = 4;
  style.shadow = rgb(0xffdf94, 0.55);  // it shines
  style.shadow_size = 40;
  card.style = style;
  add_ribbon(game, card);
  std::vector<Control*> tiles;
  for (int i = 0; i < count; i++) {
    int row = i / IN_ROW, in_row = std::min(IN_ROW, count - row * IN_ROW);
    float left = (size.x - float(in_row) * ACROSS + ACROSS - TILE) / 2;
    tiles.push_back(&add_tile(game, card, entries[size_t(i)], {left + float(i % IN_ROW) * ACROSS, FIRST_ROW + float(row) * DOWN}));
  }
  pop_one_by_one(tiles);
  return card;
}

// A finger that is down already when the card comes means what it has touched.
void let_claims_through(Control& overlay) {
  Tree& tree = overlay.tree();
  if (tree.touched()) overlay.pointer = Pointer::IGNORE;
  tree.watch_input(overlay, [&overlay](const InputEvent& event) {
    if (event.kind == InputEvent::RELEASE) at_frame_end(overlay, [&overlay] { if (overlay.name == NAME) overlay.pointer = Pointer::STOP; });
    if (event.kind != InputEvent::PRESS || event.button != PointerButton::LEFT || overlay.pointer == Pointer::IGNORE || !beneath(overlay, event.at)) return false;
    overlay.pointer = Pointer::IGNORE;
    motion::go(overlay);
    return false;
  });
}

}  // namespace

Button* beneath(Control& overlay, Vec2 at) {
  if (overlay.child<Control>(CARD)->on_screen().has(at)) return nullptr;
  const Pointer usual = std::exchange(overlay.pointer, Pointer::IGNORE);
  Button* button = button_of(overlay.tree().under(at));
  overlay.pointer = usual;
  const bool costs_nothing = button && !button->disabled && (button->child(ClaimGlow::NAME) || button->marks.has(ONLY_CHOOSES));
  return costs_nothing ? button : nullptr;
}

Value snapshot(const Game& game) {
  const Value& state = game.profile->state;
  Value held = dict_of("item_inventory", state["item_inventory"]);
  for (const auto& item : item_names::CURRENCIES) held.set(item.id, state[item.id].whole());
  return held;
}

void check(Game& game, const Value& before, int attempt) { check(game, Before{*game.profile, before}, attempt); }

void watch(Game& game, Button& button) {
  if (button.marks.has(WATCHED)) return;
  button.marks.set(WATCHED, true);
  auto before = std::make_shared<Before>();
  button.went_down.connect(game, [&game, before] { *before = {*game.profile, snapshot(game)}; });
  button.pressed.connect(game, [&game, before] { check(game, *before, 0); });
}

bool gacha_busy(const Game& game) {
  const Control* open_all = game.find<Control>("GachaOpenAll");
  return game.gacha_animating || (open_all && open_all->shown());
}

void show(Game& game, const std::vector<RewardEntry>& entries) {
  if (entries.empty()) return;
  game.marks.set(LAST_SHOWN, clocks::running_ms());
  if (game.sfx) game.sfx->play("ui_item_get");
  Control& overlay = wait_beneath(game, NAME, ABOVE_PAGES);
  Panel& card = build_card(game, overlay, entries);
  double fits = std::min(1.0, double(Game::CANVAS.y - 24) / card.size.y);  // a whole mailbox at once
  card.scale = Vec2(fits, fits);
  card.position += card.size / 2 * (1 - fits);
  enlarge_on_phone(card, Game::CANVAS);
  motion::come(overlay, card);
  let_claims_through(overlay);
  after(overlay, SHOWN, [&game, &overlay] {            // a key that was to close it means nothing beneath
    if (game.modal) settle_keys(*game.modal);
    motion::go(overlay);
  });
}

}  // namespace reward_popup
