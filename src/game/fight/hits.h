// The one road by which damage reaches an enemy, whatever dealt it: formulas, the fight's own factors, the totals of the run, the
// damage meter, the number that rises, and the kill (kills.h). Every skill, shot and fire ends here.
#pragma once
#include "game/fight/blow.h"
#include "game/fight/enemies.h"

struct Bullet;

namespace hits {

// The hero's strength at this moment, with a cast of its own: that of their skills, or that of their weapon, which is never critical.
Blow skill_blow(Game& game, Source source);
Blow weapon_blow(Game& game, Source source);

// A share of the blow. Nothing for one who has fallen already.
void deal(Game& game, Enemy& enemy, const Blow& blow, double share = 1);
void area(Game& game, Vec2 at, double radius, const Blow& blow, double share = 1);

void land(Game& game, Bullet& bullet);              // a bullet has hit its target

// Damage that was worked out already. Answers what is shown, which can be more than the enemy had left.
double apply(Game& game, Enemy& enemy, double amount, Source source = Source::NORMAL, bool magical = false);

}  // namespace hits
