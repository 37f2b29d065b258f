#include "game/look/quantity_input.h"
#include "base/text.h"
#include "game/look/warm_glass.h"

TextField& quantity_input::build(Pages& game, Node& parent, Vec2 at, int64_t limit, std::function<void(int64_t)> changed) {
  TextField& field = named("QuantityInput", parent.add<TextField>(Text(), 10));
  field.place({at + Vec2(54, 0), {206, 42}});
  field.text_size = 22;
  field.align = Across::CENTRE;
  field.numbers = field.replaces = true;
  warm_glass::bright_field(field, 12);

  Button& less = named("QuantityLess", game.button(parent, "−", {at, {46, 42}}, {}, 23));
  Button& more = named("QuantityMore", game.button(parent, "+", {at + Vec2(268, 0), {46, 42}}, {}, 23));
  // The table would take it for the hero of that name.
  Button& most = named("QuantityMax", game.button(parent, both("Max", "สูงสุด"), {at + Vec2(324, 0), {106, 42}}, {}, 18));

  auto report = [&less, &more, changed = std::move(changed), limit](const std::string& typed) {
    const int64_t n = text::to_whole(typed);
    less.disabled = n == 1;                            // what is no number of them can be put right by either
    more.disabled = n == limit || limit < 1;
    changed(n >= 1 && n <= limit ? n : 0);
  };
  auto set = [&field, limit, report](int64_t n) {
    field.set_text(std::to_string(std::clamp<int64_t>(n, 1, std::max<int64_t>(1, limit))));
    report(field.text());
  };
  // These change nothing that a server knows, so they are no actions.
  for (const auto& [button, by] : {std::pair(&less, -1), std::pair(&more, 1)}) {
    button->repeats = true;
    button->pressed.connect([&field, set, by = by] { set(text::typed_whole(field.text()) + by); });
  }
  most.pressed.connect([set, limit] { set(limit); });
  field.edited.connect(report);
  set(1);
  return field;
}
