// Evelyn tests it on the meadow first.
'use strict';

module.exports = {
  ssr: {
    place: 'blossoms',
    nose: [112, 176],
    size: 0.52,
    turn: 4,
    pose: { gun: [278, 306, -50], hands: { near: [84, 230, -6, 'palm'] }, raised: true, tilt: -6, mouth: 'smile' },
    behind: [['vfx/heroes748/poison', 180, 220, 120]],
    before: [['alembic', 44, 180, 64, -8], ['bubbles', 204, 104, 46]],
  },
  ur: {
    place: 'poison',
    nose: [126, 180],
    size: -0.52,
    turn: -7,
    pose: { gun: [256, 296, -34], tilt: -3, look: 1.2, mouth: 'grin', browTilt: 12 },
    behind: [['vfx/heroes748/poison', 62, 190, 120], ['vfx/heroes748/poison', 178, 176, 140]],
    before: [['skull', 204, 244, 44, 10], ['bubbles', 206, 92, 44]],
  },
};
