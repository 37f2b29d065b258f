// Stage 4: what the storm leaves on the quay. Crab, puffer and jelly follow Maelstra, the Kraken.
'use strict';
const { fluent, chain, line, shape, disc, oval, linear, radial, at, round } = require('../kit');
const { lit, dark, pale, wave, aura, orb, CLIPS, RESTLESS, CAST, FLIP, SLUMP, WHIZZ, calmer, gesture, walk, posed } = require('./body');
const { eyes } = require('./insects');
const { crown } = require('./vermin');

const CRAB = ['#7a1838', '#e0483e', '#ffb07a'];

function crab(p) {
  const f = fluent('crab').paint('0-9,12-29', CRAB),
    t = p.ph || 0,
    step = p.step ?? 1,
    w = wave(t) * step,
    wind = p.wind || 0,
    hurt = p.hurt || 0;
  // Legs swing in two alternating sets; each turns about the place where it leaves the shell.
  const LEGS = [
    ['0,28', 24, 21, 0],
    ['1,26', 23, 18.5, 1],
    ['2,29', 22, 24, 1],
    ['3,19', 20, 25, 0],
    ['4', 8.6, 21, 1],
    ['5,27', 9.6, 18.5, 0],
    ['6,20', 10.6, 24, 0],
    ['7,21', 12.6, 25, 1],
  ];
  const legs = LEGS.map(([parts, x, y, set]) =>
    f.draw(parts, `rotate(${round((set ? 1 : -1) * w * 15 + hurt * (x < 16 ? 22 : -22))},${x},${y})`),
  ).join('');
  const raise = Math.max(0, -wind) * 2.2 - Math.max(0, wind) * 1.6 + hurt * 1.4,
    open = 8 + w * 5 + Math.max(0, -wind) * 16 - Math.max(0, wind) * 6;
  const claw = (parts, x, y, side) =>
    at(
      `translate(${round(-Math.max(0, wind) * 3)},${round(-raise)}) rotate(${round(side * (open + hurt * 14))},${x},${y})`,
      f.draw(parts),
    );
  const stalks =
    line('M13 13.6V9.4M19.4 13.6V9.4', CRAB[1], 1.8) +
    eyes(p, [
      [12.6, 8.4, 2.3, { lid: CRAB[1], tilt: -0.3 }],
      [19.6, 8.2, 2.4, { lid: CRAB[1], tilt: 0.3 }],
    ]);
  const gape = 1 + Math.max(0, wind) * 0.6 + hurt * 0.5,
    mouth =
      shape(
        `M11 20.4Q16 ${round(19.4)} 21 20.4Q20 ${round(20.6 + 5 * gape)} 16 ${round(20.8 + 5 * gape)}Q12 ${round(20.6 + 5 * gape)} 11 20.4Z`,
        '#4a0f2c',
      ) + shape('M12.4 20.3l1.2 2.4l1.2 -2.6zM17.2 20.1l1.2 2.6l1.2 -2.4z', '#fff4dc');
  return posed(
    p,
    at(
      `rotate(${round(w * 2.6)},0,-4) translate(-16,${round(-29.4 - Math.abs(w) * 1.2)})`,
      lit(legs),
      lit(claw('8-9,12-14,25', 9, 15, -1)),
      lit(claw('15-18,22,24', 23.5, 15, 1)),
      lit(f.draw('23') + mouth),
      lit(stalks),
    ),
    10.4,
  );
}

// Swims in the air; swells before it shoots.
function puffer(p) {
  const f = fluent('blowfish').paint('0-9,11-14', ['#9c4a2e', '#ffb347', '#fff0b0']),
    t = p.ph || 0,
    w = wave(t),
    wind = p.wind || 0,
    cast = p.cast || 0,
    hurt = p.hurt || 0,
    swell = 1 + Math.max(0, -wind) * 0.2 + cast * 0.24 - Math.max(0, wind) * 0.08 + hurt * 0.14;
  const fin = at(`rotate(${round(wave(t * 2) * 24)},24,17)`, f.draw('14')),
    side = at(`rotate(${round(wave(t * 2, 0.3) * 22)},17,16)`, f.draw('11'));
  const body = at(
    `translate(14.6,15.6) scale(${round(swell)}) translate(-14.6,-15.6)`,
    lit(fin),
    lit(f.draw('0-5')),
    lit(f.draw('8-9,12-13')),
    lit(side),
    oval(5.4, 17.6, 1.7 + Math.max(0, wind) + cast * 0.8, 1.5 + Math.max(0, wind) * 1.2 + cast * 0.8, '#7a2a3a'),
    oval(5.2, 17.8, 0.9, 0.8, '#3a0f2c'),
    eyes(p, [
      [8.4, 12.2, 2.3, { lid: '#e08a3a', tilt: -0.32, look: -0.3 }],
      [14.6, 11.8, 2.5, { lid: '#f0a048', tilt: 0.3, look: -0.3 }],
    ]),
  );
  return posed(
    p,
    at(
      `translate(-15,${round(-31 + w * 1.6)}) rotate(${round(w * 4)},15,15)`,
      body,
      [
        [2, 3, 0.9],
        [-1, 0, 0.6],
      ]
        .map(([x, y, r], i) => disc(x - wave(t, i * 0.4), y - wave(t, i * 0.3) * 2, r, '#e8fbff', 'opacity=".7"'))
        .join(''),
    ),
    16,
  );
}

// A bell with a witch's hat; its arms trail behind the beat.
function jelly(p) {
  const c = '#8f7cf0',
    t = p.ph || 0,
    cast = p.cast || 0,
    wind = p.wind || 0,
    hurt = p.hurt || 0,
    beat = 1 + wave(t) * 0.08 + Math.max(0, -wind) * 0.1,
    y0 = -20 - wave(t, 0.1) * 1.8 - cast * 1.5;
  const arm = (x, length, phase, colour, width) => {
    let d = `M${x} ${round(y0 + 2)}`;
    for (let i = 1; i <= 4; i++) {
      const k = i / 4;
      d += `Q${round(x * (1 + k * 0.16) + wave(t, phase - k * 0.5) * 2.4 * k + (k - 0.12) * (2.4 - Math.max(0, wind) * 14 + hurt * 6))} ${round(y0 + 2 + length * (k - 0.12))} ${round(x * (1 + k * 0.2) + wave(t, phase - k * 0.5 - 0.1) * 2.6 * k + k * (2.4 - Math.max(0, wind) * 14 + hurt * 6))} ${round(y0 + 2 + length * k)}`;
    }
    return line(d, colour, width);
  };
  const bell = shape(
    `M${-9.6 * beat} ${y0 + 2.6}C${-10.4 * beat} ${y0 - 8} -5.6 ${y0 - 11.6} 0 ${y0 - 11.6}S${10.4 * beat} ${y0 - 8} ${9.6 * beat} ${y0 + 2.6}Q${7.4 * beat} ${y0 + 5} ${4.8 * beat} ${y0 + 2.8}Q${2.4 * beat} ${y0 + 5.2} 0 ${y0 + 2.8}Q${-2.4 * beat} ${y0 + 5.2} ${-4.8 * beat} ${y0 + 2.8}Q${-7.4 * beat} ${y0 + 5} ${-9.6 * beat} ${y0 + 2.6}Z`.replace(
      /-?\d+\.\d+/g,
      (v) => round(+v),
    ),
    radial(0.66, 0.26, 0.9, '#f0e8ff', '#b8a8ff/.4', c + '/.75', '#5a3fb0'),
  );
  const hat = at(
    `translate(1,${round(y0 - 10.4)}) rotate(${round(7 + wave(t, 0.2) * 3)})`,
    shape('M-9.4 1.6C-9 -.6 9 -.6 9.4 1.6C9 3.6 -9 3.6 -9.4 1.6Z', linear(1, 0, 0, 1, '#4f6fc0', '#243a78')) +
      shape(
        'M-4.8 .6C-3 -4 -1.6 -9 3.4 -11.6C5 -12.2 6.6 -11.2 5.8 -9.8C4 -8.6 4.4 -4 5 .6Q0 2.2 -4.8 .6Z',
        linear(1, 0, 0, 1, '#5a7cd0', '#243a78'),
      ) +
      line('M-4.7 -.3Q0 1.4 5 -.4', '#7fe8e0', 1.3),
  );
  return posed(
    p,
    aura(0, y0 - 2, 15 + cast * 5, '#8fd8ff', 0.28 + cast * 0.4) +
      lit(
        [
          [-6.4, 13, 0.1],
          [-2.2, 17, 0.3],
          [2.4, 16, 0.5],
          [6.6, 13, 0.7],
        ]
          .map(([x, l, s], i) => arm(x, l, s, i % 2 ? '#b8a8ff' : '#7a64d8', 1.7))
          .join(''),
      ) +
      lit(bell) +
      shape(
        `M3.6 ${round(y0 - 9.4)}Q7.4 ${round(y0 - 7.4)} 7.6 ${round(y0 - 3)}`,
        'none',
        'stroke="#ffffff" stroke-width="1" stroke-linecap="round" opacity=".8"',
      ) +
      eyes(p, [
        [-4.4, y0 - 2.6, 2.1, { lid: '#9a88f4', tilt: -0.32 }],
        [1.6, y0 - 2.6, 2.3, { lid: '#a898f8', tilt: 0.32 }],
      ]) +
      lit(hat) +
      (cast > 0.05 ? orb(-10 - cast * 2, y0 - 7, 1.6 + cast * 1.8, '#7fd8ff', cast) : ''),
    18,
  );
}

// Where the tip of an arm is while it carries: it holds on to the ground until the body has passed, then it reaches out again.
function grip(t, stride, high) {
  const u = t - Math.floor(t),
    HOLDS = 0.68;
  if (u < HOLDS) return [stride * ((2 * u) / HOLDS - 1), 0];
  const k = (u - HOLDS) / (1 - HOLDS);
  return [stride * Math.cos(k * Math.PI), -high * Math.sin(k * Math.PI)];
}

// Eight arms around a great head; two of them strike. The others carry it in two sets, and with each pull it heaves itself after them.
function kraken(p) {
  const c = '#7a3f9a',
    belly = '#ff9a8a',
    t = p.ph || 0,
    step = p.step ?? 1,
    gait = p.gait || 0,
    wind = p.wind || 0,
    cast = p.cast || 0,
    hurt = p.hurt || 0,
    boast = p.boast || 0,
    up = Math.max(0, -wind) + cast + boast * 1.1,
    hit = Math.max(0, wind),
    heave = wave(t * 2) * gait,
    x0 = -2.2 * heave,
    y0 = -13 - wave(t * 2, gait ? 0.2 : 0) * (gait ? 1.3 : 0.5) * step + hurt * 1.4 - boast * 1.6;
  const tall = 1 + 0.045 * wave(t * 2, 0.3) * gait,                     // soft as it is, the head lags behind and is drawn out
    stretched = gait ? `translate(0,${round(y0 * (1 - tall))}) scale(${round((2 - tall) * 100) / 100},${round(tall * 100) / 100})` : '';
  const arm = (x, side, phase, far) => {
    const [ahead, high] = grip(t + phase, 3 * gait, 5.4 * gait);
    const lifted = far ? boast : 0,                                     // it throws two of them up behind its back
      links = lifted ? 22 : 12;
    return Array.from({ length: links }, (_, i) => {
      const k = i / (links - 1),
        curl = wave(t, phase - k * 0.45) * (gait ? 0.7 : 1.8) * step * k,
        free = k * k * (3 - 2 * k);                                    // the tip holds on, the root goes with the body
      return [
        x + x0 * (1 - free) + side * (13 * k + (3 + lifted * 6) * Math.sin(k * 3)) + curl + ahead * free,
        y0 + 5 + 8.4 * Math.sin(k * 1.7) + (k > 0.75 ? -(k - 0.75) * 16 : 0) - hurt * k * 5 * (far ? 1 : 0.6) +
          high * free - (y0 + 13) * free - lifted * 27 * k,
        3.2 - 2.3 * k,
      ];
    }).reverse();
  };
  const striker = (x, y, phase, size) => {
    const out = hit + 0.34 * gait * (1 + wave(t, phase));               // on the way they paw the ground before it
    return Array.from({ length: 15 }, (_, i) => {
      const k = i / 14;
      return [
        x + x0 * (1 - k) - k * (8 + out * 14 - up * 3 + boast * 9) - Math.sin(k * 3) * (2.4 + boast * 4) + wave(t, phase - k * 0.5) * 1.4 * k,
        y - Math.sin(k * (2.3 - out * 0.9)) * (12 + up * 9 - out * 7) + out * k * 5 + (k > 0.8 ? (k - 0.8) * 20 * (1 - out) : 0),
        (3.3 - 2 * k) * size,
      ];
    }).reverse();
  };
  const suckers = (points, every = 2) =>
    points.map(([x, y, r], i) => (i % every ? '' : disc(x - 0.2, y + r * 0.45, r * 0.36, pale(belly, 0.3)))).join('');
  const tentacle = (points, colour) => chain(points, colour, belly) + suckers(points),
    head = at(
      `translate(${round(x0)},0) rotate(${round((gait ? 3.4 * wave(t * 2, -0.12) * gait : wave(t) * 2 * step) + hurt * 9 - hit * 6)},0,${round(y0)}) ${stretched}`,
      lit(
        shape(
          `M-11.4 ${y0 + 1}C-13 ${y0 - 4} -11.6 ${y0 - 8} -11.2 ${y0 - 11}C-11 ${y0 - 21} -4 ${y0 - 25} 3 ${y0 - 24.4}C11.4 ${y0 - 23.6} 15 ${y0 - 16} 13.4 ${y0 - 8}C12.6 ${y0 - 3} 12 ${y0 + 2} 9 ${y0 + 5}H-8Z`.replace(
            /-?\d+\.\d+/g,
            (v) => round(+v),
          ),
          radial(0.66, 0.26, 0.9, '#d8a0f0', '#a05cc0/.36', c + '/.7', '#3f1f68'),
        ) +
          [
            [7, -17, 1.5],
            [10, -12, 1.1],
            [4, -20.4, 1],
            [10.4, -7, 0.8],
          ]
            .map(([x, y, r]) => disc(x, y0 + y, r, '#ffb8d0', 'opacity=".6"'))
            .join(''),
      ),
      oval(-3.6, y0 + 1.4 + boast * 0.8, 3.6 + hit * 1.2 + boast * 0.6, 1.7 + hit * 1.6 + hurt + boast * 2, '#3a0f3c'),
      shape(`M-5.8 ${round(y0 + 0.4)}l1 1.7l1 -1.8zM-2.6 ${round(y0 + 0.2)}l1 1.8l1 -1.7z`, '#fff4dc'),
      eyes(p, [
        [-7.4, y0 - 5.4, 2.7, { lid: '#8a4aaa', tilt: -0.34 }],
        [0.6, y0 - 5.4, 3, { lid: '#a05cc0', tilt: 0.34 }],
      ]),
      crown(3.4, y0 - 21.4, 0.5, 8),
    );
  return posed(
    p,
    lit(tentacle(arm(4, 1, 0.2, true), dark(c, 0.3)) + tentacle(arm(-4, -1, 0.6, true), dark(c, 0.3))) +
      lit(tentacle(striker(-9, y0 + 1, 0.4, 0.9), dark(c, 0.22))) +
      head +
      lit(tentacle(arm(6, 1, 0.5), c)) +
      lit(tentacle(arm(1, 0.66, 0.9), pale(c, 0.08))) +
      lit(tentacle(arm(-3, -0.7, 0.1), c)) +
      lit(tentacle(striker(-8, y0 + 5, 0.1, 1.1), pale(c, 0.1))) +
      (cast > 0.05 ? orb(-14, y0 - 21, 2 + cast * 2.4, '#59d3e9', cast) : ''),
    14,
  );
}

const REARS = { boast: 0.5, step: 0.5 },
  ROARS = { boast: 1, squash: 1.04 },
  WRITHES = { boast: 1, ph: 0.5, squash: 1.02 };
const KRAKEN = {
  ...calmer({ ...RESTLESS, cast: CAST }, 0.55),
  walk: walk(20, 8),
  idle: { fps: 3, loop: true, frames: Array.from({ length: 4 }, (_, i) => ({ ph: i / 4 })) },
  death: SLUMP,
  gesture: gesture(REARS, REARS, ROARS, ROARS, WRITHES, WRITHES, ROARS, ROARS, WRITHES, WRITHES, ROARS, ROARS, REARS),
};

const SEA = {
  crab: { draw: crab, body: [30, 27], clips: { ...CLIPS, death: FLIP } },
  puffer: { draw: puffer, flies: true, body: [28, 29], clips: { ...RESTLESS, cast: CAST, death: WHIZZ } },
  jelly: { draw: jelly, flies: true, body: [22, 37], clips: { ...RESTLESS, cast: CAST, death: SLUMP } },
  kraken: { draw: kraken, body: [36, 38], boss: true, clips: KRAKEN },
};

module.exports = { SEA };
