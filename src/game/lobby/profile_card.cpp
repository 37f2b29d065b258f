/*
 * Draws the player's card and keeps the one in the camp up to date. build() makes the parts that
 * the live card and the trial card share; add() then puts on the power tip, the level watcher and
 * the press areas, while preview() leaves these out. The live card is not changed piece by piece
 * when level, experience or look change: refresh() builds a new one in the place of the old and
 * removes the old.
 */
#include "game/lobby/profile_card.h"
#include "base/remembered.h"
#include "game/goods/player_name.h"
#include "game/goods/portrait.h"
#include "game/goods/power_toast.h"
#include "game/hub/places.h"
#include "game/look/larger_print.h"
#include "game/look/ornaments.h"
#include "game/look/ui_backdrop.h"
#include "game/look/warm_glass.h"
#include "game/rules/account_progression.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_look.h"
#include "game/rules/player_profile.h"

namespace profile_card {
namespace {

constexpr const char* NAME = "ProfileCard";

// Words on a painted background keep an edge: of light, or of dusk where they are light themselves.
void halo(Label& label) {
  label.outline = warm_glass::DARK ? rgb(0x2b2236, 0.75) : WHITE.alpha(0.7);
  label.outline_width = warm_glass::DARK ? 3 : 2;
}

void add_ground(Control& card, const std::string& background) {
  const std::string picture = player_look::background(background).picture;
  // Without a picture, or when the backdrop could not be added, painted is false and the frame
  // gets the normal glass. Over a picture the glass is nearly clear so that the picture shows
  // through.
  const bool painted = !picture.empty() && ui_backdrop::add(card, Rect(Vec2(), SIZE).grown(-1), picture, 21, warm_glass::DARK ? 0 : 0.2f);
  BoxStyle glass = warm_glass::surface(painted ? WHITE.alpha(0.16) : warm_glass::NORMAL, warm_glass::BORDER, 22);
  glass.border_width = 2;
  named("ProfileFrame", card.add<Panel>(glass)).place({Vec2(), SIZE});
}

void add_level(Game& game, Control& card) {
  const Value& state = game.profile->state;
  const int level = account_progression::level(state);
  const int64_t exp = state["account"]["exp"].whole();
  // At the highest level there is nothing left to fill, so the ring stands full and the words say
  // MAX whatever the experience is.
  const bool whole = level >= account_progression::MAX_LEVEL;
  LevelRing& ring = named("AccountEXP", card.add<LevelRing>());
  ring.place({296, 5, 64, 64});
  // The cast comes before the division. Two whole numbers would give 0 until the level was
  // complete.
  ring.progress = whole ? 1 : double(exp) / account_progression::EXP_PER_LEVEL;
  ring.progress_color = rgb(0x86c99a);
  game.label(card, exact("Lv"), {296, 18, 64, 14}, 11, Game::INK_MUTED).aligned(Across::CENTRE);
  named("Level", game.heading(card, exact(level), {296, 29, 64, 26}, 20)).aligned(Across::CENTRE);
  const bool small = game.is_small();
  const Text words = whole ? exact("MAX") : fill(exact(small ? "%d/%d" : "%d / %d"), exp, account_progression::EXP_PER_LEVEL);
  Label& amount = game.label(card, words, small ? Rect(264, 69, 100, 18) : Rect(290, 70, 76, 16), 12, Game::INK_MUTED).aligned(small ? Across::RIGHT : Across::CENTRE);
  halo(amount);
}

void press_area(Game& game, Control& card, const char* name, Rect at, std::string place, Text tip) {
  Button& button = named(name, places::button(game, card, Text(), at, std::move(place)));
  // Each look is set by itself, so the area is invisible at rest and only lightens under the
  // pointer or a press. The card beneath supplies the picture.
  for (Look look : ALL_LOOKS) button.set_style(look, look == Look::HOVER || look == Look::PRESSED ? BoxStyle::flat(WHITE.alpha(0.25), 18) : BoxStyle::none());
  button.titled(std::move(tip));
}

// What the number is made of, worked out when somebody asks.
class PowerExplained : public Behaviour {
 public:
  explicit PowerExplained(const Game& game) : game_(game) {}

 protected:
  std::optional<std::string> tip_text(Vec2) const override {
    const PlayerProfile& profile = *game_.profile;
    // The text is kept in words_ with the profile's state as its key. Hero content and game data
    // are not part of that key. words_ is mutable because this method is const and still fills it.
    return words_.from({profile.state}, [&] {
      return locale::translate("Combat Power of your strongest hero.") + "\n" +
             combat_power::breakdown_text(profile, game_.content, combat_power::best_hero(profile, game_.content, game_.data), game_.data);
    });
  }

 private:
  const Game& game_;
  mutable Remembered<std::string> words_;
};

// What the last run gave may be told by the server while the player stands in the camp already.
class FollowsLevel : public Behaviour {
 public:
  explicit FollowsLevel(Game& game) : game_(game), shown_(now()) {}

 protected:
  void update(double) override {
    if (shown_ == now()) return;
    // The new values are noted before refresh(), which may remove the very card that carries this
    // behaviour. Nothing that touches the members should follow that call.
    shown_ = now();
    refresh(game_);
  }

 private:
  std::pair<int, int64_t> now() const { return {account_progression::level(game_.profile->state), game_.profile->state["account"]["exp"].whole()}; }

  // game_ has to be declared before shown_: members are set up in this order, and now() already
  // reads game_ while shown_ gets its first value.
  Game& game_;
  std::pair<int, int64_t> shown_;
};

// An empty field of look means what the player wears now, so add() passes an empty Dress and gets
// the real card. Both kinds of card carry the same node name.
Control& build(Game& game, Node& parent, Vec2 at, const Dress& look) {
  const Value& state = game.profile->state;
  Control& card = named(NAME, parent.add<Control>());
  card.place({at, SIZE});
  add_ground(card, look.background.empty() ? player_look::background_of(state).id : look.background);
  PictureArea& face = named("PlayerPortrait", portrait::add(game, card, {18, 16, 60, 60}, state, 12));
  // portrait::add has already set the worn face from the state; only a portrait on trial replaces
  // it.
  if (!look.portrait.empty()) face.picture = portrait::face(game, state, look.portrait);
  portrait::add_frame(game, card, {8, 6, 80, 80}, look.frame.empty() ? player_look::frame(state) : look.frame);
  Label& name = named("PlayerName", game.heading(card, exact(player_name(game, "Player")), {96, 8, 178, 28}, 20));
  name.align_down = Down::MIDDLE;
  name.ellipsis = true;
  halo(name);
  add_level(game, card);
  return card;
}

Label& add_power(Game& game, Control& card) {
  Label& power = named("CombatPower", game.heading(card, exact(combat_power::text(combat_power::best(*game.profile, game.content, game.data))), {96, 36, 174, 44}, 32));
  halo(power);
  return power;
}

}  // namespace

Control& add(Game& game, Node& parent, Vec2 at) {
  Control& card = build(game, parent, at, {});
  Label& power = add_power(game, card);
  power_toast::follow(game, power, "");
  power.pointer = Pointer::PASS;
  power.attach<PowerExplained>(game);
  card.attach<FollowsLevel>(game);
  press_area(game, card, "PortraitButton", {8, 6, 80, 80}, "profile", "Customize Profile");
  // The tip is written once, when the card is built. It stays right because FollowsLevel has the
  // card rebuilt as soon as the experience changes.
  press_area(game, card, "AccountLevel", {285, 3, 86, 86}, "talents", fill(exact("%d / %d EXP"), game.profile->state["account"]["exp"].whole(), account_progression::EXP_PER_LEVEL));
  return card;
}

void refresh(Game& game) {
  // With no camp open, or no card in it, there is nothing to renew and the call does nothing.
  Control* before = game.base_menu ? game.base_menu->find<Control>(NAME) : nullptr;
  if (!before) return;
  Control& card = add(game, *before->parent(), before->position);
  // Node::place is the rank among the siblings, unlike the place of a Control, which sets a
  // rectangle. The old card must still be there for its parent, position and rank to be read, so
  // it is removed last.
  card.put_at(before->Node::place());
  larger_print::grow(card);
  before->remove();
}

Control& preview(Game& game, Node& parent, Vec2 at, const Dress& look) {
  Control& card = build(game, parent, at, look);
  add_power(game, card);
  return card;
}

}  // namespace profile_card
