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
constexpr Vec2 CARD{366, 106}, STEP{374, 114};

// Each press is a wish of its own: the service knows by its number whether it has heard it before.
void command(Game& game, const std::string& what, const std::string& skill) {
  guild_kit::act(game, "/guild/talent/" + what, dict_of("skill", skill, "request_id", hashes::secret_hex(16)), "guild_skills");
}

void add_skill(Game& game, Panel& sheet, const Value& guild, const Value& skill, Vec2 at, bool leads) {
  const std::string id = skill["id"].text();
  const int64_t rank = maths::clamp<int64_t>(guild["talents"][id].whole(), 0, 99);
  const bool active = guild["active_buffs"][std::to_string(skill["row"].whole())].id() == id;
  Panel& card = named("GuildTalent_" + id, slip(sheet, {at, CARD}, active ? rgb(0xe4f0dc) : WHITE.alpha(0.62), 16, active ? rgb(0x8cc79a) : WHITE.alpha(0.9), active ? 2 : 1));
  PictureArea& icon = named("SkillIcon", game.picture(card, "assets/ui/guild_v1014/skill_" + id + ".png", {14, 17, 72, 72}));
  if (rank == 0) icon.tint = WHITE.alpha(0.5);
  Label& name = game.heading(card, exact(guild_talents::title(id)), {98, 10, 194, 26}, 17);
  name.align_down = Down::MIDDLE;
  thai_wrap::fit(name, 17, 12, 1);
  game.label(card, fill(exact("%d/%d"), rank, guild_talents::MAX_RANK), {292, 10, 60, 26}, 15, Game::INK_MUTED).aligned(Across::RIGHT);
  game.heading(card, id == "def" ? fill(exact("+%d"), rank * 10) : fill(exact("+%d%%"), rank), {98, 34, 120, 24}, 17, inked(warm_glass::GOOD_INK)).align_down = Down::MIDDLE;
  Button& upgrade = named("Upgrade", game.button(card, "Upgrade", {96, 62, 128, 36}, {}, 15));
  game.step_by_step(upgrade, [&game, id] { command(game, "upgrade", id); });
  upgrade.disabled = !leads || rank >= guild_talents::MAX_RANK || guild["talent_points"].whole() < 1;
  Button& select = named("Select", game.button(card, active ? Text("Active") : Text("Select"), {230, 62, 122, 36}, [&game, id] { command(game, "select", id); }, 15));
  select.disabled = !leads || rank < 1 || active;
}

}  // namespace

void build(Game& game, Panel& sheet, const Value& status) {
  const Value& guild = status["guild"];
  const bool leads = guild_rules::leads(guild, status["player_id"].id());
  game.heading(sheet, fill(exact("%s / Lv.%d"), Text("Guild Skills"), guild["level"].whole()), {16, 8, 500, 30}, 21).align_down = Down::MIDDLE;
  game.heading(sheet, fill("Talent points: %d", guild["talent_points"].whole()), {780, 8, 348, 30}, 18, inked(warm_glass::GOOD_INK)).aligned(Across::RIGHT);
  game.label(sheet, "Leader selects one buff per row for every member. Each skill has its own level.", {16, 38, 1110, 24}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
  int place = 0;
  for (const Value& skill : guild_talents::definitions().items()) {
    add_skill(game, sheet, guild, skill, Vec2(14, 70) + STEP * Vec2(float(place % IN_A_ROW), float(place / IN_A_ROW)), leads);
    place++;
  }
}

}  // namespace guild_skills_page
