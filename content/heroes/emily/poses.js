// Emily waves to whoever needs her, and shakes when she is in a frenzy.
'use strict';
const { cheer, count, shaken } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [282, 316, -58], hands: { near: [98, 270, -12, 'palm'] }, raised: true, tilt: -4 },
  cheer: cheer([86, 212, -8, 'palm'], { mouth: 'smile' }),
  auras: ['heal_aura', 'rage_aura'],
  reloadSounds: { emily_reload: 0.2 },
  clips: {
    rage: { fps: 12, loop: true, poses: count(6, shaken) },
  },
};
