#include "game/gacha/warm_up.h"
#include "base/package.h"
#include "game/gacha/card_ring.h"
#include "game/gacha/flipbook.h"
#include "game/gacha/reveal_card.h"
#include "game/hub/game.h"
#include "game/look/card_textures.h"

namespace warm_up {
namespace {

constexpr const char* NAME = "GachaWarmUp";
constexpr double FIRST_LOOK = 1.5;              // the camp's own pictures come first
constexpr const char* EXTRAS[] = {"assets/gacha/pack.png", "assets/gems/v080/card_back.png", "assets/gems/v080/card_back_rare.png",
                                  "assets/gems/v080/ore.png", "assets/gems/v080/ore_chips.png", "assets/gems/v080/pick_axe.png"};

class WarmUp : public Node {
 public:
  explicit WarmUp(Game& game) : game_(game) {
    name = NAME;
    updating = false;
  }

 protected:
  void enter() override { watch(); }

 private:
  bool at_home() const { return game_.base_menu; }

  Task watch() {
    bool before = false, warm = false;
    for (;;) {
      co_await seconds(FIRST_LOOK);
      flipbook::tidy();
      const bool stays = std::exchange(before, at_home()) && at_home();
      if (!at_home()) {
        warm = false;
        held_.clear();
      }
      if (stays && !std::exchange(warm, true)) co_await read_all();
    }
  }

  Task read_all() {
    for (const char* file : EXTRAS) {
      if (!pictures::has(file)) continue;
      Picture picture = co_await pictures::request(file);
      held_.push_back(picture);
    }
    const Value pool = package::document("data/gacha.json")["hero_ids"];
    for (size_t i = 0; i < pool.size() && at_home(); i++) {
      const Value cards = game_.content["heroes"][pool[i].text()]["assets"]["cards"];
      co_await read_card(cards["ur"].text(), CardRing::CARD.x);
      for (size_t tier = 0; tier < cards.size(); tier++) co_await read_card(cards.value_at(tier).text(), RevealCard::SIZE.x);
    }
  }

  // The copy that is shown at that width.
  Task read_card(std::string path, double width) {
    const std::string copy = card_textures::fit_path(path, width);
    if (copy.empty()) co_return;
    Picture picture = co_await pictures::request(copy);
    if (picture) card_textures::keep_fitted(card_textures::fit_key(path, width), picture);
  }

  Game& game_;
  std::vector<Picture> held_;
};

}  // namespace

void ensure(Game& game) { if (!game.child(NAME)) game.add<WarmUp>(game); }

}  // namespace warm_up
