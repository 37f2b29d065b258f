// Texts to read. A Label shows its text as it stands; only a RichLabel reads tags.
#pragma once
#include "engine/canvas/canvas.h"
#include "engine/controls/control.h"
#include "engine/text/markup.h"
#include "engine/text/text_block.h"

class Label : public Control {
 public:
  explicit Label(Text text = {}, int size = 20, Color ink = WHITE);

  Shown<Text> text{*this};
  Shown<int> text_size{*this, 20};
  Shown<Color> ink{*this, WHITE};
  Shown<Across> align{*this, Across::LEFT};
  Shown<Down> align_down{*this, Down::TOP};
  Shown<bool> wrap{*this, false};
  Shown<int> most_lines{*this, 0};
  Shown<bool> ellipsis{*this, false};       // cut text ends with "…"
  Shown<bool> clipped{*this, false};        // nothing is drawn outside its box
  Shown<float> line_gap{*this, 0.0f};
  Shown<float> outline_width{*this, 0.0f};
  Shown<Color> outline{*this, BLACK};
  Shown<Color> shadow{*this, CLEAR};
  Shown<Vec2> shadow_offset{*this, Vec2(1, 1)};
  Shown<float> shadow_outline{*this, 0.0f};
  Shown<std::optional<Color>> rainbow{*this};  // all hues run along its words, while its ink is this one
  Shown<std::optional<Shades>> shades{*this};  // in place of the ink

  // Where its text stands in its box: game.label(body, "Price", at).aligned(Across::RIGHT)
  Label& aligned(Across across, Down down = Down::MIDDLE) {
    align = across, align_down = down;
    return *this;
  }

  bool in_all_hues() const { return *rainbow && (*rainbow)->near(ink); }
  TextBlockPtr block() const;               // as it is set now
  int lines() const;
  std::string_view kind() const override { return "Label"; }

 protected:
  void draw(Canvas& canvas) override;
  void update(double seconds) override;     // only rainbows move
  Vec2 content_size() const override;
  bool keeps_minimum() const override { return false; }
};

class RichLabel : public Control {
 public:
  explicit RichLabel(Text markup = {}, int size = 17);

  Shown<Text> text{*this};                  // with tags
  Shown<int> text_size{*this, 17};
  Shown<Color> ink{*this, WHITE};
  Shown<bool> fits_content{*this, false};   // as high as its text at its width
  Shown<float> line_gap{*this, 0.0f};
  Shown<Down> align_down{*this, Down::TOP};
  void set_bold_font(const Font& font);
  Signal<std::string> link_pressed;         // the value of [url=…]

  std::string link_at(Vec2 at) const;       // of what stands there; empty: none
  float height_at(float width) const;
  std::string_view kind() const override { return "RichLabel"; }

 protected:
  void draw(Canvas& canvas) override;
  void update(double seconds) override;     // only rainbows move
  bool input(const InputEvent& event) override;
  Vec2 content_size() const override;
  bool keeps_minimum() const override { return fits_content; }

 private:
  struct Setting;
  const Setting& setting(float width) const;
  mutable std::shared_ptr<Setting> setting_;  // remembered until something changes
  const Font* bold_ = nullptr;
};
