// The part of a page that the server fills. While it is asked, a ring turns there; what went wrong is said there, with
// "Retry"; and when it has answered, the page draws what came:
//
//   server_area(game, list, [&game] { return game.online_client->get("/rankings"); }, [&game](Control& list, const Value& reply) {
//     for (const Value& row : reply["rows"].items()) …
//   });
//
// It is for reading: what is asked may be asked again. The player's record, when it comes with the reply, is taken over. A
// reply for a page that has gone is dropped, and so is one for somebody who is no longer signed in; then it is asked anew for
// whoever is there.
#pragma once
#include <functional>
#include "base/locale.h"
#include "base/task.h"
#include "base/value.h"

class Control;
class Game;

using ServerRequest = std::function<TaskOf<Value>()>;            // answers an object; what went wrong is its `error`
using ServerReply = std::function<void(Control& area, const Value& reply)>;

struct AreaWords {
  Text waits = {};                                               // below the ring
  Text again = "Retry";
};

// Called again for the same area it begins anew, and only its newest request counts.
void server_area(Game& game, Control& area, ServerRequest request, ServerReply draw, AreaWords words = {});
