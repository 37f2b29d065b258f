// The pointer in the game's own pictures: normal, harvest, water, and busy while the server is asked.
#pragma once
#include <string>
#include "game/hub/game.h"

class GameCursors : public Node {  // a child of the game
 public:
  explicit GameCursors(Game& game) : game_(game) {}
  static constexpr const char *PLOT_HOVER = "plot_hover", *BUSY_CURSOR = "busy_cursor";  // marks on controls

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  std::string wanted() const;
  Game& game_;
  std::string current_;
};
