#include "game/guild/guild_kit.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/maths.h"
#include "base/text.h"
#include "game/goods/hero_face.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/day_cycle.h"
#include "game/look/paper.h"
#include "game/look/signs.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/combat_power.h"
#include "game/rules/game_clock.h"
#include "game/rules/guild_rules.h"
#include "game/rules/player_look.h"
#include "game/rules/player_profile.h"
#include "game/social/social_frame.h"

namespace guild_kit {

Viewer viewer(const Game& game, const Value& status) {
  const Value& guild = status["guild"];
  const std::string id = status["player_id"].id();
  const PlayerProfile& profile = *game.profile;
  return {.id = id, .name = guild_rules::my_name(status, player_name(game)), .hero = player_look::face(profile, game.content, game.data),
          .role = guild_rules::my_role(guild, status), .power = combat_power::best(profile, game.content, game.data), .leads = guild_rules::leads(guild, id)};
}

std::string begun(const std::string& what, const Value& guild, const Viewer& me) { return "guild_begun " + what + " " + guild["id"].id() + " " + me.id; }

std::string icon(const std::string& id) { return "assets/ui/guild_v0821/" + (guild_rules::is_icon(id) ? id : guild_rules::ICONS[0]) + ".png"; }
std::string camp() { return day_cycle::picture_of(day_cycle::phase_at(game_clock::now())); }

void go(Game& game, const std::string& page) { places::open(game, "guild", dict_of("page", page)); }
void act(Game& game, const std::string& route, const Value& payload, const std::string& page) {
  social_frame::send(game, route, payload, [page](Game& after) { go(after, page); });
}

// ---- what stands on them ----

float chip(Game& game, Node& parent, Vec2 at, Text words, Color fill, Color ink, int size) {
  size = game.print(size);
  const float high = float(size) + 12, wide = text_width(words, ui_fonts::bold(), size) + 22;
  pill(game, parent, {at, {wide, high}}, std::move(words), fill, ink, size);
  return wide;
}

float role_chip(Game& game, Node& parent, Vec2 at, const std::string& role, bool centred) {
  struct Look { const char* role; Color fill, ink; };
  constexpr Look LOOKS[] = {{"leader", rgb(0xf6dc92), rgb(0x7a5200)}, {"vice", rgb(0xe2d8fb), rgb(0x5b489c)}, {"member", rgb(0xeef1f3), rgb(0x697277)}};
  const Look& look = *std::find_if(std::begin(LOOKS), std::end(LOOKS) - 1, [&](const Look& one) { return role == one.role; });
  const Text words = exact(guild_rules::role_caption(role));
  const int size = game.print(13);
  const float wide = text_width(words, ui_fonts::bold(), size) + 20;
  pill(game, parent, {at.x - (centred ? wide / 2 : 0), at.y, wide, float(size) + 8}, words, look.fill, look.ink, size);
  return wide;
}

float join_chip(Game& game, Node& parent, Vec2 at, const Value& guild) {
  struct Look { const char* state; Color fill, ink; };
  constexpr Look LOOKS[] = {{"requested", rgb(0xece6fb), LAVENDER}, {"approval", rgb(0xf6ecc8), rgb(0x9a6f12)}, {"open", rgb(0xdff2e3), rgb(0x3f7c57)}, {"", rgb(0xe9ebec), rgb(0x697277)}};
  const std::string state = guild_rules::join_state(guild);
  const Look& look = *std::find_if(std::begin(LOOKS), std::end(LOOKS) - 1, [&](const Look& one) { return state == one.state; });
  return chip(game, parent, at, exact(guild_rules::join_caption(state)), look.fill, look.ink, 13);
}

void presence(Game& game, Node& parent, Vec2 at, const Value& online, bool centred) {
  if (online.kind() != Value::FLAG) return;
  const bool here = online.flag();
  const Text words = ::presence::words(here);
  const int size = game.print(13);
  const float wide = text_width(words, ui_fonts::regular(), size) + 15, x = at.x - (centred ? wide / 2 : 0);
  parent.add<Drawing>([x, y = at.y, here](Canvas& canvas) { canvas.disc({x + 4.5f, y + 9}, 4.5f, here ? ::presence::HERE : ::presence::AWAY); });
  game.label(parent, words, {x + 15, at.y, wide, 18}, size, inked(here ? rgb(0x3f8a58) : Game::INK_MUTED)).align_down = Down::MIDDLE;
}

std::string muted(const std::string& words) { return std::string("[color=") + (warm_glass::DARK ? "#a9a39a" : "#697277") + "]" + words + "[/color]"; }
std::string power_markup(const std::string& amount) { return muted("CP") + " [color=" + (warm_glass::DARK ? "#f0c05a" : "#a8720c") + "][b]" + amount + "[/b][/color]"; }

void member_count(Game& game, Node& parent, Rect at, int64_t count, int64_t limit) {
  game.picture(parent, signs::action("members"), {at.x, at.y + at.height / 2 - 10, 20, 20});
  game.label(parent, fill(exact("%d/%d"), count, limit), {at.x + 25, at.y, at.width - 25, at.height}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
}

Control& person(Game& game, Node& parent, Rect at, const Value& who, const BoxStyle& style, bool own) {
  if (own) {
    Panel& panel = parent.add<Panel>(style);
    panel.place(at);
    return panel;
  }
  const Value named_so = dict_of("uid", who["uid"].id(), "name", who["name"].text());
  Button& card = game.button(parent, Text(), at, [&game, named_so] { places::open(game, "player_card", named_so); });
  warm_glass::color_button(card, style, 0.3, 0.03);
  return card;
}

Text reset_text(const Value& status) {
  const double left = status["guild"]["boss_reset_at"].real() - status["server_time"].real(clocks::unix_time());
  if (status["guild"]["boss_reset_at"].real() > 0 && left < double(clocks::DAY))
    return fill(both("Resets in %d h", "รีเซ็ตใน %d ชม."), maths::clamp<int64_t>(maths::ceil(left / 3600), 1, 24));
  return fill(both("Resets in %d days", "รีเซ็ตใน %d วัน"), guild_rules::days_to_reset(status));
}

}  // namespace guild_kit
