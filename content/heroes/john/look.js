// An officer with grey hair, sunglasses and gold on his shoulders. His gun has a drum.
'use strict';
const gear = require('../../art/heroes/gear');
const { OUTFITS } = require('../../art/heroes/outfits');
const { WEAPONS } = require('../../art/heroes/weapons');

module.exports = {
  tone: 'medium',
  skull: 'square',
  broad: 1.1,
  hair: { kind: 'short', colour: '#c9c2c6', brow: '#8a7f88' },
  sway: 0.45, // short hair hardly moves
  beard: 'moustache',
  gear: () => [gear.officer('#5f8060', '#ffd45c'), gear.aviators()],
  outfit: OUTFITS.coat,
  weapon: WEAPONS.drum,
  mouth: 'none',
  coat: '#6a8a5f',
  shirt: '#d9c394',
  pants: '#7a6a4e',
  boots: '#5a4038',
  trim: '#d9b25c',
  glove: '#4a4038',
  badge: '#ffd45c',
  neck: 'collar',
  neckColour: '#d9c394',
  shoulders: '#ffd45c',

  // What the buttons of the skills show.
  icons: {
    blast_caps: 'collision',
    double_belt: 'machine-gun-magazine/honey',
    airstrike: 'small-airplane',
  },
};
