// A red beard below a horned helmet, and a rocket tube on the shoulder.
'use strict';
const gear = require('../../art/heroes/gear');
const { OUTFITS } = require('../../art/heroes/outfits');
const { WEAPONS } = require('../../art/heroes/weapons');

module.exports = {
  broad: 1.14,
  tone: 'medium-light',
  skull: 'square',
  hair: { kind: 'none', colour: '#e0803a', brow: '#b85a2a' },
  beard: 'full',
  gear: () => [gear.horned('#a9a6cc')],
  outfit: OUTFITS.vest,
  weapon: WEAPONS.rocket,
  mouth: 'none',
  browTilt: 4,
  coat: '#a85a3a',
  shirt: '#f0d9b0',
  pants: '#5f6f9a',
  boots: '#7a4a34',
  trim: '#f0d9b0',
  glove: '#7a4a34',
  sleeve: '#f0d9b0',
  neck: 'none',

  // What the buttons of the skills show.
  icons: {
    powder_burn: 'firecracker',
    big_grenade: 'bomb from:275 tint:8 light:.1 width:75',
    fire_bottle: 'fire-bottle/coral',
  },
};
