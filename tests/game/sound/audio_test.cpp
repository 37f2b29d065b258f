#include "base/files.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/controls/button.h"
#include "game/sound/game_audio.h"
#include "game/sound/sound_cues.h"
#include "stage/sounds.h"
#include "stage/stage.h"

namespace {

// Only what a test puts there is in the package.
void record(const std::string& name) { package::pretend(sound_cues::FOLDER + name, Value::dict()); }

}  // namespace

TEST(Cues, go_through_the_bus_of_their_group) {
  const sound_cues::Table cues = sound_cues::read();
  const std::pair<const char*, const char*> cases[] = {{"explosion", "Skill"}, {"gacha_ssr", "UI"}, {"death", "Monster"}, {"rifle", "Gun"}, {"magic_fire", "Skill"}, {"levelup_run", "UI"}};
  for (auto [cue, bus] : cases) EXPECT_EQ(cues.at(cue).bus, bus) << cue;
  EXPECT_EQ(cues.at("headshot").volume, -14);
  EXPECT_EQ(cues.at("jane_headshot").volume, -8);
  EXPECT_EQ(cues.at("combo").gap, 28);
  for (const auto& [name, cue] : cues) {
    EXPECT_TRUE(std::count(sound_cues::GROUP_BUSES.begin(), sound_cues::GROUP_BUSES.end(), cue.bus)) << name;
    EXPECT_FALSE(cue.files.empty() && !text::begins(name, "monster")) << name << " is silent";
  }
}

TEST(Cues, without_a_recording_borrow_one) {
  package::unmount(package::home("build/package"));
  record("flow_buff.wav"), record("arrow.wav"), record("m4a1_shot_1.wav"), record("m4a1_shot_3.wav"), record("jane_v1008/jane_shot_2.wav");
  auto cues = sound_cues::read();
  auto only = [&](const char* cue) { return cues[cue].files.size() == 1 ? cues[cue].files[0].substr(13) : "?"; };
  EXPECT_EQ(only("arrow"), "arrow.wav");
  EXPECT_EQ(only("jane_buff"), "flow_buff.wav");
  EXPECT_EQ(only("jane_shot"), "jane_v1008/jane_shot_2.wav");
  EXPECT_EQ(cues["rifle"].files.size(), 2u);
  EXPECT_TRUE(cues["explosion"].files.empty());
  package::mount(package::home("build/package"), package::Where::UNDER);
}

namespace {

// Sounds that last, so that players stay busy.
struct Heard {
  Stage stage;
  GameAudio* audio = nullptr;
  explicit Heard(std::vector<std::string> files) {
    package::unmount(package::home("build/package"));
    std::string tone = sounds::wav(440, 2, 0.1, 8000);
    for (const std::string& file : files) files::save(folder() + "/" + sound_cues::FOLDER + file, tone);
    package::mount(folder(), package::Where::OVER);
    audio = &stage.add<GameAudio>();
    stage.run(3);  // until they are loaded
  }
  ~Heard() {
    package::unmount(folder());
    package::mount(package::home("build/package"), package::Where::UNDER);
  }
  static std::string folder() { return files::user("pack"); }
};

}  // namespace

TEST(Audio, a_cue_never_piles_up_on_itself_and_skills_come_first) {
  Heard t({"click.wav", "magic_fire.wav", "m4a1_shot_1.wav"});
  t.audio->play("rifle");
  t.audio->play("rifle");                     // within 45 ms: once
  EXPECT_EQ(t.audio->heard(), 1);
  for (int i = 0; i < 20; i++) {
    t.stage.run(0.05);
    t.audio->play("rifle");
  }
  EXPECT_EQ(t.audio->heard(), 12);
  t.audio->play("click");
  EXPECT_EQ(t.audio->heard("click"), 0);      // no player is free
  t.audio->play("magic_fire");
  EXPECT_EQ(t.audio->heard("magic_fire"), 1);
  EXPECT_EQ(t.audio->heard("rifle"), 11);
  t.audio->stop_all();
  EXPECT_EQ(t.audio->heard(), 0);
}

TEST(Audio, what_goes_on_is_heard_until_nothing_asks_for_it) {
  const std::string hum = "charlotte_shuriken_spin_loop";
  Heard t({"charlotte_v1008/" + hum + ".wav"});
  for (int frame = 0; frame < 200; frame++) {  // longer than the recording
    t.audio->hold(hum);
    t.stage.run();
    ASSERT_EQ(t.audio->heard(hum), 1);
  }
  t.stage.run(0.1);
  EXPECT_EQ(t.audio->heard(), 0);
}

TEST(Audio, a_press_is_heard_once_with_what_it_has_done) {
  Heard t({"click.wav", "equip.wav", "v0748/ui_refused.wav"});
  Button& button = t.stage.add<Button>("Wear");
  button.place({0, 0, 200, 60});
  t.stage.press(button);
  EXPECT_EQ(t.audio->heard("click"), 1);

  t.stage.run(3);
  auto wears = make<Object>();
  button.pressed.connect(*wears, [&t] { t.audio->play("equip"); });
  t.stage.press(button);
  EXPECT_EQ(t.audio->heard("equip"), 1);
  EXPECT_EQ(t.audio->heard("click"), 0);

  t.stage.run(3);
  wears.reset();
  t.stage.press(button);
  t.stage.run(0.05);
  t.audio->play("equip");                     // a server has answered
  EXPECT_EQ(t.audio->heard("click"), 0);
  t.stage.run(0.05);
  t.audio->play("equip");
  EXPECT_EQ(t.audio->heard("equip"), 1);      // struck anew, not added to

  t.stage.run(3);
  button.disabled = true;
  t.stage.press(Vec2(100, 30));
  EXPECT_EQ(t.audio->heard("ui_refused"), 1);
}

TEST(Audio, each_piece_of_music_fades_and_begins_anew) {
  if (!sounds::music(300, 30, 0.1, 8000)) GTEST_SKIP() << "nothing here writes OGG files";
  for (const char* track : {"lobby", "stage1"}) files::save(Heard::folder() + "/assets/audio/v0753/" + track + ".ogg", *files::read(files::user("tones/music.ogg")));
  Heard t({"click.wav"});
  t.audio->play_music("lobby");
  ASSERT_TRUE(t.stage.wait_for([&t] { return t.audio->music_playing(); }));
  t.stage.run(6);
  t.audio->play_music("stage1");
  t.stage.run(0.3);
  EXPECT_GT(t.audio->music_at(), 6);          // it fades first
  EXPECT_TRUE(t.stage.wait_for([&t] { return t.audio->music_at() < 1; }));
  t.audio->play_music("lobby");
  t.stage.run(1.5);
  EXPECT_LT(t.audio->music_at(), 2);
  t.audio->stop_music();
  EXPECT_FALSE(t.audio->music_playing());
  t.stage.run(1);
  t.audio->play_music("lobby");
  EXPECT_LT(t.audio->music_at(), 0.5);
}

TEST(Audio, monsters_are_heard_three_at_a_time_and_their_own_death_replaces_the_general_one) {
  Heard t({"zombie_death_1.wav", "monsters/a_hit.wav", "monsters/b_hit.wav", "monsters/c_hit.wav", "monsters/d_hit.wav", "monsters/a_death.wav"});
  for (const char* id : {"a", "a", "b", "c", "d"}) EXPECT_TRUE(t.audio->monster(id, "hit"));
  EXPECT_EQ(t.audio->heard("mon_hit"), 3);
  EXPECT_FALSE(t.audio->monster("a", "spawn"));  // only who leads a stage has a voice for it
  EXPECT_FALSE(t.audio->monster("", "hit"));

  t.audio->play("death");
  t.stage.run(0.2);
  t.audio->play("death");
  EXPECT_EQ(t.audio->heard("death"), 2);
  EXPECT_TRUE(t.audio->monster("a", "death"));
  EXPECT_EQ(t.audio->heard("death"), 1);      // the older one goes on
}

TEST(Audio, music_is_read_beside_the_frames_and_the_last_wish_counts) {
  Heard t({"v0753/lobby.ogg", "v0753/stage1.ogg"});
  auto plays = [&t] { return t.audio->music_playing(); };
  t.audio->play_music("stage1");
  t.audio->stop_music();
  t.stage.run(1);
  EXPECT_FALSE(plays());
  t.audio->play_music("stage1");
  t.audio->play_music("lobby");
  EXPECT_TRUE(t.stage.wait_for(plays));
  t.audio->play_music("stage1");
  t.stage.run(0.1);
  EXPECT_TRUE(t.stage.wait_for(plays));       // it may still be read
  t.audio->play_music("lobby");
  t.stage.run(0.1);
  EXPECT_TRUE(plays()) << "from one to the next there is no silence";
}

TEST(Audio, music_that_a_browser_still_fetches_begins_when_it_has_come) {
  Heard t({"click.wav"});
  const std::string lobby = sound_cues::FOLDER + std::string("v0753/lobby.ogg");
  package::expect(dict_of(lobby, Value::list()));
  t.audio->play_music("lobby");
  t.stage.run(1);
  EXPECT_FALSE(t.audio->music_playing());
  files::save(Heard::folder() + "/" + lobby, sounds::wav(440, 2, 0.1, 8000));
  EXPECT_TRUE(t.stage.wait_for([&t] { return t.audio->music_playing(); }));
}

TEST(Audio, some_cues_wait_for_what_one_sees) {
  Heard t({"arrow_rain.wav"});
  t.audio->play("arrow_rain");
  t.stage.run(0.35);
  EXPECT_EQ(t.audio->heard(), 0);
  t.stage.run(0.1);
  EXPECT_EQ(t.audio->heard(), 1);
}
