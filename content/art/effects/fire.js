// Fire, explosions and the shots that carry them.
'use strict';
const { TURN, at, chance, disc, linear, mix, oval, round, shape, star, through, clay } = require('../kit');
const { out, span, swell, faded, place, FIRE, flame, puff, halo, streak, ring, burst, sequence, sheet } = require('./particles');

const SMOKE = '#7a5a78';

// An explosion that stands on the ground at (0, 0) and reaches about 100 to each side and 150 up.
function explosion(t) {
  const hot = 1 - span(t, 0.15, 0.7),
    r = chance(11);
  const balls = Array.from({ length: 13 }, (_, i) => {
    const a = ((i * 137.5) % 360) * (Math.PI / 180),
      far = r(20, 74) * out(t * 1.5),
      size = r(20, 38) * swell(span(t, -0.12, 1.02)) * (0.7 + 0.5 * t);
    return { x: Math.cos(a) * far, y: -44 - Math.sin(a) * far * 0.72 - t * t * 36, size, late: r(0, 0.25) };
  }).sort((a, b) => a.y - b.y);
  const colour = (late) => {
    const k = span(t, 0.1 + late, 0.75 + late * 0.4);
    return k < 0.5 ? mix('#ffe08a', '#ff7a2e', k * 2) : mix('#ff7a2e', SMOKE, k * 2 - 1);
  };
  return (
    faded(1 - span(t, 0.1, 0.8), ring(0, -2, 24 + 96 * out(t), 7 + 24 * out(t), '#ffe8b0', 9 * (1 - t))) +
    halo(0, -48, 90, '#ffb84a', 0.85 * hot) +
    faded(
      1 - span(t, 0.66, 1),
      balls.map((b) => puff(b.x, b.y, b.size, colour(b.late))).join('') +
        balls
          .map((b) =>
            hot > 0.1 ? disc(b.x + b.size * 0.14, b.y - b.size * 0.1, b.size * 0.5 * hot, '#fff3b8', 'opacity=".85"') : '',
          )
          .join(''),
    ) +
    (t < 0.3
      ? place(0, -46, t * 40, 1 - t * 0.6, shape(star(0, 0, 84, 9, 0.5), '#ffd45c'), shape(star(0, 0, 56, 9, 0.5), '#fffbe4'))
      : '') +
    burst(
      5,
      12,
      t,
      (x, y, s, turn) =>
        at('translate(0,-44)', faded(1 - span(t, 0.45, 0.95), streak(x, y, turn, 26 * s * (1 - t), 7 * s, '#ffd45c'))),
      { reach: [70, 120], from: -200, to: 20, gravity: 70 },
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

// A ball of fire with a tail, its head at (0, 0), flying right.
function meteor(t) {
  const r = chance(17);
  const tail = Array.from({ length: 16 }, (_, i) => {
    const k = (i / 16 + t) % 1,
      side = r(-1, 1);
    return {
      k,
      svg: puff(
        -20 - k * 226,
        side * 26 * (1 - k) + 6 * Math.sin((k * 2 + t) * TURN),
        34 * (1 - k) + 4,
        k < 0.4 ? mix('#ffd45c', '#ff7a2e', k * 2.5) : mix('#ff7a2e', SMOKE, (k - 0.4) * 1.6),
        1 - k * 0.85,
      ),
    };
  })
    .sort((a, b) => b.k - a.k)
    .map((p) => p.svg)
    .join('');
  return (
    halo(-10, 0, 74, '#ff9a3a', 0.7) +
    streak(6, 0, 0, 230, 62, linear(0, 0, 1, 0, '#ff7a2e@0', '#ffb03a@.8')) +
    tail +
    through(clay(5), disc(0, 0, 36, '#8a4458')) +
    [
      [-10, -12, 9],
      [12, 8, 7],
      [-6, 15, 6],
      [14, -14, 5],
    ]
      .map(([x, y, s]) => {
        const a = t * TURN,
          c = Math.cos(a),
          n = Math.sin(a);
        return disc(x * c - y * n, x * n + y * c, s, '#ffc45c', 'opacity=".95"');
      })
      .join('') +
    shape('M26 -27C42 -16 42 16 26 27C36 12 36 -12 26 -27Z', '#fff3b0')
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
