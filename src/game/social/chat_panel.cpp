#include "game/social/chat_panel.h"
#include <algorithm>
#include <map>
#include "base/maths.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "game/goods/announce_popup.h"
#include "game/goods/chat_link.h"
#include "game/hub/game.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/look/signs.h"
#include "game/run/field_cards.h"
#include "game/social/chat.h"
#include "game/social/chat_pin.h"
#include "game/social/chat_push.h"
#include "game/social/chat_wishes.h"
#include "game/social/chat_words.h"
#include "game/social/linked_things.h"
#include "game/social/player_card.h"
#include "game/social/staff_notices.h"
#include "game/start/phone_page.h"

namespace chat_panel {
namespace {

constexpr float LEFT = 16, BOTTOM = 700, WIDTH = 384, FOLDED = 86, PINNED = 40;
constexpr float ABOVE_DOCK = 606, BELOW_WAYS = 288;  // on a phone it lies open between these buttons
constexpr Rect IN_A_RUN{467, 331, WIDTH, 250}, ASIDE{716, 236, WIDTH, 250};
constexpr Rect ON_A_PHONE{600, 236, WIDTH, 190};  // in a run: there it hangs from the upper edge, above the monsters
constexpr float ROOM = 336, GAP = 3;            // of a line, beside the bar of the list; between two

// What is no line of anybody: the numbers below 0 are theirs.
chat::Line remark(const char* channel, const Text& words, int64_t number) {
  chat::Line line;
  line.channel = channel;
  line.text = words.shown();
  line.notice = true;
  line.number = number;
  return line;
}

std::vector<chat::Line> lines_for(const Game& game) {
  const chat::Room& room = chat::room();
  std::vector<chat::Line> lines;
  for (const chat::Line& line : room.lines)
    if (chat::shows(line, game) && (!room.expanded || room.channel == "All" || line.channel == room.channel)) lines.push_back(line);
  if (lines.empty()) lines.push_back(remark("", "No messages yet.", -1));
  const chat::Reach reach = chat::reach(game);
  if (reach == chat::Reach::DEVICE) lines.push_back(remark("System", both("No server: only you can read what you write.", "ไม่ได้ต่อเซิร์ฟเวอร์ มีแค่คุณที่เห็นข้อความ"), -2));
  if (reach == chat::Reach::LOST) lines.push_back(remark("System", both("The chat is out of reach. Trying again...", "ติดต่อแชทไม่ได้ กำลังลองใหม่..."), -3));
  return lines;
}

// ---- the panel ----

class ChatPanel : public Panel {
 public:
  explicit ChatPanel(Game& game) : game_(game) {
    name = NAME;
    pointer = Pointer::STOP;
  }

 protected:
  void enter() override {
    ruler_ = &game_.rich_label(*this, Text(), {0, 0, ROOM, 0}, 14);
    ruler_->visible = false;
    add_grip();
    every(*this, 1, [this] { look_around(); });
    at_frame_end(*this, [this] { ask(game_); });
    if (pins()) pin_ = chat_pin::what_waits(game_);
  }

  void update(double) override {
    chat::settle(game_);
    chat::Room& room = chat::room();
    if (!body_ || shape_ != shape() || scale.y != grown()) build();
    else if (seen_ != room.changes || reach_ != chat::reach(game_)) show_lines();
    if (input_ && input_->text() != room.draft) input_->set_text(room.draft);
    if (to_ && text::trim(to_->text()) != room.whisper_to) to_->set_text(room.whisper_to);
    if (unread_ && unread_->visible && at_end()) unread_->visible = false;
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
    const bool same_tab = std::get<1>(shape_) == chat::room().channel, unread = unread_ && unread_->visible;
    const Reading read = same_tab ? reading() : Reading();
    const int64_t known = newest_;
    shape_ = shape();
    if (body_) body_->remove();
    list_ = nullptr;
    preview_ = unread_ = nullptr;
    input_ = to_ = nullptr;
    heights_.clear();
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
    show_lines();
    if (list_ && read_on(read)) unread_->visible = unread || newest_ > known;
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
    list_ = &named("ChatLines", body_->add<SeenRows>());
    list_->place({14, top + 5, ROOM + 20, foot - top - 10});
    unread_ = &named("ChatUnread", game_.button(*body_, both("New messages", "ข้อความใหม่"), {122, foot - 34, 140, 28}, [self = Handle(*this)] { if (self) self->go_to_end(); }, 14));
    unread_->visible = false;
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
    preview_ = &named("ChatPreview", body_->add<Button>());
    const bool small = game_.is_small();                 // then the lines take all of it, and a press on them opens it
    preview_->place({8, top, size.x - (small ? 16 : 96), size.y - top - 7});
    preview_->clips = true;
    preview_->cursor = Cursor::HAND;
    warm_glass::color_button(*preview_, paper::slip(WHITE.alpha(0.62), 12, WHITE.alpha(0.8), 1));
    preview_->pressed.connect(*this, [] { chat::room().expanded = chat::room().begins = true; });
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

  // ---- lines ----
  float height_of(const chat::Line& line) {
    const auto [known, anew] = heights_.try_emplace(line.number, 0.0f);
    if (anew) {
      ruler_->text_size = chat_words::size_of(line);
      ruler_->text = exact(chat_words::marked(line, list_));
      known->second = std::max(ruler_->height_at(list_ ? ROOM : preview_->size.x - 16), float(chat_words::size_of(line)) + 6);
    }
    return known->second;
  }

  // The first line in sight, and how much of it is above the edge; none when the newest are in sight.
  struct Reading { int64_t number = 0; float above = 0; };
  Reading reading() {
    if (at_end()) return {};
    const float edge = list_->offset().y;
    float top = 0;
    for (const chat::Line& line : lines_) {
      const float foot = top + height_of(line) + GAP;
      if (foot > edge) return {line.number, edge - top};
      top = foot;
    }
    return {};
  }
  bool read_on(const Reading& read) {
    float top = 0;
    for (const chat::Line& line : lines_) {
      if (line.number == read.number) return list_->set_offset({0, top + read.above}), true;
      top += height_of(line) + GAP;
    }
    return false;
  }

  bool at_end() const { return !list_ || list_->offset().y >= list_->range().y - 8; }
  void go_to_end() { if (list_) list_->go_to(list_->count() - 1); }

  void show_lines() {
    const bool follows = at_end();
    const Reading read = reading();
    seen_ = chat::room().changes;
    reach_ = chat::reach(game_);
    lines_ = lines_for(game_);
    std::erase_if(heights_, [first = chat::room().lines.empty() ? 0 : chat::room().lines[0].number](const auto& known) { return known.first < first; });
    if (!list_) return show_newest();
    list_->show(int(lines_.size()), [this](int i) { return height_of(lines_[size_t(i)]) + GAP; }, [this](Control& row, int i) { fill_row(row, lines_[size_t(i)]); });
    const auto newest = std::find_if(lines_.rbegin(), lines_.rend(), [](const chat::Line& line) { return line.number > 0; });  // a remark may stand below it
    const int64_t number = newest == lines_.rend() ? 0 : newest->number;
    const bool news = number > std::exchange(newest_, number);
    if (follows || (news && newest->mine)) return go_to_end();
    read_on(read);                                   // whatever has gone above it
    if (news) unread_->visible = true;
  }

  void fill_row(Control& row, const chat::Line& line) {
    if (line.number == looked_at_) slip(row, {0, 0, ROOM + 8, row.size.y}, rgb(0xffe7a6, 0.8), 8, rgb(0xf0c95a, 0.9), 1);
    const std::string marked = chat_words::marked(line, true);
    RichLabel& words = game_.rich_label(row, exact(marked), {4, 0, ROOM, row.size.y}, chat_words::size_of(line));
    if (!text::contains(marked, "[url=")) return;
    words.pointer = Pointer::PASS;
    words.link_pressed.connect(*this, [this, number = line.number](const std::string& link) { if (text::is_whole(link)) look_at(link, number); });
    linked_things::explain(game_, words);
  }

  // The line stays marked while one looks at who wrote it.
  void look_at(const std::string& uid, int64_t number) {
    Node* card = player_card::open(game_, uid);
    if (!card) return;
    looked_at_ = number;
    seen_ = -1;
    card->left.connect(*this, [this, number] {
      if (looked_at_ == number) looked_at_ = 0;
      seen_ = -1;
    });
  }

  void show_newest() {
    constexpr size_t MOST = 3;
    const float room = preview_->size.y - 6;
    preview_->remove_children();
    size_t first = lines_.size();
    float high = 0;
    while (first > 0 && lines_.size() - first < MOST) {
      const float more = height_of(lines_[first - 1]);
      if (high > 0 && high + more > room) break;
      high += more;
      first--;
    }
    float y = std::max(3.0f, (preview_->size.y - high) / 2);
    for (size_t i = first; i < lines_.size(); i++) {
      game_.rich_label(*preview_, exact(chat_words::marked(lines_[i], false)), {8, y, preview_->size.x - 16, height_of(lines_[i])}, chat_words::size_of(lines_[i]));
      y += height_of(lines_[i]);
    }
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

  RichLabel* ruler_ = nullptr;                  // measures lines before they are shown
  Control* body_ = nullptr;
  SeenRows* list_ = nullptr;
  Button *preview_ = nullptr, *unread_ = nullptr;
  ShapeOf<std::string> shape_;
  chat_pin::Pin pin_;
  std::vector<chat::Line> lines_;
  std::map<int64_t, float> heights_;
  int64_t looked_at_ = 0, newest_ = 0;          // numbers of lines
  int seen_ = -1, ticks_ = 0, resized_ = 0;
  chat::Reach reach_ = chat::Reach::DEVICE;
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
