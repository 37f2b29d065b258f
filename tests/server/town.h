// A server, and a game that is signed in to it as a guest.
#pragma once
#include <gtest/gtest.h>
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/online/transactions.h"
#include "server/stand_in.h"
#include "stage/stage.h"

// Signs in as the guest of this key, or as a new one when it is empty.
Task enter_as_guest(OnlineClient& client, std::string& key);

struct Town {
  Town() { sign_in(); }

  Stage stage;
  StandIn server;
  Game& game = stage.add<Game>();
  OnlineClient* client = nullptr;
  std::string guest_key;

  // As after the main scene has started again: a new client, the same guest.
  void sign_in() {
    if (client) {
      client->remove();
      game.online_client = &game.add<OnlineClient>(game);
    }
    client = game.online_client;
    client->address.base = server.wire.url();
    Task task = enter_as_guest(*client, guest_key);
    EXPECT_TRUE(stage.wait_for([&] { return task.done(); }));
    EXPECT_TRUE(client->connected());
  }
  const std::string& player() const { return client->player_id; }
  void give(const std::function<void(Value& state)>& what) { server.service.change(player(), what); }

  void sign_in_again() { server.heal(), sign_in(); }

  // Until the press just made has come to its end, or to a question for the player.
  bool settled() { return stage.wait_for([this] { return !client->busy() && !client->transactions().under_way(); }); }
};
