// A feather in his hat, leather and green, and a bow.
'use strict';
const gear = require('../../art/heroes/gear');
const { OUTFITS } = require('../../art/heroes/outfits');
const { WEAPONS } = require('../../art/heroes/weapons');

module.exports = {
  tone: 'light',
  hair: { kind: 'mop', colour: '#c98a4a' },
  sway: 0.45, // short hair hardly moves
  gear: () => [gear.feather('#4f9a4f', '#ff6a5c')],
  outfit: OUTFITS.vest,
  weapon: WEAPONS.bow,
  iris: ['#1c3a24', '#5fae4a'],
  coat: '#a8694c',
  shirt: '#6fb85c',
  pants: '#8a6a4a',
  boots: '#7a4a34',
  trim: '#ffe0a0',
  glove: '#8a5440',
  sleeve: '#6fb85c',
  pack: '#8a5440',
  neck: 'collar',
  neckColour: '#4f9a4f',

  // What the buttons of the skills show.
  icons: {
    leaping_arrow: 'arrow-flights/leaf',
    arrow_rain: 'striking-arrows/sky',
    quick_draw: 'bow-and-arrow',
  },
};
