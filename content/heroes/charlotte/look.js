// A ponytail, a red headband and a scarf in the wind. Her hands are full of kunai.
'use strict';
const gear = require('../../art/heroes/gear');
const { shaded } = require('../../art/heroes/hair');
const { OUTFITS } = require('../../art/heroes/outfits');
const { solid, ball } = require('../../art/heroes/solids');
const { WEAPONS } = require('../../art/heroes/weapons');

const ponytail = (c) => ({
  back:
    solid('M10 5.4C5 -4.6 -4.4 -6 -7.6 -.4C-10.6 5.4 -7.2 12 -10.8 21.4C-4.6 20.4 -.8 16 -1 9.6C-.6 6.4 3.4 6.2 8.6 9.6Z', shaded(c), 1.2) +
    ball(4.8, 4.4, 2.5, '#e0475a', 0.6),
});

module.exports = {
  tone: 'light',
  hair: { kind: 'side', colour: '#3c3560', own: ponytail },
  gear: () => [gear.headband('#e0475a', ['#f4f2ff', '#8a86ae'])],
  outfit: OUTFITS.vest,
  weapon: WEAPONS.kunai,
  mouth: 'firm',
  browTilt: 8,
  lashes: 1,
  iris: ['#3a1238', '#c8406a'],
  coat: '#43386e',
  shirt: '#6a5a9c',
  pants: '#3a3160',
  boots: '#e0475a',
  trim: '#ffe9d0',
  glove: '#e0475a',
  neck: 'scarf',
  neckColour: '#e0475a',

  // What the buttons of the skills show.
  icons: {
    precision: 'crosshair/rose',
    whirling_blade: 'shuriken/slate',
    flow: 'infinity',
  },
};
