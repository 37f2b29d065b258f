// Pictures of the Fluent set are full of small filters, which are dear on a large canvas. So each one that stands in a
// landscape is drawn on its own little canvas first, as large as it stands there, and then put in place as an image.
'use strict';
const { nameFor, at, picture } = require('./draw');

const FIELD = [-3, -6, 38, 40]; // what is drawn of a 32 unit picture
const pieces = new Map();

// The transform must hold its scale. The image that it names is drawn with the landscape.
function piece(transform, body) {
  const key = nameFor('piece', body), size = transform.match(/scale\((-?[\d.]+)/)[1];
  pieces.set(key, body);
  return at(transform,
    `<image x="${FIELD[0]}" y="${FIELD[1]}" width="${FIELD[2]}" height="${FIELD[3]}" xlink:href="${key}:${size}"/>`);
}

// The pieces that a picture names, each with its own drawing.
function piecesIn(svg) {
  const names = new Set([...svg.matchAll(/xlink:href="(piece[^"]+)"/g)].map((m) => m[1]));
  if (!names.size) return [];
  const [, width, unitsWide] = svg.match(/width="([\d.]+)"[^>]*viewBox="\S+ \S+ ([\d.]+)/);
  return [...names].map((name) => {
    const [key, size] = name.split(':'), k = Math.abs(size) * (width / unitsWide) * 1.25;
    return { name, svg: picture(Math.ceil(FIELD[2] * k), Math.ceil(FIELD[3] * k), pieces.get(key), FIELD) };
  });
}

module.exports = { piece, piecesIn };
