// The small key on a button that says what to press instead: game.find("HotkeyQ").
#pragma once
#include <string>
#include "game/look/pages.h"

Panel& hotkey_badge(Pages& game, Node& parent, const std::string& caption, Vec2 at);
