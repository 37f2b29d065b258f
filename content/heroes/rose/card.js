// Rose waters what bites, and it grows over every fence.
'use strict';

module.exports = {
  ssr: {
    place: 'forest',
    nose: [104, 180],
    size: 0.5,
    turn: 4,
    pose: { gun: [236, 322, -24], tilt: -4, look: 1, mouth: 'smile' },
    before: [['vfx/heroes736/plant', 188, 226, 110], ['sunflower', 38, 248, 64, -6]],
  },
  ur: {
    place: 'redmoon',
    nose: [116, 186],
    size: 0.48,
    turn: -4,
    pose: { gun: [284, 304, -36], hands: { near: [84, 226, -8, 'palm'] }, raised: true, tilt: 4, mouth: 'smile' },
    behind: [['vfx/rose_bush/bush_20', 70, 196, 210], ['vfx/rose_bush/bush_26', 168, 190, -230]],
    before: [['rose', 38, 248, 60, -20], ['rose', 200, 252, 56, 20]],
  },
};
