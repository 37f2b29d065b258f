// How pages follow each other: the camp, and a hand that presses what it is told to, half a second apart.
//
//   WAY="Dock_More Destination_Guild MenuBack ModalClose" build/test/tests/snap way --film 2 --out /tmp/way
#include <cstdlib>
#include "base/text.h"
#include "engine/controls/button.h"
#include "engine/tree/tree.h"
#include "game/hub/game.h"
#include "game/lobby/camp.h"
#include "game/rules/player_profile.h"
#include "stage/snap.h"

namespace {

void press(Game& game, const std::string& name) {
  if (name == "Escape") {
    InputEvent key;
    key.kind = InputEvent::KEY_DOWN, key.key = Key::ESCAPE;
    game.tree().send(key);
  } else if (Button* button = game.tree().root().find<Button>(name)) {
    button->press();
  }
}

}  // namespace

SNAP_PAGE("way") {
  constexpr double APART = 0.5;
  page.scale = {1, 1}, page.position = {};
  Game& game = page.add<Game>();
  game.profile->state.set("coins", 128450);
  game.profile->state.set("tickets", 40);
  game.profile->state.set("crystals", 3260);
  camp::open(game);
  const char* way = std::getenv("WAY");
  double at = 1;
  for (const std::string& name : text::split(way ? way : "Dock_More", " ")) {
    after(game, at, [&game, name] { press(game, name); });
    at += APART;
  }
}
