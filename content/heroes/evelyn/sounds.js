// Air, glass and bubbles.
'use strict';
const { boom, clack, rise, whoosh } = require('../../sound/parts');
const { tone, air, knock, drop, mix, series, between } = require('../../../tools/sound/synth');

exports.folder = 'evelyn_v1011';

exports.cues = {
  // An air gun with a glass needle.
  syringe: {
    kind: 'shot', volume: -4, file: 'evelyn_v1011/evelyn_shot',
    make: () => mix(air([3200, 1300], 0.1, { q: 1.1, attack: 0.003 }), [0, tone([520, 260], 0.08), 0.7],
      [0.025, knock('glass', 1760, 0.16), 0.22]),
  },
  evelyn_reload: {
    kind: 'reload', volume: -2.4,
    make: () => mix(series(4, 0.075, n => drop(430 + 90 * n, 0.07)), [0.34, knock('glass', 1319, 0.25), 0.6],
      [0.4, clack(900), 0.5]),
  },
  evelyn_poison_hit: {
    kind: 'skillHit', volume: -7.9, pitch: 0.08, gap: 100,
    make: () => series(3, 0.045, n => drop([310, 250, 370][n], 0.08)),
  },
  evelyn_buff: {
    kind: 'skill', volume: -8, instead: 'flow_buff',
    make: () => mix(series(4, 0.055, n => drop(330 + 110 * n, 0.08)),
      [0.2, rise('glass', [880, 1109, 1319], 0.06, 0.5), 0.6]),
  },
  evelyn_signal: {
    kind: 'skill', volume: -6.5, instead: 'airstrike',
    make: () => mix(series(2, 0.13, n => tone([880, 1175][n], 0.1, { wave: 'hollow', attack: 0.006, hold: 0.04 })),
      [0.3, whoosh([600, 2300, 1200], 0.5, 2), 0.6]),
  },
  evelyn_toxin_burst: {
    kind: 'skill', volume: -1.2,
    make: () => mix(boom({ pitch: 80, time: 0.4, dust: 700 }),
      [0.08, series(8, 0.055, () => drop(between(220, 520), 0.1)), 0.6]),
  },
};
