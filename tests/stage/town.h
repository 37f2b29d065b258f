// A server, and a game that is signed in to it.
#pragma once
#include <gtest/gtest.h>
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/online/transactions.h"
#include "server/stand_in.h"
#include "stage/stage.h"

// Somebody without a game here, who asks the server for everything by themselves.
struct Caller {
  Service* service;
  std::string id, token, uid, name;

  Value post(const std::string& path, const Value& body = Value::dict()) const { return service->answer({"POST", path, token, body}).body; }
  Value get(const std::string& path, const std::string& query = "") const { return service->answer({"GET", path, token, Value::dict(), query}).body; }
  Value social(const std::string& route, const Value& payload = Value::dict()) const;  // its reply, or {error}
  Value transact(const std::string& operation, const Value& arguments) const;
  Value say(const std::string& words, const std::string& channel = "All", const std::string& to = "") const;  // two seconds later
  std::string read(const std::string& separator = "|") const;                          // all lines of the chat that reach them
};

struct Town {
  explicit Town(const std::string& file = ":memory:");  // where the server keeps its players

  Stage stage;
  StandIn server;
  Game& game = stage.add<Game>();
  OnlineClient* client = nullptr;

  std::string add_player();                             // one who owes no set-up and may trade; answers his id
  Caller caller(const std::string& player = "");        // a new one, or who is there already
  // As after the main scene has started again: a new client for the same player, or for another one.
  void sign_in(const std::string& as = "");
  const std::string& player() const { return client->player_id; }
  void give(const std::function<void(Value& state)>& what) { server.service.change(player(), what); }
  void age_run();                                        // the server believes that it has lasted for a whole mission

  // Until the press just made has come to its end, or to a question for the player.
  bool settled() { return stage.wait_for([this] { return !client->busy() && !client->transactions().under_way(); }); }
};
