// The Combine altar in a light and a dark look: a stone arch with a hole, and the light within. The arch is drawn on
// 640 × 560; its hole is the oval of 300 × 340 round (320, 270).
'use strict';
const { linear, radial, shape, disc, oval, box, line, at, through, chance, round, blur, clay, glow, picture } =
  require('./kit');
const { jewel, spark } = require('./cards/frames');

const LOOKS = {
  light: {
    stone: ['#fffbf0', '#ecd9c4', '#b393a0'],
    rune: '#f2a33c',
    glow: ['#fff6cf', '#ffcf7a', '#ff9fb8'],
    gem: ['#fff0b8', '#ee8f3a'],
    ink: '#8a5f78',
  },
  dark: {
    stone: ['#8f84c4', '#574b92', '#2a2258'],
    rune: '#9fe8ff',
    glow: ['#e8fbff', '#8fb4ff', '#8a4fe0'],
    gem: ['#d8fbff', '#4fa0f0'],
    ink: '#1c1540',
  },
};
const HOLE = { x: 320, y: 270, rx: 150, ry: 170 };
const AREA = { region: [-20, -20, 700, 620] };

function arch(look) {
  const { x, y, rx, ry } = HOLE, stone = linear(0.85, 0, 0.15, 1, ...look.stone);
  const ringPath = `M${x - rx - 62} ${y}A${rx + 62} ${ry + 58} 0 1 1 ${x + rx + 62} ${y}A${rx + 62} ${ry + 58} 0 1 1 ${
    x - rx - 62
  } ${y}ZM${x - rx} ${y}A${rx} ${ry} 0 1 0 ${x + rx} ${y}A${rx} ${ry} 0 1 0 ${x - rx} ${y}Z`;
  const around = (count, far, draw) =>
    Array.from({ length: count }, (_, i) => {
      const a = ((i + 0.5) / count) * Math.PI * 2 - Math.PI / 2;
      return draw(round(x + Math.cos(a) * (rx + far)), round(y + Math.sin(a) * (ry + far * 0.94)),
        round((a * 180) / Math.PI + 90), i);
    }).join('');
  const joints = around(16, 31,
    (px, py, turn) =>
      at(`translate(${px} ${py}) rotate(${turn + 11})`, line('M0 -27V27', look.ink, 3, 'opacity=".3"')));
  const RUNES = [
    'M-7 -9V9M-7 -2L7 -9M-7 4L7 9',
    'M0 -10L8 0L0 10L-8 0Z',
    'M-7 -9H7L-7 9H7',
    'M0 -10V10M-8 -4L0 -10L8 -4',
    'M-7 9V-9L7 9V-9',
  ];
  const runes = around(16, 31,
    (px, py, turn, i) =>
      at(`translate(${px} ${py}) rotate(${turn})`, line(RUNES[i % 5], look.rune, 7, `opacity=".5" filter="${blur(3)}"`),
        line(RUNES[i % 5], look.rune, 3.4)));
  const steps = [[70, 494, 500, 34], [30, 520, 580, 36]].map(([sx, sy, w, h]) =>
    box(sx, sy, w, h, 14, stone, `filter="${clay(5, AREA)}"`)
  ).join('');
  return picture(1280, 1120,
    oval(320, 552, 300, 12, look.ink, `opacity=".35" filter="${blur(6)}"`) + steps +
      through(clay(8, AREA), shape(ringPath, stone, 'fill-rule="evenodd"')) + joints + runes +
      `<ellipse cx="${x}" cy="${y}" rx="${rx + 4}" ry="${
        ry + 4
      }" fill="none" stroke="${look.rune}" stroke-width="5" opacity=".8"/>` +
      [[x, y - ry - 42, 26], [x - rx - 52, y + 96, 18], [x + rx + 52, y + 96, 18]].map(([px, py, r]) =>
        jewel(px, py, r, ...look.gem, AREA)
      ).join(''), [0, 0, 640, 560]);
}

// Arms of light that the game turns.
function vortex(look) {
  const arms = Array.from({ length: 7 }, (_, i) => {
    const points = Array.from({ length: 22 }, (_, k) => {
      const a = i * 0.8976 + k * 0.19, r = 8 + k * 11.6;
      return `${round(256 + r * Math.cos(a))} ${round(256 + r * Math.sin(a))}`;
    }).join('L');
    return line('M' + points, look.glow[i % 2], 26 - (i % 3) * 7, `opacity=".55" filter="${blur(7)}"`) +
      line('M' + points, '#fff', 4, 'opacity=".5"');
  }).join('');
  const r = chance(5);
  return picture(512, 512,
    box(0, 0, 512, 512, 0, radial(0.5, 0.5, 0.6, look.glow[0], look.glow[1] + '/.4', look.glow[2])) + arms +
      disc(256, 256, 90, glow('#ffffff', 1)) +
      Array.from({ length: 40 }, () => spark(r(512), r(512), r(3, 10), r(0.4, 1))).join(''));
}
const PARTS = { arch, vortex };

exports.pictures = Object.entries(LOOKS).flatMap(([name, look]) =>
  Object.entries(PARTS).map(([part, draw]) => ({ file: `assets/ui/altar/${name}/${part}.png`, draw: () => draw(look) }))
);
