/*
 * Builds the cue table from the sound data in two passes, first each cue with those of its
 * recordings that the package has, then the loans for cues left without any.
 */
#include "game/sound/sound_cues.h"
#include "base/package.h"

namespace sound_cues {
namespace {

constexpr double USUAL_VOLUME = -9;
constexpr int64_t USUAL_GAP = 28;

std::vector<std::string> present(const Value& names) {
  std::vector<std::string> files;
  for (const Value& name : names.items()) {
    std::string path = FOLDER + name.text() + ".wav";
    if (package::has(path)) files.push_back(std::move(path));
  }
  return files;
}

}  // namespace

Table read() {
  Table table;
  const Value buses = package::document("data/sounds.json");
  for (const auto& [bus, cues] : buses.entries()) {
    for (const auto& [name, cue] : cues.entries()) {
      table[name] = {present(cue["files"]), cue["volume"].real(USUAL_VOLUME), cue["pitch"].real(), cue["delay"].real(),
                     cue["gap"].whole(USUAL_GAP), cue["priority"].flag(), cue["click"].flag(), bus};
    }
  }
  // A pass of its own, because a lender may stand later in the data than the cue that borrows.
  // Only the files are lent: volume, pitch and bus stay the borrower's.
  for (const auto& [bus, cues] : buses.entries()) {
    for (const auto& [name, cue] : cues.entries()) {
      Cue& silent = table[name];
      if (auto lender = table.find(cue["instead"].text()); silent.files.empty() && lender != table.end()) silent.files = lender->second.files;
    }
  }
  return table;
}

}  // namespace sound_cues
