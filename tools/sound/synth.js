// A small synthesiser. Every function gives a sound: a list of samples between about -1 and 1,
// 44100 a second. Recipes under content/sound/ build one from a few of these and lay them together.
// Times are seconds, pitches hertz. A "glide" is a list of values passed through evenly in time.

const RATE = 44100;

let state = 1;

/** Noise and chance start anew from a name, so that a recipe always bakes to the same file. */
function seed(name) {
  state = 2166136261;
  for (const letter of name) state = Math.imul(state ^ letter.codePointAt(0), 16777619) >>> 0;
  state = state || 1;
}

function chance() {
  state ^= state << 13; state ^= state >>> 17; state ^= state << 5;
  return (state >>> 0) / 4294967296;
}

const between = (low, high) => low + (high - low) * chance();

const samples = seconds => Math.max(1, Math.round(seconds * RATE));

/** The value of a glide at a share of its way; pitches move by ratio, as ears hear them. */
function along(glide, share) {
  if (typeof glide === 'number') return glide;
  const place = Math.min(share, 0.999999) * (glide.length - 1);
  const from = glide[Math.floor(place)], to = glide[Math.floor(place) + 1];
  const part = place - Math.floor(place);
  return from > 0 && to > 0 ? from * Math.pow(to / from, part) : from + (to - from) * part;
}

/** Loudness over time: a soft rise, an optional hold, then a fall by 60 dB until the sound ends. */
function shape(sound, { attack = 0.002, hold = 0, fall = 1 } = {}) {
  const total = sound.length / RATE;
  const falling = Math.max(0.001, total - attack - hold);
  for (let i = 0; i < sound.length; i++) {
    const t = i / RATE;
    let level = 1;
    if (t < attack) level = 0.5 - 0.5 * Math.cos(Math.PI * t / attack);
    else if (t > attack + hold) {
      const gone = (t - attack - hold) / falling;
      level = Math.exp(-6.9 * fall * gone) * (1 - gone ** 6);
    }
    sound[i] *= level;
  }
  return sound;
}

const WAVES = {
  sine: x => Math.sin(x),
  round: x => (Math.sin(x) + 0.32 * Math.sin(2 * x) + 0.12 * Math.sin(3 * x)) / 1.2,
  hollow: x => (Math.sin(x) + 0.26 * Math.sin(3 * x) + 0.09 * Math.sin(5 * x)) / 1.15,
  reed: x => (Math.sin(x) + 0.5 * Math.sin(2 * x) + 0.38 * Math.sin(3 * x) + 0.24 * Math.sin(4 * x)
    + 0.14 * Math.sin(5 * x)) / 1.7,
};

/** A pitched sound. `vibrato` is [times a second, share of the pitch]; `ring` is [ratio, depth] of a
    second oscillator that colours the first. */
function tone(pitch, time, { wave = 'sine', vibrato, ring, ...envelope } = {}) {
  const out = new Float32Array(samples(time));
  const form = WAVES[wave];
  let phase = 0, second = 0;
  for (let i = 0; i < out.length; i++) {
    const share = i / out.length;
    let hz = along(pitch, share);
    if (vibrato) hz *= 1 + vibrato[1] * Math.sin(2 * Math.PI * vibrato[0] * i / RATE);
    phase += 2 * Math.PI * hz / RATE;
    if (ring) second += 2 * Math.PI * hz * ring[0] / RATE;
    out[i] = form(ring ? phase + ring[1] * (1 - share) * Math.sin(second) : phase);
  }
  return shape(out, envelope);
}

/** Runs a sound through a resonant filter whose pitch may glide. `kind` is low, band or high. */
function filter(sound, kind, pitch, q = 0.7) {
  const out = new Float32Array(sound.length);
  let first = 0, second = 0, g = 0;
  const k = 1 / q, still = typeof pitch === 'number';
  for (let i = 0; i < sound.length; i++) {
    if (i === 0 || (!still && i % 16 === 0)) g = Math.tan(Math.PI * Math.min(20000, along(pitch, i / sound.length)) / RATE);
    const a = 1 / (1 + g * (g + k));
    const high = (sound[i] - (g + k) * first - second) * a;
    const band = g * high + first;
    const low = g * band + second;
    first = g * high + band;
    second = g * band + low;
    out[i] = kind === 'low' ? low : kind === 'high' ? high : band * k;
  }
  return out;
}

const low = (sound, pitch, q) => filter(sound, 'low', pitch, q);
const high = (sound, pitch, q) => filter(sound, 'high', pitch, q);
const band = (sound, pitch, q) => filter(sound, 'band', pitch, q);

/** Breath, sand, fire, air: noise around a pitch that may glide. A low `q` is wide. It is as loud as a tone,
    wherever its pitch lies. */
function air(pitch, time, { q = 0.8, ...envelope } = {}) {
  const out = new Float32Array(samples(time));
  for (let i = 0; i < out.length; i++) out[i] = between(-1, 1);
  const pitches = [pitch].flat(), middle = pitches.reduce((sum, hz) => sum + hz, 0) / pitches.length;
  return shape(gain(band(out, pitch, q), 0.7 * Math.sqrt(RATE * q / (Math.PI * middle))), envelope);
}

// What things are made of: [ratio to the lowest pitch, strength, share of the ringing time].
const MATERIALS = {
  wood: [[1, 1, 1], [2.57, 0.42, 0.5], [4.9, 0.22, 0.28], [7.6, 0.08, 0.15]],
  marimba: [[1, 1, 1], [3.93, 0.3, 0.35], [9.2, 0.09, 0.14]],
  bell: [[1, 1, 1], [2.0, 0.5, 0.8], [2.76, 0.34, 0.62], [5.4, 0.2, 0.36], [8.9, 0.08, 0.2]],
  glass: [[1, 1, 1], [2.32, 0.36, 0.6], [4.25, 0.2, 0.4], [6.63, 0.1, 0.25]],
  metal: [[1, 0.8, 1], [1.48, 0.7, 0.8], [2.31, 0.6, 0.7], [3.67, 0.45, 0.5], [5.19, 0.3, 0.4], [7.3, 0.16, 0.3]],
  tin: [[1, 0.7, 0.7], [1.71, 0.8, 1], [2.9, 0.6, 0.7], [4.33, 0.4, 0.5]],
  skin: [[1, 1, 1], [1.59, 0.5, 0.5], [2.14, 0.3, 0.35], [2.65, 0.16, 0.25]],
  bone: [[1, 1, 1], [2.1, 0.6, 0.7], [3.35, 0.5, 0.5], [5.9, 0.25, 0.3]],
};

/** Something struck: it rings at the pitches of its material. `soft` is the beater, 0 hard to 1 felt. */
function knock(material, pitch, time, { soft = 0.4 } = {}) {
  const out = new Float32Array(samples(time));
  for (const [ratio, strength, length] of MATERIALS[material]) {
    const hz = pitch * ratio;
    if (hz > 15000) continue;
    const ring = time * length, phase = between(0, 0.4);
    const level = strength * Math.pow(ratio, -soft);
    for (let i = 0; i < Math.min(out.length, ring * RATE); i++) {
      const t = i / RATE;
      out[i] += level * Math.exp(-6.9 * t / ring) * Math.sin(phase + 2 * Math.PI * hz * t);
    }
  }
  return shape(out, { attack: 0.0006 + 0.003 * soft, hold: time * 0.9 });
}

/** A plucked string: a bow, a tripwire, a harp. `damp` 0 rings on, 1 is muffled. */
function pluck(pitch, time, { damp = 0.4 } = {}) {
  const out = new Float32Array(samples(time));
  const length = Math.round(RATE / pitch);
  const loop = Float32Array.from({ length }, () => between(-1, 1));
  let before = 0;
  for (let i = 0; i < out.length; i++) {
    const now = loop[i % length];
    out[i] = now;
    loop[i % length] = (now * (1 - damp / 2) + before * damp / 2) * 0.996;
    before = now;
  }
  return shape(low(out, [5200, 5200 - 4300 * damp]), { attack: 0.001, hold: time * 0.1, fall: 0.6 });
}

/** A drop of water or a bubble: a short pitch that bends upwards. */
const drop = (pitch, time = 0.09) => tone([pitch, pitch * 1.15, pitch * 1.9], time, { attack: 0.004 });

// The first three resonances of a mouth, for a middle-sized creature.
const VOWELS = { a: [760, 1250, 2600], e: [480, 1850, 2600], i: [300, 2250, 3000], o: [460, 850, 2450], u: [330, 700, 2250] };

/** A creature's voice. `vowels` is passed through like a glide ("oa" opens the mouth); `size` above 1 is a
    larger throat; `growl` and `breath` roughen it. */
function voice(pitch, time, { vowels = 'a', size = 1, growl = 0, breath = 0.1, wobble = 0.02, ...envelope } = {}) {
  const source = new Float32Array(samples(time));
  let phase = 0, drift = 0;
  for (let i = 0; i < source.length; i++) {
    drift += 0.002 * (between(-1, 1) - drift);
    const hz = along(pitch, i / source.length) * (1 + wobble * Math.sin(38 * i / RATE) + drift);
    phase += hz / RATE;
    const cycle = phase % 1;
    const pulse = (1 - cycle) ** 3 - 0.25;             // a throat closes fast and opens slowly
    const rough = 1 - growl * (0.5 + 0.5 * Math.sin(Math.PI * phase)) ** 2;
    source[i] = pulse * rough + breath * between(-1, 1);
  }
  const mouth = [...(vowels.length === 1 ? vowels + vowels : vowels)].map(letter => VOWELS[letter]);
  const out = new Float32Array(source.length);
  [1, 0.55, 0.22].forEach((strength, n) => {
    const formant = band(source, mouth.map(vowel => vowel[n] / size), 5 - n);
    for (let i = 0; i < out.length; i++) out[i] += strength * formant[i];
  });
  const chest = low(source, 260 / size);
  for (let i = 0; i < out.length; i++) out[i] = 2.4 * out[i] + 0.4 * chest[i];
  return shape(out, { attack: 0.02, hold: time * 0.35, fall: 0.5, ...envelope });
}

function gain(sound, amount) {
  for (let i = 0; i < sound.length; i++) sound[i] *= amount;
  return sound;
}

/** Lays sounds over each other. A part is a sound, or [when, sound, gain]. */
function mix(...parts) {
  const placed = parts.map(part => Array.isArray(part) ? part : [0, part, 1]);
  const length = Math.max(...placed.map(([when, sound]) => samples(when) + sound.length));
  const out = new Float32Array(length);
  for (const [when, sound, amount = 1] of placed) {
    const start = when > 0 ? samples(when) : 0;
    for (let i = 0; i < sound.length; i++) out[start + i] += amount * sound[i];
  }
  return out;
}

/** The same thing `times` times, `gap` seconds apart (or at the times that `gap` gives); `make` gets the
    number, from 0. */
const series = (times, gap, make) =>
  mix(...Array.from({ length: times }, (_, n) => [typeof gap === 'function' ? gap(n) : n * gap, make(n)]));

/** Warmth: loud parts are rounded off instead of growing. */
function warm(sound, amount = 1) {
  for (let i = 0; i < sound.length; i++) sound[i] = Math.tanh(sound[i] * (1 + amount)) / Math.tanh(1 + amount);
  return sound;
}

/** Pulls a sound faster and higher (above 1) or slower and lower. */
function bend(sound, factor) {
  const out = new Float32Array(Math.floor((sound.length - 1) / factor));
  for (let i = 0; i < out.length; i++) {
    const at = i * factor, left = Math.floor(at);
    out[i] = sound[left] + (sound[left + 1] - sound[left]) * (at - left);
  }
  return out;
}

/** A small room around a sound: early reflections and a soft tail of `time` seconds. */
function room(sound, amount = 0.25, time = 0.5) {
  const tail = samples(time);
  const dry = new Float32Array(sound.length + tail);
  dry.set(sound);
  const wet = new Float32Array(dry.length);
  for (const ms of [29.7, 37.1, 41.1, 43.7]) {
    const length = Math.round(ms * RATE / 1000);
    const back = Math.pow(10, -3 * (ms / 1000) / time);
    const line = new Float32Array(length);
    let soft = 0;
    for (let i = 0; i < dry.length; i++) {
      const old = line[i % length];
      soft += 0.45 * (old - soft);
      line[i % length] = dry[i] + soft * back;
      wet[i] += old / 4;
    }
  }
  for (const ms of [5.0, 1.7]) {
    const length = Math.round(ms * RATE / 1000), line = new Float32Array(length);
    for (let i = 0; i < wet.length; i++) {
      const old = line[i % length];
      line[i % length] = wet[i] + 0.6 * old;
      wet[i] = old - 0.6 * line[i % length];
    }
  }
  const smooth = low(high(wet, 240), 5200);
  for (let i = 0; i < dry.length; i++) dry[i] += 1.6 * amount * smooth[i];
  return dry;
}

module.exports = {
  RATE, seed, chance, between, samples, along, shape, tone, filter, low, high, band, air, knock, pluck, drop,
  voice, gain, mix, series, warm, bend, room,
};
