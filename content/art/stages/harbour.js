// Stage 4: a wet quay before a storm; the sea works behind it. Rain and lightning move: the game draws them.
'use strict';
const { linear, radial, line, shape, oval, disc, blur, at, faint, through, round, chance, mix, box } = require('../kit');
const { FROM, TO, cloud, haze, patches, shadows, prop, bags, pool } = require('./land');
const LIGHT = require('./light');

const CLOUD = ['#7f9cb0', '#56748c', '#2c4258'];

// One row of swell: dark water with a lit crest and some foam.
function swell(y, height, c, seed) {
  const r = chance(seed);
  let d = `M${FROM} ${y}${'q25 -5 50 0'.repeat((-60 - FROM) / 50)}`;
  for (let x = -60; x < TO;) {
    const w = r(46, 84);
    d += `q${round(w / 2)} ${round(-r(height * 0.6, height))} ${round(w)} 0`;
    x += w;
  }
  return shape(`${d}V270H${FROM}Z`, linear(0, 0, 0, 1, c[1], c[0])) + line(d, c[2], 2.2, 'opacity=".85"');
}

const lighthouse = (x, y, s) =>
  at(
    `translate(${x},${y}) scale(${s})`,
    `<g style="mix-blend-mode:screen" filter="${blur(4)}">${shape('M0 -104L-330 -150V-78Z', linear(1, 0, 0, 0, '#fff3b8@.75', '#fff3b8@0'))}${shape('M0 -104L170 -126V-88Z', linear(0, 0, 1, 0, '#fff3b8@.5', '#fff3b8@0'))}</g>`,
    shape('M-44 4C-38 -12 -22 -16 -12 -14H14C30 -14 40 -8 48 4Z', linear(1, 0, 0, 1, '#7f8fa0', '#33445c')),
    shape('M-13 -8L-9 -92H9L13 -8Z', linear(0, 0, 1, 0, '#a8b4cc', '#ffffff/.6', '#fff4dc')),
    ...[0, 1, 2].map((i) => {
      const a = -8 - i * 28,
        b = a - 14,
        w = (y0) => 13 - ((-8 - y0) / 84) * 4;
      return shape(`M${-w(a)} ${a}L${-w(b)} ${b}H${w(b)}L${w(a)} ${a}Z`, linear(0, 0, 1, 0, '#9c2c48', '#ef5a5a/.6', '#ff9a7a'));
    }),
    box(-12, -97, 24, 5, 2, '#33445c'),
    box(-8, -112, 16, 16, 3, '#ffe8a0'),
    disc(0, -104, 22, radial(0.5, 0.5, 0.5, '#fff6c8@.95', '#ffe08a@.4/.4', '#ffe08a@0')),
    shape('M-11 -111Q0 -126 11 -111Z', '#d8434e'),
  );

// A crane and its containers.
const crane = (x, y, s, c) =>
  at(
    `translate(${x},${y}) scale(${s})`,
    line('M-16 0L-10 -96M16 0L10 -96M-14 -30L12 -62M14 -30L-12 -62', c[0], 4),
    line('M-60 -92H48M-10 -96L0 -118L10 -96M0 -118L-58 -93M0 -118L46 -93', c[0], 3.4),
    line('M-60 -94H48', c[1], 1.2),
    line('M-48 -91V-54', c[0], 1.4),
    box(-58, -54, 20, 12, 1.5, c[2]),
    box(-10, -96, 20, 14, 2, c[1]),
  );
const containers = (x, y, s) =>
  [
    [0, 0, '#c8504a'],
    [44, 0, '#2f8a9a'],
    [88, 0, '#e0983e'],
    [22, -18, '#4a6ab0'],
    [66, -18, '#b0485e'],
  ]
    .map(([dx, dy, c]) =>
      at(
        `translate(${x + dx * s},${y + dy * s}) scale(${s})`,
        box(0, -18, 42, 18, 1.5, linear(0, 0, 1, 0, mix(c, '#1c2c48', 0.45), mix(c, '#1c2c48', 0.15))),
        ...[6, 12, 18, 24, 30, 36].map((q) => line(`M${q} -15V-3`, '#12203c', 1.4, 'opacity=".35"')),
        line('M1 -17.4H41', '#ffe8c8', 1, 'opacity=".5"'),
      ),
    )
    .join('');

const far = (st) =>
  disc(1010, 72, 400, radial(0.5, 0.5, 0.5, '#fff4cc@.8', '#cfe0d8@.4/.3', '#a8c4cc@0')) +
  disc(1010, 72, 34, '#fffbe4') +
  through(
    blur(3),
    ...[
      [120, 40, 3],
      [420, 24, 3.4],
      [700, 40, 2.6],
      [1220, 30, 2.6],
      [-130, 30, 2.8],
      [1440, 44, 2.6],
    ].map(([x, y, s]) => cloud(x, y, s, CLOUD, 0.9)),
  ) +
  cloud(820, 92, 1.4, ['#b8ccd0', '#8aa6b4', '#56748c'], 0.8) +
  cloud(300, 100, 1.6, ['#9cb4c0', '#6a8a9c', '#3c566c'], 0.75) +
  haze(100, 100, '#dce8dc', 0.55) +
  swell(192, 5, ['#5f8c9c', '#86b0b4', '#dcf0e8'], 3) +
  prop('sailboat', 560, 200, 1.3, st) +
  prop('ship', 830, 206, 2.2, st, { flip: false }) +
  lighthouse(1130, 206, 1.15) +
  swell(208, 8, ['#3f7488', '#5f98a4', '#c8e8e4'], 7) +
  swell(226, 9, ['#2c5a74', '#46808f', '#bfe4e4'], 13) +
  crane(96, 250, 1.25, ['#24384e', '#7a94a8', '#e0983e']) +
  containers(10, 250, 1.25) +
  containers(1200, 244, 0.9);

// Wide planks with joints and nails, getting broader towards the viewer, and puddles that hold the sky.
function onField() {
  const r = chance(19);
  let s = patches([
    [760, 300, 420, 20, '#f0e4d0', 0.36],
    [1000, 400, 360, 26, '#dcd0c4', 0.28],
    [560, 380, 260, 20, '#3c4460', 0.2],
    [880, 520, 320, 24, '#3c4460', 0.2],
  ]);
  for (let y = 276, step = 20; y < 612; y += step, step *= 1.085) {
    s +=
      line(`M180 ${round(y)}H${TO}`, '#4a3c50', 2.2, 'opacity=".34"') +
      line(`M180 ${round(y + 2.2)}H${TO}`, '#fff0dc', 1.2, 'opacity=".26"');
    for (let x = r(260, 420); x < 1300; x += r(190, 300))
      s +=
        line(`M${round(x)} ${round(y)}l-${round(step * 0.2)} ${round(step)}`, '#4a3c50', 1.8, 'opacity=".3"') +
        disc(x + 8, y + step * 0.3, 1.5, '#4a3c50', 'opacity=".4"') +
        disc(x - 10, y + step * 0.3, 1.5, '#4a3c50', 'opacity=".4"');
  }
  const puddle = (x, y, rx, ry) =>
    faint(
      0.66,
      oval(x, y, rx, ry, linear(0, 0, 0, 1, '#4a6a84', '#a8c8d0')),
      line(
        `M${x - rx * 0.7} ${y + ry * 0.6}Q${x} ${y + ry * 1.15} ${x + rx * 0.75} ${y + ry * 0.55}`,
        '#f0fcff',
        1.3,
        'opacity=".8"',
      ),
      `<ellipse cx="${x + rx * 0.2}" cy="${y - 1}" rx="${rx * 0.24}" ry="${ry * 0.3}" fill="none" stroke="#f0fcff" stroke-width="1" opacity=".7"/>`,
    );
  return (
    s +
    puddle(580, 552, 70, 10) +
    puddle(960, 590, 88, 10) +
    puddle(860, 306, 50, 6) +
    puddle(1130, 440, 60, 8) +
    puddle(700, 420, 40, 6) +
    pool(1060, 330, 260, 60, 0.4, ['#fff0c0', '#e8dcc0', '#c8c0b8'])
  );
}

const bollard = (x, y, s) =>
  at(
    `translate(${x},${y}) scale(${s})`,
    box(-6, -16, 12, 17, 3, linear(0, 0, 1, 0, '#2a3448', '#7a8ca0')),
    box(-9, -21, 18, 8, 4, linear(0, 0, 1, 0, '#3a465c', '#a8b8c4')),
    line('M-8 -8Q-20 4 -34 -3', '#e8c890', 3),
  );
const bank = (st) =>
  shadows(st, [
    [470, 250, 14],
    [606, 249, 26],
    [648, 250, 20],
    [760, 250, 14],
    [940, 250, 24],
    [1040, 250, 14],
    [1216, 250, 30],
    [1252, 250, 20],
  ]) +
  bollard(470, 250, 1.1) +
  prop('package', 606, 250, 1.6, st, { ramp: ['#4a3040', '#a8784e', '#f0cc90'] }) +
  prop('oil-drum', 648, 252, 1.2, st, { ramp: ['#1c3a5a', '#3f8ab0', '#b0e4ec'] }) +
  bollard(760, 250, 1.1) +
  prop('anchor', 940, 251, 1.5, st, { ramp: ['#24344c', '#5f7c94', '#c4dce0'] }) +
  bollard(1040, 250, 1.1) +
  prop('oil-drum', 1252, 252, 1.5, st, { ramp: ['#5a2434', '#d0583e', '#ffc08a'] }) +
  prop('package', 1216, 252, 1.8, st, { ramp: ['#4a3040', '#a8784e', '#f0cc90'] }) +
  prop('ring-buoy', 690, 250, 0.9, st);

const inYard = (st) =>
  shadows(st, [
    [84, 352, 50],
    [52, 402, 18],
    [92, 412, 18],
    [156, 400, 18],
  ]) +
  prop('delivery-truck', 92, 354, 3.4, st) +
  prop('bucket', 52, 402, 1.1, st) +
  prop('ring-buoy', 100, 412, 1.1, st) +
  prop('oil-drum', 160, 404, 1.4, st, { ramp: ['#1c3a5a', '#3f8ab0', '#b0e4ec'] });

module.exports = {
  ...LIGHT.storm_harbor,
  banner: '#1f9c9a',
  corner: '#141f3a',
  wall: {
    front: '#5a6a84',
    right: '#b4c0c4',
    top: '#d8e0dc',
    edge: '#ffffff',
    joint: '#3a4864',
    merlon: { front: '#687a94', right: '#c4d0d0', top: '#e8f0ea', edge: '#ffffff' },
  },
  sky: ['#22344e', '#22344e/.14', '#3f5f7a/.34', '#7fa0ac/.5', '#c4d4cc/.64', '#e8ecd4/.74'],
  ground: ['#a8988e', '#8a7a7c/.2', '#5f5668/.6', '#2a2c48'],
  field: ['#d8c4ac', '#b8a494/.35', '#94827f/.8', '#7a6a70'],
  steps: {
    amplitude: 0.01,
    far: { face0: '#9c8878', face1: '#54485a', lip: '#ecd8bc', shine: '#fff8e8' },
    near: { top0: '#6f6270', top1: '#474258', top2: '#2a2c46', shine: '#e4d8cc' },
  },
  yard: ['#b0a09a', '#7c7280/.5', '#2a2c48'],
  far,
  onField,
  bank,
  inYard,
  beforeWall: (st) => bags(420, 494, 1.15, '#c8bca8', st) + bags(404, 318, 0.8, '#c8bca8', st, [2, 1]),
};
