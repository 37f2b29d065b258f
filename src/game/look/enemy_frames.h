// Cuts the monsters' sheets into frames. data/enemy_frames.json says where each frame lies in its sheet, which clips there
// are, and how large the body is. What a frame casts on the ground is a picture too, in a clip of its own: "walk shadow".
//
// All monsters that wear a sheet share one set of frames. The loading before a stage has the sets made, so that the first
// monster does not stall the fight, and lets go of those of other stages.
#pragma once
#include <span>
#include <string>
#include <vector>
#include "base/value.h"
#include "engine/canvas/animation.h"

namespace enemy_frames {

Value info(std::string_view sheet);                           // the table's entry, by the file's name; empty when it has none
std::vector<std::string> sheet_files(const std::string& sheet);  // the sheet and the further pictures that belong to it
FrameSetPtr frames(const std::string& sheet);                 // made once; without clips when the table does not know the sheet
double length(const FrameSetPtr& frames, std::string_view clip);  // in seconds; 0 without such a clip

void keep_only(std::span<const std::string> sheets);          // monsters that still wear another keep it
void forget(const std::string& sheet);

}  // namespace enemy_frames
