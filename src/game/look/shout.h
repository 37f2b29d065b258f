// The few words of the game that are shouted: "SUCCESS", "+8", the name on the rarest card. Round capitals in three steps of
// light with one dark rim around them. They are a label like any other: turn it, let it grow, let it fade.
#pragma once
#include "engine/controls/label.h"

struct ShoutLook {
  Color rim = rgb(0x5a2410);
  Shades shades{rgb(0xfff3b0), rgb(0xffd24a), rgb(0xffa726)};
  float rim_width = 0;  // 0: what suits the size
};
// It is as large as its words, and turns and grows about their middle.
Label& shout(Node& parent, Text words, Vec2 middle, int size, const ShoutLook& look = {});
