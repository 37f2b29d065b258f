#include "game/guild/guild_skills_page.h"
#include "base/hashes.h"
#include "base/maths.h"
#include "game/guild/guild_kit.h"
#include "game/hub/game.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/rules/guild_rules.h"
#include "game/rules/guild_talents.h"

namespace guild_skills_page {
namespace {

constexpr int IN_A_ROW = 3;

// Where everything stands. On a phone the buttons are as high as a fingertip, and the bonus stands beside a name of two lines.
struct Plan {
  Rect rule;                                           // by which the leader chooses
  Vec2 from, card, step;
  Rect icon, name, rank, bonus, upgrade, select;
  Across bonus_to;
  int print, lines;
};
constexpr Plan LARGE{.rule = {16, 38, 1110, 24}, .from = {14, 70}, .card = {366, 106}, .step = {374, 114}, .icon = {14, 17, 72, 72},
                     .name = {98, 10, 194, 26}, .rank = {292, 10, 60, 26}, .bonus = {98, 34, 120, 24}, .upgrade = {96, 62, 128, 36}, .select = {230, 62, 122, 36},
                     .bonus_to = Across::LEFT, .print = 17, .lines = 1};
constexpr Plan SMALL{.rule = {236, 8, 690, 30}, .from = {14, 44}, .card = {366, 117}, .step = {374, 123}, .icon = {10, 22, 72, 72},
                     .name = {92, 4, 204, 48}, .rank = {296, 5, 58, 24}, .bonus = {280, 28, 74, 24}, .upgrade = {90, 55, 134, 56}, .select = {230, 55, 126, 56},
                     .bonus_to = Across::RIGHT, .print = 18, .lines = 2};
const Plan& plan(const Game& game) { return game.is_small() ? SMALL : LARGE; }

// Each press is a wish of its own: the service knows by its number whether it has heard it before.
void command(Game& game, const std::string& what, const std::string& skill) {
  guild_kit::act(game, "/guild/talent/" + what, dict_of("skill", skill, "request_id", hashes::secret_hex(16)), "guild_skills");
}

// `points`: what is left of them, also while the server still counts the presses before.
void add_skill(Game& game, Panel& sheet, const Value& guild, const Value& skill, Vec2 at, bool leads, const std::shared_ptr<int64_t>& points) {
  const Plan& places = plan(game);
  const std::string id = skill["id"].text();
  const int64_t rank = maths::clamp<int64_t>(guild["talents"][id].whole(), 0, 99);
  const bool active = guild["active_buffs"][std::to_string(skill["row"].whole())].id() == id;
  Panel& card = named("GuildTalent_" + id, slip(sheet, {at, places.card}, active ? rgb(0xe4f0dc) : WHITE.alpha(0.62), 16, active ? rgb(0x8cc79a) : WHITE.alpha(0.9), active ? 2 : 1));
  PictureArea& icon = named("SkillIcon", game.picture(card, "assets/ui/guild_v1014/skill_" + id + ".png", places.icon));
  if (rank == 0) icon.tint = WHITE.alpha(0.5);
  Label& name = game.heading(card, exact(guild_talents::title(id)), places.name, places.print);
  name.align_down = Down::MIDDLE;
  thai_wrap::fit(name, places.print, 12, places.lines);
  game.label(card, fill(exact("%d/%d"), rank, guild_talents::MAX_RANK), places.rank, places.print - 2, Game::INK_MUTED).aligned(Across::RIGHT);
  game.heading(card, id == "def" ? fill(exact("+%d"), rank * 10) : fill(exact("+%d%%"), rank), places.bonus, places.print, inked(warm_glass::GOOD_INK)).aligned(places.bonus_to);
  Button& upgrade = named("Upgrade", game.button(card, "Upgrade", places.upgrade, {}, places.print - 2));
  game.step_by_step(upgrade, [&game, id, points, left = std::make_shared<int64_t>(guild_talents::MAX_RANK - rank)] {
    if (*points < 1 || *left < 1) return;
    --*points;
    --*left;
    command(game, "upgrade", id);
  });
  upgrade.disabled = !leads || rank >= guild_talents::MAX_RANK || *points < 1;
  Button& select = named("Select", game.button(card, active ? Text("Active") : Text("Select"), places.select, [&game, id] { command(game, "select", id); }, places.print - 2));
  select.disabled = !leads || rank < 1 || active;
}

}  // namespace

void build(Game& game, Panel& sheet, const Value& status) {
  const Value& guild = status["guild"];
  const bool leads = guild_rules::leads(guild, status["player_id"].id());
  const Plan& places = plan(game);
  game.heading(sheet, fill(exact("%s / Lv.%d"), Text("Guild Skills"), guild["level"].whole()), {16, 8, 500, 30}, 21).align_down = Down::MIDDLE;
  game.heading(sheet, fill("Talent points: %d", guild["talent_points"].whole()), {780, 8, 348, 30}, 18, inked(warm_glass::GOOD_INK)).aligned(Across::RIGHT);
  game.label(sheet, "Leader selects one buff per row for every member. Each skill has its own level.", places.rule, places.print - 2, Game::INK_MUTED).align_down = Down::MIDDLE;
  const auto points = std::make_shared<int64_t>(guild["talent_points"].whole());
  int place = 0;
  for (const Value& skill : guild_talents::definitions().items()) {
    add_skill(game, sheet, guild, skill, places.from + places.step * Vec2(float(place % IN_A_ROW), float(place / IN_A_ROW)), leads, points);
    place++;
  }
}

}  // namespace guild_skills_page
