// Skills. Each begins with what one sees (a throw, a spell circle, a plane) and ends in the hero's own colour.
const { RATE, tone, air, knock, pluck, drop, mix, warm, room, low, series, between } = require('../../tools/sound/synth');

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
  arrow_rain: () => mix(series(4, 0.05, n => pluck(150 + 18 * n, 0.2, { damp: 0.8 })),
    [0.08, whoosh([900, 2600, 1500], 0.5, 2), 0.55],
    [0.5, series(7, 0.055, () => whoosh([3200, between(1100, 1500)], 0.16, 3)), 0.35]),
  arrow_skill: () => mix([0, air([500, 900, 1500], 0.3, { q: 4, attack: 0.2 }), 0.4],
    [0.24, pluck(196, 0.35, { damp: 0.5 }), 0.9],
    [0.26, rise('wood', [392, 494, 587, 784], 0.05, 0.2), 0.5]),
  magic_fire: () => mix(whoosh([450, 1400], 0.16), [0.1, flame(0.6), 1]),
  magic_chain: () => spark(420, 0.36),
  plant_cast: () => mix(series(5, 0.07, n => tone([180 + 40 * n, 300 + 60 * n], 0.09, { wave: 'hollow' })),
    [0.3, rise('marimba', [587, 784, 988], 0.05), 0.6], [0, whoosh([400, 900], 0.3), 0.3]),
  thorn_cast: () => mix(whoosh([300, 800], 0.2), [0.1, series(5, 0.035, n => knock('bone', 360 + 60 * n, 0.1)), 0.8],
    [0.1, pluck(147, 0.4), 0.6]),
  water_cast: () => mix(series(6, 0.05, n => drop(260 + 45 * n, 0.1)), [0, whoosh([500, 1300, 700], 0.5, 1), 0.6]),
  wind_cast: () => mix(whoosh([400, 1500, 600], 0.6, 2),
    [0.05, tone([392, 523, 440], 0.5, { attack: 0.15, hold: 0.1 }), 0.25]),

  jane_grenade: () => boom({ pitch: 70, time: 0.55, dust: 1100 }),
  jane_buff: () => mix(rise('tin', [440, 554, 659, 880], 0.055, 0.3), [0, whoosh([700, 2200], 0.3), 0.35],
    [0.17, knock('marimba', 880, 0.5), 0.6]),
  charlotte_skill_shuriken: () => mix(whoosh([900, 3800, 1700], 0.34, 2),
    [0.05, series(4, 0.05, n => knock('glass', 1175 * (1 + n / 8), 0.25)), 0.3], [0.02, tone([150, 240], 0.12), 0.4]),
  charlotte_skill_flow: () => room(mix(rise('glass', [587, 880, 1175, 1480], 0.075, 0.7),
    [0, whoosh([600, 2600, 1400], 0.5, 2), 0.35]), 0.25, 0.4),
  emily_heal: () => room(mix(series(3, 0.06, n => drop(400 + 120 * n, 0.08)),
    [0.16, rise('bell', [659, 831, 988, 1319], 0.08, 0.8), 0.7]), 0.25, 0.5),
  emily_rage: () => mix(rise('marimba', [330, 415, 494, 659, 831], 0.045, 0.3),
    [0, tone([110, 330], 0.32, { wave: 'reed', attack: 0.1, hold: 0.08 }), 0.4], [0.22, knock('bell', 1319, 0.5), 0.4]),
  max_overdrive: () => mix(tone([98, 131, 220, 175], 0.75, { wave: 'reed', vibrato: [24, 0.06], attack: 0.08, hold: 0.3 }),
    [0.4, rise('skin', [147, 196, 294], 0.07, 0.3), 1], [0, whoosh([300, 1300], 0.5), 0.35]),
  max_flashbang: () => mix(boom({ pitch: 95, time: 0.28, dust: 2200 }), [0.03, tone(2093, 0.8, { attack: 0.02 }), 0.14],
    [0.03, tone(2637, 0.7, { attack: 0.02 }), 0.07]),
  max_toss: () => mix(knock('tin', 980, 0.07), [0.05, whoosh([500, 1500, 700], 0.28), 0.8]),
  kenny_blackhole: () => room(mix(tone([330, 120, 78], 1.1, { wave: 'round', vibrato: [7, 0.05], attack: 0.12, hold: 0.5 }),
    [0, air([2600, 500, 140], 1.1, { q: 2, attack: 0.3, hold: 0.4 }), 0.6],
    [0.9, tone([95, 55], 0.5), 0.9]), 0.2, 0.5),
  kenny_tracer: () => mix(series(3, 0.1, n => tone([1047, 1047, 1319][n], 0.09, { wave: 'hollow', attack: 0.005 })),
    [0.3, knock('bell', 1568, 0.5), 0.5], [0, whoosh([900, 2400], 0.3, 3), 0.3]),
  john_airstrike: () => mix([0, air([180, 420, 900, 500, 220], 1.3, { q: 1.2, attack: 0.5, hold: 0.3 }), 0.9],
    [0.1, tone([110, 150, 95], 1.1, { wave: 'reed', attack: 0.4, hold: 0.3 }), 0.3],
    [0.75, boom({ pitch: 52, time: 0.8 }), 1], [0.98, boom({ pitch: 60, time: 0.7 }), 0.8]),
  john_magazine: () => mix([0, whoosh([700, 2100], 0.14), 0.6], [0.11, knock('tin', 500, 0.14), 1],
    [0.12, tone([160, 90], 0.1), 0.8],
    [0.2, rise('bell', [784, 1175], 0.08), 0.4]),
  marry_fire_ground: () => mix(knock('glass', 880, 0.2), [0.03, knock('glass', 1245, 0.15), 0.6], [0.05, flame(0.9), 1.1]),
  marry_turret_land: () => mix(tone([150, 62], 0.2, { wave: 'round' }), [0, knock('metal', 240, 0.25, { soft: 0.8 }), 0.5],
    [0.14, series(3, 0.07, n => knock('tin', 620 + 120 * n, 0.06)), 0.5],
    [0.38, tone([523, 784], 0.12, { wave: 'hollow' }), 0.3]),
  saki_autospell: () => room(mix(rise('bell', [784, 988, 1175, 1568], 0.05, 0.5),
    [0, tone([392, 784], 0.3, { attack: 0.1 }), 0.3]), 0.2, 0.4),
  lin_tornado: () => mix(air([260, 700, 420, 900, 380], 1.1, { q: 2.4, attack: 0.25, hold: 0.4 }),
    [0.05, tone([294, 440, 392, 494, 330], 1, { attack: 0.3, hold: 0.3, vibrato: [6, 0.02] }), 0.22],
    [0, tone([98, 131, 98], 1, { attack: 0.2, hold: 0.4 }), 0.25]),
  lin_gust: () => mix(air([600, 2100, 900], 0.55, { q: 1.8, attack: 0.12 }),
    [0.06, tone([494, 740, 587], 0.45, { attack: 0.1 }), 0.3], [0.12, flame(0.4), 0.35]),
  lin_autospell: () => room(mix(series(4, 0.06, n => tone([587, 740, 880, 1175][n], 0.3, { attack: 0.03 })),
    [0, whoosh([800, 2200], 0.35, 2), 0.5]), 0.2, 0.4),
  evelyn_signal: () => mix(series(2, 0.13, n => tone([880, 1175][n], 0.1, { wave: 'hollow', attack: 0.006, hold: 0.04 })),
    [0.3, whoosh([600, 2300, 1200], 0.5, 2), 0.6]),
  evelyn_toxin_burst: () => mix(boom({ pitch: 80, time: 0.4, dust: 700 }),
    [0.08, series(8, 0.055, () => drop(between(220, 520), 0.1)), 0.6]),
  evelyn_buff: () => mix(series(4, 0.055, n => drop(330 + 110 * n, 0.08)),
    [0.2, rise('glass', [880, 1109, 1319], 0.06, 0.5), 0.6]),
  joy_gold: () => room(mix(rise('bell', [988, 1319, 1568, 1976], 0.05, 0.6),
    [0, series(3, 0.06, n => knock('metal', 1200 + 150 * n, 0.12)), 0.2], [0, tone([165, 330], 0.3, { attack: 0.08 }), 0.4]),
    0.2, 0.4),
  joy_guard: () => mix(tone([196, 262], 0.7, { wave: 'round', attack: 0.08, hold: 0.25 }),
    [0.02, knock('metal', 392, 0.7, { soft: 0.9 }), 0.5], [0.08, knock('bell', 784, 0.7), 0.4]),
  noah_wave: () => mix(air([260, 800, 1500, 700, 300], 1.1, { q: 0.8, attack: 0.4, hold: 0.1 }),
    [0.25, series(9, 0.06, () => drop(between(240, 560), 0.1)), 0.3], [0.1, tone([80, 120, 70], 0.8, { attack: 0.3 }), 0.25]),
  noah_whirlpool: () => mix(air([300, 900, 400, 1000, 350, 700, 250], 1.4, { q: 1.6, attack: 0.2, hold: 0.7 }),
    [0.1, series(12, 0.1, n => drop(320 + 140 * Math.sin(n), 0.12)), 0.45],
    [0, tone([120, 85, 110, 70], 1.3, { attack: 0.2, hold: 0.6 }), 0.2]),
};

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

module.exports = { skill, loop: { charlotte_shuriken_spin_loop: spin } };
