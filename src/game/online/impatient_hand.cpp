#include "game/online/impatient_hand.h"
#include "game/hub/game.h"
#include "game/look/menu_history.h"
#include "game/online/please_wait.h"
#include "game/online/transactions.h"

namespace {

constexpr const char *BACK = "MenuBack", *CLOSE = "ModalClose";

bool leads_out(const std::string& button) { return button == BACK || button == CLOSE; }

std::string open_page(const Game& game) {
  const auto& way = game.menu_history->entries();
  return game.modal && !way.empty() ? way.back().key : "";
}

// Several rows may have a button of that name: then nobody knows which one was meant.
Button* only_button(const Game& game, const std::string& name) {
  Button* found = nullptr;
  int count = 0;
  const Node& page = game.modal ? static_cast<const Node&>(*game.modal) : game;
  page.each([&](Node& node) {
    auto* button = node.name == name ? dynamic_cast<Button*>(&node) : nullptr;
    if (!button || !button->shown()) return;
    found = button;
    count++;
  });
  return count == 1 ? found : nullptr;
}

}  // namespace

void ImpatientHand::watch() {
  game_.tree().button_pressed.connect(*this, [this](const Button& button) { pressed_ = button.name; });
  game_.tree().watch_input(*this, [this](const InputEvent& event) {
    note(event);
    return false;
  });
}

void ImpatientHand::note(const InputEvent& event) {
  constexpr float STILL = 10;                          // whoever moves further scrolls a list
  const PleaseWait* wait = presses_.wait();
  const bool held_back = wait && wait->holds();
  if (event.kind == InputEvent::PRESS) {
    down_ = held_back && event.button == PointerButton::LEFT ? button_at(event.at) : "";
    down_at_ = event.at;
    if (!leads_out(down_) && held_back && wait->seen()) down_.clear();
  } else if (event.kind == InputEvent::RELEASE && !down_.empty()) {
    if (event.at.distance(down_at_) < STILL) mean(std::exchange(down_, ""));
  } else if (held_back && game_.modal && event.kind == InputEvent::KEY_DOWN && event.key == Key::ESCAPE) {
    mean(BACK);
  }
}

std::string ImpatientHand::button_at(Vec2 at) const {
  const Button* button = button_of(presses_.wait()->beneath(at));
  return button && !button->disabled ? button->name : "";
}

void ImpatientHand::mean(const std::string& button) {
  if (button == (meant_.empty() ? pressed_ : meant_.back().button)) return;
  meant_.push_back({button, open_page(game_)});
  go_on();                                             // the answer may have come while the button was down
}

void ImpatientHand::go_on() {
  if (presses_.under_way() || meant_.empty()) return;
  const Meant next = meant_.front();
  meant_.pop_front();
  if (next.page != open_page(game_)) return meant_.clear();
  at_frame_end(*this, [this, name = next.button] {
    if (Button* button = only_button(game_, name)) button->press();
    go_on();
  });
}
