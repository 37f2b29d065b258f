// The clearing where the outpost lives, at noon, back to front: sky, far crowns in haze, ground, path, cabin, tower,
// van, garden, campfire, and the shade and leaves of trees close to the eye.
'use strict';
const { linear, radial, shape, oval, disc, box, line, at, through, faint, curve, chance, round, blur } =
  require('../kit');
const { SHADE, toy, soft, picked, prop, tinted, tree, bush, crowns, blob, tuft, lantern, fence, bed, log, campfire,
  pumpkin, spray, beams, mound } = require('../scenery/props');
const { cabin, smoke, tower, van } = require('../scenery/buildings');
const { LANTERNS } = require('./places');

const ROUND = 'deciduous-tree', POINTED = 'evergreen-tree';
const air = (y, height, colour, strength) =>
  box(-60, y, 1400, height, 0, linear(0, 0, 0, 1, '#fff6d2@0', `${colour}@${strength}`));

const sky = () =>
  box(-60, -60, 1400, 840, 0, linear(0.5, 0, 0.5, 1, '#fdeebd', '#eef3cd/.16', '#cfe8c0/.3', '#cfe8c0')) +
  oval(980, 30, 640, 230, radial(0.5, 0.5, 0.5, '#fffadf', '#fff3c4@.6', '#fff3c4@0'));
const distance = () =>
  crowns(170, 120, '#d3e8ba', 5, 2.2, 54) + air(40, 170, '#fdf5cc', 0.6) + crowns(196, 140, '#acd79a', 9, 1.2, 66) +
  air(60, 170, '#f5f3c3', 0.55);

const PATH = curve([
  [520, 264],
  [560, 262],
  [612, 284],
  [700, 314],
  [742, 362],
  [726, 420],
  [716, 470],
  [756, 540],
  [860, 640],
  [960, 790],
  [500, 790],
  [520, 660],
  [560, 580],
  [566, 500],
  [596, 440],
  [634, 400],
  [640, 366],
  [600, 336],
  [548, 304],
]);
const STEPS = [
  [590, 300, 9],
  [646, 322, 10],
  [690, 352, 11],
  [676, 392, 12],
  [640, 436, 13],
  [668, 476, 14],
  [628, 520, 16],
  [690, 566, 18],
  [640, 606, 20],
];

function ground() {
  const r = chance(77);
  return shape('M-60 212C160 190 320 200 470 208S820 204 980 206S1200 196 1340 206V780H-60Z',
    linear(0.5, 0, 0.5, 1, '#dcea9c', '#b9dd78/.18', '#90cc62/.5', '#5fae5c')) +
    oval(760, 390, 460, 190, radial(0.5, 0.5, 0.5, '#f8f3a4@.85', '#e6ec88@.45/.55', '#d8e87c@0')) +
    mound([[-80, 236], [80, 204], [250, 214], [372, 246], [330, 292], [120, 330], [-80, 330]], '#a9d672', '#5fae62') +
    mound([[760, 236], [900, 206], [1080, 200], [1300, 196], [1380, 260], [1340, 330], [1100, 300], [900, 276]],
      '#c9e283', '#8cc968') +
    oval(40, 560, 430, 330, radial(0.5, 0.5, 0.5, '#146a66@.7', '#1f7a66@.4/.6', '#2b8064@0')) +
    oval(1290, 720, 440, 250, radial(0.5, 0.5, 0.5, '#146a66@.6', '#2b8064@0')) +
    // pressed into the grass, so lit on its lower left lip
    shape(PATH, '#4f9550', `opacity=".45" transform="translate(-5 5)" filter="${blur(5)}"`) +
    shape(PATH, linear(0.5, 0, 0.5, 1, '#fff2cc', '#f8dfa8', '#dcb67c'),
      `filter="${toy(8, { light: '#a9763f', lightness: 0.45, shade: '#fff8dd', shadiness: 0.85 })}"`) +
    STEPS.map(([x, y, s]) =>
      oval(x - 2, y + s * 0.22, s * 1.5, s * 0.62, '#a87a4c', `opacity=".35" filter="${blur(1.5)}"`) +
      shape(blob(x, y, s * 1.45, s * 0.6, r, 9, 0.08), linear(0.75, 0, 0.25, 1, '#fff9e6', '#d9c6a4'),
        `filter="${toy(s * 0.22, { shadiness: 0.3 })}"`)
    ).join('');
}

// Grass and flowers, larger towards the eye, none on the path or in the garden.
function meadow() {
  const r = chance(1234), grass = [], flowers = [];
  const taken = (x, y, room) => Math.abs(x - (645 + (y - 400) * 0.22)) < room || (x > 890 && y > 310 && y < 540);
  for (let i = 0; i < 330; i++) {
    const y = 250 + r() * r() * 480 + r(60), x = r(1280), near = (y - 230) / 490;
    if (y < 720 && !taken(x, y, 70 + near * 130)) grass.push(tuft(x, y, 3.2 + near * 8, i % 3 ? '#4d9f55' : '#cfe97f'));
  }
  for (let i = 0; i < 90; i++) {
    const y = 262 + r(330), x = 330 + r(600), near = (y - 230) / 490, s = 1.5 + near * 3.2;
    if (!taken(x, y, 74 + near * 110)) {
      flowers.push(
        oval(x - 1, y + s, s, s * 0.4, SHADE, 'opacity=".25"') +
          disc(x, y, s, ['#fff6df', '#ffd45e', '#ff9c8a'][i % 3]) +
          disc(x, y, s * 0.4, i % 3 === 1 ? '#e08a3a' : '#ffc94f'),
      );
    }
  }
  return faint(0.62, ...grass) + flowers.join('');
}

// Wide windows mirror the picture at 0, 104 and 1280: what stands there is the same on both sides.
const forest = () =>
  [
    [POINTED, 740, 226, 150, 0.34],
    [ROUND, 806, 232, 176, 0.3],
    [POINTED, 876, 226, 140, 0.34],
    [ROUND, 1120, 226, 190, 0.3],
    [POINTED, 1180, 232, 170, 0.26],
    [ROUND, 1280, 244, 230, 0.2],
    [ROUND, 420, 236, 190, 0.28],
    [POINTED, 360, 240, 180, 0.24],
    [ROUND, 460, 250, 170, 0.2],
    [POINTED, 724, 250, 170, 0.16],
    [ROUND, 250, 246, 210, 0.2],
    [POINTED, 170, 250, 210, 0.14],
    [ROUND, 60, 262, 250, 0.1],
    [ROUND, 980, 236, 150, 0.3],
    [POINTED, 1050, 240, 150, 0.26],
    [POINTED, 1206, 296, 190, 0.1],
    [POINTED, 1146, 290, 170, 0.1],
    [POINTED, 1280, 306, 240, 0.05],
    [ROUND, 10, 330, 300, 0, { edit: tinted(0.86, 0.95, 0.9) }],
    [POINTED, 104, 330, 230, 0.04, { edit: tinted(0.8, 0.92, 1) }],
  ].map((t) => tree(...t)).join('');

const target = () =>
  soft(770, 318, 20, 4, 0.4, 2.4) + line('M765 292L758 318M787 292L794 317M776 286V313', '#8b5a50', 3.4) +
  picked('bullseye', 757, 264, 38);

function garden() {
  const planted = (name, from, y, step, count, size, drop) =>
    Array.from({ length: count }, (_, i) => picked(name, from + i * step, y + i * drop, size)).join('');
  return [[1120, 318, 64], [1168, 322, 74], [1216, 326, 66], [1262, 330, 76]].map(([x, y, s]) =>
    prop('sunflower', x, y, s, { base: 31, width: 0.5, dark: 0.25 })
  ).join('') + bed(1010, 352, 150, 26) + bed(1200, 364, 170, 28) +
    planted('leafy-green', 942, 324, 27, 5, 30, 0.8) + planted('seedling', 1128, 326, 29, 5, 34, 1.4) +
    bed(1030, 426, 190, 34) + bed(1236, 444, 190, 36) + pumpkin(968, 424, 42) + pumpkin(1022, 430, 50) +
    pumpkin(1078, 432, 40) + planted('tulip', 1168, 392, 32, 4, 42, 2);
}

const fences = () =>
  fence([[866, 512, 50, 14], [940, 532, 57, 15]]) +
  fence([[1024, 550, 58, 16], [1088, 566, 52, 14], [1152, 584, 54, 15], [1216, 604, 50, 16], [1290, 626, 58, 16]]);

// Post of each lantern: where it meets the ground (0 hangs) and its size, in the order of LANTERNS.
const POSTS = [[0, 8], [0, 8.5], [352, 10], [286, 8.5], [528, 14], [566, 14], [0, 13], [0, 13], [0, 13.5]];
const lights = (...which) => which.map((i) => lantern(LANTERNS[i][0], LANTERNS[i][1], ...POSTS[i])).join('');

const camp = () =>
  soft(812, 402, 70, 20, 0.8, 3, '#d9bd7e') + log(806, 372, 58, 15) + campfire(812, 404) +
  log(742, 408, 46, 16, '#a86f52') + log(884, 410, 40, 15, '#a86f52');
const nearShade = () =>
  through(blur(16), shape('M1330 470C1190 500 1120 560 1060 640L980 780H1330Z', '#0c5560', 'opacity=".36"'),
    shape('M-50 420C90 470 190 560 330 610C420 650 470 690 500 780H-50Z', '#0c5560', 'opacity=".3"'));

function dapples() {
  const r = chance(42);
  return faint(0.34, through(blur(5), ...Array.from({ length: 46 }, () => {
    const x = 60 + r(1180), y = 300 + r() * r() * 400, k = (y - 180) / 420;
    return oval(x, y, r(12, 42) * k, r(4, 13) * k, '#fff6b8',
      `transform="rotate(${round(-8 + r(6))} ${round(x)} ${round(y)})"`);
  })));
}

// Leaves hang where the game lets the crowns sway.
const leaves = () =>
  [
    [[-40, -50, 270, 54], 26, 5, 90, 5],
    [[1080, -50, 1300, 50], 22, 8, 90, 5],
    [[1225, 560, 1310, 730], 14, 11, 96, 6],
    [[-50, 650, 230, 740], 16, 14, 100, 6],
    [[800, -60, 1010, -22], 10, 17, 70, 5],
  ].map((s) => spray(...s)).join('');

function clearing() {
  return sky() + distance() + ground() + meadow() + forest() + cabin() + tower(914, 272) + target() +
    bush(500, 276, 20, '#63b552') + bush(706, 274, 26, '#7cc455') + bush(744, 268, 17, '#94cf5d') + van() + garden() +
    fences() +
    line('M566 146Q574 140 574 148M468 232Q436 218 433.3 236', '#5b4560', 3) + lights(0, 1, 2, 3, 6, 7, 8) + camp() + lights(4, 5) +
    bush(104, 546, 34, '#4fa35a') + bush(22, 560, 42, '#3f9460') + bush(196, 356, 18, '#5fae55') +
    prop('mushroom', 160, 566, 34) + prop('mushroom', 182, 574, 24) + prop('brown-mushroom', 300, 566, 26) +
    prop('rock', 1130, 640, 50) + prop('cat', 872, 398, 46, { base: 30.5, flip: true }) + smoke(497, 52) +
    nearShade() + dapples() +
    beams([[1270, 80, 0.34], [1150, 46, 0.26], [1030, 96, 0.28], [860, 44, 0.2], [730, 60, 0.14]]) + leaves();
}

module.exports = { clearing };
