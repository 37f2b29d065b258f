// Steve carries the tube low and square, and says nothing.
'use strict';
const { cheer } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [250, 314, -16], tilt: 2 },
  cheer: cheer([84, 218, -14], { gun: [296, 284, -54], mouth: 'none' }),
  auras: ['aura'],
  reloadSounds: { steve_reload: 0.2 },
};
