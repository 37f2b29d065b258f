// The moment at the forge: two strokes of the hammer, and then, in light and sound, what came of them. It covers nothing for
// the pointer. Who strikes again does not have to wait: the page is built anew, and the moment begins again.
#pragma once
#include <cstdint>
#include <functional>

class Game;
class ForgeRoom;

namespace hammer {

inline constexpr const char* NAME = "ForgeFeedback";
inline constexpr double TOLD = 0.96;             // seconds until the player knows

struct Blow {
  bool success = false;
  int64_t level = 0;                             // afterwards
  double dusk = 0;                               // how dark the page was until now
};
// `told`: the player knows; until then the page shows everything as it was. The room lies on a sheet of an open page.
void strike(Game& game, ForgeRoom& room, const Blow& blow, std::function<void()> told);

// While the hammer swings all but its sheet is a little darker; 0 to 1 on the open page.
double dusk(const Game& game);

}  // namespace hammer
