// The web build begins with a small package; the rest of its content comes as packs that the browser page fetches while
// the game runs, or has from the last visit. This asks the page for them, mounts each one that has arrived, and lets the rest
// of the game wait for what it needs. Pictures that are still on their way appear wherever they are shown once they are there,
// so nobody waits for all of them at the start. What somebody waits for comes first, then what the page that is open still lacks.
// Everywhere else nothing is fetched and every wait is over at once.
#pragma once
#include <string>
#include <vector>
#include "base/value.h"
#include "game/start/startup_loading.h"

namespace web_extra {

using Parts = std::vector<std::string>;                      // empty: all of them
inline constexpr const char *PROGRAM = "program";              // all of the game that is not there from the beginning: its rooms and its rules
inline constexpr const char *BASE = "base", *RAID = "raid";
inline const Parts GACHA = {"draw"};                         // cards that are drawn, as large as they lie on the table
inline const Parts FILMS = {"gacha"};                        // before the rare ones among them
// A stage and a hero are parts of their own, but for those that come first: a new player's first fight waits for little.
Parts for_fight(const std::string& stage, const std::string& hero);

bool begin(Tree& tree);                                      // starts the downloads, once; false: there are none
bool ready(const Parts& wanted = {});                        // of all of them some may sleep in the browser's storage
double fraction(const Parts& wanted = {});                   // of their bytes
bool returning();                                            // somebody has played on this device
const std::string& trouble();                                // why it does not go on; empty when all is well
void soon(const Parts& parts);                               // next, though nobody waits for them
Parts holding(const std::vector<std::string>& pictures);     // those of them that have not come yet
Parts lacking();                                             // what holds the pictures that are to be seen now and have not come yet

// Until the wanted parts are there, under a loading screen: the given one, whose ring then moves within a range, or one of
// its own. False: nothing came, and the player wants to go back to where they were. That cannot happen while the game starts.
TaskOf<bool> wait(Node& host, Parts wanted = {}, Handle<StartupLoading> screen = {}, double from = 0, double to = 1);
TaskOf<bool> wait_for_profile(Node& host, Value state);      // until their hero can be shown; a new account has the first one

}  // namespace web_extra
