#include "game/fight/hit_numbers.h"
#include <cstdio>
#include "base/format.h"
#include "base/maths.h"
#include "base/options.h"
#include "engine/canvas/canvas.h"
#include "engine/text/font.h"

namespace hit_numbers {
namespace {

constexpr float LIFE = 0.95f, LOUD_LIFE = 2.4f, SUM_LIFE = 1.3f, CUT_SHORT = 0.3f;
constexpr float ROW = 24, STRONG_ROW = 31, YOUNG_ROW = 12, YOUNG = 0.32f;
constexpr float PLACE_ROW = 22, LOUD_ROW = 36; // of what is said at a place: it builds no tower
constexpr float SUM_RISE = 110, NEAR_SUM = 140, TOP = 55;
constexpr float DRIFT = 30, MOST_DRIFT = 18;
constexpr float BETWEEN_SUMS = 16, SUM_HEIGHT = 32, SUMS_RETURN = 2;  // the last one: columns a second
constexpr int MOST_IN_STACK = 5;
constexpr size_t MOST_NUMBERS = 180, AT_ONCE = 60, MOST_SUMS = 256;
constexpr double BETWEEN_POISONS = 0.025, ALL_POISONS = 0.2;  // seconds: between two of them, and at most for all that wait
constexpr uint32_t OF_A_PLACE = 1u << 31;      // a key that no enemy has

constexpr int PLAIN_SIZE = 22, STRONG_SIZE = 30, SUM_SIZE = 40, WORD_SIZE = 22, LOUD_SIZE = 40;
constexpr float FADE = 0.35f, STAGGER = 0.022f, HOP = 13;
constexpr Color PLUM = rgb(0x3a1236), CREAM = rgb(0xfff8e6), VENOM = rgb(0xa8f56a);

// Numbers stay on the screen, whoever they belong to.
Vec2 anchored(Vec2 at) { return {maths::clamp(at.x, 145.0f, 1135.0f), maths::clamp(at.y - 20, 190.0f, 520.0f)}; }
Vec2 anchor_of(const Enemy& enemy) { return anchored(seen_aim(enemy)); }
bool strong(const HitNumber& number) { return number.emphasis.critical || number.emphasis.headshot; }
bool golden(const HitNumber& number) { return number.total || strong(number); }
float size(const HitNumber& number) {
  if (number.loud) return float(maths::mix(float(LOUD_SIZE), float(PLAIN_SIZE), std::min(1.0f, number.rise / LOUD_ROW)));  // the next one is the loud one
  return number.total ? SUM_SIZE : strong(number) ? STRONG_SIZE : PLAIN_SIZE;
}
float lasts(const HitNumber& number) { return number.total ? SUM_LIFE : number.loud && !number.digits ? LOUD_LIFE : LIFE; }
float age(const HitNumber& number) { return lasts(number) - number.life; }

// ---- how they make room for each other ----

float row(const HitNumber& below, const HitNumber& above) {
  if (above.key & OF_A_PLACE) return below.loud && below.rise == 0 ? LOUD_ROW : PLACE_ROW;
  return (strong(below) || strong(above) ? STRONG_ROW : ROW) + (age(below) < YOUNG ? YOUNG_ROW : 0);
}

// The oldest of too many go.
void push_up(std::vector<HitNumber>& numbers, const HitNumber& fresh) {
  const HitNumber* below = &fresh;
  float height = 0;
  int stacked = 1;
  for (size_t i = numbers.size(); i-- > 0;) {
    HitNumber& one = numbers[i];
    if (one.total || one.key != fresh.key || one.column != fresh.column || one.life <= 0) continue;
    if (++stacked > MOST_IN_STACK) {
      one.life = 0;                              // and those above it went with the numbers before this one
      return;
    }
    height = one.rise = std::max(one.rise, height + row(*below, one));
    one.anchor = fresh.anchor;
    below = &one;
  }
}

void forget_oldest(std::vector<HitNumber>& numbers) {
  if (numbers.size() > MOST_NUMBERS) numbers.erase(numbers.begin(), numbers.end() - MOST_NUMBERS);
}

// An explosion brings hundreds at once. The list moves up once for many of them, not for each.
HitNumber& put(std::vector<HitNumber>& numbers, const HitNumber& number) {
  if (numbers.size() >= MOST_NUMBERS + AT_ONCE) forget_oldest(numbers);
  return numbers.emplace_back(number);
}

void stack(Spectacle& seen, const HitNumber& fresh) {
  push_up(seen.numbers, fresh);
  put(seen.numbers, fresh);
}

// A poison hurts everybody at the same moment. Its numbers come one after the other, so that they can be read.
void show_poisons(Spectacle& seen, double seconds) {
  std::vector<HitNumber>& waiting = seen.poisons;
  seen.next_poison = waiting.empty() ? 0 : seen.next_poison - seconds;
  const double between = std::min(BETWEEN_POISONS, ALL_POISONS / double(std::max<size_t>(1, waiting.size())));
  auto next = waiting.begin();
  for (; next != waiting.end() && seen.next_poison <= 0; ++next) {
    if (const Enemy* on = next->on.get()) next->anchor = anchor_of(*on);
    stack(seen, *next);
    seen.next_poison += between;
  }
  waiting.erase(waiting.begin(), next);
}

void write(HitNumber& number, std::string_view text, bool exclaims) { snprintf(number.text, sizeof number.text, "%.*s%s", int(text.size()), text.data(), exclaims ? "!" : ""); }

CastSum& count(std::vector<CastSum>& sums, const HitNumber& hit, double amount) {
  auto sum = std::find_if(sums.begin(), sums.end(), [&](const CastSum& one) { return one.key == hit.key && one.cast == hit.cast; });
  if (sum == sums.end()) {
    if (sums.size() >= MOST_SUMS) sums.erase(sums.begin());
    sum = sums.insert(sums.end(), {hit.key, hit.cast, 0, 0});
  }
  sum->hits++;
  sum->amount += std::max(0.0, amount);
  return *sum;
}

// From the second hit of a cast on, their sum hangs above the target. A newer cast's takes its place.
void show_sum(std::vector<HitNumber>& numbers, const HitNumber& hit, double amount) {
  HitNumber* shown = nullptr;
  for (HitNumber& one : numbers) if (one.total && one.key == hit.key && one.cast == hit.cast) shown = &one;
  if (!shown) {
    for (HitNumber& one : numbers) if (one.total && (one.key == hit.key || one.anchor.distance(hit.anchor) < NEAR_SUM)) one.life = std::min(one.life, CUT_SHORT);
    HitNumber made = hit;
    made.total = true;
    made.column = made.drift = 0;
    made.rise = SUM_RISE;
    shown = &put(numbers, made);
  }
  shown->life = SUM_LIFE;
  write(*shown, format::compact(amount), false);
}

// ---- the signs: pictures, so that each can hop and grow by itself (content/art/effects/digits.js) ----

constexpr const char* DIGITS = "assets/fx/hit/digits.png";
constexpr std::string_view SIGNS = "0123456789.,-+!%mbtqaisxpocnd";
constexpr int COLUMNS = 15, SHEET_SIZE = 64, LINE = 66;
constexpr Vec2 CELL{80, 96};

struct Sign { Picture rim, white, gold; float width = 0; };  // of its place in the line, at size 1

struct Sheet {
  std::array<Sign, 128> signs;
  Sheet() {
    const Font font({"assets/fonts/LilitaOne-Regular.ttf"});
    const Picture picture = ::pictures::load(DIGITS);
    const int rows = (int(SIGNS.size()) + COLUMNS - 1) / COLUMNS;
    for (int i = 0; i < int(SIGNS.size()); i++) {
      auto cell = [&](int layer) { return picture.part({Vec2(i % COLUMNS, layer * rows + i / COLUMNS) * CELL, CELL}); };
      const std::string sign(1, SIGNS[size_t(i)]);
      signs[size_t(sign[0])] = {cell(0), cell(1), cell(2), text_width(exact(sign), font, SHEET_SIZE) / SHEET_SIZE};
    }
  }
};
const Sign& sign(char which) {
  static const Sheet sheet;
  return sheet.signs[size_t(which) & 127];
}

float width(const HitNumber& number) {
  float all = 0;
  for (const char* at = number.text; *at; at++) all += sign(*at).width;
  return all * size(number);
}

// A cast strikes neighbours, too: 24 and 584 side by side would read as one sum. They step aside, and back when there is room.
void part_sums(std::vector<HitNumber>& numbers, float seconds) {
  for (HitNumber& one : numbers) if (one.total) one.column = float(maths::toward(one.column, 0, SUMS_RETURN * seconds));
  for (size_t i = 1; i < numbers.size(); i++) {
    for (size_t j = 0; j < i && numbers[i].total; j++) {
      if (!numbers[j].total) continue;
      const Vec2 apart = numbers[i].at() - numbers[j].at();
      const float missing = (width(numbers[i]) + width(numbers[j])) / 2 + BETWEEN_SUMS - std::abs(apart.x);
      if (missing <= 0 || std::abs(apart.y) >= SUM_HEIGHT) continue;
      const float aside = std::copysign(missing / 2 / HitNumber::COLUMN, apart.x);
      numbers[i].column += aside;
      numbers[j].column -= aside;
    }
  }
}

// ---- how they move ----

double pop(double age) {
  return age < 0.16 ? 1.2 - 0.65 * std::pow(1 - age / 0.16, 3) : std::max(1.0, 1.2 - 0.2 * (age - 0.16) / 0.12);
}
double seen(const HitNumber& number) { return maths::clamp(number.life / (number.total ? 0.4f : FADE), 0.0f, 1.0f); }

// Nobody reads thirty numbers at once, and everybody wants to see whom they hit: the more there are, the sooner they fade. 0: all can stay.
double crowded(const std::vector<HitNumber>& numbers) {
  constexpr double READABLE = 8, FAR_TOO_MANY = 28;
  const auto digits = std::count_if(numbers.begin(), numbers.end(), [](const HitNumber& one) { return one.digits && !one.total; });
  return maths::clamp((double(digits) - READABLE) / (FAR_TOO_MANY - READABLE), 0.0, 1.0);
}
// Nor are towers of them seen over a crowd: those that came after it push one up, until nobody reads it any more.
double pushed_off(const HitNumber& number, double crowd) {
  constexpr double FROM = 0.25;
  return number.digits && !number.total && !number.loud ? std::min(1.0, crowd / FROM) * maths::smoothstep(36, 96, number.rise) : 0;
}
double seen(const HitNumber& number, double crowd) { return seen(number) * (1 - pushed_off(number, crowd)) * (1 - crowd * maths::smoothstep(0.25, 0.55, age(number))); }

struct Place { float x, hop, scale; };  // of one sign, from the number's place
Place place(const HitNumber& number, int which, float x) {
  const float all = age(number);
  if (number.total) return {x, 0, float(std::max(1.0, 1.12 - 0.8 * all))};
  const float own = all - float(which) * STAGGER;
  if (own < 0) return {x, 0, 0};
  const double shrunk = maths::mix(1.0, 0.72, maths::clamp((all - 0.24) / 0.45, 0.0, 1.0));
  return {x, -HOP * float(std::sin(maths::PI * std::min(1.0f, own / 0.32f))), float(pop(own) * shrunk)};
}

// All rims lie beneath all faces, so that no sign bites into its neighbour.
void draw_signs(Canvas& canvas, const HitNumber& number, double crowd = 0) {
  const float high = size(number), left = -width(number) / 2, visible = float(seen(number, crowd));
  if (visible <= 0) return;
  const bool gold = golden(number);
  const Color ink = gold ? WHITE : number.color;
  for (bool rim : {true, false}) {
    float x = left;
    int which = 0;
    for (const char* at = number.text; *at; at++, which++) {
      const Sign& drawn = sign(*at);
      const float wide = drawn.width * high;
      const Place place = hit_numbers::place(number, which, x + wide / 2);
      x += wide;
      const float grown = place.scale * high / SHEET_SIZE;
      const Vec2 corner = number.at() + Vec2(place.x, place.hop) - Vec2(CELL.x / 2, LINE) * grown;
      if (grown > 0) canvas.picture(rim ? drawn.rim : gold ? drawn.gold : drawn.white, {corner, CELL * grown}, (rim ? WHITE : ink).alpha(visible));
    }
  }
}

enum Burst : size_t { CRITICAL, HEADSHOT, BOTH, MAGIC };
constexpr const char* BURSTS[] = {"assets/fx/hit/dmgbg_crit.png", "assets/fx/hit/dmgbg_headshot.png", "assets/fx/hit/dmgbg_both.png", "assets/fx/hit/dmgbg_magic.png"};
const std::vector<Picture>& bursts() {
  static const std::vector<Picture> loaded = [] {
    std::vector<Picture> all;
    for (const char* file : BURSTS) all.push_back(::pictures::load(file));
    return all;
  }();
  return loaded;
}

void draw_burst(Canvas& canvas, const HitNumber& number, double crowd) {
  const show::Emphasis& emphasis = number.emphasis;
  const Picture& picture = bursts()[emphasis.critical && emphasis.headshot ? BOTH : emphasis.headshot ? HEADSHOT : emphasis.magical ? MAGIC : CRITICAL];
  const float old = age(number), across = width(number) * 1.2f + 30;
  const Vec2 extent = Vec2(across, across * 0.62) * pop(old);
  const double worn = maths::mix(0.95, 0.0, maths::clamp((old - 0.15) / 0.2, 0.0, 1.0));  // a flash: whoever was hit has a face, too
  canvas.sprite(picture, Transform::of(number.at() - Vec2(0, 10), 0.08 * std::sin(2.4 * old), extent / picture.size()), WHITE.alpha(worn * seen(number, crowd) * (1 - 0.4 * crowd)));
}

void draw_words(Canvas& canvas, const HitNumber& said) {
  static const Font font({"assets/fonts/LilitaOne-Regular.ttf", "assets/fonts/Itim-Regular.ttf"});
  TextLook look;
  look.ink = said.color.alpha(seen(said));
  look.outline = PLUM.alpha(seen(said));
  look.outline_width = 2.5f;
  look.shadow = PLUM.alpha(0.45 * seen(said));
  look.shadow_offset = {1, 3};
  const int size = said.loud ? LOUD_SIZE : WORD_SIZE;
  canvas.text(said.text, font, size, said.at() - Vec2(text_width(exact(std::string(said.text)), font, size) / 2, 0), look);
}

bool wanted() { return options::get("damage_numbers").flag(true); }

}  // namespace

void add(Spectacle& seen, const Enemy& on, double amount, show::Emphasis emphasis, uint32_t cast) {
  if (!wanted()) return;
  HitNumber hit{};
  hit.emphasis = emphasis;
  hit.color = emphasis.poison ? VENOM : CREAM;
  hit.digits = true;
  write(hit, format::compact(std::round(amount)), strong(hit));
  hit.on = on;
  hit.key = on.serial;
  hit.cast = cast;
  hit.anchor = anchor_of(on);
  hit.column = on.boss ? (seen.side = -seen.side) : 0;
  hit.life = LIFE;
  if (emphasis.poison) return seen.poisons.push_back(hit);
  stack(seen, hit);
  if (!cast) return;
  const CastSum& sum = count(seen.sums, hit, std::round(amount));
  if (sum.hits > 1) show_sum(seen.numbers, hit, sum.amount);
}

void say(Spectacle& seen, Vec2 at, std::string_view text, Color color, bool loud) {
  const bool number = text.find_first_not_of("0123456789.,-+") == std::string_view::npos;
  if (number && !wanted()) return;
  HitNumber said{};
  write(said, text, false);
  said.color = color;
  said.loud = loud;
  said.digits = number;
  said.anchor = anchored(at);
  said.key = OF_A_PLACE | uint32_t(int(said.anchor.x) * 1024 + int(said.anchor.y));  // what is said at one place makes room, too
  said.life = lasts(said);
  stack(seen, said);
}

void advance(Spectacle& seen, double seconds) {
  const float time = float(seconds);
  show_poisons(seen, seconds);
  for (HitNumber& one : seen.numbers) {
    one.life -= time;
    if (const Enemy* on = one.on.get()) one.anchor = anchor_of(*on);
    if (one.total) one.rise = std::min(SUM_RISE, one.anchor.y - TOP);
    else one.drift = std::min(MOST_DRIFT, one.drift + DRIFT * time);
  }
  part_sums(seen.numbers, time);
  std::erase_if(seen.numbers, [](const HitNumber& one) { return one.life <= 0; });
  forget_oldest(seen.numbers);
}

void draw(Canvas& canvas, const Spectacle& seen) {
  const double crowd = crowded(seen.numbers);
  const auto draw = [&](const HitNumber& one, auto drawing) {  // none over the face of a boss who is making its entrance
    const double shows = seen.entrance.hush(one.at());
    if (shows >= 1) drawing();
    else if (shows > 0) canvas.faded(shows, drawing);
  };
  for (const HitNumber& one : seen.numbers) if (strong(one) && !one.total) draw(one, [&] { draw_burst(canvas, one, crowd); });
  for (const HitNumber& one : seen.numbers) if (one.digits && !one.total) draw(one, [&] { draw_signs(canvas, one, one.key & OF_A_PLACE ? 0 : crowd); });
  for (const HitNumber& one : seen.numbers) if (!one.digits) draw_words(canvas, one);
  for (const HitNumber& one : seen.numbers) if (one.total) draw(one, [&] { draw_signs(canvas, one); });
}

std::vector<std::string> files() {
  std::vector<std::string> all(std::begin(BURSTS), std::end(BURSTS));
  all.push_back(DIGITS);
  return all;
}

void draw_letters(Canvas& canvas) {
  for (const char* words : {"0123456789,-", "LEVEL EVADE SHIELD"}) {
    HitNumber said{};                              // with no life left
    std::snprintf(said.text, sizeof said.text, "%s", words);
    for (int i = 0; i < 4; i++) {                  // they are sharp to a quarter of a pixel
      said.anchor.x = float(i) / 4;
      draw_words(canvas, said);
    }
  }
}

std::vector<Picture> pictures() {
  std::vector<Picture> all = bursts();
  for (char which : SIGNS) for (const Picture* layer : {&sign(which).rim, &sign(which).white, &sign(which).gold}) all.push_back(*layer);
  return all;
}

}  // namespace hit_numbers
