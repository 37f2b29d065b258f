// The player's mails in one shape, whoever tells of them: signed in the server's two lists, else the record. What was read is
// noted here; taking out what a mail brings is a rule (mail_rules).
#pragma once
#include <functional>
#include <string>
#include <vector>
#include "base/task.h"
#include "base/value.h"

class Control;
class Game;

namespace mails {

struct Mail {
  std::string id;
  bool from_player = false;                      // else the game has sent it
  std::string sender, sender_uid, to, to_uid, subject, body;
  Value rewards, attachments, market;            // market: the receipt of a deal
  int64_t created = 0, expires = 0;              // Unix seconds; 0: nobody says
  bool claimed = false, claimable = false, read = false;
  bool old = false;                              // it lies in the old box

  bool waits() const { return !read || claimable; }
};

struct Limits { int subject = 40, body = 500; };  // of what a player writes, in characters
struct Person { std::string name, uid; };

bool online(const Game& game);
std::string player(const Game& game);            // who is signed in; empty: nobody is
std::string reader(const Game& game);            // they, or one of the profiles on this device
std::vector<Mail> all(const Game& game);         // newest first
int waiting(const Game& game);                   // to be read or claimed, as far as the game knows them
Person me(const Game& game);
Limits limits();

// Read mails stay where they lie until the player comes again.
void begin_visit(Game& game);
void mark_read(Game& game, const Mail& mail);
// Asks the server for its lists. `changed` is called when they say something new; without an answer the record tells on.
Task load(Control& page, Game& game, std::function<void()> changed);

}  // namespace mails
