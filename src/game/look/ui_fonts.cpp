#include "game/look/ui_fonts.h"
#include "base/module_state.h"
#include "base/package.h"
#include "engine/controls/button.h"
#include "game/look/warm_glass.h"

namespace ui_fonts {
namespace {

struct Family { const char *regular, *bold, *display; double bolder, boldest; };
// Itim has one weight: its bold is the same face with thicker strokes.
constexpr Family MITR = {"Mitr-Regular", "Mitr-Medium", "Mitr-SemiBold", 0, 0};
constexpr Family ITIM = {"Itim-Regular", "Itim-Regular", "Itim-Regular", 0.026, 0.036};

std::string file(const std::string& name) { return "assets/fonts/" + name + ".ttf"; }
std::vector<std::string> faces(const char* face) { return {file(face), file(face[0] == 'I' ? "Mitr-Regular" : "Itim-Regular")}; }

// For what players write; a browser fetches them later. The faces come first: a hand and its colour are in one file.
constexpr const char* WRITTEN_BY_PLAYERS[] = {"assets/fonts/Emoji-Regular.ttf", "assets/fonts/Symbols-Regular.ttf", "assets/letters/chinese.ttf",
                                              "assets/letters/world.ttf", "assets/letters/korean.ttf", "assets/letters/lao.ttf"};

std::vector<std::string> with_signs(const char* face) {
  std::vector<std::string> files = faces(face);
  for (const char* signs : WRITTEN_BY_PLAYERS) if (package::here(signs)) files.push_back(signs);
  return files;
}

struct State {
  std::string current = "itim";
  Font regular{faces(ITIM.regular)}, bold{faces(ITIM.bold), ITIM.bolder}, display{faces(ITIM.display), ITIM.boldest}, counter{faces("Itim-Regular")};
  Font loud{faces("LilitaOne-Regular")};
};
// Controls keep pointers to these, so the fonts stay and only their faces are set back.
struct Fonts : AnyModuleState {
  State& state = *new State;
  void reset() override { apply("itim"); }
} fonts;

}  // namespace

const Font& regular() { return fonts.state.regular; }
const Font& bold() { return fonts.state.bold; }
const Font& display() { return fonts.state.display; }
const Font& counter() { return fonts.state.counter; }
const Font& loud() { return fonts.state.loud; }
const std::string& current() { return fonts.state.current; }

void apply(std::string_view family) {
  const Family& chosen = family == "mitr" ? MITR : ITIM;
  fonts.state.current = family == "mitr" ? "mitr" : "itim";
  fonts.state.regular.set_faces(with_signs(chosen.regular), 0);
  fonts.state.bold.set_faces(with_signs(chosen.bold), chosen.bolder);
  fonts.state.display.set_faces(with_signs(chosen.display), chosen.boldest);
}

void button_text(Control& label) {
  if (label.has_font() || !label.above<Button>()) return;
  label.set_font(bold());
  if (auto* rich = dynamic_cast<RichLabel*>(&label)) rich->set_bold_font(bold());
}

void item_count(Label& label, bool keep_color) {
  label.set_font(counter());
  if (!keep_color) label.ink = warm_glass::DARK ? WHITE : rgb(0x2f3440);
  label.outline = warm_glass::DARK ? rgb(0x141d20) : WHITE;  // a dark rim on paper closes small digits
  label.outline_width = 2;  // on each side
}

void rich(RichLabel& label) {
  label.set_font(regular());
  label.set_bold_font(bold());
}

void theme_fonts(Theme& theme) {
  theme.set_font("", regular());
  theme.set_font("RichLabel/bold", bold());
}

}  // namespace ui_fonts
