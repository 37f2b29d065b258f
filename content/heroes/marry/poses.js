// Marry shows the wrench, always.
'use strict';
const { cheer } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [286, 296, -50], hands: { near: [98, 300, -16, 'wrench'] }, raised: true, tilt: 3 },
  cheer: cheer([86, 226, -14, 'wrench']),
  reloadSounds: { marry_reload: 0.2 },
};
