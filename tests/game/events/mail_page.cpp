// The mailbox of a player who has not looked for a while.
#include <cstdlib>
#include "engine/controls/button.h"
#include "game/hub/places.h"
#include "game/rules/first_letters.h"
#include "game/rules/player_profile.h"
#include "stage/clearing.h"
#include "server/sample_mails.h"
#include "stage/snap.h"

namespace {

void mail(Item& page, std::string_view theme, std::initializer_list<const char*> presses = {}) {
  Game& game = over_clearing(page, theme);
  Random dice(5);
  game.profile->state.set("mail", sample_mails(dice, int64_t(clocks::unix_time())));
  game.profile->state.set("display_name", "Mali");
  places::open(game, "mail");
  for (const char* name : presses) game.find<Button>(name)->press();
}

constexpr const char* NIGHT = "honey_dark";

}  // namespace

SNAP_PAGE("mail") { mail(page, ui_theme::DEFAULT); }
SNAP_PAGE("mail_dark") { mail(page, NIGHT); }
SNAP_PAGE("mail_letter") { mail(page, ui_theme::DEFAULT, {"MailTab_General"}); }
SNAP_PAGE("mail_answer") { mail(page, ui_theme::DEFAULT, {"MailTab_General", "MailReply"}); }
SNAP_PAGE("mail_camp") {
  Game& game = over_clearing(page, std::getenv("THEME") ? std::getenv("THEME") : ui_theme::DEFAULT);
  game.profile->state.set("pick_axes", 86);
  game.profile->state.push("claimed_runs", "first");
  first_letters::deliver(*game.profile, game.content, game.data);
  places::open(game, "mail");
}
SNAP_PAGE("mail_sold") {
  Game& game = over_clearing(page);
  Random dice(5);
  const Value samples = sample_mails(dice, int64_t(clocks::unix_time()));
  game.profile->state.set("mail", list_of(samples[0], samples[1], samples[2]));
  places::open(game, "mail");
}
SNAP_PAGE("mail_empty") { places::open(over_clearing(page), "mail"); }
SNAP_PAGE("gift_code") {
  Game& game = over_clearing(page);
  places::open(game, "pass");
  places::open(game, "gift_code");
}
SNAP_PAGE("gift_code_dark") { places::open(over_clearing(page, NIGHT), "gift_code"); }
