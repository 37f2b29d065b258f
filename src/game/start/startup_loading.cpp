#include "game/start/startup_loading.h"
#include <cmath>
#include "base/edition.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/random.h"
#include "base/settings_file.h"
#include "engine/controls/boxes.h"
#include "engine/system/page.h"
#include "engine/tree/tween.h"
#include "game/look/game_canvas.h"
#include "game/look/signs.h"
#include "game/look/sky_and_ground.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"

namespace {

constexpr double FADE_IN = 0.35, COMES = 0.2, REST = 0.15, FADE_OUT = 0.45;
constexpr double PATIENCE = 0.25;  // seconds that a screen waits for its picture
constexpr float UNSEEN = 0.003f;  // drawn, but no eye can tell
constexpr const char* SCENES = "data/loading_scenes.json";

constexpr Color DUSK = rgb(0x2b2238), PLUM{0.17, 0.11, 0.22}, SHADE{0.094, 0.078, 0.204};
constexpr Color HONEY = rgb(0xffe6a3), PINK = rgb(0xf3b9d6), LILAC = rgb(0xefe6ff);

// ---- the ring ----
constexpr float RING = 264, TRACK_RADIUS = 103, TRACK_WIDTH = 21;
constexpr int MOST_PIECES = 72;

struct Caption { const char* name; const char* english; const char* thai; };
constexpr Caption CAPTIONS[] = {
    {StartupLoading::START, "Loading game", "กำลังโหลดเกม"},   {StartupLoading::STAGE, "Loading stage", "กำลังโหลดด่าน"},
    {StartupLoading::DEPLOY, "Loading stage", "กำลังโหลดด่าน"}, {StartupLoading::RAID, "Loading raid", "กำลังโหลดเรด"},
};

Text caption_of(const std::string& name) {
  for (const Caption& caption : CAPTIONS) if (name == caption.name) return both(caption.english, caption.thai);
  return both("Loading", "กำลังโหลด");
}

// The pictures take turns, also from one start of the game to the next. A browser's page shows the first one before there is a game, and
// that one comes again until the others are there.
Value next_scene() {
  const Value all = package::document(SCENES)["scenes"];
  if (all.empty()) return {};
  SettingsFile file;
  std::string path = files::user("startup_loading.cfg");
  if (!edition().test_mode) file.load(path);
  Page* page = Page::current();
  const Value turn = page ? page->run("window.TrelvoPage ? TrelvoPage.scene() : 0") : Value();
  const int64_t count = int64_t(all.size());
  int64_t index = maths::wrap((page ? turn : file.get("loading", "next")).whole(), count);
  for (int64_t i = 0; i < count && !pictures::here(all[index]["art"].text()); i++) index = (index + 1) % count;
  const int64_t next = (index + 1) % count;
  file.set("loading", "next", next);
  if (!edition().test_mode) files::jot(path, file.written());
  if (page) page->run("if (window.TrelvoPage) TrelvoPage.nextScene(" + std::to_string(next) + ")");
  return all[index];
}

// In a window that is wider than the picture its ground is cut off and no head: the stage's name stands above them. In a higher one it
// lies in the middle, where it is seen as elsewhere, and its sky and ground go on.
class Scenery : public PictureArea {
 public:
  explicit Scenery(SkyAndGround::Scene kind) : PictureArea(Picture(), Canvas::COVER) {
    const Vec2 canvas = WindowSheet::UNITS;
    Control& middle = add<Control>();
    middle.hold_point({0.5, 0.5}, {-canvas.x / 2, -canvas.y / 2, canvas.x, canvas.y});
    middle.scale = canvas / game_canvas::SIZE;
    further_ = &middle.add<SkyAndGround>(0, kind);
  }

 protected:
  void update(double) override {
    const Vec2 own = picture->size();
    if (own.x <= 0) return;
    const float seen = std::min(1.0f, WindowSheet::UNITS.x / WindowSheet::UNITS.y * own.y / own.x);
    further_->follow(picture, {(1 - seen) / 2, 0, seen, 1});
  }
  void draw(Canvas& canvas) override {
    const Vec2 own = picture->size();
    const float high = std::min(size.y, WindowSheet::UNITS.y);
    if (own.x > 0) canvas.picture(picture, {0, (size.y - high) / 2, size.x, std::max(high, size.x * own.y / own.x)}, WHITE, fit);
  }

 private:
  SkyAndGround* further_;
};

BoxStyle lore_glass() {
  BoxStyle glass;
  glass.fill = WHITE.alpha(0.55);
  glass.border = WHITE;
  glass.border_width = 2;
  glass.radius = 24;
  glass.margin = Sides(16, 27, 18, 27);
  glass.shadow = Color(0.04, 0.03, 0.12, 0.25);
  glass.shadow_size = 16;
  glass.shadow_offset = {0, 8};
  return glass;
}

// ---- what stands in the ring ----

void write(Canvas& canvas, const std::string& words, int size, Vec2 at, float outline, Color ink) {
  TextLook look;
  look.ink = ink;
  look.outline = PLUM.alpha(0.9);
  look.outline_width = outline;
  canvas.text(words, ui_fonts::bold(), size, at, look);
}

// The number and its sign side by side, "Loading" below.
void write_percent(Canvas& canvas, Vec2 middle, double share, int print) {
  const Font& font = ui_fonts::bold();
  const std::string percent = std::to_string(maths::round(share * 100)), word = both("Loading", "กำลังโหลด").shown();
  const float number = text_width(exact(percent), font, 69), sign = text_width(exact("%"), font, 33), left = middle.x - (number + 3 + sign) / 2;
  write(canvas, percent, 69, {left, middle.y + 10}, 4, WHITE);
  write(canvas, "%", 33, {left + number + 3, middle.y + 10}, 3, WHITE);
  write(canvas, word, print, {middle.x - text_width(exact(word), font, print) / 2, middle.y + 52}, 2.5, LILAC);
}

}  // namespace

StartupLoading::StartupLoading(std::string name, double progress, std::string stage) : WindowSheet(LAYER), progress(progress), stage_(std::move(stage)) {
  this->name = std::move(name);
}

void StartupLoading::enter() {
  WindowSheet::enter();
  if (name != START) {
    if (auto* first = tree().root().child<StartupLoading>(START)) {
      first->game_ready = true;
      updating = false;
      return remove();
    }
  }
  scene_ = next_scene();
  build();
  prepare();
}

// The first screen of all is there before it is seen, so that it comes as a whole.
Task StartupLoading::prepare() {
  if (name == START && edition().display) {
    page().tint = WHITE.alpha(UNSEEN);
    co_await appear_part_by_part(*this, page());
  }
  prepared_ = true;
}

// ---- what stands on it ----

void StartupLoading::stroke(Label& label, int size, float outline) {
  label.set_font(ui_fonts::bold());
  label.text_size = size;
  label.outline = PLUM;
  label.outline_width = outline;
  label.shadow = Color(0.1, 0.06, 0.14, 0.55);
  label.shadow_offset = Vec2(0, 3);
  label.shadow_outline = outline + 2;
}

void StartupLoading::build() {
  Control& page = this->page();
  page.pointer = Pointer::STOP;
  add_art(page);
  if (name != STAGE && pictures::has(signs::LOGO)) corner({0, 0}).add<PictureArea>(pictures::load(signs::LOGO)).place({44, 32, 300, 282});
  add_lore();
  add_progress();
  fitted();
}

// The progress stands to the right of the story, or above it where both have no room side by side. A window that is held upright has
// room for more of the heroes, too.
void StartupLoading::fitted() {
  constexpr Vec2 HEROES{1120, 900};
  constexpr float LEFT = -940, LARGER = 1.5, LINE = 40;  // a tip makes way for what a download says, by a line
  if (beside_ring_) beside_ring_->position = {0, upright() > 1 ? -lore_high_ - LINE : 0};
  if (!heroes_) return;
  const Vec2 size = HEROES * (page().size.y > LARGER * UNITS.y ? LARGER : 1);
  heroes_->hold_point({0.5, 1}, {LEFT, -size.y, size.x, size.y});
}

void StartupLoading::add_art(Control& page) {
  page.add<ColorArea>(DUSK).cover_parent();
  if (!name.empty()) page.tint = CLEAR;       // without a name it hides how a scene is built
  const Value place = package::document(SCENES)["stages"][stage_];
  const bool there = pictures::here(place["art"].text());  // a browser may still fetch it
  Scenery& art = page.add<Scenery>(there ? SkyAndGround::BATTLEFIELD : SkyAndGround::CLEARING);
  art.cover_parent();
  show(art, (there ? place : scene_)["art"].text());
  if (there) add_heroes(page, Color::from_text(place["light"].text()));

  Control& corner = page.add<Control>();  // darker, for ring and caption
  corner.hold_point({1, 1}, {0, 0, 0, 0});
  corner.scale = {930, 540};
  corner.drawn.connect([](Canvas& canvas) { canvas.glow({0, 0}, 1, SHADE.alpha(0.72), SHADE.alpha(0)); });
}

// The heroes of the story, in the light of the place. They stand where the story lies, so it grows dark there.
void StartupLoading::add_heroes(Control& page, Color light) {
  constexpr float DARK_FROM = 0.64f;
  PictureArea& heroes = page.add<PictureArea>();
  heroes_ = &heroes;
  heroes.tint = light;
  show(heroes, scene_["heroes"].text());
  Control& veil = page.add<Control>();
  veil.hold({0, DARK_FROM, 1, 1});
  veil.drawn.connect([&veil](Canvas& canvas) {
    const Color dark = SHADE.alpha(0.45), none = SHADE.alpha(0);
    canvas.gradient({{}, veil.size}, none, none, dark, dark);
  });
}

// Nobody waits for what a browser still fetches.
void StartupLoading::show(PictureArea& area, const std::string& file) {
  const bool awaited = pictures::here(file);
  art_awaited_ += awaited;
  pictures::request(file).then([this, awaited, area = Handle(&area)](const Picture& picture) {
    if (!area) return;
    area->picture = picture;
    art_awaited_ -= awaited;
    if (page().tint.a <= UNSEEN) return;
    area->tint.a = 0;                         // too late to come with the rest
    tween(*area).fade(*area, 1, FADE_IN);
  });
}

void StartupLoading::add_progress() {
  Control& corner = this->corner({1, 1}).add<Control>();
  beside_ring_ = &corner;
  Label& caption = corner.add<Label>(caption_of(name));
  stroke(caption, 39, 5);
  caption.aligned(Across::RIGHT);
  caption.place({-1344, -200, 900, 60});
  dots_ = &corner.add<Control>();
  dots_->place({-432, -178, 60, 16});
  dots_->drawn.connect([this](Canvas& canvas) { draw_dots(canvas); });
  ring_ = &corner.add<Control>();
  ring_->place({-333, -324, RING, RING});
  ring_->drawn.connect([this](Canvas& canvas) { draw_ring(canvas); });
}

// Below the caption, as far as the story leaves room.
void StartupLoading::tell(Text words) {
  constexpr Vec2 ROOM{620, 84};
  const int print = game_canvas::is_small(tree()) ? 32 : 26;
  Label& tip = named(TIP, beside_ring().add<Label>(std::move(words)));
  stroke(tip, print, 4);
  tip.place({-372 - ROOM.x, -146, ROOM.x, ROOM.y});
  tip.ink = HONEY;
  thai_wrap::fit(tip, print, 20, 2);
  thai_wrap::balance(tip);
  tip.position.x = -372 - tip.size.x;
  tip.align = Across::RIGHT;
}

void StartupLoading::add_lore() {
  const Value lore = scene_["lore"];
  if (lore.empty()) return;
  constexpr float WIDEST = 786, EDGE = 54, UNEVEN = 1.12f;
  const bool thai = locale::thai(), small = game_canvas::is_small(tree());
  const int print = small ? 30 : 24;
  FittedPanel& card = corner({0, 1}).add<FittedPanel>(lore_glass());
  Column& column = card.add<Column>(0);

  Text who = exact(scene_[thai ? "who_th" : "who"].text());
  if (!who.empty()) column.add<Label>(who, small ? 28 : 21, rgb(0x8a6bb8)).set_font(ui_fonts::bold());
  Text line = exact(lore[loose_random().whole(0, int64_t(lore.size()) - 1)][thai ? "th" : "en"].text());
  Label& words = column.add<Label>(line, print, rgb(0x394247));
  words.set_font(ui_fonts::bold());
  words.wrap = true;
  float width = text_width(line, ui_fonts::bold(), print) + 4, lines = std::ceil(width / WIDEST);
  words.size.x = lines <= 1 ? width : width / lines * UNEVEN;  // no line holds a single word
  words.least = words.size;

  card.shrink();
  card.place({EDGE, -EDGE - card.size.y, card.size.x, card.size.y});
  lore_high_ = card.size.y;
}

void StartupLoading::draw_ring(Canvas& canvas) const {
  constexpr Vec2 C{RING / 2, RING / 2};
  canvas.ring(C, 134, 5, Color(0.04, 0.03, 0.12, 0.18));
  canvas.disc(C, 132, WHITE.alpha(0.2));
  canvas.ring(C, 130.5, 3, WHITE.alpha(0.75));
  canvas.ring(C, TRACK_RADIUS, TRACK_WIDTH, WHITE.alpha(0.22));
  if (shown_ > 0.002) {
    // The colour changes along the fill, so it is laid in short pieces.
    int pieces = std::max(2, int(std::ceil(shown_ * MOST_PIECES)));
    double top = -maths::PI / 2, piece = shown_ * maths::TURN / pieces;
    for (int i = 0; i < pieces; i++) canvas.arc(C, TRACK_RADIUS, top + piece * i, top + piece * (i + 1), TRACK_WIDTH, HONEY.mix(PINK, (i + 0.5) / pieces));
  }
  write_percent(canvas, C, shown_, game_canvas::is_small(tree()) ? 29 : 21);
}

void StartupLoading::draw_dots(Canvas& canvas) const {
  constexpr double TRAIL[] = {1, 0.7, 0.35};
  int lead = int(clock_ * 3) % 3;
  for (int i = 0; i < 3; i++) {
    double light = TRAIL[(lead - i + 3) % 3];
    Vec2 at{6 + 21 * i, 8};
    canvas.disc(at, 7.5, PLUM.alpha(0.7 * light));
    canvas.disc(at, 6, WHITE.alpha(light));
  }
}

// ---- how it goes on ----

bool StartupLoading::covers() const { return page().tint.a >= 1; }

bool StartupLoading::fill(double seconds) {
  double time = std::min(clock_ / LEAST_TIME, 1.0);
  if (progress < 0) {
    shown_ = 1 - (1 - time) * (1 - time);
    return time >= 1;
  }
  // It creeps forward by itself, never goes back, and keeps the last tenth until the work is done.
  double creep = creeps ? 1 - std::exp(-clock_ / 4) : 0, goal = game_ready ? 1 : 0.9 * std::max(progress, creep);
  shown_ = maths::toward(shown_, std::max(shown_, goal), seconds * (game_ready ? 2.5 : 0.8));
  return game_ready && shown_ >= 1 && time >= 1;
}

void StartupLoading::update(double seconds) {
  if (name == START && edition().display && (art_awaited_ || !prepared_)) return;  // its time begins when it is seen
  clock_ += seconds;
  const bool first = name == START, comes = !art_awaited_ || (!first && clock_ >= PATIENCE);
  if (first && comes && !covers() && Page::current()) {  // the page has shown the same picture until now, and fades itself
    page().tint = WHITE;
    Page::current()->run("if (window.TrelvoPage) TrelvoPage.uncover()");
  }
  if (comes && !covers()) page().tint = WHITE.alpha(std::min(1.0, page().tint.a + seconds / (first ? FADE_IN : COMES)));
  bool full = fill(seconds);
  ring_->redraw();
  dots_->redraw();
  if (!full) return;
  updating = false;
  over.resolve(true);
  tween(*this).wait(REST).fade(*this, 0, FADE_OUT).call([this] { remove(); });
}
