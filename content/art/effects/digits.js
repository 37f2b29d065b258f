// The signs that the numbers of hits are written with, each in three layers: the dark rim with its shadow, a white face that
// the game colours, and a golden one. As pictures they can hop and grow one by one, at the price of a sprite.
//
// SIGNS, CELL and SIZE stand in src/game/fight/hit_numbers.cpp as well. A sign stands in the middle of its cell, on a line at LINE.
'use strict';
const { at, linear, picture, round } = require('../kit');
const { outline } = require('../kit/lettering');

const SIGNS = '0123456789.,-+!%mbtqaisxpocnd', COLUMNS = 15, CELL = [80, 96], SIZE = 64, LINE = 66;
const PLUM = '#3a1236', RIM = 0.115 * SIZE;

const LAYERS = [
  (path) => {
    const rim = (opacity, dx, dy) =>
      `<g transform="translate(${dx} ${dy})" opacity="${opacity}">${path} fill="${PLUM}" stroke="${PLUM}" stroke-width="${round(RIM * 2)}" stroke-linejoin="round"/></g>`;
    return rim(0.45, 3, 8) + rim(1, 0, 0);
  },
  (path) => `${path} fill="#ffffff"/>`,
  (path) => `${path} fill="${linear(0, 0, 0, 1, '#fff0a0', '#ffd04f/.5', '#ff9a1a')}"/>`,
];

function sheet() {
  const rows = Math.ceil(SIGNS.length / COLUMNS);
  const cells = LAYERS.flatMap((layer, depth) =>
    [...SIGNS].map((sign, i) => {
      const { d, width } = outline(sign, 'lilita', SIZE);
      const x = (i % COLUMNS) * CELL[0] + (CELL[0] - width) / 2, y = (depth * rows + Math.floor(i / COLUMNS)) * CELL[1] + LINE;
      return at(`translate(${round(x)},${round(y)})`, layer(`<path d="${d}"`));
    }));
  const size = [COLUMNS * CELL[0], LAYERS.length * rows * CELL[1]];
  return picture(...size, cells.join(''), [0, 0, ...size]);
}

module.exports = { pictures: [{ file: 'assets/fx/hit/digits.png', draw: sheet }] };
