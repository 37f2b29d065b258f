// How controls look when nobody says otherwise: styles, colours, pictures and numbers by kind of control and part.
// A control's own value comes first, then the nearest theme on itself or above, then the built-in plain look.
// A theme put on a control restyles everything below it that only inherits.
//
// Kinds and parts are short names: style("Button", "hover"), color("TextField", "caret"), picture("CheckBox", "on").
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include "engine/canvas/box_style.h"
#include "engine/canvas/picture.h"
#include "engine/text/font.h"

class Theme {
 public:
  void set(std::string_view kind, std::string_view part, BoxStyle style) { styles_[key(kind, part)] = style; }
  void set(std::string_view kind, std::string_view part, Color color) { colors_[key(kind, part)] = color; }
  void set(std::string_view kind, std::string_view part, Picture picture) { pictures_[key(kind, part)] = std::move(picture); }
  void set(std::string_view kind, std::string_view part, double number) { numbers_[key(kind, part)] = number; }
  void set_font(std::string_view kind, const Font& font) { fonts_[std::string(kind)] = &font; }  // "" for all kinds

  const BoxStyle* style(std::string_view kind, std::string_view part) const { return look(styles_, kind, part); }
  const Color* color(std::string_view kind, std::string_view part) const { return look(colors_, kind, part); }
  const Picture* picture(std::string_view kind, std::string_view part) const { return look(pictures_, kind, part); }
  const double* number(std::string_view kind, std::string_view part) const { return look(numbers_, kind, part); }
  const Font* font(std::string_view kind) const;

 private:
  static std::string key(std::string_view kind, std::string_view part) { return std::string(kind).append("/").append(part); }
  template <class T> static const T* look(const std::map<std::string, T, std::less<>>& all, std::string_view kind, std::string_view part) {
    char name[96];  // asked thousands of times while a page is built, so the key is put together in place
    if (kind.size() + part.size() + 1 > sizeof name) return nullptr;
    kind.copy(name, kind.size());
    name[kind.size()] = '/';
    part.copy(name + kind.size() + 1, part.size());
    auto it = all.find(std::string_view(name, kind.size() + 1 + part.size()));
    return it == all.end() ? nullptr : &it->second;
  }
  std::map<std::string, BoxStyle, std::less<>> styles_;
  std::map<std::string, Color, std::less<>> colors_;
  std::map<std::string, Picture, std::less<>> pictures_;
  std::map<std::string, double, std::less<>> numbers_;
  std::map<std::string, const Font*, std::less<>> fonts_;
};
using ThemePtr = std::shared_ptr<const Theme>;
