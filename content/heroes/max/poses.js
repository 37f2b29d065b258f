// Max rests the barrels on his shoulder, a hand on the hip.
'use strict';
const { HIP, cheer } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [290, 300, -58], hands: { near: HIP }, tilt: 3 },
  cheer: cheer([88, 222, -8, 'palm'], { tilt: 6 }),
  auras: ['aura', 'overdrive_aura', 'berserk_aura'],
  reloadSounds: { max_reload: 0.2 },
  berserk: { glow_px: [2.5, 5], glow: [1, 0.1, 0.03, 0.55], tint: [1, 0.62, 0.56] },
};
