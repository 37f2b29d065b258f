// What the player owns. `state` is the one record in which everything is kept; this object makes it for a new player,
// loads it at start, and offers commit(), the single step by which a rule's change becomes permanent or never happened.
// It also answers what follows from the record alone: cards, worn gear, a hero's stats.
// The record and its file stand in player_profile.cpp, cards, stats and missions in player_heroes.cpp, what is worn in player_gear.cpp.
//
// A save is never lost: the file is written beside the old one and takes its place only when it is on the disk, the last
// good save is kept as a backup, and what an older game wrote is copied before it is brought up to date.
//
// While the player is signed in, `online` is set and the server owns the record: every rule then asks it first,
//   if (auto reply = profile.server("gear_forge.upgrade", uid)) return reply->flag();
// and the code after that line runs offline, in tests and in the stand-in server.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>
#include "base/object.h"
#include "base/random.h"
#include "base/signal.h"
#include "base/task.h"
#include "base/value.h"
#include "game/rules/save_text.h"
#include "game/rules/stat_ledger.h"

// The signed-in side of a profile, as far as rules know it. The online client is one.
class OnlineLink {
 public:
  virtual ~OnlineLink() = default;
  // The server's result when it has answered, until then a value that means "nothing decided yet".
  virtual Value transact(const std::string& operation, const Value& arguments) = 0;
  // Starts a player's action so that it can run again with the server's answers.
  virtual void perform(Action action, bool queue_if_busy = false) = 0;
  virtual void perform_in_a_row(Action action) { perform(std::move(action), true); }  // each press of a quick hand has its turn
  virtual double server_now() const = 0;       // Unix seconds
  virtual int waiting_mail() const { return 0; }
  virtual bool busy() const { return false; }  // an action waits for its answer
};

class PlayerProfile : public Object {
 public:
  static constexpr int SCHEMA_VERSION = 12;
  static constexpr int STARTER_TICKETS = 10;
  // What load_profile() may say in `error`; any other text tells why nothing can be written.
  static constexpr const char* RESTORED = "Recovered backup save.";
  static constexpr const char* UNREADABLE = "Cannot read player save. Original files kept; progression saving disabled.";

  PlayerProfile();

  Value state;                     // the player's record
  std::string path;                // where it is saved
  bool persistent = false;         // off: everything lives in memory only
  OnlineLink* online = nullptr;
  bool loadout_locked = false;     // a run is being played: what it depends on must not change
  int guild_level = 0;
  Modifiers guild_bonuses;
  double authority_time = -1;      // 0 or more: the farm's clock, in place of the device's
  std::string error;               // why the last operation failed, shown by pages

  Signal<> inventory_committed;    // after every change that was saved

  // ---- the record and its file ----
  static Value fresh();
  bool load_profile();
  bool save_profile();
  bool can_save();  // would the disk take a save now? Else `error` says why not
  // Saves the change just made to `state`; when that fails, `previous` is back and `error` says why.
  bool commit(const Value& previous);
  // The same for a change that was rolled. When it fails, `dice` (the state of `random` before) is back too, so that
  // another try rolls the same.
  bool commit(const Value& previous, Random& random, uint64_t dice);
  bool grant_starter_tickets();
  bool apply_pending_ticket_grant();
  bool apply_pending_gold_grant();

  static std::optional<Value> parse_file(const std::string& path);
  static bool valid(const Value& record);       // may this record be loaded?
  static Value migrate(const Value& record);    // any accepted record, brought to the newest version

  template <class... Arguments> std::optional<Value> server(const char* operation, const Arguments&... arguments) {
    if (!online) return {};
    return online->transact(operation, list_of(Value(arguments)...));
  }

  // ---- hero cards and stats ----
  // Turns tickets into cards: [{hero_id, tier_id, receipt_id?}], empty when refused. `config` is data/gacha.json.
  Value draw_cards(const Value& content, const Value& config, int count, Random& random);
  int64_t card_count(const std::string& hero_id, const std::string& tier) const;
  int64_t spendable_card_count(const std::string& hero_id, const std::string& tier) const;  // keeps one of the tier in play
  std::string current_card_tier(const std::string& hero_id) const;
  int enhancement_level(const std::string& hero_id) const;
  Value hero_loadout(const Value& content, const std::string& hero_id) const;  // {hero, weapon, skills}
  StatLedger hero_stat_ledger(const Value& content, const std::string& hero_id) const;
  Stats hero_combat_stats(const Value& content, const std::string& hero_id) const;
  void apply_hero_rules(StatLedger& ledger, bool include_guild = true) const;
  // The card alone, without anything the account adds. A negative enhancement is the hero's own.
  StatLedger card_only_ledger(const Value& content, const std::string& hero_id, const std::string& tier, int enhancement = -1) const;
  Stats card_only_stats(const Value& content, const std::string& hero_id, const std::string& tier, int enhancement = -1) const;
  bool sector_unlocked(const std::string& stage_id) const;
  bool floor_unlocked(const std::string& stage_id, int floor) const;

  // ---- worn gear: one loadout that all heroes share ----
  bool ensure_gear(const Value& content);       // turns what old saves wore into it
  Value shared_gear() const;                    // slot -> uid
  Value wearing(const std::string& uid) const;  // the record as it would be with this piece worn
  bool can_equip_gear(const std::string& hero_id, const std::string& uid) const;
  bool equip_gear(const std::string& hero_id, const std::string& uid);
  bool unequip_gear(const std::string& hero_id, const std::string& slot);
  std::vector<ItemStat> equipped_items(const Value& content, const std::string& hero_id) const;  // all their stats, item by item
  bool can_equip(const Value& content, const std::string& hero_id, const std::string& attachment_id) const;  // old attachments
  Stats preview_gear_stats(const Value& content, const std::string& hero_id, const std::string& uid) const;  // as if it were worn

 private:
  bool load_from(const std::string& file, const std::string& text, const Value& record, const Value& now);
  bool archive(const std::string& file, const std::string& text, const std::string& name, const std::string& again);
  bool apply_pending_grant(const std::string& request_path, const char* currency, const char* receipt_key);
  bool back_up();
  StatLedger ledger_with(const Value& content, const std::string& hero_id, const std::vector<ItemStat>& items, const Value& worn) const;
  Stats base_stats(const Value& content, const Value& loadout, const std::string& tier, int enhancement) const;

  std::string known_;  // the save as this game last read or wrote it; empty before that
  SaveText save_text_;
  std::string text_;
};
