#include "game/guild/guild_page.h"
#include <algorithm>
#include <tuple>
#include "base/format.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "engine/controls/scroll.h"
#include "game/goods/hero_face.h"
#include "game/guild/guild_boss_page.h"
#include "game/guild/guild_finder.h"
#include "game/guild/guild_kit.h"
#include "game/guild/guild_members.h"
#include "game/guild/guild_quests.h"
#include "game/guild/guild_skills_page.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/larger_print.h"
#include "game/look/means.h"
#include "game/look/on_art.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/renewal.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/combat_power.h"
#include "game/rules/guild_rules.h"
#include "game/social/social_client.h"
#include "game/social/social_frame.h"

namespace guild_page {
namespace {

using guild_kit::Viewer;
using guild_rules::Right;

// ---- the frame of its pages ----

// What there is to do or to take, by the tab that shows it.
struct Waiting { bool quests, requests, boss; };
Waiting waiting(const Value& status) {
  const Value& guild = status["guild"];
  const bool fights = guild["boss_open"].flag() && status["remaining"]["guild"].whole() > 0;
  return {guild_quests::waits(guild), !guild["requests"].empty(), fights || guild_rules::boss_claimable(guild)};
}

struct Tab { const char* page; PageTab look; };

std::vector<Tab> tabs_for(const Value& status) {
  const Value& guild = status["guild"];
  const Waiting now = waiting(status);
  std::vector<Tab> all = {
      {"guild", {both("Guild info", "ข้อมูลกิลด์"), guild_kit::icon(guild["icon"].text())}},
      {"guild_members", {both("Members", "สมาชิก"), signs::action("members")}},
      {"guild_quests", {both("Quests", "เควส"), signs::action("gift"), [now] { return now.quests; }}},
      {"guild_skills", {both("Skills", "สกิล"), signs::action("talent")}},
      {"guild_boss", {both("Boss", "บอส"), signs::base("boss"), [now] { return now.boss; }}},
  };
  if (guild_rules::may(guild_rules::my_role(guild, status), Right::REQUESTS))
    all.push_back({"guild_requests", {both("Requests", "คำขอ"), signs::base("crew"), [now] { return now.requests; }}});
  return all;
}

// Answers the place of the open one; a page that this player has no tab for is the first.
size_t add_tabs(Game& game, Control& body, const std::string& page, const Value& status) {
  const std::vector<Tab> all = tabs_for(status);
  const auto found = std::find_if(all.begin(), all.end(), [&](const Tab& tab) { return tab.page == page; });
  const size_t open = found == all.end() ? 0 : size_t(found - all.begin());
  std::vector<PageTab> looks;
  for (const Tab& tab : all) looks.push_back(tab.look);
  tabs(game, body, guild_kit::TABS, looks, int(open), [&game, all](int chosen) { guild_kit::go(game, all[size_t(chosen)].page); });
  return open;
}

void add_name(Game& game, Control& body, const Value& guild) {
  const Text words = fill(exact("%s  Lv.%d"), guild["name"].text(), guild["level"].whole(1));
  constexpr float ICON = 28;
  const int size = game.print(16);
  const float wide = std::min(560.0f, text_width(words, ui_fonts::bold(), size) + 30 + ICON);
  Label& name = pill(game, body, {206, 24, wide, 32}, words, rgb(0xfff3d6), rgb(0x9a5a12), size);
  name.ellipsis = true;
  name.position.x += ICON;
  name.size.x -= ICON;
  game.picture(*name.parent(), guild_kit::icon(guild["icon"].text()), {8, 4, 24, 24});
}

// ---- what the leader writes to all ----

// `draft`: under which mark the new words stand until they are sent, with the notice that they were to take the place of.
struct Notice { std::string words, draft; bool editable = false; };

void show_notice(Game& game, Panel& bubble, const Notice& notice);

std::string notice_of(const Value& guild) { return text::trim(guild["notice"].text()); }

void send_notice(Game& game, const Notice& notice, const std::string& words) {
  social_frame::send_written(game, "/guild/notice", dict_of("text", words), [](Game& after) { guild_kit::go(after, "guild"); },
                             [draft = notice.draft](Game& after) { after.marks.erase(draft); });
}

// Somebody else may have written one meanwhile: it is not overwritten unread.
void save_notice(Game& game, Panel& sheet, const Notice& notice, const std::string& words) {
  const std::string newest = notice_of(SocialClient::status(game)["guild"]);
  if (newest == notice.words || newest == words) return send_notice(game, notice, words);
  const Question replaces{.title = both("Someone has written a newer notice. Replace it?", "มีคนเขียนประกาศใหม่กว่าไว้แล้ว แทนที่ไหม?"), .words = exact(newest), .yes = both("Replace", "แทนที่"), .warns = true};
  named("GuildNoticeReplaces", ask_over(game, sheet, replaces, [&game, notice, words] { send_notice(game, notice, words); }));
}

TextArea& write_notice(Game& game, Panel& bubble, const Notice& notice) {
  bubble.remove_children();
  TextArea& field = named("GuildNoticeText", bubble.add<TextArea>(both("Write a notice for your guild", "เขียนประกาศถึงสมาชิกกิลด์")));
  field.place({12, 12, 436, 104});
  field.text_size = 16;
  warm_glass::bright_field(field, 12);
  const std::string begun = game.marks[notice.draft]["words"].text(notice.words);
  field.set_text(begun);
  renewal::keep(field);
  Label& count = game.label(bubble, Text(), {18, 122, 120, 38}, 15);
  count.align_down = Down::MIDDLE;
  as(Means::CANCEL, game.button(bubble, "Cancel", {226, 122, 106, 38}, [&game, bubble = Handle(bubble), notice] {
    game.marks.erase(notice.draft);
    if (bubble) show_notice(game, *bubble, notice);
  }, 16));
  Button& save = named("GuildNoticeSave", game.button(bubble, both("Save", "บันทึก"), {340, 122, 106, 38}, [&game, field = Handle(field), notice] {
    if (field) save_notice(game, *field->above<Panel>()->above<Panel>(), notice, text::trim(field->text()));
  }, 16));
  warm_glass::gold_button(save);
  auto recount = [&count, &save](const std::string& written) {
    const size_t length = guild_rules::notice_length(written);
    count.text = fill(exact("%d / %d"), int64_t(length), int64_t(guild_rules::NOTICE_MAX));
    count.ink = length > guild_rules::NOTICE_MAX ? inked(rgb(0xa2474a)) : Game::INK_MUTED;
    save.disabled = length > guild_rules::NOTICE_MAX;
  };
  field.edited.connect(recount);
  field.edited.connect([&game, notice](const std::string& written) { game.marks.set(notice.draft, dict_of("words", written, "over", notice.words)); });
  recount(begun);
  return field;
}

void show_notice(Game& game, Panel& bubble, const Notice& notice) {
  bubble.remove_children();
  game.heading(bubble, both("Guild notice", "ประกาศกิลด์"), {16, 10, 280, 26}, 17).align_down = Down::MIDDLE;
  constexpr Rect PAPER{16, 42, 436, 118};
  constexpr float BESIDE = 14;                         // for the bar of a long one
  Scroll& paper = named("GuildNoticeWords", bubble.add<Scroll>());
  paper.place(PAPER);
  const Text written = notice.words.empty() ? both("No notice from the leader yet.", "หัวหน้ากิลด์ยังไม่ได้เขียนประกาศ") : exact(notice.words);
  Label& words = game.label(paper.content(), written, {0, 0, PAPER.width - BESIDE, 0}, game.print(16), notice.words.empty() ? Game::INK_MUTED : Game::INK);
  words.wrap = true;
  words.size.y = words.minimum().y;
  paper.content().size = {PAPER.width - BESIDE, words.size.y};
  if (notice.editable) named("GuildNoticeEdit", game.button(bubble, both("Edit", "แก้ไข"), game.is_small() ? Rect(348, 2, 100, 46) : Rect(352, 8, 96, 32), [&game, bubble = Handle(bubble), notice] {
    if (bubble) write_notice(game, *bubble, notice).take_focus();
  }, 15));
}

void add_notice(Game& game, Control& sheet, const Value& guild, const Viewer& me) {
  Value leader;
  for (const Value& member : guild["members"].items()) if (member["id"].id() == guild["leader"].id()) leader = member;
  hero_face(game, sheet, {66, 246}, 36, me.leads ? me.hero : leader["hero"].text(), guild_kit::NEXT, leader["name"].text());
  Label& who = game.label(sheet, ::fill(exact("%s\n%s"), both("Guild leader", "หัวหน้ากิลด์"), leader["name"].text()), {8, 288, 118, 60}, 15).aligned(Across::CENTRE, Down::TOP);
  thai_wrap::fit(who, 15, 10, 3);
  const Color fill = dyed(WHITE.alpha(0.92));
  sheet.add<Drawing>([fill](Canvas& canvas) {
    const Vec2 tail[] = {{118, 246}, {137, 234}, {137, 258}};
    canvas.polygon(tail, fill);
  });
  Panel& bubble = named("GuildNotice", slip(sheet, {136, 202, 460, 170}, WHITE.alpha(0.92), 16));
  const Notice notice{notice_of(guild), guild_kit::begun("notice", guild, me), guild_rules::may(me.role, Right::NOTICE)};
  const bool goes_on = game.marks.has(notice.draft) && game.marks[notice.draft]["over"].text() == notice.words;  // else a newer one is read first
  if (notice.editable && goes_on) write_notice(game, bubble, notice);
  else show_notice(game, bubble, notice);
}

// ---- the guild's column ----

void add_guild(Game& game, Control& sheet, const Value& guild) {
  painted_window(sheet, {12, 12, 584, 132}, guild_kit::camp(), {0.3f, 0.42f}, {.zoom = 1.15f, .dusk = 0.85f});
  game.picture(sheet, guild_kit::icon(guild["icon"].text()), {26, 34, 84, 84});
  on_art::words(game, sheet, exact(guild["name"].text()), {126, 26, 456, 40}, 29).ellipsis = true;
  float x = 126;
  x += guild_kit::chip(game, sheet, {x, 80}, fill(exact("Lv.%d"), guild["level"].whole(1)), rgb(0x4f5a5f), WHITE, 15) + 8;
  x += guild_kit::chip(game, sheet, {x, 80}, fill(exact("%s %d / %d"), both("Members", "สมาชิก"), int64_t(guild["members"].size()), guild_rules::limit_of(guild)), WHITE, Game::INK, 15) + 8;
  if (guild.has("power")) guild_kit::chip(game, sheet, {x, 80}, exact("CP " + combat_power::text(guild["power"].whole())), rgb(0xf6ecc8), guild_kit::POWER, 15);

  const bool top = guild["level"].whole() >= guild_rules::MAX_LEVEL;
  game.label(sheet, both("Guild EXP", "EXP กิลด์"), {20, 150, 240, 24}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
  game.label(sheet, top ? exact("MAX") : exact(format::grouped(guild["level_xp"]) + " / " + format::grouped(guild["next_xp"])), {392, 150, 200, 24}, 15, Game::INK_MUTED).aligned(Across::RIGHT);
  progress_bar(sheet, {18, 178, 576, 12}, top ? 1 : guild["level_xp"].real() / std::max(1.0, guild["next_xp"].real()), guild_kit::EXPERIENCE);
}

void add_joining(Game& game, Control& sheet, const Value& guild, const Viewer& me) {
  struct Mode { const char* id; Text caption; };
  const Mode MODES[] = {{"open", both("Join now", "เข้าได้ทันที")}, {"approval", both("Approval", "ต้องอนุมัติ")}, {"closed", both("Closed", "ปิดรับ")}};
  const bool leading = guild_rules::may(me.role, Right::JOIN_MODE);
  const std::string now = guild["join_mode"].text("open");
  game.label(sheet, both("New members", "การรับสมาชิกใหม่"), {20, 384, 300, 24}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
  float x = 18;
  for (const Mode& mode : MODES) {
    const bool chosen = mode.id == now || (&mode == MODES && now != "approval" && now != "closed");
    if (!leading && !chosen) continue;
    Button& button = named("GuildJoinMode_" + std::string(mode.id), game.button(sheet, mode.caption, {x, 412, 148, 42}, [&game, id = mode.id] {
      guild_kit::act(game, "/guild/settings", dict_of("join_mode", id), "guild");
    }, 16));
    button.icon = Picture();
    x += 156;
    if (!chosen) continue;
    warm_glass::select_button(button);
    button.pointer = Pointer::IGNORE;
    button.focusable = false;
  }
  if (!leading) game.label(sheet, both("Only the guild leader can change this", "เฉพาะหัวหน้ากิลด์เปลี่ยนได้"), {x + 4, 412, 400, 42}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
}

void add_leaving(Game& game, Panel& sheet) {
  named("GuildLeave", as(Means::LEAVE, game.button(sheet, "Leave Guild", {18, 476, 190, 46}, [&game, sheet = Handle(sheet)] {
    if (!sheet) return;
    const Question sure{.title = both("Leave this guild?", "ออกจากกิลด์นี้?"),
                        .words = both("After you leave, you can join or create a guild again in 6 hours.", "ออกแล้วจะเข้ากิลด์ใหม่หรือสร้างกิลด์ได้อีกครั้งในอีก 6 ชั่วโมง"), .yes = "Leave Guild", .warns = true};
    named("GuildLeaveConfirm", ask_over(game, *sheet, sure, [&game] { guild_kit::act(game, "/guild/leave", Value::dict(), "guild"); }));
  }, 17)));
}

// ---- the player's column ----

void add_me(Game& game, Control& sheet, const Value& guild, const Viewer& me) {
  hero_face(game, sheet, {664, 54}, 36, me.hero, guild_kit::NEXT, me.name);
  Label& name = game.heading(sheet, exact(me.name), {714, 18, 410, 36}, 26);
  name.align_down = Down::MIDDLE;
  name.ellipsis = true;
  guild_kit::role_chip(game, sheet, {714, 60}, me.role);
  struct Fact { Text caption; std::string value; float x; Color ink; };
  for (const Fact& fact : {Fact{exact("CP"), combat_power::text(me.power), 624, inked(guild_kit::POWER)},
                           Fact{both("Boss damage this week", "ดาเมจบอสสัปดาห์นี้"), format::compact(guild_rules::my_damage(guild, me.name)), 880, Game::INK}}) {
    Panel& ribbon = slip(sheet, {fact.x, 104, 248, 64}, WHITE.alpha(0.86), 14, WHITE, 1);
    game.label(ribbon, fact.caption, {14, 6, 220, 20}, 14, Game::INK_MUTED).align_down = Down::MIDDLE;
    game.heading(ribbon, exact(fact.value), {14, 26, 220, 32}, 24, fact.ink).align_down = Down::MIDDLE;
  }
}

void add_overview(Game& game, Panel& sheet, const Value& status) {
  const Value& guild = status["guild"];
  const Viewer me = guild_kit::viewer(game, status);
  add_guild(game, sheet, guild);
  add_notice(game, sheet, guild, me);
  add_joining(game, sheet, guild, me);
  add_leaving(game, sheet);
  sheet.add<Drawing>([](Canvas& canvas) { canvas.dashes({610, 18}, {610, 520}, 1.5f, 6, Game::TRACK); });
  add_me(game, sheet, guild, me);
  guild_quests::add_weekly(game, sheet, status, {624, 186, 504, 340});
}

// ---- what changes while it is open ----

// Whoever is taken in, sent away or given another role sees it at once, and so does everybody that the week's boss is open. Who may let
// others in sees that somebody asks.
class Follows : public Node {
 public:
  Follows(Game& game, Control& body, std::string page, const Value& status) : game_(game), body_(body), page_(std::move(page)), shown_(standing(status)) {}

 protected:
  void update(double) override {
    const Value& now = SocialClient::status(game_);
    if (now.is_none() || now.same_as(heard_)) return;
    heard_ = now;
    if (standing(now) == shown_) return;
    renewal::when_free(body_, [&game = game_, &body = body_, page = page_] {
      const Value newest = SocialClient::status(game);
      body.remove_children();
      draw(game, body, page, newest);
      larger_print::grow(body);
    });
  }

 private:
  using Standing = std::tuple<std::string, std::string, bool, Value>;
  static Standing standing(const Value& status) {
    const Value& guild = status["guild"];
    return {guild["id"].id(), guild_rules::my_role(guild, status), guild["requests"].empty(), list_of(guild["boss_open"], guild["boss"])};
  }

  Game& game_;
  Control& body_;
  const std::string page_;
  const Standing shown_;
  Value heard_;
};

}  // namespace

void draw(Game& game, Control& body, const std::string& page, const Value& status) {
  guild_rules::set_cooldown(status["guild_cooldown_until"].real());
  body.add<Follows>(game, body, page, status);
  if (!status["guild"].is_dict()) {
    guild_finder::draw(game, body, page);
    return;
  }
  add_name(game, body, status["guild"]);
  const size_t open = add_tabs(game, body, page, status);
  Panel& paper = named("GuildSheet", sheet(body, guild_kit::SHEET, 18));
  constexpr void (*PAGES[])(Game&, Panel&, const Value&) = {add_overview, guild_members::build, guild_quests::build, guild_skills_page::build, guild_boss_page::build, guild_members::build_requests};
  PAGES[open](game, paper, status);
}

void open(Game& game, const std::string& page) {
  social_frame::open(game, {"guild", "GUILD", {1180, 666}}, [page](Game& again) { open(again, page); },
                     [page](Game& drawn, Control& body, const Value& status) { draw(drawn, body, page, status); });
}

places::List places_here() {
  static const places::Place LIST[] = {{"guild", [](Game& game, const Value& with) { open(game, with["page"].text("guild")); },
                                        [](const Game& game) {
                                          const Waiting now = waiting(SocialClient::status(game));
                                          return now.quests || now.requests || now.boss;
                                        }}};
  return LIST;
}

}  // namespace guild_page
