// Shapes, gradients and pictures as SVG text. A gradient or filter is asked for where it is used and gives back
// its "url(#…)"; picture() later collects exactly those definitions that its body names. So figures are plain
// texts that can be kept, moved and drawn together without anyone carrying definitions around.
'use strict';
const { createHash } = require('crypto');
const { mix } = require('./colour');
const { fitFilters } = require('./fit');

const round = (v) => Math.round(v * 100) / 100;

// ---- definitions
const definitions = new Map(); // id → text
const known = new Map(); // what was asked for → url(#id)

// Names come from the content: the same recipe always writes the same text, so the baker can tell what changed.
const nameFor = (kind, text) => kind + createHash('md5').update(text).digest('base64url').slice(0, 10);

function define(kind, key, make) {
  const name = kind + '|' + key;
  if (!known.has(name)) {
    const id = nameFor(kind, name);
    definitions.set(id, make(id));
    known.set(name, `url(#${id})`);
  }
  return known.get(name);
}

// Takes over a ready definition, such as a gradient of a picture package.
function adopt(id, text) {
  definitions.set(id, text);
}

const REFERENCE = /url\(#([^)]+)\)|href="#([^"]+)"/g;

function definitionsFor(body, own) {
  const found = new Map();
  const search = (text) => {
    for (const m of text.matchAll(REFERENCE)) {
      const id = m[1] || m[2];
      if (found.has(id) || own.has(id) || !definitions.has(id)) continue;
      found.set(id, definitions.get(id));
      search(definitions.get(id));
    }
  };
  search(body);
  return [...found.values()].join('');
}

// A stop is "#rrggbb", with "@opacity" and "/place" where wanted: "#ffcf86@.5/.4".
function stops(list) {
  return list
    .map((stop, i) => {
      const [paint, place] = String(stop).split('/');
      const [colour, opacity] = paint.split('@');
      return `<stop offset="${place ?? i / (list.length - 1)}" stop-color="${colour}"${opacity ? ` stop-opacity="${opacity}"` : ''}/>`;
    })
    .join('');
}

// Gradient along a line in the shape's own box (0..1).
function linear(x1, y1, x2, y2, ...list) {
  return define(
    'ln',
    [x1, y1, x2, y2, ...list],
    (id) => `<linearGradient id="${id}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">${stops(list)}</linearGradient>`,
  );
}

// The same in the units of the drawing: for strokes, whose box can be flat.
function linearAt(x1, y1, x2, y2, ...list) {
  return define(
    'lu',
    [x1, y1, x2, y2, ...list],
    (id) =>
      `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">${stops(list)}</linearGradient>`,
  );
}

function radial(cx, cy, r, ...list) {
  return define(
    'rd',
    [cx, cy, r, ...list],
    (id) => `<radialGradient id="${id}" cx="${cx}" cy="${cy}" r="${r}">${stops(list)}</radialGradient>`,
  );
}

// The same in the units of the drawing: for rays that fade with their distance from (x, y).
function radialAt(x, y, r, ...list) {
  return define('ru', [x, y, r, ...list], (id) =>
    `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="${x}" cy="${y}" r="${r}">${stops(list)}</radialGradient>`);
}

// Soft glow that fades to nothing at its edge.
const glow = (colour, strength = 0.8) =>
  radial(0.5, 0.5, 0.5, `${colour}@${strength}`, `${colour}@${round(strength * 0.4)}/.42`, `${colour}@0`);

// The fill of anything round: highlight at the upper right, cool shade at the lower left.
function ball(colour, o = {}) {
  return radial(
    0.66,
    0.28,
    0.85,
    o.light || mix(colour, '#fff2d0', 0.45),
    `${colour}/.45`,
    o.shade || mix(colour, '#3a1650', 0.5),
  );
}

function blur(size) {
  return define(
    'bl',
    size,
    (id) =>
      `<filter id="${id}" x="-50%" y="-50%" width="200%" height="200%" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="${size}"/></filter>`,
  );
}

// ---- shapes; "more" is further attributes as text
const shape = (d, fill, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`;
const disc = (x, y, r, fill, more = '') => `<circle cx="${round(x)}" cy="${round(y)}" r="${round(r)}" fill="${fill}" ${more}/>`;
const oval = (x, y, rx, ry, fill, more = '') =>
  `<ellipse cx="${round(x)}" cy="${round(y)}" rx="${round(rx)}" ry="${round(ry)}" fill="${fill}" ${more}/>`;
const box = (x, y, w, h, r, fill, more = '') =>
  `<rect x="${round(x)}" y="${round(y)}" width="${round(w)}" height="${round(h)}" rx="${round(r)}" fill="${fill}" ${more}/>`;
const line = (d, colour, width, more = '') =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${round(width)}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`;
const at = (transform, ...parts) => `<g transform="${transform}">${parts.join('')}</g>`;
const through = (filter, ...parts) => `<g filter="${filter}">${parts.join('')}</g>`;
const faint = (opacity, ...parts) => `<g opacity="${round(opacity)}">${parts.join('')}</g>`;

const polygon = (points, fill, more = '') =>
  `<polygon points="${points.map((p) => p.map(round).join()).join(' ')}" fill="${fill}" ${more}/>`;

// Smooth curve through points, closed or open.
function curve(points, closed = true, tension = 0.5) {
  const n = points.length,
    k = tension / 3;
  const p = (i) => (closed ? points[(i + n) % n] : points[Math.max(0, Math.min(n - 1, i))]);
  let d = `M${p(0).map(round).join(' ')}`;
  for (let i = 0; i < (closed ? n : n - 1); i++) {
    const [a, b, c, e] = [p(i - 1), p(i), p(i + 1), p(i + 2)];
    d +=
      'C' +
      [b[0] + (c[0] - a[0]) * k, b[1] + (c[1] - a[1]) * k, c[0] - (e[0] - b[0]) * k, c[1] - (e[1] - b[1]) * k, c[0], c[1]]
        .map(round)
        .join(' ');
  }
  return closed ? d + 'Z' : d;
}

function star(x, y, r, points = 5, inner = 0.5, turn = -90) {
  let d = '';
  for (let i = 0; i < points * 2; i++) {
    const a = (turn * Math.PI) / 180 + (i * Math.PI) / points,
      q = i % 2 ? r * inner : r;
    d += (i ? 'L' : 'M') + round(x + Math.cos(a) * q) + ' ' + round(y + Math.sin(a) * q);
  }
  return d + 'Z';
}

// Even, repeatable chance: the same seed bakes the same picture.
function chance(seed) {
  let s = (seed * 2654435761) >>> 0 || 1;
  return (low = 1, high) => {
    s ^= s << 13;
    s >>>= 0;
    s ^= s >>> 17;
    s ^= s << 5;
    s >>>= 0;
    const t = s / 4294967296;
    return high === undefined ? t * low : low + t * (high - low);
  };
}

const isFilter = (id) => {
  const text = definitions.get(id);
  return text && text.startsWith('<filter') ? text : null;
};

// The same filter for another region.
function withRegion(id, text, region) {
  const fitted = nameFor('ft', id + region);
  if (!definitions.has(fitted)) {
    const [x, y, width, height] = region.map(round),
      more = text.slice(0, text.indexOf('>')).match(/color-interpolation-filters="\w+"/);
    definitions.set(
      fitted,
      `<filter id="${fitted}" filterUnits="userSpaceOnUse" x="${x}" y="${y}" width="${width}" height="${height}" ${more ? more[0] : ''}>${text.slice(text.indexOf('>') + 1)}`,
    );
  }
  return fitted;
}

// A whole picture. view: [x, y, w, h] in drawing units; width and height in pixels.
function picture(width, height, drawing, view = [0, 0, width, height]) {
  // What a drawing defines itself counts, whoever else has used the same name before: its text must not depend on that.
  const own = new Set([...drawing.matchAll(/ id="([^"]+)"/g)].map((m) => m[1])), lookup = (id) => (own.has(id) ? null : isFilter(id));
  const body = fitFilters(drawing, width / view[2], lookup, withRegion);
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width}" height="${height}" ` +
    `viewBox="${view.join(' ')}"><defs>${definitionsFor(body, own)}</defs>${body}</svg>`
  );
}

module.exports = {
  round,
  nameFor,
  define,
  adopt,
  linear,
  linearAt,
  radial,
  radialAt,
  glow,
  ball,
  blur,
  shape,
  disc,
  oval,
  box,
  line,
  at,
  through,
  faint,
  polygon,
  curve,
  star,
  chance,
  picture,
};
