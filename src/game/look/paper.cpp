#include "game/look/paper.h"
#include <algorithm>
#include "game/look/icon_visual.h"
#include "game/look/menu_icons.h"
#include "game/look/notification_dot.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"

namespace {

Panel& put(Node& parent, Rect at, const BoxStyle& style) {
  Panel& panel = parent.add<Panel>(style);
  panel.place(at);
  return panel;
}

}  // namespace

// ---- surfaces ----

BoxStyle paper::well(float radius, double depth) {
  constexpr Color SHADE = rgb(0x7a5a26);
  constexpr double DEEPER_BY_NIGHT = 2.4;
  BoxStyle style = BoxStyle::flat(warm_glass::DARK ? BLACK.alpha(DEEPER_BY_NIGHT * depth) : SHADE.alpha(depth), radius);
  style.border = WHITE.alpha(warm_glass::DARK ? 0.12 : 0.75);  // light falls on its lower edge
  style.border_width = {0, 1, 1.5, 1};
  return style;
}

BoxStyle paper::slip(Color fill, float radius, Color rim, float rim_width) {
  constexpr float WHITISH = 0.7f;
  BoxStyle style = BoxStyle::flat(dyed(fill), radius);
  style.border = warm_glass::DARK && rim.a > 0 && rim.light() > WHITISH ? warm_glass::BORDER : rim;
  style.border_width = rim_width;
  return style;
}

BoxStyle paper::glowing(float radius, float reach, Color tone) {
  BoxStyle style = slip(tone.lighter(0.7), radius);
  style.border = tone.darker(0.06);
  style.border_width = 2;
  style.sheen = warm_glass::DARK ? 0.08f : 0.5f;
  style.shadow = tone.darker(0.12).alpha(0.5);
  style.shadow_size = reach;
  return style;
}

Panel& sheet(Node& parent, Rect at, float radius) { return put(parent, at, warm_glass::paper(radius)); }
Panel& well(Node& parent, Rect at, float radius, double depth) { return put(parent, at, paper::well(radius, depth)); }
Panel& slip(Node& parent, Rect at, Color fill, float radius, Color rim, float rim_width) { return put(parent, at, paper::slip(fill, radius, rim, rim_width)); }
Panel& glowing(Node& parent, Rect at, float radius, float reach, Color tone) { return put(parent, at, paper::glowing(radius, reach, tone)); }

void progress_bar(Node& parent, Rect at, double share, Color fill) {
  const float round = at.height / 2;
  well(parent, at, round, 0.16);
  if (share <= 0) return;
  at.width = std::max(at.height, at.width * float(std::min(share, 1.0)));  // a beginning is a dot, not a splinter
  Panel& filled = slip(parent, at, fill, round);
  BoxStyle style = filled.style;
  style.sheen = 0.45f;
  filled.style = style;
}

Label& pill(Pages& game, Node& parent, Rect at, Text words, Color fill, Color ink, int size, Color rim) {
  Panel& ground = slip(parent, at, fill, at.height / 2, rim, rim.a > 0 ? 1 : 0);
  bool stays = dyed(fill) == fill;  // then its words stay as well
  const float beside = std::min(8.0f, at.width * 0.1f);
  Label& label = game.label(ground, std::move(words), {beside, 0, at.width - 2 * beside, at.height}, size, stays ? ink : lit(ink)).aligned(Across::CENTRE);
  label.set_font(ui_fonts::bold());
  thai_wrap::fit(label, size, 8, 1);
  return label;
}

// ---- tabs ----

namespace {

Button& add_tab(Pages& game, Node& parent, const PageTab& tab, Rect at, int size, Action choose) {
  auto turn = [&game, choose = std::move(choose)] {
    game.turn_page();
    return choose();
  };
  Button& button = named("Tab" + tab.caption.words(), game.button(parent, tab.caption, at, turn, size));
  if (!tab.icon.empty()) button.icon = pictures::load(tab.icon);
  button.icon_shadow = icon_visual::SHADOW;
  if (tab.waits) notification_dot(button, tab.waits);
  return button;
}

constexpr float HIGHER = 4;  // the open tab, than the others

BoxStyle standing_tab(bool open) {
  constexpr Color PAPER = rgb(0xfffbf2);
  const Color resting = warm_glass::DARK ? WHITE.alpha(0.1) : PAPER.alpha(0.5), resting_rim = WHITE.alpha(warm_glass::DARK ? 0.2 : 0.8);
  BoxStyle style = BoxStyle::flat(open ? dyed(PAPER) : resting);
  style.radius = Corners(13, 13, 0, 0);
  style.border = open ? warm_glass::GOLD : resting_rim;
  style.border_width = Sides(open ? 3 : 1, 1, 0, 1);
  style.margin = Sides(open ? HIGHER : 0, 6, 0, 6);  // the captions of all tabs stand on one line
  return style;
}

}  // namespace

std::vector<Button*> tabs(Pages& game, Node& parent, Rect at, const std::vector<PageTab>& tabs, int open, std::function<void(int)> choose) {
  constexpr float GAP = 4, ICON = 24, BESIDE_ICON = 8, ROOM = 24, LEAST = 96, FOR_A_FINGER = 6;
  const int print = game.print(17);
  if (game.is_small()) at = {at.x, at.y - FOR_A_FINGER, at.width, at.height + FOR_A_FINGER};
  std::vector<float> widths;
  float all = -GAP;
  for (const PageTab& tab : tabs) {
    bool pictured = !tab.icon.empty() || !menu_icons::path(tab.caption.words()).empty();
    widths.push_back(std::max(LEAST, text_width(tab.caption, ui_fonts::bold(), print) + ROOM + (pictured ? ICON + BESIDE_ICON : 0)));
    all += widths.back() + GAP;
  }
  float narrower = std::min(1.0f, at.width / std::max(all, 1.0f));  // captions shrink with their tabs
  float x = at.x;
  std::vector<Button*> buttons;
  for (int i = 0; i < int(tabs.size()); i++) {
    bool here = i == open;
    float width = widths[size_t(i)] * narrower, top = here ? 0 : HIGHER;
    Button& tab = add_tab(game, parent, tabs[size_t(i)], {x, at.y + top, width, at.height - top}, print, [choose, i] { if (choose) choose(i); });
    tab.icon_width = ICON;
    tab.icon_gap = BESIDE_ICON;
    warm_glass::color_button(tab, standing_tab(here), 0.2, 0.03);
    for (Look look : ALL_LOOKS) tab.set_ink(look, here ? Pages::INK : Pages::INK_MUTED);
    x += width + GAP * narrower;
    buttons.push_back(&tab);
  }
  return buttons;
}

std::vector<Button*> side_tabs(Pages& game, Node& parent, Rect at, const std::vector<PageTab>& tabs, int open, std::function<void(int)> choose) {
  constexpr float HIGHEST = 60, GAP = 8, ICON = 32, LEFT = 16, BESIDE_ICON = 10;
  const float room = at.height > 0 && !tabs.empty() ? (at.height + GAP) / float(tabs.size()) - GAP : HIGHEST, height = std::min(HIGHEST, room);
  std::vector<Button*> buttons;
  for (int i = 0; i < int(tabs.size()); i++) {
    const Rect place{at.x, at.y + (height + GAP) * float(i), at.width, height};
    Button& tab = add_tab(game, parent, tabs[size_t(i)], place, 19, [choose, i] { if (choose) choose(i); });
    tab.icon_width = std::min(ICON, height * 0.6f);
    tab.icon_gap = BESIDE_ICON;
    menu_icons::in_column(tab, LEFT);
    if (i == open) warm_glass::select_button(tab, 16);
    buttons.push_back(&tab);
  }
  return buttons;
}
