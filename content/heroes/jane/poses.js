// Jane stands ready, her rifle low, and throws it up when she is glad.
'use strict';
const { UP } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [222, 338, -30], tilt: -3 },
  cheer: UP,
  auras: ['aura'],
  reloadSounds: { jane_reload_out: 0.12, jane_reload_drop: 0.3, jane_reload_in: 0.62 },
};
