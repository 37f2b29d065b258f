#include "game/farm/garden.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/farm/garden_light.h"
#include "game/goods/item_names.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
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

constexpr const char *NAME = "Garden", *KIT = "assets/farm/v088/kit/";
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

}  // namespace

Garden::Garden(Game& game) : game_(game) {
  name = NAME;
  place({Vec2(), Game::CANVAS});
  pointer = Pointer::STOP;
  build();
}

void Garden::open(Game& game) {
  if (!game.base_menu || game.profile->loadout_locked) return;
  if (!farm_rules::action(*game.profile, "sync")) return;  // signed in, the press comes back with the server's garden
  game.close_modal();
  if (Node* before = game.base_menu->child(NAME)) before->remove();
  game.base_menu->add<Garden>(game);
}

void Garden::enter() { every(*this, BETWEEN_LOOKS, [this] { refresh(); }); }

void Garden::plant_next(const std::string& crop) {
  seed_ = crop;
  build();
}

void Garden::build() {
  remove_children();
  beds_.clear();
  seeds_ = game_.profile->state["farm"]["seeds"];
  const garden_light::Hour hour = garden_light::now();
  std::vector<Rect> places;
  for (int plot = 0; plot < farm_rules::PLOTS; plot++) places.push_back(GardenBed::place_of(plot));
  garden_light::add_house(*this, hour, places);
  add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {247, 515}, {62, 11}, garden_light::EARTH.alpha(0.55)); });
  const Color light = garden_light::at({240, 430}, hour);
  game_.picture(*this, "assets/heroes/rose/full.png", {130, 266, 212, 263}).tint = hour.sun > 0 ? light : light.mix(WHITE, 0.35);  // she looks after it
  for (int plot = 0; plot < farm_rules::PLOTS; plot++) {
    GardenBed& bed = add<GardenBed>(game_, plot);
    bed.pressed.connect([&game = game_, garden = Handle(*this), plot] { game.perform([garden, plot] { if (garden) garden->touch(plot); }); });
    beds_.push_back(&bed);
  }
  if (game_.profile->state["farm"]["sprinkler"].flag()) {
    PictureArea& sprinkler = named("GardenSprinkler", game_.picture(*this, std::string(KIT) + "sprinkler.png", {995, 435, 145, 150}));
    sprinkler.tint = garden_light::at({1067, 510}, hour);
    sprinkler.pointer = Pointer::STOP;
    sprinkler.tip = "Permanent garden sprinkler";
  }
  garden_light::add_air(*this, hour);
  ScreenCopy& copy = warm_glass::look_through(*this);
  if (!warm_glass::DARK && hour.sun == 0) copy.wash = rgb(0xfff0d6, 0.74);  // light glass stays light over a dark scene
  add_profile();
  add_purse();
  add_notices();
  add_tray();
  add_dock();
  refresh();
}

// ---- around the beds ----

void Garden::add_profile() {
  const Value& farm = game_.profile->state["farm"];
  const int level = farm_rules::level(farm);
  const int64_t xp = farm["xp"].whole(), from = farm_rules::level_xp(level), to = farm_rules::level_xp(std::min(level + 1, farm_rules::MAX_LEVEL + 1));
  Panel& card = named("GardenProfile", game_.panel(*this, {22, 16, 305, 80}, Game::GLASS_SOLID));
  slip(card, {9, 9, 62, 62}, rgb(0xdff0c4), 14, WHITE, 1.5f);
  icon_visual::shadow(game_.picture(card, std::string(KIT) + "seed_bag.png", {13, 12, 54, 54}));
  const std::string player = damage_test::player_name(game_);
  bold(game_, card, player.empty() ? Text("Gardener") : exact(player), {84, 8, 104, 28}, 20).ellipsis = true;
  bold(game_, card, fill("Garden Lv.%d", level), {180, 8, 112, 28}, 16, rgb(0x2f8a4a), Across::RIGHT);
  progress_bar(card, {84, 42, 206, 14}, to > from ? double(xp - from) / double(to - from) : 1, rgb(0x7acb6a));
  game_.label(card, fill(exact("%s / %s"), format::grouped(xp), format::grouped(to)), {84, 57, 206, 18}, 12, Game::INK_MUTED).aligned(Across::RIGHT);
}

void Garden::add_purse() {
  const Value& state = game_.profile->state;
  float right = 1208 - 14;
  int place = 1;
  for (const auto& [id, amount] : {std::pair("diamonds", outpost_shop::cash_total(state)), std::pair("coins", state["coins"].whole())}) {
    const Text words = exact(format::grouped(amount));
    const float wide = std::max(112.0f, std::ceil(text_width(words, ui_fonts::bold(), 19)) + 58);
    Panel& chip = named("GardenCurrency_" + std::to_string(place--), game_.panel(*this, {right - wide, 20, wide, 48}, Game::GLASS_SOLID));
    game_.picture(chip, item_names::icon(id), {9, 7, 34, 34});
    bold(game_, chip, words, {48, 0, wide - 62, 48}, 19, Game::INK, Across::RIGHT);
    right -= wide + 14;
  }
  Button& menu = named("GardenMenuButton", places::button(game_, *this, Text(), {1208, 18, 52, 52}, "menu"));
  menu.tip = "Garden menu";
  game_.picture(menu, "assets/ui/imagegen_v0769/base/settings.png", {10, 10, 32, 32});
}

void Garden::add_notices() {
  struct Notice { const char* tool; Color ink, rim; };
  constexpr Notice BOTH[] = {{"watering_can", rgb(0x1f6fa8), rgb(0x9bd4f2)}, {"sickle", rgb(0x25803c), rgb(0xa6dba0)}};
  for (int i = 0; i < 2; i++) {
    Panel& panel = named("GardenNotice_" + std::to_string(i), game_.panel(*this, {0, 137, 176, 45}, Game::GLASS_SOLID));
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

void Garden::add_tray() {
  Panel& tray = named("GardenSeedTray", game_.panel(*this, {20, 530, 300, 172}, Game::GLASS_SOLID));
  const Text planting = both("Planting:", "กำลังปลูก:");
  bold(game_, tray, planting, {16, 10, 110, 26}, 17);
  bold(game_, tray, english(crops()[seed_]["name"].text()), {16 + text_width(planting, ui_fonts::bold(), 17) + 7, 10, 160, 26}, 17, rgb(0xb56a0c));
  const bool out = seeds_of(game_, seed_) == 0;
  game_.label(tray, out ? both("Out of seeds · tap + to buy", "เมล็ดหมด · แตะ + เพื่อซื้อ") : both("Tap a seed to switch", "แตะเมล็ดเพื่อเปลี่ยน"), {16, 34, 270, 18}, 13, out ? rgb(0xc44747) : Game::INK_MUTED).aligned(Across::LEFT);
  Scroll& strip = named("SeedScroll", tray.add<Scroll>(false, true));
  strip.bar = Scroll::NEVER;
  strip.place({10, 56, 280, 104});
  float x = 4;
  for (const auto& [crop, row] : crops().entries()) {
    const int64_t held = seeds_of(game_, crop);
    const bool chosen = crop == seed_;
    if (!chosen && held == 0) continue;
    Button& chip = named("SeedChip_" + crop, game_.button(strip.content(), Text(), {x, chosen ? 6.0f : 14.0f, 66, 84}, [this, crop = crop] { plant_next(crop); }));
    if (chosen) warm_glass::color_button(chip, paper::glowing(16));
    chip.tip = english(row["name"].text());
    PictureArea& picture = game_.picture(chip, row["icon"].text(), {10, 9, 46, 46});
    if (held == 0) picture.tint = WHITE.alpha(0.45);
    ui_fonts::item_count(game_.label(chip, fill(exact("×%d"), held), {0, 56, 60, 24}, 17).aligned(Across::RIGHT));
    x += 72;
  }
  Button& buy = named("SeedChipBuy", places::button(game_, strip.content(), exact("+"), {x, 14, 66, 84}, "seeds"));
  buy.tip = "Seed shop";
  strip.content().size = {x + 72, 104};
}

void Garden::add_dock() {
  game_.panel(*this, {342, 625, 596, 77}, Game::GLASS_SOLID).name = "GardenDock";
  struct Way { const char* name; Text caption; std::string icon; const char* place; };
  const Way ways[] = {{"seeds", "Seed shop", std::string(KIT) + "seeds.png", "seeds"},
                      {"storage", "Storage", "assets/ui/imagegen_v0769/base/item.png", "storage"},
                      {"market", "Market", "assets/ui/v086/market.png", "market"},
                      {"kitchen", "Kitchen", "assets/farm/v088/foods/wayfarer_stew.png", "kitchen"},
                      {"home", "Main Menu", "assets/ui/glass_ink_v085/actions/home.png", ""}};
  float x = 347;
  for (const Way& way : ways) {
    const bool home = !*way.place;
    Button& button = home ? game_.button(*this, Text(), {x, 630, 114, 67}, [garden = Handle(*this)] { if (garden) garden->remove(); })
                          : places::button(game_, *this, Text(), {x, 630, 114, 67}, way.place);
    button.name = "GardenAction_" + std::string(way.name);
    PictureArea& icon = game_.picture(button, way.icon, {40, 5, 34, 34});
    if (button.disabled) icon.tint = WHITE.alpha(0.45);
    else icon_visual::shadow(icon);
    bold(game_, button, way.caption, {2, 40, 110, 24}, 16, button.disabled ? Game::INK_MUTED : Game::INK, Across::CENTRE);
    x += 117;
  }
}

// ---- what happens in it ----

void Garden::refresh() {
  const Value& farm = game_.profile->state["farm"];
  if (!seeds_.same_as(farm["seeds"])) return build();  // bought meanwhile
  const double now = farm_rules::clock(*game_.profile);
  int64_t waits[2] = {};
  for (int plot = 0; plot < farm_rules::PLOTS; plot++) {
    beds_[size_t(plot)]->refresh();
    const Value view = farm_rules::view(farm, plot, now);
    waits[0] += view["waiting"].flag();
    waits[1] += view["ready"].flag();
  }
  const int shown = (waits[0] > 0) + (waits[1] > 0);
  float x = (1280 - float(shown * 176 + (shown - 1) * 12)) / 2;
  for (int i = 0; i < 2; i++) {
    notices_[i]->visible = waits[i] > 0;
    if (!waits[i]) continue;
    notices_[i]->position = {x, 137};
    counts_[i]->text = i == 0 ? fill("Water ready: %d", waits[i]) : fill("Harvest ready: %d", waits[i]);
    x += 188;
  }
}

void Garden::answer(int plot, const Text& words) {
  if (!words.empty()) rise(*this, GardenBed::place_of(plot).middle() - Vec2(0, 40), words).ink = rgb(0x2f8a4a);
}

void Garden::touch(int plot) {
  PlayerProfile& profile = *game_.profile;
  const Value farm = profile.state["farm"], view = farm_rules::view(farm, plot, farm_rules::clock(profile));
  const bool locked = plot >= farm["unlocked"].whole(farm_rules::FIRST_PLOTS);
  Text words;
  bool done = false;
  if (locked) {
    done = farm_rules::action(profile, "unlock", "", plot);
  } else if (view.empty()) {
    if (seeds_of(game_, seed_) == 0) return places::open(game_, "seeds");
    done = farm_rules::action(profile, "plant", seed_, plot);
  } else if (view["ready"].flag()) {
    words = fill("+%d EXP", crops()[view["crop"].text()]["xp"].whole());
    done = farm_rules::action(profile, "harvest", "", plot, 1, &game_.rng);
  } else if (view["waiting"].flag()) {
    done = farm_rules::action(profile, "water", "", plot);
  }
  if (!done) return;
  build();
  answer(plot, words);
}

namespace garden {

places::List places_here() {
  static const places::Place LIST[] = {{"garden", [](Game& game, const Value&) { Garden::open(game); }}};
  return LIST;
}

}  // namespace garden
