#include "engine/canvas/atlas.h"
#include <bit>
#include <cmath>
#include "base/clocks.h"
#include "base/frame.h"
#include "engine/canvas/picture_limits.h"
#include "engine/text/glyphs.h"

namespace {

// Colours weighted by their opacity, as the graphics side wants them.
uint32_t weighted(const uint8_t* p) {
  uint32_t a = p[3];
  auto times = [a](uint32_t c) { return (c * a + 127) / 255; };
  return times(p[0]) | times(p[1]) << 8 | times(p[2]) << 16 | a << 24;
}

void weigh(const uint8_t* from, int count, uint32_t* to) {
  for (int i = 0; i < count; i++) to[i] = weighted(from + i * 4);
}

constexpr int MOVING_LAYERS = 6;  // for what moves when room is made: a fight needs four

int rounded_up(int n) { return (n + 3) & ~3; }  // cells of like sizes can follow one another

class Waiting {
 public:
  explicit Waiting(double& sum) : sum_(sum) {}
  ~Waiting() { sum_ += (clocks::worked() - began_) * 1000; }

 private:
  double& sum_;
  const double began_ = clocks::worked();
};

// In bands, because the system takes longer to hand out memory for a second large picture than the rest takes.
void send_in_bands(const PixelView& image, double& waited) {
  constexpr int BAND = 1 << 15;  // pixels
  int rows = std::max(BAND / std::max(image.width, 1), 1);
  std::vector<uint32_t> band(size_t(rows) * size_t(image.width));
  for (int top = 0; top < image.height; top += rows) {
    rows = std::min(rows, image.height - top);
    for (int y = 0; y < rows; y++) weigh(image.row(top + y), image.width, &band[size_t(y) * size_t(image.width)]);
    const Waiting waiting(waited);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, image.width, rows, GL_RGBA, GL_UNSIGNED_BYTE, band.data());
  }
}

void set_filter(GLenum kind, GLint smaller) {
  glTexParameteri(kind, GL_TEXTURE_MIN_FILTER, smaller);
  glTexParameteri(kind, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(kind, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(kind, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

bool seen_at_edge(const PixelView& image) {
  constexpr uint8_t FAINT = 40;
  int right = image.width - 1, bottom = image.height - 1;
  for (int x = 0; x <= right; x++) if (image.row(0)[x * 4 + 3] > FAINT || image.row(bottom)[x * 4 + 3] > FAINT) return true;
  for (int y = 0; y <= bottom; y++) if (image.row(y)[3] > FAINT || image.row(y)[right * 4 + 3] > FAINT) return true;
  return false;
}

// The part of a picture in which there is anything, in pixels. One empty pixel stays around it, so that its edge is as soft as it was.
// Small or nearly full ones stay as they are.
Rect part_in_use(const PixelView& image) {
  constexpr int WORTH_IT = 32 * 32, PIXEL = 4, ALPHA = 3;
  const Rect whole{0, 0, float(image.width), float(image.height)};
  if (image.width * image.height < WORTH_IT) return whole;
  const auto empty_row = [&](int y) {
    const uint8_t* row = image.row(y) + ALPHA;
    for (int x = 0; x < image.width; x++) if (row[x * PIXEL]) return false;
    return true;
  };
  int top = 0, bottom = image.height - 1;
  while (top < bottom && empty_row(top)) top++;
  while (bottom > top && empty_row(bottom)) bottom--;
  int left = image.width - 1, right = 0;
  for (int y = top; y <= bottom; y++) {
    const uint8_t* row = image.row(y) + ALPHA;
    for (int x = 0; x < left; x++) if (row[x * PIXEL]) left = x;
    for (int x = image.width - 1; x > right; x--) if (row[x * PIXEL]) right = x;
  }
  right = std::max(left, right);
  const Rect used = Rect(float(left), float(top), float(right - left + 1), float(bottom - top + 1)).grown(1).within(whole);
  return used.width * used.height < 0.9f * whole.width * whole.height ? used : whole;
}

// Without pixels, and bound.
std::shared_ptr<GpuTexture> new_texture(int width, int height, bool all_sizes, double& waited) {
  const Waiting waiting(waited);
  GLuint id = 0;
  glGenTextures(1, &id);
  glActiveTexture(GL_TEXTURE0 + 1);
  glBindTexture(GL_TEXTURE_2D, id);
  glTexStorage2D(GL_TEXTURE_2D, all_sizes ? std::bit_width(unsigned(std::max(width, height))) : 1, GL_RGBA8, width, height);
  set_filter(GL_TEXTURE_2D, all_sizes ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
  return std::make_shared<GpuTexture>(id);
}

std::shared_ptr<GpuTexture> own_texture(const PixelView& image, bool all_sizes, std::shared_ptr<GpuTexture> texture, double& waited) {
  if (texture && texture->good()) {
    glActiveTexture(GL_TEXTURE0 + 1);
    glBindTexture(GL_TEXTURE_2D, texture->id());
  } else {
    texture = new_texture(image.width, image.height, all_sizes, waited);
  }
  send_in_bands(image, waited);
  if (all_sizes) {
    const Waiting waiting(waited);
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  return texture;
}

// While it lives, copies are made from one layer of an atlas.
class Reading {
 public:
  Reading() {
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before_);
    glGenFramebuffers(1, &frame_);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
  }
  ~Reading() {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(before_));
    glDeleteFramebuffers(1, &frame_);  // as long as it lives, an atlas that is replaced can stay for it
  }
  Reading(const Reading&) = delete;
  void from(GLuint atlas, int layer) { glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, atlas, 0, layer); }

 private:
  GLuint frame_ = 0;
  GLint before_ = 0;
};

}  // namespace

Atlas::Atlas() {
  make_layers(1);
  begin_round();
}

Atlas::~Atlas() { glDeleteTextures(1, &texture_); }

// False where there is no memory for so many: then those that there are stay.
bool Atlas::make_layers(int count) {
  const Waiting waiting(waited_ms_);
  GLuint made = 0;
  glGenTextures(1, &made);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D_ARRAY, made);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, SIZE, SIZE, count);
  GLint has_storage = 0;
  glGetTexParameteriv(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_IMMUTABLE_FORMAT, &has_storage);
  if (!has_storage) {
    glDeleteTextures(1, &made);
    return false;
  }
  set_filter(GL_TEXTURE_2D_ARRAY, GL_LINEAR);
  texture_ = made;
  layers_ = count;
  return true;
}

// Lets `copy` read each layer of a texture that has been replaced, which then goes.
void Atlas::take_over(GLuint old, int layers, const std::function<void(int layer)>& copy) {
  const Waiting waiting(waited_ms_);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture_);
  {
    Reading reading;
    for (int layer = 0; layer < layers; layer++) {
      reading.from(old, layer);
      copy(layer);
    }
  }
  glDeleteTextures(1, &old);
}

bool Atlas::grow(int more) {
  const GLuint old = texture_;
  const int layers = layers_;
  if (!make_layers(std::min(layers + more, MOST_LAYERS))) return false;
  take_over(old, layers, [](int layer) { glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, layer, 0, 0, SIZE, SIZE); });
  return true;
}

// What is shown, and what would have to be read again: first what somebody holds, and of that what was seen last.
std::vector<Atlas::Moving> Atlas::worth_moving() const {
  std::vector<Moving> all;
  for (PictureRegion* region : PictureRegion::all()) {
    auto add = [&](PictureRegion::Copy& copy) {
      if (copy.ready && !copy.texture && copy.cell.round == round_) all.push_back({region, &copy, copy.cell});
    };
    if (!region->shown && !region->source.pixels.empty()) continue;  // quickly made again
    for (PictureRegion::Copy& copy : region->copies) add(copy);
    for (PictureRegion::Exact& one : region->exact) add(one.copy);
  }
  auto worth = [](const Moving& one) { return std::tuple(one.region->shown > 0, !one.region->source.put_by, one.region->seen); };
  std::sort(all.begin(), all.end(), [&](const Moving& a, const Moving& b) { return worth(a) > worth(b); });
  return all;
}

// Frames of monsters and heroes are many. Nobody misses those of the last fight: before the next one all are read that it needs.
std::vector<Atlas::Moving> Atlas::worth_keeping() const {
  std::vector<Moving> all = worth_moving();
  std::erase_if(all, [](const Moving& one) {
    const PictureRegion& region = *one.region;
    return !region.shown && region.source.large() && frame::time() - region.seen > picture_limits::UNSEEN;
  });
  return all;
}

int Atlas::enough_for_now() const {
  constexpr double SPARE = 1.4;                      // no layer is ever quite full, and the next page wants room, too
  constexpr int LEAST = 2;
  double pixels = 0;
  for (const Moving& one : worth_keeping()) pixels += double(one.from.width) * one.from.height;
  for (const auto& [key, glyph] : glyphs_) pixels += double(glyph.width) * glyph.height;
  return std::max(int(std::ceil(pixels * SPARE / (double(SIZE) * SIZE))), LEAST);
}

int Atlas::layers_for(const spare_memory::Wishes& wishes) const {
  const double aside = wishes.set_aside / (double(SIZE) * SIZE);
  int layers = layers_;
  if (wishes.give_back) {
    const int enough = enough_for_now() + int(std::ceil(aside));
    layers = aside > 0 ? enough : std::min(enough, layers_);
  } else if (aside > 0) {
    double room = 0;
    for (int layer = 0; layer < layers_; layer++) for (const Step& step : steps_[layer]) room += double(SIZE - step.y) * step.width / (double(SIZE) * SIZE);
    layers += int(std::ceil(std::max(0.0, aside - room)));
  }
  return std::min(layers, MOST_LAYERS);
}

void Atlas::have_layers(int count) {
  if (count < layers_) make_room(worth_keeping(), count);
  else if (count > layers_) grow(count - layers_);
}

void Atlas::make_room(std::vector<Moving> all, int new_layers) {
  const GLuint old = texture_;
  const int layers = layers_;
  const bool made = make_layers(new_layers);
  begin_round();
  if (!made) return;                                 // all is drawn into the old ones anew
  std::erase_if(all, [this](const Moving& one) {
    if (find_room(one.from.width, one.from.height, one.copy->cell)) return false;
    if (!one.region->source.put_by) one.region->source.at_hand(false);  // it is read again before somebody shows it
    return true;
  });
  take_over(old, layers, [&all](int layer) {
    for (const auto& [region, copy, from] : all) {
      const AtlasCell& to = copy->cell;
      if (from.layer == layer) glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, to.x - 1, to.y - 1, to.layer, from.x - 1, from.y - 1, from.width + 2, from.height + 2);
    }
  });
  for (const Moving& one : all) one.copy->uv = uv(one.copy->cell);
}

void Atlas::begin_round() {
  round_ = ++AtlasCell::last_round();
  made_room_ = true;
  for (std::vector<Step>& steps : steps_) steps.assign(1, {0, 0, SIZE});
  free_.clear();
  glyphs_.clear();
  AtlasCell white;  // at the origin of the first layer: shapes read their colour there
  find_room(2, 2, white);
  send(white, std::vector<uint32_t>(16, 0xffffffff));
}

// As high up as possible, and with little left empty above it.
Atlas::Spot Atlas::best_spot(const std::vector<Step>& steps, int width, int height) {
  Spot best;
  double least = 0;
  for (size_t first = 0; first < steps.size() && steps[first].x + width <= SIZE; first++) {
    const int left = steps[first].x;
    int y = 0, taken = 0;
    for (size_t i = first; i < steps.size() && steps[i].x < left + width; i++) {
      y = std::max(y, steps[i].y);
      taken += steps[i].y * (std::min(steps[i].x + steps[i].width, left + width) - steps[i].x);
    }
    const double empty = y - double(taken) / width, cost = y + 2 * empty;
    if (y + height > SIZE || (best.found && cost >= least)) continue;
    best = {left, y, true};
    least = cost;
  }
  return best;
}

void Atlas::take_spot(std::vector<Step>& steps, Spot spot, int width, int height) {
  const int right = spot.x + width;
  const auto first = std::find_if(steps.begin(), steps.end(), [&spot](const Step& step) { return step.x == spot.x; });
  auto last = first;
  while (last != steps.end() && last->x + last->width <= right) ++last;
  if (last != steps.end() && last->x < right) {
    last->width -= right - last->x;
    last->x = right;
  }
  steps.insert(steps.erase(first, last), {spot.x, spot.y + height, width});
}

bool Atlas::find_room(int width, int height, AtlasCell& cell) {
  int w = rounded_up(width + 2), h = rounded_up(height + 2);
  auto stand = [&](int x, int y, int layer) { cell = {uint16_t(x + 1), uint16_t(y + 1), uint16_t(width), uint16_t(height), uint8_t(layer), round_}; };
  if (auto it = free_.find({w, h}); it != free_.end() && !it->second.empty()) {
    AtlasCell old = it->second.back();
    it->second.pop_back();
    stand(old.x - 1, old.y - 1, old.layer);
    return true;
  }
  for (int layer = 0; layer < layers_; layer++) {
    const Spot spot = best_spot(steps_[layer], w, h);
    if (!spot.found) continue;
    take_spot(steps_[layer], spot, w, h);
    stand(spot.x, spot.y, layer);
    return true;
  }
  return false;
}

bool Atlas::place(int width, int height, AtlasCell& cell) {
  if (find_room(width, height, cell)) return true;
  collect_free();
  if (find_room(width, height, cell)) return true;
  if (layers_ < MOST_LAYERS && grow(1)) return find_room(width, height, cell);  // the system takes its time to hand out memory: no more than is needed
  if (made_room_) return false;  // one frame alone fills it: the rest gets textures of its own
  make_room(worth_moving(), MOVING_LAYERS);
  return place(width, height, cell);
}

void Atlas::collect_free() {
  for (const AtlasCell& cell : AtlasCell::let_go()) if (cell.round == round_) free_[{rounded_up(cell.width + 2), rounded_up(cell.height + 2)}].push_back(cell);
  AtlasCell::let_go().clear();
}

void Atlas::send(const AtlasCell& cell, const std::vector<uint32_t>& pixels) {
  sent_++;
  const Waiting waiting(waited_ms_);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture_);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, cell.x - 1, cell.y - 1, cell.layer, cell.width + 2, cell.height + 2, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
}

Rect Atlas::uv(const AtlasCell& cell) { return {cell.x / float(SIZE), cell.y / float(SIZE), cell.width / float(SIZE), cell.height / float(SIZE)}; }

bool Atlas::has(const PictureRegion& region, int halved) const {
  const PictureRegion::Copy& copy = region.copies[size_t(halved)];
  return copy.ready && (copy.texture ? copy.texture->good() || region.source.live : copy.cell.round == round_);
}

bool Atlas::has(const PictureRegion& region, int width, int height) const {
  for (const auto& one : region.exact) if (one.width == width && one.height == height) return one.copy.cell.round == round_;
  return false;
}

const PictureRegion::Copy& Atlas::picture(PictureRegion& region, int halved) {
  if (!has(region, halved)) fill(region, halved);
  return region.copies[size_t(halved)];
}

void Atlas::fill(PictureRegion& region, int halved) {
  PictureRegion::Copy& copy = region.copies[size_t(halved)];
  if (region.source.live) {
    copy.texture = region.source.live;
    copy.uv = {region.area.place() / region.source.size, region.size() / region.source.size};
    copy.ready = true;
    return;
  }
  Image own;
  keep(copy, region.pixels(halved, own));
}

const PictureRegion::Copy* Atlas::exact(PictureRegion& region, int width, int height) {
  if (region.source.live) return nullptr;
  PictureRegion::Exact* found = nullptr;
  for (auto& one : region.exact) if (one.width == width && one.height == height) found = &one;
  if (found && has(region, width, height)) return &found->copy;
  if (!found && region.exact.size() >= picture_limits::MOST_EXACT) return nullptr;
  // From the smallest copy that is still twice as large: as sharp as from the whole, for a fraction of the work.
  int halved = 0;
  for (Vec2 half = region.size() / 2; half.x >= float(width * 2) && half.y >= float(height * 2); half = half / 2) halved++;
  if (!found) found = &region.exact.emplace_back(PictureRegion::Exact{width, height, {}});
  Image own;
  keep(found->copy, resized(region.pixels(halved, own), width, height));
  return &found->copy;
}

// Sends the pixels of a copy to its place, and finds one when it has none.
void Atlas::keep(PictureRegion::Copy& copy, const PixelView& image) {
  bool was_ready = copy.ready && !copy.texture && copy.cell.round == round_;
  copy.ready = true;
  copy.to_the_edge = seen_at_edge(image);
  const bool small = std::max(image.width, image.height) <= LARGEST;
  const Rect part = small ? part_in_use(image) : Rect();
  if (!small || (!was_ready && !place(int(part.width), int(part.height), copy.cell))) {
    copy.texture = own_texture(image, false, copy.texture, waited_ms_);
    copy.seen = copy.uv = {0, 0, 1, 1};
    return;
  }
  const Vec2 whole(image.width, image.height);
  copy.texture = nullptr;
  copy.seen = {part.place() / whole, part.size() / whole};
  copy.uv = uv(copy.cell);
  gather(image.part(part));
  send(copy.cell, gathered_);
}

// The edge is repeated around the picture, so that a neighbour never shines in.
void Atlas::gather(const PixelView& image) {
  const size_t across = size_t(image.width) + 2;
  gathered_.resize(std::max(gathered_.size(), across * (size_t(image.height) + 2)));
  uint32_t* row = gathered_.data();
  for (int y = -1; y <= image.height; y++, row += across) {
    weigh(image.row(std::clamp(y, 0, image.height - 1)), image.width, row + 1);
    row[0] = row[1];
    row[across - 1] = row[across - 2];
  }
}

GLuint Atlas::for_material(PictureRegion& region) {
  if (region.source.live && region.whole()) return region.source.live->id();
  PictureRegion::Copy& copy = region.for_material;
  if (!copy.ready || !copy.texture->good()) {
    Image own;
    copy.texture = own_texture(region.pixels(0, own), true, copy.ready ? copy.texture : nullptr, waited_ms_);
    copy.ready = true;
  }
  return copy.texture->id();
}

GLuint Atlas::sketch_for_material(PictureRegion& region) {
  std::shared_ptr<GpuTexture>& sketch = region.for_material.texture;
  if (sketch && sketch->good()) return sketch->id();
  const PictureRegion::Copy* seen = region.any_copy();
  if (!seen || seen->texture) return seen ? seen->texture->id() : 0;
  const AtlasCell& cell = seen->cell;
  const Vec2 whole = Vec2(cell.width, cell.height) / seen->seen.size(), corner = seen->seen.place() * whole;
  const Image around(int(std::lround(whole.x)), int(std::lround(whole.y)));  // empty
  sketch = new_texture(around.width(), around.height(), true, waited_ms_);
  send_in_bands(around, waited_ms_);
  Reading reading;
  reading.from(texture_, cell.layer);
  glCopyTexSubImage2D(GL_TEXTURE_2D, 0, GLint(std::lround(corner.x)), GLint(std::lround(corner.y)), cell.x, cell.y, cell.width, cell.height);
  glGenerateMipmap(GL_TEXTURE_2D);
  return sketch->id();
}

const Atlas::Glyph& Atlas::glyph(const GlyphKey& key) {
  if (auto it = glyphs_.find(key); it != glyphs_.end()) return it->second;
  GlyphImage image = glyphs::image(key.face, key.id, key.size / 8.0f, key.outline / 8.0f, key.shift / 4.0f);
  Glyph glyph{{}, int16_t(image.left), int16_t(image.top), int16_t(image.width), int16_t(image.height), 0};
  AtlasCell cell;
  if (!image.width || !image.height || !place(image.width, image.height, cell)) return glyphs_[key] = {};
  glyph.uv = uv(cell);
  glyph.layer = cell.layer;
  std::vector<uint32_t> pixels(size_t(image.width + 2) * size_t(image.height + 2));
  for (int y = 0; y < image.height; y++) {
    for (int x = 0; x < image.width; x++) pixels[size_t((y + 1) * (image.width + 2) + x + 1)] = image.cover[size_t(y * image.width + x)] * 0x01010101u;
  }
  send(cell, pixels);
  return glyphs_[key] = glyph;
}
