// Red hair under goggles, a coral jacket, and a toy rifle with a dome full of light.
'use strict';
const gear = require('../../art/heroes/gear');
const { OUTFITS } = require('../../art/heroes/outfits');
const { WEAPONS } = require('../../art/heroes/weapons');

module.exports = {
  tone: 'medium-light',
  hair: { kind: 'long', colour: '#dd6433', brow: '#b14a2c' },
  gear: () => [gear.goggles()],
  outfit: OUTFITS.jacket,
  weapon: WEAPONS.blaster,
  coat: '#f4714e',
  coatDark: '#a9304f',
  pants: '#5f79b8',
  boots: '#b5674a',
  glove: '#8a5648',
  neck: 'scarf',
  neckColour: '#ffc452',

  // What the buttons of the skills show.
  icons: {
    field_drill: 'winchester-rifle/wood',
    frag_grenade: '@grenade',
    steady_aim: 'bullseye',
  },
};
