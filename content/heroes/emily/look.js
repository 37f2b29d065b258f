// A white coat with a green cross, a beret, and a gun that heals as well.
'use strict';
const gear = require('../../art/heroes/gear');
const { OUTFITS } = require('../../art/heroes/outfits');
const { WEAPONS } = require('../../art/heroes/weapons');

module.exports = {
  tone: 'light',
  hair: { kind: 'long', colour: '#f2c45c', brow: '#c98a3a' },
  gear: () => [gear.beret('#f6f4ff', '#3fbf7f')],
  outfit: OUTFITS.coat,
  weapon: WEAPONS.medigun,
  iris: ['#143a3c', '#2fae7f'],
  lashes: 1,
  coat: '#f6f2ff',
  shirt: '#5cc99a',
  pants: '#5a86a8',
  boots: '#f6f2ff',
  trim: '#5cc99a',
  glove: '#5cc99a',
  badge: '#3fbf7f',
  pack: '#5cc99a',
  neck: 'collar',
  neckColour: '#5cc99a',

  // What the buttons of the skills show.
  icons: {
    threaded_shot: 'sewing-needle',
    field_care: 'mending-heart',
    frenzy: 'crossed-pistols/coral',
  },
};
