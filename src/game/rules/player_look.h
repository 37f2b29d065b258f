// The player's public look: name, portrait, frame and background. Who may wear what, and how a name may be written.
// Pages show it; the operations keep the names under which the server knows them.
#pragma once
#include <array>
#include <cstddef>
#include <string>
#include <string_view>
#include "base/value.h"

class PlayerProfile;

namespace player_look {

constexpr int64_t RENAME_COST = 500;  // Cash

bool valid(const Value& state);       // the parts of the look that a record holds

// ---- name ----
size_t name_limit(const std::string& name);  // in characters: one Thai letter makes room for more
bool name_fits(const std::string& name);
const char* name_refusal(std::string_view reason);  // English for the server's "taken", "too_long" …; null for one that is not known
bool rename(PlayerProfile& profile, const std::string& name);

// ---- portrait: the face of a hero card that is held, or registered in the book ----
bool available(const Value& state, const std::string& hero, const std::string& tier);
bool set_portrait(PlayerProfile& profile, const std::string& hero, const std::string& tier);
// The card whose face it is, of the portrait {hero, tier} or the one in use; empty where there is none.
std::string portrait_card(const Value& content, const Value& state, const Value& chosen = {});
// As whom others know the player: by that face, else by the strongest of their heroes.
std::string face(const PlayerProfile& profile, const Value& content, const Value& data);
inline constexpr const char* NO_PORTRAIT = "assets/ui/imagegen_v0769/base/forest.png";

// ---- frame: free for everybody, one for each rarity ----
std::string frame(const Value& state);  // the tier in use
std::string frame_picture(const std::string& tier);
bool set_frame(PlayerProfile& profile, const std::string& tier);

// ---- background of the profile card: free for everybody ----
struct Background { const char* id; const char* picture; const char* caption; };  // the caption is English
inline constexpr std::array<Background, 11> BACKGROUNDS = {{
  {"default",     "",                             "Default"},
  {"sunset_road", "assets/ui_bg/play_01.jpg",     "Sunset Road"},
  {"dusk_lane",   "assets/ui_bg/play_02.jpg",     "Dusk Lane"},
  {"desert",      "assets/ui_bg/play_03.jpg",     "Desert"},
  {"night_camp",  "assets/ui_bg/play_04.jpg",     "Night Camp"},
  {"dream_sky",   "assets/ui_bg/gacha_04.jpg",    "Dream Sky"},
  {"blue_sky",    "assets/ui_bg/portrait_01.jpg", "Blue Sky"},
  {"city_sunset", "assets/ui_bg/portrait_02.jpg", "City Sunset"},
  {"city_lights", "assets/ui_bg/portrait_03.jpg", "City Lights"},
  {"moon_night",  "assets/ui_bg/portrait_08.jpg", "Moonlit Night"},
  {"sakura",      "assets/ui_bg/portrait_09.jpg", "Sakura Path"},
}};
inline constexpr const char* LOBBY_ART = "assets/art_v0734/base_outpost_open.png";  // where the default one needs a picture

bool has_background(const std::string& id);
const Background& background(const std::string& id);  // the default one for an id that is none
const Background& background_of(const Value& state);  // the one in use
bool set_background(PlayerProfile& profile, const std::string& id);

}  // namespace player_look
