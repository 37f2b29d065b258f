#include <algorithm>
#include <unordered_map>
#include <unordered_set>
#include "base/edition.h"
#include "base/frame.h"
#include "base/journal.h"
#include "base/module_state.h"
#include "base/must.h"
#include "base/package.h"
#include "engine/canvas/picture_limits.h"
#include "engine/canvas/picture_reader.h"
#include "engine/canvas/picture_source.h"
#include "engine/canvas/unpacking.h"

namespace {
uint32_t contexts = 0;
bool context_lives = false;
}  // namespace

bool GpuTexture::begin() {
  contexts++;
  let_go().clear();
  return context_lives = true;
}
void GpuTexture::end() { context_lives = false; }
bool GpuTexture::alive() { return context_lives; }
uint32_t GpuTexture::current() { return contexts; }

std::vector<unsigned>& GpuTexture::let_go() {
  static auto* all = new std::vector<unsigned>;  // pictures in module state may die last
  return *all;
}

uint32_t& AtlasCell::last_round() {
  static uint32_t round = 0;
  return round;
}

std::vector<AtlasCell>& AtlasCell::let_go() {
  static auto* all = new std::vector<AtlasCell>;
  return *all;
}

std::unordered_set<PictureRegion*>& PictureRegion::all() {
  static auto* all = new std::unordered_set<PictureRegion*>;
  return *all;
}

PictureRegion::~PictureRegion() {
  all().erase(this);
  auto free = [](const Copy& copy) { if (copy.ready && !copy.texture) AtlasCell::let_go().push_back(copy.cell); };
  for (const Copy& copy : copies) free(copy);
  for (const Exact& one : exact) free(one.copy);
}

const PictureRegion::Copy* PictureRegion::any_copy() const {
  for (const Copy& copy : copies) if (copy.stands()) return &copy;
  for (const Exact& one : exact) if (one.copy.stands()) return &one.copy;
  return for_material.stands() ? &for_material : nullptr;
}

bool PictureRegion::lost() const {
  return !any_copy() && std::any_of(copies.begin(), copies.end(), [](const Copy& copy) { return copy.ready; });
}

bool PictureRegion::whole() const { return area == Rect(Vec2(), source.size); }

PixelView PictureRegion::pixels(int times, Image& own) const {
  source.ahead = false;
  if (whole()) return source.halved(times);
  const PixelView part = PixelView(source.image()).part(area);
  if (times == 0) return part;
  own = ::halved(part);
  while (--times > 0) own = ::halved(own);
  return own;
}

// What is no longer needed. Memory of many pictures at once takes the system longer than a frame has to take back.
static std::vector<Image>& worn_out() {
  static auto* all = new std::vector<Image>;  // pictures in module state may die last
  return *all;
}

static void free_some() {
  const bool all = edition().web;             // a page's system takes nothing back: it is there for what is read next
  size_t freed = 0;
  while (!worn_out().empty() && (all || freed < picture_limits::FREED_IN_FRAME)) {
    freed += size_t(worn_out().back().width()) * size_t(worn_out().back().height());
    worn_out().pop_back();
  }
}

void Picture::Source::let_go_of_pixels() {
  if (!pixels.empty()) worn_out().push_back(std::exchange(pixels, {}));
  for (Image& image : smaller) worn_out().push_back(std::move(image));
  smaller.clear();
}

bool pictures::being_freed() {
  size_t left = 0;
  for (const Image& image : worn_out()) left += size_t(image.width()) * size_t(image.height());
  return left > picture_limits::FREED_IN_FRAME;
}

bool Picture::Source::at_hand(bool at_once) {
  if (!pixels.empty() || path.empty() || live) return true;
  if ((at_once || !edition().threads) && package::here(path)) return true;
  if (!std::exchange(awaited, true)) pictures::read_for(*this);
  return false;
}

// Stands in for a picture that is still on its way to a browser.
static const Image& nothing(Vec2 size) {
  static Image blank;
  return blank = Image(int(size.x), int(size.y));
}

const Image& Picture::Source::image() {
  used = frame::time();
  if (pixels.empty() && !path.empty()) {
    if (!package::here(path)) return nothing(size);
    auto again = Image::load(path);
    if (again && Vec2(again->width(), again->height()) == size) pixels = std::move(*again);
    else pixels = Image(int(size.x), int(size.y));  // the file is damaged, or went away meanwhile
  }
  read = true;
  return pixels;
}

const Image& Picture::Source::halved(int times) {
  const Image& whole = image();
  if (pixels.empty()) return whole;  // nothing to be seen yet, and what is made of that would stay
  while (int(smaller.size()) < times) smaller.push_back(::halved(smaller.empty() ? whole : smaller.back()));
  return times > 0 ? smaller[size_t(times) - 1] : whole;
}

PictureRegion& Picture::Source::region(Rect area) {
  for (auto& known : regions) if (known->area == area) return *known;
  regions.push_back(std::make_unique<PictureRegion>(*this, area));
  return *regions.back();
}

Picture PictureMaker::make(std::shared_ptr<Picture::Source> source) {
  Picture picture;
  picture.region_ = {Vec2(), source->size};
  picture.source_ = std::move(source);
  return picture;
}

Picture::Picture(const Image& image) {
  if (image.empty()) return;
  source_ = std::make_shared<Source>();
  source_->pixels = image;
  source_->size = {image.width(), image.height()};
  region_ = {Vec2(), source_->size};
}

const std::string& Picture::path() const {
  static const std::string none;
  return source_ ? source_->path : none;
}

Picture Picture::part(Rect region) const {
  Picture part = *this;
  part.canvas_ = part.offset_ = {};
  part.found_ = nullptr;
  part.region_ = region.moved(region_.place() - offset_).within(region_);
  return part;
}

Picture Picture::trimmed(Vec2 canvas, Vec2 offset) const {
  Picture larger = *this;
  larger.canvas_ = canvas;
  larger.offset_ = offset;
  return larger;
}

Rect Picture::content() const {
  if (canvas_ == Vec2()) return {0, 0, 1, 1};
  return {offset_ / canvas_, region_.size() / canvas_};
}

Image Picture::image() const {
  Image own;
  const Image& seen = image(own);
  if (&seen == &own) return own;  // one with ?: would copy it
  return seen;
}

const Image& Picture::image(Image& own) const {
  if (!source_ || source_->live) return own = {};
  const Image& all_pixels = source_->image();
  const bool whole = region_ == Rect(Vec2(), source_->size);
  if (whole && canvas_ == Vec2()) return all_pixels;
  own = all_pixels.part(region_);
  if (canvas_ == Vec2()) return own;
  Image all(int(canvas_.x), int(canvas_.y));
  all.blend(own, int(offset_.x), int(offset_.y));
  return own = std::move(all);
}

Image Picture::shrunk(int width, int height) const {
  if (!source_ || source_->live) return {};
  Image own;
  if (canvas_ != Vec2() || region_ != Rect(Vec2(), source_->size)) return image(own).resized(width, height);
  int halved = 0;
  for (Vec2 half = size() / 2; half.x >= float(width * 2) && half.y >= float(height * 2); half = half / 2) halved++;
  return source_->halved(halved).resized(width, height);
}

bool Picture::at_hand() const {
  if (!source_ || !GpuTexture::alive()) return true;
  return PictureMaker::region(*this).any_copy() || source_->at_hand(false);
}

namespace pictures {
namespace {

constexpr double ARRIVALS = 0.2;     // seconds between two looks whether something has come

float area(Vec2 size) { return size.x * size.y; }

struct Request {
  Later<Picture> result;
  State state = State::LOADING;
  uint64_t number = 0;  // counted through all of them
  bool here = true;     // else a browser still fetches it, which may take minutes
  bool wanted = true;   // else nobody will take it
};

struct Known {
  std::weak_ptr<Picture::Source> source;
  // Kept for a while when nobody shows it. Not so what somebody has asked for ahead: it may be one of a hundred in a film.
  std::shared_ptr<Picture::Source> remembered;
  double shown = 0;  // when somebody else held that last
};

struct Memory {
  double tidied = 0;
  std::unordered_set<std::string> missing;
  std::vector<std::string> on_their_way;  // to a browser; they are read when they have come
  double looked_for = 0;
  std::unordered_map<std::string, Known> known;
  std::unordered_map<std::string, Request> requests;  // running, failed, or ready and not yet taken
  uint64_t asked = 0;
  double last_loading = 0;
  bool pages_are_over = false;
};
ModuleState<Memory> memory;

Picture known(const std::string& path) {
  auto it = memory->known.find(path);
  auto source = it == memory->known.end() ? nullptr : it->second.source.lock();
  return source ? PictureMaker::make(std::move(source)) : Picture();
}

// Its pixels on the graphics side.
float drawn(const Picture::Source& source) {
  float pixels = 0;
  for (const auto& region : source.regions) {
    const float whole = area(region->size());
    for (size_t i = 0; i < region->copies.size(); i++) if (region->copies[i].stands()) pixels += whole / float(uint64_t(1) << (2 * i));
    for (const auto& one : region->exact) if (one.copy.stands()) pixels += float(one.width * one.height);
    if (region->for_material.stands()) pixels += whole * 4 / 3;
  }
  return pixels;
}

// Not one whose pixels were let go and whose place in the atlas is lost since: it would blink when it is shown.
Picture read_before(const std::string& path) {
  Picture picture = known(path);
  if (!picture) return picture;
  const Picture::Source& source = *PictureMaker::source(picture);
  return source.read && (!source.pixels.empty() || drawn(source) > 0) ? picture : Picture();
}

Picture keep(const std::string& path, Vec2 size) {
  auto source = std::make_shared<Picture::Source>();
  source->path = path;
  source->size = size;
  source->used = frame::time();
  memory->known[path] = {source, source, frame::time()};
  return PictureMaker::make(std::move(source));
}

// True: it is not here yet, and will be read as soon as it is.
bool awaits(const std::string& path) {
  if (package::here(path) || !package::has(path)) return false;
  memory->on_their_way.push_back(path);
  return true;
}

void read_what_has_come() {
  if (memory->on_their_way.empty() || frame::time() - memory->looked_for < ARRIVALS) return;
  memory->looked_for = frame::time();
  for (const std::string& path : std::exchange(memory->on_their_way, {})) {
    if (awaits(path)) continue;
    picture_reader::ask({path});
    if (auto it = memory->requests.find(path); it != memory->requests.end()) it->second.here = true;
  }
}

Vec2 size_on_its_way(const std::string& path) {
  const Value size = package::on_its_way(path);
  return {size[0].real(), size[1].real()};
}

// What a loader has read goes to the picture that was waiting for it, or makes a new one.
Picture take_pixels(const std::string& path, std::optional<Image> image, bool wanted) {
  Picture picture = known(path);
  if (!picture && image && wanted) picture = keep(path, {image->width(), image->height()});
  if (!picture) return picture;
  Picture::Source& source = *PictureMaker::source(picture);
  source.awaited = false;
  source.ahead = source.ahead || wanted;
  if (wanted && source.large()) memory->known[path].remembered = nullptr;
  if (image && source.pixels.empty() && source.size == Vec2(image->width(), image->height())) source.pixels = std::move(*image);
  source.image();  // a damaged one is blank from now on
  return picture;
}

// What is shown has its copies on the graphics side. Large pictures need not lie in memory a second time; should their
// pixels be wanted again, they are read from the package. What a loading screen has asked for is not shown yet: the first
// shot of a hero must not blink.
void rest(Picture::Source& source, double after = picture_limits::PIXELS_REST) {
  if (source.ahead || !source.large() || frame::time() - source.used < after) return;
  if (std::any_of(source.regions.begin(), source.regions.end(), [](const auto& region) { return region->lost(); })) return;  // it needs them when it is shown again
  source.let_go_of_pixels();
}

// What nobody shows is only needed as it was seen. Answers how many pixels that takes.
float put_by(Picture::Source& source) {
  const float copies = drawn(source);
  source.ahead = false;
  if (copies > 0) source.let_go_of_pixels();
  return copies + area({source.pixels.width(), source.pixels.height()});
}

// Those that nobody has shown for a while go, and the oldest of the others when they are too many.
void tidy() {
  const double now = memory->tidied = frame::time();
  std::vector<Known*> unseen;
  for (auto it = memory->known.begin(); it != memory->known.end();) {
    Known& known = it->second;
    const auto source = known.source.lock();
    if (!source) {
      it = memory->known.erase(it);
      continue;
    }
    source->put_by = known.remembered && source.use_count() == 2;
    if (source->put_by) unseen.push_back(&known);
    else known.shown = now;
    rest(*source);
    ++it;
  }
  std::sort(unseen.begin(), unseen.end(), [](const Known* a, const Known* b) { return a->shown > b->shown; });
  float pixels = 0;
  for (Known* known : unseen) {
    pixels += put_by(*known->remembered);
    const bool too_many = pixels > picture_limits::MOST_REMEMBERED && known->remembered->large();  // icons are cheap, and on many a page
    if (too_many || now - known->shown > picture_limits::REMEMBERED) known->remembered = nullptr;
  }
}

}  // namespace

bool has(std::string_view path) { return package::has(path); }
bool here(std::string_view path) { return package::here(path); }

Picture load(std::string_view name) {
  std::string path(name);
  Picture picture = known(path);
  if (auto it = memory->requests.find(path); picture && it != memory->requests.end() && it->second.state == State::READY) memory->requests.erase(it);
  if (picture) memory->known[path].shown = frame::time();
  if (picture || path.empty()) return picture;
  auto bytes = package::read(path);
  Vec2 size = bytes ? Image::size_in(*bytes) : Vec2();
  if (!bytes) size = size_on_its_way(path);
  if (size != Vec2()) return keep(path, size);
  if (auto image = bytes ? Image::decode(*bytes) : std::nullopt) return take_pixels(path, std::move(image), true);  // one that does not say its size
  if (memory->missing.insert(path).second) journal::warn("No picture " + path);
  return {};
}

Picture sharp(const Image& image) {
  Picture picture(image);
  if (!picture) return picture;
  auto& smaller = PictureMaker::source(picture)->smaller;
  for (const Image* last = &image; last->width() > 1 || last->height() > 1; last = &smaller.back()) {
    Image half = last->resized(std::max(last->width() / 2, 1), std::max(last->height() / 2, 1));
    smaller.push_back(std::move(half));
  }
  return picture;
}

std::optional<Picture> decode(std::string_view bytes) {
  auto image = Image::decode(bytes);
  if (!image) return std::nullopt;
  return Picture(*image);
}

Later<Picture> request(std::string_view name) {
  std::string path(name);
  if (auto it = memory->requests.find(path); it != memory->requests.end() && it->second.state != State::FAILED) {
    Later<Picture> result = it->second.result;
    it->second.wanted = true;
    if (it->second.state == State::READY) memory->requests.erase(it);
    return result;
  }
  if (Picture picture = read_before(path)) return Later<Picture>(picture);
  Request& request = memory->requests[path] = {};
  Later<Picture> result = request.result;
  request.number = ++memory->asked;
  request.here = !edition().threads || !awaits(path);
  if (edition().threads && request.here) picture_reader::ask({path});
  return result;
}

void unask(std::string_view name) {
  if (auto it = memory->requests.find(std::string(name)); it != memory->requests.end()) it->second.wanted = false;
}

State state(std::string_view name) {
  std::string path(name);
  if (auto it = memory->requests.find(path); it != memory->requests.end()) return it->second.state;
  return read_before(path) ? State::READY : State::UNKNOWN;
}

bool in_memory(std::string_view path) { return bool(read_before(std::string(path))); }

void read_again(std::string_view name) {
  const std::string path(name);
  memory->known.erase(path);
  memory->requests.erase(path);
  memory->missing.erase(path);
}

std::vector<std::string> missing() {
  std::vector<std::string> all;
  for (auto path = memory->on_their_way.rbegin(); path != memory->on_their_way.rend(); ++path) {
    const auto it = memory->known.find(*path);
    const auto source = it == memory->known.end() ? nullptr : it->second.source.lock();
    if (source && std::any_of(source->regions.begin(), source->regions.end(), [](const auto& region) { return region->shown > 0; })) all.push_back(*path);
  }
  return all;
}

void read_for(const Picture::Source& source) {
  if (!awaits(source.path)) picture_reader::ask_first({source.path});
}

// Without threads one picture is read in each frame, in the order in which they were asked for.
static std::vector<picture_reader::Done> take_read() {
  if (edition().threads) return picture_reader::take();
  const std::pair<const std::string, Request>* next = nullptr;
  for (const auto& entry : memory->requests) {
    if (entry.second.state == State::LOADING && (!next || entry.second.number < next->second.number)) next = &entry;
  }
  if (!next) return {};
  std::vector<picture_reader::Done> read;
  read.emplace_back(next->first, Image::load(next->first));
  return read;
}

// Of what nobody has taken the first ones go, one in each frame: a film of a hundred at once would take longer than a frame has.
static void let_go_of_untaken() {
  const bool too_late = frame::time() - memory->last_loading > picture_limits::KEPT_UNTAKEN;
  float pixels = 0;
  const auto order = [](const Request& request) { return std::pair(request.wanted, request.number); };
  auto first = memory->requests.end();
  for (auto it = memory->requests.begin(); it != memory->requests.end(); ++it) {
    if (it->second.state != State::READY) continue;
    pixels += area(it->second.result.value().size());
    if (first == memory->requests.end() || order(it->second) < order(first->second)) first = it;
  }
  if (first == memory->requests.end()) return;
  if (!first->second.wanted || too_late || pixels > picture_limits::MOST_UNTAKEN) memory->requests.erase(first);
}

void let_go_of_drawn() {
  std::erase_if(memory->requests, [](const auto& entry) { return entry.second.state == State::READY && !entry.second.wanted; });
  for (const auto& [path, known] : memory->known) if (const auto source = known.source.lock()) rest(*source, 0);
}

void let_go_of_drawn(const Picture& picture) {
  const std::shared_ptr<Picture::Source>& source = PictureMaker::source(picture);
  const auto known = source ? memory->known.find(source->path) : memory->known.end();
  if (known == memory->known.end() || known->second.source.lock() != source) return;  // its file is another one by now
  if (auto it = memory->requests.find(source->path); it != memory->requests.end() && it->second.state == State::READY) memory->requests.erase(it);  // it is taken
  const bool all = std::all_of(source->regions.begin(), source->regions.end(), [](const auto& region) { return region->any_copy(); });
  if (!all || source->regions.empty()) return;   // the window is not shown: they wait until it is
  source->ahead = false;
  source->let_go_of_pixels();
}

void pages_are_over() { memory->pages_are_over = true; }

// Likewise one in each frame.
static void let_go_of_pages() {
  if (!memory->pages_are_over) return;
  const auto unseen = std::find_if(memory->known.begin(), memory->known.end(), [](const auto& entry) {
    const auto& remembered = entry.second.remembered;
    return remembered && remembered.use_count() == 1 && remembered->large();
  });
  if (unseen == memory->known.end()) memory->pages_are_over = false;
  else unseen->second.remembered = nullptr;
}

void poll() {
  free_some();
  const auto loads = [](const auto& entry) { return entry.second.state == State::LOADING && entry.second.here; };
  if (std::any_of(memory->requests.begin(), memory->requests.end(), loads)) memory->last_loading = frame::time();
  if (frame::time() - memory->tidied > picture_limits::PIXELS_REST / 4) tidy();
  read_what_has_come();
  for (auto& [path, image] : take_read()) {
    if (unpacking::take(path, image)) continue;
    auto it = memory->requests.find(path);
    bool requested = it != memory->requests.end(), good = image.has_value();
    Picture picture = take_pixels(path, std::move(image), requested);
    if (!requested) continue;
    if (!good) picture = {};
    it->second.state = picture ? State::READY : State::FAILED;
    Later<Picture> result = it->second.result;
    result.resolve(picture);
  }
  let_go_of_untaken();
  let_go_of_pages();
}

}  // namespace pictures
