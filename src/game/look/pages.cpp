// The calls that build every page: one control each, placed in its parent, dressed as glass.
#include "game/look/pages.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/tree/tree.h"
#include "game/look/by_day.h"
#include "game/look/claim_glow.h"
#include "game/look/icon_visual.h"
#include "game/look/menu_history.h"
#include "game/look/menu_icons.h"
#include "game/look/rarity_ui.h"
#include "game/look/ui_fonts.h"
#include "game/look/ui_theme.h"
#include "game/rules/material_inventory.h"

Color Pages::INK = ui_theme::GAME_INK, Pages::INK_MUTED = ui_theme::GAME_MUTED, Pages::GLASS = warm_glass::NORMAL, Pages::GLASS_SOLID = warm_glass::PANEL;
Color Pages::GLASS_CLEAR = ui_theme::GLASS_CLEAR, Pages::GLASS_BORDER = warm_glass::BORDER, Pages::TRACK = ui_theme::TRACK;

Pages::Pages() : menu_history(std::make_shared<MenuHistory>()) {}
Pages::~Pages() = default;

// ---- texts ----

Label& Pages::label(Node& parent, Text text, Rect at, int size, Color ink) {
  Label& label = parent.add<Label>(std::move(text), size, ink);
  label.place(at);
  if (rarity_ui::is_ur(ink)) rarity_ui::watch_label(label);
  return label;
}

Label& Pages::heading(Node& parent, Text text, Rect at, int size, Color ink) {
  constexpr int DISPLAY_SIZE = 24, SMALLEST = 12;
  bool plus = text.words() == "+";
  Label& heading = label(parent, std::move(text), at, size, plus ? BLACK : ink);
  bool large = size >= DISPLAY_SIZE && !plus;
  const Font& font = large ? ui_fonts::display() : ui_fonts::bold();
  heading.set_font(font);
  if (!large || at.width <= 0) return heading;
  float width = text_width(heading.text, font, size);
  if (width > at.width) heading.text_size = std::max(SMALLEST, int(float(size) * at.width / width));
  return heading;
}

RichLabel& Pages::rich_label(Node& parent, Text markup, Rect at, int size) {
  RichLabel& label = parent.add<RichLabel>(std::move(markup), size);
  label.place(at);
  label.ink = INK;
  ui_fonts::rich(label);
  return label;
}

RichLabel& Pages::centered_rich_label(Node& parent, Text markup, Rect at, int size) {
  Column& column = parent.add<Column>(0);
  column.place(at);
  column.centred = true;
  RichLabel& label = rich_label(column, std::move(markup), {0, 0, at.width, 0}, size);
  label.fits_content = true;
  return label;
}

// ---- surfaces ----

BoxStyle Pages::style(Color fill, Color border, float radius) {
  BoxStyle style = warm_glass::surface(fill, border, radius);
  if (rarity_ui::is_ur(border)) rarity_ui::watch_style(style);
  return style;
}

Panel& Pages::panel(Node& parent, Rect at, Color fill) {
  BoxStyle style = warm_glass::surface(fill, GLASS_BORDER, 16, true);
  if (style.glass) warm_glass::cast_shadow(style, warm_glass::Height::PANEL);
  Panel& panel = parent.add<Panel>(style);
  panel.place(at);
  return panel;
}

Bar& Pages::bar(Node& parent, Rect at, Color fill) {
  Bar& bar = parent.add<Bar>();
  bar.place(at);
  bar.track = style(TRACK, WHITE.alpha(0.58), 10);
  bar.filled = style(fill, WHITE.alpha(0.9), 10);
  return bar;
}

// ---- buttons ----

std::string Pages::button_sound(const std::string& caption) {
  std::string words = text::lower(caption);
  if (text::begins(words, "back") || words == "cancel") return "ui_back";
  if (words == "x" || words == "×" || words == "✕") return "ui_exit";
  for (const char* leaving : {"exit", "quit", "close", "leave", "return to"}) if (text::begins(words, leaving)) return "ui_exit";
  return "click";
}

void Pages::style_button(Button& button) { warm_glass::apply_button(button, 16); }

Button& Pages::button(Node& parent, Text text, Rect at, Action action, int size) {
  std::string caption = text.words();
  Button& button = parent.add<Button>(std::move(text), size);
  button.place(at);
  button.shrinks = true;
  style_button(button);
  menu_icons::apply(button, caption);
  button.marks.set("click_sound", button_sound(caption));
  if (action) button.pressed.connect([this, action = std::move(action)] { perform(action); });
  if (caption == "Claim" || caption == "Claim All" || caption == "Collect" || caption == "Collect All") claim_glow::attach(button);
  button_made(button);
  return button;
}

void Pages::step_by_step(Button& button, Action action) {
  button.repeats = true;
  button.pressed.connect([this, &button, action = std::move(action)] {
    button.rests = true;
    perform(action, true);
  });
}

Button& Pages::folder_tab(Node& parent, Text caption, Rect at, Action action, bool selected, bool below_panel) {
  std::string words = caption.words();
  auto turn = [this, action = std::move(action)] {
    turn_page();
    return action();
  };
  Button& tab = named("FolderTab" + words, button(parent, std::move(caption), at, turn, 17));
  for (Look look : ALL_LOOKS) {
    BoxStyle style = warm_glass::button_style(look, 12, selected);
    const float edge = selected ? 0 : 1;               // the open one and its page are one sheet
    if (below_panel) {
      style.radius.top_left = style.radius.top_right = 0;
      style.border_width.bottom = style.border_width.top;
      style.border_width.top = edge;
    } else {
      style.radius.bottom_left = style.radius.bottom_right = 0;
      style.border_width.bottom = edge;
    }
    tab.set_style(look, style);
  }
  menu_icons::apply(tab, words);
  return tab;
}

Button& Pages::navigation_button(Node& parent, Text caption, const std::string& icon, Vec2 at, Action action) {
  constexpr float ROOM = 70;
  std::string words = caption.words();
  Button& button = named("Nav" + text::replace(words, " ", ""), this->button(parent, Text(), {at, {74, 75}}, std::move(action), 12));
  button.titled(caption);
  warm_glass::apply_button(button, 15);
  picture(button, icon, {19, 8, 36, 36}, true);
  Label& title = named("NavigationCaption", heading(button, caption, {2, 48, ROOM, 23}, 12));
  title.align = Across::CENTRE;
  title.ellipsis = title.clipped = true;
  while (title.text_size > 7 && text_width(title.text, title.font(), title.text_size) > ROOM) title.text_size = title.text_size - 1;
  return button;
}

// ---- pictures ----

PictureArea& Pages::picture(Node& parent, const std::string& path, Rect at, bool stretch) {
  constexpr float WIDEST_ICON = 140;
  PictureArea& picture = parent.add<PictureArea>(pictures::load(path), stretch ? Canvas::STRETCH : Canvas::CONTAIN);
  picture.place(at);
  if (at.width <= WIDEST_ICON && dynamic_cast<Button*>(&parent)) icon_visual::shadow(picture);
  return picture;
}

void Pages::currency_amount(Node& parent, const std::string& icon, int64_t amount, Rect at, int size) {
  picture(parent, icon, {at.x, at.y, 30, at.height});
  label(parent, exact(format::grouped(amount)), {at.x + 38, at.y, at.width - 38, at.height}, size).align_down = Down::MIDDLE;
}

void Pages::material_cost(Node& parent, const std::string& material, int64_t owned, int64_t required, Rect at) {
  picture(parent, material_inventory::icon_path(material), {at.x, at.y, 30, at.height});
  const Color ink = inked(owned < required ? warm_glass::BAD_INK : warm_glass::GOOD_INK);
  Text amounts = fill(exact("[color=#%s]%s[/color] / %s"), ink.hex(), format::grouped(owned), format::grouped(required));
  named("UpgradeCost_" + material, rich_label(parent, amounts, {at.x + 36, at.y + 3, at.width - 36, at.height}));
}

void Pages::sync_ui_theme() {
  INK = ui_theme::GAME_INK;
  INK_MUTED = ui_theme::GAME_MUTED;
  GLASS = warm_glass::NORMAL;
  GLASS_SOLID = warm_glass::PANEL;
  GLASS_CLEAR = ui_theme::GLASS_CLEAR;
  GLASS_BORDER = warm_glass::BORDER;
  TRACK = ui_theme::TRACK;
}
