#include "game/look/rising.h"
#include "engine/controls/panel.h"
#include "engine/tree/tween.h"
#include "game/look/icon_visual.h"
#include "game/look/on_art.h"
#include "game/look/ui_fonts.h"

Label& rise(Node& over, Vec2 from, Text words, const std::string& icon, double seconds) {
  constexpr float WAY = 44, ICON = 28, GAP = 5;
  constexpr double SEEN = 0.55;  // share of the time after which it begins to fade
  constexpr int SIZE = 21, ABOVE = 60;
  Control& riser = named("Rising", over.add<Control>());
  riser.z = ABOVE;
  float left = 0;
  if (!icon.empty()) {
    PictureArea& picture = riser.add<PictureArea>(pictures::load(icon));
    picture.place({0, 0, ICON, ICON});
    icon_visual::shadow(picture);
    left = ICON + GAP;
  }
  Label& label = riser.add<Label>(std::move(words), SIZE);
  label.aligned(Across::LEFT);
  label.set_font(ui_fonts::counter());
  label.ink = on_art::LIGHT;                     // over scenes and cards as well as over paper
  on_art::ink(label, 2);
  label.place({left, 0, text_width(label.text, label.font(), SIZE), ICON});
  riser.size = {left + label.size.x, ICON};
  riser.position = from - riser.size / 2;
  tween(riser)
      .move(riser, riser.position - Vec2(0, WAY), seconds, Ease::CUBIC_OUT)
      .together().fade(riser, 0, seconds * (1 - SEEN)).delay(seconds * SEEN)
      .call([&riser] { riser.remove(); });
  return label;
}
