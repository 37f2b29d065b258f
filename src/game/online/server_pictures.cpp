#include "game/online/server_pictures.h"
#include <deque>
#include <map>
#include "base/module_state.h"
#include "base/text.h"
#include "engine/canvas/unpacking.h"
#include "engine/net/http.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"

namespace server_pictures {
namespace {

constexpr double PATIENCE = 15;
constexpr size_t MOST_BYTES = 3'000'000;
constexpr double MOST_PIXELS = 3840 * 2160;      // of one; what is larger is as large in memory before it is made smaller
constexpr double MOST_KEPT = 2 * MOST_PIXELS;    // of all; the oldest go first, and who still shows one keeps it

struct Known {
  std::map<std::string, Later<Picture>> pictures;
  std::deque<std::string> oldest_first;
};
ModuleState<Known> known;

void forget(const std::string& address) {
  known->pictures.erase(address);
  std::erase(known->oldest_first, address);
}

void make_room() {
  auto pixels = [](const std::string& address) {
    const Later<Picture>& one = known->pictures.at(address);
    const Vec2 size = one.ready() ? one.value().size() : Vec2();
    return double(size.x) * size.y;
  };
  double all = 0;
  for (const std::string& address : known->oldest_first) all += pixels(address);
  while (all > MOST_KEPT) {
    const std::string oldest = known->oldest_first.front();
    all -= pixels(oldest);
    forget(oldest);
  }
}

// PNG, JPEG and WebP, told by their first bytes, and of a size that a screen can show.
bool is_picture(std::string_view bytes) {
  constexpr size_t SHORTEST = 12;
  if (bytes.size() < SHORTEST) return false;
  const bool kind = text::begins(bytes, "\x89P") || text::begins(bytes, "\xff\xd8") || (bytes[0] == 'R' && bytes[8] == 'W');
  const Vec2 size = Image::size_in(bytes);
  return kind && double(size.x) * size.y <= MOST_PIXELS;
}

Task fetch(OnlineClient& client, std::string address, Later<Picture> picture) {
  Guard tried([address, picture] { if (!picture.ready() || !picture.value()) forget(address); });
  const std::string from = text::begins(address, "http") ? address : client.address.base + address;
  http::Transfer transfer = http::send({.url = from, .seconds = PATIENCE, .most_bytes = MOST_BYTES});
  http::Reply reply = co_await transfer;
  const bool came = reply.result == http::Reply::DONE && reply.status == 200 && is_picture(reply.body);
  Later<Picture> unpacked = came ? unpacking::begin(std::move(reply.body)) : Later<Picture>(Picture());
  Picture read = co_await unpacked;
  picture.resolve(read);
  make_room();
}

}  // namespace

Later<Picture> ask(Game& game, const std::string& address) {
  if (address.empty() || !game.online_client || !game.online_client->address.found) return Later<Picture>(Picture());
  if (auto found = known->pictures.find(address); found != known->pictures.end()) return found->second;
  Later<Picture> picture;
  known->pictures.emplace(address, picture);
  known->oldest_first.push_back(address);
  fetch(*game.online_client, address, picture);
  return picture;
}

Panel& window(Game& game, Node& parent, Rect at, const std::string& address, const PaintedLook& look) {
  constexpr Color NIGHT = rgb(0x2b1f3a);
  Panel& ground = parent.add<Panel>(BoxStyle::flat(NIGHT, look.radius));
  ground.place(at);
  ask(game, address).then([ground = Handle(ground), look](const Picture& picture) {
    if (!ground || !picture) return;
    ground->style = BoxStyle::none();  // it would show as a dark line around the picture
    painted_window(*ground, {Vec2(), ground->size}, picture, FOCUS, look).put_at(0);
  });
  return ground;
}

}  // namespace server_pictures
