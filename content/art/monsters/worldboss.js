// The three world bosses that step out of the gate, and the gate itself.
'use strict';
const { line, shape, disc, linear, radial, at, round, star, TURN } = require('../kit');
const { lit, wave, P, foot, aura, orb, CLIPS, CAST, VANISH, TOPPLE, walk, calmer, posed } = require('./body');
const { eyes } = require('./insects');
const { dragon } = require('./dragon');
const { queen } = require('./queen');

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
      lifted = near ? 0 : Math.max(0, wind),         // beside his head: the lightning leaves from there
      fx = x - 9 - out * (near ? 1 : 0) + lifted * 3 + wave(t, phase) * 2 * step,
      fy = y + 13 - up + Math.max(0, wind) * 3 - lifted * 25;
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
  gatequeen: { draw: arriving(queen), flies: true, body: [44, 52], boss: true, clips: clips(VANISH, 0.2) },  // she commands, upright
  // His stones hang apart: a long shadow of them would lie about like rags.
  gatetitan: { draw: arriving(titan), flies: true, body: [44, 46], boss: true, clips: { ...clips(TOPPLE, 0.25), walk: walk(8, 6, 0.4) } },
  voiddragon: { draw: arriving(dragon), flies: true, body: [60, 46], boss: true, clips: clips(VANISH) },
};

module.exports = { WORLD_BOSSES, gate };
