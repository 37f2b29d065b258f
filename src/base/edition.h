// Which game this is and how it was started: the kind of build, the switches on its command line. Everything
// reads it here; tests set what they need and every test starts from the plain desktop game.
#pragma once
#include <string>
#include <string_view>
#include <vector>

struct Edition {
  std::string version = TRELVO_VERSION;
  std::string system = "Linux";    // "Windows", "Android", "Linux", "Web"
  bool web = false;                // runs in a browser page
  bool phone = false;
  bool threads = true;             // pictures load in the background
  bool developer = for_developers();  // the developer's switch: play without a server, layout tools, profiles
  bool test_mode = false;          // nothing is loaded from or saved to the player's folder, no sound
  bool display = true;             // false: everything runs but the drawing
  bool signs_in = true;            // false: whatever server is there, nobody asks it
  std::vector<std::string> arguments;  // those for the game, without the program's name

  static bool for_developers();    // as it was built
  bool has(std::string_view argument) const;
  // Takes the words of the command line. Any that holds "test" or "capture" puts the game into test mode.
  void read_arguments(int count, char** words);
};

Edition& edition();
