#include "game/items/where_from.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/items/things_tab.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/rules/gear_presets.h"
#include "game/rules/material_inventory.h"
#include "game/rules/player_profile.h"

namespace where_from {
namespace {

struct Source { Text words, caption; const char* place; };

bool is_empty(const Game& game, Bag bag) {
  const Value& state = game.profile->state;
  switch (bag) {
    case Bag::GEAR: return state["gear"].size() <= gear_presets::held(state).size();
    case Bag::MATERIALS: return material_inventory::entries(state).empty();
    case Bag::THINGS: return things_tab::is_empty(game, "all");
    case Bag::CARDS: return things_tab::is_empty(game, "cards");
    case Bag::FOOD: break;
  }
  return things_tab::is_empty(game, "food");
}

Source source_of(Bag bag) {
  if (bag == Bag::GEAR) return {both("Every mission that you win brings two pieces of gear.", "ชนะภารกิจทุกครั้งได้อุปกรณ์ 2 ชิ้น"), "Mission", "missions"};
  if (bag == Bag::MATERIALS) return {both("Missions bring Iron and Mithril, hunted bosses the rarest materials.", "ภารกิจให้เหล็กกับมิธริล ส่วนวัสดุหายากได้จากการล่าบอส"), "Mission", "missions"};
  if (bag != Bag::FOOD) return {both("Packs, cards and dishes lie here. The shop sells hero packs for Gold.", "ซอง การ์ด และอาหารจะอยู่ที่นี่ ซองฮีโร่ใช้ทองซื้อได้ที่ร้านค้า"), "Shop", "shop"};
  return {both("Cook what your garden grows. Dishes strengthen your next mission.", "นำผลผลิตจากสวนมาทำอาหาร แล้วกินก่อนออกภารกิจให้แกร่งขึ้น"), "Kitchen", "kitchen"};
}

}  // namespace

void add(Game& game, Control& body, Rect at, Bag bag, bool leads_there) {
  if (!is_empty(game, bag)) return;
  constexpr Vec2 SIZE{360, 160};
  constexpr float WORDS = 74;
  const Source source = source_of(bag);
  const float high = leads_there ? SIZE.y : WORDS + 24;
  Panel& card = named("WhereFrom", sheet(body, {at.place() + (at.size() - Vec2(SIZE.x, high)) / 2, {SIZE.x, high}}, 18));
  Label& words = game.label(card, source.words, {20, 12, SIZE.x - 40, WORDS}, 18).aligned(Across::CENTRE);
  thai_wrap::fit(words, 18, 13, 3);
  thai_wrap::balance(words);
  if (leads_there) places::button(game, card, source.caption, {90, 94, 180, 50}, source.place, 19);
}

}  // namespace where_from
