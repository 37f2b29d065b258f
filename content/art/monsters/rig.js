// The sheet for the zombies that walk on jointed legs: for each of the three a torso and two straight legs, which the
// game bends. The places on the sheet are fixed.
'use strict';
const { blank, layer, linear, line, picture, shape } = require('../kit');
const { lit, dark, pale } = require('./body');
const { PEOPLE, ZOMBIES } = require('./people');

const SHEET = [1180, 1236];
const PLACES = [
  // torso, near leg, far leg: x, y, width, height
  [
    [78, 25, 377, 419],
    [582, 155, 163, 271],
    [977, 149, 171, 277],
  ],
  [
    [68, 471, 321, 351],
    [582, 546, 168, 274],
    [981, 546, 177, 274],
  ],
  [
    [69, 837, 392, 394],
    [583, 912, 163, 272],
    [990, 904, 185, 284],
  ],
];
const TORSO_HEIGHT = 30,
  HIPS = 0.6; // units; where the hips lie across the torso's picture

const torso = (id, w, h) =>
  picture(w, h, PEOPLE[id].draw({ ph: 0, step: 0, legless: true }), [
    -HIPS * TORSO_HEIGHT * (w / h),
    -36.8,
    TORSO_HEIGHT * (w / h),
    TORSO_HEIGHT,
  ]);

// 20 by 34 units: thigh and shin in one trouser leg, a boot that points to the left.
function leg(w, h, cloth, boot) {
  const trousers = shape(
    'M6.6 .4C9 -.2 15 -.2 17.6 .6C18 8 17 14 16.2 19L15.8 27.4L14 26.4L12.4 27.8L10.8 26.4L9 27.6C9 20 6.6 10 6.6 .4Z',
    linear(1, 0, 0, 1, pale(cloth), dark(cloth, 0.3)),
  );
  return picture(
    w,
    h,
    lit(line('M12.4 26V29', '#4a7d86', 4.4)) +
      lit(trousers) +
      lit(
        shape(
          'M2.4 33.6C1.8 29.6 5.4 28.4 9 28C11 26.8 15.8 27 16.2 29C16.8 31 16.6 32.4 16.4 33.6Z',
          linear(1, 0, 0, 1, pale(boot, 0.15), dark(boot, 0.2)),
        ),
      ),
    [0, 0, 20, 34],
  );
}

function sheet() {
  const parts = Object.entries(ZOMBIES).flatMap(([id, [, , cloth]], i) =>
    PLACES[i].map(([x, y, w, h], part) => {
      const svg =
        part === 0 ? torso(id, w, h) : leg(w, h, part === 1 ? cloth : dark(cloth), part === 1 ? '#4a3654' : '#32233f');
      return { over: layer(svg), left: x, top: y };
    }),
  );
  return blank(...SHEET).composite(parts);
}

const pictures = [{ file: 'assets/art_v0723/enemies/zombie_rig_v0723.png', draw: sheet }];

module.exports = { pictures };
