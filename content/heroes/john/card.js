// John holds the wall, and salutes those who come to help.
'use strict';

module.exports = {
  ssr: {
    place: 'redmoon',
    nose: [104, 174],
    size: 0.5,
    turn: 4,
    pose: { gun: [240, 310, -20], tilt: -3, mouth: 'firm', browTilt: 8 },
    before: [['vfx/v0846/muzzle_flash', 202, 206, 78, -16]],
  },
  ur: {
    place: 'flypast',
    nose: [112, 200],
    size: 0.47,
    pose: { gun: [282, 318, -74], hands: { near: [98, 116, 58, 'palm'] }, raised: true, tilt: 0, mouth: 'firm' },
    behind: [
      ['vfx/grenade_v6/f05', 36, 226, 92],
      ['vfx/grenade_v6/f05', 188, 206, 132],
      ['heroes/john/v1010/fx/jet', 46, 128, 78, -24, 1.25],
      ['heroes/john/v1010/fx/jet', 204, 146, 72, -24, 1.25],
      ['heroes/john/v1010/fx/jet', 148, 82, 160, -24, 1.25],
    ],
  },
};
