// Puts a card together: the back of its frame, a figure cut to the window, the front, and what is written over it. All
// parts are layers that many cards share, so each is drawn once.
'use strict';
const { layer, sharp } = require('../kit');
const { WIDTH, PIXELS, back, front, inWindow, svg } = require('./frames');

const RAW = { raw: { width: PIXELS[0], height: PIXELS[1], channels: 4 } };

// The window of a tier as a mask: a figure stays inside the frame.
const mask = (tier) => svg(inWindow(tier, `<rect width="${WIDTH}" height="400" fill="#fff"/>`));

// The card composed last is kept: its smaller copies are asked for right after it.
let last = { name: '' };

// figure and over give SVG texts of a whole card's size, when they are needed; centre: where the light behind the figure shines from.
async function compose(name, tier, { figure, over, centre }) {
  if (last.name !== name) {
    const inside = await sharp(await layer(await figure())).composite([{
      input: await layer(mask(tier)),
      blend: 'dest-in',
    }])
      .raw().toBuffer();
    const pixels = await sharp(await layer(back(tier, centre))).composite([
      { input: inside, ...RAW },
      { input: await layer(front(tier)) },
      { input: await layer(over()) },
    ]).raw().toBuffer();
    last = { name, pixels };
  }
  return sharp(last.pixels, RAW);
}

// A smaller card, sharpened for its size.
const reduced = (card, width) =>
  card.resize(width, Math.round(width * 1.5), { kernel: 'lanczos3' }).sharpen({ sigma: 0.6, m1: 0.4, m2: 0.8 });

module.exports = { compose, reduced };
