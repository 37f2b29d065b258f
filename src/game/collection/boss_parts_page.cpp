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

constexpr float PITCH = 100, HIGH = 92, SLOT = 62, SLOT_PITCH = 72, SLOTS_LEFT = 372, CHIP = 248;

void add_count(Game& game, Panel& slot, int64_t count) {
  Panel& badge = slip(slot, {SLOT - 27, SLOT - 19, 26, 17}, rgb(0x3b3f45, 0.9), 8);
  thai_wrap::fit(game.heading(badge, fill(exact("×%d"), count), {1, 0, 24, 17}, 11, WHITE).aligned(Across::CENTRE), 11, 7, 1);
}

void add_slot(Game& game, Panel& row, const std::string& boss, const std::string& part, float x) {
  const int64_t count = boss_parts::count(game.profile->state, boss, part);
  const Value names = boss_parts::config()["part_names"];
  Panel& slot = named("BossPart_" + boss + "_" + part, count ? slip(row, {x, 6, SLOT, SLOT}, warm_glass::CREAM, 12, warm_glass::GILT, 2) : well(row, {x, 6, SLOT, SLOT}, 12, 0.12));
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
  Label& caption = game.label(row, english(names[part].text(text::words_from_id(part))), {x - 5, 69, SLOT + 10, 18}, 13, count ? Game::INK : Game::INK_MUTED).aligned(Across::CENTRE);
  thai_wrap::fit(caption, 13, 9, 1);
}

void add_row(Game& game, Node& page, const Value& line, float y) {
  const std::string &boss = line["boss"].text(), &stage = line["stage_id"].text();
  const Value parts = boss_parts::parts();
  const int held = int(line["pieces"].whole()), all = int(parts.size());
  const Rect at{10, y, book_frame::PAGE.width - 20, HIGH};
  Panel& row = named("BossPartsRow_" + boss, held == all ? glowing(page, at, 14, 7) : slip(page, at, rgb(0xfffaf0, 0.9), 14, WHITE.alpha(0.9), 1));
  ui_backdrop::add(row, {8, 8, 76, 76}, ui_backdrop::boss_path(stage, true), 12);
  thai_wrap::fit(game.heading(row, english(line["name"].text()), {98, 8, 262, 26}, 18).aligned(Across::LEFT), 18, 12, 1);
  game.label(row, names::stage(game, stage), {98, 33, 262, 18}, 13, Game::INK_MUTED).aligned(Across::LEFT);
  game.heading(row, fill(exact("%d / %d"), held, all), {98, 54, 80, 26}, 17, held == all ? lit(warm_glass::GOOD_INK) : Game::INK).aligned(Across::LEFT);
  progress_bar(row, {156, 63, 190, 9}, double(held) / all, held == all ? HONEY : rgb(0x62b277));
  float x = SLOTS_LEFT;
  for (const Value& part : parts.items()) {
    add_slot(game, row, boss, part.text(), x);
    x += SLOT_PITCH;
  }
  float top = 6;
  for (const Value& set : line["sets"].items()) {
    const bool active = set["active"].flag();
    Panel& chip = slip(row, {at.width - CHIP - 8, top, CHIP, 25}, active ? rgb(0xdcf1df) : rgb(0xefebe2), 9);
    const Text words = exact(fill("%d parts", set["pieces"].whole()).shown() + "   " + Text(english(set["label"].text())).shown());
    Label& label = game.label(chip, words, {12, 0, CHIP - 24, 25}, 15, active ? lit(warm_glass::GOOD_INK) : Game::INK_MUTED).aligned(Across::LEFT);
    if (active) label.set_font(ui_fonts::bold());
    thai_wrap::fit(label, 15, 10, 1);
    top += 28;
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
  list.show(int(lines.size()), [](int) { return PITCH; }, [&game, lines](Control& row, int which) { add_row(game, row, lines[which], 5); });
}

}  // namespace boss_parts_page
