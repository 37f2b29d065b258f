// Makes the program for browsers small, in two parts: what the game needs until it shows its first picture, and the rest, which comes
// behind that picture. The rest is whatever only the rooms of the game define; it calls the first part as if both were one. The first part
// has substitutes for what it calls there, until the page has put the rest in place (page/first.js).
'use strict';
const fs = require('fs'), path = require('path'), { promisify } = require('util'), execFile = promisify(require('child_process').execFile);

const BUILD = 'build/web', MOST = { maxBuffer: 1e9 };
const FEATURES = ['--enable-simd', '--enable-sign-ext', '--enable-mutable-globals', '--enable-nontrapping-float-to-int', '--enable-bulk-memory'];
// Rooms that nobody enters before the camp, and the library that reads sounds, of which the first picture has none.
const ROOMS = /\/src\/game\/(rules|fight|hub|run|hud|online|lobby|events|trade|items|collection|gacha|farm|social|guild|goods)\/|\/web_(vorbisfile|ogg)\.dir\//;
// What is called before that all the same: whatever sets up the program's variables, and the question which pictures the camp will need.
const CALLED_EARLY = ['__wasm_call_ctors', 'camp::first_pictures()'];

const run = async (program, ...words) => (await execFile(program, words, MOST)).stdout;
// A function's name as these tools write it.
const written = name => name.replace(/[^\w!#$%&'*+\-./:<=>?@^`|~]/g, sign => '\\' + sign.charCodeAt(0).toString(16).padStart(2, '0'));

function* objectsIn(folder) {
  for (const entry of fs.readdirSync(folder, { withFileTypes: true })) {
    const name = path.join(folder, entry.name);
    if (entry.isDirectory()) yield* objectsIn(name);
    else if (name.endsWith('.o')) yield name;
  }
}
const definedIn = async objects => new Set((await run('emnm', '--demangle', '--defined-only', '--format=just-symbols', ...objects)).split('\n').map(written));

// What they call by name, and what that calls.
async function calledBy(program, names) {
  const calls = new Map(), all = new Set(names.map(written));
  for (const [, from, to] of (await run('wasm-opt', ...FEATURES, '--print-call-graph', program, '-o', '/dev/null')).matchAll(/^ +"(.*)" -> "(.*)"; \/\/ call$/gm)) {
    if (!calls.has(from)) calls.set(from, []);
    calls.get(from).push(to);
  }
  for (const name of all) for (const called of calls.get(name) || []) all.add(called);
  return all;
}

// Answers the files of both parts. They are cut apart before functions that do the same become one: that one may have any of their names.
async function makeParts() {
  const whole = `${BUILD}/whole.wasm`, list = `${BUILD}/rest.txt`, parts = [`${BUILD}/first.wasm`, `${BUILD}/rest.wasm`];
  const inlined = ['--low-memory-unused', '--optimize-level=2', '--shrink-level=1', '--post-emscripten', '--inlining-optimizing', '--dae-optimizing', '--remove-unused-module-elements'];
  await run('wasm-opt', ...FEATURES, '-g', ...inlined, `${BUILD}/trelvo.wasm`, '-o', whole);
  const objects = [...objectsIn(`${BUILD}/CMakeFiles`), ...objectsIn(`${BUILD}/cmake/web`)];
  const [early, late, called] = await Promise.all([definedIn(objects.filter(file => !ROOMS.test(file))), definedIn(objects.filter(file => ROOMS.test(file))), calledBy(whole, CALLED_EARLY)]);
  fs.writeFileSync(list, [...late].filter(name => !early.has(name) && !called.has(name)).join('\n'));
  await run('wasm-split', ...FEATURES, '--split', '--quiet', '--export-prefix=%', `--split-funcs=@${list}`, '--placeholdermap', whole, '-o1', parts[0], '-o2', parts[1]);
  await Promise.all(parts.map(part => run('wasm-opt', ...FEATURES, '--low-memory-unused', '-Os', part, '-o', part)));
  return parts;
}

module.exports = { makeParts };
