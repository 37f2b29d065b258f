// Headphones, violet and cyan, and a rail rifle longer than he is tall.
'use strict';
const gear = require('../../art/heroes/gear');
const { OUTFITS } = require('../../art/heroes/outfits');
const { WEAPONS } = require('../../art/heroes/weapons');

module.exports = {
  tone: 'medium-dark',
  skull: 'square',
  hair: { kind: 'short', colour: '#3a2a3e' },
  sway: 0.45, // short hair hardly moves
  gear: () => [gear.phones('#7a5cf0', '#39d0d8')],
  outfit: OUTFITS.vest,
  weapon: WEAPONS.rail,
  mouth: 'grin',
  coat: '#7a5cf0',
  shirt: '#ffe9d0',
  pants: '#4a4a80',
  boots: '#f2efff',
  trim: '#39d0d8',
  glove: '#39a8b8',
  sleeve: '#ffe9d0',
  neck: 'collar',
  neckColour: '#39d0d8',

  // What the buttons of the skills show.
  icons: {
    clean_line: 'arrow-scope/sky',
    gravity_grenade: 'vortex/plum',
    tracer_rounds: 'silver-bullet/coral',
  },
};
