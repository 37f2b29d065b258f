// The list of all sounds of the game's package, and where they are kept.
const crypto = require('crypto');
const path = require('path');
const effects = require('./effects');
const music = require('./music');
const { FOLDERS, MUSIC, SURROUNDINGS, words } = require('../../content/sound/package');

const ROOT = path.join(__dirname, '../..');
const PACKAGE = path.join(ROOT, 'build/package');
const AUDIO = 'assets/audio';
const CACHE = path.join(path.resolve(ROOT, process.env.TRELVO_BAKE_CACHE || '.cache/bake'), 'sound');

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
  const addEffect = (folder, name) => {
    const order = effects.effect(book, name), recipe = book[order.recipe];
    texts[recipe.book] ||= effects.sources(recipe);
    add(folder, name, 'effect', order, texts[recipe.book], { level: order.level, loop: order.family === 'loop' });
  };
  for (const [folder, names] of Object.entries(FOLDERS)) for (const name of words(names)) addEffect(folder, name);
  for (const name in book) if (book[name].book === 'monsters' && book[name].family !== 'zombieDeath') addEffect('monsters',
    name);
  for (const [folder, names] of Object.entries(MUSIC)) {
    for (const name of words(names)) add(folder, name, 'score', { name }, music.scoreSources(name), music.aim('score', name));
  }
  for (const [folder, names] of Object.entries(SURROUNDINGS)) {
    for (const name of words(names)) add(folder, name, 'place', { name }, music.placeSources(), music.aim('place', name));
  }
  return sounds;
}

module.exports = { plan, PACKAGE, AUDIO, CACHE };
