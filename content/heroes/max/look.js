// A cowboy in a poncho, with a moustache and two wide barrels.
'use strict';
const gear = require('../../art/heroes/gear');
const { OUTFITS } = require('../../art/heroes/outfits');
const { WEAPONS } = require('../../art/heroes/weapons');

module.exports = {
  broad: 1.08,
  tone: 'medium-light',
  skull: 'square',
  hair: { kind: 'short', colour: '#8a5434' },
  sway: 0.45, // short hair hardly moves
  beard: 'moustache',
  gear: () => [gear.cowboy('#b87748', '#7a3f3a')],
  outfit: OUTFITS.poncho,
  weapon: WEAPONS.shotgun,
  browTilt: 6,
  coat: '#4f9a8a',
  shirt: '#f6dcb4',
  pants: '#7a5a4a',
  boots: '#8a4f38',
  trim: '#ffc452',
  glove: '#a8694c',
  neck: 'scarf',
  neckColour: '#e0504a',

  // What the buttons of the skills show.
  icons: {
    cornered: 'broken-heart',
    overdrive: 'high-voltage',
    flashbang: 'flash-grenade/honey',
  },
};
