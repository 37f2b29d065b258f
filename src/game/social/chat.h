// What players say to each other: one history for the whole running game, whichever page shows it. Signed in, its lines come
// from the server, which is asked here or sends them by itself (chat_push.h); else what is written stays on this device.
//
// Whoever shows it reads room() and draws again when its `changes` have grown. The words in it are plain text, whatever they
// hold: who puts them into markup escapes them.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>
#include "base/color.h"
#include "base/task.h"
#include "base/value.h"

class Game;
class OnlineClient;

namespace chat {

inline constexpr const char* CHANNELS[] = {"All", "Guild", "Whisper", "System"};
inline constexpr int LONGEST = 80, LONGEST_NAME = 24;  // characters that the player can write

struct Line {
  std::string channel = "All", who, text;
  std::string to;                                // the one to whom it was whispered
  double at = 0;
  int64_t id = 0;                                // the server's; 0: a line of this device
  std::string uid, to_uid, tag, to_tag;          // of the server's lines
  std::string rare;                              // the tier of the card that it tells of
  bool mine = false, notice = false;             // notice: the server's answer to the player alone
  int64_t number = 0;                            // of this line, in this game
};

struct Room {
  std::vector<Line> lines;                       // oldest first
  bool expanded = false;                         // the views show all of it
  bool begins = false;                           // the player is about to write: the field takes the keyboard
  std::string channel = "All";                   // the open tab
  std::string draft, whisper_to;                 // what is being written, and to whom
  std::map<std::string, Color> things;           // linked on this device, by their names
  int changes = 0;
};
Room& room();

bool online(const Game& game);
enum class Reach { DEVICE, SERVER, LOST };       // who reads what is written now; LOST: nobody, until the server answers again
Reach reach(const Game& game);
bool shows(const Line& line, const Game& game);  // news of rare cards are shown as the player wishes

void post(const std::string& channel, const std::string& who, const std::string& text, const std::string& to = "");  // a line of this device
void forget(const std::string& uid);             // a player who is blocked is not heard any more,
void hear_again(const std::string& uid);         // and who is unblocked is, at once
void link(const std::string& thing, Color tone); // its name joins what is being written, as far as there is room

// Sends what stands in the draft. When it comes to nothing the words are there again.
enum class Sent { AWAY, NOTHING, TO_WHOM };
Sent write(Game& game);

// ---- what the server says ----
void settle(Game& game);                         // before anything is shown: whoever signs in never reads what another one did
Task poll(OnlineClient& client, Game& game);     // one question at a time, and none while the server speaks by itself
bool take(Game& game, const Value& news);        // `messages`, `hidden`, `last`; false when it is nothing of the kind
int64_t last_id();
void set_pushed(bool pushed);

}  // namespace chat
