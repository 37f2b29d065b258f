// What Rose grows: flowers that shoot, a bloom, a bush of thorns.
'use strict';
const { TURN, at, clay, chance, disc, line, linear, mix, oval, radial, round, shape, through } = require('../kit');
const { clamp, out, span, swell, faded, place, spark, halo, ring, burst, sequence, sheet, single } = require('./particles');

const LEAF = ['#c8f08a', '#3f9a5a'],
  PETAL = ['#ffd0e0', '#ff5c8a', '#b82c68'];
const solid = (...parts) => through(clay(2.4), ...parts);
const blade = (x, y, turn, s, c = LEAF) =>
  place(
    x,
    y,
    turn,
    s,
    shape('M0 0C6 -12 24 -16 40 -8C30 6 12 10 0 0Z', linear(1, 0, 0, 1, ...c)),
    line('M4 -1Q18 -7 34 -7', mix(c[1], '#ffffff', 0.35), 1.6, 'opacity=".8"'),
  );

function rose(x, y, r, t = 0, c = PETAL) {
  const petal = (a, far, size, fill) => {
    const k = (a * Math.PI) / 180;
    return disc(x + Math.cos(k) * far * r, y + Math.sin(k) * far * r, size * r, fill);
  };
  return (
    [0, 72, 144, 216, 288].map((a) => petal(a + t, 0.56, 0.56, radial(0.66, 0.28, 0.9, c[0], c[1] + '/.6', c[2]))).join('') +
    [36, 156, 276].map((a) => petal(a + t, 0.26, 0.42, radial(0.66, 0.28, 0.9, c[0], c[1]))).join('') +
    disc(x, y, r * 0.26, c[2])
  );
}

// A flower with a mouth, its foot at (0, 0), looking right. shot: 0 at rest, then spitting.
function flower(shot, sway = 0) {
  const back = shot > 0 ? Math.sin(clamp(shot * 2.2) * Math.PI) : 0,
    push = shot > 0.3 ? swell(span(shot, 0.3, 1)) : 0,
    hx = 6 - back * 12 + push * 13 + sway * 3,
    hy = -47 + back * 3 - push * 2,
    gape = 4 + push * 7;
  const head = at(
    `translate(${round(hx)},${round(hy)}) rotate(${round(sway * 4 - back * 14 + push * 8)})`,
    solid(
      ...[140, 180, 220, 100, 260].map((a) => {
        const k = (a * Math.PI) / 180;
        return disc(Math.cos(k) * 15, Math.sin(k) * 16, 11.5, radial(0.66, 0.28, 0.9, ...PETAL));
      }),
    ),
    solid(
      disc(0, 0, 16, radial(0.66, 0.28, 0.9, '#fff0a8', '#ffc24a/.5', '#e0803a')),
      shape(
        `M6 ${-8 - gape * 0.3}C18 ${-12 - gape * 0.4} 27 ${-8 - gape * 0.5} 28 ${-gape * 0.5}L28 ${gape * 0.5}C27 ${8 + gape * 0.5} 18 ${12 + gape * 0.4} 6 ${8 + gape * 0.3}Z`,
        radial(0.66, 0.28, 0.9, '#fff0a8', '#ffc24a/.5', '#e0803a'),
      ),
    ),
    oval(27.4, 0, 3.4, gape * 0.72 + 1.4, '#7a2444'),
    oval(-1, -5, 3, 4.2, '#3a1f3c'),
    disc(0.2, -6.6, 1.3, '#ffffff'),
    oval(9.6, -6, 2.8, 4, '#3a1f3c'),
    disc(10.8, -7.6, 1.2, '#ffffff'),
    disc(-4, 3, 2.6, '#ff7a72', 'opacity=".5"'),
  );
  return (
    oval(0, 0, 24, 5, '#1c4a34', 'opacity=".35"') +
    solid(blade(-2, -3, 168, 0.86), blade(2, -3, -14, 0.86), blade(-1, -6, 206, 0.6)) +
    solid(
      line(`M0 -2Q${round(-5 - back * 8)} -24 ${round(hx - 4)} ${round(hy + 10)}`, LEAF[1], 6.4),
      line(`M1 -3Q${round(-3 - back * 8)} -24 ${round(hx - 3)} ${round(hy + 10)}`, LEAF[0], 2),
    ) +
    head +
    (push > 0.4 ? spark(hx + 36, hy, 15 * push, '#ffe08a') : '')
  );
}

const bloom = (t) =>
  halo(0, 0, 96 * out(t), '#ffa0c0', 0.6 * (1 - t)) +
  faded(
    1 - span(t, 0.6, 1),
    ring(0, 0, 24 + 66 * out(t), 24 + 66 * out(t), '#ffe0ec', 7 * (1 - t)),
    at(`scale(${round(0.2 + 0.9 * out(t * 1.6))})`, solid(rose(0, 0, 46, t * 60))),
  ) +
  burst(
    6,
    12,
    t,
    (x, y, s, turn) =>
      faded(1 - span(t, 0.5, 1), place(x, y, turn + t * 200, s, shape('M-11 0C-7 -9 6 -9 11 0C6 8 -7 8 -11 0Z', '#ff8aac'))),
    { reach: [50, 92], gravity: 22 },
  );

// Thorns that break out of the ground, stand, and sink. Foot at (0, 0), 220 high.
function bush(t, i) {
  const up = out(span(i, 0, 9)) * (1 - span(i, 30, 37) ** 2),
    r = chance(12),
    sway = Math.sin((i / 18) * TURN) * 2.4;
  const canes = Array.from({ length: 7 }, (_, k) => {
    const x = -90 + k * 30 + r(-6, 6),
      tall = r(110, 196) * (1 - Math.abs(k - 3) * 0.12) * up,
      bend = r(-34, 34) + sway * (1 + (k % 3)),
      top = [x + bend, -tall];
    const thorns = [0.3, 0.52, 0.74]
      .map((q, j) => {
        const px = x + bend * q * q,
          py = -tall * q;
        return shape(
          `M${round(px - 3)} ${round(py + 7)}L${round(px + (j % 2 ? 20 : -20))} ${round(py - 9)}L${round(px + 3)} ${round(py - 6)}Z`,
          '#d6f09a',
        );
      })
      .join('');
    return {
      tall,
      svg:
        line(
          `M${round(x)} 0Q${round(x + bend * 0.2)} ${round(-tall * 0.6)} ${top.map(round).join(' ')}`,
          mix(LEAF[1], '#1c3a4a', 0.3),
          17,
        ) +
        line(`M${round(x + 2)} -2Q${round(x + bend * 0.2 + 2)} ${round(-tall * 0.6)} ${top.map(round).join(' ')}`, '#7fc86a', 6) +
        thorns +
        (k % 2
          ? rose(top[0], top[1], 26 * up)
          : shape(
              `M${round(top[0] - 6)} ${round(top[1] + 4)}L${round(top[0] + bend * 0.14)} ${round(top[1] - 24 * up)}L${round(top[0] + 6)} ${round(top[1] + 4)}Z`,
              '#ffe8c8',
            )),
    };
  })
    .sort((a, b) => b.tall - a.tall)
    .map((c) => c.svg);
  const dust =
    i < 12
      ? burst(3, 10, i / 12, (x, y, s) => disc(x * 1.5, y * 0.4 - 4, 12 * s * (1 - i / 12), '#c89a78', 'opacity=".8"'), {
          reach: [50, 90],
          from: -180,
          to: 0,
          gravity: 12,
        })
      : '';
  return (
    oval(0, 0, 120 * up, 18 * up, '#3a2444', 'opacity=".35"') +
    (up > 0.03 ? solid(...canes) : '') +
    [-84, -44, 0, 42, 86]
      .map((x, k) =>
        up > 0.1
          ? place(
              x,
              0,
              k % 2 ? -20 : 200,
              0.9 * up,
              shape('M0 0C6 -12 24 -16 40 -8C30 6 12 10 0 0Z', linear(1, 0, 0, 1, ...LEAF)),
            )
          : '',
      )
      .join('') +
    dust
  );
}

const thorn = () =>
  solid(
    shape('M-26 6C-10 -14 12 -14 28 -2C14 12 -8 16 -26 6Z', linear(1, 0, 0, 1, '#fff0c8', '#c85a7a')),
    line('M-16 3Q4 -7 20 -3', '#ffffff', 2.4, 'opacity=".8"'),
  );

const pictures = [
  ...sequence('assets/vfx/rose_flower/flower_%02d.png', 8, [-55, -79, 176, 108], (t, i) => flower(i ? i / 7.2 : 0), {
    scale: 1.5,
  }),
  ...sequence('assets/vfx/rose_bloom/bloom_%02d.png', 17, [-100, -100, 200, 200], bloom),
  ...sequence('assets/vfx/rose_bush/bush_%02d.png', 37, [-144.8, -226, 290, 250], bush),
  sheet('assets/vfx/heroes751/plant.png', 16, 4, [-46, -78, 92, 92], (t) => flower(0, Math.sin(t * TURN)), 1.5),
  single('assets/vfx/heroes736/plant.png', [-46, -78, 92, 92], () => flower(0), 1.5),
  single('assets/vfx/heroes736/thorn.png', [-30, -30, 60, 60], thorn, 1.5),
];

module.exports = { pictures };
