// A server, and a game that is signed in to it.
#pragma once
#include <gtest/gtest.h>
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/online/transactions.h"
#include "server/stand_in.h"
#include "stage/stage.h"

struct Town {
  explicit Town(const std::string& file = ":memory:");  // where the server keeps its players

  Stage stage;
  StandIn server;
  Game& game = stage.add<Game>();
  OnlineClient* client = nullptr;

  std::string add_player();                             // one who owes no set-up and may trade; answers his id
  // As after the main scene has started again: a new client for the same player, or for another one.
  void sign_in(const std::string& as = "");
  const std::string& player() const { return client->player_id; }
  void give(const std::function<void(Value& state)>& what) { server.service.change(player(), what); }

  // Until the press just made has come to its end, or to a question for the player.
  bool settled() { return stage.wait_for([this] { return !client->busy() && !client->transactions().under_way(); }); }
};
