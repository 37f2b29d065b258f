#include "game/start/community_badges.h"
#include "engine/system/machine.h"
#include "game/look/warm_glass.h"
#include "game/start/links.h"

namespace community_badges {
namespace {

constexpr float SIDE = 52, STEP = 76;
constexpr Color BRIGHTER{1.12, 1.12, 1.12};

// Only the mark shows; the button around it has no look of its own.
void badge(Game& game, Panel& body, Vec2 at, std::string name, Text tip, const char* picture, std::string address) {
  if (address.empty()) return;
  Button& button = named(std::move(name), game.button(body, Text(), {at, {SIDE, SIDE}}, [address] { machine::open_url(address); }, 17));
  button.titled(std::move(tip));
  for (Look look : ALL_LOOKS) button.set_style(look, BoxStyle::none());
  PictureArea& mark = game.picture(button, picture, {SIDE * 0.08, SIDE * 0.08, SIDE * 0.84, SIDE * 0.84});
  button.pointer_entered.connect(mark, [&mark] { mark.tint = BRIGHTER; });
  button.pointer_left.connect(mark, [&mark] { mark.tint = WHITE; });
}

}  // namespace

void add(Game& game, Panel& body, Vec2 at) {
  badge(game, body, at, "MenuDiscord", "Discord community", "assets/ui/discord/discord_logo.png", links::community());
  badge(game, body, at + Vec2(STEP, 0), "MenuFacebook", both("Facebook page", "เพจ Facebook"), "assets/ui/facebook/facebook_logo.png", links::social_page());
}

}  // namespace community_badges
