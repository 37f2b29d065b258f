// Plays scores and the sounds of places, and makes loops of them that have no seam.
const fs = require('fs');
const os = require('os');
const path = require('path');
const { execFileSync } = require('child_process');
const { RATE, seed, gain, high, low } = require('./synth');
const { biquad, limit, loudness, toWav } = require('./measure');
const { parse, duration } = require('./score');
const { toMidi } = require('./players');
const places = require('../../content/sound/places');
const { PLACE, CALL, musicLevel } = require('../../content/sound/package');

const SCORES = path.join(__dirname, '../../content/sound/scores');
const SOUND_FONT = '/usr/share/sounds/sf3/MuseScore_General_Full.sf3';
const EVENED = 0.4;                           // of the way from a moment's loudness to that of the piece

/** An open file without a name. Nothing of it stays behind, however the baking ends. */
function nameless(data) {
  const name = path.join(os.tmpdir(), `trelvo-sound-${process.pid}`), file = fs.openSync(name, 'w+');
  fs.rmSync(name);
  fs.writeFileSync(file, data);
  return file;
}

const GIVEN = '/proc/self/fd/3', MADE = '/proc/self/fd/4';  // how the program below finds its two files
/** Runs a program that makes one file from another, and answers what it made. */
function through(data, program, args) {
  const given = nameless(data), made = nameless('');
  try {
    execFileSync(program, args, { stdio: ['ignore', 'ignore', 'pipe', given, made] });
    return fs.readFileSync(made);
  } finally {
    for (const file of [given, made]) fs.closeSync(file);
  }
}

const toOgg = (channels, quality) =>
  through(toWav(channels), 'oggenc', ['-Q', '-s', '1', '-q', String(quality), '-o', MADE, GIVEN]);

function play(midi) {
  if (!fs.existsSync(SOUND_FONT)) throw new Error(`the sound font ${SOUND_FONT} is missing (see tools/packages.txt)`);
  const raw = through(midi, 'fluidsynth', ['-n', '-i', '-q', '-R', '0', '-C', '0', '-g', '0.4', '-r', String(RATE),
    '-o', 'synth.polyphony=512', '-o', 'synth.dynamic-sample-loading=1', '-T', 'raw', '-O', 'float', '-E', 'little', '-F', MADE,
    SOUND_FONT, GIVEN]);
  const samples = new Float32Array(raw.buffer, raw.byteOffset, raw.length >> 2);
  return [0, 1].map(side => {
    const channel = new Float32Array(samples.length >> 1);
    for (let i = 0; i < channel.length; i++) channel[i] = samples[2 * i + side];
    return channel;
  });
}

/** What rings on after the last bar rings into the first one. */
function wrapped(channel, length) {
  const out = channel.slice(0, length);
  for (let i = length; i < channel.length; i++) out[i % length] += channel[i];
  return out;
}

/** Takes a loop a share of the way from each moment's loudness to that of the whole: a fight would cover what is too quiet. */
function evened(loop, share) {
  const length = loop[0].length, count = Math.floor(length / RATE), window = Math.min(length, 4 * RATE), whole = loudness(loop);
  const around = from => loop.map(channel => {            // it goes on as it begins
    const rest = channel.subarray(from, from + window), out = new Float32Array(window);
    out.set(rest);
    out.set(channel.subarray(0, window - rest.length), rest.length);
    return out;
  });
  const lifts = Array.from({ length: count }, (_, n) =>
    share * Math.max(-12, Math.min(12, whole - loudness(around(Math.round(n / count * length))))));
  for (const channel of loop) {
    for (let i = 0; i < length; i++) {
      const at = (i - window / 2) / length * count + count, from = Math.floor(at), part = at - from;  // amid what was measured
      channel[i] *= Math.pow(10, (lifts[from % count] * (1 - part) + lifts[(from + 1) % count] * part) / 20);
    }
  }
  return loop;
}

/** A hall: eight echoes that feed each other, softer and darker each time. */
function hall([left, right], amount, seconds) {
  const lines = [1433, 1601, 1867, 2053, 2251, 2399, 2617, 2903].map(length => new Float32Array(length));
  const backs = lines.map(line => Math.pow(10, -3 * line.length / RATE / seconds));
  const soft = new Float32Array(8), heard = new Float32Array(8);
  const sends = [left, right].map(side => low(high(side, 260), 6500));
  const out = [new Float32Array(left.length), new Float32Array(left.length)];
  for (let i = 0; i < left.length; i++) {
    let sum = 0;
    for (let n = 0; n < 8; n++) {
      soft[n] += 0.55 * (lines[n][i % lines[n].length] - soft[n]);
      heard[n] = soft[n] * backs[n];
      sum += heard[n];
    }
    for (let n = 0; n < 8; n++) {
      lines[n][i % lines[n].length] = 0.35 * sends[n % 2][i] + heard[n] - sum / 4;
      out[n % 2][i] += soft[n] * (n < 4 ? 1 : -1);
    }
  }
  for (const [c, side] of [left, right].entries()) {
    for (let i = 0; i < side.length; i++) out[c][i] = side[i] + amount * out[c][i];
  }
  return out;
}

/** A gentle lift or cut around a pitch, in decibels. */
function tilt(sound, pitch, decibels) {
  const a = Math.pow(10, decibels / 40), w = 2 * Math.PI * pitch / RATE, s = Math.sin(w) / 1.4, c = Math.cos(w);
  return biquad(sound, [(1 + s * a) / (1 + s / a), -2 * c / (1 + s / a), (1 - s * a) / (1 + s / a), -2 * c / (1 + s / a),
    (1 - s / a) / (1 + s / a)]);
}

/** Works on a loop that is led in by its own end, so that halls and limiters are in full swing where it begins. */
function ledIn(loop, work) {
  const lead = Math.min(loop[0].length, 6 * RATE);
  const led = loop.map(channel => {
    const out = new Float32Array(lead + channel.length);
    out.set(channel.subarray(channel.length - lead));
    out.set(channel, lead);
    return out;
  });
  return work(led).map(channel => channel.subarray(lead));
}

const mastered = (loop, level) => ledIn(loop, led => {
  const turn = Math.pow(10, (level - loudness(led)) / 20);
  return limit(led.map(channel => gain(channel, turn)), 0.84, 0.2);
});

function score(name) {
  try {
    return parse(fs.readFileSync(path.join(SCORES, `${name}.txt`), 'utf8'));
  } catch (error) {
    throw new Error(`the score "${name}": ${error.message}`);
  }
}

/** Drums and basses stand in front, where one hears them strike, and everybody else further back in the hall. */
function inTheirPlaces(piece) {
  const inFront = ({ drums, program }) => drums || (program >= 32 && program < 40);  // General MIDI's basses
  const length = Math.round(duration(piece) * RATE), sum = [new Float32Array(length), new Float32Array(length)];
  for (const [group, amount, seconds] of [[inFront, 0.14, 1.1], [setup => !inFront(setup), 0.36, 1.9]]) {
    const loop = play(toMidi(piece, group)).map(side => tilt(high(wrapped(side, length), 36), 240, -1.5));
    ledIn(loop, led => hall(led, amount, seconds)).forEach((side, c) => side.forEach((sample, i) => { sum[c][i] += sample; }));
  }
  return sum;
}

const renderScore = ({ name, level }) => toOgg(mastered(evened(inTheirPlaces(score(name)), EVENED), level), 3);

function renderPlace({ name, level }) {
  seed(name);
  const { loop, channels } = places.make(name);
  if (loop) return toOgg(mastered(channels, level), 2);
  const turn = Math.pow(10, (level - loudness(channels)) / 20);
  return toOgg(limit(channels.map(channel => gain(channel, turn))), 3);
}

/** What a baked piece has to measure up to: its loudness, whether it is a loop, and how long that lasts. */
function aim(kind, name) {
  if (kind === 'score') return { level: musicLevel(name), loop: true, seconds: duration(score(name)) };
  return name in places.beds ? { level: PLACE, loop: true, seconds: places.BED } : { level: CALL, loop: false };
}

const read = (...files) => files.map(file => fs.readFileSync(file));
const tools = () => read(__filename, path.join(__dirname, 'synth.js'), path.join(__dirname, 'measure.js'));

const scoreSources = name => [...tools(), ...read(path.join(__dirname, 'score.js'), path.join(__dirname, 'players.js'), path.join(SCORES, `${name}.txt`))];
const placeSources = () => [...tools(), ...read(path.join(SCORES, '../places.js'))];

module.exports = { aim, score, play, renderScore, renderPlace, scoreSources, placeSources };
