/*
 * Builds one bed as a tree of small drawings from a handful of facts, and rebuilds it only when
 * those facts change. refresh() has look() read the profile's state into Facts and words, compares
 * the Facts with shown_, and on a difference lets show() replace the children and follow() animate
 * the step from the old facts. The words are written each time, so a countdown runs on without a
 * rebuild. Pointers such as plants_, bubble_ and words_ hold good only until the next show().
 * Between refreshes update() merely moves, turns and tints what stands there.
 */
#include "game/farm/garden_bed.h"
#include <cmath>
#include "base/clocks.h"
#include "base/duration.h"
#include "base/frame.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/farm/garden_light.h"
#include "game/hub/game.h"
#include "game/hub/game_cursors.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/signs.h"
#include "game/look/ui_fonts.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"

namespace {

using garden_light::EARTH;

// Growth is cut into whole steps so that Facts stay equal in between: progress 0.43 gives 8, and
// nothing is rebuilt for it until 0.45 gives 9.
constexpr int STEPS = 20;
constexpr double TWICE = 0.3;  // seconds in which two clicks are one
constexpr double DEGREE = maths::TURN / 360;

Picture kit(const char* name) { return pictures::load(signs::garden(name)); }

// What is to be done stands in a bubble over the corner.
Control& add_bubble(Game& game, GardenBed& bed, const char* tool, Color rim) {
  Control& bubble = bed.add<Control>();
  bubble.place({107, -7, 38, 38});
  bubble.add<Drawing>([rim](Canvas& canvas) {
    canvas.glow({19, 19}, 27, rim.alpha(0.75), rim.alpha(0));
    canvas.disc({19, 19}, 18.5f, WHITE);
    canvas.ring({19, 19}, 16.5f, 2, rim);
  });
  icon_visual::shadow(game.picture(bubble, signs::garden(tool), {7, 7, 24, 24}));
  return bubble;
}

Control& add_bubble(Game& game, GardenBed& bed, bool ripe) {
  return ripe ? add_bubble(game, bed, "sickle", rgb(0x6cc46e)) : add_bubble(game, bed, "watering_can", rgb(0x58b4e6));
}

// A golden star with a soft light around it: a picture, since ripe beds show dozens of them.
const Picture& sparkle() {
  // Computed once, at the first call, and shared by every bed from then on.
  static const Picture made = [] {
    constexpr int SIZE = 48;
    Image image(SIZE, SIZE);
    for (int y = 0; y < SIZE; y++) {
      for (int x = 0; x < SIZE; x++) {
        // Both run from nearly 0 in the middle to nearly 1 at the edge, measured at pixel centres,
        // so the star is symmetrical.
        const double across = std::abs(2 * (x + 0.5) / SIZE - 1), down = std::abs(2 * (y + 0.5) / SIZE - 1), far = std::hypot(across, down);
        // The sum of the two roots stays below 1 inside a four-pointed shape with hollow sides.
        // The factor 3 makes its edge steep, and the round light shows where the star has faded.
        const double star = maths::clamp(3 * (1 - std::sqrt(across) - std::sqrt(down)) + 0.2, 0.0, 1.0), light = 0.3 * maths::clamp(1 - far, 0.0, 1.0);
        image.set(x, y, Color(1, 0.82, 0.3).mix(Color(1, 1, 0.86), maths::clamp(1 - 3 * far, 0.0, 1.0)).alpha(std::max(star, light)));
      }
    }
    return Picture(image);
  }();
  return made;
}

void draw_sparkles(Canvas& canvas, int plot, double clock) {
  const double seed = 0.17 * plot;
  for (int k = 0; k < 6; k++) {
    // The six are a sixth of a cycle apart, and a cycle takes about 1.8 seconds. A sparkle has no
    // strength at either end of its phase, so its jump back to the start is not seen. The plot's
    // number shifts them, so that neighbouring beds do not twinkle in step.
    const double phase = maths::fract(0.55 * clock + k / 6.0 + seed), strong = std::sin(maths::PI * phase), angle = k * maths::PI / 3 + seed;
    const float reach = float(5 + 9 * strong);
    const Vec2 at(73 + 43 * std::cos(angle), 29 + 27 * std::sin(angle) - 13 * phase);
    canvas.picture(sparkle(), {at - Vec2(reach, reach), Vec2(reach, reach) * 2}, WHITE.alpha(strong));
  }
}

// Until it is ripe, a little board says what it is.
void add_name(GardenBed& bed, const Picture& crop, const garden_light::Hour& hour) {
  Drawing& board = bed.add<Drawing>([crop](Canvas& canvas) {
    canvas.line({15, 30}, {15, 52}, 3, rgb(0x8a5a3c));
    BoxStyle paper = BoxStyle::flat(rgb(0xfff7e4), 6);
    paper.border = rgb(0xd9a86c);
    paper.border_width = 1.5f;
    paper.shadow = EARTH.alpha(0.4);
    paper.shadow_size = 3;
    paper.shadow_offset = {1, 2};
    canvas.box(paper, {2, 10, 26, 24});
    canvas.picture(crop, {5, 12, 20, 20});
  });
  board.tint = hour.tint.mix(WHITE, 0.35);
}

// The next bed can be bought, and its price says so: it looks like what one presses.
BoxStyle price_button(bool dear) {
  BoxStyle style = BoxStyle::flat(dear ? rgb(0xd9d2c4) : rgb(0xffd06b), 10.5f);
  style.border = dear ? rgb(0xf0ebe0) : rgb(0xfff3cf);
  style.border_width = 1.5f;
  style.sheen = 0.5f;
  style.shadow = EARTH.alpha(0.6);
  style.shadow_size = 4;
  style.shadow_offset = {0, 3};
  return style;
}

}  // namespace

GardenBed::GardenBed(Game& game, int plot) : game_(game), plot_(plot) {
  name = "Plot_" + std::to_string(plot);
  place(place_of(plot));
  for (Look look : ALL_LOOKS) set_style(look, BoxStyle::none());
  Text words;
  show(shown_ = look(words));
  // Only now is there a label to write to: show() makes it, empty, in add_board().
  words_->text = words;
  // Judged when the press begins, because answer() is called later. After an answer at 10.0
  // seconds a press begun at 10.2 does not count; one begun at 10.35 does, provided the frame with
  // the result has been seen.
  went_down.connect([this] { anew_ = clocks::running() - answered_ >= TWICE && frame::seen(answer_seen_in_); });
}

GardenBed::Facts GardenBed::look(Text& words) const {
  const Value& farm = game_.profile->state["farm"];
  const int64_t open = farm["unlocked"].whole(farm_rules::FIRST_PLOTS);
  // With four beds unlocked, plots 0 to 3 can be farmed, plot 4 is for sale and those from 5 on
  // are locked.
  if (plot_ > open) {
    words = "Locked";
    return {LOCKED};
  }
  if (plot_ == open) {
    // The prices start with the first bed that has to be bought, hence the subtraction.
    const int64_t price = farm_rules::config()["plot_prices"][plot_ - farm_rules::FIRST_PLOTS].whole();
    words = fill("%d Gold", price);
    Facts now{FOR_SALE};
    now.dear = game_.profile->state["coins"].whole() < price;
    return now;
  }
  const Value view = farm_rules::view(farm, plot_, farm_rules::clock(*game_.profile));
  if (view.empty()) {
    words = "Plant";
    return {EMPTY};
  }
  const double progress = view["progress"].real();
  // Without it the cut to whole numbers could lose a stage: 0.6666666 of three stages is
  // 1.9999998, which would count as 1 and not as 2.
  constexpr double WHOLE = 1e-6;                       // a third and a third are two thirds
  Facts now{GROWING, view["crop"].text(), int(progress * STEPS + WHOLE), int(progress * farm_rules::STAGES + WHOLE)};
  // Ripe goes before thirsty, and GROWING, set above, remains where neither holds. Only a growing
  // bed is ever marked wet.
  if (view["ready"].flag()) {
    now.need = READY;
    words = "Harvest";
  } else if (view["waiting"].flag()) {
    now.need = THIRSTY;
    words = fill(exact("%d%% · %s"), maths::round(progress * 100), Text("Water"));
  } else {
    now.wet = view["watered"].whole() > 0 || farm["sprinkler"].flag();
    // Rounded up, so that a last fraction is not shown as nothing left.
    const int64_t left = maths::ceil(view["remaining"].real());
    words = fill(exact("%s · %d/%d"), duration::minutes(left), view["watered"].whole(), farm_rules::STAGES);
  }
  return now;
}

void GardenBed::refresh() {
  Text words;
  // shown_ already holds the new facts when show() and follow() run; the old ones live on in
  // before.
  const Facts now = look(words), before = std::exchange(shown_, now);
  if (before != now) {
    show(now);
    if (motion::on()) follow(before);
  }
  // After show(), which may just have replaced the label that words_ points to.
  words_->text = words;
}

void GardenBed::draw_soil() {
  soil_ = &add<Drawing>([](Canvas& canvas) {
    BoxStyle wet = BoxStyle::flat(rgb(0x1a0d12, 0.3), 0);
    wet.radius = Corners(6, 6, 0, 0);
    canvas.box(wet, {14, 19, 118, 47});
  });
}

// Three plants to a bed, the middle one in front.
void GardenBed::draw_plants(const Facts& now) {
  const garden_light::Hour hour = garden_light::now();
  const bool root = now.crop == "carrot" || now.crop == "potato";  // they ripen out of sight
  const bool ready = now.need == READY, leafy = !ready && now.stage > 0, bears = !ready && now.stage > 1 && !root;
  const Picture fruit = pictures::load(farm_rules::config()["crops"][now.crop]["icon"].text()), plant = ready ? fruit : kit(leafy ? "young" : "sprout");
  // A sprout starts at 23.8 and has 28.4 at growth 6; with leaves it has 44 at growth 10; ripe it
  // has the full 50.
  const float grown = float(now.growth) / STEPS, side = ready ? RIPE : leafy ? 40 + 8 * grown : 34 * (0.7f + 0.45f * grown);
  // Added before the row of plants, so that the glow lies behind them.
  if (ready && hour.sun == 0) add<Drawing>([](Canvas& canvas) { soft_spot(canvas, {73, 44}, {84, 44}, Color(1, 0.66, 0.26, 0.4)); }).blend = Blend::ADD;
  Control& row = named("Plant", add<Control>());
  shade_ = &row.add<Drawing>([side, hour](Canvas& canvas) {
    for (const Vec2 foot : FEET) soft_spot(canvas, foot + Vec2(5 * hour.length, -1), {side * 0.55f, 7}, EARTH.alpha(0.5 * hour.shadow));
  });
  // plants_ therefore holds left, right, middle, and whatever walks through it, such as sprout(),
  // goes in that order.
  for (const Vec2 foot : {FEET[0], FEET[2], FEET[1]}) {
    Drawing& one = row.add<Drawing>([=](Canvas& canvas) {
      // The picture stands with the middle of its lower edge on the origin, so turning and scaling
      // leave the foot where it is.
      canvas.picture(plant, {Vec2(-side / 2, -side), Vec2(side, side)});
      if (bears) canvas.picture(fruit, {Vec2(-0.04f * side, -0.52f * side), Vec2(0.44f, 0.44f) * side}, Color(0.86, 1, 0.6));
    });
    one.position = foot;
    plants_.push_back(&one);
  }
  const Color light = garden_light::at(position + Vec2(73, 47), hour);
  row.tint = ready ? light.mix(Color(1.02, 0.97, 0.88), 0.8) : light;  // by night ripe fruit has a light of its own
  if (!ready) add_name(*this, fruit, hour);
}

// ---- how it moves: all of it by moving and turning, so nothing is drawn anew ----

// They nod as the water comes down on them, from left to right.
void GardenBed::sway() {
  // The feet are 35 apart, so NEXT delays each plant by 0.08 seconds against the one to its left:
  // they begin to nod about 0.29, 0.37 and 0.45 seconds after drink().
  constexpr double SWAYS = 3.5, FAR = 2 * DEGREE, FALLS = 0.2, NODS = 0.4, NEXT = 0.08 / 35, DEEP = 3 * DEGREE;
  for (size_t k = 0; k < plants_.size(); k++) {
    // Before its turn this is 0 and afterwards 1, and the sine below is zero for both. As drinks_
    // starts at 10, a new bed does not nod.
    const double nod = maths::clamp((drinks_ - FALLS - NEXT * plants_[k]->position.x) / NODS, 0.0, 1.0);
    plants_[k]->rotation = FAR * std::sin(maths::TURN * clock_ / SWAYS + 1.618 * plot_ + 0.9 * double(k)) + DEEP * std::sin(maths::PI * nod);
  }
}

void GardenBed::update(double seconds) {
  const bool lit = hovered() && shown_.need != LOCKED;
  // The tint is written only when the light goes on or off. This comes before the test for motion,
  // so hovering shows without it too.
  if (std::exchange(lit_, lit) != lit) tint = lit ? Color(1.07, 1.07, 1.07) : WHITE;
  if (!motion::on()) return;
  clock_ += seconds;
  drinks_ += seconds;
  // The clocks above count every frame, so a skipped beat costs smoothness but not time.
  if (!beat_.due()) return;
  sway();
  if (bubble_) bubble_->shift.y = 2.5f * float(std::sin(2.2 * clock_ + plot_));
  if (!spark_) return;
  const double way = maths::fract(0.45 * clock_), glint = std::pow((std::sin(3 * clock_) + 1) / 2, 4);
  // The label covers the whole board, so on one 102 wide the star runs from 8 to 94. It is faded
  // out at both ends, which hides its return.
  spark_->position = {8 + (words_->size.x - 16) * way, 2};
  spark_->tint.a = float(std::sin(maths::PI * way));
  words_->own_tint = WHITE.mix(Color(1.3, 1.3, 1.3), glint);
}

// Who clicks twice means one thing: the second click would plant anew what the first has harvested. What counts is when it began.
bool GardenBed::answer() {
  if (!anew_) return false;
  answered_ = clocks::running();
  // The outcome can be seen in the next frame at the earliest; until then a further press belongs
  // to this one.
  answer_seen_in_ = frame::number() + 1;
  if (!motion::on()) return true;
  pivot = SIZE / 2;
  scale = {0.95, 0.95};
  tween(*this).scale(*this, {1, 1}, 0.2, Ease::BACK_OUT);
  return true;
}

void GardenBed::sprout(double later) {
  // Without plants there is no shade_ either, so an empty bed is left alone. The bed must have
  // been refreshed after planting, or there is nothing to raise.
  if (!motion::on() || !shade_) return;
  shade_->tint.a = 0;
  tween(*shade_).wait(later).fade(*shade_, 1, 0.3);
  for (Item* plant : plants_) {
    plant->scale = {0, 0};
    tween(*plant).wait(later).scale(*plant, {1, 1}, 0.25, Ease::BACK_OUT);
    // With later at 0.1 the three start at 0.1, 0.16 and 0.22 seconds.
    later += 0.06;
  }
}

// A stage further they are larger all at once, and two leaves fly.
void GardenBed::spring_up() {
  constexpr double FLIES = 0.6;
  for (Item* plant : plants_) {
    plant->scale = {0.7, 0.7};
    tween(*plant).scale(*plant, {1.1, 1.1}, 0.2, Ease::QUAD_OUT).scale(*plant, {1, 1}, 0.15);
  }
  for (const float side : {-1.0f, 1.0f}) {
    Drawing& leaf = add<Drawing>([](Canvas& canvas) {
      constexpr Vec2 BLADE[] = {{-8, 0}, {-3, -3.5f}, {3, -3}, {9, 0}, {3, 3}, {-3, 3.5f}};
      canvas.polygon(BLADE, rgb(0x6fc24a));
      canvas.line({-7, 0}, {6, 0}, 1, rgb(0xb6e58a));
    });
    leaf.position = HEART + Vec2(16 * side, 0);
    leaf.rotation = -0.6 * side;
    leaf.tint = garden_light::at(position + HEART, garden_light::now());
    tween(leaf).move(leaf, leaf.position + Vec2(38 * side, -30), FLIES, Ease::QUAD_OUT)
        .together().turn(leaf, 2.2 * side, FLIES)
        .together().fade(leaf, 0, FLIES / 2).delay(FLIES / 2)
        .call([&leaf] { leaf.remove(); });
  }
}

void GardenBed::follow(const Facts& before) {
  constexpr double FRUIT_IS_GONE = 0.8;
  const bool was_ripe = before.need == READY;
  if (was_ripe || before.need == THIRSTY) {            // its bubble has been answered
    // show() has already removed the real bubble, so a copy is put in its place just to shrink
    // away.
    Control& bubble = add_bubble(game_, *this, was_ripe);
    bubble.pivot = bubble.size / 2;
    tween(bubble).scale(bubble, {0, 0}, 0.15).call([&bubble] { bubble.remove(); });
  }
  // Only soil that has just become wet fades in; where it was wet before, it stays dark through
  // the rebuild.
  if (soil_ && !before.wet) {
    soil_->tint.a = 0;
    tween(*soil_).fade(*soil_, 1, 0.4);
  }
  // After a harvest the plus waits until the fruit has left; at other times it is there at once.
  if (sign_ && was_ripe) {
    sign_->scale = {0, 0};
    tween(*sign_).wait(FRUIT_IS_GONE).scale(*sign_, {1, 1}, 0.2, Ease::BACK_OUT);
  }
  // The same crop is asked for because planting or harvesting changes the stage as well, and
  // neither is a growth spurt.
  if (shown_.crop == before.crop && shown_.stage > before.stage) spring_up();
}

void GardenBed::show(const Facts& now) {
  const garden_light::Hour hour = garden_light::now();
  remove_children();
  // What these pointed to has just been removed. They are cleared before anything is added, since
  // the steps below set only what this state of the bed has, and update() tests for null.
  plants_.clear();
  bubble_ = nullptr;
  soil_ = shade_ = sign_ = spark_ = nullptr;
  titled(now.crop.empty() ? Text() : english(farm_rules::config()["crops"][now.crop]["name"].text()));
  const bool asks = now.need == READY || now.need == THIRSTY, shut = now.need == LOCKED, sold = now.need == FOR_SALE;
  marks.set(GameCursors::PLOT_HOVER, now.need == READY ? "ready" : asks ? "water" : "normal");
  game_.picture(*this, signs::garden("bed"), {Vec2(), SIZE}, true).tint = (shut ? Color(0.6, 0.65, 0.62) : sold ? Color(0.8, 0.82, 0.8) : WHITE) * garden_light::at(position + Vec2(73, 47), hour);
  if (now.wet) draw_soil();
  if (!now.crop.empty()) draw_plants(now);
  if (now.need == EMPTY) {
    PictureArea& plus = game_.picture(*this, signs::garden("plus"), {57, 24, 32, 32});
    // follow() lets it grow from nothing, which should happen about its centre.
    plus.pivot = plus.size / 2;
    sign_ = &plus;
  }
  if (shut || sold) game_.picture(*this, signs::garden("lock"), {57, 22, 32, 32}).tint = shut ? Color(0.72, 0.72, 0.76, 0.9) : WHITE;
  add_board(now);
  if (now.need == READY) named("HarvestSparkles", add<Living>([plot = plot_](Canvas& canvas, double clock) { draw_sparkles(canvas, plot, clock); }));
  if (asks) bubble_ = &add_bubble(game_, *this, now.need == READY);
}

// What it needs, or how far it has grown, stands on the board before it. On a phone that is as wide as the bed.
void GardenBed::add_board(const Facts& now) {
  const bool small = game_.is_small();
  const Rect at = small ? Rect(5, 62, 136, 30) : Rect(22, 67, 102, 21);
  const bool asks = now.need == READY || now.need == THIRSTY, shut = now.need == LOCKED;
  BoxStyle paper = BoxStyle::flat(asks ? rgb(0xffedb8) : shut ? rgb(0x3a2a24, 0.5) : Color(0.98, 0.96, 0.91, 0.94), 7);
  paper.border = asks ? rgb(0xfffbe8) : shut ? CLEAR : WHITE;
  paper.border_width = asks ? 1.5f : 1;
  if (asks) {
    paper.shadow = rgb(0xffc94a, 0.7);
    paper.shadow_size = 8;
    paper.sheen = 0.4f;
  }
  // This replaces the whole style made above, not just its colours.
  if (now.need == FOR_SALE) paper = price_button(now.dear);
  Panel& board = named("Status", add<Panel>(paper));
  board.place(at);
  if (now.need == GROWING) {                           // it fills from the left
    BoxStyle grown = BoxStyle::flat(rgb(0xbfe59a), 5);
    // On a board 102 wide, growth 10 of 20 fills 49. Never less than 12, so that the rounded
    // corners have room even at growth 0.
    board.add<Panel>(grown).place({2, 2, std::max(12.0f, (at.width - 4) * float(now.growth) / STEPS), at.height - 4});
  }
  if (!asks) board.tint = garden_light::now().tint.mix(WHITE, 0.5);  // by night only what asks for the player is bright
  Color ink = rgb(0x39474a);
  if (asks) ink = rgb(0x87531c);
  if (shut) ink = rgb(0xfff2dc, 0.85);
  if (now.dear) ink = rgb(0xc03a36);
  // Left empty here: the constructor and refresh() write the words once the board stands.
  words_ = &game_.label(board, Text(), {Vec2(), at.size()}, small ? 19 : 13, ink).aligned(Across::CENTRE);
  words_->set_font(ui_fonts::bold());
  if (asks) spark_ = &board.add<Drawing>([](Canvas& canvas) { star(canvas, {}, 5, Color(1, 0.94, 0.58)); });
}
