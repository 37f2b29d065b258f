#include "game/lobby/news_banner.h"
#include <algorithm>
#include "engine/tree/tree.h"
#include "engine/tree/tween.h"
#include "game/events/go_to.h"
#include "game/hub/game.h"
#include "game/look/on_art.h"
#include "game/look/renewal.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/online/live_feed.h"
#include "game/online/published.h"
#include "game/online/server_pictures.h"

namespace news_banner {
namespace {

constexpr Rect PLACE{978, 92, 282, 102}, PICTURE{6, 6, 270, 90};
constexpr float ROUND = 10;
constexpr double MOST_AGE = 60, FADE = 0.35, SHOWN = 6, SHORTEST = 2;  // seconds

class Banner : public Control {
 public:
  explicit Banner(Game& game);

 protected:
  void enter() override { gather(); }
  void update(double seconds) override;

 private:
  struct News { Value entry; Picture picture; };

  Task gather();
  void take(std::vector<News> found);
  void show(bool fades);
  void draw_dots(Canvas& canvas) const;
  Button& add_button();

  Game& game_;
  std::vector<News> news_;
  size_t shown_ = 0;
  double clock_ = 0, each_ = SHOWN;
  int gathered_ = 0;
  Control& windows_;
  Label& title_;
  Drawing& dots_;
  Button& open_;
};

Banner::Banner(Game& game)
    : game_(game),
      windows_((named("Frame", add<Panel>(warm_glass::surface(warm_glass::NORMAL))).place({Vec2(), PLACE.size()}), named("Picture", add<Control>()))),
      title_(named("Title", on_art::words(game, *this, Text(), {PICTURE.x + 12, PICTURE.y + 8, 246, 30}, 18))),
      dots_(named("Dots", add<Drawing>([this](Canvas& canvas) { draw_dots(canvas); }))),
      open_(add_button()) {
  name = "NewsBanner";
  visible = false;
  place(PLACE);
  windows_.place(PICTURE);
  title_.ellipsis = true;
  live_feed::heard().connect(*this, [this] { gather(); });
}

// It opens its page as a press: some pages ask the server first.
Button& Banner::add_button() {
  Button& button = named("Open", add<Button>());
  button.place(PICTURE);
  button.focusable = false;
  button.cursor = Cursor::HAND;
  for (Look look : ALL_LOOKS) button.set_style(look, BoxStyle::flat(CLEAR, ROUND));
  button.set_style(Look::HOVER, BoxStyle::flat(WHITE.alpha(0.12), ROUND));
  for (Look look : {Look::PRESSED, Look::HOVER_PRESSED}) button.set_style(look, BoxStyle::flat(BLACK.alpha(0.08), ROUND));
  button.pressed.connect([this] {
    if (shown_ < news_.size()) game_.perform([&game = game_, entry = news_[shown_].entry] { go_to::open(game, entry); });
  });
  return button;
}

// One picture after the other, so that no frame has to unpack many.
Task Banner::gather() {
  const int number = ++gathered_;
  const Value live = live_feed::newest(), banners = live["banners"];
  std::vector<Value> entries;
  for (const Value& entry : banners.items()) if (!entry["image"].text().empty()) entries.push_back(entry);
  std::stable_sort(entries.begin(), entries.end(), [](const Value& a, const Value& b) { return a["order"].whole() < b["order"].whole(); });
  std::vector<News> found;
  for (const Value& entry : entries) {
    Later<Picture> asked = server_pictures::ask(game_, entry["image"].text());
    Picture picture = co_await asked;
    if (number != gathered_) co_return;
    if (picture) found.push_back({entry, picture});
  }
  each_ = std::max(SHORTEST, live["banner_seconds"].real(SHOWN));
  renewal::when_free(*this, [this, found] { take(found); });
}

// The server is asked more often than it has news: until then the banners go on in their turn. What the player looks at stays.
void Banner::take(std::vector<News> found) {
  if (std::equal(found.begin(), found.end(), news_.begin(), news_.end(), [](const News& a, const News& b) { return a.entry == b.entry; })) return;
  const std::string before = shown_ < news_.size() ? news_[shown_].entry["id"].id() : "";
  news_ = std::move(found);
  shown_ = 0;
  clock_ = 0;
  for (size_t i = 0; i < news_.size(); i++) if (!before.empty() && news_[i].entry["id"].id() == before) shown_ = i;
  show(false);
}

void Banner::update(double seconds) {
  live_feed::look(game_, MOST_AGE);
  if (news_.size() < 2) return;
  clock_ += seconds;
  if (clock_ < each_ || tree().touched()) return;
  clock_ = 0;
  shown_ = (shown_ + 1) % news_.size();
  show(true);
}

void Banner::show(bool fades) {
  visible = !news_.empty();
  if (!visible) return;
  const News& news = news_[shown_];
  const std::string title = news.entry["hide_title"].flag() ? "" : published::words(news.entry, "title");
  if (!fades) windows_.remove_children();
  PictureArea& window = painted_window(windows_, {Vec2(), PICTURE.size()}, news.picture, server_pictures::FOCUS, {.radius = ROUND, .colour = 1.2f, .light = 1.04f, .foot = 0.2f});
  open_.visible = go_to::leads(news.entry);
  title_.text = exact(title);
  thai_wrap::fit(title_, 18, 13, 1);
  dots_.redraw();
  if (!fades) return;
  title_.tint = window.tint = WHITE.alpha(0);
  tween(title_).fade(title_, 1, FADE);
  tween(window).fade(window, 1, FADE).call([this, &window] {
    for (const auto& older : windows_.children()) if (older && older.get() != &window) older->remove();
  });
}

void Banner::draw_dots(Canvas& canvas) const {
  constexpr Color EDGE{0.08, 0.05, 0.14, 0.55};
  constexpr float SIDE = 8, LONG = 18, GAP = 6, ABOVE_FOOT = 14;
  const float wide = LONG + float(news_.size() - 1) * (SIDE + GAP);
  if (news_.size() < 2 || wide > PICTURE.width) return;
  float x = (PLACE.width - wide) / 2;
  for (size_t i = 0; i < news_.size(); i++) {
    const bool here = i == shown_;
    BoxStyle dot = BoxStyle::flat(here ? warm_glass::GILT : WHITE.alpha(0.6), SIDE / 2);
    dot.border = EDGE;
    dot.border_width = 1;
    canvas.box(dot, {x, PICTURE.bottom() - ABOVE_FOOT, here ? LONG : SIDE, SIDE});
    x += (here ? LONG : SIDE) + GAP;
  }
}

}  // namespace

void add(Game& game, Control& camp) { camp.add<Banner>(game); }

}  // namespace news_banner
