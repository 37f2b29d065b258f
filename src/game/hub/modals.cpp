// Pages: one at a time over the battlefield or the lobby, with a way back to those before it.
#include "engine/canvas/surface.h"
#include "game/hub/game.h"
#include "game/look/menu_history.h"
#include "game/look/warm_glass.h"

namespace {

constexpr int MODAL_Z = 100;  // above the HUD and the lobby

// What lies behind a page: soft, a little darker and cooler, so that the page is the warm thing.
Material menu_backdrop() {
  static const Material made = Material::of("menu_backdrop", "", R"(
    vec3 scene = screen(vec2(0.0)).rgb * 0.8 + 0.03;
    scene = mix(scene, vec3(0.149, 0.243, 0.329), 0.22);
    float corner = smoothstep(0.4, 0.72, length(uv - 0.5));
    return vec4(mix(scene, vec3(0.047, 0.133, 0.2), 0.42 * corner), 1.0);)");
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

void Game::menu_route(std::string key, Action rebuild) { menu_history->route(std::move(key), std::move(rebuild)); }

Panel& Game::open_modal(Text title, float height, float width, bool pause_combat) {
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
  body.style = style;
  body.pointer = Pointer::STOP;
  heading(body, std::move(title), {28, 22, width - 150, 40}, 26);

  if (phase == Phase::WON || phase == Phase::LOST) return body;  // the summary is left by its own buttons
  Button& close = named("ModalClose", button(body, "X", {width - 66, 18, 44, 40}, [this] { close_modal(); }));
  close.take_focus();
  Button& back = named("MenuBack", button(body, "‹", {width - 118, 18, 44, 40}, [this] { menu_back(); }));
  back.tip = "Back";
  back.marks.set("click_sound", "ui_back");
  return body;
}

void Game::close_modal(bool clear_history) {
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

void Game::menu_back() {
  if (gacha_animating || phase == Phase::WON || phase == Phase::LOST) return;
  if (exit_result_modal()) return;
  if (Action rebuild = menu_history->back()) rebuild();
  else close_modal();
}

bool Game::exit_result_modal() {
  if (!modal || !result_exit) return false;
  perform(result_exit);
  return true;
}
