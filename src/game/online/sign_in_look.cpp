#include "game/online/sign_in_look.h"
#include "base/edition.h"
#include "base/module_state.h"
#include "engine/system/machine.h"
#include "engine/system/page.h"
#include "game/look/aspect_bars.h"
#include "game/look/by_day.h"
#include "game/look/game_canvas.h"
#include "game/look/mirrored_sides.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/start/startup_loading.h"

namespace sign_in_look {
namespace {

constexpr const char* USUAL_PICTURE = "assets/ui/loading/loading_janejoy.png";
constexpr Rect PICTURE{0, -64, 1536, 864};  // larger than the page, and to the right: its heroes stand free of the frame
constexpr float LEFT = 44;

struct Chosen { std::string picture; };
ModuleState<Chosen> chosen;

// That of the loading screen, which may just be leaving. It stays until the game ends.
const std::string& picture_for(Tree& tree) {
  if (!chosen->picture.empty()) return chosen->picture;
  if (auto* screen = tree.root().child<StartupLoading>(StartupLoading::START)) chosen->picture = screen->scene()["art"].text();
  if (!pictures::has(chosen->picture)) chosen->picture = USUAL_PICTURE;
  return chosen->picture;
}

// The whole window, also a wide one.
class Ground : public Control {
 protected:
  void enter() override {
    clips = true;
    pointer = Pointer::STOP;
    picture_ = &add<PictureArea>(pictures::load(picture_for(tree())), Canvas::COVER);
    tree().resized.connect(*this, [this] { fit(); });
    fit();
  }
  void update(double) override { aspect_bars::leave_to(*this, MirroredSides::WIDE, true); }

 private:
  void fit() {
    constexpr float LARGER = 2.2f, UP = 0.14f;           // so its heroes still stand free, and the tallest ears stay in it
    const float beside = std::min(game_canvas::in_window(tree()).x / game_canvas::unit(tree()), MirroredSides::WIDE);
    place({-beside, 0, Pages::CANVAS.x + 2 * beside, Pages::CANVAS.y});
    picture_->place({{PICTURE.x, PICTURE.y - UP * beside}, PICTURE.size() * (1 + LARGER * beside / PICTURE.width)});
  }

  PictureArea* picture_ = nullptr;
};

// Over the camp and beneath the frame, whose glass looks at it.
void lay_picture(Pages& game) {
  for (const char* gone : {"MenuBackdropCopy", "MenuBackdrop"}) if (Item* item = game.modal->child<Item>(gone)) item->visible = false;
  Ground& ground = named("SignInPicture", game.modal->add<Ground>());
  warm_glass::look_through(ground, warm_glass::Behind::PAGE);
  ground.put_after(*game.modal->child<Item>("MenuBackdrop"));
  SkyAndGround& further = game.modal->add<SkyAndGround>(0);
  further.follow(pictures::load(picture_for(game.tree())), {Vec2() - PICTURE.place() / PICTURE.size(), Pages::CANVAS / PICTURE.size()});
  further.put_after(ground);
}

// However large the page is shown: what it leaves free of the canvas tells. A large one stands closer to the edge, off the heroes.
void stand_left(Panel& body) {
  const float free = body.above<Control>()->above<Control>()->position.x, scale = 1 - 2 * free / Pages::CANVAS.x;
  const float above = (Pages::CANVAS.y - body.size.y * scale) / 2;
  body.position.x = (std::min(LEFT, above) - free) / scale;
}

// A browser goes back to the site's front page.
void leave_game() {
  if (edition().web && Page::current()) Page::current()->run("location.href = '/'");
  else machine::quit();
}

}  // namespace

void stand_alone(Pages& game, Panel& body) {
  for (const auto& child : body.children()) if (Item* item = child->as_item()) item->visible = false;
  if (game.tree().focus()) game.tree().set_focus(nullptr);
  game.login_gate = true;
}

Panel& over_picture(Pages& game, const char* title, Vec2 size) {
  Panel& body = game.open_modal(exact(title), size.y, size.x);
  stand_alone(game, body);
  lay_picture(game);
  game.tree().resized.connect(body, [&body] { stand_left(body); });
  stand_left(body);
  BoxStyle style = body.style;
  style.fill = style.fill.alpha(0.95);
  body.style = style;
  return body;
}

void cover(Pages& game) { over_picture(game, "LOGIN", {540, 600}).visible = false; }

void add_quit(Pages& game, Node& parent, Vec2 at) {
  Button& quit = named("LoginQuit", button(game, parent, "X", game.pressable({at, Vec2(44, 40)}, 50), leave_game));
  quit.titled(both("Quit the game", "ออกจากเกม"));
}

Button& button(Pages& game, Node& parent, Text caption, Rect at, Action pressed, int size) {
  const bool sign = caption.words() == "X";
  Button& made = game.button(parent, std::move(caption), at, {}, size);
  if (!sign) made.icon = Picture();
  made.pressed.connect([pressed = std::move(pressed)] { pressed(); });
  return made;
}

Button& link(Pages& game, Node& parent, Text words, Rect at, Action pressed) {
  Button& made = button(game, parent, std::move(words), at, std::move(pressed), 16);
  warm_glass::color_button(made, BoxStyle::flat(CLEAR));
  for (Look look : ALL_LOOKS) made.set_ink(look, inked(look == Look::NORMAL ? rgb(0x9a6a12) : rgb(0x6f4a06)));
  return made;
}

TextField& field(Node& parent, Text hint, Rect at, bool secret) {
  TextField& made = parent.add<TextField>(std::move(hint));
  made.place(at);
  made.text_size = 18;
  made.secret = secret;
  warm_glass::bright_field(made);
  return made;
}

CheckBox& tick_box(Node& parent, Text words, bool on, Rect at) {
  CheckBox& made = parent.add<CheckBox>(std::move(words), on);
  made.place(at);
  made.text_size = 17;
  for (Look look : ALL_LOOKS) {
    BoxStyle plain = BoxStyle::flat(CLEAR);
    plain.margin = {4, 8, 4, 8};
    made.set_style(look, plain);
  }
  return made;
}

Label& note(Pages& game, Node& parent, std::string name, Rect at) {
  Label& made = named(std::move(name), game.label(parent, Text(), at, 16, inked(WRONG))).aligned(Across::CENTRE);
  made.wrap = true;
  return made;
}

void tell(Label& note, Text words, Color ink) {
  note.ink = inked(ink);
  note.text = std::move(words);
  thai_wrap::fit(note, 16, 12, 2);
}

void divider(Pages& game, Node& parent, Text words, Rect at) {
  const float width = text_width(words, ui_fonts::regular(), 15), side = (at.width - width) / 2 - 14, middle = at.y + at.height / 2;
  game.label(parent, std::move(words), at, 15, Pages::INK_MUTED).aligned(Across::CENTRE);
  for (float x : {at.x, at.x + at.width - side}) {
    ColorArea& rule = parent.add<ColorArea>(inked(rgb(0x697277)).alpha(0.35));
    rule.place({x, middle - 0.75f, side, 1.5f});
  }
}

}  // namespace sign_in_look
