// Charlotte holds her blades close, and throws with the whole arm.
'use strict';
const { cheer, gun } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [244, 322, -52], hands: { near: [134, 360, 196] }, tilt: -3 },
  cheer: cheer([88, 214, 10], { gun: [284, 284, -66], mouth: 'smile', browTilt: 2 }),
  auras: ['aura'],
  reloadSounds: { charlotte_reload_draw: 0.15, charlotte_reload_ready: 0.7 },
  clips: {
    fire: {
      fps: 24,
      duration: 0.24,
      poses: [
        { gun: gun(-22, -22, -24), lean: -5, browTilt: 12 },
        { gun: gun(30, -4, 8), lean: 6, browTilt: 12 },
        { gun: gun(22, 0, 6), lean: 4 },
        { gun: gun(8), lean: 1 },
      ],
    },
  },
};
