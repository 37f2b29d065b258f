// Hits that count. A headshot rings twice going up, a critical lands low and then sparkles, a combo does
// both. Each hero has a material and a key note, so one hears who hit without looking.
const { tone, air, knock, pluck, drop, mix, warm, room, series } = require('../../tools/sound/synth');

const punch = (pitch, time = 0.12) => warm(mix(tone([pitch * 2.4, pitch, pitch * 0.8], time, { wave: 'round' }),
  [0, air([2200, 700], 0.05, { q: 0.6 }), 0.5]), 0.8);

const headshot = (material, note) => mix(punch(170, 0.08), [0.004, knock(material, note, 0.26), 0.6],
  [0.055, knock(material, note * 1.5, 0.34), 0.55]);

const critical = (material, note) => mix(punch(105, 0.16), [0.012, knock(material, note, 0.3), 0.45],
  [0.045, knock(material, note * 1.26, 0.3), 0.3], [0.08, knock(material, note * 1.5, 0.4), 0.3]);

const combo = (material, note) => room(mix(critical(material, note), [0.11, knock(material, note * 2, 0.5), 0.45],
  [0.15, knock(material, note * 2.52, 0.5), 0.25]), 0.15, 0.3);

const hit = {
  headshot: () => headshot('marimba', 784),
  critical: () => critical('marimba', 587),
  combo: () => combo('marimba', 587),
  jane_headshot: () => headshot('tin', 880),
  jane_critical: () => critical('tin', 659),
  charlotte_headshot: () => headshot('glass', 1175),
  charlotte_critical: () => critical('glass', 880),
  charlotte_combo: () => combo('glass', 880),
  emily_headshot: () => headshot('bell', 1319),
  emily_critical: () => critical('bell', 988),
  max_headshot: () => headshot('skin', 294),
  max_critical: () => critical('skin', 220),
  kenny_headshot: () => room(headshot('bell', 698), 0.3, 0.5),
  kenny_critical: () => room(critical('bell', 523), 0.3, 0.5),
  kenny_combo: () => room(combo('bell', 523), 0.25, 0.5),
  john_headshot: () => headshot('metal', 440),
  john_critical: () => critical('metal', 330),
  lucas_headshot: () => mix(headshot('wood', 622), [0, pluck(311, 0.2), 0.4]),
  lucas_critical: () => mix(critical('wood', 466), [0, pluck(233, 0.2), 0.4]),
  lucas_combo: () => mix(combo('wood', 466), [0, pluck(233, 0.25), 0.4], [0.1, pluck(466, 0.25), 0.4]),
  steve_headshot: () => mix(headshot('metal', 262), [0, tone([160, 60], 0.25), 0.6]),
  steve_critical: () => mix(critical('metal', 196), [0, tone([140, 50], 0.3), 0.7]),
  rose_headshot: () => mix(headshot('marimba', 1047), [0.05, pluck(1047, 0.3), 0.4]),
  rose_critical: () => mix(critical('marimba', 784), [0.05, pluck(784, 0.3), 0.4]),
};

// What skills do to a monster: short, because they come in swarms.
const skillHit = {
  shuriken_hit: () => mix(punch(210, 0.07), [0, knock('glass', 1397, 0.14), 0.4]),
  charlotte_shuriken_slice: () => mix(air([1800, 4600, 2400], 0.09, { q: 1.6, attack: 0.012 }),
    [0.02, knock('glass', 1760, 0.12), 0.3], [0.02, punch(240, 0.05), 0.4]),
  lin_tornado_hit: () => mix(air([500, 1500, 700], 0.18, { q: 1.7, attack: 0.03 }), [0.02, tone([240, 150], 0.1), 0.6]),
  lin_gust_hit: () => mix(air([900, 2300, 800], 0.15, { q: 1.5, attack: 0.015 }), [0.01, knock('marimba', 494, 0.14), 0.4]),
  lucas_rain_hit: () => mix(knock('wood', 280, 0.09), [0, air([2600, 900], 0.06), 0.5],
    [0.01, pluck(140, 0.14, { damp: 0.9 }), 0.5]),
  marry_fire_hit: () => warm(mix(air([1400, 600], 0.2, { q: 0.8, attack: 0.01, hold: 0.05 }),
    [0, tone([220, 130], 0.12, { hold: 0.03 }), 0.6]), 2),
  evelyn_poison_hit: () => series(3, 0.045, n => drop([310, 250, 370][n], 0.08)),
  rose_thorn_hit: () => mix(knock('bone', 520, 0.08), [0, pluck(392, 0.14, { damp: 0.9 }), 0.6],
    [0, air([2600, 1400], 0.04), 0.4]),
  saki_hit: () => mix(tone([900, 520], 0.1, { wave: 'round', ring: [1.5, 0.8] }), [0.01, knock('bell', 1047, 0.2), 0.35]),
};

module.exports = { hit, skillHit };
