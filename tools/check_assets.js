#!/usr/bin/env node
// Nothing that the game names may be missing from the package: neither the files that code asks for
// (content/art/expected.txt, with their sizes and numbers of frames) nor those that the data names.
//
//   node tools/check_assets.js          ends with 1 and names what is absent or too small
//   node tools/check_assets.js --all    also names what the game can do without
'use strict';
const fs = require('fs');
const path = require('path');
const sharp = require('sharp');
const documents = require('./documents');

const ROOT = path.resolve(__dirname, '..');
const PACKAGE = path.join(ROOT, 'build', 'package');

// "a_{b,c_[1-3]}.png" → every name it stands for. Braces hold no further braces.
function expand(pattern) {
  const braces = pattern.match(/\{([^}]*)\}/);
  if (braces) return braces[1].split(',').flatMap((word) => expand(pattern.replace(braces[0], () => word)));
  const span = pattern.match(/\[(\d+)-(\d+)\]/);
  if (!span) return [pattern];
  const [, from, to] = span, count = to - from + 1;
  return Array.from({ length: count },
    (_, i) => expand(pattern.replace(span[0], String(+from + i).padStart(from.length, '0')))).flat();
}

function readExpected() {
  const rows = fs.readFileSync(path.join(ROOT, 'content/art/expected.txt'), 'utf8').split('\n').filter((row) =>
    row.trim() && !row.startsWith('#')
  );
  return rows.flatMap((row) => {
    const [pattern, size, ...reader] = row.split(/\s+/), exact = size.startsWith('='),
      [width, height] = size.replace('=', '').split('x').map(Number);
    return expand(pattern.replace('~', '')).map((file) => ({
      file,
      exact,
      width,
      height,
      reader: reader.join(' '),
      optional: pattern.startsWith('~'),
    }));
  });
}

// Files and folders that any document of the data names.
const namedInData = () =>
  documents.names().flatMap((name) =>
    [...JSON.stringify(documents.load(name)).matchAll(/"(assets\/[^"%]+)"/g)].map((m) => ({ file: m[1], reader: name })),
  );

async function fault({ file, exact, width, height }) {
  const full = [PACKAGE, path.join(ROOT, 'content')].map((folder) => path.join(folder, file)).find(fs.existsSync);
  if (!full) return 'is missing: nobody draws it, or not since node tools/bake.js';
  if (!width) return '';
  const is = await sharp(full).metadata();
  const good = exact ? is.width === width && is.height === height : is.width >= width && is.height >= height;
  return good ? '' : `is ${is.width} × ${is.height} instead of ${exact ? '' : 'at least '}${width} × ${height}`;
}

async function main() {
  if (!fs.existsSync(PACKAGE)) throw new Error('Nothing is baked yet: node tools/bake.js');
  const all = process.argv.includes('--all'),
    wanted = [...readExpected(), ...namedInData()].filter((w) => all || !w.optional);
  const faults = new Map();
  for (const w of wanted) {
    const found = await fault(w);
    if (found) faults.set(`${w.file} ${found}`, w.reader);
  }
  for (const [text, reader] of faults) console.log(`${text} (${reader})`);
  console.log(`${wanted.length} files asked for, ${faults.size} at fault.`);
  return faults.size ? 1 : 0;
}

main().then((code) => process.exit(code), (error) => {
  console.error(error.message);
  process.exit(1);
});
