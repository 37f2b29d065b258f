// Stage 2: a street between sleeping houses, with a moon and two lamps.
'use strict';
const { linear, line, oval, blur, faint, through } = require('../kit');
const { cloud, haze, patches, shadows, prop, bags, towers, stars, moon, lamp, pool, polygon, lampLit } = require('./land');
const LIGHT = require('./light');

// Night ramps: walls turn to one of these, windows to lamp light.
const WALLS = [
  ['#1b1d50', '#3a3f86', '#6a70b8', '#a8aee6'],
  ['#2a1a50', '#573a86', '#9468b2', '#d0a6dc'],
  ['#12274e', '#275a86', '#4f93b4', '#a0d4e0'],
];
const CLOUD = ['#a5a6de', '#8f8fd0', '#6a5fae'];

const house = (name, x, y, s, tone, st) => prop(name, x, y, s, st, { map: lampLit(WALLS[tone]), clay: 0.9 });

const far = (st) =>
  stars(5, 70) +
  moon() +
  cloud(560, 62, 1.1, CLOUD, 0.55) +
  cloud(330, 38, 0.8, CLOUD, 0.4) +
  cloud(800, 104, 0.6, CLOUD, 0.4) +
  through(blur(2), towers(236, [60, 130], [34, 60], ['#5a55a0', '#7468b2', '#a688c4'], '#ffd9a8', 11, 0.28)) +
  haze(110, 140, '#d98fae', 0.62) +
  through(blur(0.8), towers(238, [50, 150], [54, 86], ['#2f3274', '#444a94', '#7a78c2'], '#ffce7a', 3, 0.34)) +
  haze(150, 100, '#a77abb', 0.5) +
  house('department-store', 466, 246, 4.6, 0, st) +
  house('office-building', 84, 250, 5.2, 1, st) +
  house('bank', 640, 246, 3.9, 2, st) +
  house('convenience-store', 770, 246, 3.3, 0, st) +
  house('hotel', 908, 246, 4.2, 1, st) +
  house('post-office', 1080, 246, 3.7, 2, st) +
  house('office-building', 1222, 246, 5, 0, st) +
  haze(200, 52, '#8f78c4', 0.42);

const cover = (x, y, s) =>
  oval(x, y + 1.4, 17 * s, 6.4 * s, '#2a2d63') +
  oval(x, y, 17 * s, 6.2 * s, linear(0, 0, 1, 0, '#4a4e90', '#8a90d0')) +
  oval(x, y, 12.5 * s, 4.4 * s, '#474b8c') +
  line(`M${x - 8 * s} ${y}h${16 * s}M${x - 6 * s} ${y - 2 * s}h${12 * s}M${x - 6 * s} ${y + 2 * s}h${12 * s}`, '#7c82c4', 1.1);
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
  Array.from({ length: 7 }, (_, i) => 430 + i * 128)
    .map((x) =>
      polygon(
        [
          [x, 421],
          [x + 64, 421],
          [x + 61, 430],
          [x - 4, 430],
        ],
        '#cfd4f6',
        'opacity=".34"',
      ),
    )
    .join('') +
  cover(742, 470, 1.1) +
  cover(1120, 318, 0.8) +
  puddle(560, 548, 62, 9, '#ffc978') +
  puddle(980, 584, 80, 10, '#ff9db8') +
  puddle(860, 300, 44, 5, '#ffc978') +
  pool(700, 314, 230, 58, 0.85) +
  pool(1098, 314, 230, 58, 0.85) +
  pool(440, 460, 210, 70, 0.5);

const LAMP = ['#2b2d68', '#8e96dc', '#3a3d80'];
const bank = (st) =>
  shadows(st, [
    [606, 248, 16],
    [536, 249, 26],
    [1004, 248, 16],
    [724, 246, 12],
    [1122, 246, 12],
  ]) +
  lamp(724, 246, 98, -1, LAMP) +
  lamp(1122, 246, 98, -1, LAMP) +
  prop('postbox', 606, 248, 1.1, st, { ramp: ['#4a1442', '#b0356e', '#ff9a9a'] }) +
  prop('construction', 536, 249, 1.5, st) +
  prop('wastebasket', 1004, 249, 1, st, { ramp: ['#23265a', '#5a60a6', '#aab2ea'] });

const inYard = (st) =>
  shadows(st, [
    [96, 352, 60],
    [50, 400, 22],
    [80, 410, 20],
    [160, 398, 20],
  ]) +
  prop('police-car', 96, 352, 3.6, st) +
  prop('oil-drum', 50, 400, 1.7, st, { ramp: ['#6b2a3a', '#d9604a', '#ffc08a'] }) +
  prop('oil-drum', 80, 410, 1.5, st, { ramp: ['#1a3a6a', '#3a86c0', '#a8e0f0'] }) +
  prop('package', 160, 398, 1.4, st, { ramp: ['#3a2450', '#8a6a86', '#d8b4b4'] });

module.exports = {
  ...LIGHT.city,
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
