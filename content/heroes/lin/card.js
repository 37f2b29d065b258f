// Lyn makes the petals dance, and the lanterns burn.
'use strict';

module.exports = {
  ssr: {
    place: 'blossoms',
    nose: [104, 172],
    size: 0.5,
    turn: 7,
    pose: { gun: [266, 280, -44], hands: { near: [100, 322, 0, 'palm'] }, tilt: -8, mouth: 'smile' },
    behind: [['heroes/lin/v1010/tornado_08', 168, 128, 210, 10]],
    before: [['cherry-blossom', 34, 236, 36, -20], ['cherry-blossom', 208, 250, 28, 30], ['cherry-blossom', 212, 66, 24, 10]],
  },
  ur: {
    place: 'lanterns',
    nose: [118, 172],
    size: 0.5,
    turn: -7,
    pose: { gun: [282, 250, -60], hands: { near: [78, 226, -8, 'palm'] }, raised: true, tilt: -1, mouth: 'smile', browTilt: 6 },
    behind: [['heroes/lin/v1010/firecutter_06', 118, 138, 226]],
    before: [['heroes/lin/v1010/firecutter_12', 44, 206, 72], ['maple-leaf', 206, 240, 34, 20]],
  },
};
