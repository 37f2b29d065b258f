// Buns with ribbons, a robe as pale as the sky, and a fan.
'use strict';
const gear = require('../../art/heroes/gear');
const { shaded } = require('../../art/heroes/hair');
const { OUTFITS } = require('../../art/heroes/outfits');
const { solid, ball } = require('../../art/heroes/solids');
const { WEAPONS } = require('../../art/heroes/weapons');

const ribbons = (c) =>
  solid('M0 7C-5 11 -3.6 18 -7.6 24C-5 23.8 -3.8 24.6 -3 26.6C0 20 1.4 14 3.4 9Z', c, 0.8) +
  solid('M32.4 7C37 11 35.6 18 39.6 24C37 23.8 35.8 24.6 35 26.6C32.4 20 31 14 29 9Z', c, 0.8);
const buns = (c) => ({
  back: ball(4.2, 4, 6, shaded(c), 1.2) + ball(28, 4, 6, shaded(c), 1.2) + ribbons('#ff8a9a'),
  front: gear.band('M1.8 8.2Q5 9.6 8 7.4M24.4 7.4Q27.4 9.6 30.4 8.2', 1.5, '#ff8a9a', 0.3),
});

module.exports = {
  broad: 0.94,
  tone: 'light',
  hair: { kind: 'side', colour: '#3a5a78', own: buns },
  gear: () => [],
  outfit: OUTFITS.robe,
  weapon: WEAPONS.fan,
  mouth: 'calm',
  iris: ['#12304a', '#4fb0d8'],
  lashes: 1,
  coat: '#eafcff',
  shirt: '#ff8a9a',
  pants: '#7fc0d0',
  boots: '#ff8a9a',
  trim: '#6fd0dc',
  glove: '#f7cdb0',
  sleeve: '#eafcff',
  neck: 'collar',
  neckColour: '#6fd0dc',

  standing: 'assets/art_v0858/portraits/lin_base.png', // where the full figure lies in the package

  // What the buttons of the skills show.
  icons: {
    turning_wind: 'wind-face',
    tornado: 'tornado',
    fire_gust: 'fire-wave/coral',
  },
};
