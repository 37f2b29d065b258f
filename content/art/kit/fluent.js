// Pictures of the Fluent set, taken apart. Neighbouring elements with the same outline are one part (a crab has
// thirty). Parts are named by number or found by their box in the 32 unit field: skin tones and hair colours of
// one figure number their parts differently, but their boxes hardly differ.
'use strict';
const fs = require('fs');
const { svgPathBbox } = require('svg-path-bbox');
const svgpath = require('svgpath');
const { HEX, channels, toHex, lightness, ramp } = require('./colour');
const { adopt, nameFor } = require('./draw');

// The set is one file of 100 MB. To parse it takes seconds and 400 MB, in each of the baker's processes; so only the pictures
// that are asked for are read. Each has a line of its own, after the line with its name.
const SET = fs.openSync(require.resolve('@iconify-json/fluent-emoji/icons.json'), 'r');
const BODY = '": {\n\t\t\t"body": ';

function findPictures() {
  const text = fs.readFileSync(SET),
    found = new Map();
  for (let at = text.indexOf(BODY); at >= 0; at = text.indexOf(BODY, at + 1)) {
    const name = text.toString('utf8', text.lastIndexOf('"', at - 1) + 1, at),
      from = at + BODY.length;
    found.set(name, { from, length: text.indexOf('\n', from) - from });
  }
  return found;
}
const places = findPictures();

function bodyOf(name) {
  const place = places.get(name);
  if (!place) throw new Error(`There is no picture "${name}" in the Fluent set.`);
  const line = Buffer.alloc(place.length);
  fs.readSync(SET, line, 0, place.length, place.from);
  return JSON.parse(line.toString().replace(/,$/, ''));
}

const DEFINING = ['defs', 'mask', 'clipPath', 'linearGradient', 'radialGradient', 'filter'];

function parse(text) {
  const root = { name: 'root', a: {}, inside: [] },
    open = [root];
  for (const m of text.matchAll(/<(\/?)([\w:]+)((?:\s+[\w:-]+="[^"]*")*)\s*(\/?)>/g)) {
    if (m[1]) {
      open.pop();
      continue;
    }
    const element = {
      name: m[2],
      a: Object.fromEntries([...m[3].matchAll(/([\w:-]+)="([^"]*)"/g)].map((q) => [q[1], q[2]])),
      inside: [],
    };
    open[open.length - 1].inside.push(element);
    if (!m[4]) open.push(element);
  }
  return root;
}

function write(e) {
  const attributes = Object.entries(e.a)
    .map(([k, v]) => ` ${k}="${v}"`)
    .join('');
  return e.inside.length ? `<${e.name}${attributes}>${e.inside.map(write).join('')}</${e.name}>` : `<${e.name}${attributes}/>`;
}

// The outlines of an element as path texts.
function outlines(e) {
  const n = (k) => +(e.a[k] || 0);
  const round = (rx, ry) => `M${n('cx') - rx} ${n('cy')}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0`;
  const d = {
    path: () => e.a.d,
    circle: () => round(n('r'), n('r')),
    ellipse: () => round(n('rx'), n('ry')),
    rect: () => `M${n('x')} ${n('y')}h${n('width')}v${n('height')}h${-n('width')}z`,
  }[e.name];
  if (e.name === 'g') return e.inside.flatMap(outlines);
  if (!d || !d()) return [];
  return [e.a.transform ? svgpath(d()).transform(e.a.transform).toString() : d()];
}

function boxOf(paths) {
  const boxes = paths.map((d) => svgPathBbox(d));
  return [0, 1, 2, 3].map((i) => (i < 2 ? Math.min : Math.max)(...boxes.map((b) => b[i])));
}

// "0-3,7" or a list of numbers.
function numbers(list) {
  if (Array.isArray(list)) return list;
  return String(list)
    .split(',')
    .filter(Boolean)
    .flatMap((part) => {
      const [from, to = from] = part.split('-').map(Number);
      return Array.from({ length: to - from + 1 }, (_, i) => from + i);
    });
}

// The set's soft inner shades are colours too, written as a matrix.
const SHADE = /values="0 0 0 0 ([\d.]+) 0 0 0 0 ([\d.]+) 0 0 0 0 ([\d.]+) 0 0 0 ([\d.]+) 0"/g;
const eachShade = (text, colour) =>
  text.replace(SHADE, (all, r, g, b, a) => {
    if (+r + +g + +b === 0) return all;
    const [x, y, z] = channels(colour(toHex([r, g, b].map((v) => v * 255)))).map((v) => (v / 255).toFixed(3));
    return `values="0 0 0 0 ${x} 0 0 0 0 ${y} 0 0 0 0 ${z} 0 0 0 ${a} 0"`;
  });

const loaded = new Map();

class Fluent {
  constructor(name, parts, boxes, gradients) {
    Object.assign(this, { name, parts, boxes, gradients });
  }

  // Parts as one group, in their own order.
  draw(list, transform) {
    const chosen = list === undefined ? this.parts : numbers(list).map((i) => this.parts[i]);
    return `<g fill="none"${transform ? ` transform="${transform}"` : ''}>${chosen.join('')}</g>`;
  }

  // Numbers of the parts whose box lies within [left, top, right, bottom].
  within([left, top, right, bottom], more = () => true) {
    return this.boxes.flatMap((b, i) =>
      b[0] >= left && b[1] >= top && b[2] <= right && b[3] <= bottom && more(b, i) ? [i] : [],
    );
  }

  except(list) {
    const gone = new Set(numbers(list));
    return this.parts.map((_, i) => i).filter((i) => !gone.has(i));
  }

  // Numbers of this picture's parts that lie where the reference picture has the given ones.
  like(reference, list) {
    const wanted = new Set(numbers(list)),
      other = fluent(reference).boxes;
    const distance = (a, b) => a.reduce((sum, v, i) => sum + Math.abs(v - b[i]), 0);
    return this.boxes.flatMap((b, i) => {
      const nearest = other.reduce((best, q, j) => (distance(b, q) < distance(b, other[best]) ? j : best), 0);
      return wanted.has(nearest) ? [i] : [];
    });
  }

  // The same picture with some parts painted anew: their range of lightness is laid over a ramp of colours.
  // o: low, high fix that range, so that several parts share it.
  paint(list, colours, o = {}) {
    const chosen = numbers(list),
      parts = [...this.parts],
      gradients = { ...this.gradients };
    const used = new Set(
      chosen
        .flatMap((i) => [...parts[i].matchAll(/url\(#([^)]+)\)/g)].map((m) => m[1]))
        .filter((id) => /Gradient|filter/.test(gradients[id] || '')),
    );
    const shades = [
      ...chosen.map((i) => parts[i].replace(/url\([^)]+\)/g, '')),
      ...[...used].map((id) => gradients[id]).filter((text) => /Gradient/.test(text)),
    ].flatMap((text) => (text.match(HEX) || []).map(lightness));
    let low = o.low ?? Math.min(...shades),
      high = o.high ?? Math.max(...shades);
    if (high - low < 0.02) {
      high += 0.1;
      low -= 0.1;
    }
    const paint = ramp(colours),
      shade = (c) => paint((lightness(c) - low) / (high - low));
    const repaint = (text) => eachShade(text.replace(HEX, shade), shade);
    const renamed = {};
    for (const id of used) {
      const text = repaint(gradients[id].replace(`id="${id}"`, 'id="@@"'));
      const fresh = (renamed[id] = nameFor('rc', id + text));
      adopt(fresh, (gradients[fresh] = text.replace('@@', fresh)));
    }
    for (const i of chosen) {
      parts[i] = repaint(parts[i].replace(/url\(#([^)]+)\)/g, (all, id) => `url(@${renamed[id] || id})`)).replace(
        /url\(@/g,
        'url(#',
      );
    }
    return new Fluent(this.name, parts, this.boxes, gradients);
  }

  // The same picture with every colour sent through a function.
  map(colour) {
    const swap = (text) =>
      text
        .replace(/url\(#([^)]+)\)/g, 'url(@$1)')
        .replace(HEX, colour)
        .replace(/url\(@/g, 'url(#');
    const renamed = {},
      gradients = {};
    for (const [id, original] of Object.entries(this.gradients)) {
      const text = eachShade(
        original.replace(`id="${id}"`, 'id="@@"').replace(/stop-color="(#[^"]+)"/g, (all, c) => `stop-color="${colour(c)}"`),
        colour,
      );
      const fresh = (renamed[id] = nameFor('rc', id + text));
      adopt(fresh, (gradients[fresh] = text.replace('@@', fresh)));
    }
    const parts = this.parts.map((p) => swap(p).replace(/url\(#([^)]+)\)/g, (all, id) => `url(#${renamed[id] || id})`));
    return new Fluent(this.name, parts, this.boxes, gradients);
  }
}

// The set's inner shades treat half-covered edge pixels as full ones, which frays small pictures. This keeps them smooth.
const soften = (body) => body.replace(/0 0 0 127 0"/g, '0 0 0 1 0"');

// The whole picture as the set has it; its names made its own.
function raw(name) {
  const own = name.replace(/\W/g, '_') + '_';
  return soften(bodyOf(name))
    .replace(/id="([^"]+)"/g, `id="${own}$1"`)
    .replace(/url\(#([^)]+)\)/g, `url(#${own}$1)`)
    .replace(/href="#([^"]+)"/g, `href="#${own}$1"`);
}


function fluent(name) {
  if (loaded.has(name)) return loaded.get(name);
  const isPlainGroup = (e) =>
    e.name === 'g' && !e.a.filter && !e.a.transform && !e.a.mask && !e.a['clip-path'] && !e.a.opacity && !e.a.style;
  const spread = (list) =>
    list.flatMap((e) => (isPlainGroup(e) ? spread(e.inside.map((c) => ({ ...c, a: { ...inherit(e.a), ...c.a } }))) : [e]));
  const inherit = ({ fill }) => (fill && fill !== 'none' ? { fill } : {});
  const elements = spread(parse(raw(name)).inside),
    parts = [],
    boxes = [],
    gradients = {};
  let last = '';
  for (const e of elements) {
    if (DEFINING.includes(e.name)) {
      for (const d of e.name === 'defs' ? e.inside : [e]) {
        gradients[d.a.id] = write(d);
        adopt(d.a.id, gradients[d.a.id]);
      }
      continue;
    }
    const paths = outlines(e),
      key = paths.join('|');
    if (key === last && parts.length) parts[parts.length - 1] += write(e);
    else {
      parts.push(write(e));
      boxes.push(paths.length ? boxOf(paths) : [0, 0, 0, 0]);
    }
    last = key;
  }
  const made = new Fluent(name, parts, boxes, gradients);
  loaded.set(name, made);
  return made;
}

module.exports = { fluent, raw };
