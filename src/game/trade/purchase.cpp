#include "game/trade/purchase.h"
#include <algorithm>
#include "engine/system/machine.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/look/icon_visual.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/quantity_input.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"

namespace purchase {
namespace {

constexpr Vec2 PAGE{520, 465};

// Nothing is paid twice: while a press is on its way, the next one does nothing.
struct Order { int64_t count = 1; bool paid = false; };

void pay(const Purchase& what, const std::shared_ptr<Order>& order) {
  if (!what.link.empty()) {
    machine::open_url(what.link);
    return;
  }
  if (order->paid || order->count < 1) return;
  if (!what.buy(order->count)) return;
  order->paid = true;
  what.back();
}

// What both questions show: the goods with their price, room for the number, the total, and the way on or back.
struct Form {
  Panel& page;
  PictureArea& picture;
  Label& total;
  Button& buy;
  std::shared_ptr<Order> order;
};

Form lay_out(Game& game, const Purchase& what, const Text& question) {
  const auto order = std::make_shared<Order>();
  Panel& page = game.open_modal("SHOP", PAGE.y, PAGE.x);
  Panel& ground = sheet(page, {24, 78, PAGE.x - 48, 118}, 18);
  PictureArea& picture = game.picture(ground, what.picture, {16, 12, 94, 94});
  icon_visual::shadow(picture);
  Label& title = game.heading(ground, what.title, {126, 18, 330, 40}, 25);
  thai_wrap::fit(title, 25, 15, 1);
  title.most_lines = 1;
  title.ellipsis = title.clipped = true;
  if (what.link.empty()) {
    game.picture(ground, item_names::icon(what.pays), {126, 66, 32, 32});
    game.heading(ground, exact(format::grouped(what.cost)), {166, 62, 280, 40}, 23).align_down = Down::MIDDLE;
  }
  game.label(page, question, {24, 208, PAGE.x - 48, 28}, 18).aligned(Across::CENTRE);
  Label& total = game.heading(page, Text(), {24, 314, PAGE.x - 48, 36}, 22).aligned(Across::CENTRE);
  named("ShopConfirmBack", as(Means::BACK, game.button(page, "Back", {24, 374, 170, 62}, [back = what.back] { back(); }, 20)));
  const Text caption = what.link.empty() ? Text("Buy") : both("Top up", "เติมเงิน");
  Button& buy = game.button(page, caption, {206, 374, PAGE.x - 230, 62}, [what, order] { pay(what, order); }, 25);
  warm_glass::gold_button(buy);
  return {page, picture, total, buy, order};
}

}  // namespace

PictureArea& ask(Game& game, Purchase what) {
  const bool links = !what.link.empty();
  const Text question = links ? both("This opens the top-up page.", "ปุ่มนี้จะเปิดหน้าเติมเงิน") : what.most > 1 ? Text("Quantity") : both("Buy this item?", "ซื้อไอเทมนี้ไหม?");
  const Form form = lay_out(game, what, question);
  named("ShopConfirm", form.page);
  named("ShopConfirmTotal", form.total);
  named("ShopConfirmBuy", form.buy);
  if (links) return form.picture;
  auto count = [form, what](int64_t now) {
    form.order->count = now;
    form.buy.disabled = now < 1;
    form.total.text = now < 1 && what.most > 1 ? fill(both("Enter 1 to %d", "ใส่ 1 ถึง %d"), what.most) : fill(both("Total: %s", "รวม: %s"), format::grouped(what.cost * std::max<int64_t>(1, now)));
  };
  if (what.most <= 1) {
    count(what.most);
    return form.picture;
  }
  Label& most = named("ShopConfirmMost", game.label(form.page, fill(both("Max %d", "สูงสุด %d"), what.most), {99, 293, 206, 20}, 15)).aligned(Across::CENTRE);
  auto count_up = [&most, count, limit = what.most](int64_t now) {
    most.ink = now >= limit ? inked(rgb(0xb87412)) : Game::INK_MUTED;
    count(now);
  };
  QuantityInput& how = quantity_input::build(game, form.page, {45, 250}, what.most, count_up);
  how.holds = true;
  how.next = Handle(form.buy);
  return form.picture;
}

void ask_to_exchange(Game& game, Purchase what, std::function<int64_t()> most) {
  const Form form = lay_out(game, what, "Quantity");
  named("ShopQuantity", form.page);
  named("ShopQuantityTotal", form.total);
  named("ShopQuantityConfirm", form.buy);
  QuantityInput& how = form.page.add<QuantityInput>(game, Rect{103, 250, 314, 42}, std::move(most), 7);
  how.field->name = "ShopQuantityInput";
  how.next = Handle(form.buy);
  how.changed.connect([form, &how, cost = what.cost] {
    form.order->count = how.count();
    form.buy.disabled = how.count() < 1;
    form.total.text = how.count() < 1 ? Text("Enter a quantity within your balance.") : fill("Total: %d", cost * how.count());
  });
  how.set(1);
}

}  // namespace purchase
