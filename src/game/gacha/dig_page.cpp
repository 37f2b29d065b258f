#include "game/gacha/dig_page.h"
#include "base/clocks.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/surface.h"
#include "game/collection/bonus_page.h"
#include "game/fight/active_hero.h"
#include "game/gacha/cave.h"
#include "game/gacha/draw_frame.h"
#include "game/gacha/reveal_page.h"
#include "game/gacha/skip_button.h"
#include "game/goods/gem_card.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/hud_look.h"
#include "game/items/rates_sheet.h"
#include "game/look/card_textures.h"
#include "game/look/light.h"
#include "game/look/on_art.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/ui_fonts.h"
#include "game/online/transactions.h"
#include "game/rules/gem_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"

namespace dig_page {
namespace {

// While the server is asked the swing goes on; the open page is marked with how far both are.
constexpr const char *STAGE = Transactions::PAGE_WAITS, *SWINGING = "swinging", *STRUCK = "struck", *PAID = "paid";

void dig(Game& game, int count);
void swing(Game& game, bool waits);

// ---- the cards of what was found ----

// A gem that the player has already turns into fragments.
void add_card(Game& game, Node& parent, const Value& found, const Value& gem, Vec2 size) {
  if (found["duplicate"].flag()) gem_card::add_fragments(game, parent, gem["tier"].text(), found["fragments"].whole(), {Vec2(), size});
  else gem_card::add(game, parent, gem, {Vec2(), size});
}

// Drawn once, off the screen. Its smaller copies keep their small print, at the size of the table and at that of its moment.
TaskOf<Picture> print(Game& game, Value found, Value gem) {
  constexpr Vec2 SIZE{512, 768};
  Surface& sheet = game.add<Surface>(SIZE, Surface::ONCE);
  add_card(game, sheet, found, gem, SIZE);
  const Later<Image> drawn = sheet.read();
  const Image image = co_await drawn;
  if (image.empty()) co_return sheet.picture();  // nobody looks yet: it shows once somebody does
  sheet.remove();
  co_return card_textures::sharp_mipmaps(image);
}

// False while the server is asked, and when it could not be saved.
bool tell_seen(Game& game) {
  const bool done = gem_rules::acknowledge(*game.profile);
  if (!done && !reveal_page::waiting(game, "gem_rules.acknowledge")) notice(game, "GEM", "Could not save. Your results are safe; try again.");
  return done;
}

void go_back(Game& game) { if (tell_seen(game)) open(game); }

Task dig_again(Game& game, int count) {
  if (game.modal && game.modal->marks.has(STAGE)) dig(game, count);  // the answer to the dig: these were seen before
  else if (tell_seen(game)) dig(game, count);
  co_return;
}

// The page stays as it is until the cards can be shown.
Task show_found(Game& game) {
  const Value found = game.profile->state["gem_pending"];
  if (found.empty()) {
    open(game);
    co_return;
  }
  game.gacha_animating = true;
  const Handle<Control> page(game.modal);
  reveal_page::Reveal reveal{.rewards = Value::list(), .back = [&game] { go_back(game); }, .again = [&game](int count) { return dig_again(game, count); }};
  for (const Value& one : found.items()) {
    const Value gem = gem_rules::reward_definition(one["id"].text());
    Value reward = one;
    reward.set("tier_id", gem["tier"]);
    reward.set("display_name", one["duplicate"].flag() ? Value("Gem Fragments") : gem["name"]);
    reveal.rewards.push(reward);
    const Picture face = co_await print(game, one, gem);
    reveal.gems.push_back(face);
  }
  if (!game.gacha_animating || game.modal != page.get()) co_return;  // the player is somewhere else: they wait
  game.gacha_animating = false;
  reveal_page::open(game, reveal);
  // The pickaxe has opened the rock already: no pack of hero cards comes after it.
  at_frame_end(*game.modal, [page = game.modal] { if (Button* skip = page->find<Button>(skip_button::NAME)) skip->press(); });
  game.marks.set(reward_popup::LAST_SHOWN, clocks::running_ms());  // what came in stands here already
}

// ---- digging ----

void dig(Game& game, int count) {
  const std::string stage = game.modal ? game.modal->marks[STAGE].text() : "";
  if (game.gacha_animating && stage.empty()) return;
  const Value found = gem_rules::draw(*game.profile, count, game.rng);
  if (found.empty()) {
    if (stage.empty()) {
      if (reveal_page::waiting(game, "gem_rules.draw")) swing(game, true);
      return;
    }
    game.gacha_animating = false;                // the server has found nothing
    return open(game);
  }
  active_hero::refresh(game);
  if (stage == STRUCK) show_found(game);
  else if (stage == SWINGING) game.modal->marks.set(STAGE, PAID);
  else swing(game, false);
}

// Three strokes. A press on the cave ends them.
class Swing : public Control {
 public:
  Swing(Game& game, Cave& cave, int strokes) : game_(game), cave_(cave), strokes_(strokes) {
    place({Vec2(), cave.size});
    pointer = Pointer::STOP;
    cave_.take_up();
  }

 protected:
  void update(double seconds) override {
    constexpr double BACK = 0.16, DOWN = 0.09, STROKE = 0.44;  // it rests on the ore for what is left
    if (over_) return;
    const double before = std::exchange(age_, age_ + seconds);
    const int stroke = int(age_ / STROKE);
    if (stroke < strokes_) {
      const double time = age_ - STROKE * stroke;
      if (time < BACK) cave_.draw_back(time / BACK);
      else cave_.come_down(std::min(1.0, (time - BACK) / DOWN));
    }
    for (int i = 0; i < strokes_; i++) {
      const double at = STROKE * i + BACK + DOWN;
      if (before >= at || age_ < at) continue;
      cave_.hit(double(i + 1) / strokes_);
      if (game_.sfx) game_.sfx->play("gem_mine");
    }
    if (age_ >= STROKE * strokes_) finish();
  }

  bool input(const InputEvent& event) override {
    if (event.kind == InputEvent::PRESS && age_ >= SETTLES) finish();  // not by the second half of a double click
    return event.kind == InputEvent::PRESS;
  }

 private:
  void finish() {
    if (std::exchange(over_, true)) return;
    cave_.come_down(1);
    Value& marks = game_.modal->marks;
    if (marks[STAGE].text() == SWINGING) marks.set(STAGE, STRUCK);  // the answer goes on from here
    else show_found(game_);
  }

  Game& game_;
  Cave& cave_;
  const int strokes_;
  double age_ = 0;
  bool over_ = false;
};

void swing(Game& game, bool waits) {
  constexpr Rect CAVE{18, 74, 864, 528};
  constexpr int STROKES = 3;
  Panel& body = named("GemSwing", game.open_modal("GEM", 620, 900));
  if (waits) game.modal->marks.set(STAGE, SWINGING);
  game.gacha_animating = true;
  Cave& cave = body.add<Cave>(CAVE, CAVE.size() * Vec2(0.52, 0.5), 1.25f);
  cave.add<Swing>(game, cave, game.settings->auto_skip ? 1 : STROKES);
}

// ---- the page ----

struct Preview { std::string icon; Text name; Color light; };

std::vector<Preview> previews() {
  constexpr std::array<Color, gem_rules::TYPES.size()> LIGHTS = {rgb(0xff6a86), rgb(0xffab3a), rgb(0x4fd68a), rgb(0x7fcf9f), rgb(0x5f9aff), rgb(0x6f7cff), rgb(0xbfe4ff)};
  std::vector<Preview> all;
  for (size_t i = 0; i < LIGHTS.size(); i++) {
    const Value gem = gem_rules::definition(gem_rules::id_of(gem_rules::TYPES[i], "common"));
    all.push_back({gem_card::icon(gem), english(gem["name"].text()), LIGHTS[i]});
  }
  const Value shard = gem_rules::reward_definition(gem_rules::POTENTIAL_REWARD);
  const double chance = double(gem_rules::WEIGHTS[3]) / double(gem_rules::TYPES.size() + 1);
  all.push_back({gem_card::icon(shard), fill(exact("%s · SR · ×1 · %s%%"), english(shard["name"].text()), exact(format::trimmed(chance, 3))), rgb(0xc38aff)});
  return all;
}

void add_gem(Game& game, Panel& panel, const Preview& gem, int place) {
  const Rect at{14 + 129 * float(place % 4), 56 + 131 * float(place / 4), 124, 125};
  Panel& tile = slip(panel, at, gem.light.lighter(0.78), 18, WHITE, 2);
  BoxStyle style = tile.style;
  style.sheen = 0.7f;
  style.shadow = gem.light.darker(0.4).alpha(0.3);
  style.shadow_size = 7;
  style.shadow_offset = {0, 3};
  tile.style = style;
  tile.tip = gem.name;
  tile.pointer = Pointer::PASS;
  tile.add<Drawing>([light = gem.light](Canvas& canvas) { canvas.glow({62, 56}, 58, light.lighter(0.2).alpha(0.55), light.alpha(0)); });
  Drawing& shadow = tile.add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {}, {34, 6}, rgb(0x23305e, 0.42)); });
  shadow.position = {62, 108};
  PictureArea& stone = game.picture(tile, gem.icon, {19, 14, 86, 86});
  stone.shadow = CLEAR;
  stone.pivot = {43, 43};
  stone.add<Drawing>([place](Canvas& canvas) { star(canvas, {69 - 4 * (place % 3), 14 + 5 * (place % 2)}, 8, WHITE); });
  float_loop(stone, 6, 1.25, &shadow, 0.17 * place);
}

void add_available(Game& game, Node& hall) {
  Panel& panel = slip(hall, {262, 16, 540, 322}, rgb(0xf4fbff, 0.9), 22, WHITE, 2);
  game.heading(panel, "AVAILABLE GEMS", {20, 10, 360, 34}, 24, rgb(0x2a4a78)).aligned(Across::LEFT);
  Button& rates = named("GemRates", game.button(panel, "?", {486, 9, 42, 38}, [&game] { rates_sheet::open_gems(game); }));
  rates.titled("View draw rates");
  const std::vector<Preview> all = previews();
  for (size_t i = 0; i < all.size(); i++) add_gem(game, panel, all[i], int(i));
}

void add_ways(Game& game, Node& hall) {
  Button& book = game.button(hall, "Collection", {262, 348, 267, 52}, [&game] { places::open(game, "collection", dict_of("category", "GEM")); }, 19);
  Button& total = named("GemTotalStats", game.button(hall, "Total Stats", {535, 348, 267, 52}, [&game] { bonus_page::open(game, true); }, 19));
  book.icon_width = total.icon_width = 28;

  const int64_t axes = game.profile->loadout_locked ? 0 : game.profile->state["pick_axes"].whole();
  named("GemDraw1", draw_frame::roll_button(game, hall, {262, 412, 180, 96}, 1, "pick_axes", axes >= 1, [&game] { dig(game, 1); }, 30));
  Button& ten = named("GemDraw10", draw_frame::roll_button(game, hall, {456, 412, 346, 96}, 10, "pick_axes", axes >= 10, [&game] { dig(game, 10); }, 40));
  draw_frame::call(hall, ten);
}

}  // namespace

void open(Game& game) {
  if (!game.profile->state["gem_pending"].empty()) {
    show_found(game);
    return;
  }
  game.menu_route("gem_gacha", [&game] { open(game); });
  Panel& body = named("GemModal", draw_frame::open(game, "GACHA / GEM", draw_frame::Tab::GEMS));
  Cave& cave = body.add<Cave>(draw_frame::HALL, Vec2(132, 234));
  cave.rest();
  on_art::words(game, cave, "GEM", {22, 10, 240, 44}, 32).set_font(ui_fonts::display());
  ByDay light;                                   // the cave is as bright in every theme
  add_available(game, cave);
  add_ways(game, cave);
}

places::List places_here() {
  static const places::Place LIST[] = {{"gems", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace dig_page
