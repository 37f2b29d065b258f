// Pages: one at a time over the battlefield or the lobby, with a way back to those before it.
#include "engine/canvas/surface.h"
#include "game/look/icon_visual.h"
#include "game/look/menu_history.h"
#include "game/look/menu_icons.h"
#include "game/look/pages.h"
#include "game/look/warm_glass.h"

namespace {

constexpr int MODAL_Z = 100;  // above the HUD and the lobby

// What lies behind a page: soft, a little darker and cooler, so that the page is the warm thing.
Material menu_backdrop() {
  static const Material made = Material::of("menu_backdrop", "", R"(
    float corner = smoothstep(0.36, 0.76, length(uv - 0.5));
    vec3 shade = mix(vec3(0.80, 0.88, 0.86), vec3(0.42, 0.62, 0.64), corner);  // multiplied: veils laid over would turn it grey
    return vec4(screen(vec2(0.0)).rgb * shade, 1.0);)");
  return made;
}

void add_backdrop(Control& modal) {
  named("MenuBackdropCopy", modal.add<ScreenCopy>()).blur = 6;
  ColorArea& backdrop = named("MenuBackdrop", modal.add<ColorArea>(WHITE));
  backdrop.cover_parent();
  backdrop.pointer = Pointer::STOP;
  backdrop.material = menu_backdrop();
  warm_glass::look_through(modal, warm_glass::Behind::PAGE);
}

}  // namespace

void Pages::menu_route(std::string key, Action rebuild) { menu_history->route(std::move(key), std::move(rebuild)); }

Panel& Pages::open_modal(Text title, float height, float width, bool pause_combat) {
  menu_history->commit(title.words());
  gacha_animating = false;  // a page that replaces a reveal ends it: the old one must not stay beneath
  close_modal(false);
  modal_pauses_combat = pause_combat;

  modal = &add<Control>();
  modal->place({Vec2(), CANVAS});
  modal->z = MODAL_Z;
  modal->pointer = Pointer::STOP;
  add_backdrop(*modal);

  Control& content = modal->add<Control>();
  content.place({CANVAS * ((1 - UI_SCALE) / 2), CANVAS});
  content.scale = Vec2(UI_SCALE, UI_SCALE);
  Panel& body = panel(content, {(CANVAS.x - width) / 2, (CANVAS.y - height) / 2, width, height}, GLASS_SOLID);
  BoxStyle style = body.style;
  warm_glass::cast_shadow(style, warm_glass::Height::PAGE);
  style.radius = 22, style.border_width = {3, 1.5, 1.5, 1.5};  // light lies on its upper edge
  if (!warm_glass::DARK) style.sheen = 0.45f;
  body.style = style;
  body.pointer = Pointer::STOP;
  // The page's sign stands before its title, as on the button that opened it.
  const std::string sign = menu_icons::path(title.words().substr(0, title.words().find(" / ")));
  if (!sign.empty()) icon_visual::shadow(picture(body, sign, {20, 18, 44, 44}));
  float left = sign.empty() ? 28 : 74;
  heading(body, std::move(title), {left, 20, width - left - 130, 40}, 28);

  if (left_by_its_own_buttons()) return body;  // the summary is left by its own buttons
  Button& close = named("ModalClose", button(body, "X", {width - 66, 18, 44, 40}, [this] { close_modal(); }));
  close.take_focus();
  Button& back = named("MenuBack", button(body, "‹", {width - 118, 18, 44, 40}, [this] { menu_back(); }));
  back.tip = "Back";
  back.marks.set("click_sound", "ui_back");
  return body;
}

void Pages::close_modal(bool clear_history) {
  if (gacha_animating) return;
  if (clear_history) {
    if (exit_result_modal()) return;
    menu_history->clear();
  }
  if (modal) modal->remove();
  modal = nullptr;
  result_exit = nullptr;
  login_gate = false;
  modal_pauses_combat = true;
}

void Pages::menu_back() {
  if (gacha_animating || left_by_its_own_buttons()) return;
  if (exit_result_modal()) return;
  if (Action rebuild = menu_history->back()) rebuild();
  else close_modal();
}

bool Pages::exit_result_modal() {
  if (!modal || !result_exit) return false;
  perform(result_exit);
  return true;
}
