#!/usr/bin/env node
// Bakes the game's pictures from the recipes under content/art/ into build/package/, on all cores, only what changed.
//
//   node tools/bake.js                         everything, and the sounds
//   node tools/bake.js assets/heroes/jane …    only files whose package path begins so
//   node tools/bake.js --sheet [folder]        one contact sheet for each baked folder, in build/sheets/
//
// A recipe is a module that exports `pictures`: a list of { file, draw }. draw() gives SVG text, or layers of it, or bytes,
// or text for a .json file. What was baked once is kept in a cache (TRELVO_BAKE_CACHE, else ~/.cache/trelvo-bake) by its drawing: a
// picture is made again only when it would look otherwise, and several checkouts can share one cache.
'use strict';
const fs = require('fs');
const os = require('os');
const path = require('path');
const { fork } = require('child_process');
const { Cache, sizeOf } = require('./bake/cache');
const { findRecipes } = require('./bake/recipes');

const ROOT = path.resolve(__dirname, '..');
const PACKAGE = path.join(ROOT, 'build', 'package');
const STAMPS = path.join(ROOT, 'build', 'baked.json'); // which version of each file lies in the package

const readJson = (file, otherwise) => {
  try {
    return JSON.parse(fs.readFileSync(file, 'utf8'));
  } catch {
    return otherwise;
  }
};

// How far the baking is, on a line that the next one takes the place of.
const progress = {
  parts: {},
  tell(part, done, all) {
    if (!Object.keys(this.parts).length) console.log('Baking what is new of pictures, sounds and music');
    this.parts[part] = { done, all };
    const sum = (key) => Object.values(this.parts).reduce((total, one) => total + one[key], 0);
    if (process.stdout.isTTY) process.stdout.write(`  ${Math.floor((100 * sum('done')) / sum('all'))} % baked  \r`);
  },
  end() {
    if (process.stdout.isTTY) process.stdout.write('\x1b[K');
  },
};

// Drawings take and give back memory by the megabyte. Kept in the process, it need not come from the kernel each time,
// which halves the time (for glibc; others ignore these).
const KEEP_MEMORY = { MALLOC_MMAP_THRESHOLD_: 2 ** 30, MALLOC_TRIM_THRESHOLD_: 2 ** 32, MALLOC_TOP_PAD_: 2 ** 26, MALLOC_ARENA_MAX: 2 };

// Runs jobs on as many worker processes as there are cores. Each job is answered by one message.
class Workers {
  constructor(count) {
    this.queue = [];
    this.idle = [];
    this.all = [];
    this.count = count;
  }

  run(job) {
    return new Promise((resolve, reject) => {
      this.queue.push({ job, resolve, reject });
      this.next();
    });
  }

  next() {
    if (!this.queue.length) return;
    const worker = this.idle.pop() || (this.all.length < this.count && this.start());
    if (!worker) return;
    const { job, resolve, reject } = this.queue.shift();
    const free = () => {
      worker.removeAllListeners();
      this.idle.push(worker);
      this.next();
    };
    worker.once('message', (answer) => {
      free();
      answer.error ? reject(new Error(answer.error)) : resolve(answer);
    });
    worker.once('exit', (code) =>
      reject(new Error(`A worker ended with code ${code} at ${job.files ? job.files[0] : job.recipe}.`)),
    );
    worker.send(job);
  }

  start() {
    const worker = fork(path.join(__dirname, 'bake', 'worker.js'), {
      cwd: ROOT,
      env: { ...process.env, ...KEEP_MEMORY, UV_THREADPOOL_SIZE: '2' },
    });
    this.all.push(worker);
    return worker;
  }

  stop() {
    for (const worker of this.all) worker.kill();
  }
}

// Bakes one recipe's missing files; returns { file: key } for every wanted one.
async function bakeRecipe(recipe, wanted, cache, workers, spent, count) {
  const index = cache.index(recipe.hash) || { files: (await workers.run({ recipe: recipe.file })).files, keys: {} };
  const files = index.files.filter(wanted);
  const missing = files.filter((file) => !index.keys[file] || !cache.has(index.keys[file]));
  count.all += missing.length;
  if (missing.length) progress.tell('pictures', count.done, count.all);
  const jobs = [];
  const share = Math.max(1, Math.min(16, Math.ceil(missing.length / 40))); // neighbours often share a large layer
  for (let i = 0; i < missing.length; i += share)
    jobs.push({ recipe: recipe.file, files: missing.slice(i, i + share) });
  const bake = async (job) => {
    const answer = await workers.run(job);
    progress.tell('pictures', (count.done += job.files.length), count.all);
    return answer;
  };
  const answers = await Promise.allSettled(jobs.map(bake));
  for (const { value } of answers) {
    if (!value) continue;
    Object.assign(index.keys, value.keys);
    spent.push({ recipe: recipe.file, ms: value.ms, files: value.drawn });
  }
  cache.keepIndex(recipe.hash, index);
  const failed = answers.filter((a) => a.status === 'rejected').map((a) => a.reason.message);
  return { keys: Object.fromEntries(files.filter((f) => index.keys[f]).map((f) => [f, index.keys[f]])), failed };
}

// How large each picture is: by that the game sees at its start whether some are missing or were cut short.
function writeList(files) {
  const list = Object.fromEntries(files.map((file) => [file, sizeOf(path.join(PACKAGE, file))]));
  fs.mkdirSync(path.join(PACKAGE, 'data'), { recursive: true });
  fs.writeFileSync(path.join(PACKAGE, 'data', 'pictures.json'), JSON.stringify(list));
}

// Puts the chosen versions into the package, and takes out what no recipe makes any more.
function deliver(chosen, cache, whole) {
  const stamps = readJson(STAMPS, {});
  let written = 0;
  for (const [file, key] of Object.entries(chosen)) {
    const target = path.join(PACKAGE, file);
    if (stamps[file] === key && sizeOf(target) === sizeOf(cache.blob(key))) continue;
    fs.mkdirSync(path.dirname(target), { recursive: true });
    cache.copy(key, target);
    stamps[file] = key;
    written++;
  }
  for (const file of whole ? Object.keys(stamps) : []) {
    if (chosen[file]) continue;
    fs.rmSync(path.join(PACKAGE, file), { force: true });
    delete stamps[file];
  }
  fs.mkdirSync(path.dirname(STAMPS), { recursive: true });
  fs.writeFileSync(STAMPS, JSON.stringify(stamps));
  writeList(Object.keys(stamps));
  return written;
}

function bakeSounds(prefixes) {
  const script = path.join(__dirname, 'bake_sound.js');
  if (!fs.existsSync(script)) return Promise.resolve(0);
  return new Promise((resolve) =>
    fork(script, prefixes, { cwd: ROOT })
      .on('message', ({ done, all }) => progress.tell('sounds', done, all))
      .on('exit', (code) => resolve(code ?? 1)),
  );
}

async function bakePictures(prefixes) {
  const began = Date.now();
  const wanted = (file) => !prefixes.length || prefixes.some((p) => file.startsWith(p));
  const cache = Cache.ofBaker();
  const workers = new Workers(+process.env.TRELVO_BAKE_JOBS || os.cpus().length);
  const chosen = {},
    problems = [],
    spent = [],
    count = { done: 0, all: 0 },
    owner = {};
  await Promise.all(
    findRecipes(ROOT).map(async (recipe) => {
      try {
        const { keys, failed } = await bakeRecipe(recipe, wanted, cache, workers, spent, count);
        problems.push(...failed);
        for (const file of Object.keys(keys)) {
          if (owner[file]) problems.push(`Both ${owner[file]} and ${recipe.file} make ${file}.`);
          owner[file] = recipe.file;
        }
        Object.assign(chosen, keys);
      } catch (error) {
        problems.push(`${recipe.file}: ${error.message}`);
      }
    }),
  );
  workers.stop();
  const written = deliver(chosen, cache, !prefixes.length && !problems.length);
  if (process.env.TRELVO_BAKE_TIMES) reportTimes(spent);
  const told = [...new Set(problems)];
  for (const problem of told.slice(0, 10)) console.error(problem);
  if (told.length > 10) console.error(`And ${told.length - 10} more like these.`); // such as when the disk is full
  const seconds = ((Date.now() - began) / 1000).toFixed(1);
  console.log(
    `Pictures: ${Object.keys(chosen).length} in the package, ${spent.reduce((n, s) => n + s.files, 0)} baked, ${written} written, ${seconds} s.`,
  );
  return problems.length ? 1 : 0;
}

function reportTimes(spent) {
  const sums = {};
  for (const s of spent) {
    const sum = (sums[s.recipe] ||= { ms: 0, files: 0 });
    sum.ms += s.ms;
    sum.files += s.files;
  }
  for (const [recipe, { ms, files }] of Object.entries(sums).sort((a, b) => b[1].ms - a[1].ms)) {
    console.log(`${(ms / 1000).toFixed(1).padStart(7)} s ${String(files).padStart(5)} pictures  ${recipe}`);
  }
}

async function main() {
  const given = process.argv.slice(2);
  if (given[0] === '--sheet') return require('./bake/sheet').makeSheets(PACKAGE, path.join(ROOT, 'build', 'sheets'), given[1]);
  await Cache.ofBaker().alone();
  const [pictures, sounds] = await Promise.all([bakePictures(given), bakeSounds(given)]);
  progress.end();
  return pictures || sounds;
}

main().then(
  (code) => process.exit(code || 0),
  (error) => {
    console.error(error.message);
    process.exit(1);
  },
);
