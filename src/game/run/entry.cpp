#include "game/run/entry.h"
#include "game/hub/game.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/run/journey.h"
#include "game/sound/game_audio.h"

namespace entry {

void notice(Game& game, Text message) {
  Panel& body = named("EntryNotice", game.open_modal("CANNOT DEPLOY", 290, 660));
  if (game.sfx) game.sfx->play("ui_refused");
  Label& words = game.label(body, std::move(message), {40, 92, 580, 96}, 21);
  words.wrap = true;
  game.button(body, "Return to base", {220, 208, 220, 52}, [&game] { journey::show_base(game); }).take_focus();
}

bool allowed(Game& game) {
  const Value& state = game.profile->state;
  if (expedition_rules::full(state)) {
    notice(game, "Stash full / clear equipment first. Overflow items are kept.");
    return false;
  }
  if (game.kind.boss_mode && !expedition_rules::boss_available(state, game.kind.stage_id)) {
    notice(game, "Boss cleared today / resets at 00:00 UTC+7.");
    return false;
  }
  return true;
}

}  // namespace entry
