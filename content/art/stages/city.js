// Stage 2: a roof above the sleeping town. Its neighbours look over the edge, and somebody left the party lights on.
'use strict';
const { linear, line, oval, blur, faint, through, box, disc, shape, at, clay, glow, round } = require('../kit');
const { TO, cloud, haze, patches, shadows, prop, bags, towers, stars, moon, pool, polygon, lampLit } = require('./land');
const LIGHT = require('./light');

// Night ramps: walls turn to one of these, windows to lamp light.
const WALLS = [
  ['#1b1d50', '#3a3f86', '#6a70b8', '#a8aee6'],
  ['#2a1a50', '#573a86', '#9468b2', '#d0a6dc'],
  ['#12274e', '#275a86', '#4f93b4', '#a0d4e0'],
];
const CLOUD = ['#a5a6de', '#8f8fd0', '#6a5fae'];

const house = (name, x, y, s, tone, st) => prop(name, x, y, s, st, { map: lampLit(WALLS[tone]), clay: 0.9 });

// The town goes on beside the picture.
const BEYOND = [[-30, 1310], [-260, -60], [1350, 1500]];

const far = (st) =>
  stars(5, 70) +
  moon() +
  cloud(560, 62, 1.1, CLOUD, 0.55) +
  cloud(330, 38, 0.8, CLOUD, 0.4) +
  cloud(800, 104, 0.6, CLOUD, 0.4) +
  through(blur(2), ...BEYOND.map((part, i) => towers(236, [60, 130], [34, 60], ['#5a55a0', '#7468b2', '#a688c4'], '#ffd9a8', 11 + i, 0.28, part))) +
  haze(110, 140, '#d98fae', 0.62) +
  through(blur(0.8), ...BEYOND.map((part, i) => towers(238, [50, 150], [54, 86], ['#2f3274', '#444a94', '#7a78c2'], '#ffce7a', 3 + 5 * i, 0.34, part))) +
  haze(150, 100, '#a77abb', 0.5) +
  // Their lower floors lie behind the roof's edge.
  house('department-store', 466, 306, 5.2, 0, st) +
  house('office-building', 84, 304, 5.6, 1, st) +
  house('bank', 640, 272, 3.9, 2, st) +
  house('office-building', 770, 330, 4.4, 0, st) +
  house('hotel', 908, 296, 4.9, 1, st) +
  house('post-office', 1080, 280, 4, 2, st) +
  house('office-building', 1222, 312, 5.6, 0, st) +
  haze(200, 52, '#8f78c4', 0.42);

// Lines that run away from the eye meet far behind the horizon.
const away = (x, y) => round(x + ((x - 900) * (y - 252)) / 4200);
const SEAMS = [268, 288, 313, 344, 382, 428, 482, 545];
const slabs = () =>
  SEAMS.map((y) => line(`M330 ${y}H${TO}`, '#2f3374', 2, 'opacity=".42"') + line(`M330 ${y + 2}H${TO}`, '#a4aae8', 1, 'opacity=".3"')).join('') +
  Array.from({ length: 11 }, (_, i) => 396 + i * 118)
    .map((x) => line(`M${away(x, 252)} 252L${away(x, 612)} 612`, '#2f3374', 2, 'opacity=".34"'))
    .join('');

// Where a helicopter may land.
const helipad = (x, y) => {
  const paint = ['#ffe2a0', 9, 'opacity=".46"'];
  return at(
    `translate(${x},${y}) scale(1,.4)`,
    disc(0, 0, 150, '#30346f', 'opacity=".34"'),
    `<circle r="136" fill="none" stroke="${paint[0]}" stroke-width="9" stroke-dasharray="62 23.4" opacity=".5"/>`,
    line('M-46 -66L-52 66M46 -66L52 66M-48 0H48', '#ffe2a0', 21, 'opacity=".46"'),
  );
};

// A window in the roof, with light under it.
const skylight = (x, y, w, h) => {
  const pane = (i) => {
    const [l, r] = [x + (w / 4) * i + 2, x + (w / 4) * (i + 1) - 2];
    return polygon([[l + 3, y + 3], [r + 3, y + 3], [r - 3, y + h - 3], [l - 3, y + h - 3]], linear(0.8, 0, 0.2, 1, '#ffe0a0', '#f0a862', '#b86a58'));
  };
  return (
    oval(x + w / 2, y + h / 2, w * 0.95, h * 1.7, glow('#ffc878', 0.5)) +
    polygon([[x - 2, y - 3], [x + w + 8, y - 3], [x + w + 1, y + h + 5], [x - 9, y + h + 5]], '#2a2d66') +
    polygon([[x, y - 3], [x + w + 6, y - 3], [x + w + 6, y], [x, y]], '#c4cbf8') +
    [0, 1, 2, 3].map(pane).join('')
  );
};
const puddle = (x, y, rx, ry, glint) =>
  faint(
    0.62,
    oval(x, y, rx, ry, linear(0, 0, 0, 1, '#2f3580', '#7e7ec8')),
    oval(x + rx * 0.2, y - ry * 0.1, rx * 0.5, ry * 0.45, glint, `opacity=".55" filter="${blur(2.4)}"`),
    line(
      `M${x - rx * 0.7} ${y + ry * 0.6}Q${x} ${y + ry * 1.15} ${x + rx * 0.75} ${y + ry * 0.55}`,
      '#c9d2ff',
      1.2,
      'opacity=".7"',
    ),
  );

const onField = () =>
  patches([
    [760, 300, 420, 18, '#a9aee8', 0.28],
    [980, 392, 360, 24, '#8f96d8', 0.25],
    [560, 360, 260, 18, '#32366f', 0.25],
    [900, 470, 300, 20, '#32366f', 0.22],
    [1180, 330, 220, 14, '#32366f', 0.2],
  ]) +
  slabs() +
  helipad(880, 436) +
  skylight(560, 322, 92, 24) +
  skylight(1120, 522, 112, 32) +
  puddle(560, 548, 62, 9, '#ffc978') +
  puddle(980, 584, 80, 10, '#ff9db8') +
  puddle(990, 300, 44, 5, '#ffc978') +
  pool(760, 300, 300, 46, 0.6) +
  pool(1110, 306, 240, 50, 0.7) +
  pool(440, 460, 210, 70, 0.5);

// ---- what stands on a roof
const STEEL = ['#9aa3dc', '#5a60a8', '#2c2f6a'],
  steel = () => linear(0.9, 0, 0.1, 1, ...STEEL);
const toy = (size, st, ...parts) => through(clay(size, st.light), ...parts);

const tank = (x, y, s, st) => {
  const wood = linear(1, 0, 0, 0, '#d99a86', '#9a5a6e/.45', '#4a2a56');
  return at(
    `translate(${x},${y}) scale(${s})`,
    line('M-20 0V-26M20 0V-26M-8 -2V-26M9 -2V-26M-20 -4L9 -24M20 -4L-8 -24', '#2a2c62', 3),
    toy(2.4, st, box(-27, -76, 54, 52, 5, wood)),
    [-18, -9, 0, 9, 18].map((i) => line(`M${i} -74V-27`, '#3a2250', 1, 'opacity=".4"')).join(''),
    line('M-27 -64H27M-27 -38H27', '#d0d6ff', 1.8, 'opacity=".7"'),
    toy(2, st, shape('M-31 -74L0 -98L31 -74Z', steel())),
  );
};

const cooler = (x, y, s, st) =>
  at(
    `translate(${x},${y}) scale(${s})`,
    toy(2, st, box(-22, -30, 44, 30, 4, steel())),
    disc(-6, -15, 11, '#23265c'),
    ...[0, 60, 120].map((turn) => at(`rotate(${turn} -6 -15)`, oval(-6, -15, 9.6, 2.6, '#7c84cc'))),
    line('M11 -23H17M11 -18H17M11 -13H17', '#23265c', 1.8),
  );

const pipe = (x, y, h, st) =>
  toy(1.4, st, box(x - 5, y - h, 10, h, 2, steel()), shape(`M${x - 10} ${y - h + 1}L${x} ${y - h - 9}L${x + 10} ${y - h + 1}Z`, steel()));

// What brings the rats up here.
const cheese = (x, y, st) =>
  disc(x, y - 66, 74, glow('#ffcf6a', 0.55)) +
  line(`M${x - 30} ${y}V${y - 40}M${x + 30} ${y}V${y - 40}`, '#23265c', 4.4) +
  toy(2, st, box(x - 46, y - 96, 92, 58, 8, linear(0, 0, 0, 1, '#3a2f78', '#231f58'))) +
  box(x - 41, y - 91, 82, 48, 5, 'none', `stroke="#ff9fb8" stroke-width="2.4"`) +
  prop('cheese-wedge', x, y - 44, 1.3, { light: {} });

// Bulbs on a wire from pole to pole.
const party = (poles) => {
  const bulbs = poles.slice(1).map(([x2, y2], i) => {
    const [x1, y1] = poles[i],
      on = (t) => [x1 + (x2 - x1) * t, y1 + (y2 - y1) * t + 26 * 4 * t * (1 - t)],
      n = Math.round((x2 - x1) / 24);
    const wire = `M${x1} ${y1}Q${round((x1 + x2) / 2)} ${round((y1 + y2) / 2 + 52)} ${x2} ${y2}`;
    return (
      line(wire, '#171a4a', 1.6) +
      Array.from({ length: n - 1 }, (_, k) => {
        const [x, y] = on((k + 1) / n),
          colour = ['#ffd98a', '#ffb3a0', '#ffe9b8', '#a8e8ff'][k % 4];
        return disc(x, y + 4, 10, glow(colour, 0.75)) + disc(x, y + 4, 2.9, '#fffbe6') + disc(x, y + 0.6, 1.4, '#171a4a');
      }).join('')
    );
  });
  return poles.map(([x, y]) => line(`M${x} 250V${y - 3}`, '#20235a', 3.6) + line(`M${x + 1} 250V${y - 3}`, '#8e96dc', 1)).join('') + bulbs.join('');
};

const bank = (st) =>
  shadows(st, [
    [536, 249, 34],
    [650, 249, 26],
    [706, 249, 26],
    [846, 249, 20],
    [1010, 249, 12],
    [1040, 249, 12],
    [1180, 249, 34],
  ]) +
  party([[440, 172], [600, 166], [776, 168], [940, 164], [1108, 168], [1290, 162], [1470, 168]]) +
  tank(536, 250, 1.15, st) +
  cooler(650, 250, 1, st) +
  cooler(706, 251, 1, st) +
  prop('satellite-antenna', 846, 251, 1.7, st) +
  pipe(1010, 250, 26, st) +
  pipe(1040, 251, 18, st) +
  cheese(1190, 251, st);

const inYard = (st) =>
  shadows(st, [
    [100, 352, 66],
    [50, 400, 22],
    [80, 410, 20],
    [160, 398, 20],
  ]) +
  prop('helicopter', 104, 356, 4.4, st) +
  prop('oil-drum', 50, 400, 1.7, st, { ramp: ['#6b2a3a', '#d9604a', '#ffc08a'] }) +
  prop('oil-drum', 80, 410, 1.5, st, { ramp: ['#1a3a6a', '#3a86c0', '#a8e0f0'] }) +
  prop('package', 160, 398, 1.4, st, { ramp: ['#3a2450', '#8a6a86', '#d8b4b4'] });

module.exports = {
  ...LIGHT.city_rooftops,
  banner: '#1fa5a0',
  corner: '#0a0a34',
  wall: {
    front: '#3b3d73',
    right: '#8390c8',
    top: '#a7b4e2',
    edge: '#e4ecff',
    joint: '#23244f',
    merlon: { front: '#474a86', right: '#95a2da', top: '#bcc8f0', edge: '#f0f4ff' },
  },
  sky: ['#141b4d', '#141b4d/.14', '#28347c/.4', '#5b4e9c/.56', '#b673a6/.7', '#e79a9c/.8'],
  ground: ['#7a78bd', '#5a5da4/.2', '#41458a/.6', '#22245a'],
  field: ['#6f76bb', '#575ca2/.35', '#474b8e/.8', '#393d7c'],
  steps: {
    amplitude: 0.01,
    far: { face0: '#6f74b8', face1: '#3c3f80', lip: '#aab2e6', shine: '#eef2ff' },
    near: { top0: '#4b4f94', top1: '#30336f', top2: '#1f2050', shine: '#b9c4ff' },
  },
  yard: ['#6c6fb4', '#454990/.5', '#1f2050'],
  far,
  onField,
  bank,
  inYard,
  beforeWall: (st) =>
    bags(420, 494, 1.15, '#9a94c4', st) + bags(404, 318, 0.8, '#9a94c4', st, [2, 1]) + pool(330, 380, 150, 110, 0.32),
};
