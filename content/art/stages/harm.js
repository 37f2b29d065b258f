// What the bunker has suffered: cracks, then broken merlons and a gap in the nest, and at last a ruin. Its shape stays, so that the
// game can lay each of these over the same picture.
'use strict';
const { mix, polygon, line, oval, blur, at, round } = require('../kit');
const { face, onRim } = require('./blocks');

const CRACKED = 1,
  BROKEN = 2,
  FALLEN = 3;

// What is struck off by then: merlons of the far and the near wall, counted from their far end, and teeth of the nest, by their angle.
const GONE = { far: [1, 2], near: [2], teeth: [123], chipped: [243] };

const dark = (c) => mix(c.front, '#2c1440', 0.74);

// A crack is widest in its middle and runs out at its end; light catches its lower edge.
function crack(points, c, width = 3.6) {
  const last = points.length - 1,
    half = (i) => (width / 2) * Math.sin(Math.PI * Math.min(0.96, 0.2 + (0.8 * i) / last));
  const side = (sign) => points.map(([x, y], i) => [x + sign * half(i), y + sign * 0.3 * half(i)]);
  const edge = side(1).map((p) => p.map(round).join(' ')).join('L');
  return line(`M${edge}`, c.edge, 1.5, 'opacity=".75" transform="translate(.9 .5)"') + polygon([...side(1), ...side(-1).reverse()], dark(c), `stroke="${dark(c)}" stroke-width=".8" stroke-linejoin="round"`);
}
const cracks = (c, ...all) => all.map(([width, ...points]) => crack(points, c, width)).join('');

const stone = (x, y, size, turn, { wall: c, shadow }) =>
  oval(x, y + size * 0.7, size * 1.3, size * 0.45, shadow, `opacity=".45" filter="${blur(2)}"`) +
  at(
    `translate(${x} ${y}) rotate(${turn})`,
    face([[-size, -size * 0.3], [size * 0.9, -size * 0.45], [size, size * 0.7], [-size * 0.9, size * 0.75]], c.right, 3),
    face([[-size, -size * 0.3], [size * 0.9, -size * 0.45], [size * 0.6, -size * 0.95], [-size * 0.7, -size * 0.85]], c.top, 3),
  );
const stones = (st, ...all) => all.map((one) => stone(...one, st)).join('');

const soot = (x, y, rx, ry, opacity = 0.3) => oval(x, y, rx, ry, '#2c1440', `opacity="${opacity}" filter="${blur(6)}"`);

// A piece that has fallen out of the nest's rim, down to the points in between.
const gap = (from, to, depth, c) =>
  polygon([onRim(from), ...depth, onRim(to), onRim(to, 17), onRim((from + to) / 2, 17), onRim(from, 17)], dark(c), `stroke="${c.edge}" stroke-width="1.6" stroke-linejoin="round"`);

const CRACKS = [
  [4.4, [372, 408], [364, 421], [369, 433], [359, 446], [364, 459], [355, 471], [358, 482]],
  [2.8, [368, 433], [376, 440], [374, 449]],
  [3, [359, 446], [349, 451], [345, 462], [338, 466]],
  [3.6, [262, 423], [268, 436], [261, 447], [268, 458], [263, 470]],
];
const WALL_CRACKS = [
  [3.4, [353, 224], [346, 235], [351, 244], [343, 254], [346, 264]],
  [3.6, [334, 286], [327, 296], [332, 306], [325, 316]],
  [4, [275, 455], [268, 466], [272, 477], [262, 490], [265, 501], [256, 514]],
];

// In two parts: the near wall stands before the nest.
function scars(harm, st) {
  const c = st.wall;
  if (!harm) return { nest: '', wall: '' };
  if (harm === CRACKED) return { nest: cracks(c, ...CRACKS) + stones(st, [372, 500, 5, -8], [386, 505, 3.5, 20]), wall: cracks(c, ...WALL_CRACKS) };
  if (harm === BROKEN) {
    const broken = gap(30, 60, [[341, 436], [346, 446], [352, 441], [358, 452], [363, 440], [369, 430]], c);
    return {
      nest: soot(352, 430, 26, 24) + soot(262, 440, 18, 22, 0.22) + broken + cracks(c, [3.4, [358, 450], [352, 462], [358, 472], [350, 486]], [2.8, [354, 464], [342, 470], [338, 480]], CRACKS[3]) +
        stones(st, [368, 500, 8, -8], [389, 506, 6, 14], [348, 509, 5, 30], [402, 499, 4, -20]),
      wall: soot(336, 262, 16, 24, 0.24) + cracks(c, ...WALL_CRACKS, [3, [262, 490], [254, 493], [251, 501]]),
    };
  }
  return {
    nest: gap(20, 62, [[329, 438], [324, 449], [335, 461], [338, 480], [348, 468], [346, 452], [358, 446], [359, 430]], c) + cracks(c, [4, [338, 478], [331, 486], [336, 496]], CRACKS[3]) +
      stones(st, [366, 500, 9, -8], [388, 508, 7, 14], [346, 510, 6, 30], [404, 498, 5, -20]),
    wall: cracks(c, ...WALL_CRACKS),
  };
}

module.exports = { CRACKED, BROKEN, FALLEN, GONE, scars };
