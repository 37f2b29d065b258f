// Kenny leans back, a small black hole above his open hand.
'use strict';
const { disc, glow, oval } = require('../../art/kit');
const { cheer } = require('../../art/heroes/moves');

// The small black hole from the lunch box.
const hole = (x, y) =>
  disc(x, y, 40, glow('#8a6bff', 0.9)) +
  disc(x, y, 15, '#1a1038') +
  oval(x, y, 27, 7, 'none', `stroke="#ffc46a" stroke-width="5" transform="rotate(-18 ${x} ${y})"`) +
  oval(x, y, 27, 7, 'none', `stroke="#fff3c0" stroke-width="1.6" transform="rotate(-18 ${x} ${y})"`);

module.exports = {
  stand: { gun: [296, 318, -78], hands: { near: [98, 296, 0, 'palm'] }, extra: hole(98, 226), tilt: -5 },
  cheer: cheer([92, 240, -4, 'palm'], { extra: hole(92, 170) }),
  auras: ['aura', 'overdrive_aura'],
  reloadSounds: { kenny_reload: 0.2 },
};
