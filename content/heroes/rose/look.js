// Ringlets under a straw hat, a green dress, and a watering can that shoots.
'use strict';
const gear = require('../../art/heroes/gear');
const { hanging } = require('../../art/heroes/hair');
const { OUTFITS } = require('../../art/heroes/outfits');
const { WEAPONS } = require('../../art/heroes/weapons');

const RINGLETS = [
  [1, 13, 5],
  [-1, 18, 5.2],
  [-1.6, 23, 4.8],
  [-1.2, 27.6, 4],
  [-0.4, 31.6, 3],
  [0.4, 34.6, 1.9],
];
const ringlets = (c) => ({ back: hanging(RINGLETS, c, 0.7) });

module.exports = {
  tone: 'medium-light',
  hair: { kind: 'swept', colour: '#e87a9a', brow: '#b84a70', own: ringlets },
  gear: () => [gear.sunHat('#ffe3a0', '#6fbf7a', '#ff5c7c')],
  outfit: OUTFITS.dress,
  weapon: WEAPONS.watering,
  iris: ['#3a1230', '#d0507c'],
  lashes: 1,
  coat: '#6fbf7a',
  shirt: '#fff0dc',
  pants: '#ffe3d0',
  boots: '#b5674a',
  trim: '#fff4e0',
  glove: '#ffb84a',
  sleeve: '#fff4e0',
  neck: 'collar',
  neckColour: '#ff8aa4',

  // What the buttons of the skills show.
  icons: {
    bloom: 'hibiscus',
    garden: 'bouquet',
    thorns: 'thorny-vine/leaf',
  },
};
