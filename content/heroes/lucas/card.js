// Lucas knows every tree, and it rains where he wants.
'use strict';

module.exports = {
  ssr: {
    place: 'forest',
    nose: [110, 172],
    size: 0.5,
    turn: 5,
    pose: { gun: [268, 296, -20], weapon: { draw: 1 }, hands: undefined, tilt: -6, look: 1.4, mouth: 'firm', browTilt: 8 },
    before: [['maple-leaf', 36, 238, 32, -20], ['leaf-fluttering-in-wind', 204, 92, 40]],
  },
  ur: {
    place: 'aurora',
    nose: [116, 182],
    size: 0.5,
    turn: -5,
    pose: { gun: [272, 268, -50], weapon: { draw: 1 }, hands: undefined, tilt: -3, look: 1, mouth: 'shout', browTilt: 8 },
    behind: [['vfx/heroes736/arrow', 100, 70, 110, 112], ['vfx/heroes736/arrow', 184, 76, 120, 112], ['vfx/heroes736/arrow', 34, 180, 100, 112]],
    before: [['vfx/heroes736/arrow', 204, 214, 120, 112]],
  },
};
