// Kenny needs one shot, and holds what light can't leave.
'use strict';

module.exports = {
  ssr: {
    place: 'aurora',
    nose: [134, 170],
    size: -0.54,
    turn: -5,
    pose: { gun: [232, 318, -20], tilt: -2, look: 1.4, mouth: 'firm', browTilt: 8 },
    before: [['vfx/kenny_fx/hs_buff_10', 108, 162, 66]],
  },
  ur: {
    place: 'void',
    nose: [112, 182],
    turn: -4,
    pose: { gun: [296, 330, -76], hands: { near: [86, 246, -4, 'palm'] }, raised: true, tilt: -2, mouth: 'smile', browTilt: 6 },
    far: [['vfx/kenny_fx/bh_loop_10', 122, 114, 380]],
    behind: [['ringed-planet', 206, 76, 54, 14], ['comet', 30, 112, 40, 40]],
    before: [['vfx/kenny_fx/bh_loop_20', 42, 186, 80]],
  },
};
