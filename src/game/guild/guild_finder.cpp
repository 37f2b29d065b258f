#include "game/guild/guild_finder.h"
#include <algorithm>
#include "base/text.h"
#include "engine/controls/field.h"
#include "game/guild/guild_founding.h"
#include "game/guild/guild_kit.h"
#include "game/hub/game.h"
#include "game/look/larger_print.h"
#include "game/look/on_art.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/look/signs.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/online/server_area.h"
#include "game/rules/combat_power.h"
#include "game/rules/guild_rules.h"
#include "game/rules/player_profile.h"
#include "game/social/social_client.h"
#include "game/social/social_frame.h"

namespace guild_finder {
namespace {

using guild_kit::SHEET;

constexpr size_t RECOMMENDED = 3;

bool open_to_all(const Value& guild) { return !guild_rules::is_full(guild) && guild["join_mode"].text() != "closed"; }

ServerRequest all_guilds(Game& game) {
  return [&game] { return SocialClient::of(game).ask_in_turn("/guild/list", Value::dict()); };
}

// Whoever plays without a server waits for nobody's guild, and shall know it before they pay for one.
Text none_yet(const Game& game, Text with_others) {
  if (game.profile->online) return with_others;
  return both("You are playing without a server, so there are no other guilds.\nYour own guild has quests, skills and a weekly boss, just for you.",
              "คุณไม่ได้ต่อเซิร์ฟเวอร์ จึงไม่มีกิลด์ของคนอื่น\nกิลด์ของคุณเองมีเควส สกิล และบอสประจำสัปดาห์ให้คุณเล่นคนเดียว");
}

void sign(Button& button, const char* picture) {
  button.icon = pictures::load(signs::action(picture));
  button.icon_width = 24;
  button.icon_gap = 8;
}

// ---- joining ----

// What a press does with a guild, as far as it can be joined now. `back`: the page that shows the outcome of a request.
// `first`: nothing else on the page is as likely to be pressed.
void add_join(Game& game, Node& parent, const Value& guild, Rect at, int size, const std::string& back, bool first) {
  const std::string state = guild_rules::join_state(guild);
  const bool asked = state == "requested", possible = state == "open" || state == "approval", waits = !asked && guild_rules::cooldown_left() > 0;
  const Text caption = waits               ? fill(both("Join again in %s", "เข้ากิลด์ใหม่ได้ใน %s"), guild_rules::cooldown_clock())
                       : asked             ? both("Requested · Cancel", "ส่งคำขอแล้ว · ยกเลิก")
                       : state == "closed" ? both("Not taking members", "ปิดรับสมาชิก")
                       : state == "full"   ? both("Guild full", "กิลด์เต็มแล้ว")
                       : state == "open"   ? both("Join", "เข้าร่วม")
                                           : both("Request to join", "ขอเข้าร่วม");
  Button& button = named("GuildJoin_" + guild["id"].id(), game.button(parent, caption, at, [&game, asked, id = guild["id"], page = state == "open" ? "guild" : back] {
    social_frame::send(game, asked ? "/guild/request/cancel" : "/guild/join", dict_of("guild", id), [page](Game& after) { guild_kit::go(after, page); });
  }, size));
  button.shrinks = true;
  button.disabled = waits || !(asked || possible);
  if (asked) {
    warm_glass::color_button(button, paper::slip(rgb(0xf4f1fc), 14, rgb(0xddd3f5), 2));
    button.set_ink(Look::NORMAL, inked(guild_kit::LAVENDER));
    button.tip = both("Waiting for the leader. Press to take the request back.", "รอหัวหน้ากิลด์ตอบรับ กดเพื่อยกเลิกคำขอ");
  } else if (!button.disabled) {
    first ? warm_glass::gold_button(button) : warm_glass::on_paper(button);
  }
  if (waits) button.tip = exact(guild_rules::cooldown_text());
}

Text level(const Value& guild) { return fill(exact("Lv.%d"), guild_rules::guild_level(guild)); }

// ---- without a guild ----

void add_pick(Game& game, Control& area, const Value& guild, Rect at) {
  Panel& card = named("GuildPick_" + guild["id"].id(), slip(area, at, WHITE.alpha(0.8), 18, WHITE, 1.5f));
  game.picture(card, guild_kit::icon(guild["icon"].text()), {16, 16, 76, 76});
  Label& name = game.heading(card, exact(guild["name"].text()), {104, 14, at.width - 118, 32}, 21);
  name.align_down = Down::MIDDLE;
  name.ellipsis = true;
  const float wide = guild_kit::chip(game, card, {104, 52}, level(guild), rgb(0x4f5a5f), WHITE);
  const std::string& leader = guild["leader_name"].text();
  if (!leader.empty()) {
    Label& who = game.label(card, ::fill(exact("%s %s"), both("Leader", "หัวหน้า"), leader), {112 + wide, 52, at.width - wide - 126, 26}, 14, Game::INK_MUTED);
    who.align_down = Down::MIDDLE;
    who.ellipsis = true;
    who.tip = exact(leader);
  }
  guild_kit::member_count(game, card, {18, 106, 90, 26}, guild["count"].whole(), guild_rules::limit_of(guild));
  guild_kit::join_chip(game, card, {112, 107}, guild);
  if (guild.has("power")) {
    Label& power = game.heading(card, exact("CP " + combat_power::text(guild["power"].whole())), {at.width - 126, 106, 110, 26}, 14, inked(guild_kit::POWER)).aligned(Across::RIGHT);
    thai_wrap::fit(power, 14, 10, 1);
  }
  add_join(game, card, guild, {16, at.height - 58, at.width - 32, 44}, 17, "guild", false);
}

void draw_ways(Game& game, Control& body) {
  Panel& paper = sheet(body, SHEET, 18);
  painted_window(paper, {12, 12, 1120, 220}, guild_kit::camp(), {0.5f, 0.42f}, {.light = 1.02f, .foot = 0.3f});
  const bool waits = guild_rules::cooldown_left() > 0;
  Button& found = named("GuildCreate", game.button(paper, "Create Guild", {232, 78, 320, 88}, [&game] { guild_founding::open(game); }, 25));
  warm_glass::gold_button(found);
  found.disabled = waits;
  Panel& price = slip(paper, {332, 150, 120, 32}, WHITE, 16, warm_glass::GILT, 1);
  game.currency_amount(price, "assets/ui/imagegen_v0769/currency/cash.png", guild_rules::CREATION_COST, {16, 3, 90, 26}, 17);
  Button& find = named("GuildFind", game.button(paper, both("Find Guild", "ค้นหากิลด์"), {592, 78, 320, 88}, [&game] { guild_kit::go(game, "guild_list"); }, 25));
  warm_glass::color_button(find, paper::slip(WHITE.alpha(0.94), 18, WHITE, 2));
  sign(find, "search");
  if (waits) {
    found.tip = exact(guild_rules::cooldown_text());
    on_art::words(game, paper, exact(guild_rules::cooldown_text()), {232, 190, 680, 30}, 18, Across::CENTRE);
  }
  game.heading(paper, both("Recommended guilds", "กิลด์แนะนำ"), {20, 242, 500, 32}, 20).align_down = Down::MIDDLE;
  Control& area = named("GuildPicks", paper.add<Control>());
  area.place({16, 282, 1112, 240});
  server_area(game, area, all_guilds(game), [&game](Control& drawn, const Value& reply) { draw_recommended(game, drawn, reply["guilds"]); });
}

// ---- all of them ----

void add_detail(Game& game, Panel& card, const Value& guild) {
  card.remove_children();
  const float wide = card.size.x;
  if (guild.is_none()) {
    game.label(card, both("Pick a guild to see it here.", "เลือกกิลด์เพื่อดูรายละเอียด"), {20, 0, wide - 40, card.size.y}, 18, Game::INK_MUTED).aligned(Across::CENTRE);
    return;
  }
  game.picture(card, guild_kit::icon(guild["icon"].text()), {wide / 2 - 60, 14, 120, 120});
  Label& name = game.heading(card, exact(guild["name"].text()), {14, 138, wide - 28, 36}, 25).aligned(Across::CENTRE);
  thai_wrap::fit(name, 25, 15, 1);
  game.heading(card, level(guild), {14, 174, wide - 28, 24}, 16, Game::INK_MUTED).aligned(Across::CENTRE);
  const guild_rules::Level now = guild_rules::level_of(guild["xp"].whole());
  const bool top = now.level >= guild_rules::MAX_LEVEL;
  game.label(card, exact("EXP"), {22, 204, 80, 22}, 14, Game::INK_MUTED).align_down = Down::MIDDLE;
  game.label(card, top ? exact("MAX") : fill(exact("%s / %s"), format::compact(double(now.rest)), format::compact(double(now.need))),
      {122, 204, wide - 144, 22}, 14, Game::INK_MUTED).aligned(Across::RIGHT);
  progress_bar(card, {20, 230, wide - 40, 9}, top ? 1 : double(now.rest) / double(now.need), guild_kit::EXPERIENCE);
  struct Fact { Text caption, value; Color ink = Game::INK; };
  const std::string& leader = guild["leader_name"].text();
  const Fact facts[] = {{both("Members", "สมาชิก"), fill(exact("%d/%d"), guild["count"].whole(), guild_rules::limit_of(guild))},
                        guild.has("power") ? Fact{fill(exact("CP %s"), both("total", "รวม")), exact(combat_power::text(guild["power"].whole())), inked(guild_kit::POWER)}
                                           : Fact{both("Guild EXP", "EXP กิลด์"), exact(format::compact(guild["xp"].real()))},
                        {both("Leader", "หัวหน้า"), exact(leader.empty() ? "-" : leader)},
                        {both("Joining", "การเข้าร่วม"), exact(guild_rules::join_caption(guild_rules::join_state(guild)))}};
  for (int i = 0; i < 4; i++) {
    Panel& tile = well(card, {18 + float(i % 2) * (wide - 28) / 2, 250 + float(i / 2) * 74, (wide - 44) / 2, 66});
    game.label(tile, facts[i].caption, {10, 6, tile.size.x - 20, 20}, 14, Game::INK_MUTED).align_down = Down::MIDDLE;
    Label& value = game.heading(tile, facts[i].value, {10, 28, tile.size.x - 20, 30}, 19, facts[i].ink);
    value.align_down = Down::MIDDLE;
    thai_wrap::fit(value, 19, 11, 1);
  }
  add_join(game, card, guild, {18, card.size.y - 74, wide - 36, 58}, 22, "guild_list", true);
}

void add_row(Game& game, Control& row, const Value& guild, bool selected, Action choose) {
  Button& line = named("GuildRow_" + guild["id"].id(), game.button(row, Text(), {0, 0, row.size.x, row.size.y - 8}, std::move(choose)));
  warm_glass::color_button(line, paper::slip(selected ? rgb(0xfbf1d6) : WHITE.alpha(0.6), 14, selected ? rgb(0xf0d58a) : WHITE.alpha(0.9), selected ? 2 : 1), 0.3, 0.03);
  line.focusable = false;
  game.picture(line, guild_kit::icon(guild["icon"].text()), {12, 6, 52, 52});
  Label& name = game.heading(line, exact(guild["name"].text()), {76, 6, 226, 30}, 18);
  name.align_down = Down::MIDDLE;
  name.ellipsis = true;
  game.label(line, level(guild), {76, 34, 70, 22}, 14, Game::INK_MUTED).align_down = Down::MIDDLE;
  if (guild.has("power")) game.rich_label(line, exact(guild_kit::power_markup(combat_power::text(guild["power"].whole()))), {306, 21, 170, 24}, game.print(15));
  guild_kit::member_count(game, line, {480, 0, 90, 64}, guild["count"].whole(), guild_rules::limit_of(guild));
  guild_kit::join_chip(game, line, {578, 20}, guild);
}

class GuildList : public Control {
 public:
  GuildList(Game& game, const Value& guilds) : game_(game), guilds_(guilds) {
    constexpr float LIST = 740;
    name = "GuildList";
    size = SHEET.size();
    TextField& search = named("GuildSearch", add<TextField>(both("Search guild name", "ค้นหาชื่อกิลด์"), int(guild_rules::LONGEST_NAME)));
    search.place({14, 12, 320, 44});
    warm_glass::bright_field(search, 14);
    game.picture(search, signs::action("search"), {286, 11, 22, 22});
    search.edited.connect([this](const std::string& query) {
      wish_.query = query;
      draw_all();
    });
    only_ = &named("GuildOpenOnly", game.button(*this, both("Open only", "ที่ยังว่าง"), {344, 12, 160, 44}, [this] {
      wish_.open_only = !wish_.open_only;
      draw_all();
    }, 16));
    sign(*only_, "filter");
    only_->titled(both("Hide full guilds", "ซ่อนกิลด์ที่เต็มแล้ว"));
    order_ = &named("GuildOrder", game.button(*this, Text(), {514, 12, 236, 44}, [this] {
      wish_.order = Order((int(wish_.order) + 1) % 5);
      draw_all();
    }, 16));
    sign(*order_, "sort");
    list_ = &named("GuildRows", add<SeenRows>());
    list_->place({14, 66, LIST, 464});
    detail_ = &named("GuildDetail", slip(*this, {766, 12, 366, 514}, WHITE.alpha(0.8), 18, WHITE, 1.5f));
    draw_all();
  }

 private:
  void draw_all() {
    const Text ORDERS[] = {both("Level: High - Low", "เลเวล: สูง - ต่ำ"), both("Level: Low - High", "เลเวล: ต่ำ - สูง"), both("Members: Most", "สมาชิก: มากสุด"),
                           both("CP: High - Low", "CP: สูง - ต่ำ"), both("Name: A - Z", "ชื่อ: ก - ฮ")};
    order_->text = ORDERS[int(wish_.order)];
    warm_glass::apply_button(*only_, 14, wish_.open_only);
    seen_ = found(guilds_, wish_);
    auto chosen = std::find_if(seen_.begin(), seen_.end(), [this](const Value& guild) { return guild["id"].id() == wish_.selected; });
    if (chosen == seen_.end()) chosen = seen_.begin();
    if (!seen_.empty()) wish_.selected = (*chosen)["id"].id();
    if (none_) none_->remove();
    if (seen_.empty()) {
      const Text words = guilds_.empty() ? none_yet(game_, both("No guilds yet. Create the first one!", "ยังไม่มีกิลด์ สร้างกิลด์แรกเลย!")) : both("No guild found.", "ไม่พบกิลด์");
      none_ = Handle(game_.label(*this, words, list_->rect(), 19, Game::INK_MUTED).aligned(Across::CENTRE));
    }
    list_->show(int(seen_.size()), [](int) { return 72.0f; }, [this](Control& row, int which) {
      const Value guild = seen_[size_t(which)];
      add_row(game_, row, guild, guild["id"].id() == wish_.selected, [this, id = guild["id"].id()] {
        wish_.selected = id;
        draw_all();
      });
    });
    add_detail(game_, *detail_, seen_.empty() ? Value() : *chosen);
    larger_print::grow(*detail_);
  }

  Game& game_;
  const Value guilds_;
  Wish wish_;
  std::vector<Value> seen_;
  Button *only_, *order_;
  SeenRows* list_;
  Panel* detail_;
  Handle<Label> none_;
};

}  // namespace

std::vector<Value> found(const Value& guilds, const Wish& wish) {
  const std::string query = text::lower(text::trim(wish.query));
  std::vector<Value> all;
  for (const Value& guild : guilds.items()) {
    if (!query.empty() && !text::contains(text::lower(guild["name"].text()), query)) continue;
    if (!wish.open_only || open_to_all(guild)) all.push_back(guild);
  }
  std::stable_sort(all.begin(), all.end(), [&wish](const Value& a, const Value& b) {
    switch (wish.order) {
      case Order::LEVEL_DOWN: return a["xp"].whole() > b["xp"].whole();
      case Order::LEVEL_UP: return a["xp"].whole() < b["xp"].whole();
      case Order::MEMBERS: return a["count"].whole() > b["count"].whole();
      case Order::POWER: return a["power"].whole() > b["power"].whole();
      default: return text::natural_less(a["name"].text(), b["name"].text());
    }
  });
  return all;
}

std::vector<Value> recommended(const Value& guilds) {
  std::vector<Value> picks;
  for (const Value& guild : guilds.items()) if (open_to_all(guild)) picks.push_back(guild);
  std::stable_sort(picks.begin(), picks.end(), [](const Value& a, const Value& b) {
    return std::pair(a["xp"].whole(), a["count"].whole()) > std::pair(b["xp"].whole(), b["count"].whole());
  });
  picks.resize(std::min(picks.size(), RECOMMENDED));
  return picks;
}

void draw_recommended(Game& game, Control& area, const Value& guilds) {
  const std::vector<Value> picks = recommended(guilds);
  if (picks.empty()) {
    const Text words = none_yet(game, both("No open guilds yet. Create the first one!", "ยังไม่มีกิลด์ที่เปิดรับ สร้างกิลด์แรกเลย!"));
    game.label(area, words, {Vec2(), area.size}, 19, Game::INK_MUTED).aligned(Across::CENTRE);
  }
  for (size_t i = 0; i < picks.size(); i++) add_pick(game, area, picks[i], {float(i) * 374, 0, 364, area.size.y});
}

void draw_all(Game& game, Control& area, const Value& guilds) { area.add<GuildList>(game, guilds); }

void draw(Game& game, Control& body, const std::string& page) {
  const bool list = page == "guild_list";
  tabs(game, body, guild_kit::TABS, {{both("All guilds", "รายชื่อกิลด์ทั้งหมด"), signs::action("swords")}, {both("My guild", "กิลด์ของฉัน"), signs::action("flag")}},
       list ? 0 : 1, [&game](int chosen) { guild_kit::go(game, chosen ? "guild" : "guild_list"); });
  if (!list) {
    draw_ways(game, body);
    return;
  }
  Panel& paper = sheet(body, SHEET, 18);
  server_area(game, paper, all_guilds(game), [&game](Control& drawn, const Value& reply) { draw_all(game, drawn, reply["guilds"]); },
              {.waits = both("Loading guilds...", "กำลังโหลดกิลด์...")});
}

}  // namespace guild_finder
