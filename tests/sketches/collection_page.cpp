// The collection book on its hero cards, with what the chosen card adds.
#include "sketches/items_kit.h"
#include "stage/snap.h"

using namespace items;

namespace {

const char* const TIERS[] = {"common", "uncommon", "rare", "sr", "ssr", "ur"};
enum State { MISSING, READY, IN_BOOK };
struct Hero { const char* id; State state[6]; };
constexpr Hero HEROES[] = {{"joy", {IN_BOOK, IN_BOOK, IN_BOOK, READY, MISSING, MISSING}}, {"jane", {IN_BOOK, IN_BOOK, IN_BOOK, IN_BOOK, IN_BOOK, IN_BOOK}}, {"kenny", {IN_BOOK, READY, MISSING, IN_BOOK, MISSING, MISSING}}};
constexpr int CHOSEN_HERO = 0, CHOSEN_TIER = 3;

// A row is a hero in all tiers, so it can show how far its milestones are: at two, four and six cards.
void shelf(Node& grid, const Hero& hero, float y) {
  int have = 0;
  for (State state : hero.state) have += state == IN_BOOK;
  const bool full = have == 6;
  if (full) glowing(grid, {-4, y - 5, 716, 183}, 18, 8);
  paint(grid, [=](Canvas& canvas) {
    const float foot = y + 169.5f, left = 8, wide = 692;
    canvas.box(BoxStyle::flat(rgb(0x6b5431, 0.13), 3), {left, foot - 3, wide, 6});
    BoxStyle bar = BoxStyle::flat(full ? rgb(0xf0a92a) : rgb(0x62b277), 3);
    bar.sheen = 0.4f;
    canvas.box(bar, {left, foot - 3, wide * have / 6.0f, 6});
    for (int need : {2, 4, 6}) {
      const Vec2 at{left + wide * need / 6.0f - (need == 6 ? 6 : 0), foot};
      const bool on = have >= need;
      canvas.push(Transform::of(at, maths::PI / 4));
      BoxStyle gem = BoxStyle::flat(on ? (full ? rgb(0xffc23a) : rgb(0x4fae62)) : rgb(0xd9cfbc), 3);
      gem.border = WHITE, gem.border_width = 2, gem.shadow = rgb(0x6b4c17, 0.3), gem.shadow_size = 4;
      canvas.box(gem, {-7.5, -7.5, 15, 15});
      canvas.pop();
    }
  });
}

void tile(Game& game, Node& grid, const Hero& hero, int t, Vec2 at, bool chosen) {
  const State state = hero.state[t];
  Button& tile = game.button(grid, Text(), {at, {110, 161}}, {});
  BoxStyle style = BoxStyle::flat(state == MISSING ? rgb(0x7a5a26, 0.06) : WHITE.alpha(0.0), 12);
  if (state == READY) style = paper::slip(rgb(0xfff3c8), 12, rgb(0xffb52e), 3), style.shadow = rgb(0xffa01e, 0.75), style.shadow_size = 14;
  if (chosen) style.fill = dyed(rgb(0xffe9a8)), style.border = rgb(0xf09a1e), style.border_width = 4, style.shadow_size = 16;
  warm_glass::color_button(tile, style);
  PictureArea& card = game.picture(tile, card_file(hero.id, TIERS[t]), {4, 4, 102, 153});
  if (state == MISSING) card.material = materials::grey(0.42);
  else card.shadow = rgb(0x2a1d3c, 0.22);
  if (state == IN_BOOK) tick(tile, {94, 147}, 9);
  if (state == READY) notification_dot(tile, [] { return true; });
}

void grid(Game& game, Panel& body) {
  Panel& ground = sheet(body, {20, 122, 753, 514}, 18);
  BoxStyle paper = ground.style;
  paper.fill = dyed(rgb(0xfffaf0, 0.85));
  ground.style = paper;
  Control& page = named("CollectionScroll", ground.add<Control>());
  page.place({4, 3, 745, 508}), page.clips = true, page.clip_radius = 14;
  Control& content = page.add<Control>();
  content.place({12, 17, 710, 549});
  for (int row = 0; row < 3; row++) {
    shelf(content, HEROES[row], 183 * row);
    for (int t = 0; t < 6; t++) tile(game, content, HEROES[row], t, {118 * t, 183 * row}, row == CHOSEN_HERO && t == CHOSEN_TIER);
  }
  paint(page, [](Canvas& canvas) {
    canvas.box(BoxStyle::flat(rgb(0x6b5431, 0.12), 4), {731, 14, 7, 480});
    canvas.box(BoxStyle::flat(rgb(0xd9a441), 4), {731, 14, 7, 92});
  });
}

// Six rings hold the two leaves together.
void binding(Panel& body) {
  paint(body, [](Canvas& canvas) {
    for (int i = 0; i < 6; i++) {
      const float y = 166 + 84 * i;
      for (float x : {764.0f, 794.0f}) canvas.disc({x, y}, 4.5f, rgb(0x6b5431, 0.35));
      BoxStyle ring = BoxStyle::flat(rgb(0xf0c667), 4.5f);
      ring.border = rgb(0xb98426), ring.border_width = 1, ring.sheen = 0.8f, ring.shadow = rgb(0x4a3414, 0.35), ring.shadow_size = 4, ring.shadow_offset = {0, 2};
      canvas.box(ring, {763, y - 4.5f, 32, 9});
    }
  });
}

struct Bonus { const char *count, *words; int state; };  // 0: not yet, 1: in force, 2: the chosen card brings it

void detail(Game& game, Panel& body) {
  Panel& column = sheet(body, {785, 122, 335, 514}, 18);
  Control& light = column.add<Control>();
  light.place({2, 2, 331, 236}), light.clips = true, light.clip_radius = 16;
  paint(light, [](Canvas& canvas) {
    const Color high = warm_glass::DARK ? rgb(0x5a3f8a) : rgb(0xe9d9ff), low = warm_glass::DARK ? rgb(0x5a3f8a, 0) : rgb(0xfffaf0, 0);
    canvas.gradient({0, 0, 331, 236}, high, high, low, low);
    canvas.glow({165, 118}, 190, rgb(0xffffff, warm_glass::DARK ? 0.4 : 0.95), rgb(0xffffff, 0));
  });
  sunlight(light, {0, 0, 331, 236}, {165, 118}, rgb(0xc79aff, 0.5), {20, 260, 0.55f}, Blend::NORMAL);
  const Rect at{165 - 74, 9, 148, 222};
  paint(light, [=](Canvas& canvas) { card_light(canvas, at.grown(-3), "sr", 0.8); });
  game.picture(column, card_file("joy", "sr"), at.moved({2, 0}));
  const Bonus rows[] = {{"", "STR +8", 2}, {"2/2", "STR +10", 1}, {"3/4", "HP +2%", 2}, {"3/6", "STR +3% / ATK +1%", 0}, {"3/6", "Only Joy: Double-Attack 12%", 0}};
  float y = 242;
  for (const Bonus& row : rows) {
    const Color fill = row.state == 1 ? rgb(0xdff3e2) : row.state == 2 ? rgb(0xfff0c0) : rgb(0xf3eee3);
    Panel& line = slip(column, {12, y, 311, 36}, fill, 12, row.state == 2 ? rgb(0xf3bb45) : CLEAR, row.state == 2 ? 2 : 0);
    if (row.state == 1) tick(line, {20, 18}, 9);
    else if (row.state == 2) paint(line, [](Canvas& canvas) { canvas.disc({20, 18}, 10, rgb(0xf09a1e)), canvas.line({20, 13}, {20, 23}, 3, WHITE), canvas.line({15, 18}, {25, 18}, 3, WHITE); });
    else game.picture(line, BASE + "lock_grey.png", {11, 9, 18, 18});
    bold(game, line, english(row.words), {38, 0, 226, 36}, 16, row.state == 1 ? lit(GREEN) : row.state == 2 ? lit(rgb(0x7a4f0a)) : Game::INK_MUTED).ellipsis = true;
    bold(game, line, exact(row.count), {240, 0, 61, 36}, 15, row.state == 1 ? lit(GREEN) : row.state == 2 ? lit(rgb(0xb0700f)) : Game::INK_MUTED, Across::RIGHT);
    y += 40;
  }
  game.button(column, "Collect", {12, 446, 128, 56}, {}, 20);
  Button& all = game.button(column, "Collect All", {148, 446, 175, 56}, {}, 22);
  all.icon_width = 30;
}

}  // namespace

static void collection(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = lobby(page, theme);
  Panel& body = game.open_modal("COLLECTION", 660, 1140);
  game.button(body, "Total Stats", {770, 18, 240, 42}, {}, 19);
  const char* const tabs[] = {"Cards", "Monsters", "Boss Parts", "GEM", "Produce", "Food"};
  for (int i = 0; i < 6; i++) {
    Button& tab = game.folder_tab(body, english(tabs[i]), {26 + 180 * i, 78, 174, 44}, {}, i == 0);
    if (i == 0 || i == 3) notification_dot(tab, [] { return true; });
  }
  grid(game, body), detail(game, body), binding(body);
}

SNAP_SKETCH("collection") { collection(page); }
SNAP_SKETCH("collection_dark") { collection(page, "honey_dark"); }
