// Numbers that rise from whoever was hit: plain ones in cream, those that matter larger, golden and on a burst, and above
// them the sum of one cast. New ones push older ones up. What the hero loses and words take the same way.
#pragma once
#include <string_view>
#include "engine/canvas/picture.h"
#include "game/fight/spectacle.h"

class Canvas;

namespace hit_numbers {

void add(Spectacle& seen, const Enemy& on, double amount, show::Emphasis emphasis, uint32_t cast);
void say(Spectacle& seen, Vec2 at, std::string_view text, Color color, bool loud = false);
void advance(Spectacle& seen, double seconds);
void draw(Canvas& canvas, const Spectacle& seen);

std::vector<std::string> files();               // that they are made of, for loading screens
std::vector<Picture> pictures();
void draw_letters(Canvas& canvas);               // of the words, unseen: letters, too, are made when they are first drawn

}  // namespace hit_numbers
