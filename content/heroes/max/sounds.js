// A wide boom with the pump after it. His skills growl.
'use strict';
const { boom, clack, critical, gun, headshot, rise, slide, whoosh } = require('../../sound/parts');
const { tone, knock, mix, room } = require('../../../tools/sound/synth');

exports.folder = 'max_v1010';

exports.cues = {
  // A shotgun; a wide boom, and the pump after it.
  max_shot: {
    kind: 'shot', volume: -8, pitch: 0.04,
    make: () => mix(room(gun({ pop: 98, time: 0.24, puff: 1500, air: 1, thump: 50 }), 0.18, 0.3),
      [0.25, clack(640), 0.16], [0.34, clack(820), 0.16]),
  },
  max_reload: {
    kind: 'reload', volume: -8,
    make: () => mix([0, clack(520, 0.1), 1], [0.16, clack(560, 0.1), 1], [0.38, slide(700, 1500, 0.12), 0.5],
      [0.46, clack(430, 0.14), 1.3]),
  },
  max_critical: {
    kind: 'hit', volume: -8, instead: 'critical',
    make: () => critical('skin', 220),
  },
  max_headshot: {
    kind: 'hit', volume: -8, instead: 'headshot',
    make: () => headshot('skin', 294),
  },
  max_flashbang: {
    kind: 'skill', volume: -10.7, instead: 'explosion',
    make: () => mix(boom({ pitch: 95, time: 0.28, dust: 2200 }), [0.03, tone(2093, 0.8, { attack: 0.02 }), 0.14],
      [0.03, tone(2637, 0.7, { attack: 0.02 }), 0.07]),
  },
  max_overdrive: {
    kind: 'skill', volume: -5, instead: 'flow_buff',
    make: () => mix(tone([98, 131, 220, 175], 0.75, { wave: 'reed', vibrato: [24, 0.06], attack: 0.08, hold: 0.3 }),
      [0.4, rise('skin', [147, 196, 294], 0.07, 0.3), 1], [0, whoosh([300, 1300], 0.5), 0.35]),
  },
  max_toss: {
    kind: 'skill', volume: -3, instead: 'throw',
    make: () => mix(knock('tin', 980, 0.07), [0.05, whoosh([500, 1500, 700], 0.28), 0.8]),
  },
};
