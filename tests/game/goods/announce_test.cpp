/*
 * Drives the game's announcements on a stage whose time moves only when a test asks for it. Each
 * test builds its own News, queues announcements or drawn cards, lets some seconds pass with
 * stage.run and then looks at what is shown, pressed or written to the chat. Buff banners, small
 * toasts and the large staff notice have different rules for waiting and closing, so the exact
 * seconds between two checks matter: they decide on which side of a limit a check falls.
 */
#include "base/clocks.h"
#include "base/package.h"
#include "game/hub/game.h"
#include "game/goods/announce_popup.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "stage/stage.h"

namespace {

using announce_popup::Kind;

struct News {
  // Counts a toast only while its opacity is above one half, so one that is fading out is already
  // taken as gone even though its node is still in the tree.
  std::vector<Control*> toasts() {
    std::vector<Control*> all;
    stage.tree().root().each([&](Node& node) { if (node.name == "AnnounceToast" && node.as_control()->tint.a > 0.5f) all.push_back(node.as_control()); });
    return all;
  }
  Stage stage;
  // Must stay below stage: members are initialised in the order they are declared, and this
  // reference is bound to a node that the stage creates.
  Game& game = stage.add<Game>();
};

Value card(const char* tier, const char* hero = "jane") { return dict_of("tier_id", tier, "hero_id", hero); }

}  // namespace

TEST(AnnouncePopup, a_guilds_buffs_come_one_after_the_other) {
  News t;
  for (const char* buff : {"War Drums", "Iron Wall"}) announce_popup::announce(t.game, Kind::BUFF, buff, {}, {}, false);
  t.stage.run(1);
  EXPECT_TRUE(t.stage.shows("War Drums") && !t.stage.shows("Iron Wall"));
  // By now 7.5 seconds have passed since both were queued, enough for the first banner's turn to
  // end but not the second's.
  t.stage.run(6.5);
  EXPECT_TRUE(t.stage.shows("Iron Wall") && !t.stage.shows("War Drums"));
  int pressed = 0;
  t.game.button(t.game, "Members", {400, 110, 160, 40}, [&] { pressed++; });
  t.stage.press("Members");
  EXPECT_EQ(pressed, 1) << "a banner takes nothing from what lies beneath";
}

TEST(AnnouncePopup, three_toasts_at_a_time_and_each_stays_six_seconds) {
  News t;
  // News 0, 1 and 2 fill the three places; 3 and 4 have to queue until one is free.
  for (int i = 0; i < 5; i++) announce_popup::announce(t.game, Kind::RARE, "News " + std::to_string(i));
  t.stage.run(0.5);
  EXPECT_EQ(t.toasts().size(), 3u);
  EXPECT_FALSE(t.stage.shows("News 3"));
  t.stage.press("AnnounceToast");  // nothing more to read: it goes, and the next one comes
  t.stage.run(0.5);
  EXPECT_FALSE(t.stage.shows("News 0"));
  EXPECT_TRUE(t.stage.shows("News 3"));
  // Takes the pointer off the toasts, because one that is pointed at outstays its time, as the
  // next test shows, and the counts below would be wrong.
  t.stage.hover(Vec2(100, 600));
  t.stage.run(6);
  EXPECT_TRUE(t.stage.shows("News 4") && !t.stage.shows("News 1"));
  t.stage.run(7);
  EXPECT_TRUE(t.toasts().empty());
}

TEST(AnnouncePopup, a_toast_waits_while_it_is_read_and_opens_before_it_goes) {
  News t;
  announce_popup::announce(t.game, Kind::GUILD, "Raid at six", "Bring soup");
  t.stage.run(0.5);
  // The point is given in the toast's own coordinates and turned into screen ones, so the test
  // does not depend on where toasts are placed.
  t.stage.hover(t.toasts()[0]->to_global({250, 28}));
  // Longer than the six seconds a toast has when nobody points at it.
  t.stage.run(10);
  ASSERT_EQ(t.toasts().size(), 1u);
  EXPECT_FALSE(t.stage.shows("Bring soup"));
  // A toast with a second text needs two presses: the first unfolds it to a height of 84, the
  // second sends it away. One without such a text goes at the first press.
  t.stage.press("AnnounceToast");
  EXPECT_TRUE(t.stage.shows("Bring soup"));
  EXPECT_EQ(t.toasts()[0]->size.y, 84);
  t.stage.press("AnnounceToast");
  t.stage.run(0.3);
  EXPECT_TRUE(t.toasts().empty());
}

TEST(AnnouncePopup, waits_until_what_was_drawn_has_been_looked_at) {
  News t;
  t.game.open_modal("CARDS RECEIVED");
  // A second page is set to follow the first, so the toast has to wait for the result page alone
  // and not for every open page.
  t.game.result_exit = [&t] { t.game.open_modal("GACHA"); };
  announce_popup::announce(t.game, Kind::RARE, "A card");
  t.stage.run(3);
  EXPECT_TRUE(t.toasts().empty());
  t.stage.press("ModalClose");
  t.stage.run(0.5);
  EXPECT_EQ(t.toasts().size(), 1u);
}

TEST(AnnouncePopup, the_staff_waits_for_the_end_of_a_fight_and_holds_up_nobody) {
  News t;
  t.game.phase = Phase::WAVE;
  // Queued ahead of the card on purpose: if a notice that is held back blocked the queue, "A card"
  // would not show during the wave.
  announce_popup::announce(t.game, Kind::STAFF, "Servers rest at nine");
  announce_popup::announce(t.game, Kind::RARE, "A card");
  t.stage.run(0.5);
  EXPECT_TRUE(t.stage.shows("A card") && !t.stage.has("StaffAnnouncement"));
  t.game.phase = Phase::SELECT;
  t.stage.run(0.1);
  EXPECT_TRUE(t.stage.shows("Servers rest at nine"));
  // Only the clock moves here and the stage runs no frame, so these two seconds must not count
  // towards the moment from which a press is accepted.
  clocks::advance(2);             // until a slow device has drawn it
  t.stage.press(Vec2(640, 600));  // too soon: it was meant for what stood there before
  t.stage.run(0.5);
  EXPECT_TRUE(t.stage.has("StaffAnnouncement"));
  t.stage.press(Vec2(640, 600));
  t.stage.run(0.3);
  EXPECT_FALSE(t.stage.has("StaffAnnouncement"));
}

TEST(AnnouncePopup, a_key_closes_a_notice_and_reaches_nothing_beneath) {
  News t;
  int pressed = 0;
  // The button has the keyboard, so an ENTER that slipped past the notice would press it and raise
  // the count.
  t.game.button(t.game, "Buy", {100, 100, 160, 50}, [&] { pressed++; }).take_focus();
  announce_popup::announce(t.game, Kind::STAFF, "Servers rest at nine");
  t.stage.run(0.1);
  t.stage.key(Key::ENTER);
  EXPECT_TRUE(t.stage.has("StaffAnnouncement")) << "it was meant for what stood there before";
  t.stage.run(0.5);
  t.stage.key(Key::ENTER);
  t.stage.run(0.3);
  EXPECT_FALSE(t.stage.has("StaffAnnouncement"));
  EXPECT_EQ(pressed, 0);
}

TEST(AnnouncePopup, rare_cards_are_told_as_the_player_wishes) {
  News t;
  std::vector<std::string> lines;
  announce_popup::set_chat([&](Game&, const announce_popup::ChatLine& line) { lines.push_back(line.who + ": " + line.text); });
  t.game.settings->player_name = "Mali";
  t.game.settings->ssr_announcements = false;
  // One card of four is told: SSR is switched off, SR is not announced, and "nobody" is no known
  // hero. The "x4" in the chat line still counts the whole pack.
  announce_popup::rare_drops(t.game, list_of(card("ssr"), card("ur"), card("sr"), card("ur", "nobody")), "pack");
  t.stage.run(0.5);
  EXPECT_EQ(t.toasts().size(), 1u);
  EXPECT_EQ(lines, std::vector<std::string>{"Mali: Mali got a UR card!  [Jane · UR] from pack x4"});

  // For another player's card the tier is enough, even if the hero is unknown here. It brings a
  // toast but no chat line, so the count below stays at 1.
  announce_popup::remote_rare(t.game, "Nok", dict_of("tier", "UR", "hero_id", "somebody new"), "Nok drew something");
  t.stage.run(0.5);
  EXPECT_TRUE(t.stage.shows("Nok got a UR card!"));
  EXPECT_EQ(lines.size(), 1u);
}

TEST(AnnouncePopup, rare_cards_of_one_kind_are_told_together_however_many_packs_they_came_from) {
  News t;
  t.game.settings->player_name = "Mali";
  // The two SSR cards share a toast marked ×2 and the UR card gets its own. Each line inside says
  // x3, since three cards came in this one call.
  announce_popup::rare_drops(t.game, list_of(card("ssr"), card("ur"), card("ssr", "rose")), "pack");
  t.stage.run(0.5);
  EXPECT_EQ(t.toasts().size(), 2u);
  EXPECT_TRUE(t.stage.shows("Mali got an SSR card! ×2") && t.stage.shows("Mali got a UR card!"));
  t.stage.press("AnnounceToast");
  EXPECT_TRUE(t.stage.shows("[Jane · SSR] from pack x3") && t.stage.shows("[Rose · SSR] from pack x3"));
  t.stage.run(0.5);
  // The opened toast has grown, so the next one must have moved below its new lower edge.
  EXPECT_GT(t.toasts()[1]->position.y, t.toasts()[0]->position.y + t.toasts()[0]->size.y);

  t.stage.hover(Vec2(100, 600));
  t.stage.run(7);
  for (int packs = 0; packs < 10; packs++) announce_popup::rare_drops(t.game, list_of(card("ur")), "pack");
  t.stage.run(0.5);
  EXPECT_EQ(t.toasts().size(), 1u);
  EXPECT_TRUE(t.stage.shows("Mali got a UR card! ×10"));
}

TEST(AnnouncePopup, shipped_notices_are_shown_once_on_each_machine) {
  package::pretend("data/announcements.json", list_of(dict_of("id", "a = [b]", "title", "Welcome"), dict_of("id", "", "title", "No id"), "nonsense"));
  // The second round has a new stage and a new Game, so the memory of what was shown has to
  // outlive both. The entry with an empty id and the one that is no dictionary must be passed over
  // without stopping the rest.
  for (bool first : {true, false}) {
    News t;
    announce_popup::check_staff(t.game);
    t.stage.run(0.5);
    EXPECT_EQ(t.stage.shows("Welcome"), first);
    EXPECT_FALSE(t.stage.shows("No id"));
  }
}
