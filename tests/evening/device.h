// A player's device. It starts the game as a click on its icon does, and keeps what the game has saved there from one start to the
// next. Whoever plays has the hand; the game itself is there for those who check.
#pragma once
#include <memory>
#include <string>
#include "evening/hand.h"
#include "server/stand_in.h"
#include "stage/stage.h"

class Game;

class Device {
 public:
  explicit Device(StandIn* server = nullptr, std::string language = "en") : server(server), language_(std::move(language)) {}
  ~Device();

  void start();                             // until the loading screen has gone
  void quit();
  bool on() const { return bool(stage_); }
  double played() const;                    // seconds, of all evenings

  Hand hand;
  Stage& stage() { return *stage_; }
  Game* game() const;                       // none before the main scene has begun
  StandIn* const server;                    // none: it plays offline

 private:
  std::string language_;                    // of the device
  uint32_t starts_ = 0;
  double played_ = 0, began_ = 0;
  std::unique_ptr<Stage> stage_;
};
