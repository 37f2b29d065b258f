#include "game/look/aspect_bars.h"
#include <array>
#include "base/module_state.h"
#include "engine/canvas/surface.h"
#include "engine/controls/panel.h"
#include "engine/tree/tree.h"
#include "game/look/pages.h"

namespace aspect_bars {
namespace {

constexpr int ABOVE_THE_GAME = 300;
constexpr float SOFTNESS = 40;  // of what the bars show, in pixels
constexpr float MARGIN = 44;    // how far pages keep away from the picture's edge, in its units

// The picture goes on behind frosted glass, a little darker the further away. Only its margin is mirrored, stretched over the
// whole bar: deeper in the open page would be seen, as a ghost. `axis` runs across the bar, `edge` is where the picture
// begins, in fractions of the window. Bars above and below lie along pale controls: there the places of the scene between
// them count, and give the bar its colour.
Material frosted() {
  return Material::of("aspect_bar", "vec2 axis = vec2(1.0, 0.0); vec2 edge = vec2(0.0); float thickness = 100.0; float width = 100.0; float margin = 44.0", R"(
    float across = dot(uv, axis), after = step(0.5, dot(edge, axis));
    float away = mix(1.0 - across, across, after) * thickness;
    vec2 back = axis * (away + margin * (1.0 - exp(-away / margin)) + 6.0) * mix(1.0, -1.0, after);
    vec3 scene = screen(back).rgb;
    if (axis.y > 0.5) {
      vec4 sum = vec4(0.0);
      for (int i = 0; i < 11; i++) {
        float aside = 0.003 + 0.0994 * float(i) - uv.x;
        vec3 one = screen(back + vec2(aside * width, 0.0)).rgb;
        float most = max(one.r, max(one.g, one.b)), least = min(one.r, min(one.g, one.b));
        sum += vec4(one, 1.0) * (0.0002 + pow((most - least) / (0.1 + most + least), 3.0)) / (0.06 + aside * aside);
      }
      scene = sum.rgb / sum.a;
      scene = max(mix(vec3(dot(scene, vec3(0.333))), scene, 2.0), 0.0);
    }
    vec3 dusk = mix(scene * 0.84, vec3(0.09, 0.085, 0.12), 0.04 + 0.32 * smoothstep(0.0, 420.0, away));
    return vec4(dusk * (1.0 - 0.12 * exp(-away / 14.0)), 1.0);)");
}

struct Reach { float beside = 0; bool high = false; bool operator==(const Reach&) const = default; };
struct Scene { Handle<Item> item; Reach reach; };
ModuleState<Scene> scene;

class Bars : public Control {
 protected:
  void enter() override {
    z = ABOVE_THE_GAME;
    cover_parent();
    copy_ = &add<ScreenCopy>();
    copy_->blur = SOFTNESS;
    for (auto& strip : strips_) {
      strip = &add<ColorArea>(WHITE);
      strip->material = frosted();
    }
    tree().resized.connect(*this, [this] { arrange(); });
    arrange();
  }
  void update(double) override { if (!(reach_ == reach())) arrange(); }

 private:
  static Reach reach() { return scene->item && scene->item->shown() ? scene->reach : Reach(); }
  void arrange() {
    reach_ = reach();
    Vec2 window = tree().size();
    Rect picture = game_canvas::in_window(tree());
    const float more = std::min(picture.x, reach_.beside * game_canvas::unit(tree()));
    picture = {picture.x - more, picture.y, picture.width + 2 * more, picture.height};
    Vec2 origin = picture.place(), end = origin + picture.size();
    bool level = origin.y > 0.5f, upright = !level && origin.x > 0.5f;
    copy_->visible = strips_[0]->visible = strips_[1]->visible = (level && !reach_.high) || upright;
    if (!copy_->visible) return;
    strips_[0]->place(level ? Rect(0, 0, window.x, origin.y) : Rect(0, 0, origin.x, window.y));
    strips_[1]->place(level ? Rect(0, end.y, window.x, origin.y) : Rect(end.x, 0, origin.x, window.y));
    strips_[0]->material.set("edge", origin / window);
    strips_[1]->material.set("edge", end / window);
    for (ColorArea* strip : strips_) {
      strip->material.set("axis", level ? Vec2(0, 1) : Vec2(1, 0));
      strip->material.set("thickness", level ? origin.y : origin.x);
      strip->material.set("width", window.x);
      strip->material.set("margin", MARGIN * game_canvas::unit(tree()) - SOFTNESS / 2);
    }
  }

  Reach reach_;                   // how far the scene itself goes on
  ScreenCopy* copy_ = nullptr;
  std::array<ColorArea*, 2> strips_{};
};

}  // namespace

void leave_to(Item& item, float beside, bool high) { *scene = {item, {beside, high}}; }

void ensure(Pages& game) {
  at_frame_end(game, [&game] {
    Node* parent = game.parent();
    if (parent && !parent->child(NAME)) named(NAME, parent->add<Bars>());
  });
}

}  // namespace aspect_bars
