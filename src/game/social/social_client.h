// The way to the social service: guilds, the world boss, raids, the quests that a guild shares. Who is signed in asks the game's
// server, a developer's game without one the service on this machine.
//
//   SocialClient& social = SocialClient::of(game);
//   Value reply = co_await social.ask_in_turn("/guild/join", payload);   // {error} when it was refused
//
// Pages rarely call it: social_frame opens them with a fresh status and sends what they ask for. Red dots read status(game),
// which is renewed every five seconds from the first question on.
#pragma once
#include "base/frame.h"
#include "engine/tree/node.h"
#include "game/social/local_service.h"

class SocialClient : public Node {
 public:
  static constexpr const char* BUSY = "Please wait for the current request";
  explicit SocialClient(Game& game);

  static SocialClient& of(Game& game);
  static const Value& status(const Game& game);        // as it was last said to who plays now; none before
  static bool just_said(const Game& game);             // in this very frame: nobody has to ask anew
  void say_again() { heard_in_ = frame::number(); }    // it was said a moment ago, and the page had to wait for the player's hand

  // One wish at a time: while one is under way the next is refused at once, or waits its turn for a few seconds. Who only wants to know
  // how things stand waits for nobody, and nobody for them.
  TaskOf<Value> ask(std::string route, Value payload);
  TaskOf<Value> ask_in_turn(std::string route, Value payload);
  bool busy() const { return busy_ || looks_ > 0; }

  // Makes a guild's skills count for the player, and tells what has changed in them since the last record of it.
  void apply_guild(const Value& guild);

  // Sends what waits in the outbox. True when all of it has arrived.
  TaskOf<bool> flush();
  // A guild's quests count what its members play. A server knows that by itself; without one the service is told.
  void tell_of_run(const std::string& run, bool won, int64_t kills);

  const Own<LocalService> local;

 private:
  TaskOf<Value> ask_server(std::string route, Value payload);
  std::string who() const;
  bool known() const;
  void poll();
  bool only_looks(const std::string& route) const;
  void hear(const Value& status);

  Game& game_;
  bool busy_ = false, flushing_ = false;
  int looks_ = 0;                                      // under way
  int64_t turn_ = 0, heard_turn_ = 0;                  // counts the questions: an answer that others have overtaken says nothing new
  Value status_;
  std::string heard_by_, guild_;
  int64_t newest_buff_ = 0;
  uint64_t heard_in_ = 0;                              // the frame
};
