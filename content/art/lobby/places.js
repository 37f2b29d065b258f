// Where the lobby's lights stand: [x, y, radius] in pixels of its 1672 × 941 pictures. The game draws its glows, and the
// clearing its lanterns, windows and headlights, at these very places.
'use strict';
const SIZE = [1672, 941];
const LANTERNS = [
  [748, 207, 46],
  [566, 322, 44],
  [1092, 376, 42],
  [1330, 294, 48],
  [82, 598, 50],
  [326, 634, 50],
  [1228, 606, 46],
  [1338, 628, 48],
  [1588, 718, 48],
];
const WINDOWS = [[656, 206, 40], [812, 232, 58]];
const HEADLIGHTS = [[336, 384, 22], [420, 366, 22]];

// The same in the units in which scenes are drawn, 1280 × 720.
const inScene = ([x, y, r]) =>
  [(x * 1280) / SIZE[0], (y * 720) / SIZE[1], (r * 1280) / SIZE[0]].map((v) => Math.round(v * 10) / 10);

module.exports = {
  SIZE,
  LANTERNS: LANTERNS.map(inScene),
  WINDOWS: WINDOWS.map(inScene),
  HEADLIGHTS: HEADLIGHTS.map(inScene),
};
