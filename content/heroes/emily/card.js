// Emily heals whom she meets, and some say that they saw wings.
'use strict';

module.exports = {
  ssr: {
    place: 'parade',
    nose: [116, 170],
    size: 0.52,
    turn: 4,
    pose: { gun: [284, 308, -54], hands: { near: [84, 222, -10, 'palm'] }, raised: true, tilt: -7, mouth: 'smile' },
    before: [['sparkling-heart', 42, 168, 56, -10], ['sparkling-heart', 204, 92, 40, 12], ['green-heart', 204, 246, 36, 10]],
  },
  ur: {
    place: 'heaven',
    nose: [118, 176],
    size: 0.5,
    turn: -4,
    pose: { gun: [290, 296, -58], hands: { near: [84, 226, -10, 'palm'] }, raised: true, tilt: -2, mouth: 'smile' },
    behind: [['wing', 54, 142, -116, 14, 1.4], ['wing', 182, 142, 116, -14, 1.4]],
    before: [['sparkles', 38, 240, 46], ['sparkling-heart', 204, 244, 44, 10]],
  },
};
