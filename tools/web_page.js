// Writes the page itself: index.html with all of its own code, and what the game begins with beside it, packed so that it is small
// on every server. What is named after its content can never meet a part of another version.
'use strict';
const fs = require('fs'), path = require('path'), { execFileSync } = require('child_process');
const { createHash } = require('crypto');
const { makeParts } = require('./web_program.js');

const LOGO = 'assets/ui/logo/trelvo_logo.png';
const nameOf = (part, hash) => `${part}.${hash.digest('hex').slice(0, 12)}.pack`;

function tell(site, name) {
  const { size } = fs.statSync(path.join(site, name));
  console.log(`${(size / 1e6).toFixed(1).padStart(6)} MB  ${name}`);
  return size;
}

// A quarter smaller than what servers and browsers pack by themselves; the page has the means to unpack it.
function packTight(site, part, file) {
  const bytes = execFileSync('xz', ['--stdout', '--check=crc32', '--lzma2=preset=9e,pb=0', file], { maxBuffer: 1e8 });
  const name = nameOf(part, createHash('sha256').update(bytes));
  fs.writeFileSync(path.join(site, name), bytes);
  return { name, bytes: tell(site, name) };
}

// What the page shows before the game can: the picture of each loading screen, in a pack with the logo. The page finds both by their places.
function packScenes(site, logo) {
  const staged = 'build/web-scenes', loose = path.resolve(staged, 'scene.zip');
  return JSON.parse(fs.readFileSync('content/data/loading_scenes.json', 'utf8')).scenes.map(({ art }) => {
    const picture = fs.readFileSync(path.join('build/package', art)), hash = createHash('sha256').update(picture).update(logo);
    for (const [name, bytes] of [[art, picture], [LOGO, logo]]) {
      fs.mkdirSync(path.join(staged, path.dirname(name)), { recursive: true });
      fs.writeFileSync(path.join(staged, name), bytes);
    }
    fs.rmSync(loose, { force: true });
    execFileSync('zip', ['-q', '-X', '-0', loose, art, LOGO], { cwd: staged });
    const name = `${path.parse(art).name}.${hash.digest('hex').slice(0, 12)}.zip`, pack = fs.readFileSync(loose);
    fs.writeFileSync(path.join(site, name), pack);
    const place = bytes => [pack.indexOf(bytes), pack.indexOf(bytes) + bytes.length];
    return { name, scene: place(picture), logo: place(logo) };
  });
}

// The script around the program, and its two parts.
async function packProgram(site) {
  const [first, rest] = await makeParts(), code = 'build/web/small.js';
  execFileSync('esbuild', ['build/web/trelvo.js', '--minify', `--outfile=${code}`, '--log-level=error']);
  return { code: packTight(site, 'code', code), program: packTight(site, 'program', first), rest: packTight(site, 'rest', rest) };
}

// files: the program's; core, the pack that the game begins with; next, those that it asks for first
function writePage(site, files, logo) {
  const edition = { developer: process.env.TRELVO_DEVELOPER === 'ON' };
  const code = execFileSync('esbuild', ['page/page.js', '--bundle', '--format=esm', '--minify-whitespace', '--minify-syntax', '--charset=utf8', `--define:FILES=${JSON.stringify(files)}`, `--define:SCENES=${JSON.stringify(packScenes(site, logo))}`, `--define:EDITION=${JSON.stringify(edition)}`], { encoding: 'utf8' });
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

module.exports = { LOGO, nameOf, packProgram, packTight, tell, writePage, replace };
