#include "game/farm/garden.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/surface.h"
#include "engine/tree/tween.h"
#include "game/farm/garden_frame.h"
#include "game/farm/garden_light.h"
#include "game/farm/garden_moves.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/day_cycle.h"
#include "game/look/larger_print.h"
#include "game/look/light.h"
#include "game/look/menu_history.h"
#include "game/look/menu_icons.h"
#include "game/look/motion.h"
#include "game/look/question.h"
#include "game/look/renewal.h"
#include "game/look/rising.h"
#include "game/look/signs.h"
#include "game/look/warm_glass.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace {

constexpr const char *NAME = "Garden", *ROSE = "assets/heroes/rose/full.png";
constexpr double BETWEEN_LOOKS = 0.25;

// What goes into the first empty bed: carrots, or else something that is there.
std::string first_seed(const Value& seeds) {
  const std::string usual = "carrot";
  if (seeds[usual].whole() > 0) return usual;
  const Value crops = farm_rules::config()["crops"];
  for (const auto& [crop, row] : crops.entries()) if (seeds[crop].whole() > 0) return crop;
  return usual;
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

void Garden::plant_next(const std::string& crop) { frame_->plant_next(crop); }
const std::string& Garden::seed() const { return frame_->seed(); }

Garden* Garden::of(const Game& game) { return game.base_menu ? game.base_menu->child<Garden>(NAME) : nullptr; }

void Garden::open(Game& game) {
  if (!game.base_menu || game.profile->loadout_locked) return;
  if (!farm_rules::action(*game.profile, "sync")) return;  // signed in, the press comes back with the server's garden
  game.result_exit = nullptr;
  game.close_modal();
  show_beneath(game);
}

void Garden::show_beneath(Game& game) {
  if (!game.base_menu || of(game)) return;
  if (game.in_tree()) game.tree().show_whole();
  game.base_menu->add<Garden>(game);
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

void Garden::build() {
  const std::string seed = frame_ ? frame_->seed() : first_seed(game_.profile->state["farm"]["seeds"]);
  remove_children();
  beds_.clear();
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
  at_work_ = rose_->picture;
  rose_->tint = hour.sun > 0 ? light : light.mix(WHITE, 0.35);
  for (int plot = 0; plot < farm_rules::PLOTS; plot++) {
    GardenBed& bed = work_->add<GardenBed>(game_, plot);
    bed.pressed.connect([this, &bed, plot] { if (bed.answer()) tend(plot); });
    beds_.push_back(&bed);
  }
  PictureArea& sprinkler = named("GardenSprinkler", game_.picture(*work_, signs::garden("sprinkler"), {995, 435, 145, 150}));
  sprinkler.tint = garden_light::at({1067, 510}, hour);
  sprinkler.pointer = Pointer::STOP;
  sprinkler.tip = "Permanent garden sprinkler";
  garden_light::add_air(*this, hour);
  ScreenCopy& copy = warm_glass::look_through(*this);
  if (!warm_glass::DARK && hour.sun == 0) copy.wash = day_cycle::NIGHT_WASH;
  glass_ = &copy;
  frame_ = &add<GardenFrame>(game_, seed);
  moves_ = layer("GardenMoves");
  at_frame_end(*frame_, [frame = frame_] { larger_print::grow(*frame); });
  if (in_tree()) refresh();
}

// ---- what happens in it ----

void Garden::refresh() {
  hide_camp();
  if (away_) return;
  if (hour_ != &garden_light::now()) renewal::when_free(*this, [this] { build(); });
  frame_->refresh();
  const Value& farm = game_.profile->state["farm"];
  work_->child<Control>("GardenSprinkler")->visible = farm["sprinkler"].flag();
  for (GardenBed* bed : beds_) bed->refresh();
}

// What a touch asks for.
Garden::Deed Garden::asked_for(const PlayerProfile& profile, int plot, const std::string& seed) {
  const Value view = farm_rules::view(profile.state["farm"], plot, farm_rules::clock(profile));
  if (view.empty()) return {plot, "plant", seed};
  if (view["ready"].flag()) return {plot, "harvest", view["crop"].text()};
  return {plot, view["waiting"].flag() ? "water" : "", ""};
}

// Who is quick tends one bed after another, and does not wait for the server in between. The seed is the one that lay ready then.
void Garden::tend(int plot) {
  const int64_t open = game_.profile->state["farm"]["unlocked"].whole(farm_rules::FIRST_PLOTS);
  if (plot == open) return offer(plot);
  if (plot > open) {                                   // they are bought in their order
    if (game_.sfx) game_.sfx->play("ui_refused");
    return;
  }
  const Deed deed = asked_for(*game_.profile, plot, frame_->seed());
  if (deed.command.empty()) return;
  game_.perform([&game = game_, garden = Handle(*this), deed] { carry_out(game, garden.get(), deed); }, true);
}

// All of it is done, also when the gardener has gone meanwhile. But a bed that by now asks for something else was touched twice.
void Garden::carry_out(Game& game, Garden* here, const Deed& deed) {
  PlayerProfile& profile = *game.profile;
  const bool plants = deed.command == "plant";
  if (asked_for(profile, deed.plot, deed.crop).command != deed.command) return;
  if (plants && profile.state["farm"]["seeds"][deed.crop].whole() == 0) {
    if (here && !game.modal) places::open(game, "storage", dict_of("plot", deed.plot));
    return;
  }
  const bool done = farm_rules::action(profile, deed.command, plants ? deed.crop : "", deed.plot, 1, &game.rng);
  if (done && here) here->show(deed);
}

void Garden::show(const Deed& deed) {
  constexpr double SEEDS_FALL = 1.05;
  const bool plants = deed.command == "plant", waters = deed.command == "water";
  refresh();
  if (game_.sfx) game_.sfx->play(plants ? "garden_plant" : waters ? "garden_water" : "garden_harvest");
  GardenBed& bed = *beds_[size_t(deed.plot)];
  const Vec2 at = GardenBed::place_of(deed.plot).place() + GardenBed::HEART;
  if (plants) {
    bed.sprout(SEEDS_FALL);
    garden_moves::play(*moves_, at, garden_moves::PLANT);
  } else if (waters) {
    bed.drink();
    garden_moves::play(*moves_, at, garden_moves::WATER);
  } else {
    show_harvest(deed.plot, deed.crop);
  }
}

// It lies beside the beds that one plants in: no stray click pays for it.
void Garden::offer(int plot) {
  const int64_t price = farm_rules::config()["plot_prices"][plot - farm_rules::FIRST_PLOTS].whole();
  if (game_.profile->state["coins"].whole() < price) {
    if (game_.sfx) game_.sfx->play("ui_refused");
    return;
  }
  const Question question{both("New bed", "แปลงใหม่"), fill(both("Open this bed for %s Gold?", "เปิดแปลงนี้ด้วยทอง %s ไหม?"), format::grouped(price)), "Buy"};
  ask(game_, question, [garden = Handle(*this), plot] { if (garden) garden->buy(plot); });
}

void Garden::buy(int plot) {
  if (!farm_rules::action(*game_.profile, "unlock", "", plot)) return;
  if (game_.sfx) game_.sfx->play("ui_shop_buy");
  refresh();
}

void Garden::show_harvest(int plot, const std::string& crop) {
  constexpr double CHEERS = 1;
  const Rect bed = GardenBed::place_of(plot);
  const Value row = farm_rules::config()["crops"][crop];
  Button& storage = frame_->storage();
  garden_moves::play(*moves_, bed.place() + GardenBed::HEART, garden_moves::HARVEST, pictures::load(row["icon"].text()), storage.rect().middle());
  Label& gained = named("HarvestEXP", rise(*moves_, bed.middle() - Vec2(0, 60), fill(exact("+%d EXP"), row["xp"].whole()), {}, 1.1));
  gained.ink = rgb(0x2f8a4a);
  gained.outline = WHITE;
  if (!motion::on()) return;
  storage.pivot = storage.size / 2;                    // it swells when the fruit arrives
  tween(storage).wait(garden_moves::lasts(garden_moves::HARVEST)).scale(storage, {1.08, 1.08}, 0.08).scale(storage, {1, 1}, 0.15);
  pictures::request("assets/heroes/rose/cheer.png").then([rose = Handle(rose_), at_work = at_work_](const Picture& cheers) {
    if (!rose) return;
    rose->picture = cheers;
    after(*rose, CHEERS, [rose = rose.get(), at_work] { rose->picture = at_work; });
  });
}

namespace garden {
namespace {

bool waits(const Game& game) {
  const GardenFrame::Needs beds = GardenFrame::needs(game);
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
