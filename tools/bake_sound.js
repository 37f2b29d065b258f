#!/usr/bin/env node
// Bakes all sounds of the game from their recipes into build/package/assets/audio/.
//
//   node tools/bake_sound.js                              everything
//   node tools/bake_sound.js assets/audio/monsters ...    only what lies under these package paths
//
// What has not changed comes from the cache: the folder that TRELVO_BAKE_CACHE names, else .cache/bake.
const crypto = require('crypto');
const fs = require('fs');
const os = require('os');
const path = require('path');
const { Worker, isMainThread, parentPort } = require('worker_threads');
const effects = require('./sound/effects');
const music = require('./sound/music');
const { FOLDERS, MANIFESTS, MUSIC, SURROUNDINGS, words } = require('../content/sound/package');

const ROOT = path.join(__dirname, '..');
const PACKAGE = path.join(ROOT, 'build/package');
const AUDIO = 'assets/audio';
const CACHE = path.join(path.resolve(ROOT, process.env.TRELVO_BAKE_CACHE || '.cache/bake'), 'sound');

const KINDS = { effect: effects.render, score: music.renderScore, place: music.renderPlace };

function hash(...parts) {
  const sum = crypto.createHash('sha256');
  for (const part of parts) sum.update(part).update('\0');
  return sum.digest('hex').slice(0, 32);
}

/** Every sound of the package: { file, kind, order, key }. Sounds with the same key are the same. */
function plan() {
  const book = effects.recipes(), sounds = [];
  const add = (folder, name, kind, order, sources) => {
    const extension = kind === 'effect' ? 'wav' : 'ogg';
    sounds.push({ file: path.posix.join(AUDIO, folder, `${name}.${extension}`), kind, order,
      key: `${hash(kind, JSON.stringify(order), ...sources)}.${extension}` });
  };
  const texts = Object.fromEntries(Object.entries(book).map(([, recipe]) => [recipe.book, recipe]));
  for (const name in texts) texts[name] = effects.sources(texts[name]);
  for (const [folder, names] of Object.entries(FOLDERS)) {
    for (const name of words(names)) {
      const order = effects.effect(book, name);
      add(folder, name, 'effect', order, texts[book[order.recipe].book]);
    }
  }
  for (const [folder, own] of Object.entries({ monsters: ['monster', 'monsterHit', 'worldBoss'] })) {
    for (const name in book) {
      if (own.includes(book[name].family)) add(folder, name, 'effect', effects.effect(book, name), texts[book[name].book]);
    }
  }
  for (const [folder, names] of Object.entries(MUSIC)) {
    for (const name of words(names)) add(folder, name, 'score', { name }, music.scoreSources(name));
  }
  for (const [folder, names] of Object.entries(SURROUNDINGS)) {
    for (const name of words(names)) add(folder, name, 'place', { name }, music.placeSources());
  }
  return sounds;
}

/** Writes a file whole or not at all; other bakers may be reading the same cache. */
function put(file, data) {
  fs.mkdirSync(path.dirname(file), { recursive: true });
  const draft = `${file}.${process.pid}.part`;
  fs.writeFileSync(draft, data);
  fs.renameSync(draft, file);
}

/** Renders what the cache lacks, the long pieces first, on all cores. Answers the failures. */
function render(missing) {
  const rank = { score: 0, place: 1, effect: 2 };
  const queue = [...missing].sort((a, b) => rank[a.kind] - rank[b.kind]);
  const failures = [];
  const lane = () => new Promise(done => {
    const worker = new Worker(__filename);
    let sound;
    const next = () => {
      sound = queue.shift();
      if (sound) worker.postMessage({ kind: sound.kind, order: sound.order });
      else worker.terminate().then(() => done());
    };
    worker.on('message', ({ data, error }) => {
      if (error) failures.push(`${sound.file}: ${error}`);
      else put(path.join(CACHE, sound.key), data);
      next();
    });
    worker.on('error', error => { failures.push(`${sound.file}: ${error.message}`); done(); });
    next();
  });
  const lanes = Math.min(queue.length, os.availableParallelism());
  return Promise.all(Array.from({ length: lanes }, lane)).then(() => failures);
}

/** Puts a file into the package unless it is there already. */
function publish(file, data) {
  const target = path.join(PACKAGE, file);
  if (!fs.existsSync(target) || !fs.readFileSync(target).equals(data)) put(target, data);
}

/** Removes sounds that no recipe makes any more, so that the package never holds more than the plan. */
function sweep(kept) {
  const folder = path.join(PACKAGE, AUDIO);
  for (const entry of fs.readdirSync(folder, { recursive: true, withFileTypes: true })) {
    const file = path.join(entry.parentPath ?? entry.path, entry.name);
    if (entry.isFile() && !kept.has(path.relative(PACKAGE, file).replaceAll(path.sep, '/'))) fs.rmSync(file);
  }
}

async function bake(prefixes) {
  const all = plan();
  const wanted = all.filter(({ file }) => !prefixes.length || prefixes.some(prefix => file.startsWith(prefix)));
  const missing = new Map(wanted.filter(({ key }) => !fs.existsSync(path.join(CACHE, key))).map(sound => [sound.key, sound]));
  const failures = await render(missing.values());
  for (const failure of failures) console.error(`sound: ${failure}`);
  if (failures.length) return false;
  for (const { file, key } of wanted) publish(file, fs.readFileSync(path.join(CACHE, key)));
  const manifests = MANIFESTS.map(folder => `${AUDIO}/${folder}/manifest.json`);
  MANIFESTS.forEach((folder, n) => {
    const records = words(FOLDERS[folder]).map(name => ({ name }));
    publish(manifests[n], Buffer.from(JSON.stringify(records, null, 1) + '\n'));
  });
  if (!prefixes.length) sweep(new Set([...all.map(({ file }) => file), ...manifests]));
  console.log(`sound: ${wanted.length} files, ${missing.size} baked anew`);
  return true;
}

if (!isMainThread) {
  parentPort.on('message', ({ kind, order }) => {
    try {
      parentPort.postMessage({ data: KINDS[kind](order) });
    } catch (error) {
      parentPort.postMessage({ error: error.stack });
    }
  });
} else if (require.main === module) {
  bake(process.argv.slice(2)).then(good => { process.exitCode = good ? 0 : 1; });
}

module.exports = { plan, bake, PACKAGE };
