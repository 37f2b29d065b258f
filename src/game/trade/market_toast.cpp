#include "game/trade/market_toast.h"
#include "engine/tree/tree.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/look/canvas_layer.h"
#include "game/look/motion.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/online/online_client.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"

namespace market_toast {
namespace {

constexpr const char *NAME = "MarketCashToast", *SEEN = "market_cash_seen";  // the mark: how much each player had
constexpr int ABOVE_PAGES = 110;

void show(Game& game, int64_t gained) {
  constexpr float HEIGHT = 52, TOP = 92, LEFT = 56, RIGHT = 24;
  constexpr int SIZE = 22;
  constexpr double SHOWN = 2.6;
  Node& root = game.tree().root();
  if (Node* before = root.child(NAME)) before->remove();
  CanvasLayer& layer = named(NAME, root.add<CanvasLayer>(ABOVE_PAGES));
  const Text words = fill(both("+%s Market Cash", "+%s แคชตลาด"), format::grouped(gained));
  const float wide = text_width(words, ui_fonts::bold(), SIZE);

  const bool dark = warm_glass::DARK;
  BoxStyle style = BoxStyle::flat((dark ? rgb(0x1f5a35) : rgb(0x2f9e57)).alpha(0.96), HEIGHT / 2);
  style.border = dark ? rgb(0xbdf0cb) : WHITE;
  style.border_width = 2;
  warm_glass::cast_shadow(style, warm_glass::Height::CARD);
  Panel& pill = layer.canvas().add<Panel>(style);
  pill.place({(Game::CANVAS.x - wide - LEFT - RIGHT) / 2, TOP, wide + LEFT + RIGHT, HEIGHT});
  game.picture(pill, item_names::icon("diamonds"), {14, 9, 34, 34});
  named("MarketCashToastText", game.heading(pill, words, {LEFT, 0, wide + 4, HEIGHT}, SIZE, WHITE)).align_down = Down::MIDDLE;
  motion::drop_in(pill);
  if (game.sfx) game.sfx->play("ui_item_get");
  after(layer, SHOWN, [&layer] { motion::go(layer); });
}

}  // namespace

void check(Game& game) {
  const std::string player = game.online_client && game.online_client->connected() ? game.online_client->player_id : "local";
  const int64_t now = outpost_shop::cash_split(game.profile->state).market;
  const Value before = game.marks[SEEN][player];
  if (before == Value(now)) return;
  game.marks.set(SEEN, player, now);
  if (!before.is_none() && now > before.whole()) show(game, now - before.whole());
}

}  // namespace market_toast
