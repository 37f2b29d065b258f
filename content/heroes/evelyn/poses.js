// Evelyn keeps the needle up, where nobody runs into it.
'use strict';
const { HIP, cheer } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [282, 312, -64], hands: { near: HIP }, tilt: -4 },
  cheer: cheer([88, 216, -6, 'peace'], { mouth: 'smile' }),
  auras: ['overdrive_aura'],
  reloadSounds: { evelyn_reload: 0.2 },
};
