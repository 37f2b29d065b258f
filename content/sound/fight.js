// What is heard in a fight and belongs to no single hero. Many of these also stand in for heroes without a sound of their own.
'use strict';
const { gun, punch, headshot, critical, combo, whoosh, boom, rise } = require('./parts');
const { tone, air, knock, pluck, drop, mix, room, low, series } = require('../../tools/sound/synth');

const shot = {
  m4a1_shot_1: () => gun({ pop: 190, puff: 2800 }),
  m4a1_shot_2: () => gun({ pop: 182, puff: 2500, snap: 0.35 }),
  m4a1_shot_3: () => gun({ pop: 200, puff: 3000, air: 0.42 }),
  sniper: () => room(gun({ pop: 150, time: 0.2, puff: 3600, thump: 62 }), 0.35, 0.6),
  suppressed: () => low(gun({ pop: 140, time: 0.13, puff: 1100, air: 0.8, snap: 0.1 }), 2600),
  minigun: () => gun({ pop: 260, time: 0.1, puff: 3400, snap: 0.4 }),
  deagle: () => room(gun({ pop: 128, time: 0.19, puff: 2200, thump: 58 }), 0.2, 0.35),
  glock: () => gun({ pop: 235, time: 0.1, puff: 2400, snap: 0.45 }),
  // Charlotte: a flick of the wrist, a thin blade.
  kunai: () => mix(air([1600, 3900, 2200], 0.13, { q: 1.8, attack: 0.02 }), [0.015, knock('glass', 1480, 0.14), 0.25]),
};

const hit = {
  headshot: () => headshot('marimba', 784),
  critical: () => critical('marimba', 587),
  combo: () => combo('marimba', 587),
};

const skillHit = {
  shuriken_hit: () => mix(punch(210, 0.07), [0, knock('glass', 1397, 0.14), 0.4]),
};

const skill = {
  throw: () => mix(whoosh([600, 1900, 900], 0.24), [0, tone([230, 320], 0.07), 0.25]),
  explosion: () => boom({}),
  airstrike: () => mix([0, tone([1250, 980, 560], 0.55, { wave: 'round', attack: 0.08, hold: 0.35 }), 0.2],
    [0.1, whoosh([500, 1800, 800], 0.5), 0.5], [0.5, boom({ pitch: 55, time: 0.8 }), 1]),
  flow_buff: () => mix(rise('marimba', [523, 659, 784, 1047]), [0, whoosh([500, 1700], 0.4), 0.25]),
  heal_cast: () => room(mix(rise('bell', [523, 659, 784], 0.09, 0.8),
    [0.02, tone([262, 392], 0.6, { attack: 0.15, hold: 0.1 }), 0.3]), 0.3, 0.5),
  shuriken_cast: () => mix(series(3, 0.07, n => whoosh([1300, 3200 + 300 * n, 1500], 0.1, 2)),
    [0.02, knock('glass', 1319, 0.3), 0.25]),
  plant_cast: () => mix(series(5, 0.07, n => tone([180 + 40 * n, 300 + 60 * n], 0.09, { wave: 'hollow' })),
    [0.3, rise('marimba', [587, 784, 988], 0.05), 0.6], [0, whoosh([400, 900], 0.3), 0.3]),
  thorn_cast: () => mix(whoosh([300, 800], 0.2), [0.1, series(5, 0.035, n => knock('bone', 360 + 60 * n, 0.1)), 0.8],
    [0.1, pluck(147, 0.4), 0.6]),
  water_cast: () => mix(series(6, 0.05, n => drop(260 + 45 * n, 0.1)), [0, whoosh([500, 1300, 700], 0.5, 1), 0.6]),
  wind_cast: () => mix(whoosh([400, 1500, 600], 0.6, 2),
    [0.05, tone([392, 523, 440], 0.5, { attack: 0.15, hold: 0.1 }), 0.25]),
};

module.exports = { shot, hit, skillHit, skill };
