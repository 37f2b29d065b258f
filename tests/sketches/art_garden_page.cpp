// The garden: sixteen beds in all stages, what they ask for, the seeds at hand and the way to the other pages.
#include "sketches/art_greenhouse.h"
#include "stage/snap.h"

using namespace art;

namespace {

struct Plot {
  enum Stage { READY, THIRSTY, GROWING, EMPTY, NEXT, LOCKED } stage;
  const char* crop = "";
  float progress = 0;       // 0 to 1
  const char* status = "";
};
const Plot PLOTS[16] = {
    {Plot::READY, "tomato", 1, "Harvest"}, {Plot::GROWING, "carrot", 0.88f, "00:22 · 2/3"}, {Plot::READY, "corn", 1, "Harvest"}, {Plot::GROWING, "lettuce", 0.12f, "01:28 · 0/3"},
    {Plot::THIRSTY, "wheat", 0.33f, "33% · Water"}, {Plot::READY, "lettuce", 1, "Harvest"}, {Plot::GROWING, "potato", 0.55f, "05:10 · 1/3"}, {Plot::THIRSTY, "tomato", 0.67f, "67% · Water"},
    {Plot::GROWING, "mushroom", 0.4f, "32:40 · 1/3"}, {Plot::GROWING, "bean", 0.75f, "18:05 · 2/3"}, {Plot::READY, "carrot", 1, "Harvest"}, {Plot::EMPTY, "", 0, "Plant"},
    {Plot::NEXT, "", 0, "20000 Gold"}, {Plot::LOCKED, "", 0, "Locked"}, {Plot::LOCKED, "", 0, "Locked"}, {Plot::LOCKED, "", 0, "Locked"}};

// Three plants to a bed, the middle one in front: a crop, not an icon.
void plants(Button& bed, const Plot& plot, const Hour& hour) {
  Color light = light_at(bed.position + Vec2(73, 47), hour);
  // Sprout, leafy plant, plant with green fruit, harvest: what stage it is in shows before the clock is read.
  bool ready = plot.stage == Plot::READY, leafy = !ready && plot.progress >= 0.33f, bears = !ready && plot.progress >= 0.66f && plot.crop != std::string_view("carrot");  // roots ripen out of sight
  Picture fruit = pictures::load(CROPS + plot.crop + ".png"), look = ready ? fruit : pictures::load(KIT + (leafy ? "young.png" : "sprout.png"));
  float side = ready ? 50 : leafy ? 40 + 8 * plot.progress : 34 * (0.7f + 0.45f * plot.progress);
  if (ready && hour.sun == 0) bed.add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {73, 44}, {84, 44}, Color(1, 0.66f, 0.26f, 0.5f)); }).blend = Blend::ADD;
  Drawing& row = bed.add<Drawing>([=](Canvas& canvas) {
    for (Vec2 foot : {Vec2(38, 57), Vec2(108, 57), Vec2(73, 64)}) {
      soft_spot(canvas, foot + Vec2(5 * hour.length, -1), {side * 0.55f, 7}, EARTH.alpha(0.5 * hour.shadow));
      canvas.picture(look, Rect(foot - Vec2(side / 2, side), Vec2(side, side)));
      if (bears) canvas.picture(fruit, Rect(foot + Vec2(-0.04f * side, -0.52f * side), Vec2(0.44f, 0.44f) * side), Color(0.86f, 1, 0.6f));
    }
  });
  if (ready) light = light.mix(Color(1.02f, 0.97f, 0.88f), 0.8);  // by night ripe fruit has a light of its own
  row.tint = light;
}

// Who grows here: until it is ripe, a little board with its picture.
void name_board(Button& bed, const Plot& plot, const Hour& hour) {
  Picture crop = pictures::load(CROPS + plot.crop + ".png");
  Drawing& board = bed.add<Drawing>([crop](Canvas& canvas) {
    canvas.line({15, 30}, {15, 52}, 3, rgb(0x8a5a3c));
    BoxStyle paper = BoxStyle::flat(rgb(0xfff7e4), 6);
    paper.border = rgb(0xd9a86c), paper.border_width = 1.5f, paper.shadow = EARTH.alpha(0.4), paper.shadow_size = 3, paper.shadow_offset = {1, 2};
    canvas.box(paper, {2, 10, 26, 24});
    canvas.picture(crop, {5, 12, 20, 20});
  });
  board.tint = hour.tint.mix(WHITE, 0.35);
}

// What is to be done stands in a bubble over the bed's corner.
void bubble(Button& bed, const std::string& picture, Color rim) {
  Drawing& ground = bed.add<Drawing>([rim](Canvas& canvas) {
    canvas.glow({0, 0}, 27, rim.alpha(0.75), rim.alpha(0));
    canvas.disc({0, 0}, 18.5f, WHITE);
    canvas.ring({0, 0}, 16.5f, 2, rim);
  });
  ground.position = {126, 12};
  icon_visual::shadow(pictures::has(picture) ? bed.add<PictureArea>(pictures::load(picture)) : bed.add<PictureArea>());
  static_cast<PictureArea&>(*bed.children().back()).place({114, 0, 24, 24});
}

void sparkles(Button& bed, int n) {
  bed.add<Drawing>([n](Canvas& canvas) {
    for (int k = 0; k < 6; k++) {
      float seed = 0.17f * n, phase = std::fmod(0.35f + k / 6.0f + seed, 1.0f), strength = std::sin(3.14159f * phase), angle = k * 1.0472f + seed, r = 2.4f + 4.2f * strength;
      Vec2 at(73 + 47 * std::cos(angle), 31 + 27 * std::sin(angle) - 13 * phase);
      canvas.disc(at, 1.9f * r, Color(1, 0.78f, 0.18f, 0.14f * strength));
      Vec2 star[8];
      for (int i = 0; i < 8; i++) star[i] = at + Vec2::at_angle(i * 0.7854, i % 2 ? 0.27 * r * 1.414 : r);
      canvas.polygon(star, Color(1, 0.9f, 0.42f, strength));
      canvas.disc(at, 1.1f, Color(1, 1, 0.86f, strength));
    }
  });
}

// The paper on a bed's front board. While something grows it fills from the left.
void status(Game& game, Button& bed, const Plot& plot, const Hour& hour) {
  Rect at{22, 67, 102, 21};
  bool asks = plot.stage == Plot::READY || plot.stage == Plot::THIRSTY, locked = plot.stage == Plot::LOCKED;
  BoxStyle paper = BoxStyle::flat(asks ? rgb(0xffedb8) : locked ? rgb(0x3a2a24, 0.5) : Color(0.98f, 0.96f, 0.91f, 0.94f), 7);
  paper.border = asks ? rgb(0xfffbe8) : locked ? CLEAR : WHITE, paper.border_width = asks ? 1.5f : 1;
  if (asks || plot.stage == Plot::NEXT) paper.shadow = rgb(0xffc94a, 0.7), paper.shadow_size = 8, paper.sheen = 0.4f;
  else if (!locked) paper.shadow = EARTH.alpha(0.3), paper.shadow_size = 3, paper.shadow_offset = {0, 1};
  Panel& plate = bed.add<Panel>(paper);
  plate.place(at);
  if (plot.stage == Plot::GROWING) {
    BoxStyle grown = BoxStyle::flat(rgb(0xbfe59a), 5);
    grown.sheen = 0.4f;
    Panel& part = plate.add<Panel>(grown);
    part.place({2, 2, std::max(12.0f, 98 * plot.progress), 17});
  }
  if (!asks) plate.tint = hour.tint.mix(WHITE, 0.5);  // by night only what asks for the player is bright
  Label& words = game.label(plate, english(plot.status), {0, 0, at.width, at.height}, 13, asks ? rgb(0x87531c) : locked ? rgb(0xfff2dc, 0.85) : rgb(0x39474a)).aligned(Across::CENTRE);
  words.set_font(ui_fonts::bold());
}

void bed(Game& game, int n, const Hour& hour) {
  const Plot& plot = PLOTS[n];
  Button& bed = named("Plot_" + std::to_string(n), game.button(game, Text(), plot_rect(n), {}));
  for (Look look : ALL_LOOKS) bed.set_style(look, BoxStyle::none());
  bool shut = plot.stage == Plot::LOCKED, next = plot.stage == Plot::NEXT;
  game.picture(bed, KIT + "bed.png", {0, 0, 146, 95}, true).tint = (shut ? Color(0.6f, 0.65f, 0.62f) : next ? Color(0.8f, 0.82f, 0.8f) : WHITE) * light_at(bed.position + Vec2(73, 47), hour);
  if (plot.stage <= Plot::GROWING) plants(bed, plot, hour);
  if (plot.stage == Plot::THIRSTY || plot.stage == Plot::GROWING) name_board(bed, plot, hour);
  if (plot.stage == Plot::EMPTY) game.picture(bed, KIT + "plus.png", {57, 24, 32, 32});
  if (shut || next) game.picture(bed, KIT + "lock.png", {57, 22, 32, 32}).tint = shut ? Color(0.72f, 0.72f, 0.76f, 0.9f) : WHITE;
  status(game, bed, plot, hour);
  if (plot.stage == Plot::READY) sparkles(bed, n), bubble(bed, KIT + "sickle.png", rgb(0x6cc46e));
  if (plot.stage == Plot::THIRSTY) bubble(bed, KIT + "watering_can.png", rgb(0x58b4e6));
}

void profile(Game& game) {
  Panel& card = named("GardenProfile", game.panel(game, {22, 16, 305, 80}, Game::GLASS_SOLID));
  slip(card, {9, 9, 62, 62}, rgb(0xdff0c4), 14, WHITE, 1.5f);
  icon_visual::shadow(game.picture(card, KIT + "seed_bag.png", {13, 12, 54, 54}));
  bold(game, card, exact("Mali"), {84, 8, 120, 28}, 21);
  bold(game, card, fill("Garden Lv.%d", 8), {160, 8, 130, 28}, 16, rgb(0x2f8a4a), Across::RIGHT);
  well(card, {84, 42, 206, 14}, 7, 0.16);
  BoxStyle full = BoxStyle::flat(rgb(0x7acb6a), 6);
  full.sheen = 0.5f;
  Panel& part = card.add<Panel>(full);
  part.place({85, 43, 132, 12});
  game.label(card, exact("1,340 / 2,100"), {84, 57, 206, 18}, 12, Game::INK_MUTED).aligned(Across::RIGHT);
}

void purse(Game& game) {
  float right = 1208 - 14;
  for (auto [icon, amount] : {std::pair(CASH, "50"), std::pair(COIN, "128,450")}) {
    float width = std::max(112.0f, std::ceil(text_width(exact(amount), ui_fonts::bold(), 19)) + 58);
    Panel& chip = game.panel(game, {right - width, 20, width, 48}, Game::GLASS_SOLID);
    game.picture(chip, icon, {9, 7, 34, 34});
    bold(game, chip, exact(amount), {48, 0, width - 62, 48}, 19, Game::INK, Across::RIGHT);
    right -= width + 14;
  }
  Button& menu = named("GardenMenuButton", game.button(game, Text(), {1208, 18, 52, 52}, {}));
  game.picture(menu, BASE + "settings.png", {10, 10, 32, 32});
}

void notices(Game& game) {
  struct Notice { std::string icon; Text words; Color ink, rim; };
  const Notice shown[] = {{KIT + "watering_can.png", fill("Water ready: %d", 2), rgb(0x1f6fa8), rgb(0x9bd4f2)}, {KIT + "sickle.png", fill("Harvest ready: %d", 4), rgb(0x25803c), rgb(0xa6dba0)}};
  for (float x = 458; const Notice& notice : shown) {
    Panel& panel = game.panel(game, {x, 137, 176, 45}, Game::GLASS_SOLID);
    BoxStyle style = panel.style;
    style.radius = 22.5f, style.border_width = 2, style.border = notice.rim;
    if (!warm_glass::DARK) style.fill = WHITE.alpha(0.84);
    panel.style = style;
    game.picture(panel, notice.icon, {11, 8, 29, 29});
    bold(game, panel, notice.words, {44, 0, 124, 45}, 16, notice.ink, Across::CENTRE);
    x += 188;
  }
}

void seeds(Game& game) {
  Panel& tray = named("GardenSeedTray", game.panel(game, {20, 530, 300, 172}, Game::GLASS_SOLID));
  bold(game, tray, both("Planting:", "กำลังปลูก:"), {16, 10, 90, 26}, 17);
  float after = 16 + text_width(both("Planting:", "กำลังปลูก:"), ui_fonts::bold(), 17) + 7;
  bold(game, tray, "Carrot", {after, 10, 160, 26}, 17, rgb(0xb56a0c));
  game.label(tray, both("Tap a seed to switch", "แตะเมล็ดเพื่อเปลี่ยน"), {16, 34, 270, 18}, 13, Game::INK_MUTED).aligned(Across::LEFT);
  struct Seed { const char* crop; int held; };
  int place = 0;
  for (Seed seed : {Seed{"carrot", 12}, Seed{"lettuce", 6}, Seed{"tomato", 3}}) {
    bool chosen = !place;
    Button& chip = game.button(tray, Text(), {44 + 72 * place, chosen ? 62 : 70, 66, 84}, {});
    if (chosen) warm_glass::color_button(chip, paper::glowing(16));
    icon_visual::shadow(game.picture(chip, CROPS + seed.crop + ".png", {10, 9, 46, 46}));
    ui_fonts::item_count(game.label(chip, fill(exact("×%d"), seed.held), {0, 56, 60, 24}, 17).aligned(Across::RIGHT));
    place++;
  }
  for (bool right : {false, true}) {
    Button& arrow = game.button(tray, right ? ">" : "<", {right ? 264 : 8, 94, 28, 36}, {});
    warm_glass::apply_button(arrow, 12);
  }
}

void dock(Game& game) {
  named("GardenDock", game.panel(game, {342, 625, 596, 77}, Game::GLASS_SOLID));
  const std::pair<Text, std::string> pages[] = {{"Seed shop", KIT + "seeds.png"}, {"Storage", BASE + "item.png"}, {"Market", "assets/ui/v086/market.png"}, {"Kitchen", FOODS + "wayfarer_stew.png"}, {"Main Menu", "assets/ui/glass_ink_v085/actions/home.png"}};
  for (float x = 347; const auto& [caption, icon] : pages) {
    Button& button = game.button(game, Text(), {x, 630, 114, 67}, {});
    icon_visual::shadow(game.picture(button, icon, {40, 5, 34, 34}));
    bold(game, button, caption, {2, 40, 110, 24}, 16, Game::INK, Across::CENTRE);
    if (caption.words() == "Storage") notification_dot(button, [] { return true; });
    x += 117;
  }
}

void garden(Item& page, const Hour& hour, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = greenhouse(page, theme, hour);
  // Rose looks after it: she has the can for it.
  game.add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {247, 515}, {62, 11}, EARTH.alpha(0.55)); });
  Color light = light_at({240, 430}, hour);
  game.picture(game, "assets/heroes/rose/full.png", {130, 266, 212, 263}).tint = hour.sun > 0 ? light : light.mix(WHITE, 0.35);
  for (int n = 0; n < 16; n++) bed(game, n, hour);
  PictureArea& sprinkler = game.picture(game, KIT + "sprinkler.png", {995, 435, 145, 150});
  sprinkler.tint = light_at({1067, 510}, hour);
  air(game, hour);
  ScreenCopy& copy = warm_glass::look_through(game);
  if (!warm_glass::DARK && hour.sun == 0) copy.wash = rgb(0xfff0d6, 0.74);  // light glass stays light over a dark scene
  profile(game), purse(game), notices(game), seeds(game), dock(game);
}

}  // namespace

SNAP_SKETCH("art_garden") { garden(page, NOON); }
SNAP_SKETCH("art_garden_night") { garden(page, NIGHT); }
SNAP_SKETCH("art_garden_night_dark") { garden(page, NIGHT, "honey_dark"); }
