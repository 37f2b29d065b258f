// Voices an octave apart, fire and sparks.
'use strict';
const { flame, rise, spark, whoosh } = require('../../sound/parts');
const { tone, knock, mix, warm, room } = require('../../../tools/sound/synth');

exports.folder = 'saki_v1010';

exports.cues = {
  // A warm beam, two voices an octave apart. It is played very softly, so it fills all the room that it has.
  laser: {
    kind: 'shot', volume: -24, file: 'laser',
    make: () => warm(mix(tone([1050, 700, 560], 0.2, { wave: 'round', hold: 0.12 }),
      [0, tone([525, 350, 280], 0.2, { wave: 'round', hold: 0.12 }), 0.4]), 1.5),
  },
  saki_hit: {
    kind: 'skillHit', volume: -5.4,
    make: () => mix(tone([900, 520], 0.1, { wave: 'round', ring: [1.5, 0.8] }), [0.01, knock('bell', 1047, 0.2), 0.35]),
  },
  magic_chain: {
    kind: 'skill', volume: -12, file: 'magic_chain',
    make: () => spark(420, 0.36),
  },
  magic_fire: {
    kind: 'skill', volume: -7, file: 'magic_fire',
    make: () => mix(whoosh([450, 1400], 0.16), [0.1, flame(0.6), 1]),
  },
  saki_autospell: {
    kind: 'skill', volume: -2.1,
    make: () => room(mix(rise('bell', [784, 988, 1175, 1568], 0.05, 0.5),
      [0, tone([392, 784], 0.3, { attack: 0.1 }), 0.3]), 0.2, 0.4),
  },
};
