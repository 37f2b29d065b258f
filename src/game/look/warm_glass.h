// The look of the whole game: translucent, softly rounded glass with thin light rims, honey-coloured hover and selection,
// dark slate text. Pages take every style from here and never put a box together themselves.
//
// The palette starts as the light honey theme; ui_theme writes another one into it. Styles copy their colours, so a new
// palette reaches what is built afterwards.
#pragma once
#include "engine/canvas/surface.h"
#include "engine/controls/button.h"
#include "engine/controls/theme.h"

class TextField;

namespace warm_glass {

// Every colour that follows the player's theme. Pages read them by their names below and in ui_theme.
struct Palette {
  // ---- glass ----
  Color INK = rgb(0x394247), MUTED = rgb(0x77797d);          // text of buttons and fields; of disabled ones
  Color BORDER{1, 1, 1, 0.94};                               // rim of surfaces and of buttons at rest
  Color NORMAL{1, 1, 1, 0.72};                               // buttons: at rest,
  Color HOVER = rgb(0xf3dea7, 0xb8 / 255.0);                 // under the pointer,
  Color SELECTED{1, 0.947, 0.81, 0.88}, SELECTED_RIM = rgb(0xdfb05a);
  Color PRESSED{0.94, 0.94, 0.95, 0.86}, DISABLED = rgb(0xf0ebe0, 0.8);
  Color PANEL = rgb(0xfff8ec, 0.64);                        // bodies of pages, cards
  bool TINTED = false, DARK = false;                         // neutral fills take the two colours below; a dark theme is on
  Color PAPER = WHITE, BACKDROP = rgb(0xfff8ec);
  Color RIM = WHITE;                                         // of all button states but rest
  Color HOVER_SHADOW{0.75, 0.55, 0.2, 0.16};

  // ---- accents ----
  Color PRIMARY = rgb(0xf2d29a), PRIMARY_HOVER = rgb(0xf6e3b0), PRIMARY_PRESSED = rgb(0xe8c78c), PRIMARY_RIM = rgb(0xfff3c4), PRIMARY_INK = rgb(0x4a3b22);
  Color SUCCESS = rgb(0xa9d8b0), SUCCESS_HOVER = rgb(0xc2e6c7), SUCCESS_PRESSED = rgb(0x97cba0), SUCCESS_RIM = rgb(0x8cc79a), SUCCESS_LIGHT_RIM = rgb(0xe6f5e8), SUCCESS_INK = rgb(0x24452c);
  Color CLAIM = rgb(0xa8dbb5, 0xd9 / 255.0), CLAIM_HOVER = rgb(0xbee6c8, 0xe6 / 255.0);
  Color GAME_INK = rgb(0x394247), GAME_MUTED = rgb(0x697277);
  Color GLASS_CLEAR = rgb(0xb98a3c, 0.06), TRACK = rgb(0x6b5431, 0.18);

  bool operator==(const Palette&) const = default;
};
inline constinit Palette palette;

inline constexpr const Color &INK = palette.INK, &MUTED = palette.MUTED, &BORDER = palette.BORDER, &NORMAL = palette.NORMAL, &HOVER = palette.HOVER;
inline constexpr const Color &SELECTED = palette.SELECTED, &SELECTED_RIM = palette.SELECTED_RIM, &PRESSED = palette.PRESSED, &DISABLED = palette.DISABLED;
inline constexpr const Color &PANEL = palette.PANEL, &PAPER = palette.PAPER, &BACKDROP = palette.BACKDROP, &RIM = palette.RIM, &HOVER_SHADOW = palette.HOVER_SHADOW;
inline constexpr const bool &TINTED = palette.TINTED, &DARK = palette.DARK;

// The same in every theme: hover cards stay light.
inline constexpr Color TOOLTIP{0.98, 0.99, 1, 0.9}, POPUP = TOOLTIP, TIP_INK = rgb(0x394247), TIP_MUTED = rgb(0x77797d);

// What went well or grew is written in green, what went wrong or is missing in red; inked() and lit() of by_day.h fit them to
// the theme.
inline constexpr Color GOOD_INK = rgb(0x23863e), BAD_INK = rgb(0xc44747);

// The paper of the pages and what shines on it, named by day.
inline constexpr Color CREAM = rgb(0xfffdf8);                    // slips and tiles
inline constexpr Color GILT = rgb(0xe9c98a);                     // rim of what is found, chosen or the player's own
inline constexpr Color GOLD = rgb(0xe9b949), LEAF = rgb(0x4fae62);  // prizes; what is done
inline constexpr Color AMBER = rgb(0xffb52e);                    // light around what waits to be taken
inline constexpr Color BROWN = rgb(0x6b4c17), HONEY_INK = rgb(0x4a3b22);  // ink and shadows on cream; words on honey

// A box with a thin rim. Near-white fills and rims take the theme's colours; `background`: it is what others lie on.
BoxStyle surface(Color fill, Color border = BORDER, float radius = 16, bool background = false);
BoxStyle button_style(Look state, float radius = 16, bool selected = false);
BoxStyle honey_style(float radius = 16);                         // warm, yet not chosen: the first thing to do, a switch that is on
BoxStyle paper(float radius = 16);                               // a bright sheet on a page: what the player looks at first
BoxStyle tooltip_style();                                        // hover cards and pop-up cards

// A soft ring of shadow around a box: the higher it stands, the wider.
enum class Height { BUTTON, PANEL, DOCK, PAGE, CARD };
void cast_shadow(BoxStyle& style, Height height);

// From here on glass looks at one soft, warmly washed copy of what was drawn until now: once behind the lobby's or the
// battlefield's controls, and once behind every page.
enum class Behind { SCENE, PAGE };
ScreenCopy& look_through(Node& parent, Behind what = Behind::SCENE);

void apply_button(Button& button, float radius = 16, bool selected = false);  // all of a button's look, and its glint
void select_button(Button& button, float radius = 12);           // marks the chosen tab, filter or row; keeps its margins

void on_paper(Button& button);                                   // it lies on a card, not on the glass of a page: nothing shines through

// A button of a colour of its own: a little lighter under the pointer, a little darker while it is held.
void color_button(Button& button, const BoxStyle& style, double lighter = 0.18, double darker = 0.06);

// The accents are pastels, made for large tints; the few things that shall be pressed wear them ripe.
Color ripe(Color accent, float more = 0.85f);

// Over the usual look: the main action of a page, and "go".
void gold_button(Button& button);
void green_button(Button& button);

// Fields that are the point of their page (signing in, writing a letter) are bright; all others have the theme's look.
void bright_field(TextField& field, float radius = 14);
float field_margin(std::string_view kind);                       // room above and below what is written

Picture tick_icon(bool on, bool disabled = false, int side = 28);  // the mark of a check box
std::shared_ptr<Theme> theme();                                  // for the game's root: what controls look like by themselves

}  // namespace warm_glass
