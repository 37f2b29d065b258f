#include "game/run/raid_result_page.h"
#include "base/maths.h"
#include "engine/tree/tween.h"
#include "game/fight/fight.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/by_day.h"
#include "game/look/motion.h"
#include "game/look/ornaments.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/look/thai_wrap.h"
#include "game/online/server_words.h"
#include "game/rules/player_profile.h"
#include "game/rules/world_boss_rewards.h"
#include "game/run/journey.h"
#include "game/run/last_moment.h"
#include "game/run/raid_hero_page.h"
#include "game/run/raid_report.h"
#include "game/social/gate_night.h"
#include "game/social/social_client.h"
#include "game/social/social_records.h"

namespace raid_result_page {
namespace {

using namespace gate_night;

constexpr Vec2 PAGE{1140, 640};
constexpr float LEFT = 30, WIDE = 420;                 // the column of words
constexpr Rect RANKING{752, 24, 364, 592};
constexpr double COUNT_UP = 0.8;
constexpr int MOST_ROWS = 100;
constexpr float ROW = 44, STEP = 50;
constexpr Color SAVED = rgb(0x9df0ad), FAILED = rgb(0xff9a9a);

Text amount(double damage) { return exact(format::compact(std::round(damage))); }

// The fights of the day to which this one belongs. It may have ended after midnight, and today's status knows nothing of it.
Value fights_with(const Raid& raid, const Value& status) {
  if (raid.night["day"].text().empty() || raid.night["day"] == status["day"]) return status;
  Value night = raid.night;
  night.set("remaining", "world", std::max<int64_t>(0, night["remaining"]["world"].whole() - 1));
  return night;
}

// False while the server is asked: the press runs again then. Whatever it refuses waits on the boss's page.
bool take_reward(Game& game, const Value& fights) {
  PlayerProfile& profile = *game.profile;
  const std::string& day = fights["day"].text();
  const int index = world_boss_rewards::claimed(profile.state, day);
  if (world_boss_rewards::claim(profile, day, index, world_boss_rewards::played(fights))) return true;
  return !profile.online || !profile.online->busy();
}

// ---- a line of the ranking ----

struct Line { int64_t rank; Text name; double damage; bool mine; };

void add_badge(Game& game, Panel& bar, const Line& line) {
  constexpr Color MEDALS[] = {rgb(0xf0bf3c), rgb(0xc9d0d5), rgb(0xd39a62)};
  const bool medal = line.rank >= 1 && line.rank <= 3;
  const Color disc = medal ? MEDALS[line.rank - 1] : line.mine ? rgb(0x394247, 0.12) : WHITE.alpha(0.14);
  bar.add<Drawing>([disc](Canvas& canvas) { canvas.disc({26, ROW / 2}, 15, disc); });
  const Color ink = medal ? rgb(0x4a3608) : line.mine ? rgb(0x394247) : WHITE;
  words(game, bar, line.rank > 0 ? exact(line.rank) : exact("-"), {9, 0, 34, ROW}, 15, ink, Across::CENTRE);
}

void add_line(Game& game, Node& parent, Vec2 at, float wide, const Line& line) {
  BoxStyle style = BoxStyle::flat(line.mine ? rgb(0xfff4cf) : WHITE.alpha(0.09), 14);
  style.border = line.mine ? warm_glass::GILT : CLEAR;
  style.border_width = line.mine ? 2 : 0;
  Panel& bar = parent.add<Panel>(style);
  bar.place({at, {wide, ROW}});
  add_badge(game, bar, line);
  const Color ink = line.mine ? rgb(0x394247) : WHITE;
  constexpr float DAMAGE = 88;
  Label& name = game.label(bar, line.name, {50, 0, wide - 62 - DAMAGE, ROW}, 17, ink).aligned(Across::LEFT);
  name.ellipsis = name.clipped = true;
  words(game, bar, amount(line.damage), {wide - 12 - DAMAGE, 0, DAMAGE, ROW}, 17, ink, Across::RIGHT);
}

// ---- who stands where ----

struct Ranking {
  std::vector<Value> rows;
  int64_t place = 0, players = 0;                      // the player's own; 0: not among them
  double damage = 0;
  bool known = false;
};

Ranking of_world(const Value& status) {
  Ranking ranking{.players = status["world_players"].whole()};
  for (const Value& row : status["world_ranking"].items()) ranking.rows.push_back(row);
  const Value& me = status["world_me"];
  if (!me.is_dict() || me.empty()) return ranking;
  ranking.known = true;
  ranking.place = me["rank"].whole();
  ranking.damage = me["damage"].real(-1);
  return ranking;
}

Ranking of_guild(const Value& status) {
  Ranking ranking;
  const std::string me = status["player_id"].id();
  for (const Value& row : status["guild"]["ranking"].items()) {
    ranking.rows.push_back(row);
    if (ranking.known || me.empty() || row["id"].id() != me) continue;
    ranking.known = true;
    ranking.place = int64_t(ranking.rows.size());
    ranking.damage = row["damage"].real();
  }
  ranking.players = int64_t(ranking.rows.size());
  return ranking;
}

Line line_of(const Ranking& ranking, int which) {
  const Value& row = ranking.rows[size_t(which)];
  const int64_t rank = row["rank"].whole(which + 1);
  return {rank, exact(row["name"].text("?")), row["damage"].real(), ranking.known && rank == ranking.place};
}

// ---- the page ----

class Result : public Control {
 public:
  Result(Game& game, Panel& body) : game_(game), raid_(game.fight.raid) {
    place({Vec2(), body.size});
    add_words();
    add_ranking();
  }

  Task exchange() {
    Value reply = Value::dict();
    if (!raid_.told) {
      const bool kept = raid_report::keep(game_, raid_.result);
      if (kept) reply = co_await raid_report::send(game_);
      else reply = dict_of("error", game_.profile->error);
      raid_.told = game_.fight.raid.told = !reply.has("error");
    }
    const std::string trouble = reply["error"].text();
    tell_saved(trouble);
    // What was heard last is from before this fight. Who wants to try again need not wait for the same silence.
    if (!raid_.told) reply = Value::dict();
    else if (!reply.has("world_damage")) reply = co_await SocialClient::of(game_).ask_in_turn("/status", Value::dict());
    show(reply.has("error") ? Value::dict() : reply);
  }

  void tell_saved(const std::string& trouble) {
    saved_->remove_children();
    if (raid_.told) {
      const Text text = both("Score saved", "บันทึกคะแนนแล้ว");
      Label& label = words(game_, *saved_, text, {14, 0, WIDE, 30}, 16, SAVED);
      Panel& pill = saved_->add<Panel>(BoxStyle::flat(rgb(0x3d8a57, 0.5), 15));
      pill.place({0, 0, text_width(text, label.font(), label.text_size) + 28, 30});
      pill.put_at(0);
      return;
    }
    Label& label = words(game_, *saved_, exact(trouble.empty() ? Text("Score pending / retry to sync").shown() : server_words::friendly(trouble)), {0, 0, WIDE, 30}, 16, FAILED);
    label.wrap = true;
    thai_wrap::fit(label, 16, 12, 2);
  }

  void show(const Value& status) {
    const ByDay same_in_every_theme;
    const int64_t left = status["remaining"][against()].whole();
    if (!status.empty()) left_->text = fill(both("%d left", "เหลือ %d"), left);
    if (!raid_.of_guild() && status.has("world_damage")) add_race(status);
    fill_ranking(status);
    add_ways(status, left);
  }

 private:
  std::string against() const { return raid_.of_guild() ? "guild" : "world"; }
  double seconds() const { return raid::fought(raid_); }

  void add_words() {
    const bool guild = raid_.of_guild();
    Label& title = game_.heading(*this, guild ? both("Guild Boss result", "ผลการสู้บอสกิลด์") : both("World Boss result", "ผลการสู้บอสโลก"), {LEFT, 24, WIDE, 44}, 34, CREAM).aligned(Across::LEFT);
    title.outline = rgb(0x1b0c3c, 0.95);
    title.outline_width = 4;
    thai_wrap::fit(title, 34, 20, 1);
    if (!guild) words(game_, *this, both("Violetta, Queen of the Dimension Gate, went back through her gate", "วิโอเลตตา ราชินีประตูมิติ กลับเข้าประตูของเธอแล้ว"), {LEFT, 68, WIDE, 22}, 15, LILAC);
    words(game_, *this, both("Damage this round", "ดาเมจรอบนี้"), {LEFT, 104, WIDE, 22}, 16, LILAC);
    Label& damage = named("RaidResultDamage", game_.heading(*this, amount(raid_.score), {LEFT, 122, WIDE, 84}, 72, on_art::GOLD).aligned(Across::LEFT));
    damage.outline = rgb(0x6b3f00);
    damage.outline_width = 4;
    if (motion::on() && raid_.score > 0) tween(damage).value(0, raid_.score, COUNT_UP, [&damage](double now) { damage.text = amount(now); }, Ease::QUAD_OUT);

    saved_ = &named("RaidResultSaved", add<Control>());
    saved_->place({LEFT, 212, WIDE, 30});
    words(game_, *saved_, both("Saving...", "กำลังบันทึก..."), {0, 0, WIDE, 30}, 16, LILAC);

    add_fact(0, both("Damage / sec", "ดาเมจ / วินาที"), amount(raid_.score / std::max(1.0, seconds())));
    add_fact(1, both("Time", "เวลา"), fill(both("%d s", "%d วิ"), maths::round(seconds())));
    left_ = &add_fact(2, both("Left today", "สิทธิ์วันนี้"), exact("-"));
  }

  Label& add_fact(int place, Text caption, Text value) {
    constexpr float GAP = 10, TILE = (WIDE - 2 * GAP) / 3;
    Panel& tile = slab(*this, {LEFT + (TILE + GAP) * float(place), 258, TILE, 72});
    words(game_, tile, std::move(caption), {6, 8, TILE - 12, 20}, 14, LILAC, Across::CENTRE);
    return words(game_, tile, std::move(value), {6, 30, TILE - 12, 34}, 22, CREAM, Across::CENTRE);
  }

  void add_ranking() {
    ranking_ = &named("RaidRanking", slab(*this, RANKING));
    words(game_, *ranking_, raid_.of_guild() ? both("This week's guild damage", "ดาเมจกิลด์สัปดาห์นี้") : both("Today's damage ranking", "อันดับดาเมจวันนี้"), {16, 12, 214, 28}, 18);
    words(game_, *ranking_, both("Top 100 · scroll", "100 อันดับแรก · เลื่อนดู"), {232, 12, 116, 28}, 13, LILAC, Across::RIGHT);
    waits_ = &words(game_, *ranking_, both("Loading...", "กำลังโหลด..."), {20, 260, RANKING.width - 40, 60}, 17, LILAC, Across::CENTRE);
  }

  // What everybody has dealt today, and how far it is to the next reward.
  void add_race(const Value& status) {
    const social_records::WorldBoss boss = social_records::world_boss(status);
    constexpr float TOP = 350;
    words(game_, *this, both("Server damage today", "ดาเมจทั้งเซิร์ฟเวอร์วันนี้"), {LEFT, TOP, WIDE, 20}, 15, LILAC);
    const std::string goal = boss.goal > 0 ? " / " + amount(boss.goal).shown() : "";
    Label& total = named("RaidServerDamage", words(game_, *this, exact(amount(boss.damage).shown() + goal), {LEFT, TOP + 20, WIDE, 40}, 30));
    on_art::ink(total);
    const double share = boss.goal <= 0 ? 1 : maths::clamp((boss.damage - boss.floor) / std::max(1.0, boss.goal - boss.floor), 0.0, 1.0);
    track(*this, {LEFT, TOP + 64, WIDE, 12}, share);
    const Text next = boss.goal <= 0 ? Text("All server rewards reached") : fill("%s more to the %s reward", amount(boss.goal - boss.damage), amount(boss.goal));
    std::string rest = next.shown();
    const double mine = std::max(raid_.score, of_world(status).damage);  // of all rounds today
    if (boss.damage > 0 && mine > 0) rest += " · " + fill(both("your part %.2f%%", "ส่วนของคุณ %.2f%%"), 100 * mine / boss.damage).shown();
    words(game_, *this, exact(rest), {LEFT, TOP + 82, WIDE, 22}, 15, on_art::GOLD);
  }

  // The player's own line stands below the list as well, as wide as those in it.
  void fill_ranking(const Value& status) {
    const Ranking ranking = raid_.of_guild() ? of_guild(status) : of_world(status);
    if (ranking.rows.empty()) {
      waits_->text = !game_.profile->online ? both("The ranking shows when you play online", "อันดับจะแสดงเมื่อเล่นออนไลน์")
                     : status.empty()       ? both("The ranking comes when the server answers", "อันดับจะแสดงเมื่อเซิร์ฟเวอร์ตอบกลับ")
                     : raid_.of_guild()     ? both("No ranking yet this week", "สัปดาห์นี้ยังไม่มีอันดับ")
                                            : both("No ranking yet today", "วันนี้ยังไม่มีอันดับ");
      thai_wrap::fit(*waits_, 17, 12, 2);
      return;
    }
    waits_->remove();
    constexpr float EDGE = 12, TOP = 50, BAR = 12, INSIDE = RANKING.width - 2 * EDGE;
    const float foot = ranking.known ? ROW + 22 : 12;
    SeenRows& list = named("RaidRankingList", ranking_->add<SeenRows>());
    list.place({EDGE, TOP, INSIDE, RANKING.height - TOP - foot});
    list.show(std::min(MOST_ROWS, int(ranking.rows.size())), [](int) { return STEP; },
        [&game = game_, ranking](Control& row, int which) { add_line(game, row, {}, row.size.x, line_of(ranking, which)); });
    if (!ranking.known) return;
    std::string me = both("You", "คุณ").shown();
    if (ranking.players > 0) me += " · " + fill(both("of %d", "จาก %d"), ranking.players).shown();
    Control& own = named("RaidRankingMine", ranking_->add<Control>());
    own.place({EDGE, RANKING.height - ROW - 12, INSIDE - (STEP * float(list.count()) > list.size.y ? BAR : 0), ROW});
    add_line(game_, own, {}, own.size.x, {ranking.place, exact(me), ranking.damage < 0 ? raid_.score : ranking.damage, true});
  }

  void add_ways(const Value& status, int64_t left) {
    constexpr float TOP = 556, HIGH = 60;
    const Value fights = fights_with(raid_, status);
    const bool guild = raid_.of_guild(), gives = !guild && raid_.told && world_boss_rewards::any_claimable(game_.profile->state, fights);
    const Rect small{LEFT + 180, TOP, 170, HIGH}, large{LEFT + 364, TOP - 4, RANKING.x - LEFT - 364 - 22, HIGH + 8};
    Button& home = named("RaidMainMenu", game_.button(*this, "Main Menu", {LEFT, TOP, 170, HIGH}, [&game = game_] { journey::show_base(game); }, 18));
    const Text there = gives ? fill(both("Claim %d tickets", "รับตั๋ว %d ใบ"), world_boss_rewards::TICKETS) : guild ? Text("Guild Boss") : Text("World Boss");
    Button& boss = named("RaidToBoss", game_.button(*this, there, gives ? large : small, [&game = game_, guild, gives, fights] {
      if (gives && !take_reward(game, fights)) return;
      journey::show_base(game);
      if (guild) places::open(game, "guild", dict_of("page", "guild_boss"));
      else places::open(game, "world_boss");
    }, gives ? 24 : 18));
    on_art::dark_button(home);
    if (gives) warm_glass::gold_button(boss);
    else on_art::dark_button(boss);
    if (gives) boss.icon = pictures::load(item_names::icon("tickets"));
    boss.icon_width = 34;
    if (!raid_.told) {
      Button& retry = named("RaidRetry", game_.button(*this, "Retry", large, [&game = game_] { open(game); }, 24));
      warm_glass::gold_button(retry);
      lead(retry);
      return;
    }
    Button& again = named("RaidFightAgain", game_.button(*this, fill(both("Fight again (%d)", "สู้อีกครั้ง (%d)"), left), gives ? small : large, [&game = game_, kind = against()] {
      journey::show_base(game);
      raid_hero_page::open(game, kind);
    }, gives ? 17 : 24));
    again.disabled = left < 1 || (!guild && !status["world_open"].flag(true));
    if (gives) on_art::dark_button(again);
    else call(again);
    lead(gives ? boss : again);
  }

  // There is no "X" here that had the keyboard before. Who still writes in the chat keeps it.
  static void lead(Button& large) {
    const Control* now = large.tree().focus();
    if (now && now->cursor == Cursor::TEXT) return;
    settle_keys(large);
    large.take_focus();
  }

  Game& game_;
  Raid raid_;                                          // as it was: whoever goes home begins anew
  Control* saved_ = nullptr;
  Label *left_ = nullptr, *waits_ = nullptr;
  Panel* ranking_ = nullptr;
};

// The queen stands between the words and the ranking.
Result& build(Game& game) {
  Panel& body = named("RaidResult", game.open_modal(Text(), PAGE.y, PAGE.x));
  const ByDay same_in_every_theme;
  add_ground(body, {.window = 0.80, .focus = {1, 0}, .zoom = 1.1f, .dark = 0.24f, .clear = 0.46f, .right = 0.58f});
  return body.add<Result>(game, body);
}

}  // namespace

Task open_when_seen(Game& game) {
  while (last_moment::passes(game)) co_await next_frame();
  if (game.in_tree() && game.fight.raid.stage == Raid::OVER) open(game);
}

void open(Game& game) { build(game).exchange(); }

void draw(Game& game, const Value& status, const std::string& trouble) {
  game.fight.raid.told = trouble.empty();
  Result& page = build(game);
  page.tell_saved(trouble);
  page.show(status);
}

}  // namespace raid_result_page
