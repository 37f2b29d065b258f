#include "game/items/worn_gear.h"
#include "base/maths.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/goods/gear_tile.h"
#include "game/goods/new_marks.h"
#include "game/items/gear_page.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/rules/gear.h"
#include "game/rules/gear_presets.h"
#include "game/rules/gear_sets.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace worn_gear {
namespace {

constexpr float PLATE = 74;

struct Shape {
  Vec2 column, place;                          // how large both are
  float edge, top, pitch, plate_top;
  Rect hero;
  Vec2 light, feet;
};
constexpr Shape WIDE{{348, 586}, {104, 130}, 10, 44, 138, 20, {6, 22, 336, 417}, {174, 230}, {174, 418}};
constexpr Shape SMALL{{330, 426}, {104, 116}, 8, 8, 118, 4, {23, 14, 284, 353}, {165, 190}, {165, 350}};

const Shape& shape_of(const Game& game) { return game.is_small() ? SMALL : WIDE; }

// Shows that nothing is worn there, and what would be.
void add_empty(Game& game, Button& tile, const std::string& slot) {
  const Shape& shape = shape_of(game);
  const Color grey(0.62, 0.66, 0.68);
  Panel& plate = named("GearPlate", slip(tile, {(shape.place.x - PLATE) / 2, shape.plate_top, PLATE, PLATE}, grey.lighter(0.86), 14, grey, 2));
  gear_picture(game, plate, dict_of("slot", slot), {9, 7, 56, 56}).tint = Color(0.5, 0.5, 0.5, 0.3);
  const bool small = game.is_small();
  game.label(tile, small ? english(text::first_upper(slot)) : Text("Empty"), {4, shape.place.y - 28, shape.place.x - 8, 20}, small ? 15 : 13, Game::INK_MUTED).aligned(Across::CENTRE);
  tile.disabled = true;
  tile.tip = exact(english("Empty " + text::first_upper(slot)).shown() + "\n" + english("Select compatible equipment from Inventory.").shown());
}

void add_piece(Game& game, Button& tile, const std::string& uid) {
  const Value& piece = game.profile->state["gear"][uid];
  const Color tone = rarity_ui::color(piece["tier"].text());
  const bool ur = rarity_ui::is_ur(tone);
  const Shape& shape = shape_of(game);
  const bool small = game.is_small();
  const float wide = shape.place.x;
  Panel& plate = named("GearPlate", slip(tile, {(wide - PLATE) / 2, shape.plate_top, PLATE, PLATE}, tone.lighter(0.82), 14, tone, 3));
  BoxStyle frame = plate.style;
  if (ur) rarity_ui::watch_style(frame);
  frame.sheen = 0.6f;
  plate.style = frame;
  gear_picture(game, plate, piece, {9, 6, 56, 56});
  if (piece["locked"].flag()) lock_badge(game, plate, {PLATE - 20, 3, 17, 17});
  pill(game, tile, {wide / 2 + 12, shape.plate_top + 61, 36, 19}, fill(exact("+%d"), piece["level"].whole()), ur ? rgb(0xc756a0) : tone, WHITE, 14);

  const Rect words = small ? Rect(3, 80, wide - 6, 35) : Rect(5, 97, wide - 10, 16);
  Label& name = game.heading(tile, english(gear::look_name(piece)), words, 13, ur ? tone : lit(tone)).aligned(Across::CENTRE);
  thai_wrap::fit(name, small ? 14 : 13, small ? 12 : 9, small ? 2 : 1);
  if (ur) rarity_ui::watch_label(name);
  if (!small) {
    const Value set = gear_sets::config()[piece["set_id"].text()];
    Label& set_name = game.label(tile, english(set["name"].text()), {5, 111, wide - 10, 14}, 11, Game::INK_MUTED).aligned(Across::CENTRE);
    thai_wrap::fit(set_name, 11, 8, 1);
  }
  gear_card::attach(game, tile, piece, {.uid = uid});
  new_marks::rim(game, tile, "gear:" + uid);
  tile.disabled = game.profile->loadout_locked;
  tile.on_input([&game, uid](const InputEvent& event) {
    if (event.kind != InputEvent::PRESS || event.button != PointerButton::RIGHT) return false;
    at_frame_end(game, [&game, uid] { gear_page::open(game, uid); });
    return true;
  });
}

void add_place(Game& game, Node& column, const std::string& slot, Rect at, const std::function<void()>& taken_off) {
  const std::string uid = game.profile->shared_gear()[slot].text();
  Button& tile = named("EquipSlot_" + slot, game.button(column, Text(), at, [&game, slot, taken_off] {
    if (!game.profile->unequip_gear(game.hero_id, slot)) return;
    if (game.sfx) game.sfx->play("unequip");
    taken_off();
  }));
  BoxStyle style = paper::slip(warm_glass::CREAM.alpha(0.9), 16, WHITE, 1.5f);
  style.shadow = warm_glass::BROWN.alpha(0.24);
  style.shadow_size = 7;
  style.shadow_offset = {0, 3};
  warm_glass::color_button(tile, style);
  if (!game.is_small()) game.label(tile, english(text::first_upper(slot)), {0, 3, at.width, 16}, 13, Game::INK_MUTED).aligned(Across::CENTRE);
  if (game.profile->state["gear"].has(uid)) add_piece(game, tile, uid);
  else add_empty(game, tile, slot);
}

void add_hero(Game& game, Node& column, const Shape& shape) {
  const std::string& hero = game.hero_id;
  painted_window(column, {Vec2(), shape.column}, warm_glass::DARK ? "assets/ui_bg/portrait_07.jpg" : "assets/ui_bg/portrait_05.jpg", {0.1, 0.5},
      {.radius = 18, .zoom = 1.06f, .colour = 1.12f, .light = 1.06f});
  column.add<Drawing>([&shape](Canvas& canvas) {
    canvas.glow(shape.light, 190, rgb(0xfff7d2, warm_glass::DARK ? 0.45 : 0.95), rgb(0xfff3c0, 0));
    soft_spot(canvas, shape.feet, {92, 15}, rgb(0x1f4a34, 0.6));
  });
  game.picture(column, game.content["heroes"][hero]["assets"]["showcase_full"].text(), shape.hero);
}

}  // namespace

Control& add(Game& game, Node& body, Vec2 at, const std::function<void()>& taken_off) {
  const Shape& shape = shape_of(game);
  Control& column = body.add<Control>();
  column.place({at, shape.column});
  add_hero(game, column, shape);
  if (!game.is_small()) game.heading(column, "EQUIPPED", {16, 8, 200, 30}, 20, warm_glass::DARK ? Game::INK : rgb(0x1f4a66));
  for (size_t i = 0; i < gear::SLOTS.size(); i++) {
    const Vec2 corner(i % 2 ? shape.column.x - shape.edge - shape.place.x : shape.edge, shape.top + shape.pitch * float(i / 2));
    add_place(game, column, std::string(gear::SLOTS[i]), {corner, shape.place}, taken_off);
  }
  return column;
}

void add_presets(Game& game, Node& parent, Rect at, const std::function<void()>& chosen) {
  constexpr float EDGE = 4;
  Panel& bar = named("GearPresets", slip(parent, at, WHITE.alpha(0.82), 16, WHITE, 1));
  const int now = int(game.profile->state["gear_preset"].whole());
  const float pitch = std::floor((at.width - 2 * EDGE + 1) / gear_presets::COUNT);
  for (int i = 0; i < gear_presets::COUNT; i++) {
    Button& preset = named("GearPreset_" + std::to_string(i), game.button(bar, fill("Preset %d", i + 1), {EDGE + pitch * float(i), EDGE, pitch - 1, at.height - 2 * EDGE}, [&game, i, chosen] {
      if (gear_presets::select(*game.profile, i)) chosen();
    }, 16));
    preset.icon = Picture();
    preset.disabled = game.profile->loadout_locked;
    if (i == now) warm_glass::select_button(preset, 12);
    else warm_glass::color_button(preset, BoxStyle::flat(WHITE.alpha(0), 12));
  }
}

void greet(Game& game, const std::string& slot) {
  Control* tile = game.modal && motion::on() ? game.modal->find<Control>("EquipSlot_" + slot) : nullptr;
  Panel* plate = tile ? tile->child<Panel>("GearPlate") : nullptr;
  if (!plate) return;
  plate->pivot = plate->size / 2;
  plate->scale = {0.6, 0.6};
  tween(*plate).scale(*plate, {1, 1}, 0.3, Ease::BACK_OUT);
  Drawing& light = tile->add<Drawing>([](Canvas& canvas) {
    for (int i = 0; i < 8; i++) star(canvas, Vec2::at_angle(maths::TURN * i / 8, i % 2 ? 44 : 54), i % 2 ? 7 : 10, warm_glass::AMBER);
  });
  light.position = plate->position + plate->size / 2;
  light.scale = {0.5, 0.5};
  tween(light).scale(light, {1.15, 1.15}, 0.45, Ease::CUBIC_OUT).together().fade(light, 0, 0.3).delay(0.15).call([&light] { light.remove(); });
}

}  // namespace worn_gear
