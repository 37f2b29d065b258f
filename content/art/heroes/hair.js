// Hair of our own, in head space: { back, front }. What only one hero wears stands in the hero's folder.
'use strict';
const { egg, pale, deep } = require('./solids');

const shaded = (c, light = 0.3, dark = 0.4) => [pale(c, light), deep(c, dark)];
// Hair that hangs in rolls: each side a string of them, thick at the ear and thin below.
const hanging = (rolls, c, squash) =>
  [...rolls]
    .reverse()
    .flatMap(([x, y, r]) => [x, 32.4 - x].map((at, i) => egg(at, y, r, r * squash, shaded(c, 0.3 - i * 0.1), r * 0.24)))
    .join('');

module.exports = { shaded, hanging };
