// Ways in with Google and Facebook: through the browser on a desktop, and from a page that leaves for theirs and comes back.
#include "base/package.h"
#include "base/text.h"
#include "game/hub/places.h"
#include "game/lobby/settings_page.h"
#include "game/online/account_file.h"
#include "game/online/confirmation_code.h"
#include "game/online/door.h"
#include "game/online/sign_in.h"
#include "game/online/sign_in_page.h"
#include "stage/scripted_page.h"

using LinkedAccounts = Door;

namespace {

// The game in a page whose address ends with `hash`, in a tab that remembers whether it has left for a provider.
ScriptedPage& in_a_browser(Door& door, std::string& hash) {
  ScriptedPage& page = ScriptedPage::open();
  auto part = [&hash](const std::string& name) { return text::begins(hash, name) ? hash.substr(name.size()) : ""; };
  page.when("location.hash", [&hash] { return Value(hash); });
  page.when(".get(\"login\")", [part] { return Value(part("#login=")); });
  page.when(".get(\"login_error\")", [part] { return Value(part("#login_error=")); });
  page.when("replaceState", [&hash] { return hash.clear(), Value(); });
  auto left = std::make_shared<Value>();
  page.when("sessionStorage.setItem", [left] { return *left = Value("yes"), Value(); });
  page.when("sessionStorage.getItem", [left] { return *left; });
  page.when("sessionStorage.removeItem", [left] { return *left = Value(), Value(); });
  page.when("location.origin", [&door] { return Value(door.server.wire.url()); });
  Value build = package::document("data/build.json");
  build.set("links", "server", "beside the page");
  package::pretend("data/build.json", build);
  edition().web = true;
  return page;
}

// The one-time code of a sign-in that somebody has made with Google.
std::string code_of(Door& door, const std::string& name) {
  const std::string id(48, 'a'), path = "/auth/google/start";
  door.server.service.answer({.method = "GET", .path = path, .query = "app=" + id});
  const Value confirmed = door.server.service.answer({.method = "POST", .path = path, .body = dict_of("app", id, "typed", name, "game", "http://127.0.0.1:80/")}).body;
  return text::split(confirmed["next"].text(), "#login=")[1];
}

}  // namespace

TEST_F(LinkedAccounts, google_signs_in_through_the_browser) {
  ASSERT_TRUE(comes("Login_google"));
  stage.press("Login_google");
  ASSERT_TRUE(comes("BrowserCancel"));
  ASSERT_EQ(machine::pretend().opened.size(), 1u);
  const std::string address = machine::pretend().opened[0], id = text::split(address, "?app=")[1];
  EXPECT_TRUE(stage.shows("Code  " + confirmation_code(id)));
  stage.press("BrowserCancel");
  stage.run(0.2);
  EXPECT_FALSE(stage.has("BrowserCancel"));

  stage.press("Login_google");
  ASSERT_TRUE(comes("BrowserCancel"));
  const std::string path = "/auth/google/start", again = text::split(machine::pretend().opened[1], "?app=")[1];
  server.service.answer({.method = "GET", .path = path, .query = "app=" + again});
  server.service.answer({.method = "POST", .path = path, .body = dict_of("app", again, "typed", "Mali")});
  ASSERT_TRUE(comes("FirstSetup"));
  EXPECT_EQ(game().sign_in->kind, "google");
}

TEST_F(LinkedAccounts, a_guest_links_an_account_on_the_settings_page) {
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest");
  ASSERT_TRUE(comes("FirstSetup"));
  first_setup::finish(server.service, player());
  settings_page::open(game(), "account");
  ASSERT_TRUE(reads("Signed in with  (Guest)"));
  const Panel& chip = stage.get<Panel>("AccountUID");
  const Color honey = chip.style->fill;
  stage.press("AccountCopy", AS_A_HAND);
  EXPECT_EQ(machine::clipboard(), game().sign_in->uid);
  EXPECT_TRUE(stage.shows("Copied") && !(chip.style->fill == honey));
  stage.run(2.1);
  EXPECT_TRUE(!stage.shows("Copied") && chip.style->fill == honey);
  Control& row = stage.get("AccountRow_google");
  ASSERT_TRUE(stage.wait_for([&] { return row.find("Action"); }));
  stage.press(*row.find<Control>("Action"));
  ASSERT_TRUE(comes("BrowserCancel"));
  stage.key(Key::TAB);
  stage.key(Key::ESCAPE);
  EXPECT_TRUE(stage.wait_for([&] { return !stage.has("BrowserCancel"); }));
  EXPECT_TRUE(stage.has("AccountUID")) << "the page beneath is still there";
  stage.press(*row.find<Control>("Action"));
  ASSERT_TRUE(comes("BrowserCancel"));
  const std::string id = text::split(machine::pretend().opened.back(), "?app=")[1];
  server.service.answer({.method = "POST", .path = "/auth/google/start", .body = dict_of("app", id, "typed", "Mali")});
  EXPECT_TRUE(reads("Google linked."));
  EXPECT_EQ(account_file::read()["linked_method"].text(), "google");
}

TEST_F(LinkedAccounts, a_sign_in_that_fails_in_the_browser_is_told_in_words) {
  struct Case { int status, times; const char *text, *words; };
  const Case CASES[] = {
      {401, 1, "Sign in required", "Sign-in took too long. Please try again."},
      {400, 1, "Invalid request", "Sign-in failed. Please try again."},
      {503, 15, "Storage unavailable", "Sign-in failed. Please try again."},
  };
  ASSERT_TRUE(comes("Login_google"));
  for (const Case& c : CASES) {
    server.fault({.path = "/auth/app/poll", .kind = Fault::REFUSE, .times = c.times, .status = c.status, .text = c.text});
    stage.press("Login_google");
    EXPECT_TRUE(reads(c.words)) << c.status;
    EXPECT_FALSE(stage.has("BrowserCancel"));
    sign_in_page::say(game(), Text());
  }
}

// A browser leaves the game for Google's page, and comes back with the outcome in its address.
TEST_F(LinkedAccounts, a_browser_comes_back_with_the_outcome) {
  const std::string code = code_of(*this, "Mali");
  std::string hash = "#login_error=cancelled";
  ScriptedPage& page = in_a_browser(*this, hash);
  start();
  EXPECT_TRUE(reads("Sign-in was cancelled."));
  ASSERT_TRUE(comes("Login_google"));
  stage.press("Login_google");
  EXPECT_TRUE(page.ran("location.href = \"" + server.wire.url("/api/auth/google/start") + "\""));
  hash = "#login=" + code;
  start();
  ASSERT_TRUE(comes("FirstSetup"));
  EXPECT_EQ(game().sign_in->kind, "google");
  EXPECT_EQ(hash, "") << "nobody sends the code on with a link";
}

// Whoever opens it would play, buy and link for the sender.
TEST_F(LinkedAccounts, a_link_into_somebody_elses_account_asks_first_and_costs_nobody_their_own) {
  std::string hash;
  in_a_browser(*this, hash);
  const std::string ada = account("ada"), link = "#login=" + code_of(*this, "Mallory");
  start();
  sign_in("ada");
  ASSERT_TRUE(in_camp());

  hash = link;
  start();
  ASSERT_TRUE(comes("AskNo"));
  EXPECT_TRUE(stage.shows("Sign in with this link?"));
  EXPECT_EQ(hash, "");
  stage.key(Key::ENTER);                               // pressed in a hurry, it keeps them out
  ASSERT_TRUE(comes("RememberedEnter"));
  stage.press("RememberedEnter");
  ASSERT_TRUE(in_camp());
  EXPECT_EQ(player(), ada);

  hash = link;                                         // who has begun it in another tab may say so
  start();
  ASSERT_TRUE(comes("AskYes"));
  stage.press("AskYes");
  ASSERT_TRUE(comes("FirstSetup"));
  EXPECT_NE(player(), ada);
}

// Back without an outcome, they expect none: the next link is anybody's.
TEST_F(LinkedAccounts, a_browser_that_came_back_with_nothing_asks_about_the_next_link) {
  std::string hash;
  in_a_browser(*this, hash);
  start();
  ASSERT_TRUE(comes("Login_google"));
  stage.press("Login_google");
  start();
  ASSERT_TRUE(comes("Login_google"));
  hash = "#login=" + code_of(*this, "Mallory");
  start();
  EXPECT_TRUE(comes("AskNo"));
}

TEST_F(LinkedAccounts, who_could_not_link_an_account_in_the_browser_reads_why_in_the_camp) {
  std::string hash;
  in_a_browser(*this, hash);
  account("ada");
  start();
  sign_in("ada");
  ASSERT_TRUE(in_camp());
  hash = "#login_error=already_linked";
  start();
  ASSERT_TRUE(comes("RememberedEnter"));
  stage.press("RememberedEnter");
  EXPECT_TRUE(reads("That account is already linked to another player."));
  EXPECT_TRUE(game().online_client->connected() && game().base_menu);
}
