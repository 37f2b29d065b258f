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

  auto report = [changed = std::move(changed), limit](const std::string& typed) {
    int64_t n = text::to_whole(typed);
    changed(n >= 1 && n <= limit ? n : 0);
  };
  auto set = [field = Handle<TextField>(field), limit, report](int64_t n) {
    if (!field) return;
    field->set_text(std::to_string(std::clamp<int64_t>(n, 1, std::max<int64_t>(1, limit))));
    report(field->text());
  };
  auto step = [field = Handle<TextField>(field), set](int by) { if (field) set(text::typed_whole(field->text()) + by); };

  named("QuantityLess", game.button(parent, "−", {at, {46, 42}}, [step] { step(-1); }, 23));
  named("QuantityMore", game.button(parent, "+", {at + Vec2(268, 0), {46, 42}}, [step] { step(1); }, 23));
  // The table would take it for the hero of that name.
  named("QuantityMax", game.button(parent, both("Max", "สูงสุด"), {at + Vec2(324, 0), {106, 42}}, [set, limit] { set(limit); }, 18));
  field.edited.connect(report);
  set(1);
  return field;
}
