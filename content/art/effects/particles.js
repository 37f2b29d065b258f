// The small things that effects are made of, and how they move. An effect is a function of its time t (0 … 1) that
// draws into a cell; `sequence` and `sheet` turn it into files.
'use strict';
const {
  TURN,
  at,
  chance,
  clay,
  disc,
  glow,
  line,
  linear,
  mix,
  oval,
  picture,
  radial,
  round,
  shape,
  blank,
  layer,
  star,
  through,
} = require('../kit');

const clamp = (v, low = 0, high = 1) => Math.max(low, Math.min(high, v));
const out = (t) => 1 - Math.pow(1 - clamp(t), 3); // fast, then slow
const span = (t, from, to) => clamp((t - from) / (to - from)); // the part of t between two times
const swell = (t) => Math.sin(clamp(t) * Math.PI); // there and back
const faded = (opacity, ...parts) => (opacity > 0.02 ? `<g opacity="${round(clamp(opacity))}">${parts.join('')}</g>` : '');
const place = (x, y, turn, scale, ...parts) =>
  at(`translate(${round(x)},${round(y)}) rotate(${round(turn)}) scale(${round(scale)})`, ...parts);

const FIRE = ['#ff6a2a', '#ffb03a', '#fff3b0'];

// A lick of flame, tip up, its foot on (x, y).
function flame(x, y, height, sway = 0, [outer, middle, inner] = FIRE) {
  const tongue = (w, h, c) =>
    shape(
      `M0 0C${-w} 0 ${-w * 1.15} ${-h * 0.36} ${-w * 0.66} ${-h * 0.56}C${-w * 0.3} ${-h * 0.7} ${sway * 0.4 - w * 0.2} ${-h * 0.8} ${sway} ${-h}C${sway * 0.7 + w * 0.4} ${-h * 0.78} ${w * 1.2} ${-h * 0.5} ${w} ${-h * 0.26}C${w * 0.9} ${-h * 0.06} ${w * 0.5} 0 0 0Z`.replace(
        /-?\d+\.\d+/g,
        (v) => round(+v),
      ),
      c,
    );
  const w = height * 0.3;
  return at(
    `translate(${round(x)},${round(y)})`,
    tongue(w, height, linear(0.5, 0, 0.5, 1, mix(outer, '#d8304a', 0.35), outer)),
    tongue(w * 0.66, height * 0.7, middle),
    tongue(w * 0.36, height * 0.42, inner),
  );
}

const puff = (x, y, r, colour, opacity = 1) =>
  r > 0.4 && opacity > 0.02
    ? disc(
        x,
        y,
        r,
        radial(0.64, 0.3, 0.85, mix(colour, '#ffffff', 0.4), colour + '/.5', mix(colour, '#3a1650', 0.42)),
        `opacity="${round(opacity)}"`,
      )
    : '';
// Lumps [x, y, size] that melt into one cloud, each colour smaller and more to the upper right than the one before.
const cloud = (lumps, colours, size = 3, light = {}) =>
  through(
    clay(size, light),
    colours
      .map((colour, i) =>
        lumps
          .filter(([, , r]) => r * (1 - 0.24 * i) > 0.6)
          .map(([x, y, r]) => disc(x + r * 0.1 * i, y - r * 0.14 * i, r * (1 - 0.24 * i), colour))
          .join(''),
      )
      .join(''),
  );
const spark = (x, y, r, colour, core = '#ffffff') =>
  r > 0.5 ? shape(star(x, y, r, 4, 0.26, 0), colour) + disc(x, y, r * 0.24, core) : '';
const halo = (x, y, r, colour, strength = 0.8) =>
  r > 1 && strength > 0.02 ? disc(x, y, r, glow(colour, round(clamp(strength)))) : '';
const streak = (x, y, turn, length, width, colour) =>
  length > 1
    ? place(
        x,
        y,
        turn,
        1,
        shape(
          `M${round(-length)} 0Q${round(-length * 0.3)} ${round(-width / 2)} 0 ${round(-width / 2)}A${round(width / 2)} ${round(width / 2)} 0 0 1 0 ${round(width / 2)}Q${round(-length * 0.3)} ${round(width / 2)} ${round(-length)} 0Z`,
          colour,
        ),
      )
    : '';
const ring = (x, y, rx, ry, colour, width, opacity = 1) =>
  width > 0.3 && opacity > 0.02
    ? `<ellipse cx="${round(x)}" cy="${round(y)}" rx="${round(rx)}" ry="${round(ry)}" fill="none" stroke="${colour}" stroke-width="${round(width)}" opacity="${round(clamp(opacity))}"/>`
    : '';

// Part of an ellipse as an open path, angles in turns.
function arc(x, y, rx, ry, from, length) {
  const steps = Math.max(4, Math.ceil(Math.abs(length) * 24));
  return (
    'M' +
    Array.from({ length: steps + 1 }, (_, i) => {
      const a = (from + (length * i) / steps) * TURN;
      return `${round(x + Math.cos(a) * rx)} ${round(y + Math.sin(a) * ry)}`;
    }).join('L')
  );
}

// Things thrown from a point: draws each at its place on the way. o: speed and turn ranges, gravity.
function burst(seed, n, t, draw, { reach = [40, 100], from = 0, to = 360, gravity = 0 } = {}) {
  const r = chance(seed);
  return Array.from({ length: n }, (_, i) => {
    const turn = from + ((to - from) * (i + r(0.1, 0.9))) / n,
      far = r(...reach) * out(t),
      size = r(0.6, 1.1),
      a = (turn * Math.PI) / 180;
    return draw(Math.cos(a) * far, Math.sin(a) * far + gravity * t * t, size, turn, i);
  }).join('');
}

// A crooked line of lightning between two points; another seed, another shape.
function bolt(x0, y0, x1, y1, seed, jag = 22, steps = 11) {
  const r = chance(seed),
    dx = x1 - x0,
    dy = y1 - y0,
    l = Math.hypot(dx, dy);
  const points = Array.from({ length: steps + 1 }, (_, i) => {
    const k = i / steps,
      off = i % steps ? r(-jag, jag) : 0;
    return [x0 + dx * k - (dy / l) * off, y0 + dy * k + (dx / l) * off];
  });
  return 'M' + points.map((p) => p.map(round).join(' ')).join('L');
}
const lightning = (d, width, colours = ['#4f7dff', '#a8d8ff', '#ffffff']) =>
  line(d, colours[0], width * 2.6, 'opacity=".35"') + line(d, colours[1], width) + line(d, colours[2], width * 0.42);

// ---- files
const SMALL = { colours: 160 }; // soft light needs few colours, and there are hundreds of frames

// name with %02d; view: [x, y, w, h] of the drawing; scale: pixels for its units. One more than the last frame is the
// first again, so that a loop closes when draw() does.
const sequence = (name, n, view, draw, { scale = 1, first = 0 } = {}) =>
  Array.from({ length: n }, (_, i) => ({
    file: name.replace('%02d', String(i + first).padStart(2, '0')).replace('%d', i + first),
    encode: SMALL,
    draw: () => picture(Math.round(view[2] * scale), Math.round(view[3] * scale), draw(i / n, i), view),
  }));

const single = (file, view, svg, scale = 1) => ({
  file,
  draw: () => picture(Math.round(view[2] * scale), Math.round(view[3] * scale), svg(), view),
});

// A sheet of equal cells, row by row.
const sheet = (file, n, columns, view, draw, scale = 1) => ({
  file,
  encode: { colours: 255 },
  draw: () => {
    const [w, h] = [view[2], view[3]].map((v) => Math.round(v * scale)),
      cells = Array.from({ length: n }, (_, i) => ({
        over: layer(picture(w, h, draw(i / n, i), view)),
        left: (i % columns) * w,
        top: Math.floor(i / columns) * h,
      }));
    return blank(columns * w, Math.ceil(n / columns) * h).composite(cells);
  },
});

module.exports = {
  clamp,
  out,
  span,
  swell,
  faded,
  place,
  FIRE,
  flame,
  puff,
  cloud,
  spark,
  halo,
  streak,
  ring,
  arc,
  burst,
  bolt,
  lightning,
  sequence,
  single,
  sheet,
  oval,
};
