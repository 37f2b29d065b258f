// John stands at attention, and salutes.
'use strict';
const { cheer } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [276, 322, -74], tilt: 0 },
  cheer: cheer([100, 112, 58, 'palm'], { tilt: 0, lean: 0, mouth: 'none' }),
  auras: ['overdrive_aura'],
  reloadSounds: { john_reload: 0.2 },
};
