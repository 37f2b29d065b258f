/*
 * Keeps looks in one table for each type of value, under keys such as "Button/hover"; fonts go by
 * kind alone. Setters replace an earlier entry, and lookups return a pointer to what is stored, or
 * null where the theme has no entry.
 */
#include "engine/controls/theme.h"
#include <map>

namespace {

template <class T> class Table {
 public:
  void set(std::string_view kind, std::string_view part, T value) {
    all_.insert_or_assign(std::string(kind).append("/").append(part), std::move(value));
  }
  const T* find(std::string_view kind, std::string_view part) const {
    char name[96];  // asked thousands of times while a page is built, so the key is put together in place
    // Kind, slash and part may fill all 96 bytes; anything longer counts as not found before a
    // byte is copied.
    if (kind.size() + part.size() + 1 > sizeof name) return nullptr;
    kind.copy(name, kind.size());
    name[kind.size()] = '/';
    part.copy(name + kind.size() + 1, part.size());
    // The view carries its length, as the buffer has no closing zero; std::less<> lets the map
    // compare it without building a string.
    auto it = all_.find(std::string_view(name, kind.size() + 1 + part.size()));
    return it == all_.end() ? nullptr : &it->second;
  }

 private:
  // Map nodes stay in place, so pointers from find() outlast later additions.
  std::map<std::string, T, std::less<>> all_;
};

}  // namespace

struct Theme::Entries {
  Table<BoxStyle> styles;
  Table<Color> colors;
  Table<Picture> pictures;
  Table<double> numbers;
  std::map<std::string, const Font*, std::less<>> fonts;
};

Theme::Theme() : entries_(std::make_unique<Entries>()) {}
// The tables are copied, so changes to one theme leave the other alone; both still point at the
// same fonts.
Theme::Theme(const Theme& other) : entries_(std::make_unique<Entries>(*other.entries_)) {}
Theme::~Theme() = default;

void Theme::set(std::string_view kind, std::string_view part, const BoxStyle& style) { entries_->styles.set(kind, part, style); }
void Theme::set(std::string_view kind, std::string_view part, Color color) { entries_->colors.set(kind, part, color); }
void Theme::set(std::string_view kind, std::string_view part, const Picture& picture) { entries_->pictures.set(kind, part, picture); }
void Theme::set(std::string_view kind, std::string_view part, double number) { entries_->numbers.set(kind, part, number); }
// Keeps the address only: the font must outlive the theme and its copies.
void Theme::set_font(std::string_view kind, const Font& font) { entries_->fonts.insert_or_assign(std::string(kind), &font); }

const BoxStyle* Theme::style(std::string_view kind, std::string_view part) const { return entries_->styles.find(kind, part); }
const Color* Theme::color(std::string_view kind, std::string_view part) const { return entries_->colors.find(kind, part); }
const Picture* Theme::picture(std::string_view kind, std::string_view part) const { return entries_->pictures.find(kind, part); }
const double* Theme::number(std::string_view kind, std::string_view part) const { return entries_->numbers.find(kind, part); }

const Font* Theme::font(std::string_view kind) const {
  auto it = entries_->fonts.find(kind);
  // A kind's own font comes first, then the one for all kinds.
  if (it == entries_->fonts.end()) it = entries_->fonts.find("");
  return it == entries_->fonts.end() ? nullptr : it->second;
}
