// Writes pictures as files.
'use strict';
const { nearPng } = require('./near_png');

// Raise a number when the same drawing would be written differently: the cache then writes it anew.
const formatOf = (name, o = {}) => (/\.png$/.test(name) && !o.colours ? 3 : 2);

// A layer as a file's bytes, by the ending of its name. o: quality (JPEG, WebP), alpha (that of WebP's edges), colours
// (PNG with a palette: a third of the size, a little grain; for large pictures of which there are many; less dither,
// smaller still). A PNG with a quality is written as WebP, under the name that the game knows: it looks at what a file
// holds, not at what it is called.
async function encode(layer, name, o = {}) {
  const image = await layer.image();
  if (/\.jpe?g$/.test(name)) {
    return image.flatten({ background: o.background || '#000' }).jpeg({
      quality: o.quality || 88,
      chromaSubsampling: '4:4:4',
    }).toBuffer();
  }
  if (/\.webp$/.test(name) || o.quality) {
    return image.webp({ quality: o.quality || 90, alphaQuality: o.alpha || 100 }).toBuffer();
  }
  if (o.colours) return image.png({ palette: true, colours: o.colours, dither: o.dither ?? 0.6, effort: 1 }).toBuffer();
  const { data, info } = await image.ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  return nearPng(data, info.width, info.height);
}

module.exports = { formatOf, encode };
