// Violetta, Queen of the Dimension Gate: she floats among its shards, in a pale gown before the dark.
'use strict';
const { line, shape, disc, oval, linear, radial, at, joint, round, through, contour, hand } = require('../kit');
const { P, lit, wave, aura, orb, posed } = require('./body');
const { eyes } = require('./insects');
const { crown } = require('./vermin');

const SKIN = '#fad2dc', GOLD = ['#fff0b0', '#f0b048/.5', '#a8602c'];
const SILK = '#f8e4ff', LILAC = '#deb0f4', VIOLET = '#9a58cc';

// Shards of the gate: x, y, size, turn.
const SHARDS = [
  [-17, -32, 0.8, -30],
  [17, -36, 1, 24],
  [21, -23, 0.8, 50],
  [20, -11, 0.6, 70],
  [-15, -43, 0.6, -14],
];
const shards = (t, y) =>
  SHARDS.map(([x, dy, size, turn], i) =>
    at(`translate(${x},${round(y + dy + wave(t, i * 0.17) * 1.6)}) rotate(${round(turn + wave(t, i * 0.2) * 8)}) scale(${size})`,
      shape('M0 -6L2.4 0L0 5L-2.4 0Z', linear(1, 0, 0, 1, '#f4fbff', '#8fb8ff/.5', '#6a3ad0')))).join('');

// Bare shoulders, a narrow waist, and a wide skirt whose hem waves over nothing. Units from the hem's middle upwards.
function gown(t, y) {
  const folds = 6, wide = 14,
    hem = Array.from({ length: folds + 1 }, (_, i) => [wide - (2 * wide * i) / folds, wave(t, i * 0.19) * 0.9 - Math.abs(i - folds / 2) * 0.5]);
  let edge = '';
  for (let i = 1; i <= folds; i++) {
    const [x0] = hem[i - 1], [x1, y1] = hem[i];
    edge += `Q${round((x0 + x1) / 2)} ${round(y1 + 2.6)} ${round(x1)} ${round(y1)}`;
  }
  const right = hem[0].map(round).join(' ');
  const fold = (x, lean) => shape(`M${x} -14Q${x + lean * 0.4} -8 ${x + lean - 1.2} 0L${x + lean + 1.2} 0Q${x + lean * 0.5} -8 ${x} -14Z`, VIOLET, 'opacity=".3"');
  return at(`translate(0,${round(y)})`,
    lit(shape('M-2.2 -30H2.4C2.3 -27 4 -26.2 6.4 -25.5C8.4 -24.8 9 -22.8 8.2 -20.4H-8C-8.8 -22.8 -8.2 -24.8 -6.2 -25.5C-3.8 -26.2 -2.1 -27 -2.2 -30Z',
      linear(0.8, 0, 0.2, 1, '#fff4fa', `${SKIN}/.5`, '#d8a8d4'))),
    lit(
      shape(`M-7.6 -21.6C-5.4 -23.4 -2 -23 0 -21.2C2 -23 5.6 -23.4 7.8 -21.6C7.6 -18.6 5 -17 4.6 -14.4C6.6 -9 11.6 -6 ${right}${edge}C-11.6 -6 -6.6 -9 -4.6 -14.4C-5 -17 -7.4 -18.6 -7.6 -21.6Z`,
        linear(0.75, 0, 0.25, 1, '#ffffff', `${SILK}/.3`, `${LILAC}/.68`, VIOLET)),
      fold(-2.2, -5), fold(0.8, 0.6), fold(3.2, 6),
      line(`M${right}${edge}`, '#f0a83c', 1.7), line(`M${right}${edge}`, '#fff0b0', 0.6),
    ),
    lit(
      line('M-7.5 -21.6C-5.4 -23.4 -2 -23 0 -21.2C2 -23 5.6 -23.4 7.7 -21.6', '#ffcf5c', 1),
      shape('M-4.9 -15.6Q0 -12.8 4.9 -15.6L4.8 -13.2Q0 -10.4 -4.8 -13.2Z', linear(0, 0, 0, 1, ...GOLD)),
    ),
    disc(0.1, -13.1, 1.2, radial(0.6, 0.3, 0.8, '#ffffff', '#ff8ac0/.5', '#a01860')),
  );
}

// A band along a bent arm, from one share of its length to another, half as wide as told at either end.
function band([from, elbow, to], [start, end], [wide, wider]) {
  const steps = 7, upper = [], lower = [];
  for (let i = 0; i <= steps; i++) {
    const t = start + ((end - start) * i) / steps, u = 1 - t, half = wide + ((wider - wide) * i) / steps;
    const [x, y] = [0, 1].map((k) => u * u * from[k] + 2 * u * t * elbow[k] + t * t * to[k]);
    const [dx, dy] = [0, 1].map((k) => u * (elbow[k] - from[k]) + t * (to[k] - elbow[k])), d = Math.hypot(dx, dy) || 1;
    upper.push([x + (dy / d) * half, y - (dx / d) * half]);
    lower.unshift([x - (dy / d) * half, y + (dx / d) * half]);
  }
  return P(...upper, ...lower) + 'Z';
}

// An arm that grows out of its shoulder: skin down to a sleeve that widens to its cuff, and a hand.
function arm(shoulder, hold, bend, colours) {
  const bone = Math.max(7, Math.hypot(hold[0] - shoulder[0], hold[1] - shoulder[1]) * 0.54);
  const elbow = joint(shoulder, hold, bone, bone, bend), bones = [shoulder, elbow, hold], turn = Math.atan2(hold[1] - elbow[1], hold[0] - elbow[0]);
  const cuff = band(bones, [0.84, 0.9], [2.9, 3.1]), top = band(bones, [0.3, 0.36], [2.05, 2.05]);
  return lit(disc(...shoulder, 2.2, SKIN), shape(band(bones, [0, 0.5], [2.2, 1.8]), SKIN)) +
    lit(hand(hold[0], hold[1], (turn * 180) / Math.PI, 1.15, SKIN, 0.9)) +
    lit(shape(band(bones, [0.3, 0.88], [1.9, 2.9]), linear(1, 0, 0, 1, ...colours)), shape(cuff, '#f6b84c'), shape(top, '#f6b84c'));
}

// It stands up behind her head, and keeps her dark hair apart from the dark behind it.
const collar = (y) =>
  at(`translate(0,${round(y)})`, lit(
    shape('M-5 -23.6C-10.4 -25.4 -13.6 -30 -14.6 -37.6C-10 -36.4 -6 -35 0 -35S10 -36.4 14.8 -37.6C13.8 -30 10.6 -25.4 5.2 -23.6Z',
      linear(0.5, 0, 0.5, 1, '#ffffff', `${SILK}/.3`, LILAC)),
    line('M-5 -23.6C-10.4 -25.4 -13.6 -30 -14.6 -37.6M14.8 -37.6C13.8 -30 10.6 -25.4 5.2 -23.6', '#ffcf5c', 1)));

const hair = (y, sway) => {
  const lock = (x, dy) => `${round(x)} ${round(y + dy)}`;
  return shape(
    `M${lock(-8.4, -33)}C${lock(-10.4, -46)} ${lock(10.4, -48)} ${lock(11.6, -34)}C${lock(14.6 + sway, -27)} ${lock(11.6 + sway, -19)} ${lock(17 + sway * 2, -9)}` +
      `C${lock(12 + sway, -8.4)} ${lock(8 + sway, -11)} ${lock(7, -15)}C${lock(4, -19)} ${lock(-8, -24)} ${lock(-8.4, -33)}Z`,
    linear(1, 0, 0, 1, '#b87af0', '#6a2cb0/.45', '#33105e')) +
    line(`M${lock(8.6, -38)}C${lock(12 + sway, -28)} ${lock(9 + sway, -19)} ${lock(14 + sway * 1.8, -11)}`, '#d8a8ff', 0.8, 'opacity=".6"');
};

function head(p, y, { t, wind, hurt }) {
  return at(
    `translate(0,${round(y - 34.4)}) rotate(${round(wave(t, 0.1) * 2 - wind * 6 + hurt * 12)}) scale(.94)`,
    lit(shape('M-7.4 -2C-7.4 -8 -3.6 -10 .6 -10S8 -7.6 7.8 -1.6C7.4 4 3.4 7.8 -1 8C-5 7.4 -7.2 3.4 -7.4 -2Z',
      radial(0.62, 0.3, 0.9, '#fff6fc', `${SKIN}/.55`, '#b07cc4'))),
    oval(-5, 3, 1.5, 0.9, '#ff8ab8', 'opacity=".5"'),
    oval(4.8, 3, 1.8, 0.9, '#ff8ab8', 'opacity=".5"'),
    eyes(p, [
      [-4, 0.2, 2, { lid: '#b06ad8', tilt: -0.3 }],
      [2.2, 0.2, 2.2, { lid: '#c084e4', tilt: 0.3 }],
    ]),
    shape('M-3 4.8Q-1.8 4 -1 4.6Q0 4 1.2 4.7Q-.6 7 -3 4.8Z', '#b81e62'),
    lit(shape('M-8.2 -.6C-9.4 -9 -3.4 -12.8 2 -12C8.4 -11.2 10.4 -5 9.2 2.4C8.4 -2.4 6 -5.6 1.6 -7.6C-1 -4.6 -5.4 -4 -8.2 -.6Z',
      linear(1, 0, 0, 1, '#c890f8', '#7030b8/.55', '#451a7c'))),
    crown(0.8, -12.4, 0.6, 4),
  );
}

function queen(p) {
  const { ph: t = 0, wind = 0, cast = 0, hurt = 0 } = p, y = -3 - wave(t) * 1.2,
    struck = Math.max(0, wind),                      // then she holds the light up beside her face: the lightning leaves from there
    drawn = Math.max(0, -wind),
    up = struck * 20 - drawn * 3 + cast * 9 + hurt * 4;
  const front = [-13.5 + struck * 3.2 + drawn * 4 + hurt * 4, y - 17 - up], side = [9.4 + cast * 5, y - 14 - cast * 17 - hurt * 5];
  const figure = lit(hair(y, wave(t, 0.2) * 1.2)) + collar(y) +
    arm([6.6, y - 23], side, -1, ['#b070e0', '#5a2498']) +
    gown(t, y) +
    arm([-6.4, y - 23], front, -1, ['#d09af6', '#7a38bc']) +
    head(p, y, { t, wind, hurt });
  return posed(
    p,
    aura(0, y - 18, 27, '#e0c0ff', 0.3 + cast * 0.4) +
      lit(shards(t, y)) +
      through(contour(0.5, { colour: '#f6e6ff', opacity: 0.85 }), figure) +
      orb(front[0] - 3.4, front[1] - 1, 2 + cast * 3 + Math.max(0, wind) * 1.4, '#9fd4ff', 0.6 + cast * 0.5),
    20,
  );
}

module.exports = { queen };
