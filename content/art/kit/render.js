// Turns SVG texts into pixels and puts layers together. The renderer is the librsvg inside sharp: no process to
// start, and several pictures at once.
'use strict';
const { createHash } = require('crypto');
const sharp = require('sharp');
const { Cache } = require('../../../tools/bake/cache');
const { nearPng } = require('./near_png');
const { picture } = require('./draw');

sharp.cache(false);
sharp.concurrency(1); // the baker already runs one process for each core

const cache = Cache.ofBaker(), kept = new Map();

const pixels = (svg) => sharp(Buffer.from(svg), { unlimited: true });

// Raise a number when the same drawing would be written differently: the cache then draws it anew.
const formatOf = (name, o = {}) => (/\.png$/.test(name) && !o.colours ? 3 : 2);

// As a file's bytes, by the ending of its name. o: quality (JPEG, WebP), alpha (that of WebP's edges), colours (PNG with a palette: a third of the
// size, a little grain; for large pictures of which there are many; less dither, smaller still). A PNG with a quality is
// written as WebP, under the name that the game knows: it looks at what a file holds, not at what it is called.
async function encode(image, name, o = {}) {
  if (/\.jpe?g$/.test(name)) {
    return image.flatten({ background: o.background || '#000' }).jpeg({
      quality: o.quality || 88,
      chromaSubsampling: '4:4:4',
    }).toBuffer();
  }
  if (/\.webp$/.test(name) || o.quality) {
    return image.webp({ quality: o.quality || 90, alphaQuality: o.alpha || 100 }).toBuffer();
  }
  if (o.colours) return image.png({ palette: true, colours: o.colours, dither: o.dither ?? 0.6, effort: 4 }).toBuffer();
  const { data, info } = await image.ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  return nearPng(data, info.width, info.height);
}

// Draws at twice the size and reduces: finer edges for large soft scenes.
async function fine(svg, width, height) {
  const large = await sharp(Buffer.from(svg), { unlimited: true, density: 144 }).png({ compressionLevel: 0 })
    .toBuffer();
  return sharp(large).resize(width, height, { kernel: 'lanczos3', fit: 'fill' });
}

// A layer that many pictures share, such as a card frame or a hero: drawn once, by whichever process comes first, and
// kept in the baker's cache by its text. Gives the bytes of a PNG.
async function layer(svg) {
  const key = 'layer' + createHash('sha256').update(svg).digest('hex').slice(0, 24);
  if (!kept.has(key)) {
    await cache.once(key, () => pixels(svg).png({ compressionLevel: 1 }).toBuffer());
    kept.set(key, cache.read(key));
  }
  return kept.get(key);
}

// The box of what is drawn firmly, glows left out: [left, top, right, bottom] in the drawing's own units.
async function solidBox(body, [x, y, w, h]) {
  const { data, info: { width, height } } = await pixels(picture(w * 2, h * 2, body, [x, y, w, h])).extractChannel(3)
    .raw().toBuffer({ resolveWithObject: true });
  const box = [width, height, 0, 0];
  data.forEach((alpha, i) => {
    if (alpha < 150) return;
    const px = i % width, py = Math.floor(i / width);
    box[0] = Math.min(box[0], px);
    box[1] = Math.min(box[1], py);
    box[2] = Math.max(box[2], px + 1);
    box[3] = Math.max(box[3], py + 1);
  });
  return box.map((v, i) => v / 2 + [x, y][i % 2]);
}

module.exports = { solidBox, formatOf, layer, sharp, pixels, encode, fine };
