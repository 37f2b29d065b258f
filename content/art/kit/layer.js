// A layer is a picture in the making: the text of a drawing, and what is done to its pixels afterwards. Describing one
// costs nothing. It is drawn when somebody asks for its pixels, and by its key the baker knows beforehand whether the
// very same picture was drawn before, whatever has changed in the recipes around it.
//
//   layer(picture(…)).resize(480, 270).composite([{ over: layer(picture(…)), left: 12, top: 8 }])
//
// The renderer is the librsvg inside sharp; the words are sharp's own, and are carried out one after the other.
'use strict';
const { createHash } = require('crypto');
const sharp = require('sharp');
const { Cache } = require('../../../tools/bake/cache');
const { picture } = require('./draw');
const { piecesIn } = require('./piece');

sharp.cache(false);
sharp.concurrency(1); // the baker already runs one process for each core

const cache = Cache.ofBaker();
const keyOf = (...words) => createHash('sha256').update(JSON.stringify(words)).digest('hex').slice(0, 24);

const raw = async (image) => {
  const { data, info: { width, height, channels } } = await image.raw().toBuffer({ resolveWithObject: true });
  return { data, raw: { width, height, channels } };
};

// Pixels made last, by key: a card is asked for again by its smaller copies, a frame by the next card.
const REMEMBERED = 160e6; // bytes
const recent = new Map();
function remember(key, made) {
  recent.delete(key);
  recent.set(key, made);
  let bytes = 0;
  for (const [old, { size }] of [...recent].reverse()) if ((bytes += size) > REMEMBERED) recent.delete(old);
}

class Layer {
  constructor(key, make) {
    Object.assign(this, { key, make });
  }

  // { data, raw: { width, height, channels } }, as sharp takes it.
  async pixels() {
    const made = recent.get(this.key) || (await this.make());
    remember(this.key, Object.assign(made, { size: made.data.length }));
    return made;
  }

  async image() {
    const { data, raw } = await this.pixels();
    return sharp(data, { raw });
  }

  // parts: [{ over: layer, left, top, blend }]
  composite(parts) {
    return new Layer(keyOf(this.key, parts.map(({ over, ...how }) => [over.key, how])), async () => {
      const laid = [];
      for (const { over, ...how } of parts) {
        const { data, raw } = await over.pixels();
        laid.push({ input: data, raw, ...how });
      }
      return raw((await this.image()).composite(laid));
    });
  }

  // look gets the pixels and throws when something is wrong with them.
  checked(look) {
    return new Layer(keyOf(this.key, 'checked'), async () => {
      const made = await this.pixels();
      look(made);
      return made;
    });
  }
}

for (const word of ['extract', 'resize', 'flatten', 'modulate', 'linear', 'sharpen', 'removeAlpha']) {
  Layer.prototype[word] = function (...how) {
    return new Layer(keyOf(this.key, word, how), async () => raw((await this.image())[word](...how)));
  };
}

// An empty canvas.
const blank = (width, height) =>
  new Layer(keyOf('blank', width, height), async () => ({
    data: Buffer.alloc(width * height * 4),
    raw: { width, height, channels: 4 },
  }));

// What a drawing looks like, without its being kept.
function drawn(svg) {
  const pieces = piecesIn(svg).map(({ name, svg }) => ({ name, layer: layer(svg) }));
  return new Layer(keyOf(svg, pieces.map((p) => p.layer.key)), async () => {
    let whole = svg;
    for (const { name, layer } of pieces) {
      const png = await (await layer.image()).png({ compressionLevel: 1 }).toBuffer();
      whole = whole.replaceAll(`xlink:href="${name}"`, `xlink:href="data:image/png;base64,${png.toString('base64')}"`);
    }
    return raw(sharp(Buffer.from(whole), { unlimited: true }));
  });
}

// The same, drawn once by whichever process comes first and kept in the baker's cache.
function layer(svg) {
  const { key, make } = drawn(svg), name = 'layer' + key;
  return new Layer(key, async () => {
    let made;
    await cache.once(name, async () => {
      made = await make();
      return sharp(made.data, made).png({ compressionLevel: 1 }).toBuffer();
    });
    return made || raw(sharp(cache.read(name)));
  });
}

// The box of all pixels of a picture that are at least so firm (1 to 255): [left, top, right, bottom].
async function boxOf(figure, firm) {
  const { data, raw: { width, height, channels } } = await figure.pixels(), box = [width, height, 0, 0];
  for (let y = 0, i = channels - 1; y < height; y++) {
    for (let x = 0; x < width; x++, i += channels) {
      if (data[i] < firm) continue;
      box[0] = Math.min(box[0], x);
      box[1] = Math.min(box[1], y);
      box[2] = Math.max(box[2], x + 1);
      box[3] = Math.max(box[3], y + 1);
    }
  }
  return box;
}

// The same of what is drawn firmly, glows left out, in the drawing's own units.
async function solidBox(body, [x, y, w, h]) {
  const figure = drawn(picture(w * 2, h * 2, body, [x, y, w, h])), name = 'box' + figure.key;
  await cache.once(name, async () => JSON.stringify(await boxOf(figure, 150)));
  return JSON.parse(cache.read(name)).map((v, i) => v / 2 + [x, y][i % 2]);
}

module.exports = { Layer, layer, drawn, blank, boxOf, solidBox };
