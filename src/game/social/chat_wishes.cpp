/*
 * Keeps the player's wishes for the chat in memory and in a settings file, and offers a page to
 * choose them. load() fills the shared ChatWishes from the file and now() hands it out. A press on
 * the page changes it, writes it with keep() and opens the page anew, so that the buttons show the
 * new state. keep() also raises a counter, by which a change can be noticed.
 */
#include "game/social/chat_wishes.h"
#include <algorithm>
#include "base/files.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/settings_file.h"
#include "game/hub/game.h"
#include "game/look/warm_glass.h"

namespace chat_wishes {
namespace {

constexpr const char *SETTINGS = "lobby_chat.cfg", *SECTION = "chat";
ModuleState<ChatWishes> wishes;

// A row of the page: what it is about, and a button for each choice.
struct Row {
  Text caption;
  std::vector<Text> choices;
  size_t chosen;
  std::function<void(size_t)> choose;
};

void add_row(Game& game, Panel& page, float y, const Row& row) {
  constexpr float FROM = 200, WIDE = 390, GAP = 8;
  game.label(page, row.caption, {30, y, FROM - 40, 44}, 18).align_down = Down::MIDDLE;
  // The buttons share 390 units with gaps of 8 between them: five are 398 / 5 - 8 = 71.6 wide, two
  // are 191, and either way the last one ends at 590.
  const float width = (WIDE + GAP) / float(row.choices.size()) - GAP;
  for (size_t i = 0; i < row.choices.size(); i++) {
    // The choice is copied into the press, since the Row it comes from is gone once open_page()
    // returns.
    Button& button = game.button(page, row.choices[i], {FROM + (width + GAP) * float(i), y, width, 44}, [&game, choose = row.choose, i] {
      choose(i);
      keep();
      open_page(game);
    }, 17);
    if (i == row.chosen) warm_glass::select_button(button, 14);
  }
}

// A value that is not in the list gives N, which matches no button: a text size of 13 from the
// file passes load() but leaves the row without a selected choice.
template <size_t N, class T> size_t place_in(const T (&all)[N], T value) { return size_t(std::find(std::begin(all), std::end(all), value) - std::begin(all)); }

}  // namespace

ChatWishes& now() { return *wishes; }

void load() {
  SettingsFile file;
  file.load(files::user(SETTINGS));
  const ChatWishes usual;
  wishes->height = maths::clamp<double>(file.get(SECTION, "height").real(usual.height), ChatWishes::LEAST_HIGH, ChatWishes::MOST_HIGH);
  wishes->text_size = maths::clamp<int64_t>(file.get(SECTION, "text_size").whole(usual.text_size), 10, 18);
  wishes->opacity = maths::clamp<double>(file.get(SECTION, "opacity").real(usual.opacity), 0, 1);
  wishes->pinned = file.get(SECTION, "pinned").flag(usual.pinned);
  wishes->time = file.get(SECTION, "time").flag(usual.time);
}

void keep() {
  SettingsFile file;
  file.set(SECTION, "height", wishes->height);
  file.set(SECTION, "text_size", wishes->text_size);
  file.set(SECTION, "opacity", wishes->opacity);
  file.set(SECTION, "pinned", wishes->pinned);
  file.set(SECTION, "time", wishes->time);
  file.save(files::user(SETTINGS));
  wishes->changes++;
}

void open_page(Game& game) {
  // Both lists are static, so the presses, which capture neither, can still read them after this
  // call.
  static constexpr int64_t SIZES[] = {10, 12, 14, 16, 18};
  static constexpr double OPACITIES[] = {0.45, 0.65, 0.85, 1};
  game.menu_route("chat_settings", [&game] { open_page(game); });
  Panel& page = named("ChatSettingsPage", game.open_modal("CHAT SETTINGS", 392, 620));
  const Row rows[] = {
      {"Text size", {exact("SS"), exact("S"), exact("M"), exact("L"), exact("XL")}, place_in(SIZES, wishes->text_size), [](size_t i) { wishes->text_size = SIZES[i]; }},
      {"Opacity", {exact("45%"), exact("65%"), exact("85%"), exact("100%")}, place_in(OPACITIES, wishes->opacity), [](size_t i) { wishes->opacity = OPACITIES[i]; }},
      {"Pinned row", {"On", "Off"}, wishes->pinned ? 0u : 1u, [](size_t i) { wishes->pinned = i == 0; }},
      {both("Message time", "เวลาข้อความ"), {"On", "Off"}, wishes->time ? 0u : 1u, [](size_t i) { wishes->time = i == 0; }},
  };
  float y = 88;
  for (const Row& row : rows) {
    add_row(game, page, y, row);
    y += 56;
  }
  Button& reset = game.button(page, "Reset size", {200, y + 6, 220, 46}, [&game] {
    wishes->height = ChatWishes::USUAL_HIGH;
    keep();
    open_page(game);
  });
  reset.disabled = wishes->height == ChatWishes::USUAL_HIGH;
}

}  // namespace chat_wishes
