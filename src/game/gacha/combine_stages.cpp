#include "game/gacha/combine_stages.h"
#include <algorithm>
#include <unordered_map>
#include "base/module_state.h"
#include "engine/controls/scroll.h"
#include "game/goods/names.h"
#include "game/hub/game.h"
#include "game/look/dusk.h"
#include "game/look/paper.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/monster_cards.h"

namespace combine_stages {
namespace {

using fusion_rules::FUSE;

struct Kept { bool only_fusable = false, sheet_open = false; };
ModuleState<Kept> kept;

const std::vector<std::string>& stages() {
  static const std::vector<std::string> all = [] {
    std::vector<std::string> found;
    for (const Value& monster : monster_cards::catalog().items())
      if (const std::string& stage = monster["stage_id"].text(); std::find(found.begin(), found.end(), stage) == found.end()) found.push_back(stage);
    return found;
  }();
  return all;
}

int place_of(const std::string& stage) {
  const auto found = std::find(stages().begin(), stages().end(), stage);
  return found == stages().end() ? 0 : int(found - stages().begin());
}

// "02 · City Rooftops   14 cards"
Text caption(const Game& game, const std::string& stage, size_t cards) {
  const Text name = names::stage(game, stage);
  const Text title = fill(exact("%02d · %s"), place_of(stage) + 1, name);
  const Text count = cards ? fill(both("%d cards", "%d ใบ"), cards) : both("None yet", "ยังไม่มี");
  return fill(exact("%s   %s"), title, count);
}

void cut(Button& button) {
  button.shrinks = false;
  button.asks_for_room = false;
  button.ellipsis = true;
}

// ---- the sheet ----

constexpr float ON_PHONE = 46;                         // how high a button is there, for a fingertip

void add_chips(Game& game, Panel& sheet, Rect at, const std::string& stage, const Value& pool, const Choose& choose) {
  constexpr float HIGH = 42, GAP = 8;
  const float wide = (at.width - GAP) / 2;
  for (size_t i = 0; i < stages().size(); i++) {
    const std::string& one = stages()[i];
    const Rect place = game.pressable({at.x + (wide + GAP) * float(i % 2), at.y + (HIGH + GAP) * float(i / 2), wide, HIGH}, ON_PHONE);
    Button& chip = named("FusionStage_" + one, game.button(sheet, caption(game, one, in_stage(pool, one).size()), place, [choose, one] { choose(one); }, 16));
    chip.align = Across::LEFT;
    cut(chip);
    if (one == stage) warm_glass::select_button(chip, 14);
  }
}

void add_choices(Game& game, Panel& sheet, Rect at, const std::string& stage, const Choose& choose) {
  for (bool fusable : {false, true}) {
    const float wide = at.width / 2 - 4;
    const Text words = fusable ? both("Fusable (4+ cards)", "ผสมได้ (4 ใบขึ้นไป)") : both("All", "ทั้งหมด");
    Button& one = named(fusable ? "FusionShow_fusable" : "FusionShow_all", game.button(sheet, words, {at.x + (fusable ? wide + 8 : 0), at.y, wide, at.height}, [choose, stage, fusable] {
      kept->only_fusable = fusable;
      choose(stage);
    }, 17));
    if (kept->only_fusable == fusable) warm_glass::select_button(one, 14);
  }
}

}  // namespace

std::string first() { return stages().empty() ? "" : stages().front(); }

Value in_stage(const Value& pool, const std::string& stage) {
  Value found = Value::list();
  for (const Value& monster : pool.items()) if (monster_cards::stage_of(monster.text()) == stage) found.push(monster);
  return found;
}

Value shown(const Value& pool) {
  if (!kept->only_fusable) return pool;
  std::unordered_map<std::string, size_t> count;
  for (const Value& monster : pool.items()) count[monster.text()]++;
  Value enough = Value::list();
  for (const Value& monster : pool.items()) if (count[monster.text()] >= FUSE) enough.push(monster);
  return enough;
}

void add_row(Game& game, Panel& page, Rect at, const std::string& stage, const Value& pool, const Choose& choose) {
  constexpr float ARROW = 44, FILTER = 96, GAP = 6;
  const int count = int(stages().size()), now = place_of(stage);
  if (!count) return;
  auto turn = [choose, now, count](int by) { return [choose, to = stages()[size_t((now + by + count) % count)]] { choose(to); }; };
  auto toggle = [choose, stage] {
    kept->sheet_open = !kept->sheet_open;
    choose(stage);
  };
  Button& back = named("FusionStagePrev", game.button(page, "‹", {at.x, at.y, ARROW, at.height}, turn(-1)));
  back.titled(both("Previous stage", "ด่านก่อนหน้า"));
  const float wide = at.width - 2 * ARROW - FILTER - 3 * GAP;
  Button& name = named("FusionStageName", game.button(page, caption(game, stage, in_stage(pool, stage).size()), {at.x + ARROW + GAP, at.y, wide, at.height}, toggle, 17));
  name.titled(both("Choose a stage", "เลือกด่าน"));
  cut(name);
  Button& next = named("FusionStageNext", game.button(page, "›", {at.x + ARROW + 2 * GAP + wide, at.y, ARROW, at.height}, turn(1)));
  next.titled(both("Next stage", "ด่านถัดไป"));
  Button& filter = named("FusionStageFilter", game.button(page, both("Filter", "ตัวกรอง"), {at.right() - FILTER, at.y, FILTER, at.height}, toggle, 16));
  if (kept->sheet_open || kept->only_fusable) warm_glass::select_button(filter, 14);
}

void add_sheet(Game& game, Panel& page, Rect at, const std::string& stage, const Value& pool, const Choose& choose) {
  constexpr float EDGE = 16;
  if (!kept->sheet_open) return;
  Panel& card = named("FusionStagePanel", card_before_dusk(page, at, 18));
  const float wide = at.width - 2 * EDGE;
  game.heading(card, both("Monster card filter", "ตัวกรองการ์ดมอนสเตอร์"), {EDGE, 12, wide - 210, 38}, 20).aligned(Across::LEFT);
  Button& clear = named("FusionStageClear", game.button(card, both("Clear", "ล้าง"), game.pressable({at.width - EDGE - 198, 12, 94, 38}, ON_PHONE), [choose, stage] {
    kept->only_fusable = false;
    choose(stage);
  }, 16));
  clear.disabled = !kept->only_fusable;
  named("FusionStageDone", game.button(card, both("Done", "เสร็จ"), game.pressable({at.width - EDGE - 98, 12, 98, 38}, ON_PHONE), [choose, stage] {
    kept->sheet_open = false;
    choose(stage);
  }, 16));
  game.label(card, both("Stage (one stage per fuse)", "ด่าน (ผสมได้ทีละด่าน)"), {EDGE, 60, wide, 26}, 16, Game::INK_MUTED).aligned(Across::LEFT);
  add_chips(game, card, {EDGE, 92, wide, 0}, stage, pool, choose);
  const float below = 92 + 50 * float((stages().size() + 1) / 2) + 8;
  game.label(card, both("Show", "แสดง"), {EDGE, below, wide, 26}, 16, Game::INK_MUTED).aligned(Across::LEFT);
  add_choices(game, card, game.pressable({EDGE, below + 32, wide, 42}, ON_PHONE), stage, choose);
}

}  // namespace combine_stages
