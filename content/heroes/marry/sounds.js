// A slug through a thick barrel, "thoomp", and whatever a workshop has lying about.
'use strict';
const { clack, flame, gun } = require('../../sound/parts');
const { tone, air, knock, drop, mix, warm, low, series } = require('../../../tools/sound/synth');

exports.folder = 'marry_v1010';

exports.cues = {
  // A slug through a thick barrel, "thoomp".
  marry_shot: {
    kind: 'shot', volume: -8, instead: 'suppressed', pitch: 0.04,
    make: () => mix(low(gun({ pop: 108, time: 0.18, puff: 800, air: 0.7, thump: 64, snap: 0 }), 1900),
      [0, drop(210, 0.11), 0.5]),
  },
  marry_turret_gun: {
    kind: 'shot', volume: -11.6, pitch: 0.04, bus: 'Skill',
    make: () => mix(tone([900, 420, 300], 0.13, { wave: 'hollow' }), [0, air([3000, 1200], 0.06), 0.3]),
  },
  marry_reload: {
    kind: 'reload', volume: -8,
    make: () => mix([0, low(clack(380, 0.16), 1800), 1], [0.15, drop(190, 0.14), 0.7], [0.36, clack(460, 0.14), 1]),
  },
  marry_fire_hit: {
    kind: 'skillHit', volume: -18.6, gap: 100,
    make: () => warm(mix(air([1400, 600], 0.2, { q: 0.8, attack: 0.01, hold: 0.05 }),
      [0, tone([220, 130], 0.12, { hold: 0.03 }), 0.6]), 2),
  },
  marry_fire_ground: {
    kind: 'skill', volume: -3, instead: 'magic_fire',
    make: () => mix(knock('glass', 880, 0.2), [0.03, knock('glass', 1245, 0.15), 0.6], [0.05, flame(0.9), 1.1]),
  },
  marry_turret_land: {
    kind: 'skill', volume: -8.3,
    make: () => mix(tone([150, 62], 0.2, { wave: 'round' }), [0, knock('metal', 240, 0.25, { soft: 0.8 }), 0.5],
      [0.14, series(3, 0.07, n => knock('tin', 620 + 120 * n, 0.06)), 0.5],
      [0.38, tone([523, 784], 0.12, { wave: 'hollow' }), 0.3]),
  },
};
