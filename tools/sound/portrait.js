// Shows a piece to somebody who cannot hear it: how loud each player is in each section, and a picture of what was baked.
const path = require('path');
const sharp = require('sharp');
const { RATE } = require('./synth');
const { notes } = require('./score');
const { toMidi } = require('./players');
const { score, play } = require('./music');
const { loudness } = require('./measure');
const { read } = require('./check');
const { PACKAGE, AUDIO } = require('./plan');

const SIZE = 4096;                                       // samples that one column of the picture looks at
const WIDE = 1600, HIGH = 420, HEAD = 34, FOOT = 90;     // pixels: the picture, the sections' names above, the loudness below
const LOWEST = 40, HIGHEST = 16000;                      // hertz
const QUIET = -28, LOUD = -8;                            // LUFS, the range of the curve below

/** The sections of a piece with the samples between which they lie: { name, from, to }. */
function sectionsOf(piece) {
  const { sections, beats } = notes(piece), at = beat => Math.round(beat * 60 / piece.tempo * RATE);
  return sections.map(({ name, start }, n) => ({ name, from: at(start), to: at(sections[n + 1]?.start ?? beats) }));
}

const between = (channels, { from, to }) => channels.map(channel => channel.subarray(from, to));

/** How loud one instrument is in each section when it plays alone. */
function solo({ name, instrument }) {
  const piece = score(name);
  for (const section of Object.values(piece.sections)) {
    for (const other of Object.keys(piece.instruments)) if (other !== instrument) delete section[other];
  }
  const channels = play(toMidi(piece));
  return sectionsOf(piece).map(section => loudness(between(channels, section)));
}

/** Strengths of the pitches within a stretch of sound, by the usual fast transform. */
function spectrum(samples, from) {
  const re = new Float64Array(SIZE), im = new Float64Array(SIZE), bits = Math.log2(SIZE);
  for (let i = 0; i < SIZE; i++) {
    let place = 0;
    for (let bit = 0; bit < bits; bit++) if (i >> bit & 1) place |= 1 << bits - 1 - bit;
    re[place] = (samples[from + i] || 0) * (0.5 - 0.5 * Math.cos(2 * Math.PI * i / SIZE));
  }
  for (let half = 1; half < SIZE; half *= 2) {
    for (let k = 0; k < half; k++) {
      const c = Math.cos(Math.PI * k / half), s = -Math.sin(Math.PI * k / half);
      for (let i = k; i < SIZE; i += 2 * half) {
        const j = i + half, x = re[j] * c - im[j] * s, y = re[j] * s + im[j] * c;
        re[j] = re[i] - x; im[j] = im[i] - y;
        re[i] += x; im[i] += y;
      }
    }
  }
  return re.subarray(0, SIZE / 2).map((x, i) => 20 * Math.log10(Math.hypot(x, im[i]) / SIZE * 4 + 1e-7));
}

const COLOURS = [[8, 8, 24], [60, 20, 110], [180, 45, 90], [250, 140, 50], [255, 245, 180]];
function colour(share) {
  const place = Math.max(0, Math.min(0.9999, share)) * (COLOURS.length - 1), n = Math.floor(place);
  return COLOURS[n].map((from, i) => Math.round(from + (COLOURS[n + 1][i] - from) * (place - n)));
}

/** Draws a baked piece: pitches over time, its sections by name, and its loudness. */
async function draw(name, target) {
  const { channels } = read(path.join(PACKAGE, AUDIO, 'v0753', `${name}.ogg`)), piece = score(name);
  const length = channels[0].length, middle = channels[0].map((sample, i) => (sample + channels[1][i]) / 2);
  const pixels = Buffer.alloc(WIDE * HIGH * 3), pitch = y => LOWEST * Math.pow(HIGHEST / LOWEST, 1 - y / HIGH);
  for (let x = 0; x < WIDE; x++) {
    const strengths = spectrum(middle, Math.round(x / WIDE * length));
    for (let y = 0; y < HIGH; y++) {
      const low = Math.floor(pitch(y + 1) / RATE * SIZE), high = Math.max(low + 1, Math.floor(pitch(y) / RATE * SIZE));
      const strongest = strengths.subarray(low, high).reduce((most, strength) => Math.max(most, strength), -140);
      pixels.set(colour((strongest + 85) / 65), (y * WIDE + x) * 3);
    }
  }
  const place = sample => (sample / length * WIDE).toFixed(1), words = [], curve = [];
  for (const section of sectionsOf(piece)) {
    words.push(`<line x1="${place(section.from)}" x2="${place(section.from)}" y1="0" y2="${HEAD + HIGH + FOOT}" stroke="#fff" stroke-opacity=".5"/>`,
      `<text x="${Number(place(section.from)) + 4}" y="15">${section.name}</text>`,
      `<text x="${Number(place(section.from)) + 4}" y="29" fill="#aaa">${loudness(between(channels, section)).toFixed(1)} LUFS</text>`);
  }
  for (let from = 0; from < length; from += RATE) {
    const level = loudness(between(channels, { from, to: Math.min(length, from + 3 * RATE) }));
    curve.push(`${place(from)},${(HEAD + HIGH + FOOT * (1 - Math.max(0, (level - QUIET) / (LOUD - QUIET)))).toFixed(1)}`);
  }
  const over = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDE}" height="${HEAD + HIGH + FOOT}" font-family="sans-serif" font-size="12" fill="#fff">
    ${words.join('')}<polyline points="${curve.join(' ')}" fill="none" stroke="#fc6" stroke-width="1.5"/></svg>`;
  await sharp({ create: { width: WIDE, height: HEAD + HIGH + FOOT, channels: 3, background: '#12101c' } })
    .composite([{ input: pixels, raw: { width: WIDE, height: HIGH, channels: 3 }, left: 0, top: HEAD }, { input: Buffer.from(over) }])
    .png().toFile(target);
}

module.exports = { sectionsOf, solo, draw };
