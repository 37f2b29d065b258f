// Jane takes aim in the last sun, and throws what she has where it is thickest.
'use strict';

module.exports = {
  ssr: {
    place: 'dunes',
    nose: [104, 162],
    turn: 6,
    pose: { gun: [250, 306, -22], tilt: -6, look: 1.6, mouth: 'firm', browTilt: 9 },
    before: [['vfx/v0846/muzzle_flash', 203, 208, 78, -16]],
  },
  ur: {
    place: 'battlefield',
    nose: [126, 166],
    turn: -8,
    pose: { gun: [258, 346, -30], hands: { near: [74, 190, -30] }, raised: true, tilt: -2, mouth: 'shout', browTilt: 10 },
    behind: [['vfx/grenade_v6/f05', 154, 112, 236]],
    before: [['bomb', 44, 126, 52, -20]],
  },
};
