// The player's save: nothing that happens to a machine or a file may cost more than the last change.
#include <gtest/gtest.h>
#include <csignal>
#include <fstream>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include "base/clocks.h"
#include "base/files.h"
#include "base/json.h"
#include "game/rules/save_text.h"
#include "stage/fixture.h"
#include "stage/bad_disk.h"

namespace {

Own<PlayerProfile> profile_on_disk() {
  auto profile = make<PlayerProfile>();
  profile->persistent = true;
  return profile;
}
Own<PlayerProfile> loaded(bool expected = true) {
  auto profile = profile_on_disk();
  EXPECT_EQ(profile->load_profile(), expected) << profile->error;
  return profile;
}
std::string save_path() { return files::user("player_profile_v1.json"); }
std::string written(const Value& record) { return json::write(record, json::Layout::TABS, json::Order::SORTED); }

// The old state is copied before anything is altered, because commit() needs it to put the state
// back when it refuses. False therefore means that the coins were not kept.
bool earn(PlayerProfile& profile, int coins) {
  const Value previous = profile.state;
  state_rules::gain(profile.state, "coins", coins);
  return profile.commit(previous);
}

// What a game of each earlier version wrote.
Value record_of(int version) {
  // Each version keeps what the ones before it added, so a record of version 6 also has the fields
  // of 2 to 5. Nothing is added for 10, which differs from 9 only in its number.
  Value record = json::read_object(R"({
    "coins": 120.5, "owned_heroes": ["jane", "max"], "items": {}, "equipped": {}, "cleared": {"stage_01": 2}, "claimed_runs": ["r1"]})");
  record.set("schema_version", version);
  if (version >= 2) record.set("cards", json::read_object(R"({"jane": {"rare": 1, "common": 2}, "max": {"common": 1}})"));
  if (version >= 3) record.set("tickets", 7);
  if (version >= 4) record.set("starter_tickets_claimed", version > 6);
  if (version >= 5) {
    record.set("gear", dict_of("hat_a", fixture::piece("hat"), "hat_b", fixture::piece("hat", "sr"), "boots", fixture::piece("boots", "ur")));
    // Both heroes wear a hat, but only max has boots. The shared loadout expected after migration
    // is hat_a with boots: jane's hat wins, and the place she leaves free is filled from max.
    record.set("gear_equipped", json::read_object(R"({"max": {"hat": "hat_b", "boots": "boots"}, "jane": {"hat": "hat_a"}})"));
    record.set("gear_migrated", true);
  }
  if (version >= 6) {
    for (const char* key : {"enhancement", "daily"}) record.set(key, Value::dict());
    record.set("crystals", 40), record.set("stash_pages", 1), record.set("event_receipts", Value::list());
    record.set("enhancement", "jane", 20);
  }
  if (version >= 7) record.set("iron", 9), record.set("materials", Value::dict()), record.set("boss_wins", Value::dict());
  if (version >= 8) {
    record.set("fusion_pity", Value::dict()), record.set("shared_loadout", true), record.set("collections", list_of("jane_rare"));
    record.set("gear_equipped", json::read_object(R"({"shared": {"hat": "hat_a", "boots": "boots"}})"));
  }
  if (version >= 9) {
    record.set("diamonds", 3), record.set("card_receipt_serial", 0), record.set("card_receipts", Value::list());
    record.set("card_history", list_of("jane_rare")), record.set("collection_refund_v0756", true);
    record.set("item_inventory", dict_of("mithril", 2));
  }
  if (version >= 11) for (const char* key : {"pick_axes", "gem_fragments", "gem_draws"}) record.set(key, 0);
  if (version >= 11) record.set("gems", list_of("ruby:common")), record.set("gem_pending", Value::list());
  return record;
}

// Whatever its name is by now.
int files_that_say(const std::string& text) {
  int count = 0;
  for (const std::string& name : files::list(files::user())) count += files::read(files::user(name)) == text;
  return count;
}

bool only_owner_reads(const std::string& path) {
  struct stat s;
  // The mask drops the file type and leaves the permissions. A missing file gives false as well.
  return ::stat(path.c_str(), &s) == 0 && (s.st_mode & 0777) == 0600;
}

}  // namespace

TEST(Save, a_new_player_has_a_save_as_soon_as_the_game_has_started) {
  auto profile = loaded();
  EXPECT_EQ(profile->state["schema_version"].whole(), 12);
  EXPECT_EQ(profile->state["tickets"].whole(), 10);
  EXPECT_EQ(profile->error, "");
  EXPECT_TRUE(only_owner_reads(save_path()));
  EXPECT_EQ(PlayerProfile::parse_file(save_path()), profile->state);
  EXPECT_TRUE(PlayerProfile::valid(profile->state));

  // A second start must find the same state; starter tickets given twice would show as 20.
  auto again = loaded();
  EXPECT_EQ(again->state, profile->state);
}

TEST(Save, every_earlier_version_is_read_and_brought_up_to_date) {
  for (int version = 1; version <= 11; version++) {
    SCOPED_TRACE(version);
    const Value record = record_of(version);
    ASSERT_TRUE(PlayerProfile::valid(record));
    const Value kept = record;
    const Value now = PlayerProfile::migrate(record);
    EXPECT_EQ(record, kept);
    EXPECT_TRUE(PlayerProfile::valid(now)) << written(now);
    EXPECT_EQ(now["coins"].real(), 120.5);
    // Version 1 has no cards, so jane gets a single tier on migration. Later records already list
    // rare and common for her.
    EXPECT_EQ(now["cards"]["jane"].size(), version == 1 ? 1u : 2u);
    if (version >= 5) {
      EXPECT_EQ(now["gear_equipped"], json::read_object(R"({"shared": {"hat": "hat_a", "boots": "boots"}})"));
    }

    // An archive left by the round before would send this round's copy to a name with a time in
    // it, and the check of the plain name would fail.
    files::remove(save_path() + ".bak");
    files::remove(save_path() + ".pre-v081.bak");
    ASSERT_EQ(files::save(save_path(), written(record)), 0);
    auto profile = loaded();
    EXPECT_EQ(files::read(save_path() + ".pre-v081.bak"), written(record));
    EXPECT_TRUE(only_owner_reads(save_path() + ".pre-v081.bak"));
    EXPECT_EQ(profile->state["starter_tickets_claimed"].flag(), true);
    // Versions 1 and 2 have no tickets and get the 10 of the starter gift. Versions 3 to 6 have 7
    // and an unclaimed gift, which makes 17. From 7 on the gift is marked as claimed, so 7 stay.
    EXPECT_EQ(profile->state["tickets"].whole(), version < 3 ? 10 : version < 7 ? 17 : 7);
    EXPECT_EQ(PlayerProfile::parse_file(save_path()), profile->state);
  }
}

TEST(Save, an_archive_is_never_written_over) {
  const std::string archive = save_path() + ".pre-v081.bak";
  ASSERT_EQ(files::save(save_path(), written(record_of(7))), 0);
  loaded();
  ASSERT_EQ(files::save(save_path(), written(record_of(7))), 0);
  loaded();
  EXPECT_EQ(files::list(files::user()).size(), 3u);  // save, backup, one archive
  clocks::advance(5);
  ASSERT_EQ(files::save(save_path(), written(record_of(9))), 0);
  loaded();
  EXPECT_EQ(files::read(archive), written(record_of(7)));
  // The second archive adds the running time to the plain name. The clock is read after the load,
  // so the names match only while the test clock stands still in between.
  EXPECT_EQ(files::read(archive + "." + std::to_string(clocks::running_us())), written(record_of(9)));
}

TEST(Save, a_broken_save_is_replaced_by_its_backup_and_put_aside) {
  auto profile = loaded();
  ASSERT_TRUE(earn(*profile, 100));
  ASSERT_TRUE(earn(*profile, 10));
  // The backup is one change behind: the save holds 110 coins and the backup 100, so the coins
  // tell which of the two was loaded.
  const std::string whole = *files::read(save_path()), backup = *files::read(save_path() + ".bak");
  Value newer = profile->state;
  newer.set("schema_version", 13);
  for (const std::string& broken :
       {whole.substr(0, whole.size() / 2), std::string(), std::string("[1, 2]"), std::string("\x89PNG\r\n\0\xff", 8), written(newer)}) {
    ASSERT_EQ(files::save(save_path(), broken), 0);
    ASSERT_EQ(files::save(save_path() + ".bak", backup), 0);
    auto recovered = loaded();
    EXPECT_EQ(recovered->error, "Recovered backup save.");
    EXPECT_EQ(recovered->state["coins"].whole(), 100);
    // The first change after a recovery clears the message. It must not push the broken file into
    // the place of the good backup, so the backup has to stay as it was and the broken text has to
    // turn up exactly once.
    ASSERT_TRUE(earn(*recovered, 1));
    EXPECT_EQ(recovered->error, "");
    EXPECT_EQ(files::read(save_path() + ".bak"), backup);
    EXPECT_EQ(files_that_say(broken), 1);
    EXPECT_EQ(loaded()->state["coins"].whole(), 101);
  }
}

// A save that was restored or synced while the game ran, or lay on a disk that came late.
TEST(Save, a_save_that_this_game_did_not_write_is_kept_for_good) {
  auto other = loaded();
  ASSERT_TRUE(earn(*other, 5000));
  const std::string theirs = *files::read(save_path());
  for (const char* file : {"", ".bak"}) files::remove(save_path() + file);

  auto profile = loaded();
  for (int round = 0; round < 2; round++) {  // the same one twice is kept once
    ASSERT_EQ(files::save(save_path(), theirs), 0);
    // Four changes and not one, because a change turns the last save into the backup. A foreign
    // save that was merely moved there would be lost with the next change.
    for (int i = 0; i < 4; i++) ASSERT_TRUE(earn(*profile, 1));
    EXPECT_EQ(files_that_say(theirs), 1);
  }
  EXPECT_EQ(files::list(files::user()).size(), 3u);  // save, backup, theirs
  // Two rounds of four coins, counted on from memory. The 5000 of the foreign save are kept in its
  // file but not taken over.
  EXPECT_EQ(loaded()->state["coins"].whole(), 8);
}

TEST(Save, a_file_that_cannot_be_read_is_put_aside_and_never_taken_for_none) {
  auto profile = loaded();
  ASSERT_TRUE(earn(*profile, 100));
  ASSERT_TRUE(earn(*profile, 10));
  files::remove(save_path());
  // A link to itself has a name in the folder but cannot be opened, which sets a save that fails
  // apart from one that does not exist.
  ASSERT_EQ(::symlink(save_path().c_str(), save_path().c_str()), 0);  // stands for a disk that fails; works for every user
  auto recovered = loaded();
  EXPECT_EQ(recovered->error, "Recovered backup save.");
  ASSERT_TRUE(earn(*recovered, 1)) << recovered->error;
  EXPECT_EQ(loaded()->state["coins"].whole(), 101);

  for (const char* file : {"", ".bak"}) {
    files::remove(save_path() + file);
    ASSERT_EQ(::symlink(save_path().c_str(), (save_path() + file).c_str()), 0);
  }
  EXPECT_FALSE(loaded(false)->persistent);  // and no new player takes its place
  EXPECT_TRUE(files::exists(save_path()));
}

TEST(Save, a_change_that_nobody_could_load_again_is_taken_back) {
  auto profile = loaded();
  ASSERT_TRUE(earn(*profile, 100));
  const Value previous = profile->state;
  profile->state.set("tickets", -1);
  EXPECT_FALSE(profile->commit(previous));
  EXPECT_FALSE(profile->error.empty());
  EXPECT_EQ(profile->state, previous);
  EXPECT_TRUE(earn(*profile, 1));
  EXPECT_EQ(loaded()->state["coins"].whole(), 101);
}

TEST(Save, whatever_stands_in_a_file_only_a_sound_record_is_taken) {
  // Some of these are right in some places, such as 0 for a count or an empty dict for items, so
  // that changed records are not all refused.
  const std::vector<Value> JUNK = {Value(), true, -1, 0, 2.5, 1e300, "", "jane", "ur", "stage_01", Value::list(), Value::dict(),
                                   list_of("a", "a"), dict_of("a", 1), dict_of("jane", dict_of("ur", 1))};
  const Value newest = fixture::player()->state;
  Random random(9);
  int taken = 0, refused = 0;
  for (int i = 0; i < 600; i++) {
    Value record = record_of(int(random.whole(1, 11)));
    for (int changes = int(random.whole(1, 3)); changes > 0; changes--) {
      // About half of the names come from the newest record, so an old one also gets fields that
      // its version never had. At most three fields are erased, so the record cannot become empty
      // and the range stays valid.
      const std::string name = random.chance(0.5) ? record.name_at(size_t(random.whole(0, int64_t(record.size()) - 1)))
                                                  : newest.name_at(size_t(random.whole(0, int64_t(newest.size()) - 1)));
      const Value& inner = record[name];
      // An empty dict is passed over here, since the range would run from 0 to -1.
      if (random.chance(0.5) && inner.is_dict() && !inner.empty())
        record.set(name, inner.name_at(size_t(random.whole(0, int64_t(inner.size()) - 1))), random.pick(JUNK));
      else if (random.chance(0.2)) record.erase(name);
      else record.set(name, random.pick(JUNK));
    }
    std::ofstream(save_path()) << written(record);
    auto profile = make<PlayerProfile>();  // reads, and writes nothing
    const bool loaded = profile->load_profile();
    ASSERT_TRUE(!loaded || PlayerProfile::valid(profile->state)) << written(record);
    ++(loaded ? taken : refused);
  }
  // If every record were refused, the check in the loop would hold without looking at a single
  // state. These floors keep both outcomes in play.
  EXPECT_GT(taken, 30);
  EXPECT_GT(refused, 100);
}

TEST(Save, nothing_is_written_when_no_save_can_be_read) {
  for (const char* file : {"", ".bak"}) ASSERT_EQ(files::save(save_path() + file, "not a save"), 0);
  auto profile = loaded(false);
  EXPECT_EQ(profile->error, "Cannot read player save. Original files kept; progression saving disabled.");
  // commit() answers true although nothing reaches the disk, because the failed load has turned
  // saving off.
  EXPECT_TRUE(earn(*profile, 5));  // the game goes on from memory
  for (const char* file : {"", ".bak"}) EXPECT_EQ(files::read(save_path() + file), "not a save");
  EXPECT_EQ(files::list(files::user()).size(), 2u);
}

class SaveKilled : public testing::TestWithParam<size_t> {};
// The parameter is the index into CASES below, so 5 must stay equal to the number of rows. A row
// added without raising it would not run, and a higher number would read past the end.
INSTANTIATE_TEST_SUITE_P(Each, SaveKilled, testing::Range(size_t(0), size_t(5)));

// Whatever the game does with its files: it is killed before each step of it, and started again.
TEST_P(SaveKilled, whenever_the_machine_stops_nothing_is_lost) {
  const Value fresh = loaded()->state;
  auto save_with = [&](int coins) {
    Value record = fresh;
    record.set("coins", coins);
    return written(record);
  };
  struct Case {
    const char* name;
    std::string save, backup;   // what stands there
    bool late;                  // only after the game has begun
    int64_t before, after;      // the coins that the player may have then
  };
  // The version 7 save holds 120.5 coins, which count as 120, and as 121 after the change. In the
  // last row the game has already begun with 0 coins when the file with 70 appears, so a finished
  // change gives 1 and a kill before it leaves 70.
  const Case CASES[] = {
    {"a new player", "", "", false, 0, 1},
    {"a change", save_with(50), save_with(40), false, 50, 51},
    {"a save of an older game", written(record_of(7)), "", false, 120, 121},
    {"a broken save with a backup", "{\"coins\": 5", save_with(40), false, 40, 41},
    {"a save on a disk that came late", save_with(70), "", true, 70, 1},
  };
  const Case& c = CASES[GetParam()];
  auto put = [&] {
    if (!c.save.empty()) files::jot(save_path(), c.save);
    if (!c.backup.empty()) files::jot(save_path() + ".bak", c.backup);
  };
  static int steps, last;
  // Any value but 0 lets the loop begin. Later this is the wait status of the child, and 0 means
  // that it reached its end before the chosen step, so every step has had its turn.
  int how = SIGKILL;
  for (int step = 1; how != 0; step++) {
    SCOPED_TRACE(testing::Message() << c.name << ", killed before step " << step);
    for (const std::string& name : files::list(files::user())) files::remove(files::user(name));
    if (!c.late) put();
    const pid_t child = ::fork();
    if (child == 0) {
      auto profile = profile_on_disk();
      // The late file arrives after loading and before the hook is set, so only the steps of the
      // change itself are counted here.
      if (c.late) profile->load_profile(), put();
      steps = 0, last = step;
      // SIGKILL cannot be caught, so the child stops without cleaning up. The hook is set after
      // the fork and exists in the child alone; the parent can load the result undisturbed.
      files::before_step = [](const char*) { if (++steps == last) ::raise(SIGKILL); };
      if (!c.late) profile->load_profile();
      earn(*profile, 1);
      ::_exit(0);
    }
    ::waitpid(child, &how, 0);
    const int64_t coins = loaded()->state["coins"].whole();
    // A kill may come after the new save is in place, so a killed child may leave either number.
    // One that ran to its end must have saved the change.
    EXPECT_TRUE(coins == c.after || (how != 0 && coins == c.before)) << coins;
    if (!c.save.empty()) EXPECT_GE(files_that_say(c.save), 1);
    // Any other end of the child, such as a crash, stops the test, and the limit of 60 keeps the
    // loop from running on for ever.
    ASSERT_TRUE(how == 0 || (WIFSIGNALED(how) && WTERMSIG(how) == SIGKILL && step < 60));
  }
}

// The change is there, in memory and on the disk, or it never happened and the player is told.
TEST(Save, whatever_the_disk_refuses_memory_and_file_stay_the_same) {
  auto profile = loaded();
  ASSERT_TRUE(earn(*profile, 100));
  int refused = 0;
  // If a commit makes 7 calls, passes 1 to 7 each refuse one of them. Pass 8 refuses none, and
  // then 7 >= 8 ends the loop.
  for (int call = 1, made = 0; made >= call - 1; call++) {  // until it would be the one after the last
    SCOPED_TRACE(call);
    const int64_t before = profile->state["coins"].whole();
    bad_disk::refuse(call, EIO);
    const bool saved = earn(*profile, 1);
    made = bad_disk::calls;
    // The disk has to work again before loaded() below, which shows what really stands in the
    // file.
    bad_disk::refuse(0, 0);
    EXPECT_EQ(profile->state["coins"].whole(), before + saved);
    EXPECT_EQ(profile->error.empty(), saved);
    EXPECT_EQ(loaded()->state, profile->state);
    refused += !saved;
  }
  EXPECT_GE(refused, 3);  // the save, its backup, and the exchange
}

// As a disk in the network that answers a moment later.
TEST(Save, a_disk_that_fails_once_does_not_bring_back_the_save_before_the_last_one) {
  auto profile = loaded();
  ASSERT_TRUE(earn(*profile, 100) && earn(*profile, 100));
  const std::string there = files::user("there"), away = files::user("away");
  ASSERT_EQ(files::move(save_path(), there), 0);
  // The save is now a link to a file that the next line takes away, so it cannot be read until the
  // thread brings that file back.
  ASSERT_EQ(::symlink(there.c_str(), save_path().c_str()), 0);
  ASSERT_EQ(files::move(there, away), 0);
  std::thread comes_back([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(150));
    ::rename(away.c_str(), there.c_str());
  });
  // The backup holds 100, so 200 shows that loading kept trying the save until it was back instead
  // of turning to the backup at once.
  EXPECT_EQ(loaded()->state["coins"].whole(), 200);
  comes_back.join();
}

TEST(Save, a_full_disk_costs_the_change_and_nothing_else) {
  auto profile = loaded();
  ASSERT_TRUE(earn(*profile, 100));
  const std::string before = *files::read(save_path());
  int told = 0;
  profile->inventory_committed.connect([&] { told++; });

  ::signal(SIGXFSZ, SIG_IGN);
  // With SIGXFSZ ignored, a write beyond the limit fails instead of ending the process. Only the
  // soft limit is lowered, so it can be raised again without special rights.
  const rlimit full{1000, RLIM_INFINITY};
  ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &full), 0);  // no file can grow beyond 1000 bytes
  EXPECT_FALSE(earn(*profile, 50));
  const rlimit free{RLIM_INFINITY, RLIM_INFINITY};
  ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &free), 0);

  EXPECT_EQ(profile->error, "Save write failed.");
  EXPECT_EQ(profile->state["coins"].whole(), 100);
  EXPECT_EQ(files::read(save_path()), before);
  EXPECT_EQ(told, 0);
  EXPECT_TRUE(earn(*profile, 50));
  EXPECT_EQ(profile->error, "");
  EXPECT_EQ(told, 1);
}

TEST(Save, where_nothing_can_be_written_the_player_is_told_why) {
  auto profile = loaded();
  ASSERT_TRUE(earn(*profile, 100));
  const std::string before = *files::read(save_path()), beside = save_path() + ".tmp", backup = save_path() + ".bak";
  ASSERT_EQ(files::make_folder(beside), 0);  // a folder stands where the file would go; works for every user
  EXPECT_FALSE(earn(*profile, 1));
  EXPECT_EQ(profile->error, "Cannot write save (" + std::to_string(EISDIR) + ").");
  ASSERT_EQ(::rmdir(beside.c_str()), 0);

  files::remove(backup);
  // A file cannot take the place of a folder, so the backup fails while the save itself could
  // still be written. The change must be refused all the same.
  ASSERT_EQ(files::make_folder(backup + "/full"), 0);
  EXPECT_FALSE(earn(*profile, 1));
  EXPECT_EQ(profile->error, "Cannot back up save.");
  EXPECT_EQ(profile->state["coins"].whole(), 100);
  EXPECT_EQ(files::read(save_path()), before);

  // An old save that cannot be copied first is not touched, and the game goes on from memory.
  ASSERT_EQ(files::save(save_path(), written(record_of(5))), 0);
  // This blocks the file through which the archive is written. A version 5 record has to be
  // archived before it is migrated, so loading gives up without touching the save.
  ASSERT_EQ(files::make_folder(save_path() + ".pre-v081.bak.tmp/full"), 0);
  auto old = loaded(false);
  EXPECT_EQ(old->error, "Cannot back up save before profile migration.");
  EXPECT_FALSE(old->persistent);
  EXPECT_EQ(files::read(save_path()), written(record_of(5)));
}

TEST(Save, in_a_folder_that_nobody_may_write_to_nothing_changes) {
  auto profile = profile_on_disk();
  ASSERT_EQ(files::save(files::user("file"), ""), 0);
  profile->path = files::user("file/player.json");  // no user may make a folder of a file
  EXPECT_FALSE(profile->load_profile());
  EXPECT_EQ(profile->error.substr(0, 19), "Cannot write save (");
  EXPECT_EQ(profile->state, PlayerProfile::fresh());
  // Saving is still on here, unlike after a load that found only unreadable saves, so a change
  // that cannot be written is refused and taken back.
  EXPECT_FALSE(earn(*profile, 5));
  EXPECT_EQ(profile->state["coins"].whole(), 0);
}

TEST(Save, a_stash_beyond_its_limit_is_copied_before_it_is_trimmed) {
  auto profile = loaded();
  fixture::give_gear(profile->state, 700);
  // g699 is the last of 700 pieces. 60 have to go, and the locked one must not be among them.
  profile->state.set("gear", "g699", "locked", true);
  const std::string full = written(profile->state);
  ASSERT_EQ(files::save(save_path(), full), 0);
  auto trimmed = loaded();
  EXPECT_EQ(trimmed->state["gear"].size(), 640u);
  EXPECT_TRUE(trimmed->state["gear"].has("g699"));
  EXPECT_EQ(files::read(save_path() + ".pre-stash-cap-v0755.bak"), full);
  EXPECT_EQ(PlayerProfile::parse_file(save_path()), trimmed->state);
}

TEST(Save, a_gift_beside_the_save_counts_once) {
  struct Case { const char* request; bool accepted; int64_t tickets; };
  // The rows build on each other, as the save stays between them: 10 starter tickets and 5 make
  // 15, the same id again adds nothing, and 2.0 counts as a whole 2 and makes 17.
  const Case CASES[] = {
    {R"({"id": "a", "amount": 5})", true, 15},
    {R"({"id": "a", "amount": 5})", true, 15},
    {R"({"id": "b", "amount": 2.0})", true, 17},
    {R"({"id": "c", "amount": 2.5})", false, 17},
    {R"({"id": "c", "amount": 0})", false, 17},
    {R"({"id": "c", "amount": 1e300})", false, 17},
    {R"({"id": "", "amount": 5})", false, 17},
    {R"(["c", 5])", false, 17},
  };
  loaded();
  const std::string request = save_path() + ".ticket_grant.json";
  for (const auto& c : CASES) {
    ASSERT_EQ(files::save(request, c.request), 0);
    EXPECT_EQ(loaded(c.accepted)->state["tickets"].whole(), c.tickets) << c.request;
    // An accepted request is removed, even when its id was counted before. A refused one stays
    // where it is, and load_profile() answers false although the player's tickets are loaded.
    EXPECT_EQ(files::exists(request), !c.accepted) << c.request;
  }
}

TEST(Save, the_text_of_unchanged_parts_is_used_again_and_stays_right) {
  SaveText text;
  Value record = fixture::player()->state;
  std::string now;
  // One SaveText serves every call, so a kept part that is no longer true would differ from the
  // text written anew.
  auto same = [&] { return text.write(record, now), now == written(record); };
  EXPECT_TRUE(same());
  fixture::give_gear(record, 30, "ur");
  EXPECT_TRUE(same());
  record.set("gear", "g3", "level", 4);
  record.set("coins", 12);
  EXPECT_TRUE(same());
  record.erase("gear", "g3");
  record.set("gear", "a \"new\" one", fixture::piece("hat"));
  EXPECT_TRUE(same());
  record.set("gear", Value::dict());
  EXPECT_TRUE(same());
}

TEST(Save, online_the_server_owns_the_record) {
  fixture::Server server;
  server.answer = true;
  auto profile = fixture::player();
  profile->online = &server;
  const Value before = profile->state;
  // The server's yes makes the call succeed, but the local state does not change, as the last
  // comparison shows.
  EXPECT_TRUE(profile->equip_gear("jane", "g1"));
  EXPECT_EQ(server.asked, json::read_object(R"({"op": "player_profile.equip_gear", "args": ["jane", "g1"]})"));
  EXPECT_FALSE(earn(*profile, 5));
  EXPECT_EQ(profile->error, "Online changes require a server transaction.");
  EXPECT_EQ(profile->state, before);
}
