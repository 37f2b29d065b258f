// What the social service says to Mali, who leads the Sunny Foxes.
#pragma once
#include "base/clocks.h"
#include "base/json.h"

inline Value guild_status() {
  Value status = json::read_object(R"({
    "player_id": "p1", "day": "2026-09-23", "week": "2026-09-21", "remaining": {"guild": 2, "world": 3},
    "guild": {
      "id": "g1", "name": "Sunny Foxes", "icon": "fox", "level": 7, "level_xp": 2140, "next_xp": 3500, "leader": "p1", "limit": 50, "power": 482150,
      "notice": "Boss night is Friday at eight.\nBring your best card, and a friend!", "join_mode": "approval", "my_role": "leader", "talent_points": 2,
      "members": [
        {"id": "p1", "name": "Mali", "role": "leader", "hero": "jane", "online": true, "power": 48215, "uid": "10000001"},
        {"id": "p2", "name": "Nok", "role": "vice", "hero": "saki", "online": true, "power": 62480, "uid": "10000002"},
        {"id": "p3", "name": "Tan", "role": "vice", "hero": "kenny", "online": false, "power": 44930, "uid": "10000003", "tag": "GM"},
        {"id": "p4", "name": "Ploy", "role": "member", "hero": "joy", "online": true, "power": 39700, "uid": "10000004"},
        {"id": "p5", "name": "Beam", "role": "member", "hero": "lucas", "online": true, "power": 37115, "uid": "10000005"},
        {"id": "p6", "name": "Fern", "role": "member", "hero": "emily", "online": false, "power": 35260, "uid": "10000006"},
        {"id": "p7", "name": "A very long name", "role": "member", "hero": "", "online": true, "power": 31840, "uid": "10000007"},
        {"id": "p8", "name": "Mint", "role": "member", "hero": "rose", "online": false, "uid": "10000008"},
        {"id": "p9", "name": "Arm", "role": "member", "hero": "max", "online": false, "power": 1200, "uid": "10000009"}],
      "requests": [
        {"id": "r1", "name": "Somchai", "hero": "steve", "level": 12, "country": "TH", "uid": "10000021", "cp": 21500},
        {"id": "r2", "name": "Wolfgang", "hero": "noah", "level": 31, "uid": "10000022"}],
      "quests": [
        {"id": "daily_missions", "period": "daily", "count": 6, "target": 10, "xp": 40},
        {"id": "daily_world", "period": "daily", "count": 5, "target": 5, "xp": 60, "complete": true},
        {"id": "missions", "period": "weekly", "count": 130, "target": 100, "xp": 300, "complete": true, "claimed": true},
        {"id": "kills", "period": "weekly", "count": 48200, "target": 40000, "xp": 300, "complete": true},
        {"id": "raids", "period": "weekly", "count": 9, "target": 20, "xp": 500}],
      "talents": {"crit": 4, "atk": 2, "max_hp": 5, "int": 1}, "active_buffs": {"1": "crit", "2": "max_hp"},
      "boss_open": true, "boss": {"boss": "gatequeen", "level": 3, "chosen": true}, "boss_fought": true, "boss_damage": 34600000, "boss_joined": 6,
      "bosses": [{"id": "gatetitan", "live": false, "name": "Golem", "name_th": "โกเลม"}, {"id": "gatequeen", "live": true, "name": "Violetta, Queen of the Dimension Gate", "name_th": "วิโอเลตตา ราชินีประตูมิติ"},
        {"id": "voiddragon", "live": false, "name": "Dragon", "name_th": "มังกร"}],
      "boss_levels": [
        {"level": 1, "guild_level": 1, "damage_scale": 1, "reward_scale": 1, "gold": 0, "iron": 0}, {"level": 2, "guild_level": 3, "damage_scale": 2, "reward_scale": 1.5, "gold": 500, "iron": 5},
        {"level": 3, "guild_level": 5, "damage_scale": 4, "reward_scale": 2, "gold": 1000, "iron": 10}, {"level": 4, "guild_level": 8, "damage_scale": 8, "reward_scale": 2.5, "gold": 2000, "iron": 20},
        {"level": 5, "guild_level": 10, "damage_scale": 16, "reward_scale": 3, "gold": 4000, "iron": 40}],
      "boss_milestones": [
        {"tier": 0, "damage": 5000000, "crystals": 50, "items": {"coins": 5000, "iron": 20}, "reached": true, "claimed": true},
        {"tier": 1, "damage": 20000000, "crystals": 100, "items": {"coins": 10000, "iron": 40}, "reached": true, "claimed": false},
        {"tier": 2, "damage": 50000000, "crystals": 180, "items": {"coins": 20000, "iron": 80}, "reached": false, "claimed": false},
        {"tier": 3, "damage": 100000000, "crystals": 300, "items": {"coins": 40000, "tickets": 3}, "reached": false, "claimed": false}],
      "ranking": [
        {"id": "p2", "name": "Nok", "damage": 15100000}, {"id": "p1", "name": "Mali", "damage": 9420000}, {"id": "p3", "name": "Tan", "damage": 5870000},
        {"id": "p4", "name": "Ploy", "damage": 2040000}, {"id": "p5", "name": "Beam", "damage": 1880000}, {"id": "p6", "name": "Fern", "damage": 290000}],
      "my_boss": {"damage": 9420000, "last": 4180000, "tries": 4}
    }})");
  status.set("server_time", clocks::unix_time());
  status.set("guild", "boss_reset_at", clocks::unix_time() + 3.4 * double(clocks::DAY));
  status.set("guild", "requests", 0, "created", clocks::unix_time() - 2700);
  status.set("guild", "requests", 1, "created", (clocks::unix_time() - 93600) * 1000);
  return status;
}

inline Value guild_list() {
  return json::read_object(R"({"guilds": [
    {"id": "g1", "name": "Sunny Foxes", "icon": "fox", "xp": 12640, "count": 14, "limit": 50, "join_mode": "open", "leader_name": "Mali", "power": 482150},
    {"id": "g2", "name": "Night Owls", "icon": "owl", "xp": 23900, "count": 50, "limit": 50, "join_mode": "open", "leader_name": "Nok", "power": 1282150},
    {"id": "g3", "name": "Clover Club", "icon": "clover", "xp": 3100, "count": 9, "limit": 50, "join_mode": "approval", "leader_name": "Ploy"},
    {"id": "g4", "name": "Wolfpack 10", "icon": "wolf", "xp": 800, "count": 3, "limit": 50, "join_mode": "approval", "requested": true, "leader_name": "Wolfgang", "power": 20150},
    {"id": "g5", "name": "Wolfpack 9", "icon": "nobody knows it", "xp": 800, "count": 5, "limit": 50, "join_mode": "closed", "leader_name": "Tan", "power": 30150}]})")["guilds"];
}
