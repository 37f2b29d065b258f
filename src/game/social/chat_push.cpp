#include "game/social/chat_push.h"
#include <algorithm>
#include <cmath>
#include "base/clocks.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/net/socket.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/social/chat.h"

namespace chat_push {
namespace {

constexpr const char* NAME = "ChatSocket";
constexpr double LOOKS = 0.1, TO_OPEN = 15, SILENCE = 70;  // seconds
constexpr double LONGEST_PAUSE = 60;                       // between two attempts; the first comes after one second, then twice as late each time

// None where the address is not one of the web.
std::string address(const std::string& server) {
  if (text::begins(server, "https://")) return "wss://" + server.substr(8) + "/chat/ws";
  if (text::begins(server, "http://")) return "ws://" + server.substr(7) + "/chat/ws";
  return "";
}

class ChatSocket : public Node {
 public:
  explicit ChatSocket(Game& game) : game_(game) { name = NAME; }

 protected:
  void enter() override { every(*this, LOOKS, [this] { look(); }); }
  void leave() override { drop(); }

 private:
  void look() {
    if (!chat::online(game_)) return drop();
    chat::settle(game_);
    const OnlineClient& client = *game_.online_client;
    if (socket_ && token_ != client.token) drop();         // somebody else, or the same one anew
    const double now = clocks::running();
    if (!socket_) return connect(client, now);
    socket_->poll();
    if (socket_->state() == Socket::CLOSED) return lose(now);
    if (socket_->state() == Socket::OPEN) {
      if (!greeted_) greeted_ = socket_->send(json::write(dict_of("token", token_, "after", chat::last_id())));
      while (auto words = socket_->receive()) hear(*words, now);
    }
    const bool opened = socket_->state() == Socket::OPEN;
    if (now - heard_ > (opened ? SILENCE : TO_OPEN)) lose(now);
  }

  void connect(const OnlineClient& client, double now) {
    const std::string url = address(client.address.base);
    if (now < again_ || url.empty()) return;
    token_ = client.token;
    greeted_ = false;
    heard_ = now;
    socket_ = std::make_unique<Socket>(url);
  }

  void hear(const std::string& words, double now) {
    if (!chat::take(game_, json::read_object(words))) return;
    heard_ = now;
    losses_ = 0;
    chat::set_pushed(true);
  }

  void drop() {
    if (socket_) chat::set_pushed(false);
    socket_.reset();
  }

  void lose(double now) {
    drop();
    again_ = now + std::min(LONGEST_PAUSE, std::pow(2, std::min(losses_++, 6)));
  }

  Game& game_;
  std::unique_ptr<Socket> socket_;
  std::string token_;
  bool greeted_ = false;
  int losses_ = 0;                                         // in a row
  double again_ = 0, heard_ = 0;
};

}  // namespace

void keep(Game& game) {
  if (!game.child(NAME)) game.add<ChatSocket>(game);
}

}  // namespace chat_push
