#include "game/social/chat_panel.h"
#include <algorithm>
#include "base/maths.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "game/fight/gains/field_cards.h"
#include "game/goods/announce_popup.h"
#include "game/goods/chat_link.h"
#include "game/hub/game.h"
#include "game/look/paper.h"
#include "game/look/signs.h"
#include "game/social/chat.h"
#include "game/social/chat_lines.h"
#include "game/social/chat_pin.h"
#include "game/social/chat_push.h"
#include "game/social/chat_wishes.h"
#include "game/social/staff_notices.h"
#include "game/start/phone_page.h"

namespace chat_panel {
namespace {

constexpr float LEFT = 16, BOTTOM = 700, WIDTH = 384, FOLDED = 86, PINNED = 40;
constexpr float ABOVE_DOCK = 606, BELOW_WAYS = 288;  // on a phone it lies open between these buttons
constexpr Rect IN_A_RUN{467, 331, WIDTH, 250}, ASIDE{716, 236, WIDTH, 250};
constexpr Rect ON_A_PHONE{600, 236, WIDTH, 190};  // in a run: there it hangs from the upper edge, above the monsters

// ---- the panel ----

class ChatPanel : public Panel {
 public:
  explicit ChatPanel(Game& game) : game_(game) {
    name = NAME;
    pointer = Pointer::STOP;
  }

 protected:
  void enter() override {
    lines_ = &add<ChatLines>(game_);
    lines_->z = 1;
    add_grip();
    every(*this, 1, [this] { look_around(); });
    at_frame_end(*this, [this] { ask(game_); });
    if (pins()) pin_ = chat_pin::what_waits(game_);
  }

  void update(double) override {
    chat::settle(game_);
    chat::Room& room = chat::room();
    if (!body_ || shape_ != shape() || scale.y != grown() || !(rect() == spot())) build();
    if (input_ && input_->text() != room.draft) {        // given back, or longer by a link: one goes on at its end
      input_->set_text(room.draft);
      input_->set_caret(text::length(room.draft));
    }
    if (to_ && text::trim(to_->text()) != room.whisper_to) to_->set_text(room.whisper_to);
    if (input_ && std::exchange(room.begins, false) && !phone_page::is_phone()) input_->take_focus();
  }

  // ---- what is different during a run ----
  virtual bool pins() const { return true; }
  virtual Rect spot() const {
    const bool open = chat::room().expanded;
    const float pin = pinned() ? PINNED : 0, high = open ? float(chat_wishes::now().height) : FOLDED + pin;
    if (!game_.is_small()) return {LEFT, BOTTOM - high, WIDTH, high};
    constexpr float TWO_LINES = 60;
    const float beside_dock = WIDTH - 2 * above<Control>()->position.x;  // both keep to the window's edges
    const Vec2 most = open ? Vec2(WIDTH, (ABOVE_DOCK - BELOW_WAYS) / grown()) : Vec2(beside_dock / grown(), TWO_LINES + pin);
    const Vec2 size{std::min(WIDTH, most.x), std::min(high, most.y)};
    return {{LEFT, (open ? ABOVE_DOCK : BOTTOM) - size.y * grown()}, size};
  }
  // On a phone it is read as easily as elsewhere, and open it can be pressed, too.
  virtual float grown() const { return game_.is_small() ? (chat::room().expanded ? 0.83f : 0.78f) / game_canvas::print(tree()) : 1; }
  virtual void fold() { chat::room().expanded = !chat::room().expanded; }
  virtual void send() {
    const bool to_whom = chat::write(game_) == chat::Sent::TO_WHOM;
    if (to_whom && to_) to_->take_focus();
    else if (input_ && !phone_page::is_phone()) input_->take_focus();  // there it would call up the keyboard again
  }
  virtual bool key_in_field(const InputEvent&) { return false; }  // true: taken

  void build() {
    const bool writes = input_ && input_->focused();
    const size_t caret = writes ? input_->caret() : 0;
    shape_ = shape();
    if (body_) body_->remove();
    input_ = to_ = nullptr;
    place(spot());
    scale = Vec2(grown(), grown());
    BoxStyle glass = warm_glass::surface(warm_glass::PANEL.alpha(chat_wishes::now().opacity), warm_glass::BORDER, 16, true);
    warm_glass::cast_shadow(glass, warm_glass::Height::PANEL);
    style = glass;
    body_ = &add<Control>();
    body_->place({Vec2(), size});
    grip_->place({0, -6, size.x, 16});
    if (Control* guide = static_cast<Node*>(parent())->child<Control>("GameGuideButton")) guide->visible = guide->rect().bottom() <= position.y + 2;
    if (chat::room().expanded) build_open();
    else build_folded();
    if (!writes || !input_) return;
    input_->take_focus();
    input_->set_caret(caret);
  }

  Game& game_;
  Control* grip_ = nullptr;
  TextField *input_ = nullptr, *to_ = nullptr;

 private:
  // ---- what may change while it stands ----
  template <class T> using ShapeOf = std::tuple<bool, T, T, int>;
  ShapeOf<std::string_view> shape() const { return {chat::room().expanded, chat::room().channel, pin_.words, chat_wishes::now().changes + resized_}; }

  void look_around() {
    constexpr int FOLDED_ASKS = 8;  // seconds; open it asks every second
    const bool writes = (input_ && input_->focused()) || (to_ && to_->focused());
    const bool presses = tree().held(PointerButton::LEFT);  // what goes under a finger is not pressed
    if (pins() && !writes && !presses) pin_ = chat_pin::what_waits(game_);
    if (++ticks_ % (chat::room().expanded ? 1 : FOLDED_ASKS) == 0) ask(game_);
  }

  // On a phone there is room for it or for lines to read: open, the lines have it.
  bool pinned() const { return pin_.place && !(game_.is_small() && chat::room().expanded); }

  // ---- building ----
  void build_open() {
    chat::Room& room = chat::room();
    struct Tab { const char* caption; std::string icon; float width; };
    float x = 8;
    for (const Tab& one : {Tab{"All", "", 62}, Tab{"Guild", "", 58}, Tab{"Whisper", signs::base("mail"), 84}, Tab{"System", signs::action("shield"), 82}}) {
      Button& tab = named(std::string("ChatTab") + one.caption, game_.button(*body_, english(one.caption), {x, 9, one.width, 30}, [caption = one.caption] { chat::room().channel = caption; }, 15));
      warm_glass::apply_button(tab, 11);
      if (room.channel == one.caption) warm_glass::select_button(tab, 11);
      tab.icon = one.icon.empty() ? Picture() : pictures::load(one.icon);
      tab.icon_width = 16;
      tab.icon_gap = 3;
      x += one.width + 4;
    }
    add_corners({314, 9, 30, 30}, {347, 9, 30, 30});
    if (pinned()) chat_pin::add(game_, *body_, pin_, {8, 45, 368, 36});
    const float top = pinned() ? 45 + PINNED : 45, foot = size.y - 49;
    slip(*body_, {8, top, 368, foot - top}, WHITE.alpha(0.62), 12, WHITE.alpha(0.8), 1);
    lines_->open({14, top + 5, 356, foot - top - 10});
    build_writing(size.y - 43);
  }

  void build_writing(float y) {
    chat::Room& room = chat::room();
    float x = 8;
    if (room.channel == "Whisper") {
      to_ = &add_field("ChatTo", "To", chat::LONGEST_NAME, {x, y, 96, 36});
      to_->set_text(room.whisper_to);
      to_->edited.connect([](const std::string& words) { chat::room().whisper_to = text::trim(words); });
      x += 102;
    }
    input_ = &add_field("ChatInput", "Type a message...", chat::LONGEST, {x, y, 328 - x, 36});
    input_->set_text(room.draft);
    input_->edited.connect([](const std::string& words) { chat::room().draft = words; });
    input_->submitted.connect(*this, [this](const std::string&) { send(); });
    input_->on_input([this](const InputEvent& event) { return key_in_field(event); });
    Button& away = named("ChatSend", game_.button(*body_, Text(), {334, y, 42, 36}, [self = Handle(*this)] { if (self) self->send(); }));
    warm_glass::green_button(away);
    away.titled("Send");
    game_.picture(away, signs::action("play"), {10, 7, 22, 22});
  }

  TextField& add_field(const char* called, const Text& hint, int most, Rect at) {
    TextField& field = named(called, body_->add<TextField>(hint, most));
    field.place(at);
    field.text_size = 15;
    warm_glass::bright_field(field, 12);
    return field;
  }

  void build_folded() {
    const float top = pinned() ? 7 + PINNED : 7;
    if (pinned()) chat_pin::add(game_, *body_, pin_, {8, 7, size.x - 16, 36});
    const bool small = game_.is_small();                 // then the lines take all of it, and a press on them opens it
    lines_->fold({8, top, size.x - (small ? 16 : 96), size.y - top - 7});
    if (!small) add_corners({302, top + 19, 34, 34}, {341, top + 19, 34, 34});
  }

  void add_corners(Rect settings, Rect fold) {
    Button& wheel = named("ChatSettings", game_.button(*body_, Text(), settings, [&game = game_] { chat_wishes::open_page(game); }));
    warm_glass::apply_button(wheel, 11);
    wheel.titled("Settings");
    game_.picture(wheel, signs::base("settings"), Rect(Vec2(), settings.size()).grown(-5));
    Button& arrow = named("ChatFold", game_.button(*body_, Text(), fold, [self = Handle(*this)] { if (self) self->fold(); }));
    warm_glass::apply_button(arrow, 11);
    arrow.titled("Chat");
    PictureArea& sign = game_.picture(arrow, "assets/ui/imagegen_v0769/chevron_down.png", Rect(Vec2(), fold.size()).grown(-7));
    sign.pivot = sign.size / 2;
    if (!chat::room().expanded) sign.rotation = maths::PI;
  }

  // ---- its height ----
  void add_grip() {
    grip_ = &named("ChatGrip", add<Control>());
    grip_->z = 1;
    grip_->pointer = Pointer::STOP;
    grip_->cursor = Cursor::RESIZE_DOWN;
    slip(*grip_, {168, 3, 48, 5}, WHITE.alpha(0.9), 2.5f);
    grip_->on_input([this](const InputEvent& event) {
      const float y = parent()->as_item()->to_own(event.at).y;
      if (event.kind == InputEvent::PRESS && event.button == PointerButton::LEFT) {
        dragging_ = true;
        from_ = y;
        high_ = size.y;
      } else if (event.kind == InputEvent::MOVE && dragging_) {
        drag(high_ + (from_ - y) / scale.y);
      } else if (event.kind == InputEvent::RELEASE && dragging_) {
        dragging_ = false;
        chat_wishes::keep();
      }
      return true;
    });
  }

  void drag(float wanted) {
    constexpr float OPENS = FOLDED + 60, FOLDS = ChatWishes::LEAST_HIGH - 40, STEP = 4;
    chat::Room& room = chat::room();
    if (!room.expanded && wanted <= OPENS) return;
    const double height = std::clamp(wanted, ChatWishes::LEAST_HIGH, ChatWishes::MOST_HIGH);
    const bool folds = room.expanded && wanted < FOLDS;
    if (std::abs(height - chat_wishes::now().height) >= STEP) {
      chat_wishes::now().height = height;
      resized_++;
    }
    room.expanded = !folds;
  }

  ChatLines* lines_ = nullptr;
  Control* body_ = nullptr;
  ShapeOf<std::string> shape_;
  chat_pin::Pin pin_;
  int ticks_ = 0, resized_ = 0;
  bool dragging_ = false;
  float from_ = 0, high_ = 0;
};

// Always open and of one size. Who has nothing to say there closes it. Once a card can be drawn it makes room for that button, and
// does not come back: what moves twice is pressed by mistake.
class RunBox : public ChatPanel {
 public:
  RunBox(Game& game, std::function<void()> close) : ChatPanel(game), close_(std::move(close)) { name = BOX; }

 protected:
  void enter() override {
    ChatPanel::enter();
    grip_->visible = false;
    build();
  }
  void update(double seconds) override {
    ChatPanel::update(seconds);
    if (aside_ || !field_cards::can_draw(game_)) return;
    aside_ = true;
    place(spot());
  }
  bool pins() const override { return false; }
  float grown() const override { return 1; }
  Rect spot() const override {
    if (game_.hud.room.small) return ON_A_PHONE;
    return aside_ ? ASIDE : IN_A_RUN;
  }
  void fold() override { close_(); }
  void send() override {
    if (text::trim(chat::room().draft).empty()) close_();
    else ChatPanel::send();
  }
  bool key_in_field(const InputEvent& event) override {
    const bool leaves = event.kind == InputEvent::KEY_DOWN && event.key == Key::ESCAPE;
    if (leaves) close_();
    return leaves;
  }

 private:
  const std::function<void()> close_;
  bool aside_ = false;
};

}  // namespace

void add(Game& game, Control& camp) {
  chat_wishes::load();
  announce_popup::set_chat([](Game&, const announce_popup::ChatLine& line) { chat::post(line.channel, line.who, line.text); });
  chat_link::set_chat(chat::link);
  camp.add<ChatPanel>(game);
  announce_popup::check_staff(game);
}

Control& add_box(Game& game, Control& over, std::function<void()> close) {
  chat_wishes::load();
  return over.add<RunBox>(game, std::move(close));
}

void ask(Game& game) {
  if (!chat::online(game)) return;
  chat_push::keep(game);
  staff_notices::ensure(game);
  chat::poll(*game.online_client, game);
}

}  // namespace chat_panel
