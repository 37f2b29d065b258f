#include "game/hud/hud_colours.h"
#include <array>
#include "base/package.h"
#include "game/hub/game.h"
#include "game/look/ui_theme.h"
#include "game/look/warm_glass.h"
#include "game/settings/user_settings.h"

namespace hud_colours {
namespace {

constexpr Color INK = rgb(0x2e3538);
constexpr std::string_view SILVER = "09", DARK = "dark", HONEY = "honey";

struct Set {
  std::string_view id;
  const char *english, *thai;
  HudColours colours;
};

// Most sets follow from the one colour that they are named after. Their glass is a little darker than what lies on it: what can be
// pressed is the bright thing.
HudColours made_of(Color fill) {
  const float grey = fill.light();
  HudColours made;
  made.fill = made.button = fill;
  made.head_ink = made.button_ink = INK;
  made.rim = fill.darker(0.1);
  made.soft = fill.lighter(0.35);
  made.pale = fill.lighter(0.75);
  made.glass = fill.mix({grey, grey, grey}, 0.5).lighter(0.3);
  return made;
}

HudColours silver() {
  HudColours made = made_of(rgb(0xc9d0d6));
  made.rim = rgb(0xb9c1c8);
  made.soft = rgb(0xd8dde1);
  made.pale = rgb(0xf0f1f3);
  made.glass = rgb(0xd6d9d9);
  return made;
}

// Near-white, with heads of another colour.
HudColours white_under(Color head, Color head_ink) {
  HudColours made = silver();
  made.fill = made.button = head;
  made.head_ink = made.button_ink = head_ink;
  made.glass = rgb(0xe4e8ea);
  made.rim = head.lighter(0.15);
  return made;
}

HudColours sea() {
  HudColours made = made_of(rgb(0x7fb0e6));
  made.head_ink = made.button_ink = WHITE;
  made.fill = made.button = rgb(0x4f86c4);      // white is to be read on it
  return made;
}

HudColours ink_heads() {
  HudColours made = white_under(rgb(0x4b555c), WHITE);
  made.button = WHITE;
  made.button_ink = INK;
  made.rim = rgb(0x9aa4aa);
  return made;
}

HudColours slate() {
  HudColours made;
  made.fill = made.button = rgb(0x3b4650);
  made.head_ink = made.button_ink = rgb(0xeef2f4);
  made.rim = rgb(0x56626c);
  made.soft = made.pip_empty = made.sold_rim = rgb(0x46515b);
  made.pale = rgb(0x36414a);
  made.glass = rgb(0x1d2328);
  made.edge = rgb(0x4b5761);
  made.sheet = rgb(0x232a30, 0.9);
  made.card = rgb(0x2a3239);
  made.shadow = BLACK;
  made.text = made.body_ink = rgb(0xe4e9eb);
  made.muted = made.body_muted = rgb(0xa3aeb5);
  made.ammo = rgb(0xc3ccd1);
  made.value_ink = rgb(0xf1f4f5);
  made.gain = rgb(0x6cc98d);
  made.pip = rgb(0xf0b45a);
  made.sold = rgb(0x2f363b);
  made.dark = true;
  return made;
}

const std::array<Set, 12>& sets() {
  static const std::array<Set, 12> all = {{
      {"01", "Pure White Glass", "กระจกขาวล้วน", made_of(rgb(0xf3f5f7))},
      {"02", "Pastel Sky", "ฟ้าพาสเทล", made_of(rgb(0xa9cbf3))},
      {"03", "White + Sky Headers", "ขาว + หัวฟ้า", white_under(rgb(0xbcd7f6), INK)},
      {"04", "Sea Blue", "ฟ้าน้ำทะเล", sea()},
      {"05", "Clear Ice Glass", "กระจกฟ้าใส", made_of(rgb(0xb7d6f5))},
      {"06", "Mint", "มิ้นต์", made_of(rgb(0xa3e0da))},
      {"07", "Lavender", "ลาเวนเดอร์", made_of(rgb(0xc6b4f2))},
      {"08", "Sakura", "ซากุระ", made_of(rgb(0xf4b6c5))},
      {SILVER, "Silver", "เทาเงิน", silver()},
      {"10", "White + Ink Headers", "ขาว + หัวหมึก", ink_heads()},
      {DARK, "Dark", "มืด", slate()},
      {HONEY, "Honey", "น้ำผึ้ง", made_of(rgb(0xf2d29a))},
  }};
  return all;
}

std::string_view known(std::string_view id) {
  for (const Set& set : sets()) if (set.id == id) return set.id;
  return SILVER;
}

std::string_view of_theme(std::string_view theme) {
  constexpr std::pair<std::string_view, std::string_view> THEMES[] = {{"honey", HONEY}, {"sky", "02"}, {"mint", "06"}, {"lavender", "07"}, {"sakura", "08"}};
  for (const auto& [name, id] : THEMES) if (name == theme) return id;
  return SILVER;
}

std::string_view of_hero(std::string_view hero) { return known(package::document("data/scene_art.json")["hero_visuals"][hero]["hud_colours"].text()); }

}  // namespace

std::string_view id_for(std::string_view choice, std::string_view hero) {
  const std::string_view theme = ui_theme::current();
  if ((choice == "default" || choice == "theme") && warm_glass::DARK) return DARK;
  if (choice == "theme") return of_theme(theme.substr(0, theme.find('_')));
  if (choice == "hero") return of_hero(hero);
  return choice == HONEY ? SILVER : known(choice);
}

std::string_view id(const Game& game) { return id_for(game.settings->hud_colour, game.hero_definition["id"].text()); }
const HudColours& of(const Game& game) { return with_id(id(game)); }

const HudColours& with_id(std::string_view id) {
  for (const Set& set : sets()) if (set.id == id) return set.colours;
  return with_id(SILVER);
}

std::vector<Text> captions() {
  std::vector<Text> all = {both("Silver (default)", "เทาเงิน (ค่าเริ่มต้น)"), both("Follow UI Theme", "ตามธีม UI"), both("Follow hero", "ตามฮีโร่")};
  for (const Set& set : sets()) {
    if (all.size() == UserSettings::HUD_COLOURS.size()) break;
    all.push_back(fill(exact("%s  %s"), std::string(set.id), both(set.english, set.thai)));
  }
  return all;
}

}  // namespace hud_colours
