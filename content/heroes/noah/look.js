// Blue spikes over a diver's mask, an orange vest, and a pump with a bottle of sea on top.
'use strict';
const gear = require('../../art/heroes/gear');
const { shaded } = require('../../art/heroes/hair');
const { OUTFITS } = require('../../art/heroes/outfits');
const { solid } = require('../../art/heroes/solids');
const { WEAPONS } = require('../../art/heroes/weapons');

const spikes = (c) => ({
  back: solid(
    'M3 17C-3.6 15 -5.4 9.4 -4.6 5.6C-1.8 7.4 0 6.8 1 5.4C-1.8 .8 0 -4.6 3.8 -6.6C4.4 -3.4 6.4 -2.4 8.2 -3.2C8.8 -7.6 12.6 -10.6 17.6 -10.4C15.6 -7.6 17 -5.8 19.2 -5.4C22.6 -8.6 28.2 -8.2 31 -5C27.8 -4 27.6 -1.8 28.6 0C32 .2 34.8 3.6 34.8 7.6C32.6 6 30.8 7.2 30.4 9C32.4 12 31.4 16 29.4 18Z',
    shaded(c, 0.35, 0.35),
    1.3,
  ),
});

module.exports = {
  tone: 'medium',
  hair: { kind: 'mop', colour: '#3aa0d8', own: spikes },
  gear: () => [gear.diver()],
  outfit: OUTFITS.vest,
  weapon: WEAPONS.soaker,
  mouth: 'grin',
  iris: ['#12284a', '#3a8ad8'],
  coat: '#ff7a3a',
  shirt: '#2f6fa8',
  pants: '#24588a',
  boots: '#ffd45c',
  trim: '#ffffff',
  glove: '#24588a',
  sleeve: '#2f6fa8',
  neck: 'none',

  // What the buttons of the skills show.
  icons: {
    heavy_water: 'droplet',
    tidal_wave: 'water-wave',
    whirlpool: 'cyclone',
  },
};
