// Lucas draws an arrow from behind his head, not a magazine from his belt.
'use strict';
const { HIP, UP, gun, held } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [262, 304, -20], weapon: { draw: 0 }, hands: { near: HIP }, tilt: -3 },
  cheer: { ...UP, gun: [284, 276, -40], weapon: { draw: 0 } },
  auras: ['rage_aura'],
  clips: {
    fire: {
      fps: 24,
      duration: 0.26,
      poses: [
        { gun: gun(6, 0, 1), weapon: { draw: -0.1 }, hands: { near: [206, 340] } },
        { gun: gun(2), weapon: { draw: 0 }, hands: { near: [190, 344] } },
        { weapon: { draw: 0.35 } },
        { weapon: { draw: 0.8 } },
      ],
    },
    reload: held(
      [0.02, 0.15, 0.34, 0.52, 0.7, 0.84, 0.94],
      [
        { weapon: { draw: 0 }, hands: { near: [150, 320] } },
        { weapon: { draw: 0 }, hands: { near: [132, 272] }, tilt: -6 },
        { weapon: { draw: 0 }, hands: { near: [138, 262] }, tilt: -6 },
        { weapon: { draw: 0 }, hands: { near: [214, 326] } },
        { weapon: { draw: 0.5 } },
        { weapon: { draw: 0.9 } },
      ],
    ),
  },
};
