/*
 * Lets a player write a letter and sends it through the server. The text lives in `draft`, outside
 * the sheet: show() fills the fields from it, each edit goes straight back into it, and answer()
 * prepares it for the next show(). send() checks what is written and starts post(), which waits
 * for the server and empties the draft only if it still holds the letter that was sent. take_up()
 * comes first in show() and answer(), because it may throw the old draft away.
 */
#include "game/events/letter.h"
#include <algorithm>
#include "base/module_state.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "engine/text/markup.h"
#include "game/hub/game.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/warm_glass.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/rules/refusals.h"
#include "game/start/phone_page.h"

namespace letter {
namespace {

constexpr int LONGEST_NAME = 24;
constexpr size_t MOST_LINES = 12;
constexpr const char *NOTE = "MailSendNote", *ANSWER = "Re: ";
constexpr char NEEDS_SERVER[] = "Coming soon: sending mail needs the online server.";
constexpr float LEFT = 24, FIELDS = 116, WIDE = 534, HIGH = 46;

struct Draft {
  std::string writer, to, subject, body;         // writer: who is signed in; empty: nobody is
  bool on_its_way = false;
};
ModuleState<Draft> draft;

// Nobody reads what the player before them has not sent. Who signs in only to send a letter takes it along.
void take_up(const Game& game) {
  // From nobody to "A" the draft is kept; from "A" to "B", or to nobody, it is emptied.
  const std::string writer = mails::player(game);
  if (!draft->writer.empty() && draft->writer != writer) draft.reset();
  draft->writer = writer;
}

void say(Game& game, const Text& words, Color ink) {
  // Looked up by name each time, because an answer may come when the sheet has been closed. Then
  // there is no note and nothing to say.
  Label* note = game.find<Label>(NOTE);
  if (!note) return;
  note->text = words;
  note->ink = ink;
}

// Trimmed in one place, so that the check, the letter and the later comparison agree on what was
// written.
Value written() { return dict_of("to", text::trim(draft->to), "subject", text::trim(draft->subject), "body", text::trim(draft->body)); }

// The draft empties only once the server has it, and stays when the player has written on meanwhile. Sent again after a lost
// answer, it is the same letter to the server.
Task post(OnlineClient& client, Game& game, Value letter, Leave leave) {
  draft->on_its_way = true;
  // Runs on each way out, the early ones too; otherwise send() would refuse any further letter.
  Guard arrived([] { draft->on_its_way = false; });
  const std::string writer = draft->writer;
  Value reply = co_await client.post("/mail/send", letter);
  // Somebody else has taken up the draft while the server was answering. Their text is neither
  // emptied nor commented on.
  if (draft->writer != writer) co_return;
  if (reply.has("error")) {
    const std::string reason = reply["error"].text();
    say(game, not_offered(reason) ? Text("Coming soon: sending mail is not open yet.") : exact(server_words::friendly(reason)), inked(warm_glass::BAD_INK));
    co_return;
  }
  // Spaces added at the ends meanwhile do not count as a change, since both sides are trimmed. Any
  // other edit keeps the draft and leaves the sheet open.
  if (!(written() == letter)) {
    say(game, "Mail sent.", inked(warm_glass::GOOD_INK));
    co_return;
  }
  draft.reset();
  leave(true);
}

void send(Game& game, const Leave& leave) {
  if (draft->on_its_way) return;
  const Value letter = written();
  Text problem;
  // The first gap in the order of the fields is the one that is told. A field with nothing but
  // spaces counts as empty. Being online is asked last, before the client is used below.
  if (letter["to"].text().empty()) problem = "Enter a UID or a player name";
  else if (letter["subject"].text().empty()) problem = "Write a subject";
  else if (letter["body"].text().empty()) problem = "Write a message";
  else if (!mails::online(game)) problem = NEEDS_SERVER;
  if (!problem.empty()) return say(game, problem, inked(warm_glass::BAD_INK));
  say(game, "Sending...", Game::INK_MUTED);
  post(*game.online_client, game, letter, leave);
}

// ---- what is written on ----

void caption(Game& game, Panel& sheet, Text words, float y) { game.label(sheet, std::move(words), {LEFT, y, FIELDS - LEFT - 6, HIGH}, 16, Game::INK_MUTED).aligned(Across::LEFT); }

template <class Field> Field& field(Panel& sheet, const char* name, Text hint, Rect at, int most, const std::string& words) {
  Field& made = named(name, sheet.add<Field>(std::move(hint), most));
  made.place(at);
  made.text_size = 16;
  warm_glass::bright_field(made, 13);
  // Nothing is connected to `edited` yet when the stored words go in; show() connects after this
  // returns.
  made.set_text(words);
  return made;
}

void count(Label& label, const std::string& words, int most) { label.text = fill(exact("%d/%d"), int64_t(text::length(words)), most); }

void keep_to_lines(TextArea& area) {
  // Of 15 pasted lines the first 12 stay, and the caret goes to their end, as its old place may
  // have been cut off.
  std::vector<std::string> lines = text::split(area.text(), "\n");
  if (lines.size() <= MOST_LINES) return;
  lines.resize(MOST_LINES);
  area.set_text(text::join(lines, "\n"));
  area.set_caret(text::length(area.text()));
}

}  // namespace

// The comparison is exact. gift_code uses this too, so a reason added here changes what its ticket
// says as well.
bool not_offered(const std::string& reason) {
  constexpr const char* REASONS[] = {"Not found", "Unknown route", refusals::UNEXPLAINED, refusals::NONSENSE};
  return std::find(std::begin(REASONS), std::end(REASONS), reason) != std::end(REASONS);
}

void signature(Game& game, Node& parent, Rect at, const mails::Person& who) {
  // Far wider than the window, so a long name stays on one line and is cut at the window's edge
  // instead of wrapping.
  constexpr float ONE_LINE = 4000;
  Control& window = parent.add<Control>();
  window.place(at);
  window.clips = true;
  // Name and number are escaped, because a bracket in them would otherwise be read as markup.
  std::string words = "[b]" + markup::escape(who.name) + "[/b]";
  if (!who.uid.empty()) words += "  [color=#" + Game::INK_MUTED.hex() + "]UID " + markup::escape(who.uid) + "[/color]";
  game.rich_label(window, exact(words), {0, 0, ONE_LINE, at.height}, game.print(16));
}

void answer(const Game& game, const mails::Mail& mail) {
  take_up(game);
  draft->to = mail.sender_uid;
  draft->body.clear();
  // "Hello" becomes "Re: Hello", while "Re: Hello" stays as it is, so answers do not pile up
  // prefixes. The added prefix may make the subject too long, hence the cut to the limit.
  draft->subject = text::begins(mail.subject, ANSWER) ? mail.subject : text::left(ANSWER + mail.subject, size_t(mails::limits().subject));
}

void show(Game& game, Panel& sheet, Leave leave) {
  take_up(game);
  const mails::Limits limits = mails::limits();
  Label& title = game.heading(sheet, "Write mail", {LEFT, 14, 400, 36}, 26);
  const Text kind = "General";
  pill(game, sheet, {LEFT + 12 + text_width(title.text, title.font(), title.text_size), 19, text_width(kind, title.font(), 15) + 26, 28}, kind, rgb(0xfbe8df), rgb(0xb0684c), 15);
  caption(game, sheet, "From", 54);
  signature(game, sheet, {FIELDS, 67, WIDE, 26}, mails::me(game));

  caption(game, sheet, "To", 104);
  auto& to = field<TextField>(sheet, "MailTo", "Player UID or name", {FIELDS, 104, WIDE, HIGH}, LONGEST_NAME, draft->to);
  to.edited.connect([](const std::string& words) { draft->to = words; });

  constexpr float COUNT = 64;
  caption(game, sheet, "Subject", 158);
  auto& subject = field<TextField>(sheet, "MailSubjectInput", "Subject", {FIELDS, 158, WIDE - COUNT, HIGH}, limits.subject, draft->subject);
  Label& subject_count = game.label(sheet, Text(), {FIELDS + WIDE - COUNT, 158, COUNT, HIGH}, 13, Game::INK_MUTED).aligned(Across::RIGHT);
  count(subject_count, subject.text(), limits.subject);
  // `limits` is copied, as the local one is gone when the player types; the label stands on the
  // same sheet as the field.
  subject.edited.connect([&subject_count, limits](const std::string& words) {
    draft->subject = words;
    count(subject_count, words, limits.subject);
  });

  caption(game, sheet, "Message", 212);
  auto& body = field<TextArea>(sheet, "MailBodyInput", "Message", {FIELDS, 212, WIDE, 200}, limits.body, draft->body);
  Label& body_count = game.label(sheet, Text(), {FIELDS + WIDE - 90, 416, 90, 20}, 13, Game::INK_MUTED).aligned(Across::RIGHT);
  count(body_count, body.text(), limits.body);
  body.edited.connect([&body, &body_count, limits](const std::string&) {
    keep_to_lines(body);
    // Read from the field and not from the argument, which still has the lines that
    // keep_to_lines() took away.
    draft->body = body.text();
    count(body_count, body.text(), limits.body);
  });

  const Text known = draft->on_its_way ? Text("Sending...") : mails::online(game) ? Text() : Text(NEEDS_SERVER);  // nobody writes a long letter for nothing
  Label& note = named(NOTE, game.label(sheet, known, {FIELDS, 418, WIDE - 100, 48}, 15, Game::INK_MUTED));
  note.wrap = true;
  // Leaving does not touch the draft; the next show() brings it back.
  named("MailCancel", as(Means::CANCEL, game.button(sheet, "Cancel", {252, 478, 166, 50}, [leave] { leave(false); }, 18)));
  Button& go = named("MailSend", game.button(sheet, "Send", {431, 476, 220, 54}, [&game, leave] { send(game, leave); }, 22));
  warm_glass::gold_button(go);
  if (phone_page::is_phone()) return;
  // The focus goes to the first field that still needs words: after answer() to a known sender
  // that is the message.
  if (draft->to.empty()) to.take_focus();
  else if (draft->subject.empty()) subject.take_focus();
  else body.take_focus();
}

}  // namespace letter
