#include "game/lobby/talents_page.h"
#include "base/maths.h"
#include "base/text.h"
#include "game/fight/active_hero.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/claim_glow.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/rules/account_progression.h"
#include "game/rules/player_profile.h"
#include "game/rules/talent_rules.h"
#include "game/sound/game_audio.h"

namespace talents_page {
namespace {

struct Lane { const char *id, *caption; double middle; Color color; };
constexpr Lane LANES[] = {{"str", "STR", -265, rgb(0xd0735c)}, {"dex", "DEX", 0, rgb(0x5aa56c)}, {"int", "INT", 265, rgb(0x5a8fd0)}};
constexpr Color GOLD = rgb(0xe8c46a), CHOSEN = warm_glass::GOLD;
constexpr float LANE_HIGH = 160, LANE_STEP = 170, WIDE = 800, COLUMN = 96, ROW = 36, ULTIMATES = 730, DIVIDER = 662, ICON = 46;
constexpr Rect BOARD{24, 134, WIDE, 500}, DETAILS{840, 134, 316, 500};

const Value& nodes() {
  static const Value ALL = talent_rules::config()["nodes"];
  return ALL;
}

size_t lane_of(const Value& node) {
  for (size_t i = 0; i < std::size(LANES); i++) if (node["branch"].text() == LANES[i].id) return i;
  return 0;
}
int64_t cost_of(const Value& node) { return node["cost"].whole(1); }
bool in_the_middle(const Value& node) { return !node["parents"].empty() && !node["ultimate"].flag() && node["position"][0].real() == LANES[lane_of(node)].middle; }
float radius_of(const Value& node, bool small) { return (node["ultimate"].flag() ? 27 : 25) + (small ? 3 : 0); }

// A root at the left, one row above its lane's middle, one below, and the greatest behind the divider.
Vec2 place_of(const Value& node) {
  const size_t lane = lane_of(node);
  const float middle = float(lane) * LANE_STEP + LANE_HIGH / 2;
  if (node["parents"].empty()) return {92, middle};
  const float y = middle + (node["position"][0].real() < LANES[lane].middle ? -ROW : ROW);
  if (node["ultimate"].flag()) return {ULTIMATES, y};
  const float x = 205 + COLUMN * std::round((node["position"][1].real() - 140) / 62);
  return in_the_middle(node) ? Vec2(x + COLUMN / 2, middle) : Vec2(x, y);
}

std::string picture_of(const std::string& id, const Value& node) {
  if (!node["icon"].text().empty()) return node["icon"].text();
  const std::string own = "assets/ui/talent_v1010/" + id + ".png";
  if (pictures::has(own)) return own;
  return "assets/ui/v087/" + node["branch"].text() + (node["notable"].flag() ? "_notable.png" : ".png");
}

// ---- the board ----

void draw_links(Canvas& canvas, const Value& state) {
  for (const auto& [id, node] : nodes().entries()) {
    const Vec2 to = place_of(node);
    const Color color = talent_rules::rank(state, id) > 0 ? LANES[lane_of(node)].color : WHITE.alpha(0.8);
    for (const Value& parent : node["parents"].items()) {
      const Value& before = nodes()[parent.text()];
      const Vec2 from = place_of(before);
      const bool root = before["parents"].empty();
      const float turn = from.x + (root ? 56 : 48);
      const Vec2 corners[] = {from, {turn, from.y}, {turn, to.y}, to}, straight[] = {from, to};
      if (root || in_the_middle(node)) canvas.lines(corners, 4, color);
      else canvas.lines(straight, 4, color);
    }
  }
}

void add_lane(Game& game, Control& board, size_t index) {
  const Lane& lane = LANES[index];
  Panel& track = named("TalentTrack_" + std::string(lane.id), slip(board, {0, float(index) * LANE_STEP, WIDE, LANE_HIGH}, lane.color.lighter(0.72), 18, lane.color.lighter(0.45), 1));
  int64_t spent = 0;
  for (const auto& [id, node] : nodes().entries()) if (lane_of(node) == index) spent += talent_rules::rank(game.profile->state, id) * cost_of(node);
  game.heading(track, exact(lane.caption), {14, 8, 80, 24}, 18, inked(lane.color.darker(0.4)));
  game.label(track, spent == 1 ? Text("1 pt") : fill("%d pts", spent), {14, LANE_HIGH - 28, 90, 20}, 13, inked(lane.color.darker(0.4)));
  track.add<Drawing>([color = lane.color](Canvas& canvas) { canvas.dashes({DIVIDER, 14}, {DIVIDER, LANE_HIGH - 10}, 2, 5, color.alpha(0.6)); });
}

// How often it was learned. On a phone there is room for that alone: out of how many stands beside the board.
void add_rank(Game& game, Button& button, float radius, int rank, int64_t most, Color color) {
  if (!game.is_small()) pill(game, button, {radius - 18, radius + 26, 36, 15}, fill(exact("%d/%d"), rank, most), rank > 0 ? color : WHITE, rank > 0 ? WHITE : Game::INK_MUTED, 11);
  else if (rank > 0) pill(game, button, {radius - 17, 2 * radius - 16, 34, 22}, exact(rank), color, WHITE, 18);
}

void add_node(Game& game, Control& board, const std::string& id, const Value& node, bool chosen) {
  const Value& state = game.profile->state;
  const int rank = talent_rules::rank(state, id);
  const Lane& lane = LANES[lane_of(node)];
  const bool great = node["ultimate"].flag();
  const float radius = radius_of(node, game.is_small()), icon = ICON * radius / radius_of(node, false);
  Button& button = named("Talent_" + id, game.button(board, Text(), {place_of(node) - Vec2(radius, radius), Vec2(2 * radius, 2 * radius)}, [&game, id] {
    game.turn_page();
    open(game, id);
  }));
  button.titled(english(node["name"].text()));
  BoxStyle style = BoxStyle::flat(rank > 0 ? WHITE.mix(lane.color, 0.32) : dyed(rgb(0xfcfaf5)), radius);
  style.border = chosen ? CHOSEN : great ? GOLD : rank > 0 ? lane.color : WHITE;
  style.border_width = chosen ? 4 : great || rank > 0 ? 3 : 1;
  if (chosen) {
    style.shadow = CHOSEN.alpha(0.55);
    style.shadow_size = 8;
  }
  warm_glass::color_button(button, style);
  PictureArea& picture = game.picture(button, picture_of(id, node), {radius - icon / 2, radius - icon / 2, icon, icon});
  if (rank == 0 && !talent_rules::can_unlock(state, id)) picture.tint = WHITE.alpha(0.5);
  add_rank(game, button, radius, rank, node["max_rank"].whole(), lane.color);
}

void add_board(Game& game, Panel& page, const std::string& chosen) {
  Control& board = named("TalentViewport", page.add<Control>());
  board.place(BOARD);
  for (size_t i = 0; i < std::size(LANES); i++) add_lane(game, board, i);
  board.add<Drawing>([&game](Canvas& canvas) { draw_links(canvas, game.profile->state); });
  for (const auto& [id, node] : nodes().entries()) add_node(game, board, id, node, id == chosen);
}

// ---- the chosen talent ----

struct Effect { Text about, total, next; };

Effect effect_of(const Value& node, int rank) {
  const bool more = rank < node["max_rank"].whole();
  if (node["ultimate"].flag()) return {english(node["description"].text())};
  if (!node["description"].text().empty()) {
    const std::string &written = node["unit"].text("%"), unit = written == " s" ? both(" s", " วิ").shown() : written;
    auto value = [&](int of) { return format::trimmed(node["per_rank"].real() * of) + unit; };
    const std::string about = text::replace(english(node["description"].text()).shown(), "{value}", value(std::max(1, rank)));
    return {exact(about), exact(Text("Total").shown() + " " + value(rank)), more ? exact(Text("Next").shown() + " " + value(rank + 1)) : Text()};
  }
  const Value& first = node["modifiers"][0];
  const double each = first["value"].real() * 100;
  return {fill("%s +%.1f%% per Talent level", english(text::upper(text::replace(first["stat"].text(), "_", " "))), each),
      fill("Total +%.1f%%", each * rank), more ? fill("Next +%.1f%%", each * (rank + 1)) : Text()};
}

// Of several parents that are not far enough, the last.
Text requirement(const Value& state, const std::string& id) {
  if (talent_rules::rank(state, id) > 0) return {};
  Text needs;
  for (const Value& parent : nodes()[id]["parents"].items()) {
    const int rank = talent_rules::rank(state, parent.text()), wanted = talent_rules::PARENT_RANK;
    if (rank < wanted) needs = fill(exact("%s Lv %d (%d/%d)"), english(nodes()[parent.text()]["name"].text()), wanted, rank, wanted);
  }
  return needs;
}

void add_ranks(Game& game, Panel& details, const Value& node, int rank, Color color) {
  constexpr float ROOM = 283, GAP = 3;
  const int64_t most = std::max<int64_t>(1, node["max_rank"].whole());
  game.label(details, "Level", {16, 102, 120, 22}, 15, Game::INK_MUTED);
  game.heading(details, fill(exact("%d / %d"), rank, most), {140, 100, 159, 24}, 17).aligned(Across::RIGHT);
  const float wide = (ROOM - GAP * float(most - 1)) / float(most);
  for (int i = 0; i < most; i++) details.add<Panel>(BoxStyle::flat(i < rank ? color : rgb(0x7a5a26, 0.12), 4)).place({16 + (wide + GAP) * float(i), 130, wide, 9});
}

void learn(Game& game, const std::string& id) {
  if (!talent_rules::unlock(*game.profile, id)) return;
  active_hero::refresh(game);
  if (game.gone_on) return;
  if (game.sfx) game.sfx->play("ui_talent_pick");
  game.turn_page();
  open(game, id);
}

void add_details(Game& game, Panel& page, const std::string& id) {
  const Value &state = game.profile->state, &node = nodes()[id];
  const int rank = talent_rules::rank(state, id);
  const Lane& lane = LANES[lane_of(node)];
  Panel& details = named("TalentDetails", sheet(page, DETAILS, 18));
  Panel& ring = slip(details, {16, 16, 66, 66}, WHITE, 33, lane.color, 3);
  game.picture(ring, picture_of(id, node), {10, 10, 46, 46});
  Label& title = game.heading(details, english(node["name"].text()), {94, 16, 208, 34}, 21);
  thai_wrap::fit(title, 21, 13, 1);
  const Text kind = node["ultimate"].flag() ? Text("Ultimate") : node["notable"].flag() ? Text("Notable") : Text();
  const Text tag = kind.empty() ? exact(lane.caption) : exact(std::string(lane.caption) + " · " + kind.shown());
  pill(game, details, {94, 54, std::min(185.0f, text_width(tag, title.font(), 13) + 22), 24}, tag, lane.color, WHITE, 13);
  add_ranks(game, details, node, rank, lane.color);

  const Effect effect = effect_of(node, rank);
  Panel& box = well(details, {16, 154, 284, 198}, 12);
  Label& about = game.label(box, effect.about, {12, 12, 260, 126}, 16);
  about.wrap = true;
  thai_wrap::fit(about, 16, 12, 6);
  game.label(box, effect.total, {12, 148, 126, 40}, 15, Game::INK_MUTED).aligned(Across::LEFT);
  game.heading(box, effect.next, {138, 148, 134, 40}, 15, inked(warm_glass::GOOD_INK)).aligned(Across::RIGHT);

  if (const Text needs = requirement(state, id); !needs.empty()) {
    Panel& warning = named("TalentRequirement", slip(details, {16, 364, 284, 56}, rgb(0xfde6e0), 12));
    Label& words = game.label(warning, fill("Requires: %s", needs), {10, 4, 264, 48}, 14, inked(warm_glass::BAD_INK));
    words.wrap = true;
    words.align_down = Down::MIDDLE;
  }
  Button& button = named("TalentLearn", game.button(details, cost_of(node) == 1 ? Text("Learn · 1 Point") : fill("Learn · %d Points", cost_of(node)), {16, 432, 284, 54}, {}, 20));
  game.step_by_step(button, [&game, id] { learn(game, id); });
  button.disabled = game.profile->loadout_locked || !talent_rules::can_unlock(state, id);
  if (!button.disabled) claim_glow::attach(button);
}

// ---- the account ----

void reset(Game& game) {
  if (!talent_rules::reset(*game.profile)) return;
  active_hero::refresh(game);
  game.turn_page();
  open(game);
}

void add_account(Game& game, Panel& page) {
  const Value &state = game.profile->state, &account = state["account"];
  const int level = account_progression::level(state);
  const int64_t exp = account["exp"].whole();
  const bool whole = level >= account_progression::MAX_LEVEL;
  game.heading(page, fill("Profile Lv.%d", level), {24, 80, 170, 42}, 22).align_down = Down::MIDDLE;
  Panel& box = named("TalentEXP", sheet(page, {200, 80, 330, 42}, 14));
  game.label(box, "EXP", {14, 0, 40, 42}, 14, Game::INK_MUTED).align_down = Down::MIDDLE;
  progress_bar(box, {58, 15, 160, 12}, whole ? 1 : double(exp) / account_progression::EXP_PER_LEVEL, rgb(0x86c99a));
  game.label(box, whole ? Text("MAX") : fill(exact("%d / %s"), exp, format::grouped(account_progression::EXP_PER_LEVEL)), {226, 0, 92, 42}, 14).aligned(Across::RIGHT);
  Panel& points = named("TalentPoints", sheet(page, {542, 80, 282, 42}, 14));
  game.heading(points, fill("Talent Points: %d", account["talent_points"].whole()), {8, 0, 266, 42}, 18).aligned(Across::CENTRE);
  int64_t spent = 0;
  for (const auto& [id, rank] : account["talents"].entries()) spent += rank.whole() * cost_of(nodes()[id]);
  Button& again = named("TalentReset", game.button(page, "Reset", game.pressable({DETAILS.x, 80, DETAILS.width, 42}, 48), [&game, page = Handle(page), spent] {
    if (!page) return;
    const Question question{.title = both("Reset talents?", "รีเซ็ตพรสวรรค์?"),
                            .words = fill(both(spent == 1 ? "You forget what you have learned and get %d point back." : "You forget all you have learned and get %d points back.", "คุณจะลืมทุกอย่างที่เรียนไว้ และได้แต้มคืน %d แต้ม"), spent),
                            .yes = "Reset", .warns = true};
    ask_over(game, *page, question, [&game] { reset(game); });
  }, 17));
  again.disabled = game.profile->loadout_locked || spent == 0;
}

}  // namespace

void open(Game& game, std::string chosen) {
  if (nodes()[chosen].is_none()) chosen = "str_0";
  game.menu_route("talents", [&game, chosen] { open(game, chosen); });
  Panel& page = named("TalentsPage", game.open_modal("ACCOUNT / TALENT", 666, 1180));
  game.sign(page, menu_icons::path("Talent"));
  add_account(game, page);
  add_board(game, page, chosen);
  add_details(game, page, chosen);
}

places::List places_here() {
  static const places::Place LIST[] = {{"talents", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace talents_page
