#!/usr/bin/env node
// Bakes all sounds of the game from their recipes into build/package/assets/audio/.
//
//   node tools/bake_sound.js                              everything
//   node tools/bake_sound.js assets/audio/monsters ...    only what lies under these package paths
//
// What has not changed comes from the same cache as the pictures (tools/bake/cache.js).
const fs = require('fs');
const path = require('path');
const crew = require('./sound/crew');
const { plan, PACKAGE, AUDIO, CACHE } = require('./sound/plan');
const { put } = require('./sound/render');

const LONGEST_FIRST = ['score', 'place', 'effect'];

/** Renders what the cache lacks; answers what went wrong. */
async function render(sounds) {
  const tell = done => process.send?.({ done, all: sounds.length });  // to whoever bakes the pictures meanwhile
  if (sounds.length) tell(0);
  const jobs = sounds.map(({ file, kind, order, key }) => ({ task: 'render', file, kind, order,
    target: path.join(CACHE, key) }));
  jobs.sort((a, b) => LONGEST_FIRST.indexOf(a.kind) - LONGEST_FIRST.indexOf(b.kind));
  const results = await crew.run(jobs, tell);
  return results.filter(({ error }) => error).map(({ job, error }) => `${job.file}: ${error}`);
}

/** Puts a file into the package unless it is there already. */
function publish(file, data) {
  const target = path.join(PACKAGE, file);
  if (!fs.existsSync(target) || !fs.readFileSync(target).equals(data)) put(target, data);
}

/** Removes sounds that no recipe makes any more, so that the package never holds more than the plan. */
function sweep(folder, kept) {
  for (const entry of fs.readdirSync(path.join(PACKAGE, folder), { withFileTypes: true })) {
    const file = `${folder}/${entry.name}`;
    if (entry.isDirectory()) sweep(file, kept);
    else if (!kept.has(file)) fs.rmSync(path.join(PACKAGE, file));
  }
}

async function bake(prefixes) {
  const wanted = file => !prefixes.length || prefixes.some(prefix => file.startsWith(prefix));
  const sounds = plan().filter(({ file }) => wanted(file));
  const missing = new Map(sounds.filter(({ key }) => !fs.existsSync(path.join(CACHE, key))).map(sound => [sound.key, sound]));
  const failures = await render([...missing.values()]);
  for (const failure of failures) console.error(`sound: ${failure}`);
  if (failures.length) return false;

  for (const { file, key } of sounds) publish(file, fs.readFileSync(path.join(CACHE, key)));
  if (!prefixes.length) sweep(AUDIO, new Set(sounds.map(({ file }) => file)));
  console.log(`Sounds: ${sounds.length} in the package, ${missing.size} baked.`);
  return true;
}

bake(process.argv.slice(2)).then(good => { process.exitCode = good ? 0 : 1; });
