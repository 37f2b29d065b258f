// Where the game is at home on the net. The addresses belong to the build (data/build.json), so whoever publishes the game
// changes them there; an address that is left out takes its button with it.
#pragma once
#include <string>

namespace links {

std::string site();                       // the home page
std::string site_name();                  // as players read it: "trelvo.example"
std::string community();                  // the invitation to the players' chat
std::string social_page();
std::string newest_patch(bool android);   // where the newest patch is announced

}  // namespace links
