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
    place: 'heaven',
    nose: [112, 190],
    size: 0.5,
    pose: { gun: [282, 318, -74], hands: { near: [98, 116, 58, 'palm'] }, raised: true, tilt: 0, mouth: 'firm' },
    far: [['heroes/john/v1010/fx/jet', 84, 128, 90, -16]],
    behind: [['heroes/john/v1010/fx/jet', 154, 66, 170, -16]],
  },
};
