// Ground of the battle stages: steps at the far and near bank, clouds, hills, props with their shadows, sand bags.
'use strict';
const {
  piece,
  mix,
  linear,
  radial,
  fluent,
  clay,
  line,
  shape,
  oval,
  disc,
  box,
  blur,
  at,
  faint,
  through,
  round,
  chance,
  ramp,
  lightness,
  channels,
  polygon,
} = require('../kit');
const { sizeAt } = require('./stone');

const W = 1280,
  H = 720,
  SIDE = 200; // what wide windows show beside the picture, on each side
const FROM = -60 - SIDE,
  TO = W + 60 + SIDE;

// A long line that rises and falls a little.
function wave(y, amplitude, seed, steps = 12) {
  const r = chance(seed),
    beyond = chance(seed + 500),
    step = 1400 / steps,
    points = Array.from({ length: steps + 1 }, (_, i) => [-60 + step * i, y + r(-amplitude, amplitude)]);
  while (points[0][0] > FROM) points.unshift([points[0][0] - step, y + beyond(-amplitude, amplitude)]);
  while (points.at(-1)[0] < TO) points.push([points.at(-1)[0] + step, y + beyond(-amplitude, amplitude)]);
  return points.slice(1).reduce(
    (d, [x, yy], i) => {
      const [px, py] = points[i],
        middle = round((px + x) / 2);
      return `${d}C${middle} ${round(py)} ${middle} ${round(yy)} ${round(x)} ${round(yy)}`;
    },
    `M${points[0].map(round).join(' ')}`,
  );
}

// The far edge of the field: its face in shade under a lit lip.
function farStep(y, height, c, st, { seed = 12, amplitude = 4 } = {}) {
  const d = wave(y, amplitude, seed);
  const layers = Array.from({ length: height }, (_, i) =>
    line(d, mix(c.face1, c.face0, i / height), 2.4, `transform="translate(0,${height - i})"`),
  ).join('');
  return (
    at(
      `translate(0,${height + 3})`,
      line(d, st.shadow, height * 1.1, `opacity=".28" filter="${blur(4)}" transform="translate(-8,5)"`),
    ) +
    layers +
    line(d, c.lip, 3.4) +
    line(d, c.shine, 1.3, 'opacity=".9" transform="translate(0,-1)"')
  );
}

// The near bank: dark, with one lit edge; the run's controls lie on it.
const nearStep = (y, c, { seed = 23, amplitude = 8 } = {}) => {
  const d = wave(y, amplitude, seed, 9);
  return through(
    blur(1.3),
    shape(`${d}V${H + 60}H${FROM - 200}Z`, linear(0, 0, 0, 1, c.top0, c.top1 + '/.5', c.top2)),
    line(d, c.shine, 2.6, 'opacity=".75"'),
  );
};

const cloud = (x, y, s, colours, opacity) =>
  at(
    `translate(${x},${y}) scale(${s})`,
    faint(
      opacity,
      through(
        blur(1.7),
        oval(0, 0, 60, 9, colours[1]),
        oval(-18, -7, 24, 11, colours[1]),
        oval(14, -10, 30, 15, colours[0]),
        oval(40, -3, 20, 8, colours[1]),
        oval(0, 5, 56, 5, colours[2], 'opacity=".6"'),
      ),
    ),
  );

const haze = (y, height, colour, strength) =>
  box(FROM, y, TO - FROM, height, 0, linear(0, 0, 0, 1, `${colour}@0`, `${colour}@${strength}`));

// Long soft patches of light and shade, flat as seen from above.
const patches = (list) =>
  through(blur(12), ...list.map(([x, y, rx, ry, colour, opacity]) => oval(x, y, rx, ry, colour, `opacity="${opacity}"`)));

function pebbles(seed, colours, shadow, n = 34, [from, to] = [400, 1270]) {
  const r = chance(seed);
  return Array.from({ length: n }, (_, i) => {
    const y = 262 + r() * 310,
      x = r(from, to),
      k = sizeAt(y) * r(0.6, 1.5);
    return (
      oval(x - 2 * k, y + 1.2 * k, 5 * k, 1.6 * k, shadow, 'opacity=".3"') +
      oval(
        x,
        y - k,
        3.4 * k,
        2.3 * k,
        radial(
          0.66,
          0.28,
          0.85,
          mix(colours[i % colours.length], '#fff2d0', 0.45),
          colours[i % colours.length],
          mix(colours[i % colours.length], '#3a1650', 0.45),
        ),
      )
    );
  }).join('');
}

// Shadows of props: a dark spot and a long soft one away from the light.
const shadows = (st, list) =>
  through(
    blur(2.2),
    ...list.map(
      ([x, y, w]) =>
        shape(
          `M${x + w * 0.3} ${y}L${x - w * 0.2} ${y + 3}L${x - w * 1.7} ${y + w * 0.42}L${x - w * 1.9} ${y + w * 0.26}Z`,
          st.shadow,
          'opacity=".32"',
        ) + oval(x, y, w * 0.6, w * 0.12, st.shadow, 'opacity=".5"'),
    ),
  );

// A picture of the set standing on the ground at x, y. o: ramp (colours for all of it), night (a map of colours), flip.
function prop(name, x, y, s, st, o = {}) {
  let figure = fluent(name);
  if (o.ramp)
    figure = figure.paint(
      figure.parts.map((_, i) => i),
      o.ramp,
    );
  if (o.map) figure = figure.map(o.map);
  return piece(
    `translate(${x},${y}) scale(${o.flip ? -s : s},${s}) translate(-16,-30)`,
    through(clay(o.clay || 1.1, st.light), figure.draw()),
  );
}

// Walls of a house go to the night's colours, its blue panes become lamp light, strong colours stay, dimmed.
function lampLit(stops, { accent = '#2a1a60', dim = 0.42 } = {}) {
  const dusk = ramp(stops);
  return (colour) => {
    const [r, g, b] = channels(colour),
      high = Math.max(r, g, b),
      low = Math.min(r, g, b),
      saturation = high ? (high - low) / high : 0;
    if (saturation > 0.45 && b > 200 && g > 110) return mix('#ffb85a', '#fff0b0', lightness(colour));
    if (saturation > 0.5 && r > b + 40) return mix(mix(colour, accent, dim), '#000030', 0.1);
    return dusk(Math.pow(lightness(colour), 1.15));
  };
}

function bags(x, y, s, colour, st, rows = [3, 2]) {
  const sacks = rows.flatMap((n, r) =>
    Array.from({ length: n }, (_, i) => {
      const bx = x + (i - (n - 1) / 2) * 25 * s,
        by = y - r * 12 * s - 5 * s;
      return (
        box(
          bx - 14 * s,
          by - 7 * s,
          28 * s,
          15 * s,
          7 * s,
          i % 2 ? colour : mix(colour, '#7a4a50', 0.1),
          `filter="${clay(3, st.light)}"`,
        ) + line(`M${round(bx - 9 * s)} ${round(by - 4 * s)}v${7 * s}`, '#8a5a50', 1, 'opacity=".4"')
      );
    }),
  );
  return oval(x, y + 3, rows[0] * 15 * s, 7 * s, st.shadow, `opacity=".35" filter="${blur(2.4)}"`) + sacks.join('');
}

// Boxes with windows: the town's far rows.
function towers(y, heights, widths, c, windows, seed, awake, [from, to] = [-30, 1310]) {
  const r = chance(seed);
  let s = '';
  for (let x = from; x < to;) {
    const w = r(...widths),
      h = r(...heights),
      nx = Math.max(2, Math.round(w / 15)),
      gap = w / (nx + 0.5);
    s +=
      box(x, y - h, w, h + 10, w * 0.07, linear(0, 0, 1, 0, c[0], c[1] + '/.6', c[2] + '/.9', c[2])) +
      line(`M${round(x + w * 0.08)} ${round(y - h + 1)}H${round(x + w * 0.93)}`, mix(c[2], '#ffffff', 0.45), 1.6, 'opacity=".7"');
    s +=
      r() < 0.5
        ? box(x + w * 0.2, y - h - w * 0.14, w * 0.3, w * 0.16, 2, c[1])
        : line(`M${round(x + w * 0.7)} ${round(y - h)}v${-round(w * 0.4)}`, c[1], 1.8) +
          disc(x + w * 0.7, y - h - w * 0.4, 1.8, '#ff6f7d');
    for (let i = 0; i < nx; i++) {
      for (let j = 0; j < Math.floor(h / 17); j++) {
        const on = r() < awake;
        s += box(
          x + gap * (i + 0.4),
          y - h + 8 + j * 17,
          gap * 0.62,
          8.5,
          1.6,
          on ? (r() < 0.8 ? windows : '#ff9db0') : c[0],
          `opacity="${on ? 1 : 0.6}"`,
        );
      }
    }
    x += w * r(0.92, 1.15);
  }
  return s;
}

function stars(seed, n, colour = '#eaf0ff') {
  const row = (r, count, from, to) =>
    Array.from({ length: count }, () => {
      const y = Math.pow(r(), 1.6) * 150;
      return disc(r(from, to), y, r(0.5, 1.5), colour, `opacity="${round(r(0.25, 0.9) * (1 - y / 170))}"`);
    }).join('');
  const beside = Math.round((n * SIDE) / W);
  return row(chance(seed), n, 0, W) + row(chance(seed + 500), beside, -SIDE, 0) + row(chance(seed + 501), beside, W, W + SIDE);
}

const moon = (colour = '#eef0ff', edge = '#c3cdf5', ray = '#9fb2f0') =>
  disc(1010, 74, 330, radial(0.5, 0.5, 0.5, `${colour}@.6`, `${ray}@.22/.3`, `${ray}@0`)) +
  disc(1010, 74, 36, radial(0.6, 0.35, 0.75, '#ffffff', colour + '/.6', edge)) +
  [
    [1000, 66, 6],
    [1020, 84, 8],
    [1019, 60, 3.6],
  ]
    .map(([x, y, r]) => disc(x, y, r, edge, 'opacity=".75"'))
    .join('');

// A street lamp and the warm ground under it.
const lamp = (x, y, h, dir, c) =>
  line(`M${x} ${y}V${y - h}Q${x} ${y - h - 16} ${x + dir * 16} ${y - h - 16}H${x + dir * 24}`, c[0], 5) +
  line(`M${x + 1.2} ${y}V${y - h}`, c[1], 1.3) +
  disc(x + dir * 28, y - h - 12, 44, radial(0.5, 0.5, 0.5, '#ffe0a0@.8', '#ffc873@.25/.4', '#ffc873@0')) +
  oval(x + dir * 28, y - h - 11.5, 10, 4.4, '#fff3cd') +
  shape(`M${x + dir * 28 - 13} ${y - h - 12}Q${x + dir * 28} ${y - h - 27} ${x + dir * 28 + 13} ${y - h - 12}Z`, c[2] || c[0]);
const pool = (x, y, rx, ry, strength = 0.5, colours = ['#f3bd8c', '#d294a0', '#9a78b8']) =>
  oval(
    x,
    y,
    rx,
    ry,
    radial(0.5, 0.5, 0.5, `${colours[0]}@${strength}`, `${colours[1]}@${round(strength * 0.55)}/.45`, `${colours[2]}@0`),
  );

module.exports = {
  W,
  H,
  SIDE,
  FROM,
  TO,
  wave,
  farStep,
  nearStep,
  cloud,
  haze,
  patches,
  pebbles,
  shadows,
  prop,
  lampLit,
  bags,
  towers,
  stars,
  moon,
  lamp,
  pool,
  polygon,
};
