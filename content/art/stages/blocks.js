// What the bunker is built of, and where: its places, and the faces of single stones.
'use strict';
const { mix, polygon, line, round } = require('../kit');
const { wall: WALL, nest: NEST } = require('./places.json');

const wallX = (y) => WALL.x_at_top + (y - WALL.top) * WALL.slope;
const sizeAt = (y) => 0.8 + (y - WALL.top) * 0.00112;

// A flat face with slightly rounded corners.
const face = (points, fill, width = 4) =>
  polygon(points, fill, `stroke="${fill}" stroke-width="${width}" stroke-linejoin="round"`);

function block(x, y, length, depth, base, height, c) {
  const x2 = x + WALL.slope * length,
    y2 = y + length;
  return (
    face(
      [
        [x2, y2 - base],
        [x2 - depth, y2 - base],
        [x2 - depth, y2 - base - height],
        [x2, y2 - base - height],
      ],
      c.front,
    ) +
    face(
      [
        [x, y - base],
        [x2, y2 - base],
        [x2, y2 - base - height],
        [x, y - base - height],
      ],
      c.right,
    ) +
    face(
      [
        [x, y - base - height],
        [x2, y2 - base - height],
        [x2 - depth, y2 - base - height],
        [x - depth, y - base - height],
      ],
      c.top,
    ) +
    line(
      `M${round(x - 1)} ${round(y - base - height)}L${round(x2)} ${round(y2 - base - height)}L${round(x2 - depth)} ${round(y2 - base - height)}`,
      c.edge,
      1.6,
      'opacity=".8"',
    )
  );
}

// What is left of a block that was struck off: its base, with a jagged edge.
function stump(x, y, length, depth, base, height, c) {
  const jags = [[0, 0.95], [0.24, 0.8], [0.42, 0.42], [0.7, 0.36], [1, 0.1]];
  const foot = (t, inward) => [x + WALL.slope * length * t - inward * depth, y + length * t - base];
  const edge = (inward) => jags.map(([t, h]) => [foot(t, inward)[0], foot(t, inward)[1] - height * h * (1 - inward * 0.4)]);
  const outer = edge(0),
    inner = edge(1);
  return (
    face([foot(1, 0), foot(1, 1), inner[4], outer[4]], c.front, 2) +
    face([foot(1, 0), foot(0, 0), ...outer], c.right, 2) +
    face([...outer, ...inner.reverse()], mix(c.top, c.front, 0.25), 2) +
    line(`M${outer.map((p) => p.map(round)).join('L')}`, c.edge, 1.4, 'opacity=".8"')
  );
}

const cosine = (degrees) => Math.cos((degrees * Math.PI) / 180),
  sine = (degrees) => Math.sin((degrees * Math.PI) / 180);

// A point on the nest's rim: 0 degrees look at the viewer, 90 to the right.
const onRim = (angle, inward = 0) => [NEST.x + sine(angle) * (NEST.rx - inward), NEST.y - NEST.height + cosine(angle) * (NEST.ry - inward * 0.42)];

module.exports = { WALL, NEST, wallX, sizeAt, face, block, stump, cosine, sine, onRim };
