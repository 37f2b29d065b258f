/*
 * Lays out marked-up text as lines of pieces and paints them, with pictures, links and moving
 * colours. setting() reads the markup into runs, lets RichSetter place them and keeps the result
 * until one of its inputs changes. RichSetter goes paragraph by paragraph: it measures the runs,
 * fills a line word by word and, once a line is full, settles its height, baseline and alignment.
 * Drawing, link lookup and height all go through setting(), so they agree on where things stand.
 */
#include <algorithm>
#include "base/text.h"
#include "engine/canvas/beat.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/label.h"
#include "engine/text/breaks.h"
#include "engine/tree/tree.h"

namespace {

constexpr float SLANT = 0.18f;  // italics, for faces that have none

// Something that stands on a line: a stretch of one run, or a picture.
struct Piece {
  // Points into Setting::runs, so that vector must be filled before the pieces are made and must
  // not change while they exist.
  const markup::Run* run;
  std::string text;
  // Null for a picture, and for text until end_line() sets it; draw() tells the two kinds apart by
  // it.
  TextBlockPtr block;
  Picture picture;
  Rect at;
};

}  // namespace

// One layout with the inputs it was made from: setting() compares the fields up to version and
// rebuilds all of it when one differs.
struct RichLabel::Setting {
  std::string shown;
  float width = 0, line_gap = 0;
  int text_size = 0;
  const Font *plain = nullptr, *bold = nullptr;
  uint32_t version = 0;
  std::vector<markup::Run> runs;
  std::vector<Piece> pieces;
  float height = 0, widest = 0;
  bool moves = false;
};

namespace {

// Sets runs in lines. A word stays together also where its look changes in the middle, so breaks are looked for in the
// text of a whole paragraph.
class RichSetter {
 public:
  RichSetter(const RichLabel& label, const Font& plain, const Font& bold, float width) : label_(label), plain_(plain), bold_(bold), width_(width) {}

  // A run with break_after closes its paragraph without standing in it; it only lends its look and
  // alignment where the paragraph is empty.
  void set(const std::vector<markup::Run>& runs, std::vector<Piece>& out, float& height, float& widest) {
    out_ = &out;
    std::vector<const markup::Run*> line;
    for (const markup::Run& run : runs) {
      if (!run.break_after) { line.push_back(&run); continue; }
      paragraph(line, run);
      line.clear();
    }
    // Empty markup still gets one line, as high as a default run. The conditional yields a copy,
    // so no piece may keep a pointer to `last`.
    if (!line.empty() || runs.empty()) paragraph(line, runs.empty() ? markup::Run() : *line.back());
    // Takes off the gap below the last line: two lines of 20 with a gap of 4 leave top_ at 48, so
    // the height is 44.
    height = std::max(0.0f, top_ - label_.line_gap);
    widest = widest_;
  }

 private:
  const Font& font(const markup::Run& run) const { return run.bold ? bold_ : plain_; }
  int size(const markup::Run& run) const { return run.size ? run.size : int(label_.text_size); }

  // A run on its way: where each of its characters begins, and how many of them stand in lines already.
  struct Part { const markup::Run* run; std::vector<size_t> bytes; std::vector<float> x; size_t from = 0; };

  // Both lists get one entry more than there are characters, so a stretch from a to b is x[b] -
  // x[a] wide. Advances of 10, 8 and 9 give x = 0, 10, 18 and then the block's full width.
  Part part_of(const markup::Run& run) const {
    Part part{&run, {}, {}};
    TextBlockPtr whole = set_text(run.text, font(run), size(run));
    size_t glyph = 0;
    float x = 0;
    for (size_t at = 0; at < run.text.size(); text::next(run.text, at)) {
      while (glyph < whole->glyphs.size() && whole->glyphs[glyph].byte < at) x += whole->glyphs[glyph++].advance;
      part.bytes.push_back(at), part.x.push_back(x);
    }
    part.bytes.push_back(run.text.size()), part.x.push_back(whole->extent.x);
    return part;
  }

  void paragraph(const std::vector<const markup::Run*>& runs, const markup::Run& last) {
    std::string all;
    std::vector<Part> parts;
    for (const markup::Run* run : runs) {
      all += run->image.empty() ? run->text : PICTURE;
      // A picture counts as one character, like its sign in `all`; otherwise the break positions
      // would not match the parts behind it.
      parts.push_back(run->image.empty() ? part_of(*run) : Part{run, {0, 0}, {0, 0}});
    }
    align_ = runs.empty() ? last.align : runs[0]->align;
    size_t first = 0, begin = 0;  // the part in which the next word begins, and the character before that part
    std::vector<size_t> breaks = width_ > 0 ? word_breaks(all) : std::vector<size_t>{text::length(all)};
    const std::u32string letters = text::characters(all);
    size_t from = 0;
    for (size_t end : breaks) {
      const bool phrase = width_ > 0 && x_ > 0 && from > 0 && letters[from - 1] == ' ';
      if (phrase && breaks_early(parts, first, std::u32string_view(letters).substr(from, letters.find(' ', from) - from))) end_line(*parts[first].run);
      word(parts, first, begin, end);
      while (first < parts.size() && begin + parts[first].bytes.size() - 1 <= end) begin += parts[first++].bytes.size() - 1;
      from = end;
    }
    end_line(last);
  }

  // As in plain labels: a phrase of several words moves to the next line when only its first few letters have room here.
  bool breaks_early(const std::vector<Part>& parts, size_t first, std::u32string_view phrase) const {
    float room = width_ - x_;
    size_t fitting = 0;
    for (size_t i = first; i < parts.size() && parts[i].run->image.empty(); i++) {
      const Part& part = parts[i];
      for (size_t at = part.from; at + 1 < part.x.size(); at++) {
        if (fitting == phrase.size()) return false;
        if (part.x[at + 1] - part.x[part.from] > room + 0.01f) {
          while (fitting > 0 && (breaks::is_mark(phrase[fitting]) || breaks::leads(phrase[fitting - 1]))) fitting--;
          return fitting < breaks::NEAR_THE_END;
        }
        fitting++;
      }
      room -= part.x.back() - part.x[part.from];
    }
    return false;
  }

  // The characters up to `end` of the paragraph; they lie in one part or several.
  void word(std::vector<Part>& parts, size_t first, size_t begin, size_t end) {
    // Blanks may hang over the edge: at x_ = 80 of 100, a word of 20 with a blank of 5 stays, and
    // end_line() takes the 5 off again.
    float solid = 0;  // without the blanks behind it
    size_t before = begin;
    for (size_t i = first; i < parts.size() && before < end; before += parts[i++].bytes.size() - 1) {
      const Part& part = parts[i];
      if (!part.run->image.empty()) { solid += picture_size(*part.run).x; continue; }
      size_t to = std::min(end - before, part.bytes.size() - 1), filled = to;
      while (filled > part.from && part.run->text[part.bytes[filled - 1]] == ' ') filled--;
      solid += part.x[filled] - part.x[part.from];
    }
    // A word at the start of a line stays there however wide, or an empty line would come before
    // it; add_text() splits it instead.
    if (width_ > 0 && x_ > 0 && x_ + solid > width_ + 0.01f) end_line(*parts[first].run);
    for (size_t i = first; i < parts.size() && begin < end; begin += parts[i++].bytes.size() - 1) {
      if (!parts[i].run->image.empty()) add_picture(*parts[i].run);
      else add_text(parts[i], std::min(end - begin, parts[i].bytes.size() - 1));
    }
  }

  // A side left at zero follows the picture's proportions: width 64 for a picture of 32 by 16
  // gives height 32.
  Vec2 picture_size(const markup::Run& run) const {
    Vec2 own = pictures::load(run.image).size(), size{run.image_width, run.image_height};
    if (size == Vec2()) return own;
    if (!size.y) size.y = own.x > 0 ? size.x * own.y / own.x : size.x;
    if (!size.x) size.x = own.y > 0 ? size.y * own.x / own.y : size.y;
    return size;
  }

  void add_picture(const markup::Run& run) {
    Vec2 size = picture_size(run);
    line_.push_back({&run, {}, nullptr, pictures::load(run.image), {Vec2(x_, 0), size}});
    x_ += size.x;
  }

  // What follows on the same line in the same look belongs to the same piece. A word that is too wide for any line goes
  // on in the next one.
  void add_text(Part& part, size_t to) {
    while (part.from < to) {
      size_t end = to;
      while (width_ > 0 && end > part.from + 1 && x_ + part.x[end] - part.x[part.from] > width_ + 0.01f && part.run->text[part.bytes[end - 1]] != ' ') end--;
      if (end < to) end = letter_end(part, end);
      std::string_view more = std::string_view(part.run->text).substr(part.bytes[part.from], part.bytes[end] - part.bytes[part.from]);
      float width = part.x[end] - part.x[part.from];
      if (!line_.empty() && line_.back().run == part.run) line_.back().text += more, line_.back().at.width += width;
      else line_.push_back({part.run, std::string(more), nullptr, {}, {x_, 0, width, 0}});
      x_ += width;
      part.from = end;
      if (end < to) end_line(*part.run);
    }
  }

  // Marks stay with their letter: the last end of a letter up to there, or the first one.
  static size_t letter_end(const Part& part, size_t end) {
    // Zero means none found yet. With letters ending at 1, 3 and 4, from = 0 and end = 2 give 1;
    // from = 1 and end = 2 give 3, wider than the room but whole.
    size_t best = 0;
    for (size_t place : letter_ends(part.run->text)) if (place > part.from && (place <= end || !best)) best = place;
    return best;
  }

  // Places the collected pieces and starts the next line. `run` only gives an empty line its
  // height.
  void end_line(const markup::Run& run) {
    float ascent = 0, descent = 0, pictures = 0;
    if (line_.empty()) ascent = font(run).ascent(size(run)), descent = font(run).descent(size(run));
    for (Piece& piece : line_) {
      if (!piece.run->image.empty()) { pictures = std::max(pictures, piece.at.height); continue; }
      const Font& own = font(*piece.run);
      piece.block = set_text(piece.text, own, size(*piece.run));
      piece.at.height = piece.block->extent.y;
      ascent = std::max(ascent, own.ascent(size(*piece.run)));
      descent = std::max(descent, own.descent(size(*piece.run)));
    }
    while (!line_.empty() && line_.back().block && text::ends(line_.back().text, " ")) {  // blanks at the end take no room
      Piece& last = line_.back();
      // In blanks alone nothing is found, and npos + 1 wraps to 0, which makes the width 0.
      size_t solid = last.text.find_last_not_of(' ') + 1;
      float width = solid ? set_text(last.text.substr(0, solid), font(*last.run), size(*last.run))->extent.x : 0;
      x_ -= last.at.width - width;
      // The text keeps its blanks; only the box shrinks, and with it the underline, the background
      // and the area of a link.
      last.at.width = width;
      break;
    }
    // Text is centred in a line that a picture makes taller: ascent 16, descent 4 and a picture of
    // 40 put the baseline 10 + 16 = 26 below top_.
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

  static constexpr const char* PICTURE = "\uFFFC";  // stands for one where breaks are looked for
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

// Keeps only the address, so the font must outlive the label.
void RichLabel::set_bold_font(const Font& font) {
  bold_ = &font;
  shown_changed(*this);
}

// Holds one layout only: a call with another width overwrites what an earlier reference shows.
const RichLabel::Setting& RichLabel::setting(float width) const {
  if (!setting_) setting_ = std::make_shared<Setting>();
  Setting& s = *setting_;
  const std::string& shown = text->shown();
  const Font &plain = font(), &bold = bold_ ? *bold_ : themed_font("RichLabel/bold");
  bool same = s.version == controls::version() && s.width == width && s.line_gap == line_gap && s.text_size == text_size && s.plain == &plain && s.bold == &bold && s.shown == shown;
  if (same) return s;
  s = Setting();
  s.version = controls::version(), s.width = width, s.line_gap = line_gap, s.text_size = text_size, s.plain = &plain, s.bold = &bold, s.shown = shown;
  s.runs = markup::read(shown);
  RichSetter(*this, plain, bold, width).set(s.runs, s.pieces, s.height, s.widest);
  for (const auto& run : s.runs) s.moves |= run.rainbow.frequency > 0;
  return s;
}

float RichLabel::height_at(float width) const { return setting(width).height; }

// Asks for no width. Without a width to wrap at, the height is that of the unwrapped text.
Vec2 RichLabel::content_size() const {
  if (size.x <= 0 && least->x <= 0) return {0, setting(0).height};
  return {0, fits_content ? setting(std::max(size.x, least->x)).height : 0};
}

void RichLabel::update(double seconds) {
  if (setting_ && setting_->moves && hues_go_on(seconds) && shown()) redraw();
}

void RichLabel::draw(Canvas& canvas) {
  const Setting& set = setting(size.x);
  // link_at() has the same shift, and the two must stay alike, or links would be hit beside their
  // text.
  float down = align_down == Down::TOP ? 0 : (size.y - set.height) * (align_down == Down::MIDDLE ? 0.5f : 1);
  for (const Piece& piece : set.pieces) {
    Rect at = piece.at.moved({0, down});
    const markup::Run& run = *piece.run;
    if (run.has_background) canvas.box(BoxStyle::flat(run.background, at.height * 0.3f), at);
    if (!piece.block) {
      if (piece.picture) canvas.picture(piece.picture, at);
      continue;
    }
    TextLook look;
    look.ink = run.has_color ? run.color : *ink;
    // Three quarters down the box nothing moves: with a height of 20, the top goes 2.7 to the
    // right and the bottom 0.9 to the left.
    if (run.italic) canvas.push({{1, 0}, {-SLANT, 1}, {(at.y + at.height * 0.75f) * SLANT, 0}});
    if (run.rainbow.frequency > 0) {
      const double bright = ink->light() > 0.5f ? 0.6 : 0.27;  // on dark ground, and on light paper
      const auto& glyphs = piece.block->glyphs;
      for (size_t i = 0; i < glyphs.size();) {  // letter by letter, each with its marks
        size_t from = i, byte = glyphs[i].byte;
        while (i < glyphs.size() && glyphs[i].byte == byte) i++;
        float x = glyphs[from].at.x;
        // A point 50 further right shows the hue that comes here one unit of frame::time() later.
        // at.x is counted in, so the colours run on across pieces.
        look.ink = Color::even_hue(run.rainbow.frequency * (frame::time() + (at.x + x) / 50), run.rainbow.saturation, bright * run.rainbow.value);
        // Glyph bytes 0, 1, 1, 4 give letters of 1 and 3 bytes, and the last goes to the end.
        std::string letter = piece.text.substr(byte, i < glyphs.size() ? glyphs[i].byte - byte : std::string::npos);
        canvas.text(*set_text(letter, *piece.block->font, piece.block->size), {at.x + x, at.y}, look);
      }
    } else {
      canvas.text(*piece.block, at.place(), look);
    }
    if (run.underline) canvas.rect({at.x, at.y + piece.block->font->ascent(piece.block->size) + 2, at.width, std::max(1.0f, float(piece.block->size) / 16)}, look.ink);
    if (run.italic) canvas.pop();
  }
}

std::string RichLabel::link_at(Vec2 at) const {
  const Setting& set = setting(size.x);
  float down = align_down == Down::TOP ? 0 : (size.y - set.height) * (align_down == Down::MIDDLE ? 0.5f : 1);
  for (const Piece& piece : set.pieces) if (!piece.run->link.empty() && piece.at.moved({0, down}).has(at)) return piece.run->link;
  return {};
}

bool RichLabel::input(const InputEvent& event) {
  if (event.kind != InputEvent::PRESS || event.button != PointerButton::LEFT) return false;
  // A copy, so a handler may change the text, and with it the pieces, while the link is in use.
  const std::string link = link_at(to_own(event.at));
  if (!link.empty()) link_pressed.emit(link);
  return !link.empty();
}
