#include "game/online/sign_in_page.h"
#include "base/edition.h"
#include "base/text.h"
#include "game/hub/game.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/signs.h"
#include "game/online/offline_test.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/online/sign_in.h"
#include "game/online/sign_in_look.h"
#include "game/settings/user_settings.h"

namespace sign_in_page {
namespace {

using namespace sign_in_look;

constexpr float LEFT = 30, WIDE = 480, FIELD = 50, MAIN_BUTTON = 58;
constexpr const char *NOTE = "LoginError", *USERNAME = "LoginUsername";
constexpr size_t SHORTEST_PASSWORD = 12, RECOVERY_CODE = 10;

std::string written(const TextField& field) { return text::trim(field.text()); }

// A password does not stay on the page, whatever comes of it.
std::string take_out(TextField& field) {
  std::string word = field.text();
  field.set_text("");
  return word;
}

Button& main_button(Game& game, Panel& body, std::string name, Text caption, float y, Action pressed) {
  Button& made = named(std::move(name), button(game, body, std::move(caption), {LEFT, y, WIDE, MAIN_BUTTON}, std::move(pressed), 24));
  warm_glass::gold_button(made);
  return made;
}

Label& add_note(Game& game, Panel& body, float y) {
  Label& made = note(game, body, NOTE, {LEFT, y, WIDE, 28});
  tell(made, game.sign_in->take_message());
  return made;
}

// ---- the head of the page ----

void add_language(Game& game, Panel& body, const std::string& tab) {
  const bool thai = locale::thai();
  const Rect at = game.is_small() ? Rect(352, 15, 108, 50) : Rect(362, 20, 98, 40);
  Button& language = named("LoginLanguage", button(game, body, exact(thai ? "English" : "ภาษาไทย"), at, [&game, tab, thai] {
    game.settings->set_language(thai ? "en" : "th");
    open(game, tab);
  }, 16));
  language.titled(exact(thai ? "Switch to English" : "เปลี่ยนเป็นภาษาไทย"));
  language.focusable = false;
}

void add_tabs(Game& game, Panel& body, const std::string& open_tab) {
  well(body, {LEFT, 126, WIDE, FIELD}, 16, 0.1);
  struct Tab { const char* id; Text caption; };
  float x = LEFT + 4;
  for (const Tab& tab : {Tab{"login", both("Sign in", "เข้าสู่ระบบ")}, Tab{"register", both("Register", "สมัครไอดี")}}) {
    Button& made = named(std::string("LoginTab_") + tab.id, button(game, body, tab.caption, {x, 130, 234, 42}, [&game, id = tab.id] { open(game, id); }, 19));
    x += 238;
    if (open_tab == tab.id) {
      BoxStyle chosen = BoxStyle::flat(dyed(rgb(0xf9edc4)), 13).rimmed(2);
      chosen.border = warm_glass::GILT;
      chosen.sheen = warm_glass::DARK ? 0 : 0.5f;
      warm_glass::cast_shadow(chosen, warm_glass::Height::BUTTON);
      warm_glass::color_button(made, chosen, 0, 0);
    } else {
      warm_glass::color_button(made, BoxStyle::flat(CLEAR, 13));
      made.set_style(Look::HOVER, BoxStyle::flat(dyed(WHITE).alpha(0.35), 13));
      made.set_ink(Look::NORMAL, Game::INK_MUTED);
    }
  }
}

// ---- signing in ----

struct Provider { const char *id, *name; Color fill, ring; float edge; };  // `edge`: how far its picture keeps from the button's
constexpr Provider GOOGLE{"google", "Google", WHITE, rgb(0xdadce0), 1};
constexpr Provider FACEBOOK{"facebook", "Facebook", rgb(0x1877f2), WHITE, 1};
constexpr Provider GUEST{"guest", "Guest", WHITE, WHITE, 8};

void add_provider(Game& game, Control& row, const Provider& provider, float middle, Action pressed) {
  constexpr float TOP = 482, SIDE = 64;
  const std::string id = provider.id;
  Button& made = named("Login_" + id, button(game, row, Text(), {middle - SIDE / 2, TOP, SIDE, SIDE}, std::move(pressed)));
  BoxStyle disc = BoxStyle::flat(provider.fill, SIDE / 2).rimmed(2);
  disc.border = provider.ring;
  disc.shadow = rgb(0x2c3f46, 0.24);
  disc.shadow_size = 8;
  disc.shadow_offset = {0, 3};
  warm_glass::color_button(made, disc, 0.12);
  made.titled(exact(provider.name));
  game.picture(made, "assets/ui/login/" + id + ".png", Rect(0, 0, SIDE, SIDE).grown(-provider.edge)).shadow = CLEAR;
  Label& caption = game.label(made, exact(provider.name), {SIDE / 2 - 54, 66, 108, 22}, game.is_small() ? 16 : 15).aligned(Across::CENTRE);
  caption.pointer = Pointer::STOP;              // who presses the word means the button
  caption.cursor = Cursor::HAND;
  caption.on_input([&made](const InputEvent& event) {
    if (event.kind == InputEvent::RELEASE && event.button == PointerButton::LEFT) made.press();
    return true;
  });
}

void show_providers(Game& game, Control& row, const Value& offered) {
  row.remove_children();
  Text not_ready = both("Google sign-in is coming soon.", "ล็อกอินด้วย Google ยังใช้ไม่ได้ เร็วๆ นี้");
  if (!edition().web && !game.online_client->address.found) not_ready = both("Google sign-in works in the web game.", "Google ใช้ได้ในเกมบนเว็บ");
  const bool google = offered["google"].flag(), facebook = offered["facebook"].flag();
  constexpr float APART = 108, MIDDLE = LEFT + WIDE / 2;
  float at = MIDDLE - (facebook ? APART : APART / 2);
  add_provider(game, row, GOOGLE, at, [&game, google, not_ready] {
    if (google) game.sign_in->with_provider("google");
    else say(game, not_ready);
  });
  if (facebook) add_provider(game, row, FACEBOOK, at += APART, [&game] { game.sign_in->with_provider("facebook"); });
  add_provider(game, row, GUEST, at + APART, [&game] { game.sign_in->as_guest(); });
}

// The server says which there are. Until it does, they are as they were the last time.
Task add_providers(Control& row, Game& game) {
  const Value before = game.sign_in->offered;
  show_providers(game, row, before);
  Value offered = co_await game.sign_in->options();
  if (offered["google"] != before["google"] || offered["facebook"] != before["facebook"]) show_providers(game, row, offered);
}

void add_login(Game& game, Panel& body) {
  TextField& username = named(USERNAME, field(body, both("Username", "ชื่อผู้ใช้"), {LEFT, 190, WIDE, FIELD}));
  TextField& password = named("LoginPassword", field(body, both("Password (12+ characters)", "รหัสผ่าน (12 ตัวขึ้นไป)"), {LEFT, 250, WIDE, FIELD}, true));
  CheckBox& stay = named("LoginStay", tick_box(body, both("Remember me", "จดจำฉันไว้"), game.sign_in->stay, {LEFT - 6, 305, 220, 42}));
  stay.toggled.connect([&game](bool on) { game.sign_in->stay = on; });
  Button& forgot = named("LoginForgot", link(game, body, both("Forgot / recover?", "ลืมรหัส / กู้ไอดี?"), {LEFT + WIDE - 200, 305, 200, 42}, [&game] { open(game, "forgot"); }));
  forgot.align = Across::RIGHT;
  Label& note = add_note(game, body, 345);
  Button& go = main_button(game, body, "LoginSignIn", both("Sign in", "เข้าสู่ระบบ"), 376, [&game, &username, &password, &note] {
    if (written(username).empty() || password.text().empty()) return tell(note, both("Enter your username and password.", "ใส่ชื่อผู้ใช้และรหัสผ่าน"));
    if (game.sign_in->busy()) return;
    tell(note, Text());
    game.sign_in->with_password(written(username), take_out(password));
  });
  username.submitted.connect([&password](const std::string&) { password.take_focus(); });
  password.submitted.connect([&go](const std::string&) { go.press(); });
  stay.on_input([&go](const InputEvent& event) {  // Enter signs in from here as well; the space bar ticks
    const bool enters = event.kind == InputEvent::KEY_DOWN && event.key == Key::ENTER && !event.repeated;
    if (enters) go.press();
    return enters;
  });
  divider(game, body, both("or sign in with", "หรือเข้าด้วย"), {LEFT, 446, WIDE, 24});
  add_providers(body.add<Control>(), game);
  if (!edition().web && !edition().phone) username.take_focus();  // elsewhere a keyboard would come up
}

// ---- a new account ----

void add_register(Game& game, Panel& body) {
  TextField& username = named("RegisterUsername", field(body, both("Username", "ชื่อผู้ใช้"), {LEFT, 190, WIDE, FIELD}));
  TextField& password = named("RegisterPassword", field(body, both("Password (12+ characters)", "รหัสผ่าน (12 ตัวขึ้นไป)"), {LEFT, 250, WIDE, FIELD}, true));
  TextField& again = named("RegisterConfirm", field(body, both("Confirm password", "ยืนยันรหัสผ่าน"), {LEFT, 310, WIDE, FIELD}, true));
  TextField& email = named("RegisterEmail", field(body, both("Email (for a forgotten password)", "อีเมล (ใช้ตอนลืมรหัสผ่าน)"), {LEFT, 370, WIDE, FIELD}));
  Label& note = add_note(game, body, 432);
  auto fault = [&username, &password, &again, &email] {
    const std::string address = written(email);
    if (written(username).empty()) return both("Enter a username.", "ใส่ชื่อผู้ใช้");
    if (text::length(password.text()) < SHORTEST_PASSWORD) return both("The password needs 12 or more characters.", "รหัสผ่านต้องมี 12 ตัวขึ้นไป");
    if (password.text() != again.text()) return both("The two passwords are not the same.", "รหัสผ่านสองช่องไม่ตรงกัน");
    if (!text::contains(address, "@") || !text::contains(address, ".")) return both("Enter a working email.", "ใส่อีเมลที่ใช้ได้");
    return Text();
  };
  Button& go = main_button(game, body, "RegisterCreate", both("Create account", "สมัครไอดี"), 476, [&game, &username, &password, &again, &email, &note, fault] {
    tell(note, fault());
    if (!note.text->empty() || game.sign_in->busy()) return;
    take_out(again);
    game.sign_in->with_new_account(written(username), take_out(password), written(email));
  });
  TextField* const order[] = {&username, &password, &again, &email};
  for (size_t i = 0; i + 1 < std::size(order); i++) order[i]->submitted.connect([next = order[i + 1]](const std::string&) { next->take_focus(); });
  email.submitted.connect([&go](const std::string&) { go.press(); });
  if (!edition().web && !edition().phone) username.take_focus();
  game.label(body, both("Your progress is kept on the server and follows you to every device.",
      "ความคืบหน้าเก็บไว้บนเซิร์ฟเวอร์ เล่นต่อได้ทุกเครื่อง"), {LEFT, 546, WIDE, 28}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
}

// ---- a forgotten password ----

Task send_link(Label& note, Game& game, Button& send, std::string email) {
  send.disabled = true;  // or every further press would send another letter
  Value reply = co_await game.sign_in->forgot_password(email);
  send.disabled = false;
  if (reply.has("error")) tell(note, server_words::why(reply));
  else tell(note, both("Check your email for the link.", "เช็กอีเมล แล้วกดลิงก์ในนั้น"), warm_glass::GOOD_INK);
}

void add_forgot(Game& game, Panel& body) {
  game.heading(body, both("Forgot password", "ลืมรหัสผ่าน"), {LEFT, 122, WIDE, 34}, 24);
  Label& words = game.label(body, both("Enter the email of your ID. We send a link to set a new password.",
      "ใส่อีเมลของไอดี ระบบจะส่งลิงก์ตั้งรหัสผ่านใหม่ให้"), {LEFT, 158, WIDE, 24}, 15, Game::INK_MUTED);
  words.wrap = true;
  TextField& email = named("ForgotEmail", field(body, both("Email", "อีเมล"), {LEFT, 188, WIDE, FIELD}));
  Label& sent = note(game, body, "ForgotNote", {LEFT, 240, WIDE, 26});
  Button& send = main_button(game, body, "ForgotSend", both("Send link", "ส่งลิงก์"), 268, {});
  send.pressed.connect([&game, &email, &sent, &send] {
    if (!text::contains(written(email), "@")) return tell(sent, both("Enter a working email.", "ใส่อีเมลที่ใช้ได้"));
    tell(sent, Text());
    send_link(sent, game, send, written(email));
  });
  email.submitted.connect([&send](const std::string&) { send.press(); });

  divider(game, body, both("or a recovery code from an admin", "หรือมีโค้ดกู้ไอดีจากแอดมิน"), {LEFT, 340, WIDE, 24});
  TextField& code = named("RecoverCode", field(body, both("Recovery code (10 letters)", "โค้ดกู้ไอดี (10 ตัว)"), {LEFT, 376, WIDE, FIELD}));
  code.most = 16;
  Label& note = add_note(game, body, 428);
  Button& go = main_button(game, body, "RecoverGo", both("Open my ID", "เข้าไอดีด้วยโค้ด"), 458, [&game, &code, &note] {
    const std::string letters = text::replace(text::replace(code.text(), " ", ""), "-", "");
    if (text::length(letters) != RECOVERY_CODE) return tell(note, both("The code has 10 letters.", "โค้ดมี 10 ตัว"));
    if (game.sign_in->busy()) return;
    tell(note, Text());
    game.sign_in->with_recovery_code(letters);
  });
  code.submitted.connect([&go](const std::string&) { go.press(); });
  named("ForgotBack", link(game, body, both("‹ Back to sign in", "‹ กลับไปหน้าเข้าสู่ระบบ"), {LEFT + 110, 531, WIDE - 220, 42}, [&game] { open(game); }));
}

}  // namespace

void open(Game& game, std::string tab) {
  const bool first = !game.modal || !game.modal->find(NOTE);
  Panel& body = over_picture(game, "LOGIN", {540, 600});
  if (first) motion::arrive(body, {-90, 0}, 0.3);
  game.picture(body, signs::LOGO, {28, 8, 118, 112});
  add_language(game, body, tab);
  add_quit(game, body, {470, 20});
  if (edition().developer) offline_test::add_button(game);
  if (tab == "forgot") return add_forgot(game, body);
  add_tabs(game, body, tab);
  if (tab == "register") add_register(game, body);
  else add_login(game, body);
}

bool say(Game& game, Text words) {
  Label* note = game.modal ? game.modal->find<Label>(NOTE) : nullptr;
  if (note) sign_in_look::tell(*note, std::move(words));
  return note;
}

void fill_in_name(Game& game, const std::string& username) {
  if (TextField* field = game.modal ? game.modal->find<TextField>(USERNAME) : nullptr) field->set_text(username);
}

}  // namespace sign_in_page
