#include "game/look/enemy_frames.h"
#include <algorithm>
#include <map>
#include "base/journal.h"
#include "base/module_state.h"
#include "base/must.h"
#include "base/package.h"
#include "base/written.h"

namespace enemy_frames {
namespace {

ModuleState<std::map<std::string, FrameSetPtr>> cache;

// Sheets without named clips have four rows of four frames.
constexpr int COLUMNS = 4;
struct Row { const char* clip; bool loop; double per_second; };
constexpr Row ROWS[] = {{"walk", true, 7}, {"attack", false, 6}, {"hit", false, 10}, {"death", false, 6}};

std::string file_name(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }

// A frame: x, y, width, height in its picture, its place on the canvas, and which picture when it is not the first.
FrameClip named_clip(const Value& record, const char* frames, const std::vector<Picture>& sheets, Vec2 canvas) {
  FrameClip clip{{}, record["fps"].real(), record["loop"].flag()};
  for (const Value& frame : record[frames].items()) {
    size_t sheet = size_t(std::max<int64_t>(0, frame[6].whole()));
    if (!must(sheet < sheets.size(), "a frame lies in one of its sheet's pictures")) sheet = 0;
    clip.frames.push_back(sheets[sheet].part(written::area(frame)).trimmed(canvas, {frame[4].real(), frame[5].real()}));
  }
  return clip;
}

FrameClip fixed_clip(const Value& regions, int row, const Picture& sheet, Vec2 canvas) {
  FrameClip clip{{}, ROWS[row].per_second, ROWS[row].loop};
  for (int column = 0; column < COLUMNS; column++) {
    Rect place = written::area(regions[size_t(row * COLUMNS + column)]);
    Vec2 on_the_ground{(canvas.x - place.width) / 2, canvas.y - place.height};
    clip.frames.push_back(sheet.part(place).trimmed(canvas, on_the_ground));
  }
  return clip;
}

FrameSetPtr cut(const std::string& sheet) {
  auto set = std::make_shared<FrameSet>();
  const Value entry = info(sheet);
  if (!entry.has("canvas")) {
    journal::warn("No frames are known for " + sheet);
    return set;
  }
  std::vector<Picture> sheets;
  for (const std::string& file : sheet_files(sheet)) sheets.push_back(pictures::load(file));
  const Vec2 canvas = written::point(entry["canvas"]);
  for (const auto& [name, record] : entry["anims"].entries()) {
    set->clips[name] = named_clip(record, "frames", sheets, canvas);
    if (record.has("shadows")) set->clips[name + " shadow"] = named_clip(record, "shadows", sheets, written::point(entry["shadow"]["canvas"]));
  }
  if (!entry.has("anims"))
    for (int row = 0; row < int(std::size(ROWS)); row++) set->clips[ROWS[row].clip] = fixed_clip(entry["regions"], row, sheets[0], canvas);
  return set;
}

}  // namespace

Value info(std::string_view sheet) {
  const std::string file = file_name(sheet);
  return package::document("data/enemy_frames.json")[file.substr(0, file.rfind('.'))];
}

std::vector<std::string> sheet_files(const std::string& sheet) {
  std::vector<std::string> files = {sheet};
  const std::string folder = sheet.substr(0, sheet.size() - file_name(sheet).size());
  const Value names = info(sheet)["sheets"];
  for (size_t i = 1; i < names.size(); i++) files.push_back(folder + names[i].text());
  return files;
}

FrameSetPtr frames(const std::string& sheet) {
  FrameSetPtr& set = (*cache)[sheet];
  if (!set) set = cut(sheet);
  return set;
}

double length(const FrameSetPtr& frames, std::string_view clip) {
  const FrameClip* found = frames ? frames->clip(clip) : nullptr;
  return found ? found->seconds() : 0;
}

void keep_only(std::span<const std::string> sheets) {
  std::erase_if(*cache, [&](const auto& kept) { return std::find(sheets.begin(), sheets.end(), kept.first) == sheets.end(); });
}

void forget(const std::string& sheet) { cache->erase(sheet); }

}  // namespace enemy_frames
