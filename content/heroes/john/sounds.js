// A heavy pistol with a ring of brass.
'use strict';
const { boom, clack, critical, gun, headshot, rise, whoosh } = require('../../sound/parts');
const { tone, air, knock, mix, series } = require('../../../tools/sound/synth');

exports.folder = 'john_v1010';

exports.cues = {
  // A heavy pistol with a ring of brass.
  john_shot: {
    kind: 'shot', volume: -6, instead: 'deagle',
    make: () => mix(gun({ pop: 122, time: 0.17, puff: 2300, thump: 60, snap: 0.4 }),
      [0.012, knock('bell', 1180, 0.28), 0.11]),
  },
  john_reload: {
    kind: 'reload', volume: -8,
    make: () => mix(series(6, n => 0.004 * n * n + 0.04 * n, () => knock('tin', 1250, 0.05)),
      [0.46, clack(540, 0.14), 1.5]),
  },
  john_critical: {
    kind: 'hit', volume: -8, instead: 'critical',
    make: () => critical('metal', 330),
  },
  john_headshot: {
    kind: 'hit', volume: -8, instead: 'headshot',
    make: () => headshot('metal', 440),
  },
  john_airstrike: {
    kind: 'skill', volume: -9, instead: 'airstrike',
    make: () => mix([0, air([180, 420, 900, 500, 220], 1.3, { q: 1.2, attack: 0.5, hold: 0.3 }), 0.9],
      [0.1, tone([110, 150, 95], 1.1, { wave: 'reed', attack: 0.4, hold: 0.3 }), 0.3],
      [0.75, boom({ pitch: 52, time: 0.8 }), 1], [0.98, boom({ pitch: 60, time: 0.7 }), 0.8]),
  },
  john_magazine: {
    kind: 'skill', volume: -8, instead: 'equip', delay: 0.26,
    make: () => mix([0, whoosh([700, 2100], 0.14), 0.6], [0.11, knock('tin', 500, 0.14), 1],
      [0.12, tone([160, 90], 0.1), 0.8],
      [0.2, rise('bell', [784, 1175], 0.08), 0.4]),
  },
};
