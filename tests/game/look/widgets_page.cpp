// Every widget of the game on made-up pages, in all themes: look at them after each change of the look.
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/controls/field.h"
#include "engine/tree/tree.h"
#include "game/goods/item_names.h"
#include "game/lobby/currency_view.h"
#include "game/look/glass_select.h"
#include "game/look/menu_icons.h"
#include "game/look/new_item_glow.h"
#include "game/look/quantity_input.h"
#include "game/look/rarity_ui.h"
#include "game/look/rating_stars.h"
#include "game/look/settings_stepper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

// The game over the clearing, with the buttons of a lobby.
Game& lobby(Item& page, std::string_view theme, std::string_view font = "itim") {
  ui_fonts::apply(font);
  Game& game = over_clearing(page, theme);

  game.panel(game, {16, 14, 372, 92});
  game.label(game, exact("Mali"), {114, 22, 200, 30}, 20);
  game.heading(game, exact("48,215"), {114, 50, 200, 44}, 30);
  float y = 164;
  for (Text caption : {Text("Daily"), Text("Event"), Text("Game Guide")}) {
    Button& button = game.button(game, caption, {20, y, 153, 54}, {}, 19);
    button.align = Across::LEFT;
    y += 64;
  }
  Panel& dock = game.panel(game, {408, 616, 856, 85}, Game::GLASS_SOLID);
  float x = 8;
  for (Text caption : {Text("Play"), Text("Character"), Text("Item"), Text("Gacha"), Text("Shop"), Text("More")}) {
    Button& tile = game.button(dock, caption, {x, 9, 136, 67}, {}, 19);
    if (x == 8) warm_glass::select_button(tile, 16);
    menu_icons::centered_content(tile, caption, true, 34);
    x += 140;
  }
  for (x = 530; const auto& item : item_names::CURRENCIES) {
    if (x > 900) break;
    game.panel(game, {x, 22, 164, 50});
    game.currency_amount(game, item.icon, 128'450 / int64_t(x), {x + 10, 32, 140, 30}, 18);
    x += 178;
  }
  return game;
}

void tiles(Game& game, Panel& body) {
  for (int i = 0; i < 18; i++) {
    std::string_view tier = tiers::ALL[size_t(5 - i % 6)];
    Panel& tile = game.panel(body, {24 + 74.f * (i % 6), 96 + 74.f * (i / 6), 66, 66});
    tile.style = rarity_ui::tile(tier);
    game.picture(tile, "assets/items/gear/gloves_v1.png", {11, 8, 44, 44});
    ui_fonts::item_count(game.label(tile, exact("+" + std::to_string(i % 8)), {0, 42, 60, 20}, 18).aligned(Across::RIGHT));
    if (i == 8) tile.add<NewItemGlow>().show(true);
  }
}

void texts(Game& game, Panel& body) {
  for (int i = 0; i < 6; i++) {
    rarity_ui::label(game, body, tiers::ALL[size_t(i)], english(text::upper(tiers::ALL[size_t(i)])), {24 + 74.f * i, 326, 90, 24}, 11);
  }
  game.label(body, "Account CP", {24, 354, 200, 28}, 18);
  game.label(body, exact("UR +12%"), {240, 354, 100, 28}, 18, rarity_ui::ur_tint);
  game.rich_label(body, exact(rating_stars::bbcode(4) + "  [b]4[/b] / 6"), {360, 354, 160, 28}, 17);
  game.material_cost(body, "iron", 1200, 900, {24, 388, 160, 30});
  game.material_cost(body, "mithril", 3, 12, {190, 388, 160, 30});
  Bar& bar = game.bar(body, {360, 394, 110, 16}, ui_theme::SUCCESS);
  bar.value = 64;
  Label& small = game.label(body, "Survive each wave, collect cards and strengthen your defender.", {24, 428, 446, 44}, 15, Game::INK_MUTED);
  thai_wrap::fit(small, 16, 11, 2);
}

void controls(Game& game, Panel& body) {
  float x = 500;
  SettingsStepper& stepper = body.add<SettingsStepper>(game, ui_theme::captions(), 3);
  stepper.place({x, 96, 330, 46});
  quantity_input::build(game, body, {x, 154}, 100, [](int64_t) {});
  GlassSelect& select = body.add<GlassSelect>(game);
  select.place({x, 208, 200, 44});
  for (Text item : {Text("All"), Text("Common"), Text("Rare")}) select.add_item(item);
  TextField& field = body.add<TextField>("New profile name", 20);
  field.place({x + 212, 208, 218, 44});
  TextField& letter = body.add<TextField>("Message");
  letter.place({x + 320, 312, 140, 40});
  letter.text_size = 16;
  warm_glass::bright_field(letter);
  CheckBox& tick = body.add<CheckBox>("Sound", true);
  tick.place({x, 264, 150, 44});
  CheckBox& off = body.add<CheckBox>("Music", false);
  off.place({x + 160, 264, 150, 44});
  Toggle& toggle = body.add<Toggle>("Display", true);
  toggle.place({x + 320, 264, 140, 44});
  Slider& slider = body.add<Slider>(0, 100, 40);
  slider.place({x, 320, 300, 26});
  float y = 356;
  for (Text caption : {Text("Upgrade"), Text("Sell"), Text("Re-Potential")}) {
    Button& button = game.button(body, caption, {x, y, 150, 42}, {}, 18);
    button.disabled = caption.words() == "Sell";
    if (caption.words() == "Upgrade") warm_glass::gold_button(button);
    x += 158;
  }
  x = 500;
  game.button(body, "Claim All", {x, y + 52, 210, 46}, {}, 20);
  game.button(body, "Return to base", {x + 224, y + 52, 110, 46}, {}, 20);
  warm_glass::green_button(game.button(body, "Start", {x + 344, y + 52, 110, 46}, {}, 20));
}

Panel& widgets(Game& game) {
  Panel& body = game.open_modal("ITEMS", 500, 980);
  float x = 230;
  for (Text caption : {Text("Inventory"), Text("Equipment"), Text("Materials")}) {
    Button& tab = game.button(body, caption, {x, 20, 156, 46}, {}, 18);
    if (x == 230) warm_glass::select_button(tab, 14);
    x += 164;
  }
  tiles(game, body);
  texts(game, body);
  controls(game, body);
  for (bool chosen : {true, false}) game.folder_tab(body, chosen ? Text("Items") : Text("Cards"), {chosen ? 40.f : 180.f, 500, 130, 38}, {}, chosen, true);
  return body;
}

template <size_t N> void in_theme(Item& page) { widgets(lobby(page, ui_theme::IDS[N])); }

template <size_t... N> bool add_all(std::index_sequence<N...>) {
  (snap::pages().push_back({"widgets_" + std::string(ui_theme::IDS[N]), in_theme<N>}), ...);
  return true;
}
const bool added = add_all(std::make_index_sequence<ui_theme::IDS.size()>());

}  // namespace

SNAP_PAGE("widgets_mitr") { widgets(lobby(page, "honey_light", "mitr")); }
SNAP_PAGE("widgets_lobby") { lobby(page, "honey_light"); }
SNAP_PAGE("widgets_lobby_dark") { lobby(page, "honey_dark"); }
SNAP_PAGE("widgets_open") {  // with its list open
  Panel& body = widgets(lobby(page, "honey_light"));
  after(body, 0, [&body] { body.find_kind<GlassSelect>()->toggle_popup(); });
}
SNAP_PAGE("widgets_hover") {  // with the pointer on a button
  Panel& body = widgets(lobby(page, "honey_light"));
  after(body, 0.1, [&body] {
    InputEvent move;
    for (const auto& child : body.children()) if (auto* button = dynamic_cast<Button*>(child.get()); button && button->text->words() == "Upgrade") move.at = button->on_screen().middle();
    body.tree().send(move);
  });
}
SNAP_PAGE("currencies") {
  Game& game = lobby(page, "honey_light");
  game.profile->state.set("coins", 1'234'567);
  currency_view::open(game);
}
SNAP_PAGE("widgets_long_list") {  // countries, for example
  Panel& body = over_clearing(page).open_modal("SETTINGS", 480, 620);
  std::vector<DropDown::Entry> entries;
  for (const char* name : {"Argentina", "Brazil", "Canada", "Denmark", "Egypt", "Finland", "Ghana", "Hungary", "Iceland", "Japan", "Kenya", "Laos", "Malaysia", "Nepal"}) entries.push_back({exact(name), name});
  DropDown& list = body.add<DropDown>(entries, 9);
  list.place({40, 100, 300, 46});
  after(list, 0.1, [&list] { list.press(); });
}
