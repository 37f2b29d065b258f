// The chat of who is signed in, with others who write, listen and fall silent.
#include <gtest/gtest.h>
#include <chrono>
#include <ctime>
#include "base/clocks.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "engine/text/markup.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/look/seen_rows.h"
#include "game/look/ui_fonts.h"
#include "game/rules/progression_rules.h"
#include "game/social/chat.h"
#include "game/social/chat_push.h"
#include "game/social/chat_wishes.h"
#include "game/social/chat_words.h"
#include "server/chat.h"
#include "stage/content_folder.h"
#include "stage/town.h"
#include "stage/scratch.h"

namespace {

// A town with a signed-in game, plus the steps by which the tests write, listen and look at the
// lines. The lines, the draft and the channel live in chat::room(), which is reached without this
// object. Loops that build a second Evening within one test therefore assign a fresh Room first,
// or the last round's words would still be there.
struct Evening : Town {
  // The stage has to keep running while the request is under way, so the task is awaited through
  // wait_for. Once this returns, the lines of the answer can be checked.
  void poll() {
    Task asked = chat::poll(*client, game);
    EXPECT_TRUE(stage.wait_for([&] { return asked.done(); }));
  }
  // Settles before it sets the draft, because settling can empty it, as it does after another
  // player has signed in. AWAY means sent but not answered: whoever needs the outcome waits for it
  // separately.
  void write(const std::string& words) {
    chat::settle(game);
    chat::room().draft = words;
    EXPECT_EQ(chat::write(game), chat::Sent::AWAY);
  }
  // Puts a bar after each text, so that one comparison checks the words, their order and that
  // nothing else was said: two lines give "one|two|", an empty room gives "".
  std::string all() {
    std::string all;
    for (const chat::Line& line : chat::room().lines) all += line.text + "|";
    return all;
  }
  // Compares whole lines and counts them, so that a test can tell words shown twice from words
  // shown once. The comparison binds tighter than +=, so a match adds 1 and anything else 0.
  int in_all(const std::string& words) {
    int count = 0;
    for (const chat::Line& line : chat::room().lines) count += line.text == words;
    return count;
  }
};

// What this thread has worked so far: others on the machine change nothing about it.
double own_milliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  // Brings both parts to milliseconds: 2 seconds and 500000 nanoseconds give 2000.5.
  return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

constexpr With BY_HAND{.seconds = 0.1};

}  // namespace

TEST(Chat, whoever_signs_in_never_reads_what_another_one_did) {
  Evening t;
  // The second caller is the very player who is signed in to the game; it is needed for the name
  // to whisper to.
  const Caller bea = t.caller(), me = t.caller(t.player());
  bea.say("for you alone", "Whisper", me.name);
  bea.say("for all");
  t.poll();
  EXPECT_EQ(t.all(), "for you alone|for all|");
  chat::room().draft = "not yet sent";
  chat::room().whisper_to = bea.name;

  Task asked = chat::poll(*t.client, t.game);          // its answer comes when somebody else is there
  t.sign_in(t.add_player());
  chat::settle(t.game);
  // Joined into one string, the lines, the draft and the addressee must each be empty, although an
  // answer for the former player was still open at the sign-in.
  EXPECT_EQ(t.all() + chat::room().draft + chat::room().whisper_to, "");
  t.poll();
  EXPECT_EQ(t.all(), "for all|");
}

TEST(Chat, words_whose_answer_was_lost_are_there_again_and_are_said_once) {
  // After a lost reply the player either presses send again or just goes on reading. The server
  // has the words already, so both ways must end with one line and an empty draft.
  for (bool pressed_again : {true, false}) {
    Evening t;
    chat::room() = chat::Room();
    t.server.fault({.path = "/chat/send", .kind = Fault::LOSE_REPLY});
    t.write("soup is ready");
    // The draft filling again is the sign that the sending was given up. Before that, a second
    // write would have nothing to send.
    ASSERT_TRUE(t.stage.wait_for([] { return !chat::room().draft.empty(); }));
    EXPECT_EQ(chat::room().draft, "soup is ready");
    if (pressed_again) {
      EXPECT_EQ(chat::write(t.game), chat::Sent::AWAY);
      ASSERT_TRUE(t.stage.wait_for([&] { return t.in_all("soup is ready") > 0; }));
    }
    t.poll();
    EXPECT_EQ(t.in_all("soup is ready"), 1);
    EXPECT_EQ(chat::room().draft, "") << "it had arrived";
    // Asks the service itself, from id 0 on, so that a second copy is found even if the room would
    // show the words once.
    EXPECT_EQ(chat::news(t.server.service, t.player(), 0)["messages"].size(), 1u);
  }
}

// Whoever waits for an answer that never comes has long read his own words.
TEST(Chat, words_that_were_heard_are_not_given_back) {
  Evening t;
  // Shorter than the half second waited below, so the unanswered sending runs out of patience
  // within this test, after the poll has already brought the words.
  t.client->patience = 0.3;
  t.server.fault({.path = "/chat/send", .kind = Fault::SILENT});
  t.write("soup is ready");
  t.stage.run(0.1);
  t.poll();
  ASSERT_EQ(t.in_all("soup is ready"), 1);
  const auto later = std::chrono::steady_clock::now() + std::chrono::milliseconds(500);
  // The condition is the real clock, and the stage runs on meanwhile. That gives a late failure
  // its chance to put the words back into the draft.
  t.stage.wait_for([later] { return std::chrono::steady_clock::now() > later; });
  EXPECT_EQ(chat::room().draft, "");
  EXPECT_EQ(t.all(), "soup is ready|") << "nothing went wrong for the player";
}

TEST(Chat, words_in_doubt_are_said_again_only_when_nobody_has_heard_them) {
  // With a lost reply the server knows the words, with a lost request it doesn't, and the player
  // sees the same in both cases. Writing again must lead to exactly one line either way.
  for (Fault::Kind lost : {Fault::LOSE_REPLY, Fault::LOSE_REQUEST}) {
    Evening t;
    chat::room() = chat::Room();
    t.server.fault({.path = "/chat/send", .kind = lost});
    t.write("soup is ready");
    ASSERT_TRUE(t.stage.wait_for([] { return !chat::room().draft.empty(); }));
    clocks::advance(60);                               // far later than the server looks back
    EXPECT_EQ(chat::write(t.game), chat::Sent::AWAY);
    ASSERT_TRUE(t.stage.wait_for([&] { return t.in_all("soup is ready") > 0; }));
    // A second copy would need a moment to arrive, so the count is taken a second later.
    t.stage.run(1);
    EXPECT_EQ(t.in_all("soup is ready"), 1);
    EXPECT_EQ(chat::room().draft, "");
    EXPECT_EQ(t.caller().read(), "soup is ready|");
  }
}

TEST(Chat, nothing_that_was_written_is_lost) {
  Evening t;
  t.server.fault({.path = "/chat/send", .kind = Fault::SILENT, .times = 2});
  t.write("on its way");
  t.stage.run(0.1);
  t.sign_in();                                         // the same player, anew
  // Nobody has confirmed the words yet, so the new sign-in brings them back as a draft. The poll
  // that follows finds them among what was said and empties the draft again.
  EXPECT_EQ(chat::room().draft, "on its way");
  t.poll();
  EXPECT_EQ(chat::room().draft, "") << "it had arrived";
  t.stage.run(2);
  t.write("mine alone");
  t.stage.run(0.1);
  t.sign_in(t.add_player());
  chat::settle(t.game);
  EXPECT_EQ(chat::room().draft, "") << "another one does not find it";

  // While "first" is being refused, the player already has "second" in the field. Putting the
  // refused words back would overwrite it, so they have to turn up among the lines instead.
  t.server.fault({.path = "/chat/send", .kind = Fault::REFUSE, .status = 503});
  t.write("first");
  chat::room().draft = "second";
  ASSERT_TRUE(t.stage.wait_for([&] { return text::contains(t.all(), "first"); })) << "it can still be read";
  EXPECT_EQ(chat::room().draft, "second");
}

TEST(Chat, a_refusal_is_told_on_the_tab_where_the_player_has_written) {
  Evening t;
  for (const char* channel : {"Guild", "Whisper"}) {   // of no guild, and to nobody
    chat::room().channel = channel;
    chat::room().whisper_to = "Nobody at all";
    t.write("is anybody here?");
    // The refusal has arrived once the words are back in the draft. The line added last must then
    // carry the channel that was written to, or the player would not see it on the open tab.
    ASSERT_TRUE(t.stage.wait_for([] { return !chat::room().draft.empty(); }));
    EXPECT_EQ(chat::room().lines.back().channel, channel);
  }
}

TEST(Chat, a_whisper_reaches_whom_the_field_names) {
  Evening t;
  const Caller bea = t.caller(), ann = t.caller();
  chat::room().expanded = true;
  chat::room().channel = "Whisper";
  camp::open(t.game);
  t.stage.run(0.5);
  t.stage.press("ChatInput", BY_HAND);
  t.stage.type("psst");
  t.stage.press("ChatSend", BY_HAND);                  // to nobody yet: one is asked for a name
  t.stage.type(bea.name);
  t.stage.run(0.1);
  // Checks both fields at once: letters of the name that landed in the message, or the other way
  // round, would change the joined string.
  EXPECT_EQ(chat::room().whisper_to + ": " + chat::room().draft, bea.name + ": psst");

  places::open(t.game, "player_card", dict_of("uid", ann.uid));
  ASSERT_TRUE(t.stage.wait_for([&t] { return t.stage.has("PlayerCardName"); }));
  t.stage.run(0.5);
  // This action on Ann's card puts her name in place of Bea's and leaves the draft alone. What is
  // typed next is added to it: "psst" and ", Ann" make "psst, Ann".
  t.stage.press("PlayerCardAction1", BY_HAND);
  t.stage.run(0.1);
  EXPECT_EQ(t.stage.get<TextField>("ChatTo").text(), ann.name);
  t.stage.type(", Ann");                               // there one writes at once
  t.stage.key(Key::ENTER);
  ASSERT_TRUE(t.stage.wait_for([&] { return t.in_all("psst, Ann") == 1; }));
  EXPECT_EQ(ann.read() + bea.read(), "psst, Ann|");
}

// The row above the lines comes and goes by itself, and everything below it moves.
TEST(ChatPanel, news_that_come_while_one_presses_take_nothing_from_the_press) {
  Evening t;
  t.give([](Value& state) { progression_rules::add_daily(state, "hunts", 1); });
  t.sign_in();
  chat::room().expanded = true;
  camp::open(t.game);
  // The row is switched off and given time to go, so that its coming can be provoked later, in the
  // middle of writing.
  chat_wishes::now().pinned = false;
  t.stage.run(1.5);
  ASSERT_FALSE(t.stage.has("ChatPin"));
  t.stage.press("ChatInput", BY_HAND);
  t.stage.type("hello");
  chat_wishes::now().pinned = true;
  // The press lasts as long as the 1.5 seconds in which the row comes or goes elsewhere in this
  // test. If the row came now, the button would move away under the pointer; the empty draft shows
  // that the press still counted.
  t.stage.press("ChatSend", {.seconds = 1.5});
  EXPECT_EQ(chat::room().draft, "");
  t.stage.press("ChatFold", BY_HAND);                  // who no longer writes sees the row
  t.stage.run(1.5);
  EXPECT_TRUE(t.stage.has("ChatPin"));
}

TEST(Chat, a_whisper_that_failed_is_never_laid_before_others) {
  Evening t;
  const Caller bea = t.caller();
  chat::room().channel = "Whisper";
  chat::room().whisper_to = bea.name;
  t.server.fault({.path = "/chat/send", .kind = Fault::REFUSE, .status = 503});
  t.write("only for you");
  // The player changes the tab before the refusal arrives. Words put back into the draft now would
  // be one press away from being said to everybody, so the draft must stay empty.
  chat::room().channel = "All";
  ASSERT_TRUE(t.stage.wait_for([&] { return text::contains(t.all(), "only for you"); })) << "the player can still read it";
  EXPECT_EQ(chat::room().draft, "");
  t.sign_in(t.add_player());
  chat::settle(t.game);
  EXPECT_FALSE(text::contains(t.all(), "only for you")) << "and nobody else";
}

TEST(Chat, is_pushed_while_the_line_holds_and_asks_when_it_does_not) {
  Evening t;
  const Caller bea = t.caller();
  chat_push::keep(t.game);
  // Waits for the connection and for something to have been heard on it, so that Bea's line finds
  // the push already working.
  ASSERT_TRUE(t.stage.wait_for([&] { return t.server.wire.listeners() == 1 && !t.server.wire.heard.empty(); }));
  bea.say("one");
  ASSERT_TRUE(t.stage.wait_for([&] { return t.in_all("one") == 1; }));
  // Taken before the poll: an unchanged number afterwards proves that the poll sent no request
  // while the line holds.
  const size_t calls = t.server.wire.calls.size();
  t.poll();
  EXPECT_EQ(t.server.wire.calls.size(), calls) << "nobody asks for what comes by itself";
  // Taking a message back is pushed as well, for the line disappears here without a poll.
  chat::withdraw(t.server.service, chat::last_id());
  ASSERT_TRUE(t.stage.wait_for([&] { return t.in_all("one") == 0; }));

  t.server.wire.hang_up();
  // Gives the game time to notice that the line is gone. From then on a poll has to ask by itself,
  // which is how "two" arrives.
  t.stage.run(0.3);
  bea.say("two");
  t.poll();
  EXPECT_EQ(t.in_all("two"), 1);
  ASSERT_TRUE(t.stage.wait_for([&] { return t.server.wire.listeners() == 1; })) << "it comes back";
}

TEST(Chat, who_was_away_for_long_misses_no_whisper) {
  Evening t;
  const Caller ann = t.caller(), bea = t.caller();
  ann.say("one");
  // Remembers how far Bea has read. The whisper comes right after that and is followed by 60
  // public lines, so an answer cut down to the newest lines could lose it. It must be the first
  // message after this id.
  const int64_t last = bea.get("/chat/poll")["last"].whole();
  ann.say("psst", "Whisper", bea.name);
  for (int i = 0; i < 60; i++) ann.say("line " + std::to_string(i));
  EXPECT_EQ(bea.get("/chat/poll", "after=" + std::to_string(last))["messages"][0]["text"].text(), "psst");
}

TEST(Chat, who_was_just_blocked_is_not_heard_from_an_answer_that_was_late) {
  Evening t;
  const Caller bea = t.caller();
  Value said = bea.say("one more thing")["message"];
  said.set("mine", false);                             // as others get it
  chat::settle(t.game);
  chat::forget(bea.uid);
  // Hands over an answer as a poll would bring it, but after the writer was forgotten. This stands
  // for a request that was already on its way when the player blocked her.
  chat::take(t.game, dict_of("messages", list_of(said), "last", said["id"]));
  EXPECT_EQ(t.all(), "");
}

TEST(Chat, who_is_unblocked_is_heard_at_once) {
  Evening t;
  const Caller bea = t.caller();
  camp::open(t.game);
  places::open(t.game, "player_card", dict_of("uid", bea.uid));
  // The button bears the name of what it does, so waiting for each name makes sure that the former
  // deed has been carried out before the next press.
  for (const char* deed : {"Block", "Unblock"}) {
    ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has(deed); }));
    t.stage.run(0.5);
    t.stage.press(deed);
  }
  ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has("Block"); }));
  bea.say("psst", "Whisper", t.caller(t.player()).name);
  // No poll is called here: the open game has to fetch the whisper by itself. The second that
  // follows would reveal a line that came twice.
  ASSERT_TRUE(t.stage.wait_for([] { return chat::last_id() > 0; }));
  t.stage.run(1);
  EXPECT_EQ(t.in_all("psst"), 1);
}

TEST(Chat, words_of_others_keep_to_their_line) {
  Evening t;
  const Caller bea = t.caller();
  // A line break and a tab become spaces, the sign that turns the reading direction is dropped,
  // and six accents piled on one letter are cut to three. Markup stays as it was typed, and so
  // does the emoji.
  bea.say("a\nb\tc \u202Eturned [b]bold[/b] e\u0301\u0301\u0301\u0301\u0301\u0301 \U0001F600");
  t.poll();
  EXPECT_EQ(t.all(), "a b c turned [b]bold[/b] e\u0301\u0301\u0301 \U0001F600|");
}

TEST(Chat, who_is_blocked_is_not_heard_and_friends_are_made_by_two) {
  Evening t;
  const Caller ann = t.caller(), bea = t.caller();
  // Counts what the service would give this player from the beginning on. With both players having
  // said one thing, 2 means that they hear each other and 1 that they read just their own line.
  auto reads = [&](const Caller& who) { return chat::news(t.server.service, who.id, 0)["messages"].size(); };
  auto relation = [&](const Caller& who, const Caller& other) { return who.get("/chat/player", "uid=" + other.uid)["friend"].text(); };
  ann.post("/chat/friend/accept", dict_of("uid", bea.uid));
  EXPECT_EQ(relation(ann, bea), "none") << "nobody had asked";
  ann.post("/chat/friend/add", dict_of("uid", bea.uid));
  EXPECT_EQ(relation(ann, bea) + relation(bea, ann), "outgoingincoming");
  bea.post("/chat/friend/accept", dict_of("uid", ann.uid));
  EXPECT_EQ(relation(ann, bea) + relation(bea, ann), "friendfriend");

  ann.say("hello");
  bea.say("hello you");
  ann.post("/chat/block", dict_of("uid", bea.uid));
  // Blocking also ends the friendship, on both sides. A new request from the one who is blocked
  // leaves no trace with the other.
  EXPECT_EQ(relation(ann, bea) + relation(bea, ann), "nonenone");
  EXPECT_EQ(reads(ann), 1u);
  EXPECT_EQ(reads(bea), 1u);
  bea.post("/chat/friend/add", dict_of("uid", ann.uid));
  EXPECT_EQ(relation(ann, bea), "none");
  ann.post("/chat/unblock", dict_of("uid", bea.uid));
  // The blocked player's line was held back, not deleted: it can be read again after the
  // unblocking.
  EXPECT_EQ(reads(ann), 2u);
}

TEST(ChatWords, show_signs_as_pictures_where_there_is_one) {
  Stage stage;
  stage.add<Game>();
  const ContentFolder pictures;
  // The file is named by the sign's code point in decimal: U+1F44D is 128077.
  const std::string thumb = pictures.paint("assets/emoji/128077.png", Image(8, 8, WHITE));
  auto shown = [](const char* typed) { return markup::read(chat_words::marked({.text = typed}, true)); };
  // A skin tone or a variation selector behind the thumb must lead to the same picture. The last
  // piece is looked at because "Yes " comes before it as text.
  for (const char* typed : {"Yes 👍", "Yes 👍🏽", "Yes 👍\uFE0F"}) EXPECT_EQ(shown(typed).back().image, thumb) << typed;
  EXPECT_EQ(shown("👍🏽🦄").back().text, "🦄") << "others are letters";
}

// Names come from everywhere, and no server refuses them for their letters.
TEST(ChatWords, can_be_read_in_many_alphabets) {
  const Stage stage;
  for (const char* words : {"Їжачок", "Ελένη", "小明 你们好", "さくら 勇気", "안녕하세요", "ສະບາຍດີ", "Nguyễn", "มะลิ"}) {
    const TextBlockPtr set = set_text(words, ui_fonts::bold(), 20);
    // Glyph 0 is what a font gives for a character it doesn't have, so a single one means that a
    // letter of the name can't be read.
    EXPECT_TRUE(std::all_of(set->glyphs.begin(), set->glyphs.end(), [](const TextBlock::Glyph& one) { return one.id != 0; })) << words;
  }
}

TEST(ChatPanel, writes_where_the_player_looks_and_a_name_leads_to_its_card) {
  Evening t;
  const Caller bea = t.caller();
  bea.say("[b]hello[/b]");
  camp::open(t.game);
  t.stage.run();
  t.stage.press("ChatPreview");
  t.stage.press("ChatInput");
  t.stage.type("good evening");
  ASSERT_TRUE(t.stage.wait_for([&] { return t.in_all("[b]hello[/b]") == 1; }));
  EXPECT_EQ(t.stage.get<TextField>("ChatInput").text(), "good evening") << "news take nothing from who is writing";
  t.stage.key(Key::ENTER);
  ASSERT_TRUE(t.stage.wait_for([&] { return t.in_all("good evening") == 1; }));
  EXPECT_EQ(t.stage.get<TextField>("ChatInput").text(), "");

  // Sends the label's signal directly instead of aiming at the name in the row. The link carries
  // the uid of whoever wrote the line, and that opens the card.
  t.stage.get("Row0").find_kind<RichLabel>()->link_pressed.emit(bea.uid);
  ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has("PlayerCardAction2"); }));
  t.stage.press("PlayerCardAction2");
  ASSERT_TRUE(t.stage.wait_for([&] { return t.in_all("[b]hello[/b]") == 0; })) << "who is blocked is not heard";
  ASSERT_TRUE(t.stage.wait_for([&] { return !t.stage.has("PlayerCardAction2"); }));
  t.stage.key(Key::ESCAPE);
  EXPECT_FALSE(t.stage.has("PlayerCardPage"));
}

TEST(ChatPanel, words_that_were_refused_go_on_at_their_end) {
  Evening t;
  chat::room().expanded = true;
  chat::room().channel = "Guild";                      // of which the player has none
  camp::open(t.game);
  t.stage.run();
  t.stage.press("ChatInput");
  t.stage.type("is anybody here");
  t.stage.key(Key::ENTER);
  ASSERT_TRUE(t.stage.wait_for([] { return !chat::room().draft.empty(); }));
  t.stage.run(0.1);
  // Typed without pressing the field again: the field must have kept the keyboard, with the cursor
  // behind the words that came back.
  t.stage.type("?");
  EXPECT_EQ(chat::room().draft, "is anybody here?");
}

TEST(ChatPanel, who_reads_what_was_said_before_is_left_there) {
  constexpr float READ = 400;
  Evening t;
  int64_t id = 0;
  auto say = [&](const char* channel, bool mine = false) {
    id++;
    // Puts one message into the room without a server, with ids that count up. The text contains
    // the id, so no two lines are the same.
    chat::take(t.game, dict_of("messages", list_of(dict_of("id", id, "channel", channel, "who", "Beam", "uid", "10000001", "text", "line " + std::to_string(id), "mine", mine))));
  };
  auto list = [&]() -> SeenRows& { return t.stage.get<SeenRows>("ChatLines"); };
  // The mark stays in the tree when there is nothing unread, so its visibility is asked for and
  // not its presence.
  auto unread = [&] { return t.game.find<Item>("ChatUnread")->visible; };
  chat::room().expanded = true;
  chat::room().channel = "Guild";
  camp::open(t.game);
  t.stage.run(0.5);
  while (id < 100) say("Guild", id == 99);
  t.stage.run(0.1);
  const float high = list().content().size.y / 100;
  list().set_offset({0, READ});
  t.stage.run(0.1);
  say("All");                                          // the oldest line goes for it
  t.stage.run(0.1);
  EXPECT_NEAR(list().offset().y, READ - high, 1) << "the same words are in sight";
  EXPECT_FALSE(unread()) << "that is said elsewhere";
  chat_wishes::keep();                                 // the panel is built anew
  say("Guild");
  t.stage.run(0.1);
  EXPECT_NEAR(list().offset().y, READ - 2 * high, 1);
  EXPECT_TRUE(unread());
  say("Guild");
  t.stage.run(0.1);
  EXPECT_NEAR(list().offset().y, READ - 3 * high, 1);
  say("Guild", true);
  t.stage.run(0.1);
  // The player's own line is the exception: it takes the list to its end, with 8 units of
  // tolerance.
  EXPECT_GE(list().offset().y, list().range().y - 8) << "one sees one's own words";
}

TEST(ChatPanel, a_thousand_lines_disturb_no_frame) {
  constexpr int LINES = 1000;
  Evening t;
  chat::room().expanded = true;
  camp::open(t.game);
  t.stage.run(0.5);
  double worked = 0;
  for (int id = 1; id <= LINES; id++) {
    // Two lines in three are English and every third is Thai, so that different kinds of text are
    // set.
    const std::string words = id % 3 ? "Who goes to the boss at six? [Saki · UR] " : "เมื่อวานได้ของดีเยอะเลย ฟักทองรอบแรกใกล้ได้เก็บแล้ว ใครอยากได้เมล็ดบอกนะ ";
    chat::take(t.game, dict_of("messages", list_of(dict_of("id", id, "channel", "All", "who", "Beam", "uid", "10000001", "text", words + std::to_string(id)))));
    // Every fifth line the wheel turns, in alternating directions: 1 at id 5, -1 at id 10.
    if (id % 5 == 0) t.stage.wheel("ChatLines", id % 10 ? 1 : -1);  // somebody reads meanwhile
    const double before = own_milliseconds();
    t.stage.run();
    // Counts just the frame. Handing the message over and turning the wheel happen before the
    // clock is read.
    worked += own_milliseconds() - before;
  }
  EXPECT_EQ(chat::room().lines.size(), 100u);
  EXPECT_LT(worked / LINES, 2 * scratch::slowdown()) << "milliseconds a frame";
}

TEST(Friends, are_found_asked_and_removed_with_two_presses) {
  Evening t;
  const Caller bea = t.caller(), ann = t.caller(), me = t.caller(t.player());
  ann.post("/chat/friend/add", dict_of("uid", me.uid));
  places::open(t.game, "friends");
  ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has("chat_friend_accept_" + ann.uid); }));
  t.stage.press("chat_friend_accept_" + ann.uid);
  // The button for removing Ann shows that the friendship has been made, so the search for Bea can
  // begin.
  ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has("Remove_" + ann.uid); }));
  t.stage.press("FriendsQuery");
  t.stage.type(bea.name);
  t.stage.key(Key::ENTER);
  ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has("chat_friend_add_" + bea.uid); }));
  t.stage.press("chat_friend_add_" + bea.uid);
  ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.has("chat_friend_remove_" + bea.uid); }));
  t.stage.press("Remove_" + ann.uid);
  EXPECT_TRUE(t.stage.shows("Sure?"));
  // Removing needs a second, separate press. A double click on the asking button must leave the
  // question standing, or a hasty hand would lose a friend.
  t.stage.press("RemoveSure_" + ann.uid, {.twice = true});
  t.stage.run(0.5);
  EXPECT_TRUE(t.stage.shows("Sure?")) << "a double click only asks";
  t.stage.press("RemoveSure_" + ann.uid);
  ASSERT_TRUE(t.stage.wait_for([&] { return !t.stage.has("RemoveSure_" + ann.uid); }));
}
