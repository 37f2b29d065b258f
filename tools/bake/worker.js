// One of the baker's processes. Loads a recipe, then lists its files or draws some of them into the cache.
'use strict';
const path = require('path');
const { Cache } = require('./cache');
const { sha } = require('./recipes');
const { formatOf, pixels, fine, encode } = require('../../content/art/kit/render');

const cache = Cache.ofBaker();

const toPixels = (svg, { size, encode: o = {} }) => (o.fine ? fine(svg, ...size) : pixels(svg));

// A drawing that is SVG text is known by that text: a change of the kit that leaves it alone costs nothing.
async function bake(picture, hash) {
  const drawn = await picture.draw();
  const isText = typeof drawn === 'string';
  const kind = [formatOf(picture.file, picture.encode), path.extname(picture.file), JSON.stringify(picture.encode || 0)].join();
  const key = sha(isText ? `${kind}\n${drawn}` : `${kind}\n${hash}\n${picture.file}`);
  if (isText && cache.has(key)) return key;
  const isSvg = isText && drawn.startsWith('<svg');
  const bytes = Buffer.isBuffer(drawn) || (isText && !isSvg) ? drawn : await encode(isSvg ? await toPixels(drawn, picture) : drawn, picture.file, picture.encode);
  cache.keep(key, bytes);
  return key;
}

// Time on the processor, so that other work on the machine does not count.
const spentSince = (began) => { const { user, system } = process.cpuUsage(began); return (user + system) / 1000; };

process.on('message', async ({ recipe, hash, files }) => {
  const began = process.cpuUsage();
  let file = recipe;
  try {
    const { pictures } = require(path.resolve(recipe));
    if (!files) return process.send({ files: pictures.map((p) => p.file) });
    const keys = {};
    for (file of files) keys[file] = await bake(pictures.find((p) => p.file === file), hash);
    process.send({ keys, ms: spentSince(began), drawn: files.length });
  } catch (error) {
    process.send({ error: `${recipe} could not bake ${file}: ${process.env.TRELVO_BAKE_TIMES ? error.stack : error.message}` });
  }
});
process.on('disconnect', () => process.exit());
