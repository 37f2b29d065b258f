// Max shoots twice, and the more it hurts the more he glows.
'use strict';

module.exports = {
  ssr: {
    place: 'battlefield',
    nose: [104, 174],
    size: 0.5,
    turn: 6,
    pose: { gun: [250, 306, -26], tilt: -7, look: 1.4, mouth: 'firm', browTilt: 9 },
    before: [['vfx/v0846/muzzle_flash', 198, 204, 90, -20]],
  },
  ur: {
    place: 'storm',
    nose: [120, 180],
    size: 0.5,
    turn: -6,
    pose: { gun: [290, 280, -58], hands: { near: [80, 214, -12] }, raised: true, tilt: -3, mouth: 'shout', browTilt: 12 },
    far: [['vfx/heroes734/flow', 118, 150, 220]],
    behind: [['fire', 44, 172, 84, -12], ['fire', 192, 150, 96, 12]],
  },
};
