// Sounds play, loop and end, and nothing leaves a bus louder than it may. The mixer is asked for what the speakers
// would get.
#include <gtest/gtest.h>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include "base/files.h"
#include "base/maths.h"
#include "engine/sound/mixer.h"
#include "engine/sound/sound.h"
#include "stage/scratch.h"
#include "stage/sounds.h"
#include "stage/stage.h"

namespace {

std::vector<float> heard(double seconds) {
  std::vector<float> out(size_t(seconds * mixer::RATE) * 2);
  std::lock_guard guard(mixer::current().lock);
  mixer::current().mix(out.data(), out.size() / 2);
  return out;
}
float loudest(const std::vector<float>& sound, size_t from = 0) {
  float most = 0;
  for (size_t i = from; i < sound.size(); i++) most = std::max(most, std::abs(sound[i]));
  return most;
}

TEST(Sound, without_a_device_voices_move_on_and_end) {
  Stage stage;
  Clip clip = sounds::tone(440, 0.5, 0.5);
  ASSERT_NEAR(clip.seconds(), 0.5, 0.001);
  Voice voice("UI");
  voice.play(clip, 0.1);
  stage.run(0.2);
  EXPECT_TRUE(voice.playing());
  EXPECT_NEAR(voice.at(), 0.3, 0.01);
  stage.run(0.25);
  EXPECT_FALSE(voice.playing());
  voice.set_loop(true);
  voice.set_pitch(2);
  voice.play(clip);
  stage.run(0.35);
  EXPECT_TRUE(voice.playing());
  EXPECT_NEAR(voice.at(), 0.2, 0.02);
  voice.stop();
  EXPECT_FALSE(voice.playing());
  voice.play(Clip::load("assets/audio/no_such.wav"));
  EXPECT_FALSE(voice.playing());
}

TEST(Sound, without_a_device_a_recorder_hears_all_of_it_in_the_game_s_own_time) {
  Stage stage;
  std::vector<float> taken;
  mixer::current().recorder = [&taken](const float* sound, size_t frames) { taken.insert(taken.end(), sound, sound + frames * 2); };
  Voice voice("UI");
  voice.play(sounds::tone(440, 0.5, 0.5));
  stage.run(1.25);
  EXPECT_NEAR(double(taken.size() / 2), 1.25 * mixer::RATE, 1);
  EXPECT_NEAR(loudest(taken), 0.5, 0.01);
  EXPECT_EQ(loudest(taken, size_t(0.55 * mixer::RATE) * 2), 0);
  EXPECT_FALSE(voice.playing());
}

TEST(Sound, a_device_takes_what_it_needs_by_itself) {
  Stage stage;
  sound::open(false);
  Voice voice;
  voice.play(sounds::tone(440, 0.05, 0.5));
  EXPECT_TRUE(stage.wait_for([&] { return !voice.playing(); }));
  EXPECT_NEAR(voice.at(), 0.05, 0.001);
  voice.set_loop(true);
  voice.play(sounds::tone(440, 0.05, 0.5));
  sound::close();
  stage.run(1);
  EXPECT_TRUE(voice.playing()) << "it goes on in silence when the device goes";
}

// The device is a pipe, and the server is whoever reads it.
TEST(Sound, is_heard_again_after_the_sound_server_was_restarted) {
  Stage stage;
  Voice voice;
  voice.set_loop(true);
  voice.play(sounds::tone(440, 0.05, 0.5));
  const std::string pipe = files::user("pipe"), heard = files::user("heard.raw"), nowhere = files::user("no/such/folder");
  ::signal(SIGPIPE, SIG_IGN);
  ASSERT_EQ(::mkfifo(pipe.c_str(), 0600), 0);
  int server = ::open(pipe.c_str(), O_RDONLY | O_NONBLOCK);
  ::setenv("SDL_AUDIODRIVER", "disk", 1);
  ::setenv("SDL_DISKAUDIOFILE", pipe.c_str(), 1);
  sound::open(false);
  ::setenv("SDL_DISKAUDIOFILE", nowhere.c_str(), 1);
  ::close(server);
  ASSERT_TRUE(stage.wait_for([] { return scratch::said("went away"); }));
  stage.run(5);                                         // still gone when it is first asked for again
  EXPECT_TRUE(voice.playing());
  ::setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
  EXPECT_TRUE(stage.wait_for([&] { return files::read(heard).value_or("").find_first_not_of('\0') != std::string::npos; }));
}

// With a sound server of the test's own: SDL asks it which output is the usual one, and there is none.
TEST(Sound, goes_on_without_any_output_and_is_heard_when_one_is_plugged_in) {
  auto does = [](const std::string& command) { return std::system(("{ " + command + "; } >/dev/null 2>&1").c_str()) == 0; };
  if (!does("command -v pulseaudio && command -v pactl")) GTEST_SKIP() << "PulseAudio is not installed";
  const std::string socket = files::user("socket");
  ::setenv("PULSE_RUNTIME_PATH", files::user("pulse").c_str(), 1);
  ::setenv("PULSE_SERVER", ("unix:" + socket).c_str(), 1);
  ::setenv("SDL_AUDIODRIVER", "pulseaudio", 1);
  auto heard = [&does] { return does("pactl list short sink-inputs | grep ."); };
  ASSERT_TRUE(does("mkdir -p '" + files::user("pulse") + "'; timeout 20 pulseaudio -n --daemonize=no --use-pid-file=no --exit-idle-time=-1"
                   " -L 'module-native-protocol-unix auth-anonymous=1 socket=" + socket + "' & for i in $(seq 100); do pactl info && exit; sleep 0.05; done; false"));
  Stage stage;
  sound::open(false);
  for (int time = 0; time < 3; time++) {
    stage.run(0.1);
    EXPECT_FALSE(heard());
    ASSERT_TRUE(does("pactl load-module module-null-sink"));
    EXPECT_TRUE(stage.wait_for(heard));
    ASSERT_TRUE(does("pactl unload-module module-null-sink"));
  }
  sound::close();
  does("pactl exit");
}

TEST(Sound, levels_follow_the_way_to_the_speakers) {
  Clip clip = sounds::tone(440, 2, 0.5);
  Bus::named("SFX").set_level(-6.0206);
  Bus::named("Gun").send_to("SFX");
  Voice voice("Gun");
  voice.set_loop(true);
  voice.play(clip);
  heard(0.1);
  EXPECT_NEAR(loudest(heard(0.1)), 0.25, 0.01);
  voice.set_level(-6.0206);
  heard(0.1);
  EXPECT_NEAR(loudest(heard(0.1)), 0.125, 0.01);
  Bus::named("SFX").set_muted(true);
  heard(0.1);
  EXPECT_EQ(loudest(heard(0.1)), 0);
  EXPECT_EQ(Bus::named("Gun").sends_to(), "SFX");
  EXPECT_EQ(Bus::named("SFX").sends_to(), "Master");
  EXPECT_FALSE(Bus::exists("Music"));
}

TEST(Sound, a_limited_bus_never_goes_over_its_ceiling) {
  Clip clip = sounds::tone(200, 1, 0.9);
  Bus::named("SFX").set_limiter(-1);
  std::vector<Voice> all;
  for (int i = 0; i < 12; i++) all.emplace_back("SFX"), all.back().play(clip);
  EXPECT_LE(loudest(heard(0.5)), std::pow(10, -1 / 20.0) + 1e-4);
  EXPECT_GT(loudest(heard(0.2)), 0.8);
}

TEST(Sound, loops_have_no_seam_and_changes_do_not_click) {
  // 441 whole waves: the end runs into the beginning. A step larger than the wave's own would be a click.
  Clip clip = sounds::tone(441, 1, 0.5);
  Voice voice;
  voice.set_loop(true);
  voice.play(clip);
  auto sound = heard(2.5);
  float step = 0, steepest = float(0.5 * maths::TURN * 441 / mixer::RATE) * 1.05f;
  for (size_t i = 2; i < sound.size(); i += 2) step = std::max(step, std::abs(sound[i] - sound[i - 2]));
  EXPECT_LE(step, steepest);
  voice.stop();
  sound = heard(0.05);
  for (size_t i = 2; i < sound.size(); i += 2) step = std::max(step, std::abs(sound[i] - sound[i - 2]));
  EXPECT_LE(step, steepest);
  EXPECT_EQ(loudest(sound, 2048), 0);
}

TEST(Sound, music_is_read_while_it_plays_and_runs_round_without_a_gap) {
  Clip clip = sounds::music(441, 1, 0.5);
  if (!clip) GTEST_SKIP() << "oggenc is not installed";
  EXPECT_NEAR(clip.seconds(), 1, 1e-6);
  Voice voice("Music");
  voice.set_loop(true);
  voice.play(clip, 0.5);
  auto sound = heard(3);
  // Every fiftieth of a second is as loud as the others, also where the end meets the beginning.
  size_t part = mixer::RATE / 50 * 2;
  for (size_t at = part; at + part <= sound.size(); at += part) {
    float most = loudest({sound.begin() + std::ptrdiff_t(at), sound.begin() + std::ptrdiff_t(at + part)});
    ASSERT_NEAR(most, 0.5, 0.08) << at / 2 / double(mixer::RATE);
  }
  EXPECT_NEAR(voice.at(), 0.5, 0.02);
}

}  // namespace
