#include "game/online/online_panel.h"
#include "base/text.h"
#include "game/hub/game.h"
#include "game/look/menu_icons.h"
#include "game/look/question.h"
#include "game/online/linked_accounts.h"
#include "game/online/online_client.h"
#include "game/online/server_run.h"
#include "game/online/server_words.h"
#include "game/online/sign_in.h"
#include "game/run/journey.h"

namespace online_panel {
namespace {

constexpr Vec2 PAGE{730, 460};
constexpr float EDGE = 30, INSIDE = PAGE.x - 2 * EDGE, HIGH = 62, STEP = 76;

std::string who(const Game& game) {
  const std::string& uid = game.sign_in->uid;
  return uid.empty() ? text::left(game.online_client->player_id, 8) : "UID " + uid;
}

Task abandon(Game& game) {
  Value reply = co_await server_run::give_up(game);
  if (reply.has("error")) notice(game, "ONLINE", server_words::why(reply));
  else journey::show_base(game);
}

// Whoever loses this device loses a guest with it.
void add_ways_to_link(Game& game, Panel& body, float top) {
  constexpr float APART = 14, WIDE = (INSIDE - APART) / 2;
  game.label(body, "Guest: link an account to keep your progress", {EDGE, top, INSIDE, 30}, 18, Game::INK_MUTED).aligned(Across::LEFT);
  float x = EDGE;
  for (const char* provider : {"google", "facebook"}) {
    Button& link = named(std::string("OnlineLink_") + provider,
        game.button(body, exact(text::first_upper(provider)), {x, top + 36, WIDE, HIGH},
        [&game, provider] { linked_accounts::link(*game.sign_in, provider); }));
    link.icon = pictures::load("assets/ui/login/" + std::string(provider) + ".png");
    link.icon_width = 34;
    x += WIDE + APART;
  }
}

}  // namespace

void open(Game& game) {
  game.menu_route("online", [&game] { open(game); });
  Panel& body = named("OnlinePanel", game.open_modal(exact("ONLINE / " + who(game)), PAGE.y, PAGE.x));
  const bool guest = game.sign_in->guest();
  float y = guest ? 86 : 116;
  auto add = [&](const char* name, Text caption, Action pressed) -> Button& {
    Button& made = named(name, game.button(body, std::move(caption), {EDGE, y, INSIDE, HIGH}, std::move(pressed)));
    y += guest ? STEP : STEP + 24;
    return made;
  };
  menu_icons::apply(add("OnlineRefresh", "Refresh", [&game] { return game.online_client->refresh_profile(); }), "Reset");
  add("OnlineSignOut", "Offline test", [&game] { game.sign_in->sign_out(); });
  add("OnlineAbandon", "Abandon active run", [&game] { return abandon(game); });
  if (guest) add_ways_to_link(game, body, y + 4);
}

}  // namespace online_panel
