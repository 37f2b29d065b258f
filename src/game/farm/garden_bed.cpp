#include "game/farm/garden_bed.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/farm/garden_light.h"
#include "game/hub/game.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/ui_fonts.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"

namespace {

using garden_light::EARTH;

constexpr const char* KIT = "assets/farm/v088/kit/";
constexpr int STEPS = 20;

Picture kit(const char* name) { return pictures::load(std::string(KIT) + name + ".png"); }

// What is to be done stands in a bubble over the corner.
void add_bubble(Game& game, GardenBed& bed, const char* tool, Color rim) {
  Drawing& ground = bed.add<Drawing>([rim](Canvas& canvas) {
    canvas.glow({0, 0}, 27, rim.alpha(0.75), rim.alpha(0));
    canvas.disc({0, 0}, 18.5f, WHITE);
    canvas.ring({0, 0}, 16.5f, 2, rim);
  });
  ground.position = {126, 12};
  icon_visual::shadow(game.picture(bed, std::string(KIT) + tool + ".png", {114, 0, 24, 24}));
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

}  // namespace

GardenBed::GardenBed(Game& game, int plot) : game_(game), plot_(plot) {
  name = "Plot_" + std::to_string(plot);
  place(place_of(plot));
  for (Look look : ALL_LOOKS) set_style(look, BoxStyle::none());
  Text words;
  show(shown_ = look(words));
  words_->text = words;
}

GardenBed::Facts GardenBed::look(Text& words) const {
  const Value& farm = game_.profile->state["farm"];
  const int64_t open = farm["unlocked"].whole(farm_rules::FIRST_PLOTS);
  if (plot_ >= open) {
    words = plot_ == open ? fill("%d Gold", farm_rules::config()["plot_prices"][plot_ - farm_rules::FIRST_PLOTS].whole()) : Text("Locked");
    return {plot_ == open ? FOR_SALE : LOCKED};
  }
  const Value view = farm_rules::view(farm, plot_, farm_rules::clock(*game_.profile));
  if (view.empty()) {
    words = "Plant";
    return {EMPTY};
  }
  const double progress = view["progress"].real();
  Facts now{GROWING, view["crop"].text(), int(progress * STEPS)};
  if (view["ready"].flag()) {
    now.need = READY;
    words = "Harvest";
  } else if (view["waiting"].flag()) {
    now.need = THIRSTY;
    words = fill(exact("%d%% · %s"), maths::round(progress * 100), Text("Water"));
  } else {
    const int64_t left = maths::ceil(view["remaining"].real());
    words = fill(exact("%02d:%02d · %d/%d"), left / 60, left % 60, view["watered"].whole(), farm_rules::STAGES);
  }
  return now;
}

void GardenBed::refresh() {
  Text words;
  const Facts now = look(words);
  if (std::exchange(shown_, now) != now) show(now);
  words_->text = words;
}

// Three plants to a bed, the middle one in front: a crop, not an icon.
void GardenBed::draw_plants(const Facts& now) {
  const garden_light::Hour hour = garden_light::now();
  const bool ready = now.need == READY, leafy = !ready && now.growth * 3 >= STEPS, bears = !ready && now.growth * 3 >= 2 * STEPS && now.crop != "carrot";  // roots ripen out of sight
  const Picture fruit = pictures::load(farm_rules::config()["crops"][now.crop]["icon"].text()), plant = ready ? fruit : kit(leafy ? "young" : "sprout");
  const float grown = float(now.growth) / STEPS, side = ready ? 50 : leafy ? 40 + 8 * grown : 34 * (0.7f + 0.45f * grown);
  Drawing& row = named("Plant", add<Drawing>([=](Canvas& canvas) {
    for (const Vec2 foot : {Vec2(38, 57), Vec2(108, 57), Vec2(73, 64)}) {
      soft_spot(canvas, foot + Vec2(5 * hour.length, -1), {side * 0.55f, 7}, EARTH.alpha(0.5 * hour.shadow));
      canvas.picture(plant, {foot - Vec2(side / 2, side), Vec2(side, side)});
      if (bears) canvas.picture(fruit, {foot + Vec2(-0.04f * side, -0.52f * side), Vec2(0.44f, 0.44f) * side}, Color(0.86, 1, 0.6));
    }
  }));
  const Color light = garden_light::at(position + Vec2(73, 47), hour);
  row.tint = ready ? light.mix(Color(1.02, 0.97, 0.88), 0.8) : light;  // by night ripe fruit has a light of its own
  if (!ready) add_name(*this, fruit, hour);
}

void GardenBed::show(const Facts& now) {
  const garden_light::Hour hour = garden_light::now();
  remove_children();
  const bool asks = now.need == READY || now.need == THIRSTY, shut = now.need == LOCKED, sold = now.need == FOR_SALE;
  game_.picture(*this, std::string(KIT) + "bed.png", {Vec2(), SIZE}, true).tint = (shut ? Color(0.6, 0.65, 0.62) : sold ? Color(0.8, 0.82, 0.8) : WHITE) * garden_light::at(position + Vec2(73, 47), hour);
  if (!now.crop.empty()) draw_plants(now);
  if (now.need == EMPTY) game_.picture(*this, std::string(KIT) + "plus.png", {57, 24, 32, 32});
  if (shut || sold) game_.picture(*this, std::string(KIT) + "lock.png", {57, 22, 32, 32}).tint = shut ? Color(0.72, 0.72, 0.76, 0.9) : WHITE;

  BoxStyle paper = BoxStyle::flat(asks ? rgb(0xffedb8) : shut ? rgb(0x3a2a24, 0.5) : Color(0.98, 0.96, 0.91, 0.94), 7);
  paper.border = asks ? rgb(0xfffbe8) : shut ? CLEAR : WHITE;
  paper.border_width = asks ? 1.5f : 1;
  if (asks || sold) {
    paper.shadow = rgb(0xffc94a, 0.7);
    paper.shadow_size = 8;
    paper.sheen = 0.4f;
  }
  Panel& board = named("Status", add<Panel>(paper));
  board.place({22, 67, 102, 21});
  if (now.need == GROWING) {                           // it fills from the left
    BoxStyle grown = BoxStyle::flat(rgb(0xbfe59a), 5);
    board.add<Panel>(grown).place({2, 2, std::max(12.0f, 98 * float(now.growth) / STEPS), 17});
  }
  if (!asks) board.tint = hour.tint.mix(WHITE, 0.5);   // by night only what asks for the player is bright
  words_ = &game_.label(board, Text(), {0, 0, 102, 21}, 13, asks ? rgb(0x87531c) : shut ? rgb(0xfff2dc, 0.85) : rgb(0x39474a)).aligned(Across::CENTRE);
  words_->set_font(ui_fonts::bold());
  if (now.need == READY) add_bubble(game_, *this, "sickle", rgb(0x6cc46e));
  if (now.need == THIRSTY) add_bubble(game_, *this, "watering_can", rgb(0x58b4e6));
}
