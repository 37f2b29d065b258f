// Posed limbs: where an elbow or knee goes, arms, legs, hands, and long bodies made of balls.
'use strict';
const { mix } = require('./colour');
const { round, ball, disc, line } = require('./draw');

const TURN = Math.PI * 2;
const rad = (degrees) => (degrees * Math.PI) / 180;

// The joint between two bones of length a and b from one point to another; bend 1 or -1 picks its side.
function joint([x0, y0], [x1, y1], a, b, bend = 1) {
  const dx = x1 - x0,
    dy = y1 - y0,
    d = Math.max(Math.abs(a - b) + 0.01, Math.min(Math.hypot(dx, dy), a + b - 0.01));
  const inner = Math.acos(Math.max(-1, Math.min(1, (a * a + d * d - b * b) / (2 * a * d)))),
    turn = Math.atan2(dy, dx) + inner * bend;
  return [x0 + a * Math.cos(turn), y0 + a * Math.sin(turn)];
}

const path = (...points) => 'M' + points.map((p) => p.map(round).join(' ')).join('L');

// A hand of three fingers and a thumb; angle: where the fingers point.
function hand(x, y, angle, size, colour, open = 1) {
  const finger = (turn, length, width) =>
    line(
      path(
        [x, y],
        [x + Math.cos(rad(angle + turn * open)) * size * length, y + Math.sin(rad(angle + turn * open)) * size * length],
      ),
      colour,
      size * width,
    );
  return (
    [-34, -8, 18].map((turn) => finger(turn, 2.1, 0.82)).join('') + finger(78, 1.5, 0.8) + disc(x, y, size * 1.05, ball(colour))
  );
}

// Worms, tails, tentacles: points [x, y, radius] from the far end to the near one.
function chain(points, colour, other = '#ffd9c0') {
  return points.map(([x, y, r], i) => disc(x, y, r, ball(i % 2 ? mix(colour, other, 0.22) : colour))).join('');
}

module.exports = { TURN, rad, joint, path, hand, chain };
