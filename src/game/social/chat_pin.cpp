#include "game/social/chat_pin.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/menu_icons.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/rules/daily_status.h"
#include "game/rules/player_profile.h"
#include "game/social/chat_wishes.h"
#include "game/social/social_client.h"

namespace chat_pin {
namespace {

// A light that runs around a button.
void add_running_light(Button& button) {
  if (!motion::on()) return;
  ColorArea& light = named("JoinOrbit", button.add<ColorArea>(rgb(0xffdb6b)));
  light.place(Rect(Vec2(), button.size).grown(3));
  light.material = Material::of("running_light", "vec2 rect_size = vec2(80.0)", R"(
    vec2 p = (uv - 0.5) * rect_size;
    float rim = abs(beyond_box(p, rect_size, 11.0) + 3.0);
    float behind = fract(time * 0.45 - atan(p.y * rect_size.x / rect_size.y, p.x) / 6.2831853);
    return vec4(color.rgb, color.a * smoothstep(3.0, 0.5, rim) * max(0.0, 1.0 - behind * 4.5));)").set("rect_size", light.size);
}

}  // namespace

Pin what_waits(const Game& game) {
  if (!chat_wishes::now().pinned) return {};
  const Value& status = SocialClient::status(game);
  const int64_t tries = status["remaining"]["world"].whole();
  if (status["world_open"].flag() && tries > 0) return {"world_boss", "World Boss", "Join", fill("World Boss is open · %d tries left", tries).shown()};
  if (places::waits(game, "guild")) return {"guild", "Guild", "Open", locale::translate("Your guild has something waiting.")};
  if (daily_status::claimable(game.profile->state)) return {"daily", "Daily", "Open", locale::translate("Daily rewards are ready.")};
  return {};
}

void add(Game& game, Node& parent, const Pin& pin, Rect at) {
  Panel& row = glowing(parent, at, 12, 7);
  const bool narrow = at.width < 300;                    // on a phone: its words need the room of the picture
  const float left = narrow ? 10 : 44;
  if (!narrow) icon_visual::shadow(game.picture(row, menu_icons::path(pin.sign), {8, 3, 30, 30}));
  Label& words = game.heading(row, exact(pin.words), {left, 0, at.width - 92 - left, 36}, 14, lit(rgb(0x7a5a10)));
  words.align_down = Down::MIDDLE;
  thai_wrap::fit(words, 14, 10, narrow ? 2 : 1);
  words.ellipsis = true;
  const float high = game.is_small() ? 32 : 28;
  Button& go = named("ChatPin", game.button(row, english(pin.go), {at.width - 86, 18 - high / 2, 78, high}, [&game, to = pin.place] { places::open(game, to); }, 15));
  warm_glass::gold_button(go);
  go.icon = Picture();
  add_running_light(go);
}

}  // namespace chat_pin
