// Texts to write. "Edited" tells of the player's own changes only, never of a text set by code.
#pragma once
#include "engine/controls/control.h"
#include "engine/text/text_block.h"

class TextField : public Control {
 public:
  explicit TextField(Text placeholder = {}, int most = 0);

  Shown<Text> placeholder{*this};
  Shown<int> text_size{*this, 20};
  Shown<Across> align{*this, Across::LEFT};
  Shown<bool> editable{*this, true};
  Shown<bool> secret{*this, false};     // dots instead of letters
  Shown<bool> disabled{*this, false};
  int most = 0;                         // characters; 0: any number
  bool calls_keyboard = true;           // the one on a phone's screen
  bool numbers = false;                 // phones show digits, and a long one is written smaller: none is ever cut
  bool replaces = false;                // pressing into it marks all there is, so that typing replaces it

  const std::string& text() const { return text_; }
  bool written() const { return written_; }  // the player's own words stand here, or are on their way
  void set_text(std::string text);
  void write(std::string_view text);    // in place of all there is, as if the player had typed it
  size_t caret() const { return caret_; }
  void set_caret(size_t character);     // beyond the end: at the end
  void select_all();

  Signal<std::string> edited, submitted;
  std::string_view kind() const override { return "TextField"; }

 protected:
  void draw(Canvas& canvas) override;
  void update(double seconds) override;
  bool input(const InputEvent& event) override;
  Vec2 content_size() const override;

  virtual bool many_lines() const { return false; }
  void replace_selection(std::string_view typed);
  std::string selected() const;

 private:
  int written_size() const;
  TextBlockPtr block() const;
  Rect inside() const;
  Vec2 text_origin(const TextBlock& block);
  bool next_field(bool back);
  void keep_caret_in_view(const TextBlock& block);
  void draw_selection(Canvas& canvas, const TextBlock& block, Vec2 origin);
  bool key(const InputEvent& event);
  bool point(const InputEvent& event);
  void select_word(size_t place);

  std::string text_;
  size_t caret_ = 0, anchor_ = 0;       // the selection lies between them, in characters
  std::string composing_;               // from the input method, not yet part of the text
  Vec2 scrolled_;
  double blink_ = 0;
  bool selecting_ = false, just_entered_ = false, written_ = false;
};

// Several lines, broken at words.
class TextArea : public TextField {
 public:
  using TextField::TextField;
  std::string_view kind() const override { return "TextArea"; }

 protected:
  bool many_lines() const override { return true; }
};
