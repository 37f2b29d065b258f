// Seed pods that burst open.
'use strict';
const { critical, gun, headshot } = require('../../sound/parts');
const { tone, air, knock, pluck, mix } = require('../../../tools/sound/synth');

exports.folder = 'rose_v1011';

exports.cues = {
  rose_flower_shot: {
    kind: 'shot', volume: -2,
    make: () => mix(tone([420, 880], 0.09, { attack: 0.005 }), [0.03, pluck(784, 0.22, { damp: 0.7 }), 0.6],
      [0.02, air([1200, 2600], 0.12), 0.25]),
  },
  // A seed pod that bursts open.
  rose_shot: {
    kind: 'shot', volume: -5, instead: 'glock',
    make: () => mix(gun({ pop: 250, time: 0.08, puff: 1700, air: 0.3 }), [0.004, pluck(523, 0.2, { damp: 0.8 }), 0.5]),
  },
  rose_turret_shot: {
    kind: 'shot', volume: -3.3, pitch: 0.08, bus: 'Skill',
    make: () => mix(tone([300, 660], 0.07, { wave: 'hollow' }), [0.01, air([2200, 900], 0.08), 0.3]),
  },
  rose_critical: {
    kind: 'hit', volume: -11.6, instead: 'critical',
    make: () => mix(critical('marimba', 784), [0.05, pluck(784, 0.3), 0.4]),
  },
  rose_headshot: {
    kind: 'hit', volume: -10, instead: 'headshot',
    make: () => mix(headshot('marimba', 1047), [0.05, pluck(1047, 0.3), 0.4]),
  },
  rose_thorn_hit: {
    kind: 'skillHit', volume: -4.4, pitch: 0.08,
    make: () => mix(knock('bone', 520, 0.08), [0, pluck(392, 0.14, { damp: 0.9 }), 0.6],
      [0, air([2600, 1400], 0.04), 0.4]),
  },
};
