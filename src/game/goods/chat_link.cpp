#include "game/goods/chat_link.h"
#include "base/module_state.h"
#include "game/hub/game.h"
#include "game/look/rising.h"

namespace chat_link {
namespace {

struct Chat { std::function<void(const std::string&, Color)> link; };
ModuleState<Chat> chat;

void confirm(Game& game, const Control& thing) {
  constexpr float ABOVE = 14;
  constexpr double SECONDS = 0.9;
  Control& over = game.modal ? *game.modal : game;
  const Rect at = thing.on_screen();
  rise(over, over.to_own({at.middle().x, at.y}) - Vec2(0, ABOVE), "Linked to chat", {}, SECONDS).text_size = 16;
}

}  // namespace

void attach(Game& game, Control& thing, Text name, Color tone) {
  thing.on_input([&game, &thing, name = std::move(name), tone](const InputEvent& event) {
    if (event.kind != InputEvent::PRESS || event.button != PointerButton::LEFT || !event.shift || !chat->link) return false;
    chat->link(name.shown(), tone);
    confirm(game, thing);
    return true;
  });
}

void set_chat(std::function<void(const std::string&, Color)> link) { chat->link = std::move(link); }

}  // namespace chat_link
