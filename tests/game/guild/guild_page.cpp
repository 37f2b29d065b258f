// A guild's pages, as its leader sees them, and those for who has none.
#include "game/guild/guild_finder.h"
#include "game/guild/guild_founding.h"
#include "game/guild/guild_page.h"
#include "game/hub/game.h"
#include "game/lobby/camp.h"
#include "game/look/paper.h"
#include "game/look/ui_theme.h"
#include "game/rules/player_profile.h"
#include "game/guild/guild_status.h"
#include "stage/snap.h"

namespace {

Game& camp_of(Item& page) {
  page.scale = {1, 1}, page.position = {};
  if (const char* theme = std::getenv("THEME")) ui_theme::apply(theme);
  Game& game = page.add<Game>();
  game.profile->state.set("display_name", "Mali");
  game.profile->state.set("diamonds", 2318);
  camp::open(game);
  return game;
}

void show(Item& page, const std::string& which, const Value& status = guild_status()) {
  Game& game = camp_of(page);
  guild_page::draw(game, game.open_modal("GUILD", 666, 1180), which, status);
}

}  // namespace

SNAP_PAGE("guild") { show(page, "guild"); }
SNAP_PAGE("guild_crowded") {                         // as much of everything as a server may send
  Value status = guild_status();
  std::string notice;
  for (int i = 1; i <= 11; i++) notice += "Line " + std::to_string(i) + ": bring soup\n";
  status.set("guild", "notice", notice);
  for (const char* more : {"wins", "draws", "hunts"}) status.push("guild", "quests", dict_of("id", more, "period", "weekly", "count", 3, "target", 20, "xp", 100));
  show(page, "guild", status);
}
SNAP_PAGE("guild_members") { show(page, "guild_members"); }
SNAP_PAGE("guild_quests") { show(page, "guild_quests"); }
SNAP_PAGE("guild_skills") { show(page, "guild_skills"); }
SNAP_PAGE("guild_boss") { show(page, "guild_boss"); }
SNAP_PAGE("guild_boss_choice") {
  Value status = guild_status();
  status.set("guild", "boss_open", false);
  status.set("guild", "boss", "chosen", false);
  show(page, "guild_boss", status);
}
SNAP_PAGE("guild_boss_monday") {                     // as a member sees it: last week's rewards wait, and so does the leader's choice
  Value status = guild_status();
  const Value tiers = status["guild"]["boss_milestones"];
  status.set("player_id", "p4");
  status.set("guild", "my_role", "member");
  status.set("guild", "boss_open", false);
  status.set("guild", "boss", "chosen", false);
  status.set("guild", "boss_damage", 0);
  status.set("guild", "boss_joined", 0);
  status.set("guild", "ranking", Value::list());
  status.set("guild", "my_boss", dict_of("damage", 0, "last", 0, "tries", 0));
  status.set("guild", "boss_last_week", dict_of("week", "2026-09-14", "milestones", tiers));
  show(page, "guild_boss", status);
}
SNAP_PAGE("guild_left") { show(page, "guild", dict_of("guild_cooldown_until", clocks::unix_time() + 5 * 3600)); }
SNAP_PAGE("guild_requests") { show(page, "guild_requests"); }
SNAP_PAGE("guild_none") {
  show(page, "guild", Value::dict());
  Game& game = *page.find_kind<Game>();
  Control &asks = *game.modal->find<Control>("GuildPicks"), &area = asks.parent()->add<Control>();
  area.place(asks.rect());
  asks.remove();
  guild_finder::draw_recommended(game, area, guild_list());
}
SNAP_PAGE("guild_list") {
  Game& game = camp_of(page);
  guild_finder::draw_all(game, sheet(game.open_modal("GUILD", 666, 1180), {18, 112, 1144, 538}, 18), guild_list());
}
SNAP_PAGE("guild_founding") { guild_founding::open(camp_of(page)); }
