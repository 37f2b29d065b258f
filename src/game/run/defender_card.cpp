#include "game/run/defender_card.h"
#include "base/maths.h"
#include "engine/controls/panel.h"
#include "engine/tree/tree.h"
#include "game/collection/lore_card.h"
#include "game/hub/game.h"
#include "game/look/card_textures.h"
#include "game/run/defender_page.h"
#include "game/run/defender_wheel.h"

namespace {

constexpr Vec2 DRAGGED{110, 140};
constexpr double RESTS = 0.45;                         // seconds, before the lore is shown
constexpr float BESIDE = 10, MARGIN = 4;               // pixels of the window
constexpr double LORE_SCALE = 0.8, LEAST_SCALE = 0.58;  // the least in points, so that it can be read
constexpr float WIDE = 480, WIDE_ON_PHONE = 390;       // its words; there it has little room beside the card
constexpr const char* HOVER_LAYER = "SkillHoverLayer";
constexpr int ABOVE_PAGES = 100;

Layer& hover_layer(Game& game) {
  if (Layer* layer = game.child<Layer>(HOVER_LAYER)) return *layer;
  return named(HOVER_LAYER, game.add<Layer>(ABOVE_PAGES));
}

// To the right of the card, else to its left; always within the window.
Vec2 place_beside(Rect card, Vec2 size, Vec2 window) {
  Vec2 at{card.right() + BESIDE, card.middle().y - size.y / 2};
  if (at.x + size.x > window.x - MARGIN) at.x = card.x - size.x - BESIDE;
  auto within = [](float place, float length, float room) { return std::round(maths::clamp(place, MARGIN, std::max(MARGIN, room - length - MARGIN))); };
  return {within(at.x, size.x, window.x), within(at.y, size.y, window.y)};
}

}  // namespace

void DefenderCard::attached() {
  control().pointer = Pointer::STOP;
  control().cursor = Cursor::HAND;
  control().pointer_entered.connect([this] { until_lore_ = RESTS; });
  control().pointer_left.connect([this] { hide_lore(); });
  control().hidden.connect([this] { hide_lore(); });
}

bool DefenderCard::input(const InputEvent& event) {
  if (event.kind != InputEvent::PRESS || event.button != PointerButton::LEFT) return false;
  defender_page::choose(game_, hero_);
  return true;
}

void DefenderCard::update(double seconds) {
  if (until_lore_ <= 0 || control().above<DefenderWheel>()->turned_under_pointer()) return;
  until_lore_ -= seconds;
  if (until_lore_ <= 0) show_lore();
}

// ---- who they are ----

void DefenderCard::show_lore() {
  Own<Control> card = lore_card::build(hero_, game_.is_small() ? WIDE_ON_PHONE : WIDE);
  if (!card || !control().shown()) return;
  const double scale = std::max(game_.global().scale().x * LORE_SCALE, LEAST_SCALE * game_.tree().point());
  card->shrink();
  card->scale = Vec2(scale, scale);
  card->position = place_beside(control().on_screen(), card->size * scale, game_.tree().size());
  lore_ = *card;
  hover_layer(game_).adopt(Own<Node>(card.release()));
}

void DefenderCard::hide_lore() {
  until_lore_ = 0;
  if (lore_) lore_->remove();
  lore_ = {};
}

// ---- on the way to the wall ----

Value DefenderCard::drag_data(Vec2) { return game_.phase == Phase::SELECT && !game_.base_menu ? dict_of(HERO, hero_) : Value(); }

// The drag begins. The wall must be seen now; wherever it ends, the page is back, if it is still open.
Own<Control> DefenderCard::drag_preview() {
  defender_page::choose(game_, hero_);
  hide_lore();
  if (game_.modal) {
    game_.modal->visible = false;
    game_.tree().drag_ended.once([page = Handle<Control>(game_.modal)] { if (page) page->visible = true; });
  }
  const Vec2 unit = game_.global().scale();
  Own<PictureArea> preview = make<PictureArea>(card_textures::refit(static_cast<PictureArea&>(control()).picture, DRAGGED.x));
  preview->place({unit * DRAGGED * -0.5f, DRAGGED});
  preview->scale = unit;
  return preview;
}
