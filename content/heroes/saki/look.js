// A witch: a violet robe, a hat with a gold band, a wand.
'use strict';
const gear = require('../../art/heroes/gear');
const { OUTFITS } = require('../../art/heroes/outfits');
const { WEAPONS } = require('../../art/heroes/weapons');

module.exports = {
  tone: 'light',
  hair: { kind: 'long', colour: '#b58cf0', brow: '#7a52b8' },
  gear: () => [gear.witch('#5a3fa0', '#ffb84a')],
  outfit: OUTFITS.robe,
  weapon: WEAPONS.wand,
  iris: ['#2a1254', '#9b5cff'],
  lashes: 1,
  coat: '#6f4fc0',
  shirt: '#fff0dc',
  pants: '#4a3680',
  boots: '#4a3680',
  trim: '#ffb84a',
  glove: '#f7cdb0',
  sleeve: '#6f4fc0',
  neck: 'collar',
  neckColour: '#ffb84a',
  cape: '#4a3680',

  // What the buttons of the skills show.
  icons: {
    spellheart: 'heart-with-arrow',
    meteors: 'comet',
    chain_lightning: 'chain-lightning/sky',
  },
};
