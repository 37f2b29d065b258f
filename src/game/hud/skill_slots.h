// The skills of the hero on the wall: a press or a key casts them; a second press right after it, or the other button, lets them cast
// themselves from then on.
#pragma once
#include <vector>
#include "game/hud/hud_look.h"

class AutoSkillBorder;
class CooldownPie;

namespace skill_slots {

// Which skill stands in which place: those that can be cast come first.
std::vector<size_t> order(const Game& game);

void use(Game& game, size_t skill);                    // by a press or a key; the slot shakes when it is ready and nobody can be met

}  // namespace skill_slots

class SkillSlots : public Control {
 public:
  SkillSlots(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  // A slot as it is shown.
  struct Facts {
    bool usable = false, ready = false, by_itself = false;
    bool alone = false;                                // it is ready, but there is nobody whom it would hit
    int tenths = 0, shots = 0;                         // until it is ready; of those that it has loaded
    bool operator==(const Facts&) const = default;
  };
  struct Slot {
    size_t skill;
    Button* button;
    hud_look::SkillRing* ring;
    PictureArea* icon;
    CooldownPie* pie;
    AutoSkillBorder* border;
    Label *title, *status, *seconds;
    Facts shown;
    double alone = 1e9;                                // seconds
    double sinks = 0, swells = 0, grown = 1;           // under a press; once, when it can be cast again; both together
  };
  void add(size_t place, size_t skill);
  Facts facts(const Slot& slot) const;
  void show(Slot& slot, const Facts& now);
  void move(Slot& slot, double seconds);
  bool press(size_t skill, const InputEvent& event);
  Text how(size_t skill) const;                        // to let it cast by itself

  Game& game_;
  const HudColours& colours_;
  std::vector<Slot> slots_;
  size_t pressed_ = 99;                                // the last skill, and how long ago
  double since_press_ = 99;
};
