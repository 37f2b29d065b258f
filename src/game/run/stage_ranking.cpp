#include "game/run/stage_ranking.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/fight/fight.h"
#include "game/goods/hero_face.h"
#include "game/goods/names.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/look/dusk.h"
#include "game/look/paper.h"
#include "game/look/scrolling_rows.h"
#include "game/look/warm_glass.h"
#include "game/online/online_client.h"
#include "game/rules/local_scores.h"
#include "game/rules/player_profile.h"

namespace stage_ranking {
namespace {

constexpr size_t MOST = 10;
constexpr Vec2 WINDOW{560, 540};
constexpr const char* NAME = "StageRankingPopup";

std::string key(const std::string& name) { return text::lower(text::trim(name)); }

// The best nine, and below them the player or whoever is the tenth.
std::vector<size_t> shown(const Value& lines, size_t mine) {
  std::vector<size_t> places;
  for (size_t i = 0; i < std::min(lines.size(), MOST - 1); i++) places.push_back(i);
  if (lines.size() >= MOST) places.push_back(mine >= MOST && mine < lines.size() ? mine : MOST - 1);
  return places;
}

void fill_rows(Game& game, Column& rows, const Value& lines) {
  const std::string player = key(player_name(game, "Player"));
  size_t mine = lines.size();
  for (size_t i = 0; i < lines.size(); i++) if (key(name_on_board(game, lines[i]["name"].text())) == player) mine = i;
  for (size_t place : shown(lines, mine)) {
    const Value& line = lines[place];
    const bool own = place == mine;
    Panel& row = slip(rows, {0, 0, WINDOW.x - 48, 34}, own ? rgb(0xfff1c7) : warm_glass::PAPER.alpha(0.8), 9, own ? warm_glass::GILT : CLEAR, 1);
    row.least = {WINDOW.x - 48, 34};
    const Color ink = own ? lit(rgb(0x5a4520)) : Game::INK;
    game.heading(row, exact("#" + std::to_string(place + 1)), {12, 0, 46, 34}, 17, place < 3 ? lit(rgb(0xb08422)) : Game::INK_MUTED).align_down = Down::MIDDLE;
    Label& name = game.label(row, exact(name_on_board(game, line["name"].text())), {62, 0, 190, 34}, 17, ink);
    name.align_down = Down::MIDDLE;
    name.ellipsis = true;
    game.label(row, hero_in_capitals(game.content["heroes"], line["hero_id"].text()), {258, 0, 96, 34}, 12, Game::INK_MUTED).align_down = Down::MIDDLE;
    game.heading(row, exact(format::compact(line["damage"].real())), {358, 0, WINDOW.x - 48 - 358 - 14, 34}, 18, ink).aligned(Across::RIGHT);
  }
  if (lines.empty()) game.label(rows, "No scores yet", {0, 0, WINDOW.x - 48, 120}, 18, Game::INK_MUTED).aligned(Across::CENTRE).least = {WINDOW.x - 48, 120};
}

Task ask_server(Column& rows, Game& game) {
  game.label(rows, "Loading…", {0, 0, WINDOW.x - 48, 120}, 18, Game::INK_MUTED).aligned(Across::CENTRE).least = {WINDOW.x - 48, 120};
  Value reply = co_await game.online_client->post("/score", dict_of("route", "top", "stage", game.kind.stage_id));
  rows.remove_children();
  fill_rows(game, rows, reply["entries"]);
}

}  // namespace

bool has_score(const Game& game) {
  const DamageTest& test = game.fight.test;
  return test.completed && (test.score > 0 || test.best > 0);
}

void add_bar(Game& game, Panel& page, Rect at) {
  const DamageTest& test = game.fight.test;
  BoxStyle style = paper::slip(rgb(0xfbe3a0), 12, rgb(0xf0c95a), 2);
  style.sheen = warm_glass::DARK ? 0.08f : 0.4f;
  Panel& bar = named("SummaryDamageTest", page.add<Panel>(style));
  bar.place(at);
  game.label(bar, "World boss damage test 30 s", {16, 6, 300, 20}, 13, lit(rgb(0x7a5c22)));
  const std::string score = format::compact(test.score);
  Label& value = game.heading(bar, exact(score), {16, 24, 200, 28}, 23, lit(warm_glass::HONEY_INK));
  Label& fresh = named("SummaryNewRecord", game.heading(bar, "New!!", {28 + std::min(144.0f, text_width(value.text, value.font(), 23)), 27, 80, 22}, 17, lit(warm_glass::GOOD_INK)));
  fresh.visible = test.new_record;
  every(fresh, 0.3, [&game, &fresh] { fresh.visible = game.fight.test.new_record; });  // a server says it a moment later
  Button& ranking = named("SummaryStageRanking", game.button(bar, both("View this stage's ranking", "ดูอันดับของด่านนี้"),
      {at.width - 224, 9, 212, at.height - 18}, [&game, &page] { open(game, page); }, 15));
  warm_glass::on_paper(ranking);
}

void open(Game& game, Panel& page) {
  if (page.find(NAME)) return;
  Control& shade = wait_behind(page, NAME);
  Panel& window = card_before_dusk(shade, {(page.size - WINDOW) / 2, WINDOW});
  const Action close = [shade = Handle(shade)] { if (shade) motion::go(*shade); };
  game.heading(window, "Stage ranking", {24, 16, 380, 34}, 25);
  game.label(window, names::stage(game, game.kind.stage_id), {24, 50, 380, 22}, 15, Game::INK_MUTED);
  named("StageRankingClose", game.button(window, "X", {WINDOW.x - 64, 16, 46, 42}, close));
  Column& rows = named("StageRankingRows", scrolling_rows(window, {24, 84, WINDOW.x - 48, 384}, 4));
  named("StageRankingCloseButton", game.button(window, "Close", {WINDOW.x / 2 - 100, 480, 200, 46}, close, 18)).take_focus();
  if (game.profile->online) ask_server(rows, game);
  else fill_rows(game, rows, local_scores::entries_stage(game.profile->state, game.kind.stage_id));
  enlarge_on_phone(window, page.size);
  motion::come(shade, window);
}

}  // namespace stage_ranking
