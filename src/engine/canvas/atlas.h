// Where small pictures and letters lie together, so that a whole page is drawn at once.
//
// The atlas grows by layers. When it is full it makes room: what is shown moves on into a new one, together with what was
// seen last, so that none of it has to be read again. At a quiet moment it gives back the layers that it needs no longer.
// What is too large for it gets a texture of its own.
#pragma once
#include <GLES3/gl3.h>
#include <functional>
#include <map>
#include <unordered_map>
#include "engine/canvas/picture_source.h"
#include "engine/canvas/spare_memory.h"

class Atlas {
 public:
  static constexpr int SIZE = 2048, MOST_LAYERS = 8;
  static constexpr size_t LAYER = size_t(SIZE) * SIZE * 4;  // bytes
  static constexpr int LARGEST = 512;              // pictures with a longer side have their own texture

  Atlas();
  ~Atlas();
  Atlas(const Atlas&) = delete;

  GLuint texture() const { return texture_; }
  uint32_t round() const { return round_; }        // another number whenever it has made room: everything lies elsewhere
  int layers() const { return layers_; }
  uint64_t sent() const { return sent_; }          // how often it has got pixels: a place may show another picture now
  void begin_frame() { made_room_ = false; }
  int layers_for(const spare_memory::Wishes& wishes) const;  // it has more than a page needs while a fight shows its films
  void have_layers(int count);                     // makes room, or gives it back
  double waited_ms() const { return waited_ms_; }  // ever, for the driver to take pixels: it may draw all that it was given before

  // Are they there already? Else the picture's pixels are needed to make them.
  bool has(const PictureRegion& region, int halved) const;
  bool has(const PictureRegion& region, int width, int height) const;

  // The copy of a picture that is so many times halved.
  const PictureRegion::Copy& picture(PictureRegion& region, int halved);
  // A copy of exactly that size, sharper than any shrinking on the way; none when the picture has too many already.
  const PictureRegion::Copy* exact(PictureRegion& region, int width, int height);
  GLuint for_material(PictureRegion& region);      // a texture of its own, with all sizes
  GLuint sketch_for_material(PictureRegion& region);  // the same while its pixels are read, from what was seen of it; 0: nothing was

  struct Glyph { Rect uv; int16_t left, top, width, height; uint8_t layer; };
  struct GlyphKey {
    uint32_t face, id;
    uint16_t size, outline;   // in eighths of a pixel
    uint8_t shift;            // in quarters
    bool operator==(const GlyphKey&) const = default;
  };
  const Glyph& glyph(const GlyphKey& key);

 private:
  struct Step { int x, y, width; };               // down to `y` a layer is taken there
  struct Spot { int x = 0, y = 0; bool found = false; };
  struct HashKey {
    size_t operator()(const GlyphKey& k) const { return size_t((uint64_t(k.id) * 0x9e3779b97f4a7c15u) ^ (uint64_t(k.face) << 40) ^ (uint64_t(k.size) << 20) ^ (uint64_t(k.outline) << 8) ^ k.shift); }
  };

  bool find_room(int width, int height, AtlasCell& cell);
  static Spot best_spot(const std::vector<Step>& steps, int width, int height);
  static void take_spot(std::vector<Step>& steps, Spot spot, int width, int height);
  bool place(int width, int height, AtlasCell& cell);
  void begin_round();
  bool make_layers(int count);
  void take_over(GLuint old, int layers, const std::function<void(int layer)>& copy);
  bool grow(int more);
  struct Moving { PictureRegion* region; PictureRegion::Copy* copy; AtlasCell from; };
  std::vector<Moving> worth_moving() const;        // what is worth most comes first
  std::vector<Moving> worth_keeping() const;       // of that: what is shown or was seen just now
  int enough_for_now() const;
  void make_room(std::vector<Moving> all, int layers);
  void send(const AtlasCell& cell, const std::vector<uint32_t>& pixels);  // with a margin of one pixel around
  void gather(const PixelView& image);             // its pixels and that margin
  static Rect uv(const AtlasCell& cell);
  void fill(PictureRegion& region, int halved);
  void keep(PictureRegion::Copy& copy, const PixelView& image);
  void collect_free();

  GLuint texture_ = 0;
  int layers_ = 0;
  uint32_t round_ = 0;
  bool made_room_ = false;    // in this frame already
  double waited_ms_ = 0;
  uint64_t sent_ = 0;
  std::vector<Step> steps_[MOST_LAYERS];  // from left to right
  std::map<std::pair<int, int>, std::vector<AtlasCell>> free_;
  std::unordered_map<GlyphKey, Glyph, HashKey> glyphs_;
  std::vector<uint32_t> gathered_;        // memory that is touched for the first time costs more than the pixels themselves
};
