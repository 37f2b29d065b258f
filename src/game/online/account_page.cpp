/*
 * Draws the account page: the UID, the player's card and, when signed in, rows for country,
 * sign-in methods and terms. draw() builds the rows with placeholders and hands pointers to them
 * to fill_in(), a coroutine that asks for the account, the methods and the options one after the
 * other and writes the answers into what already stands there. An error in one of the first two
 * replies ends the filling and is shown in the caption above the methods. Without a connection
 * there are no rows, only a note and, at home, a way to sign in.
 */
#include "game/online/account_page.h"
#include "base/clocks.h"
#include "base/edition.h"
#include "base/text.h"
#include "engine/system/machine.h"
#include "game/goods/item_names.h"
#include "game/goods/player_name.h"
#include "game/goods/portrait.h"
#include "game/hub/places.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/online/first_setup.h"
#include "game/online/first_setup_page.h"
#include "game/online/linked_accounts.h"
#include "game/online/online_client.h"
#include "game/online/published.h"
#include "game/online/server_words.h"
#include "game/online/sign_in.h"
#include "game/online/sign_in_look.h"
#include "game/rules/game_clock.h"
#include "game/rules/player_look.h"
#include "game/rules/player_profile.h"
#include "game/start/links.h"

namespace account_page {
namespace {

using sign_in_look::button;

constexpr const char* NO_UID = "--------";
constexpr float COLUMN = 452, WIDE = 396, ROW = 44, STEP = 50;
// Three methods of 50 each follow 216, which puts the terms at 366 and the sign-out at 416. A
// fourth method needs a larger factor here.
constexpr float COUNTRY = 150, METHODS = 216, TERMS = METHODS + 3 * STEP, SIGN_OUT = TERMS + STEP;

// ---- the UID ----

// For a moment the whole chip says so.
void show_copied(Panel& chip, Button& copy, bool copied) {
  copy.text = copied ? both("Copied", "คัดลอกแล้ว") : both("Copy", "คัดลอก");
  chip.style = copied ? paper::slip(dyed(rgb(0xd4f0da)), 14, dyed(rgb(0x8fcf9d)), 1) : paper::slip(dyed(rgb(0xfbf0d2)), 14, dyed(warm_glass::GILT), 1);
}

// Returns the label that holds the UID, so that show_account() can later write the server's answer
// over it.
Label& add_uid(Game& game, Panel& body, bool signed_in) {
  constexpr double SEEN = 2;
  Panel& chip = named("AccountUID", body.add<Panel>());
  chip.place({560, 100, 284, 40});
  game.label(chip, exact("UID"), {14, 0, 36, 40}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  const std::string uid = signed_in ? game.sign_in->uid : "";
  Label& value = named("AccountUIDValue", game.heading(chip, exact(uid.empty() ? NO_UID : uid), {50, 0, 124, 40}, 19)).aligned(Across::LEFT);
  // Made without words or action: show_copied() writes the caption, and the action is connected
  // below because it needs the finished button itself.
  Button& copy = named("AccountCopy", button(game, chip, Text(), game.pressable({178, 4, 102, 32}, 36), {}, 15));
  show_copied(chip, copy, false);
  copy.disabled = !signed_in;
  // The timer's number lives in the mutable lambda from one press to the next. A second press
  // within two seconds stops the first timer, which would otherwise turn the chip back too early.
  copy.pressed.connect([&chip, &copy, &value, timer = 0]() mutable {
    // The label is read at the press and not when the chip is built, since the UID may have
    // arrived in between. The dashes of NO_UID are not copied.
    if (value.text->words() == NO_UID) return;
    machine::set_clipboard(value.text->words());
    show_copied(chip, copy, true);
    if (timer) stop_timer(timer);
    timer = after(copy, SEEN, [&chip, &copy] { show_copied(chip, copy, false); });
  });
  return value;
}

// ---- the player's card ----

void add_card(Game& game, Panel& body) {
  const Value& state = game.profile->state;
  Panel& card = named("AccountProfileCard", sheet(body, {266, 150, 172, 310}, 18));
  portrait::add(game, card, {43, 28, 86, 86}, state, 16);
  portrait::add_frame(game, card, {26, 11, 120, 120}, player_look::frame(state));
  Label& name = named("AccountName", game.heading(card, exact(player_name(game, "Player")), {8, 136, 156, 32}, 20)).aligned(Across::CENTRE);
  name.ellipsis = name.clipped = true;
  game.label(card, both("In-game name", "ชื่อในเกม"), {8, 166, 156, 20}, 13, Game::INK_MUTED).aligned(Across::CENTRE);

  Button& rename = named("SettingsEditName", places::button(game, card, both("Edit name", "แก้ไขชื่อ"), {12, 202, 148, 46}, "rename", 17));
  rename.titled(both("Edit name", "แก้ไขชื่อ"));
  warm_glass::gold_button(rename);
  if (!game.base_menu) rename.disabled = true;
  game.currency_amount(card, item_names::icon("diamonds"), player_look::RENAME_COST, {46, 258, 80, 28}, 16);
}

// ---- rows ----

// "Country   Thailand   [Change]". What the server still has to say is "..." until then.
struct Line {
  Panel* row = nullptr;
  // value is null in a row made by add_method(), which shows a status in its place.
  Label *name = nullptr, *value = nullptr;
};

Panel& add_row(Panel& body, const std::string& id, float y) {
  Panel& row = named("AccountRow_" + id, slip(body, {COLUMN, y, WIDE, ROW}, dyed(WHITE).alpha(0.85), 13, dyed(rgb(0xe6ddc8)), 1));
  return row;
}

Line add_fact(Game& game, Panel& body, const std::string& id, Text key, float y) {
  Panel& row = add_row(body, id, y);
  Label& name = game.label(row, std::move(key), {16, 0, 76, ROW}, 16, Game::INK_MUTED).aligned(Across::LEFT);
  // 396 - 120 - 92 - 8 leaves a width of 176, so the value ends at 268, 8 before the button that
  // add_action() puts at 276.
  Label& value = game.heading(row, exact("..."), {92, 0, WIDE - 120 - 92 - 8, ROW}, 17).aligned(Across::LEFT);
  value.ellipsis = value.clipped = true;
  return {&row, &name, &value};
}

Button& add_action(Game& game, Panel& row, Text caption, Action pressed) {
  Button& made = named("Action", button(game, row, std::move(caption), game.pressable({WIDE - 120, 5, 114, ROW - 10}, ROW - 2), std::move(pressed), 15));
  return made;
}

struct Method { const char* id; const char* icon; const char *english, *thai; };
// The ids are also the names looked up in the server's reply. The order matters: show_methods()
// takes the second entry for Facebook and moves the third, and Rows has room for three.
constexpr Method METHOD_ROWS[] = {
    {"google", "assets/ui/login/google.png", "Google", "Google"},
    {"facebook", "assets/ui/login/facebook.png", "Facebook", "Facebook"},
    {"password", "assets/ui/imagegen_v0769/base/lock.png", "ID + password", "ไอดี + รหัส"},
};

Line add_method(Game& game, Panel& body, const Method& method, float y) {
  Panel& row = add_row(body, method.id, y);
  game.picture(row, method.icon, {13, 8, 28, 28}).shadow = CLEAR;
  Label& name = named("Name", game.heading(row, both(method.english, method.thai), {54, 0, 130, ROW}, 17)).aligned(Across::LEFT);
  return {&row, &name, nullptr};
}

// A tick on green, or grey words.
void add_status(Game& game, Panel& row, bool linked, float right) {
  constexpr float TICK = 14;
  const float wide = 104;
  Text words = linked ? both("Linked", "เชื่อมแล้ว") : both("Not linked", "ยังไม่เชื่อม");
  const Color ink = inked(linked ? warm_glass::GOOD_INK : rgb(0x6d7073));
  Label& status = named("Status", pill(game, row, {right - wide, 9, wide, 26}, words, dyed(linked ? rgb(0xd4f0da) : rgb(0xe9e7e1)), ink, 14));
  if (!linked) return;
  // The words move 14 to the right and lose 14 in width, so their right edge stays where it was
  // and the tick has room before them. It is drawn in the coordinates of their parent.
  status.position.x += TICK;
  status.size.x -= TICK;
  status.parent()->add<Drawing>([ink](Canvas& canvas) {
    const Vec2 tick[] = {{11, 13}, {15, 17}, {22, 9}};
    canvas.lines(tick, 2.5f, ink);
  });
}

Button& add_sign_out(Game& game, Panel& body, float y) {
  Button& out = named("AccountSignOut", button(game, body, both("Sign out", "ออกจากระบบ"), {COLUMN, y, WIDE, 40}, [&game, &body] { ask_to_sign_out(game, body); }, 17));
  menu_icons::apply(out, "Log out");
  warm_glass::on_paper(out);
  return out;
}

// ---- what the server says ----

std::string accepted_on(const Value& at) {
  const double seconds = at.is_text() ? text::to_real(at.text()) : at.real();
  // Without a positive number the first ten characters of the text are shown as they came, which
  // is the length of YYYY-MM-DD.
  if (seconds <= 0) return text::left(at.text(), 10);
  const clocks::Date day = clocks::date(int64_t(published::moment(seconds)));
  // Room for the ten characters of YYYY-MM-DD and the closing zero; snprintf cuts off anything
  // longer than the array.
  char words[16];
  std::snprintf(words, sizeof words, "%04d-%02d-%02d", day.year, day.month, day.day);
  return words;
}

// Pointers into the page, for the answers to be written through. sign_out is null where draw()
// made no such button, so it has to be tested before use.
struct Rows { Label *uid, *caption; Line country, terms, methods[3]; Button* sign_out; };

void show_account(Game& game, const Rows& rows, const Value& account) {
  // An empty UID in the reply leaves the one that add_uid() has written.
  if (!account["uid"].text().empty()) rows.uid->text = exact(account["uid"].text());
  rows.country.value->text = exact(first_setup::country_name(account["country"].text()));
  // The action takes account by value, because the button can be pressed long after this call has
  // returned.
  Button& change = add_action(game, *rows.country.row, both("Change", "เปลี่ยน"), [&game, account] {
    first_setup_page::change_country(game, account, [&game] { places::open(game, "settings", "account"); });
  });
  // Off while the moment for the next change still lies ahead, compared once when the answer
  // arrives.
  change.disabled = account["country_change_at"].real() > game_clock::now();

  const bool accepted = account["terms_accepted"].flag();
  rows.terms.value->text = accepted ? exact(both("Accepted ", "ยอมรับแล้ว ").shown() + accepted_on(account["terms_at"])) : both("Not yet", "ยังไม่ยอมรับ");
  thai_wrap::fit(*rows.terms.value, 17, 13, 1);
  // links::terms() stands in when the account brings no address of its own. If that is empty too,
  // the row gets no button.
  const std::string terms = account["terms_url"].text(links::terms());
  if (!terms.empty()) add_action(game, *rows.terms.row, both("Read", "อ่าน"), [terms] { machine::open_url(terms); });
}

void show_methods(Game& game, const Rows& rows, const Value& account, const Value& methods, const Value& options) {
  // The row is shown if Facebook is offered or already linked, so an existing link stays in sight
  // even when the options no longer name it.
  const bool facebook = options["facebook"].flag() || methods["facebook"].flag();
  rows.methods[1].row->visible = facebook;
  // What lies below the hidden row closes the gap by one STEP: the password goes from 316 to 266,
  // the terms from 366 to 316, the sign-out from 416 to 366.
  if (!facebook) for (Control* below : std::initializer_list<Control*>{rows.methods[2].row, rows.terms.row, rows.sign_out}) if (below) below->position.y -= STEP;

  const std::string username = methods["username"].text(account["username"].text());
  for (size_t i = 0; i < std::size(METHOD_ROWS); i++) {
    const std::string id = METHOD_ROWS[i].id;
    Panel& row = *rows.methods[i].row;
    // ID and password cannot be linked from here, so that row gets a status but no button.
    const bool linked = methods[id].flag(), can_link = !linked && id != "password";
    // This is the right edge of the status: 268 leaves 8 before the button at 276, and without a
    // button 384 leaves 12 to the edge of the row.
    add_status(game, row, linked, can_link ? WIDE - 128 : WIDE - 12);
    if (can_link) {
      Button& link = add_action(game, row, both("+ Link", "+ เชื่อมบัญชี"), [&game, id] { linked_accounts::link(*game.sign_in, id); });
      link.disabled = !game.online_client->address.found;
    }
    if (id == "password" && linked && !username.empty()) {
      // Two lines have to fit into a row of 44, so the name is pushed into the upper part and the
      // username goes under it.
      rows.methods[i].name->place({54, 2, 200, 24});
      Label& called = named("Username", game.label(row, exact(username), {54, 23, 200, 18}, 13, Game::INK_MUTED));
      called.ellipsis = called.clipped = true;
    }
  }
}

// The caption above the methods doubles as the place for errors, so whatever the rows show by then
// stays as it is.
void say_what_went_wrong(const Rows& rows, const Value& reply) {
  rows.caption->text = server_words::why(reply);
  rows.caption->ink = inked(sign_in_look::WRONG);
}

// rows is taken by value: the one in draw() is gone once that returns, while a coroutine keeps its
// own copy of such a parameter across each wait.
Task fill_in(Panel& body, Game& game, Rows rows) {
  Value account = co_await game.sign_in->account();
  if (account.has("error")) co_return say_what_went_wrong(rows, account);
  show_account(game, rows, account);
  Value methods = co_await game.online_client->get("/auth/methods");
  if (methods.has("error")) co_return say_what_went_wrong(rows, methods);
  // The kind in the reply about methods counts first; the one from the account is the fallback.
  if (methods["kind"].text(account["kind"].text()) == "guest") rows.caption->text = both("Signed in with  (Guest)", "เข้าสู่ระบบด้วย  (ผู้เล่นทั่วไป)");
  Value options = co_await game.sign_in->options();
  if (body.shown()) show_methods(game, rows, account, methods, options);
}

void add_offline(Game& game, Panel& body) {
  Label& words = game.label(body, both("Offline. Sign in to see your UID and account.", "ออฟไลน์อยู่ เข้าสู่ระบบเพื่อดู UID และบัญชี"),
      {COLUMN + 10, 230, WIDE - 20, 60}, 18, Game::INK_MUTED).aligned(Across::CENTRE);
  words.wrap = true;
  const bool at_home = game.phase == Phase::SELECT && game.base_menu;  // a run belongs to who began it
  // The words above stay in either case; the button needs both a possible address and a player at
  // home.
  if (!game.online_client->address.possible() || !at_home) return;
  Button& in = named("AccountSignIn", button(game, body, both("Sign in", "เข้าสู่ระบบ"), {COLUMN + 98, 300, 200, 52}, [&game] { game.sign_in->open(); }, 20));
  warm_glass::gold_button(in);
}

}  // namespace

void draw(Game& game, Panel& body) {
  const bool signed_in = game.online_client->connected();
  Label& uid = add_uid(game, body, signed_in);
  add_card(game, body);
  if (!signed_in) return add_offline(game, body);

  Rows rows{.uid = &uid};
  rows.country = add_fact(game, body, "Country", both("Country", "ประเทศ"), COUNTRY);
  rows.caption = &named("AccountSignInCaption", game.label(body, both("Signed in with", "เข้าสู่ระบบด้วย"), {COLUMN + 4, COUNTRY + ROW + 1, WIDE - 8, 20}, 13, Game::INK_MUTED));
  for (size_t i = 0; i < std::size(METHOD_ROWS); i++) rows.methods[i] = add_method(game, body, METHOD_ROWS[i], METHODS + STEP * float(i));
  rows.terms = add_fact(game, body, "Terms", both("Terms", "ข้อตกลง"), TERMS);
  // Stricter than the test in add_offline(): the base menu must also be visible.
  const bool in_camp = game.phase == Phase::SELECT && game.base_menu && game.base_menu->visible;
  rows.sign_out = in_camp ? &add_sign_out(game, body, SIGN_OUT) : nullptr;
  // Started without waiting for it, so the page stands at once and shows "..." until the first
  // answer comes.
  fill_in(body, game, rows);
}

void ask_to_sign_out(Game& game, Panel& page) {
  // One question at a time: pressing again while it is open must not lay a second one over it.
  if (page.find("Question")) return;
  const Question question{both("Sign out?", "ออกจากระบบ?"), both("You will go back to the sign-in page.", "คุณจะกลับไปหน้าเข้าสู่ระบบ"), both("Sign out", "ออกจากระบบ")};
  ask_over(game, page, question, [&game] { game.sign_in->sign_out(); });
}

}  // namespace account_page
