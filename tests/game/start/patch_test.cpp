#include "base/edition.h"
#include "base/files.h"
#include "base/hashes.h"
#include "base/json.h"
#include "base/package.h"
#include "base/settings_file.h"
#include "base/text.h"
#include "engine/system/machine.h"
#include "game/start/entry_scene.h"
#include "game/start/patch_check.h"
#include "server/loopback_server.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

// A zip file with one stored entry, as the smallest pack that can be mounted.
std::string pack_with(std::string_view name, std::string_view text) {
  auto number = [](uint32_t n, int bytes) {
    std::string s;
    for (int i = 0; i < bytes; i++) s += char(n >> (8 * i) & 255);
    return s;
  };
  uint32_t crc = ~0u;
  for (unsigned char c : text) {
    crc ^= c;
    for (int i = 0; i < 8; i++) crc = crc >> 1 ^ (crc & 1 ? 0xedb88320u : 0);
  }
  std::string common = number(20, 2) + number(0, 2) + number(0, 2) + number(0, 2) + number(33, 2) + number(~crc, 4) + number(uint32_t(text.size()), 4) + number(uint32_t(text.size()), 4) + number(uint32_t(name.size()), 2) + number(0, 2);
  std::string file = number(0x04034b50, 4) + common + std::string(name) + std::string(text);
  std::string entry = number(0x02014b50, 4) + number(20, 2) + common + number(0, 2) + number(0, 2) + number(0, 2) + number(0, 4) + number(0, 4) + std::string(name);
  return file + entry + number(0x06054b50, 4) + number(0, 4) + number(1, 2) + number(1, 2) + number(uint32_t(entry.size()), 4) + number(uint32_t(file.size()), 4) + number(0, 2);
}

// The check on a machine where it runs, against a download site of its own.
struct Site {
  Stage stage;
  LoopbackServer server;
  std::string pack = pack_with("data/patched.json", R"({"patched": true})");
  bool patched = false, finished = false;
  Handle<PatchCheck> check;

  void announce(Value latest) {
    server.on("/latest", [latest](auto&) { return LoopbackServer::Answer{.body = json::write(latest)}; });
    server.on("/pack", [this](auto&) { return LoopbackServer::Answer{.body = pack}; });
  }
  Value good() { return dict_of("base", "1.0.0", "build", "1.0.1", "url", server.url("/pack"), "size", pack.size(), "sha256", hashes::sha256(pack)); }
  void start(double min_seconds = 0) {
    Own<PatchCheck> made = make<PatchCheck>();
    made->force = true, made->min_seconds = min_seconds;
    made->latest_url = server.url("/latest");
    made->patched.connect([this] { patched = true; });
    made->finished.connect([this] { finished = true; });
    check = *made;
    stage.tree().root().adopt(Own<Node>(made.release()));
  }
  bool ends() { return stage.wait_for([this] { return finished; }); }
  bool mounted() { return package::document("data/patched.json")["patched"].flag(); }
  ~Site() { for (const std::string& name : files::list(files::user("patches"))) if (name.ends_with(".pack")) package::unmount(files::user("patches/" + name)); }
};

}  // namespace

TEST(Patch, a_new_one_is_fetched_checked_kept_and_lies_over_the_files) {
  Site t;
  files::save(files::user("patches/old.pack"), "old");
  files::save(files::user("patches/older.pack.part"), "hal");  // the game was killed while it came
  t.announce(t.good());
  t.start();
  ASSERT_TRUE(t.ends());
  EXPECT_TRUE(t.mounted());
  EXPECT_EQ(files::list(files::user("patches")), (std::vector<std::string>{"1.0.1.pack", "applied.cfg"}));

  t.finished = false;  // the next start has it already
  t.server.calls.clear();
  t.start();
  ASSERT_TRUE(t.ends());
  ASSERT_EQ(t.server.calls.size(), 1u);
  EXPECT_EQ(t.server.calls[0].path, "/latest");
}

TEST(Patch, one_that_is_not_what_was_announced_is_never_used) {
  struct Case { const char* what; std::function<void(Value&, Site&)> change; };
  const Case cases[] = {
      {"another digest", [](Value& v, Site&) { v.set("sha256", std::string(64, 'a')); }},
      {"no digest", [](Value& v, Site&) { v.erase("sha256"); }},
      {"an open line", [](Value& v, Site&) { v.set("url", "http://example.org/pack"); }},
      {"an open line that looks like this machine", [](Value& v, Site& t) { v.set("url", text::replace(t.server.url("/pack"), "http://", "http://127.0.0.1:1@")); }},
      {"a page that is not there", [](Value& v, Site& t) { v.set("url", t.server.url("/gone")); }},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    Site t;
    Value latest = t.good();
    c.change(latest, t);
    t.announce(latest);
    t.start();
    ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has("Retry"); }));
    EXPECT_FALSE(t.patched);
    t.stage.press("Play anyway");
    ASSERT_TRUE(t.ends());
    EXPECT_FALSE(t.mounted());
    EXPECT_TRUE(files::list(files::user("patches")).empty());
  }
}

TEST(Patch, retry_fetches_again) {
  Site t;
  Value latest = t.good();
  t.announce(latest);
  int tries = 0;
  t.server.on("/pack", [&](auto&) { return tries++ ? LoopbackServer::Answer{.body = t.pack} : LoopbackServer::Answer{.status = 500}; });
  t.start();
  ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has("Retry"); }));
  t.stage.press("Retry");
  ASSERT_TRUE(t.ends());
  EXPECT_TRUE(t.mounted());
}

TEST(Patch, a_game_that_is_too_old_is_sent_to_the_site) {
  Site t;
  machine::pretend().on = true;
  Value latest = t.good();
  latest.set("base", "2.0.0");
  t.announce(latest);
  t.start();
  ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has("Open website"); }));
  EXPECT_TRUE(t.stage.shows("trelvo.example"));
  t.stage.press("Open website");
  EXPECT_EQ(machine::pretend().opened.size(), 1u);
  EXPECT_FALSE(t.finished);
  t.stage.press("Play anyway");
  EXPECT_TRUE(t.ends());
}

TEST(Patch, without_the_site_the_stored_one_is_used_if_it_fits_this_game_and_is_as_it_came) {
  struct Case { const char* base; bool same, used; };
  for (const Case& c : {Case{"1.0.0", true, true}, {"0.9.0", true, false}, {"1.0.0", false, false}}) {
    Site t;
    files::save(files::user("patches/mine.pack"), t.pack);
    SettingsFile applied;
    applied.set("patch", "build", "mine");
    applied.set("patch", "path", files::user("patches/mine.pack"));
    applied.set("patch", "base", c.base);
    applied.set("patch", "sha256", c.same ? hashes::sha256(t.pack) : hashes::sha256("what came"));
    applied.save(files::user("patches/applied.cfg"));
    t.start();  // it answers 404
    ASSERT_TRUE(t.ends());
    EXPECT_EQ(t.mounted(), c.used);
  }
}

TEST(Patch, it_shows_itself_when_it_takes_longer_and_stays_its_time) {
  Site t;
  t.announce(dict_of("build", "1.0.0"));
  t.start(3.5);
  ASSERT_TRUE(t.stage.wait_for([&] { return t.patched; }));
  EXPECT_TRUE(t.check->visible);
  t.stage.run(3);
  EXPECT_FALSE(t.finished);
  t.stage.run(0.6);
  EXPECT_TRUE(t.finished);
  EXPECT_FALSE(t.check);
}

TEST(Patch, elsewhere_it_is_over_at_once) {
  Stage stage;
  Own<PatchCheck> check = make<PatchCheck>();
  bool patched = false, finished = false;
  check->patched.connect([&] { patched = true; });
  check->finished.connect([&] { finished = true; });
  stage.tree().root().adopt(Own<Node>(check.release()));
  EXPECT_TRUE(patched);
  stage.run();
  EXPECT_TRUE(finished);

  stage.tree().change_scene([]() -> Own<Item> { return make<PatchCheck>(); });
  stage.run();
  EXPECT_TRUE(dynamic_cast<EntryScene*>(stage.tree().scene())) << "where the game begins with it, it leads on";
}
