#include "game/look/speech_bubble.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"

Panel& speech_bubble(Pages& game, Node& parent, Rect at, Speaker speaker, const Text& words, int size, int lines, float tip_down) {
  constexpr float TIP = 20, EDGE = 16;
  Panel& bubble = sheet(parent, at, 22);
  const bool left = speaker == Speaker::LEFT;
  bubble.drawn.connect([fill = bubble.style->fill, left, wide = at.width, tip_down](Canvas& canvas) {
    const float side = left ? 0 : wide, out = left ? -TIP : TIP;
    const Vec2 tip[] = {{side, tip_down - 16}, {side + out, tip_down}, {side, tip_down + 4}};
    canvas.polygon(tip, fill);
  });
  Label& label = game.heading(bubble, words, {EDGE, 0, at.width - 2 * EDGE, at.height}, size, Pages::INK_MUTED).aligned(Across::CENTRE);
  thai_wrap::fit(label, size, 14, lines);
  if (lines > 1) thai_wrap::balance(label);
  return bubble;
}
