// How the monsters look: those who fight and those who fall, their shadows, what hangs over their heads, and the light that
// blasts throw on them. Once a frame they are gathered and put in order of how near they stand; then the battlefield has them
// drawn, layer by layer.
#pragma once
#include <deque>
#include <vector>
#include "engine/canvas/animation.h"
#include "game/fight/spectacle.h"

struct Affliction;
struct Deployed;
struct StageLight;

class Figures {
 public:
  explicit Figures(Game& game) : game_(game) {}

  void gather(const Spectacle& seen, const std::vector<Enemy>& victors, double frame_seconds);  // these in place of the fight's own

  void draw_ground(Canvas& canvas);                  // shadows, and a red pool under who strikes the wall
  void draw(Canvas& canvas, float from, float to);   // those whose feet stand between these heights
  void draw_signs(Canvas& canvas);                   // health, shields, stars
  Rect health_bar(const Enemy& enemy) const;

  Color lit(Vec2 at) const;                          // what a figure there is multiplied with; white without a blast
  void stand_in(const StageLight& light, double dusk);  // it falls on all of them from one side; but for the boss whose entrance it is

 private:
  // A breed's pictures, found once.
  struct Look {
    const Breed* breed;
    FrameSetPtr frames;
    static constexpr size_t GESTURE = MOVES.size();  // a boss's
    const FrameClip *clips[GESTURE + 1], *shadows[GESTURE + 1];
    Vec2 corner;                  // of a frame, from the feet
    Vec2 scale;
    Rect shadow;                  // of its frames, from the feet
  };
  struct Figure {
    Vec2 at;
    const Look* look;
    const Enemy* enemy;           // or one who has fallen
    const Fallen* fallen;
    float there;                  // 0 to 1: it comes out of a gate, or fades
    float gesture = -1;           // for how long the boss has been making it
    bool waits = false;           // for the boss to have made it
    double clip_age() const;
    const FrameClip* clip(const FrameClip* const* clips) const;
    const Picture* frame(const FrameClip* const* clips) const;
  };
  struct Standing {               // turrets, flowers, flames
    float foot;
    const Deployed* deployed;
    const Affliction* affliction; // or this, or a sight
    Sight sight;
  };
  struct BossBar { uint32_t serial; float shown, held; };  // its health fills when it comes, and drains a moment after a blow

  const Look& look_of(const Breed& breed);
  void follow_health(double seconds);
  float since(const Enemy& enemy) const;
  double gate_seconds(const Enemy& enemy) const;
  void draw_standing(Canvas& canvas, const Standing& one) const;
  void draw_figure(Canvas& canvas, const Figure& figure) const;
  void draw_trail(Canvas& canvas, const Enemy& enemy) const;
  void draw_feet(Canvas& canvas, const Figure& figure) const;
  void draw_gate(Canvas& canvas, const Enemy& enemy) const;
  void draw_enemy(Canvas& canvas, const Figure& figure, const Picture& frame) const;
  void draw_fallen(Canvas& canvas, const Figure& figure, const Picture& frame) const;
  std::array<Color, 4> shaded(Color tint, bool poisoned = false) const;
  float health_seen(const Enemy& enemy) const;
  void draw_health(Canvas& canvas, const Enemy& enemy) const;
  void draw_venom(Canvas& canvas, const Enemy& enemy) const;

  Game& game_;
  std::deque<Look> looks_;
  std::vector<Figure> figures_;   // from far to near
  std::vector<Standing> standing_;                   // in the same order, among them
  std::vector<Gleam> gleams_;
  double over_ = 0;               // seconds since the fight has ended
  const Entrance* entrance_ = nullptr;
  double dusk_ = 0;               // that it brings
  std::array<Color, 4> light_{WHITE, WHITE, WHITE, WHITE};  // on the corners of a figure
  std::vector<BossBar> bars_;
};
