#include "game/social/social_frame.h"
#include <deque>
#include <optional>
#include "base/clocks.h"
#include "base/module_state.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/look/menu_history.h"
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
constexpr const char* PAGE = "SocialPage";

Text reason(const Value& reply) {
  const std::string words = guild_rules::cooldown_error(reply);
  return exact(words.empty() ? server_words::friendly(reply["error"].text()) : words);
}

Panel* open_page(Game& game) {
  Label* title = game.modal ? game.modal->find<Label>("PageTitle") : nullptr;
  return title ? title->above<Panel>() : nullptr;
}

// ---- what players ask for ----

struct Wish {
  std::string route;
  Value payload;
  Again again, granted;
  bool written = false;                                // in words that nobody likes to write twice
  std::shared_ptr<void> row = {};                      // of one press that has asked for several things
  Handle<Control> page = {};                           // from which it was made: none when the player has gone on
};
ModuleState<std::deque<Wish>> wishes;                  // in the order of the presses; the first is on its way

void wish_for(Game& game, Wish wish);

// A line that breaks tells nobody whether the wish has arrived. It is granted once however often it is sent.
TaskOf<Value> ask(Game& game, std::string route, Value payload) {
  Value reply = co_await SocialClient::of(game).ask_in_turn(route, payload);
  if (!server_words::goes_again(reply)) co_return reply;
  reply = co_await SocialClient::of(game).ask_in_turn(route, payload);
  co_return reply;
}

// Whoever has gone on reads it where they are by now; but not in a fight or a reveal, nor in place of something half done there.
bool has_time(const Game& game) {
  const auto& way = game.menu_history->entries();
  if (game.gacha_animating || game.stage_loading) return false;
  if (!game.modal) return game.base_menu;
  return !way.empty() && way.back().rebuild && !renewal::in_hand(*game.modal);  // a question without a way back is not asked again
}

Task say_why(Game& game, Wish wish, Value reply) {
  while (!wish.page && !has_time(game)) co_await next_frame();
  Panel* page = wish.written && wish.page ? open_page(game) : nullptr;
  if (!page) {
    notice(game, REFUSED, reason(reply), [] {}, "ui_refused", "Back");
    co_return;
  }
  if (game.sfx) game.sfx->play("ui_refused");
  ask_over(game, *page, {REFUSED, reason(reply), "Retry", "Back"}, [&game, wish] { wish_for(game, wish); });
}

// Pressing, writing or answering a question: the page must not move under that hand. What it has written goes with the wish.
bool is_busy_on(const Game& game, const Wish& wish) {
  const Control* led = game.tree().focus();
  const bool writes = led && led->cursor == Cursor::TEXT && !wish.written;
  return writes || wish.page->find("QuestionYes") || (game.tree().touched() && !game.tree().holds_step());
}

// Who has gone on is not called back; but a page like this one may have been drawn there before the answer.
Task show_outcome(Game& game, Wish last, Value before) {
  while (last.page && is_busy_on(game, last)) co_await next_frame();
  if (last.page) {
    SocialClient::of(game).say_again();
    last.again(game);
    reward_popup::show(game, reward_receipt::delta(before, game.profile->state));
  } else if (game.modal && game.modal->find(PAGE)) {
    game.renew_modal();
  }
}

// One after another, so that who is quick need not wait for the answers. What has changed is shown when all are there: until then each
// button stays where it was aimed at.
Task serve(Game& game) {
  const Value before = reward_popup::snapshot(game);
  Wish last, refused;
  Value refusal;
  {
    const Guard over([] { wishes->clear(); });         // also when the player signs out
    std::optional<PleaseWait> wait;
    while (!wishes->empty()) {
      last = wishes->front();
      if (last.page && !(wait && wait->shown())) wait.emplace(game.tree(), *last.page);
      Value reply = co_await ask(game, last.route, last.payload);
      wishes->pop_front();
      game.marks.set(reward_popup::LAST_SHOWN, clocks::running_ms());  // all that comes in is shown at once
      if (!reply.has("error")) {
        if (last.granted) last.granted(game);
        continue;
      }
      if (refusal.is_none()) {                         // the first one is told
        refused = last;
        refusal = reply;
      }
      if (server_words::is_lost(reply)) wishes->clear();  // nobody answers: what was pressed behind it is given up with it
      if (last.row) std::erase_if(*wishes, [&last](const Wish& one) { return one.row == last.row; });
    }
  }
  if (refusal.is_none()) {
    show_outcome(game, last, before);
    co_return;
  }
  const bool there = bool(refused.page);               // what they read now takes its place
  say_why(game, refused, refusal);
  if (there) reward_popup::show(game, reward_receipt::delta(before, game.profile->state));  // what was granted before it
}

// The last one once more is the press of somebody impatient. Who has wished for something else in between has changed their mind; only
// what is claimed in a row is there once.
void wish_for(Game& game, Wish wish) {
  auto same = [&wish](const Wish& one) { return one.route == wish.route && one.payload == wish.payload; };
  if (wish.row ? std::any_of(wishes->begin(), wishes->end(), same) : !wishes->empty() && same(wishes->back())) return;
  if (game.modal) wish.page = Handle(*game.modal);
  wishes->push_back(std::move(wish));
  if (wishes->size() == 1) serve(game);
}

}  // namespace

void open(Game& game, const Window& window, Again again, Draw draw) {
  game.menu_route(window.key, [&game, again] { again(game); });
  Panel& body = game.open_modal(window.title, window.size.y, window.size.x);
  Control& page = named(PAGE, body.add<Control>());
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

void send(Game& game, const std::string& route, const Value& payload, Again again) { wish_for(game, {.route = route, .payload = payload, .again = std::move(again)}); }

void send_written(Game& game, const std::string& route, const Value& payload, Again again, Again granted) {
  wish_for(game, {.route = route, .payload = payload, .again = std::move(again), .granted = std::move(granted), .written = true});
}

void claim_all(Game& game, const std::string& route, const std::vector<Value>& payloads, const Again& again) {
  const auto row = std::make_shared<char>();
  for (const Value& payload : payloads) wish_for(game, {.route = route, .payload = payload, .again = again, .row = row});
}

bool asks() { return !wishes->empty(); }

}  // namespace social_frame
