// Shift and a press on a thing show it to others: its name joins what the player is writing in the chat. The press does nothing
// else then. Whoever keeps the chat says what happens with a name.
#pragma once
#include <functional>
#include <string>
#include "base/color.h"
#include "base/locale.h"

class Control;
class Game;

namespace chat_link {

inline constexpr Color PLAIN = rgb(0xb5660f);          // of what has no rarity

void attach(Game& game, Control& thing, Text name, Color tone = PLAIN);
void set_chat(std::function<void(const std::string& name, Color tone)> link);

}  // namespace chat_link
