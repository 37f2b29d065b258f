// What stands behind a Picture: its pixels, and where the renderer has put them.
//
// The renderer never shrinks a picture by much: it keeps smaller copies, each half as large as the one before, and
// takes the one that fits the size on the screen. What rests there gets a copy of exactly its size. Small copies share one
// atlas, so they can be drawn together; large ones have textures of their own. A region of a picture is kept apart from
// its neighbours, so no edge ever shows them.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_set>
#include <vector>
#include "engine/canvas/picture.h"

// A texture on the graphics side. It may be let go anywhere, also after the renderer; that one frees it when it comes by.
class GpuTexture {
 public:
  GpuTexture() = default;
  explicit GpuTexture(unsigned id) { hold(id); }
  GpuTexture(const GpuTexture&) = delete;
  ~GpuTexture() { if (good()) let_go().push_back(id_); }

  void hold(unsigned id) { id_ = id, context_ = current(); }
  unsigned id() const { return good() ? id_ : 0; }
  bool good() const { return id_ && context_ == current() && alive(); }  // a texture dies with its renderer

  static bool begin();  // a renderer lives from now on
  static void end();
  static bool alive();
  static std::vector<unsigned>& let_go();

 private:
  static uint32_t current();
  unsigned id_ = 0;
  uint32_t context_ = 0;
};

// A place in the atlas.
struct AtlasCell {
  uint16_t x = 0, y = 0, width = 0, height = 0;  // without its margin
  uint8_t layer = 0;
  uint32_t round = 0;                            // counted through all renderers: when the atlas makes room another one begins, and older cells are void
  static uint32_t& last_round();
  static std::vector<AtlasCell>& let_go();
};

// Pixels of an image, where they lie.
struct PixelView {
  PixelView(const Image& image) : first(image.empty() ? nullptr : image.row(0)), width(image.width()), height(image.height()), pitch(size_t(width) * 4) {}
  PixelView part(Rect area) const;      // as far as it lies within
  const uint8_t* row(int y) const { return first + size_t(y) * pitch; }

  const uint8_t* first;
  int width, height;
  size_t pitch;                         // bytes from one row to the next
};

struct PictureRegion {
  struct Copy {                         // of a certain size: the whole, half, a quarter …
    bool ready = false;
    std::shared_ptr<GpuTexture> texture;  // none: it lies in the atlas
    AtlasCell cell;
    Rect seen{0, 0, 1, 1};              // of the picture, as fractions: around this part it is empty, and nothing is kept of that
    Rect uv{0, 0, 1, 1};                // of that part
    bool to_the_edge = false;           // its outermost pixels can be seen, so its edge shows when it is turned
    bool stands() const { return ready && (texture ? texture->good() : cell.round == AtlasCell::last_round()); }
  };

  explicit PictureRegion(Picture::Source& source, Rect area) : source(source), area(area) { all().insert(this); }
  ~PictureRegion();
  Vec2 size() const { return area.size(); }
  bool whole() const;

  PixelView pixels(int halved, Image& own) const;  // that often halved; smaller ones of a part are made in `own`
  const Copy* any_copy() const;         // that the renderer has, the largest first; or none
  bool lost() const;                    // it had some, but has none any more

  Picture::Source& source;
  const Rect area;
  std::array<Copy, 12> copies;
  struct Exact { int width, height; Copy copy; };
  std::vector<Exact> exact;             // made for the very size at which it rests on the screen
  Copy for_material;                    // a texture of its own with all its sizes, read as the material likes

  int shown = 0;                        // how often the drawings that there are show it
  double seen = 0;                      // when the last of them went
  static std::unordered_set<PictureRegion*>& all();
};

struct Picture::Source {
  std::string path;
  Image pixels;                         // may be let go while the renderer has its copies; see pictures::poll()
  Vec2 size;
  std::vector<std::unique_ptr<PictureRegion>> regions;
  std::shared_ptr<GpuTexture> live;     // a surface: drawn, not loaded

  std::vector<Image> smaller;           // each half as large as the one before

  double used = 0;                      // when its pixels were last asked for
  bool read = false, awaited = false;   // they have been there once; they are being read
  bool ahead = false;                   // asked for before anybody showed it whole: its pixels stay until then
  bool put_by = false;                  // nobody holds it but those who remember what was shown

  bool large() const { return size.x * size.y > 300 * 300; }  // not an icon: it is let go sooner
  Source() = default;
  ~Source() { let_go_of_pixels(); }
  void let_go_of_pixels();              // they take up memory for some frames more: much at once would hold one up
  PictureRegion& region(Rect area);
  bool at_hand_now() const { return !pixels.empty() || path.empty(); }
  bool at_hand(bool at_once);           // false: its pixels must be read or even fetched first, and now they are, in the background
  const Image& image();                 // read here and now when they are not there
  const Image& halved(int times);
};

struct PictureMaker {
  static Picture make(std::shared_ptr<Picture::Source> source);
  static const std::shared_ptr<Picture::Source>& source(const Picture& picture) { return picture.source_; }
  static PictureRegion& region(const Picture& picture) {  // sought once; it lives as long as its source
    if (!picture.found_) picture.found_ = &picture.source_->region(picture.region_);
    return *picture.found_;
  }
};

namespace pictures {
void read_for(const Picture::Source& source);     // in the background, before all that is loaded ahead
void unask(std::string_view path);                // what was requested will not be taken
void let_go_of_drawn();                           // pixels that the renderer has copies of, and what nobody will take
void let_go_of_drawn(const Picture& picture);     // only its own, however small it is
bool being_freed();                               // what was let go: it takes some frames yet
void pages_are_over();                            // what is remembered of them is let go
}  // namespace pictures

// Half as wide and high, on colours weighted by their opacity.
Image halved(const PixelView& image);
Image resized(const PixelView& image, int width, int height);  // see Image::resized()
