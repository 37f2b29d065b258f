// A pink bunny hood, braids tied with gold, and a golden gun.
'use strict';
const gear = require('../../art/heroes/gear');
const { hanging } = require('../../art/heroes/hair');
const { OUTFITS } = require('../../art/heroes/outfits');
const { ball } = require('../../art/heroes/solids');
const { WEAPONS } = require('../../art/heroes/weapons');

const BRAIDS = [
  [4.8, 26.4, 3],
  [3.4, 30.4, 3.3],
  [1.6, 34.8, 3.2],
  [0.4, 39, 2.9],
  [-0.2, 45.4, 2.2],
];
const braids = (c, tie) => ({
  back: hanging(BRAIDS, c, 0.86) + ball(0, 42.6, 1.7, tie, 0.4) + ball(32.4, 42.6, 1.7, tie, 0.4),
});

module.exports = {
  tone: 'light',
  hair: { kind: 'side', colour: '#a8623e', own: (c) => braids(c, '#ffd45c') },
  gear: () => [gear.bunny('#ff9ac0', '#fff0f4')],
  outfit: OUTFITS.jacket,
  weapon: WEAPONS.golden,
  mouth: 'smile',
  iris: ['#3a1a2a', '#e0607a'],
  lashes: 1,
  cheeks: 0.6,
  coat: '#ff9ac0',
  pants: '#fff0e4',
  boots: '#ffc23d',
  glove: '#ffd45c',
  trim2: '#ffd45c',
  neck: 'collar',
  neckColour: '#fff0f4',

  // What the buttons of the skills show.
  icons: {
    showstopper: 'glowing-star',
    golden_rounds: 'bullets/gold',
    guard: 'round-shield/gold',
  },
};
