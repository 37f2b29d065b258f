// Saki's circles and lightning, Kenny's black hole and reticle, and the marks of great hits.
'use strict';
const { TURN, at, chance, disc, line, linear, mix, oval, radial, round, shape, star } = require('../kit');
const {
  clamp,
  out,
  span,
  swell,
  faded,
  place,
  spark,
  halo,
  streak,
  ring,
  arc,
  burst,
  bolt,
  lightning,
  sequence,
  sheet,
  single,
} = require('./particles');

// ---- circles under the caster's hand, 256 wide; they turn by a sixth, so the loop closes
function circle(t, [deep, main, core], rune) {
  const turn = t * 60,
    ticks = Array.from({ length: 12 }, (_, i) =>
      at(`rotate(${i * 30 + turn})`, i % 2 ? line('M0 -104V-94', core, 4) : rune),
    ).join('');
  const triangle = (a) => at(`rotate(${round(a)})`, line('M0 -78L67.5 39L-67.5 39Z', main, 5));
  return (
    halo(0, 0, 126, main, 0.55) +
    disc(0, 0, 112, radial(0.5, 0.5, 0.5, `${core}@.3`, `${deep}@.34/.7`, `${main}@.1`)) +
    ring(0, 0, 114, 114, deep, 9, 0.5) +
    ring(0, 0, 114, 114, main, 5) +
    ring(0, 0, 112, 112, core, 1.8) +
    ring(0, 0, 88, 88, main, 3.4) +
    ticks +
    triangle(-turn * 2) +
    triangle(60 - turn * 2) +
    ring(0, 0, 37, 37, core, 3) +
    halo(0, 0, 40, core, 0.9) +
    Array.from({ length: 7 }, (_, i) => {
      const k = (t + i / 7) % 1,
        a = i * 0.9 * TURN;
      return spark(Math.cos(a) * 92, Math.sin(a) * 92 - k * 26, 9 * swell(k), core);
    }).join('')
  );
}
const FIRE = ['#8a2a1c', '#ff8a2e', '#fff0a8'],
  STORM = ['#1c3a9c', '#6fb8ff', '#f0fbff'];
const fireRune = shape('M0 -110C5 -103 10 -100 7 -93C4 -87 -4 -87 -7 -93C-8 -98 -3 -101 0 -110Z', FIRE[2]),
  stormRune = shape('M2 -110L-7 -98H-1L-3 -88L7 -101H1Z', STORM[2]);

// Between two ends 534 apart: a bolt with side branches, another shape in every frame.
function chainBolt(t, i) {
  const main = bolt(-267, 0, 267, 0, 100 + i, 40, 14),
    r = chance(50 + i);
  const branches = [0, 1, 2]
    .map((k) => {
      const x = r(-190, 160),
        y = r(-16, 16);
      return lightning(bolt(x, y, x + r(40, 90), y + (k % 2 ? 1 : -1) * r(40, 84), 200 + i * 3 + k, 12, 5), 5);
    })
    .join('');
  return (
    oval(0, 0, 262, 42, radial(0.5, 0.5, 0.5, '#6fb8ff@.5', '#6fb8ff@0')) +
    branches +
    lightning(main, 13) +
    halo(-262, 0, 44, '#c8ecff', 0.9) +
    halo(262, 0, 52, '#c8ecff', 0.9) +
    spark(258, 0, 26, '#ffffff')
  );
}

const chainHit = (t) =>
  halo(0, 0, 150 * (0.6 + 0.4 * out(t)), '#6fb8ff', 0.8 * (1 - t)) +
  faded(
    1 - span(t, 0.7, 1),
    ...Array.from({ length: 8 }, (_, i) => {
      const a = (i / 8 + t * 0.08) * TURN,
        far = 70 + 110 * out(t);
      return lightning(
        bolt(
          Math.cos(a) * 18 * (1 + 3 * t),
          Math.sin(a) * 15 * (1 + 3 * t),
          Math.cos(a) * far,
          Math.sin(a) * far * 0.82,
          Math.floor(t * 15) * 9 + i,
          16,
          5,
        ),
        8 * (1 - t * 0.7),
      );
    }),
  ) +
  (t < 0.4
    ? place(0, 0, t * 50, 1 - t, shape(star(0, 0, 92, 8, 0.42), '#a8d8ff'), shape(star(0, 0, 60, 8, 0.42), '#ffffff'))
    : '') +
  burst(31, 12, t, (x, y, s) => spark(x, y, 17 * s * (1 - t), '#d8f0ff'), { reach: [110, 200] });

// ---- the black hole
function hole(size, turn, pull = 0) {
  const disk = (front) =>
    Array.from({ length: 5 }, (_, i) => {
      const r = (52 + i * 13) * size;
      return line(
        arc(0, 0, r, r * 0.3, (front ? 0 : 0.5) + 0.02, 0.46),
        ['#fff4d8', '#ffd08a', '#ff9ab0', '#b07cff', '#5f7cff'][i],
        10 * size,
        `opacity="${round(0.92 - i * 0.13)}"`,
      );
    }).join('');
  const dust = Array.from({ length: 16 }, (_, i) => {
    const k = (turn + i / 16) % 1,
      a = (i * 0.618 + k * 0.5) * TURN,
      r = (120 * (1 - k) + 30) * size;
    return spark(Math.cos(a) * r, Math.sin(a) * r * 0.66, 7 * swell(k) * size, i % 3 ? '#d8c0ff' : '#8fe8ff');
  }).join('');
  const arms = Array.from({ length: 6 }, (_, i) => {
    const p = Array.from({ length: 11 }, (_, j) => {
      const k = j / 10,
        a = (i / 6 - turn / 6 - k * 0.34) * TURN,
        r = (38 + 84 * k) * size;
      return [Math.cos(a) * r, Math.sin(a) * r * 0.8];
    });
    return line('M' + p.map((q) => q.map(round).join(' ')).join('L'), i % 2 ? '#8a5cff' : '#5f7cff', 9 * size, 'opacity=".45"');
  }).join('');
  return (
    halo(0, 0, 126 * size, '#8a5cff', 0.62) +
    arms +
    dust +
    at('rotate(-16)', disk(false)) +
    disc(0, 0, 44 * size, radial(0.5, 0.5, 0.5, '#05020f', '#0c0626/.8', '#2a1466')) +
    ring(0, 0, 45 * size, 45 * size, '#f0e0ff', 3.4 * size) +
    at('rotate(-16)', disk(true)) +
    (pull ? ring(0, 0, 126 * (1 - pull), 126 * (1 - pull), '#ffffff', 6 * pull) : '')
  );
}
const collapse = (t) =>
  (t < 0.72 ? hole(1 - 0.9 * t * t * 1.6, t * 2, t) : '') +
  (t > 0.6
    ? halo(0, 0, 120 * out(span(t, 0.6, 1)), '#d8b8ff', 0.95 * (1 - span(t, 0.7, 1))) +
      ring(0, 0, 118 * out(span(t, 0.62, 1)), 118 * out(span(t, 0.62, 1)), '#ffffff', 13 * (1 - span(t, 0.66, 1)) + 0.4) +
      burst(8, 12, span(t, 0.62, 1), (x, y, s, turn) => streak(x, y, turn, 26 * (1 - t) * 3, 7 * s, '#e8d0ff'), {
        reach: [60, 112],
      }) +
      place(0, 0, 20, clamp(1.3 - span(t, 0.6, 1) * 1.4), shape(star(0, 0, 58, 4, 0.24), '#ffffff'))
    : '');

// The tracer's reticle over Kenny's eye.
const reticle = (t) =>
  halo(0, 0, 60, '#6ff0ff', 0.4) +
  at(
    `rotate(${round(t * 90)})`,
    [0, 90, 180, 270]
      .map((a) =>
        at(
          `rotate(${a})`,
          line(arc(0, 0, 46, 46, 0.04, 0.17), '#0c4a6a', 8, 'opacity=".5"') + line(arc(0, 0, 46, 46, 0.04, 0.17), '#6ff0ff', 5),
        ),
      )
      .join(''),
  ) +
  [0, 90, 180, 270].map((a) => at(`rotate(${a})`, line(`M0 ${round(-58 + 3 * Math.sin(t * TURN))}V-34`, '#6ff0ff', 4))).join('') +
  ring(0, 0, 26 + 2 * Math.sin(t * TURN * 2), 26 + 2 * Math.sin(t * TURN * 2), '#ffffff', 2.4, 0.85) +
  disc(0, 0, 5, '#ff5a6a') +
  disc(1.4, -1.4, 1.6, '#ffffff');

// ---- marks where a hit was great, and the bursts behind its number
const mark = (c, points, centre) => (t) =>
  faded(
    1 - span(t, 0.6, 1),
    halo(0, 0, 72 * out(t * 2), c[1], 0.8),
    place(
      0,
      0,
      t * 24 - 8,
      0.4 + 0.6 * out(t * 2.4),
      shape(star(0, 0, 68, points, 0.5), c[0]),
      shape(star(0, 0, 56, points, 0.5), c[1]),
      shape(star(0, 0, 38, points, 0.52), c[2]),
    ),
    centre(t),
  ) + burst(points, 9, t, (x, y, s, turn) => streak(x, y, turn, 20 * s * (1 - t), 7 * s, c[1]), { reach: [62, 92] });
const RED = ['#a81c44', '#ff5a4a', '#ffe0a8'],
  GOLD = ['#c4561c', '#ffb52e', '#fff6c8'],
  BOTH = ['#6a1c8a', '#ff5a9a', '#fff0b8'],
  skull = at(
    'scale(.9)',
    shape('M-16 -4C-17 -18 -8 -23 0 -23S17 -18 16 -4C15 3 10 4 9 7V14H-9V7C-10 4 -15 3 -16 -4Z', '#fff8ec'),
    disc(-6.4, -6, 4.6, '#6a1434'),
    disc(6.4, -6, 4.6, '#6a1434'),
    line('M-3 14V9M3 14V9', '#6a1434', 2),
  );
const headshot = mark(RED, 11, (t) => place(0, 2, 0, 0.8 + 0.3 * swell(t * 2), skull)),
  critical = mark(GOLD, 9, () => shape('M4 -24L-13 4H-2L-6 24L14 -6H3Z', '#d8431c')),
  combo = mark(BOTH, 13, (t) => place(0, 2, 0, 0.8 + 0.3 * swell(t * 2), skull));

// A splash of points below a number, 340 × 200. Above it is open: there whoever was hit has a face.
const splash = (c, seed) => {
  const r = chance(seed),
    edge = (k) =>
      'M' +
      Array.from({ length: 34 }, (_, i) => {
        const a = (i / 34) * TURN,
          high = Math.max(0, -Math.sin(a)),
          q = i % 2 ? 0.74 : r(0.94, 1.04) - 0.12 * high;
        return `${round(Math.cos(a) * 160 * q * k)} ${round(Math.sin(a) * 92 * q * k + 4)}`;
      }).join('L') +
      'Z',
    rising = (colour, from, to) => linear(0, 0, 0, 1, `${colour}@0/${from}`, `${colour}@1/${to}`, colour);
  return (
    shape(edge(1), rising(c[0], 0.3, 0.62), `stroke="${rising(c[0], 0.3, 0.62)}" stroke-width="7" stroke-linejoin="round"`) +
    at('scale(.9)', shape(edge(1), rising(c[1], 0.34, 0.66), `stroke="${rising(c[1], 0.34, 0.66)}" stroke-width="5" stroke-linejoin="round"`)) +
    at('scale(.66)', shape(edge(1), rising(c[2], 0.4, 0.8), 'opacity=".8"'))
  );
};
const CLOUD = [-174, -103, 348, 206];

// A party popper: a star bursts, and bits of paper and streamers tumble out of it.
const PAPER = ['#ffd23f', '#ff5d73', '#3fc8f0', '#8ee05a', '#b07cf5', '#ffffff'];
function confetti(t) {
  const pop = out(t * 4) * (1 - span(t, 0.14, 0.4)),
    gone = 1 - span(t, 0.62, 1);
  const bit = (x, y, size, turn, i) => {
    const c = PAPER[i % PAPER.length],
      flat = Math.cos((t * 2.2 + i * 0.37) * TURN),                   // it turns over as it falls
      wide = 15 * size,
      high = Math.max(2.5, 11 * size * Math.abs(flat));
    return place(x, y, turn + t * 260 * (i % 2 ? 1 : -1), 1,
      shape(`M${round(-wide / 2)} ${round(-high / 2)}h${round(wide)}v${round(high)}h${round(-wide)}Z`, flat > 0 ? c : mix(c, '#5a3a8a', 0.28),
        'stroke="#5a2a60" stroke-width="2.2" stroke-linejoin="round"'));
  };
  const streamer = (x, y, size, turn, i) => {
    const wave = Array.from({ length: 7 }, (_, k) => `${round(-k * 7 * size)} ${round(Math.sin((t * 2 + k * 0.28) * TURN) * 5)}`).join('L');
    return place(x, y, turn, 1, line(`M${wave}`, '#5a2a60', 8), line(`M${wave}`, PAPER[(i * 2 + 1) % 5], 4.4));
  };
  return (
    halo(0, 0, 96 * pop, '#fff3b0', 0.9) +
    (pop > 0.05 ? shape(star(0, 0, 62 * pop, 9, 0.5), '#ffb03a') + shape(star(0, 0, 44 * pop, 9, 0.5), '#fffbe0') : '') +
    ring(0, 0, 30 + 84 * out(t * 1.4), 30 + 84 * out(t * 1.4), '#fff3b0', 6 * (1 - t * 2), 0.7 * (1 - t * 2)) +
    faded(gone,
      burst(31, 5, t, streamer, { reach: [60, 104], gravity: 50 }),
      burst(15, 17, t, bit, { reach: [34, 112], gravity: 74 }))
  );
}

const pictures = [
  ...sequence('assets/vfx/saki_magic/circle_fire_%02d.png', 20, [-128, -128, 256, 256], (t) => circle(t, FIRE, fireRune), {
    first: 1,
  }),
  ...sequence('assets/vfx/saki_magic/circle_lightning_%02d.png', 20, [-128, -128, 256, 256], (t) => circle(t, STORM, stormRune), {
    first: 1,
  }),
  ...sequence('assets/vfx/saki_magic/chain_bolt_%02d.png', 20, [-272, -145, 544, 290], chainBolt, { first: 1 }),
  ...sequence('assets/vfx/saki_magic/chain_hit_%02d.png', 15, [-231, -190, 462, 380], chainHit, { first: 1 }),
  ...sequence('assets/vfx/kenny_fx/bh_loop_%02d.png', 38, [-128, -128, 256, 256], (t) => hole(1, t)),
  ...sequence('assets/vfx/kenny_fx/bh_collapse_%02d.png', 27, [-128, -128, 256, 256], collapse),
  ...sequence('assets/vfx/kenny_fx/hs_buff_%02d.png', 38, [-64, -64, 128, 128], reticle),
  ...sequence('assets/heroes/john/v1010/fx/blood_%02d.png', 22, [-128, -128, 256, 256], confetti),
  ...[
    ['headshot', headshot],
    ['critical', critical],
    ['combo', combo],
  ].map(([name, draw]) => sheet(`assets/vfx/${name}_v1.png`, 8, 4, [-96, -96, 192, 192], draw)),
  single('assets/fx/hit/dmgbg_headshot.png', CLOUD, () => splash(RED, 4)),
  single('assets/fx/hit/dmgbg_crit.png', CLOUD, () => splash(GOLD, 9)),
  single('assets/fx/hit/dmgbg_magic.png', CLOUD, () => splash(['#3a1c8a', '#9b6cff', '#e8dcff'], 14)),
  single('assets/fx/hit/dmgbg_both.png', CLOUD, () => splash(BOTH, 21)),
];

module.exports = { pictures };
