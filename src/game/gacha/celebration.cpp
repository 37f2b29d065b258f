#include "game/gacha/celebration.h"
#include <algorithm>
#include "engine/tree/tween.h"
#include "game/gacha/reveal_card.h"
#include "game/hub/game.h"
#include "game/hud/hud_look.h"
#include "game/look/aspect_bars.h"
#include "game/look/card_textures.h"
#include "game/look/mirrored_sides.h"
#include "game/look/motion.h"
#include "game/look/warm_glass.h"
#include "game/online/online_client.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"

namespace {

constexpr int ABOVE_PAGE = 200;
constexpr float WIDE = 264;                     // of the card
constexpr double HURRIED = 0.5;                 // seconds: bursts that follow each other more quickly would flicker

// The server tells others of the player's rarest cards once they were seen. Nobody waits for that.
void tell_others(Game& game) {
  if (game.profile->online && game.online_client) game.online_client->post("/chat/rare/reveal");
}

}  // namespace

Celebration::Celebration(Game& game, std::string clip) : game_(game), clip_(std::move(clip)) {
  name = "GachaCelebration";
  place({Vec2(), Game::CANVAS});
  z = ABOVE_PAGE;
  pointer = Pointer::STOP;
  visible = false;
  next_ = &named("CelebrationContinue", game.button(*this, "Continue", {530, 636, 220, 56}, {}, 24));
  next_->z = 2;
  next_->pressed.connect([this] { go_on(); });
  cutscene_ = &add<Cutscene>(game, clip_);
  cutscene_->z = 3;
}

void Celebration::enqueue(const RevealCard& card, const Text& name) {
  if (!card.precious() || std::count(known_.begin(), known_.end(), card.id())) return;
  known_.push_back(card.id());
  if (game_.settings->auto_skip) {              // who skips all of it sees the card on the table
    if (card.tier != "sr") tell_others(game_);
    return;
  }
  waiting_.push_back({card_textures::refit(card.front, WIDE), card.tier, name, card.hero});
  if (!std::exchange(busy_, true)) at_frame_end(*this, [this] { advance(); });
}

void Celebration::advance() {
  constexpr double COVERED = 0.2;               // by what plays next: the page must not look through
  if (waiting_.empty()) {
    if (now_) now_->remove();
    busy_ = visible = false;
    return finished.emit();
  }
  card_ = waiting_.front();
  waiting_.pop_front();
  visible = true;
  next_->visible = false;
  if (!cutscene_->available()) return show();
  if (now_) after(*now_, COVERED, [old = now_] { old->remove(); });
  read_ahead();
  cutscene_->play(card_.tier, [this] { show(); });
}

// All that comes with the card is there when the orb has gone, also when that is skipped.
void Celebration::read_ahead() {
  card_.sky = Cutscene::last_frame(clip_, card_.tier);
  sky_ = pictures::request(card_.sky);
  if (const std::string& face = card_.face.path(); !face.empty()) pictures::request(face);
  if (card_.tier == "ur" && !card_.hero.empty()) CardShow::warm_up(card_.hero);
}

void Celebration::show() {
  if (now_) now_->remove();
  const bool hurried = !first_ && cutscene_->played() < HURRIED;
  CardShow& now = add<CardShow>(game_, card_, CardEntrance{first_ ? 0 : CardShow::AGAIN, cutscene_->white(), hurried});
  now_ = Handle<CardShow>(now);
  first_ = ripe_ = false;
  next_->visible = true;
  game_.style_button(*next_);                   // pale, and ready
  next_->take_focus();
  hud_look::settle(*next_, next_->bounds());    // "Skip" was there a moment ago
  if (game_.sfx) game_.sfx->play("gacha_ssr");
}

void Celebration::update(double) {
  constexpr double SECONDS = 0.2, LARGER = 1.06, STILL = 0.2, RINGS = 1.6;  // a card may be looked at for long: the music comes back
  if (busy_) aspect_bars::leave_to(*this, MirroredSides::WIDE, true);
  const bool rings = cutscene_->visible || (now_ && now_->age() < RINGS);
  if (busy_ && rings && game_.sfx) game_.sfx->soften_music(STILL);
  if (!now_ || ripe_ || now_->age() < CardShow::RIPE) return;
  ripe_ = true;
  warm_glass::gold_button(*next_);
  if (!motion::on()) return;
  next_->pivot = next_->size / 2;
  next_->scale = Vec2(LARGER, LARGER);
  tween(*next_).scale(*next_, {1, 1}, SECONDS, Ease::QUAD_OUT);
}

void Celebration::go_on() {
  if (!now_) return;
  if (card_.tier != "sr") tell_others(game_);
  advance();
}
