// Finds the recipes under content/art/ and gives each a hash over everything its pictures depend on: its own text,
// every module and data file it requires, and the pinned versions of the picture packages.
'use strict';
const fs = require('fs');
const path = require('path');
const { createHash } = require('crypto');
const { filesOf } = require('./folders');

const sha = (text) => createHash('sha256').update(text).digest('hex').slice(0, 24);

const KEEPER = path.join(__dirname, 'cache.js'); // how pictures are kept changes none of them

function resolve(from, name) {
  if (name.includes('/*/')) return Object.values(filesOf(path.dirname(from), name));
  const base = path.resolve(path.dirname(from), name);
  return [base, base + '.js', base + '.json', path.join(base, 'index.js')].find((f) => fs.existsSync(f) && fs.statSync(f).isFile()) || [];
}

// The text of a module, the local modules it requires and the files it reads by path.join(__dirname, '…') or inFolders.
function reader() {
  const seen = new Map();
  return (file) => {
    if (!seen.has(file)) {
      const text = fs.readFileSync(file, 'utf8');
      const needs = file.endsWith('.js') ? [...text.matchAll(/(?:require\(|__dirname, )'(\.[^']+)'\)/g)].flatMap((m) => resolve(file, m[1])).filter((f) => f !== KEEPER) : [];
      seen.set(file, { text, needs });
    }
    return seen.get(file);
  };
}

function walk(folder) {
  return fs.readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    const file = path.join(folder, entry.name);
    return entry.isDirectory() ? walk(file) : entry.name.endsWith('.js') ? [file] : [];
  }).sort();
}

function findRecipes(root) {
  const read = reader();
  const packages = sha(JSON.stringify(JSON.parse(fs.readFileSync(path.join(root, 'package.json'), 'utf8')).dependencies));
  return walk(path.join(root, 'content', 'art')).filter((file) => /^(module\.)?exports.*\bpictures\b/m.test(read(file).text)).map((file) => {
    const all = new Set(), visit = (f) => { if (!all.has(f)) { all.add(f); read(f).needs.forEach(visit); } };
    visit(file);
    const texts = [...all].sort().map((f) => path.relative(root, f) + '\n' + read(f).text);
    return { file: path.relative(root, file), hash: sha([packages, ...texts].join('\0')) };
  });
}

module.exports = { findRecipes, sha };
