// The web build begins with a small package; the rest of its content comes as packs that the browser page fetches while
// the game runs. This asks the page for them, mounts each one that has arrived, and lets the rest of the game wait for
// what it needs. Everywhere else nothing is fetched and every wait is over at once.
#pragma once
#include <string>
#include <vector>
#include "base/value.h"
#include "game/start/startup_loading.h"

namespace web_extra {

using Parts = std::vector<std::string>;                      // empty: all of them
inline constexpr const char* BASE = "base";
inline const Parts GACHA = {"cards", "gacha"};

bool begin(Tree& tree);                                      // starts the downloads, once; false: there are none
bool ready(const Parts& wanted = {});
double fraction(const Parts& wanted = {});                   // of their bytes
bool returning();                                            // has this player been here before?
const std::string& trouble();                                // why it does not go on; empty when all is well

// Until the wanted parts are there, under a loading screen: the given one, whose ring then moves within a range, or one of
// its own. False: the player gave up waiting.
TaskOf<bool> wait(Node& host, Parts wanted = {}, Handle<StartupLoading> screen = {}, double from = 0, double to = 1);
TaskOf<bool> wait_for_profile(Node& host, Value state);      // a new account needs no more than the beginning

}  // namespace web_extra
