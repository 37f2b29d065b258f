// What the sounds of the fight are made of: toy guns, blows, throws and spells, for heroes to be put together from.
'use strict';
const { tone, air, knock, mix, warm, room, series, between } = require('../../tools/sound/synth');

/** A pop gun. `pop` is the pitch of the barrel, `puff` the brightness of the air behind it, `thump` the
    weight in the stomach, `snap` the hammer. */
function gun({ pop, time = 0.12, puff = 2600, air: blow = 0.5, thump = 0, snap = 0.25, wave = 'round' }) {
  return warm(mix(
    tone([pop * 3, pop * 1.2, pop * 0.7], time, { wave, attack: 0.001 }),
    [0, air([puff, puff * 0.5, puff * 0.16], time * 1.3, { q: 0.6, attack: 0.001 }), blow],
    [0, knock('wood', pop * 5, 0.03, { soft: 0.2 }), snap],
    [0.002, tone([thump * 2 || 40, thump || 40], time * 1.8), thump ? 0.8 : 0],
  ), 0.8);
}

const clack = (pitch, time = 0.07) => mix(knock('tin', pitch, time, { soft: 0.7 }),
  [0.004, knock('wood', pitch / 2, time), 0.7]);
const slide = (from, to, time) => air([from, to], time, { q: 1.6, attack: time * 0.4 });

const punch = (pitch, time = 0.12) => warm(mix(tone([pitch * 2.4, pitch, pitch * 0.8], time, { wave: 'round' }),
  [0, air([2200, 700], 0.05, { q: 0.6 }), 0.5]), 0.8);

const headshot = (material, note) => mix(punch(170, 0.08), [0.004, knock(material, note, 0.26), 0.6],
  [0.055, knock(material, note * 1.5, 0.34), 0.55]);

const critical = (material, note) => mix(punch(105, 0.16), [0.012, knock(material, note, 0.3), 0.45],
  [0.045, knock(material, note * 1.26, 0.3), 0.3], [0.08, knock(material, note * 1.5, 0.4), 0.3]);

const combo = (material, note) => room(mix(critical(material, note), [0.11, knock(material, note * 2, 0.5), 0.45],
  [0.15, knock(material, note * 2.52, 0.5), 0.25]), 0.15, 0.3);

const whoosh = (pitches, time, q = 1.4) => air(pitches, time, { q, attack: time * 0.35 });

/** A soft toy explosion: a deep thump, a cloud of dust, a few pebbles. */
const boom = ({ pitch = 62, time = 0.6, dust = 900 }) => warm(mix(
  tone([pitch * 3, pitch * 1.3, pitch * 0.8], time * 0.8, { wave: 'round', attack: 0.003 }),
  [0, air([dust * 2.4, dust, dust * 0.25], time, { q: 0.5, attack: 0.004 }), 0.9],
  [0.06, series(5, n => 0.05 * n * (1 + 0.3 * n / 5), () => knock('wood', between(240, 520), 0.05)), 0.12],
), 1);

/** A rising figure of struck notes: buffs and blessings. */
const rise = (material, notes, gap = 0.06, time = 0.5) => series(notes.length, gap, n => knock(material, notes[n], time));

/** Fire that catches: a deep breath, then a flutter. */
const flame = time => mix(air([350, 1100, 500], time, { q: 0.7, attack: time * 0.2, fall: 0.7 }),
  [0.05, series(Math.round(time * 16), 0.06, () => air([2300, 1200], between(0.02, 0.05), { q: 1 })), 0.22],
  [0, tone([90, 150, 80], time * 0.6, { attack: 0.04 }), 0.55]);

/** A short spell of thunder without the fright: a zip down, and small sparks. */
const spark = (pitch, time = 0.3) => mix(
  tone([pitch * 3.2, pitch, pitch * 1.6, pitch * 0.7], time, { wave: 'hollow', ring: [1.41, 1.6], vibrato: [31, 0.07] }),
  [0.02, series(6, 0.034, () => air(between(2200, 4200), 0.03, { q: 2.5 })), 0.35],
  [0, tone([190, 80], 0.2), 0.5]);

module.exports = { gun, clack, slide, punch, headshot, critical, combo, whoosh, boom, rise, flame, spark };
