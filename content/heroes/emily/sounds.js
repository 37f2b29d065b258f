// Small and quick, almost a typewriter. Her bells are clean.
'use strict';
const { clack, critical, gun, headshot, rise } = require('../../sound/parts');
const { tone, knock, drop, mix, room, series } = require('../../../tools/sound/synth');

exports.folder = 'emily_v7';

exports.cues = {
  // Small and quick, almost a typewriter.
  emily_shot: {
    kind: 'shot', volume: -10, instead: 'minigun', pitch: 0.04,
    make: () => gun({ pop: 330, time: 0.085, puff: 3600, snap: 0.5, wave: 'hollow' }),
  },
  emily_reload: {
    kind: 'reload', volume: -8,
    make: () => mix(series(5, 0.055, n => clack(980 + 70 * n, 0.045)), [0.34, clack(700, 0.1), 1.2]),
  },
  emily_critical: {
    kind: 'hit', volume: -8, instead: 'critical',
    make: () => critical('bell', 988),
  },
  emily_headshot: {
    kind: 'hit', volume: -8, instead: 'headshot',
    make: () => headshot('bell', 1319),
  },
  emily_heal: {
    kind: 'skill', volume: -3.5, instead: 'heal_cast',
    make: () => room(mix(series(3, 0.06, n => drop(400 + 120 * n, 0.08)),
      [0.16, rise('bell', [659, 831, 988, 1319], 0.08, 0.8), 0.7]), 0.25, 0.5),
  },
  emily_rage: {
    kind: 'skill', volume: -7.9, instead: 'flow_buff',
    make: () => mix(rise('marimba', [330, 415, 494, 659, 831], 0.045, 0.3),
      [0, tone([110, 330], 0.32, { wave: 'reed', attack: 0.1, hold: 0.08 }), 0.4], [0.22, knock('bell', 1319, 0.5), 0.4]),
  },
};
