// What a meter would show: loudness as ears weigh it (ITU-R BS.1770), peaks, and how a file is written.
// Sounds are lists of channels here, each a list of samples.
const { RATE } = require('./synth');

const decibel = power => 10 * Math.log10(power + 1e-12);

function biquad(sound, [b0, b1, b2, a1, a2]) {
  const out = new Float32Array(sound.length);
  let x1 = 0, x2 = 0, y1 = 0, y2 = 0;
  for (let i = 0; i < sound.length; i++) {
    const x = sound[i], y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    x2 = x1; x1 = x; y2 = y1; y1 = y;
    out[i] = y;
  }
  return out;
}

/** The standard's two filters: a head in the way lifts the treble, and ears hardly hear the deepest bass. */
function weighted(sound, rate) {
  const k = Math.tan(Math.PI * 1681.974450955533 / rate), q = 0.7071752369554196;
  const gain = Math.pow(10, 3.999843853973347 / 20), middle = Math.pow(gain, 0.4996667741545416);
  const a0 = 1 + k / q + k * k;
  const shelf = biquad(sound, [(gain + middle * k / q + k * k) / a0, 2 * (k * k - gain) / a0,
    (gain - middle * k / q + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0]);
  const k2 = Math.tan(Math.PI * 38.13547087602444 / rate), q2 = 0.5003270373238773, b0 = 1 + k2 / q2 + k2 * k2;
  return biquad(shelf, [1, -2, 1, 2 * (k2 * k2 - 1) / b0, (1 - k2 / q2 + k2 * k2) / b0]);
}

/** Loudness of every stretch of `length` seconds, a quarter of it apart. */
function stretches(channels, length, rate) {
  const size = Math.round(length * rate), step = Math.round(size / 4);
  const power = new Float32Array(channels[0].length);
  for (const channel of channels) {
    const heard = weighted(channel, rate);
    for (let i = 0; i < power.length; i++) power[i] += heard[i] * heard[i];
  }
  const found = [];
  for (let start = 0; start === 0 || start + size <= power.length; start += step) {
    let sum = 0;
    for (let i = start; i < Math.min(power.length, start + size); i++) sum += power[i];
    found.push(sum / size);
  }
  return found;
}

/** How loud an effect strikes: its loudest tenth of a second. */
const impact = channels => -0.691 + decibel(Math.max(...stretches(channels, 0.1, RATE)));

/** The loudest moment of a piece: 0.4 seconds, as long as ears take to judge it. */
const moment = (channels, rate = RATE) =>
  -0.691 + decibel(stretches(channels, 0.4, rate).reduce((most, power) => Math.max(most, power), 0));

/** How loud a piece is on the whole; pauses do not count. */
function loudness(channels, rate = RATE) {
  const mean = list => list.reduce((sum, power) => sum + power, 0) / Math.max(1, list.length);
  const heard = stretches(channels, 0.4, rate).filter(power => -0.691 + decibel(power) > -70);
  const gate = mean(heard) / 10;
  return -0.691 + decibel(mean(heard.filter(power => power > gate)));
}

function peak(channels) {
  let most = 0;
  for (const channel of channels) for (const sample of channel) most = Math.max(most, Math.abs(sample));
  return most;
}

/** The highest point of the wave that a loudspeaker draws through the samples: between two of them it may lie above both. */
function truePeak(channels) {
  const NEAR = 12, most = peak(channels);
  let highest = most;
  for (const channel of channels) {
    for (let i = NEAR; i < channel.length - NEAR; i++) {
      if (Math.abs(channel[i]) < most / 2) continue;
      for (const part of [0.25, 0.5, 0.75]) {
        let sum = 0;
        for (let n = 1 - NEAR; n <= NEAR; n++) {
          const x = Math.PI * (part - n);
          sum += channel[i + n] * Math.sin(x) / x * (0.5 + 0.5 * Math.cos(x / NEAR));
        }
        highest = Math.max(highest, Math.abs(sum));
      }
    }
  }
  return highest;
}

/** Holds peaks under a ceiling by turning down a little before each of them. */
function limit(channels, ceiling = 0.89, release = 0.08) {
  const length = channels[0].length, ahead = Math.round(0.002 * RATE);
  const need = new Float32Array(length + ahead).fill(1);
  for (const channel of channels) {
    for (let i = 0; i < length; i++) {
      const wanted = ceiling / Math.max(ceiling, Math.abs(channel[i]));
      if (wanted < need[i]) need[i] = wanted;
    }
  }
  // The smallest need within the time ahead, then an average over the same time: never too late, no corner.
  const least = new Float32Array(length + ahead), queue = new Int32Array(length + ahead);
  let head = 0, tail = 0;
  for (let i = 0; i < need.length; i++) {
    while (tail > head && need[queue[tail - 1]] >= need[i]) tail--;
    queue[tail++] = i;
    if (queue[head] <= i - ahead) head++;
    least[i] = need[queue[head]];
  }
  const rise = 1 - Math.exp(-1 / (release * RATE));
  const out = channels.map(() => new Float32Array(length));
  let held = 1, sum = ahead;
  const recent = new Float64Array(ahead).fill(1);
  for (let i = 0; i < length + ahead; i++) {
    held = least[i] < held ? least[i] : held + (least[i] - held) * rise;
    sum += held - recent[i % ahead];
    recent[i % ahead] = held;
    const at = i - ahead + 1;
    if (at >= 0 && at < length) channels.forEach((channel, c) => { out[c][at] = channel[at] * sum / ahead; });
  }
  return out;
}

function toWav(channels) {
  const frames = channels[0].length, width = 2 * channels.length;
  const file = Buffer.alloc(44 + frames * width);
  file.write('RIFF', 0); file.writeUInt32LE(36 + frames * width, 4); file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16); file.writeUInt16LE(1, 20); file.writeUInt16LE(channels.length, 22);
  file.writeUInt32LE(RATE, 24); file.writeUInt32LE(RATE * width, 28);
  file.writeUInt16LE(width, 32); file.writeUInt16LE(16, 34);
  file.write('data', 36); file.writeUInt32LE(frames * width, 40);
  const out = new Int16Array(frames * channels.length);
  channels.forEach((channel, c) => {
    for (let i = 0; i < frames; i++) {
      out[i * channels.length + c] = Math.max(-32768, Math.min(32767, Math.round(channel[i] * 32767)));
    }
  });
  Buffer.from(out.buffer).copy(file, 44);
  return file;
}

/** Reads a WAV file of 16 bits a sample, as we write them; answers its format and channels. */
function fromWav(file) {
  const name = at => file.toString('latin1', at, at + 4);
  if (name(0) !== 'RIFF' || name(8) !== 'WAVE') throw new Error('not a WAV file');
  const found = {};
  for (let at = 12; at + 8 <= file.length; at += 8 + file.readUInt32LE(at + 4) + file.readUInt32LE(at + 4) % 2) {
    found[name(at)] = file.subarray(at + 8, at + 8 + file.readUInt32LE(at + 4));
  }
  const format = found['fmt '], data = found.data;
  if (!format || !data) throw new Error('no sound in the WAV file');
  const count = format.readUInt16LE(2), bits = format.readUInt16LE(14);
  if (format.readUInt16LE(0) !== 1 || bits !== 16) throw new Error('not 16 bits a sample');
  const frames = Math.floor(data.length / (2 * count));
  const channels = Array.from({ length: count }, () => new Float32Array(frames));
  for (let i = 0; i < frames; i++) {
    for (let c = 0; c < count; c++) channels[c][i] = data.readInt16LE(2 * (i * count + c)) / 32768;
  }
  return { rate: format.readUInt32LE(4), bits, channels };
}

module.exports = { biquad, impact, moment, loudness, peak, truePeak, limit, toWav, fromWav };
