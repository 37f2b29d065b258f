// A heavy gun with small bright bells, as on a stage.
'use strict';
const { clack, gun, rise } = require('../../sound/parts');
const { tone, knock, mix, room, series } = require('../../../tools/sound/synth');

exports.folder = 'joy_v1011';

exports.cues = {
  ak47: {
    kind: 'shot', volume: -8, file: 'v0748/ak47',
    make: () => mix(gun({ pop: 150, time: 0.13, puff: 1900, thump: 72, wave: 'hollow' }),
      [0.012, knock('wood', 410, 0.09), 0.45]),
  },
  joy_reload: {
    kind: 'reload', volume: 0,
    make: () => mix([0, clack(560, 0.1), 1], [0.14, knock('wood', 300, 0.12), 0.9], [0.33, clack(740, 0.08), 0.8],
      [0.41, clack(500, 0.12), 1.1]),
  },
  joy_gold: {
    kind: 'skill', volume: -6.6, instead: 'flow_buff',
    make: () => room(mix(rise('bell', [988, 1319, 1568, 1976], 0.05, 0.6),
      [0, series(3, 0.06, n => knock('metal', 1200 + 150 * n, 0.12)), 0.2], [0, tone([165, 330], 0.3, { attack: 0.08 }), 0.4]),
      0.2, 0.4),
  },
  joy_guard: {
    kind: 'skill', volume: -7.9, instead: 'heal_cast',
    make: () => mix(tone([196, 262], 0.7, { wave: 'round', attack: 0.08, hold: 0.25 }),
      [0.02, knock('metal', 392, 0.7, { soft: 0.9 }), 0.5], [0.08, knock('bell', 784, 0.7), 0.4]),
  },
};
