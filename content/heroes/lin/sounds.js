// A breath over the mouth of a flute.
'use strict';
const { flame, whoosh } = require('../../sound/parts');
const { tone, air, knock, mix, room, series } = require('../../../tools/sound/synth');

exports.folder = 'lin_v1023';

exports.cues = {
  // A breath over the mouth of a flute.
  wind: {
    kind: 'shot', volume: -8, file: 'lin_v1023/lin_shot', delay: 0.12,
    make: () => mix(air([700, 1500, 900], 0.3, { q: 2.2, attack: 0.05 }),
      [0.01, tone([590, 660, 620], 0.26, { attack: 0.05 }), 0.35]),
  },
  lin_gust_hit: {
    kind: 'skillHit', volume: -12.7,
    make: () => mix(air([900, 2300, 800], 0.15, { q: 1.5, attack: 0.015 }), [0.01, knock('marimba', 494, 0.14), 0.4]),
  },
  lin_tornado_hit: {
    kind: 'skillHit', volume: -13.6,
    make: () => mix(air([500, 1500, 700], 0.18, { q: 1.7, attack: 0.03 }), [0.02, tone([240, 150], 0.1), 0.6]),
  },
  lin_autospell: {
    kind: 'skill', volume: -4.1, instead: 'saki_autospell',
    make: () => room(mix(series(4, 0.06, n => tone([587, 740, 880, 1175][n], 0.3, { attack: 0.03 })),
      [0, whoosh([800, 2200], 0.35, 2), 0.5]), 0.2, 0.4),
  },
  lin_gust: {
    kind: 'skill', volume: -6.9, instead: 'wind_cast',
    make: () => mix(air([600, 2100, 900], 0.55, { q: 1.8, attack: 0.12 }),
      [0.06, tone([494, 740, 587], 0.45, { attack: 0.1 }), 0.3], [0.12, flame(0.4), 0.35]),
  },
  lin_tornado: {
    kind: 'skill', volume: -6.5, instead: 'wind_cast',
    make: () => mix(air([260, 700, 420, 900, 380], 1.1, { q: 2.4, attack: 0.25, hold: 0.4 }),
      [0.05, tone([294, 440, 392, 494, 330], 1, { attack: 0.3, hold: 0.3, vibrato: [6, 0.02] }), 0.22],
      [0, tone([98, 131, 98], 1, { attack: 0.2, hold: 0.4 }), 0.25]),
  },
};
