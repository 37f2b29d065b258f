#include "game/goods/food_words.h"
#include <algorithm>
#include <cmath>
#include "base/format.h"
#include "game/goods/gear_stat_text.h"
#include "game/look/rarity_ui.h"
#include "game/rules/farm_rules.h"
#include "game/rules/tiers.h"

namespace food_words {

const Value& food(const std::string& id) {
  static const Value ALL = farm_rules::config()["foods"];
  return ALL[id];
}

Text bonus(const std::string& id) {
  return exact(format::fill("%s +%d%%", gear_stat_text::stat_name(food(id)["stat"].text()), int64_t(std::llround(food(id)["value"].real() * 100))));
}

Color tone(const std::string& id) { return rarity_ui::color(tiers::ALL[size_t(std::clamp<int64_t>(food(id)["stars"].whole(), 1, 6) - 1)]); }

Text usage(const std::string& id) { return fill("Put it in a food slot before a run. Each run eats 1 and gives %s for that whole run.", bonus(id)); }

Text lore(const std::string& id) {
  struct Lore { std::string_view food; Text words; };
  static const Lore ALL[] = {
    {"roasted_carrot", "Left in the embers until the watch changes. Whoever eats one stands firmer on the wall."},
    {"lettuce_salad", "Picked at dawn and eaten before it wilts. Light in the stomach, lighter on the trigger."},
    {"tomato_soup", "Red, hot and sharp. The old gunners swear that it clears the head better than any alarm."},
    {"baked_potato", "Wrapped in leaves and buried under the fire. It warms the hands first, then thickens the skin."},
    {"camp_bread", "Baked on a shovel over the campfire. It tastes of smoke, and makes every shot hit harder."},
    {"herb_corn", "Turned quickly and eaten quickly. Fingers that have held hot corn never rest for long."},
    {"mushroom_soup", "Nobody asks where the mushrooms grow. It makes old tricks burn brighter, and that will do."},
    {"bean_stir_fry", "Tossed high over a roaring flame. The cook says that half of the strength is in the tossing."},
    {"wayfarer_stew", "Every traveller who reached the wall threw something in. It keeps all of them standing."},
    {"watcher_sandwich", "Made to be eaten with one hand, while the other stays on the rifle all night long."},
    {"mushroom_rice", "Steamed slowly under a heavy lid. Who waits for it learns to wait for the right moment, too."},
    {"pumpkin_pie", "Its crust is said to have stopped an arrow once. Nobody has dared to ask the baker about it."},
    {"wild_risotto", "Stirred for an hour without a pause. After a plate of it even a tired arm strikes like new."},
    {"campfire_vegetables", "Charred outside, sweet inside, with pepper for courage. Skills leave the hand already burning."},
    {"berry_tart", "One slice for the watch, one for the road. It makes hearts beat faster, and rifles as well."},
    {"golden_soup", "The colour comes from pumpkins, the glow from nobody knows where. It lifts what two could not."},
    {"guardian_feast", "Served when the gate has held. All eat from one pot, and nobody falls on the next day."},
    {"king_stew", "A king once gave his crown for the recipe. He never wanted it back, and won every battle."},
    {"starlight_rice", "Cooked only on clear nights, with the lid off. Who eats it fights as if the stars had helped."},
    {"hunter_feast", "A table for those who go after the great ones. One chair stays free: it is for the trophy."},
  };
  for (const Lore& lore : ALL) if (id == lore.food) return lore.words;
  return {};
}

}  // namespace food_words
