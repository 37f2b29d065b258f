// The bright moments of a fight: what a shot, a hit, a blast and a fall look like. Blasts and shots light up the ground and
// whoever stands near.
#pragma once
#include <string>
#include <vector>
#include "engine/canvas/picture.h"

class Canvas;
class Game;

namespace sparks {

void muzzle(Game& game, Vec2 at, Vec2 direction);
void chip(Game& game, Vec2 at, Vec2 direction);                     // a plain hit
void hit(Game& game, Vec2 at, bool critical, bool headshot);        // one that matters
void echo(Game& game, Vec2 at);                                     // a hit that strikes once more
void explosion(Game& game, Vec2 ground, double radius, double wait = 0);
void embers(Game& game, Vec2 at, double radius, double wait = 0);   // they fly out, and their light falls on all around
void surge(Game& game, double hue);                                 // power comes over the hero
void dust(Game& game, Vec2 feet, double width, double wait = 0);    // where something heavy meets the ground
void great_fall(Game& game, Vec2 feet, double height);              // of a boss

std::vector<std::string> files();                                   // of all these, for loading screens
std::vector<Picture> pictures();

// What is thrown flies in an arc, turning, and leaves a trail; `way` runs from 0 to 1.
Vec2 on_arc(Vec2 from, Vec2 to, double way);
void draw_thrown(Canvas& canvas, Vec2 from, Vec2 to, double way, Color body, Color trail = rgb(0xffe8c0, 0.4));

}  // namespace sparks
