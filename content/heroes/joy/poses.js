// Joy greets the audience, and winks.
'use strict';
const { cheer, count, shaken } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [292, 318, -70], hands: { near: [96, 258, -10, 'peace'] }, raised: true, tilt: 5 },
  cheer: cheer([94, 170, 14, 'peace'], { wink: 1, tilt: 8 }),
  auras: ['aura', 'shield'],
  reloadSounds: { joy_reload: 0.2 },
  clips: {
    fire_gold: { fps: 20, loop: true, poses: count(4, shaken) },
  },
};
