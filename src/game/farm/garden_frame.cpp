/*
 * Builds the controls around the beds and keeps them in step with the profile's state. The
 * constructor sets up the fixed parts, then the seed tray through plant_next(), and last calls
 * refresh(), which relies on both. From then on refresh() compares the state with what was shown
 * last and replaces the profile card or the purse only if their values differ, finding the old
 * ones by name. The tray is rebuilt when another seed is chosen or a kind comes in or runs out;
 * otherwise its numbers are rewritten in place.
 */
#include "game/farm/garden_frame.h"
#include <algorithm>
#include "engine/controls/scroll.h"
#include "engine/tree/tween.h"
#include "game/farm/garden.h"
#include "game/goods/item_names.h"
#include "game/goods/new_marks.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/larger_print.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/look/window_side.h"
#include "game/rules/farm_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"

namespace {

// These names are also how the old card, its bar and the chips are found when they are replaced,
// so making and finding must use the same ones.
constexpr const char *PROFILE = "GardenProfile", *EXP = "GardenEXP";
constexpr const char* PURSE[] = {"GardenCurrency_0", "GardenCurrency_1"};

const Value& crops() {
  // Read from the rules once, at the first call, and kept.
  static const Value ALL = farm_rules::config()["crops"];
  return ALL;
}

Label& bold(Game& game, Node& parent, Text words, Rect at, int size, Color ink = Game::INK, Across across = Across::LEFT) {
  Label& label = game.label(parent, std::move(words), at, size, inked(ink)).aligned(across);
  label.set_font(ui_fonts::bold());
  return label;
}

// However many there are, the number stays on its chip.
void say_count(Label& label, int64_t count) {
  label.text = fill(exact("×%s"), format::compact(double(count)));
  thai_wrap::fit(label, 17, 10, 1);
}

// What was gained is seen to arrive. With a new level the bar begins anew.
void fill_from(Panel& bar, float before, bool next_level, float whole) {
  // The bar arrives here with its final width, which has to be noted before it is set back.
  const Vec2 full(whole, bar.size.y), filled = bar.size;
  bar.size.x = before;
  Tween moves = tween(bar);
  // With 180 before, 40 now and a whole of 206 it runs from 180 to 206, drops to its own height,
  // the shortest it may be, and grows from there to 40.
  if (next_level) moves.resize(bar, full, 0.3, Ease::QUAD_OUT).call([&bar] { bar.size.x = bar.size.y; });
  moves.resize(bar, filled, 0.45, Ease::CUBIC_OUT);
}

}  // namespace

GardenFrame::Needs GardenFrame::needs(const Game& game) {
  Needs found;
  const Value& farm = game.profile->state["farm"];
  // A profile without a farm needs nothing.
  if (farm.is_none()) return found;
  // Taken once, so that all beds are judged at the same moment.
  const double now = farm_rules::clock(*game.profile);
  for (int plot = 0; plot < farm["unlocked"].whole(); plot++) {
    const Value view = farm_rules::view(farm, plot, now);
    // A flag adds one or nothing.
    found.water += view["waiting"].flag();
    found.harvest += view["ready"].flag();
  }
  return found;
}

GardenFrame::GardenFrame(Game& game, std::string seed) : game_(game), seed_(std::move(seed)) {
  name = "GardenFrame";
  place({Vec2(), Game::CANVAS});
  left_ = &add<WindowSide>(WindowSide::LEFT);
  right_ = &add<WindowSide>(WindowSide::RIGHT);
  add_menu();
  add_notices();
  add_dock();
  // Makes the tray and strip_, which count_seeds() uses, so it has to come before refresh().
  plant_next(seed_);
  refresh();
}

void GardenFrame::refresh() {
  const Value& state = game_.profile->state;
  const int64_t xp = state["farm"]["xp"].whole();
  const std::string player = player_name(game_, "Gardener");
  // Either change rebuilds the whole card; add_profile() tells by the level and the width of the
  // bar whether there is a gain to animate.
  if (xp != xp_ || player != player_) add_profile(player, xp);
  const Purse purse{outpost_shop::cash_total(state), state["coins"].whole()};
  // purse_ must hold the new amounts before add_purse() runs, as the chips are made from it.
  if (std::exchange(purse_, purse) != purse) add_purse();
  count_seeds();
  show_needs();
}

void GardenFrame::add_profile(const std::string& player, int64_t xp) {
  constexpr Rect TRACK{84, 42, 206, 14};
  const Value& farm = game_.profile->state["farm"];
  // The level shown until now is worked out from xp_, so this must come before xp_ is overwritten
  // below. A negative xp_ counts as 0.
  const int level = farm_rules::level(farm), known = farm_rules::level(dict_of("xp", std::max<int64_t>(0, xp_)));
  const bool highest = level >= farm_rules::MAX_LEVEL;
  const int64_t from = farm_rules::level_xp(level), to = farm_rules::level_xp(level + 1);
  Control* old = left_->child<Control>(PROFILE);
  const Control* before = old ? old->find<Control>(EXP) : nullptr;
  if (old) old->remove();                              // it stays whole until the end of the frame
  xp_ = xp;
  player_ = player;
  Panel& card = named(PROFILE, game_.panel(*left_, {22, 16, 305, 80}, Game::GLASS_SOLID));
  slip(card, {9, 9, 62, 62}, rgb(0xdff0c4), 14, WHITE, 1.5f);
  icon_visual::shadow(game_.picture(card, signs::garden("seed_bag"), {13, 12, 54, 54}));
  bold(game_, card, exact(player), {84, 8, 104, 28}, 20).ellipsis = true;
  bold(game_, card, fill("Garden Lv.%d", level), {180, 8, 112, 28}, 16, rgb(0x2f8a4a), Across::RIGHT);
  well(card, TRACK, 7, 0.16);
  // Progress within the level: if it runs from 100 to 300, then 150 fills a quarter, 51.5 of 206.
  // On the highest level the bar is full and nothing is divided.
  const float filled = TRACK.width * float(highest ? 1 : std::min(1.0, double(xp - from) / double(to - from)));
  // Never narrower than it is high, so that its round ends keep their shape.
  Panel& bar = named(EXP, slip(card, {TRACK.x, TRACK.y, std::max(TRACK.height, filled), TRACK.height}, rgb(0x7acb6a), 7));
  BoxStyle style = bar.style;
  style.sheen = 0.45f;
  bar.style = style;
  // Only a gain moves. A changed name alone leaves level and width as they were, and the new card
  // simply stands there.
  if (before && motion::on() && (level > known || before->size.x < bar.size.x)) fill_from(bar, before->size.x, level > known, TRACK.width);
  game_.label(card, highest ? Text("MAX") : fill(exact("%s / %s"), format::grouped(xp), format::grouped(to)), {84, 57, 206, 18}, 12, Game::INK_MUTED).aligned(Across::RIGHT);
  larger_print::grow(card);
}

// From the right: Cash beside the menu, then Gold.
void GardenFrame::add_purse() {
  for (const char* old : PURSE) if (Control* chip = right_->child<Control>(old)) chip->remove();
  // The menu button begins at 1208, and the chips are laid leftwards from it with gaps of 14. If
  // Cash is 112 wide it spans 1082 to 1194, and Gold ends at 1068.
  float right = 1208 - 14;
  for (const auto& [called, id, amount] : {std::tuple(PURSE[1], "diamonds", purse_.cash), std::tuple(PURSE[0], "coins", purse_.coins)}) {
    const Text words = exact(format::grouped(amount));
    const float wide = std::max(112.0f, std::ceil(text_width(words, ui_fonts::bold(), 19)) + 58);
    Panel& chip = named(called, game_.panel(*right_, {right - wide, 20, wide, 48}, Game::GLASS_SOLID));
    game_.picture(chip, item_names::icon(id), {9, 7, 34, 34});
    bold(game_, chip, words, {48, 0, wide - 62, 48}, 19, Game::INK, Across::RIGHT);
    right -= wide + 14;
  }
}

void GardenFrame::add_menu() {
  Button& menu = named("GardenMenuButton", places::button(game_, *right_, Text(), {1208, 18, 52, 52}, "garden_menu"));
  menu.titled("Garden menu");
  game_.picture(menu, "assets/ui/imagegen_v0769/base/settings.png", {10, 10, 32, 32});
}

// ---- what asks for the player ----

// Signs, not buttons: they lie flat and dark, as what is locked does.
void GardenFrame::add_notices() {
  struct Kind { const char* tool; Color ink; };
  constexpr Kind BOTH[] = {{"watering_can", rgb(0xbfe6fb)}, {"sickle", rgb(0xcdf2bd)}};
  constexpr Color GROUND = rgb(0x2a211c, 0.74);
  const bool small = game_.is_small();
  const float wide = small ? 212 : 176;
  for (int i = 0; i < 2; i++) {
    Panel& panel = named("GardenNotice_" + std::to_string(i), add<Panel>(BoxStyle::flat(GROUND, 10)));
    // The x is only a beginning; show_needs() sets it, since it depends on how many notices are
    // visible.
    panel.place({0, 141, wide, 38});
    game_.picture(panel, signs::garden(BOTH[i].tool), {11, 5, 28, 28});
    Label& words = game_.label(panel, Text(), {44, 0, wide - 52, 38}, small ? 19 : 16, BOTH[i].ink).aligned(Across::CENTRE);
    words.set_font(ui_fonts::bold());
    notices_[i] = {&panel, &words};
  }
}

void GardenFrame::show_needs() {
  const Needs now = needs(game_);
  const int64_t counts[] = {now.water, now.harvest};
  const int shown = (counts[0] > 0) + (counts[1] > 0);
  const float pitch = notices_[0].panel->size.x + 12;
  // The 12 makes up for the gap that pitch counts after the last notice. At a width of 176, one
  // stands at 552 and two at 458 and 646, either way centred on 640.
  float x = (1280 + 12 - float(shown) * pitch) / 2;
  for (int i = 0; i < 2; i++) {
    notices_[i].panel->visible = counts[i] > 0;
    // A hidden notice takes no room, so the other one moves to the middle.
    if (!counts[i]) continue;
    notices_[i].panel->position.x = x;
    notices_[i].words->text = i == 0 ? fill("Water ready: %d", counts[i]) : fill("Harvest ready: %d", counts[i]);
    x += pitch;
  }
}

// ---- which seed is planted next ----

void GardenFrame::plant_next(const std::string& crop) {
  seed_ = crop;
  // Choosing changes more than one chip: the old one sinks or, with none left, disappears, the new
  // one rises, and the heading names it. Hence the whole tray is made anew.
  add_tray();
  // The new strip may have the chosen chip out of view, so it is scrolled there.
  if (const Control* chip = strip_->content().child<Control>("SeedChip_" + seed_)) strip_->show(*chip);
}

// While the same kinds are there only their numbers change.
void GardenFrame::count_seeds() {
  const Value now = game_.profile->state["farm"]["seeds"];
  if (now.same_as(seeds_)) return;
  bool same = true;
  // Only having some or none matters here: from 3 to 2 the chips stay, from 1 to 0 or from 0 to 1
  // the tray is rebuilt.
  for (const auto& [crop, row] : crops().entries()) same &= (now[crop].whole() > 0) == (seeds_[crop].whole() > 0);
  if (same) {
    seeds_ = now;
    for (const Count& count : counts_) say_count(*count.words, now[count.crop].whole());
    return;
  }
  // add_tray() makes a new strip, so the place the player had scrolled to is carried over by hand.
  const Vec2 offset = strip_->offset();
  add_tray();
  strip_->set_offset(offset);
}

void GardenFrame::add_chip(Node& strip, const std::string& crop, float x) {
  const int64_t held = seeds_[crop].whole();
  const bool chosen = crop == seed_, none = held == 0;
  // What is captured here stays true as long as the chip lives, because a new choice or a count
  // reaching or leaving zero rebuilds the tray. The frame is held by a Handle and tested, so a
  // press does nothing if it is gone.
  Button& chip = named("SeedChip_" + crop, game_.button(strip, Text(), {x, chosen ? 6.0f : 14.0f, 66, 84}, [&game = game_, frame = Handle(*this), crop, none, chosen] {
    if (none) places::open(game, "seeds");
    else if (frame && !chosen) frame->plant_next(crop);
  }));
  if (chosen) warm_glass::color_button(chip, paper::glowing(16));
  chip.titled(english(crops()[crop]["name"].text()));
  PictureArea& picture = game_.picture(chip, crops()[crop]["icon"].text(), {10, 9, 46, 46});
  if (none) picture.material = materials::grey(0.6);
  Label& count = game_.label(chip, Text(), {2, 56, 58, 24}, 17, none ? lit(warm_glass::BAD_INK) : WHITE).aligned(Across::RIGHT);
  ui_fonts::item_count(count, none);
  say_count(count, held);
  counts_.push_back({crop, &count});
}

void GardenFrame::add_tray() {
  constexpr float CHIP = 72;
  constexpr int IN_VIEW = 3;
  constexpr const char* TRAY = "GardenSeedTray";
  if (Control* old = left_->child<Control>(TRAY)) old->remove();
  // These point to labels of the old tray, and add_chip() fills the list again.
  counts_.clear();
  // Noted before the chips are made, since add_chip() and the hint read the counts from here.
  seeds_ = game_.profile->state["farm"]["seeds"];
  Panel& tray = named(TRAY, game_.panel(*left_, {20, 530, 300, 172}, Game::GLASS_SOLID));
  const Text planting = both("Planting:", "กำลังปลูก:");
  const bool small = game_.is_small();
  const int print = small ? 19 : 17;
  named("Planting", bold(game_, tray, planting, {16, 10, 110, 26}, print));
  // The name follows the heading by its measured width, which differs with language and print.
  bold(game_, tray, english(crops()[seed_]["name"].text()), {16 + text_width(planting, ui_fonts::bold(), print) + 7, 10, 160, 26}, print, rgb(0xb56a0c));
  const bool out = seeds_[seed_].whole() == 0;
  const Text hint = out ? both("Out of seeds · tap + to buy", "เมล็ดหมด · แตะ + เพื่อซื้อ") : both("Tap a seed to switch", "แตะเมล็ดเพื่อเปลี่ยน");
  named("SeedHint", game_.label(tray, hint, {16, 34, 270, 18}, 13, out ? lit(warm_glass::BAD_INK) : Game::INK_MUTED)).aligned(Across::LEFT);
  Scroll& strip = named("SeedScroll", tray.add<Scroll>(false, true));
  strip.bar = Scroll::NEVER;
  strip_ = &strip;
  float x = 4;
  for (const auto& [crop, row] : crops().entries()) {
    // The chosen seed keeps its chip even with none left; it is then grey and leads to the shop.
    if (crop != seed_ && seeds_[crop].whole() == 0) continue;
    add_chip(strip.content(), crop, x);
    x += CHIP;
  }
  Button& buy = named("SeedChipBuy", places::button(game_, strip.content(), exact("+"), {x, 14, 66, 84}, "seeds"));
  buy.titled("Seed shop");
  strip.content().size = {x + CHIP, 104};
  larger_print::grow(tray);
  // Three seeds and the plus are four chips and need arrows. Two seeds and the plus end at 214 and
  // fit into the 280 of the wide strip; with arrows it is narrowed to 220 to make room for them.
  const bool pages = counts_.size() + 1 > IN_VIEW;     // with the one that leads to the shop
  strip.place({pages ? 40.0f : 10.0f, 56, pages ? 220.0f : 280.0f, 104});
  if (!pages) return;
  const float high = small ? 84 : 36;
  for (const bool right : {false, true}) {
    Button& arrow = named(right ? "SeedPage_Right" : "SeedPage_Left", game_.button(tray, exact(right ? ">" : "<"), {right ? 264.0f : 8.0f, 112 - high / 2, 28, high}, [strip = Handle(strip), right] {
      // One press moves by three chips, 216, about what the narrow strip shows. The Handle is
      // tested because the strip goes with its tray.
      if (strip) strip->set_offset(strip->offset() + Vec2(right ? CHIP * IN_VIEW : -CHIP * IN_VIEW, 0));
    }, small ? 19 : 18));
    warm_glass::apply_button(arrow, 12);
  }
}

// ---- where one can go ----

void GardenFrame::add_dock() {
  game_.panel(*this, {342, 625, 596, 77}, Game::GLASS_SOLID).name = "GardenDock";
  struct Way { const char* name; Text caption; std::string icon; const char* place; };
  const Way ways[] = {{"seeds", "Seed shop", signs::garden("seeds"), "seeds"},
                      {"storage", "Storage", "assets/ui/imagegen_v0769/base/item.png", "storage"},
                      {"market", "Market", "assets/ui/v086/market.png", "market"},
                      {"kitchen", "Kitchen", "assets/farm/v088/foods/wayfarer_stew.png", "kitchen"},
                      {"home", "Main Menu", "assets/ui/glass_ink_v085/actions/home.png", ""}};
  float x = 347;
  for (const Way& way : ways) {
    const Rect at{x, 630, 114, 67};
    // An empty place means leaving: that button opens no page but removes the garden, if one is
    // still open when it is pressed.
    Button& button = *way.place ? places::button(game_, *this, Text(), at, way.place)
                                : game_.button(*this, Text(), at, [&game = game_] { if (Garden* garden = Garden::of(game)) garden->remove(); });
    button.name = "GardenAction_" + std::string(way.name);
    PictureArea& icon = game_.picture(button, way.icon, {40, 5, 34, 34});
    if (button.disabled) icon.tint = WHITE.alpha(0.45);
    else icon_visual::shadow(icon);
    bold(game_, button, way.caption, {2, 40, 110, 24}, 16, button.disabled ? Game::INK_MUTED : Game::INK, Across::CENTRE);
    if (way.name == std::string_view("storage")) storage_ = &button;
    x += 117;
  }
  // storage_ is set in the loop above, so the dot can only be added after it.
  new_marks::dot(game_, *storage_, "garden");
}
