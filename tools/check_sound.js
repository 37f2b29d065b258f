#!/usr/bin/env node
// Measures the baked sounds in build/package/: every file is there and in its format, none clips or clicks, each
// family is as loud as it should be, loops close, and every monster of the game has its voice.
const crypto = require('crypto');
const fs = require('fs');
const path = require('path');
const crew = require('./sound/crew');
const { plan, PACKAGE, AUDIO } = require('./sound/plan');

const has = file => fs.existsSync(path.join(PACKAGE, file));
const json = file => JSON.parse(fs.readFileSync(file, 'utf8'));

/** What the game's data asks for, whatever our own list of files says. */
function monsterFiles() {
  const sets = json(path.join(__dirname, '../content/data/monster_sets.json'));
  const casts = Object.keys(sets).filter(key => key.startsWith('stage_')).map(key => sets[key]);
  const file = ({ id }, move) => `${AUDIO}/monsters/${id}_${move}.wav`;
  return casts.flatMap(({ normal, boss }) => [file(boss, 'spawn'),
    ...[...normal, boss].flatMap(monster => ['attack', 'hit', 'death'].map(move => file(monster, move)))]);
}

/** Many sounds lie in several folders; each is measured once, as long as the files are the same. */
function different(sounds) {
  const seen = new Map();
  for (const sound of sounds) seen.set(sound.key + crypto.createHash('md5').update(fs.readFileSync(path.join(PACKAGE,
    sound.file))).digest('hex'), sound);
  return [...seen.values()];
}

async function main() {
  const all = plan();
  const missing = new Set([...all.map(({ file }) => file), ...monsterFiles()].filter(file => !has(file)));
  const sounds = different(all.filter(({ file }) => !missing.has(file)));
  sounds.sort((a, b) => (a.kind < b.kind ? 1 : -1));
  const results = await crew.run(sounds.map(sound => ({ task: 'check', ...sound })));
  const faults = [...missing].map(file => `${file} is missing: it has no recipe, or not since node tools/bake.js`);
  for (const { job, answer, error } of results) {
    const own = error ? [`cannot be read: ${error}`] : answer;
    faults.push(...own.map(fault => `${job.file} ${fault}`));
  }
  for (const fault of faults) console.error(fault);
  console.log(`Sounds: ${sounds.length} measured, ${faults.length} faults.`);
  process.exitCode = faults.length ? 1 : 0;
}

main();
