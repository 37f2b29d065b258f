// What came in since the player last looked: golden rims on new things, red dots on all that leads to them. Each player on
// this device, offline or on a server, has marks of their own, and what is there at first sight counts as seen.
//
// Things have keys, "gear:<uid>", "card:jane:ssr", "item:mithril", "material:iron", "seeds:corn", "gem:<id>", and lie in
// groups that pages name: "equipment", "materials", "items" with "items:food" and the like, "heroes", "gems", "seeds",
// "produce", "foods"; "inventory" is all that the items page shows, "garden" seeds and produce, "" everything.
#pragma once
#include <string>
#include "base/value.h"
#include "engine/controls/button.h"

class Game;

namespace new_marks {

// Compares what the player has with what was there before. After each save that is done by itself; the online client does it
// when the server has sent the record. `account`: on which server, and who; empty while nobody is signed in.
void sync(Game& game, const std::string& account = {}, int64_t revision = -1);

bool waits(const Game& game, std::string_view group);            // is anything new there?
bool unread(const Game& game, const std::string& key);
void dot(Game& game, Control& leads_there, std::string group);   // red, on a tab or button
void rim(Game& game, Control& tile, const std::string& key);     // golden, until the tile is touched or its page left

// The open page shows this group. Once it is left, nothing there is new any more.
void visit(Game& game, const std::string& group);

}  // namespace new_marks
