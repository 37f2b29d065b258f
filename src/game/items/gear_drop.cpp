/*
 * Lets gear be dragged from a tile and dropped on an area. The two sides know nothing of each
 * other: carry gives a tile a behaviour that hands out a small record with the kind "gear" and the
 * piece's id, and take gives an area one that recognises this record.
 */
#include "game/items/gear_drop.h"
#include "game/goods/gear_tile.h"
#include "game/rules/player_profile.h"

namespace gear_drop {
namespace {

constexpr float PREVIEW = 60;

class Carried : public Behaviour {
 public:
  Carried(Game& game, std::string uid) : game_(game), uid_(std::move(uid)) {}

 protected:
  // An empty value while the loadout is locked, in place of a record that an area could accept.
  Value drag_data(Vec2) override { return game_.profile->loadout_locked ? Value() : dict_of("kind", "gear", "uid", uid_); }
  Own<Control> drag_preview() override {
    auto preview = make<Control>();
    preview->size = {PREVIEW, PREVIEW};
    preview->scale = game_.global().scale();           // it hangs on the window, not on the page
    // Centred on the preview's origin, from -30 to 30 each way.
    gear_picture(game_, *preview, game_.profile->state["gear"][uid_], {-PREVIEW / 2, -PREVIEW / 2, PREVIEW, PREVIEW});
    return preview;
  }

 private:
  Game& game_;
  const std::string uid_;
};

class Taker : public Behaviour {
 public:
  Taker(Game& game, std::function<void(const std::string&)> accept) : game_(game), accept_(std::move(accept)) {}

 protected:
  // Lock and ownership are checked here too, as both may have changed since the drag began.
  bool accepts(const Value& data, Vec2) override {
    return data["kind"].text() == "gear" && !game_.profile->loadout_locked && game_.profile->state["gear"].has(data["uid"].text());
  }
  void drop(const Value& data, Vec2) override {
    // Callback and id are copied into the action, so it needs neither this behaviour nor the
    // dragged data later.
    game_.perform([accept = accept_, uid = data["uid"].text()] { accept(uid); });
  }

 private:
  Game& game_;
  const std::function<void(const std::string&)> accept_;
};

}  // namespace

void carry(Game& game, Control& tile, const std::string& uid) { tile.attach<Carried>(game, uid); }
void take(Game& game, Control& area, std::function<void(const std::string&)> accept) { area.attach<Taker>(game, std::move(accept)); }

}  // namespace gear_drop
