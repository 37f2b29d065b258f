#include "game/items/pack_page.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/items/box_opening.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/quantity_input.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"

namespace pack_page {
namespace {

constexpr float WIDTH = 560, HEIGHT = 440, LEFT = 214;

// It floats before its own light.
void add_pack(Game& game, Panel& body, const Value& item) {
  const Color tone = rarity_ui::color(item["tier"].text());
  Panel& ground = slip(body, {24, 78, 172, 210}, tone.darker(0.45), 18, tone.lighter(0.3), 2);
  ground.clips = true;
  ground.clip_radius = 18;
  sunlight(ground, {0, 0, 172, 210}, {86, 96}, tone.lighter(0.35).alpha(0.5), {.count = 14, .reach = 150});
  ground.add<Drawing>([tone](Canvas& canvas) {
    soft_spot(canvas, {86, 96}, {84, 84}, tone.lighter(0.6).alpha(0.7));
    soft_spot(canvas, {86, 184}, {52, 10}, BLACK.alpha(0.35));
  });
  game.picture(ground, item["icon"].text(), {18, 26, 136, 136});
}

Text total_of(int64_t packs, int64_t cards) {
  if (packs != 1) return fill("%d packs → %d cards", packs, cards);
  return fill(cards == 1 ? both("%d pack → %d card", "%d ซอง → %d ใบ") : both("%d pack → %d cards", "%d ซอง → %d ใบ"), packs, cards);
}

}  // namespace

void open(Game& game, const std::string& id) {
  const Value item = inventory_rules::catalog()[id];
  game.menu_route("pack:" + id, [&game, id] { open(game, id); });
  Panel& body = named("CardPackOpen", game.open_modal(english(item["name"].text()), HEIGHT, WIDTH));
  add_pack(game, body, item);
  const int64_t owned = inventory_rules::count(game.profile->state, id), limit = std::min<int64_t>(owned, pass_rules::MAX_PACKS);
  Label& words = game.label(body, english(item["description"].text()), {LEFT, 84, WIDTH - LEFT - 28, 64}, 20);
  words.aligned(Across::CENTRE);
  words.wrap = true;
  thai_wrap::fit(words, 20, 13, 3);
  game.heading(body, fill("Owned: %d", owned), {LEFT, 150, WIDTH - LEFT - 28, 28}, 18, Game::INK_MUTED).aligned(Across::CENTRE);
  Label& total = game.heading(body, Text(), {LEFT, 190, WIDTH - LEFT - 28, 30}, 20).aligned(Across::CENTRE);

  const auto count = std::make_shared<int64_t>(0);
  Button& go = named("OpenPacks", game.button(body, "Open", {LEFT, 352, WIDTH - LEFT - 24, 60}, [&game, box = item["box_id"].text(), count] { return box_opening::open(game, box, int(*count)); }, 24));
  warm_glass::gold_button(go);
  as(Means::BACK, game.button(body, "Back", {24, 352, 172, 60}, [&game] { game.menu_back(); }));
  quantity_input::build(game, body, {65, 298}, limit, [&game, &go, &total, count, in_pack = item["cards_per_pack"].whole()](int64_t packs) {
    *count = packs;
    go.disabled = packs < 1 || game.profile->loadout_locked;
    total.text = total_of(packs, packs * in_pack);
  }).next = Handle(go);
}

places::List places_here() {
  static const places::Place LIST[] = {{"packs", [](Game& game, const Value& id) { open(game, id.text()); }}};
  return LIST;
}

}  // namespace pack_page
