// A yellow hard hat, overalls, and short hair that turns up below them.
'use strict';
const gear = require('../../art/heroes/gear');
const { shaded } = require('../../art/heroes/hair');
const { OUTFITS } = require('../../art/heroes/outfits');
const { solid } = require('../../art/heroes/solids');
const { WEAPONS } = require('../../art/heroes/weapons');

// What looks out below a helmet: short, thick, and turned up at the ends.
const bob = (c) => ({
  back: solid('M2.8 12C-1.8 16 -2.4 22 -3.6 26C-4.4 29.4 -1 31 3 30.6C6.4 30.2 8 29 8.4 27H24C24.4 29 26 30.2 29.4 30.6C33.4 31 36.8 29.4 36 26C34.8 22 34.2 16 29.6 12Z', shaded(c), 1.2),
});

module.exports = {
  tone: 'medium',
  hair: { kind: 'none', colour: '#7a3f34', brow: '#5a2f2a', own: bob },
  gear: () => [gear.hardHat('#ffc23d')],
  outfit: OUTFITS.overalls,
  weapon: WEAPONS.slugger,
  mouth: 'smile',
  lashes: 1,
  coat: '#4f74b0',
  shirt: '#ff9a4e',
  pants: '#4f74b0',
  boots: '#7a4a3a',
  glove: '#ffc23d',
  sleeve: '#ff9a4e',
  neck: 'collar',
  neckColour: '#ff9a4e',

  // What the buttons of the skills show.
  icons: {
    echo: 'sound-waves/sky',
    turret: 'sentry-gun/teal',
    fire_zone: 'fire',
  },
};
