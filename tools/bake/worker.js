// One of the baker's processes. Loads a recipe, then lists its files or draws some of them into the cache.
'use strict';
const path = require('path');
const { Cache } = require('./cache');
const { sha } = require('./recipes');
const { Layer, drawn } = require('../../content/art/kit');
const { formatOf, encode } = require('../../content/art/kit/render');

const cache = Cache.ofBaker();

// What a recipe's draw() gave, as a file. Only pictures cost time: they are layers, or SVG text.
const writingOf = (made, { file, encode: how }) => {
  const layer = typeof made === 'string' && made.startsWith('<svg') ? drawn(made) : made;
  if (!(layer instanceof Layer)) return { key: sha(made), write: () => made };
  const form = [formatOf(file, how), path.extname(file), JSON.stringify(how || 0)].join();
  return { key: sha(`${form}\n${layer.key}`), write: () => encode(layer, file, how) };
};

// A file is known by its drawing: a change of the kit that leaves it alone costs nothing.
async function bake(picture) {
  const { key, write } = writingOf(await picture.draw(), picture);
  const known = cache.has(key);
  if (!known) cache.keep(key, await write());
  return { key, known };
}

// Time on the processor, so that other work on the machine does not count.
const spentSince = (began) => { const { user, system } = process.cpuUsage(began); return (user + system) / 1000; };

process.on('message', async ({ recipe, files }) => {
  const began = process.cpuUsage();
  let file = recipe;
  try {
    const { pictures } = require(path.resolve(recipe));
    if (!files) return process.send({ files: pictures.map((p) => p.file) });
    const keys = {};
    let count = 0;
    for (file of files) {
      const { key, known } = await bake(pictures.find((p) => p.file === file));
      keys[file] = key;
      if (!known) count++;
    }
    process.send({ keys, ms: spentSince(began), drawn: count });
  } catch (error) {
    process.send({ error: `${recipe} could not bake ${file}: ${process.env.TRELVO_BAKE_TIMES ? error.stack : error.message}` });
  }
});
process.on('disconnect', () => process.exit());
