#include "game/collection/boss_parts_page.h"
#include "base/text.h"
#include "game/collection/book_frame.h"
#include "game/goods/names.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_backdrop.h"
#include "game/look/ui_fonts.h"
#include "game/rules/boss_parts.h"
#include "game/rules/player_profile.h"

namespace boss_parts_page {
namespace {

constexpr float SLOT = 62, SLOT_PITCH = 72, APART = 8;

// Where everything stands in a row. On a phone four rows are seen in place of five, and their words can be read.
struct Plan {
  float high;
  Rect face, name, stage, count, bar;
  float slots, slots_top, caption;                     // `caption`: how high the words below a slot are
  int lines;                                           // and in how many they may stand
  Rect badge, chip;                                    // the number on a slot; the first of the bonuses
  float chip_pitch;
};
constexpr Plan LARGE{.high = 92, .face = {8, 8, 76, 76}, .name = {98, 8, 262, 26}, .stage = {98, 33, 262, 18}, .count = {98, 54, 80, 26}, .bar = {156, 63, 190, 9},
                     .slots = 372, .slots_top = 6, .caption = 18, .lines = 1, .badge = {35, 43, 26, 17}, .chip = {824, 6, 248, 25}, .chip_pitch = 28};
constexpr Plan SMALL{.high = 118, .face = {8, 29, 60, 60}, .name = {78, 14, 226, 28}, .stage = {78, 42, 226, 24}, .count = {78, 72, 70, 28}, .bar = {146, 82, 146, 10},
                     .slots = 308, .slots_top = 5, .caption = 50, .lines = 2, .badge = {29, 39, 34, 24}, .chip = {742, 4, 330, 35}, .chip_pitch = 37.5f};
const Plan& plan(const Game& game) { return game.is_small() ? SMALL : LARGE; }

void add_count(Game& game, Panel& slot, int64_t count) {
  const Rect at = plan(game).badge;
  const int print = game.print(11);
  Panel& badge = slip(slot, at, rgb(0x3b3f45, 0.9), 8);
  thai_wrap::fit(game.heading(badge, fill(exact("×%d"), count), {1, 0, at.width - 2, at.height}, print, WHITE).aligned(Across::CENTRE), print, 7, 1);
}

void add_slot(Game& game, Panel& row, const std::string& boss, const std::string& part, float x) {
  const Plan& places = plan(game);
  const Rect at{x, places.slots_top, SLOT, SLOT};
  const int64_t count = boss_parts::count(game.profile->state, boss, part);
  const Value names = boss_parts::config()["part_names"];
  Panel& slot = named("BossPart_" + boss + "_" + part, count ? slip(row, at, warm_glass::CREAM, 12, warm_glass::GILT, 2) : well(row, at, 12, 0.12));
  slot.pointer = Pointer::PASS;
  slot.tip = exact(boss_parts::part_name(boss, part) + (count ? "" : "\n" + Text("Not found yet").shown()));
  PictureArea& icon = game.picture(slot, boss_parts::icon_path(boss, part), {6, 6, SLOT - 12, SLOT - 12});
  if (count) {
    icon.shadow = rgb(0x2a1d3c, 0.34);
  } else {
    icon.material = materials::grey(0.55);
    Label& unknown = game.heading(slot, exact("?"), {Vec2(), slot.size}, 26, WHITE).aligned(Across::CENTRE);
    unknown.outline = rgb(0x4c5257);
    unknown.outline_width = 3;
  }
  if (count > 1) add_count(game, slot, count);
  Label& caption = game.label(row, english(names[part].text(text::words_from_id(part))), {x - 5, at.bottom() + 1, SLOT + 10, places.caption}, 13, count ? Game::INK : Game::INK_MUTED).aligned(Across::CENTRE, places.lines > 1 ? Down::TOP : Down::MIDDLE);
  thai_wrap::fit(caption, game.print(13), 9, places.lines);
}

void add_row(Game& game, Node& page, const Value& line, float y) {
  const std::string &boss = line["boss"].text(), &stage = line["stage_id"].text();
  const Plan& places = plan(game);
  const Value parts = boss_parts::parts();
  const int held = int(line["pieces"].whole()), all = int(parts.size());
  const Rect at{10, y, book_frame::PAGE.width - 20, places.high};
  Panel& row = named("BossPartsRow_" + boss, held == all ? glowing(page, at, 14, 7) : slip(page, at, rgb(0xfffaf0, 0.9), 14, WHITE.alpha(0.9), 1));
  ui_backdrop::add(row, places.face, ui_backdrop::boss_path(stage, true), 12);
  thai_wrap::fit(game.heading(row, english(line["name"].text()), places.name, 18).aligned(Across::LEFT), 18, 12, 1);
  game.label(row, names::stage(game, stage), places.stage, 13, Game::INK_MUTED).aligned(Across::LEFT);
  game.heading(row, fill(exact("%d / %d"), held, all), places.count, 17, held == all ? lit(warm_glass::GOOD_INK) : Game::INK).aligned(Across::LEFT);
  progress_bar(row, places.bar, double(held) / all, held == all ? HONEY : rgb(0x62b277));
  float x = places.slots;
  for (const Value& part : parts.items()) {
    add_slot(game, row, boss, part.text(), x);
    x += SLOT_PITCH;
  }
  Rect chip_at = places.chip;
  for (const Value& set : line["sets"].items()) {
    const bool active = set["active"].flag();
    Panel& chip = slip(row, chip_at, active ? rgb(0xdcf1df) : rgb(0xefebe2), 9);
    const Text words = exact(fill("%d parts", set["pieces"].whole()).shown() + "   " + Text(english(set["label"].text())).shown());
    Label& label = game.label(chip, words, {12, 0, chip_at.width - 24, chip_at.height}, 15, active ? lit(warm_glass::GOOD_INK) : Game::INK_MUTED).aligned(Across::LEFT);
    if (active) label.set_font(ui_fonts::bold());
    thai_wrap::fit(label, game.print(15), 10, 1);
    chip_at.y += places.chip_pitch;
  }
}

}  // namespace

void open(Game& game) {
  game.menu_route("collection", [&game] { open(game); });
  Panel& body = named("BossPartsCollection", book_frame::open(game, "Boss Parts"));
  Panel& page = sheet(body, book_frame::PAGE, 18);
  const Value lines = boss_parts::set_lines(game.profile->state);
  SeenRows& list = named("BossPartsList", page.add<SeenRows>());
  list.place({0, 4, page.size.x, page.size.y - 8});
  list.clip_radius = 14;
  list.show(int(lines.size()), [pitch = plan(game).high + APART](int) { return pitch; }, [&game, lines](Control& row, int which) { add_row(game, row, lines[which], 5); });
}

}  // namespace boss_parts_page
