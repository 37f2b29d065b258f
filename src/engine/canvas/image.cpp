#include <SDL_image.h>
#include <cmath>
#include "base/files.h"
#include "base/maths.h"
#include "base/package.h"
#include "engine/canvas/picture_source.h"

namespace {

constexpr int MOST_PIXELS = 64'000'000, LONGEST_SIDE = 16384;  // larger ones are treated as damaged

int two_bytes(const uint8_t* at) { return at[0] << 8 | at[1]; }
int two_bytes_back(const uint8_t* at) { return at[1] << 8 | at[0]; }

// The size that a file claims, read before anything is set aside for it. {0, 0}: not a kind that we know.
struct Claim { int64_t width = 0, height = 0; };
Claim claimed_size(std::string_view bytes) {
  auto at = reinterpret_cast<const uint8_t*>(bytes.data());
  if (bytes.size() > 24 && bytes.substr(0, 4) == "\x89PNG") return {int64_t(two_bytes(at + 16)) << 16 | two_bytes(at + 18), int64_t(two_bytes(at + 20)) << 16 | two_bytes(at + 22)};
  if (bytes.size() > 30 && bytes.substr(0, 4) == "RIFF" && bytes.substr(8, 4) == "WEBP") {
    std::string_view kind = bytes.substr(12, 4);
    if (kind == "VP8 ") return {two_bytes_back(at + 26) & 0x3fff, two_bytes_back(at + 28) & 0x3fff};
    if (kind == "VP8L") {
      uint32_t bits = uint32_t(two_bytes_back(at + 21)) | uint32_t(two_bytes_back(at + 23)) << 16;
      return {(bits & 0x3fff) + 1, (bits >> 14 & 0x3fff) + 1};
    }
    return {(two_bytes_back(at + 24) | at[26] << 16) + 1, (two_bytes_back(at + 27) | at[29] << 16) + 1};
  }
  if (bytes.size() > 4 && bytes.substr(0, 3) == "\xff\xd8\xff") {
    for (size_t i = 2; i + 9 < bytes.size() && at[i] == 0xff;) {
      int mark = at[i + 1];
      if (mark == 0xff) { i++; continue; }
      bool frame = mark >= 0xc0 && mark <= 0xcf && mark != 0xc4 && mark != 0xc8 && mark != 0xcc;
      if (frame) return {two_bytes(at + i + 7), two_bytes(at + i + 5)};
      i += 2 + size_t(two_bytes(at + i + 2));
    }
  }
  return {};
}

bool monstrous(Claim claim) { return claim.width > LONGEST_SIDE || claim.height > LONGEST_SIDE || claim.width * claim.height > MOST_PIXELS; }

// Does a PNG come to its end? The library waits for ever for the rest of one that was cut short in its head.
bool ends(std::string_view png) {
  auto at = reinterpret_cast<const uint8_t*>(png.data());
  for (size_t chunk = 8; chunk + 12 <= png.size();) {
    const size_t length = size_t(two_bytes(at + chunk)) << 16 | size_t(two_bytes(at + chunk + 2));
    if (length > png.size() - chunk - 12) return false;
    if (png.substr(chunk + 4, 4) == "IEND") return true;
    chunk += length + 12;
  }
  return false;
}

bool is_svg(std::string_view bytes) { return bytes.substr(0, 1024).find("<svg") != std::string_view::npos; }

// The sides that an SVG names in its first tag. Ours all do; one that does not could be of any size.
Claim size_of_svg(std::string_view bytes) {
  const std::string_view rest = bytes.substr(bytes.find("<svg"));
  const std::string tag(rest.substr(0, rest.find('>')));
  auto side = [&tag](std::string_view name) -> int64_t {
    const size_t at = tag.find(name);
    const double pixels = at == std::string::npos ? 0 : std::strtod(tag.c_str() + at + name.size(), nullptr);
    return pixels > 0 ? int64_t(std::ceil(std::min(pixels, LONGEST_SIDE + 1.0))) : 0;
  };
  return {side(" width=\""), side(" height=\"")};
}

struct FreeSurface { void operator()(SDL_Surface* s) const { SDL_FreeSurface(s); } };
using SurfacePtr = std::unique_ptr<SDL_Surface, FreeSurface>;

float lanczos(float x) {
  constexpr float LOBES = 3;
  x = std::abs(x);
  if (x < 1e-5f) return 1;
  if (x >= LOBES) return 0;
  float p = x * float(maths::PI);
  return LOBES * std::sin(p) * std::sin(p / LOBES) / (p * p);
}

// Red, green, blue and opacity, reckoned with all at once.
typedef float Channels __attribute__((vector_size(16)));
Channels weighted(const uint8_t* p) {
  float a = float(p[3]) / 255;
  return Channels{float(p[0]), float(p[1]), float(p[2]), 255} * a;
}

// For every new pixel of a row: where its share of the old ones begins, and how much each counts.
struct Shares { std::vector<int> first; std::vector<float> weights; int taps; };
Shares shares(int from, int to) {
  float step = float(from) / float(to), reach = 3 * std::max(1.0f, step), shrink = std::max(1.0f, step);
  Shares s{std::vector<int>(size_t(to)), {}, int(std::ceil(reach * 2)) + 1};
  s.weights.resize(size_t(to) * size_t(s.taps));
  for (int i = 0; i < to; i++) {
    float middle = (float(i) + 0.5f) * step - 0.5f, sum = 0;
    int first = s.first[size_t(i)] = int(std::ceil(middle - reach));
    float* w = &s.weights[size_t(i) * size_t(s.taps)];
    for (int t = 0; t < s.taps; t++) sum += w[t] = lanczos((float(first + t) - middle) / shrink);
    for (int t = 0; t < s.taps; t++) w[t] /= sum;
  }
  return s;
}

uint8_t byte(float n) { return uint8_t(maths::clamp(n + 0.5f, 0.0f, 255.0f)); }

}  // namespace

// Nobody clears its bytes: memory that is touched for the first time costs more than the pixels themselves.
Image Image::unwritten(int width, int height) {
  Image image;
  if (width <= 0 || height <= 0) return image;
  image.width_ = width;
  image.height_ = height;
  image.pixels_.reset(new uint8_t[image.bytes()], std::default_delete<uint8_t[]>());
  return image;
}

Image::Image(int width, int height, Color fill) : Image(unwritten(width, height)) {
  const bool clear = fill == Color{0, 0, 0, 0};
  if (empty()) return;
  if (clear) {
    std::memset(row(0), 0, bytes());
    return;
  }
  set(0, 0, fill);
  for (size_t i = 4; i < bytes(); i++) row(0)[i] = row(0)[i - 4];
}

Image::Image(const Image& other) : Image(unwritten(other.width_, other.height_)) {
  if (!empty()) std::memcpy(row(0), other.row(0), bytes());
}

Vec2 Image::size_in(std::string_view bytes) {
  const Claim claim = claimed_size(bytes);
  return monstrous(claim) ? Vec2() : Vec2(claim.width, claim.height);
}

std::optional<Image> Image::decode(std::string_view bytes) {
  static const int ready = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG | IMG_INIT_WEBP);
  (void)ready;
  Claim claim = claimed_size(bytes);
  const bool svg = !claim.width && is_svg(bytes);
  if (svg) claim = size_of_svg(bytes);
  if (!claim.width || !claim.height || monstrous(claim)) return std::nullopt;
  if (bytes.substr(0, 4) == "\x89PNG" && !ends(bytes)) return std::nullopt;
  SDL_RWops* reader = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
  // An SVG is made to fit what it named, whatever else it holds.
  SurfacePtr read(svg ? IMG_LoadSizedSVG_RW(reader, int(claim.width), int(claim.height)) : IMG_Load_RW(reader, 1));
  if (svg) SDL_RWclose(reader);
  if (!read) return std::nullopt;
  const bool as_wanted = read->format->format == SDL_PIXELFORMAT_RGBA32 && !SDL_HasColorKey(read.get());
  SurfacePtr surface(as_wanted ? read.release() : SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!surface || surface->w <= 0 || surface->h <= 0) return std::nullopt;
  Image image;                                       // a large picture is never there twice
  image.width_ = surface->w;
  image.height_ = surface->h;
  const std::shared_ptr<SDL_Surface> kept(surface.release(), FreeSurface());
  image.pixels_ = {kept, static_cast<uint8_t*>(kept->pixels)};
  return image;
}

std::optional<Image> Image::load(std::string_view path) {
  auto bytes = package::read(path);
  return bytes ? decode(*bytes) : std::nullopt;
}

static SurfacePtr surface_of(const Image& image) {
  if (image.empty()) return nullptr;
  return SurfacePtr(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(image.row(0)), image.width(), image.height(), 32, image.width() * 4, SDL_PIXELFORMAT_RGBA32));
}

bool Image::save_png(const std::string& file) const {
  if (const size_t slash = file.rfind('/'); slash != std::string::npos) files::make_folder(file.substr(0, slash));
  const SurfacePtr surface = surface_of(*this);
  return surface && IMG_SavePNG(surface.get(), file.c_str()) == 0;
}

std::string Image::png() const {
  const SurfacePtr surface = surface_of(*this);
  std::string bytes;
  SDL_RWops* out = surface ? SDL_AllocRW() : nullptr;
  if (!out) return bytes;
  *out = {};
  out->hidden.unknown.data1 = &bytes;
  out->write = [](SDL_RWops* to, const void* from, size_t size, size_t count) {
    static_cast<std::string*>(to->hidden.unknown.data1)->append(static_cast<const char*>(from), size * count);
    return count;
  };
  const bool made = IMG_SavePNG_RW(surface.get(), out, 0) == 0;
  SDL_FreeRW(out);
  return made ? bytes : std::string();
}

Color Image::at(int x, int y) const {
  if (x < 0 || y < 0 || x >= width_ || y >= height_) return {0, 0, 0, 0};
  const uint8_t* p = row(y) + x * 4;
  return {p[0] / 255.0f, p[1] / 255.0f, p[2] / 255.0f, p[3] / 255.0f};
}

void Image::set(int x, int y, Color color) {
  if (x < 0 || y < 0 || x >= width_ || y >= height_) return;
  uint8_t* p = row(y) + x * 4;
  p[0] = byte(color.r * 255), p[1] = byte(color.g * 255), p[2] = byte(color.b * 255), p[3] = byte(color.a * 255);
}

// First across, then down, on colours weighted by their opacity: what cannot be seen leaves no fringe.
Image resized(const PixelView& image, int width, int height) {
  Image to = Image::unwritten(width, height);
  if (to.empty()) return to;
  Shares across = shares(image.width, width), down = shares(image.height, height);
  std::vector<Channels> narrow(size_t(width) * size_t(image.height)), line(size_t(image.width + 2 * across.taps));
  for (int y = 0; y < image.height; y++) {
    // The edge goes on beyond the picture, so that no place has to be looked after.
    const uint8_t* from = image.row(y);
    Channels* middle = &line[size_t(across.taps)];
    for (int x = 0; x < image.width; x++, from += 4) middle[x] = weighted(from);
    for (int x = 0; x < across.taps; x++) line[size_t(x)] = middle[0], middle[image.width + x] = middle[image.width - 1];
    Channels* out = &narrow[size_t(y) * size_t(width)];
    for (int x = 0; x < width; x++) {
      const float* w = &across.weights[size_t(x * across.taps)];
      const Channels* p = middle + across.first[size_t(x)];
      Channels sum{};
      for (int t = 0; t < across.taps; t++) sum += p[t] * w[t];
      out[x] = sum;
    }
  }
  std::vector<Channels> sums(static_cast<size_t>(width));
  for (int y = 0; y < height; y++) {
    std::fill(sums.begin(), sums.end(), Channels{});
    const float* w = &down.weights[size_t(y * down.taps)];
    for (int t = 0; t < down.taps; t++) {
      if (w[t] == 0) continue;
      const Channels* from = &narrow[size_t(maths::clamp(down.first[size_t(y)] + t, 0, image.height - 1)) * size_t(width)];
      for (int x = 0; x < width; x++) sums[size_t(x)] += from[x] * w[t];
    }
    uint8_t* p = to.row(y);
    for (int x = 0; x < width; x++, p += 4) {
      Channels s = sums[size_t(x)];
      float a = maths::clamp(s[3], 0.0f, 255.0f);
      for (int c = 0; c < 3; c++) p[c] = a > 0 ? byte(s[c] * 255 / a) : 0;
      p[3] = byte(a);
    }
  }
  return to;
}

Image Image::resized(int width, int height) const {
  if (empty()) return Image(width, height);
  return width == width_ && height == height_ ? *this : ::resized(*this, width, height);
}

Image Image::part(Rect region) const {
  int left = int(std::lround(region.x)), top = int(std::lround(region.y)), right = int(std::lround(region.right())), bottom = int(std::lround(region.bottom()));
  const bool within = left >= 0 && top >= 0 && right <= width_ && bottom <= height_;
  Image to = within ? unwritten(right - left, bottom - top) : Image(right - left, bottom - top);
  int from_x = std::max(left, 0), count = std::min(left + to.width_, width_) - from_x;
  for (int y = std::max(-top, 0); count > 0 && y < to.height_ && y + top < height_; y++) std::memcpy(to.row(y) + (from_x - left) * 4, row(y + top) + from_x * 4, size_t(count) * 4);
  return to;
}

void Image::blend(const Image& over, int x, int y) {
  for (int from_y = std::max(-y, 0); from_y < over.height_ && from_y + y < height_; from_y++) {
    for (int from_x = std::max(-x, 0); from_x < over.width_ && from_x + x < width_; from_x++) {
      const uint8_t* top = over.row(from_y) + from_x * 4;
      uint8_t* p = row(from_y + y) + (from_x + x) * 4;
      float a = top[3] / 255.0f, rest = p[3] / 255.0f * (1 - a), all = a + rest;
      if (a <= 0) continue;
      for (int c = 0; c < 3; c++) p[c] = byte((top[c] * a + p[c] * rest) / all);
      p[3] = byte(all * 255);
    }
  }
}

Rect Image::opaque_bounds() const {
  int left = width_, top = height_, right = 0, bottom = 0;
  for (int y = 0; y < height_; y++) {
    const uint8_t* p = row(y);
    for (int x = 0; x < width_; x++) {
      if (!p[x * 4 + 3]) continue;
      left = std::min(left, x), right = std::max(right, x + 1);
      top = std::min(top, y), bottom = y + 1;
    }
  }
  return right ? Rect{left, top, right - left, bottom - top} : Rect{};
}

PixelView PixelView::part(Rect area) const {
  const int left = maths::clamp(int(std::lround(area.x)), 0, width), right = maths::clamp(int(std::lround(area.right())), left, width);
  const int top = maths::clamp(int(std::lround(area.y)), 0, height), bottom = maths::clamp(int(std::lround(area.bottom())), top, height);
  PixelView part = *this;
  part.first = row(top) + size_t(left) * 4;
  part.width = right - left, part.height = bottom - top;
  return part;
}

Image halved(const PixelView& image) {
  int width = std::max(image.width / 2, 1), height = std::max(image.height / 2, 1);
  Image to = Image::unwritten(width, height);
  for (int y = 0; y < height; y++) {
    const uint8_t* above = image.row(std::min(y * 2, image.height - 1));
    const uint8_t* below = image.row(std::min(y * 2 + 1, image.height - 1));
    uint8_t* p = to.row(y);
    int step = image.width > 1 ? 4 : 0;
    for (int x = 0; x < width; x++, p += 4, above += 2 * step, below += 2 * step) {
      const uint8_t* four[] = {above, above + step, below, below + step};
      unsigned a = 0, sum[3] = {};
      for (const uint8_t* q : four) {
        a += q[3];
        for (int c = 0; c < 3; c++) sum[c] += unsigned(q[c]) * q[3];
      }
      constexpr unsigned OPAQUE = 4 * 255;       // most are, and a known number divides much faster
      for (int c = 0; c < 3; c++) p[c] = a == OPAQUE ? uint8_t((sum[c] + OPAQUE / 2) / OPAQUE) : a ? uint8_t((sum[c] + a / 2) / a) : 0;
      p[3] = uint8_t((a + 2) / 4);
    }
  }
  return to;
}
