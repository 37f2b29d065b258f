#include "game/online/server_area.h"
#include "game/hub/game.h"
#include "game/look/larger_print.h"
#include "game/look/menu_history.h"
#include "game/look/ornaments.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"

namespace {

constexpr const char* ASKED = "server_asked";  // a mark: how often this area has asked
constexpr double UNSEEN = 0.35;                // most answers are quicker than any ring

// The words in the middle, the button below them.
void say_what_went_wrong(Game& game, Control& area, const Value& reply, ServerRequest request, ServerReply draw, const AreaWords& said) {
  constexpr Vec2 BUTTON{200, 48};
  constexpr float LINES = 60, GAP = 14;
  const float width = std::min(area.size.x - 40, 640.0f), top = (area.size.y - LINES - GAP - BUTTON.y) / 2;
  Label& words = game.label(area, server_words::why(reply), {(area.size.x - width) / 2, top, width, LINES}, 19, Game::INK_MUTED);
  words.aligned(Across::CENTRE, Down::BOTTOM).wrap = true;
  game.button(area, said.again, {Vec2((area.size.x - BUTTON.x) / 2, top + LINES + GAP), BUTTON}, [&game, area = Handle(area), request, draw, said] {
    if (area) server_area(game, *area, request, draw, said);
  });
}

Task ask(Control& area, Game& game, int64_t number, ServerRequest request, ServerReply draw, AreaWords said) {
  if (area.marks[ASKED].whole() != number) co_return;
  const std::string account = game.online_client->token;
  Value reply = co_await request();
  if (area.marks[ASKED].whole() != number) co_return;
  if (game.online_client->token != account) {
    server_area(game, area, request, draw, said);
    co_return;
  }
  area.remove_children();
  if (reply.has("error")) {
    say_what_went_wrong(game, area, reply, request, draw, said);
    co_return;
  }
  game.online_client->take(reply);
  area.tree().show_whole();
  draw(area, reply);
  larger_print::grow(area);
  if (number == 1 && game.modal) game.menu_history->put_lists(*game.modal);  // too late for when the page opened
}

}  // namespace

void server_area(Game& game, Control& area, ServerRequest request, ServerReply draw, AreaWords words) {
  area.remove_children();
  const int64_t number = area.marks[ASKED].whole() + 1;
  area.marks.set(ASKED, number);
  Control& ring = area.add<Control>();
  ring.cover_parent();
  after(ring, UNSEEN, [&game, &area, &ring, waits = words.waits] {
    LoadSpinner::add(ring, 24, Game::INK_MUTED);
    if (!waits.empty()) game.label(ring, waits, {0, area.size.y / 2 + 36, area.size.x, 32}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
  });
  // The press that opens a page may run again with the server's answers. What is asked here does not belong to it.
  at_frame_end(area, [&area, &game, number, request, draw, words] { ask(area, game, number, request, draw, words); });
}
