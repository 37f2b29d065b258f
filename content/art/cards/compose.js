// Puts a card together: the back of its frame, a figure cut to the window, the front, and what is written over it. All
// parts are layers that many cards share, so each is drawn once.
'use strict';
const { blur, box, layer } = require('../kit');
const { WIDTH, back, front, inWindow, svg, top, whole } = require('./frames');

// The window of a tier as a mask: a figure stays inside the frame.
const mask = (tier) => svg(inWindow(tier, `<rect width="${WIDTH}" height="400" fill="#fff"/>`));

// figure and over are SVG texts of a whole card's size; centre: where the light behind the figure shines from.
function compose(tier, { figure, over, centre }) {
  const inside = layer(figure).composite([{ over: layer(mask(tier)), blend: 'dest-in' }]);
  return layer(back(tier, centre)).composite([{ over: inside }, { over: layer(front(tier)) }, { over: layer(over) }]);
}

// A figure that steps over the frame: cut where the card's foot covers it, and fading where the picture ends. inside: what the
// window shows behind it.
const FOOT = 290, SOFT = 2.6;
const upright = (tier) =>
  svg(
    box(2 * SOFT, 2 * SOFT, WIDTH - 4 * SOFT, FOOT - 4 * SOFT, 0, '#fff', `filter="${blur(SOFT)}"`) +
      inWindow(tier, box(0, 0, WIDTH, 400, 0, '#fff')),
  );
function composeOver(tier, { inside, figure, over }) {
  const cut = layer(svg(figure)).composite([{ over: layer(upright(tier)), blend: 'dest-in' }]);
  return layer(whole(tier, inside)).composite([{ over: cut }, { over: layer(top(tier)) }, { over: layer(over) }]);
}

// A smaller card, sharpened for its size.
const reduced = (card, width) =>
  card.resize(width, Math.round(width * 1.5), { kernel: 'lanczos3' }).sharpen({ sigma: 0.6, m1: 0.4, m2: 0.8 });

module.exports = { compose, composeOver, reduced };
