// Violetta, Queen of the Dimension Gate: she floats among its shards in a gown that goes from lilac into the dark.
'use strict';
const { line, shape, disc, oval, linear, radial, at, round, through, contour, hand } = require('../kit');
const { lit, wave, aura, orb, posed } = require('./body');
const { eyes } = require('./insects');
const { crown } = require('./vermin');

const SKIN = '#f0d2ec', GOLD = ['#fff0b0', '#f0b048/.5', '#a8602c'];
const LILAC = '#e6b4ff', VIOLET = '#9a48d0', PLUM = '#3a1266';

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

// Shoulders, a narrow waist, and a wide skirt whose hem waves over nothing. Units from the hem's middle upwards.
function gown(t, y) {
  const folds = 6, wide = 13.4,
    hem = Array.from({ length: folds + 1 }, (_, i) => [wide - (2 * wide * i) / folds, wave(t, i * 0.19) * 0.9 - Math.abs(i - folds / 2) * 0.5]);
  let edge = '';
  for (let i = 1; i <= folds; i++) {
    const [x0] = hem[i - 1], [x1, y1] = hem[i];
    edge += `Q${round((x0 + x1) / 2)} ${round(y1 + 2.6)} ${round(x1)} ${round(y1)}`;
  }
  const right = hem[0].map(round).join(' ');
  const fold = (x, lean) => shape(`M${x} -15Q${x + lean * 0.4} -8 ${x + lean - 1.1} 0L${x + lean + 1.1} 0Q${x + lean * 0.5} -8 ${x} -15Z`, PLUM, 'opacity=".22"');
  return at(`translate(0,${round(y)})`,
    lit(
      shape(`M0 -27.4C4.4 -27.4 7.2 -26.4 7.4 -24C7.4 -20.6 5.2 -18 5 -15.4C7 -9.6 11.4 -6 ${right}${edge}C-11.4 -6 -7 -9.6 -5 -15.4C-5.2 -18 -7.2 -20.6 -7 -24C-6.6 -26.4 -4.4 -27.4 0 -27.4Z`,
        linear(0.7, 0, 0.3, 1, '#f6dcff', `${LILAC}/.16`, `${VIOLET}/.52`, PLUM)),
      fold(-2.4, -4.6), fold(1, 0.6), fold(3.6, 5.4),
      line(`M${right}${edge}`, '#ffd46a', 1.5), line(`M${right}${edge}`, '#fff4c0', 0.5),
    ),
    lit(
      shape('M-4.2 -27Q0 -20.6 4.6 -27Q2.2 -28.6 0 -28.6T-4.2 -27Z', linear(0, 0, 0, 1, '#fff0fa', SKIN)), // neck and shoulders
      line('M-4.6 -26.8Q0 -20 5 -26.8', '#ffd46a', 0.9),
      shape('M-5.4 -16.6Q0 -13.6 5.4 -16.6L5.2 -14.2Q0 -11.2 -5.2 -14.2Z', linear(0, 0, 0, 1, ...GOLD)),
    ),
    disc(0.2, -14, 1.2, radial(0.6, 0.3, 0.8, '#ffffff', '#ff8ac0/.5', '#a01860')),
  );
}

// An arm from a round shoulder: a puffed cap, a slim sleeve that widens to its cuff, and a hand that points to the left.
function arm([x, y], [hx, hy], colours) {
  const dx = hx - x, dy = hy - y, d = Math.hypot(dx, dy), turn = (Math.atan2(dy, dx) * 180) / Math.PI;
  return lit(hand(hx - 0.6, hy, turn, 1.05, SKIN, 0.9)) +
    lit(at(`translate(${round(x)},${round(y)}) rotate(${round(turn)})`,
      shape(`M0 -1.9C${round(d * 0.5)} -2 ${round(d * 0.7)} -2.2 ${round(d - 0.8)} -3Q${round(d + 0.4)} 0 ${round(d - 0.8)} 3.4C${round(d * 0.7)} 2.6 ${round(d * 0.5)} 2 0 1.9Z`, linear(0, 0, 1, 0.3, ...colours)),
      line(`M${round(d - 0.8)} -3Q${round(d + 0.4)} 0 ${round(d - 0.8)} 3.4`, '#ffd46a', 0.9))) +
    lit(disc(x, y, 3.3, radial(0.66, 0.26, 0.9, '#fff0ff', `${colours[0]}/.45`, colours[1])));
}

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
    `translate(0,${round(y - 33)}) rotate(${round(wave(t, 0.1) * 2 - wind * 6 + hurt * 12)})`,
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
    up = Math.max(0, -wind) * 9 + cast * 9 + hurt * 4,
    out = Math.max(0, wind) * 9 - Math.max(0, -wind) * 4 - hurt * 4;
  const near = [-9 - out, y - 15 - up], far = [-12 - out * 0.5, y - 20 - up * 0.7];
  const figure = lit(hair(y, wave(t, 0.2) * 1.2)) +
    arm([-5.6, y - 24.4], far, ['#a860d8', '#4a1a84']) +
    gown(t, y) +
    head(p, y, { t, wind, hurt }) +
    arm([6, y - 23.8], near, ['#e8b8ff', '#8a3cc4']);
  return posed(
    p,
    aura(0, y - 18, 27, '#e0c0ff', 0.3 + cast * 0.4) +
      lit(shards(t, y)) +
      through(contour(0.5, { colour: '#f6e6ff', opacity: 0.85 }), figure) +
      orb(near[0] - 4.6, near[1] - 1, 2 + cast * 3 + Math.max(0, wind) * 1.4, '#9fd4ff', 0.6 + cast * 0.5),
    20,
  );
}

module.exports = { queen };
