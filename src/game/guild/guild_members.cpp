#include "game/guild/guild_members.h"
#include <algorithm>
#include "base/maths.h"
#include "game/goods/hero_face.h"
#include "game/goods/staff_tag.h"
#include "game/guild/guild_kit.h"
#include "game/hub/game.h"
#include "game/look/camp_corner.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/online/first_setup.h"
#include "game/rules/combat_power.h"
#include "game/rules/game_clock.h"
#include "game/rules/guild_rules.h"

namespace guild_members {
namespace {

using guild_kit::Viewer;
using guild_rules::Right;

constexpr float WIDE = 1116, MIDDLE = WIDE / 2, LEADERS_ROW = 156, REQUEST_HIGH = 84;

// A member's card, and what one may do with them at its foot. On a phone the face lies beside the words.
struct Cards {
  Vec2 size;
  size_t in_a_row;
  float apart, foot;
  int print;
  bool lie;
  float step() const { return size.x + apart; }
};
constexpr Cards STANDING{{212, 212}, 5, 14, 36, 13, false}, LYING{{364, 164}, 3, 12, 52, 18, true};
const Cards& cards(const Game& game) { return game.is_small() ? LYING : STANDING; }

// ---- one card ----

BoxStyle card_style(const std::string& role) {
  const bool leads = role == "leader", vice = role == "vice";
  BoxStyle style = BoxStyle::flat(dyed(leads ? rgb(0xfff8e2, 0.97) : vice ? rgb(0xf8f6ff, 0.97) : WHITE.alpha(0.97)), 18);
  const Color rim = leads ? rgb(0xf0c65c) : vice ? rgb(0xcdbcf6) : WHITE;
  style.border = warm_glass::DARK ? rim.alpha(leads || vice ? 0.8 : 0.3) : rim;
  style.border_width = 2;
  warm_glass::cast_shadow(style, warm_glass::Height::PANEL);
  return style;
}

std::string facts(const Value& guild, const Value& member, const Viewer& me, bool own) {
  const Value& power = member[member.has("power") ? "power" : "cp"];
  const std::string strength = own ? combat_power::text(me.power) : power.is_none() ? "-" : combat_power::text(power.whole());
  return guild_kit::power_markup(strength) + "   " + guild_kit::muted(both("Boss dmg", "ดาเมจบอส").shown()) + " [b]" +
         format::compact(guild_rules::boss_damage(guild, member["name"].text())) + "[/b]";
}

Label& add_name(Game& game, Control& card, const Value& member, Rect at, int size) {
  Label& name = game.heading(card, exact(member["name"].text()), at, size);
  name.align_down = Down::MIDDLE;
  name.ellipsis = true;
  return name;
}

void add_face(Game& game, Control& card, Vec2 at, float radius, const Value& member, const std::string& hero, Color ring) {
  Control& face = hero_face(game, card, at, radius, hero, ring, member["name"].text());
  if (member["online"].kind() == Value::FLAG) mark_presence(face, member["online"].flag());
}

void add_crown(Control& card) {
  card.add<Drawing>([](Canvas& canvas) {
    canvas.push(Transform::of({27, 10}, -0.42, {1, 1}));
    for (auto [grow, color] : {std::pair(2.2f, rgb(0xa8690f)), std::pair(0.0f, rgb(0xffd24d))}) {
      const Vec2 crown[] = {{-15 - grow, 8 + grow}, {-17 - grow, -7 - grow}, {-8, 0 - grow * 0.6f}, {0, -12 - grow * 1.3f}, {8, 0 - grow * 0.6f}, {17 + grow, -7 - grow}, {15 + grow, 8 + grow}};
      canvas.polygon(crown, color);
    }
    canvas.rect({-14, 4, 28, 3}, rgb(0xfff0b0));
    canvas.pop();
  });
}

void add_leader(Game& game, Control& row, const Value& guild, const Value& member, const Viewer& me) {
  const bool own = member["id"].id() == me.id;
  Control& card = named("GuildMember_" + member["id"].id(), guild_kit::person(game, row, {MIDDLE - 200, 12, 400, 108}, member, card_style("leader"), own));
  add_face(game, card, {58, 54}, 42, member, own ? me.hero : member["hero"].text(), guild_kit::NEXT);
  add_crown(card);
  Label& name = add_name(game, card, member, {116, 10, 170, 32}, 22);
  staff_tag::mark(game, name, member["tag"]);
  const float written = std::min(name.size.x, text_width(name.text, name.font(), name.text_size));
  guild_kit::role_chip(game, card, {name.position.x + written + 10, 16}, "leader");
  guild_kit::presence(game, card, {116, 43}, member["online"]);
  game.rich_label(card, exact(facts(guild, member, me, own)), {116, 68, 276, 24}, game.print(15));
  if (own) pill(game, card, {338, game.is_small() ? 42 : 78, 50, 22}, both("You", "คุณ"), rgb(0xffe9a8), rgb(0x8a6212), 13);
}

struct Deed { Text caption, tip; const char* route; Value payload; bool possible = true; };

// What the one who looks may do with this member.
std::vector<Deed> deeds(const Value& guild, const Value& member, const Viewer& me) {
  const std::string role = guild_rules::role_of(guild, member);
  const Value who = dict_of("player", member["id"]);
  std::vector<Deed> all;
  if (guild_rules::may(me.role, Right::ROLES)) {
    const bool vice = role == "vice", room = vice || guild_rules::vices(guild) < guild_rules::vice_max(guild);
    all.push_back({both("Make leader", "ยกหัวหน้า"), both("Make this member the guild leader", "ยกตำแหน่งหัวหน้ากิลด์ให้สมาชิกคนนี้"), "/guild/promote", who});
    all.push_back({vice ? both("Remove vice", "ถอดรอง") : both("Make vice", "ตั้งรอง"),
                   room ? both("Vice-leaders accept join requests, remove members and edit the notice", "รองหัวหน้ากิลด์รับคำขอเข้ากิลด์ เตะสมาชิก และแก้ประกาศได้")
                        : fill(both("Vice-leaders: %d at most", "รองหัวหน้ากิลด์ได้สูงสุด %d คน"), guild_rules::vice_max(guild)),
                   "/guild/vice", dict_of("player", member["id"], "on", !vice), room});
  }
  if (guild_rules::may_remove(me.role, role)) all.push_back({both("Remove", "เตะออก"), {}, "/guild/kick", who});
  return all;
}

void add_deeds(Game& game, Control& card, const Value& guild, const Value& member, const Viewer& me) {
  const std::vector<Deed> all = deeds(guild, member, me);
  if (all.empty()) return;
  const Cards& shape = cards(game);
  const float top = shape.size.y - shape.foot;
  card.add<Drawing>([top, right = shape.size.x - 14](Canvas& canvas) { canvas.line({14, top}, {right, top}, 1, warm_glass::DARK ? WHITE.alpha(0.14) : rgb(0x6b5431, 0.16)); });
  float asked = 0, x = 4;
  for (const Deed& deed : all) asked += text_width(deed.caption, ui_fonts::bold(), shape.print) + 12;
  const float share = (shape.size.x - 8) / asked;      // of the room that each asks for
  for (const Deed& deed : all) {
    const bool removes = deed.route == std::string_view("/guild/kick");
    const float wide = (text_width(deed.caption, ui_fonts::bold(), shape.print) + 12) * share;
    Button& button = game.button(card, deed.caption, {std::exchange(x, x + wide), top + 3, wide, shape.foot - 7}, [&game, deed] { guild_kit::act(game, deed.route, deed.payload, "guild_members"); }, shape.print);
    button.name = (removes ? "GuildKick_" : deed.route == std::string_view("/guild/vice") ? "GuildVice_" : "GuildLead_") + member["id"].id();
    button.asks_for_room = false;
    button.shrinks = true;
    button.icon = Picture();
    button.set_style(Look::NORMAL, BoxStyle::flat(CLEAR, 9));
    button.set_style(Look::DISABLED, BoxStyle::flat(CLEAR, 9));
    button.set_ink(Look::NORMAL, inked(removes ? rgb(0xb4523f) : rgb(0x5d666b)));
    button.tip = deed.tip;
    button.disabled = !deed.possible;
  }
}

void add_words(Game& game, Control& card, const Value& guild, const Value& member, const Viewer& me, const std::string& role, bool own) {
  const float wide = card.size.x;
  const bool seen = member["online"].kind() == Value::FLAG;
  Label& name = add_name(game, card, member, {8, 81, wide - 16, 24}, 18);
  name.align = Across::CENTRE;
  staff_tag::mark(game, name, member["tag"]);
  guild_kit::role_chip(game, card, {wide / 2, 106}, role, true);
  guild_kit::presence(game, card, {wide / 2, 130}, member["online"], true);
  game.rich_label(card, exact("[center]" + facts(guild, member, me, own)), {4, seen ? 150.0f : 136.0f, wide - 8, 20}, 13);
}

void add_words_beside(Game& game, Control& card, const Value& guild, const Value& member, const Viewer& me, const std::string& role, bool own) {
  constexpr float LEFT = 96;
  staff_tag::mark(game, add_name(game, card, member, {LEFT, 8, card.size.x - LEFT - (own ? 64 : 8), 30}, 21), member["tag"]);
  guild_kit::presence(game, card, {LEFT, 45}, member["online"]);
  if (role == "vice") guild_kit::role_chip(game, card, {LEFT + 110, 41}, role);
  game.rich_label(card, exact(facts(guild, member, me, own)), {LEFT, 76, card.size.x - LEFT - 4, 26}, 18);
}

void add_member(Game& game, Control& row, Vec2 at, const Value& guild, const Value& member, const Viewer& me) {
  const Cards& shape = cards(game);
  const bool own = member["id"].id() == me.id;
  const std::string role = guild_rules::role_of(guild, member);
  Control& card = named("GuildMember_" + member["id"].id(), guild_kit::person(game, row, {at, shape.size}, member, card_style(role), own));
  const Vec2 face = shape.lie ? Vec2(50, 54) : Vec2(shape.size.x / 2, 44);
  add_face(game, card, face, 34, member, own ? me.hero : member["hero"].text(), role == "vice" ? rgb(0xcdbcf6) : WHITE);
  (shape.lie ? add_words_beside : add_words)(game, card, guild, member, me, role, own);
  if (own) pill(game, card, {shape.size.x - 58, 10, 48, 22}, both("You", "คุณ"), rgb(0xffe9a8), rgb(0x8a6212), 13);
  else add_deeds(game, card, guild, member, me);
}

// ---- the tree ----

struct Branch { std::vector<Value> members; float high = 0, join_from = 0; };  // lines run from there to the next row; 0: none

std::vector<Branch> grown(const Value& guild, const Cards& shape) {
  constexpr float JOINED = 44;
  Branch leader{.high = LEADERS_ROW, .join_from = 120}, vices{.high = shape.size.y + JOINED, .join_from = shape.size.y};
  std::vector<Value> others;
  for (const Value& member : guild["members"].items()) {
    const std::string role = guild_rules::role_of(guild, member);
    if (role == "leader") leader.members = {member};
    else (role == "vice" ? vices.members : others).push_back(member);
  }
  std::vector<Branch> all = {leader};
  if (!vices.members.empty()) all.push_back(vices);
  for (size_t i = 0; i < others.size(); i += shape.in_a_row)
    all.push_back({.members = {others.begin() + long(i), others.begin() + long(std::min(others.size(), i + shape.in_a_row))}, .high = shape.size.y + shape.apart});
  all.back().join_from = 0;
  return all;
}

float first_card(size_t count, const Cards& shape) { return MIDDLE - (shape.step() * float(count) - shape.apart) / 2; }

void join(Control& row, float from, float to, size_t count, float step) {
  row.add<Drawing>([from, to, count, step](Canvas& canvas) {
    const float bar = to - 20, half = float(count - 1) * step / 2;
    for (auto [width, color] : {std::pair(9.0f, dyed(rgb(0xfffaf0))), std::pair(4.0f, rgb(0xecbd55))}) {
      canvas.line({MIDDLE, from}, {MIDDLE, bar}, width, color);
      canvas.line({MIDDLE - half, bar}, {MIDDLE + half, bar}, width, color);
      for (size_t i = 0; i < count; i++) canvas.line({MIDDLE - half + step * float(i), bar}, {MIDDLE - half + step * float(i), to}, width, color);
    }
  });
}

// A guild is a place before it is a list: its camp, which runs out into the paper below.
void add_camp(Panel& sheet) {
  PictureArea& camp = sheet.add<PictureArea>(pictures::load(guild_kit::camp()), Canvas::STRETCH);
  camp.place({2, 2, 1140, 400});
  const Vec2 whole = (*camp.picture).size();
  camp.picture = (*camp.picture).part({whole * Vec2(0.12f, 0.16f), whole * Vec2(0.76f, 0.474f)});
  camp.material = Material::of("guild_camp", "", R"(
    vec2 q = abs(uv - vec2(0.5, 0.5)) * vec2(1140.0, 400.0) - vec2(570.0, 200.0) + 16.0;
    float corner = uv.y < 0.5 ? length(max(q, 0.0)) - 16.0 : -1.0;
    return vec4(mix(color.rgb, vec3(1.0, 0.98, 0.9), 0.16), color.a * (1.0 - smoothstep(0.55, 1.0, uv.y)) * clamp(0.5 - corner, 0.0, 1.0));)");
}

void add_count(Game& game, Panel& sheet, const Value& guild) {
  const Value::Items members = guild["members"].items();
  const bool known = std::any_of(members.begin(), members.end(), [](const Value& member) { return member.has("online"); });
  const int64_t here = std::count_if(members.begin(), members.end(), [](const Value& member) { return member["online"].flag(); });
  std::string words = fill(exact("%s %d / %d"), both("Members", "สมาชิก"), int64_t(guild["members"].size()), guild_rules::limit_of(guild)).shown();
  if (known) words += fill(exact("  ·  %s %d"), presence::words(true), here).shown();
  pill(game, sheet, {858, 12, 272, 30}, exact(words), rgb(0xfffaf0, 0.92), Game::INK, 15);
}

// ---- who waits to be let in ----

Text details(const Value& request) {
  std::string all;
  auto add = [&all](const std::string& part) { all += (all.empty() ? "" : "  ·  ") + part; };
  if (request.has("level")) add(format::fill("Lv.%d", request["level"].whole()));
  if (!request["country"].text().empty()) add(first_setup::country_name(request["country"].text()));
  if (!request["uid"].id().empty()) add("UID " + request["uid"].id());
  return exact(all);
}

void add_request(Game& game, Control& row, const Value& request, bool room) {
  constexpr double MILLISECONDS = 1e11;                // a time above this counts them
  const std::string id = request["id"].id();
  Control& card = named("GuildRequest_" + id, guild_kit::person(game, row, {0, 0, row.size.x, row.size.y - 8}, request, paper::slip(WHITE.alpha(0.8), 14, WHITE, 1), false));
  hero_face(game, card, {44, 38}, 27, request["hero"].text(), WHITE, request["name"].text());
  add_name(game, card, request, {84, 10, 300, 28}, 19);
  Label& about = game.label(card, details(request), {84, 40, 420, 22}, 14, Game::INK_MUTED);
  about.align_down = Down::MIDDLE;
  about.ellipsis = true;
  if (request.has("cp")) game.rich_label(card, exact(guild_kit::power_markup(combat_power::text(request["cp"].whole()))), {520, 26, 150, 24}, game.print(16));
  double created = request["created"].real(game_clock::now());
  if (created > MILLISECONDS) created /= 1000;
  game.label(card, ago(game_clock::now() - created), {670, 0, 140, 76}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
  auto answer = [&](const char* name, Text caption, float x, const char* route) -> Button& {
    return named(name + id, game.button(card, std::move(caption), game.pressable({x, 17, 130, 42}, 52),
        [&game, route, payload = dict_of("player", request["id"])] { guild_kit::act(game, route, payload, "guild_requests"); }, 16));
  };
  Button& accept = answer("GuildRequestAccept_", both("Accept", "รับเข้า"), 824, "/guild/request/accept");
  warm_glass::gold_button(accept);
  accept.disabled = !room;
  if (!room) accept.tip = both("The guild is full", "กิลด์เต็มแล้ว");
  answer("GuildRequestReject_", both("Reject", "ปฏิเสธ"), 964, "/guild/request/reject");
}

}  // namespace

void build(Game& game, Panel& sheet, const Value& status) {
  const Value guild = status["guild"];
  const Viewer me = guild_kit::viewer(game, status);
  add_camp(sheet);
  const Cards& shape = cards(game);
  const std::vector<Branch> tree = grown(guild, shape);
  SeenRows& list = named("GuildMembers", sheet.add<SeenRows>());
  list.place({10, 4, 1124, 530});
  list.bar = Scroll::NEVER;                            // the cut row says that there is more
  list.show(int(tree.size()), [tree](int which) { return tree[size_t(which)].high; }, [&game, &shape, tree, guild, me](Control& row, int which) {
    const Branch& branch = tree[size_t(which)];
    if (branch.join_from > 0) join(row, branch.join_from, branch.high, tree[size_t(which) + 1].members.size(), shape.step());
    if (which == 0) {
      for (const Value& leader : branch.members) add_leader(game, row, guild, leader, me);
      return;
    }
    const float left = first_card(branch.members.size(), shape);
    for (size_t i = 0; i < branch.members.size(); i++) add_member(game, row, {left + shape.step() * float(i), 0}, guild, branch.members[i], me);
  });
  add_count(game, sheet, guild);
}

void build_requests(Game& game, Panel& sheet, const Value& status) {
  const Value& guild = status["guild"];
  const Value requests = guild["requests"];
  const bool room = guild_rules::limit_of(guild) > int64_t(guild["members"].size());
  game.heading(sheet, both("Join requests", "คำขอเข้ากิลด์"), {20, 12, 400, 32}, 22).align_down = Down::MIDDLE;
  game.label(sheet, fill(both("%d waiting · requests expire after 7 days", "รอ %d คน · คำขอหมดอายุใน 7 วัน"), int64_t(requests.size())),
      {700, 12, 424, 32}, 15, Game::INK_MUTED).aligned(Across::RIGHT);
  float top = 54;
  if (!room) {
    guild_kit::chip(game, sheet, {20, top}, both("The guild is full: make room before accepting", "กิลด์เต็มแล้ว ต้องมีที่ว่างก่อนรับคนเพิ่ม"), rgb(0xfbe3e1), rgb(0xa2474a), 15);
    top += 36;
  }
  if (requests.empty()) {
    std::string words = both("No join requests right now.", "ยังไม่มีคำขอเข้ากิลด์").shown();
    if (guild["join_mode"].text("open") != "approval")
      words += "\n" + both("Set New members to Approval on the Guild info page to get requests.", "ตั้ง \"การรับสมาชิกใหม่\" เป็น \"ต้องอนุมัติ\" ที่หน้าข้อมูลกิลด์ เพื่อรับคำขอ").shown();
    Label& none = game.label(sheet, exact(words), {120, top + 20, 904, 120}, 19, Game::INK_MUTED).aligned(Across::CENTRE);
    none.wrap = true;
    camp_corner(game, sheet, {16, top + 150, 1116, 370 - top}, "mailbox");
    return;
  }
  std::vector<Value> all;
  for (const Value& request : requests.items()) if (request.is_dict()) all.push_back(request);
  const float below = top + REQUEST_HIGH * float(all.size()) + 24;
  if (below < 320) camp_corner(game, sheet, {16, below, 1116, 520 - below}, "mailbox", both("Requests to join your guild appear here.", "คำขอเข้ากิลด์ของคุณจะแสดงที่นี่"));
  SeenRows& list = named("GuildRequests", sheet.add<SeenRows>());
  list.place({16, top, 1116, 526 - top});
  list.show(int(all.size()), [](int) { return REQUEST_HIGH; }, [&game, all, room](Control& row, int which) { add_request(game, row, all[size_t(which)], room); });
}

Text ago(double seconds) {
  const int64_t minutes = std::max<int64_t>(0, maths::cut(seconds / 60)), hours = minutes / 60;
  if (hours < 1) return fill(both("%d min ago", "%d นาทีที่แล้ว"), std::max<int64_t>(1, minutes));
  if (hours < 24) return fill(both("%d h ago", "%d ชม.ที่แล้ว"), hours);
  return fill(both("%d days ago", "%d วันที่แล้ว"), hours / 24);
}

}  // namespace guild_members
