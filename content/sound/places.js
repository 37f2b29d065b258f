// What one hears around the camp when nothing happens: air in the trees by day, a warm night, and now and then
// a bird or a cricket. The beds are loops; the calls are single.
const { RATE, tone, air, knock, mix, series, room, band, low, high, gain, between, chance, shape } = require('../../tools/sound/synth');

const BED = 36;      // seconds
const BLEND = 3;     // of which the end runs over into the start

/** Noise that lives on without a beginning: its last seconds are laid under its first. */
function endless(make) {
  const length = BED * RATE, blend = BLEND * RATE, long = make(BED + BLEND);
  const out = long.slice(0, length);
  for (let i = 0; i < blend; i++) {
    const share = i / blend;
    out[i] = Math.sqrt(share) * long[i] + Math.sqrt(1 - share) * (long[length + i] || 0);
  }
  return out;
}

/** Wind through leaves: it swells slowly, and never twice alike. */
function wind(seconds, pitch, depth) {
  const gusts = Array.from({ length: 9 }, () => between(1 - depth, 1));
  const pitches = gusts.map(gust => pitch * (0.6 + 0.8 * gust));
  const sound = air(pitches, seconds, { q: 0.5, attack: 0.01, hold: seconds });
  for (let i = 0; i < sound.length; i++) {
    const place = i / sound.length * (gusts.length - 1), n = Math.floor(place), part = (1 - Math.cos(Math.PI * (place - n))) / 2;
    sound[i] *= gusts[n] + ((gusts[n + 1] ?? gusts[n]) - gusts[n]) * part;
  }
  return sound;
}

const chirp = (pitches, time) => tone(pitches, time, { attack: time * 0.3, hold: time * 0.2, fall: 0.5 });
const far = (sound, amount) => room(low(sound, 5200), amount, 0.9);

// Five birds, each with a phrase of its own.
const birds = [
  () => series(3, 0.24, n => chirp([2900, 3700, 3200 - 150 * n], 0.13)),
  () => mix(chirp([2300, 2350], 0.28), [0.36, chirp([1850, 1870], 0.34)]),
  () => series(7, n => 0.085 * n - 0.002 * n * n, n => chirp([3500 - 90 * n, 4100 - 90 * n], 0.06)),
  () => mix(chirp([2100, 2900, 2500], 0.2), [0.27, series(2, 0.12, () => chirp([3300, 2700], 0.09))], [0.62, chirp([2500, 3000, 2200], 0.3)]),
  () => series(2, 0.5, () => mix(tone([760, 820, 700], 0.22, { wave: 'round', attack: 0.06, hold: 0.06 }), [0.25, tone([640, 660, 620], 0.2, { wave: 'round', attack: 0.06, hold: 0.05 }), 0.8])),
];

/** A cricket rubs its wings: short pulses in groups. */
const cricket = (pitch, groups, pulses, gap) => series(groups, gap, () =>
  series(pulses, 0.034, n => gain(tone([pitch * 0.99, pitch], 0.028, { attack: 0.009, hold: 0.006, fall: 0.5 }), 0.6 + 0.4 * n / pulses)));
const crickets = [[4100, 3, 3, 0.42], [3650, 4, 4, 0.36], [4500, 2, 5, 0.5], [3900, 5, 2, 0.27], [3350, 3, 6, 0.55]];

const day = () => endless(seconds => mix(wind(seconds, 520, 0.6), [0, wind(seconds, 2100, 0.85), 0.28]));

/** The night is a lower wind, with a field of crickets so far away that they are one shimmer. */
const night = pitch => () => endless(seconds => {
  const shimmer = band(air(pitch, seconds, { q: 14, attack: 0.01, hold: seconds }), pitch, 3);
  for (let i = 0; i < shimmer.length; i++) shimmer[i] *= 0.55 + 0.45 * Math.sin(2 * Math.PI * 5 * i / RATE) * Math.sin(2 * Math.PI * i / RATE / 6);
  return mix(wind(seconds, 300, 0.5), [0, shimmer, 0.1]);
});

/** A sound of the surroundings by its file name: its channels, and whether it loops. */
function make(name) {
  if (name === 'amb_day') return { loop: true, channels: [day(), day()] };
  if (name === 'amb_night') return { loop: true, channels: [night(3700)(), night(3950)()] };
  const [, kind, number] = /^(birds|crickets)_0(\d)$/.exec(name);
  const call = kind === 'birds' ? birds[number - 1]() : cricket(...crickets[number - 1]);
  return { loop: false, channels: [shape(far(call, kind === 'birds' ? 0.5 : 0.3), { attack: 0.003, hold: 60 })] };
}

module.exports = { make };
