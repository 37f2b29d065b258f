#include "game/hud/bag_box.h"
#include "base/maths.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/fight/spectacle.h"
#include "game/hud/hud_room.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace {

constexpr hud_room::Two<Rect> AT{{842, 568, 172, 136}, {790, 552, 246, 162}}, FIRST{{11, 25, 46, 46}, {0, 0, 78, 78}}, SIGN{{6, 5, 34, 34}, {12, 9, 54, 54}};
constexpr hud_room::Two<Vec2> STEP{{53, 54}, {84, 84}};
constexpr hud_room::Two<Rect> COUNT{{22, 1, 20, 15}, {36, 2, 36, 26}};
constexpr const char* PLACE = "run_item";              // in what is dragged
constexpr Color LIFE = rgb(0x5be08a, 0.9);

// An item can be put into another place.
class Moves : public Behaviour {
 public:
  Moves(Game& game, size_t place) : game_(game), place_(place) {}

 protected:
  Value drag_data(Vec2) override { return battle::on(game_) && game_.gains.items.bag[place_].item ? dict_of(PLACE, int64_t(place_)) : Value(); }
  Own<Control> drag_preview() override {
    auto picture = make<PictureArea>(pictures::load(game_.gains.items.bag[place_].item->icon));
    picture->size = {64, 64};
    picture->tint = WHITE.alpha(0.8);
    return picture;
  }
  bool accepts(const Value& data, Vec2) override { return battle::on(game_) && data.has(PLACE); }
  void drop(const Value& data, Vec2) override { run_items::move(game_, size_t(data[PLACE].whole()), place_); }

 private:
  Game& game_;
  size_t place_;
};

}  // namespace

BagBox::BagBox(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "HudBag";
  place(AT[game]);
  Panel& body = named("HudBagPanel", hud_look::sheet(game, *this, {Vec2(), size}, "Bag", colours));
  for (size_t i = 0; i < slots_.size(); i++) add_slot(body, i);
  runtime_layout::register_layout(game, "item_bag", "Item bag", *this);
  update(0);
}

void BagBox::add_slot(Panel& body, size_t index) {
  Slot& slot = slots_[index];
  slot.button = &named("RunItemSlot_" + std::to_string(index), body.add<Button>());
  slot.button->place(FIRST[game_].moved(STEP[game_] * Vec2(index % 3, index / 3)));
  slot.button->pressed.connect([&game = game_, index, &button = *slot.button] { if (!run_items::use(game, index)) hud_look::refuse(game, button); });
  slot.button->attach<Moves>(game_, index);
  slot.light = &slot.button->add<Drawing>([middle = SIGN[game_].middle(), reach = SIGN[game_].size() * 0.78f](Canvas& canvas) { soft_spot(canvas, middle, reach, LIFE); });
  slot.light->visible = false;
  slot.icon = &slot.button->add<PictureArea>();
  slot.icon->place(SIGN[game_]);
  slot.icon->pivot = slot.icon->size / 2;
  slot.count = &game_.heading(*slot.button, Text(), COUNT[game_], game_.hud.room.small ? 22 : 12, WHITE).aligned(Across::RIGHT);
  ui_fonts::item_count(*slot.count);
  slot.key = &hud_look::panel(*slot.button, {32, 32, 17, 17}, hud_look::box(colours_.fill, CLEAR, 0, 6));
  slot.key->visible = !game_.hud.room.small;
  slot.key->name = "Hotkey" + std::to_string(index + 1);
  game_.heading(*slot.key, exact(int64_t(index) + 1), {0, 0, 17, 17}, 10, colours_.head_ink).aligned(Across::CENTRE);
}

void BagBox::update(double) {
  for (size_t i = 0; i < slots_.size(); i++) {
    const RunItems::Place& place = game_.gains.items.bag[i];
    const Facts now{place.item, place.count, battle::on(game_), place.item && run_items::rests(game_, *place.item) > 0};
    if (std::exchange(slots_[i].shown, now) != now) show(slots_[i], now);
    stir(slots_[i]);
  }
}

// With the heart that beats at the edge of the picture.
void BagBox::stir(Slot& slot) {
  constexpr float HOPS = 5, TILTS = 0.2f, SWELLS = 0.14f;
  const Spectacle* seen = game_.fight.spectacle;
  const bool heals = slot.shown.usable && !slot.shown.rests && slot.shown.item && slot.shown.item->use == ShopItem::HEAL;
  const double beat = heals && seen ? seen->plight.beat() : 0;
  if (beat <= 0 && !slot.light->visible) return;
  slot.light->visible = beat > 0;
  slot.light->tint = WHITE.alpha(beat);
  const double moves = motion::on() ? beat : 0;
  slot.icon->shift = Vec2(0, -HOPS * moves);
  slot.icon->rotation = TILTS * std::sin(maths::TURN * moves);
  slot.icon->scale = Vec2(1, 1) * (1 + SWELLS * moves);
}

void BagBox::show(Slot& slot, const Facts& now) {
  const BoxStyle well = hud_look::box(colours_.text.alpha(0.07), colours_.soft, 1, 10);
  warm_glass::color_button(*slot.button, now.item ? hud_look::box(colours_.card, colours_.soft, 1, 10, {colours_.shadow.alpha(0.14), 3, 2}) : well);
  slot.button->disabled = !now.usable || !now.item;
  slot.button->tip = now.item ? now.item->description.text() : Text();
  slot.icon->picture = now.item ? pictures::load(now.item->icon) : Picture();
  slot.icon->tint = WHITE.alpha(now.rests ? 0.45 : 1);
  slot.count->text = now.item ? exact(now.count) : Text();
  slot.key->tint = WHITE.alpha(now.item ? 1 : 0.5);
}
