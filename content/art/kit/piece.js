// Pictures of the Fluent set are full of small filters, which are dear on a large canvas. So each one that stands in a
// landscape is drawn on its own little canvas first, as large as it stands there, and then put in place as an image.
'use strict';
const { nameFor, at, picture } = require('./draw');
const { layer } = require('./render');

const FIELD = [-3, -6, 38, 40]; // what is drawn of a 32 unit picture
const pieces = new Map();

// The transform must hold its scale. What comes back is a place that settle() fills.
function piece(transform, body) {
  const key = nameFor('piece', body), size = transform.match(/scale\((-?[\d.]+)/)[1];
  pieces.set(key, body);
  return at(transform,
    `<image x="${FIELD[0]}" y="${FIELD[1]}" width="${FIELD[2]}" height="${FIELD[3]}" xlink:href="${key}:${size}"/>`);
}

// Draws the pieces that a landscape names and puts them in. scale: pixels for one unit of the landscape.
async function settle(body, scale) {
  const names = [...new Set([...body.matchAll(/xlink:href="(piece[^"]+)"/g)].map((m) => m[1]))], drawn = {};
  for (const name of names) {
    const [key, size] = name.split(':'), k = Math.abs(size) * scale * 1.25;
    const png = await layer(picture(Math.ceil(FIELD[2] * k), Math.ceil(FIELD[3] * k), pieces.get(key), FIELD));
    drawn[name] = `data:image/png;base64,${png.toString('base64')}`;
  }
  return body.replace(/xlink:href="(piece[^"]+)"/g, (all, name) => `xlink:href="${drawn[name]}"`);
}

module.exports = { piece, settle };
