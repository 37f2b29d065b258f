// Fire and powder, the same for all heroes who throw them: what bursts where it lands, and ground that burns. Flames stand among
// the monsters, who wade through them, and a blast rises behind those whom it strikes: so a crowd keeps its faces.
//   void fly(Game& game, Deployed& bottle, double) { if (bottle.age >= FLIGHT) fires::spread(game, bottle, fires::STEADY); }
#pragma once
#include "game/fight/deployed.h"

namespace fires {

// It has landed: whoever stands within its radius is hit, and it is gone.
void burst(Game& game, Deployed& bomb);

// From now on the ground around `at` burns for the seconds that are `left`, and hurts whoever stands within the radius of `to`:
// by the whole share at the end of each second, or four times a second by a quarter of it.
extern const DeployedKind SECONDLY, STEADY;
void spread(Game& game, Deployed& fire, const DeployedKind& kind);

void draw_bottle(Canvas& canvas, const Deployed& bottle, double way);  // in the air, burning already

extern const EffectClip BLAZE, FLAMES, BOTTLE;       // what these are made of, for the heroes' lists

}  // namespace fires
