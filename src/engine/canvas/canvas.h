// What an item draws with. Everything is in the item's own units, smooth at every scale, and blended in the order of
// the calls. Angles are radians, clockwise; 0 points right.
#pragma once
#include <array>
#include <functional>
#include <optional>
#include <span>
#include "base/color.h"
#include "base/geometry.h"
#include "base/locale.h"
#include "engine/canvas/box_style.h"
#include "engine/canvas/picture.h"

class Font;
struct DrawList;
struct TextBlock;

// Letters in three colours, one running into the next: at the top of their capitals, half-way down, and on their line.
struct Shades {
  Color top, middle, foot;
  bool operator==(const Shades&) const = default;
};

struct TextLook {
  Color ink = WHITE;
  Color outline{0, 0, 0, 1};
  float outline_width = 0;
  Color shadow{0, 0, 0, 0};
  Vec2 shadow_offset{1, 1};
  float shadow_outline = 0;
  bool rainbow = false;        // all hues run along the words, as dark or light as the ink
  std::optional<Shades> shades = {};  // in place of the ink
};

class Canvas {
 public:
  // ---- shapes ----
  void rect(Rect rect, Color color);
  void frame(Rect rect, float width, Color color);                 // only the border, inside the rectangle
  void gradient(Rect rect, Color top_left, Color top_right, Color bottom_right, Color bottom_left);
  void box(const BoxStyle& style, Rect rect);
  void disc(Vec2 centre, float radius, Color color);
  void ring(Vec2 centre, float radius, float width, Color color);
  void glow(Vec2 centre, float radius, Color middle, Color edge);  // a disc whose colour runs outward
  void arc(Vec2 centre, float radius, double from, double to, float width, Color color);  // round ends
  void pie(Vec2 centre, float radius, double from, double to, Color color);
  void line(Vec2 from, Vec2 to, float width, Color color);
  void lines(std::span<const Vec2> points, float width, Color color, bool closed = false);     // round ends and joints
  void lines(std::span<const Vec2> points, float width, std::span<const Color> colors);        // a colour for each point
  void dashes(Vec2 from, Vec2 to, float width, float dash, Color color);
  void polygon(std::span<const Vec2> points, Color color);                                     // also hollow shapes
  void polygon(std::span<const Vec2> points, std::span<const Color> colors);
  void polygon(std::span<const Vec2> points, std::span<const Vec2> uv, const Picture& picture, Color tint = WHITE);
  void triangles(std::span<const Vec2> points, std::span<const Vec2> uv, std::span<const uint16_t> corners, const Picture& picture, Color tint = WHITE);

  // ---- pictures and texts ----
  enum Fit { STRETCH, CONTAIN, COVER };  // proportions lost, kept inside, kept and cut off
  void picture(const Picture& picture, Rect at, Color tint = WHITE, Fit fit = STRETCH, bool mirrored = false);
  void sprite(const Picture& picture, const Transform& place, Color tint = WHITE);              // its middle at the origin
  void shaded_picture(const Picture& picture, Rect at, const std::array<Color, 4>& corners);    // their tints, clockwise from the upper left, run into each other
  void text(std::string_view text, const Font& font, int size, Vec2 baseline, const TextLook& look);
  void text(const TextBlock& block, Vec2 place, const TextLook& look);

  // ---- what follows is moved, turned, squashed ----
  void push(const Transform& transform);
  void pop();
  void push_clip(Rect rect);           // what follows is cut off at it
  void pop_clip();
  void faded(double seen, const std::function<void()>& draw);  // all that it draws, as one that can be seen through

  Vec2 size() const { return size_; }  // of the item that draws

 private:
  friend class Renderer;
  friend class Item;
  Canvas(DrawList& list, Vec2 size);
  ~Canvas();
  DrawList& list_;
  Vec2 size_;
  std::vector<Transform> transforms_;
  std::vector<uint16_t> cuts_;
};
