#!/usr/bin/env node
// Two types of one name outside any namespace are one type to the linker: it takes the functions of the first for both,
// and memory is written over. The compiler sees only one of them at a time, so this looks at all.
'use strict';
const fs = require('fs');
const path = require('path');

const ROOT = path.resolve(__dirname, '../src');
const sources = (folder) => fs.readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
  const file = path.join(folder, entry.name);
  return entry.isDirectory() ? sources(file) : /\.(h|cpp)$/.test(entry.name) ? [file] : [];
});

// Types that a file defines outside of all namespaces. Our style begins those, and namespaces, at the start of a line.
function types(file) {
  const found = [];
  let inside = 0;
  for (const line of fs.readFileSync(file, 'utf8').split('\n')) {
    if (/^(inline )?namespace\b.*\{$/.test(line)) inside++;
    else if (inside && /^\}  \/\/ namespace/.test(line)) inside--;
    const type = !inside && line.match(/^(?:template <.*> )?(?:struct|class) (\w+)(?: final)?(?: : [^;]*)? \{/);
    if (type) found.push(type[1]);
  }
  return found;
}

const where = new Map();
for (const file of sources(ROOT)) for (const type of types(file)) where.set(type, [...(where.get(type) || []), path.relative(ROOT, file)]);
const twice = [...where].filter(([, files]) => files.length > 1);
for (const [type, files] of twice) console.error(`${type} is defined in ${files.join(' and ')}`);
console.log(`Names: ${where.size} types, ${twice.length} defined twice.`);
process.exitCode = where.size < 50 || twice.length ? 1 : 0;
