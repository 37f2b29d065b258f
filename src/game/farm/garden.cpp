#include "game/farm/garden.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/surface.h"
#include "engine/controls/scroll.h"
#include "engine/tree/tween.h"
#include "game/farm/garden_light.h"
#include "game/farm/garden_moves.h"
#include "game/goods/item_names.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/menu_history.h"
#include "game/look/menu_icons.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/rising.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/run/damage_test.h"
#include "game/sound/game_audio.h"

namespace {

constexpr const char *NAME = "Garden", *KIT = "assets/farm/v088/kit/", *ROSE = "assets/heroes/rose/full.png", *EXP = "GardenEXP";
constexpr double BETWEEN_LOOKS = 0.25;

const Value& crops() {
  static const Value ALL = farm_rules::config()["crops"];
  return ALL;
}

Label& bold(Game& game, Node& parent, Text words, Rect at, int size, Color ink = Game::INK, Across across = Across::LEFT) {
  Label& label = game.label(parent, std::move(words), at, size, inked(ink)).aligned(across);
  label.set_font(ui_fonts::bold());
  return label;
}

int64_t seeds_of(const Game& game, const std::string& crop) { return game.profile->state["farm"]["seeds"][crop].whole(); }

// Open beds that ask for the player.
struct Waiting { int64_t water = 0, harvest = 0; };
Waiting waiting(const Game& game) {
  Waiting found;
  const Value& farm = game.profile->state["farm"];
  if (farm.is_none()) return found;
  const double now = farm_rules::clock(*game.profile);
  for (int plot = 0; plot < farm["unlocked"].whole(); plot++) {
    const Value view = farm_rules::view(farm, plot, now);
    found.water += view["waiting"].flag();
    found.harvest += view["ready"].flag();
  }
  return found;
}

// Afterwards only that goes on which did before.
void lay_to_rest(Node& node, std::vector<Handle<Node>>& resting) {
  if (std::exchange(node.updating, false)) resting.emplace_back(node);
}
void wake(std::vector<Handle<Node>>& resting) {
  for (const Handle<Node>& node : resting) if (node) node->updating = true;
  resting.clear();
}

}  // namespace

Garden::Garden(Game& game) : game_(game) {
  name = NAME;
  z = 1;                                               // over all that the camp still adds
  place({Vec2(), Game::CANVAS});
  pointer = Pointer::STOP;
  build();
}

Garden* Garden::of(const Game& game) { return game.base_menu ? game.base_menu->child<Garden>(NAME) : nullptr; }

void Garden::open(Game& game) {
  if (!game.base_menu || game.profile->loadout_locked) return;
  if (!farm_rules::action(*game.profile, "sync")) return;  // signed in, the press comes back with the server's garden
  game.result_exit = nullptr;
  game.close_modal();
  show_beneath(game);
}

void Garden::show_beneath(Game& game) {
  if (game.base_menu && !of(game)) game.base_menu->add<Garden>(game);
}

// Who came from elsewhere is in the garden now: the way back ends there.
void Garden::stand_behind(Game& game) {
  if (!game.base_menu || of(game) || game.profile->loadout_locked) return;
  game.menu_history->begin_here();
  show_beneath(game);
}

void Garden::enter() {
  every(*this, BETWEEN_LOOKS, [this] { refresh(); });
  refresh();
}

// It would only cost. Some of it comes later: pictures that had to be loaded.
void Garden::hide_camp() {
  for (const auto& other : parent()->children()) {
    Item* item = other.get() == this ? nullptr : other->as_item();
    if (!item || !item->visible) continue;
    item->visible = false;
    camp_.emplace_back(*item);
    lay_to_rest(*item, camp_rests_);
    item->each([this](Node& part) { lay_to_rest(part, camp_rests_); });
  }
}

void Garden::leave() {
  for (const Handle<Item>& item : camp_) if (item) item->visible = true;
  wake(camp_rests_);
}

void Garden::update(double) {
  constexpr float BLUR = 3;
  if (away_ != bool(game_.modal)) step_back(!away_);
  if (!away_) return;
  ScreenCopy* behind = game_.modal->child<ScreenCopy>("MenuBackdropCopy");
  if (behind) behind->blur = BLUR;                     // one is still there
  work_->visible = !covers_beds(*game_.modal);
}

bool Garden::covers_beds(const Control& modal) const {
  const Panel* page = modal.find_kind<Panel>();
  const Rect over = page ? page->on_screen() : Rect(), first = beds_.front()->on_screen(), last = beds_.back()->on_screen();
  return over.has(first.place()) && over.has({last.right(), last.bottom()});
}

// While a page lies over it the greenhouse stands still, and the panels around its beds are away.
void Garden::step_back(bool away) {
  away_ = away;
  for (Item* part : {static_cast<Item*>(frame_), static_cast<Item*>(moves_), glass_}) part->visible = !away;
  work_->visible = true;
  wake(rests_);
  if (!away) return refresh();
  each([this](Node& part) { lay_to_rest(part, rests_); });
}

void Garden::plant_next(const std::string& crop) {
  seed_ = crop;
  strip_ = nullptr;                                    // the chosen one comes into view
  build_frame();
}

void Garden::build() {
  remove_children();
  beds_.clear();
  strip_ = nullptr;
  const garden_light::Hour& hour = garden_light::now();
  hour_ = &hour;
  garden_light::add_house(*this, hour);
  auto layer = [this](const char* called) {
    Control& made = named(called, add<Control>());
    made.place({Vec2(), Game::CANVAS});
    return &made;
  };
  work_ = layer("GardenWork");
  std::vector<Rect> places;
  for (int plot = 0; plot < farm_rules::PLOTS; plot++) places.push_back(GardenBed::place_of(plot));
  garden_light::add_shade(*work_, hour, std::move(places));
  work_->add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {247, 515}, {62, 11}, garden_light::EARTH.alpha(0.55)); });
  const Color light = garden_light::at({240, 430}, hour);
  rose_ = &game_.picture(*work_, ROSE, {130, 266, 212, 263});  // she looks after it
  rose_->tint = hour.sun > 0 ? light : light.mix(WHITE, 0.35);
  for (int plot = 0; plot < farm_rules::PLOTS; plot++) {
    GardenBed& bed = work_->add<GardenBed>(game_, plot);
    bed.pressed.connect([this, &bed, plot] { if (bed.answer()) tend(plot); });
    beds_.push_back(&bed);
  }
  PictureArea& sprinkler = named("GardenSprinkler", game_.picture(*work_, std::string(KIT) + "sprinkler.png", {995, 435, 145, 150}));
  sprinkler.tint = garden_light::at({1067, 510}, hour);
  sprinkler.pointer = Pointer::STOP;
  sprinkler.tip = "Permanent garden sprinkler";
  garden_light::add_air(*this, hour);
  ScreenCopy& copy = warm_glass::look_through(*this);
  if (!warm_glass::DARK && hour.sun == 0) copy.wash = rgb(0xfff0d6, 0.74);  // light glass stays light over a dark scene
  glass_ = &copy;
  frame_ = layer("GardenFrame");
  moves_ = layer("GardenMoves");
  build_frame();
  if (in_tree()) refresh();
}

// What the frame says: gold, cash, experience, seeds.
Value Garden::facts() const {
  const Value &state = game_.profile->state, &farm = state["farm"];
  return dict_of("seeds", farm["seeds"], "xp", farm["xp"].whole(), "coins", state["coins"].whole(), "cash", outpost_shop::cash_total(state));
}

void Garden::build_frame() {
  const Value before = std::exchange(shown_, facts());
  const Vec2 offset = strip_ ? strip_->offset() : Vec2(-1, 0);
  Control* profile = frame_->child<Control>("GardenProfile");
  const Control* exp = frame_->find<Control>(EXP);     // it stays whole until the end of the frame
  if (before["xp"] != shown_["xp"]) profile = nullptr;  // else its bar may still be filling
  for (const auto& part : frame_->children()) if (part.get() != profile) part->remove();
  if (!profile) add_profile(exp);
  add_purse();
  add_notices();
  add_tray();
  add_dock();
  if (offset.x >= 0) strip_->set_offset(offset);
  else if (const Control* chip = strip_->content().child<Control>("SeedChip_" + seed_)) strip_->show(*chip);
}

// ---- around the beds ----

namespace {

// What was gained is seen to arrive. With a new level the bar begins anew.
void fill_from(Panel& bar, float before, bool next_level, float whole) {
  const Vec2 full(whole, bar.size.y), filled = bar.size;
  bar.size.x = before;
  Tween moves = tween(bar);
  if (next_level) moves.resize(bar, full, 0.3, Ease::QUAD_OUT).call([&bar] { bar.size.x = bar.size.y; });
  moves.resize(bar, filled, 0.45, Ease::CUBIC_OUT);
}

}  // namespace

void Garden::add_profile(const Control* before) {
  constexpr Rect TRACK{84, 42, 206, 14};
  const Value& farm = game_.profile->state["farm"];
  const int level = farm_rules::level(farm), known = std::exchange(level_, level);
  const int64_t xp = farm["xp"].whole(), from = farm_rules::level_xp(level), to = farm_rules::level_xp(level + 1);
  Panel& card = named("GardenProfile", game_.panel(*frame_, {22, 16, 305, 80}, Game::GLASS_SOLID));
  slip(card, {9, 9, 62, 62}, rgb(0xdff0c4), 14, WHITE, 1.5f);
  icon_visual::shadow(game_.picture(card, std::string(KIT) + "seed_bag.png", {13, 12, 54, 54}));
  const std::string player = damage_test::player_name(game_);
  bold(game_, card, player.empty() ? Text("Gardener") : exact(player), {84, 8, 104, 28}, 20).ellipsis = true;
  bold(game_, card, fill("Garden Lv.%d", level), {180, 8, 112, 28}, 16, rgb(0x2f8a4a), Across::RIGHT);
  well(card, TRACK, 7, 0.16);
  const float filled = TRACK.width * float(std::min(1.0, double(xp - from) / double(to - from)));
  Panel& bar = named(EXP, slip(card, {TRACK.x, TRACK.y, std::max(TRACK.height, filled), TRACK.height}, rgb(0x7acb6a), 7));
  BoxStyle style = bar.style;
  style.sheen = 0.45f;
  bar.style = style;
  if (before && motion::on() && (level > known || before->size.x < bar.size.x)) fill_from(bar, before->size.x, level > known, TRACK.width);
  game_.label(card, fill(exact("%s / %s"), format::grouped(xp), format::grouped(to)), {84, 57, 206, 18}, 12, Game::INK_MUTED).aligned(Across::RIGHT);
}

void Garden::add_purse() {
  const Value& state = game_.profile->state;
  float right = 1208 - 14;
  int place = 1;
  for (const auto& [id, amount] : {std::pair("diamonds", outpost_shop::cash_total(state)), std::pair("coins", state["coins"].whole())}) {
    const Text words = exact(format::grouped(amount));
    const float wide = std::max(112.0f, std::ceil(text_width(words, ui_fonts::bold(), 19)) + 58);
    Panel& chip = named("GardenCurrency_" + std::to_string(place--), game_.panel(*frame_, {right - wide, 20, wide, 48}, Game::GLASS_SOLID));
    game_.picture(chip, item_names::icon(id), {9, 7, 34, 34});
    bold(game_, chip, words, {48, 0, wide - 62, 48}, 19, Game::INK, Across::RIGHT);
    right -= wide + 14;
  }
  Button& menu = named("GardenMenuButton", places::button(game_, *frame_, Text(), {1208, 18, 52, 52}, "garden_menu"));
  menu.tip = "Garden menu";
  game_.picture(menu, "assets/ui/imagegen_v0769/base/settings.png", {10, 10, 32, 32});
}

void Garden::add_notices() {
  struct Notice { const char* tool; Color ink, rim; };
  constexpr Notice BOTH[] = {{"watering_can", rgb(0x1f6fa8), rgb(0x9bd4f2)}, {"sickle", rgb(0x25803c), rgb(0xa6dba0)}};
  for (int i = 0; i < 2; i++) {
    Panel& panel = named("GardenNotice_" + std::to_string(i), game_.panel(*frame_, {0, 137, 176, 45}, Game::GLASS_SOLID));
    BoxStyle style = panel.style;
    style.radius = 22.5f;
    style.border = BOTH[i].rim;
    style.border_width = 2;
    if (!warm_glass::DARK) style.fill = WHITE.alpha(0.84);
    panel.style = style;
    game_.picture(panel, std::string(KIT) + BOTH[i].tool + ".png", {11, 8, 29, 29});
    counts_[i] = &bold(game_, panel, Text(), {44, 0, 124, 45}, 16, BOTH[i].ink, Across::CENTRE);
    notices_[i] = &panel;
  }
}

void Garden::add_chip(Node& strip, const std::string& crop, float x) {
  const int64_t held = seeds_of(game_, crop);
  const bool chosen = crop == seed_;
  Button& chip = named("SeedChip_" + crop, game_.button(strip, Text(), {x, chosen ? 6.0f : 14.0f, 66, 84}, [&game = game_, garden = Handle(*this), crop, held, chosen] {
    if (held == 0) places::open(game, "seeds");
    else if (garden && !chosen) garden->plant_next(crop);
  }));
  if (chosen) warm_glass::color_button(chip, paper::glowing(16));
  chip.tip = english(crops()[crop]["name"].text());
  PictureArea& picture = game_.picture(chip, crops()[crop]["icon"].text(), {10, 9, 46, 46});
  if (held == 0) picture.material = materials::grey(0.6);
  ui_fonts::item_count(game_.label(chip, fill(exact("×%d"), held), {0, 56, 60, 24}, 17, held ? WHITE : rgb(0xff9a94)).aligned(Across::RIGHT), held == 0);
}

void Garden::add_tray() {
  constexpr float CHIP = 72;
  constexpr int IN_VIEW = 3;
  Panel& tray = named("GardenSeedTray", game_.panel(*frame_, {20, 530, 300, 172}, Game::GLASS_SOLID));
  const Text planting = both("Planting:", "กำลังปลูก:");
  named("Planting", bold(game_, tray, planting, {16, 10, 110, 26}, 17));
  bold(game_, tray, english(crops()[seed_]["name"].text()), {16 + text_width(planting, ui_fonts::bold(), 17) + 7, 10, 160, 26}, 17, rgb(0xb56a0c));
  const bool out = seeds_of(game_, seed_) == 0;
  named("SeedHint", game_.label(tray, out ? both("Out of seeds · tap + to buy", "เมล็ดหมด · แตะ + เพื่อซื้อ") : both("Tap a seed to switch", "แตะเมล็ดเพื่อเปลี่ยน"), {16, 34, 270, 18}, 13, out ? lit(rgb(0xc44747)) : Game::INK_MUTED)).aligned(Across::LEFT);
  Scroll& strip = named("SeedScroll", tray.add<Scroll>(false, true));
  strip.bar = Scroll::NEVER;
  strip_ = &strip;
  float x = 4;
  int chips = 1;                                       // with the one that leads to the shop
  for (const auto& [crop, row] : crops().entries()) {
    if (crop != seed_ && seeds_of(game_, crop) == 0) continue;
    add_chip(strip.content(), crop, x);
    x += CHIP;
    chips++;
  }
  Button& buy = named("SeedChipBuy", places::button(game_, strip.content(), exact("+"), {x, 14, 66, 84}, "seeds"));
  buy.tip = "Seed shop";
  strip.content().size = {x + CHIP, 104};
  const bool pages = chips > IN_VIEW;
  strip.place({pages ? 40.0f : 10.0f, 56, pages ? 220.0f : 280.0f, 104});
  if (!pages) return;
  for (const bool right : {false, true}) {
    Button& arrow = named(right ? "SeedPage_Right" : "SeedPage_Left", game_.button(tray, exact(right ? ">" : "<"), {right ? 264.0f : 8.0f, 94, 28, 36}, [strip = Handle(strip), right] {
      if (strip) strip->set_offset(strip->offset() + Vec2(right ? CHIP * IN_VIEW : -CHIP * IN_VIEW, 0));
    }, 18));
    warm_glass::apply_button(arrow, 12);
  }
}

void Garden::add_dock() {
  game_.panel(*frame_, {342, 625, 596, 77}, Game::GLASS_SOLID).name = "GardenDock";
  struct Way { const char* name; Text caption; std::string icon; const char* place; };
  const Way ways[] = {{"seeds", "Seed shop", std::string(KIT) + "seeds.png", "seeds"},
                      {"storage", "Storage", "assets/ui/imagegen_v0769/base/item.png", "storage"},
                      {"market", "Market", "assets/ui/v086/market.png", "market"},
                      {"kitchen", "Kitchen", "assets/farm/v088/foods/wayfarer_stew.png", "kitchen"},
                      {"home", "Main Menu", "assets/ui/glass_ink_v085/actions/home.png", ""}};
  float x = 347;
  for (const Way& way : ways) {
    const bool home = !*way.place;
    Button& button = home ? game_.button(*frame_, Text(), {x, 630, 114, 67}, [garden = Handle(*this)] { if (garden) garden->remove(); })
                          : places::button(game_, *frame_, Text(), {x, 630, 114, 67}, way.place);
    button.name = "GardenAction_" + std::string(way.name);
    PictureArea& icon = game_.picture(button, way.icon, {40, 5, 34, 34});
    if (button.disabled) icon.tint = WHITE.alpha(0.45);
    else icon_visual::shadow(icon);
    if (way.name == std::string_view("storage")) new_marks::dot(game_, button, "garden");
    bold(game_, button, way.caption, {2, 40, 110, 24}, 16, button.disabled ? Game::INK_MUTED : Game::INK, Across::CENTRE);
    x += 117;
  }
}

// ---- what happens in it ----

void Garden::refresh() {
  hide_camp();
  if (away_) return;
  if (hour_ != &garden_light::now()) return build();
  if (shown_ != facts()) build_frame();
  const Value& farm = game_.profile->state["farm"];
  work_->child<Control>("GardenSprinkler")->visible = farm["sprinkler"].flag();
  for (GardenBed* bed : beds_) bed->refresh();
  const Waiting waits = waiting(game_);
  const int64_t counts[] = {waits.water, waits.harvest};
  const int shown = (counts[0] > 0) + (counts[1] > 0);
  float x = (1280 - float(shown * 176 + (shown - 1) * 12)) / 2;
  for (int i = 0; i < 2; i++) {
    notices_[i]->visible = counts[i] > 0;
    if (!counts[i]) continue;
    notices_[i]->position = {x, 137};
    counts_[i]->text = i == 0 ? fill("Water ready: %d", counts[i]) : fill("Harvest ready: %d", counts[i]);
    x += 188;
  }
}

// Who is quick tends one bed after another, and does not wait for the server in between.
void Garden::tend(int plot) {
  Action work = [garden = Handle(*this), plot] { if (garden) garden->touch(plot); };
  if (game_.profile->online) game_.profile->online->perform(work, true);
  else work();
}

void Garden::touch(int plot) {
  PlayerProfile& profile = *game_.profile;
  const Value farm = profile.state["farm"], view = farm_rules::view(farm, plot, farm_rules::clock(profile));
  const Vec2 at = GardenBed::place_of(plot).place() + GardenBed::HEART;
  const int64_t open = farm["unlocked"].whole(farm_rules::FIRST_PLOTS);
  if (plot > open) {                                   // they are bought in their order
    if (game_.sfx) game_.sfx->play("ui_refused");
    return;
  }
  if (plot == open) {
    if (!farm_rules::action(profile, "unlock", "", plot)) return;
    if (game_.sfx) game_.sfx->play("ui_shop_buy");
    refresh();
  } else if (view.empty()) {
    if (!plant(plot)) return;
    garden_moves::play(*moves_, at, garden_moves::PLANT);
    if (game_.sfx) game_.sfx->play("garden_plant");
  } else if (view["ready"].flag()) {
    if (!harvest(plot, view["crop"].text())) return;
    if (game_.sfx) game_.sfx->play("garden_harvest");
  } else if (view["waiting"].flag()) {
    if (!farm_rules::action(profile, "water", "", plot)) return;
    refresh();
    beds_[size_t(plot)]->drink();
    garden_moves::play(*moves_, at, garden_moves::WATER);
    if (game_.sfx) game_.sfx->play("garden_water");
  }
}

bool Garden::plant(int plot) {
  constexpr double SEEDS_FALL = 1.05;
  if (seeds_of(game_, seed_) == 0) {
    places::open(game_, "storage", dict_of("plot", plot));
    return false;
  }
  if (!farm_rules::action(*game_.profile, "plant", seed_, plot)) return false;
  refresh();
  beds_[size_t(plot)]->sprout(SEEDS_FALL);
  return true;
}

bool Garden::harvest(int plot, const std::string& crop) {
  constexpr double CHEERS = 1;
  if (!farm_rules::action(*game_.profile, "harvest", "", plot, 1, &game_.rng)) return false;
  refresh();
  const Rect bed = GardenBed::place_of(plot);
  Control& storage = *frame_->child<Control>("GardenAction_storage");
  garden_moves::play(*moves_, bed.place() + GardenBed::HEART, garden_moves::HARVEST, pictures::load(crops()[crop]["icon"].text()), storage.rect().middle());
  Label& gained = named("HarvestEXP", rise(*moves_, bed.middle() - Vec2(0, 60), fill(exact("+%d EXP"), crops()[crop]["xp"].whole()), {}, 1.1));
  gained.ink = rgb(0x2f8a4a);
  gained.outline = WHITE;
  if (!motion::on()) return true;
  storage.pivot = storage.size / 2;                    // it swells when the fruit arrives
  tween(storage).wait(garden_moves::lasts(garden_moves::HARVEST)).scale(storage, {1.08, 1.08}, 0.08).scale(storage, {1, 1}, 0.15);
  pictures::request("assets/heroes/rose/cheer.png").then([rose = Handle(rose_)](const Picture& cheers) {
    if (!rose) return;
    rose->picture = cheers;
    after(*rose, CHEERS, [rose = rose.get()] { rose->picture = pictures::load(ROSE); });
  });
  return true;
}

namespace garden {
namespace {

bool waits(const Game& game) {
  const Waiting beds = waiting(game);
  return beds.water > 0 || beds.harvest > 0 || new_marks::waits(game, "garden");
}

void menu(Game& game) {
  game.menu_route("garden:menu", [&game] { menu(game); });
  Panel& page = named("GardenMenu", game.open_modal("GARDEN", 300, 420, false));
  auto add = [y = 84.0f](Button& button) mutable -> Button& {
    button.position.y = y;
    menu_icons::in_column(button, 110);
    y += 66;
    return button;
  };
  const Rect at{40, 0, 340, 54};
  add(game.button(page, "Resume", at, [&game] { game.close_modal(); })).take_focus();
  add(places::button(game, page, "Settings", at, "settings"));
  named("GardenMenuHome", add(game.button(page, "Main Menu", at, [&game] {
    game.close_modal();
    if (Garden* garden = Garden::of(game)) garden->remove();
  })));
}

}  // namespace

places::List places_here() {
  static const places::Place LIST[] = {{"garden", [](Game& game, const Value&) { Garden::open(game); }, waits}, {"garden_menu", [](Game& game, const Value&) { menu(game); }}};
  return LIST;
}

}  // namespace garden
