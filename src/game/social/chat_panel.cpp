#include "game/social/chat_panel.h"
#include <algorithm>
#include <map>
#include "base/clocks.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/settings_file.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "engine/text/markup.h"
#include "game/goods/announce_popup.h"
#include "game/goods/staff_tag.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/menu_icons.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/rules/daily_status.h"
#include "game/rules/player_profile.h"
#include "game/social/chat.h"
#include "game/social/chat_push.h"
#include "game/social/player_card.h"
#include "game/start/phone_page.h"

namespace chat_panel {
namespace {

constexpr float LEFT = 16, BOTTOM = 700, WIDTH = 384, FOLDED = 86, PINNED = 44;
constexpr float LEAST_OPEN = 170, MOST_OPEN = 420, USUAL_OPEN = 300;
constexpr float ROOM = 336;                     // of a line, beside the bar of the list
constexpr int MOST_SYSTEM_SIZE = 12;
constexpr const char *SETTINGS = "lobby_chat.cfg", *SECTION = "chat";
constexpr const char *UI = "assets/ui/imagegen_v0769/", *ACTIONS = "assets/ui/glass_ink_v085/actions/";

// ---- how the player wants it ----

struct Wishes {
  double height = USUAL_OPEN, opacity = 0.85;
  int64_t text_size = 14;
  bool pinned = true, time = false;
  int changes = 0;
};
ModuleState<Wishes> wishes;

void load_wishes() {
  SettingsFile file;
  file.load(files::user(SETTINGS));
  const Wishes usual;
  wishes->height = maths::clamp<double>(file.get(SECTION, "height").real(usual.height), LEAST_OPEN, MOST_OPEN);
  wishes->text_size = maths::clamp<int64_t>(file.get(SECTION, "text_size").whole(usual.text_size), 10, 18);
  wishes->opacity = maths::clamp<double>(file.get(SECTION, "opacity").real(usual.opacity), 0, 1);
  wishes->pinned = file.get(SECTION, "pinned").flag(usual.pinned);
  wishes->time = file.get(SECTION, "time").flag(usual.time);
}

void keep_wishes() {
  SettingsFile file;
  file.set(SECTION, "height", wishes->height);
  file.set(SECTION, "text_size", wishes->text_size);
  file.set(SECTION, "opacity", wishes->opacity);
  file.set(SECTION, "pinned", wishes->pinned);
  file.set(SECTION, "time", wishes->time);
  file.save(files::user(SETTINGS));
  wishes->changes++;
}

void open_settings(Game& game) {
  game.menu_route("chat_settings", [&game] { open_settings(game); });
  Panel& page = named("ChatSettingsPage", game.open_modal("CHAT SETTINGS", 392, 620));
  float y = 88;
  auto row = [&](const Text& caption, const std::vector<Text>& choices, size_t chosen, std::function<void(size_t)> choose) {
    constexpr float FROM = 200, WIDE = 390, GAP = 8;
    game.label(page, caption, {30, y, FROM - 40, 44}, 18).align_down = Down::MIDDLE;
    const float width = (WIDE + GAP) / float(choices.size()) - GAP;
    for (size_t i = 0; i < choices.size(); i++) {
      Button& button = game.button(page, choices[i], {FROM + (width + GAP) * float(i), y, width, 44}, [&game, choose, i] {
        choose(i);
        keep_wishes();
        open_settings(game);
      }, 17);
      if (i == chosen) warm_glass::select_button(button, 14);
    }
    y += 56;
  };
  static constexpr int64_t SIZES[] = {10, 12, 14, 16, 18};
  static constexpr double OPACITIES[] = {0.45, 0.65, 0.85, 1};
  const auto size = size_t(std::find(std::begin(SIZES), std::end(SIZES), wishes->text_size) - std::begin(SIZES));
  const auto opacity = size_t(std::find(std::begin(OPACITIES), std::end(OPACITIES), wishes->opacity) - std::begin(OPACITIES));
  row("Text size", {exact("SS"), exact("S"), exact("M"), exact("L"), exact("XL")}, size, [](size_t i) { wishes->text_size = SIZES[i]; });
  row("Opacity", {exact("45%"), exact("65%"), exact("85%"), exact("100%")}, opacity, [](size_t i) { wishes->opacity = OPACITIES[i]; });
  row("Pinned row", {"On", "Off"}, wishes->pinned ? 0 : 1, [](size_t i) { wishes->pinned = i == 0; });
  row(both("Message time", "เวลาข้อความ"), {"On", "Off"}, wishes->time ? 0 : 1, [](size_t i) { wishes->time = i == 0; });
  game.button(page, "Reset size", {200, y + 6, 220, 46}, [] {
    wishes->height = USUAL_OPEN;
    keep_wishes();
  });
}

// ---- a line in markup ----

struct Tone { std::string_view channel; Color ink; };
constexpr Tone TONES[] = {{"All", rgb(0x76828f)}, {"Guild", rgb(0x2f8f4e)}, {"Whisper", rgb(0xb0468e)}, {"System", rgb(0xb97a12)}};
constexpr Color NAME_INK = rgb(0x3b6fb6), TO_INK = rgb(0xb0468e), QUIET = rgb(0x7d868b), GUILD_INK = rgb(0x1f6b35), THING = rgb(0xb5660f), UR = rgb(0xdb6388);

std::string in_color(Color ink, const std::string& words) { return "[color=#" + inked(ink).hex() + "]" + words + "[/color]"; }

// It runs through all hues where one reads; the folded chat rests.
std::string shining(const std::string& words, bool open) {
  return open ? "[rainbow freq=0.35 sat=0.8 val=0.8][b]" + words + "[/b][/rainbow]" : in_color(UR, "[b]" + words + "[/b]");
}

std::string with_ur(std::string_view plain, bool open) {
  auto joins = [&plain](size_t at) { return at < plain.size() && std::isalnum(static_cast<unsigned char>(plain[at])); };
  std::string all;
  size_t from = 0;
  for (size_t at = plain.find("UR"); at != std::string_view::npos; at = plain.find("UR", from)) {
    all += markup::escape(plain.substr(from, at - from));
    const bool word = !joins(at + 2) && (at == 0 || !joins(at - 1));
    all += word ? shining("UR", open) : "UR";
    from = at + 2;
  }
  return all + markup::escape(plain.substr(from));
}

std::string thing(std::string_view name, bool open) {
  const size_t dot = name.rfind("·");
  const bool ur = dot != std::string_view::npos && text::trim(name.substr(dot + std::string_view("·").size())) == "UR";
  const std::string words = "[lb]" + std::string(name) + "]";
  return ur ? shining(words, open) : in_color(THING, "[b]" + words + "[/b]");
}

// "[Jane · SSR]" is a thing that was linked. Everything else is shown as it was typed.
std::string marked_words(std::string_view typed, bool open) {
  std::string all;
  for (size_t at = 0; at < typed.size();) {
    const size_t begin = typed.find('[', at), end = begin == std::string_view::npos ? begin : typed.find_first_of("[]", begin + 1);
    if (end == std::string_view::npos) return all + with_ur(typed.substr(at), open);
    const bool is_thing = typed[end] == ']' && end > begin + 1;
    all += with_ur(typed.substr(at, (is_thing ? begin : end) - at), open);
    if (is_thing) all += thing(typed.substr(begin + 1, end - begin - 1), open);
    at = end;
    if (typed[end] == ']') at++;
    if (typed[end] == ']' && !is_thing) all += "]";
  }
  return all;
}

std::string marked_name(const std::string& name, const std::string& uid, Color ink, bool link) {
  const std::string words = in_color(ink, "[b]" + markup::escape(name) + "[/b]");
  return link && text::is_whole(uid) ? "[url=" + uid + "]" + words + "[/url]" : words;
}

int size_of(const chat::Line& line) { return int(line.channel == "System" ? std::min<int64_t>(wishes->text_size, MOST_SYSTEM_SIZE) : wishes->text_size); }

std::string marked(const chat::Line& line, bool open) {
  if (line.channel.empty()) return in_color(QUIET, line.text);
  const auto tone = std::find_if(std::begin(TONES), std::end(TONES), [&line](const Tone& one) { return one.channel == line.channel; });
  std::string all = "[font_size=" + std::to_string(size_of(line) - 2) + "]" + in_color(tone->ink, "[lb]" + locale::translate(line.channel) + "]");
  if (wishes->time && line.at > 0) {
    const clocks::Date date = clocks::local_date(int64_t(line.at));
    all += " " + in_color(QUIET, format::fill("%02d:%02d", date.hour, date.minute));
  }
  all += "[/font_size] ";
  const bool by_system = line.channel == "System" && line.who == locale::translate("System");  // its channel says so already
  if (!line.who.empty() && !by_system) {
    all += staff_tag::markup(line.tag) + marked_name(line.who, line.uid, NAME_INK, open && !line.mine);
    if (!line.to.empty()) all += " → " + staff_tag::markup(line.to_tag) + marked_name(line.to, line.to_uid, TO_INK, open);
    all += ": ";
  }
  const std::string words = marked_words(line.text, open);
  if (line.notice) return all + "[i]" + in_color(QUIET, words) + "[/i]";
  return all + (line.channel == "Guild" ? in_color(GUILD_INK, words) : words);
}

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

// A light that runs around a button.
void add_running_light(Button& button) {
  if (!motion::on()) return;
  ColorArea& light = named("JoinOrbit", button.add<ColorArea>(rgb(0xffdb6b)));
  light.place(Rect(Vec2(), button.size).grown(3));
  light.material = Material::of("running_light", "vec2 rect_size = vec2(80.0)", R"(
    vec2 p = (uv - 0.5) * rect_size;
    vec2 q = abs(p) - rect_size * 0.5 + 11.0;
    float rim = abs(length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - 8.0);
    float behind = fract(time * 0.45 - atan(p.y * rect_size.x / rect_size.y, p.x) / 6.2831853);
    return vec4(color.rgb, color.a * smoothstep(3.0, 0.5, rim) * max(0.0, 1.0 - behind * 4.5));)").set("rect_size", light.size);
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
    at_frame_end(*this, [this] { ask(); });
    pin_ = what_waits();
  }

  void update(double) override {
    chat::settle(game_);
    chat::Room& room = chat::room();
    if (!body_ || shape_ != shape()) build();
    else if (seen_ != room.changes || reach_ != chat::reach(game_)) show_lines();
    if (input_ && input_->text() != room.draft) input_->set_text(room.draft);
    if (unread_ && unread_->visible && at_end()) unread_->visible = false;
  }

 private:
  // ---- what may change while it stands ----
  using Shape = std::tuple<bool, std::string, std::string, int>;
  Shape shape() const { return {chat::room().expanded, chat::room().channel, pin_, wishes->changes + resized_}; }

  std::string what_waits() const {
    if (!wishes->pinned) return "";
    if (places::waits(game_, "guild")) return "guild";
    return daily_status::claimable(game_.profile->state) ? "daily" : "";
  }

  void ask() {
    if (!chat::online(game_)) return;
    chat_push::keep(game_);
    chat::poll(*game_.online_client, game_);
  }

  void look_around() {
    constexpr int FOLDED_ASKS = 8;  // seconds; open it asks every second
    const bool writes = (input_ && input_->focused()) || (to_ && to_->focused());
    if (!writes && !dragging_) pin_ = what_waits();
    if (++ticks_ % (chat::room().expanded ? 1 : FOLDED_ASKS) == 0) ask();
  }

  // ---- building ----
  void build() {
    const bool writes = input_ && input_->focused();
    const size_t caret = writes ? input_->caret() : 0;
    shape_ = shape();
    if (body_) body_->remove();
    list_ = nullptr;
    preview_ = unread_ = nullptr;
    input_ = to_ = nullptr;
    heights_.clear();
    const bool open = chat::room().expanded;
    const float height = open ? float(wishes->height) : FOLDED + (pin_.empty() ? 0 : PINNED);
    place({LEFT, BOTTOM - height, WIDTH, height});
    BoxStyle glass = warm_glass::surface(warm_glass::PANEL.alpha(wishes->opacity), warm_glass::BORDER, 16, true);
    warm_glass::cast_shadow(glass, warm_glass::Height::PANEL);
    style = glass;
    body_ = &add<Control>();
    body_->place({Vec2(), size});
    grip_->place({0, -6, WIDTH, 16});
    if (Control* guide = static_cast<Node*>(parent())->child<Control>("GameGuideButton")) guide->visible = guide->rect().bottom() <= position.y + 2;
    if (open) build_open();
    else build_folded();
    show_lines();
    if (!writes || !input_) return;
    input_->take_focus();
    input_->set_caret(caret);
  }

  void build_open() {
    chat::Room& room = chat::room();
    struct Tab { const char* caption; std::string icon; float width; };
    float x = 8;
    for (const Tab& one : {Tab{"All", "", 62}, Tab{"Guild", "", 58}, Tab{"Whisper", std::string(UI) + "base/mail.png", 84}, Tab{"System", std::string(ACTIONS) + "shield.png", 82}}) {
      Button& tab = named(std::string("ChatTab") + one.caption, game_.button(*body_, english(one.caption), {x, 9, one.width, 30}, [caption = one.caption] { chat::room().channel = caption; }, 15));
      warm_glass::apply_button(tab, 11);
      if (room.channel == one.caption) warm_glass::select_button(tab, 11);
      tab.icon = one.icon.empty() ? Picture() : pictures::load(one.icon);
      tab.icon_width = 16;
      tab.icon_gap = 3;
      x += one.width + 4;
    }
    add_corners({314, 9, 30, 30}, {347, 9, 30, 30});
    if (!pin_.empty()) add_pin(45);
    const float top = pin_.empty() ? 45 : 45 + PINNED, foot = size.y - 49;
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
    Button& away = named("ChatSend", game_.button(*body_, Text(), {334, y, 42, 36}, [self = Handle(*this)] {
      if (!self) return;
      self->send();
      if (self->input_ && !phone_page::is_phone()) self->input_->take_focus();  // there it would call up the keyboard again
    }));
    warm_glass::green_button(away);
    away.tip = "Send";
    game_.picture(away, std::string(ACTIONS) + "play.png", {10, 7, 22, 22});
  }

  TextField& add_field(const char* called, const Text& hint, int most, Rect at) {
    TextField& field = named(called, body_->add<TextField>(hint, most));
    field.place(at);
    field.text_size = 15;
    warm_glass::bright_field(field, 12);
    return field;
  }

  void build_folded() {
    const float top = pin_.empty() ? 7 : 7 + PINNED;
    if (!pin_.empty()) add_pin(7);
    preview_ = &named("ChatPreview", body_->add<Button>());
    preview_->place({8, top, 288, 72});
    preview_->clips = true;
    preview_->cursor = Cursor::HAND;
    warm_glass::color_button(*preview_, paper::slip(WHITE.alpha(0.62), 12, WHITE.alpha(0.8), 1));
    preview_->pressed.connect([] { chat::room().expanded = true; });
    add_corners({302, top + 19, 34, 34}, {341, top + 19, 34, 34});
  }

  void add_corners(Rect settings, Rect fold) {
    Button& wheel = named("ChatSettings", game_.button(*body_, Text(), settings, [&game = game_] { open_settings(game); }));
    warm_glass::apply_button(wheel, 11);
    wheel.tip = "Settings";
    game_.picture(wheel, std::string(UI) + "base/settings.png", Rect(Vec2(), settings.size()).grown(-5));
    Button& arrow = named("ChatFold", game_.button(*body_, Text(), fold, [] { chat::room().expanded = !chat::room().expanded; }));
    warm_glass::apply_button(arrow, 11);
    arrow.tip = "Chat";
    PictureArea& sign = game_.picture(arrow, std::string(UI) + "chevron_down.png", Rect(Vec2(), fold.size()).grown(-7));
    sign.pivot = sign.size / 2;
    if (!chat::room().expanded) sign.rotation = maths::PI;
  }

  void add_pin(float y) {
    const bool guild = pin_ == "guild";
    Panel& row = glowing(*body_, {8, y, 368, 38}, 12, 7);
    icon_visual::shadow(game_.picture(row, menu_icons::path(guild ? "Guild" : "Daily"), {8, 4, 30, 30}));
    Label& words = game_.heading(row, guild ? Text("Your guild has something waiting.") : Text("Daily rewards are ready."), {44, 0, 232, 38}, 14, inked(rgb(0x7a5a10)));
    words.align_down = Down::MIDDLE;
    words.ellipsis = true;
    Button& go = named("ChatPin", game_.button(row, "Open", {282, 5, 78, 28}, [&game = game_, to = pin_] { places::open(game, to); }, 15));
    warm_glass::gold_button(go);
    go.icon = Picture();
    add_running_light(go);
  }

  // ---- lines ----
  float height_of(const chat::Line& line) {
    const auto [known, anew] = heights_.try_emplace(line.number, 0.0f);
    if (anew) {
      ruler_->text_size = size_of(line);
      ruler_->text = exact(marked(line, list_));
      known->second = std::max(ruler_->height_at(list_ ? ROOM : 272), float(size_of(line)) + 6);
    }
    return known->second;
  }

  bool at_end() const { return !list_ || list_->offset().y >= list_->range().y - 8; }
  void go_to_end() { if (list_) list_->go_to(list_->count() - 1); }

  void show_lines() {
    const int64_t before = lines_.empty() ? 0 : lines_.back().number;
    const bool follows = at_end();
    seen_ = chat::room().changes;
    reach_ = chat::reach(game_);
    lines_ = lines_for(game_);
    if (!list_) return show_newest();
    constexpr float GAP = 3;
    list_->show(int(lines_.size()), [this](int i) { return height_of(lines_[size_t(i)]) + GAP; }, [this](Control& row, int i) { fill_row(row, lines_[size_t(i)]); });
    if (follows || lines_.back().mine) go_to_end();
    else if (lines_.back().number != before) unread_->visible = true;
  }

  void fill_row(Control& row, const chat::Line& line) {
    if (line.number == looked_at_) slip(row, {0, 0, ROOM + 8, row.size.y}, rgb(0xffe7a6, 0.8), 8, rgb(0xf0c95a, 0.9), 1);
    RichLabel& words = game_.rich_label(row, exact(marked(line, true)), {4, 0, ROOM, row.size.y}, size_of(line));
    if (!text::is_whole(line.uid) && !text::is_whole(line.to_uid)) return;
    words.pointer = Pointer::PASS;
    words.link_pressed.connect(*this, [this, number = line.number](const std::string& uid) { look_at(uid, number); });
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
    constexpr float HIGH = 66;
    constexpr size_t MOST = 3;
    preview_->remove_children();
    size_t first = lines_.size();
    float high = 0;
    while (first > 0 && lines_.size() - first < MOST) {
      const float more = height_of(lines_[first - 1]);
      if (high > 0 && high + more > HIGH) break;
      high += more;
      first--;
    }
    float y = std::max(3.0f, (preview_->size.y - high) / 2);
    for (size_t i = first; i < lines_.size(); i++) {
      game_.rich_label(*preview_, exact(marked(lines_[i], false)), {8, y, 272, height_of(lines_[i])}, size_of(lines_[i]));
      y += height_of(lines_[i]);
    }
  }

  void send() {
    if (chat::write(game_) == chat::Sent::TO_WHOM && to_) to_->take_focus();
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
        drag(high_ + from_ - y);
      } else if (event.kind == InputEvent::RELEASE && dragging_) {
        dragging_ = false;
        keep_wishes();
      }
      return true;
    });
  }

  void drag(float wanted) {
    constexpr float OPENS = FOLDED + 60, FOLDS = LEAST_OPEN - 40, STEP = 4;
    chat::Room& room = chat::room();
    if (!room.expanded && wanted <= OPENS) return;
    const double height = std::clamp(wanted, LEAST_OPEN, MOST_OPEN);
    const bool folds = room.expanded && wanted < FOLDS;
    if (std::abs(height - wishes->height) >= STEP) {
      wishes->height = height;
      resized_++;
    }
    room.expanded = !folds;
  }

  Game& game_;
  RichLabel* ruler_ = nullptr;                  // measures lines before they are shown
  Control *body_ = nullptr, *grip_ = nullptr;
  SeenRows* list_ = nullptr;
  Button *preview_ = nullptr, *unread_ = nullptr;
  TextField *input_ = nullptr, *to_ = nullptr;
  Shape shape_;
  std::string pin_;                             // the place where something waits
  std::vector<chat::Line> lines_;
  std::map<int64_t, float> heights_;
  int64_t looked_at_ = 0;
  int seen_ = -1, ticks_ = 0, resized_ = 0;
  chat::Reach reach_ = chat::Reach::DEVICE;
  bool dragging_ = false;
  float from_ = 0, high_ = 0;
};

}  // namespace

void add(Game& game, Control& camp) {
  load_wishes();
  announce_popup::set_chat([](Game&, const announce_popup::ChatLine& line) { chat::post(line.channel, line.who, line.text); });
  camp.add<ChatPanel>(game);
  announce_popup::check_staff(game);
}

}  // namespace chat_panel
