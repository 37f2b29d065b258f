// What an item has drawn, in its own units. It is kept until the item asks for a redraw; the renderer turns it into
// vertices again only when the item's place, size on the screen or tint have changed.
#pragma once
#include <cstdint>
#include <memory>
#include <vector>
#include "base/color.h"
#include "base/geometry.h"
#include "engine/canvas/box_style.h"
#include "engine/canvas/material.h"
#include "engine/canvas/picture.h"

struct PictureRegion;

// A box, shadow, ring or glow: what the shader has to know about it beyond its corners. All shapes lie in one texture,
// each in a slot that its draw list owns, so moving or tinting a box sends nothing but its corners.
struct Shape {
  enum Kind { BOX, SHADOW, GLOW, GLASS = 4, RAINBOW = 8 };
  float half_width, half_height, kind, size;  // size: how far a shadow reaches, how bright a box shines
  Corners radius;
  Sides rim;                                  // a shadow's first two: how far right and down of its box it lies
  Color fill, border;
};

namespace shapes {
uint32_t take(const Shape& shape);
void give_back(uint32_t slot);
}  // namespace shapes

struct DrawList {
  DrawList() = default;
  DrawList(const DrawList&) = delete;
  ~DrawList() { clear(); }
  void clear();
  bool goes_on() const;            // it looks different with the time, although nobody changes it

  struct Glyph { uint32_t face, id; Vec2 at; };

  struct Command {
    enum Kind : uint8_t { PICTURE, SHAPE, DISC, LINES, POLYGON, TRIANGLES, GLYPHS };
    Kind kind;
    bool closed = false;           // LINES; TRIANGLES: their points are an outline, which fades
    bool glass = false;            // SHAPE
    float width = 0;               // LINES: their width; GLYPHS: size; SHAPE: how far it reaches around its box
    float outline = 0;             // GLYPHS
    Color color = WHITE;
    Transform place;               // PICTURE: of the unit square; others: of their own units
    Rect part{0, 0, 1, 1};         // PICTURE: what of it is seen, as fractions; a negative width mirrors. SHAPE: half its size
    uint32_t first = 0, count = 0;               // in points, uvs and colors, or in glyphs; SHAPE: its slot; PICTURE: the tints of its corners, or none
    uint32_t first_corner = 0, corner_count = 0; // three corners make a triangle; GLYPHS: three points and their colours, or none
    uint16_t cut = 0;              // place in `cuts` of what it is cut off at; 0: nothing
    PictureRegion* picture = nullptr;
  };

  // What a part of the drawing is cut off at, in the list's own units: an upright box, and for a clip that was turned the
  // lines along its sides; what lies on their outer side is not seen.
  struct Edge { Vec2 outward; float distance; };
  struct Cut { Rect box; uint32_t first_edge = 0, edges = 0; };

  std::vector<Command> commands;

  // ---- the renderer's notes: read for every item in every frame, so they lie together ----
  enum Role : uint8_t { PLAIN, SURFACE, SCREEN_COPY, SCENE_END, COVER };
  Role role = PLAIN;
  bool changed = true;             // since the last frame
  bool moved = false;              // it stood elsewhere in the last frame
  int still = 0;                   // frames since it moved or was drawn anew
  bool moves = false;              // has something that runs by itself: a rainbow
  static constexpr int REST = 6;   // so many frames make one
  bool unsettled = false;          // the next frame can show it better: its letters sharp, a picture that was being read
  bool rough = false;              // its pictures can be sharper once it rests
  Blend blend = Blend::NORMAL;
  Material material;
  uint64_t material_seen = 0;      // the number of its last change
  bool shaded_anew = false;        // it has changed since the last frame
  Transform place;                 // where it was, in pixels of the picture
  Color tint{0, 0, 0, 0};
  float letter_scale = 0;          // at which its letters were made
  Rect reach;                      // around all of it, in its own units
  bool reach_known = false;
  uint64_t built = 0;              // the buffer that holds its vertices, and where
  uint32_t first_quad = 0, quads = 0;
  uint32_t first_run = 0, runs = 0;  // and with which programs they are drawn
  uint32_t turn = 0;               // when it came among the others

  // ---- what the commands refer to ----
  std::vector<Vec2> points, uvs;   // uvs: as many as points where a picture is used, else none
  std::vector<Color> colors;       // one for each point of a command that has them, else none
  std::vector<uint16_t> corners;
  std::vector<Glyph> glyphs;
  std::vector<uint32_t> slots;     // its shapes
  std::vector<std::shared_ptr<Picture::Source>> sources;  // of its pictures: they stay while they are shown
  std::vector<Cut> cuts;           // the first stands for none
  std::vector<Edge> edges;
};
