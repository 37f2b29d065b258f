// Filters cost by the area they are told to cover. This finds out how far each filtered group of a picture really
// reaches, strokes and blurs included, and gives its filter exactly that region: baking gets several times faster, and
// no stroke is cut off. picture() does it for every drawing, so recipes need not think of regions at all.
'use strict';
const { svgPathBbox } = require('svg-path-bbox');

const TAG = /<(\/?)([\w:]+)((?:\s+[\w:-]+="[^"]*")*)\s*(\/?)>/g,
  ATTRIBUTE = /([\w:-]+)="([^"]*)"/g;
const UNSEEN = new Set(['defs', 'clipPath', 'mask', 'linearGradient', 'radialGradient', 'filter', 'pattern']),
  UNKNOWN = new Set(['text', 'tspan', 'use']);

const multiply = ([a, b, c, d, e, f], [g, h, i, j, k, l]) => [
  a * g + c * h,
  b * g + d * h,
  a * i + c * j,
  b * i + d * j,
  a * k + c * l + e,
  b * k + d * l + f,
];
function invert([a, b, c, d, e, f]) {
  const area = a * d - b * c || 1e-9;
  return [d / area, -b / area, -c / area, a / area, (c * f - d * e) / area, (b * e - a * f) / area];
}

function matrixOf(text) {
  let m = [1, 0, 0, 1, 0, 0];
  for (const [, kind, list] of text.matchAll(/(\w+)\(([^)]*)\)/g)) {
    const v = list
        .split(/[\s,]+/)
        .filter(Boolean)
        .map(Number),
      [x, y = 0] = v;
    if (kind === 'translate') m = multiply(m, [1, 0, 0, 1, x, y]);
    else if (kind === 'scale') m = multiply(m, [x, 0, 0, v.length > 1 ? y : x, 0, 0]);
    else if (kind === 'matrix') m = multiply(m, v);
    else if (kind === 'rotate') {
      const c = Math.cos((x * Math.PI) / 180),
        s = Math.sin((x * Math.PI) / 180),
        py = v[2] || 0;
      m = multiply(m, [c, s, -s, c, y - c * y + s * py, py - s * y - c * py]);
    }
  }
  return m;
}

const pathBoxes = new Map();
function pathBox(d) {
  if (!pathBoxes.has(d)) {
    if (pathBoxes.size > 20000) pathBoxes.clear();
    pathBoxes.set(d, svgPathBbox(d));
  }
  return pathBoxes.get(d);
}

// The corners of one element in its own units, half its stroke further out; null for what draws nothing.
function boxOf(name, a) {
  const n = (key) => +(a[key] || 0);
  const bounds = {
    path: () => pathBox(a.d),
    circle: () => [n('cx') - n('r'), n('cy') - n('r'), n('cx') + n('r'), n('cy') + n('r')],
    ellipse: () => [n('cx') - n('rx'), n('cy') - n('ry'), n('cx') + n('rx'), n('cy') + n('ry')],
    rect: () => [n('x'), n('y'), n('x') + n('width'), n('y') + n('height')],
    image: () => [n('x'), n('y'), n('x') + n('width'), n('y') + n('height')],
    polygon: () => {
      const p = a.points.split(/[\s,]+/).map(Number),
        x = p.filter((_, i) => i % 2 === 0),
        y = p.filter((_, i) => i % 2);
      return [Math.min(...x), Math.min(...y), Math.max(...x), Math.max(...y)];
    },
  }[name];
  if (!bounds) return null;
  // Strokes may be set on a group around the shape; sharp corners reach out further than half the width.
  const box = bounds(),
    half =
      a.stroke && a.stroke !== 'none'
        ? +(a['stroke-width'] || 1) * (a['stroke-linejoin'] === 'round' || name !== 'path' ? 0.5 : 1.2)
        : 0;
  return [box[0] - half, box[1] - half, box[2] + half, box[3] + half];
}

// How far a filter paints beyond its shape. The toy light stays inside.
const spreads = new Map();
function spreadOf(definition) {
  if (!spreads.has(definition)) {
    const sum = (key, k) =>
      [...definition.matchAll(new RegExp(`${key}="(-?[\\d.]+)"`, 'g'))].reduce((s, m) => s + Math.abs(+m[1]) * k, 0);
    spreads.set(
      definition,
      /operator="atop"[^>]*\/><\/filter>$/.test(definition)
        ? 0
        : sum('stdDeviation', 3) + Math.max(sum('dx', 1), sum('dy', 1)) + sum('radius', 1),
    );
  }
  return spreads.get(definition);
}

function grow(box, m, [l, t, r, b]) {
  for (const [x, y] of [
    [l, t],
    [r, t],
    [l, b],
    [r, b],
  ]) {
    const X = m[0] * x + m[2] * y + m[4],
      Y = m[1] * x + m[3] * y + m[5];
    if (X < box[0]) box[0] = X;
    if (Y < box[1]) box[1] = Y;
    if (X > box[2]) box[2] = X;
    if (Y > box[3]) box[3] = Y;
  }
}

// Snapped outwards to steps of about a sixteenth, so that like figures share their filters.
function regionFor([l, t, r, b], margin) {
  const size = Math.max(r - l, b - t) + 2 * margin,
    step = Math.pow(2, Math.round(Math.log2(size / 16)));
  const x = Math.floor((l - margin) / step) * step,
    y = Math.floor((t - margin) / step) * step;
  return [x, y, Math.ceil((r + margin - x) / step) * step, Math.ceil((b + margin - y) / step) * step];
}

// body: SVG text; scale: pixels for one of its units; lookup: filter id → its definition; define: takes a filter with a
// region of its own and gives its id. Answers the body with fitted filters.
function fitFilters(body, scale, lookup, define) {
  const stack = [{ m: [1, 0, 0, 1, 0, 0] }],
    waiting = [],
    swaps = [];
  let unseen = 0;
  const finish = (f) => {
    waiting.pop();
    if (f.unknown || !(f.box[2] >= f.box[0])) return;
    const spread = spreadOf(f.definition),
      pixel = 1 / (scale * Math.sqrt(Math.abs(f.m[0] * f.m[3] - f.m[1] * f.m[2])) || 1);
    const region = regionFor(f.box, spread + 1.5 * pixel);
    swaps.push([f.at, f.id, define(f.id, f.definition, region)]);
    for (const outer of waiting)
      grow(outer.box, multiply(outer.inverse, f.m), [region[0], region[1], region[0] + region[2], region[1] + region[3]]);
  };
  for (const tag of body.matchAll(TAG)) {
    const [, closes, name, attributes, empty] = tag;
    if (closes) {
      const done = stack.pop();
      if (done.unseen) unseen--;
      if (done.filter) finish(done.filter);
      continue;
    }
    const a = {};
    for (const [, key, value] of attributes.matchAll(ATTRIBUTE)) a[key] = value;
    const m = a.transform ? multiply(stack[stack.length - 1].m, matrixOf(a.transform)) : stack[stack.length - 1].m,
      entry = { m };
    const id = !unseen && a.filter && a.filter.slice(5, -1),
      definition = id && lookup(id);
    if (definition) {
      entry.filter = {
        id,
        definition,
        m,
        inverse: invert(m),
        box: [Infinity, Infinity, -Infinity, -Infinity],
        at: tag.index + tag[0].indexOf(`filter="url(#${id})"`),
      };
      waiting.push(entry.filter);
    }
    if (UNKNOWN.has(name)) for (const f of waiting) f.unknown = true;
    const box = !unseen && waiting.length && boxOf(name, a);
    if (box) for (const f of waiting) grow(f.box, multiply(f.inverse, m), box);
    if (empty) {
      if (entry.filter) finish(entry.filter);
      continue;
    }
    if (UNSEEN.has(name)) {
      entry.unseen = true;
      unseen++;
    }
    stack.push(entry);
  }
  let out = '',
    from = 0;
  for (const [at, id, fitted] of swaps.sort((x, y) => x[0] - y[0])) {
    out += `${body.slice(from, at)}filter="url(#${fitted})"`;
    from = at + `filter="url(#${id})"`.length;
  }
  return out + body.slice(from);
}

module.exports = { fitFilters };
