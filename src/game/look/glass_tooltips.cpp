#include "game/look/glass_tooltips.h"
#include "base/options.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/tree/tree.h"
#include "game/look/pages.h"
#include "game/look/warm_glass.h"

namespace glass_tooltips {
namespace {

constexpr int LAYER = 101;           // above pages
constexpr double DELAY = 0.5;        // seconds that the pointer rests first
constexpr float WIDEST = 520, MARGIN = 4;
constexpr Vec2 BESIDE{14, 22};       // from the pointer to the card
constexpr float ABOVE = 8;           // where there is no room below it
constexpr float FINGER = 44;         // so much a finger hides above its tip
constexpr float RESTS = 6;            // pixels that a resting hand may tremble
constexpr int TEXT_SIZE = 18;
constexpr double SMALLEST_CARD = 16.0 / 22, SMALLEST_TEXT = 10.0 / TEXT_SIZE;  // small windows shrink them no further, so that their words can be read

float widest_line(const std::string& words, const Font& font) {
  float widest = 0;
  for (const std::string& line : text::split(words, "\n")) widest = std::max(widest, text_width(exact(line), font, TEXT_SIZE));
  return widest;
}

class Tips : public Layer {
 public:
  explicit Tips(Pages& game) : Layer(LAYER), game_(game) {}

 protected:
  void enter() override {
    if (card_) return;
    card_ = &named("CanvasTooltip", add<FittedPanel>(warm_glass::tooltip_style()));
    card_->visible = false;
    label_ = &card_->add<Label>(Text(), TEXT_SIZE, warm_glass::TIP_INK);
    label_->wrap = true;
    tree().watch_input(*this, [this](const InputEvent& event) {
      if (event.kind != InputEvent::PRESS) return false;
      pressed_at_ = event.at;
      if (Control* source = look()) hold_back(*source);
      return false;
    });
  }

  void update(double seconds) override {
    bool by_finger = tree().finger_reads();
    Control* found = by_finger ? look() : allowed(look());
    std::string words = found ? words_of(*found) : std::string();
    if (found != source_.get()) {
      source_ = found;
      rest();
    } else if (words != words_) {
      clear();  // what is being read changes under the reader's eyes
    }
    words_ = words;
    if (words_.empty() || (tree().held(PointerButton::LEFT) && !by_finger)) return rest();
    waited_ += seconds;
    if (waited_ < DELAY && !by_finger && !found->marks.has(AT_ONCE)) return;  // a finger has waited already
    if (!card_->visible && !built_) show();
    place();
  }

 private:
  std::string words_of(const Control& control) const { return control.tip_text(control.to_own(tree().pointer())); }

  Control* look() const {
    Control* hovered = tree().hovered();
    return hovered ? hovered->with_tip(tree().pointer()) : nullptr;
  }

  // After a press a tip stays away until the pointer has been to another one, and so does that of whatever lies under the
  // pointer when a page opens or a wheel turns: nobody asked for it. One that comes at once is asked for by coming back.
  Control* allowed(Control* found) {
    uint64_t modal = game_.modal ? game_.modal->id() : 0;
    if (std::exchange(last_modal_, modal) != modal) new_page_frames_ = 2;  // the first still sees what stood there before
    bool new_page = new_page_frames_ > 0 && new_page_frames_--;
    const bool rests = pressed_at_ && pressed_at_->distance(tree().pointer()) < RESTS;
    if (!rests) pressed_at_.reset();
    if (found && (new_page || rests || tree().held(PointerButton::LEFT))) hold_back(*found);
    if (held_back_ && found == held_back_.get()) return nullptr;
    if (found || (held_back_ && held_back_->marks.has(AT_ONCE))) held_back_ = {};
    return found;
  }
  void hold_back(Control& control) { held_back_ = control; }

  void rest() {
    waited_ = 0;
    clear();
  }
  void clear() {
    card_->visible = false;
    if (built_) built_->remove();
    built_ = {};
  }

  void show() {
    Own<Control> built = source_->build_tip();
    if (!built) {
      card_->style = warm_glass::tooltip_style();
      float width = std::min(widest_line(words_, label_->font()) + 2, WIDEST);
      label_->text = exact(words_);
      label_->least = {width, 0};
      label_->size = {width, 0};
      card_->size = {};
      card_->visible = true;
      return;
    }
    built_ = *built;
    built_scale_ = built->scale.x;
    built->pointer = Pointer::IGNORE;
    built->each([](Node& node) { if (Control* control = node.as_control()) control->pointer = Pointer::IGNORE; });
    adopt(Own<Node>(built.release()));
  }

  // A high card shrinks a little when it then has room below the pointer or above it, so that it hides nothing there.
  double clear_of_pointer(const Control& tip, double scale) const {
    constexpr double LEAST = 0.85;
    const float y = tree().pointer().y;
    const double room = std::max(tree().size().y - MARGIN - BESIDE.y - y, y - ABOVE - MARGIN) / tip.size.y;
    return room < scale && room > scale * LEAST && !tree().finger_reads() ? room : scale;
  }

  // In the middle above it, so that nothing on it and beside it is hidden; below it where there is no room.
  static Vec2 on_control(Rect control, Vec2 size, Vec2 window) {
    constexpr float GAP = 6;
    const float above = control.y - GAP - size.y;
    return {std::min(control.middle().x - size.x / 2, window.x - MARGIN - size.x), above < MARGIN ? control.bottom() + GAP : above};
  }

  void place() {
    Control& tip = built_ ? *built_ : *card_;
    double scale = game_.global().scale().x;
    scale = std::max(scale, (built_ ? SMALLEST_CARD : SMALLEST_TEXT) * tree().point());
    if (built_) scale *= built_scale_;
    scale *= options::get("tooltip_scale").real(1);
    tip.shrink();
    Vec2 window = tree().size(), most = (window - Vec2(2 * MARGIN, 2 * MARGIN)) / tip.size;
    scale = std::min({scale, double(most.x), double(most.y)});  // whatever was chosen, all of it can be seen
    scale = clear_of_pointer(tip, scale);
    tip.scale = Vec2(scale, scale);
    Vec2 size = tip.size * scale, pointer = tree().pointer(), at = pointer + BESIDE;
    if (at.x + size.x > window.x - MARGIN) at.x = window.x - size.x - MARGIN;
    if (at.y + size.y > window.y - MARGIN) at.y = pointer.y - size.y - ABOVE;
    if (tip.marks.has(ABOVE_POINTER)) at.y = pointer.y - size.y - BESIDE.y;  // what stands below is needed
    if (tip.marks.has(ON_CONTROL) && source_) at = on_control(source_->on_screen(), size, window);
    if (tree().finger_reads()) {
      const float hidden = FINGER * game_.global().scale().y, above = pointer.y - hidden - size.y, below = pointer.y + hidden;
      const bool neither = above < MARGIN && below + size.y > window.y - MARGIN;  // then the hand lies on its edge
      at = {std::min(pointer.x - size.x / 2, window.x - MARGIN - size.x), above > MARGIN || (neither && pointer.y > window.y / 2) ? above : below};
      at.y = std::min(at.y, window.y - MARGIN - size.y);
    }
    tip.position = {std::round(std::max(MARGIN, at.x)), std::round(std::max(MARGIN, at.y))};
  }

  Pages& game_;
  Handle<Control> source_, held_back_, built_;
  std::optional<Vec2> pressed_at_;      // the pointer has not moved since
  std::string words_;
  double waited_ = 0, built_scale_ = 1;
  uint64_t last_modal_ = 0;
  int new_page_frames_ = 0;
  FittedPanel* card_ = nullptr;
  Label* label_ = nullptr;
};

class CardTip : public Behaviour {
 public:
  explicit CardTip(std::function<void(Column&)> fill) : fill_(std::move(fill)) {}

 protected:
  Own<Control> build_tip() override {
    auto card = make<FittedPanel>(warm_glass::tooltip_style());
    fill_(card->add<Column>());
    return card;
  }

 private:
  std::function<void(Column&)> fill_;
};

}  // namespace

void card(Control& control, Text name, std::function<void(Column&)> fill) {
  control.tip = std::move(name);
  control.attach<CardTip>(std::move(fill));
}

void install(Pages& game) {
  if (!game.child(NAME)) named(NAME, game.add<Tips>(game));
}

}  // namespace glass_tooltips
