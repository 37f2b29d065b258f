// Rockets that leave their tube, and iron.
'use strict';
const { clack, critical, gun, headshot, slide } = require('../../sound/parts');
const { tone, air, knock, mix } = require('../../../tools/sound/synth');

exports.folder = 'steve_v1011';

exports.cues = {
  // A rocket leaves its tube.
  steve_shot: {
    kind: 'shot', volume: -3,
    make: () => mix(gun({ pop: 84, time: 0.22, puff: 900, air: 0.8, thump: 48 }),
      [0.03, air([700, 1900, 900, 400], 0.5, { q: 0.9, attack: 0.07, hold: 0.1, fall: 0.6 }), 1.1]),
  },
  steve_reload: {
    kind: 'reload', volume: 0,
    make: () => mix(slide(500, 1200, 0.25), [0.22, knock('metal', 210, 0.3, { soft: 0.9 }), 0.8],
      [0.42, clack(400, 0.16), 1.2]),
  },
  steve_critical: {
    kind: 'hit', volume: -11, instead: 'critical',
    make: () => mix(critical('metal', 196), [0, tone([140, 50], 0.3), 0.7]),
  },
  steve_headshot: {
    kind: 'hit', volume: -8, instead: 'headshot',
    make: () => mix(headshot('metal', 262), [0, tone([160, 60], 0.25), 0.6]),
  },
};
