#include "game/lobby/achievements_page.h"
#include <algorithm>
#include <set>
#include "base/clocks.h"
#include "base/module_state.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "game/fight/maps/battle_map.h"
#include "game/goods/announce_popup.h"
#include "game/goods/item_names.h"
#include "game/goods/names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/icon_visual.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/notification_dot.h"
#include "game/look/on_art.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/scrolling_rows.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_backdrop.h"
#include "game/rules/achievement_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"

namespace achievements_page {
namespace {

constexpr int IN_ROW = 5, MOST_CLEARS = achievement_rules::MILESTONES.back();
constexpr Rect LIST{18, 118, 746, 524}, LEAF{774, 118, 348, 524};
constexpr float TILE = 134, TILE_HIGH = 140, ACROSS = 144, AROUND = 6;  // for the shadows of the outer ones
constexpr Color DONE = rgb(0x57b86d), ON_ITS_WAY = rgb(0xe0b54a);
constexpr const char *TABS[] = {"Stage", "Heroes", "Account"}, *SIGNS[] = {"missions", "crew", "character"};

// ---- what there is to reach ----

bool listed(const Game& game, const std::string& stage) {
  const Value& row = game.content["stages"][stage];
  return row["enabled"].flag(true) && !battle_map::published(row["map_id"].text()).is_none();
}

std::vector<std::string> stages(const Game& game) {
  std::vector<std::string> all;
  for (const auto& [stage, row] : game.content["stages"].entries()) if (listed(game, stage)) all.push_back(stage);
  return all;
}

// ---- what can be claimed ----

struct Lookout {
  double at = 0;
  std::weak_ptr<PlayerProfile> who;
  Value record;                                        // as it was judged
  std::set<std::string> ready;                         // "stage_01:3", "heroes_0"
  int news = 0;                                        // that the player was not told of
};
ModuleState<Lookout> lookout;

std::set<std::string> claimable(const Game& game) {
  std::set<std::string> keys;
  for (const auto& [stage, row] : game.content["stages"].entries())
    for (int floor = 1; floor <= progression_rules::FLOORS; floor++)
      if (achievement_rules::any_claimable(game.profile->state, stage, floor) && listed(game, stage)) keys.insert(achievement_rules::track(stage, floor));
  for (const char* category : {"heroes", "account"})
    for (const std::string& id : achievement_rules::milestone_ids(category)) if (achievement_rules::milestone_claimable(*game.profile, game.content, id)) keys.insert(id);
  return keys;
}

// Looked for only when the record has changed, and once a second at most: all red dots ask here.
const std::set<std::string>& ready(const Game& game, bool at_once = false) {
  Lookout& last = *lookout;
  const bool same_player = last.who.lock() == game.profile;
  const double now = clocks::running();
  if (same_player && (last.record.same_as(game.profile->state) || (!at_once && now - last.at < 1))) return last.ready;
  const std::set<std::string> found = claimable(game);
  // What somebody finds who has just come is not new to them.
  if (same_player) last.news += int(std::count_if(found.begin(), found.end(), [&last](const std::string& key) { return !last.ready.count(key); }));
  else last.news = 0;
  last.at = now;
  last.who = game.profile;
  last.record = game.profile->state;
  last.ready = found;
  return last.ready;
}

const char* tab_of(const std::string& key) {
  if (text::contains(key, ":")) return "Stage";
  return text::begins(key, "heroes_") ? "Heroes" : "Account";
}

bool tab_waits(const Game& game, std::string_view tab) {
  const std::set<std::string>& keys = ready(game);
  return std::any_of(keys.begin(), keys.end(), [tab](const std::string& key) { return tab == tab_of(key); });
}

// ---- milestones ----

struct Milestone {
  std::string id;
  Text title, line;
  int64_t value, target;
};

Milestone milestone(const Game& game, const std::string& id) {
  constexpr const char* ROMAN[] = {"I", "II", "III", "IV"};
  const std::string number = ROMAN[std::clamp(achievement_rules::milestone_index(id), 0, 3)];
  const int64_t value = achievement_rules::milestone_value(*game.profile, game.content, id), target = achievement_rules::milestone_target(game.content, id);
  if (text::begins(id, "heroes_")) return {id, fill("Hero Collector %s", number), fill("Own %d heroes.", target), value, target};
  if (text::begins(id, "level_")) return {id, fill("Commander %s", number), fill("Reach account level %d.", target), value, target};
  return {id, fill("Powerhouse %s", number), fill("Reach %s CP on your account.", format::grouped(target)), value, target};
}

// ---- pieces of both halves ----

void add_bar(Node& parent, Rect at, int64_t value, int64_t target) {
  progress_bar(parent, at, double(value) / double(std::max<int64_t>(1, target)), value >= target ? DONE : ON_ITS_WAY);
}

void add_medal(Game& game, Node& parent, const std::string& id, Rect at, bool reached) {
  const std::string own = "assets/ui/achievements/" + id + ".png";
  PictureArea& medal = game.picture(parent, pictures::has(own) ? own : menu_icons::path("Achievement"), at);
  if (!reached) medal.material = materials::grey(0.75);
}

void add_reward(Game& game, Node& parent, const std::string& item, int amount, Rect at) {
  PictureArea& icon = game.picture(parent, item_names::icon(item), {at.x, at.y, at.height, at.height});
  icon.pointer = Pointer::PASS;
  icon.tip = item_names::name(item);
  game.heading(parent, fill(exact("×%d"), amount), {at.x + at.height + 4, at.y, at.width - at.height - 4, at.height}, 15).aligned(Across::LEFT);
}

Button& add_claim(Game& game, Node& parent, Rect at, bool claimable, bool claimed, Action claim) {
  Text caption = claimable ? Text("Claim") : Text("Not yet");
  if (claimed) caption = "Claimed";
  Button& button = game.button(parent, caption, at, std::move(claim), 16);
  if (claimable) as(Means::CLAIM, button);
  if (claimed) as(Means::CLAIMED, button);
  button.disabled = !claimable;
  if (claimed && game.is_small()) button.icon = Picture();  // the word has its room
  return button;
}

Button& add_tile(Game& game, Node& row, const Look& look, const std::string& key, Vec2 at) {
  Button& tile = named("AchievementTile_" + text::replace(key, ":", "_"), game.button(row, Text(), {AROUND + at.x, at.y, TILE, TILE_HIGH}, [&game, next = Look{look.tab, key}] { open(game, next); }));
  warm_glass::color_button(tile, key == look.chosen ? paper::slip(rgb(0xfff0c8), 14, rgb(0xe9a52e), 3) : warm_glass::paper(14), 0.1, 0.03);
  return tile;
}

void add_dot(Game& game, Button& tile, const std::string& key) {
  notification_dot(tile, [&game, key] { return ready(game).count(key) > 0; });
}

// ---- stages ----

std::string picture_of(const std::string& stage, int floor) {
  constexpr int VARIANTS[] = {1, 2, 3, 1};
  return floor == progression_rules::FLOORS ? ui_backdrop::boss_path(stage, true) : ui_backdrop::stage_path(stage, VARIANTS[floor - 1], true);
}

void add_stage_tile(Game& game, Node& row, const Look& look, const std::string& stage, int floor) {
  const bool locked = !game.profile->floor_unlocked(stage, floor);
  const int64_t clears = std::min<int64_t>(MOST_CLEARS, achievement_rules::clears(game.profile->state, stage, floor));
  const std::string number = fill(exact("%d-%d"), progression_rules::sector_number(stage), floor).shown();
  Button& tile = add_tile(game, row, look, achievement_rules::track(stage, floor), {ACROSS * float(floor - 1), 38});
  PictureArea& art = painted_window(tile, {5, 5, TILE - 10, 78}, picture_of(stage, floor), {0.8, 0.8}, {.radius = 10, .rim = 0, .colour = locked ? 0.45f : 1.05f, .light = locked ? 0.82f : 1.04f});
  if (locked) {
    art.tint = rgb(0xdcd6ff);
    on_art::lock(game, tile, {TILE - 37, 9, 28, 28});
  }
  game.heading(tile, exact(number), {12, 88, 50, 26}, 18, locked ? Game::INK_MUTED : Game::INK).aligned(Across::LEFT);
  game.label(tile, fill(exact("%d / %d"), clears, MOST_CLEARS), {56, 88, TILE - 68, 26}, 14, Game::INK_MUTED).aligned(Across::RIGHT);
  add_bar(tile, {12, 120, TILE - 24, 8}, clears, MOST_CLEARS);
  add_dot(game, tile, achievement_rules::track(stage, floor));
  tile.tip = exact(number + " " + names::stage(game, stage).shown());
}

void add_stages(Game& game, Column& rows, const Look& look) {
  for (const std::string& stage : stages(game)) {
    Control& row = rows.add<Control>();
    row.least = {ACROSS * IN_ROW, 180};
    const Text name = fill(exact("%02d  %s"), progression_rules::sector_number(stage), names::stage(game, stage));
    game.heading(row, name, {AROUND + 4, 4, 600, 30}, 19).aligned(Across::LEFT);
    for (int floor = 1; floor <= progression_rules::FLOORS; floor++) add_stage_tile(game, row, look, stage, floor);
  }
}

void add_clears(Game& game, Panel& leaf, const Look& look, const std::string& stage, int floor, int which) {
  const Value& state = game.profile->state;
  const int64_t needed = achievement_rules::MILESTONES[size_t(which)], clears = achievement_rules::clears(state, stage, floor);
  const bool claimed = achievement_rules::claimed(state, stage, floor, which), claimable = achievement_rules::claimable(state, stage, floor, which);
  const Rect at{12, 132 + 77 * float(which), LEAF.width - 24, 69};
  Panel& row = named("AchievementReward_" + std::to_string(needed), claimable ? glowing(leaf, at) : sheet(leaf, at, 14));
  if (claimed) row.tint = WHITE.alpha(0.6);
  Label& words = game.heading(row, fill("Clear %d times", needed), {14, 8, 130, 22}, 16).aligned(Across::LEFT);
  thai_wrap::fit(words, 16, 11, 1);
  game.label(row, fill(exact("%d / %d"), std::min(clears, needed), needed), {146, 8, 66, 22}, 14, Game::INK_MUTED).aligned(Across::RIGHT);
  const int amount = achievement_rules::reward(stage, which);
  add_reward(game, row, "tickets", amount, {12, 33, 92, 28});
  add_reward(game, row, "pick_axes", amount, {112, 33, 92, 28});
  auto claim = [&game, look, stage, floor, which] { if (achievement_rules::claim(*game.profile, stage, floor, which)) open(game, look); };
  add_claim(game, row, game.pressable({at.width - 106, 15, 96, 39}, 47), claimable, claimed, claim).name = "AchievementClaim_" + std::to_string(needed);
}

void add_stage(Game& game, Panel& leaf, const Look& look) {
  const std::string stage = look.chosen.substr(0, look.chosen.find(':'));
  const int floor = int(std::clamp<int64_t>(text::to_whole(look.chosen.substr(look.chosen.find(':') + 1), 1), 1, progression_rules::FLOORS));
  painted_window(leaf, {12, 12, LEAF.width - 24, 112}, picture_of(stage, floor), {0, 0.72}, {.radius = 14, .zoom = 1.25f, .colour = 1.05f, .foot = 0.75f});
  const Text name = fill(exact("%d-%d  %s"), progression_rules::sector_number(stage), floor, names::stage(game, stage));
  on_art::words(game, leaf, name, {26, 64, 192, 30}, 22);  // the monster beside it keeps its face
  const int64_t clears = achievement_rules::clears(game.profile->state, stage, floor);
  on_art::words(game, leaf, clears == 1 ? Text("Cleared once") : fill("Cleared %d times", clears), {26, 92, LEAF.width - 52, 24}, 15);
  for (int i = 0; i < int(achievement_rules::MILESTONES.size()); i++) add_clears(game, leaf, look, stage, floor, i);
}

// ---- heroes and the account ----

void add_milestones(Game& game, Column& rows, const Look& look, const std::vector<std::string>& ids) {
  Control* row = nullptr;
  for (size_t i = 0; i < ids.size(); i++) {
    if (i % IN_ROW == 0) {
      row = &rows.add<Control>();
      row->least = {ACROSS * IN_ROW, TILE_HIGH + 4};
    }
    const Milestone one = milestone(game, ids[i]);
    Button& tile = add_tile(game, *row, look, one.id, {ACROSS * float(i % IN_ROW), 2});
    add_medal(game, tile, one.id, {(TILE - 64) / 2, 10, 64, 64}, one.value >= one.target);
    Label& title = game.heading(tile, one.title, {8, 80, TILE - 16, 34}, 14).aligned(Across::CENTRE);
    thai_wrap::fit(title, 14, 11, 2);
    add_bar(tile, {12, 120, TILE - 24, 8}, one.value, one.target);
    add_dot(game, tile, one.id);
    tile.tip = exact(one.title.shown() + "\n" + one.line.shown());
  }
}

// There are never many of them, whatever the player has reached.
void add_corner(Game& game, Panel& list, const Look& look, size_t count) {
  const float top = 24 + (TILE_HIGH + 12) * float((count + IN_ROW - 1) / IN_ROW);
  const bool heroes = look.tab == "Heroes";
  const Text words = heroes ? both("Every hero that you draw finds a free chair at our fire.", "ฮีโร่ทุกตัวที่คุณเปิดได้มีเก้าอี้ว่างรออยู่ข้างกองไฟ")
                            : both("Missions and better gear bring you the next medal.", "ทำภารกิจและอัปเกรดอุปกรณ์เพื่อรับเหรียญถัดไป");
  camp_corner(game, list, {14, top, LIST.width - 28, LIST.height - top - 10}, heroes ? "fire" : "tower", words);
}

void add_prize(Game& game, Panel& leaf, const Look& look) {
  const std::string& id = look.chosen;
  const auto prize = achievement_rules::milestone_reward(id);
  if (prize.amount <= 0) return;
  const bool claimed = achievement_rules::milestone_claimed(game.profile->state, id), claimable = achievement_rules::milestone_claimable(*game.profile, game.content, id);
  const Rect at{12, 396, LEAF.width - 24, 112};
  Panel& box = named("AchievementMilestoneReward", claimable ? glowing(leaf, at) : sheet(leaf, at, 14));
  if (claimed) box.tint = WHITE.alpha(0.6);
  game.heading(box, "Rewards", {16, 10, 200, 26}, 17).aligned(Across::LEFT);
  add_reward(game, box, prize.item, prize.amount, {16, 46, 130, 48});
  auto claim = [&game, look] { if (achievement_rules::claim_milestone(*game.profile, game.content, look.chosen)) open(game, look); };
  add_claim(game, box, {at.width - 146, 46, 130, 48}, claimable, claimed, claim).name = "AchievementMilestoneClaim";
}

void add_milestone(Game& game, Panel& leaf, const Look& look) {
  const Milestone one = milestone(game, look.chosen);
  const bool reached = one.value >= one.target;
  const float wide = LEAF.width - 40;
  add_medal(game, leaf, one.id, {(LEAF.width - 150) / 2, 24, 150, 150}, reached);
  thai_wrap::fit(game.heading(leaf, one.title, {20, 190, wide, 32}, 22).aligned(Across::CENTRE), 22, 14, 1);
  thai_wrap::fit(game.label(leaf, one.line, {20, 224, wide, 26}, 16, Game::INK_MUTED).aligned(Across::CENTRE), 16, 11, 1);
  add_bar(leaf, {40, 270, LEAF.width - 80, 12}, one.value, one.target);
  game.heading(leaf, fill(exact("%s / %s"), format::grouped(std::min(one.value, one.target)), format::grouped(one.target)), {20, 292, wide, 28}, 18).aligned(Across::CENTRE);
  game.label(leaf, reached ? Text("Achieved") : Text("In progress"), {20, 322, wide, 24}, 16, reached ? inked(warm_glass::GOOD_INK) : Game::INK_MUTED).aligned(Across::CENTRE);
  add_prize(game, leaf, look);
}

}  // namespace

void watch(Game& game, Control& camp) {
  every(camp, 1, [&game] {
    ready(game);
    announce_popup::achievement(game, std::exchange(lookout->news, 0));
  });
}

void open(Game& game, const Look& wanted) {
  ready(game, true);                                   // what was just claimed calls no more
  Look look = wanted;
  const int tab = int(std::find(std::begin(TABS), std::end(TABS), look.tab) - std::begin(TABS)) % 3;
  look.tab = TABS[tab];
  const bool by_stage = tab == 0;
  const std::vector<std::string> all = by_stage ? stages(game) : achievement_rules::milestone_ids(text::lower(look.tab));
  if (look.chosen.empty() && !all.empty()) look.chosen = by_stage ? achievement_rules::track(all.front(), 1) : all.front();

  game.menu_route("achievements", [&game, look] { open(game, look); });
  Panel& body = named("AchievementView", game.open_modal("ACHIEVEMENTS", 660, 1140));
  std::vector<PageTab> captions;
  for (int i = 0; i < 3; i++) captions.push_back({english(TABS[i]), signs::base(SIGNS[i]), [&game, i] { return tab_waits(game, TABS[i]); }});
  const std::vector<Button*> buttons = tabs(game, body, {LIST.x + 16, LIST.y - 42, 600, 42}, captions, tab, [&game](int which) { open(game, {TABS[which]}); });
  for (size_t i = 0; i < buttons.size(); i++) buttons[i]->name = std::string("AchievementTab_") + TABS[i];

  Panel& list = game.panel(body, LIST, Game::GLASS_CLEAR);
  if (!by_stage) add_corner(game, list, look, all.size());
  Column& rows = scrolling_rows(list, {14 - AROUND, 8, LIST.width - 20 + AROUND, LIST.height - 16}, 8);
  Panel& leaf = game.panel(body, LEAF, Game::GLASS_CLEAR);
  if (by_stage) add_stages(game, rows, look);
  else add_milestones(game, rows, look, all);
  if (look.chosen.empty()) return;
  if (by_stage) add_stage(game, leaf, look);
  else add_milestone(game, leaf, look);
}

places::List places_here() {
  static const places::Place LIST[] = {{"achievements", [](Game& game, const Value& tab) { open(game, {tab.text("Stage")}); }, [](const Game& game) { return !ready(game).empty(); }}};
  return LIST;
}

}  // namespace achievements_page
