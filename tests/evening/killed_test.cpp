// The game is killed in the middle of whatever it does, and started again on the same device: with all that the player had seen,
// without a word of trouble. The server, where there is one, dies with it; where there is none, the device's clock runs a year
// ahead or behind now and then.
//   EVENING_KILLS=200 build/test/tests/test_evening --gtest_filter='*Killed*'
//   EVENING_LIES=20 build/test/tests/test_evening --gtest_filter='*Lied*'           a server that says anything
//   EVENING_GARBLES=20 build/test/tests/test_evening --gtest_filter='*Garbled*'     anything in the game's own files
#include <gtest/gtest.h>
#include <csignal>
#include <cstdlib>
#include <functional>
#include <map>
#include <optional>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>
#include "base/clocks.h"
#include "base/files.h"
#include "base/json.h"
#include "base/package.h"
#include "evening/a_year_later.h"
#include "evening/curiosity.h"
#include "evening/neighbours.h"
#include "evening/player.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/rules/player_profile.h"
#include "stage/fate.h"
#include "stage/garbled.h"
#include "stage/scratch.h"

namespace {

constexpr size_t MOST = 1 << 16;
constexpr double PATIENCE = 12;                   // seconds until a game that did not die by itself is killed

// What outlives the game: the player's memory.
struct Memory {
  double clock = scratch::START;
  size_t saves = 0, complaints = 0;
  size_t seen[MOST] = {};                         // each record that was on the screen, as the save has to say it
  size_t coming = 0;                              // what the last press has saved, or was about to
  int64_t revision = 0;                           // the same for the server's
  char player[64] = {};
  int sat_down = 0;

  void see(size_t save) { if (saves == 0 || seen[saves - 1] != save) seen[saves++ % MOST] = save; }
  // Who has just taken something back, such as a talent, finds what they had before it.
  bool lost(size_t save) const {
    if (saves == 0 || seen[saves - 1] == save || coming == save) return false;
    return std::find(seen, seen + saves - 1, save) != seen + saves - 1;
  }
};

size_t hash(const std::string& text) { return std::hash<std::string>()(text); }
size_t save_of(const Value& state) { return hash(json::write(state, json::Layout::TABS, json::Order::SORTED)); }
std::string save_path() { return files::user("player_profile_v1.json"); }
std::string database() { return files::user("server.sqlite3"); }

int steps_left = 0;                               // to the disk, until the game dies; 0: it dies of something else
Memory* in_play = nullptr;                        // from the camp on: before that, nobody has pressed anything

void take_step(const char* step) {
  if (in_play && std::string_view(step) == "move")
    if (const auto save = files::read(save_path() + ".tmp")) in_play->coming = hash(*save);
  if (steps_left > 0 && --steps_left == 0) ::raise(SIGKILL);
}

struct Killed : testing::TestWithParam<bool> {
  Memory& memory = *new (::mmap(nullptr, sizeof(Memory), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Memory;
  const uint64_t seed = scratch::asked_for("EVENING_SEED", 1);
  const bool online = GetParam();
  const int port = 18'700 + int(::getpid() % 10'000);  // one of its own: the server is found again where it was
  const testing::ScopedTrace again{__FILE__, __LINE__, "EVENING_SEED=" + std::to_string(seed)};
  int last_step = 0;                                // of each game; 0: it is killed at any moment
  bool steps_at_ease = false;                       // they count from the camp on

  // A game of its own. Answers how it ended.
  // `patience`: seconds until it is killed; of those in the camp, when it is `at_ease`.
  int sit_down(uint64_t round, double patience, bool at_ease, const std::function<void(Player&)>& plays) {
    const int before = memory.sat_down;
    const pid_t game = ::fork();
    if (game == 0) {
      play(round, plays);
      std::fflush(nullptr);
      ::_exit(0);
    }
    int how = 0;
    for (double waited = 0, started = 0; waited < patience && started < 100; started += 0.01) {
      if (!at_ease || memory.sat_down > before) waited += 0.01;
      if (::waitpid(game, &how, WNOHANG) == game) return how;
      ::usleep(10'000);
    }
    ::kill(game, SIGKILL);
    ::waitpid(game, &how, 0);
    return how;
  }

  void play(uint64_t round, const std::function<void(Player&)>& plays) {
    constexpr int WRONG[] = {0, 0, 1, -1};
    const double year = double((365 + round) * clocks::DAY);  // never the same: a day that comes again brings its record back
    const double wrong = online ? 0 : WRONG[round % std::size(WRONG)] * year;
    clocks::drive(memory.clock + wrong);
    memory.coming = 0;
    steps_left = steps_at_ease ? 0 : last_step;
    files::before_step = take_step;
    fate::decide(seed * 1000 + round);
    std::optional<StandIn> server;
    if (online) {
      server.emplace(database(), port);
      server->service.random.seed(seed * 1000 + round);
      if (round == 0) neighbours::move_in(server->service);
    }
    Player player(server ? &*server : nullptr, {.seed = seed * 1000 + round, .language = round % 2 ? "th" : "en"});
    player.hand.done = [&] {
      player.checks.look();
      memory.clock = clocks::unix_time() - wrong;
      memory.complaints = player.diary.complaints();
      const Game* game = player.device.game();
      if (!game || game->stage_loading) return;
      if (game->profile->online) {
        memory.revision = std::max(memory.revision, game->online_client->revision());
        game->online_client->player_id.copy(memory.player, sizeof memory.player - 1);
      } else if (game->profile->persistent) {
        memory.see(save_of(game->profile->state));
      }
    };
    if (!player.sit_down()) return;
    memory.sat_down++;
    if (player.device.game()->find("SaveTrouble")) player.diary.complain("trouble with the save");
    if (steps_at_ease) steps_left = last_step;
    in_play = &memory;
    plays(player);
    player.leave();
  }

  void expect_all_is_there() {
    EXPECT_EQ(memory.complaints, 0u);
    if (online) {
      if (memory.revision > 0) EXPECT_GE(Service(database()).revision(memory.player), memory.revision);
      return;
    }
    const std::optional<std::string> save = files::read(save_path());
    if (!save) {
      EXPECT_EQ(memory.saves, 0u) << "the save is gone";
      return;
    }
    EXPECT_TRUE(PlayerProfile::valid(json::read(*save).value_or(Value())));
    EXPECT_FALSE(memory.lost(hash(*save))) << "what the player had is gone";
    memory.see(hash(*save));
  }
};

}  // namespace

TEST_P(Killed, whenever_it_happens_nothing_is_lost) {
  const uint64_t rounds = scratch::asked_for("EVENING_KILLS", 0);
  if (!rounds) GTEST_SKIP() << "EVENING_KILLS says how often";
  Random dice(seed);
  ASSERT_EQ(sit_down(0, 100, false, a_year_later), 0);
  for (uint64_t round = 1; round <= rounds && !HasFailure(); round++) {
    SCOPED_TRACE(testing::Message() << "round " << round);
    const bool at_ease = steps_at_ease = dice.chance(0.8);
    last_step = dice.chance(0.5) ? int(dice.whole(1, at_ease ? 60 : 12)) : 0;
    const double patience = last_step ? PATIENCE : double(dice.whole(1, 50)) / 10;
    const int how = sit_down(round, patience, at_ease, [&](Player& player) {
      while (true) {
        if (player.taste.chance(0.3)) Curiosity(player).explore(30);
        else player.pursue(player.taste.pick(all_wishes()).name);
      }
    });
    EXPECT_TRUE(WIFSIGNALED(how) && WTERMSIG(how) == SIGKILL) << how;
    std::printf("killed for the %d. time, %s after %s; %zu records seen\n", int(round), at_ease ? "in play" : "at the start", last_step ? "a step" : "a while", memory.saves);
    expect_all_is_there();
  }
  EXPECT_LE(files::list(files::user()).size(), 20u);     // nothing piles up
}
INSTANTIATE_TEST_SUITE_P(Game, Killed, testing::Bool(), [](const auto& info) { return info.param ? "with_a_server" : "alone"; });

// Whatever a server says: no game ends of it, and when it tells the truth again all is well.
struct Lied : Killed {};
TEST_P(Lied, to_the_game_goes_on) {
  const uint64_t rounds = scratch::asked_for("EVENING_LIES", 0);
  if (!rounds) GTEST_SKIP() << "EVENING_LIES says how often";
  ASSERT_EQ(sit_down(0, 100, false, a_year_later), 0);
  for (uint64_t round = 1; round <= rounds && !HasFatalFailure(); round++) {
    SCOPED_TRACE(testing::Message() << "round " << round);
    const int how = sit_down(round, PATIENCE, true, [](Player& player) {
      player.hand.done = [] {};
      while (true) {
        player.device.server->fault({.kind = Fault::LIE, .times = 12});
        Curiosity(player).explore(20);
        player.device.server->heal();
        if (player.taste.chance(0.5)) player.sit_down();
      }
    });
    EXPECT_TRUE(WIFSIGNALED(how) && WTERMSIG(how) == SIGKILL) << how;
    ASSERT_EQ(sit_down(rounds + round, 100, false, [](Player&) {}), 0);  // another day: a day's secrets come once
    EXPECT_EQ(memory.complaints, 0u);
  }
}
INSTANTIATE_TEST_SUITE_P(Game, Lied, testing::Values(true));

// A disk that has gone bad, a text editor, a file of another game: whatever stands in them, the game begins and can be played.
struct Garbled : Killed {};
TEST_P(Garbled, files_stop_no_game) {
  const uint64_t rounds = scratch::asked_for("EVENING_GARBLES", 0);
  if (!rounds) GTEST_SKIP() << "EVENING_GARBLES says how often";
  ASSERT_EQ(sit_down(0, 300, false, a_year_later), 0);
  std::map<std::string, std::string> sound;
  for (const std::string& name : files::list(files::user())) if (!name.starts_with("server")) sound[name] = files::read(files::user(name)).value_or("");
  Random dice(seed);
  for (uint64_t round = 1; round <= rounds && !HasFailure(); round++) {
    std::string which;
    for (const auto& [name, text] : sound) {
      const bool hit = dice.chance(0.4);
      files::save(files::user(name), hit ? garbled::text(text, dice) : text);
      if (hit) which += " " + name;
    }
    const int how = sit_down(round, 100, false, [](Player& player) {
      player.hand.done = [] {};
      Curiosity(player).explore(25);
    });
    EXPECT_EQ(how, 0) << "round " << round << ":" << which;
  }
}
INSTANTIATE_TEST_SUITE_P(Game, Garbled, testing::Bool(), [](const auto& info) { return info.param ? "with_a_server" : "alone"; });
