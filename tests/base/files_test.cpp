#include "base/files.h"
#include <gtest/gtest.h>
#include <csignal>
#include <filesystem>
#include <sys/stat.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include "base/clocks.h"
#include "base/hashes.h"
#include "base/json.h"
#include "base/package.h"
#include "base/settings_file.h"
#include "stage/another_hand.h"
#include "stage/bad_disk.h"
#include "stage/scratch.h"

namespace {

int steps = 0, last_step = 0;

// Does the work in a process that dies just before a step. True when it got so far.
template <class Work> bool killed_before(int step, Work work) {
  pid_t child = ::fork();
  if (child == 0) {
    steps = 0, last_step = step;
    files::before_step = [](const char*) { if (++steps == last_step) ::raise(SIGKILL); };
    work();
    ::_exit(0);
  }
  int how = 0;
  ::waitpid(child, &how, 0);
  return WIFSIGNALED(how) && WTERMSIG(how) == SIGKILL;
}

}  // namespace

TEST(Files, a_save_killed_at_any_step_leaves_the_old_or_the_new_file_whole) {
  const std::string path = files::user("save.json"), old_text(50'000, 'o'), new_text(70'000, 'n');
  int step = 1, saw_old = 0, saw_new = 0;
  for (;; step++) {
    ASSERT_EQ(files::save(path, old_text), 0);
    if (!killed_before(step, [&] { files::save(path, new_text); })) break;
    auto left = files::read(path);
    ASSERT_TRUE(left == old_text || left == new_text) << "killed before step " << step;
    (left == old_text ? saw_old : saw_new)++;
  }
  EXPECT_GE(saw_old, 4);  // open, write, flush, move
  EXPECT_GE(saw_new, 1);  // flush of the folder
  EXPECT_EQ(files::read(path), new_text);
  EXPECT_EQ(files::list(files::user()), std::vector<std::string>{"save.json"});  // what was left over is taken away
}

TEST(Files, one_program_holds_a_file_until_it_ends) {
  const std::string path = files::user("new/running");
  ASSERT_TRUE(killed_before(1, [&] { if (files::hold(path)) ::raise(SIGKILL); }));
  {
    const another::Hand first(path);
    EXPECT_TRUE(first.holds);
    EXPECT_FALSE(files::hold(path));
  }
  for (const char* disk : {"the one of the start", "one that came late"}) {
    EXPECT_TRUE(files::hold(path)) << disk;
    EXPECT_TRUE(files::hold(path)) << "what it has it keeps";
    EXPECT_FALSE(another::Hand(path).holds) << disk;
    files::move(path, path + " of another disk");
  }
}

TEST(Files, a_failed_save_says_so_and_keeps_the_old_file) {
  EXPECT_EQ(files::save(files::user("a/b/new folder/x"), "1"), 0);
  EXPECT_EQ(files::read(files::user("a/b/new folder/x")), "1");
  EXPECT_EQ(files::save(files::user("a/b/new folder/x/y"), "2"), ENOTDIR);
  EXPECT_EQ(files::save(files::user("a/b"), "2"), EISDIR);  // a folder of that name
  EXPECT_FALSE(files::exists(files::user("a/b.tmp")));
  EXPECT_FALSE(files::read(files::user("a")));
  EXPECT_FALSE(files::read(files::user("a/b/new folder/x"), 0));  // larger than asked for
  EXPECT_EQ(files::copy(files::user("nothing"), files::user("copy")), ENOENT);
  EXPECT_EQ(files::remove(files::user("nothing")), 0);
}

TEST(Files, secrets_are_the_owners) {
  const std::string path = files::user("session");
  files::append(path + ".tmp", "old");  // left over, and open to everyone
  ASSERT_EQ(files::save(path, "token", files::Rights::OWNER), 0);
  struct stat s;
  ASSERT_EQ(::stat(path.c_str(), &s), 0);
  EXPECT_EQ(s.st_mode & 0777, 0600u);
}

TEST(Files, a_disk_that_knows_no_rights_still_keeps_files) {
  bad_disk::refuse(1, EPERM);  // memory cards and shared folders do that
  EXPECT_EQ(files::save(files::user("session"), "token", files::Rights::OWNER), 0);
  EXPECT_GE(bad_disk::calls, 2);
  EXPECT_EQ(files::read(files::user("session")), "token");
}

TEST(Files, only_what_is_not_there_is_absent) {
  ASSERT_EQ(files::save(files::user("file"), "1"), 0);
  ASSERT_EQ(::symlink(files::user("circle").c_str(), files::user("circle").c_str()), 0);
  ASSERT_EQ(::symlink("/no/such/disk", files::user("late").c_str()), 0);
  struct { const char* name; bool exists; } cases[] = {
    {"file", true}, {"", true}, {"circle", true}, {"circle/save", true}, {"late", true}, {"late/save", false}, {"other", false}, {"file/save", false},
  };
  for (const auto& c : cases) EXPECT_EQ(files::exists(files::user(c.name)), c.exists) << c.name;
}

TEST(Files, names_from_outside) {
  EXPECT_EQ(files::safe_name("a/b:c\\d\n%"), "a_b_c_d__");
  EXPECT_EQ(files::safe_name(".."), "_");
  EXPECT_EQ(files::safe_name("กข.pck"), "กข.pck");
}

TEST(SettingsFile, keeps_every_type_and_every_name) {
  const std::string nasty[] = {"https://a.b:8080", "a=b", "]", "\"q\" \\", "# no comment", "new\nline\n[display]", " blank ", "ก", "", "[x]"};
  SettingsFile file;
  const Value values = dict_of("on", true, "whole", 3, "real", 3.0, "text", "a\nb", "size", list_of(1920, 1080), "slots", dict_of("a", dict_of("b", 1)));
  for (const std::string& section : nasty) {
    for (auto [name, value] : values.entries()) file.set(section, name, value);
    for (const std::string& name : nasty) file.set(section, name, name);
  }
  ASSERT_TRUE(file.save(files::user("nasty.cfg")));
  SettingsFile again;
  ASSERT_TRUE(again.load(files::user("nasty.cfg")));
  EXPECT_EQ(again.written(), file.written());
  for (const std::string& section : nasty) {
    EXPECT_EQ(again.section(section).size(), values.size() + std::size(nasty));
    EXPECT_EQ(again.get(section, "real").kind(), Value::REAL);
    for (const std::string& name : nasty) EXPECT_EQ(again.get(section, name).text(), name);
  }
}

TEST(SettingsFile, damaged_lines_are_left_out) {
  SettingsFile file;
  file.read("early=1\n[display]\r\nfullscreen = true\r\nbroken=[1,\nsize=[1, 2]\n; comment\nno sign\n[broken\nlost=1\n[speed]\nspeed=2.0");
  EXPECT_EQ(file.written(), "[display]\nfullscreen=true\nsize=[1,2]\n\n[speed]\nspeed=2.0\n");
  EXPECT_FALSE(file.load(files::user("missing.cfg")));
  EXPECT_EQ(file.written(), "");
}

TEST(SettingsFile, what_cannot_be_read_is_set_aside) {
  const std::string path = files::user("session.cfg");
  ASSERT_EQ(files::make_folder(path), 0);  // even the owner of a disk cannot read this one as a file
  SettingsFile file;
  EXPECT_FALSE(file.load(path));
  file.set("guest", "key", "new");
  ASSERT_TRUE(file.save(path));
  EXPECT_EQ(files::read(path), file.written());
  ASSERT_TRUE(file.save(path));
  std::string aside;
  for (const auto& entry : std::filesystem::directory_iterator(files::user())) if (entry.is_directory()) aside += entry.path().filename();
  EXPECT_EQ(aside, "session.cfg.unread-" + std::to_string(int64_t(clocks::unix_time())) + ".bak");  // once
}

// As a disk in the network that answers a moment later. The only key of a guest may stand there.
TEST(SettingsFile, a_disk_that_fails_once_costs_nothing) {
  const std::string path = files::user("session.cfg"), there = files::user("there"), away = files::user("away");
  ASSERT_EQ(files::save(away, "[guest]\nkey=\"old\"\n"), 0);
  ASSERT_EQ(::symlink(there.c_str(), path.c_str()), 0);
  std::thread comes_back([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(150));
    ::rename(away.c_str(), there.c_str());
  });
  SettingsFile file;
  EXPECT_TRUE(file.load(path));
  comes_back.join();
  file.set("guest", "device", "this");
  ASSERT_TRUE(file.save(path));
  EXPECT_EQ(files::read(path), "[guest]\nkey=\"old\"\ndevice=\"this\"\n");
}

TEST(Package, documents_packs_and_pretence) {
  EXPECT_TRUE(package::document("data/combat.json").size() > 0);
  EXPECT_TRUE(package::document("data/combat.json").same_as(package::document("data/combat.json")));  // parsed once
  EXPECT_TRUE(package::document("data/nothing.json").is_dict());
  EXPECT_FALSE(package::read("../CMakeLists.txt"));
  EXPECT_FALSE(package::mount(files::user("no.pack"), package::Where::OVER));

  Value shipped = package::document("data/combat.json");
  files::save(files::user("patch/data/combat.json"), "{\"patched\": 1}");
  files::save(files::user("patch/data/extra.json"), "[");
  ASSERT_TRUE(package::mount(files::user("patch"), package::Where::UNDER));
  EXPECT_EQ(package::document("data/combat.json"), shipped);
  EXPECT_TRUE(package::has("data/extra.json"));
  EXPECT_TRUE(package::document("data/extra.json").is_dict());
  EXPECT_TRUE(scratch::said("data/extra.json"));
  ASSERT_TRUE(package::unmount(files::user("patch")));
  ASSERT_TRUE(package::mount(files::user("patch"), package::Where::OVER));
  EXPECT_EQ(package::document("data/combat.json")["patched"].whole(), 1);
  ASSERT_TRUE(package::unmount(files::user("patch")));
  EXPECT_EQ(package::document("data/combat.json"), shipped);

  package::pretend("data/combat.json", dict_of("pretended", 1));
  EXPECT_EQ(package::document("data/combat.json")["pretended"].whole(), 1);
}

TEST(Files, a_kept_file_stays_when_another_takes_its_place) {
  const std::string path = files::user("save"), kept = files::user("save.bak");
  ASSERT_EQ(files::save(path, "old"), 0);
  ASSERT_EQ(files::keep(path, kept, files::Rights::OWNER), 0);
  ASSERT_EQ(files::keep(path, kept, files::Rights::OWNER), 0);
  ASSERT_EQ(files::save(path, "new"), 0);
  EXPECT_EQ(files::read(kept), "old");
  EXPECT_EQ(files::list(files::user()), (std::vector<std::string>{"save", "save.bak"}));
  EXPECT_EQ(files::keep(files::user("nothing"), kept), ENOENT);
  EXPECT_EQ(files::read(kept), "old");
}
