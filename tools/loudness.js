#!/usr/bin/env node
// Is the game heard as it should be? An evening of a new player goes through the game's own mixer, without a sound card and a hundred
// times as fast as one plays it. Each kind of moment is measured as broadcasters do it (EBU R 128).
//
//   ./test Recording && node tools/loudness.js            prints a table, and ends with 1 when something is out of its limits
//   ./test Recording && node tools/loudness.js FOLDER     also leaves the recordings there, to listen to
'use strict';
const { execFileSync } = require('child_process');
const fs = require('fs');
const os = require('os');
const path = require('path');
const { fromWav, loudness, moment, truePeak } = require('./sound/measure');

const PLAYER = path.join(__dirname, '../build/test/tests/test_evening');

// What is measured, and between which two numbers it should lie: the whole of it in LUFS, or its loudest moment. Games lie between
// -23 and -16. Who turns up a soft camp would be shouted at by the fight, and the best moments are the loudest.
const ROWS = [
  ['camp', heard => heard.camp.whole, () => [-26.5, -23.5]],
  ['fight', heard => heard.fight.whole, () => [-22.5, -19.5]],
  ['fight of a strong hero', heard => heard.strong_fight.whole, () => [-22.5, -19.5]],
  ['bosses', heard => heard.boss.whole, heard => [heard.fight.whole, heard.fight.whole + 2]],
  ['victory', heard => heard.victory.whole, heard => [heard.fight.whole + 2, heard.fight.whole + 5]],
  ['defeat', heard => heard.defeat.whole, heard => [heard.fight.whole - 8, heard.fight.whole - 2]],
  ['ten common cards, loudest moment', heard => heard.ten_common_cards.loudest, () => [-24, -20]],
  ['an SR card', heard => heard.sr.loudest, heard => [heard.ten_common_cards.loudest + 2, 0]],
  ['an SSR card', heard => heard.ssr.loudest, heard => [heard.sr.loudest + 2, 0]],
  ['a UR card', heard => heard.ur.loudest, heard => [heard.ssr.loudest + 2, -12]],
  ['while one looks at an SSR card', heard => heard.looking_at_ssr.whole, () => [-28, -22]],
  ['while one looks at a UR card', heard => heard.looking_at_ur.whole, () => [-28, -22]],
  ['highest peak of all, dB', heard => Math.max(...Object.values(heard).map(({ peak }) => peak)), () => [-12, -1]],
];

function measured(file) {
  const { rate, channels } = fromWav(fs.readFileSync(file));
  return { whole: loudness(channels, rate), loudest: moment(channels, rate), peak: 20 * Math.log10(truePeak(channels)) };
}

function record(folder) {
  if (!fs.existsSync(PLAYER)) throw new Error('first build whoever plays: ./test Recording');
  fs.mkdirSync(folder, { recursive: true });
  execFileSync(PLAYER, ['--gtest_filter=Recording.*'], { env: { ...process.env, EVENING_SOUND: folder }, stdio: ['ignore', 'pipe', 'inherit'], encoding: 'utf8' });
  const files = fs.readdirSync(folder).filter(name => name.endsWith('.wav'));
  return Object.fromEntries(files.map(name => [name.slice(0, -4), measured(path.join(folder, name))]));
}

function print(heard) {
  let good = true;
  for (const [name, value, limits] of ROWS) {
    const [least, most] = limits(heard), is = value(heard), right = is >= least && is <= most;
    good &&= right;
    console.log(`${name.padEnd(34)}${is.toFixed(1).padStart(6)}   ${least.toFixed(1)} to ${most.toFixed(1)}${right ? '' : '   <- out of its limits'}`);
  }
  return good;
}

const [kept] = process.argv.slice(2), folder = kept || fs.mkdtempSync(path.join(os.tmpdir(), 'trelvo-heard-'));
process.exitCode = 1;
try {
  if (print(record(folder))) process.exitCode = 0;
} catch (error) {
  console.error(error.stdout || error.message);  // what went wrong in that evening, or here
} finally {
  if (!kept) fs.rmSync(folder, { recursive: true, force: true });
}
