// Charlotte throws before the moon has seen her, and the blade comes back.
'use strict';

module.exports = {
  ssr: {
    place: 'rooftops',
    nose: [122, 166],
    turn: 12,
    pose: { gun: [270, 284, -40], hands: { near: [96, 330, 196] }, tilt: -10, look: 1.4 },
    before: [['vfx/kunai', 190, 96, 74, -30], ['vfx/kunai', 200, 246, 64, 12]],
  },
  ur: {
    place: 'redmoon',
    nose: [112, 176],
    size: -0.54,
    turn: 6,
    pose: { gun: [284, 300, -60], hands: { near: [82, 204, 10] }, raised: true, tilt: -5, mouth: 'smile', browTilt: 10 },
    behind: [['vfx/heroes734/shuriken', 158, 96, 170, 18]],
    before: [['vfx/charlotte_v1008/whirl_06', 66, 250, 120, -8]],
  },
};
