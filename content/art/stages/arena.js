// The arena of the world bosses: broken ground before the gate between dimensions.
'use strict';
const { TURN, linear, radial, line, shape, oval, disc, blur, at, through, round, chance, star } = require('../kit');
const { FROM, TO, haze, patches, shadows, prop, bags, stars, pool } = require('./land');
const LIGHT = require('./light');

const GATE = [1010, 132];

// Two rings of cut stone around a slow whirl of light.
function gate([x, y], r) {
  const arms = Array.from({ length: 7 }, (_, i) =>
    at(
      `rotate(${round((i * 360) / 7)})`,
      shape(
        `M0 0C${r * 0.2} ${-r * 0.5} ${r * 0.7} ${-r * 0.6} ${r * 0.86} ${-r * 0.1}C${r * 0.6} ${-r * 0.34} ${r * 0.3} ${-r * 0.2} 0 0Z`,
        i % 2 ? '#c8f0ff' : '#b58cff',
        'opacity=".6"',
      ),
    ),
  ).join('');
  const stones = Array.from({ length: 16 }, (_, i) => {
    const a = (i / 16) * TURN;
    return at(
      `translate(${round(Math.cos(a) * r * 1.13)},${round(Math.sin(a) * r * 1.13)}) rotate(${round((a * 360) / TURN)})`,
      shape(
        'M-11 -17Q-11 -20 -8 -20H8Q12 -20 12 -16V16Q12 20 8 20H-8Q-11 20 -11 17Z',
        linear(0, 1, 1, 0, '#3a2a78', '#7a68c0/.6', '#c0b0f0'),
      ),
      i % 4 === 0 ? shape(star(0, 0, 7, 4, 0.3), '#a8f4ff') : '',
    );
  }).join('');
  return at(
    `translate(${x},${y})`,
    disc(0, 0, r * 3.4, radial(0.5, 0.5, 0.5, '#d8c0ff@.75', '#8a5cff@.32/.36', '#8a5cff@0')),
    disc(0, 0, r, radial(0.5, 0.5, 0.5, '#ffffff', '#c8e8ff/.22', '#8a6cff/.6', '#3a1a90')),
    through(blur(1.6), arms),
    disc(0, 0, r * 0.24, '#ffffff', `filter="${blur(4)}"`),
    stones,
  );
}

// A piece of land that fell upwards.
const island = (x, y, s, c) =>
  at(
    `translate(${x},${y}) scale(${s})`,
    shape(
      'M-50 0C-40 -10 36 -12 50 0C40 10 28 12 20 30C12 44 4 52 -2 66C-8 48 -20 44 -26 28C-32 14 -44 12 -50 0Z',
      linear(1, 0, 0, 1, c[1], c[0]),
    ),
    oval(0, 0, 50, 8, c[2]),
    shape('M-20 -2L-14 -24L-6 -3ZM2 -3L10 -36L20 -3Z', linear(1, 0, 0, 1, '#e0fbff', '#6f8cff')),
  );

const crystal = (x, y, s, turn = 0, c = ['#e4fbff', '#7aa8ff', '#4a3ac0']) =>
  at(
    `translate(${x},${y}) scale(${s}) rotate(${turn})`,
    shape('M-8 2L-11 -26L0 -46L11 -28L8 2Z', linear(1, 0, 0, 1, ...c)),
    shape('M-11 -26L-3 -24L-2 2H-8ZM0 -46L-3 -24L-11 -26Z', c[2], 'opacity=".35"'),
    line('M3 -24V-4', '#ffffff', 1.6, 'opacity=".8"'),
  );

// The islands float below the clock and the buttons: a tip that looks out under one of them passes for its arrow.
const far = () =>
  stars(41, 110, '#e8dcff') +
  gate(GATE, 74) +
  through(
    blur(1.2),
    island(452, 142, 0.62, ['#2c1a68', '#5a48a8', '#8a78d8']),
    island(752, 124, 0.5, ['#2c1a68', '#5a48a8', '#8a78d8']),
    island(1222, 142, 0.7, ['#2c1a68', '#5a48a8', '#8a78d8']),
  ) +
  island(296, 120, 0.75, ['#24145a', '#6a54b8', '#a08ce8']) +
  through(
    blur(0.9),
    shape(
      `M${FROM} 200L-190 168L-120 222L-60 244L40 176L96 214L190 150L280 224L420 196L500 224L600 170L700 226L860 206L980 232L1110 196L1200 226L1290 160L1340 200L1430 176L${TO} 220V262H${FROM}Z`,
      linear(0, 0, 0, 1, '#4a3a9c', '#6a54b8'),
    ),
  ) +
  haze(150, 100, '#b08cff', 0.5);

// A crack full of light: wide in its middle, with a dark lip on the side of the gate.
function crack(x, y, length, r) {
  const steps = 7, middle = [];
  for (let i = 0; i <= steps; i++) {
    middle.push([x, y, Math.sin((i / steps) * Math.PI) * length * 0.018]);
    x += (length / steps) * r(0.7, 1.3);
    y += (i % 2 ? 1 : -1) * r(0, 8) + r(-2, 2);
  }
  const outline = (grown) =>
    'M' + [...middle.map(([u, v, w]) => [u, v - w - grown]), ...middle.reverse().map(([u, v, w]) => [u, v + w * 0.7 + grown])]
      .map((p) => p.map(round).join(' ')).join('L') + 'Z';
  const lip = outline(2.4);
  middle.reverse();
  return (
    shape(outline(5), '#a88cff', `opacity=".5" filter="${blur(7)}"`) +
    shape(lip, '#22124f') +
    shape(outline(0), linear(0, 0, 1, 0, '#6f8cff', '#d6f2ff/.5', '#9a78ff'))
  );
}

// The ring in which the world's bosses arrive.
const ring = (x, y) => {
  const light = '#e6d8ff';
  return at(
    `translate(${x},${y}) scale(1,.36)`,
    disc(0, 0, 260, radial(0.5, 0.5, 0.5, '#d8c4ff@.5', '#b090ff@.2/.6', '#b090ff@0')),
    ...[[206, 5], [192, 2], [128, 3]].map(([r, w]) => disc(0, 0, r, 'none', `stroke="${light}" stroke-width="${w}" opacity=".5"`)),
    ...Array.from({ length: 12 }, (_, i) =>
      at(`rotate(${i * 30})`, shape(i % 3 ? 'M-5 -160L0 -176L5 -160L0 -144Z' : star(0, -160, 19, 4, 0.3), light, 'opacity=".6"')),
    ),
    line(`${star(0, 0, 126, 3)}${star(0, 0, 126, 3, 0.5, 90)}`, light, 2.4, 'opacity=".34"'),
  );
};

function onField() {
  const r = chance(57);
  const cracks = [[470, 322, 150], [640, 520, 190], [1070, 560, 170], [1120, 352, 130], [520, 436, 110], [780, 300, 120]];
  return (
    patches([
      [900, 300, 380, 22, '#d0b8ff', 0.4],
      [1000, 420, 360, 26, '#b09cf0', 0.28],
      [560, 380, 260, 20, '#2a1a60', 0.26],
      [860, 520, 320, 24, '#2a1a60', 0.26],
    ]) +
    pool(1010, 316, 300, 70, 0.8, ['#e0c8ff', '#b094ff', '#8a74e0']) +
    ring(890, 436) +
    cracks.map((c) => crack(...c, r)).join('')
  );
}

const bank = (st) =>
  shadows(st, [
    [470, 249, 20],
    [640, 249, 26],
    [1210, 250, 30],
  ]) +
  crystal(470, 250, 0.9, -8) +
  crystal(488, 250, 0.6, 10, ['#fff0ff', '#d08cff', '#6a2ab0']) +
  crystal(636, 250, 1.1, 6) +
  crystal(614, 251, 0.7, -14, ['#fff0ff', '#d08cff', '#6a2ab0']) +
  crystal(1200, 251, 1.3, -6) +
  crystal(1228, 252, 0.9, 12, ['#fff0ff', '#d08cff', '#6a2ab0']);
const inYard = (st) =>
  shadows(st, [
    [96, 352, 50],
    [60, 400, 20],
    [150, 402, 18],
  ]) +
  prop('telescope', 96, 352, 2, st) +
  prop('package', 60, 400, 1.4, st, { ramp: ['#2c1a58', '#8a68b0', '#e0c8f0'] }) +
  crystal(150, 402, 0.8, 4);

module.exports = {
  ...LIGHT.arena,
  banner: '#1fa5a0',
  corner: '#0c0630',
  wall: {
    front: '#463a8a',
    right: '#8f86d0',
    top: '#b8b0ec',
    edge: '#f0ecff',
    joint: '#2a2060',
    merlon: { front: '#54489a', right: '#a198e0', top: '#cec8f8', edge: '#faf8ff' },
  },
  sky: ['#0e0a2e', '#0e0a2e/.14', '#2a1c6c/.4', '#5c3cb8/.56', '#a070f0/.7', '#d8b0ff/.8'],
  ground: ['#7a68c8', '#5848a4/.2', '#3a2c80/.6', '#180f48'],
  field: ['#8a7cd4', '#6c5cba/.35', '#4e409a/.8', '#3c3084'],
  steps: {
    amplitude: 3,
    far: { face0: '#7464c0', face1: '#3a2c80', lip: '#bcb0f4', shine: '#f4f0ff' },
    near: { top0: '#4a3c98', top1: '#2c2068', top2: '#180f48', shine: '#b8a8ff' },
  },
  yard: ['#7868c4', '#463890/.5', '#180f48'],
  far,
  onField,
  bank,
  inYard,
  beforeWall: (st) => bags(420, 494, 1.15, '#9a8ccc', st) + bags(404, 318, 0.8, '#9a8ccc', st, [2, 1]),
};
