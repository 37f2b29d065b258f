// What a player owns and does not use yet, though it would make their heroes stronger now: pick axes nobody has dug with, cards
// that are missing in the book, free talent points. Loading screens, the end of a mission and the letters of the first days say it
// in these words. Each find names the page where the thing is used, as hub/places.h calls it.
#pragma once
#include <string>
#include <vector>
#include "base/locale.h"
#include "base/value.h"

class PlayerProfile;

namespace lies_unused {

struct Find {
  const char *place, *caption;                 // the page, and what leads to it is called: both show its picture
  Value with;                                  // which tab, hero or piece there
  Text words;
};

// What helps most comes first. `content` is that of game_data, `data` the numbers of the fight.
std::vector<Find> all(const PlayerProfile& profile, const Value& content, const Value& data);

}  // namespace lies_unused
