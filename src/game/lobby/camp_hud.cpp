#include "game/lobby/camp_hud.h"
#include "base/edition.h"
#include "engine/system/machine.h"
#include "game/events/event_centre.h"
#include "game/events/server_events.h"
#include "game/goods/item_names.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/lobby/achievements_page.h"
#include "game/lobby/card_reminder.h"
#include "game/lobby/currency_view.h"
#include "game/lobby/more_drawer.h"
#include "game/lobby/news_banner.h"
#include "game/lobby/play_drawer.h"
#include "game/lobby/profile_card.h"
#include "game/look/day_cycle.h"
#include "game/look/icon_visual.h"
#include "game/look/menu_icons.h"
#include "game/look/notification_dot.h"
#include "game/look/signs.h"
#include "game/look/warm_glass.h"
#include "game/look/window_side.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/social/chat_panel.h"
#include "game/start/links.h"
#include "game/trade/market_toast.h"

namespace camp_hud {
namespace {

// ---- money ----

class Purse : public Button {
 public:
  Purse(Game& game, std::string id, Text name) : game_(game), id_(std::move(id)), name_(std::move(name)) {}
  Label* amount = nullptr;

 protected:
  void update(double) override {
    const int64_t now = currency_view::amount_of(game_, id_);
    if (std::exchange(shown_, now) == now) return;
    constexpr float ROOM = 70;                       // before the "+"
    amount->text = exact(format::compact(double(now)));
    for (int size = 19; size >= 13; size--) {
      amount->text_size = size;
      if (text_width(amount->text, amount->font(), size) <= ROOM) break;
    }
  }
  // Asked when it is read: the parts of the Cash may change while its sum does not.
  std::string tip_text(Vec2) const override {
    return id_ == "diamonds" ? outpost_shop::cash_tooltip(game_.profile->state) : fill(exact("%s: %d"), name_, shown_).shown();
  }

 private:
  Game& game_;
  const std::string id_;
  const Text name_;
  int64_t shown_ = -1;
};

void add_purses(Game& game, Control& side) {
  struct Row { const char *id; Text name; const char* place; };
  float x = 529;
  for (const Row& row : {Row{"coins", "Gold", "shop"}, Row{"crystals", "Crystals", "missions"}, Row{"diamonds", "Cash", "shop"}}) {
    auto go = [&game, place = row.place] { places::open(game, place); };
    Purse& purse = named(std::string("Currency_") + row.id, side.add<Purse>(game, row.id, row.name));
    purse.place({x, 22, 164, 50});
    purse.pressed.connect(go);
    warm_glass::apply_button(purse, 20);
    game.picture(purse, item_names::icon(row.id), {8, 5, 40, 40});
    purse.amount = &named("Amount", game.heading(purse, Text(), {53, 0, 79, 50}, 19));
    purse.amount->align_down = Down::MIDDLE;
    Button& plus = named("ShopPlus", game.button(purse, "+", {127, 11, 28, 28}, go));
    warm_glass::apply_button(plus, 14);
    plus.titled(std::string_view(row.place) == "shop" ? Text("Shop") : Text("Mission"));
    x += 178;
  }
  market_toast::check(game);
  every(side, 0.25, [&game] { market_toast::check(game); });
}

// ---- the upper corner, and the left side ----

void add_signs(Game& game, Control& side) {
  auto add = [&](const char* name, Text tip, const char* sign, float x, Button& button) -> Button& {
    button.name = name;
    button.place({x, 18, 58, 58});
    button.titled(std::move(tip));
    warm_glass::apply_button(button, 20);
    game.picture(button, signs::base(sign), {12, 12, 34, 34});
    return button;
  };
  add("CurrencyMenu", "Currency", "currency_outline", 1070, game.button(side, Text(), {}, [&game] { currency_view::open(game); }));
  add("MailButton", "Mail", "mail", 1136, places::button(game, side, Text(), {}, "mail"));
  add("SettingsButton", "Settings", "settings", 1202, places::button(game, side, Text(), {}, "menu"));
}

void add_sides(Game& game, Control& side) {
  constexpr Vec2 SIZE{153, 54};
  float y = 164;
  auto add = [&](const char* name, Button& button) -> Button& {
    button.name = name;
    button.place({Vec2(20, y), SIZE});
    button.icon_width = 30;
    button.icon_gap = 10;
    menu_icons::in_column(button, 10);
    y += 64;
    return button;
  };
  add("DailyButton", event_centre::button(game, side, "Daily", {Vec2(), SIZE}, 21));
  add("EventButton", event_centre::button(game, side, "Event", {Vec2(), SIZE}, 21));
  if (links::site().empty()) return;
  Button& guide = game.button(side, "Game Guide", {}, [] { machine::open_url(links::site()); }, game.is_small() ? 19 : 17);
  guide.icon = pictures::load("assets/ui/menu/game_guide.png");
  guide.icon_shadow = icon_visual::SHADOW;
  add("GameGuideButton", guide);
}

// ---- the dock ----

void add_dock(Game& game, Control& side) {
  game.panel(side, {408, 615, 856, 86}, Game::GLASS_SOLID);
  float x = 416;
  auto add = [&](const char* name, const Text& caption, Button& tile) -> Button& {
    tile.name = name;
    tile.place({x, 624, 136, 68});
    menu_icons::centered_content(tile, caption, true, 34);
    x += 140;
    return tile;
  };
  Button& play = add("Dock_Play", "Play", game.button(side, "Play", {}, [&game] { play_drawer::open(game); }, 20));
  warm_glass::color_button(play, warm_glass::honey_style());
  notification_dot(play, [&game] { return play_drawer::waits(game); });
  new_marks::dot(game, add("Dock_Character", "Character", places::button(game, side, "Character", {}, "heroes")), "heroes");
  add("Dock_Item", "Item", places::button(game, side, "Item", {}, "items"));
  add("Dock_Gacha", "Gacha", places::button(game, side, "Gacha", {}, "gacha"));
  add("Dock_Shop", "Shop", places::button(game, side, "Shop", {}, "shop"));
  Button& more = add("Dock_More", "More", game.button(side, "More", {}, [&game] { more_drawer::open(game); }, 20));
  notification_dot(more, [&game] { return more_drawer::waits(game); });
}

}  // namespace

void add(Game& game, Control& camp) {
  WindowSide &left = camp.add<WindowSide>(WindowSide::LEFT), &right = camp.add<WindowSide>(WindowSide::RIGHT);
  camp.add<DayCycle>(game, camp, left);
  profile_card::add(game, left, {16, 14});
  add_purses(game, right);
  add_signs(game, right);
  add_sides(game, left);
  add_dock(game, right);
  card_reminder::add(game, right);
  chat_panel::add(game, left);
  news_banner::add(game, right);
  server_events::watch(game, camp);
  achievements_page::watch(game, camp);
  Label& version = game.label(right, exact("v" + edition().version), {1168, 701, 100, 18}, 12, WHITE).aligned(Across::RIGHT);
  version.shadow = BLACK.alpha(0.5);
}

}  // namespace camp_hud
