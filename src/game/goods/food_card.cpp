#include "game/goods/food_card.h"
#include "game/goods/food_words.h"
#include "game/look/rating_stars.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace food_card {
namespace {

constexpr float WIDTH = 336, HEAD = 74, EDGE = 16, GAP = 8;
constexpr Color GREY = rgb(0x6b7686), DARK = rgb(0x39444a), BROWN = rgb(0x8a7656);

class Card : public Panel {
 public:
  Card(Pages& game, const std::string& id, int64_t owned) {
    name = "FoodCard";
    BoxStyle paper = BoxStyle::flat(WHITE, 18);
    warm_glass::cast_shadow(paper, warm_glass::Height::CARD);
    style = paper;
    add_head(game, id);
    add_bonus(game, id, owned);
    add_words(game, food_words::usage(id), 16, DARK);
    add<ColorArea>(BROWN.alpha(0.25)).place({EDGE, y_, WIDTH - 2 * EDGE, 1});
    y_ += GAP;
    add_words(game, food_words::lore(id), 15, BROWN);
    least = {WIDTH, y_ + 4};
  }

 private:
  void add_head(Pages& game, const std::string& id) {
    const Value& food = food_words::food(id);
    BoxStyle band = BoxStyle::flat(food_words::tone(id));
    band.radius = Corners(18, 18, 0, 0);
    Panel& head = add<Panel>(band);
    head.place({0, 0, WIDTH, HEAD});
    Panel& plate = head.add<Panel>(BoxStyle::flat(WHITE.alpha(0.5), 12));
    plate.place({14, 11, 52, 52});
    game.picture(plate, food["icon"].text(), {3, 3, 46, 46});
    thai_wrap::fit(game.heading(head, english(food["name"].text()), {76, 10, WIDTH - 92, 30}, 20, WHITE).aligned(Across::LEFT), 20, 13, 1);
    game.rich_label(head, exact(rating_stars::bbcode(int(food["stars"].whole()), 16)), {76, 42, WIDTH - 92, 22}, 16);
  }

  // "HP +10%": the figure is what one looks for.
  void add_bonus(Pages& game, const std::string& id, int64_t owned) {
    const std::string words = food_words::bonus(id).shown();
    const size_t blank = words.rfind(' ');
    const std::string stat = blank == std::string::npos ? "" : words.substr(0, blank), value = blank == std::string::npos ? words : words.substr(blank + 1);
    const float beside = stat.empty() ? 0 : text_width(exact(stat), ui_fonts::regular(), 17) + 8;
    game.label(*this, exact(stat), {EDGE, y_, beside, 40}, 17, GREY).aligned(Across::LEFT);
    game.heading(*this, exact(value), {EDGE + beside, y_, 110, 40}, 28, warm_glass::GOOD_INK).aligned(Across::LEFT);
    game.label(*this, ::fill(exact("%s ×%s"), Text("Owned"), format::grouped(owned)), {WIDTH - EDGE - 110, y_, 110, 40}, 15, GREY).aligned(Across::RIGHT);
    y_ += 40 + GAP / 2;
  }

  void add_words(Pages& game, const Text& words, int size, Color ink) {
    RichLabel& label = game.rich_label(*this, words, {EDGE, y_, WIDTH - 2 * EDGE, 0}, size);
    label.ink = ink;
    label.fits_content = true;
    label.size = {WIDTH - 2 * EDGE, 0};
    y_ += label.minimum().y + GAP;
  }

  float y_ = HEAD + GAP;
};

class Shows : public Behaviour {
 public:
  Shows(Pages& game, std::string food, int64_t owned) : game_(game), food_(std::move(food)), owned_(owned) {}

 protected:
  std::optional<std::string> tip_text(Vec2) const override { return english(food_words::food(food_)["name"].text()).shown(); }
  Own<Control> build_tip() override { return make<Card>(game_, food_, owned_); }

 private:
  Pages& game_;
  const std::string food_;
  const int64_t owned_;
};

}  // namespace

void attach(Pages& game, Control& tile, const std::string& food, int64_t owned) { tile.attach<Shows>(game, food, owned); }

}  // namespace food_card
