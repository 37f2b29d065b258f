// In a browser the game fetches its pictures while one plays. Whoever waits for some that never come gets back to where they were.
#include "base/edition.h"
#include "base/package.h"
#include "stage/evening.h"
#include "game/run/journey.h"
#include "game/start/web_extra.h"
#include "stage/scripted_page.h"

namespace {

struct StuckDownload : testing::Test {
  Evening evening;
  Stage& stage = evening.stage;
  ScriptedPage& page = ScriptedPage::open();
  std::string state = "waiting";

  StuckDownload() {
    edition().web = true;
    page.when("status()", [this] { return Value(R"({"base.pack": {"loaded": 9, "error": "it broke off", "state": ")" + state + "\"}}"); });
    package::pretend("web_extra.json", dict_of("parts", list_of(dict_of("part", "base", "file", "base.pack", "bytes", 10))));
    web_extra::begin(stage.tree());
  }
};

}  // namespace

TEST_F(StuckDownload, escape_leads_back_to_the_mission) {
  journey::show_base(evening.game);
  stage.run(0.6);
  for (const char* on : {"Dock_Play", "PlayStart", "MissionDeploy"}) stage.press(on);
  stage.run(3);
  stage.key(Key::ENTER);
  stage.run(30);
  ASSERT_TRUE(stage.shows("Download interrupted"));
  stage.key(Key::ESCAPE);
  stage.run(1);
  EXPECT_TRUE(stage.has("MissionDeploy"));
  EXPECT_FALSE(stage.shows("Download interrupted"));
  stage.key(Key::ESCAPE);
  stage.run(0.6);
  EXPECT_FALSE(stage.has("MissionDeploy")) << "keys work again";
}

TEST_F(StuckDownload, before_the_first_wave_back_leads_to_the_loadout) {
  stage.press("Next");
  for (int tries = 0; tries < 2; tries++) {
    stage.press("ConfirmLoadoutDeploy");
    stage.run(30);
    stage.press("ExtraBack");
    stage.run(3);
    ASSERT_TRUE(stage.has("ConfirmLoadoutDeploy"));
    EXPECT_EQ(evening.game.phase, Phase::SELECT);
  }
}

TEST_F(StuckDownload, of_a_version_that_the_server_no_longer_has_the_page_is_loaded_anew) {
  stage.press("Next");
  stage.press("ConfirmLoadoutDeploy");
  state = "outdated";
  stage.run(1);
  EXPECT_TRUE(stage.shows("There is a new version of the game"));
  EXPECT_FALSE(page.ran("renew()")) << "nobody could read why";
  stage.key(Key::ESCAPE);                       // there is no way back to the old version
  stage.run(3);
  EXPECT_EQ(std::count_if(page.scripts.begin(), page.scripts.end(), [](const std::string& script) { return script.find("renew()") != script.npos; }), 1);
}

TEST_F(StuckDownload, in_the_camp_the_new_version_comes_once_no_page_is_open) {
  evening.game.remove();
  stage.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
  stage.run(3);
  stage.press("Dock_Character");
  state = "outdated";
  stage.run(5);
  EXPECT_FALSE(page.ran("renew()")) << "somebody reads there";
  stage.key(Key::ESCAPE);
  stage.run(1);
  EXPECT_TRUE(stage.shows("There is a new version of the game"));
  stage.run(3);
  EXPECT_TRUE(page.ran("renew()"));
}
