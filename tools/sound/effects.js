// Finds the recipe of an effect, plays it and masters it to the loudness that its cue needs.
const fs = require('fs');
const path = require('path');
const synth = require('./synth');
const { impact, limit, toWav } = require('./measure');
const { HEARD, TAKES } = require('../../content/sound/package');
const { inFolders } = require('../bake/folders');

const BOOKS = path.join(__dirname, '../../content/sound'), HEROES = path.join(__dirname, '../../content/heroes');
const SOFTEST = -28, LOUDEST = -4;       // what a short recording can hold without noise or squashing

/** All recipes by name: { make, family, file }; `file` is the module that they stand in. */
function recipes() {
  const found = {};
  const add = (name, recipe) => {
    if (found[name]) throw new Error(`two recipes for "${name}"`);
    found[name] = recipe;
  };
  for (const book of ['fight', 'interface', 'monsters']) {
    const file = path.join(BOOKS, `${book}.js`);
    for (const [family, sounds] of Object.entries(require(file))) {
      for (const [name, make] of Object.entries(sounds)) add(name, { make, family, file });
    }
  }
  for (const [hero, { cues }] of Object.entries(inFolders(__dirname, '../../content/heroes/*/sounds.js'))) {
    const file = path.join(HEROES, hero, 'sounds.js');
    for (const [name, { make, kind }] of Object.entries(cues)) if (make) add(name, { make, family: kind, file });
  }
  return found;
}

/** What to render for a recording of a cue: its recipe, which take of it, and how loud. A recording is baked
    as much louder or softer as the game plays its cue softer or louder (`volume`), so that a family is heard evenly. */
function effect(book, cue, file, volume) {
  const [, base, number] = /^(.*?)(?:_(\d))?$/.exec(file), take = book[file] ? 1 : Number(number || 1);
  const recipe = [file, base, cue].find(key => book[key]);
  if (!recipe) throw new Error(`no recipe for the sound "${file}"`);
  const { family } = book[recipe];
  return { recipe, take, family, level: Math.max(SOFTEST, Math.min(LOUDEST, HEARD[family] - volume)) };
}

/** Cuts silence away at both ends and closes them, so that nothing clicks. */
function trimmed(sound) {
  const loud = sound.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  const heard = sample => Math.abs(sample) > loud * 0.0025;
  const start = Math.max(0, sound.findIndex(heard) - 20);
  let end = sound.length;
  while (end > start && !heard(sound[end - 1])) end--;
  const out = sound.slice(start, end);
  const rise = 24, fall = Math.min(1300, out.length >> 1);
  for (let i = 0; i < rise; i++) out[i] *= i / rise;
  for (let i = 0; i < fall; i++) out[out.length - 1 - i] *= 0.5 - 0.5 * Math.cos(Math.PI * i / fall);
  return out;
}

/** Turns a sound to a loudness; loud ones are held under the ceiling. */
function levelled(sound, level) {
  let out = [sound];
  for (let round = 0, turn = 0; round < 4; round++) {
    turn += level - impact(out);
    out = limit([sound.map(sample => sample * Math.pow(10, turn / 20))]);
  }
  return out;
}

function render({ recipe, take, family, level }) {
  synth.seed(take > 1 ? `${recipe} ${take}` : recipe);
  let sound = recipes()[recipe].make();
  if (take > 1) sound = synth.bend(sound, (TAKES[family] || TAKES.shot)[take - 1]);
  if (family === 'loop') return toWav(levelled(sound, level));
  return toWav(levelled(trimmed(synth.low(synth.high(sound, 45), 8500)), level));
}

/** The texts that a recipe is made of; the baker renders again when one of them changes. */
const sources = ({ file }) => [file, path.join(BOOKS, 'parts.js'), path.join(__dirname, 'synth.js'),
  path.join(__dirname, 'measure.js'), __filename]
  .map(file => fs.readFileSync(file));

module.exports = { recipes, effect, render, sources };
