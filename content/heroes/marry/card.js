// Marry never works alone, and never cold.
'use strict';

module.exports = {
  ssr: {
    place: 'rooftops',
    nose: [104, 170],
    turn: -5,
    pose: { gun: [300, 300, -56], hands: { near: [82, 222, -14, 'wrench'] }, raised: true, tilt: -2, mouth: 'smile' },
    before: [['vfx/heroes735/turret', 184, 232, 100]],
  },
  ur: {
    place: 'volcano',
    nose: [108, 166],
    turn: 7,
    pose: { gun: [246, 306, -24], tilt: -8, mouth: 'shout', browTilt: 10 },
    behind: [['fire', 42, 206, 76, -10], ['fire', 180, 124, 96, 10]],
    before: [['vfx/v0846/muzzle_flash', 204, 206, 84, -16]],
  },
};
