/*
 * Builds the guild boss sheet: reward track, boss card with level rows, damage ranking, and the
 * player's own panel with the buttons to open and fight. build() reads the status, brings back a
 * leader's stored pick and calls redraw(), which clears the sheet and draws it anew. A tap on a
 * tile or level calls redraw() again with the same status and another BossChoice, so looking
 * around opens nothing. Two values run side by side: week.choice is what the service holds, while
 * choice is what the leader is looking at; they differ only while picking.
 */
#include "game/guild/guild_boss_page.h"
#include <algorithm>
#include "game/goods/hero_face.h"
#include "game/goods/item_names.h"
#include "game/goods/staff_tag.h"
#include "game/guild/boss_week.h"
#include "game/guild/guild_boss_track.h"
#include "game/guild/guild_kit.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/claim_glow.h"
#include "game/look/larger_print.h"
#include "game/look/on_art.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/renewal.h"
#include "game/look/seen_rows.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/guild_rules.h"
#include "game/social/gate_night.h"

namespace guild_boss_page {
namespace {

using guild_kit::AMBER;
using guild_kit::DAMAGE;
using guild_kit::DAMAGE_INK;
using guild_kit::Viewer;

constexpr const char* PICTURES = "assets/ui/worldboss/select/";
constexpr Color NIGHT = rgb(0x1d0f40);
// Caps on what is drawn, because the layout has no room for more. Three tiles end at 10 + 2 * 146
// + 138 = 440 of the card's 452, and five rows on the card end at 130 + 4 * 28 + 25 = 267, above
// the crystal line at 279.
constexpr size_t TILES = 3, LEVELS = 5;
// Shared by the ranking and the phone's level board, of which redraw() draws one.
constexpr Rect RANKING{476, 214, 376, 312};

// Where the faces of a boss lie in its picture.
struct Painted { const char* id; Color colour; Vec2 tile, whole; };
constexpr Painted BOSSES[] = {{"gatetitan", rgb(0xa89c88), {0.62f, 0.2f}, {0.66f, 0}},
                              {GATE_QUEEN, rgb(0x6b5aa8), {0.67f, 0.26f}, {0.72f, 0}},
                              {"voiddragon", rgb(0xc98f87), {0.63f, 0.36f}, {0.7f, 0.1f}}};
// Null for a boss without a picture; its tile is then plain grey and the card shows just the dark
// gradient.
const Painted* painted(const std::string& id) {
  const auto found = std::find_if(std::begin(BOSSES), std::end(BOSSES), [&](const Painted& one) { return id == one.id; });
  return found == std::end(BOSSES) ? nullptr : found;
}
std::string times(const Value& factor) { return format::trimmed(factor.real(1)); }

// ---- the boss ----

void redraw(Game& game, Panel& sheet, const Value& status, const BossChoice& choice);

void add_tiles(Game& game, Panel& card, Panel& sheet, const BossWeek& week, const BossChoice& choice) {
  for (size_t i = 0; i < std::min(TILES, week.bosses.size()); i++) {
    const auto& [id, live, caption, name, title] = week.bosses[i];
    const bool on = id == choice.boss;
    const Painted* boss = painted(id);
    // The handler copies status and choice, because the week it was drawn from is a local of its
    // caller and is gone by the time of a tap.
    Button& tile = named("GuildBossTile_" + id, game.button(card, Text(), {10 + 146 * float(i), 10, 138, 54},
        [&game, &sheet, status = week.status, picked = BossChoice{id, choice.level}] { redraw(game, sheet, status, picked); }));
    warm_glass::color_button(tile, paper::slip(boss ? boss->colour : rgb(0x8a8f9c), 12, on ? rgb(0xf5c65c) : WHITE.alpha(0.45), on ? 3 : 1.5f));
    if (boss)
      painted_window(tile, {2, 2, 134, 50}, std::string(PICTURES) + id + ".jpg", boss->tile,
          {.radius = 10, .rim = 0, .zoom = 3.1f, .colour = live ? 1 : 0.45f, .light = live ? 1.08f : 0.8f, .foot = 0.55f});
    thai_wrap::fit(on_art::words(game, tile, caption, {10, 30, 120, 20}, 14), 14, 10, 1);
    if (!live) game.picture(tile, signs::base("lock_grey"), {8, 7, 18, 18});
    if (!live) tile.tip = both("Coming soon", "เร็ว ๆ นี้");
    if (live && !on && week.picking) continue;
    // What cannot be picked falls in two groups: a boss that is not live is disabled, while a live
    // one that is already on, or that this viewer may not pick, stays enabled and ignores the
    // pointer.
    tile.disabled = !live;
    if (live) tile.pointer = Pointer::IGNORE;
  }
}

// On a phone a leader who picks needs rows as high as a fingertip: they stand where the ranking will be, which begins with the first fight.
bool picks_by_thumb(const Game& game, const BossWeek& week) { return game.is_small() && week.picking; }

// `first`: the place of the first row; the others follow below it.
void add_levels(Game& game, Panel& card, Panel& sheet, const BossWeek& week, const BossChoice& choice, Rect first, float step) {
  const float wide = first.width, high = first.height;
  for (size_t i = 0; i < std::min(LEVELS, week.levels.size()); i++) {
    const auto& [level, guild_level, unlocked, scales] = week.levels[i];
    const bool on = level == choice.level, locked = !unlocked;
    Button& row = named("GuildBossLevel_" + std::to_string(level),
        game.button(card, Text(), {first.x, first.y + step * float(i), wide, high},
        [&game, &sheet, status = week.status, picked = BossChoice{choice.boss, level}] { redraw(game, sheet, status, picked); }));
    warm_glass::color_button(row, BoxStyle(paper::slip(on ? rgb(0xfff1cc) : WHITE.alpha(locked ? 0.1 : 0.2), 9, on ? guild_kit::NEXT : CLEAR, on ? 2 : 0)));
    row.least = {};
    const Color ink = on ? inked(rgb(0x5a3c08)) : rgb(0xf6f0ff, locked ? 0.6 : 1);
    game.heading(row, fill(exact("Lv.%d"), level), {12, 0, 60, high}, 15, ink).align_down = Down::MIDDLE;
    // The first match wins: a chosen level says so even if it is locked, and the crystal factor
    // shows just for levels that are unlocked and not chosen.
    const Text state = on                           ? both("Selected", "เลือกอยู่")
                       : locked                     ? fill(both("Guild Lv.%d", "กิลด์ Lv.%d"), guild_level)
                       : scales.has("reward_scale") ? fill(both("Crystals x%s", "คริสตัล x%s"), times(scales["reward_scale"]))
                                                    : Text();
    game.label(row, state, {78, 0, wide - 90, high}, 13, on ? inked(AMBER) : locked ? rgb(0xffb0b4) : rgb(0xd8caff)).aligned(Across::RIGHT);
    if (on || locked || !week.picking) row.pointer = Pointer::IGNORE;
  }
}

// Settled is tested before leads, so a leader who has already chosen reads that the level is fixed
// and is not told to pick again. Without a pick from the service the note stays empty.
Text week_note(const BossWeek& week) {
  if (!week.told) return {};
  if (week.settled) return fill(both("This week: Lv.%d, fixed until the weekly reset", "สัปดาห์นี้: Lv.%d ล็อกไว้จนรีเซ็ตประจำสัปดาห์"), week.choice.level);
  if (week.leads) return both("Pick the boss and level, then press Open Guild Boss", "เลือกบอสและเลเวล แล้วกดเปิดบอสกิลด์");
  return both("The leader picks this week's boss and level", "หัวหน้ากิลด์เลือกบอสและเลเวลประจำสัปดาห์");
}

// Words at the left, the figure at the right, nothing on a face.
void add_boss(Game& game, Panel& sheet, const BossWeek& week, const BossChoice& choice) {
  const ByDay same_in_every_theme;                     // it is night there anyway
  Panel& card = named("GuildBossCard", slip(sheet, {12, 214, 452, 312}, rgb(0x2b1a55), 16, rgb(0xcdbcf6), 2));
  if (const Painted* boss = painted(choice.boss))
    painted_window(card, {3, 72, 446, 237}, std::string(PICTURES) + boss->id + ".jpg", boss->whole,
        {.rim = 0, .zoom = 1.48f, .colour = 1.08f, .light = 1.08f, .foot = 0.35f});
  Control& dusk = card.add<Control>();
  dusk.place({3, 72, 446, 237});
  dusk.clips = true;
  dusk.clip_radius = 14;
  // Two strips darken the side with the name: the first runs from deep to half across 211, the
  // second from half to nothing across the next 80. Both have the same strength where they meet,
  // which hides the seam, and from 291 on the picture is bare.
  dusk.add<Drawing>([](Canvas& canvas) {
    const Color deep = NIGHT.alpha(0.8), half = NIGHT.alpha(0.5), none = NIGHT.alpha(0);
    canvas.gradient({0, 0, 211, 237}, deep, half, half, deep);
    canvas.gradient({211, 0, 80, 237}, half, none, none, half);
  });
  add_tiles(game, card, sheet, week, choice);
  const BossWeek::Boss boss = week.boss(choice.boss);
  on_art::words(game, card, exact(boss.name), {16, 78, 214, 32}, 25).ellipsis = true;
  game.label(card, exact(boss.title), {16, 107, 230, 18}, 13, rgb(0xe0d4ff)).align_down = Down::MIDDLE;
  // With the level rows moved out to their own board, the note takes the freed space at the left
  // of the card.
  const bool thumbs = picks_by_thumb(game, week);
  if (!thumbs) add_levels(game, card, sheet, week, choice, {14, 130, 216, 25}, 28);
  game.picture(card, item_names::icon("crystals"), {14, 279, 22, 22});
  game.label(card, fill(both("%d seconds · %d tries a day", "%d วินาที · วันละ %d ครั้ง"), week.seconds, week.tries), {40, 279, 200, 22}, 14, rgb(0xf1eaff)).align_down = Down::MIDDLE;
  Label& note = on_art::words(game, card, week_note(week), thumbs ? Rect(16, 136, 214, 130) : Rect(250, 262, 190, 42), 13, thumbs ? Across::LEFT : Across::RIGHT);
  note.ink = rgb(0xffe3a0);
  thai_wrap::fit(note, thumbs ? 19 : 13, 10, thumbs ? 5 : 2);
}

void add_level_board(Game& game, Panel& sheet, const BossWeek& week, const BossChoice& choice) {
  const ByDay same_in_every_theme;
  Panel& board = named("GuildBossLevels", slip(sheet, RANKING, rgb(0x2b1a55), 16, rgb(0xcdbcf6), 2));
  add_levels(game, board, sheet, week, choice, {12, 12, RANKING.width - 24, 53}, 58.5f);
}

// ---- who did how much ----

bool is_me(const Value& entry, const Viewer& me) { return entry.has("id") ? entry["id"].id() == me.id : entry["name"].text() == me.name; }

// place counts from 0, and most must be above 0 because the damage is divided by it; add_ranking()
// keeps it at 1 or more.
void add_rank(Game& game, Control& line, const Value& guild, const Value& entry, int place, double most, const Viewer& me) {
  constexpr Color MEDALS[] = {rgb(0xf3c64a), rgb(0xc6d0d9), rgb(0xe2a67a)};
  const bool mine = is_me(entry, me), medal = place < 3;
  // A ranking entry may lack uid, hero or tag. The guild's member of the same name fills these in,
  // and if there is none the entry itself is used for the row.
  const Value& member = guild_rules::member_named(guild, entry["name"].text());
  const Value& who = entry["uid"].id().empty() ? member : entry;
  const float high = line.size.y - 3, middle = high / 2;
  Control& row = named("GuildBossRank_" + std::to_string(place + 1), guild_kit::person(game, line, {0, 0, line.size.x, high}, who.is_dict() ? who : entry,
                       paper::slip(mine ? rgb(0xfff1cc) : place % 2 ? CLEAR : rgb(0xf4eefe, 0.75), 12, mine ? guild_kit::NEXT : CLEAR, mine ? 2 : 0), mine));
  // Relative to the top entry: 250 of 1,000 is 0.25, a bar of 45 out of 180. Above zero the bar is
  // never narrower than 7, its own height, so that its round ends fit.
  const double share = std::clamp(entry["damage"].real() / most, 0.0, 1.0);
  row.add<Drawing>([medal, share, middle, ink = medal ? MEDALS[place] : dyed(rgb(0xe9e6ef))](Canvas& canvas) {
    canvas.disc({22, middle}, 13, ink);
    if (medal) canvas.ring({22, middle}, 11, 1.5f, WHITE.alpha(0.7));
    canvas.box(BoxStyle::flat(rgb(0x6a58a8, 0.13), 3.5f), {86, middle + 8.5f, 180, 7});
    if (share > 0) canvas.box(BoxStyle::flat(DAMAGE, 3.5f), {86, middle + 8.5f, std::max(7.0f, 180 * float(share)), 7});
  });
  game.heading(row, exact(int64_t(place) + 1), {9, middle - 13.5f, 26, 26}, 15, medal ? rgb(0x5a3c20) : Game::INK_MUTED).aligned(Across::CENTRE);
  hero_face(game, row, {60, middle}, 17, mine ? me.hero : entry["hero"].text(member["hero"].text()), WHITE, entry["name"].text());
  Label& name = game.heading(row, exact(entry["name"].text()), {86, middle - 16.5f, 180, 22}, 16);
  name.align_down = Down::MIDDLE;
  name.ellipsis = true;
  // Comes after the label has its place, since mark() reads its box and moves it to make room for
  // the pill.
  staff_tag::mark(game, name, entry["tag"].is_none() ? member["tag"] : entry["tag"]);
  game.heading(row, exact(format::compact(entry["damage"].real())), {266, 0, 74, high}, 16, inked(DAMAGE_INK)).aligned(Across::RIGHT);
}

void add_ranking(Game& game, Panel& sheet, const Value& guild, const Viewer& me) {
  Panel& area = named("GuildBossRanking", slip(sheet, RANKING, WHITE.alpha(0.86), 16, WHITE, 1.5f));
  game.heading(area, both("Top damage in the guild", "ผู้ทำดาเมจสูงสุดในกิลด์"), {18, 10, 340, 26}, 17).align_down = Down::MIDDLE;
  const Value ranking = guild["ranking"];
  if (ranking.empty()) {
    Label& none = game.label(area, both("No scores yet. Challenge the guild boss to take part.", "ยังไม่มีคะแนน ท้าทายบอสกิลด์เพื่อร่วมสนุก"),
        {40, 60, 296, 200}, 17, Game::INK_MUTED).aligned(Across::CENTRE);
    none.wrap = true;
    return;
  }
  // Takes the first entry for the highest, so the list must come sorted by damage; the lower bound
  // of 1 avoids dividing by zero when nobody has any.
  const double most = std::max(1.0, ranking[0]["damage"].real());
  SeenRows& list = area.add<SeenRows>();
  list.place({10, 42, 360, 264});
  const float high = game.is_small() ? 52 : 44;
  list.show(int(ranking.size()), [high](int) { return high; }, [&game, guild, ranking, most, me](Control& line, int which) { add_rank(game, line, guild, ranking[size_t(which)], which, most, me); });
}

// ---- oneself ----

// Boss and level hold for the whole week and for everybody, so the leader is asked once more.
void ask_to_open(Game& game, Panel& sheet, const BossWeek& week, const BossChoice& choice) {
  const Value& scales = week.level(choice.level).scales;
  std::string words = fill(exact("%s  Lv.%d"), week.boss(choice.boss).name, choice.level).shown() + "\n";
  if (scales.has("damage_scale"))
    words += fill(both("Tier damage x%s · Crystals x%s", "ดาเมจขั้นรางวัล x%s · คริสตัล x%s"), times(scales["damage_scale"]),
        times(scales["reward_scale"])).shown() + "\n";
  words += both("Every member fights this boss and level until the weekly reset (Monday 00:00 UTC+7). It cannot be changed after you open it.",
                "สมาชิกทุกคนจะสู้กับบอสและเลเวลนี้จนถึงรอบรีเซ็ตประจำสัปดาห์ (วันจันทร์ 00:00 UTC+7) เปิดแล้วเปลี่ยนไม่ได้").shown();
  named("GuildBossConfirm", ask_over(game, sheet, {.title = both("Open this week's guild boss?", "เปิดบอสกิลด์ประจำสัปดาห์นี้?"), .words = exact(words), .warns = true}, [&game, choice] {
    guild_kit::act(game, "/guild/boss/open", dict_of("boss", choice.boss, "level", choice.level), "guild_boss");
  }));
}

void add_opening(Game& game, Panel& area, Panel& sheet, const BossWeek& week, const BossChoice& choice) {
  // The sheet may be gone by the time of the tap, so it is held by a Handle and tested first; week
  // and choice are copies.
  Button& open = named("GuildBossOpen", game.button(area, "Open Guild Boss", {14, 204, 240, game.is_small() ? 48 : 42}, [&game, sheet = Handle(sheet), week, choice] {
    if (!sheet) return;
    // A leader who is picking is asked first. Otherwise the request goes out at once: with the
    // week's boss and level if the service names them, else with an empty dict.
    if (week.picking) ask_to_open(game, *sheet, week, choice);
    else guild_kit::act(game, "/guild/boss/open", week.told ? dict_of("boss", week.choice.boss, "level", week.choice.level) : Value::dict(), "guild_boss");
  }, 17));
  if (week.picking) warm_glass::gold_button(open);
}

// Counts from 1 in the order of the list; 0 means not ranked, which add_facts() shows as a dash.
int64_t rank_of(const Value& guild, const Viewer& me) {
  int64_t place = 0;
  for (const Value& entry : guild["ranking"].items()) {
    place++;
    if (is_me(entry, me)) return place;
  }
  return 0;
}

// Line by line, each so high.
void add_facts(Game& game, Panel& area, const BossWeek& week, float step, const Viewer& me) {
  const Value& guild = week.guild;
  float y = 74;
  auto row = [&](Text words, Text value, Color ink = Game::INK) {
    // Words and value share a width of 232. On a phone the words get their measured width plus 8,
    // elsewhere a fixed 100, and the value takes the rest.
    const float key = game.is_small() ? text_width(words, ui_fonts::regular(), game.print(15)) + 8 : 100;
    game.label(area, std::move(words), {18, y, 120, step}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
    if (!value.empty()) thai_wrap::fit(game.heading(area, std::move(value), {18 + key, y, 232 - key, step}, 16, ink).aligned(Across::RIGHT), 16, 10, 1);
    area.add<Drawing>([foot = y + step - 0.5f](Canvas& canvas) { canvas.line({18, foot}, {250, foot}, 1, Game::TRACK); });
    y += step;
  };
  const int64_t rank = rank_of(guild, me);
  row(both("Rank in guild", "อันดับในกิลด์"), rank ? Text() : exact("-"));
  if (rank) {
    const Text words = fill(both("Rank %d", "อันดับ %d"), rank);
    const float wide = text_width(words, ui_fonts::bold(), 15) + 22;
    // row() has already moved y to the next line, so the pill is centred half a step back: with a
    // step of 37, y is 111 and the pill spans 79.5 to 105.5, around the first line's middle at
    // 92.5.
    pill(game, area, {250 - wide, y - step / 2 - 13, wide, 26}, words, rgb(0xfff1cc), rgb(0x7a5200), 15);
  }
  const Value& mine = guild["my_boss"];
  if (mine.is_dict()) row(both("Last attempt", "ครั้งล่าสุด"), exact(mine["tries"].whole() ? format::compact(mine["last"].real()) : "-"));
  // Must come before row() moves y. Dots run from the right, at most six: with 2 of 3 tries left,
  // those at 204 and 188 are gold and the one at 172 has the track colour.
  area.add<Drawing>([y, step, left = week.tries_left, tries = week.tries](Canvas& canvas) {
    for (int64_t i = 0; i < std::min<int64_t>(tries, 6); i++) canvas.disc({204 - 16 * float(i), y + step / 2}, 6, i < left ? rgb(0xf0b93c) : Game::TRACK);
  });
  row(both("Tries today", "สิทธิ์วันนี้"), fill(exact("%d/%d"), week.tries_left, week.tries));
  const std::string level = week.told ? fill(exact(" · Lv.%d"), week.choice.level).shown() : "";
  row(both("Boss", "บอส"), week.open ? exact(both("Open", "เปิดแล้ว").shown() + level) : both("Waiting for leader", "รอหัวหน้าเปิด"), week.open ? inked(rgb(0x2f8a4a)) : Game::INK);
}

void add_mine(Game& game, Panel& sheet, const BossWeek& week, const BossChoice& choice, const Viewer& me) {
  const bool open = week.open, leader_opens = !open && me.leads;
  const int64_t left = week.tries_left;
  Panel& area = named("GuildBossMine", slip(sheet, {864, 214, 268, 312}, WHITE.alpha(0.86), 16, WHITE, 1.5f));
  hero_face(game, area, {42, 40}, 27, me.hero, guild_kit::NEXT, me.name);
  game.label(area, both("My damage", "ดาเมจของฉัน"), {82, 8, 170, 20}, 14, Game::INK_MUTED).align_down = Down::MIDDLE;
  game.heading(area, exact(format::compact(guild_rules::my_damage(week.guild, me.name))), {82, 26, 174, 40}, 31).align_down = Down::MIDDLE;

  // Up to four lines have to end above the first button. At 32 each they end at 74 + 128 = 202,
  // above the opening button at 204; at 37 they end at 222, above the fight button, which starts
  // at 234 once the boss is open.
  add_facts(game, area, week, leader_opens ? 32 : 37, me);
  if (leader_opens) add_opening(game, area, sheet, week, choice);
  const Text words = open       ? fill(both("Challenge / %d left", "เริ่มโจมตี / เหลือ %d"), left)
                     : me.leads ? both("Open the boss first", "กดเปิดบอสด้านบนก่อน")
                                : both("Waiting for leader", "รอหัวหน้ากิลด์เปิดบอส");
  float high = open ? 66 : 50;
  // On a phone the opening button is 48 high and ends at 252, so this one shrinks to start at 255.
  if (leader_opens && game.is_small()) high = 45;
  Button& fight = named("GuildBossChallenge", game.button(area, words, {14, 300 - high, 240, high},
      [&game] { places::open(game, "raid", dict_of("kind", "guild")); }, open ? 20 : 16));
  fight.shrinks = true;
  fight.disabled = !open || left < 1;
  // The call and the glow belong to a fight that can start, so a disabled button leaves before
  // them.
  if (fight.disabled) return;
  gate_night::call(fight);
  claim_glow::attach(fight);
}

// The week is part of the key, so a pick stored in one week is not brought back in the next.
std::string mark_of(const BossWeek& week, const Viewer& me) { return guild_kit::begun("boss " + week.status["week"].text(), week.guild, me); }

// What the leader has picked and not opened yet stays, whatever else happens in the guild.
void redraw(Game& game, Panel& sheet, const Value& status, const BossChoice& choice) {
  const BossWeek week(status);
  const Viewer me = guild_kit::viewer(game, status);
  if (week.picking) game.marks.set(mark_of(week, me), dict_of("boss", choice.boss, "level", choice.level));
  sheet.remove_children();
  // The control given to keep() is a child of the sheet, so the next redraw() removes it, and none
  // is added once the pick equals the week's own.
  if (!(choice == week.choice)) renewal::keep(sheet.add<Control>());
  guild_boss_track::add(game, sheet, week, choice.level);
  add_boss(game, sheet, week, choice);
  // The same test decides in add_boss() whether the rows stand on the card, so the levels are
  // drawn once, here or there.
  if (picks_by_thumb(game, week)) add_level_board(game, sheet, week, choice);
  else add_ranking(game, sheet, week.guild, me);
  add_mine(game, sheet, week, choice, me);
  larger_print::grow(sheet);
}

}  // namespace

void build(Game& game, Panel& sheet, const Value& status) {
  const BossWeek week(status);
  // A stored pick counts only as long as the leader may still choose; after opening, the week's
  // own choice holds again.
  const Value picked = game.marks[mark_of(week, guild_kit::viewer(game, status))];
  redraw(game, sheet, status, week.picking && picked.is_dict() ? BossChoice{picked["boss"].text(), picked["level"].whole()} : week.choice);
}

}  // namespace guild_boss_page
