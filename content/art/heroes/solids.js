// Toy solids of the hero figures. Figure space is 420 × 580 with the feet on y 548; a solid is a closed path with a
// two-colour gradient (light at the upper right) and the toy light over it.
'use strict';
const { clay, curve, linear, round, shape, line, through, disc, oval, blur, mix, toHsl, fromHsl } = require('../kit');

// Figures are large: their shade is a little softer than that of small things.
const TOY = { light: '#fff4cf', lightness: 0.5, shade: '#5b1a66', shadiness: 0.34 };
const toy = (size, o = {}) => clay(size, { ...TOY, ...o });

// Light and shade in the thing's own colour: blue hair stays blue at its rim.
const ownToy = (size, [bright, dim], o = {}) =>
  clay(size, { light: mix(bright, '#fffbe8', 0.62), lightness: 0.62, shade: mix(dim, '#3a1058', 0.5), shadiness: 0.46, ...o });

// The shades of dyed cloth, leather and metal: warm darks, never grey.
const deep = (colour, share = 0.35) => mix(colour, '#4a1450', share * 0.9);
const pale = (colour, share = 0.25) => mix(colour, '#fff6d8', share);

function vivid(colour) {
  const [hue, saturation, bright] = toHsl(colour);
  return fromHsl([hue, saturation < 0.08 ? saturation : saturation * 1.12 + 0.05, bright]);
}

// colours: [light, dark] or one colour, of which both are made.
const pair = (colours) => (Array.isArray(colours) ? colours : [pale(colours, 0.2), deep(colours, 0.34)]).map(vivid);

const sheen = (colours) => linear(1, 0, 0, 1, ...pair(colours));

const solid = (d, colours, size = 6) => shape(d, sheen(colours), size ? `filter="${ownToy(size, pair(colours))}"` : '');
const ball = (x, y, r, colours, size = r * 0.3) =>
  disc(x, y, r, sheen(colours), `filter="${ownToy(round(size), pair(colours))}"`);
const egg = (x, y, rx, ry, colours, size = Math.min(rx, ry) * 0.3) =>
  oval(x, y, rx, ry, sheen(colours), `filter="${ownToy(round(size), pair(colours))}"`);

function roundBox(x, y, w, h, r) {
  r = Math.min(r, w / 2, h / 2);
  return `M${x + r} ${y}H${x + w - r}Q${x + w} ${y} ${x + w} ${y + r}V${y + h - r}Q${x + w} ${y + h} ${x + w - r} ${y + h}H${x + r}Q${x} ${y + h} ${x} ${y + h - r}V${y + r}Q${x} ${y} ${x + r} ${y}Z`;
}
const block = (x, y, w, h, r, colours, size = Math.min(w, h) * 0.16) => solid(roundBox(x, y, w, h, r), colours, round(size));

// A thick soft tube through points: sleeves, hoses, cables.
const tube = (d, width, colours, size = width * 0.2) =>
  through(ownToy(round(size), pair(colours)), line(d, sheen(colours), width));

// A flat band along a line with a notch at its end: scarves and ribbons.
function ribbon(points, width, end) {
  const left = [],
    right = [],
    last = points.length - 1;
  points.forEach((p, i) => {
    const a = points[Math.max(0, i - 1)],
      b = points[Math.min(last, i + 1)],
      l = Math.hypot(b[0] - a[0], b[1] - a[1]) || 1;
    const half = (width + ((end - width) * i) / last) / 2,
      nx = (-(b[1] - a[1]) / l) * half,
      ny = ((b[0] - a[0]) / l) * half;
    left.push([p[0] + nx, p[1] + ny]);
    right.push([p[0] - nx, p[1] - ny]);
  });
  const e = points[last],
    b = points[last - 1],
    l = Math.hypot(e[0] - b[0], e[1] - b[1]);
  const notch = [e[0] - ((e[0] - b[0]) / l) * end * 0.4, e[1] - ((e[1] - b[1]) / l) * end * 0.4].map(round);
  return `${curve(left, false)}L${notch.join(' ')}L${curve(right.reverse(), false).slice(1)}Z`;
}

const hollow = (x, y, rx, ry, opacity = 0.4, soft = 5) =>
  oval(x, y, rx, ry, '#2a1d52', `opacity="${opacity}" filter="${blur(soft)}"`);
const stitch = (d, colour, width = 2.4, opacity = 0.7) => line(d, colour, width, `opacity="${opacity}"`);

module.exports = { toy, deep, pale, pair, sheen, solid, ball, egg, block, roundBox, tube, ribbon, hollow, stitch };
