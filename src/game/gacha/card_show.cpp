#include "game/gacha/card_show.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/written.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/surface.h"
#include "engine/text/text_block.h"
#include "engine/tree/tween.h"
#include "game/gacha/cutscene.h"
#include "game/gacha/flipbook.h"
#include "game/hub/game.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/rarity_ui.h"
#include "game/look/shout.h"
#include "game/look/ui_fonts.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"

namespace {

// When what happens, and how long it takes.
struct Beat { double at, seconds; };
constexpr Beat FLASH{0, 0.5}, GROWS{0, 0.7}, APPEARS{0, 0.25}, RING{0.1, 0.7}, RAYS{0.55, 0.6}, STEPS_OUT{0.75, 0.3}, SPARKS{1.0, 0.6},
    TIER{1.05, 0.18}, TREMBLES{1.17, 0.2}, NAME{1.2, 0.18}, PLATE{1.3, 0.4}, PAPER{1.4, 0.8};
constexpr double GLEAM = 0.25;                  // of the whole screen, when it was dark before: any more would be a flash
constexpr double LETTERS_APART = 0.04, STARS_APART = 0.07, LAST = 4;

constexpr Vec2 HEART{640, 322};
constexpr Rect CARD{508, 132, 264, 396};
constexpr float WORDS_Y = 588;
constexpr double OUTSIDE = 1.34;                // how much larger the hero is outside
constexpr float UP = 12;
constexpr Vec2 CARD_PIXELS{1024, 1536};

constexpr std::array<Color, 7> PRISM = {rgb(0xff8d9f), rgb(0xffbf66), rgb(0xfff08a), rgb(0x8df0ae), rgb(0x7ad2ff), rgb(0xbda0ff), rgb(0xff98d6)};
constexpr Color VIOLET = rgb(0xb77cff), GOLD = rgb(0xffc04a), PINK = rgb(0xff6ac8);

Color prism(int i) { return PRISM[size_t(i) % PRISM.size()]; }

template <class Paint> Drawing& add_drawing(Node& parent, Paint what, Blend blend = Blend::NORMAL) {
  Drawing& drawing = parent.add<Drawing>(std::function<void(Canvas&)>(what));
  drawing.blend = blend;
  return drawing;
}

// The shock has passed the card and turned into a rainbow that goes on turning.
Material rainbow_ring() {
  return Material::of("rainbow_ring", "", R"(
    vec2 p = (uv - 0.5) * 2.0;
    float r = length(p), a = atan(p.y, p.x) / 6.28318, band = (r - 0.87) / 0.055;
    vec3 hues = clamp(abs(fract(a * 2.0 - 0.06 * time + 0.22 * band + vec3(0.0, 0.6667, 0.3333)) * 6.0 - 3.0) - 1.0, 0.0, 1.0) * 0.62 + 0.38;
    float shine = 0.75 + 0.25 * sin(a * 18.85 + time * 0.5), light = exp(-band * band * band * band) * 0.8 * shine;
    light += 0.5 * clamp(1.0 - abs(r - 0.978) / max(1.6 * pixel.x * 2.0, 0.002), 0.0, 1.0);
    return vec4(hues, color.a * light);)");
}

// What hangs down within the card's width is covered by the card's foot; beside it the figure goes on.
Material cut_at_foot() {
  return Material::of("steps_out", "float left = 0.0; float right = 1.0; float foot = 1.0", R"(
    float hidden = smoothstep(foot, foot + pixel.y, uv.y) * smoothstep(left - 0.02, left, uv.x) * (1.0 - smoothstep(right, right + 0.02, uv.x));
    return vec4(color.rgb, color.a * (1.0 - hidden));)");
}

std::string figure_of(const std::string& hero) { return "assets/cards/reveal/" + hero + ".webp"; }
std::string without_figure(const std::string& hero) { return "assets/cards/reveal/" + hero + "_card.webp"; }

Rect on_card(const Value& box) {
  const Vec2 scale = CARD.size() / CARD_PIXELS;
  const Rect pixels = written::area(box);
  return {pixels.place() * scale, pixels.size() * scale};
}

Item& faded(Item& item, double opacity) {
  item.tint = WHITE.alpha(opacity);
  return item;
}

}  // namespace

struct CardShow::Parts {
  Control* all;
  PictureArea *face, *figure, *shade;            // face: the card while it is whole
  Rect inside;                                  // where the figure stands in the card
  float foot;
};

void CardShow::warm_up(const std::string& hero) {
  for (const std::string& file : {without_figure(hero), figure_of(hero)}) if (pictures::has(file)) pictures::request(file);
}

CardShow::CardShow(Game& game, const ShownCard& card, CardEntrance entrance)
    : game_(game), card_(card), ssr_(card.tier == "ssr"), ur_(card.tier == "ur"), entrance_(entrance), began_(motion::on() ? entrance.from : LAST), age_(began_) {
  name = "CardShow";
  place({Vec2(), Game::CANVAS});
}

// ---- what it is made of ----

void CardShow::enter() {
  if (stage_) return;
  stage_ = &add<Control>();
  stage_->place({Vec2(), Game::CANVAS});
  add_light();
  add_card();
  add_words();
  if (ur_) add_stars();
  sparks_ = &stage_->add<Drawing>([this](Canvas& canvas) { draw_sparks(canvas); });
  flash_ = &add<ColorArea>(Color(1, 0.94, 0.85));
  static_cast<Control*>(flash_)->place(Cutscene::window(tree()));
  flash_->blend = Blend::ADD;
  update(0);
}

void CardShow::add_light() {
  constexpr Color NIGHT{0.045, 0.035, 0.085};
  const Rect all = Cutscene::window(tree());
  cover_ = &stage_->add<Cover>();
  night_ = &stage_->add<ColorArea>(NIGHT);
  night_->place(all);
  add_drawing(*stage_, [all](Canvas& canvas) {    // above and below the film's picture, in a window that is held upright
    constexpr int STARS = 90;
    for (int i = 0; i < STARS; i++) {
      const Vec2 at = all.place() + all.size() * Vec2(maths::sine_hash(i + 71), maths::sine_hash(i + 171));
      canvas.disc(at, float(0.8 + 1.6 * maths::sine_hash(i + 271)), WHITE.alpha(0.2 + 0.5 * maths::sine_hash(i + 371)));
    }
  });
  if (!card_.sky.empty()) {
    PictureArea& sky = stage_->add<PictureArea>(pictures::load(card_.sky), Canvas::STRETCH);
    Cutscene::show_sky(sky, tree());
    sky.tint = ur_ ? Color(0.42, 0.3, 0.66) : ssr_ ? Color(0.5, 0.34, 0.36) : Color(0.42, 0.34, 0.62);
  }
  const Color ink = ur_ ? PINK : ssr_ ? GOLD : VIOLET;
  Flipbook& halo = stage_->add<Flipbook>(flipbook::HALO, Flipbook::BACK_AND_FORTH);
  halo.place({HEART - Vec2(640, 360), {1280, 720}});
  if (!ssr_) halo.dye(ink);
  halo.play();
  (ur_ ? faint_ : rays_).push_back(&halo);
  if (ur_) rays_.push_back(&sunlight(*stage_, all, HEART - all.place(), WHITE, {30, 900, 0.62f, 1, 0.12f, true}));
  if (ur_ || ssr_) rays_.push_back(&sunlight(*stage_, all, HEART - all.place(), ur_ ? rgb(0xffe9fa, 0.4) : rgb(0xffdc8a, 0.8), {22, ur_ ? 520.0f : 760.0f, ur_ ? 0.4f : 0.5f, 0, -0.2f, true}));
  rays_.push_back(&add_drawing(*stage_, [ink, ur = ur_](Canvas& canvas) {
    canvas.glow(HEART, 560, ink.darker(0.35).alpha(ur ? 0.26 : 0.3), ink.darker(0.6).alpha(0));
    canvas.glow(HEART, 310, ink.lighter(0.55).alpha(ur ? 0.4 : 0.5), ink.alpha(0));
    soft_spot(canvas, {HEART.x, 560}, {330, 34}, ink.lighter(0.5).alpha(0.5));
    soft_spot(canvas, {HEART.x, 560}, {230, 16}, WHITE.alpha(0.3));
  }, Blend::ADD));
  if (ur_) {
    constexpr float REACH = 390;
    ColorArea& ring = stage_->add<ColorArea>(WHITE);
    ring.place({HEART - Vec2(REACH, REACH), Vec2(REACH, REACH) * 2});
    ring.pivot = ring.size / 2;
    ring.blend = Blend::ADD;
    ring.material = rainbow_ring();
    ring_ = &ring;
  }
  Flipbook& burst = stage_->add<Flipbook>(flipbook::BURST, Flipbook::ONCE);
  burst.place({HEART - Vec2(640, 360), {1280, 720}});
  if (!ssr_) burst.dye(ur_ ? rgb(0xffa8e4) : VIOLET);
  if (age_ < 1 && !entrance_.hurried) burst.play();
  if (ur_) add_dust();
  add_halo();
  stage_->add<SceneEnd>();                       // the card is to be seen
}

// Around the card, and always as large as it.
void CardShow::add_halo() {
  const Color ink = ur_ ? rgb(0xff5ac8) : ssr_ ? rgb(0xffb52e) : VIOLET;
  halo_ = &add_drawing(*stage_, [ink](Canvas& canvas) {
    BoxStyle halo = BoxStyle::flat(CLEAR, 24);
    halo.filled = false;
    for (auto [size, tone] : {std::pair(110.0f, ink.alpha(0.55)), std::pair(46.0f, ink.lighter(0.85).alpha(0.8)), std::pair(16.0f, ink.darker(0.7).alpha(0.7))}) {
      halo.shadow = tone;
      halo.shadow_size = size;
      canvas.box(halo, Rect(CARD.size() / -2, CARD.size()).grown(-14));
    }
  });
  halo_->position = CARD.middle();
}

void CardShow::add_card() {
  frame_ = &stage_->add<Control>();
  frame_->place(CARD);
  frame_->pivot = CARD.size() / 2;
  PictureArea& face = named("CelebrationCard", frame_->add<PictureArea>(card_.face, Canvas::CONTAIN));
  face.place({Vec2(), CARD.size()});
  if (ur_) rarity_ui::run_through_hues(face);
  if (ur_ && !card_.hero.empty()) add_parts();
}

void CardShow::add_parts() {
  const Value layout = package::document("assets/cards/templates/soft_glass_v1/layout.json");
  if (!pictures::has(figure_of(card_.hero)) || !pictures::has(without_figure(card_.hero))) return;
  parts_ = std::make_shared<Parts>();
  Parts& all = *parts_;
  all.inside = on_card(layout["figure"]);
  all.foot = float(layout["foot"].real()) * CARD.height / CARD_PIXELS.y;
  all.face = frame_->child<PictureArea>("CelebrationCard");
  all.all = &frame_->add<Control>();
  all.all->place({Vec2(), CARD.size()});
  auto add = [&](Node& parent, const Picture& picture, Rect at) -> PictureArea& {
    PictureArea& area = parent.add<PictureArea>(picture, Canvas::STRETCH);
    area.place(at);
    return area;
  };
  const Rect whole(Vec2(), CARD.size());
  rarity_ui::run_through_hues(add(*all.all, pictures::load(without_figure(card_.hero)), whole));
  for (PictureArea* Parts::*part : {&Parts::shade, &Parts::figure}) {
    PictureArea& figure = add(*all.all, pictures::load(figure_of(card_.hero)), all.inside);
    figure.pivot = Vec2(whole.middle().x, all.foot) - all.inside.place();
    figure.material = cut_at_foot();
    all.*part = &figure;
  }
  Control& below = all.all->add<Control>();
  below.place({0, all.foot, CARD.width, CARD.height - all.foot});
  below.clips = true;
  rarity_ui::run_through_hues(add(below, card_.face, whole.moved({0, -all.foot})));
}

// ---- words ----

// The rims lie beneath all faces, so that no letter darkens the one before.
std::vector<CardShow::Letter> CardShow::add_word(const Text& word, float x, int size, const Shades& shades, bool by_letters) {
  const TextBlockPtr set = set_text(word.shown(), ui_fonts::loud(), size);
  std::vector<std::pair<std::string, float>> pieces;
  const std::string& words = set->text;
  const bool plain = std::all_of(words.begin(), words.end(), [](char c) { return static_cast<unsigned char>(c) < 128; });
  if (by_letters && plain) {
    for (const TextBlock::Glyph& glyph : set->glyphs) if (words[glyph.byte] != ' ') pieces.emplace_back(words.substr(glyph.byte, 1), glyph.at.x);
  } else {
    pieces.emplace_back(words, 0);              // marks above and below a letter stay with it
  }
  std::vector<Letter> letters;
  for (const auto& [piece, from] : pieces) {
    Letter letter{};
    for (bool face : {false, true}) {
      Label& label = shout(*stage_, exact(piece), {}, size, {rgb(ur_ ? 0x2d1048 : ssr_ ? 0x5a2410 : 0x2d203d), shades});
      label.position = letter.place = Vec2(x + from, WORDS_Y - label.size.y / 2);
      label.z = face;
      if (face) label.outline_width = 0;
      if (face) label.shadow = CLEAR;
      (face ? letter.face : letter.rim) = &label;
    }
    letters.push_back(letter);
  }
  return letters;
}

void CardShow::add_words() {
  constexpr Shades RAINBOW{rgb(0xffe45a), rgb(0xff6fc0), rgb(0x9a6bff)}, ROSE{WHITE, rgb(0xffeefb), rgb(0xf3c8ff)},
      GOLDEN{rgb(0xfff3b0), rgb(0xffd24a), rgb(0xffa726)}, CREAM{WHITE, rgb(0xfffbe8), rgb(0xffe9b0)}, LILAC{rgb(0xf6e8ff), rgb(0xd9b4ff), rgb(0xb184ff)};
  constexpr float BETWEEN = 20, ROOM = 880;
  const Text tier = exact(ur_ ? "UR" : ssr_ ? "SSR" : "SR");
  int size = 58;
  auto wide = [&](const Text& word) { return set_text(word.shown(), ui_fonts::loud(), size)->extent.x; };
  while (size > 24 && wide(tier) + BETWEEN + wide(card_.name) > ROOM) size -= 2;
  const float left = HEART.x - (wide(tier) + BETWEEN + wide(card_.name)) / 2;
  tier_ = add_word(tier, left, size, ur_ ? RAINBOW : ssr_ ? GOLDEN : LILAC, false);
  letters_ = add_word(card_.name, left + wide(tier) + BETWEEN, size, ur_ || !ssr_ ? ROSE : CREAM, true);
}

// ---- stars that stay ----

void CardShow::add_dust() {
  dust_ = &add_drawing(*stage_, [](Canvas& canvas) {
    for (int i = 0; i < 64; i++) {
      const Vec2 at = HEART + Vec2::at_angle(maths::TURN * maths::sine_hash(i + 1), 190 + 460 * maths::sine_hash(i + 51)) * Vec2(1.15, 0.78);
      const Color ink = prism(i).lighter(0.45);
      const float size = float(0.8 + 2.2 * maths::sine_hash(i + 23));
      canvas.glow(at, size * 4, ink.alpha(0.5), ink.alpha(0));
      canvas.disc(at, size, ink);
    }
    for (int i = 0; i < 7; i++) {               // the nearest are out of focus
      const Vec2 at{(i % 2 ? 1080 : 10) + 190 * maths::sine_hash(i + 5), 60 + 600 * maths::sine_hash(i + 15)};
      canvas.glow(at, float(34 + 34 * maths::sine_hash(i + 3)), prism(i * 3).alpha(0.3), prism(i * 3).alpha(0));
    }
  });
}

void CardShow::add_stars() {
  constexpr int GROUPS = 3;
  for (int group = 0; group < GROUPS; group++) {
    twinkling_.push_back(&add_drawing(*stage_, [group](Canvas& canvas) {
      for (int i = group; i < 22; i += GROUPS) {
        const double angle = maths::TURN * i / 22 + 0.2 * maths::sine_hash(i);
        const Vec2 far(210 + 190 * maths::sine_hash(i + 3), 225 + 70 * maths::sine_hash(i + 13));
        star(canvas, HEART + Vec2::at_angle(angle, 1) * far, 7 + 17 * maths::sine_hash(i + 29), prism(i).lighter(0.72));
      }
    }));
  }
}

// ---- where all of it is now ----

double CardShow::share(double at, double seconds) const { return std::clamp((age_ - at) / seconds, 0.0, 1.0); }

void CardShow::update(double seconds) {
  const double before = std::exchange(age_, age_ + seconds);
  if (ur_ && before < PLATE.at && age_ >= PLATE.at && game_.sfx) game_.sfx->play("gacha_stars");
  cover_->visible = Cutscene::fills(*night_);
  pose_light();
  pose_card();
  if (parts_) pose_parts();
  pose_words();
  const bool moves = ur_ || age_ < PLATE.at + PLATE.seconds + 0.5;
  if (moves || sparks_->visible) sparks_->redraw();
  sparks_->visible = moves;
}

void CardShow::pose_light() {
  const double open = eased(Ease::QUAD_OUT, share(RAYS.at, RAYS.seconds)), calm = 1 - share(began_ + FLASH.at, FLASH.seconds);
  for (Item* ray : rays_) faded(*ray, open);
  for (Item* ray : faint_) faded(*ray, 0.4 * open);
  faded(*flash_, std::max(GLEAM, entrance_.white) * calm * calm);
  if (dust_) faded(*dust_, open);
  for (size_t i = 0; i < twinkling_.size(); i++) faded(*twinkling_[i], open * (0.62 + 0.38 * std::sin(1.7 * age_ + 2.1 * double(i))));
  if (ring_) {
    const double out = eased(Ease::CUBIC_OUT, share(RING.at, RING.seconds)), size = maths::mix(0.3, 1.0, out);
    ring_->scale = Vec2(size, size);
    faded(*ring_, std::min(1.0, 3 * share(RING.at, RING.seconds)));
  }
  const double trembles = ur_ && game_.settings->screen_shake ? 1 - share(TREMBLES.at, TREMBLES.seconds) : 0;
  stage_->shift = trembles > 0 && trembles < 1 ? Vec2(std::sin(90 * age_), std::cos(73 * age_)) * (3 * trembles) : Vec2();
}

void CardShow::pose_card() {
  const double size = maths::mix(0.35, 1.0, eased(Ease::BACK_OUT, share(GROWS.at, GROWS.seconds)));
  frame_->scale = Vec2(size, size);
  frame_->rotation = 0.009 * std::sin(1.2 * age_);
  faded(*frame_, share(began_ + APPEARS.at, APPEARS.seconds));
  halo_->scale = frame_->scale;
  halo_->rotation = frame_->rotation;
  halo_->tint = frame_->tint;
}

void CardShow::pose_parts() {
  constexpr double BREATH = 2.4, DEPTH = 0.01;
  constexpr Vec2 SHADE{7, 10};
  Parts& all = *parts_;
  const double began = share(STEPS_OUT.at, STEPS_OUT.seconds), out = eased(Ease::BACK_OUT, began);
  all.all->visible = began > 0;
  if (!all.all->visible) return;
  faded(*all.all, std::min(1.0, 8 * began));
  all.face->visible = all.all->tint.a < 1;      // they cover it
  const double size = maths::mix(1.0, OUTSIDE, out);
  const Vec2 scale(size, size * (1 + DEPTH * std::sin(maths::TURN * age_ / BREATH) * share(RIPE, 1)));
  for (PictureArea* part : {all.shade, all.figure}) {
    const Vec2 moved = (part == all.shade ? SHADE : Vec2()) * out - Vec2(0, UP * out);
    part->scale = scale;
    part->position = all.inside.place() + moved;
    // Where the card's edges and its foot lie in the figure's own picture.
    auto own = [&](Vec2 on_card) { return (part->pivot + (on_card - part->position - part->pivot) / scale) / all.inside.size(); };
    const float beside = part == all.shade ? CARD.width : 16;  // what hugs the card ends behind it as well, and so does all shade
    const Vec2 corner = own({-beside, all.foot});
    part->material.set("left", corner.x).set("right", own({CARD.width + beside, all.foot}).x).set("foot", corner.y);
  }
  all.shade->tint = Color(0.16, 0.05, 0.3, 0.5 * std::min(1.0, out));
}

void CardShow::pose_words() {
  constexpr float ABOVE = 42;
  auto fall = [this](const Letter& letter, double at, double seconds) {
    const double there = share(at, seconds), size = maths::mix(1.35, 1.0, eased(Ease::BACK_OUT, there));
    for (Label* label : {letter.rim, letter.face}) {
      label->position = letter.place - Vec2(0, ABOVE * (1 - eased(Ease::QUAD_IN, there)));
      label->scale = Vec2(size, size);
      faded(*label, std::min(1.0, 2.5 * there));
    }
  };
  for (const Letter& letter : tier_) fall(letter, TIER.at, TIER.seconds);
  for (size_t i = 0; i < letters_.size(); i++) fall(letters_[i], NAME.at + LETTERS_APART * double(i), NAME.seconds);
}

// What flies: stars off the card, the stars of the plate that light up, and paper that rains.
void CardShow::draw_sparks(Canvas& canvas) const {
  constexpr int STARS = 12, PAPERS = 54;
  const double flies = share(SPARKS.at, SPARKS.seconds);
  if (flies > 0 && flies < 1) {
    for (int i = 0; i < STARS; i++) {
      const Vec2 way = Vec2::at_angle(maths::TURN * (i + 0.4 * maths::sine_hash(i)) / STARS, 170 + 190 * eased(Ease::CUBIC_OUT, flies));
      star(canvas, HEART + way, (10 + 9 * maths::sine_hash(i + 7)) * (1 - flies), (ur_ ? prism(i) : ssr_ ? GOLD : VIOLET).lighter(0.7));
    }
  }
  const int plate = ur_ ? 6 : ssr_ ? 5 : 4;
  constexpr Vec2 MIDDLE{0.5, 0.906};            // of the row of stars, in shares of the card
  for (int i = 0; i < plate; i++) {
    const double lit = share(PLATE.at + STARS_APART * i, PLATE.seconds);
    if (lit <= 0 || lit >= 1) continue;
    const Vec2 at = CARD.place() + CARD.size() * MIDDLE + Vec2((i - (plate - 1) / 2.0) * 17.2, 0);
    star(canvas, at, 22 * std::sin(maths::PI * lit), WHITE);
  }
  if (!ur_ || age_ < PAPER.at) return;
  static const Picture paper{Image(4, 4, WHITE)};
  const double time = age_ - PAPER.at;
  for (int i = 0; i < PAPERS; i++) {
    const double falls = (46 + 60 * maths::sine_hash(i + 9)) * time + 760 * maths::sine_hash(i + 401);
    const double x = 1280 * maths::sine_hash(i + 301) + 26 * std::sin(1.1 * time + i), y = maths::wrap(falls, 760) - 20;
    if (std::abs(x - HEART.x) < 190 && i % 4) continue;  // few fall before the card
    const double tumble = std::cos(3.1 * time + i * 1.7);
    const Transform place = Transform::of({x, y}, 2.6 * time * (maths::sine_hash(i + 40) - 0.5) + i, Vec2(12, 7 * std::max(0.25, std::abs(tumble))) / 4);
    canvas.sprite(paper, place, prism(i).mix(tumble < 0 ? BLACK : WHITE, 0.12).alpha(std::min(1.0, 1.6 * time)));
  }
}
