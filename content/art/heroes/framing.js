// How the lobby frames whoever stands there: where the figure lies in its picture, and what is seen of pictures that have
// to be cut.
'use strict';
const { boxOf, drawn, picture } = require('../kit');
const { CAST } = require('./cast');
const { hero } = require('./figure');
const { FULL } = require('./frames');

// Where the figure lies in its picture: [x, y, width, height].
async function boundsOf(id) {
  const [left, top, right, bottom] = await boxOf(drawn(picture(...FULL.size, hero(id).svg, FULL.view)), 1);
  return [left, top, right - left, bottom - top];
}

async function framing() {
  const bounds = {};
  for (const id of Object.keys(CAST)) bounds[id] = await boundsOf(id);
  return { top_padding: 12, thigh_fraction: 0.66, fractions: {}, bounds };
}

const pictures = [{ file: 'data/crew_framing.json', draw: async () => JSON.stringify(await framing()) }];
module.exports = { pictures };
