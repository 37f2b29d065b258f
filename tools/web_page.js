// Writes the page itself: index.html with all of its own code, and the program beside it, packed so that it is small on every
// server. What is named after its content can never meet a part of another version.
'use strict';
const fs = require('fs'), path = require('path'), zlib = require('zlib'), { execFileSync } = require('child_process');
const { createHash } = require('crypto');

const nameOf = (part, hash) => `${part}.${hash.digest('hex').slice(0, 12)}.pack`;

function packProgram(site, part, file) {
  const bytes = zlib.gzipSync(fs.readFileSync(file), { level: 9 }), name = nameOf(part, createHash('sha256').update(bytes));
  fs.writeFileSync(path.join(site, name), bytes);
  return { name, bytes: bytes.length };
}

// core: the pack that the game begins with; next: the one that it asks for first
function writePage(site, core, next) {
  const edition = { developer: process.env.TRELVO_DEVELOPER === 'ON' };
  const files = { core, next, code: packProgram(site, 'code', 'build/web/trelvo.js'), program: packProgram(site, 'program', 'build/web/trelvo.wasm') };
  const code = execFileSync('esbuild', ['page/page.js', '--bundle', '--format=esm', '--minify-whitespace', '--minify-syntax', '--charset=utf8', `--define:FILES=${JSON.stringify(files)}`, `--define:EDITION=${JSON.stringify(edition)}`], { encoding: 'utf8' });
  const page = fs.readFileSync('page/index.html', 'utf8').replace('<script type="module" src="page.js"></script>', () => `<script type="module">${code}</script>`);
  fs.writeFileSync(path.join(site, 'index.html'), page);
  fs.copyFileSync('page/offline.js', path.join(site, 'offline.js'));
}

// The folder may be served meanwhile: whoever opens it finds the old page or the new one, with all that it needs.
function replace(fresh, site) {
  const names = fs.readdirSync(fresh), last = ['index.html'], old = fs.readdirSync(site).filter(name => !names.includes(name));
  for (const name of [...names.filter(name => !last.includes(name)), ...last]) fs.renameSync(path.join(fresh, name), path.join(site, name));
  for (const name of old) fs.rmSync(path.join(site, name), { recursive: true });
  fs.rmdirSync(fresh);
}

module.exports = { nameOf, writePage, replace };
