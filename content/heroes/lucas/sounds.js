// The string, then the arrow. All of it is wood.
'use strict';
const { combo, critical, headshot, rise, whoosh } = require('../../sound/parts');
const { air, knock, pluck, mix, series, between } = require('../../../tools/sound/synth');

exports.folder = 'lucas_v1011';

exports.cues = {
  // The string, then the arrow.
  arrow: {
    kind: 'shot', volume: -3, file: 'arrow',
    make: () => mix(pluck(165, 0.22, { damp: 0.75 }), [0, knock('wood', 330, 0.05), 0.5],
      [0.02, air([1000, 2100, 1200], 0.24, { q: 2, attack: 0.05, hold: 0.03 }), 1.1]),
  },
  lucas_combo: {
    kind: 'hit', volume: -7, instead: 'critical',
    make: () => mix(combo('wood', 466), [0, pluck(233, 0.25), 0.4], [0.1, pluck(466, 0.25), 0.4]),
  },
  lucas_critical: {
    kind: 'hit', volume: -7, instead: 'critical',
    make: () => mix(critical('wood', 466), [0, pluck(233, 0.2), 0.4]),
  },
  lucas_headshot: {
    kind: 'hit', volume: -3.2, instead: 'headshot',
    make: () => mix(headshot('wood', 622), [0, pluck(311, 0.2), 0.4]),
  },
  lucas_rain_hit: {
    kind: 'skillHit', volume: -2.1, instead: 'arrow',
    make: () => mix(knock('wood', 280, 0.09), [0, air([2600, 900], 0.06), 0.5],
      [0.01, pluck(140, 0.14, { damp: 0.9 }), 0.5]),
  },
  arrow_rain: {
    kind: 'skill', volume: -7, file: 'arrow_rain', delay: 0.4,
    make: () => mix(series(4, 0.05, n => pluck(150 + 18 * n, 0.2, { damp: 0.8 })),
      [0.08, whoosh([900, 2600, 1500], 0.5, 2), 0.55],
      [0.5, series(7, 0.055, () => whoosh([3200, between(1100, 1500)], 0.16, 3)), 0.35]),
  },
  arrow_skill: {
    kind: 'skill', volume: -7, file: 'arrow_skill', delay: 0.1,
    make: () => mix([0, air([500, 900, 1500], 0.3, { q: 4, attack: 0.2 }), 0.4],
      [0.24, pluck(196, 0.35, { damp: 0.5 }), 0.9],
      [0.26, rise('wood', [392, 494, 587, 784], 0.05, 0.2), 0.5]),
  },
};
