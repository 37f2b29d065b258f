#include <algorithm>
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/label.h"
#include "engine/tree/tree.h"

namespace {

constexpr float SLANT = 0.18f;  // italics, for faces that have none

// Something that stands on a line: a stretch of one run, or a picture.
struct Piece {
  const markup::Run* run;
  std::string text;
  TextBlockPtr block;
  Picture picture;
  Rect at;
};

}  // namespace

struct RichLabel::Setting {
  std::string shown;
  float width = 0, line_gap = 0;
  int text_size = 0;
  const Font* bold = nullptr;
  uint32_t version = 0;
  std::vector<markup::Run> runs;
  std::vector<Piece> pieces;
  float height = 0, widest = 0;
  bool moves = false;
};

namespace {

class RichSetter {
 public:
  RichSetter(const RichLabel& label, const Font& plain, const Font& bold, float width) : label_(label), plain_(plain), bold_(bold), width_(width) {}

  void set(const std::vector<markup::Run>& runs, std::vector<Piece>& out, float& height, float& widest) {
    out_ = &out;
    for (size_t i = 0; i < runs.size(); i++) {
      const markup::Run& run = runs[i];
      align_ = run.align;
      if (run.break_after) { end_line(run); continue; }
      if (!run.image.empty()) add_picture(run); else add_text(run, i + 1 < runs.size() ? runs[i + 1].text : "");
    }
    end_line(runs.empty() ? markup::Run() : runs.back(), true);
    height = std::max(0.0f, top_ - label_.line_gap);
    widest = widest_;
  }

 private:
  const Font& font(const markup::Run& run) const { return run.bold ? bold_ : plain_; }
  int size(const markup::Run& run) const { return run.size ? run.size : int(label_.text_size); }

  void add_picture(const markup::Run& run) {
    Piece piece{&run, {}, nullptr, pictures::load(run.image), {}};
    Vec2 own = piece.picture.size();
    float width = run.image_width, height = run.image_height;
    if (!width && !height) width = own.x, height = own.y;
    else if (!height) height = own.x > 0 ? width * own.y / own.x : width;
    else if (!width) width = own.y > 0 ? height * own.x / own.y : height;
    piece.at = {x_, 0, width, height};
    if (width_ > 0 && x_ > 0 && x_ + width > width_) wrap(run);
    piece.at.x = x_;
    x_ += width;
    line_.push_back(std::move(piece));
  }

  // Words go onto the line one by one; what stays together on it becomes one piece again.
  void add_text(const markup::Run& run, const std::string& next) {
    size_t from = 0;
    std::string stretch;
    float begin = x_;
    auto flush = [&] {
      if (stretch.empty()) return;
      TextBlockPtr block = set_text(stretch, font(run), size(run));
      line_.push_back({&run, stretch, block, {}, {begin, 0, block->extent.x, block->extent.y}});
      stretch.clear();
    };
    std::string with_next = run.text + text::left(next, 1);  // a word may go on in the next run
    for (size_t end : word_breaks(with_next)) {
      end = std::min(end, text::length(run.text));
      if (end <= from) break;
      std::string word = text::left(text::from(run.text, from), end - from);
      from = end;
      float solid = text_width(exact(std::string(word).erase(word.find_last_not_of(' ') + 1)), font(run), size(run));
      if (width_ > 0 && x_ > 0 && x_ + solid > width_ + 0.01f) {
        flush();
        wrap(run);
        begin = x_;
      }
      stretch += word;
      x_ = begin + text_width(exact(stretch), font(run), size(run));
    }
    flush();
  }

  void wrap(const markup::Run& run) { end_line(run); }

  void end_line(const markup::Run& run, bool last = false) {
    if (last && line_.empty() && top_ > 0) return;
    float ascent = 0, descent = 0, pictures = 0;
    if (line_.empty()) ascent = font(run).ascent(size(run)), descent = font(run).descent(size(run));
    for (const Piece& piece : line_) {
      if (!piece.block) { pictures = std::max(pictures, piece.at.height); continue; }
      ascent = std::max(ascent, piece.block->font->ascent(piece.block->size));
      descent = std::max(descent, piece.block->font->descent(piece.block->size));
    }
    float height = std::max(ascent + descent, pictures), baseline = top_ + (height - ascent - descent) / 2 + ascent;
    float free = width_ > 0 ? width_ - x_ : 0, shift = align_ == markup::Run::LEFT ? 0 : align_ == markup::Run::CENTRE ? free / 2 : free;
    for (Piece& piece : line_) {
      piece.at.x += shift;
      piece.at.y = piece.block ? baseline - piece.block->font->ascent(piece.block->size) : top_ + (height - piece.at.height) / 2;
      out_->push_back(std::move(piece));
    }
    widest_ = std::max(widest_, x_);
    line_.clear();
    x_ = 0;
    top_ += height + label_.line_gap;
  }

  const RichLabel& label_;
  const Font &plain_, &bold_;
  float width_, x_ = 0, top_ = 0, widest_ = 0;
  decltype(markup::Run::align) align_ = markup::Run::LEFT;
  std::vector<Piece> line_, *out_ = nullptr;
};

}  // namespace

RichLabel::RichLabel(Text markup, int size) {
  text = std::move(markup);
  text_size = size;
}

void RichLabel::set_bold_font(const Font& font) {
  bold_ = &font;
  shown_changed(*this);
}

const RichLabel::Setting& RichLabel::setting(float width) const {
  if (!setting_) setting_ = std::make_shared<Setting>();
  Setting& s = *setting_;
  const std::string& shown = text->shown();
  const Font& bold = bold_ ? *bold_ : themed_font("RichLabel/bold");
  bool same = s.version == controls::version() && s.width == width && s.line_gap == line_gap && s.text_size == text_size && s.bold == &bold && s.shown == shown;
  if (same) return s;
  s = Setting();
  s.version = controls::version(), s.width = width, s.line_gap = line_gap, s.text_size = text_size, s.bold = &bold, s.shown = shown;
  s.runs = markup::read(shown);
  RichSetter(*this, font(), bold, width).set(s.runs, s.pieces, s.height, s.widest);
  for (const auto& run : s.runs) s.moves |= run.rainbow.frequency > 0;
  return s;
}

float RichLabel::height_at(float width) const { return setting(width).height; }

Vec2 RichLabel::content_size() const {
  if (size.x <= 0 && least->x <= 0) return {0, setting(0).height};
  return {0, fits_content ? setting(std::max(size.x, least->x)).height : 0};
}

void RichLabel::update(double) {
  if (setting_ && setting_->moves && shown()) redraw();
}

void RichLabel::draw(Canvas& canvas) {
  const Setting& set = setting(size.x);
  float down = align_down == Down::TOP ? 0 : (size.y - set.height) * (align_down == Down::MIDDLE ? 0.5f : 1);
  for (const Piece& piece : set.pieces) {
    Rect at = piece.at.moved({0, down});
    const markup::Run& run = *piece.run;
    if (run.has_background) canvas.rect(at, run.background);
    if (!piece.block) {
      if (piece.picture) canvas.picture(piece.picture, at);
      continue;
    }
    TextLook look;
    look.ink = run.has_color ? run.color : *ink;
    if (run.italic) canvas.push({{1, 0}, {-SLANT, 1}, {(at.y + at.height * 0.75f) * SLANT, 0}});
    if (run.rainbow.frequency > 0) {
      size_t count = text::length(piece.text);
      for (size_t i = 0; i < count; i++) {
        float x = piece.block->caret(i).x;
        look.ink = Color::hsv(run.rainbow.frequency * (frame::time() + (at.x + x) / 50), run.rainbow.saturation, run.rainbow.value);
        canvas.text(*set_text(text::left(text::from(piece.text, i), 1), *piece.block->font, piece.block->size), {at.x + x, at.y}, look);
      }
    } else {
      canvas.text(*piece.block, at.place(), look);
    }
    if (run.underline) canvas.rect({at.x, at.y + piece.block->font->ascent(piece.block->size) + 2, at.width, std::max(1.0f, float(piece.block->size) / 16)}, look.ink);
    if (run.italic) canvas.pop();
  }
}

bool RichLabel::input(const InputEvent& event) {
  if (event.kind != InputEvent::PRESS || event.button != PointerButton::LEFT) return false;
  const Setting& set = setting(size.x);
  float down = align_down == Down::TOP ? 0 : (size.y - set.height) * (align_down == Down::MIDDLE ? 0.5f : 1);
  for (const Piece& piece : set.pieces) {
    if (piece.run->link.empty() || !piece.at.moved({0, down}).has(to_own(event.at))) continue;
    std::string link = piece.run->link;
    link_pressed.emit(link);
    return true;
  }
  return false;
}
