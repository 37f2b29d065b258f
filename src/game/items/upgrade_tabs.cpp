#include "game/items/upgrade_tabs.h"
#include <array>
#include "engine/canvas/canvas.h"
#include "game/goods/gear_tile.h"
#include "game/items/reroll_page.h"
#include "game/look/on_art.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/rules/gear.h"
#include "game/rules/player_profile.h"

namespace upgrade_tabs {
namespace {

constexpr Plan LARGE{{1180, 672}, {113, 70, 472, 586}, {638, 70, 526, 586}, 0};
constexpr Plan SMALL{{1068, 600}, {12, 70, 472, 514}, {534, 70, 522, 514}, 72};
constexpr float LEFT = 16, TOP = 84, WIDE = 98, HIGH = 92, APART = 100;

// Open to the right: the chosen one runs into the sheet.
void add_tab(Game& game, Panel& page, const char* name, Text caption, int place, bool open, Action action) {
  Button& tab = named(name, game.button(page, std::move(caption), {LEFT, TOP + APART * float(place), WIDE, HIGH}, std::move(action), 15));
  for (Look look : ALL_LOOKS) {
    BoxStyle style = warm_glass::button_style(look, 16, open);
    style.radius = Corners(16, 0, 0, 16);
    style.border_width = open ? Sides(2, 0, 2, 2) : Sides(1, 1, 1, 1);
    if (open && look != Look::FOCUS) {
      style.fill = dyed(warm_glass::CREAM);
      style.glass = false;
    }
    tab.set_style(look, style);
  }
  tab.icon_side = Button::ABOVE;
  tab.icon_width = 36;
  tab.icon_gap = 3;
}

// What the piece lies on, lit from the forge behind it. `top`: the middle of its face.
void add_anvil(ForgeRoom& room, Vec2 top, double scale) {
  Drawing& anvil = room.ground().add<Drawing>([](Canvas& canvas) {
    const Vec2 shape[] = {{-112, 6}, {-74, 0}, {72, 0}, {72, 17}, {36, 24}, {24, 44}, {52, 56}, {52, 68}, {-52, 68}, {-52, 56}, {-24, 44}, {-36, 26}, {-78, 20}};
    const Vec2 face[] = {{-110, 6}, {-74, 1}, {71, 1}}, foot[] = {{-51, 57}, {-24, 45}, {24, 45}, {51, 57}};
    std::array<Color, std::size(shape)> inks;
    for (size_t i = 0; i < inks.size(); i++) inks[i] = rgb(0x6d4560).mix(rgb(0x2a1834), shape[i].y / 60);
    canvas.polygon(shape, inks);
    canvas.lines(face, 3.5f, rgb(0xffc27a, 0.9));
    canvas.lines(foot, 2, rgb(0xff9a52, 0.45));
  });
  anvil.position = top;
  anvil.scale = Vec2(scale, scale);
}

}  // namespace

const Plan& plan(const Game& game) { return game.is_small() ? SMALL : LARGE; }

Panel& open(Game& game, Text title) {
  const Plan& now = plan(game);
  return game.open_modal(now.lift > 0 ? Text() : std::move(title), now.page.y, now.page.x);
}

Panel& add(Game& game, Panel& page, Tab open, Action gear, Action card) {
  const Plan& now = plan(game);
  const bool small = now.lift > 0;
  struct Way { const char* name; Text caption, above; Action action; };
  Way ways[] = {{"UpgradeEquipmentTab", "Equipment", "Upgrade", std::move(gear)},
                {"UpgradeCardTab", "Upgrade\ncard", "Upgrade card", std::move(card)},
                {"UpgradeRerollTab", "Reroll options", "Reroll options", [&game] { reroll_page::open(game); }}};
  for (int i = 0; i < 3; i++) {
    Way& way = ways[i];
    if (!small) add_tab(game, page, way.name, way.caption, i, int(open) == i, std::move(way.action));
    else named(way.name, game.folder_tab(page, way.above, {now.sheet.x + 4 + 156 * float(i), 14, 152, 56}, std::move(way.action), int(open) == i)).icon = Picture();
  }
  return named("UpgradeDetailPanel", sheet(page, now.sheet, 18));
}

Control& add_below_forge(const Game& game, Panel& sheet) {
  Control& below = sheet.add<Control>();
  below.place({0, -plan(game).lift, sheet.size.x, LARGE.sheet.height});
  return below;
}

void add_ground(const Game& game, Panel& page) { slip(page, plan(game).ground, rgb(0xfff6df, warm_glass::DARK ? 0.3 : 0.7), 16); }

void add_bag_tab(Game& game, Panel& page, Text caption, int place, bool open, Action action) {
  game.folder_tab(page, std::move(caption), {plan(game).ground.x + 6 + 148 * float(place), 22, 142, 48}, std::move(action), open);
}

ForgeRoom& add_empty(Game& game, Panel& sheet, float top, Text hint) {
  constexpr float EDGE = 10, PLUS = 96;
  const Vec2 size{sheet.size.x - 2 * EDGE, sheet.size.y - top - EDGE}, heart = size * Vec2(0.5, 0.34);
  ForgeRoom& room = sheet.add<ForgeRoom>(Rect{{EDGE, top}, size}, heart);
  add_anvil(room, {size.x / 2, size.y * 0.86f - 90}, 1.5);
  Drawing& plus = named("EmptyEquipmentPlus", room.add<Drawing>([](Canvas& canvas) {
    const Color ink = rgb(0xfff3d0);
    BoxStyle frame = BoxStyle::flat(ink.alpha(0.12), 24);
    frame.border = ink.alpha(0.75);
    frame.border_width = 3;
    canvas.box(frame, {-PLUS / 2, -PLUS / 2, PLUS, PLUS});
    canvas.line({-20, 0}, {20, 0}, 7, ink);
    canvas.line({0, -20}, {0, 20}, 7, ink);
  }));
  plus.position = heart;
  Label& words = named("EmptyEquipmentHint", on_art::words(game, room, std::move(hint), {40, heart.y + 70, size.x - 80, 60}, 21, Across::CENTRE));
  words.wrap = true;
  return room;
}

ForgeRoom& add_piece(Game& game, Panel& sheet, Rect at, float side, const std::string& uid) {
  const Value& piece = game.profile->state["gear"][uid];
  const float lower = 1 - plan(game).lift / at.height;
  at.height *= lower;
  side *= lower;
  const Vec2 heart{at.width / 2, at.height * 0.42f};
  ForgeRoom& room = sheet.add<ForgeRoom>(at, heart);
  add_anvil(room, {heart.x, heart.y + side * 0.4f}, side / 172);
  room.show(gear_picture(game, room, piece, {heart - Vec2(side, side * 1.04f) / 2, Vec2(side, side)}));
  if (piece["locked"].flag()) lock_badge(game, room, {14, 12, 28, 28});
  gear_card::attach(game, room, piece, {.uid = uid});
  return room;
}

void add_name(Game& game, Node& parent, const Value& piece, Rect at) {
  const Color tone = rarity_ui::color(piece["tier"].text());
  const Text words = fill(exact("%s +%d"), english(gear::look_name(piece)), piece["level"].whole());
  game.heading(parent, words, at, 23, rarity_ui::is_ur(tone) ? tone : inked(tone)).aligned(Across::CENTRE);
}

}  // namespace upgrade_tabs
