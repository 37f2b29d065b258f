// A guild's panel: its members around the camp, and the boss of the week.
#include "engine/controls/scroll.h"
#include "game/look/claim_glow.h"
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

const std::string FOX = "assets/ui/guild_v0821/fox.png", SELECT = "assets/ui/worldboss/select/", SIGNS = "assets/ui/glass_ink_v085/actions/";
constexpr Color LAVENDER = rgb(0x6a58a8), AMBER = rgb(0x8a6414);

// ---- the frame of all its pages ----

Panel& frame(Game& game, int open) {
  Panel& body = game.open_modal("GUILD", 666, 1180, false);
  pill(game, body, {190, 24, 128, 32}, exact("Sunny Foxes"), rgb(0xfff3d6), rgb(0x9a5a12), 16);
  Button& refresh = game.button(body, "Refresh", {930, 18, 124, 40}, {}, 16);
  refresh.icon = pictures::load(SIGNS + "refresh.png"), refresh.icon_width = 22, refresh.icon_gap = 7;
  Panel& sheet = ::sheet(body, {18, 112, 1144, 538}, 18);
  BoxStyle paper = sheet.style;
  if (!warm_glass::DARK) paper.fill = rgb(0xfffbf2, 0.9);
  sheet.style = paper;
  tabs(game, body, {40, 70, 1000, 43}, {
      {both("Guild info", "ข้อมูลกิลด์"), FOX}, {both("Members", "สมาชิก"), SIGNS + "members.png"}, {both("Quests", "เควส"), SIGNS + "gift.png"},
      {both("Skills", "สกิล"), SIGNS + "talent.png"}, {both("Boss", "บอส"), BASE + "boss.png", WAITS}, {both("Requests", "คำขอ"), BASE + "crew.png", WAITS}}, open, {});
  return sheet;
}

// ---- members ----

struct Member { const char *id, *hero, *power, *damage; bool here; };

void role_chip(Game& game, Node& parent, Vec2 at, int rank, bool centred) {
  const Text names[] = {both("Leader", "หัวหน้า"), both("Vice-leader", "รองหัวหน้า"), both("Member", "สมาชิก")};
  const uint32_t fills[] = {0xf6dc92, 0xe2d8fb, 0xeef1f3}, inks[] = {0x7a5200, 0x5b489c, 0x697277};
  float width = text_width(names[rank], ui_fonts::bold(), 13) + 20;
  pill(game, parent, {at.x - (centred ? width / 2 : 0), at.y, width, 21}, names[rank], rgb(fills[rank]), rgb(inks[rank]), 13);
}
void presence_line(Game& game, Node& parent, Vec2 at, bool here, bool centred) {
  Text words = here ? both("Online", "ออนไลน์") : both("Offline", "ออฟไลน์");
  float width = text_width(words, ui_fonts::regular(), 13) + 15, x = at.x - (centred ? width / 2 : 0);
  parent.add<Drawing>([=](Canvas& canvas) { canvas.disc({x + 4.5f, at.y + 9}, 4.5f, here ? rgb(0x6cc58a) : rgb(0xb3babe)); });
  game.label(parent, words, {x + 15, at.y, 90, 18}, 13, inked(here ? rgb(0x3f8a58) : Game::INK_MUTED)).aligned(Across::LEFT);
}
std::string stats(const Member& who) {
  std::string muted = warm_glass::DARK ? "#a9a39a" : "#697277", gold = warm_glass::DARK ? "#f0c05a" : "#a8720c";
  return "[color=" + muted + "]CP[/color] [color=" + gold + "][b]" + who.power + "[/b][/color]   [color=" + muted + "]Boss dmg[/color] [b]" + who.damage + "[/b]";
}

BoxStyle card_style(int rank) {
  const uint32_t fills[] = {0xfff8e2, 0xf8f6ff, 0xffffff}, rims[] = {0xf0c65c, 0xcdbcf6, 0xffffff};
  BoxStyle style = BoxStyle::flat(dyed(rgb(fills[rank], 0.97)), 18);
  style.border = warm_glass::DARK ? rgb(rims[rank], rank == 2 ? 0.3 : 0.8) : rgb(rims[rank]), style.border_width = 2;
  style.shadow = rank ? rgb(0x3b3f52, 0.3) : rgb(0xb9791c, 0.5), style.shadow_size = rank ? 9 : 16, style.shadow_offset = {0, 4};
  style.sheen = warm_glass::DARK ? 0.06f : 0;
  return style;
}

void leader(Game& game, Node& chart, const Member& who) {
  Panel& card = chart.add<Panel>(card_style(0));
  card.place({358, 12, 400, 108});
  mark_presence(hero_face(game, card, {58, 54}, 42, who.hero, rgb(0xf5c65c)), who.here);
  card.add<Drawing>([](Canvas& canvas) {  // a crown, a little aslant
    canvas.push(Transform::of({27, 10}, -0.42, {1, 1}));
    for (auto [grow, color] : {std::pair(2.2f, rgb(0xa8690f)), std::pair(0.0f, rgb(0xffd24d))}) {
      const Vec2 crown[] = {{-15 - grow, 8 + grow}, {-17 - grow, -7 - grow}, {-8, 0 - grow * 0.6f}, {0, -12 - grow * 1.3f}, {8, 0 - grow * 0.6f}, {17 + grow, -7 - grow}, {15 + grow, 8 + grow}};
      canvas.polygon(crown, color);
    }
    canvas.rect({-14, 4, 28, 3}, rgb(0xfff0b0));
    canvas.disc({0, -1}, 2.6f, rgb(0xff6f86)), canvas.disc({-9, 2}, 2, rgb(0x62bdf0)), canvas.disc({9, 2}, 2, rgb(0x62bdf0));
    canvas.pop();
  });
  Label& name = bold(game, card, exact(who.id), {116, 10, 150, 32}, 24);
  role_chip(game, card, {116 + text_width(name.text, name.font(), 24) + 12, 16}, 0, false);
  pill(game, card, {336, 12, 50, 24}, both("You", "คุณ"), rgb(0xffe9a8), rgb(0x8a6212), 14);
  presence_line(game, card, {116, 43}, true, false);
  game.rich_label(card, exact(stats(who)), {116, 68, 280, 24}, 15);
}

void member(Game& game, Node& chart, Vec2 at, const Member& who, int rank) {
  Button& card = game.button(chart, Text(), {at, {212, 212}}, {});
  warm_glass::color_button(card, card_style(rank), 0.3, 0.03);
  mark_presence(hero_face(game, card, {106, 44}, 34, who.hero, rank == 1 ? rgb(0xcdbcf6) : WHITE), who.here);
  bold(game, card, exact(who.id), {8, 81, 196, 24}, 18, Game::INK, Across::CENTRE);
  role_chip(game, card, {106, 106}, rank, true);
  presence_line(game, card, {106, 130}, who.here, true);
  game.rich_label(card, exact("[center]" + stats(who)), {4, 150, 204, 20}, 13);
  // What the leader may do is written small on the card's foot; under the pointer it becomes a button.
  card.add<Drawing>([](Canvas& canvas) { canvas.line({14, 176}, {198, 176}, 1, warm_glass::DARK ? WHITE.alpha(0.14) : rgb(0x6b5431, 0.16)); });
  const std::pair<Text, float> actions[] = {{both("Make leader", "ยกหัวหน้า"), 78}, {rank == 1 ? both("Remove vice", "ถอดรอง") : both("Make vice", "ตั้งรอง"), 74}, {both("Remove", "เตะออก"), 52}};
  for (float x = 4; const auto& [caption, width] : actions) {
    Button& action = game.button(card, caption, {x, 178, width, 29}, {}, 13);
    action.asks_for_room = false;
    BoxStyle none = BoxStyle::flat(CLEAR, 9);
    action.set_style(Look::NORMAL, none);
    action.icon = Picture();
    action.set_ink(Look::NORMAL, inked(width == 52 ? rgb(0xb4523f) : rgb(0x5d666b)));
    x += width;
  }
}

void lines(Node& chart) {
  chart.add<Drawing>([](Canvas& canvas) {
    auto joint = [&](float top, float row, int count) {
      float half = (count - 1) * 113.0f;
      for (auto [width, color, down] : {std::tuple(9.0f, warm_glass::DARK ? rgb(0x2a241c) : rgb(0xfffaf0), 0.0f), std::tuple(4.0f, rgb(0xecbd55), 0.0f)}) {
        canvas.line({558, top + down}, {558, row - 20 + down}, width, color);
        canvas.line({558 - half, row - 20 + down}, {558 + half, row - 20 + down}, width, color);
        for (int i = 0; i < count; i++) canvas.line({558 - half + 226 * i, row - 20 + down}, {558 - half + 226 * i, row + down}, width, color);
      }
    };
    joint(120, 156, 2), joint(368, 412, 5);
  });
}

void members(Game& game) {
  Panel& sheet = frame(game, 1);
  // The camp, running out into the paper below: a guild is a place before it is a list.
  PictureArea& camp = sheet.add<PictureArea>(pictures::load(warm_glass::DARK ? "assets/art_v0827/night.png" : "assets/art_v0827/noon.png"), Canvas::STRETCH);
  camp.place({2, 2, 1140, 400});
  Vec2 whole = (*camp.picture).size();
  camp.picture = (*camp.picture).part({whole * Vec2(0.12f, 0.16f), whole * Vec2(0.76f, 0.474f)});
  camp.material = Material::of("guild_camp", "", R"(
    vec2 q = abs(uv - vec2(0.5, 0.5)) * vec2(1140.0, 400.0) - vec2(570.0, 200.0) + 16.0;
    float corner = uv.y < 0.5 ? length(max(q, 0.0)) - 16.0 : -1.0;
    return vec4(mix(color.rgb, vec3(1.0, 0.98, 0.9), 0.16), color.a * (1.0 - smoothstep(0.55, 1.0, uv.y)) * clamp(0.5 - corner, 0.0, 1.0));)");
  Scroll& scroll = named("GuildMembers", sheet.add<Scroll>());
  scroll.place({10, 4, 1124, 530});
  scroll.bar = Scroll::NEVER;  // the cut row says that there is more
  Control& chart = scroll.content();
  chart.size = {1116, 900};
  lines(chart);
  leader(game, chart, {"Mali", "jane", "48,215", "3.42m", true});
  member(game, chart, {339, 156}, {"Nok", "saki", "62,480", "5.10m", true}, 1);
  member(game, chart, {565, 156}, {"Tan", "kenny", "44,930", "2.87m", false}, 1);
  const Member others[] = {{"Ploy", "joy", "39,700", "2.04m", true}, {"Beam", "lucas", "37,115", "1.88m", true}, {"Fern", "emily", "35,260", "1.61m", false},
                           {"Arm", "max", "31,840", "940k", true}, {"Mint", "rose", "28,405", "0", false}};
  for (float x = 0; const Member& who : others) member(game, chart, {x, 412}, who, 2), x += 226;
  Panel& count = slip(sheet, {858, 12, 272, 30}, rgb(0xfffaf0, 0.92), 15, WHITE, 1);
  game.label(count, exact("Members 14 / 20  ·  Online 9"), {0, 0, 272, 30}, 15, Game::INK).aligned(Across::CENTRE);
}

// ---- the boss ----

struct Tier { const char *damage, *crystals; std::pair<const char*, const char*> items[2]; enum { TAKEN, CLAIM, NEXT, AHEAD } state; };
const Tier TIERS[] = {{"5m", "50", {{"coin", "5K"}, {"iron", "20"}}, Tier::TAKEN}, {"20m", "100", {{"coin", "10K"}, {"iron", "40"}}, Tier::CLAIM},
                      {"50m", "180", {{"coin", "20K"}, {"iron", "80"}}, Tier::NEXT}, {"100m", "300", {{"coin", "40K"}, {"ticket", "3"}}, Tier::AHEAD}};

void track(Game& game, Panel& sheet) {
  Panel& area = named("GuildBossTrack", slip(sheet, {12, 12, 1120, 190}, rgb(0xf4eefe), 16, WHITE, 1.5f));
  game.label(area, both("Guild damage this week", "ดาเมจรวมกิลด์สัปดาห์นี้"), {20, 12, 260, 22}, 15, Game::INK_MUTED).aligned(Across::LEFT);
  game.heading(area, exact("34.6m"), {20, 32, 240, 54}, 46, inked(rgb(0x5a3fa8)));
  game.rich_label(area, exact("Next tier [b][color=#8a6414]50m[/color][/b] · 15.4m to go"), {20, 92, 260, 22}, 15);
  pill(game, area, {20, 124, 112, 26}, exact("Joined 9/14"), rgb(0xe2d8fb), LAVENDER, 14);
  pill(game, area, {138, 124, 128, 26}, exact("Resets in 3 days"), WHITE, rgb(0x697277), 14);
  const float left = 360, right = 1036, step = (right - left) / 3, at = left + step + step * 14.6f / 30;
  area.add<Drawing>([=](Canvas& canvas) {
    canvas.box(BoxStyle::flat(rgb(0x6a58a8, 0.2), 5), {left, 38, right - left, 10});
    BoxStyle full = BoxStyle::flat(rgb(0xa58bf0), 5);
    full.sheen = 0.5f;
    canvas.box(full, {left, 38, at - left, 10});
    soft_spot(canvas, {at, 43}, {17, 17}, rgb(0xc9b5ff, 0.9));
  });
  for (int i = 0; i < 4; i++) {
    const Tier& tier = TIERS[i];
    const float x = left + step * i;
    bool reached = tier.state <= Tier::CLAIM, next = tier.state == Tier::NEXT;
    bold(game, area, exact(tier.damage), {x - 50, 6, 100, 20}, 16, reached ? rgb(0x5a3fa8) : next ? AMBER : Game::INK_MUTED, Across::CENTRE);
    Panel& card = slip(area, {x - 74, 66, 148, reached ? 112.f : 76.f}, reached ? rgb(0xe9e0ff) : next ? rgb(0xfff3d0) : WHITE.alpha(0.7), 13, next ? rgb(0xf0c65c) : WHITE, next ? 2 : 1);
    if (tier.state == Tier::AHEAD) card.tint = WHITE.alpha(0.75);
    game.picture(card, CRYSTAL, {34, 7, 30, 30});
    bold(game, card, exact(tier.crystals), {68, 7, 70, 30}, 19, rgb(0x6a3fb5));
    for (float ix = 8; auto [item, amount] : tier.items) {
      Panel& one = slip(card, {ix, 42, 64, 26}, WHITE, 13);
      game.picture(one, "assets/items/materials/" + std::string(item) + ".png", {5, 3, 20, 20});
      bold(game, one, exact(amount), {27, 0, 34, 26}, 14, rgb(0x5d5270));
      ix += 68;
    }
    if (reached) {
      bool taken = tier.state == Tier::TAKEN;
      Button& claim = game.button(card, english(taken ? "Claimed" : "Claim"), {8, 74, 132, 31}, {}, 16);
      claim.disabled = taken;
    }
    area.add<Drawing>([=](Canvas& canvas) {
      if (next) soft_spot(canvas, {x, 43}, {28, 28}, rgb(0xffc94a, 0.9));
      canvas.disc({x, 43}, 15, WHITE);
      canvas.disc({x, 43}, 12, reached ? rgb(0x9a7fe6) : next ? rgb(0xfff3d0) : rgb(0xe6e2ee));
      if (next) canvas.ring({x, 43}, 10.5f, 3, rgb(0xf0b93c)), canvas.disc({x, 43}, 4, rgb(0xf0b93c));
      const Vec2 tick[] = {{x - 5, 43.5f}, {x - 1.2f, 47.2f}, {x + 5.6f, 39.4f}};
      if (reached) canvas.lines(tick, 3, WHITE);
    });
    if (tier.state == Tier::AHEAD) game.picture(area, BASE + "lock_grey.png", {x - 9, 34, 18, 18});
  }
}

void boss_card(Game& game, Panel& sheet) {
  Panel& card = named("GuildBossCard", slip(sheet, {12, 214, 452, 312}, rgb(0x2b1a55), 16, rgb(0xcdbcf6), 2));
  // Three faces to choose from, and below them the chosen one: words at the left, the figure at the right, nothing on a face.
  struct Choice { const char* id; Text name; uint32_t colour; Vec2 focus; };
  const Choice choices[] = {{"gatetitan", both("Golem", "โกเลม"), 0xa89c88, {0.62f, 0.2f}}, {"gatequeen", both("Gate Queen", "เกตควีน"), 0x6b5aa8, {0.67f, 0.26f}}, {"voiddragon", both("Dragon", "มังกร"), 0xc98f87, {0.63f, 0.36f}}};
  painted_window(card, {3, 72, 446, 237}, SELECT + "gatequeen.jpg", {0.72f, 0}, {.rim = 0, .zoom = 1.48f, .colour = 1.08f, .light = 1.08f, .foot = 0.35f});
  Control& dusk = card.add<Control>();  // cut to the card's corners
  dusk.place({3, 72, 446, 237});
  dusk.clips = true, dusk.clip_radius = 14;
  dusk.add<Drawing>([](Canvas& canvas) {
    const Color deep = rgb(0x1d0f40, 0.8), half = rgb(0x1d0f40, 0.5), none = rgb(0x1d0f40, 0);
    canvas.gradient({0, 0, 211, 237}, deep, half, half, deep);
    canvas.gradient({211, 0, 80, 237}, half, none, none, half);
  });
  for (float x = 10; const Choice& choice : choices) {
    bool on = choice.id == std::string_view("gatequeen");
    Panel& tile = slip(card, {x, 10, 138, 54}, rgb(choice.colour), 12, on ? rgb(0xf5c65c) : WHITE.alpha(0.45), on ? 3 : 1.5f);
    painted_window(tile, {2, 2, 134, 50}, SELECT + choice.id + ".jpg", choice.focus, {.radius = 10, .rim = 0, .zoom = 3.1f, .colour = on ? 1 : 0.45f, .light = on ? 1.08f : 0.8f, .foot = 0.55f});
    on_art::words(game, tile, choice.name, {10, 30, 120, 20}, 14);
    if (!on) game.picture(tile, BASE + "lock_grey.png", {8, 7, 18, 18});
    x += 146;
  }
  on_art::words(game, card, exact("Violetta"), {16, 78, 210, 32}, 25);
  game.label(card, "Queen of the Dimension Gate", {16, 107, 230, 18}, 13, rgb(0xe0d4ff)).aligned(Across::LEFT);
  struct Level { const char *level, *state; int kind; };
  const Level levels[] = {{"Lv.1", "Crystals x1", 0}, {"Lv.2", "Crystals x1.25", 0}, {"Lv.3", "Selected", 1}, {"Lv.4", "Guild Lv.8", 2}, {"Lv.5", "Guild Lv.10", 2}};
  for (float y = 130; const Level& level : levels) {
    Panel& row = slip(card, {14, y, 216, 25}, level.kind == 1 ? rgb(0xfff1cc) : level.kind ? rgb(0xffffff, 0.1) : rgb(0xffffff, 0.2), 9, level.kind == 1 ? rgb(0xf0c65c) : CLEAR, 2);
    bold(game, row, exact(level.level), {12, 0, 60, 25}, 15, level.kind == 1 ? rgb(0x5a3c08) : rgb(0xf6f0ff, level.kind ? 0.6 : 1)).ink = level.kind == 1 ? rgb(0x5a3c08) : rgb(0xf6f0ff, level.kind ? 0.6 : 1);
    game.label(row, english(level.state), {78, 0, 126, 25}, 13, level.kind == 1 ? rgb(0x8a6414) : level.kind ? rgb(0xffb0b4) : rgb(0xd8caff)).aligned(Across::RIGHT);
    y += 28;
  }
  game.picture(card, CRYSTAL, {14, 279, 22, 22});
  game.label(card, exact("60 seconds · 2 tries a day"), {40, 279, 190, 22}, 14, rgb(0xf1eaff)).aligned(Across::LEFT);
  Label& fixed = bold(game, card, exact("This week: Lv.3, fixed until the weekly reset"), {258, 268, 180, 36}, 13, rgb(0xffe3a0), Across::RIGHT);
  fixed.wrap = true, fixed.ink = rgb(0xffe3a0), fixed.outline = rgb(0x1d0f40, 0.8), fixed.outline_width = 2;
}

void ranking(Game& game, Panel& sheet) {
  Panel& area = named("GuildBossRanking", slip(sheet, {476, 214, 376, 312}, WHITE.alpha(0.86), 16, WHITE, 1.5f));
  bold(game, area, both("Top damage in the guild", "ผู้ทำดาเมจสูงสุดในกิลด์"), {18, 10, 300, 26}, 17);
  struct Row { const char *name, *hero, *damage; float share; };
  const Row rows[] = {{"Nok", "saki", "5.10m", 1}, {"Mali", "jane", "3.42m", 0.67f}, {"Tan", "kenny", "2.87m", 0.56f}, {"Ploy", "joy", "2.04m", 0.4f}, {"Beam", "lucas", "1.88m", 0.37f}, {"Fern", "emily", "1.61m", 0.32f}};
  const uint32_t medals[] = {0xf3c64a, 0xc6d0d9, 0xe2a67a};
  for (int i = 0; i < 6; i++) {
    const Row& row = rows[i];
    bool mine = i == 1;
    Panel& line = slip(area, {10, 42.f + 44 * i, 356, 41}, mine ? rgb(0xfff1cc) : i % 2 ? WHITE.alpha(0.0) : rgb(0xf4eefe, 0.75), 12, mine ? rgb(0xf0c65c) : CLEAR, mine ? 2 : 0);
    line.add<Drawing>([=](Canvas& canvas) {
      canvas.disc({22, 20.5f}, 13, i < 3 ? rgb(medals[i]) : rgb(0xe9e6ef));
      if (i < 3) canvas.ring({22, 20.5f}, 11, 1.5f, WHITE.alpha(0.7));
      canvas.box(BoxStyle::flat(rgb(0x6a58a8, 0.13), 3.5f), {86, 29, 190, 7});
      BoxStyle share = BoxStyle::flat(rgb(0xa58bf0), 3.5f);
      canvas.box(share, {86, 29, 190 * row.share, 7});
    });
    bold(game, line, fill(exact("%d"), i + 1), {9, 7, 26, 26}, 15, i < 3 ? rgb(0x5a3c20) : rgb(0x77727f), Across::CENTRE);
    hero_face(game, line, {60, 20.5f}, 17, row.hero);
    bold(game, line, exact(row.name), {86, 4, 160, 22}, 16);
    bold(game, line, exact(row.damage), {276, 0, 70, 41}, 17, rgb(0x5a3fa8), Across::RIGHT);
  }
}

void mine(Game& game, Panel& sheet) {
  Panel& area = named("GuildBossMine", slip(sheet, {864, 214, 268, 312}, WHITE.alpha(0.86), 16, WHITE, 1.5f));
  hero_face(game, area, {42, 44}, 28, "jane", rgb(0xf5c65c));
  game.label(area, both("My damage", "ดาเมจของฉัน"), {82, 12, 160, 20}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  game.heading(area, exact("3.42m"), {82, 30, 170, 40}, 33);
  float y = 84;
  auto row = [&](Text words) {
    game.label(area, std::move(words), {18, y, 130, 30}, 15, Game::INK_MUTED).aligned(Across::LEFT);
    area.add<Drawing>([y](Canvas& canvas) { canvas.line({18, y + 31}, {250, y + 31}, 1, rgb(0x6b5431, 0.13)); });
    return y += 33, y - 33;
  };
  float at = row(both("Rank in guild", "อันดับในกิลด์"));
  pill(game, area, {176, at + 2, 74, 26}, exact("Rank 2"), rgb(0xffe9a8), rgb(0x7a5200), 15);
  at = row(both("Last attempt", "ครั้งล่าสุด"));
  bold(game, area, exact("1.18m"), {150, at, 100, 30}, 17, Game::INK, Across::RIGHT);
  at = row(both("Tries today", "สิทธิ์วันนี้"));
  area.add<Drawing>([at](Canvas& canvas) {
    canvas.disc({196, at + 15}, 6, rgb(0xf0b93c)), canvas.disc({180, at + 15}, 6, rgb(0xf0b93c));
  });
  bold(game, area, exact("2/2"), {150, at, 100, 30}, 17, Game::INK, Across::RIGHT);
  at = row(both("Boss", "บอส"));
  bold(game, area, exact("Open · Lv.3"), {110, at, 140, 30}, 17, rgb(0x2f8a4a), Across::RIGHT);
  Button& go = game.button(area, fill("Challenge / %d left", 2), {14, 230, 240, 68}, {}, 21);
  warm_glass::gold_button(go);
  go.icon = pictures::load(BASE + "missions.png"), go.icon_width = 34, go.icon_gap = 10, go.icon_shadow = icon_visual::SHADOW;
}

void boss(Game& game) {
  Panel& sheet = frame(game, 4);
  track(game, sheet), boss_card(game, sheet), ranking(game, sheet), mine(game, sheet);
}

}  // namespace

SNAP_SKETCH("art_guild") { members(lobby(page)); }
SNAP_SKETCH("art_guild_dark") { members(lobby(page, "honey_dark")); }
SNAP_SKETCH("art_guild_boss") { boss(lobby(page)); }
