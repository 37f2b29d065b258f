#include "game/lobby/mission_page.h"
#include <algorithm>
#include "base/maths.h"
#include "base/module_state.h"
#include "base/text.h"
#include "game/fight/maps/battle_map.h"
#include "game/goods/names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/lobby/drop_odds.h"
#include "game/look/icon_visual.h"
#include "game/look/on_art.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_backdrop.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/combat_power.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/run/journey.h"

namespace mission_page {
namespace {

constexpr int SCENES = 3;
using warm_glass::BROWN, warm_glass::LEAF;

struct Played { std::string stage; int floor = 0, cleared = 0; };  // and how many were cleared then
ModuleState<Played> last_played;                       // as long as the program runs

// What the page shows.
struct Choice {
  std::string stage;
  int floor, sector, cleared;
};

bool released(const Game& game, const std::string& stage) {
  const Value& row = game.content["stages"][stage];
  return row["enabled"].flag() && !battle_map::published(row["map_id"].text()).is_none();
}
bool open_to(const Game& game, const std::string& stage) { return released(game, stage) && game.profile->sector_unlocked(stage); }

bool last_sector(const Game& game, const std::string& stage) {
  std::string last;
  for (const auto& [one, row] : game.content["stages"].entries()) if (released(game, one)) last = one;
  return stage == last;
}

Choice choose(const Game& game, std::string stage, int floor) {
  const bool by_itself = stage.empty();
  if (by_itself) stage = newest_sector(game);
  const int cleared = int(game.profile->state["cleared"][stage].whole()), top = std::min(progression_rules::FLOORS, cleared + 1);
  const bool again = last_played->stage == stage && last_played->cleared == cleared;  // else the one that has just opened comes next
  if (by_itself) floor = again && last_played->floor >= 1 && last_played->floor <= top ? last_played->floor : top;
  if (!game.profile->floor_unlocked(stage, floor)) floor = 1;
  return {stage, floor, progression_rules::sector_number(stage), cleared};
}

int64_t wanted_power(const Game& game, int sector, int floor) {
  return combat_power::recommended(game.data, game.content["documents"]["stages"]["difficulty_floors"], sector, floor);
}
Color rated(const Game& game, int64_t power, int64_t wanted) {
  const std::string_view rating = combat_power::rating(game.data, power, wanted);
  return rating == "ready" ? warm_glass::GOOD_INK : rating == "close" ? rgb(0xb7791f) : warm_glass::BAD_INK;
}

Label& bold(Game& game, Node& parent, Text words, Rect at, int size, Color ink = Game::INK, Across across = Across::LEFT) {
  Label& label = game.label(parent, std::move(words), at, size, inked(ink)).aligned(across);
  label.set_font(ui_fonts::bold());
  return label;
}

// ---- the sectors ----

void add_sector(Game& game, Panel& page, const std::string& stage, int place, bool chosen) {
  const bool there = released(game, stage), locked = !open_to(game, stage);
  const Rect at = chosen ? Rect(19 + 214 * place, 68, 206, 116) : Rect(19 + 214 * place, 78, 206, 98);
  Button& card = named("MissionSector_" + stage, game.button(page, Text(), at, [&game, stage] {
    game.turn_page();
    open(game, stage, 1);
  }));
  card.disabled = locked;
  const Text name = there ? names::stage(game, stage) : Text("Unreleased sector");
  card.titled(locked ? Text("Clear Difficulty 5 of the previous sector to unlock.") : name);
  BoxStyle style = BoxStyle::flat(WHITE, 16);
  style.border = chosen ? rgb(0xf5c65c) : WHITE.alpha(0.95);
  style.border_width = chosen ? 4 : 2;
  style.shadow = chosen ? rgb(0xb9791c, 0.5) : rgb(0x2c3f46, 0.22);
  style.shadow_size = chosen ? 20 : 8;
  style.shadow_offset = {0, 4};
  warm_glass::color_button(card, style, 0, 0);
  const float rim = chosen ? 4 : 2;
  PaintedLook look{.radius = 16 - rim, .rim = 0, .zoom = chosen ? 1.1f : 1.15f, .colour = 1, .light = 1.05f, .foot = 0.6f};
  if (!chosen) look.colour = locked ? 0.45f : 0.85f, look.light = locked ? 0.82f : 0.9f;
  PictureArea& art = painted_window(card, {rim, rim, at.width - 2 * rim, at.height - 2 * rim}, ui_backdrop::stage_path(stage, 1, true), {0.8, 0.8}, look);
  if (locked) {
    art.tint = rgb(0xdcd6ff);
    on_art::lock(game, card, {83, 20, 40, 40});
  }
  Label& caption = on_art::words(game, card, fill(exact("%02d  %s"), place + 1, name), {13, at.height - 34, at.width - 24, 26}, chosen ? 18 : 16);
  if (locked) caption.ink = rgb(0xe3e5ea);
}

// ---- what one finds there ----

Panel& add_tile(Game& game, Panel& sheet, float x, const std::string& picture, Color tone) {
  BoxStyle style = paper::slip(tone.lighter(0.75), 12, tone, 2);
  style.sheen = warm_glass::DARK ? 0.08f : 0.6f;
  style.shadow = tone.darker(0.4).alpha(0.3);
  style.shadow_size = 5;
  style.shadow_offset = {0, 2};
  Panel& tile = sheet.add<Panel>(style);
  tile.place({x, 155, 62, 62});
  icon_visual::shadow(game.picture(tile, picture, {9, 7, 44, 44}));
  return tile;
}

void add_drops(Game& game, Panel& ground, const Choice& now) {
  bold(game, ground, "POSSIBLE DROPS", {24, 133, 130, 20}, 14, BROWN);
  game.label(ground, "2 equipment items per completed match.", {160, 133, 290, 20}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  const Value odds = progression_rules::item_weights(now.stage, now.floor), options = progression_rules::drops()["option_tiers"][std::to_string(now.floor)];
  const Color tone = odds.empty() ? rarity_ui::COLORS[0] : rarity_ui::color(odds.name_at(0));  // of the least that can drop
  float x = 24;
  for (const char* slot : {"glasses", "shirt", "vest"}) {
    const std::string icon = "assets/items/gear/" + std::string(slot) + "_v1.png";
    drop_odds::attach(game, named("Drop_" + std::string(slot), add_tile(game, ground, x, icon, tone)), {slot, icon, now.floor, odds, options});
    x += 70;
  }
  Panel& iron = add_tile(game, ground, x, "assets/items/materials/iron.png", rgb(0x8fa0b2));
  iron.pointer = Pointer::STOP;
  iron.tip = "Iron: guaranteed from bosses / 1% from Mission zombies";
  const double each = progression_rules::crystals(now.stage, now.floor);
  const int64_t all = maths::round(each * double(game.data["waves"].size()));
  Panel& crystals = add_tile(game, ground, x + 70, signs::base("crystal"), rgb(0x9a6ee0));
  crystals.pointer = Pointer::STOP;
  crystals.tip = fill("%s Crystals per boss / %d for all bosses. Granted at match end.", format::shown(each), all);
  bold(game, ground, fill(exact("%d %s"), all, Text("Crystals")), {x + 140, 156, 110, 62}, 17, rgb(0x6a3fb5));
  const Text beyond = last_sector(game, now.stage) ? Text("Clear Difficulty 5 to hunt its boss.") : Text("Clear Difficulty 5 to unlock the next sector.");
  game.label(ground, beyond, {24, 222, 420, 20}, 14, Game::INK_MUTED).aligned(Across::LEFT);
}

// Of the fight there; where nobody has painted it, the field itself.
Picture scene_of(const Game& game, const Choice& now) {
  const int scene = 1 + (now.floor - 1) % SCENES;      // always the same for one floor, so that it stays while one looks around
  const std::string file = ui_backdrop::stage_path(now.stage, scene);
  if (!file.empty()) return pictures::load(file);
  return battle_map::field(game.content["stages"][now.stage]);
}

// So long does a mission last, to the nearest five: its waves, and a minute for each one's boss.
int minutes(const Game& game) {
  double seconds = 0;
  for (const Value& wave : game.data["waves"].items()) seconds += wave["duration"].real() + 60;
  return int(5 * maths::round(seconds / 300));
}

// The fight itself in full colour at the right, running out into the paper where the words stand.
void add_stage(Game& game, Panel& page, const Choice& now) {
  const Value& row = game.content["stages"][now.stage];
  Panel& ground = sheet(page, {16, 196, 1068, 250}, 20);
  painted_window(ground, {388, 3, 677, 244}, scene_of(game, now), {0.9, 0.55}, {.radius = 17, .rim = 0, .colour = 1.05f, .light = 1.04f, .from = 0, .to = 0.4f});
  const float lift = game.is_small() ? 10 : 0;         // there the words are larger, and take a line more
  game.heading(ground, exact(text::upper(english(row["display_name"].text()).shown())), {24, 14 - lift, 420, 40}, 32);
  const Text about = english(row["description"].text("Hold the bunker and defeat every wave to secure this sector."));
  const Text tale = english(row["story"].text("An isolated supply route has fallen silent. Your squad is the outpost's last line of defense."));
  Label& description = game.label(ground, fill(both("%s About %d minutes.", "%s ใช้เวลาราว %d นาที"), about, minutes(game)), {24, 54 - lift, 440, 24}, 17);
  thai_wrap::fit(description, 17, 13, 1);
  Label& story = game.label(ground, tale, {24, 77 - lift, 440, 46}, 15, Game::INK_MUTED);
  thai_wrap::fit(story, 15, 11, 2);
  add_drops(game, ground, now);
  Button& ranking = named("MissionStageRanking", game.button(ground, "Stage ranking", {878, 14, 176, 42},
      [&game, stage = now.stage] { places::open(game, "leaderboard", dict_of("stage", stage)); }, 17));
  ranking.icon = pictures::load(signs::base("leaderboard"));
  ranking.icon_width = 26;
  ranking.icon_shadow = icon_visual::SHADOW;
}

// ---- how hard, and off ----

// Its medal, or else as many skulls as it is hard.
void add_hardness(Game& game, Button& tile, int floor, bool chosen, bool locked) {
  const std::string medal = "assets/ui/difficulty/floor_" + std::to_string(floor) + ".png";
  const float middle = 148 / 2, side = chosen ? 86 : 78;
  if (pictures::has(medal)) {
    game.picture(tile, medal, {middle - side / 2, chosen ? 32.0f : 36.0f, side, side}).tint = WHITE.alpha(locked ? 0.45 : 1);
    return;
  }
  constexpr float SKULL = 24, STEP = 26;
  for (int i = 0; i < floor; i++)
    game.picture(tile, "assets/ui/run_hud/skull.png", {middle + STEP * (float(i) - float(floor) / 2), 62, SKULL, SKULL}).tint = WHITE.alpha(locked ? 0.35 : 0.9);
}

void add_floor(Game& game, Panel& page, const Choice& now, int floor, int64_t power) {
  const bool chosen = floor == now.floor, locked = !game.profile->floor_unlocked(now.stage, floor);
  const Rect at{16 + 156 * float(floor - 1), 460, 148, 160};
  Button& tile = named("MissionDifficulty_" + std::to_string(floor), game.button(page, Text(), at, [&game, stage = now.stage, floor] { open(game, stage, floor); }));
  tile.disabled = locked;
  tile.titled(locked ? fill("Clear difficulty %d first", floor - 1) : fill("Difficulty %d", floor));
  if (chosen) warm_glass::color_button(tile, paper::glowing(18, 20));
  if (locked) warm_glass::color_button(tile, paper::well(18, 0.08));
  bold(game, tile, fill("Difficulty %d", floor), {0, 10, 148, 22}, 17, locked ? Game::INK_MUTED : Game::INK, Across::CENTRE);
  add_hardness(game, tile, floor, chosen, locked);
  if (locked) game.picture(tile, signs::base("lock"), {60, 60, 28, 28});
  if (floor <= now.cleared) pill(game, tile, {38, 98, 72, 21}, "Cleared", LEAF.darker(0.32), WHITE, 13);
  const int64_t wanted = wanted_power(game, now.sector, floor);
  if (!wanted) return;
  const Color ink = rated(game, power, wanted);
  named("RecommendedCP", bold(game, tile, fill(exact("CP %s"), combat_power::text(wanted)), {0, 126, 148, 22}, 16, locked ? ink.alpha(0.75) : ink, Across::CENTRE));
}

void add_start(Game& game, Panel& page, const Choice& now, int64_t power) {
  const int64_t wanted = wanted_power(game, now.sector, now.floor);
  if (wanted) {
    Panel& compared = named("MissionCombatPower", sheet(page, {802, 460, 282, 72}, 16));
    game.label(compared, "Recommended CP", {18, 9, 150, 26}, 16, Game::INK_MUTED).aligned(Across::LEFT);
    bold(game, compared, exact(combat_power::text(wanted)), {130, 9, 134, 26}, 17, Game::INK, Across::RIGHT);
    game.label(compared, "Your CP", {18, 37, 150, 26}, 16, Game::INK_MUTED).aligned(Across::LEFT);
    bold(game, compared, exact(combat_power::text(power)), {130, 37, 134, 26}, 21, rated(game, power, wanted), Across::RIGHT);
  }
  const Rect at = wanted ? Rect(802, 544, 282, 76) : Rect(802, 460, 282, 160);
  if (expedition_rules::full(game.profile->state)) {
    named("MissionDeploy", places::button(game, page, "Stash full / clear items", at, "make_room", 18));
    return;
  }
  Button& prepare = named("MissionDeploy", game.button(page, "Prepare", at, [&game, now] {
    *last_played = {now.stage, now.floor, now.cleared};
    return journey::prepare_stage(game, now.stage, now.floor);
  }, 29));
  prepare.disabled = !game.profile->floor_unlocked(now.stage, now.floor);
  if (prepare.disabled) return;
  warm_glass::green_button(prepare);
  prepare.icon_width = 36;
  prepare.icon_gap = 12;
  prepare.take_focus();
}

}  // namespace

std::string newest_sector(const Game& game) {
  std::string newest = "stage_01";
  for (const auto& [stage, row] : game.content["stages"].entries()) if (open_to(game, stage)) newest = stage;
  return newest;
}

void open(Game& game, std::string sector, int floor) {
  const Choice now = choose(game, std::move(sector), floor);
  game.menu_route("mission", [&game, now] { open(game, now.stage, now.floor); });
  Panel& page = named("MissionPage", game.open_modal("MISSIONS / OPERATIONS", 636, 1100));
  const int64_t power = combat_power::best(*game.profile, game.content, game.data);
  int place = 0, chosen = 0;
  for (const auto& [stage, row] : game.content["stages"].entries()) {
    if (stage == now.stage) chosen = place;
    else add_sector(game, page, stage, place, false);
    place++;
  }
  add_stage(game, page, now);
  add_sector(game, page, now.stage, chosen, true);     // it stands out over its neighbours
  for (int one = 1; one <= progression_rules::FLOORS; one++) add_floor(game, page, now, one, power);
  add_start(game, page, now, power);
}

places::List places_here() {
  static const places::Place LIST[] = {{"missions", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace mission_page
