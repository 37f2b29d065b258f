#include "game/social/social_frame.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/look/menu_icons.h"
#include "game/look/question.h"
#include "game/look/renewal.h"
#include "game/online/please_wait.h"
#include "game/online/server_area.h"
#include "game/online/server_words.h"
#include "game/rules/guild_rules.h"
#include "game/rules/player_profile.h"
#include "game/social/social_client.h"
#include "game/sound/game_audio.h"

namespace social_frame {
namespace {

constexpr char REFUSED[] = "REQUEST NOT COMPLETED";

Text reason(const Value& reply) {
  const std::string words = guild_rules::cooldown_error(reply);
  return exact(words.empty() ? server_words::friendly(reply["error"].text()) : words);
}

void say_why(Game& game, const Value& reply, Again again) {
  notice(game, REFUSED, reason(reply), [&game, again] { again(game); }, "ui_refused", "Back");
}

// The page on which the player has written something, or is in the middle of something else.
Panel* page_in_hand(Game& game) {
  Label* title = game.modal && renewal::in_hand(*game.modal) ? game.modal->find<Label>("PageTitle") : nullptr;
  return title ? title->above<Panel>() : nullptr;
}

Value without_clock(Value status) {
  status.erase("server_time");
  return status;
}

// Where the answer is lost, how things stand now says whether the wish has arrived.
TaskOf<Value> ask(Game& game, std::string route, Value payload) {
  const Value before = without_clock(SocialClient::status(game));
  Value reply = co_await SocialClient::of(game).ask_in_turn(route, payload);
  if (!server_words::is_lost(reply)) co_return reply;
  Value now = co_await SocialClient::of(game).ask_in_turn("/status", Value::dict());
  co_return now.has("error") || without_clock(now) == before ? reply : now;
}

Task serve(Game& game, std::string route, Value payload, Again again) {
  const PleaseWait wait(game.tree());
  Value reply = co_await ask(game, route, payload);
  if (!reply.has("error")) {
    again(game);
  } else if (Panel* page = page_in_hand(game)) {       // it stays, and what was written can be sent once more
    if (game.sfx) game.sfx->play("ui_refused");
    ask_over(game, *page, {REFUSED, reason(reply), "Retry", "Back"}, [&game, route, payload, again] { send(game, route, payload, again); });
  } else {
    say_why(game, reply, again);
  }
}

Task take_all(Game& game, std::string route, std::vector<Value> payloads, Again again) {
  const PleaseWait wait(game.tree());
  const Value before = reward_popup::snapshot(game);
  for (const Value& payload : payloads) {
    Value reply = co_await ask(game, route, payload);
    if (!reply.has("error")) continue;
    say_why(game, reply, again);
    co_return;
  }
  if (game.sfx) game.sfx->play("ui_item_get");
  again(game);
  reward_popup::show(game, reward_receipt::delta(before, game.profile->state));
}

}  // namespace

void open(Game& game, const Window& window, Again again, Draw draw) {
  game.menu_route(window.key, [&game, again] { again(game); });
  Panel& body = game.open_modal(window.title, window.size.y, window.size.x);
  Control& page = named("SocialPage", body.add<Control>());
  page.place({Vec2(), body.size});
  Button& refresh = named("SocialRefresh", game.button(body, Text(), {window.size.x - 218, 18, 44, 40}, [&game, again] { again(game); }));
  menu_icons::apply(refresh, "Retry");
  refresh.icon_side = Button::MIDDLE;
  refresh.titled("Refresh");
  if (SocialClient::just_said(game)) {
    const Value status = SocialClient::status(game);
    return draw(game, page, status);
  }
  auto ask = [&game] { return SocialClient::of(game).ask_in_turn("/status", Value::dict()); };
  server_area(game, page, ask, [&game, draw](Control& page, const Value& status) { draw(game, page, status); });
}

void send(Game& game, const std::string& route, const Value& payload, Again again) { serve(game, route, payload, std::move(again)); }
void claim_all(Game& game, const std::string& route, std::vector<Value> payloads, Again again) { take_all(game, route, std::move(payloads), std::move(again)); }

}  // namespace social_frame
