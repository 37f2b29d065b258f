// The night before the dimension gate, in every theme: the ground of the pages that tell of its queen, the world boss.
#pragma once
#include "game/look/on_art.h"

namespace gate_night {

inline constexpr Color NIGHT = rgb(0x22123f), VIOLET = rgb(0xa46bff);
inline constexpr Color CREAM = on_art::LIGHT, LILAC = rgb(0xcfc0f2), GOLD = rgb(0xffcf5c);

// Where the queen stands, and how dark it is around her: shares of the page's width.
struct Ground {
  double window = 1;                            // so far her picture reaches
  Vec2 focus{0.70f, 0};
  float zoom = 1.12f;
  float dark = 0.36f, clear = 0.64f;            // darkness from the left ends between these
  float right = 2;                              // from here it is dark again
};
void add_ground(Panel& body, const Ground& ground = {});

Panel& slab(Node& parent, Rect at);             // dark glass, on which one reads
Label& words(Pages& game, Node& parent, Text text, Rect at, int size, Color ink = CREAM, Across across = Across::LEFT);
void track(Node& parent, Rect at, double share);  // how far damage has come
void call(Button& button);                      // the one that leads into the fight: golden, with a light of its own

}  // namespace gate_night
