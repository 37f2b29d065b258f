// Lyn fans, she never fires.
'use strict';
const { MAGIC, cheer, gun } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [244, 312, -46], hands: { near: [178, 352, 20] }, tilt: -4 },
  cheer: cheer([90, 240, -8, 'palm'], { gun: [256, 290, -62], mouth: 'smile' }),
  clips: {
    ...MAGIC,
    fire: {
      fps: 24,
      duration: 0.26,
      full_swing: true, // a fan that stops half-way makes no wind
      poses: [
        { gun: gun(-14, -20, -34), lean: -4 },
        { gun: gun(14, 4, 16), lean: 4 },
        { gun: gun(12, 8, 22), lean: 3 },
        { gun: gun(4, 3, 8), lean: 1 },
      ],
    },
  },
};
