#include "game/goods/power_toast.h"
#include <cmath>
#include <optional>
#include "base/maths.h"
#include "engine/tree/tween.h"
#include "game/look/warm_glass.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_profile.h"

namespace power_toast {
namespace {

constexpr double BETWEEN_LOOKS = 0.3, BEST_LASTS = 4, QUIET_AT_START = 8;  // seconds
constexpr double ROLL = 0.9, ROLL_RESTS = 1.2, NOTE_RESTS = 1.3;
constexpr Vec2 SPOT{640, 62}, NOTE{600, 52};
constexpr int ON_TOP = 200;

Color tone(int64_t change) { return change > 0 ? warm_glass::GOOD_INK : warm_glass::BAD_INK; }

class Toast : public Control {
 public:
  explicit Toast(Game& game) : game_(game) {
    name = NAME;
    z = ON_TOP;
    place({Vec2(), Game::CANVAS});
  }

  void follow(Label& label, const std::string& hero) {
    std::erase_if(readers_, [](const Reader& one) { return !one.label; });
    readers_.push_back({label, hero, {}, {}});
    if (rests_ > 0 && power_ >= 0 && hero == hero_) label.text = exact(combat_power::text(power_));
  }
  void rest(double seconds) { rests_ = seconds; }
  void watch(const Control& page, const std::string& hero) {
    page_ = AnyHandle(page);
    watched_on_page_ = hero;
  }

  void look() {
    if (game_.gacha_animating || rests_ > 0) return;
    const std::string hero = watched();
    if (hero.empty()) return;
    const PlayerProfile& profile = *game_.profile;
    if (&profile != whose_.get()) begin();
    if (profile.state.same_as(state_) && hero == hero_ && profile.guild_bonuses == guild_) return;
    const int64_t now = combat_power::hero(profile, game_.content, hero, game_.data), before = power_;
    const bool own_doing = game_.modal && profile.guild_bonuses == guild_;
    const bool same_hero = hero == hero_ && before >= 0;
    state_ = profile.state;
    guild_ = profile.guild_bonuses;
    hero_ = hero;
    power_ = now;
    if (same_hero && now == before) return;
    if (!same_hero || age_ < QUIET_AT_START) return show_everywhere(now);
    roll_all(before, now);
    if (own_doing) announce(before, now);
  }

 protected:
  void update(double seconds) override {
    age_ += seconds;
    best_left_ -= seconds;
    look_in_ = rests_ > 0 ? 0 : look_in_ - seconds;
    rests_ = std::max(0.0, rests_ - seconds);
    if (look_in_ > 0) return;
    look_in_ = BETWEEN_LOOKS;
    if (game_.phase != Phase::WAVE && game_.phase != Phase::BOSS) look();
  }

 private:
  // Another player's power is no gain or loss of this one.
  void begin() {
    whose_ = *game_.profile;
    power_ = -1;
    age_ = best_left_ = 0;
  }

  struct Reader {
    Handle<Label> label;
    std::string hero;
    std::optional<Color> rest;
    std::optional<Tween> roll;
  };

  const std::string& strongest() {
    if (best_.empty() || best_left_ <= 0) {
      best_ = combat_power::best_hero(*game_.profile, game_.content, game_.data);
      best_left_ = BEST_LASTS;
    }
    return best_;
  }
  std::string watched() { return page_.object() ? watched_on_page_ : strongest(); }

  template <class Act> void for_readers(Act act) {
    const bool is_best = combat_power::best_hero(*game_.profile, game_.content, game_.data) == hero_;
    for (Reader& reader : readers_) if (reader.label && (reader.hero.empty() ? is_best : reader.hero == hero_)) act(reader);
  }
  void show_everywhere(int64_t power) {
    for_readers([&](Reader& reader) {
      if (reader.roll) reader.roll->stop();
      if (reader.rest) reader.label->ink = *reader.rest;
      reader.label->text = exact(combat_power::text(power));
    });
  }
  void roll_all(int64_t from, int64_t to) { for_readers([&](Reader& reader) { roll(reader, from, to); }); }

  static void roll(Reader& reader, int64_t from, int64_t to) {
    Label& label = *reader.label;
    if (!reader.rest) reader.rest = *label.ink;
    if (reader.roll) reader.roll->stop();
    label.ink = tone(to - from);
    Tween roll = tween(label);
    roll.value(double(from), double(to), ROLL, [&label](double now) { label.text = exact(combat_power::text(maths::round(now))); }, Ease::CUBIC_OUT)
        .wait(ROLL_RESTS)
        .call([&label, rest = *reader.rest] { label.ink = rest; });
    reader.roll.emplace(std::move(roll));
  }

  void announce(int64_t from, int64_t to) {
    if (note_) note_->remove();
    const std::string change = signed_text(to - from);
    auto words = [change](int64_t power) { return exact("CP " + combat_power::text(power) + "   " + change); };
    Label& note = named("CombatPowerChange", game_.heading(*this, words(from), {SPOT - NOTE / 2, NOTE}, 34, tone(to - from)));
    note.aligned(Across::CENTRE);
    note.outline = WHITE;
    note.outline_width = 8;
    note.pivot = NOTE / 2;
    note.scale = {0.6, 0.6};
    note_ = note;
    tween(note).scale(note, {1, 1}, 0.22, Ease::BACK_OUT).together().move(note, note.position - Vec2(0, 18), 0.5, Ease::CUBIC_OUT)
        .value(double(from), double(to), ROLL, [&note, words](double now) { note.text = words(maths::round(now)); }, Ease::CUBIC_OUT)
        .wait(NOTE_RESTS)
        .fade(note, 0, 0.5)
        .call([&note] { note.remove(); });
  }

  Game& game_;
  std::vector<Reader> readers_;
  AnyHandle page_;
  std::string watched_on_page_, hero_, best_;
  Handle<PlayerProfile> whose_;
  Value state_;                                        // as it was at the last look: nothing is worked out while it stays
  Modifiers guild_;
  int64_t power_ = -1;
  double age_ = 0, look_in_ = 0, best_left_ = 0, rests_ = 0;
  Handle<Label> note_;
};

Toast& toast(Game& game) {
  Toast* there = game.child<Toast>(NAME);
  return there ? *there : game.add<Toast>(game);
}

}  // namespace

std::string signed_text(int64_t change) { return (change > 0 ? "+" : "-") + combat_power::text(std::abs(change)); }

void ensure(Game& game) { toast(game); }
void check(Game& game) { toast(game).look(); }
void rest(Game& game, double seconds) { toast(game).rest(seconds); }
void follow(Game& game, Label& label, const std::string& hero) { toast(game).follow(label, hero); }
void watch(Game& game, const Control& page, const std::string& hero) { toast(game).watch(page, hero); }

}  // namespace power_toast
