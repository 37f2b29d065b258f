#include "game/look/own_keys.h"
#include "engine/controls/control.h"
#include "engine/tree/tree.h"

void own_keys(Control& card, std::function<void()> close) {
  card.tree().watch_input(card, [&card, close = std::move(close)](const InputEvent& event) {
    if (!card.shown()) return false;
    switch (event.kind) {
      case InputEvent::KEY_DOWN:
        if (event.key != Key::OTHER && !event.repeated) close();
        return true;
      case InputEvent::TYPED:
      case InputEvent::COMPOSING: return true;
      default: return false;
    }
  });
}
