// Pictures that the server shows: banners, heads of event pages, goods. Each is fetched once and kept; a broken one is left
// out, and tried again when somebody asks for it the next time.
#pragma once
#include <string>
#include "engine/canvas/picture.h"
#include "game/look/painted_window.h"

class Game;

namespace server_pictures {

inline constexpr Vec2 FOCUS{0.5, 0.62};  // where a picture is cut, more of the ground is kept than of the sky

// A path on the game's server, or a whole address. An empty picture when it cannot be had.
Later<Picture> ask(Game& game, const std::string& address);

// A rounded window that shows it as soon as it is here; until then, and without it, it is as dark as the night.
Panel& window(Game& game, Node& parent, Rect at, const std::string& address, const PaintedLook& look);

}  // namespace server_pictures
