// Stage 5: the garden of a hospital at night, under a rose sky. Signs are green: the red cross is a protected mark.
'use strict';
const { linear, radial, shape, oval, disc, blur, at, through, round, chance, mix, channels, lightness } = require('../kit');
const { FROM, TO, cloud, haze, patches, shadows, prop, bags, stars, moon, lamp, pool, lampLit } = require('./land');
const LIGHT = require('./light');

const CLOUD = ['#d890a8', '#b0688c', '#6f3c70'];
const WALLS = ['#3a1f58', '#7a4a88', '#bc88ac', '#f0c8cc'],
  PALE = ['#4a2c68', '#94689c', '#d8a8bc', '#fff0e4'];

// Reds turn to the green of a pharmacy sign, everything else follows the night.
const green = (next) => (colour) => {
  const [r, g, b] = channels(colour);
  return r > 150 && g < 110 && b < 200 && r - g > 90 ? mix('#1f8f7a', '#8ff0c4', lightness(colour) + 0.2) : next(colour);
};

// Round crowns in three tones.
function crowns(y, size, c, seed, from = -40, to = 1320) {
  const r = chance(seed);
  let s = '';
  for (let x = from; x < to; x += size * r(0.8, 1.3)) {
    const k = size * r(0.75, 1.2),
      top = y - k * r(0.5, 0.9);
    s +=
      disc(x, top, k * 0.62, radial(0.68, 0.26, 0.9, c[2], c[1] + '/.5', c[0])) +
      disc(x - k * 0.42, top + k * 0.3, k * 0.42, radial(0.68, 0.26, 0.9, c[1], c[0]));
  }
  return s + shape(`M${FROM} ${y - size * 0.3}H${TO}V${y + 30}H${FROM}Z`, c[0]);
}

const far = (st) =>
  stars(21, 60, '#ffe8f0') +
  moon('#fff0e0', '#f0c0b8', '#f0a0a8') +
  cloud(560, 62, 1.2, CLOUD, 0.6) +
  cloud(320, 40, 0.9, CLOUD, 0.5) +
  cloud(820, 108, 0.8, CLOUD, 0.55) +
  cloud(1200, 100, 0.8, CLOUD, 0.5) +
  through(blur(1.9), ...[[3], [5, -250, -60], [7, 1340, 1500]].map((row) => crowns(226, 44, ['#7a3f78', '#98588c', '#c884a0'], ...row))) +
  haze(110, 140, '#ffb0a0', 0.5) +
  prop('hospital', 800, 250, 6.6, st, { map: green(lampLit(PALE)) }) +
  prop('hospital', 90, 250, 4.6, st, { map: green(lampLit(WALLS)) }) +
  prop('office-building', 1226, 248, 4.6, st, { map: lampLit(WALLS) }) +
  through(
    blur(0.7),
    crowns(240, 34, ['#4a2860', '#6f407a', '#a8648c'], 11, 420, 690),
    crowns(240, 34, ['#4a2860', '#6f407a', '#a8648c'], 15, 930, 1180),
  ) +
  haze(196, 56, '#d88aa4', 0.4);

const petals = () => {
  const r = chance(63);
  return Array.from({ length: 44 }, () =>
    at(
      `translate(${round(r(400, 1270))},${round(r(268, 600))}) rotate(${round(r(0, 360))}) scale(${round(r(0.6, 1))},${round(r(0.35, 0.55))})`,
      shape('M-6 0C-4 -5 4 -5 6 0C4 4 -4 4 -6 0Z', r() < 0.6 ? '#ffd0dc' : '#ff9ab4', 'opacity=".8"'),
    ),
  ).join('');
};

// Lawn on both sides of a pale path with stepping stones.
const onField = () =>
  shape(
    `M330 262H${TO}V306H1340C1100 318 760 296 420 322L330 320ZM150 566C480 536 940 566 1340 540H${TO}V640H150Z`,
    linear(0, 0, 0, 1, '#7a6a9c', '#5a4a84'),
    `opacity=".5" filter="${blur(5)}"`,
  ) +
  patches([
    [760, 380, 440, 26, '#ffdcd0', 0.34],
    [1000, 440, 360, 26, '#f4c0c4', 0.26],
    [560, 440, 260, 20, '#5a3470', 0.2],
    [900, 500, 320, 20, '#5a3470', 0.2],
  ]) +
  Array.from({ length: 11 }, (_, i) => 480 + i * 100)
    .map(
      (x, i) =>
        oval(x + (i % 2) * 14, 434 + (i % 2) * 14 + 3, 30, 9, '#5a3470', 'opacity=".4"') +
        oval(x + (i % 2) * 14, 434 + (i % 2) * 14, 29, 8.4, linear(1, 0, 0, 1, '#ffe8dc', '#b890a8'), 'opacity=".8"'),
    )
    .join('') +
  petals() +
  pool(686, 320, 220, 56, 0.8, ['#ffd8a0', '#f0a8a0', '#b0789c']) +
  pool(1100, 320, 220, 56, 0.8, ['#ffd8a0', '#f0a8a0', '#b0789c']);

const hedge = (x, y, w) =>
  at(
    `translate(${x},${y})`,
    ...Array.from({ length: Math.round(w / 13) }, (_, i) =>
      disc(i * 13 - w / 2, -9 - (i % 2) * 4, 12, radial(0.68, 0.26, 0.9, '#8fc0a0', '#47807c/.5', '#2c4468')),
    ),
  );
const LAMP = ['#3a2458', '#d8a0b8', '#4a2c68'],
  ROSES = (x, y) =>
    [
      [0, 0],
      [10, -6],
      [-9, -5],
      [18, 1],
    ]
      .map(([dx, dy]) => disc(x + dx, y + dy, 4, radial(0.66, 0.28, 0.85, '#ffd0dc', '#ff6a8c', '#a82c5c')))
      .join('');
const bank = (st) =>
  shadows(st, [
    [712, 246, 12],
    [1124, 246, 12],
    [960, 250, 36],
    [590, 250, 22],
    [1056, 250, 14],
  ]) +
  hedge(486, 250, 110) +
  hedge(1190, 250, 130) +
  hedge(880, 250, 70) +
  hedge(1400, 250, 120) +
  ROSES(474, 238) +
  ROSES(1180, 238) +
  lamp(712, 246, 98, -1, LAMP) +
  lamp(1128, 246, 98, -1, LAMP) +
  prop('fountain', 972, 252, 2.1, st, { map: (c) => mix(c, '#6a4a90', 0.24) }) +
  prop('manual-wheelchair', 596, 251, 1.25, st) +
  prop('potted-plant', 1056, 251, 1.1, st);

const inYard = (st) =>
  shadows(st, [
    [96, 352, 62],
    [52, 402, 18],
    [150, 402, 22],
  ]) +
  prop('ambulance', 96, 352, 3.7, st, { map: green((c) => mix(c, '#5a3a80', 0.16)) }) +
  prop('package', 150, 402, 1.4, st, { ramp: ['#3a2450', '#5fa890', '#e8fff0'] }) +
  prop('potted-plant', 52, 402, 1.2, st);

module.exports = {
  ...LIGHT.night_hospital,
  banner: '#1fa59a',
  corner: '#230e3a',
  wall: {
    front: '#6a4478',
    right: '#d0a0b0',
    top: '#eec8c8',
    edge: '#fff4ec',
    joint: '#4a2c5c',
    merlon: { front: '#7a5288', right: '#e0b0bc', top: '#fcdcd4', edge: '#fffaf4' },
  },
  sky: ['#22123e', '#22123e/.14', '#4a2462/.34', '#8c4078/.5', '#dc7c8c/.64', '#ffb8a0/.76'],
  ground: ['#a87aa0', '#84588e/.2', '#5c3c78/.6', '#2c1a48'],
  field: ['#d8acb4', '#b888a4/.35', '#946a94/.8', '#785484'],
  steps: {
    amplitude: 1.5,
    far: { face0: '#a87898', face1: '#5c3a74', lip: '#f4c8c4', shine: '#fff0e4' },
    near: { top0: '#6f4680', top1: '#48305f', top2: '#2a1a46', shine: '#f0b8c0' },
  },
  yard: ['#b084a4', '#7a5288/.5', '#2c1a48'],
  far,
  onField,
  bank,
  inYard,
  beforeWall: (st) => bags(420, 494, 1.15, '#c8a0b0', st) + bags(404, 318, 0.8, '#c8a0b0', st, [2, 1]),
};
