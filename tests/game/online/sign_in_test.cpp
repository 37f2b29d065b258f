// Ways in and out, against a real server: what a player presses, reads and finds again at the next start.
#include <filesystem>
#include <sys/stat.h>
#include "base/files.h"
#include "base/package.h"
#include "base/text.h"
#include "game/hub/places.h"
#include "game/online/account_file.h"
#include "game/online/linked_accounts.h"
#include "game/online/sign_in.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "game/online/door.h"
#include "server/accounts.h"
#include "stage/scratch.h"

namespace { constexpr const char* OTHER_DEVICE = "22222222222222222222222222222222"; }

TEST_F(Door, a_new_player_registers_accepts_names_himself_and_stands_in_the_camp) {
  const std::string save = files::user("player_profile_v1.json"), before = files::read(save).value_or("");
  ASSERT_TRUE(comes("LoginTab_register"));
  stage.press("LoginTab_register");
  stage.press("RegisterUsername");
  for (const char* words : {"mali27", PASSWORD, PASSWORD, "mali@example.com"}) {
    stage.type(words);
    stage.key(Key::ENTER);                             // leads to the next field, and at last into the game
  }

  ASSERT_TRUE(comes("FirstSetup"));
  stage.key(Key::ESCAPE);
  EXPECT_TRUE(stage.has("FirstSetup")) << "there is no way around it";
  stage.press("SetupEnter");
  EXPECT_TRUE(stage.shows("Tick to accept the terms first."));
  stage.press("SetupAccept");
  EXPECT_FALSE(stage.shows("Tick to accept the terms first."));
  stage.press("SetupName");
  stage.type("admin");
  EXPECT_TRUE(reads("This name is reserved."));
  stage.press("SetupEnter");
  EXPECT_TRUE(reads("Pick another name first."));
  write("SetupName", "");
  stage.press("SetupName");
  stage.type("Mali");
  EXPECT_TRUE(reads("This name is free"));
  stage.press("SetupEnter");

  ASSERT_TRUE(in_camp());
  EXPECT_EQ(server.service.record(player())["display_name"].text(), "Mali");
  EXPECT_FALSE(first_setup::owed(server.service, player()));
  EXPECT_EQ(game().settings->language, "th") << "the server has guessed the country, and with it the language";
  EXPECT_EQ(files::read(save).value_or(""), before) << "the save on this device is somebody else's";
}

TEST_F(Door, what_lets_a_player_in_is_for_the_owner_of_the_device_alone) {
  account("ada");
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  struct stat facts {};
  ASSERT_EQ(::stat(files::user("online_session.cfg").c_str(), &facts), 0);
  EXPECT_EQ(facts.st_mode & 0777, 0600u);
  const std::string token = account_file::read()["token"].text();
  ASSERT_EQ(token.size(), 64u);
  EXPECT_FALSE(scratch::said(token));
  EXPECT_FALSE(scratch::said(PASSWORD));
}

TEST_F(Door, the_next_start_knows_who_stayed_and_lets_them_choose) {
  const std::string ada = account("ada");
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  start();
  ASSERT_TRUE(comes("RememberedEnter"));
  stage.press("RememberedEnter");
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(player(), ada);

  start();
  ASSERT_TRUE(comes("RememberedLogOut"));
  stage.press("RememberedLogOut");
  EXPECT_TRUE(comes("LoginSignIn"));
  start();
  EXPECT_TRUE(comes("LoginSignIn"));
  sign_in("ada", false);
  ASSERT_TRUE(in_camp());
  EXPECT_FALSE(account_file::read().has("token"));
  start();
  EXPECT_TRUE(comes("LoginSignIn"));
}

TEST_F(Door, a_server_that_cannot_be_reached_costs_no_sign_in) {
  account("ada");
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  server.fault({.path = "/profile", .kind = Fault::LOSE_REQUEST, .times = 5});
  start();
  EXPECT_TRUE(reads("Connection interrupted. Retry safely with the same request."));
  server.heal();
  start();
  EXPECT_TRUE(comes("RememberedEnter"));
}

TEST_F(Door, says_why_it_stays_closed) {
  account("ada");
  ASSERT_TRUE(comes("LoginSignIn"));
  stage.press("LoginSignIn");
  EXPECT_TRUE(stage.shows("Enter your username and password."));
  struct Case { const char* path; Fault::Kind kind; const char* words; };
  for (const Case& c : {Case{"/auth/login", Fault::REFUSE, "Storage unavailable"}, Case{"/auth/login", Fault::LOSE_REPLY, "Connection interrupted. Retry safely with the same request."},
                        Case{"/profile", Fault::PAGE, "Invalid server response."}, Case{"/profile", Fault::EMPTY, "Invalid server response."}}) {
    server.fault({.path = c.path, .kind = c.kind, .status = c.kind == Fault::EMPTY ? 200 : 500});
    sign_in("ada");
    EXPECT_TRUE(reads(c.words)) << c.words;
    EXPECT_EQ(stage.get<TextField>("LoginPassword").text(), "");
    EXPECT_FALSE(game().online_client->connected());
  }
  sign_in("ada");
  EXPECT_TRUE(in_camp());
}

TEST_F(Door, a_guest_stays_the_same_and_is_never_replaced_unasked) {
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(comes("FirstSetup"));
  const std::string guest = player();
  first_setup::finish(server.service, guest);
  game().sign_in->sign_out();
  ASSERT_TRUE(comes("Login_guest"));
  const Rect guest_button = stage.get("Login_guest").on_screen();
  stage.press(Vec2(guest_button.middle().x, guest_button.bottom() + 12));  // the word below it
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(player(), guest);

  // The server has lost it: nothing new begins before the player has agreed.
  game().sign_in->sign_out();
  ASSERT_TRUE(comes("Login_guest"));
  server.service.database.ask("UPDATE accounts SET guest_key = 'gone' WHERE player = ?", guest);
  const std::string key = account_file::read()["guest_key"].text();
  stage.press("Login_guest");
  ASSERT_TRUE(reads("This device's guest was not found"));
  stage.press("AskNo");
  ASSERT_TRUE(comes("Login_guest"));
  EXPECT_TRUE(account_file::read().has("guest_key"));
  stage.press("Login_guest");
  ASSERT_TRUE(comes("AskYes"));
  server.fault({.path = "/auth/guest", .kind = Fault::REFUSE, .status = 503});
  stage.press("AskYes");
  ASSERT_TRUE(reads("Storage unavailable"));
  EXPECT_TRUE(account_file::read().has("guest_key")) << "who is in trouble may have been wrong about the old one, too";
  stage.press("Login_guest");
  ASSERT_TRUE(comes("AskYes"));
  stage.press("AskYes");
  ASSERT_TRUE(comes("FirstSetup"));
  EXPECT_NE(player(), guest);
  int kept = 0;
  for (const std::string& name : files::list(files::user())) kept += text::contains(files::read(files::user(name)).value_or(""), key);
  EXPECT_EQ(kept, 1) << "a server may find them again";
}

// Nobody else has the key of a guest. What a full disk refuses is told at once, and written as soon as there is room.
TEST_F(Door, a_guest_whom_the_disk_cannot_keep_is_told) {
  const std::string file = files::user("online_session.cfg"), in_the_way = file + ".tmp";
  ASSERT_EQ(files::make_folder(in_the_way + "/full"), 0);
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(reads("This device cannot save your guest account"));
  stage.press("AskYes");
  ASSERT_TRUE(stage.wait_for([&] { return game().online_client->connected(); }));
  EXPECT_FALSE(files::exists(file));
  std::filesystem::remove_all(in_the_way);
  start();
  EXPECT_TRUE(text::contains(files::read(file).value_or(""), "guest_key"));
}

TEST_F(Door, a_guest_who_was_kept_late_costs_no_other_one_their_key) {
  const std::string file = files::user("online_session.cfg"), in_the_way = file + ".tmp", other = "[online]\nguest_key=\"the key of somebody else\"\n";
  ASSERT_EQ(files::make_folder(in_the_way + "/full"), 0);
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(reads("This device cannot save your guest account"));
  stage.press("AskYes");
  ASSERT_TRUE(stage.wait_for([&] { return game().online_client->connected(); }));
  std::filesystem::remove_all(in_the_way);
  ASSERT_EQ(files::jot(file, other), 0);                   // the disk is there now, with what it held
  start();
  int kept = 0;
  for (const std::string& name : files::list(files::user())) kept += files::read(files::user(name)) == other;
  EXPECT_EQ(kept, 1);
}

TEST_F(Door, who_signs_in_beside_a_guest_leaves_them_their_key) {
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(comes("FirstSetup"));
  const std::string guest = player();
  first_setup::finish(server.service, guest);
  game().sign_in->sign_out();
  account("ada");
  server.fault({.path = "/auth/login", .kind = Fault::NOTHINGS});
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  game().sign_in->sign_out();
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(player(), guest);
}

TEST_F(Door, a_guest_who_was_linked_is_told_the_way) {
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(comes("FirstSetup"));
  const std::string guest = player();
  server.service.database.ask("INSERT INTO linked VALUES ('google', 'mali', ?)", guest);
  server.service.database.ask("UPDATE accounts SET kind = 'social' WHERE player = ?", guest);
  game().sign_in->sign_out();
  ASSERT_TRUE(comes("Login_guest"));
  const size_t players = server.service.database.ask("SELECT 1 FROM accounts").size();
  stage.press("Login_guest");
  EXPECT_TRUE(reads("This guest ID is now linked to Google"));
  stage.press("AskYes");
  EXPECT_TRUE(comes("Login_guest"));
  EXPECT_EQ(server.service.database.ask("SELECT 1 FROM accounts").size(), players);
}

// From a browser the game leaves for Google's page, and only its server sees what came of it.
TEST_F(Door, a_guest_who_was_linked_meanwhile_comes_back_as_no_guest) {
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("LoginStay");
  stage.press("Login_guest");
  ASSERT_TRUE(comes("FirstSetup"));
  first_setup::finish(server.service, player());
  server.service.database.ask("UPDATE accounts SET kind = 'social' WHERE player = ?", player());
  start();
  ASSERT_TRUE(comes("RememberedEnter"));
  stage.press("RememberedEnter");
  ASSERT_TRUE(in_camp());
  EXPECT_FALSE(game().sign_in->guest());
}

TEST_F(Door, one_player_plays_on_one_device) {
  const std::string ada = account("ada");
  const std::string other = server.service.open_session(ada, true);
  auto claims = [&](bool force) { return server.service.answer({"POST", "/auth/claim", other, dict_of("device", OTHER_DEVICE, "force", force)}); };
  claims(false);
  sign_in("ada");
  ASSERT_TRUE(reads("This ID is playing on another screen"));
  stage.press("AskNo");
  ASSERT_TRUE(comes("LoginSignIn"));
  EXPECT_EQ(server.service.player_of(other), ada) << "they play on";
  sign_in("ada");
  ASSERT_TRUE(comes("AskYes"));
  stage.press("AskYes");
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(server.service.player_of(other), "");

  // And the other way round.
  server.service.end_sessions(ada, "Signed in on another screen");
  Task asked = [](Game& game) -> Task { co_await game.online_client->get("/profile"); }(game());
  ASSERT_TRUE(comes("KickedOK"));
  EXPECT_TRUE(stage.shows("Signed in on another screen"));
  stage.press("KickedOK");
  EXPECT_TRUE(comes("LoginSignIn"));
  EXPECT_FALSE(account_file::read().has("token"));
}

TEST_F(Door, who_signs_out_while_the_server_is_asked_needs_no_second_press) {
  account("ada");
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  server.fault({.path = "/transaction", .kind = Fault::SLOW, .seconds = 2});
  game().online_client->perform([this] { monster_cards::grant(*game().profile, "mantis", "common"); }, true);
  ASSERT_TRUE(game().online_client->busy());
  game().sign_in->sign_out();
  EXPECT_TRUE(comes("Login_guest"));
}

// The new account is weaker than the one that was played here, which is no loss: both are still there.
TEST_F(Door, a_first_account_begins_with_no_loss_and_a_word_on_the_game_that_was_played_without_one) {
  Value& own = game().profile->state;
  const Value before = own;
  own.set("claimed_runs", list_of("run"));
  own.set("cards", "jane", dict_of("ur", 1));
  ASSERT_TRUE(game().profile->commit(before));
  start();
  ASSERT_TRUE(comes("Login_guest"));
  stage.run(9);
  stage.press("Login_guest");
  ASSERT_TRUE(comes("FirstSetup"));
  EXPECT_TRUE(stage.shows("What you have played without one is still on this device."));
  for (int looks = 0; looks < 20; looks++) {
    stage.run(0.2);
    ASSERT_FALSE(stage.has("CombatPowerChange"));
  }
}

TEST_F(Door, the_privacy_text_ends_with_an_address_or_without_that_sentence) {
  const Value build = package::document("data/build.json");
  for (const bool given : {true, false}) {
    Value now = build;
    now.set("links", "account_deletion", given ? "https://trelvo.example/delete" : "");
    package::pretend("data/build.json", now);
    start();
    ASSERT_TRUE(comes("Login_guest"));
    stage.press("Login_guest");
    ASSERT_TRUE(comes("SetupTerms"));
    EXPECT_EQ(stage.shows("to be deleted at https://trelvo.example/delete"), given);
    EXPECT_EQ(stage.shows("to be deleted at"), given);
    account_file::keep(dict_of("signed_out", true));
  }
}

TEST_F(Door, a_guest_takes_a_username_and_comes_back_with_it) {
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(comes("FirstSetup"));
  first_setup::finish(server.service, player());
  const std::string guest = player();
  server.fault({.path = "/auth/guest/upgrade", .kind = Fault::LOSE_REPLY});
  for (const bool heard : {false, true}) {
    TaskOf<Value> taken = linked_accounts::add_username(*game().sign_in, "mali", PASSWORD, "");
    ASSERT_TRUE(stage.wait_for([&] { return taken.done(); }));
    EXPECT_EQ(account_file::read()["linked_name"].text() == "mali", heard);
  }
  game().sign_in->sign_out();
  sign_in("mali");
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(player(), guest);
}

TEST_F(Door, the_menu_leads_out_of_an_account_too) {
  account("ada");
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  places::open(game(), "menu");
  stage.run(0.5);
  stage.press("MenuLogout");
  stage.run(0.5);
  stage.press("QuestionYes");
  EXPECT_TRUE(comes("LoginUsername"));
}

TEST_F(Door, a_new_name_is_paid_for_once_and_belongs_to_nobody_else) {
  const std::string ada = account("ada"), bea = account("bea");
  first_setup::take_name(server.service, bea, "Bea");
  server.service.change(ada, [](Value& state) { state.set("diamonds", 700); });
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  places::open(game(), "rename");
  stage.run();
  write("SetupName", "");
  stage.type("Bea");
  ASSERT_TRUE(reads("Someone already has this name."));
  EXPECT_TRUE(stage.get<Button>("RenameConfirm").disabled);
  write("SetupName", "");
  stage.type("Ada");
  ASSERT_TRUE(reads("This name is free"));
  server.fault({.path = "/transaction"});
  stage.press("RenameConfirm");
  ASSERT_TRUE(comes("OnlineProblem"));
  stage.press("Retry");
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(stage.get<Label>("PlayerName").text->shown(), "Ada") << "though the dialog had gone before the answer came";
  EXPECT_EQ(server.service.record(ada)["display_name"].text(), "Ada");
  EXPECT_EQ(server.service.record(ada)["diamonds"].whole(), 200);
  EXPECT_EQ(game().settings->player_name, "Ada");
}

TEST_F(Door, a_name_that_was_just_taken_costs_no_step_of_the_set_up) {
  const std::string bea = account("bea");
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(comes("SetupAccept"));
  stage.press("SetupAccept");
  stage.press("SetupName");
  stage.type("Mali");
  ASSERT_TRUE(reads("This name is free"));
  first_setup::take_name(server.service, bea, "Mali");
  stage.press("SetupEnter");
  ASSERT_TRUE(reads("Someone already has this name."));
  EXPECT_EQ(stage.get<TextField>("SetupName").text(), "Mali") << "nothing that was written is lost";
  stage.press("SetupName");
  stage.type("o");
  ASSERT_TRUE(reads("This name is free"));
  stage.press("SetupEnter");
  ASSERT_TRUE(in_camp());
  EXPECT_FALSE(first_setup::owed(server.service, player()));
}

TEST_F(Door, a_name_that_nobody_can_check_holds_the_player_back_for_five_seconds) {
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(comes("SetupAccept"));
  stage.press("SetupAccept");
  server.fault({.path = "/auth/name-check", .kind = Fault::SILENT, .times = 9});
  stage.press("SetupName");
  stage.type("Mali");
  stage.key(Key::ENTER);
  EXPECT_TRUE(stage.shows("Checking the name..."));
  stage.run(4);
  EXPECT_TRUE(stage.shows("Checking the name..."));
  stage.run(1.5);
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(server.service.record(player())["display_name"].text(), "Mali");
}

TEST_F(Door, new_terms_are_asked_for_when_the_server_insists) {
  const std::string ada = account("ada");
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  server.service.database.ask("UPDATE accounts SET terms = 'older' WHERE player = ?", ada);
  game().perform([this] { game().profile->server("mail_rules.sync"); });
  ASSERT_TRUE(comes("SetupAccept"));
  EXPECT_FALSE(stage.has("SetupName"));
  stage.press("SetupAccept");
  stage.press("SetupEnter");
  EXPECT_TRUE(in_camp());
}

TEST_F(Door, developers_go_to_the_camp_without_a_server) {
  const Value before = fixture::player()->state;
  ASSERT_TRUE(comes("LoginOfflineTest"));
  stage.press("LoginOfflineTest");
  stage.run(0.2);
  EXPECT_TRUE(game().base_menu && !game().modal && !game().profile->online);
  EXPECT_TRUE(stage.shows("OFFLINE TEST: no server (gold, chat and rankings are not real)"));
}

TEST_F(Door, a_new_account_is_looked_at_before_it_is_sent) {
  ASSERT_TRUE(comes("LoginTab_register"));
  stage.press("LoginTab_register");
  struct Case { const char *username, *password, *again, *email, *words; };
  const Case CASES[] = {
      {" ", PASSWORD, PASSWORD, "a@b.c", "Enter a username."},
      {"ada", "elevensigns", "elevensigns", "a@b.c", "The password needs 12 or more characters."},
      {"ada", PASSWORD, "another horse", "a@b.c", "The two passwords are not the same."},
      {"ada", PASSWORD, PASSWORD, "ada@home", "Enter a working email."},
  };
  for (const Case& c : CASES) {
    write("RegisterUsername", c.username);
    write("RegisterPassword", c.password);
    write("RegisterConfirm", c.again);
    write("RegisterEmail", c.email);
    stage.press("RegisterCreate");
    EXPECT_TRUE(stage.shows(c.words)) << c.words;
  }
  EXPECT_TRUE(server.service.database.ask("SELECT 1 FROM accounts").empty());
}

TEST_F(Door, a_recovery_code_is_read_as_people_write_it) {
  const std::string ada = account("ada"), code = accounts::recovery_code(server.service, ada);
  ASSERT_TRUE(comes("LoginForgot"));
  stage.press("LoginForgot");
  write("RecoverCode", "123 456 789");
  stage.press("RecoverGo");
  EXPECT_TRUE(stage.shows("The code has 10 letters."));
  write("RecoverCode", (code.substr(0, 5) + " - " + code.substr(5)).c_str());
  stage.press("RecoverGo");
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(player(), ada);
}

TEST_F(Door, developers_see_who_is_signed_in_and_what_the_server_holds_open) {
  const std::string ada = account("ada");
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  auto open_profiles = [&] {
    stage.key(Key::ESCAPE);
    stage.run(0.5);
    stage.press("MenuProfiles", AS_A_HAND);
    return stage.shows("ONLINE / UID " + game().sign_in->uid);
  };
  server.service.change(ada, [](Value& state) { state.set("player_frame", "ssr"); });
  ASSERT_TRUE(open_profiles());
  server.fault({.path = "/profile", .kind = Fault::REFUSE});
  stage.press("OnlineRefresh", AS_A_HAND);
  ASSERT_TRUE(reads("Storage unavailable"));
  stage.press("OK", AS_A_HAND);
  ASSERT_TRUE(comes("OnlineRefresh"));
  stage.press("OnlineRefresh", AS_A_HAND);
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(game().profile->state["player_frame"].text(), "ssr");

  server.service.answer({"POST", "/run/start", game().online_client->token, dict_of("stage", "stage_01", "floor", 1, "boss", false)});
  ASSERT_FALSE(server.service.player(ada).own["run"].empty());
  ASSERT_TRUE(open_profiles());
  stage.press("OnlineAbandon", AS_A_HAND);
  ASSERT_TRUE(in_camp());
  EXPECT_TRUE(server.service.player(ada).own["run"].empty());

  ASSERT_TRUE(open_profiles());
  stage.press("OnlineSignOut", AS_A_HAND);
  EXPECT_TRUE(comes("LoginUsername"));
}

TEST_F(Door, a_player_is_found_by_their_uid) {
  account("ada");
  const std::string bea = account("bea"), uid = accounts::of(server.service, bea)["uid"].text();
  first_setup::take_name(server.service, bea, "Bea");
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  auto look_for = [](SignIn& sign_in, std::string uid, Value& found) -> Task { found = co_await sign_in.find_player(uid); };
  for (const auto& [asked, name] : {std::pair(" " + uid + " ", "Bea"), std::pair(std::string("1 & 2"), "")}) {
    Value found;
    Task task = look_for(*game().sign_in, asked, found);
    ASSERT_TRUE(stage.wait_for([&] { return task.done(); }));
    EXPECT_EQ(found["name"].text(), name);
    EXPECT_EQ(found["error"].text(), *name ? "" : "Player not found");
  }
}

TEST_F(Door, a_new_name_needs_one_press_however_soon) {
  const std::string ada = account("ada");
  server.service.change(ada, [](Value& state) { state.set("diamonds", 1200); });
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  for (const char* name : {"Ada", "Eve"}) {
    places::open(game(), "rename");
    stage.run(0.5);
    write("SetupName", "");
    stage.type(name);
    if (std::string(name) == "Ada") stage.key(Key::ENTER);
    else stage.press("RenameConfirm", AS_A_HAND);
    ASSERT_TRUE(in_camp());
    EXPECT_EQ(server.service.record(ada)["display_name"].text(), name);
  }
}

TEST_F(Door, an_address_where_others_could_listen_is_refused_aloud) {
  struct Case { const char* address; bool taken; };
  for (const Case& c : {Case{"https://trelvo.example", true}, Case{"http://127.0.0.1", true}, Case{"http://localhost/api", true}, Case{"http://127.0.0.1:8790/api", true},
                        Case{"http://192.0.2.7:8790", false}, Case{"http://127.0.0.1.example", false}, Case{"http://127.0.0.1@example", false}, Case{"http://127.0.0.1:1@example", false}})
    EXPECT_EQ(ServerAddress::is_private(c.address), c.taken) << c.address;
  ::setenv("ZOMBIE_ONLINE_URL", "http://192.0.2.7:8790", 1);
  start();
  ASSERT_TRUE(reads("The address of the server is not safe"));
  ASSERT_TRUE(comes("OK"));
  stage.press("OK", AS_A_HAND);
  EXPECT_TRUE(stage.wait_for([&] { return game().base_menu && !game().modal; }));
}

// A developer's game looks for a server on this machine. It may be started after the game.
TEST_F(Door, who_was_signed_in_goes_on_from_the_profiles_once_the_server_is_there) {
  const std::string ada = account("ada");
  ::unsetenv("ZOMBIE_ONLINE_URL");
  Value build = package::document("data/build.json");
  build.set("links", "local_servers", list_of(server.wire.url()));
  package::pretend("data/build.json", build);
  start();
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  server.fault({.path = "/health", .kind = Fault::REFUSE, .times = 100});
  start();
  ASSERT_TRUE(stage.wait_for([&] { return game().base_menu && !game().stage_loading; }));
  auto ask = [&] {
    places::open(game(), "profiles");
    if (comes("ProfileAccount")) stage.press("ProfileAccount", AS_A_HAND);
  };
  ask();
  ASSERT_TRUE(reads("Start ./server first, then press again."));
  server.heal();
  stage.press("LoginOfflineTest", AS_A_HAND);
  ask();
  ASSERT_TRUE(comes("RememberedEnter"));
  stage.press("RememberedEnter", AS_A_HAND);
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(player(), ada);
}
