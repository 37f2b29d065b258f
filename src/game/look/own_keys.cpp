#include "game/look/own_keys.h"
#include "engine/controls/button.h"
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

void goes_by_any_press(Control& card, std::function<void()> close) {
  auto seen = std::make_shared<bool>(false);
  after(card, SETTLES, [seen] { *seen = true; });
  auto leave = [seen, close = std::move(close)] { if (*seen) close(); };
  card.on_input([leave](const InputEvent& event) {
    if (event.kind == InputEvent::PRESS || event.kind == InputEvent::WHEEL) leave();
    return true;
  });
  if (card.in_tree()) own_keys(card, leave);
}

void leads_by_key(Button& golden) {
  auto lead = [&golden] {
    const Control* now = golden.tree().focus();
    if (now && now->name == "ModalClose" && golden.is_below(*now->parent())) golden.take_focus();
  };
  if (golden.in_tree()) lead();
  else golden.entered.connect(lead);
}

void settle_keys(Control& come) {
  Node& guard = come.add<Node>();
  auto hold = [&come, &guard] {
    come.tree().watch_input(guard, [&come](const InputEvent& event) {
      if (event.kind != InputEvent::KEY_DOWN || (event.key != Key::ENTER && event.key != Key::SPACE)) return false;
      const Control* pressed = come.tree().focus();
      return pressed && pressed->cursor != Cursor::TEXT && (pressed == &come || pressed->is_below(come));
    });
    after(guard, SETTLES, [&guard] { guard.remove(); });
  };
  if (come.in_tree()) hold();
  else guard.entered.connect(hold);
}
