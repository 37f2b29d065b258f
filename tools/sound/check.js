// Measures one baked sound and says what is wrong with it.
const fs = require('fs');
const path = require('path');
const { execFileSync } = require('child_process');
const { PACKAGE } = require('./plan');
const { RATE } = require('./synth');
const { impact, loudness, peak, fromWav } = require('./measure');

function read(file) {
  if (file.endsWith('.wav')) return fromWav(fs.readFileSync(file));
  return fromWav(execFileSync('oggdec', ['-Q', '-o', '-', file], { maxBuffer: 1 << 28 }));
}

/** Whether one hears a click where the end of a loop meets its beginning: the sound turns there more sharply than it
    does around, and by more than a small part of its level. (A compressed loop is never perfectly smooth.) */
function clicks(channel) {
  const at = i => channel[(i + channel.length) % channel.length];
  const bend = i => Math.abs(at(i + 1) - 2 * at(i) + at(i - 1));
  const bends = [];
  let power = 0;
  for (let i = -RATE / 100; i < RATE / 100; i++) {
    power += at(i) ** 2;
    if (i < -2 || i > 1) bends.push(bend(i));
  }
  const usual = bends.sort((a, b) => a - b)[Math.floor(bends.length * 0.9)];
  const level = Math.sqrt(power / (RATE / 50)), sharpest = Math.max(bend(-1), bend(0));
  return sharpest > 2 * usual && sharpest > 0.25 * level;
}

/** How much the level changes over the seam, in decibels. */
function step(channel) {
  const power = part => part.reduce((sum, sample) => sum + sample * sample, 1e-6);
  const reach = Math.min(RATE / 2, channel.length >> 2);
  return Math.abs(10 * Math.log10(power(channel.subarray(0, reach)) / power(channel.subarray(-reach))));
}

function loopFaults(kind, channel) {
  const found = [];
  if (clicks(channel)) found.push('clicks where it loops');
  // A tune may end in a rest and begin with a chord; a noise that goes on may not change.
  if (kind !== 'score' && step(channel) > 6) found.push(`changes by ${step(channel).toFixed(0)} dB where it loops`);
  return found;
}

/** The faults of a sound of the plan, each a few words that follow its name. */
function faults({ file, kind, level, loop, seconds }) {
  const { rate, bits, channels } = read(path.join(PACKAGE, file)), found = [];
  const expect = (good, fault) => { if (!good) found.push(fault); };

  const sides = kind !== 'effect' && loop ? 2 : 1;
  expect(rate === RATE && bits === 16 && channels.length === sides, `is ${rate} Hz, ${bits} bits, ${channels.length} channels`);
  const lasts = channels[0].length / rate;
  expect(!seconds || Math.abs(lasts - seconds) < 0.001, `lasts ${lasts.toFixed(2)} s instead of ${seconds}`);
  const highest = 20 * Math.log10(peak(channels));
  expect(highest < -0.3, `peaks at ${highest.toFixed(1)} dB`);

  // Very short sounds cannot be as loud as long ones without being crushed, so they may stay below.
  const heard = kind === 'effect' ? impact(channels) : loudness(channels), under = kind === 'effect' ? 3 : 1;
  expect(heard < level + 1 && heard > level - under, `is heard at ${heard.toFixed(1)} LUFS instead of ${level.toFixed(1)}`);

  for (const channel of channels) {
    if (loop) found.push(...loopFaults(kind, channel));
    else expect(Math.max(Math.abs(channel[0]), Math.abs(channel[channel.length - 1])) < 0.004, 'clicks at an end');
  }
  return [...new Set(found)];
}

module.exports = { read, faults };
