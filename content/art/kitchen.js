// A corner of the greenhouse with a stove in it, in two layers: whoever cooks stands between wall and oven. Flames and
// steam are the game's own work.
'use strict';
const { picture, linear, radial, shape, oval, box, line, chance, glow, at, raw } = require('./kit');
const { lit, part, soft } = require('./scenery/props');

const W = 284, H = 216, CLAY = ['#f2a37c', '#d9795a', '#8f4450'], IRON = ['#8d7b98', '#5b4a66', '#33263f'];
const AREA = { region: [-20, -20, W + 40, H + 40] };

function wall() {
  const r = chance(5);
  const tiles = Array.from({ length: 6 }, (_, row) =>
    Array.from({ length: 7 }, (_, i) =>
      box(i * 50 - 30 + (row % 2) * 25, row * 27 + 2, 47, 24, 6, '#fffaf0', `opacity="${r(0.1, 0.34).toFixed(2)}"`)).join('')).join('');
  const hung = [['garlic', 247, 22, 26], ['onion', 270, 34, 26]].map(([name, x, y, size]) =>
    line(`M${x} 12V${y + 4}`, '#8b5a50', 1.4) + at(`translate(${x - size / 2} ${y}) scale(${size / 32})`, raw(name))).join('');
  return box(0, 0, W, H, 0, linear(0.5, 0, 0.5, 1, '#ffefcc', '#fbd9a4/.5', '#eba97a')) + tiles +
    oval(178, 92, 130, 104, radial(0.5, 0.5, 0.5, '#fffbe6@.95', '#fff4d0@0')) +
    soft(180, 20, 110, 4, 0.2, 3, '#7a3f3a') + part(-10, 8, 310, 6, 3, lit('#f3cf9d', '#cf9a6c', '#8b5a50'), 2, AREA) + hung;
}

const log = (x, y) => part(x, y, 52, 11, 5.5, lit('#e0ab7c', '#9c6248', '#5a3038'), 2, AREA) + oval(x + 48.5, y + 5.5, 3, 4.8, '#f3cf9d');

function oven() {
  const r = chance(9);
  const bricks = [0, 1, 2].map((row) => Array.from({ length: 6 }, (_, i) => {
    const x = 32 + i * 41 - (row % 2) * 20, left = Math.max(x, 30), right = Math.min(x + 37, 266);
    return right - left < 8 ? '' : box(left, 163 + row * 18, right - left, 14, 4, r() > 0.5 ? '#f0a582' : '#b85f50', 'opacity=".38"');
  }).join('')).join('');
  const arch = (grow) => `M${114 - grow} 240V${190}Q${114 - grow} ${163 - grow} 178 ${163 - grow}Q${242 + grow} ${163 - grow} ${242 + grow} 190V240Z`;
  return part(26, 150, 244, 90, 12, lit(...CLAY), 4, AREA) + bricks +
    shape(arch(7), lit('#ffd0a0', '#d98a62', '#8f4450')) + shape(arch(0), linear(0.5, 0, 0.5, 1, '#3a1626', '#7a2a26')) +
    oval(178, 216, 62, 44, glow('#ff8a2a', 0.95)) + log(124, 204) + log(172, 206) +
    soft(148, 160, 124, 5, 0.4, 3, '#3a1a26') + part(14, 142, 268, 15, 7, lit(...IRON), 2.4, AREA) +
    line('M22 144.5H274', '#d9c9e0', 1.4, 'opacity=".6"');
}

exports.pictures = [
  { file: 'assets/farm/v088/kitchen_wall.png', draw: () => picture(2 * W, 2 * H, wall(), [0, 0, W, H]) },
  { file: 'assets/farm/v088/kitchen_oven.png', draw: () => picture(2 * W, 2 * H, oven(), [0, 0, W, H]) },
];
