// A gem as a card: in the frame of its tier, with its name on the plate at the foot.
#pragma once
#include "game/look/pages.h"

namespace gem_card {

// `gem`: as gem_rules::reward_definition() tells of it. Grey while the player does not own it.
Control& add(Pages& game, Node& parent, const Value& gem, Rect at, bool owned = true);
Control& add_fragments(Pages& game, Node& parent, const std::string& tier, int64_t amount, Rect at);  // what a gem owned already turns into
std::string icon(const Value& gem);
std::string description(const Value& gem);               // what it gives, in lines, in the player's language

}  // namespace gem_card
