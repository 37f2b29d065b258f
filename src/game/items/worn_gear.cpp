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

constexpr Vec2 PLACE{104, 130};
constexpr float PLATE = 74;

// Shows that nothing is worn there, and what would be.
void add_empty(Game& game, Button& tile, const std::string& slot) {
  const Color grey(0.62, 0.66, 0.68);
  Panel& plate = named("GearPlate", slip(tile, {(PLACE.x - PLATE) / 2, 20, PLATE, PLATE}, grey.lighter(0.86), 14, grey, 2));
  gear_picture(game, plate, dict_of("slot", slot), {9, 7, 56, 56}).tint = Color(0.5, 0.5, 0.5, 0.3);
  game.label(tile, "Empty", {4, 102, PLACE.x - 8, 20}, 13, Game::INK_MUTED).aligned(Across::CENTRE);
  tile.disabled = true;
  tile.tip = exact(english("Empty " + text::first_upper(slot)).shown() + "\n" + english("Select compatible equipment from Inventory.").shown());
}

void add_piece(Game& game, Button& tile, const std::string& uid) {
  const Value& piece = game.profile->state["gear"][uid];
  const Color tone = rarity_ui::color(piece["tier"].text());
  const bool ur = rarity_ui::is_ur(tone);
  Panel& plate = named("GearPlate", slip(tile, {(PLACE.x - PLATE) / 2, 20, PLATE, PLATE}, tone.lighter(0.82), 14, tone, 3));
  BoxStyle frame = plate.style;
  if (ur) rarity_ui::watch_style(frame);
  frame.sheen = 0.6f;
  plate.style = frame;
  gear_picture(game, plate, piece, {9, 6, 56, 56});
  if (piece["locked"].flag()) lock_badge(game, plate, {PLATE - 20, 3, 17, 17});
  pill(game, tile, {PLACE.x / 2 + 12, 81, 36, 19}, fill(exact("+%d"), piece["level"].whole()), ur ? rgb(0xc756a0) : tone, WHITE, 14);

  Label& name = game.heading(tile, english(gear::look_name(piece)), {5, 97, PLACE.x - 10, 16}, 13, ur ? tone : lit(tone)).aligned(Across::CENTRE);
  thai_wrap::fit(name, 13, 9, 1);
  if (ur) rarity_ui::watch_label(name);
  const Value set = gear_sets::config()[piece["set_id"].text()];
  Label& set_name = game.label(tile, english(set["name"].text()), {5, 111, PLACE.x - 10, 14}, 11, Game::INK_MUTED).aligned(Across::CENTRE);
  thai_wrap::fit(set_name, 11, 8, 1);
  gear_card::attach(game, tile, piece, {.uid = uid});
  new_marks::rim(game, tile, "gear:" + uid);
  tile.disabled = game.profile->loadout_locked;
  tile.on_input([&game, uid](const InputEvent& event) {
    if (event.kind != InputEvent::PRESS || event.button != PointerButton::RIGHT) return false;
    at_frame_end(game, [&game, uid] { gear_page::open(game, uid); });
    return true;
  });
}

void add_place(Game& game, Node& column, const std::string& slot, Vec2 at, const std::function<void()>& taken_off) {
  const std::string uid = game.profile->shared_gear()[slot].text();
  Button& tile = named("EquipSlot_" + slot, game.button(column, Text(), {at, PLACE}, [&game, slot, taken_off] {
    if (!game.profile->unequip_gear(game.hero_id, slot)) return;
    if (game.sfx) game.sfx->play("unequip");
    taken_off();
  }));
  BoxStyle style = paper::slip(warm_glass::CREAM.alpha(0.9), 16, WHITE, 1.5f);
  style.shadow = warm_glass::BROWN.alpha(0.24);
  style.shadow_size = 7;
  style.shadow_offset = {0, 3};
  warm_glass::color_button(tile, style);
  game.label(tile, english(text::first_upper(slot)), {0, 3, PLACE.x, 16}, 13, Game::INK_MUTED).aligned(Across::CENTRE);
  if (game.profile->state["gear"].has(uid)) add_piece(game, tile, uid);
  else add_empty(game, tile, slot);
}

void add_presets(Game& game, Node& column, const std::function<void()>& preset_chosen) {
  Panel& bar = named("GearPresets", slip(column, {10, 462, 328, 44}, WHITE.alpha(0.82), 16, WHITE, 1));
  const int chosen = int(game.profile->state["gear_preset"].whole());
  for (int i = 0; i < gear_presets::COUNT; i++) {
    Button& preset = named("GearPreset_" + std::to_string(i), game.button(bar, fill("Preset %d", i + 1), {4 + 107 * i, 4, 106, 36}, [&game, i, preset_chosen] {
      if (gear_presets::select(*game.profile, i)) preset_chosen();
    }, 16));
    preset.icon = Picture();
    preset.disabled = game.profile->loadout_locked;
    if (i == chosen) warm_glass::select_button(preset, 12);
    else warm_glass::color_button(preset, BoxStyle::flat(WHITE.alpha(0), 12));
  }
}

void add_hero(Game& game, Node& column) {
  const std::string& hero = game.hero_id;
  painted_window(column, {Vec2(), SIZE}, warm_glass::DARK ? "assets/ui_bg/portrait_07.jpg" : "assets/ui_bg/portrait_05.jpg", {0.1, 0.5},
      {.radius = 18, .zoom = 1.06f, .colour = 1.12f, .light = 1.06f});
  column.add<Drawing>([](Canvas& canvas) {
    canvas.glow({174, 230}, 190, rgb(0xfff7d2, warm_glass::DARK ? 0.45 : 0.95), rgb(0xfff3c0, 0));
    soft_spot(canvas, {174, 418}, {92, 15}, rgb(0x1f4a34, 0.6));
  });
  game.picture(column, game.content["heroes"][hero]["assets"]["showcase_full"].text(), {6, 22, 336, 417});
}

}  // namespace

Control& add(Game& game, Node& body, Vec2 at, std::function<void()> taken_off, std::function<void()> preset_chosen) {
  Control& column = body.add<Control>();
  column.place({at, SIZE});
  add_hero(game, column);
  game.heading(column, "EQUIPPED", {16, 8, 200, 30}, 20, warm_glass::DARK ? Game::INK : rgb(0x1f4a66));
  for (size_t i = 0; i < gear::SLOTS.size(); i++) add_place(game, column, std::string(gear::SLOTS[i]), {i % 2 ? 234 : 10, 44 + 138 * float(i / 2)}, taken_off);
  add_presets(game, column, preset_chosen);
  return column;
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
