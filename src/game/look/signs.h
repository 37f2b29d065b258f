// Small pictures that many pages show, by their names: signs::base("lock").
#pragma once
#include <string>

namespace signs {

inline constexpr const char* LOGO = "assets/ui/logo/trelvo_logo.png";
inline std::string base(const std::string& name) { return "assets/ui/imagegen_v0769/base/" + name + ".png"; }         // places and things
inline std::string action(const std::string& name) { return "assets/ui/glass_ink_v085/actions/" + name + ".png"; }  // what one can do
inline std::string garden(const std::string& name) { return "assets/farm/v088/kit/" + name + ".png"; }               // tools, seeds, beds

}  // namespace signs
