// Turns what an item has drawn into vertices, at its place on the screen.
//
// Everything is made of quads of four corners, so one list of indices serves all. Edges are smooth: boxes, discs and
// lines by their distance, which the shader knows; polygons by a rim of one pixel that fades.
#pragma once
#include "engine/canvas/atlas.h"
#include "engine/canvas/draw_list.h"
#include "engine/canvas/programs.h"

// Corners in a row, not cleared when it grows.
class Quads {
 public:
  Vertex* add(size_t quads) {
    if (used_ + quads > room_) grow(quads);
    Vertex* at = corners_.get() + used_ * 4;
    used_ += quads;
    return at;
  }
  void clear() { used_ = 0; }
  void keep(size_t quads) { used_ = quads; }       // the first ones
  size_t size() const { return used_; }
  Vertex* at(size_t quad) { return corners_.get() + quad * 4; }
  const Vertex* at(size_t quad) const { return corners_.get() + quad * 4; }
  static Rect around(const Vertex* corners, size_t quads);

 private:
  void grow(size_t quads);
  std::unique_ptr<Vertex[]> corners_;
  size_t used_ = 0, room_ = 0;
};

class Tracer {
 public:
  // Quads that one program can draw; `first` counts from the list's own first quad.
  struct Run {
    uint32_t first, quads;
    GLuint texture;
    uint8_t features;
    bool joins(GLuint other, uint8_t others) const { return texture == other && !((features ^ others) & Programs::INSIDE); }
  };

  // How much time there is. In a frame of the game pictures may come a little later than the rest, when they are read.
  enum Care {
    QUICK,
    WHOLE,  // everything must be there
    BEST,   // and as sharp as it can be: nothing moves, whatever the lists say
  };

  void begin_frame(Atlas& atlas, Care care) { atlas_ = &atlas, care_ = care, sharpened_ = sent_ = missing_ = 0; }
  int missing() const { return missing_; }  // pictures that are to be seen and still being read
  void trace(DrawList& list, Quads& quads, std::vector<Run>& runs);

  // The rectangle around all that a list draws, in its own units.
  static Rect reach(const DrawList& list);

 private:
  struct Ink { uint16_t channels[4]; };
  static Ink ink(Color color);

  void use(GLuint texture, uint8_t features);
  void quad(const Vec2 (&corners)[4], const Vec2 (&places)[4], const Ink& ink, uint32_t word);
  void cut(size_t first, const DrawList::Cut& at);
  void cut_triangle(const Vertex& a, const Vertex& b, const Vertex& c, Vec2 (*place)(const Vertex&) = on_screen);
  void cut_to_seen(size_t first, Rect uv);
  static Vec2 on_screen(const Vertex& v) { return {v.x, v.y}; }
  static Vec2 on_texture(const Vertex& v) { return {v.u, v.v}; }
  void picture(const DrawList::Command& command);
  bool look_for_seen(const PictureRegion::Copy& copy, Rect part);
  void turned_picture(const DrawList::Command& command, const Vec2 (&corners)[4], const Vec2 (&places)[4], uint32_t word);
  void tint_corners(const DrawList::Command& command, const size_t (&which)[4]);
  bool sharp_picture(const DrawList::Command& command, const Transform& at);
  void shape(const DrawList::Command& command);
  bool large_shape(const DrawList::Command& command, const Transform& at);
  bool shaded_rect(const DrawList::Command& command, const Transform& at);
  void disc(const DrawList::Command& command);
  void lines(const DrawList::Command& command);
  void polygon(const DrawList::Command& command);
  void triangles(const DrawList::Command& command);
  void faded_rim(const DrawList::Command& command, const Transform& at, Rect uv, uint32_t word);
  void fade_far_side();
  const std::vector<Vec2>& half_pixel_outward(const std::vector<Vec2>& outline);
  void glyphs(const DrawList::Command& command);
  void shaded(const DrawList::Command& command, const Transform& to_own, const Vec2 (&corners)[4], const Vec2 (&places)[4], uint32_t word);
  bool at_hand(PictureRegion& region);
  bool has_time_for(const PictureRegion& region);
  const PictureRegion::Copy* copy_of(PictureRegion& region, float across, float down, uint32_t& word);
  const PictureRegion::Copy* not_drawn();
  const PictureRegion::Copy* missing(const PictureRegion& region);
  Color color_at(const DrawList::Command& command, size_t point) const;

  // Lines on the screen, in pixels.
  struct Point { Vec2 at; Ink ink; };
  void stroke(std::vector<Point>& points, bool closed, float half_width);
  void joint(const Point& point, Vec2 before, Vec2 after, float half_width, float room);

  Atlas* atlas_ = nullptr;
  Care care_ = QUICK;
  int missing_ = 0;
  int sharpened_ = 0;       // pixels of exact copies made in this frame
  int sent_ = 0;            // and of large pictures that were seen for the first time
  DrawList* list_ = nullptr;
  Quads* quads_ = nullptr;
  std::vector<Run>* runs_ = nullptr;
  uint32_t first_quad_ = 0;
  Transform place_;
  Color tint_;
  uint32_t adds_ = 0;
  bool moved_ = false;
  Rect drawn_, drawn_uv_;   // of the picture whose turn it is: the part of its rectangle that is drawn, as fractions, and where its pixels are
  std::vector<Point> points_;
  std::vector<Vec2> inner_, outer_, away_;
  std::vector<Vertex> uncut_, corners_, corners_before_;
  std::vector<DrawList::Edge> edges_;
};
