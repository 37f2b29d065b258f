// The three world bosses that step out of the gate, and the gate itself.
'use strict';
const { chain, line, shape, disc, oval, linear, radial, at, round, star, TURN } = require('../kit');
const { lit, dark, pale, wave, P, foot, aura, orb, button, CLIPS, CAST, VANISH, TOPPLE, calmer, marching, posed } = require('./body');
const { eyes } = require('./insects');
const { sheet, sleeve } = require('./haunt');

// An upright opening, open from 0 to 1; turn moves its whirl.
function gate(x, y, rx, ry, open, turn = 0) {
  if (open < 0.03) return '';
  const arms = [0, 1, 2, 3, 4, 5]
    .map((i) =>
      at(
        `rotate(${round(i * 60 + turn * 60)})`,
        shape('M0 0C.2 -.5 .7 -.6 .9 -.1C.6 -.34 .3 -.2 0 0Z', i % 2 ? '#d8f4ff' : '#b58cff', 'opacity=".7"'),
      ),
    )
    .join('');
  return at(
    `translate(${x},${y}) scale(${round(rx * (0.15 + 0.85 * open))},${round(ry * (0.6 + 0.4 * open))})`,
    `<g opacity="${round(Math.min(1, open * 1.5))}">`,
    disc(0, 0, 1.35, radial(0.5, 0.5, 0.5, '#c8a8ff@.8/.5', '#8a5cff@.35/.8', '#8a5cff@0/1')),
    disc(0, 0, 1, radial(0.5, 0.5, 0.5, '#ffffff', '#c0e8ff/.2', '#7a5cf0/.62', '#2a1478')),
    arms,
    `<circle r="1" fill="none" stroke="#e8d8ff" stroke-width=".07"/>`,
    ...Array.from({ length: 10 }, (_, i) => {
      const a = (i / 10 + turn * 0.1) * TURN;
      return shape(star(Math.cos(a) * 1.03, Math.sin(a) * 1.03, 0.11, 4, 0.3), '#ffffff');
    }),
    '</g>',
  );
}

// Violetta, Queen of the Dimension Gate.
function queen(p) {
  const t = p.ph || 0,
    wind = p.wind || 0,
    cast = p.cast || 0,
    hurt = p.hurt || 0,
    y = -3 - wave(t) * 1.2,
    gown = '#a04ad8',
    skin = '#e8c8f0',
    up = Math.max(0, -wind) * 9 + cast * 9 + hurt * 4,
    out = Math.max(0, wind) * 9 - Math.max(0, -wind) * 5 - hurt * 5;
  const near = [-11 - out, y - 13 - up],
    far = [-9 - out * 0.5, y - 18 - up * 0.7],
    sway = wave(t, 0.2) * 1.2;
  const shards = [
    [-15, -30, 0.8, -30],
    [16, -33, 1, 24],
    [20, -22, 0.8, 50],
    [18, -11, 0.6, 70],
    [-14, -40, 0.6, -14],
    [8, -43, 0.8, 8],
  ]
    .map(([x, dy, s, a], i) =>
      at(
        `translate(${x},${round(y + dy + wave(t, i * 0.17) * 1.6)}) rotate(${round(a + wave(t, i * 0.2) * 8)}) scale(${s})`,
        shape('M0 -6L2.4 0L0 5L-2.4 0Z', linear(1, 0, 0, 1, '#f4fbff', '#8fb8ff/.5', '#6a3ad0')),
      ),
    )
    .join('');
  const hair = shape(
    `M-8 ${round(y - 34)}C-10 ${round(y - 46)} 10 ${round(y - 48)} 12 ${round(y - 34)}C${round(16 + sway)} ${round(y - 26)} ${round(12 + sway)} ${round(y - 18)} ${round(17 + sway * 2)} ${round(y - 9)}C${round(10 + sway)} ${round(y - 10)} 4 ${round(y - 16)} 4 ${round(y - 22)}C-2 ${round(y - 20)} -8 ${round(y - 26)} -8 ${round(y - 34)}Z`,
    linear(1, 0, 0, 1, '#ffe0ff', '#c87af0/.4', '#5a24a0'),
  );
  const fingers = ([x, yy]) =>
    [-24, 0, 24].map((a) => at(`translate(${round(x)},${round(yy)}) rotate(${a})`, line('M0 0H-3', skin, 0.9))).join('') +
    disc(x, yy, 1.3, skin);
  const head = at(
    `translate(0,${round(y - 32)}) rotate(${round(wave(t, 0.1) * 2.4 - wind * 6 + hurt * 12)})`,
    lit(
      shape(
        'M-7.4 -2C-7.4 -8 -3.6 -10 .6 -10S8 -7.6 7.8 -1.6C7.4 4 3.8 8 -.6 8.2C-4.8 7.4 -7.2 3.4 -7.4 -2Z',
        radial(0.66, 0.28, 0.9, '#fff4ff', skin + '/.5', '#a070c0'),
      ),
    ),
    lit(
      shape(
        'M-8 -2C-8.6 -9 -3 -12.6 2 -11.8C8 -11 10 -5 9 1C7 -3 3 -6 -1 -6.6C-3.6 -6 -6.6 -4.4 -8 -2Z',
        linear(1, 0, 0, 1, '#ffe0ff', '#a04ad8'),
      ),
    ),
    eyes(p, [
      [-4, 0.4, 2, { lid: '#c890e0', tilt: -0.36 }],
      [2, 0.4, 2.2, { lid: '#d8a4ec', tilt: 0.36 }],
    ]),
    line('M-3 5.2Q-1 6.4 1.2 5', '#a02468', 0.9),
    shape(
      'M-8 -9L-10 -17L-5.4 -13.4L-3 -20L.6 -14L3.8 -20.4L5.4 -13.8L10.4 -17L8.8 -8.6Q.4 -12 -8 -9Z',
      linear(0, 0, 0, 1, '#fff6c0', '#f0a83e'),
    ),
    button(-3, -12, 1, '#6fe0ff'),
    button(0.6, -12.4, 1.3, '#ff6ab0'),
    button(4.4, -12, 1, '#6fe0ff'),
  );
  return posed(
    p,
    gate(0, y - 20, 17, 25, p.gate || 0, t) +
      aura(0, y - 18, 26, '#b078ff', 0.25 + cast * 0.4) +
      lit(shards) +
      lit(hair) +
      lit(sleeve(-3, y - 20, ...far, pale(gown, 0.3), dark(gown, 0.3)) + fingers(far)) +
      lit(sheet(t, { top: round(y - 27), hem: y, wide: 11.4, colours: ['#f8d8ff', '#c87af0/.36', gown + '/.7', '#4a1890'] })) +
      lit(
        shape(
          `M-4.6 ${round(y - 25)}Q0 ${round(y - 20)} 5 ${round(y - 25)}L3.4 ${round(y - 14)}Q0 ${round(y - 12)} -3 ${round(y - 14)}Z`,
          linear(0, 0, 0, 1, '#fff4ff', '#d8a8f4'),
        ) + line(`M-6 ${round(y - 13.6)}Q0 ${round(y - 11)} 6.6 ${round(y - 14)}`, '#ffd46a', 1.5),
      ) +
      head +
      lit(sleeve(4, y - 18.6, ...near, pale(gown, 0.45), gown) + fingers(near)) +
      orb(near[0] - 4, near[1] - 2, 2 + cast * 3 + Math.max(0, wind) * 1.4, '#9fd4ff', 0.6 + cast * 0.5),
    20,
  );
}

// The gate's guardian: its own stones, held together by light.
function titan(p) {
  const t = p.ph || 0,
    step = p.step ?? 1,
    w = wave(t) * step,
    wind = p.wind || 0,
    cast = p.cast || 0,
    hurt = p.hurt || 0,
    stone = ['#fff6e4', '#d2beb6/.42', '#5a4878'],
    dim = ['#d6c6ca', '#8e7c94/.45', '#38285e'],
    light = '#7fe8ff';
  // Crystal has grown over him while he guarded; runes still hold him together.
  const crystal = (x, y, size, turn, far) =>
    at(
      `translate(${round(x)},${round(y)}) rotate(${turn}) scale(${size})`,
      shape('M-2.6 0L-3 -6L0 -12L3 -6.6L2.6 0Z', linear(1, 0, 0, 1, ...(far ? ['#b8c8ff', '#5a5cc0', '#2c2470'] : ['#f4ffff', '#6fd0ff/.5', '#4a4cd0']))),
      shape('M-3 -6L-.8 -5.4L-.6 0H-2.6ZM0 -12L-.8 -5.4L-3 -6Z', '#2c2470', 'opacity=".3"'),
    );
  const cluster = (x, y, far) => crystal(x + 3.4, y, 0.74, 34, far) + crystal(x - 3.2, y, 0.62, -24, far) + crystal(x, y, 1.05, 6, far);
  const rune = (d) => line(d, light, 2.4, 'opacity=".3"') + line(d, '#dcfbff', 0.8);
  const rock = (points, c = stone) =>
    shape(
      'M' + points.map((q) => q.map(round).join(' ')).join('L') + 'Z',
      linear(1, 0, 0, 1, ...c),
      `stroke="${c === stone ? '#9c8694' : '#5c4a74'}" stroke-width="1.4" stroke-linejoin="round"`,
    );
  const block = (x, y, a, b, c) =>
    rock(
      [
        [x - a, y - b * 0.6],
        [x - a * 0.5, y - b],
        [x + a * 0.7, y - b * 0.9],
        [x + a, y - b * 0.2],
        [x + a * 0.8, y + b * 0.8],
        [x - a * 0.3, y + b],
        [x - a * 0.9, y + b * 0.5],
      ],
      c,
    );
  const leg = (x, phase, c) => {
    const [fx, fy] = foot(t + phase, 3 * step * (p.gait ?? 1), 2.4 * step);
    return (
      line(P([x, -11], [x + fx * 0.6, -5 + fy]), light, 1.6) +
      block(x + fx * 0.5, -8.4 + fy * 0.6, 4, 3.6, c) +
      block(x + fx - 0.8, -2.9 + fy, 5, 3, c)
    );
  };
  const arm = (x, y, phase, c, near) => {
    const up = Math.max(0, -wind) * 15 + cast * 15 + hurt * 4,
      out = Math.max(0, wind) * 13 - Math.max(0, -wind) * 3,
      fx = x - 9 - out * (near ? 1 : 0.6) + wave(t, phase) * 2 * step,
      fy = y + 13 - up + Math.max(0, wind) * 3;
    return (
      line(P([x, y], [(x + fx) / 2 - 2, (y + fy) / 2 + 1.5], [fx, fy]), light, 1.8) +
      cluster(x + 0.6, y - 2, !near) +
      block(x - 0.6, y, 5, 4.2, c) +
      block((x + fx) / 2 - 2, (y + fy) / 2 + 1.5, 3.8, 3.6, c) +
      block(fx, fy, 6, 5.4, c) +
      [-3, 0, 3].map((d) => line(P([fx - 3.6, fy + d], [fx - 6, fy + d * 1.1]), c[1].slice(0, 7), 2.6)).join('') +
      (near ? rune(P([fx - 1, fy - 2.4], [fx + 1.8, fy], [fx - 1, fy + 2.4])) : '')
    );
  };
  const chest = rock([
      [-11, -28],
      [-6, -33],
      [8, -33],
      [13, -28],
      [11, -17],
      [5, -11],
      [-5, -11],
      [-10, -17],
    ]) + rune('M-6.4 -29.6L-3.4 -27.4M5 -27.6L8.4 -29.6M-7.6 -17.6L-4.8 -18.6M5.4 -18.4L8.2 -17.2M0 -15.6V-13'),
    core = at(
      `translate(0,-22)`,
      disc(0, 0, 5.6, '#2a2060'),
      orb(0, 0, 3.6 + cast * 1.2 + 0.3 * w, light, 0.9 + cast * 0.4),
      shape(star(0, 0, 3, 6, 0.4), '#ffffff'),
    );
  const head = at(
    `translate(-2.6,${round(-36 - Math.abs(w) * 0.4)}) rotate(${round(w * 2 - wind * 6 + hurt * 10)})`,
    lit(
      rock([
        [-7, -4],
        [-3.6, -8.4],
        [5, -8],
        [8, -2],
        [6, 4],
        [-5, 4.6],
        [-7.6, 1],
      ]),
    ),
    lit(crystal(-4.6, -6.4, 0.9, -26) + crystal(5.6, -6, 1.05, 28) + crystal(0.6, -7.4, 0.7, 2)),
    rune('M-1 -5.6L.4 -3.8L1.8 -5.6'),
    eyes(p, [
      [-3.6, -1.6, 1.9, { lid: '#a88e98', tilt: -0.36 }],
      [2.6, -1.6, 2.1, { lid: '#c6b0b0', tilt: 0.36 }],
    ]),
    line('M-4 2.8H3.6', '#2a2060', 1),
  );
  return posed(
    p,
    gate(0, -22, 19, 26, p.gate || 0, t) +
      aura(0, -22, 26, light, 0.2 + cast * 0.35) +
      lit(leg(-4, 0.5, dim)) +
      lit(leg(5, 0, stone)) +
      at(
        `translate(0,${round(-Math.abs(w) * 0.8)}) rotate(${round(w * 1.4)},0,-10)`,
        lit(arm(-8, -28, 0.5, dim, false)),
        lit(chest),
        core,
        head,
        lit(arm(11, -27, 0, stone, true)),
      ),
    20,
  );
}

// A serpent out of the dark between stars.
function dragon(p) {
  const t = p.ph || 0,
    wind = p.wind || 0,
    cast = p.cast || 0,
    hurt = p.hurt || 0,
    c = '#1c6a84',
    belly = '#ffb0a0',
    hit = Math.max(0, wind),
    back = Math.max(0, -wind),
    y0 = -20 - wave(t) * 1.4;
  const body = Array.from({ length: 22 }, (_, i) => {
    const k = i / 21;
    return [
      22 - 27 * k + 4.5 * Math.sin(k * 5.2 + t * TURN) * (1 - k) + back * k * 5 - hit * k * 6 + hurt * k * 3,
      y0 + 15 - 27 * Math.pow(k, 1.4) + 5.4 * Math.sin(k * 6.4 - t * TURN) * (1 - k * 0.8) - back * k * 3 + hit * k * 5,
      1.4 + 4.8 * Math.sin(Math.min(1, k * 1.15) * 1.62),
    ];
  });
  const [hx, hy] = body[21],
    spikes = body
      .filter((_, i) => i > 2 && i % 2 === 0)
      .map(([x, y, r], i) =>
        at(
          `translate(${round(x + r * 0.5)},${round(y - r * 0.7)}) rotate(${round(30 - i * 4)})`,
          shape(`M${round(-r * 0.4)} 0L0 ${round(-r * 1.2)}L${round(r * 0.4)} 0Z`, '#ffd06a'),
        ),
      )
      .join('');
  const wing = (x, y, size, far) =>
    at(
      `translate(${round(x)},${round(y)}) rotate(${round(-10 - wave(t) * 26 + back * 16 - hit * 12 - cast * 10)}) scale(${size})`,
      shape(
        'M0 0C2 -12 10 -22 26 -26C23 -21 24 -18 28 -16C23 -14 22 -10 24 -6C19 -7 16 -4 16 1C12 -2 6 -1 0 4Z',
        linear(0, 1, 1, 0, far ? '#7a2450' : '#b8325c', far ? '#c04a68' : '#ff9a7a'),
      ),
      line(
        'M1 0C6 -10 14 -18 25 -25M3 0C9 -8 16 -12 26 -15.6M4 1C10 -4 16 -6 23 -6',
        far ? '#e08088' : '#ffe0c0',
        0.9,
        'opacity=".7"',
      ),
    );
  const gape = 8 + hit * 24 + cast * 18 + hurt * 14;
  const head = at(
    `translate(${round(hx)},${round(hy)}) rotate(${round(-4 - wind * 10 + hurt * 12 + wave(t, 0.2) * 3)})`,
    at(
      `rotate(${round(-gape * 0.6)},2,2)`,
      lit(shape('M4 0C0 1.4 -8 1 -14 3.4C-12 6.6 -3 8 4 6Z', linear(0, 0, 0, 1, '#6a5ac0', '#2c2470'))),
    ),
    oval(-5, 2, 6, 1.6 + gape * 0.05, '#3a0f4c'),
    lit(
      shape(
        'M8 3C9 -6 4 -10 -2 -9.6C-5 -9.4 -6 -6.4 -9 -5.4C-13 -4.4 -16.6 -3.4 -16.4 0C-16 2.4 -12 2.2 -9 2C-4 1.8 2 4 8 3Z',
        radial(0.66, 0.2, 0.95, '#b8fff0', '#3fa8b4/.4', '#175a78'),
      ),
    ),
    shape('M-13.4 1.8l.9 2.4l1.2 -2.4zM-9 1.8l.9 2.2l1.2 -2.2z', '#fff6e8'),
    lit(
      shape(
        'M2 -8.6C4 -14 9 -17 16 -17C13 -14.4 11 -11 8 -6.4ZM-1.4 -9.4C-1 -14 2 -17.6 6.6 -19.6C5 -16 4.6 -12.6 3 -9Z',
        linear(0, 1, 1, 0, '#c08a6c', '#fff4d8'),
      ),
    ),
    eyes(p, [[-3.6, -4.6, 2.5, { lid: '#2a8498', tilt: -0.3, look: -0.3 }]]),
    disc(-14.4, -1.6, 0.6, '#2a2060'),
    line(`M-13 -2Q-18 ${round(-6 + wave(t, 0.1) * 2)} -22 ${round(-3 + wave(t, 0.3) * 3)}`, '#8fe8ff', 0.8),
  );
  const breath =
    cast > 0.05 || hit > 0.5
      ? at(`translate(${round(hx - 17)},${round(hy + 4)})`, orb(0, 0, 1.8 + cast * 3 + hit, '#b078ff', Math.max(cast, hit * 0.8)))
      : '';
  const [wx, wy] = body[13],
    motes = [0, 1, 2, 3, 4]
      .map((i) =>
        shape(
          star(-14 + i * 8 + wave(t, i * 0.2) * 2, y0 - 14 + (i % 3) * 13 + wave(t, i * 0.3) * 2, 1, 4, 0.3),
          '#d8ecff',
          'opacity=".8"',
        ),
      )
      .join('');
  return posed(
    p,
    gate(0, -22, 19, 26, p.gate || 0, t) +
      aura(2, y0, 26, '#7a5cff', 0.24 + cast * 0.3) +
      motes +
      lit(wing(wx + 1, wy - 2, 0.82, true)) +
      lit(spikes) +
      lit(chain(body, c, belly)) +
      lit(wing(wx + 3, wy, 1, false)) +
      head +
      breath,
    20,
  );
}

// Steps out of the opening gate, and back into it.
const SPAWN = {
  fps: 12,
  frames: [0.25, 0.6, 0.9, 1, 1, 1, 0.9, 0.7, 0.4, 0.15].map((gateOpen, i) => ({
    gate: gateOpen,
    grow: [0, 0, 0.15, 0.45, 0.8, 1.1, 1.04, 0.97, 1, 1][i],
    ph: i / 12,
  })),
};
const WARPOUT = { fps: 12, frames: [...SPAWN.frames].reverse() }; // the same drawings

// A body that grows out of the gate while the gate itself keeps its size.
const arriving = (draw) => (p) => {
  if (p.grow === undefined) return draw(p);
  const behind = gate(0, -22, 18, 26, p.gate, p.ph);
  return p.grow
    ? behind +
        at(
          `translate(0,${round(-20 * (1 - Math.min(1, p.grow)))}) scale(${round(p.grow)})`,
          `<g opacity="${round(Math.min(1, p.grow * 1.4))}">${draw({ ...p, gate: 0, grow: undefined })}</g>`,
        )
    : behind;
};

const clips = (death, k = 0.5) => ({
  ...calmer({ ...CLIPS, cast: CAST, death }, k),
  idle: { fps: 10, loop: true, frames: Array.from({ length: 12 }, (_, i) => ({ ph: i / 12, step: 0 })) },
  spawn: SPAWN,
  warpout: WARPOUT,
});

const WORLD_BOSSES = {
  gatequeen: { draw: arriving(queen), flies: true, body: [30, 52], boss: true, clips: clips(VANISH) },
  gatetitan: { draw: arriving(titan), body: [36, 46], boss: true, clips: marching(clips(TOPPLE), 0.4, 8) },
  voiddragon: { draw: arriving(dragon), flies: true, body: [44, 46], boss: true, clips: clips(VANISH) },
};

module.exports = { WORLD_BOSSES, gate };
