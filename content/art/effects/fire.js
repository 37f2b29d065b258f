// Fire, explosions and the shots that carry them.
'use strict';
const { TURN, at, chance, disc, line, linear, mix, oval, round, shape, star, through, clay } = require('../kit');
const { out, span, swell, faded, place, FIRE, flame, puff, halo, streak, ring, burst, sequence, sheet } = require('./particles');

const SMOKE = '#7a5a78';

// What a blast is made of: lumps around a heart, and small ones along the ground. [x, y, size]
const LUMPS = (() => {
  const r = chance(11),
    around = Array.from({ length: 9 }, (_, i) => {
      const a = (-200 + i * 27.5) * (Math.PI / 180);
      return [Math.cos(a) * r(50, 62), -50 + Math.sin(a) * r(44, 58), r(22, 32)];
    });
  const low = [-78, -50, 52, 80].map((x) => [x, r(-16, -8), r(13, 20)]);
  const heart = [[-22, -62, 33], [26, -66, 31], [-34, -32, 29], [36, -34, 27], [2, -44, 31], [-8, -18, 23], [20, -15, 19]];
  return [...around, ...low, ...heart].map(([x, y, size]) => ({ x, y, size, late: r(0, 0.2) }));
})();
// From its rim to its heart, and what each becomes as it cools.
const BLAZE = [
  ['#ff8a3a', '#f0563a', '#a8506a', '#957590'],
  ['#ffb84a', '#ff8636', '#cc5a4c', '#8d6a88'],
  ['#ffe07a', '#ffb648', '#f0803f', '#9c7a94'],
  ['#fffbe0', '#fff0a8', '#ffc65a', '#a98aa0'],
];

// An explosion that stands on the ground at (0, 0) and reaches about 100 to each side and 150 up: one cloud whose layers
// glow brighter towards its heart, cool down from the rim, and fall apart into smoke.
function explosion(t) {
  const hot = 1 - span(t, 0.2, 0.62),
    grown = out(t * 2.6) * (1 + 0.14 * t);
  const cooled = (shades, k) => {
    const step = Math.min(2, Math.floor(k * 3));
    return mix(shades[step], shades[step + 1], k * 3 - step);
  };
  const layer = (shades, i) => {
    const near = i ? (1 - 0.2 * i) * (0.55 + 0.45 * hot) : 1,
      colour = cooled(shades, span(t, 0.08 + 0.05 * i, 0.74)),
      body = linear(0.8, 0, 0.2, 1, mix(colour, '#fff0c0', 0.2), colour + '/.5', mix(colour, '#5a1a50', 0.16));
    return LUMPS.map((lump) => {
      const left = 1 - span(t, 0.5 + lump.late, 0.86 + lump.late * 0.7),
        size = lump.size * grown * (i ? near * left : Math.sqrt(left));
      const x = lump.x * grown * (i ? near : 1 + 0.2 * (1 - left)),
        y = -44 + (lump.y + 44) * grown * (i ? near : 1) + 9 * i * hot - (1 - left) * 26 - t * t * 16;
      return size > 1 ? disc(x, y, size, body) : '';
    }).join('');
  };
  return (
    faded(1 - span(t, 0.1, 0.6), ring(0, -2, 24 + 92 * out(t), 7 + 22 * out(t), '#ffe8b0', 8 * (1 - t))) +
    halo(0, -48, 100, '#ffb84a', 0.9 * hot) +
    faded(1 - span(t, 0.56, 1), through(clay(5, { shade: '#5a1a50', shadiness: 0.3 }), BLAZE.slice(0, hot > 0.02 ? 4 : 1).map(layer).join(''))) +
    (t < 0.2
      ? place(0, -46, t * 40, 1 - t * 1.4, shape(star(0, 0, 92, 9, 0.5), '#ffd45c'), shape(star(0, 0, 62, 9, 0.5), '#fffbe4'))
      : '') +
    burst(
      5,
      12,
      t,
      (x, y, s, turn) =>
        at('translate(0,-44)', faded(1 - span(t, 0.4, 0.8), streak(x, y, turn, 30 * s * (1 - t), 8 * s, '#ffd45c'))),
      { reach: [84, 122], from: -200, to: 20, gravity: 60 },
    )
  );
}
const BLAST = [-115, -174, 230, 216]; // the ground point lies at 50 % and 80.7 %

// A row of flames that dances: loop() closes on itself.
function flames(t, { width, height, n, seed = 3, colours = FIRE, grow = 1 }) {
  const r = chance(seed);
  return Array.from({ length: n }, (_, i) => {
    const x = -width / 2 + (width * (i + 0.5)) / n + r(-6, 6),
      own = r(),
      tall = r(0.55, 1) * (1 - Math.abs(x / width) * 0.9),
      beat = 0.78 + 0.22 * Math.sin((t * (i % 2 ? 2 : 1) + own) * TURN);
    return { x, y: r(-4, 6), h: height * tall * beat * grow, sway: 9 * Math.sin((t + own) * TURN) };
  })
    .sort((a, b) => a.y - b.y)
    .map((f) => flame(f.x, f.y, f.h, f.sway, colours))
    .join('');
}

const embers = (t, width, height, seed, n = 9) => {
  const r = chance(seed);
  return Array.from({ length: n }, () => {
    const x = r(-width / 2, width / 2),
      k = (t + r()) % 1,
      s = r(2, 4.6);
    return disc(x + 8 * Math.sin((k + s) * TURN), -k * height, s * (1 - k), '#ffd45c', `opacity="${round(1 - k)}"`);
  }).join('');
};

// The ground fire of a thrown bottle: eight frames to catch, then fifteen that loop.
function groundFire(i) {
  const opening = i < 8,
    t = opening ? i / 8 : (i - 8) / 15,
    grow = opening ? out((i + 1) / 8) : 1;
  return (
    halo(0, -34, 78, '#ff9a3a', 0.55 * grow) +
    oval(0, 0, 196 * grow, 34 * grow, '#5a1f3c', 'opacity=".3"') +
    oval(0, -2, 176 * grow, 26 * grow, linear(0, 0, 0, 1, '#ffb84a', '#e0503a'), 'opacity=".75"') +
    flames(t, { width: 340 * grow, height: 168, n: 13, grow }) +
    at('translate(0,8)', flames(t + 0.4, { width: 280 * grow, height: 96, n: 9, seed: 9, grow })) +
    embers(t, 300, 190, 4, 12) +
    (opening && i < 4 ? halo(0, -40, 84, '#fff0b0', 0.9 - i * 0.2) : '')
  );
}

// A burning bottle that tumbles.
const bottle = (t) =>
  at(
    'translate(48,0)',
    ...[0, 1, 2, 3, 4].map((i) =>
      puff(-40 - i * 26, 4 * Math.sin((t * 2 + i * 0.3) * TURN), 16 - i * 2.4, mix('#ff8a3a', SMOKE, i / 5), 0.75 - i * 0.13),
    ),
    halo(-8, 0, 54, '#ffb03a', 0.7),
    place(
      0,
      0,
      t * 720,
      1,
      through(
        clay(3),
        shape(
          'M-9 -12Q-9 -18 -4 -19V-30H5V-19Q10 -18 10 -12V20Q10 26 4 26H-4Q-9 26 -9 20Z',
          linear(1, 0, 0, 1, '#c8f0a0', '#3f8a5a'),
        ),
      ),
      flame(0, -28, 26, 5),
    ),
  );

// A rock that burns, its middle at (0, 0), flying right: flames wrap it and trail off in lumps, hotter towards it.
const TRAIL = [
  ['#f0563a', 52, 236],
  ['#ff8a3a', 48, 196],
  ['#ffc45c', 44, 146],
  ['#fff3b8', 40, 96],
];
function meteor(t) {
  const lumps = Array.from({ length: 18 }, (_, i) => (i / 18 + t) % 1);
  const rock = Array.from({ length: 9 }, (_, i) => {
    const a = (i / 9) * TURN,
      r = [33, 36, 31, 35, 34, 30, 36, 32, 35][i];
    return `${round(Math.cos(a) * r)} ${round(Math.sin(a) * r)}`;
  });
  const cracks = 'M-30 6L-12 2L-4 -14L14 -10L28 -18M-4 -14L-10 -30M-12 2L-2 18L18 16M-2 18L-8 32';
  return (
    halo(-10, 0, 74, '#ff9a3a', 0.7) +
    through(
      clay(4, { shade: '#5a1a50', shadiness: 0.26 }),
      TRAIL.map(([colour, wide, long], layer) =>
        [0, ...lumps]
          .map((k) => {
            const side = (1 - k) * k * 34 * Math.sin((k * 2 + t) * TURN + layer) + 5 * Math.sin((k * 9 + layer) * 2.4);
            return disc(-k * long, k ? side : 0, wide * Math.pow(1 - k, 0.85) * (k ? 0.94 : 1), colour);
          })
          .join(''),
      ).join(''),
    ) +
    through(clay(5), place(0, 0, t * 360, 1, `<path d="M${rock.join('L')}Z" fill="#7d3f58" stroke="#7d3f58" stroke-width="6" stroke-linejoin="round"/>`)) +
    place(0, 0, t * 360, 1, line(cracks, '#ff8a3a', 5.5), line(cracks, '#ffe9a0', 2.2))
  );
}

// Where it lands: the blast with a crown of rock and fire.
const impact = (t) =>
  at('scale(2.2)', explosion(t)) +
  burst(
    23,
    11,
    t,
    (x, y, s, turn, i) =>
      faded(
        1 - span(t, 0.6, 1),
        place(
          x,
          y - 60,
          turn + t * 400,
          s,
          through(clay(4), shape('M-13 -8L2 -14L14 -2L8 12L-10 10Z', i % 2 ? '#8a4458' : '#b0604e')),
        ),
      ),
    { reach: [150, 290], from: -190, to: 10, gravity: 220 },
  );

// The gust of fire: a wheel of flames, seen from above.
const wheel = (t) =>
  halo(0, 0, 118, '#ff9a3a', 0.5) +
  Array.from({ length: 9 }, (_, i) =>
    place(
      0,
      0,
      i * 40 + 6 * Math.sin((t + i / 9) * TURN),
      1,
      shape('M96 0C92 34 66 56 34 60C62 44 70 22 62 0C70 -8 86 -10 96 0Z', i % 3 ? '#ff7a2e' : '#ffb03a'),
      shape('M84 4C80 26 64 40 46 46C62 32 66 16 64 4Z', '#fff0a8', 'opacity=".85"'),
    ),
  ).join('') +
  ring(0, 0, 56, 56, '#ffe08a', 7) +
  disc(0, 0, 16, '#fffbe0', 'opacity=".5"');

const pictures = [
  ...sequence('assets/vfx/grenade_v6/f%02d.png', 15, BLAST, explosion, { scale: 1.6 }),
  sheet('assets/vfx/grenade_v2.png', 16, 4, [-120, -170, 240, 208], explosion),
  sheet('assets/vfx/grenade_v1.png', 8, 4, [-120, -164, 240, 240], explosion),
  ...sequence('assets/vfx/heroes736/explosion_%d.png', 4, [-118, -180, 236, 236], (t) => explosion(0.1 + t * 0.9)),
  ...sequence('assets/vfx/heroes736/fire_%d.png', 4, [-40, -76, 80, 90], (t) => flames(t, { width: 44, height: 74, n: 3 }), {
    scale: 1.4,
  }),
  ...sequence(
    'assets/vfx/heroes735/fire_%02d.png',
    8,
    [-36, -72, 72, 84],
    (t) => flames(t, { width: 36, height: 72, n: 3, seed: 8 }),
    { scale: 1.4 },
  ),
  sheet('assets/vfx/marry_v1010/fire_burst_sheet.png', 23, 6, [-256, -212, 512, 257], (t, i) => groundFire(i)),
  sheet('assets/vfx/marry_v1010/fire_proj_sheet.png', 39, 8, [-150, -67.5, 256, 135], bottle),
  ...sequence('assets/vfx/saki_meteor/meteor_fly_%02d.png', 39, [-280, -80, 336, 160], meteor, { first: 1 }),
  ...sequence('assets/vfx/saki_meteor/meteor_hit_%02d.png', 24, [-352, -368, 704, 448], impact, { first: 1 }),
  ...sequence('assets/heroes/lin/v1010/firecutter_%02d.png', 39, [-120, -120, 240, 240], wheel),
];

module.exports = { pictures };
