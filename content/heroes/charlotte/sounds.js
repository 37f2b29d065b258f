// Blades: a flick of the wrist, and glass.
'use strict';
const { clack, combo, critical, headshot, punch, rise, slide, whoosh } = require('../../sound/parts');
const { RATE, tone, air, knock, mix, room, low, series } = require('../../../tools/sound/synth');

/** The blade that whirls on until it is told to stop. Everything in it turns a whole number of times, so
    its end is its beginning. */
function spin() {
  const length = RATE * 1.2, turns = 12, out = new Float32Array(length);
  const noise = low(air(2400, 2.6, { q: 1.3, attack: 0.01, hold: 2.5 }), 5000);
  const blend = RATE * 0.3;
  for (let i = 0; i < length; i++) {
    // The noise runs on past the end, and that rest fades over the start.
    const fade = Math.min(1, i / blend), rest = Math.sqrt(1 - fade);
    const breath = Math.sqrt(fade) * noise[4000 + i] + rest * noise[4000 + length + i];
    const turn = 0.5 + 0.5 * Math.sin(2 * Math.PI * turns * i / length);
    out[i] = breath * (0.25 + 0.75 * turn * turn)
      + 0.12 * Math.sin(2 * Math.PI * 1056 * i / length) * turn + 0.08 * Math.sin(2 * Math.PI * 264 * i / length) * turn;
  }
  return out;
}

exports.folder = 'charlotte_v1008';

exports.cues = {
  charlotte_shot: {
    kind: 'shot', volume: -8, instead: 'kunai',
    make: () => mix(air([1400, 4200, 1800], 0.15, { q: 2, attack: 0.025 }), [0, tone([310, 190], 0.06), 0.5],
      [0.03, knock('glass', 1865, 0.2), 0.28]),
  },
  charlotte_reload_draw: {
    kind: 'reload', volume: -8,
    make: () => mix(slide(1300, 4300, 0.24), [0.08, knock('glass', 2093, 0.4), 0.3]),
  },
  charlotte_reload_ready: {
    kind: 'reload', volume: -3,
    make: () => mix(clack(1150, 0.06), [0.03, knock('glass', 1568, 0.4), 0.5],
      [0.09, knock('glass', 2349, 0.4), 0.35]),
  },
  charlotte_combo: {
    kind: 'hit', volume: -8, instead: 'combo',
    make: () => combo('glass', 880),
  },
  charlotte_critical: {
    kind: 'hit', volume: -8, instead: 'critical',
    make: () => critical('glass', 880),
  },
  charlotte_headshot: {
    kind: 'hit', volume: -8, instead: 'headshot',
    make: () => headshot('glass', 1175),
  },
  charlotte_shuriken_slice: {
    kind: 'skillHit', volume: -9.5, instead: 'shuriken_hit', pitch: 0.08,
    make: () => mix(air([1800, 4600, 2400], 0.09, { q: 1.6, attack: 0.012 }),
      [0.02, knock('glass', 1760, 0.12), 0.3], [0.02, punch(240, 0.05), 0.4]),
  },
  charlotte_skill_flow: {
    kind: 'skill', volume: -8, instead: 'flow_buff',
    make: () => room(mix(rise('glass', [587, 880, 1175, 1480], 0.075, 0.7),
      [0, whoosh([600, 2600, 1400], 0.5, 2), 0.35]), 0.25, 0.4),
  },
  charlotte_skill_shuriken: {
    kind: 'skill', volume: -6, instead: 'shuriken_cast',
    make: () => mix(whoosh([900, 3800, 1700], 0.34, 2),
      [0.05, series(4, 0.05, n => knock('glass', 1175 * (1 + n / 8), 0.25)), 0.3], [0.02, tone([150, 240], 0.12), 0.4]),
  },
  charlotte_shuriken_spin_loop: {
    kind: 'loop', volume: -2,
    make: spin,
  },
};
