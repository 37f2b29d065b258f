// What lies on the glass of a page. A sheet is the brightest thing there: one reads on it. Wells are pressed into the page,
// slips are coloured paper on it, and what can be taken now glows. All of them suit light and dark themes: name their
// colours by day.
#pragma once
#include <functional>
#include <string>
#include <vector>
#include "game/look/by_day.h"
#include "game/look/pages.h"

inline constexpr Color HONEY = rgb(0xffc83d);  // what glows, when it has no colour of its own

Panel& sheet(Node& parent, Rect at, float radius = 16);
Panel& well(Node& parent, Rect at, float radius = 12, double depth = 0.07);  // tracks, empty cells, rows that rest
Panel& slip(Node& parent, Rect at, Color fill, float radius, Color rim = CLEAR, float rim_width = 0);
Panel& glowing(Node& parent, Rect at, float radius = 14, float reach = 12, Color tone = HONEY);
void progress_bar(Node& parent, Rect at, double share, Color fill = HONEY);      // a track, filled so far
Label& pill(Pages& game, Node& parent, Rect at, Text words, Color fill, Color ink, int size = 13, Color rim = WHITE.alpha(0.9));

// The same for buttons: warm_glass::color_button(tile, paper::glowing(16))
namespace paper {
BoxStyle well(float radius = 12, double depth = 0.07);
BoxStyle slip(Color fill, float radius, Color rim = CLEAR, float rim_width = 0);
BoxStyle glowing(float radius = 14, float reach = 12, Color tone = HONEY);
}  // namespace paper

struct PageTab {
  Text caption;
  std::string icon = {};              // empty: the one that belongs to its caption
  std::function<bool()> waits = {};   // when its red dot shows
};
// Tabs on the upper edge of a sheet, each as wide as its caption; the open one runs into the sheet. `at` ends where that
// begins. Answers their buttons, for whoever changes one; each is named "Tab" and its caption.
std::vector<Button*> tabs(Pages& game, Node& parent, Rect at, const std::vector<PageTab>& tabs, int open, std::function<void(int)> choose);
// Tabs below each other, beside what they open: as high as usual, or as all of them have room in `at`.
std::vector<Button*> side_tabs(Pages& game, Node& parent, Rect at, const std::vector<PageTab>& tabs, int open, std::function<void(int)> choose);
