#include "game/social/social_frame.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/look/menu_icons.h"
#include "game/look/question.h"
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

Panel* open_page(Game& game) {
  Label* title = game.modal ? game.modal->find<Label>("PageTitle") : nullptr;
  return title ? title->above<Panel>() : nullptr;
}

// A line that breaks tells nobody whether the wish has arrived. It is granted once however often it is sent.
TaskOf<Value> ask(Game& game, std::string route, Value payload) {
  Value reply = co_await SocialClient::of(game).ask_in_turn(route, payload);
  if (!server_words::goes_again(reply)) co_return reply;
  reply = co_await SocialClient::of(game).ask_in_turn(route, payload);
  co_return reply;
}

Task serve(Game& game, std::string route, Value payload, Again again, Again back, bool written) {
  const PleaseWait wait(game.tree());
  Value reply = co_await ask(game, route, payload);
  Panel* page = written ? open_page(game) : nullptr;
  if (!reply.has("error")) {
    again(game);
  } else if (page) {
    if (game.sfx) game.sfx->play("ui_refused");
    ask_over(game, *page, {REFUSED, reason(reply), "Retry", "Back"}, [&game, route, payload, again] { send_written(game, route, payload, again); });
  } else {
    say_why(game, reply, back ? back : again);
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

void send(Game& game, const std::string& route, const Value& payload, Again again, Again back) {
  serve(game, route, payload, std::move(again), std::move(back), false);
}
void send_written(Game& game, const std::string& route, const Value& payload, Again again) { serve(game, route, payload, std::move(again), {}, true); }
void claim_all(Game& game, const std::string& route, std::vector<Value> payloads, Again again) { take_all(game, route, std::move(payloads), std::move(again)); }

}  // namespace social_frame
