#include "game/lobby/leaderboard_page.h"
#include <algorithm>
#include <map>
#include "base/text.h"
#include "game/goods/hero_face.h"
#include "game/goods/names.h"
#include "game/goods/player_name.h"
#include "game/goods/staff_tag.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/day_cycle.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/motion.h"
#include "game/look/nothing_yet.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/look/warm_glass.h"
#include "game/online/online_client.h"
#include "game/online/server_area.h"
#include "game/rules/combat_power.h"
#include "game/rules/game_clock.h"
#include "game/rules/local_scores.h"
#include "game/rules/player_profile.h"
#include "game/social/player_card.h"

namespace leaderboard_page {
namespace {

constexpr Color OWN = rgb(0xa8720c);
constexpr Rect LIST{607, 80, 551, 497};
constexpr size_t ON_PODIUM = 3;
constexpr float ROW = 72, APART = 9;

// The best three stand on steps of gold, silver and bronze, before the camp.
struct Step { size_t place; Rect block; float figure; Color color, ink; };
constexpr Step PODIUM[] = {{2, {35, 400, 171, 178}, 236, rgb(0xd5dee4), rgb(0x3f4a52)},
                           {1, {219, 366, 172, 212}, 262, rgb(0xf6d06a), rgb(0x5a3b10)},
                           {3, {404, 424, 171, 154}, 222, rgb(0xe3aa7c), rgb(0x572f17)}};
constexpr Rect STAGE{24, 128, 562, 452};

std::string key(const std::string& name) { return text::lower(text::trim(name)); }
std::string shown_name(const Game& game, const Value& entry) {
  const std::string name = name_on_board(game, text::trim(entry["name"].text()));
  return name.empty() ? "-" : name;
}
bool is_me(const Game& game, const Value& entry) { return key(shown_name(game, entry)) == key(player_name(game, "Player")); }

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
  return list_of(dict_of("name", player_name(game, "Player"), "hero_id", combat_power::best_hero(profile, game.content, game.data), "cp", power));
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

void add_stage(Control& area) {
  painted_window(area, STAGE, day_cycle::picture_of(day_cycle::phase_at(game_clock::now())), {0.5, 0.3}, {.radius = 18, .zoom = 1.25f, .colour = 0.8f});
  slip(area, STAGE, warm_glass::BACKDROP.alpha(0.3), 18);  // it steps back behind those who stand there
  sunlight(area, {STAGE.x + 2, STAGE.y + 2, STAGE.width - 4, STAGE.height - 4}, {281, 150}, rgb(0xfff0b8, 0.5), {.count = 16, .reach = 380});
}

BoxStyle metal(Color color) {
  BoxStyle style = BoxStyle::flat(color, 0);
  style.radius = Corners(14, 14, 4, 4);
  style.border = color.lighter(0.6);
  style.border_width = {3, 1, 1, 1};
  style.sheen = 0.5f;
  style.shadow = rgb(0x2a1d10, 0.4);
  style.shadow_size = 10;
  style.shadow_offset = {0, 4};
  return style;
}

// The first cheers. Whose hero is not known here has a face in a frame.
void add_figure(Game& game, Control& area, const Step& step, const Value& entry) {
  constexpr float SHAPE = 711.0f / 918, INTO_STEP = 12;
  const std::string& hero = entry["hero_id"].text();
  const std::string file = "assets/heroes/" + hero + (step.place == 1 ? "/cheer.png" : "/full.png");
  const float middle = step.block.x + step.block.width / 2, feet = step.block.y + INTO_STEP;
  if (hero.empty() || !pictures::has(file)) {
    hero_face(game, area, {middle, step.block.y - 62}, 50, hero, step.color, shown_name(game, entry));
    return;
  }
  area.add<Drawing>([middle, feet](Canvas& canvas) { soft_spot(canvas, {middle, feet - 8}, {62, 9}, rgb(0x2a1d10, 0.45)); });
  const Vec2 size{step.figure * SHAPE, step.figure};
  motion::arrive(game.picture(area, file, {{middle - size.x / 2, feet - size.y}, size}), {0, 24}, 0.2 + 0.08 * double(step.place));
}

// Cream with a golden rim, as in the list. The steps are of the same metal by night, and so is this.
void mark_own(Control& area, Rect at) {
  BoxStyle style = BoxStyle::flat(rgb(0xfff2cc), 10).rimmed(2);
  style.border = warm_glass::GILT;
  named("LeaderboardOwnPlace", area.add<Panel>(style)).place(at);
}

void add_step(Game& game, Control& area, const Step& step, const Value& entries, Board board) {
  const bool taken = entries.size() >= step.place;
  const Value entry = taken ? entries[step.place - 1] : Value();
  const float wide = step.block.width;
  Panel& block = named("LeaderboardPodium_" + std::to_string(step.place), area.add<Panel>(metal(step.color)));
  block.place(step.block);
  game.heading(block, exact(int64_t(step.place)), {0, step.block.height - 60, wide, 56}, 44, step.ink.alpha(0.55)).aligned(Across::CENTRE);
  if (!taken) {
    game.heading(block, exact("-"), {0, 20, wide, 40}, 30, step.ink.alpha(0.7)).aligned(Across::CENTRE);
    return;
  }
  const float top = step.block.y - step.figure;
  named("LeaderboardPerson_" + std::to_string(step.place), add_person(game, area, {step.block.x, top, wide, step.block.bottom() - top}, entry, BoxStyle::flat(WHITE.alpha(0), 16)));
  add_figure(game, area, step, entry);
  const Rect& at = step.block;
  const bool mine = is_me(game, entry);
  const float edge = mine ? 14 : 6;
  if (mine) mark_own(area, {at.x + 8, at.y + 14, wide - 16, 27});
  Label& name = game.heading(area, exact(shown_name(game, entry)), {at.x + edge, at.y + 14, wide - 2 * edge, 28}, 21, mine ? OWN : step.ink).aligned(Across::CENTRE);
  name.ellipsis = true;
  staff_tag::mark(game, name, entry["tag"]);
  game.label(area, hero_in_capitals(game.content["heroes"], entry["hero_id"].text()), {at.x + 6, at.y + 40, wide - 12, 18}, 13, step.ink.alpha(0.75)).aligned(Across::CENTRE);
  game.heading(area, exact(score(entry, board)), {at.x + 6, at.y + 58, wide - 12, 28}, 21, step.ink).aligned(Across::CENTRE);
}

Control& add_row(Game& game, Control& room, const Value& entry, size_t place, Board board) {
  const bool mine = is_me(game, entry);
  const BoxStyle style = paper::slip(mine ? rgb(0xfff2cc) : WHITE.alpha(0.42), 16, mine ? warm_glass::GILT : WHITE.alpha(0.7), mine ? 3 : 1);
  Control& row = named("LeaderboardRow_" + std::to_string(place), add_person(game, room, {0, 0, room.size.x, ROW}, entry, style));
  game.heading(row, exact(int64_t(place)), {12, 0, 48, 72}, 24, Game::INK_MUTED).aligned(Across::CENTRE);
  hero_face(game, row, {88, 36}, 21, entry["hero_id"].text(), WHITE, shown_name(game, entry));
  Label& name = game.heading(row, exact(shown_name(game, entry)), {122, 0, 176, 72}, 20, mine ? inked(OWN) : Game::INK);
  name.align_down = Down::MIDDLE;
  name.ellipsis = true;
  staff_tag::mark(game, name, entry["tag"]);
  game.label(row, hero_in_capitals(game.content["heroes"], entry["hero_id"].text()), {304, 0, 96, 72}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
  game.heading(row, exact(score(entry, board)), {400, 0, room.size.x - 414, 72}, 20).aligned(Across::RIGHT);
  return row;
}

// Whoever would have to look for themselves stands below the list, too. Answers how much room that takes.
float pin_own_row(Game& game, Panel& list, const Value& entries, Board board) {
  constexpr size_t SEEN_AT_ONCE = ON_PODIUM + 5;
  for (size_t i = SEEN_AT_ONCE; i < entries.size(); i++) {
    if (!is_me(game, entries[i])) continue;
    Control& foot = list.add<Control>();
    foot.place({12, LIST.height - ROW - 10, 518, ROW});
    named("LeaderboardOwnRow", add_row(game, foot, entries[i], i + 1, board));
    return ROW + APART;
  }
  return 0;
}

void add_list(Game& game, Control& area, const Value& entries, Board board) {
  Panel& list = named("LeaderboardList", slip(area, LIST, WHITE.alpha(0.22), 18, WHITE.alpha(0.7), 1));
  struct Head { Text caption; Rect at; Across across; };
  for (const Head& head : {Head{"RANK", {20, 12, 70, 24}, Across::LEFT}, Head{"NAME", {132, 12, 160, 24}, Across::LEFT}, Head{"HERO", {314, 12, 90, 24}, Across::LEFT},
                           Head{board == Board::POWER ? exact("CP") : Text("Damage"), {410, 12, 106, 24}, Across::RIGHT}})
    game.label(list, head.caption, head.at, 16, Game::INK_MUTED).aligned(head.across);
  if (entries.size() <= ON_PODIUM) {
    const Text note = entries.empty() ? Text("No scores yet") : both("Ranks 4 and below show here", "อันดับ 4 ขึ้นไปจะแสดงที่นี่");
    nothing_yet(game, list, {20, 60, LIST.width - 40, 380}, menu_icons::path("Leaderboard"), note, 20);
    return;
  }
  SeenRows& rows = named("LeaderboardRows", list.add<SeenRows>());
  rows.place({12, 48, 530, 438 - pin_own_row(game, list, entries, board)});
  rows.show(int(entries.size() - ON_PODIUM), [](int) { return ROW + APART; }, [&game, entries, board](Control& room, int which) {
    const size_t place = size_t(which) + ON_PODIUM;
    add_row(game, room, entries[place], place + 1, board);
  });
}

void draw(Game& game, Control& area, const Value& found, Board board) {
  Value entries = Value::list();
  for (const Value& entry : found.items()) if (entry.is_dict()) entries.push(entry);
  add_stage(area);
  for (const Step& step : PODIUM) add_step(game, area, step, entries, board);
  add_list(game, area, entries, board);
}

// The server's board. Where it cannot say how strong others are, the player still sees themselves.
TaskOf<Value> board_of(OnlineClient& client, Value question, Value known) {
  Value reply = co_await client.post("/score", question);
  reply = OnlineClient::with("entries", Value::LIST, reply);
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
    const Text name = names::stage(game, stage);
    named("LeaderboardStageName", game.heading(page, name, {30, 78, 540, 40}, 24)).ellipsis = true;
    named("LeaderboardBack", as(Means::BACK, game.button(page, "Back", {440, 598, 300, 50}, [&game] { game.menu_back(); })));
    return;
  }
  tabs(game, page, {30, 84, 300, 44}, {{"Damage"}, {exact("CP")}}, board == Board::POWER, [&game](int chosen) { open(game, chosen ? Board::POWER : Board::DAMAGE); });
  named("LeaderboardBack", as(Means::CLOSE, game.button(page, "Close", {440, 598, 300, 50}, [&game] { game.close_modal(); })));
}

places::List places_here() {
  static const places::Place LIST[] = {{"leaderboard", [](Game& game, const Value& with) { open(game, Board::DAMAGE, with["stage"].text()); }}};
  return LIST;
}

}  // namespace leaderboard_page
