// The frame of every page that the social service fills. A page names its window and says how it is drawn; it opens with a ring,
// asks how things stand, and draws that. What went wrong is said there, with "Retry". Nothing is drawn from an old status; after a
// press the service has just said how things stand, and the page changes at once.
//
//   void open(Game& game) { social_frame::open(game, {"guild", "GUILD", {1180, 666}}, [] (Game& game) { open(game); }, draw); }
//   void draw(Game& game, Control& page, const Value& status) {
//     …
//     game.button(page, "Claim", at, [&game, id] { social_frame::send(game, "/guild/quest/claim", dict_of("quest", id), open); });
//   }
#pragma once
#include <functional>
#include <vector>
#include "engine/controls/control.h"

class Game;

namespace social_frame {

struct Window { const char* key; Text title; Vec2 size; };  // pages of one key take each other's place in the way back
using Again = std::function<void(Game& game)>;               // opens the page anew
using Draw = std::function<void(Game& game, Control& page, const Value& status)>;

void open(Game& game, const Window& window, Again again, Draw draw);

// Sends a wish, and opens the page anew when it is granted. Nobody is held up meanwhile: further wishes go behind it, and who leaves the
// page is not called back to it. A refusal is told in the player's words, wherever they are.
void send(Game& game, const std::string& route, const Value& payload, Again again);
// The same for what the player has written: beneath a refusal its page stays, and the words can be sent once more. `granted` is called
// as soon as they have arrived, also when nobody looks any more.
void send_written(Game& game, const std::string& route, const Value& payload, Again again, Again granted = {});
// Takes one reward after the other and shows what came in. What was taken before one is refused stays taken.
void claim_all(Game& game, const std::string& route, const std::vector<Value>& payloads, const Again& again);
bool asks();                                                 // a wish waits for its answer

}  // namespace social_frame
