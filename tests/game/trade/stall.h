// A market full of offers without a server, for tests and pictures of its pages.
#pragma once
#include "base/clocks.h"
#include "game/rules/boss_parts.h"
#include "game/rules/market_items.h"
#include "stage/stash.h"

struct Stall : Node, OnlineLink {
  explicit Stall(Game& game, int offers) : profile_(game.profile) {
    fill_stash(game, 60);
    Value& state = game.profile->state;
    state.set("market_license", true), state.set("diamonds", 1250), state.set("coins", 128'450), state.set("iron", 5000);
    state.set("farm", "produce", "carrot", 240);
    Random dice(11);
    const Value materials = market_items::materials();
    for (int i = 0; i < offers; i++) {
      Value item;
      const int what = i % 5;
      if (what < 3) item = state["gear"][stash_uid(6 + i % 54)];
      else if (what == 3) item = dict_of("kind", "material", "id", materials.name_at(size_t(i / 5) % materials.size()), "quantity", dice.whole(1, 900));
      else item = dict_of("kind", "boss_part", "boss", boss_parts::boss_ids()[0], "part", boss_parts::parts()[i / 5 % 4], "quantity", dice.whole(1, 9));
      const int64_t price = dice.whole(2, 400), quantity = item["quantity"].whole(1);
      const auto ends = clocks::date(int64_t(clocks::unix_time()) + dice.whole(600, 80'000));
      const std::string until = format::fill("%04d-%02d-%02dT%02d:%02d:%02d", ends.year, ends.month, ends.day, ends.hour, ends.minute, ends.second);
      offers_.push(dict_of("id", std::to_string(i), "item", item, "price", price, "total", price * quantity, "unit_priced", true, "expires", until, "mine", i == 1));
      trades_.push(dict_of("item", item, "total", price * quantity, "status", i % 3 ? "Sold" : "Bought", "created", until));
    }
    game.profile->online = this;
  }
  ~Stall() override { profile_->online = nullptr; }

  Value transact(const std::string& operation, const Value&) override { return operation == "market.list" ? offers_ : operation == "market.history" ? trades_ : Value(false); }
  void perform(Action action, bool) override { action(); }
  double server_now() const override { return 0; }

 private:
  std::shared_ptr<PlayerProfile> profile_;  // outlives the game, which goes before its pages do
  Value offers_ = Value::list(), trades_ = Value::list();
};
