#!/usr/bin/env node
// Recordings are baked for the volume at which the game plays their cue. The game's table (sound_cues.cpp) and the
// baker's (content/sound/package.js) must therefore say the same.
'use strict';
const fs = require('fs');
const path = require('path');
const sounds = require('../content/sound/package');

const source = fs.readFileSync(path.join(__dirname, '../src/game/sound/sound_cues.cpp'), 'utf8');
const table = source.slice(source.indexOf('VOLUMES[] = {'), source.indexOf('};', source.indexOf('VOLUMES[] = {')));
const played = new Map();
for (const [, decibels, texts] of table.matchAll(/\{(-?[\d.]+),((?:\s*"[^"]*")+)\}/g)) {
  for (const cue of sounds.words([...texts.matchAll(/"([^"]*)"/g)].map((m) => m[1]).join(''))) played.set(cue, Number(decibels));
}
const others = Number(source.match(/OTHER_CUES = (-?[\d.]+)/)[1]);

const files = Object.values(sounds.FOLDERS).flatMap(sounds.words).map((file) => file.replace(/_2$/, ''));
const cues = new Set([...played.keys(), ...files].filter((cue) => !sounds.CUES[cue] && !cue.endsWith('_loop')));  // loops have voices of their own
const wrong = [...cues].filter((cue) => (played.get(cue) ?? others) !== sounds.volume(cue, ''));
for (const cue of wrong) console.error(`${cue} is played at ${played.get(cue) ?? others} dB and baked for ${sounds.volume(cue, '')} dB`);
console.log(`Cues: ${cues.size} compared, ${wrong.length} differ.`);
process.exitCode = played.size < 100 || wrong.length ? 1 : 0;
