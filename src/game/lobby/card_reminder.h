// A rare hero card that was drawn and not claimed is gone after three days. Above the tile that leads to it the camp says so: of the
// rarest from the first hour on, of the others on their last day.
#pragma once

class Control;
class Game;

namespace card_reminder { void add(Game& game, Control& side); }
