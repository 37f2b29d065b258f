// What an empty page or list shows: a sign of what will be there, and why it is not there yet.
#pragma once
#include <string>
#include "game/look/pages.h"

void nothing_yet(Pages& game, Node& parent, Rect at, const std::string& sign, Text words, int size = 22);
