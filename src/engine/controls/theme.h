// How controls look when nobody says otherwise: styles, colours, pictures and numbers by kind of control and part.
// A control's own value comes first, then the nearest theme on itself or above, then the built-in plain look.
// A theme put on a control restyles everything below it that only inherits.
//
// Kinds and parts are short names: style("Button", "hover"), color("TextField", "caret"), picture("CheckBox", "on").
#pragma once
#include <memory>
#include <string_view>
#include "engine/canvas/box_style.h"
#include "engine/canvas/picture.h"
#include "engine/text/font.h"

class Theme {
 public:
  Theme();
  Theme(const Theme& other);
  ~Theme();

  void set(std::string_view kind, std::string_view part, const BoxStyle& style);
  void set(std::string_view kind, std::string_view part, Color color);
  void set(std::string_view kind, std::string_view part, const Picture& picture);
  void set(std::string_view kind, std::string_view part, double number);
  void set_font(std::string_view kind, const Font& font);  // "" for all kinds

  // None: this theme does not say.
  const BoxStyle* style(std::string_view kind, std::string_view part) const;
  const Color* color(std::string_view kind, std::string_view part) const;
  const Picture* picture(std::string_view kind, std::string_view part) const;
  const double* number(std::string_view kind, std::string_view part) const;
  const Font* font(std::string_view kind) const;

 private:
  struct Entries;
  std::unique_ptr<Entries> entries_;
};
using ThemePtr = std::shared_ptr<const Theme>;
