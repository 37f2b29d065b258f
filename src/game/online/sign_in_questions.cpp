#include "game/online/sign_in_questions.h"
#include "engine/controls/boxes.h"
#include "engine/tree/tween.h"
#include "game/goods/portrait.h"
#include "game/hub/game.h"
#include "game/look/by_day.h"
#include "game/look/menu_icons.h"
#include "game/look/signs.h"
#include "game/look/staying_page.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/online/sign_in_look.h"

namespace sign_in_questions {
namespace {

using namespace sign_in_look;

TaskOf<bool> answered(Game& game, Later<bool> answer) {
  bool yes = co_await answer;
  co_await next_frame();  // the page may just be leaving
  co_return yes && game.in_tree();
}

// "No" when another page takes its place.
void unanswered(Game& game, Panel& body, Later<bool> answer) {
  body.left.connect(game, [answer]() mutable { answer.resolve(false); });
}

Action answers(Later<bool> answer, bool yes) {
  return [answer, yes]() mutable { answer.resolve(yes); };
}

// ---- a card with a sign, a heading and words ----

constexpr Vec2 CARD{530, 316};
constexpr float BUTTON_TOP = 238, BUTTON = 54;

void add_sign(Game& game, Panel& body) {
  constexpr float SIDE = 64;
  Panel& disc = game.panel(body, {(CARD.x - SIDE) / 2, 22, SIDE, SIDE});
  BoxStyle style = BoxStyle::flat(rgb(0xf2d29a), SIDE / 2).rimmed(2);
  style.border = rgb(0xfff3c4);
  warm_glass::cast_shadow(style, warm_glass::Height::BUTTON);
  disc.style = style;
  game.heading(disc, exact("!"), {0, 0, SIDE, SIDE}, 36, warm_glass::HONEY_INK).aligned(Across::CENTRE);
}

void add_words(Game& game, Panel& body, Text heading, Text words) {
  add_sign(game, body);
  Label& head = game.heading(body, std::move(heading), {24, 94, CARD.x - 48, 34}, 23).aligned(Across::CENTRE);
  thai_wrap::fit(head, 23, 16, 1);
  Label& text = game.label(body, std::move(words), {34, 134, CARD.x - 68, 92}, 17, Game::INK_MUTED).aligned(Across::CENTRE);
  text.wrap = true;
  thai_wrap::fit(text, 17, 13, 4);
  thai_wrap::balance(text);
}

void add_one_button(Game& game, Panel& body, std::string name, Text caption, Action pressed) {
  constexpr float WIDE = 250;
  Button& ok = named(std::move(name), button(game, body, std::move(caption), {(CARD.x - WIDE) / 2, BUTTON_TOP, WIDE, BUTTON}, std::move(pressed), 20));
  warm_glass::gold_button(ok);
  ok.take_focus();
}

void add_two_buttons(Game& game, Panel& body, const Question& question, const char* no, const char* yes, const Later<bool>& answer) {
  constexpr float WIDE = 225, EDGE = 30;
  Button& left = named(no, button(game, body, question.no, {EDGE, BUTTON_TOP, WIDE, BUTTON}, answers(answer, false), 20));
  Button& right = named(yes, button(game, body, question.yes, {CARD.x - EDGE - WIDE, BUTTON_TOP, WIDE, BUTTON}, answers(answer, true), 20));
  Button& golden = question.warns ? left : right;
  warm_glass::gold_button(golden);
  golden.take_focus();
}

// ---- the remembered account ----

constexpr float COLUMN = 287;  // its middle
constexpr Vec2 CAPSULE{440, 92}, ENTER{380, 72};

Text way_in(const std::string& kind) {
  if (kind == "google") return exact("Google");
  if (kind == "facebook") return exact("Facebook");
  if (kind == "guest") return exact("Guest");
  return both("ID", "ไอดี");
}

void add_face(Game& game, Panel& capsule, const Value& state) {
  static constexpr Vec2 MIDDLE{46, 46};
  capsule.add<Drawing>([](Canvas& canvas) {
    canvas.disc(MIDDLE, 37, WHITE);
    canvas.disc(MIDDLE, 35, rgb(0xf3d98e));
    canvas.disc(MIDDLE, 32.5f, WHITE);
  });
  portrait::add(game, capsule, {MIDDLE - Vec2(31, 31), Vec2(62, 62)}, state, 31).name = "RememberedPortrait";
}

// "UID 12345678 · Google"
void add_facts(Game& game, Panel& capsule, const std::string& uid, const std::string& kind) {
  Row& row = capsule.add<Row>(8);
  row.place({94, 54, 320, 22});
  auto add = [&](Text words) { game.label(row, std::move(words), {}, game.is_small() ? 19 : 15, Game::INK_MUTED).align_down = Down::MIDDLE; };
  if (!uid.empty()) {
    add(exact("UID " + uid));
    add(exact("·"));
  }
  const std::string sign = "assets/ui/login/" + kind + ".png";
  if (pictures::has(sign)) game.picture(row, sign, {0, 0, 18, 18}).least = Vec2(18, 18);
  add(way_in(kind));
}

void add_capsule(Game& game, Control& column, const Value& state, const Value& info, const std::string& kind) {
  Panel& capsule = named("RememberedProfile", game.panel(column, {Vec2(COLUMN - CAPSULE.x / 2, 306), CAPSULE}));
  BoxStyle style = warm_glass::surface(dyed(WHITE).alpha(0.72), WHITE, CAPSULE.y / 2).rimmed(2);
  style.shadow = Color(0.16, 0.12, 0.27, 0.22);
  style.shadow_size = 14;
  style.shadow_offset = {0, 6};
  capsule.style = style;
  add_face(game, capsule, state);
  std::string called = info["display_name"].text(state["display_name"].text());
  if (called.empty()) called = both("Player", "ผู้เล่น").shown();
  Label& name = named("RememberedName", game.heading(capsule, exact(called), {94, 14, 316, 38}, 27)).aligned(Across::LEFT);
  name.ellipsis = name.clipped = true;
  add_facts(game, capsule, info["uid"].text(), kind);
}

// Light breathes behind the button that leads on.
void add_halo(Control& column, Rect button) {
  constexpr double BREATH = 1.1;
  constexpr float LEAST = 18, MOST = 30;
  Panel& halo = named("RememberedHalo", column.add<Panel>());
  halo.place(button.grown(8));
  BoxStyle style = BoxStyle::flat({1, 0.965, 0.84, 0.35}, 30).rimmed(2);
  style.border = WHITE.alpha(0.7);
  style.shadow = {0.96, 0.78, 0.36, 0.42};
  auto glow = [&halo, style](double size) {
    BoxStyle now = style;
    now.shadow_size = float(size);
    halo.style = now;
  };
  glow(LEAST);
  tween(halo).value(LEAST, MOST, BREATH, glow, Ease::SINE_BOTH).value(MOST, LEAST, BREATH, glow, Ease::SINE_BOTH).loop();
}

void add_enter(Game& game, Control& column, const Later<bool>& answer) {
  const Rect at{Vec2(COLUMN - ENTER.x / 2, 428), ENTER};
  add_halo(column, at);
  Text caption = both("Enter game", "เข้าเกม");
  Button& enter = named("RememberedEnter", button(game, column, caption, at, answers(answer, true), 28));
  warm_glass::gold_button(enter);
  for (Look look : ALL_LOOKS) {
    BoxStyle style = enter.style(look);
    style.radius = 22;
    style.margin = {2, 2, 2, 34};
    enter.set_style(look, style);
  }
  const float tip = ENTER.x / 2 + 16 - text_width(caption, ui_fonts::bold(), 28) / 2 - 14, middle = ENTER.y / 2;
  enter.add<Drawing>([tip, middle](Canvas& canvas) {
    const Vec2 triangle[] = {{tip - 18, middle - 12}, {tip, middle}, {tip - 18, middle + 12}};
    canvas.polygon(triangle, warm_glass::HONEY_INK);
  });
  enter.take_focus();
}

void add_log_out(Game& game, Control& column, const Later<bool>& answer) {
  constexpr float HIGH = 46;
  Text caption = both("Log out", "ออกจากระบบ");
  const int print = game.is_small() ? 19 : 17;
  const float wide = text_width(caption, ui_fonts::bold(), print) + 96;
  Button& out = named("RememberedLogOut", button(game, column, caption, {COLUMN - wide / 2, 528, wide, HIGH}, answers(answer, false), print));
  menu_icons::apply(out, "Log out");
  warm_glass::color_button(out, warm_glass::surface(dyed(WHITE).alpha(0.7), WHITE.alpha(0.95), HIGH / 2));
}

}  // namespace

TaskOf<bool> ask(Game& game, Question question) {
  Panel& body = named("LoginAsk", over_picture(game, question.title, CARD));
  add_words(game, body, question.heading, question.words);
  Later<bool> answer;
  unanswered(game, body, answer);
  if (question.no.empty()) add_one_button(game, body, "AskYes", question.yes, answers(answer, true));
  else add_two_buttons(game, body, question, "AskNo", "AskYes", answer);
  return answered(game, answer);
}

TaskOf<bool> ask_takeover(Game& game) {
  return ask(game, {"TAKEOVER", both("This ID is playing on another screen", "ไอดีนี้กำลังเล่นอยู่อีกเครื่อง"),
                    both("Play here instead? The other screen will be signed out right away.", "จะเล่นที่เครื่องนี้แทนไหม? อีกเครื่องจะออกจากระบบทันที"),
                    both("Cancel", "ยกเลิก"), both("Play here", "เล่นที่นี่")});
}

TaskOf<bool> remembered(Game& game, Value state, Value info, std::string kind) {
  Panel& body = named("LoginRemembered", over_picture(game, "REMEMBERED", {540, 600}));
  body.visible = false;  // all of this stands on the picture itself
  Later<bool> answer;
  unanswered(game, body, answer);
  Control& column = named("RememberedView", game.modal->add<Control>());
  column.place({Vec2(), Game::CANVAS});
  add_quit(game, column, {1218, 18});
  game.picture(column, signs::LOGO, {COLUMN - 130, 44, 260, 242});
  add_capsule(game, column, state, info, kind.empty() ? info["kind"].text() : kind);
  add_enter(game, column, answer);
  add_log_out(game, column, answer);
  return answered(game, answer);
}

void signed_out(Game& game, bool elsewhere, Action on) {
  Panel& body = named("LoginKicked", game.open_modal(exact("SIGNED OUT"), CARD.y, CARD.x));
  stand_alone(game, body);
  if (elsewhere) {
    add_words(game, body, both("Signed in on another screen", "มีการเข้าสู่ระบบจากเครื่องอื่น"),
              both("Someone signed in with this ID on another screen, so this one was signed out. Not you? Change your password.",
                  "มีคนเข้าสู่ระบบด้วยไอดีนี้จากอีกเครื่อง เครื่องนี้จึงออกจากระบบ\nถ้าไม่ใช่คุณ ให้เปลี่ยนรหัสผ่าน"));
  } else {
    add_words(game, body, both("Signed out", "ออกจากระบบแล้ว"),
              both("This ID was signed out (for example Sign out in another tab). Please sign in again.", "ไอดีนี้ถูกออกจากระบบแล้ว (เช่น กดออกจากระบบในแท็บอื่น)\nกรุณาเข้าสู่ระบบใหม่อีกครั้ง"));
  }
  add_one_button(game, body, "KickedOK", both("OK", "ตกลง"), std::move(on));
  staying_page::keep(*game.modal);
}

}  // namespace sign_in_questions
