#include "game/lobby/leaderboard_page.h"
#include <algorithm>
#include <map>
#include "base/text.h"
#include "game/goods/hero_face.h"
#include "game/goods/player_name.h"
#include "game/goods/staff_tag.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/look/warm_glass.h"
#include "game/online/online_client.h"
#include "game/online/server_area.h"
#include "game/rules/combat_power.h"
#include "game/rules/local_scores.h"
#include "game/rules/player_profile.h"
#include "game/social/player_card.h"

namespace leaderboard_page {
namespace {

constexpr Color GOLD = rgb(0xe9c98a), SILVER = rgb(0xb9c2c8), BRONZE = rgb(0xd39a6a), OWN = rgb(0xa8720c);
constexpr Rect LIST{607, 80, 551, 497};
constexpr size_t ON_PODIUM = 3;
constexpr float ROW = 72, APART = 9;

struct Step { size_t place; Vec2 face; float radius; Rect block; float name; Color color, fill; };
constexpr Step PODIUM[] = {{2, {122, 297}, 53, {35, 439, 171, 139}, 356, SILVER, Color(1, 1, 1, 0.5)},
                           {1, {306, 236}, 63, {219, 388, 172, 189}, 305, GOLD, Color(0.98, 0.9, 0.62, 0.62)},
                           {3, {490, 336}, 49, {404, 473, 171, 104}, 391, BRONZE, Color(0.96, 0.82, 0.7, 0.6)}};

std::string key(const std::string& name) { return text::lower(text::trim(name)); }
std::string shown_name(const Value& entry) {
  const std::string name = text::trim(entry["name"].text());
  return name.empty() ? "-" : name;
}
bool is_me(const Game& game, const Value& entry) { return !key(entry["name"].text()).empty() && key(entry["name"].text()) == key(player_name(game)); }

std::string score(const Value& entry, Board board) {
  const Value& value = entry[board == Board::POWER ? "cp" : "damage"];
  if (!value.is_number()) return "-";
  return board == Board::POWER ? combat_power::text(value.whole()) : format::compact(value.real());
}

// ---- the boards of this machine ----

// Everybody once, with their best on any stage.
Value all_stages(const Value& state) {
  std::map<std::string, Value> best;
  for (const auto& [stage, lines] : state["local_boss_leaderboard"].entries()) {
    for (const Value& line : lines.items()) {
      Value& known = best[key(line["name"].text())];
      if (known.is_none() || line["damage"].real() > known["damage"].real()) known = line;
    }
  }
  std::vector<Value> all;
  for (const auto& [name, line] : best) all.push_back(line);
  std::stable_sort(all.begin(), all.end(), [](const Value& a, const Value& b) { return a["damage"].real() > b["damage"].real(); });
  all.resize(std::min(all.size(), local_scores::MOST_LINES));
  return Value::list(std::move(all));
}

Value here(const Game& game, Board board, const std::string& stage) {
  const PlayerProfile& profile = *game.profile;
  if (!stage.empty()) return local_scores::entries_stage(profile.state, stage);
  if (board == Board::DAMAGE) return all_stages(profile.state);
  const int64_t power = combat_power::best(profile, game.content, game.data);
  if (power <= 0) return Value::list();
  return list_of(dict_of("name", player_name(game), "hero_id", combat_power::best_hero(profile, game.content, game.data), "cp", power));
}

// ---- what is drawn ----

// A press on somebody tells who that is. Nobody looks themselves up, and without a server nobody can.
Control& add_person(Game& game, Node& parent, Rect at, const Value& entry, const BoxStyle& style) {
  if (!game.profile->online || is_me(game, entry)) {
    Panel& ground = parent.add<Panel>(style);
    ground.place(at);
    return ground;
  }
  Button& ground = game.button(parent, Text(), at, {});
  warm_glass::color_button(ground, style, 0.3, 0.03);
  ground.pressed.connect([&game, uid = entry["uid"].id(), name = entry["name"].text()] { player_card::open(game, uid, name); });
  return ground;
}

void add_step(Game& game, Control& area, const Step& step, const Value& entries, Board board) {
  BoxStyle style = BoxStyle::flat(dyed(step.fill), 0);
  style.radius = Corners(16, 16, 4, 4);
  style.border = WHITE.alpha(0.8);
  style.border_width = 1;
  Panel& block = named("LeaderboardPodium_" + std::to_string(step.place), area.add<Panel>(style));
  block.place(step.block);
  game.heading(block, exact(int64_t(step.place)), {0, step.block.height - 66, step.block.width, 56}, 44, inked(step.color.darker(0.35))).aligned(Across::CENTRE);
  if (entries.size() < step.place) {
    Panel& nobody = slip(area, {step.face - Vec2(step.radius, step.radius), Vec2(2, 2) * step.radius}, WHITE.alpha(0.25), step.radius, WHITE.alpha(0.7), 1);
    game.heading(nobody, exact("-"), {Vec2(), nobody.size}, 30, Game::INK_MUTED).aligned(Across::CENTRE);
    return;
  }
  const Value& entry = entries[step.place - 1];
  const bool mine = is_me(game, entry);
  const float left = step.block.x - 10, wide = step.block.width + 20, top = step.face.y - step.radius - 8;
  named("LeaderboardPerson_" + std::to_string(step.place), add_person(game, area, {left, top, wide, step.name + 76 - top}, entry, BoxStyle::flat(WHITE.alpha(0), 16)));
  hero_face(game, area, step.face, step.radius, entry["hero_id"].text(), mine ? GOLD : step.color, shown_name(entry));
  Label& name = game.heading(area, exact(shown_name(entry)), {left, step.name, wide, 28}, 21, mine ? inked(OWN) : Game::INK).aligned(Across::CENTRE);
  name.ellipsis = true;
  staff_tag::mark(game, name, entry["tag"]);
  game.label(area, hero_in_capitals(game.content["heroes"], entry["hero_id"].text()), {left, step.name + 28, wide, 18}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
  game.heading(area, exact(score(entry, board)), {left, step.name + 48, wide, 26}, 19).aligned(Across::CENTRE);
}

void add_row(Game& game, Control& room, const Value& entry, size_t place, Board board) {
  const bool mine = is_me(game, entry);
  const BoxStyle style = paper::slip(mine ? rgb(0xfff2cc) : WHITE.alpha(0.42), 16, mine ? GOLD : WHITE.alpha(0.7), mine ? 3 : 1);
  Control& row = named("LeaderboardRow_" + std::to_string(place), add_person(game, room, {0, 0, room.size.x, ROW}, entry, style));
  game.heading(row, exact(int64_t(place)), {12, 0, 48, 72}, 24, Game::INK_MUTED).aligned(Across::CENTRE);
  hero_face(game, row, {88, 36}, 21, entry["hero_id"].text(), WHITE, shown_name(entry));
  Label& name = game.heading(row, exact(shown_name(entry)), {122, 0, 176, 72}, 20, mine ? inked(OWN) : Game::INK);
  name.align_down = Down::MIDDLE;
  name.ellipsis = true;
  staff_tag::mark(game, name, entry["tag"]);
  game.label(row, hero_in_capitals(game.content["heroes"], entry["hero_id"].text()), {304, 0, 96, 72}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
  game.heading(row, exact(score(entry, board)), {400, 0, room.size.x - 414, 72}, 20).aligned(Across::RIGHT);
}

void add_list(Game& game, Control& area, const Value& entries, Board board) {
  Panel& list = named("LeaderboardList", slip(area, LIST, WHITE.alpha(0.22), 18, WHITE.alpha(0.7), 1));
  struct Head { Text caption; Rect at; Across across; };
  for (const Head& head : {Head{"RANK", {20, 12, 70, 24}, Across::LEFT}, Head{"NAME", {132, 12, 160, 24}, Across::LEFT}, Head{"HERO", {314, 12, 90, 24}, Across::LEFT},
                           Head{board == Board::POWER ? exact("CP") : Text("Damage"), {410, 12, 106, 24}, Across::RIGHT}})
    game.label(list, head.caption, head.at, 16, Game::INK_MUTED).aligned(head.across);
  if (entries.size() <= ON_PODIUM) {
    const Text note = entries.empty() ? Text("No scores yet") : both("Ranks 4 and below show here", "อันดับ 4 ขึ้นไปจะแสดงที่นี่");
    game.label(list, note, {0, 60, LIST.width, 380}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
    return;
  }
  SeenRows& rows = named("LeaderboardRows", list.add<SeenRows>());
  rows.place({12, 48, 530, 438});
  rows.show(int(entries.size() - ON_PODIUM), [](int) { return ROW + APART; }, [&game, entries, board](Control& room, int which) {
    const size_t place = size_t(which) + ON_PODIUM;
    add_row(game, room, entries[place], place + 1, board);
  });
}

void draw(Game& game, Control& area, const Value& found, Board board) {
  Value entries = Value::list();
  for (const Value& entry : found.items()) if (entry.is_dict()) entries.push(entry);
  for (const Step& step : PODIUM) add_step(game, area, step, entries, board);
  add_list(game, area, entries, board);
}

// The server's board. Where it cannot say how strong others are, the player still sees themselves.
TaskOf<Value> board_of(OnlineClient& client, Value question, Value known) {
  Value reply = co_await client.post("/score", question);
  if (reply.has("error") && question["route"].text() == "cp") co_return dict_of("entries", known);
  co_return reply;
}

void ask(Game& game, Control& area, Board board, const std::string& stage) {
  Value question = dict_of("route", board == Board::POWER ? "cp" : "top");
  if (!stage.empty()) question.set("stage", stage);
  server_area(game, area, [&game, question, known = board == Board::POWER ? here(game, board, stage) : Value()] { return board_of(*game.online_client, question, known); },
              [&game, board](Control& drawn, const Value& reply) { draw(game, drawn, reply["entries"], board); });
}

}  // namespace

void open(Game& game, Board board, const std::string& stage) {
  game.menu_route("leaderboard" + (stage.empty() ? "" : "_" + stage), [&game, board, stage] { open(game, board, stage); });
  Panel& page = named("LeaderboardPage", game.open_modal("LEADERBOARD", 666, 1180));
  Control& area = page.add<Control>();
  area.place({Vec2(), page.size});
  if (game.profile->online) ask(game, area, board, stage);
  else draw(game, area, here(game, board, stage), board);
  if (!stage.empty()) {
    const Text name = english(game.content["stages"][stage]["display_name"].text(stage));
    named("LeaderboardStageName", game.heading(page, name, {30, 78, 540, 40}, 24)).ellipsis = true;
    named("LeaderboardBack", game.button(page, "Back", {440, 598, 300, 50}, [&game] { game.menu_back(); }));
    return;
  }
  tabs(game, page, {30, 84, 300, 44}, {{"Damage"}, {exact("CP")}}, board == Board::POWER, [&game](int chosen) { open(game, chosen ? Board::POWER : Board::DAMAGE); });
  named("LeaderboardBack", game.button(page, "Close", {440, 598, 300, 50}, [&game] { game.close_modal(); }));
}

places::List places_here() {
  static const places::Place LIST[] = {{"leaderboard", [](Game& game, const Value& with) { open(game, Board::DAMAGE, with["stage"].text()); }}};
  return LIST;
}

}  // namespace leaderboard_page
