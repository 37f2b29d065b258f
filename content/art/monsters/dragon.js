// The void dragon: a serpent with two wings and two short arms, out of the dark between stars.
'use strict';
const { line, shape, disc, oval, linear, radial, at, round, curve, star, mix } = require('../kit');
const { lit, wave, P, aura, orb, posed } = require('./body');
const { eyes } = require('./insects');

const SKIN = '#1f7f93', BELLY = '#ffc2a6';

// Its spine is one S from the tip of the tail to the neck: x, y, half the width, and how far that place sways. The chest
// hangs still between the wings; neck and tail play around it.
const SPINE = [
  [31.6, -11.6, 0.6, 1.5],
  [27.6, -6, 1.3, 1.3],
  [21, -3.2, 2.4, 0.9],
  [13.4, -4, 4, 0.5],
  [6.6, -9, 6, 0.2],
  [3.8, -16.6, 7.3, 0],
  [5.8, -24.2, 6, 0.2],
  [4.4, -30.4, 5, 0.5],
  [-1, -34, 4.4, 0.7],
];

// What lies along a spine: places with their width and the direction of the back.
function ribs(spine, count = 48) {
  const last = spine.length - 1, nudge = 0.02;
  const along = (u, part) => {
    const i = Math.min(last - 1, Math.floor(u)), s = u - i,
      [a, b, c, d] = [i - 1, i, i + 1, i + 2].map((k) => spine[Math.max(0, Math.min(last, k))][part]);
    return b + 0.5 * s * (c - a + s * (2 * a - 5 * b + 4 * c - d + s * (3 * (b - c) + d - a)));
  };
  return Array.from({ length: count + 1 }, (_, i) => {
    const u = (i / count) * last, here = Math.max(nudge, Math.min(last - nudge, u)),
      dx = along(here + nudge, 0) - along(here - nudge, 0),
      dy = along(here + nudge, 1) - along(here - nudge, 1),
      d = Math.hypot(dx, dy);
    return { x: along(u, 0), y: along(u, 1), r: along(u, 2), back: [-dy / d, dx / d] };
  });
}

// side: 1 is the edge of the back, -1 that of the belly
const beside = ({ x, y, r, back }, side, more = 0) => [x + back[0] * (r * side + more), y + back[1] * (r * side + more)];
const between = (one, other) => curve([...one, ...other.reverse()]);

function trunk(all) {
  const edge = (side) => all.map((rib) => beside(rib, side)),
    flank = all.map((rib, i) => beside(rib, -1 + 0.7 * Math.min(1, i / 16))); // the belly begins as a line in the tail
  const plates = all.flatMap((rib, i) =>
    i > 10 && i % 3 === 0 ? [line(P(beside(rib, -0.96), flank[i]), '#c8647e', 0.45, 'opacity=".55"')] : []);
  return lit(
    shape(between(edge(-1), edge(1)), linear(1, 0, 0.2, 1, mix(SKIN, '#b8fff0', 0.45), `${SKIN}/.45`, mix(SKIN, '#2a1466', 0.55))),
    shape(between(edge(-1), flank), linear(0.4, 0, 0.2, 1, '#ffe6c8', `${BELLY}/.5`, '#d87a92')),
    ...plates,
  );
}

const spikes = (all) =>
  all.filter((_, i) => i > 9 && i < 46 && i % 4 === 1).map((rib) => {
    const [bx, by] = rib.back, k = 0.8 + rib.r * 0.2, [x, y] = beside(rib, 0.86);
    return shape(`${P([x - by * k, y + bx * k], [x + bx * k * 2.6 - by * k * -0.9, y + by * k * 2.6 + bx * k * -0.9], [x + by * k, y - bx * k])}Z`,
      linear(0, 1, 1, 0, '#e88a48', '#ffe69a'));
  }).join('');

// The tail ends in a spade that points where the tail does.
function spade([tip, next]) {
  const turn = (Math.atan2(tip.y - next.y, tip.x - next.x) * 180) / Math.PI;
  return at(`translate(${round(tip.x)},${round(tip.y)}) rotate(${round(turn)}) scale(1.2)`,
    shape('M-.8 0C-1.6 -2.4 -.6 -4.4 1.4 -4.6C2.4 -2.4 4.6 -1 7.4 0C4.6 1 2.4 2.4 1.4 4.6C-.6 4.4 -1.6 2.4 -.8 0Z',
      linear(0, 0, 1, 1, '#ffb08a', '#c03a62')));
}

// Bones and skin of a wing that is open at 1 and folded back at 0.
function wing(x, y, size, turn, far) {
  const skin = far ? ['#6a2458', '#a83e66'] : ['#b8325c', '#ffa07c'], bone = far ? '#c86a84' : '#ffe0c0';
  return at(`translate(${round(x)},${round(y)}) rotate(${round(turn)}) scale(${size})`,
    shape('M0 0C2 -12 10 -22 26 -26C23 -21 24 -18 28 -16C23 -14 22 -10 24 -6C19 -7 16 -4 16 1C12 -2 6 -1 0 4Z', linear(0, 1, 1, 0, ...skin)),
    line('M1 0C6 -10 14 -18 25 -25M3 0C9 -8 16 -12 26 -15.6M4 1C10 -4 16 -6 23 -6', bone, 0.9, 'opacity=".75"'));
}

// A short arm with three claws; reach: -1 drawn back … 1 struck.
function arm(x, y, reach, far) {
  const skin = far ? mix(SKIN, '#2a1466', 0.45) : mix(SKIN, '#b8fff0', 0.16),
    elbow = [x - 3.4, y + 4.4 - reach], hand = [x - 8.2 - reach * 3.4, y + 2.6 - reach * 2.4];
  const claws = [-1.7, 0, 1.7].map((d) =>
    shape(`M${round(hand[0] - 0.6)} ${round(hand[1] + d - 0.8)}L${round(hand[0] - 4)} ${round(hand[1] + d * 1.5 + 1)}L${round(hand[0] - 0.4)} ${round(hand[1] + d + 0.9)}Z`,
      far ? '#d8b8a8' : '#fff4dc'));
  return lit(...claws, line(P([x, y], elbow, hand), skin, 3.4), disc(...hand, 2.1, skin));
}

function head(p, [x, y], { t, wind, cast, hurt }) {
  const gape = 8 + Math.max(0, wind) * 24 + cast * 18 + hurt * 14;
  return at(
    `translate(${round(x)},${round(y)}) rotate(${round(-4 - wind * 10 + hurt * 12 + wave(t, 0.2) * 2)})`,
    at(`rotate(${round(-gape * 0.6)},2,2)`,
      lit(shape('M4 0C0 1.4 -8 1 -14 3.4C-12 6.6 -3 8 4 6Z', linear(0, 0, 0, 1, '#3c98a8', '#164a68')))),
    oval(-5, 2, 6, 1.6 + gape * 0.05, '#3a0f4c'),
    lit(shape('M2 -8.6C4 -14 9 -17 16 -17C13 -14.4 11 -11 8 -6.4ZM-1.4 -9.4C-1 -14 2 -17.6 6.6 -19.6C5 -16 4.6 -12.6 3 -9Z',
      linear(0, 1, 1, 0, '#c08a6c', '#fff4d8'))),
    lit(shape('M8 3C9 -6 4 -10 -2 -9.6C-5 -9.4 -6 -6.4 -9 -5.4C-13 -4.4 -16.6 -3.4 -16.4 0C-16 2.4 -12 2.2 -9 2C-4 1.8 2 4 8 3Z',
      radial(0.66, 0.2, 0.95, '#b8fff0', '#3fa8b4/.4', '#175a78'))),
    shape('M-13.4 1.8l.9 2.4l1.2 -2.4zM-9 1.8l.9 2.2l1.2 -2.2z', '#fff6e8'),
    eyes(p, [[-3.6, -4.6, 2.5, { lid: '#2a8498', tilt: -0.3, look: -0.3 }]]),
    disc(-14.4, -1.6, 0.6, '#2a2060'),
    line(`M-13 -2Q-18 ${round(-6 + wave(t, 0.1) * 2)} -22 ${round(-3 + wave(t, 0.3) * 3)}`, '#8fe8ff', 0.8),
  );
}

function dragon(p) {
  const { ph: t = 0, wind = 0, cast = 0, hurt = 0 } = p,
    hit = Math.max(0, wind), back = Math.max(0, -wind), rise = -wave(t) * 1.2;
  // A blow runs up the neck: drawn back, then thrown forward, with the light before its mouth.
  const spine = SPINE.map(([x, y, r, sway], i) => {
    const neck = Math.max(0, i - 5) / 3;
    return [
      x + wave(t, i * 0.09) * sway * 0.7 + neck * (back * 3.4 - hit * 5 + hurt * 3),
      y + rise + wave(t, 0.25 + i * 0.09) * sway - neck * (back * 1.6 + hit * 4),
      r,
    ];
  });
  const all = ribs(spine), [x, y] = spine[spine.length - 1], beat = -wave(t) * 20 + back * 14 - hit * 12 - cast * 10;
  const breath = cast > 0.05 || hit > 0.5
    ? at(`translate(${round(x - 17)},${round(y + 4)})`, orb(0, 0, 1.8 + cast * 3 + hit, '#b078ff', Math.max(cast, hit * 0.8)))
    : '';
  const motes = [0, 1, 2, 3, 4].map((i) =>
    shape(star(-14 + i * 8 + wave(t, i * 0.2) * 2, -34 + (i % 3) * 13 + wave(t, i * 0.3) * 2, 1, 4, 0.3), '#d8ecff', 'opacity=".8"'));
  return posed(
    p,
    aura(2, -20 + rise, 26, '#7a5cff', 0.24 + cast * 0.3) +
      motes.join('') +
      lit(wing(5, -24 + rise, 0.96, beat * 0.8 - 34, true)) +
      arm(0, -18.6 + rise, wind * 0.8 + cast * 0.6, true) +
      lit(spade(all)) +
      lit(spikes(all)) +
      trunk(all) +
      arm(3.4, -16 + rise, wind + cast * 0.6, false) +
      lit(wing(8.6, -21 + rise, 1, beat - 4, false)) +
      head(p, [x, y], { t, wind, cast, hurt }) +
      breath,
    20,
  );
}

module.exports = { dragon };
