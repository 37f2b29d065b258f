// One long shot that rolls over the hills, and bells far away.
'use strict';
const { clack, combo, critical, gun, headshot, slide, whoosh } = require('../../sound/parts');
const { tone, air, knock, mix, room, series } = require('../../../tools/sound/synth');

exports.folder = 'kenny_v1010';

exports.cues = {
  // One long shot that rolls over the hills.
  kenny_shot: {
    kind: 'shot', volume: -6, instead: 'sniper', pitch: 0.04,
    make: () => room(mix(gun({ pop: 168, time: 0.17, puff: 4200, air: 0.8, thump: 66 }),
      [0.01, tone([2100, 900], 0.3, { attack: 0.004 }), 0.1]), 0.5, 0.75),
  },
  kenny_reload: {
    kind: 'reload', volume: -8,
    make: () => mix([0, clack(880), 0.8], [0.08, slide(1500, 800, 0.16), 0.5], [0.3, slide(800, 1700, 0.12), 0.5],
      [0.41, clack(690, 0.12), 1.1]),
  },
  kenny_combo: {
    kind: 'hit', volume: -6, instead: 'critical',
    make: () => room(combo('bell', 523), 0.25, 0.5),
  },
  kenny_critical: {
    kind: 'hit', volume: -8, instead: 'critical',
    make: () => room(critical('bell', 523), 0.3, 0.5),
  },
  kenny_headshot: {
    kind: 'hit', volume: -8, instead: 'headshot',
    make: () => room(headshot('bell', 698), 0.3, 0.5),
  },
  kenny_blackhole: {
    kind: 'skill', volume: -10.1, instead: 'explosion',
    make: () => room(mix(tone([330, 120, 78], 1.1, { wave: 'round', vibrato: [7, 0.05], attack: 0.12, hold: 0.5 }),
      [0, air([2600, 500, 140], 1.1, { q: 2, attack: 0.3, hold: 0.4 }), 0.6],
      [0.9, tone([95, 55], 0.5), 0.9]), 0.2, 0.5),
  },
  kenny_tracer: {
    kind: 'skill', volume: -6.8, instead: 'flow_buff',
    make: () => mix(series(3, 0.1, n => tone([1047, 1047, 1319][n], 0.09, { wave: 'hollow', attack: 0.005 })),
      [0.3, knock('bell', 1568, 0.5), 0.5], [0, whoosh([900, 2400], 0.3, 3), 0.3]),
  },
};
