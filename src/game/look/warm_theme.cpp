// The theme of the game's root: how controls look that nobody has dressed.
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace warm_glass {
namespace {

// Both tables are indexed by int(look), so their order must follow the values of Look.
constexpr const char* LOOK_NAMES[LOOKS] = {"normal", "hover", "pressed", "hover_pressed", "disabled", "focus"};
constexpr const char* INK_NAMES[LOOKS] = {"ink", "ink_hover", "ink_pressed", "ink_hover_pressed", "ink_disabled", "ink_focus"};
constexpr const char* WARM = "assets/ui/imagegen_v0769/";
constexpr int MARK = 28, MARK_PIXELS = 84;  // tick boxes stay sharp in large windows

Picture picture(const char* name) { return pictures::load(std::string(WARM) + name); }

BoxStyle plain(Color fill, float radius, Sides margin) {
  BoxStyle style = BoxStyle::flat(fill, radius);
  style.margin = margin;
  return style;
}

void buttons(Theme& theme) {
  for (const char* kind : {"Button", "DropDown", "CheckBox", "Toggle"}) {
    constexpr float BEFORE_ARROW = 38;
    // One side is made a string_view so that letters are compared and not pointers.
    bool opens = kind == std::string_view("DropDown"), marked = kind != std::string_view("Button");
    for (Look look : ALL_LOOKS) {
      BoxStyle style = button_style(look, 12);
      if (marked) style.margin.left = style.margin.right = 12;
      // This must come after the line above: a drop-down first gets 12 on both sides like the
      // other marked kinds, then 38 on the right, which keeps its words clear of the arrow.
      if (opens) style.margin.right = BEFORE_ARROW;
      theme.set(kind, LOOK_NAMES[int(look)], style);
      theme.set(kind, INK_NAMES[int(look)], look == Look::DISABLED ? MUTED : INK);
    }
    theme.set_font(kind, ui_fonts::bold());
  }
  // The pictures are made 84 pixels wide for a mark of 28, three pixels to each unit.
  theme.set("CheckBox", "on", tick_icon(true, false, MARK_PIXELS));
  theme.set("CheckBox", "on_disabled", tick_icon(true, true, MARK_PIXELS));
  theme.set("CheckBox", "off", tick_icon(false, false, MARK_PIXELS));
  theme.set("CheckBox", "off_disabled", tick_icon(false, true, MARK_PIXELS));
  theme.set("CheckBox", "mark", double(MARK));
  theme.set("Toggle", "on", picture("warm_glint/toggle_on.png"));
  theme.set("Toggle", "off", picture("warm_glint/toggle_off.png"));
  theme.set("Toggle", "mark", 52.0);
}

void lists(Theme& theme) {
  BoxStyle hover = button_style(Look::HOVER, 8), paper = tooltip_style();
  if (DARK) {  // the list is light there too
    hover = surface(rgb(0xf3dea7, 0xb8 / 255.0), WHITE, 8);
    // surface() gives near-white rims the theme's colour, so the white one is put back afterwards.
    hover.border = WHITE;
  }
  paper.margin = 4;
  BoxStyle row = BoxStyle::flat(CLEAR, 8);
  // Both styles need the same margins, or the words of a row would shift when the pointer comes
  // over it.
  row.margin = hover.margin = {0, 10, 0, 10};
  theme.set("DropDown", "list", paper);
  theme.set("DropDown", "list_hover", hover);
  theme.set("DropDown", "list_row", row);
  // The list lies on the paper of the tooltips, which stays light, so its words take the fixed ink
  // and not INK, which follows the theme.
  theme.set("DropDown", "list_ink", TIP_INK);
  theme.set("DropDown", "arrow", picture("chevron_down.png"));
}

void fields(Theme& theme) {
  for (const char* kind : {"TextField", "TextArea"}) {
    BoxStyle normal = DARK ? surface(WHITE.alpha(0.85), BORDER, 8, true) : surface(PAPER.alpha(0.7), INK.alpha(0.16), 8);  // white on cream needs an edge
    normal.margin = {field_margin(kind), 8, field_margin(kind), 8};
    theme.set(kind, "normal", normal);
    BoxStyle focus = button_style(Look::FOCUS, 8);
    if (DARK) focus.border = RIM;
    theme.set(kind, "focus", focus);
    theme.set(kind, "disabled", button_style(Look::DISABLED, 8));
    theme.set(kind, "ink", INK);
    theme.set(kind, "ink_disabled", MUTED);
    theme.set(kind, "placeholder", MUTED.faded(0.85));
    theme.set(kind, "caret", INK);
    theme.set(kind, "selection", Color(0.85, 0.68, 0.32, 0.38));
  }
}

void ranges(Theme& theme) {
  constexpr Color GROOVE{0.32, 0.32, 0.34, 0.12};
  // A dark theme takes a faint white here, since the dark grey of GROOVE would hardly stand out on
  // it.
  theme.set("Scroll", "track", plain(DARK ? WHITE.alpha(0.08) : GROOVE, 5, 4));
  theme.set("Scroll", "thumb", plain({0.6, 0.6, 0.62, 0.7}, 5, 5));
  theme.set("Scroll", "thumb_held", plain({0.76, 0.7, 0.56, 0.85}, 5, 5));
  theme.set("Slider", "track", plain(DARK ? WHITE.alpha(0.14) : GROOVE, 4, 3));
  theme.set("Slider", "filled", plain({0.65, 0.65, 0.67, 0.7}, 4, 3));
  theme.set("Slider", "filled_hover", plain({0.8, 0.73, 0.57, 0.8}, 4, 3));
  theme.set("Slider", "grabber", picture("warm_glint/slider.png"));
  theme.set("Slider", "grabber_hover", picture("warm_glint/slider_hover.png"));
}

}  // namespace

// The palette is read while this runs. After a change of palette it has to be called again,
// because a theme made earlier keeps the colours it was built with.
std::shared_ptr<Theme> theme() {
  auto made = std::make_shared<Theme>();
  ui_fonts::theme_fonts(*made);
  buttons(*made);
  lists(*made);
  fields(*made);
  ranges(*made);
  made->set("Separator", "line", INK.alpha(0.12));
  return made;
}

}  // namespace warm_glass
