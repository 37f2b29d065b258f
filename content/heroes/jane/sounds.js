// A light, dry rifle that one can hear all day, and tin.
'use strict';
const { boom, clack, critical, gun, headshot, rise, slide, whoosh } = require('../../sound/parts');
const { knock, mix } = require('../../../tools/sound/synth');

exports.folder = 'jane_v1008';

exports.cues = {
  // A light, dry rifle that one can hear all day.
  jane_shot: {
    kind: 'shot', volume: -8, instead: 'rifle', pitch: 0.04, gap: 45,
    make: () => mix(gun({ pop: 215, time: 0.1, puff: 3100, snap: 0.3 }),
      [0.016, knock('tin', 1500, 0.05, { soft: 0.8 }), 0.12]),
  },
  jane_reload_drop: {
    kind: 'reload', volume: -9,
    make: () => mix(knock('tin', 420, 0.12), [0.07, knock('tin', 470, 0.09), 0.45],
      [0.115, knock('tin', 510, 0.06), 0.2]),
  },
  jane_reload_in: {
    kind: 'reload', volume: -9,
    make: () => mix([0, slide(900, 1900, 0.1), 0.4], [0.09, clack(620, 0.1), 1], [0.24, clack(980), 0.7]),
  },
  jane_reload_out: {
    kind: 'reload', volume: -9,
    make: () => mix(clack(760), [0.05, slide(1800, 900, 0.12), 0.4]),
  },
  jane_critical: {
    kind: 'hit', volume: -8, instead: 'critical',
    make: () => critical('tin', 659),
  },
  jane_headshot: {
    kind: 'hit', volume: -8, instead: 'headshot',
    make: () => headshot('tin', 880),
  },
  jane_buff: {
    kind: 'skill', volume: -8.5, instead: 'flow_buff',
    make: () => mix(rise('tin', [440, 554, 659, 880], 0.055, 0.3), [0, whoosh([700, 2200], 0.3), 0.35],
      [0.17, knock('marimba', 880, 0.5), 0.6]),
  },
  jane_grenade: {
    kind: 'skill', volume: -15.2, instead: 'explosion',
    make: () => boom({ pitch: 70, time: 0.55, dust: 1100 }),
  },
};
