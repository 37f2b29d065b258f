// Stage 1: a bunker at a dry river bed, late in a hot day.
'use strict';
const { mix, linear, linearAt, radial, line, shape, disc, blur, at, through, round, chance } = require('../kit');
const { FROM, TO, cloud, haze, patches, pebbles, shadows, prop, bags } = require('./land');
const { sizeAt } = require('./stone');
const LIGHT = require('./light');

// Buttes: bundles of rounded pillars, lit on the sun's side, the same strata through all.
function butte(x, y, w, h, c, seed, n = 7) {
  const r = chance(seed),
    pillars = Array.from({ length: n }, (_, i) => {
      const t = i / (n - 1),
        e = 1 - Math.pow(Math.abs(t - 0.46) * 1.75, 2.4);
      return { x: x + (t - 0.5) * w * 0.78, h: h * (0.5 + 0.5 * e) * r(0.9, 1.04), w: (w / n) * r(1.25, 1.7) };
    }).sort((a, b) => b.h - a.h);
  const lit = linear(
    0,
    0,
    1,
    0,
    c[0],
    mix(c[0], c[1], 0.7) + '/.35',
    c[2] + '/.82',
    mix(c[2], '#fff6d8', 0.35) + '/.95',
    c[2] + '/1',
  );
  const slope = (k, fill) =>
    shape(
      `M${x - w * 0.78} ${y + 5}C${x - w * 0.5} ${y - h * 0.06} ${x - w * 0.42} ${y - h * k} ${x - w * 0.24} ${y - h * k}S${x + w * 0.1} ${y - h * (k + 0.1)} ${x + w * 0.3} ${y - h * k}S${x + w * 0.56} ${y - h * 0.02} ${x + w * 0.84} ${y + 5}Z`,
      fill,
    );
  let s = slope(0.4, linear(0, 0, 1, 0, c[0], c[1] + '/.45', c[2] + '/.8', c[1]));
  for (const p of pillars) {
    const left = p.x - p.w / 2,
      right = p.x + p.w / 2,
      top = y - p.h,
      k = p.w * 0.3;
    s +=
      shape(
        `M${round(left)} ${round(y - h * 0.2)}V${round(top + k)}Q${round(left)} ${round(top)} ${round(left + k)} ${round(top)}H${round(right - k)}Q${round(right)} ${round(top)} ${round(right)} ${round(top + k)}V${round(y - h * 0.2)}Z`,
        lit,
      ) + line(`M${round(left + k)} ${round(top + 1)}H${round(right - k * 0.6)}`, mix(c[2], '#fff6d8', 0.6), 2, 'opacity=".8"');
    for (const q of [0.8, 0.71, 0.5])
      if (p.h > h * (q + 0.07))
        s += line(
          `M${round(left + 1)} ${round(y - h * q)}q${round(p.w / 2)} 2 ${round(p.w - 2)} 0`,
          c[0],
          h * (q === 0.71 ? 0.022 : 0.045),
          'opacity=".4"',
        );
  }
  return s + slope(0.24, linear(0, 0, 1, 0, mix(c[0], c[1], 0.35), c[1] + '/.4', mix(c[1], c[2], 0.75) + '/.8', c[1]));
}

const FAR = ['#dcae9c', '#eac5a2', '#f8dcae'],
  MIDDLE = ['#c58a80', '#dfa582', '#f8cd96'],
  NEAR = ['#8f4d60', '#c47a62', '#f3b57e'],
  CLOUD = ['#fffaea', '#fff3d8', '#f0c7a0'];

const far = () =>
  disc(1010, 70, 420, radial(0.5, 0.5, 0.5, '#fff4c4@.95', '#ffe09a@.55/.22', '#ffcf86@0')) +
  disc(1010, 70, 38, '#fffbe2') +
  cloud(560, 62, 1.1, CLOUD, 0.85) +
  cloud(330, 38, 0.8, CLOUD, 0.6) +
  cloud(800, 104, 0.6, CLOUD, 0.6) +
  through(
    blur(1.8),
    butte(262, 214, 120, 74, FAR, 3),
    butte(640, 212, 170, 62, FAR, 11, 9),
    butte(1150, 212, 150, 86, FAR, 5, 8),
    butte(870, 214, 90, 50, FAR, 8, 6),
    butte(-150, 214, 150, 84, FAR, 14, 8),
  ) +
  haze(120, 120, '#ffe0a8', 0.7) +
  through(
    blur(0.8),
    butte(492, 228, 150, 112, MIDDLE, 21, 8),
    butte(985, 226, 100, 70, MIDDLE, 23, 6),
    butte(1272, 232, 170, 140, MIDDLE, 29, 8),
    butte(1450, 232, 130, 92, MIDDLE, 35, 7),
  ) +
  haze(150, 90, '#ffdfa6', 0.5) +
  butte(96, 244, 230, 176, NEAR, 31, 8) +
  shape(`M${FROM} 240L-60 232C140 214 300 226 420 228S650 212 790 224S1060 210 1340 228L${TO} 236V300H${FROM}Z`, linear(0, 0, 0, 1, '#f9d79c', '#efc184'));

// Sets of short bows in the sand, a dark one under a light one.
function ripples() {
  const r = chance(17);
  return [
    [520, 300],
    [1010, 284],
    [470, 560],
    [760, 588],
    [1120, 586],
    [1250, 420],
    [560, 440],
  ]
    .flatMap(([x0, y0]) =>
      [0, 1, 2].map((j) => {
        const y = y0 + j * 7,
          x = x0 + r(-12, 12),
          k = sizeAt(y),
          l = (46 - j * 9) * k;
        const bow = (dy, lift) =>
          `M${round(x - l / 2)} ${round(y + dy)}Q${round(x)} ${round(y - lift * k)} ${round(x + l / 2)} ${round(y + dy)}`;
        return line(bow(0, 5), '#b97c5c', 2 * k, 'opacity=".2"') + line(bow(1.8, 3.2), '#fff0c8', 1.3 * k, 'opacity=".3"');
      }),
    )
    .join('');
}

const onField = (st) =>
  patches([
    [760, 300, 420, 20, '#ffe2ad', 0.5],
    [980, 392, 360, 24, '#ffdca2', 0.4],
    [640, 470, 340, 26, '#ffd79b', 0.32],
    [1120, 520, 300, 24, '#ffd79b', 0.3],
    [560, 360, 260, 18, '#c98a62', 0.22],
    [900, 452, 300, 20, '#c98a62', 0.2],
    [1180, 330, 220, 14, '#c98a62', 0.22],
    [760, 560, 420, 22, '#a86a52', 0.22],
  ]) +
  ripples() +
  pebbles(41, ['#d9a277', '#c4877a', '#d9a277'], st.shadow) +
  pebbles(43, ['#d9a277', '#c4877a', '#d9a277'], st.shadow, 7, [1290, 1470]);

const CACTUS = ['#1d4f58', '#4a9a7c', '#d3e08c'],
  ROCK = ['#7d4a60', '#cf8f76', '#ffe0ac'],
  CRATE = ['#6b3f3c', '#b97a4c', '#f0c084'];
const rib = (x, y, s, turn) =>
  at(
    `translate(${x},${y}) scale(${s}) rotate(${turn})`,
    shape(
      'M-3 2C-16 -18 -8 -44 14 -50C18 -51 19 -47 16 -45C0 -38 -4 -18 5 2Z',
      linear(0, 0, 1, 0, '#b98f94', '#f6dfc0/.6', '#fff6de'),
    ),
  );

const bank = (st) =>
  shadows(st, [
    [566, 244, 27],
    [606, 245, 36],
    [1040, 243, 25],
    [1226, 250, 50],
    [1164, 250, 46],
    [1120, 248, 24],
    [828, 246, 60],
    [1396, 247, 30],
  ]) +
  rib(790, 243, 0.5, 0) +
  rib(808, 244, 0.66, 0) +
  rib(829, 245, 0.72, 0) +
  rib(850, 244, 0.6, 2) +
  rib(867, 243, 0.46, 4) +
  prop('rock', 566, 244, 1.15, st, { ramp: ROCK }) +
  prop('cactus', 606, 245, 2.1, st, { ramp: CACTUS }) +
  prop('cactus', 1040, 243, 1.5, st, { ramp: CACTUS, flip: true }) +
  prop('rock', 1226, 250, 2.1, st, { ramp: ROCK }) +
  prop('cactus', 1164, 250, 2.7, st, { ramp: CACTUS }) +
  prop('rock', 1120, 248, 1, st, { ramp: ROCK, flip: true }) +
  prop('cactus', 1396, 247, 1.8, st, { ramp: CACTUS });

const tent = (x, y, s, st) =>
  at(
    `translate(${x},${y}) scale(${s})`,
    shape('M-40 0L-70 16L30 22L52 0Z', st.shadow, `opacity=".38" filter="${blur(3)}"`),
    shape('M-44 0L-20 -46L-4 4Z', '#6b4460'),
    shape('M-20 -46L-4 4L-14 3L-22 -22L-36 1L-44 0Z', linear(0, 0, 0, 1, '#f3d3a6', '#c89a86')),
    shape('M-20 -46L34 -52L58 -6L-4 4Z', linear(0, 0, 1, 0.4, '#e9bd92', '#ffe9c2/.6', '#fff3d8')),
    ...[0.2, 0.5, 0.8].map((t) =>
      shape(
        `M${-20 + 54 * t} ${-46 - 6 * t}L${-20 + 54 * (t + 0.13)} ${-46 - 6 * (t + 0.13)}L${-4 + 62 * (t + 0.13)} ${4 - 10 * (t + 0.13)}L${-4 + 62 * t} ${4 - 10 * t}Z`,
        '#2fa7a2',
        'opacity=".85"',
      ),
    ),
    line('M-20 -46L34 -52', '#fff8e2', 1.8),
    line('M58 -6L70 4M-44 0L-54 5', '#8a5a50', 1.2),
  );

const inYard = (st) =>
  shadows(st, [
    [166, 352, 20],
    [148, 366, 22],
    [58, 392, 13],
    [84, 400, 11],
  ]) +
  tent(84, 338, 1.12, st) +
  prop('package', 166, 352, 1.35, st, { ramp: CRATE }) +
  prop('package', 148, 366, 1.5, st, { ramp: CRATE }) +
  prop('amphora', 58, 392, 1.45, st) +
  prop('amphora', 84, 400, 1.15, st);

// Shafts of light from the sun, and dust in them.
function air() {
  const beams = [
    [100, 4],
    [117, 6],
    [134, 3.4],
    [147, 5.5],
    [163, 4],
  ].map(([a, w]) => {
    const end = (turn) => [1010 + Math.cos((turn * Math.PI) / 180) * 700, 70 + Math.sin((turn * Math.PI) / 180) * 700].map(round);
    return shape(
      `M1010 70L${end(a - w).join(' ')}L${end(a + w).join(' ')}Z`,
      linearAt(1010, 70, ...end(a), '#ffe2a0@0', '#ffe2a0@.5/.12', '#ffe2a0@0/.95'),
    );
  });
  return `<g style="mix-blend-mode:screen" filter="${blur(9)}" opacity=".42">${beams.join('')}</g>`;
}

module.exports = {
  ...LIGHT.desert_bunker,
  banner: '#1f9c9a',
  corner: '#4a1f4c',
  wall: {
    front: '#a5717c',
    right: '#f3c48f',
    top: '#fbe2bb',
    edge: '#fff6dc',
    joint: '#7e4a5c',
    merlon: { front: '#b98890', right: '#fbd09a', top: '#fff0d0', edge: '#fffbe8' },
  },
  sky: ['#5fa9bd', '#5fa9bd/.14', '#9ccbc9/.35', '#e6dcc0/.5', '#ffe2a8/.66'],
  ground: ['#eebf86', '#dc9f6c/.3', '#c98663/.62', '#9a5f58/.88', '#7c4655/1'],
  field: ['#ffe0ab', '#f3c98f/.35', '#e6b27a/.8', '#d39a70'],
  steps: {
    far: { face0: '#d79c78', face1: '#a5696a', lip: '#f8d29a', shine: '#fff3d0' },
    near: { top0: '#a8685f', top1: '#7c4655', top2: '#5c3350', shine: '#ffcf98' },
  },
  yard: ['#e2ac78', '#c68b68/.5', '#7c4655'],
  far,
  onField,
  bank,
  inYard,
  air,
  beforeWall: (st) => bags(420, 494, 1.15, '#f2cf9c', st) + bags(404, 318, 0.8, '#f2cf9c', st, [2, 1]),
};
