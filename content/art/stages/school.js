// Stage 3: a schoolyard after the last bell, in a green dusk with fog.
'use strict';
const { linear, line, shape, oval, disc, blur, at, faint, through, round, chance, mix, box } = require('../kit');
const { FROM, TO, cloud, haze, patches, shadows, prop, bags, stars, moon, lamp, pool, lampLit } = require('./land');
const LIGHT = require('./light');

const WALLS = [
  ['#16303c', '#356068', '#6f9c8c', '#c4d8a8'],
  ['#3a2440', '#6f4460', '#a8787a', '#e8c090'],
  ['#1c2c44', '#3c5474', '#7290a0', '#bcd4c0'],
];
const CLOUD = ['#8fb09c', '#6f9088', '#3c5a64'];
const AUTUMN = ['#4a2430', '#b8583a', '#ffc45c'];

// A bare tree against the sky.
function bareTree(x, y, s, colour) {
  const branch = (d, w) => line(d, colour, w);
  return at(
    `translate(${x},${y}) scale(${s})`,
    branch('M0 0C-2 -20 3 -34 0 -54', 7),
    branch('M0 -30C-10 -38 -18 -44 -22 -60M-13 -44C-20 -46 -28 -46 -34 -52', 3.4),
    branch('M1 -36C10 -44 14 -52 24 -58M12 -48C14 -56 12 -62 16 -70', 3.4),
    branch('M0 -50C-4 -60 -8 -66 -6 -78M0 -52C4 -62 4 -68 8 -76', 3),
  );
}

const fence = (y) => {
  const bars = Array.from({ length: 82 }, (_, i) => 372 + i * 14)
    .map(
      (x) =>
        line(`M${x} ${y}V${y - 27}`, '#243c48', 2.2) + shape(`M${x - 3} ${y - 26}L${x} ${y - 33}L${x + 3} ${y - 26}Z`, '#243c48'),
    )
    .join('');
  return faint(
    0.85,
    bars,
    line(`M360 ${y - 5}H${TO}M360 ${y - 21}H${TO}`, '#243c48', 2.6),
    line(`M360 ${y - 22}H${TO}`, '#9fc0a0', 0.8, 'opacity=".5"'),
  );
};

const far = (st) =>
  stars(9, 40, '#f0ffd8') +
  moon('#f6ffd0', '#c8d890', '#9fd0a0') +
  cloud(560, 66, 1.5, CLOUD, 0.55) +
  cloud(260, 44, 1.2, CLOUD, 0.45) +
  cloud(860, 108, 0.9, CLOUD, 0.5) +
  cloud(1180, 60, 1.1, CLOUD, 0.4) +
  through(
    blur(1.8),
    shape(
      `M${FROM} 200C-190 190 -120 230 -60 240C60 150 180 160 300 186S560 140 700 176S980 140 1120 168S1300 150 1340 170S1450 190 ${TO} 176V260H${FROM}Z`,
      linear(0, 0, 0, 1, '#5a8480', '#7fa08a'),
    ),
    ...[
      [420, 176],
      [600, 164],
      [760, 176],
      [1120, 168],
    ].map(([x, y]) => bareTree(x, y, 0.7, '#4a7470')),
  ) +
  haze(130, 120, '#d8e0a0', 0.55) +
  through(
    blur(0.7),
    shape(`M${FROM} 222C-200 214 -120 236 -60 244C80 196 240 212 420 220S760 196 900 214S1200 200 1340 214S1480 220 ${TO} 210V262H${FROM}Z`, linear(0, 0, 0, 1, '#355c62', '#4f7a74')),
    ...[
      [500, 222],
      [1190, 214],
      [690, 214],
      [-110, 226],
      [1400, 216],
    ].map(([x, y]) => bareTree(x, y, 1.05, '#274650')),
  ) +
  prop('derelict-house', 90, 250, 4.4, st, { map: lampLit(WALLS[0]) }) +
  prop('school', 850, 248, 6.1, st, { map: lampLit(WALLS[1]) }) +
  prop('church', 1236, 248, 4.6, st, { map: lampLit(WALLS[2]) }) +
  prop('derelict-house', 524, 247, 3.8, st, { map: lampLit(WALLS[2]) }) +
  haze(196, 56, '#a8c8a0', 0.42) +
  fence(250);

// White lines of a ball court, leaves, and low fog.
function onField() {
  const r = chance(31),
    leaves = Array.from({ length: 46 }, () => {
      const x = r(400, 1270),
        y = r(268, 600),
        c = mix('#d8663c', '#ffd06a', r());
      return at(
        `translate(${round(x)},${round(y)}) rotate(${round(r(0, 360))}) scale(${round(r(0.6, 1.1))},${round(r(0.35, 0.6))})`,
        shape('M-7 0C-4 -5 3 -5 7 0C3 5 -4 5 -7 0Z', c, 'opacity=".85"'),
        line('M-6 0H7', '#7a3a30', 0.8, 'opacity=".6"'),
      );
    }).join('');
  const paint = 'opacity=".3"',
    chalk = '#eef8dc';
  return (
    patches([
      [760, 310, 420, 20, '#c8dcb0', 0.34],
      [1000, 420, 360, 26, '#a8c8a8', 0.26],
      [560, 380, 260, 20, '#2c4a5a', 0.26],
      [880, 500, 320, 24, '#2c4a5a', 0.24],
    ]) +
    line('M452 300H1540M420 560H1540M452 300L420 560M900 300L892 560', chalk, 4, paint) +
    `<ellipse cx="896" cy="428" rx="112" ry="48" fill="none" stroke="${chalk}" stroke-width="4" ${paint}/>` +
    [0, 1, 2, 3].map((i) => line(`M${520 + i * 44} 486l42 0l-4 26l-43 0z`, '#ffe08a', 3, 'opacity=".34"')).join('') +
    leaves +
    through(
      blur(9),
      oval(620, 286, 180, 12, '#e8f4d0', 'opacity=".34"'),
      oval(1080, 300, 220, 14, '#e8f4d0', 'opacity=".3"'),
      oval(760, 592, 260, 12, '#d8f0d0', 'opacity=".24"'),
    ) +
    pool(1118, 320, 220, 56, 0.7, ['#ffd88a', '#c8c080', '#8fa878'])
  );
}

// A blackboard on legs that someone still writes on.
const board = (x, y, s) =>
  at(
    `translate(${x},${y}) scale(${s})`,
    line('M-16 0L-12 -40M16 0L12 -40', '#8a5440', 3.4),
    box(-25, -44, 50, 32, 2, '#a8694c'),
    box(-22, -41, 44, 26, 1, linear(1, 0, 0, 1, '#4f8a78', '#24504c')),
    line('M-16 -34H2M-16 -28H10M-16 -22H-4', '#eefae4', 1.6, 'opacity=".85"'),
    disc(12, -32, 4.6, 'none', 'stroke="#eefae4" stroke-width="1.4"'),
  );

const LAMP = ['#223a46', '#8fb8a0', '#2c4a54'];
const bank = (st) =>
  shadows(st, [
    [606, 246, 30],
    [690, 249, 18],
    [1020, 249, 22],
    [1122, 246, 12],
    [470, 249, 16],
    [1052, 249, 14],
  ]) +
  lamp(1146, 246, 98, -1, LAMP) +
  board(470, 250, 1.05) +
  prop('deciduous-tree', 612, 250, 2.7, st, { ramp: AUTUMN }) +
  prop('jack-o-lantern', 690, 250, 0.95, st) +
  prop('books', 1020, 250, 1, st) +
  prop('jack-o-lantern', 1052, 252, 0.7, st) +
  prop('deciduous-tree', 1216, 252, 2.4, st, { ramp: ['#3a2034', '#a8483c', '#ffa85c'] });

const inYard = (st) =>
  shadows(st, [
    [92, 352, 64],
    [50, 404, 20],
    [150, 400, 18],
  ]) +
  prop('bus', 92, 352, 3.6, st) +
  prop('backpack', 150, 400, 1.2, st) +
  prop('basketball', 52, 404, 0.9, st);

module.exports = {
  ...LIGHT.haunted_school,
  banner: '#1fa59a',
  corner: '#10263a',
  wall: {
    front: '#45626a',
    right: '#9fb8a0',
    top: '#c4d6b4',
    edge: '#f2ffdc',
    joint: '#2a444e',
    merlon: { front: '#52727a', right: '#b0c8ac', top: '#d8e8c4', edge: '#faffec' },
  },
  sky: ['#12243e', '#12243e/.14', '#1f5262/.36', '#4a947c/.52', '#b4d078/.66', '#f2e48e/.78'],
  ground: ['#7cba86', '#4a8c78/.25', '#2e6068/.65', '#163044'],
  field: ['#9ccc98', '#66a88a/.35', '#44807e/.8', '#336470'],
  steps: {
    amplitude: 0.01,
    far: { face0: '#78a88a', face1: '#33605f', lip: '#c8e6ae', shine: '#f6ffe0' },
    near: { top0: '#3c6e6c', top1: '#244a56', top2: '#142a3c', shine: '#c8ecb0' },
  },
  yard: ['#78b284', '#3f7a70/.5', '#163044'],
  far,
  onField,
  bank,
  inYard,
  beforeWall: (st) => bags(420, 494, 1.15, '#a8b090', st) + bags(404, 318, 0.8, '#a8b090', st, [2, 1]),
};
