#include "game/social/staff_notices.h"
#include <algorithm>
#include <optional>
#include <set>
#include "base/clocks.h"
#include "base/duration.h"
#include "base/maths.h"
#include "base/text.h"
#include "engine/tree/tween.h"
#include "game/hub/game.h"
#include "game/look/canvas_layer.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/online/live_feed.h"
#include "game/rules/game_clock.h"
#include "game/social/chat.h"

namespace staff_notices {
namespace {

constexpr const char* NAME = "GmLive";
constexpr int LAYER = 115;                       // above pages, cards and other news
constexpr double ASKS = 10;                      // seconds
constexpr size_t MOST_LETTERS = 1000;            // three lines can be read of them

// ---- a notice ----

class Notice : public Panel {
 public:
  // `left` of its `seconds`; 0: it counts nothing down.
  Notice(Game& game, const std::string& words, double seconds, double left) : total_(std::max(seconds, left)) {
    constexpr double READ = 12, AFTER = 3;
    const double now = clocks::running();
    if (left > 0) ends_ = now + left;
    goes_ = left > 0 ? ends_ + AFTER : now + READ;
    name = "GmNotice";
    const float high = left > 0 ? 228 : 192;
    place({(Game::CANVAS.x - WIDE) / 2, 148, WIDE, high});
    pointer = Pointer::STOP;
    cursor = Cursor::HAND;
    BoxStyle card = warm_glass::surface(warm_glass::CREAM.alpha(0.97), WHITE, 20);
    card.border_width = 3;
    warm_glass::cast_shadow(card, warm_glass::Height::PAGE);
    style = card;
    add_head(game);
    Label& text = game.heading(*this, exact(words), {30, 50, WIDE - 60, 96}, 25).aligned(Across::CENTRE);
    text.wrap = true;
    text.ellipsis = true;
    thai_wrap::fit(text, 25, 17, 3);
    if (left > 0) add_countdown(game);
    game.label(*this, both("Tap to close", "แตะเพื่อปิด"), {0, high - 32, WIDE, 22}, game.print(14), Game::INK_MUTED).aligned(Across::CENTRE);
    on_input([this](const InputEvent& event) {
      if (event.kind == InputEvent::PRESS) close();
      return true;
    });
  }

  void close() {
    if (std::exchange(closed_, true)) return;
    pointer = Pointer::IGNORE;
    tween(*this).fade(*this, 0, 0.2).call([this] { remove(); });
  }

 protected:
  void enter() override {
    tint = WHITE.alpha(0);
    tween(*this).fade(*this, 1, 0.25);
  }
  void update(double) override {
    const double now = clocks::running();
    if (now >= goes_) close();
    if (!track_) return;
    const double left = std::max(0.0, ends_ - now);
    const int64_t second = maths::ceil(left);
    if (std::exchange(second_, second) != second) countdown_->text = exact(clock(left));
    fill_->size.x = track_->size.x * float(std::clamp(left / total_, 0.0, 1.0));
    fill_->visible = fill_->size.x >= 2;
  }

 private:
  static constexpr float WIDE = 660;

  void add_head(Game& game) {
    constexpr Color HONEY_STRIP = rgb(0xf6d488), BROWN = rgb(0x5a3f12);
    BoxStyle strip = BoxStyle::flat(HONEY_STRIP, 0);
    strip.radius = Corners(17, 17, 0, 0);
    Panel& head = named("GmNoticeHead", add<Panel>(strip));
    head.place({3, 3, WIDE - 6, 38});
    game.heading(head, both("STAFF ANNOUNCEMENT", "ประกาศจากทีมงาน"), {20, 0, 420, 38}, game.print(17), BROWN).align_down = Down::MIDDLE;
    game.heading(head, exact("Trelvo!"), {WIDE - 226, 0, 200, 38}, game.print(17), BROWN).aligned(Across::RIGHT);
  }

  void add_countdown(Game& game) {
    track_ = &named("GmNoticeTrack", slip(*this, {34, 164, 480, 14}, rgb(0xdfe3e5), 7));
    fill_ = &named("GmNoticeFill", add<Panel>(BoxStyle::flat(rgb(0xf0b73f), 7)));
    fill_->place({34, 164, 480, 14});
    countdown_ = &named("GmNoticeCountdown", game.heading(*this, Text(), {520, 148, 110, 46}, 30, inked(rgb(0xb87708)))).aligned(Across::RIGHT);
  }

  const double total_;
  double ends_ = 0, goes_ = 0;                   // as clocks::running() counts
  int64_t second_ = -1;                          // as it is shown
  Panel *track_ = nullptr, *fill_ = nullptr;
  Label* countdown_ = nullptr;
  bool closed_ = false;
};

// ---- the layer for both ----

class Board : public CanvasLayer {
 public:
  explicit Board(Game& game) : CanvasLayer(LAYER), game_(game) {
    name = NAME;
    canvas().name = "GmStage";
  }

 protected:
  void enter() override {
    CanvasLayer::enter();
    live_feed::heard().connect(*this, [this] { hear(); });
  }
  void update(double) override {
    if (!game_) return remove();                 // somebody has signed out, or in anew
    if (chat::online(*game_)) live_feed::look(*game_, ASKS);
    if (closes_) show_closing();
  }

 private:
  void hear() {
    const Value news = live_feed::newest();
    if (!game_ || news.same_as(heard_)) return;  // no answer came: what was said still holds
    heard_ = news;
    canvas().theme = game_->theme;
    tell(news["gm_broadcast"]);
    const Value& shutdown = news["shutdown"];
    closes_.reset();
    second_ = -1;
    if (shutdown.is_dict()) closes_ = clocks::running() + std::max(0.0, shutdown["seconds_left"].real());
    why_ = text::left(shutdown["message"].text(), MOST_LETTERS);
    if (!closes_ && bar_) bar_->remove();
  }

  void tell(const Value& said) {
    const std::string id = said["id"].id(), words = text::trim(text::left(said["text"].text(), MOST_LETTERS));
    if (id.empty() || words.empty() || !told_.insert(id).second) return;
    const double seconds = std::max(0.0, said["seconds"].real()), created = said["created"].real();
    const double left = created > 0 ? std::clamp(created + seconds - game_clock::now(), 0.0, seconds) : seconds;
    if (notice_) notice_->close();
    notice_ = Handle<Notice>(canvas().add<Notice>(*game_, words, seconds, left));
    chat::post("System", locale::translate("System"), words);
  }

  void show_closing() {
    const int64_t left = std::max<int64_t>(0, maths::ceil(*closes_ - clocks::running()));
    if (std::exchange(second_, left) == left) return;
    if (!bar_) add_bar();
    const Text when = left > 0 ? exact(both("Server closes in ", "เซิร์ฟเวอร์จะปิดใน ").shown() + clock(double(left))) : both("Server is closing…", "กำลังปิดเซิร์ฟเวอร์…");
    words_->text = exact(when.shown() + (why_.empty() ? "" : "  ·  " + why_));
  }

  void add_bar() {
    BoxStyle pill = BoxStyle::flat(rgb(0xd2453c), 17);
    pill.border = WHITE;
    pill.border_width = 2;
    warm_glass::cast_shadow(pill, warm_glass::Height::PANEL);
    Panel& bar = named("GmShutdownBar", canvas().add<Panel>(pill));
    bar.place({(Game::CANVAS.x - 500) / 2, 96, 500, 34});
    words_ = &named("GmShutdownText", game_->heading(bar, Text(), {14, 0, 472, 34}, game_->print(16), WHITE)).aligned(Across::CENTRE);
    words_->ellipsis = true;
    bar_ = Handle<Panel>(bar);
  }

  Handle<Game> game_;
  Value heard_;
  std::set<std::string> told_;
  Handle<Notice> notice_;
  std::optional<double> closes_;                 // as clocks::running() counts
  int64_t second_ = -1;                          // as the bar shows it
  std::string why_;
  Handle<Panel> bar_;
  Label* words_ = nullptr;
};

}  // namespace

void ensure(Game& game) {
  Item& root = game.tree().root();
  if (!root.child(NAME)) root.add<Board>(game);
}

std::string clock(double seconds) {
  const int64_t all = std::max<int64_t>(0, maths::ceil(seconds)), hours = all / 3600;
  return hours ? std::to_string(hours) + ":" + duration::minutes(all % 3600) : duration::minutes(all);
}

}  // namespace staff_notices
