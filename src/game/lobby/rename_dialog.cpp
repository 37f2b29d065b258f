/*
 * Asks for a new name and takes it against a fixed price. The name field tells of each change, and
 * look() then decides whether Confirm can be pressed. The button and the field's own submit end in
 * the same handler, which runs rename() through game.perform. The dialog closes only after the
 * profile has accepted the name.
 */
#include "game/lobby/rename_dialog.h"
#include "base/text.h"
#include "game/goods/item_names.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/by_day.h"
#include "game/look/means.h"
#include "game/look/warm_glass.h"
#include "game/online/name_field.h"
#include "game/online/sign_in.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_look.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"

namespace rename_dialog {
namespace {

// Signed in this runs again with what the server says, and only then is the name theirs.
void rename(Game& game, const std::string& name) {
  // A refusal leaves the dialog open with what was written.
  if (!player_look::rename(*game.profile, name)) return;
  game.sign_in->take_name(text::trim(name));
  game.close_modal();
}

}  // namespace

void open(Game& game) {
  constexpr Vec2 SIZE{540, 290};
  constexpr float EDGE = 30, WIDE = SIZE.x - 2 * EDGE;
  game.menu_route("rename_player", [&game] { open(game); });
  const Value& state = game.profile->state;
  const std::string now = state["display_name"].text();
  Panel& body = named("RenameDialog", game.open_modal("NAME", SIZE.y, SIZE.x));
  NameField& name = body.add<NameField>(game, player_name(game), WIDE);
  name.position = {EDGE, 80};
  name.cuts = true;
  game.currency_amount(body, item_names::icon("diamonds"), player_look::RENAME_COST, {EDGE, 212, 120, 34}, 20);
  Button& confirm = named("RenameConfirm", as(Means::CONFIRM, game.button(body, "Confirm", {200, 204, SIZE.x - EDGE - 200, 54}, {}, 21)));
  // The button only asks the field to submit, so there is one way to the rename and one check on
  // it.
  confirm.pressed.connect([&name] { name.submit(); });
  warm_glass::gold_button(confirm);
  Label& poor = named("RenamePoor", game.label(body, "Not enough Cash", {EDGE, 244, 160, 22}, 14, inked(warm_glass::BAD_INK))).aligned(Across::LEFT);

  // The controls are captured by reference and live in the dialog; the old name is copied because
  // it is a local of open(). An unchanged name is turned down here, so nobody pays for the one
  // they have.
  auto look = [&game, &name, &confirm, &poor, now] {
    const std::string wish = name.written();
    const bool paid = outpost_shop::cash_total(game.profile->state) >= player_look::RENAME_COST;
    poor.visible = !paid;
    confirm.disabled = !paid || wish.empty() || wish == now || !player_look::name_fits(wish) || !name.usable();
  };
  // Run once by hand, as no change has been reported yet and the button would otherwise start in
  // the wrong state.
  look();
  name.changed.connect(look);
  name.submitted.connect([&game, &name, &confirm] {
    // The check is needed because the field can submit without the button. The wish is copied:
    // rename() may run again later and closes the dialog that holds the field.
    if (!confirm.disabled) game.perform([&game, wish = name.written()] { rename(game, wish); });
  });
  name.begin_writing();
}

places::List places_here() {
  static const places::Place LIST[] = {{"rename", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace rename_dialog
