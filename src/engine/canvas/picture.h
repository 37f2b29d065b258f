// Pictures to draw, and their pixels to work on.
//
// A Picture is small and copied freely; what it shows is loaded once and kept while somebody holds it, small ones a little
// longer. Its pixels are read in the background when they are first drawn, so a page full of pictures opens at once. It can
// be a region of another one. An Image is pixels in memory, for work that is done before something is shown.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>
#include "base/color.h"
#include "base/geometry.h"
#include "base/task.h"

class Image {
 public:
  Image() = default;
  Image(int width, int height, Color fill = {0, 0, 0, 0});
  Image(const Image& other);
  Image(Image&& other) = default;
  Image& operator=(const Image& other) { return *this = Image(other); }
  Image& operator=(Image&& other) = default;
  static Image unwritten(int width, int height);                // for who writes all of it: its pixels are anything
  static std::optional<Image> decode(std::string_view bytes);   // PNG, JPEG, WebP, SVG, told by their first bytes
  static std::optional<Image> load(std::string_view path);      // packaged
  static Vec2 size_in(std::string_view bytes);                  // as the head of a file says; zero when it does not, or says too much
  bool save_png(const std::string& file) const;
  std::string png() const;                                      // the same file in memory; empty when it cannot be made

  int width() const { return width_; }
  int height() const { return height_; }
  bool empty() const { return !width_; }
  uint8_t* row(int y) { return pixels_.get() + size_t(y) * size_t(width_) * 4; }  // red, green, blue, opacity
  const uint8_t* row(int y) const { return const_cast<Image*>(this)->row(y); }
  Color at(int x, int y) const;
  void set(int x, int y, Color color);

  Image resized(int width, int height) const;     // Lanczos: sharp, without fringe
  Image part(Rect region) const;
  void blend(const Image& over, int x, int y);    // alpha-over
  Rect opaque_bounds() const;                     // the smallest rectangle around all that can be seen

 private:
  size_t bytes() const { return size_t(width_) * size_t(height_) * 4; }
  int width_ = 0, height_ = 0;
  std::shared_ptr<uint8_t> pixels_;               // its own; they lie where the library has unpacked them
};

struct PictureRegion;

class Picture {
 public:
  Picture() = default;
  explicit Picture(const Image& image);           // made in code

  explicit operator bool() const { return bool(source_); }
  bool operator==(const Picture& other) const { return source_ == other.source_ && region_ == other.region_ && canvas_ == other.canvas_ && offset_ == other.offset_; }
  Vec2 size() const { return canvas_ == Vec2() ? region_.size() : canvas_; }  // in its own pixels
  Rect region() const { return region_; }         // within its source
  Rect content() const;                           // where its pixels lie in it, in fractions; all of it but for a trimmed one
  const std::string& path() const;                // of the packaged file; empty for one made in code
  Picture part(Rect region) const;                // sampling never leaves it
  Picture trimmed(Vec2 canvas, Vec2 offset) const;  // stands as a part of a larger, otherwise empty picture
  Image image() const;                            // its pixels; empty when it has none to read
  const Image& image(Image& own) const;           // to look at only: `own` is made when they do not lie there as they are seen
  Image shrunk(int width, int height) const;      // quicker than from image(): by way of the smaller copies that showing it takes
  bool at_hand() const;                           // false: drawn now it would be missing; it is being read

  struct Source;

 private:
  friend class Canvas;
  friend class Renderer;
  friend class Surface;
  friend struct PictureMaker;
  std::shared_ptr<Source> source_;
  Rect region_;
  Vec2 canvas_, offset_;  // of a trimmed one
  mutable PictureRegion* found_ = nullptr;  // the renderer's notes on that region
};

namespace pictures {

bool has(std::string_view path);
bool here(std::string_view path);                 // false also while a browser still fetches it; what shows it goes on showing nothing until then
Picture load(std::string_view path);              // an empty one when it is missing (said once in the log)
Picture sharp(const Image& image);                // its smaller copies are made with more care: for fine print that moves
std::optional<Picture> decode(std::string_view bytes);  // from a reply; nothing when it is damaged or too large to hold

enum class State { UNKNOWN, LOADING, READY, FAILED };
Later<Picture> request(std::string_view path);    // with its pixels, in the background: for what must be there when it is shown
State state(std::string_view path);
bool in_memory(std::string_view path);
void read_again(std::string_view path);           // its file was written; whoever holds the old one goes on showing it
std::vector<std::string> missing();               // what there is to be seen now while a browser still fetches it, the latest first
void poll();                                      // the tree's side: hands over what the loaders have ready

}  // namespace pictures
