#include "game/hud/income_popups.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/battle.h"
#include "game/fight/gains/run_gains.h"
#include "game/hub/game.h"
#include "game/hud/hud_room.h"
#include "game/look/ui_fonts.h"

namespace {

constexpr double PICTURE = 0.8, WORDS = 1.2, REST = 0.7;  // seconds
constexpr double BUNDLE = 5;                           // pieces that are worth a word
constexpr Color RIM = rgb(0x14171a);
constexpr hud_room::Two<Vec2> SILVER{{398, 690}, {29, 694}}, WOOD{{582, 690}, {261, 694}};  // on their signs in the purse
constexpr hud_room::Two<Vec2> BY_LEVEL{{32, 640}, {460, 540}};                              // above the ring that it fills
constexpr hud_room::Two<int> WOOD_WORDS{17, 22}, LEVEL_WORDS{16, 21};

Vec2 in_purse(const Game& game, const hud_room::Two<Vec2>& sign) { return sign[game] + hud_room::along_the_top(game, hud_room::SKILLS[game]); }

}  // namespace

IncomePopups::IncomePopups(Game& game)
    : game_(game), watched_{{{Currency::WOOD, in_purse(game, WOOD), pictures::load("assets/ui/imagegen_v0769/hud/wood.png")},
                             {Currency::SILVER, in_purse(game, SILVER), pictures::load("assets/ui/imagegen_v0769/hud/silver.png")}}} {
  name = "RunIncomePopups";
  size = Game::CANVAS;
  above_ = &add<Drawing>([this](Canvas& canvas) { draw_words(canvas); });
  above_->z = 1;
  learned_ = game.gains.economy.learned;
  for (Watched& one : watched_) one.seen = game.gains.economy.at_once(one.currency);
}

void IncomePopups::say(Text words, Vec2 at, int text_size, const Picture* icon) { words_.push_back({std::move(words), at, 0, text_size, icon}); }

void IncomePopups::watch(Watched& one, double seconds) {
  const double total = game_.gains.economy.at_once(one.currency), more = total - one.seen;
  one.rests = more < 0 ? 0 : std::max(0.0, one.rests - seconds);
  one.seen = total;
  if (!battle::on(game_) || more <= 0) return;
  if (one.currency == Currency::WOOD && more >= BUNDLE) say(fill(exact("+%d %s"), std::llround(more), Text("Wood")), one.at + Vec2(-10, -44), WOOD_WORDS[game_], &one.picture);
  if (one.rests > 0) return;
  one.rests = REST;
  pictures_.push_back({&one.picture, one.at, 0});
}

void IncomePopups::update(double seconds) {
  for (Watched& one : watched_) watch(one, seconds);
  const int64_t learned = game_.gains.economy.learned, before = std::exchange(learned_, learned);
  if (learned > before && battle::on(game_)) say(fill(exact("+%d EXP"), learned - before), BY_LEVEL[game_], LEVEL_WORDS[game_]);
  if (pictures_.empty() && words_.empty()) return;
  for (Rising& one : pictures_) one.age += seconds;
  for (Words& one : words_) one.age += seconds;
  const bool over = !battle::on(game_);
  std::erase_if(pictures_, [over](const Rising& one) { return over || one.age >= PICTURE; });
  std::erase_if(words_, [over](const Words& one) { return over || one.age >= WORDS; });
  redraw();
  above_->redraw();
}

void IncomePopups::draw(Canvas& canvas) {
  for (const Rising& one : pictures_) {
    const double done = one.age / PICTURE;
    const float side = float(22 + 9 * std::sin(maths::PI * done));
    canvas.picture(*one.picture, {one.at - Vec2(side, side) / 2 - Vec2(0, 32 * one.age), Vec2(side, side)}, WHITE.alpha(0.8 * (1 - done)), Canvas::CONTAIN);
  }
}

void IncomePopups::draw_words(Canvas& canvas) const {
  for (const Words& one : words_) {
    TextLook look;
    look.ink = WHITE.alpha(std::min(1.0, (WORDS - one.age) * 3));
    look.outline = RIM.alpha(look.ink.a);
    look.outline_width = 3;
    Vec2 at = one.at - Vec2(0, 26 * one.age);
    if (one.icon) {
      const float side = 1.25f * float(one.size);
      canvas.picture(*one.icon, {at - Vec2(0, 0.8f * side), Vec2(side, side)}, look.ink, Canvas::CONTAIN);
      at.x += side + 3;
    }
    canvas.text(one.text.shown(), ui_fonts::bold(), one.size, at, look);
  }
}
