// The pictures of hero cards, at the size they are shown: from a packaged copy that fits, else from the card itself with
// the badge of the hero's attribute drawn on. What was asked for lately is kept, so that pages of cards open at once.
// Paths are those of the cards in the heroes' records; any other picture comes as it is.
#pragma once
#include <string>
#include "engine/canvas/picture.h"

namespace card_textures {

Picture fit(const std::string& path, double logical_width);         // for a width on the game's canvas
Picture refit(const Picture& picture, double logical_width);        // the same card at another width
Picture full(const std::string& path);
Picture small(const std::string& path);                             // for thumbnails and portraits
Picture decorate(const Picture& picture, const std::string& path);  // a new one with its badge
Picture sharp_mipmaps(const Image& card);                           // one drawn by the game: its small print stays clear at every size

// For those who load fitted copies ahead.
std::string fit_path(const std::string& path, double logical_width);  // empty when there is none
std::string fit_key(const std::string& path, double logical_width);
void keep_fitted(const std::string& key, const Picture& picture);

void forget();           // after more of the game's pictures have arrived
void large_are_near();   // they are not read yet, but come within a moment when they are shown

}  // namespace card_textures
