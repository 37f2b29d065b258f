// Solid things that fly, stand or fall on the field: blades, arrows, planes, rockets, the turret, flashes.
'use strict';
const { TURN, at, chance, clay, disc, line, linear, oval, radial, round, shape, star, through } = require('../kit');
const { WEAPONS } = require('../heroes/weapons');
const { out, span, faded, place, flame, halo, ring, arc, streak, burst, sequence, sheet, single } = require('./particles');

const STEEL = ['#ffffff', '#8a86b4'],
  solid = (...parts) => through(clay(2.4), ...parts),
  fill = (c) => linear(1, 0, 0, 1, ...c);

const shuriken = (r) =>
  solid(
    ...[0, 90, 180, 270].map((a) =>
      at(
        `rotate(${a}) scale(${round(r / 60)})`,
        shape('M-13 -11C-9 -28 -4 -44 11 -60C15 -42 16 -26 13 -9Z', fill(STEEL)),
        line('M-4 -18Q0 -38 9 -52', '#ffffff', 2.4, 'opacity=".8"'),
      ),
    ),
  ) +
  disc(0, 0, r * 0.27, radial(0.66, 0.28, 0.9, '#ff9aa8', '#e0475a/.5', '#8a1c40')) +
  disc(0, 0, r * 0.12, '#3a2148');

// Charlotte's whirl: the blade seen from the side, so fast that it is mostly air.
const whirl = (t) =>
  halo(0, 0, 118, '#ff9ab0', 0.3) +
  oval(0, 4, 96, 28, '#ffd8e0', 'opacity=".35"') +
  [0, 1, 2]
    .map((i) =>
      line(arc(0, 0, 116 - i * 16, 42 - i * 7, t + i / 3, 0.36), i % 2 ? '#ff8aa0' : '#ffffff', 7 - i * 1.4, 'opacity=".85"'),
    )
    .join('') +
  at(`scale(1,.38) rotate(${round(t * 90)})`, shuriken(92)) +
  [0, 0.5]
    .map((k) => streak(Math.cos((t + k) * TURN) * 112, Math.sin((t + k) * TURN) * 40, (t + k) * 360 + 90, 40, 9, '#ffffff'))
    .join('');

const flow = () =>
  ring(0, 0, 84, 84, '#ffd45c', 5, 0.9) +
  ring(0, 0, 74, 74, '#fff6d0', 2, 0.8) +
  [0, 1, 2, 3, 4, 5]
    .map(
      (i) =>
        line(arc(0, 0, 64, 64, i / 6, 0.1), '#ffb03a', 6, 'opacity=".85"') +
        place(Math.cos((i / 6) * TURN) * 84, Math.sin((i / 6) * TURN) * 84, 0, 1, shape(star(0, 0, 9, 4, 0.3), '#ffffff')),
    )
    .join('') +
  disc(0, 0, 80, radial(0.5, 0.5, 0.5, '#ffd45c@0/.5', '#ffd45c@.35'));

const arrow = () =>
  halo(30, 0, 26, '#8ff0d0', 0.6) +
  solid(
    line('M-42 0H34', '#a8694c', 5),
    line('M-42 -1H34', '#f0c48a', 1.6),
    shape('M30 -11L52 0L30 11L36 0Z', fill(['#e8fff8', '#2fa7a2'])),
    shape('M-52 -11H-34L-24 0L-34 11H-52L-42 0Z', fill(['#ff9a8a', '#c23a50'])),
  );
const kunai = () =>
  solid(
    shape('M-10 -4L4 -11L44 0L4 11L-10 4Z', fill(STEEL)),
    line('M4 0H36', '#ffffff', 1.6),
    shape('M-32 -3.4H-8V3.4H-32Z', '#c9405a'),
  ) + `<circle cx="-38" cy="0" r="5" fill="none" stroke="#8a86ae" stroke-width="3.4"/>`;
const rocket = (t = 0.1) =>
  place(-30, 0, -90, 1, flame(0, 0, 32 + 4 * Math.sin(t * TURN), 3 * Math.sin(t * TURN))) +
  solid(
    shape('M-32 -12L-22 -7V7L-32 12Z', fill(['#ff9a8a', '#b8324a'])),
    shape('M-26 -9H16Q34 -8 44 0Q34 8 16 9H-26Q-30 0 -26 -9Z', fill(['#c8f0a0', '#3f8a5a'])),
    shape('M16 -9Q34 -8 44 0Q34 8 16 9Q22 0 16 -9Z', fill(['#ffb09a', '#d8384a'])),
  ) +
  line('M-16 -4H12', '#ffffff', 2.4, 'opacity=".7"');
const syringe = () => at('translate(-6,2) scale(.27)', WEAPONS.syringe().svg);
// A pale streak, head at the right: the game tints it.
const bullet = () =>
  shape(
    'M-60 0C-20 -9 20 -13 46 -13A13 13 0 0 1 46 13C20 13 -20 9 -60 0Z',
    linear(0, 0, 1, 0, '#ffffff@0', '#ffffff@.6/.6', '#ffffff@.95'),
  ) + disc(45, 0, 8.4, '#ffffff');
const flash = () =>
  oval(22, 0, 26, 14, radial(0.5, 0.5, 0.5, '#ffc24a@.9', '#ffc24a@.4/.5', '#ffc24a@0')) +
  [
    [0, 50, 6],
    [-24, 27, 4.4],
    [24, 27, 4.4],
    [-46, 17, 3.6],
    [46, 17, 3.6],
  ]
    .map(([a, l, w]) =>
      at(
        `rotate(${a})`,
        shape(
          `M0 ${-w}Q${l * 0.5} ${-w * 0.7} ${l} 0Q${l * 0.5} ${w * 0.7} 0 ${w}Z`,
          linear(0, 0, 1, 0, '#fffbe0', '#ffe07a/.5', '#ff9a35'),
        ),
      ),
    )
    .join('') +
  oval(5, 0, 8, 5, '#fffdf0');

// Two planes, looking right.
const plane = (c, jet) =>
  solid(
    shape(jet ? 'M-10 4L-44 40H-24L30 8Z' : 'M-6 4L-22 44H-4L26 6Z', fill([c[1], c[2]])),
    shape('M-78 -4C-60 -16 40 -20 72 -6Q86 0 72 7C40 16 -50 16 -72 8Z', fill([c[0], c[1]])),
    shape('M-76 -4L-90 -36H-70L-48 -10Z', fill([c[1], c[2]])),
    shape('M-70 4L-84 18H-66L-46 8Z', fill([c[1], c[2]])),
  ) +
  shape('M24 -14C32 -26 48 -24 56 -10Z', linear(1, 0, 0, 1, '#e4fdff', '#4fa8d8')) +
  line('M-50 2H16', '#fff3c0', 5, 'opacity=".9"') +
  shape(star(-30, 0, 9), '#fff3cf') +
  (jet
    ? place(-74, 4, -90, 1, flame(0, 0, 44))
    : at('translate(84,0)', oval(0, 0, 3, 34, '#ffffff', 'opacity=".5"') + disc(0, 0, 5, '#c9772c')));

// Marry's turret: a toy cannon on three legs that keeps looking around. Foot near y 0.
function turret(t) {
  const look = Math.sin(t * TURN),
    bob = Math.sin(t * TURN * 2) * 1.2;
  return at(
    'translate(-4,0) scale(.88)',
    oval(0, 2, 46, 9, '#2a1a4a', 'opacity=".35"') +
      solid(
        line('M-4 -34L-36 0M4 -34L34 0M0 -34V4', '#5f5c85', 9),
        disc(-36, 0, 6, '#ffc23d'),
        disc(34, 0, 6, '#ffc23d'),
        disc(0, 4, 6, '#ffc23d'),
      ) +
      at(
        `translate(0,${round(-56 + bob)}) rotate(${round(look * 5)})`,
        solid(shape('M16 -13H52V9H16Z', fill(['#d8d4f0', '#6a6694'])), shape('M48 -18H62V14H48Z', fill(['#ffe08a', '#d9812e']))),
        solid(shape('M-34 -12Q-34 -34 -8 -34H10Q30 -34 30 -12V4Q30 24 8 24H-12Q-34 24 -34 2Z', fill(['#ffd45c', '#e0812e']))),
        disc(8, -8, 12, '#3a2f58'),
        disc(8, -8, 9, radial(0.6, 0.35, 0.8, '#e4fdff', '#5fd8f0/.5', '#2f76d2')),
        disc(8 + look * 3, -8, 3.4, '#1c2458'),
        disc(10 + look * 3, -10.4, 1.5, '#ffffff'),
        line('M-22 -34V-50', '#5f5c85', 4),
        disc(-22, -52, 5, look > 0 ? '#ff5a6a' : '#ffb0a8'),
        line('M-24 10H-6', '#a8562a', 3, 'opacity=".6"'),
      ),
  );
}

// Lucas's arrows fall in a slant, stick, and light up the ground. Foot at (0, 0).
function rain(t, i) {
  const r = chance(21),
    falling = Array.from({ length: 15 }, () => ({ x: r(-210, 210), y: r(-26, 14), start: r(0, 15) })).sort(
      (a, b) => a.y - b.y,
    );
  const one = ({ x, y, start }) => {
    const k = span(i, start, start + 6),
      gone = span(i, 26, 35),
      px = x - (1 - k) * 116,
      py = y - (1 - k) * 236;
    if (i < start) return '';
    const trail = k < 1 ? streak(px, py, 64, 170, 17, linear(0, 0, 1, 0, '#7fffd0@0', '#c8fff0@.9')) : '',
      hit = span(i, start + 6, start + 12);
    return (
      faded(
        1 - gone,
        trail,
        place(
          px,
          py,
          64 + (k === 1 ? 3 * Math.sin(hit * 12) * (1 - hit) : 0),
          1.16,
          line('M-58 0H-6', '#a8694c', 6),
          line('M-58 -1.4H-6', '#f0c48a', 2),
          shape('M-68 -12H-50L-40 0L-50 12H-68L-58 0Z', '#ff8a7a'),
          k < 1 ? shape('M-8 -11L14 0L-8 11Z', '#d8fff4') : '',
        ),
      ) +
      (k === 1 && hit < 1
        ? ring(x, y, 14 + 34 * out(hit), 5 + 12 * out(hit), '#8ff0d0', 6 * (1 - hit)) +
          burst(Math.round(x + 300), 5, hit, (bx, by, s) => disc(x + bx, y + by, 5 * s * (1 - hit), '#e8fff4'), {
            reach: [20, 44],
            from: -170,
            to: -10,
            gravity: 26,
          })
        : '')
    );
  };
  return (
    oval(
      0,
      0,
      236,
      30,
      radial(0.5, 0.5, 0.5, '#8ff0d0@.5', '#8ff0d0@0'),
      `opacity="${round(span(i, 0, 6) * (1 - span(i, 24, 34)))}"`,
    ) + falling.map(one).join('')
  );
}

const pictures = [
  single('assets/vfx/heroes734/shuriken.png', [-68, -68, 136, 136], () => shuriken(62), 1.5),
  single('assets/vfx/heroes734/flow.png', [-96, -96, 192, 192], flow, 1.3),
  ...sequence('assets/vfx/charlotte_v1008/whirl_%02d.png', 16, [-125, -64, 250, 128], whirl, { scale: 1.4 }),
  single('assets/vfx/heroes736/arrow.png', [-55, -16, 110, 32], arrow, 1.8),
  single('assets/vfx/kunai.png', [-46, -15, 92, 30], kunai, 1.5),
  single('assets/vfx/bullet.png', [-62, -22, 124, 44], bullet),
  single('assets/vfx/heroes748/rocket.png', [-64, -20, 112, 40], rocket, 1.6),
  single('assets/vfx/heroes748/syringe.png', [-46, -18, 92, 40], syringe, 1.8),
  single('assets/vfx/v0846/muzzle_flash.png', [-4, -14, 56, 28], flash, 2),
  single('assets/vfx/heroes736/plane.png', [-98, -68, 196, 148], () => plane(['#fff0d0', '#e0a45c', '#9a5a4a'], false), 1.3),
  single(
    'assets/heroes/john/v1010/fx/jet.png',
    [-120, -104, 214, 214],
    () => plane(['#e8f0d0', '#8aa878', '#4a6a5a'], true),
    1.3,
  ),
  sheet('assets/vfx/heroes751/turret.png', 16, 4, [-57.5, -112, 115, 123], turret, 1.5),
  single('assets/vfx/heroes735/turret.png', [-57.5, -112, 115, 123], () => turret(0), 1.5),
  ...sequence('assets/vfx/lucas_rain/rain_%02d.png', 35, [-288.8, -246, 578, 282], rain),
];

module.exports = { pictures };
