// Hair pinned up with a pencil, round glasses, a white coat and a syringe.
'use strict';
const gear = require('../../art/heroes/gear');
const { shaded } = require('../../art/heroes/hair');
const { OUTFITS } = require('../../art/heroes/outfits');
const { solid, ball } = require('../../art/heroes/solids');
const { WEAPONS } = require('../../art/heroes/weapons');

// Pinned up in a hurry, with a pencil through it.
const pinned = (c) => ({
  back:
    gear.band('M9 -9.4L25.4 1', 1.4, '#ffc452', 0.3) +
    ball(16.6, -3.4, 6.4, shaded(c), 1.3) +
    solid('M2.6 21C-1 12 1.6 1 16.2 .6S33.4 12 29.8 21C29 26 27 28 24 29H8.4C5.4 28 3.4 26 2.6 21Z', shaded(c), 1.1),
  front: solid('M4.6 15C2.4 6 8 .2 16.2 .2S30 6 27.8 15C27 10.4 24.6 8.6 21 8.4C17 8.2 13.6 6.6 12.4 5.4C12 9 7.4 9.4 4.6 15Z', shaded(c, 0.35, 0.3), 1),
});

module.exports = {
  tone: 'medium-light',
  hair: { kind: 'none', colour: '#5a4f86', brow: '#3a3458', own: pinned },
  gear: () => [gear.roundGlasses()],
  outfit: OUTFITS.coat,
  weapon: WEAPONS.syringe,
  mouth: 'calm',
  iris: ['#1c3a1c', '#6fbf3a'],
  lashes: 1,
  coat: '#e8f4ec',
  shirt: '#9a6ad0',
  pants: '#5a4a80',
  boots: '#5a4a80',
  trim: '#9fe85c',
  glove: '#9a6ad0',
  tank: '#8fe04a',
  neck: 'collar',
  neckColour: '#9a6ad0',

  standing: 'assets/heroes/v0868/evelyn.png', // where the full figure lies in the package

  // What the buttons of the skills show.
  icons: {
    toxin: 'poison-bottle/leaf',
    airdrop: 'parachute',
    outbreak: 'microbe',
  },
};
