// Stage 1: what crawls out of the sand. Mantis, worm and scarab follow Kharos, the Scorpion King.
'use strict';
const { fluent, monsterEye, chain, line, shape, disc, oval, linear, at, round, ball, mix, define } = require('../kit');
const { lit, dark, pale, wave, P, foot, aura, orb, button, walk, CLIPS, RESTLESS, CAST, FLIP, calmer, marching, gesture, posed } = require('./body');

const eyes = (p, list) => list.map(([x, y, r, o], i) => monsterEye(x, y, r, { ...o, shut: p.shut ? (i ? -1 : 1) : 0 })).join('');

// The cricket of the set with its front lifted and two scythes of bone.
function mantis(p) {
  const f = fluent('cricket').paint('0-13,15-16', ['#0f4a4c', '#2f9a72', '#c9e86a']),
    m = '#2f9a72',
    w = wave(p.ph || 0) * (p.step ?? 1),
    wind = p.wind || 0,
    hurt = p.hurt || 0;
  const blade = (x, y, turn, far) => {
    const bone = far ? ['#c3b6c2', '#8d7f9c'] : ['#fffbe8', '#cdb6a6'],
      c = far ? dark(m) : m;
    return at(
      `translate(${x},${y}) rotate(${round(turn)})`,
      line('M0 0L-3.6 3.4L-7 -.6', c, 2),
      shape('M-5.4 .8C-8 -5.6 -14.6 -6.6 -18.4 .6C-14.8 -2 -11.6 -1.6 -8.4 2.2Z', linear(1, 0, 0, 1, ...bone)),
      line('M-6.2 -.6C-8.8 -5 -14.4 -5.8 -18 -.1', '#ffffff', 0.45, 'opacity=".7"'),
      disc(-7, -0.4, 1.6, ball(c)),
    );
  };
  const leg = (x, t, c) => {
    const [fx, fy] = foot((p.ph || 0) + t, 3.1 * (p.step ?? 1) * (p.gait ?? 1), 1.9 * (p.step ?? 1));
    return line(`M${x} 18L${round(x - 1.8 + fx * 0.4)} ${round(21 + fy * 0.5)}L${round(x + fx)} ${round(27.4 + fy)}`, c, 1.7);
  };
  const swing = Math.max(0, -wind) * 62 - Math.max(0, wind) * 46 + hurt * 34;
  const head = at(
    `translate(3.4,-9.6) scale(1.22) rotate(${round(-8 + w * 3 - wind * 6 + hurt * 12)},6,15)`,
    line(`M5.4 12.6Q3.4 8 ${round(-1 - w)} 7.4M7 12.4Q7.4 7.6 ${round(4 - w)} 5`, dark(m, 0.1), 0.7),
    f.draw('13'),
    eyes(p, [[4.8, 15, 2.15, { lid: m, tilt: -0.34, look: -0.32 }]]),
  );
  return posed(
    p,
    at(
      'translate(-14,-27.6)',
      lit(leg(15, 0.5, dark(m)) + leg(20, 0.1, dark(m))),
      at(
        `translate(0,${round(-Math.abs(w) * 0.8)})`,
        lit(blade(8.6, 9, 20 + swing * 0.9 + w * 5, true)),
        lit(at('rotate(17,20,18)', f.draw('2-5'))),
        lit(at(`rotate(${round(w * 4)},14,21)`, f.draw('8-9,15-16')) + leg(13.5, 0, m)),
        lit(line('M12.4 14L9.6 5.6', m, 4.6) + at('translate(.6,-3.6) rotate(38,10,16)', f.draw('12'))),
        lit(head),
        lit(blade(11.4, 12.4, 6 + swing - w * 6, false)),
      ),
    ),
  );
}

// Comes out of the ground and goes back into it; its hole and sand travel with it.
function worm(p) {
  const c = '#d5647c',
    t = p.ph || 0,
    wind = p.wind || 0,
    hurt = p.hurt || 0,
    sink = p.sink || 0,
    points = [];
  for (let i = 0; i < 9; i++) {
    const k = i / 8,
      reach = 19 + Math.max(0, wind) * 9 - Math.max(0, -wind) * 9 - hurt * 8,
      rise = 12.5 + Math.max(0, -wind) * 9 - Math.max(0, wind) * 3 + hurt * 6;
    points.push([
      11 - reach * k + wave(t, -k * 0.5) * 0.8,
      -2.5 - rise * Math.sin(k * Math.PI * 0.74 + 0.05) - wave(t, k * 0.8) * 1.3 - Math.max(0, k - 0.75) * 7 + sink * 30,
      2.6 + 2.1 * k + wave(t, k * 1.2) * 0.28,
    ]);
  }
  const [x, y] = points[8],
    gape = 1 + Math.max(0, wind) * 0.5 + hurt * 0.4;
  const head =
    disc(x - 0.6, y - 0.4, 5.6, ball(c)) +
    oval(x - 3.4, y + 1.9, 2.7 * gape, 2.5 * gape, '#3a0f2c') +
    oval(x - 3.2, y + 2.9 * gape, 1.6, 1.1, '#c23a5a') +
    shape(`M${round(x - 5.3)} ${round(y + 0.1)}l1.1 1.5l.9 -1.9zM${round(x - 2.4)} ${round(y - 0.4)}l.5 1.8l1 -1.2z`, '#fff4dc') +
    eyes(p, [
      [x - 3, y - 3, 1.9, { lid: dark(c, 0.12), tilt: -0.3 }],
      [x + 1.6, y - 2.9, 1.9, { lid: dark(c, 0.05), tilt: 0.3 }],
    ]);
  const sand = '#dfae78',
    mound = shape(
      'M5.2 1.2C6.2 -1.3 8.2 -.4 9.4 -.8C11 -1.6 13.1 -.2 14.2 -1.1C15.8 -1.5 16.6 .2 17.1 1.2C14.2 2.3 7.8 2.3 5.2 1.2Z',
      linear(0, 0, 0, 1, pale(sand, 0.4), sand),
    );
  const grains = [0, 1, 2, 3]
    .map((i) => disc(7 + i * 3 + wave(t, i * 0.3) * 0.8, -1 - Math.abs(wave(t, i * 0.27)) * 2.2, 0.6, sand, 'opacity=".85"'))
    .join('');
  const hidden = sink
    ? `clip-path="${define('cp', 'ground', (id) => `<clipPath id="${id}"><rect x="-60" y="-60" width="120" height="60.4"/></clipPath>`)}"`
    : '';
  return posed(
    { ...p, lean: (p.lean || 0) * 0.4, rot: 0 },
    oval(11, -0.2, 5.6, 1.6, dark(sand, 0.45)) + `<g ${hidden}>${lit(chain(points, c))}${lit(head)}</g>` + mound + grains,
  );
}
const WORM_DEATH = {
  fps: 10,
  frames: [
    { hurt: 1, shut: true, squash: 0.94 },
    { hurt: 1.4, shut: true, sink: 0.05 },
    { hurt: 1, shut: true, sink: 0.28 },
    { hurt: 0.7, shut: true, sink: 0.55 },
    { hurt: 0.5, shut: true, sink: 0.85, fade: 0.9 },
    { shut: true, sink: 1.2, fade: 0.4 },
  ],
};

// The beetle stands upright and lifts a small sun.
function scarab(p) {
  let f = fluent('beetle')
    .paint('17-19', ['#0c3a5a', '#1c8f9a', '#7fe8c0'])
    .paint('0-9,10-14,28-30', ['#5a2a1e', '#c98a2c', '#ffe08a'])
    .paint('20-27', ['#a3601a', '#ffc94a', '#fff2b0']);
  const w = wave(p.ph || 0),
    glow = '#6ff2e0',
    cast = p.cast || 0,
    wind = p.wind || 0,
    high = -3 + w * 1.2 - (p.hurt || 0) * 2,
    r = 2.9 + cast * 1.6;
  const sun = at(
    `translate(${round(-Math.max(0, wind) * 9)},${round(Math.max(0, wind) * 5 - cast * 3)})`,
    orb(16, 0.2, r, glow, 0.9 + cast * 0.4),
    ...[
      [8, -2],
      [24, -1],
      [21, -5],
      [11, -5.5],
    ].map(([x, y], i) => {
      const s = 0.75 + 0.35 * wave(p.ph || 0, i / 4);
      return shape(
        `M${x} ${round(y - s * 1.6)}l${round(s)} ${round(s * 1.6)}l${round(-s)} ${round(s * 1.6)}l${round(-s)} ${round(-s * 1.6)}z`,
        '#fff6c8',
      );
    }),
  );
  f = f.draw.bind(f);
  const flap = Math.abs(wave((p.ph || 0) * 2)) * 9;
  return posed(
    p,
    at(
      `translate(0,${round(high)}) rotate(${round(-7 + w * 2)}) translate(-16,-29.6)`,
      at(`rotate(${round(flap)},12,14)`, shape('M10 15C4 12 -2 13 -4 18C-1 21 5 21 11 19Z', '#b8fff0', 'opacity=".6"')),
      at(`rotate(${round(-flap)},20,14)`, shape('M22 15C28 12 34 13 36 18C33 21 27 21 21 19Z', '#b8fff0', 'opacity=".6"')),
      lit(f('10-14,28-30')),
      lit(at(`rotate(${round(-cast * 10)},16,14)`, f('0-3'))),
      lit(f('15-27')),
      lit(f('4-9')),
      eyes(p, [
        [13.6, 8.6, 1.75, { lid: '#d79a35', tilt: -0.3 }],
        [17.7, 8.6, 1.75, { lid: '#e7b24a', tilt: 0.3 }],
      ]),
      sun,
    ),
  );
}

function scorpion(p) {
  const c = '#5b2a4f',
    edge = '#c4473f',
    t = p.ph || 0,
    w = wave(t),
    step = p.step ?? 1,
    wind = p.wind || 0,
    strike = Math.max(0, wind),
    boast = p.boast || 0,
    coil = Math.max(0, -wind) + (p.cast || 0) + boast,
    hurt = p.hurt || 0;
  const leg = (x, y, phase, colour, dir) => {
    const [fx, fy] = foot(t + phase, 1.5 * step * (p.gait ?? 1), 1.6 * step),
      end = [x + dir * 5.4 + fx, -0.2 + fy];
    return (
      line(`M${x} ${y}Q${round(x + dir * 2.4)} ${round(y - 2.8)} ${round(x + dir * 4)} ${round(y * 0.52)}`, colour, 1.9) +
      line(P([x + dir * 4, y * 0.52], end), mix(colour, edge, 0.5), 1.3)
    );
  };
  const tail = Array.from({ length: 13 }, (_, i) => {
    const k = i / 12,
      a = -0.35 + k * 3.6;
    return [
      8.5 + 6.2 * Math.cos(a - 1) * (1 - 0.15 * k) - k * 1.5 - strike * k * k * 12 + coil * k * 4 + hurt * k * 3,
      -13 - 9.5 * Math.sin(k * 2.55) - k * 3.5 + strike * k * k * 6 - coil * k * 1.5 + w * k * 0.8,
      3.3 - 1.5 * k,
    ];
  });
  const [tx, ty] = tail[12],
    sting = at(
      `translate(${round(tx)},${round(ty)}) rotate(${round(strike * -24 + coil * 20)})`,
      shape(
        'M1.8 -2.2C-2.6 -4 -5.6 -.6 -6.2 5.2C-4.4 2.2 -1.6 2.6 1.2 1.6Z',
        linear(0, 1, 1, 0, '#f07a1e', '#ffb52e/.5', '#fff0a0'),
      ),
    );
  const claw = (x, y, s, turn, colour, open = 0) =>
    at(
      `translate(${round(x)},${round(y)}) rotate(${round(turn)}) scale(${s})`,
      at(
        `rotate(${round(open * 16)})`,
        shape('M3.2 -1.5C2 -5.6 -4.4 -6.6 -8.6 -3.4C-11 -1.4 -11.6 1 -11.4 2.6C-8.8 .2 -6.4 -.2 -4.2 .5L-2.2 2.2Z', ball(colour)),
      ),
      disc(1.6, 0.2, 2.9, ball(dark(colour, 0.08))),
      at(
        `rotate(${round(-open * 12)})`,
        shape('M2.8 -.6C3.2 3.4 -1.6 5.6 -5.6 5.2C-8 4.9 -9.4 4 -10 3C-7.6 3.4 -5.6 2.6 -4.2 .7Z', ball(dark(colour, 0.16))),
      ),
    );
  const plate = (x, y, rx, ry) =>
    oval(x, y, rx, ry, ball(c)) +
    line(
      `M${round(x - rx * 0.72)} ${round(y + ry * 0.5)}Q${x} ${round(y + ry * 0.98)} ${round(x + rx * 0.72)} ${round(y + ry * 0.5)}`,
      edge,
      0.6,
      'opacity=".75"',
    );
  const head =
    oval(-6, -7.6, 6.2, 5.6, ball(mix(c, edge, 0.22))) +
    shape('M-9.4 -3.6q-.8 2.6 -2.6 3q-.2 -2.2 .6 -3.6zM-6.4 -2.8q-.4 2.4 -1.8 3.2q-.7 -2 -.3 -3.6z', '#f7dcb4') +
    eyes(p, [
      [-9.2, -8.4, 1.9, { lid: edge, tilt: -0.34 }],
      [-4.4, -8.2, 2.1, { lid: mix(edge, '#ffb07a', 0.15), tilt: 0.34 }],
    ]) +
    button(-7.6, -11.4, 0.62, '#ffc93d') +
    button(-5.2, -11.5, 0.62, '#ffc93d') +
    shape(
      'M-10.6 -11.4l-.6 -3.4l2.4 1.8l1.6 -3l1.7 3l2.5 -1.7l-.7 3.5q-3.4 -1.6 -6.9 -.2z',
      linear(0, 0, 0, 1, '#fff0a0', '#f0a52e'),
    );
  const open = p.snap ? -0.3 : 0.3 + 0.3 * w + coil * 0.9 - strike * 0.5,
    far = dark(c, 0.3),
    lift = coil * 5 + hurt * 3 + boast * 4,
    reach = strike * 5;
  return posed(
    p,
    aura(tx - 3, ty + 1, 8.5 + coil * 4, '#ffb52e', 0.5 + coil * 0.3) +
      lit(leg(1, -6, 0, far, -1) + leg(5, -6, 0.5, far, 1) + leg(10, -7, 0, far, 1)) +
      at(
        `translate(0,${round(-Math.abs(w) * 0.6 * step)})`,
        lit(
          line(P([-6, -9.6], [-12.6 - reach * 0.5, -11.2 - lift], [-14 - reach, -13.4 - lift]), far, 2.6) +
            claw(-14.8 - reach, -14.8 - lift, 0.84, 10 + strike * 10 + boast * 46, dark(edge, 0.35), open),
        ),
        lit(line(P(...tail.slice(5).map(([x, y]) => [x, y])), dark(c, 0.12), 2.8) + chain(tail, c, edge) + sting), // stretched by a strike, its links part
        lit(plate(9.2, -9.6, 4.6, 4.4) + plate(6, -9.2, 5.6, 5.4) + plate(2, -8.9, 6.5, 6.2) + plate(-2.4, -8.4, 7, 6.7)),
      ) +
      lit(leg(1.2, -4.4, 0.5, c, -0.7) + leg(3.6, -4.2, 0, c, 0.55) + leg(7, -4.6, 0.5, c, 0.8) + leg(10.4, -6, 0, c, 1)) +
      at(
        `translate(0,${round(-Math.abs(w) * 0.6 * step)})`,
        lit(line(P([-4.6, -3.8], [-10.6 - reach * 0.5, -1.6 - lift * 0.6], [-13.8 - reach, -3.4 - lift]), dark(c, 0.1), 2.9)),
        lit(at(`rotate(${round(hurt * 8 - strike * 4)},-2,-8)`, head)),
        lit(claw(-17 - reach, -4.2 - lift, 1.06, -4 - strike * 14 + boast * 40, edge, open)),
      ),
    10,
  );
}

const RISES = { boast: 0.5, lean: 6, step: 0.5 },
  OPENS = { boast: 1, lean: 9, squash: 1.04, step: 0.5 },
  SNAPS = { boast: 1, snap: 1, lean: 5, squash: 0.97, step: 0.5, dx: -1 };
const SCORPION = {
  ...marching(calmer({ ...CLIPS, cast: CAST, death: FLIP }, 0.55), 1.1),
  gesture: gesture(RISES, OPENS, OPENS, SNAPS, SNAPS, OPENS, OPENS, SNAPS, SNAPS, OPENS, OPENS, RISES),
};

const INSECTS = {
  // It runs: its strides are long.
  mantis: { draw: mantis, body: [30, 32], clips: { ...CLIPS, walk: walk(12, 10, 1.7), death: FLIP } },
  worm: { draw: worm, body: [30, 24], clips: { ...RESTLESS, death: WORM_DEATH } },
  scarab: { draw: scarab, flies: true, body: [24, 33], clips: { ...RESTLESS, cast: CAST, death: FLIP } },
  scorpion: { draw: scorpion, body: [40, 30], boss: true, clips: SCORPION },
};

module.exports = { INSECTS, eyes };
