// The list of all sounds of the game's package, and where they are kept.
const crypto = require('crypto');
const path = require('path');
const effects = require('./effects');
const music = require('./music');
const documents = require('../documents');
const { FOLDER } = require('../bake/cache');
const { MUSIC, SURROUNDINGS, words } = require('../../content/sound/package');

const ROOT = path.join(__dirname, '../..');
const PACKAGE = path.join(ROOT, 'build/package');
const AUDIO = 'assets/audio';
const CACHE = path.join(FOLDER, 'sound');

function hash(...parts) {
  const sum = crypto.createHash('sha256');
  for (const part of parts) sum.update(part).update('\0');
  return sum.digest('hex').slice(0, 32);
}

/** Every sound: { file, kind, order, key, level, loop }. `order` is what its renderer needs to know, `level` how loud
    it is baked, in LUFS. Sounds with the same key are the same. */
function plan() {
  const book = effects.recipes(), sounds = [], texts = {};
  const add = (folder, name, kind, order, sources, aim) => {
    const extension = kind === 'effect' ? 'wav' : 'ogg';
    const key = `${hash(kind, JSON.stringify(order), ...sources)}.${extension}`;
    sounds.push({ file: path.posix.join(AUDIO, folder, `${name}.${extension}`), kind, order, key, ...aim });
  };
  const addEffect = (file, cue, volume) => {
    const name = path.posix.basename(file), order = effects.effect(book, cue, name, volume), recipe = book[order.recipe];
    texts[recipe.file] ||= effects.sources(recipe);
    add(path.posix.dirname(file), name, 'effect', order, texts[recipe.file], { level: order.level, loop: order.family === 'loop' });
  };
  const cues = Object.assign({}, ...Object.values(documents.load('sounds.json'))), planned = new Set();
  for (const [cue, { files, volume }] of Object.entries(cues)) {
    for (const file of files) if (!planned.has(file)) planned.add(file), addEffect(file, cue, volume);
  }
  for (const [name, { family }] of Object.entries(book)) {
    const cue = { monsterHit: 'monster_hit', monsterDeath: 'monster', blow: 'monster', leaderBlow: 'monster', arrival: 'monster' }[family];
    if (cue) addEffect(`monsters/${name}`, name, cues[cue].volume);
  }
  const addLong = (folder, name, kind, sources) => {
    const aim = music.aim(kind, name);
    add(folder, name, kind, { name, level: aim.level }, sources, aim);
  };
  for (const [folder, names] of Object.entries(MUSIC)) {
    for (const name of words(names)) addLong(folder, name, 'score', music.scoreSources(name));
  }
  for (const [folder, names] of Object.entries(SURROUNDINGS)) {
    for (const name of words(names)) addLong(folder, name, 'place', music.placeSources());
  }
  return sounds;
}

module.exports = { plan, PACKAGE, AUDIO, CACHE };
