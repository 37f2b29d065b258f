// The social service of a developer's game that nobody is signed in to. The game starts it by itself on this machine; it is the
// program of ./server, and ends when nobody has asked it anything for a while. Here the game does itself what its server does for
// those who are signed in: it pays for a guild, and puts what the service awards into the player's record.
#pragma once
#include <memory>
#include <string>
#include "base/task.h"
#include "base/value.h"

class Game;
class PlayerProfile;

class LocalService : public Object {
 public:
  explicit LocalService(Game& game);

  std::string address = "http://127.0.0.1:8788";
  std::string program;                                  // what is started when nobody answers there
  TaskOf<Value> ask(std::string route, Value payload);  // what it says, or {error}

  // Its parts: the bare question, and whether the service is there and knows this player.
  using Profile = std::shared_ptr<PlayerProfile>;       // whoever signs in meanwhile has another one
  TaskOf<Value> request(std::string token, std::string route, Value payload);
  TaskOf<Value> connect(Profile profile);

 private:
  Value introduction() const;
  TaskOf<Value> find();

  Game& game_;
  bool started_ = false, stays_ = false;
};
