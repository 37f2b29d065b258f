#include "game/social/chat_lines.h"
#include <algorithm>
#include "base/text.h"
#include "game/hub/game.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/social/chat_words.h"
#include "game/social/linked_things.h"
#include "game/social/player_card.h"

namespace {

constexpr float GAP = 3;                        // between two lines
constexpr float BESIDE_LIST = 20, BESIDE_BUTTON = 16;  // so much of the width is not for words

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

}  // namespace

ChatLines::ChatLines(Game& game) : game_(game), ruler_(game.rich_label(*this, Text(), {}, 14)) { ruler_.visible = false; }

void ChatLines::begin_anew(Rect at, float room) {
  place(at);
  if (area_) area_->remove();
  area_ = &add<Control>();
  area_->place({Vec2(), at.size()});
  list_ = nullptr;
  unread_ = preview_ = nullptr;
  room_ = room;
  heights_.clear();
}

void ChatLines::open(Rect at) {
  const std::string& channel = chat::room().channel;
  const Reading read = std::exchange(channel_, channel) == channel ? reading() : Reading();
  const bool unread = unread_ && unread_->visible;
  const int64_t known = newest_;
  begin_anew(at, at.width - BESIDE_LIST);
  list_ = &named("ChatLines", area_->add<SeenRows>());
  list_->place({Vec2(), at.size()});
  unread_ = &named("ChatUnread", game_.button(*area_, both("New messages", "ข้อความใหม่"), {108, at.height - 29, 140, 28}, [self = Handle(*this)] { if (self) self->go_to_end(); }, 14));
  unread_->visible = false;
  show();
  if (read_on(read)) unread_->visible = unread || newest_ > known;
}

void ChatLines::fold(Rect at) {
  begin_anew(at, at.width - BESIDE_BUTTON);
  preview_ = &named("ChatPreview", area_->add<Button>());
  preview_->place({Vec2(), at.size()});
  preview_->clips = true;
  preview_->cursor = Cursor::HAND;
  warm_glass::color_button(*preview_, paper::slip(WHITE.alpha(0.62), 12, WHITE.alpha(0.8), 1));
  preview_->pressed.connect(*this, [] { chat::room().expanded = chat::room().begins = true; });
  show();
}

void ChatLines::update(double) {
  if (area_ && (seen_ != chat::room().changes || reach_ != chat::reach(game_))) show();
  if (unread_ && unread_->visible && at_end()) unread_->visible = false;
}

// ---- where the player reads ----

ChatLines::Reading ChatLines::reading() {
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

bool ChatLines::read_on(const Reading& read) {
  float top = 0;
  for (const chat::Line& line : lines_) {
    if (line.number == read.number) {
      list_->set_offset({0, top + read.above});
      return true;
    }
    top += height_of(line) + GAP;
  }
  return false;
}

bool ChatLines::at_end() const { return !list_ || list_->offset().y >= list_->range().y - 8; }
void ChatLines::go_to_end() { if (list_) list_->go_to(list_->count() - 1); }

// ---- lines ----

float ChatLines::height_of(const chat::Line& line) {
  const auto [known, anew] = heights_.try_emplace(line.number, 0.0f);
  if (anew) {
    ruler_.text_size = chat_words::size_of(line);
    ruler_.text = exact(chat_words::marked(line, list_));
    known->second = std::max(ruler_.height_at(room_), float(chat_words::size_of(line)) + 6);
  }
  return known->second;
}

void ChatLines::show() {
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
  read_on(read);                                // whatever has gone above it
  if (news) unread_->visible = true;
}

void ChatLines::fill_row(Control& row, const chat::Line& line) {
  if (line.number == looked_at_) slip(row, {0, 0, room_ + 8, row.size.y}, rgb(0xffe7a6, 0.8), 8, rgb(0xf0c95a, 0.9), 1);
  const std::string marked = chat_words::marked(line, true);
  RichLabel& words = game_.rich_label(row, exact(marked), {4, 0, room_, row.size.y}, chat_words::size_of(line));
  if (!text::contains(marked, "[url=")) return;
  words.pointer = Pointer::PASS;
  words.link_pressed.connect(*this, [this, number = line.number](const std::string& link) { if (text::is_whole(link)) look_at(link, number); });
  linked_things::explain(game_, words);
}

// The line stays marked while one looks at who wrote it.
void ChatLines::look_at(const std::string& uid, int64_t number) {
  Node* card = player_card::open(game_, uid);
  if (!card) return;
  looked_at_ = number;
  seen_ = -1;
  card->left.connect(*this, [this, number] {
    if (looked_at_ == number) looked_at_ = 0;
    seen_ = -1;
  });
}

void ChatLines::show_newest() {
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
    game_.rich_label(*preview_, exact(chat_words::marked(lines_[i], false)), {8, y, room_, height_of(lines_[i])}, chat_words::size_of(lines_[i]));
    y += height_of(lines_[i]);
  }
}
