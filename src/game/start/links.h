// Where the game is at home on the net. The addresses belong to the build (data/build.json), so whoever publishes the game
// changes them there; an address that is left out takes its button with it.
#pragma once
#include <string>
#include <vector>

namespace links {

std::string site();                       // the home page
std::string site_name();                  // as players read it: "trelvo.example"
std::string community();                  // the invitation to the players' chat
std::string social_page();
std::string newest_patch(bool android);   // where the newest patch is announced
std::string terms();                      // of service,
std::string privacy();                    // what is stored about players,
std::string account_deletion();           // and where they ask for it to be deleted

std::string server();                     // that keeps the players' records; empty: this build is played without one
std::string leaderboard();                // of a ranking service apart from it; empty: there is none
std::vector<std::string> local_servers(); // that developers may have started, the preferred one first

}  // namespace links
