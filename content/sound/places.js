// What one hears around the camp when nothing happens: air in the trees by day, a warm night, and now and then
// a bird or a cricket. The beds are loops; the calls are single.
const { RATE, tone, air, mix, series, room, band, low, gain, between, chance, shape } = require('../../tools/sound/synth');

const BED = 36;      // seconds
const BLEND = 3;     // of which the end runs over into the start

/** A bed without a beginning: what lies past its end is laid under its first seconds. */
function endless(long) {
  const length = BED * RATE, blend = BLEND * RATE;
  const out = long.slice(0, length);
  for (let i = 0; i < blend; i++) {
    const share = i / blend;
    out[i] = Math.sqrt(share) * long[i] + Math.sqrt(1 - share) * (long[length + i] || 0);
  }
  return out;
}

/** A value that wanders softly between two bounds, a new one every few seconds. */
function wander(seconds, from, to) {
  const stops = Array.from({ length: Math.ceil(seconds / 4) + 2 }, () => between(from, to));
  return time => {
    const n = Math.floor(time / 4), part = (1 - Math.cos(Math.PI * (time / 4 - n))) / 2;
    return stops[n] + (stops[n + 1] - stops[n]) * part;
  };
}

/** Wind that comes in gusts, and the leaves that it moves: thousands of tiny ticks, the more the stronger it blows. */
function breeze(seconds, pitch, rustle) {
  const gust = wander(seconds, 0.15, 1), steps = Math.round(seconds * 2);
  const wind = air(Array.from({ length: steps }, (_, n) => pitch * (0.5 + gust(n / 2))), seconds,
    { q: 1.1, attack: 0.01, hold: seconds });
  const ticks = new Float32Array(wind.length);
  for (let i = 0; i < wind.length; i++) {
    const now = gust(i / RATE);
    wind[i] *= 0.25 + 0.75 * now * now;
    if (chance() < 0.022 * now * now) ticks[i] = between(-1, 1) * now;
  }
  return mix(wind, [0, band(ticks, 3100, 0.9), 9 * rustle]);
}

const chirp = (pitches, time) => tone(pitches, time, { attack: time * 0.3, hold: time * 0.2, fall: 0.5 });
const far = (sound, amount) => room(low(sound, 5200), amount, 0.9);

// Five birds, each with a phrase of its own.
const birds = [
  () => series(3, 0.24, n => chirp([2900, 3700, 3200 - 150 * n], 0.13)),
  () => mix(chirp([2300, 2350], 0.28), [0.36, chirp([1850, 1870], 0.34)]),
  () => series(7, n => 0.085 * n - 0.002 * n * n, n => chirp([3500 - 90 * n, 4100 - 90 * n], 0.06)),
  () => mix(chirp([2100, 2900, 2500], 0.2), [0.27, series(2, 0.12, () => chirp([3300, 2700], 0.09))],
    [0.62, chirp([2500, 3000, 2200], 0.3)]),
  () => series(2, 0.5, () => mix(tone([760, 820, 700], 0.22, { wave: 'round', attack: 0.06, hold: 0.06 }),
    [0.25, tone([640, 660, 620], 0.2, { wave: 'round', attack: 0.06, hold: 0.05 }), 0.8])),
];

/** A cricket rubs its wings: short pulses in groups. */
const cricket = (pitch, groups, pulses, gap) => series(groups, gap, () =>
  series(pulses, 0.034, n => gain(tone([pitch * 0.99, pitch], 0.028, { attack: 0.009, hold: 0.006, fall: 0.5 }),
    0.6 + 0.4 * n / pulses)));
const crickets = [[4100, 3, 3, 0.42], [3650, 4, 4, 0.36], [4500, 2, 5, 0.5], [3900, 5, 2, 0.27], [3350, 3, 6, 0.55]];

/** Calls strewn over a bed, far away. */
const strewn = (seconds, count, make) => mix([0, new Float32Array(Math.round(seconds * RATE))],
  ...Array.from({ length: count },
    (_, n) => [(n + between(0.1, 0.7)) * seconds / count, low(far(make(n), 0.8), 3800), between(0.4, 1)]))
  .subarray(0, Math.round(seconds * RATE));

/** Two ears hear different leaves, but the same birds, a little to one side. */
function wide(ground, life, amount) {
  const long = BED + BLEND, calls = [life(long), life(long)], grounds = [ground(long), ground(long)];
  return grounds.map((side, n) => endless(mix(side, [0, calls[n], amount], [0, calls[1 - n], amount / 2])));
}

const beds = {
  amb_day: () => wide(seconds => breeze(seconds, 460, 0.5), seconds => strewn(seconds, 5, n => birds[(n * 3) % 5]()), 0.4),
  amb_night: () => wide(seconds => breeze(seconds, 300, 0.12),
    seconds => strewn(seconds, 26, n => cricket(...crickets[n % 5])), 0.9),
};

/** A sound of the surroundings by its file name: its channels, and whether it loops. */
function make(name) {
  if (beds[name]) return { loop: true, channels: beds[name]() };
  const [, kind, number] = /^(birds|crickets)_0(\d)$/.exec(name);
  const call = kind === 'birds' ? birds[number - 1]() : cricket(...crickets[number - 1]);
  return { loop: false, channels: [shape(far(call, kind === 'birds' ? 0.5 : 0.3), { attack: 0.003, hold: 60 })] };
}

module.exports = { BED, beds, make };
