#include "game/start/profile_slots_page.h"
#include "engine/controls/field.h"
#include "engine/tree/tree.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/scrolling_rows.h"
#include "game/online/sign_in.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_slots.h"
#include "game/run/settlement.h"

namespace profile_slots_page {
namespace {

void add_row(Game& game, Node& rows, const std::string& id, const std::string& name) {
  constexpr float HEIGHT = 54, WIDTH = 670;
  bool active = id == game.profile_slots->active;
  Panel& row = game.panel(rows, {0, 0, WIDTH, HEIGHT}, Game::GLASS_CLEAR);
  row.least = {0, HEIGHT};
  Label& title = game.label(row, exact(active ? name + "  / " + locale::translate("Active") : name), {18, 0, 480, HEIGHT}, 19);
  title.align_down = Down::MIDDLE;
  title.ellipsis = true;
  named("Switch_" + id, game.button(row, "Switch", {WIDTH - 140, 7, 126, 40}, [&game, id] { switch_to(game, id); }, 18)).disabled = active;
}

}  // namespace

void open(Game& game) {
  game.menu_route("profiles", [&game] { open(game); });
  Panel& body = game.open_modal("PLAYER PROFILES", 590, 730);
  game.label(body, "Offline test saves", {30, 84, 360, 34}, 17).align_down = Down::MIDDLE;
  named("ProfileAccount", game.button(body, "Online account", {524, 78, 176, 42}, [&game] { game.sign_in->open(); }, 17));
  TextField& name = named("ProfileName", body.add<TextField>("New profile name"));
  name.place({30, 128, 510, 44});
  Button& create = game.button(body, "Create", {554, 128, 146, 44}, [&game, name = Handle(name)] {
    std::string id = game.profile_slots->create_slot(name ? name->text() : std::string(), game.profile->persistent);
    if (!id.empty()) switch_to(game, id);
  }, 19);
  create.name = "ProfileCreate";
  Column& rows = scrolling_rows(body, {30, 190, 670, 370});
  for (const auto& [id, slot] : game.profile_slots->slots.entries()) add_row(game, rows, id, id == "main" ? locale::translate(slot.text()) : slot.text());
}

places::List places_here() {
  static const places::Place LIST[] = {{"profiles", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

bool switch_to(Game& game, const std::string& id) {
  const PlayerProfile& profile = *game.profile;
  if (profile.online || profile.loadout_locked || !game.profile_slots->slots.has(id) || !settlement::settle_progress(game)) return false;
  if (!game.profile_slots->activate(id, profile.persistent)) return false;
  game.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
  return true;
}

}  // namespace profile_slots_page
