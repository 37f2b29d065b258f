#include "game/lobby/credits_page.h"
#include "base/edition.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "engine/system/machine.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/means.h"
#include "game/look/paper.h"

namespace credits_page {
namespace {

constexpr const char* FILE = "credits.txt";

// Lines as they were written: "## Fonts", "- Mitr. Copyright …".
void add_line(Game& game, Column& lines, std::string line) {
  const bool heads = text::begins(line, "## ");
  if (heads) line = line.substr(3);
  else if (text::begins(line, "- ")) line = "•  " + line.substr(2);
  Label& label = heads ? game.heading(lines, exact(line), {}, 21) : game.label(lines, exact(line), {}, game.print(15));
  label.wrap = true;
  label.size.x = lines.size.x;
  label.least = {lines.size.x, label.minimum().y + (heads ? 14.0f : 0.0f)};
  label.align_down = Down::BOTTOM;
}

}  // namespace

void open(Game& game) {
  constexpr Rect PAPER{24, 86, 832, 390};
  game.menu_route("credits", [&game] { open(game); });
  Panel& page = named("CreditsPage", game.open_modal(both("CREDITS", "เครดิต"), 560, 880));
  Scroll& scroll = named("CreditsText", sheet(page, PAPER).add<Scroll>());
  scroll.place({24, 12, PAPER.width - 32, PAPER.height - 24});
  Column& lines = scroll.content().add<Column>(6);
  lines.size.x = scroll.size.x - 30;
  for (const std::string& line : text::split(package::read(FILE).value_or(""), "\n"))
    if (!line.empty() && !text::begins(line, "# ") && !text::begins(line, "---")) add_line(game, lines, line);
  lines.size.y = lines.minimum().y;
  scroll.content().size = lines.size;
  if (edition().web) named("CreditsLicences", game.button(page, both("Licences", "สัญญาอนุญาต"), {508, 493, 150, 42}, [] { machine::open_url(FILE); }, 19));  // with those of the libraries
  named("CreditsBack", as(Means::BACK, game.button(page, "Back", {674, 493, 150, 42}, [&game] { game.menu_back(); }, 19)));
}

places::List places_here() {
  static const places::Place LIST[] = {{"credits", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace credits_page
