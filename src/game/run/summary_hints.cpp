#include "game/run/summary_hints.h"
#include <functional>
#include <vector>
#include "game/goods/names.h"
#include "game/hub/places.h"
#include "game/lobby/mission_page.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/lies_unused.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/run/journey.h"

namespace summary_hints {
namespace {

struct Hint { const char *name, *caption; Text words; Color fill, rim; Action go; };
using Hints = std::vector<Hint>;

constexpr Color OPENED = rgb(0xffe9a8), OPENED_RIM = rgb(0xe9c46a), HELPS = rgb(0xd9f0dc), HELPS_RIM = rgb(0x8cc79a);

// A page of the camp: first home, which stays closed while the run cannot be saved.
Action home_to(Game& game, std::function<void()> open) {
  return [&game, open = std::move(open)] {
    journey::show_base(game);
    if (game.base_menu) open();
  };
}

// After a first clear: the next difficulty begins at once, a new sector shows first what it asks for.
void add_opened(Game& game, Hints& hints) {
  const RunKind& kind = game.kind;
  const std::string& stage = kind.stage_id;
  const int64_t cleared = game.profile->state["cleared"][stage].whole();
  if (game.phase != Phase::WON || kind.boss_mode || game.run.cleared_before >= kind.difficulty_floor || cleared < kind.difficulty_floor) return;
  auto add = [&](const Text& opened, Action go) {
    hints.push_back({"SummaryOpened", "Play", fill(both("Now open: %s", "เปิดแล้ว: %s"), opened), OPENED, OPENED_RIM, std::move(go)});
  };
  if (kind.difficulty_floor < progression_rules::FLOORS) {
    const int next = kind.difficulty_floor + 1;
    const Text opened = fill("Difficulty %d", next);
    if (!expedition_rules::full(game.profile->state)) return add(opened, [&game, stage, next] { return journey::prepare_stage(game, stage, next); });
    return add(opened, home_to(game, [&game, stage, next] { mission_page::open(game, stage, next); }));  // which says that the stash is in the way
  }
  const Text hunt = fill(both("the hunt for %s", "ล่าบอส %s"), english(expedition_rules::boss(stage)["name"].text()));
  const std::string next = mission_page::newest_sector(game);
  if (progression_rules::sector_number(next) != progression_rules::sector_number(stage) + 1)
    return add(hunt, home_to(game, [&game, stage] { places::open(game, "bosses", dict_of("stage", stage)); }));
  add(fill(both("%s and %s", "%s และ%s"), names::stage(game, next), hunt), home_to(game, [&game, next] { mission_page::open(game, next, 1); }));
}

void add_unused(Game& game, Hints& hints) {
  const std::vector<lies_unused::Find> finds = lies_unused::all(*game.profile, game.content, game.data);
  if (finds.empty()) return;
  const lies_unused::Find& best = finds.front();
  hints.push_back({"SummaryHelp", best.caption, best.words, HELPS, HELPS_RIM, home_to(game, [&game, best] { places::open(game, best.place, best.with); })});
}

void show(Game& game, Panel& page, const Hint& hint, Rect at) {
  constexpr float ICON = 28, EDGE = 10, ON = 16;
  Button& button = named(hint.name, game.button(page, Text(), at, hint.go));
  button.titled(hint.words);
  warm_glass::color_button(button, paper::slip(hint.fill, 12, hint.rim, 2));
  game.picture(button, menu_icons::path(hint.caption), {EDGE, (at.height - ICON) / 2, ICON, ICON});
  game.picture(button, menu_icons::path("›"), {at.width - EDGE - ON, (at.height - ON) / 2, ON, ON});
  const float left = 2 * EDGE + ICON - 4;
  Label& words = game.heading(button, hint.words, {left, 0, at.width - left - EDGE - ON - 4, at.height}, 17, lit(rgb(0x3f4a2a))).aligned(Across::CENTRE);
  thai_wrap::fit(words, 17, 12, 2);
  thai_wrap::balance(words);
}

}  // namespace

float add(Game& game, Panel& page, Rect foot) {
  constexpr float GAP = 10;
  const float high = game.is_small() ? 52 : 44;  // for a fingertip
  if (game.run.reward_result.has("error")) return 0;  // first what was won has to be saved
  Hints hints;
  add_opened(game, hints);
  add_unused(game, hints);
  const float wide = (foot.width + GAP) / float(std::max<size_t>(1, hints.size())) - GAP;
  for (size_t i = 0; i < hints.size(); i++) show(game, page, hints[i], {foot.x + (wide + GAP) * float(i), foot.y - high, wide, high});
  return hints.empty() ? 0 : high;
}

}  // namespace summary_hints
