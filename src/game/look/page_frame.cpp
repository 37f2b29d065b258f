// Pages: one at a time over the battlefield or the lobby, with a way back to those before it.
#include "engine/canvas/surface.h"
#include "engine/controls/scroll.h"
#include "engine/tree/tree.h"
#include "engine/tree/tween.h"
#include "game/look/icon_visual.h"
#include "game/look/larger_print.h"
#include "game/look/menu_history.h"
#include "game/look/menu_icons.h"
#include "game/look/motion.h"
#include "game/look/own_keys.h"
#include "game/look/pages.h"
#include "game/look/renewal.h"
#include "game/look/staying_page.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/look/whole_window.h"

namespace {

constexpr int MODAL_Z = 100;  // above the HUD and the lobby
constexpr const char *TITLE = "PageTitle", *CLOSE = "ModalClose";
constexpr float BESIDE_EDGE = 28, WAYS_OUT = 130;  // room before a title without a sign, and for the buttons behind it

// What lies behind a page: soft, a little darker and cooler, so that the page is the warm thing.
Material menu_backdrop() {
  static const Material made = Material::of("menu_backdrop", "", R"(
    float corner = smoothstep(0.36, 0.76, length(uv - 0.5));
    vec3 shade = mix(vec3(0.80, 0.88, 0.86), vec3(0.42, 0.62, 0.64), corner);  // multiplied: veils laid over would turn it grey
    return vec4(screen(vec2(0.0)).rgb * shade, color.a);)");
  return made;
}

constexpr const char *CLEARING = "MenuBackdropClears", *BACKDROP_COPY = "MenuBackdropCopy";

ColorArea& lay_backdrop(Control& over) {
  named(BACKDROP_COPY, over.add<ScreenCopy>()).blur = 6;
  ColorArea& backdrop = named("MenuBackdrop", over.add<ColorArea>(WHITE));
  cover_window(backdrop);
  backdrop.material = menu_backdrop();
  return backdrop;
}

// `dark`: how far the game behind it has stepped back already. `rests`: it stands still until the page has gone.
void add_backdrop(Control& modal, double dark, bool rests) {
  ColorArea& backdrop = lay_backdrop(modal);
  backdrop.pointer = Pointer::STOP;
  ScreenCopy& behind = *modal.child<ScreenCopy>(BACKDROP_COPY);
  if (dark < 1 && motion::on()) {
    backdrop.tint = WHITE.alpha(dark);
    tween(backdrop).fade(backdrop, 1, motion::COMES).call([behind = Handle(behind), rests] { if (behind) behind->covered = rests; });
  } else {
    behind.covered = rests;
  }
  warm_glass::look_through(modal, warm_glass::Behind::PAGE);
}

// A page is gone at once, and takes no press any more; the game behind it comes back softly. When the next page follows in the
// same moment, it stays dark.
void clear_up(Pages& game) {
  if (!motion::on() || !game.in_tree()) return;
  Control& left = named(CLEARING, game.add<Control>());
  left.place({Vec2(), Pages::CANVAS});
  left.z = MODAL_Z - 1;
  left.pointer = Pointer::IGNORE;
  lay_backdrop(left).pointer = Pointer::IGNORE;
  left.each([](Node& part) { part.name.clear(); });  // who looks for a page's backdrop finds none
  tween(left).fade(left, 0, motion::GOES).call([&left] { left.remove(); });
}

double still_dark(Pages& game) {
  Control* left = game.child<Control>(CLEARING);
  if (!left) return 0;
  const double dark = left->tint.a;
  left->remove();
  return dark;
}

// Around a page there is room. Where the window is small, as on a phone, the page takes of it what its print needs to be as
// large as elsewhere.
class Room : public Control {
 public:
  explicit Room(Vec2 page) : page_(page) {
    size = Pages::CANVAS;
    fit(Pages::UI_SCALE);
  }

 protected:
  void enter() override {
    tree().resized.connect(*this, [this] { fit(wanted()); });
    fit(wanted());
  }

 private:
  double wanted() const {
    constexpr float EDGE = 6;
    const Vec2 most = (Pages::CANVAS - Vec2(2 * EDGE, 2 * EDGE)) / page_;
    return std::max(Pages::UI_SCALE, std::min({Pages::UI_SCALE / game_canvas::print(tree()), double(most.x), double(most.y)}));
  }
  void fit(double scale) {
    position = Pages::CANVAS * ((1 - scale) / 2);
    this->scale = Vec2(scale, scale);
  }

  const Vec2 page_;
};

// The ways out of a page are pale while a reveal holds it.
class WaitsForReveal : public Behaviour {
 public:
  explicit WaitsForReveal(const Pages& game) : game_(game) {}

 protected:
  void update(double) override {
    if (std::exchange(waits_, game_.gacha_animating) != game_.gacha_animating) static_cast<Button&>(control()).disabled = waits_;
  }

 private:
  const Pages& game_;
  bool waits_ = false;
};

// For a page that opens beneath one that stays. Whoever builds it need not know: it is gone with this frame, unseen, and the
// keyboard is where it was.
Control& unseen(Pages& game) {
  Control& hidden = game.add<Control>();
  hidden.visible = false;
  at_frame_end(hidden, [&hidden, writes = Handle(game.tree().focus())] {
    hidden.remove();
    if (writes) writes->take_focus();
  });
  return hidden;
}

// Enter goes on with what was pressed last, where no golden button leads: at the "X" it would close the page.
void keep_keyboard(const Control& page, const std::string& pressed) {
  const Control *now = page.tree().focus(), *close = page.find<Control>(CLOSE);
  Button* same = pressed.empty() ? nullptr : page.find<Button>(pressed);
  if (same && now == close) same->take_focus();
}

}  // namespace

bool Pages::is_small() const { return in_tree() && game_canvas::is_small(tree()); }

int Pages::print(int size) const {
  constexpr int LEAST = 18;
  return is_small() ? std::max(size, LEAST) : size;
}

Rect Pages::pressable(Rect at, float high) const { return is_small() ? Rect(at.x, at.middle().y - high / 2, at.width, high) : at; }

// ---- how a page comes in ----

void Pages::note_lists() {
  if (!modal) return;
  std::vector<Vec2> offsets;
  modal->each([&](Node& node) { if (auto* list = dynamic_cast<Scroll*>(&node)) offsets.push_back(list->offset()); });
  menu_history->note_lists(std::move(offsets));
}

// Another page springs up, and its rows follow each other. One that is built again after a press stands still, and so does
// one to which the player comes back: as if it had lain beneath. Its lists are where they were, unless it was turned and
// shows something else.
void Pages::move_in(Control& content, bool anew, const std::string& pressed) {
  const bool turns = std::exchange(turns_, false);
  if (turns) menu_history->note_lists({});
  at_frame_end(content, [this, &content, anew, turns, pressed] {  // it is complete by then
    menu_history->put_lists(content);
    if (!anew) keep_keyboard(content, pressed);
    larger_print::grow(content);
    if (anew) motion::spring(content);
    if (anew) motion::rows_one_by_one(content);
    else if (turns) motion::rows_one_by_one(content, motion::BRISK, pressed);
  });
}

// ---- opening, closing, the way back ----

void Pages::menu_route(std::string key, Action rebuild) { menu_history->route(std::move(key), std::move(rebuild)); }

Panel& Pages::open_modal(Text title, float height, float width, bool pause_combat) {
  const Rect at{(CANVAS.x - width) / 2, (CANVAS.y - height) / 2, width, height};
  if (staying_page::is(modal)) {
    menu_history->clear();
    return page_panel(unseen(*this), at);
  }
  const bool first = !modal;
  const std::string pressed = in_tree() && tree().focus() ? tree().focus()->name : "";
  note_lists();
  const bool anew = menu_history->commit(title.words()) || first;
  gacha_animating = false;  // a page that replaces a reveal ends it: the old one must not stay beneath
  close_modal(false);
  modal_pauses_combat = pause_combat;

  if (in_tree()) tree().show_whole();
  modal = &add<Control>();
  modal->place({Vec2(), CANVAS});
  modal->z = MODAL_Z;
  modal->pointer = Pointer::STOP;
  add_backdrop(*modal, first ? still_dark(*this) : 1, pause_combat);
  if (anew && in_tree()) settle_keys(*modal);

  Control& content = modal->add<Room>(Vec2(width, height)).add<Control>();
  content.size = CANVAS;
  move_in(content, anew, pressed);
  Panel& body = page_panel(content, at);
  add_title(body, std::move(title));
  if (!left_by_its_own_buttons()) add_ways_out(body);
  return body;
}

Panel& Pages::page_panel(Control& content, Rect at) {
  Panel& body = panel(content, at, GLASS_SOLID);
  BoxStyle style = body.style;
  warm_glass::cast_shadow(style, warm_glass::Height::PAGE);
  style.radius = 22;
  style.border_width = {3, 1.5, 1.5, 1.5};  // light lies on its upper edge
  if (!warm_glass::DARK) style.sheen = 0.45f;
  body.style = style;
  body.pointer = Pointer::STOP;
  return body;
}

// The page's sign stands before its title, as on the button that opened it.
void Pages::add_title(Panel& body, Text title) {
  const std::string picture = menu_icons::path(title.words().substr(0, title.words().find(" / ")));
  const Rect at{BESIDE_EDGE, 20, body.size.x - BESIDE_EDGE - WAYS_OUT, 40};
  named(TITLE, heading(body, std::move(title), at, 28)).aligned(Across::LEFT);
  if (!picture.empty()) sign(body, picture);
}

void Pages::add_ways_out(Panel& body) {
  const float right = body.size.x;
  const bool small = is_small();
  Button& close = named(CLOSE, button(body, "X", small ? Rect(right - 66, 11, 52, 54) : Rect(right - 66, 18, 44, 40), [this] {
    if (menu_history->fall_home()) menu_back();
    else close_modal();
  }));
  close.take_focus();
  Button& back = named("MenuBack", button(body, "‹", small ? Rect(right - 122, 11, 52, 54) : Rect(right - 118, 18, 44, 40), [this] { menu_back(); }));
  back.titled("Back");
  back.marks.set("click_sound", "ui_back");
  close.attach<WaitsForReveal>(*this);
  back.attach<WaitsForReveal>(*this);
}

void Pages::sign(Panel& body, const std::string& picture) {
  constexpr Rect AT{20, 18, 44, 44};
  constexpr float BESIDE = 74;
  icon_visual::shadow(this->picture(body, picture, AT));
  Label* title = body.child<Label>(TITLE);
  if (!title || title->position.x == BESIDE) return;
  title->place({BESIDE, title->position.y, body.size.x - BESIDE - WAYS_OUT, title->size.y});
  thai_wrap::fit(*title, title->text_size, 12, 1);
}

void Pages::close_modal(bool clear_history) {
  if (gacha_animating || staying_page::is(modal)) return;
  if (clear_history) {
    if (exit_result_modal()) return;
    menu_history->clear();
    if (modal) clear_up(*this);
  }
  steps++;
  if (modal) modal->remove();
  modal = nullptr;
  result_exit = nullptr;
  login_gate = false;
  modal_pauses_combat = true;
}

void Pages::menu_back() {
  if (gacha_animating || left_by_its_own_buttons() || staying_page::is(modal)) return;
  if (exit_result_modal()) return;
  while (Action rebuild = menu_history->back()) {
    Task built = rebuild();
    if (!built.done() || !menu_history->restores()) return;  // else what it was about has gone: sold, or melted down
  }
  close_modal();
}

void Pages::renew_modal() {
  if (!modal || gacha_animating || menu_history->entries().empty()) return;
  const Action rebuild = menu_history->entries().back().rebuild;
  if (!rebuild) return;                                  // a question is not asked anew
  renewal::when_free(*modal, [this, rebuild] {
    const Stay stay(*this);
    rebuild();
  });
}

bool Pages::exit_result_modal() {
  if (!modal || !result_exit) return false;
  perform(result_exit);
  return true;
}
