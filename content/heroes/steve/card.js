// Steve says hello, and never looks back.
'use strict';

module.exports = {
  ssr: {
    place: 'lanterns',
    nose: [104, 180],
    size: 0.5,
    turn: 4,
    pose: { gun: [250, 312, -26], tilt: -4, browTilt: 8 },
    before: [['vfx/heroes748/rocket', 186, 92, 110, -34]],
  },
  ur: {
    place: 'volcano',
    nose: [122, 184],
    size: -0.5,
    turn: 5,
    pose: { gun: [290, 296, -52], hands: { near: [78, 222, -14] }, raised: true, tilt: -4, browTilt: 10 },
    behind: [['vfx/grenade_v6/f05', 118, 108, 240]],
    before: [['vfx/heroes735/fire_04', 190, 256, 84]],
  },
};
