// Backdrops of pages: the heroes' showcase through the day, profile backgrounds, the draw hall and the garden's card.
'use strict';
const { at, fluent, tint, round, linear, shape, disc, glow, box, star, chance } = require('./kit');
const { view, petals, starry } = require('./scenery/views');
const { cabin } = require('./scenery/buildings');
const { picked, prop, tree, lantern, campfire, fence, tinted, bed, cloud, pumpkin } = require('./scenery/props');
const { scene } = require('./scenery/scene');

const ROUND = 'deciduous-tree', POINTED = 'evergreen-tree';
const PINK = tint(335, { width: 60, lift: 0.18, sat: 1.2 }), AUTUMN = tint(32, { width: 60, lift: 0.04, sat: 1.2 }),
  NIGHT = tinted(0.42, 0.56, 0.95), DUSK = tinted(0.9, 0.7, 0.95);
const row = (kind, xs, y, size, edit, far = 0.04) =>
  xs.map((x, i) => tree(kind, x, y + (i % 2) * 14, size * (1 - (i % 3) * 0.1), far, { edit })).join('');
const lamps = (places, size = 13) => places.map(([x, y, ground]) => lantern(x, y, ground, size)).join('');
const camp = (edit) =>
  picked('tent', 250, 404, 205, () => edit(fluent('tent').draw('2-7'))) + campfire(620, 580, 90) +
  lamps([[980, 470, 600], [140, 440, 560]]);

const GREEN = ['#dff0a8', '#9fd26a/.4', '#4f9f5a'], GREENS = ['#4d9f55', '#cfe97f'];
const NIGHT_GROUND = ['#5f74a8', '#3f5288/.4', '#26345f'];

const VIEWS = {
  // ---- the showcase by the hour, and profiles
  portrait_01: {
    sky: ['#5fb4e8', '#a8dcf2', '#e8f6ee'],
    sun: [1010, 110, 46],
    clouds: [[260, 120, 52], [620, 200, 38], [1120, 250, 44], [880, 90, 26]],
    far: ['hills', '#c9e8a8', '#8fcf84'],
    ground: GREEN,
    grass: GREENS,
    things: () => row(ROUND, [60, 1210], 500, 230) + row(POINTED, [190, 1110], 470, 170, undefined, 0.12),
  },
  portrait_02: {
    sky: ['#5f6fb8', '#e08fa0', '#ffc890', '#ffe6b8'],
    sun: [860, 350, 54, '#ffe9b0'],
    clouds: [[300, 150, 44], [1060, 190, 36]],
    cloud: '#ffd0b8',
    cloudShade: '#a0508c',
    far: ['town', '#8a5f98', '#5f4a88'],
    windows: 0.3,
    ground: ['#d8a08c', '#a06a80/.4', '#5f4068'],
    road: ['#f0c8a8', '#a87880'],
    things: () => lamps([[330, 420, 600], [960, 420, 600]], 15),
  },
  portrait_03: {
    sky: ['#141b4d', '#28347c', '#5b4e9c', '#b673a6'],
    moon: [1020, 120, 40],
    stars: 120,
    far: ['town', '#3f4a88', '#2a3268'],
    windows: 0.55,
    ground: ['#6f76bb', '#474b8e/.4', '#2c2f68'],
    road: ['#8a90c8', '#4a4f90'],
    things: () => lamps([[300, 420, 610], [990, 420, 610]], 15),
  },
  portrait_04: {
    sky: ['#4f4a90', '#a86aa8', '#f29a90', '#ffd0a0'],
    sun: [420, 380, 44, '#ffd9a0'],
    clouds: [[800, 150, 46], [1100, 230, 30]],
    cloud: '#f0b0c0',
    cloudShade: '#6a4090',
    far: ['hills', '#b880b0', '#7a5a98'],
    ground: ['#b88a9c', '#7a6a90/.4', '#4a4470'],
    road: ['#e8b8b0', '#8a6a90'],
    things: () => row(POINTED, [70, 1200], 500, 230, DUSK) + lamps([[950, 440, 590]]),
  },
  portrait_05: {
    sky: ['#7fc8ea', '#c8ecf0', '#fdf3d0'],
    sun: [1060, 90, 50],
    clouds: [[360, 150, 46], [760, 110, 32]],
    far: ['crowns', '#cfe6b4', '#a4d492'],
    ground: GREEN,
    grass: GREENS,
    road: ['#fff2cc', '#dcb67c'],
    things: () =>
      row(ROUND, [80, 1190], 510, 250) + fence([[170, 590, 60, 16], [270, 600, 60, 16], [370, 612, 60, 16]]),
  },
  portrait_06: {
    sky: ['#9fcce8', '#e8dcd8', '#ffe2b8', '#fff0cc'],
    sun: [300, 330, 50, '#fff0b8'],
    clouds: [[760, 120, 44], [1080, 190, 34]],
    cloud: '#fff0e4',
    cloudShade: '#b090c0',
    far: ['hills', '#e0dcb0', '#a8cc98'],
    ground: ['#e8eab0', '#b0d27c/.4', '#5fa060'],
    grass: GREENS,
    things: () => row(POINTED, [60, 200, 1130, 1250], 490, 210),
  },
  portrait_07: {
    sky: ['#2a3a78', '#5a6aa8', '#a890b8', '#e8b8b8'],
    moon: [240, 130, 30],
    stars: 60,
    clouds: [[820, 170, 40]],
    cloud: '#b8a8d0',
    cloudShade: '#404a90',
    far: ['crowns', '#8a8ab8', '#5f6aa0'],
    ground: ['#7a8ab0', '#54689a/.4', '#2f4070'],
    grass: ['#3a5080', '#8aa0c8'],
    things: () => row(POINTED, [70, 1210], 500, 230, NIGHT) + lamps([[330, 440, 590], [960, 440, 590]]),
  },
  portrait_08: {
    sky: ['#0f1644', '#22306f', '#44509a', '#7480c0'],
    moon: [900, 150, 62],
    stars: 170,
    far: ['hills', '#4f62a0', '#34487f'],
    ground: NIGHT_GROUND,
    grass: ['#2f4578', '#6f8ac0'],
    things: () => row(POINTED, [60, 180, 1160], 500, 240, NIGHT) + lamps([[400, 450, 590]]),
  },
  portrait_09: {
    sky: ['#a8d8f0', '#f0e4f0', '#ffe0e8'],
    sun: [1040, 110, 44],
    clouds: [[480, 120, 40]],
    far: ['hills', '#f4d0d8', '#c8d8a8'],
    ground: ['#e4eeb0', '#a8d47a/.4', '#5fa864'],
    road: ['#fff0dc', '#e8c4a8'],
    grass: GREENS,
    things: () =>
      row(ROUND, [40, 230, 1050, 1240], 510, 270, PINK) + row(ROUND, [400, 880], 460, 160, PINK, 0.14) +
      petals('#ffb0cc', 5),
  },
  portrait_10: {
    sky: ['#6fbce0', '#d0e4d0', '#ffe8b0', '#ffdc98'],
    sun: [1120, 200, 56, '#ffeaa0'],
    clouds: [[280, 130, 48], [700, 180, 34]],
    far: ['crowns', '#e4dca0', '#bcc878'],
    ground: ['#f0e098', '#c8c468/.4', '#7a9a4c'],
    grass: ['#8a9a3c', '#f0e088'],
    road: ['#fff0c0', '#d8a868'],
    things: () =>
      row(ROUND, [70, 1210], 510, 250, AUTUMN) +
      [380, 450, 520].map((x, i) => prop('sunflower', x, 520 + i * 12, 90, { base: 31, width: 0.5 })).join(''),
  },

  play_01: {
    sky: ['#6a6ab0', '#f08f88', '#ffc078', '#ffe4a8'],
    sun: [700, 390, 60, '#fff0b8'],
    clouds: [[330, 200, 40], [1050, 240, 44]],
    cloud: '#ffd0a8',
    cloudShade: '#b0588c',
    far: ['hills', '#e89a80', '#b0707c'],
    ground: ['#f0b888', '#c08468/.4', '#7a4f5c'],
    road: ['#ffe0b0', '#b8806c'],
    things: () => row(POINTED, [120, 260, 1090, 1220], 490, 190, AUTUMN),
  },
  play_02: {
    sky: ['#33397c', '#7a5fa8', '#d88fa8', '#ffc8a8'],
    moon: [1050, 130, 32],
    stars: 40,
    far: ['crowns', '#9a78ac', '#6a5a94'],
    ground: ['#8a7aa8', '#5f5a8c/.4', '#35386c'],
    road: ['#d0a8b8', '#70608c'],
    things: () =>
      row(ROUND, [60, 1220], 510, 250, DUSK) +
      lamps([[260, 400, 560], [430, 440, 540], [860, 440, 540], [1030, 400, 560]]),
  },
  play_03: {
    sky: ['#5fa9bd', '#9ccbc9', '#e6dcc0', '#ffe2a8'],
    sun: [1010, 120, 44],
    clouds: [[360, 110, 40]],
    far: ['buttes', '#f3c48f', '#b8707a'],
    ground: ['#ffe0ab', '#e6b27a/.4', '#a8685f'],
    things: () =>
      [[180, 150], [420, 100], [1080, 170], [900, 90]].map(([x, s], i) => prop('cactus', x, 500 + (i % 2) * 50, s))
        .join('') + prop('rock', 640, 560, 90),
  },
  play_04: {
    sky: ['#0f1644', '#243272', '#4f4f9a', '#8a70a8'],
    moon: [240, 130, 40],
    stars: 160,
    far: ['crowns', '#44508c', '#303c74'],
    ground: NIGHT_GROUND,
    grass: ['#2f4578', '#6f8ac0'],
    things: () =>
      row(POINTED, [60, 1090, 1220], 490, 240, NIGHT) + disc(620, 560, 330, glow('#ffb869', 0.6)) +
      camp(tinted(0.9, 0.8, 0.85)),
  },
};

// The hall where cards are drawn: a dream sky of clouds, rays and stars; calm on the left, where the text stands.
function dreamSky() {
  const r = chance(12),
    sparks = Array.from({ length: 70 },
      () => shape(star(r(1280), r(720), r(3, 14), 4, 0.14), '#fff', `opacity="${round(r(0.4, 1))}"`)).join('');
  const rays = Array.from({ length: 22 }, (_, i) =>
    shape(
      `M820 300L${round(820 + 1300 * Math.cos(i * 0.2856))} ${round(300 + 1300 * Math.sin(i * 0.2856))}L${
        round(820 + 1300 * Math.cos(i * 0.2856 + 0.12))
      } ${round(300 + 1300 * Math.sin(i * 0.2856 + 0.12))}Z`,
      '#fff',
      'opacity=".16"',
    )).join('');
  const arcs = ['#ff9db0', '#ffc888', '#fff0a0', '#a8f0c0', '#9cdcff', '#c8b0ff'].map((c, i) =>
    `<circle cx="820" cy="560" r="${420 - i * 16}" fill="none" stroke="${c}" stroke-width="16" opacity=".55"/>`
  ).join('');
  const clouds = [
    [120, 640, 90],
    [360, 690, 110],
    [640, 650, 100],
    [920, 690, 120],
    [1180, 630, 100],
    [60, 180, 44],
    [1190, 160, 54],
    [420, 120, 36],
  ];
  return box(-80, -80, 1440, 900, 0, linear(0.8, 0, 0.2, 1, '#8f8cf0', '#c4a0f4/.4', '#ffc4dc/.75', '#ffe8c8')) + rays +
    disc(820, 300, 420, glow('#fffbe8', 0.9)) + arcs +
    clouds.map(([x, y, s]) => cloud(x, y, s, { colour: '#fffafc', shade: '#9a80d8' })).join('') + sparks +
    starry(40, 8, 700);
}

// The garden's picture on the Play drawer, its subject in the middle.
const farm = () =>
  view({
    ...VIEWS.portrait_05,
    road: undefined,
    things: () =>
      row(ROUND, [60, 1230], 470, 230) + at('translate(120 220) scale(.92)', cabin()) +
      [[900, 520, 300, 44], [560, 640, 340, 56], [960, 660, 340, 56]].map((b) => bed(...b)).join('') +
      [820, 900, 980].map((x) => pumpkin(x, 516, 64)).join('') +
      [440, 510, 580, 650].map((x) => picked('leafy-green', x, 560, 64)).join('') +
      [840, 910, 980, 1050].map((x) => picked('tulip', x, 566, 74)).join('') +
      [250, 330].map((x) => prop('sunflower', x, 600, 130, { base: 31, width: 0.5 })).join(''),
  });

const jpeg = (file, draw, size = [1280, 720], quality = 87) => ({
  file,
  draw: () => scene(draw(), size),
  encode: { quality },
});

const pictures = [
  ...Object.entries(VIEWS).map(([name, wishes]) => jpeg(`assets/ui_bg/${name}.jpg`, () => view(wishes))),
  jpeg('assets/ui_bg/gacha_04.jpg', dreamSky),
  jpeg('assets/ui/play_cards/farming_01.jpg', farm),
];
module.exports = { pictures, VIEWS };
