#!/usr/bin/env node
// Whoever's work travels along with the game is named in content/credits.md, as their licences ask: what the pictures and fonts
// are drawn from, what plays the music, and the libraries that the page takes along.
'use strict';
const fs = require('fs');
const path = require('path');

const read = (file) => fs.readFileSync(path.join(__dirname, '..', file), 'utf8');
const TOOLS = /^(fontkit|sharp|svg-path-bbox|svgpath)$/;  // they only draw
const CALLED = { 'libsdl2-image': 'SDL_image', libsdl2: 'SDL', 'libphysfs': 'PhysicsFS', icu: 'ICU', zlib: 'zlib' };

const bare = (words) => words.toLowerCase().replace(/[^a-z0-9]/g, '');
const thanks = bare(read('content/credits.md'));
const libraries = read('cmake/web/fetch_sources.sh').match(/^PACKAGES="(.*)"$/m)[1].split(' ');
const packages = Object.keys(JSON.parse(read('package.json')).dependencies).filter((name) => !TOOLS.test(name));
const soundFonts = read('tools/packages.txt').split('\n').filter((name) => name.includes('soundfont'));

const owed = [
  ...libraries.map((name) => CALLED[name] || name.replace(/^lib/, '')),
  ...packages.map((name) => name.split('/').pop()),
  ...soundFonts.map((name) => name.replace(/-soundfont.*/, '')),
];
const missing = owed.filter((name) => !thanks.includes(bare(name)));
for (const name of missing) console.error(`content/credits.md does not name ${name}`);
if (!owed.length || missing.length) process.exit(1);
