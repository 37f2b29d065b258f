// Water, in drops and in waves.
'use strict';
const { tone, air, drop, mix, series, between } = require('../../../tools/sound/synth');

exports.folder = 'noah_v1011';

exports.cues = {
  // A jet of water, plop.
  noah_shot: {
    kind: 'shot', volume: -6,
    make: () => mix(drop(260, 0.13), [0.03, drop(420, 0.08), 0.5],
      [0, air([900, 2200, 1100], 0.2, { attack: 0.02 }), 0.45]),
  },
  noah_wave: {
    kind: 'skill', volume: -6.5,
    make: () => mix(air([260, 800, 1500, 700, 300], 1.1, { q: 0.8, attack: 0.4, hold: 0.1 }),
      [0.25, series(9, 0.06, () => drop(between(240, 560), 0.1)), 0.3], [0.1, tone([80, 120, 70], 0.8, { attack: 0.3 }), 0.25]),
  },
  noah_whirlpool: {
    kind: 'skill', volume: 0.6,
    make: () => mix(air([300, 900, 400, 1000, 350, 700, 250], 1.4, { q: 1.6, attack: 0.2, hold: 0.7 }),
      [0.1, series(12, 0.1, n => drop(320 + 140 * Math.sin(n), 0.12)), 0.45],
      [0, tone([120, 85, 110, 70], 1.3, { attack: 0.2, hold: 0.6 }), 0.2]),
  },
};
