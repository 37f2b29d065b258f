// The sign-in page. The frame stands at the left, so that the heroes of the start-up picture can greet.
#include "engine/controls/field.h"
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

constexpr float LEFT = 30, WIDE = 480;

void entry(Panel& frame, Text hint, float y, bool secret, const char* text = "") {
  TextField& field = frame.add<TextField>(std::move(hint));
  field.place({LEFT, y, WIDE, 50});
  field.text_size = 18, field.secret = secret;
  warm_glass::bright_field(field);
  field.set_text(text);
}

void divider(Game& game, Panel& frame, Text words, float y) {
  float width = text_width(words, ui_fonts::regular(), 15), side = (WIDE - width) / 2 - 14;
  game.label(frame, std::move(words), {LEFT, y, WIDE, 24}, 15, Game::INK_MUTED).aligned(Across::CENTRE);
  for (float x : {LEFT, LEFT + WIDE - side}) slip(frame, {x, y + 11, side, 1.5f}, rgb(0x697277, 0.35), 0);
}

void provider(Game& game, Panel& frame, float x, float y, const char* name, const char* icon, Color fill, Color ring) {
  Button& button = game.button(frame, Text(), {x - 32, y, 64, 64}, {});
  BoxStyle style = BoxStyle::flat(fill, 32).rimmed(2);
  style.border = ring, style.shadow = rgb(0x2c3f46, 0.24), style.shadow_size = 8, style.shadow_offset = {0, 3};
  warm_glass::color_button(button, style, 0.12);
  bool guest = icon == std::string_view("guest");
  PictureArea& sign = game.picture(button, "assets/ui/login/" + std::string(icon) + ".png", guest ? Rect(8, 8, 48, 48) : Rect(1, 1, 62, 62));
  if (!guest) sign.shadow = CLEAR;
  game.label(frame, exact(name), {x - 50, y + 66, 100, 22}, 15).aligned(Across::CENTRE);
}

void sign_in(Item& page) {
  page.scale = {1, 1}, page.position = {};
  ui_theme::apply(ui_theme::DEFAULT);
  Game& game = page.add<Game>();
  Panel& frame = game.open_modal("LOGIN", 600, 540);
  for (const char* gone : {"ModalClose", "MenuBack"}) game.modal->find<Control>(gone)->visible = false;
  for (const auto& child : frame.children()) if (auto* item = child->as_item()) item->visible = false;

  // The picture of the loading screen stays where it was; the glass looks at it.
  Control& ground = game.modal->add<Control>();
  ground.place({0, 0, 1280, 720}), ground.clips = true;
  PictureArea& art = ground.add<PictureArea>(pictures::load("assets/ui/loading/loading_janejoy.png"), Canvas::COVER);
  art.place({0, -12, 1408, 792});  // a little larger and to the right: both heroes stand free of the frame
  warm_glass::look_through(ground, warm_glass::Behind::PAGE);
  ground.put_after(*game.modal->find<Item>("MenuBackdrop"));
  frame.position.x = -22;
  BoxStyle solid = frame.style;
  solid.fill = solid.fill.alpha(0.95);
  frame.style = solid;

  game.picture(frame, "assets/ui/logo/trelvo_logo.png", {28, 8, 118, 112});
  Button& language = game.button(frame, exact("English"), {368, 20, 92, 40}, {}, 16);
  language.tip = exact("Switch to English");
  Button& quit = game.button(frame, "X", {470, 20, 44, 40}, {});
  quit.tip = both("Quit the game", "ออกจากเกม");

  well(frame, {LEFT, 126, WIDE, 50}, 16, 0.1);
  Button& here = game.button(frame, both("Sign in", "เข้าสู่ระบบ"), {LEFT + 4, 130, 234, 42}, {}, 19);
  BoxStyle chosen = BoxStyle::flat(rgb(0xf9edc4), 13).rimmed(2);
  chosen.border = rgb(0xe9c98a), chosen.sheen = 0.5f, chosen.shadow = rgb(0x6b4c17, 0.16), chosen.shadow_size = 5, chosen.shadow_offset = {0, 2};
  warm_glass::color_button(here, chosen, 0, 0);
  Button& other = game.button(frame, both("Register", "สมัครไอดี"), {LEFT + 242, 130, 234, 42}, {}, 19);
  warm_glass::color_button(other, BoxStyle::flat(CLEAR, 13));
  other.set_ink(Look::NORMAL, Game::INK_MUTED);

  entry(frame, both("Username", "ชื่อผู้ใช้"), 190, false, "mali27");
  entry(frame, both("Password (12+ characters)", "รหัสผ่าน (12 ตัวขึ้นไป)"), 250, true);
  CheckBox& stay = frame.add<CheckBox>(both("Remember me", "จดจำฉันไว้"), true);
  stay.place({LEFT - 6, 306, 200, 40});
  stay.text_size = 17;
  for (Look look : ALL_LOOKS) {
    BoxStyle plain = BoxStyle::flat(CLEAR);
    plain.margin = {4, 8, 4, 8};
    stay.set_style(look, plain);
  }
  Button& forgot = game.button(frame, both("Forgot / recover?", "ลืมรหัส / กู้ไอดี?"), {330, 306, 180, 40}, {}, 16);
  warm_glass::color_button(forgot, BoxStyle::flat(CLEAR));
  forgot.set_ink(Look::NORMAL, rgb(0x9a6a12)), forgot.align = Across::RIGHT;

  Button& go = game.button(frame, both("Sign in", "เข้าสู่ระบบ"), {LEFT, 372, WIDE, 58}, {}, 25);
  warm_glass::gold_button(go);
  divider(game, frame, both("or sign in with", "หรือเข้าด้วย"), 446);
  provider(game, frame, 162, 482, "Google", "google", WHITE, rgb(0xdadce0));
  provider(game, frame, 270, 482, "Facebook", "facebook", rgb(0x1877f2), WHITE);
  provider(game, frame, 378, 482, "Guest", "guest", WHITE, WHITE);
}

}  // namespace

SNAP_SKETCH("art_sign_in") { sign_in(page); }
