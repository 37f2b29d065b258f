// Things that stand in landscapes: trees, bushes, lanterns, fences, beds, logs. All take the point on the ground where
// they stand, in pixels of a 1280 × 720 scene, and bring their own shadow. The light comes from the upper right.
'use strict';
const { linear, radial, shape, disc, oval, box, line, at, through, curve, chance, round, blur, mix, clay, raw, piece,
  define, channels, toHex, own } = require('../kit');

const SHADE = '#0f4a50'; // every shadow on grass
const WIDE = { region: [-60, -60, 1400, 840] };

// The toy light of a landscape: cool in the shade, warm in the sun.
const toy = (size, o = {}) =>
  clay(round(size), { light: '#fff4cf', lightness: 0.62, shade: '#2b2a6b', shadiness: 0.38, ...o });
const lit = (...colours) => linear(1, 0, 0, 1, ...colours);
const pale = (colour, share) => mix(colour, '#fff6d8', share);
const dim = (colour, share) => mix(colour, '#1c2350', share);

const part = (x, y, w, h, r, fill, size, o) => box(x, y, w, h, r, fill, size ? `filter="${toy(size, o)}"` : '');
const soft = (x, y, rx, ry, opacity, size, colour = SHADE) =>
  oval(x, y, rx, ry, colour, `opacity="${round(opacity)}" filter="${blur(size)}"`);

// Two ellipses: a long one away from the light and the dark spot under the thing.
const shadow = (x, y, w, opacity = 0.36) =>
  soft(x - w * 0.34, y + w * 0.06, w * 0.66, w * 0.14, opacity * 0.62, Math.max(2, Math.round(w * 0.045))) +
  soft(x - w * 0.03, y, w * 0.42, w * 0.085, opacity, 2);

// A picture of the set with its upper left corner at (x, y).
const picked = (name, x, y, size, edit = (svg) => svg) =>
  piece(`translate(${round(x)} ${round(y)}) scale(${Math.round((size / 32) * 1000) / 1000})`, edit(raw(name)));

// The same standing on the ground. base: how far down its feet are, of 32.
function prop(name, x, y, size, o = {}) {
  const { base = 30, width = 0.8, dark, flip, edit = (s) => s } = o;
  const turned = (svg) => (flip ? at('translate(32 0) scale(-1 1)', edit(svg)) : edit(svg));
  return (o.floating ? '' : shadow(x, y - 1, size * width, dark)) +
    picked(name, x - size / 2, y - (base / 32) * size, size, turned);
}

// Each channel of every colour times a factor: trees of one kind in different greens.
const tinted = (r, g, b) => (svg) =>
  svg.replace(/(fill|stop-color|flood-color)="(#[0-9A-Fa-f]{6})"/g,
    (all, key, c) => `${key}="${toHex(channels(c).map((v, i) => v * [r, g, b][i]))}"`);

// Distance: everything melts towards the colour of the air.
const haze = (colour, share) => define('hz', colour + share, (id) => {
  const add = channels(colour).map((v) => round((v / 255) * share)), keep = 1 - share;
  return `<filter id="${id}" x="-40%" y="-10%" width="180%" height="130%" color-interpolation-filters="sRGB"><feColorMatrix values="${keep} 0 0 0 ${
    add[0]
  } 0 ${keep} 0 0 ${add[1]} 0 0 ${keep} 0 ${add[2]} 0 0 0 1 0"/></filter>`;
});

// A tree with the long shadow of its crown. far: 0 near to .35 at the back.
function tree(kind, x, y, size, far = 0, o = {}) {
  const w = size * 0.72, air = o.air || '#eff0c0';
  const cast = curve(
    [[0.1, -0.02], [-0.25, 0.02], [-0.8, 0.06], [-1.25, 0.17], [-1.1, 0.3], [-0.6, 0.28], [-0.2, 0.12]].map((
      [a, b],
    ) => [x + w * a, y + w * b]),
  );
  const { edit = (svg) => svg } = o, hazed = (svg) => (far ? through(haze(air, far), edit(svg)) : edit(svg));
  return shape(cast, SHADE,
    `opacity="${round(0.34 * (1 - far * 1.6))}" filter="${blur(Math.max(3, Math.round(w * 0.03)))}"`) +
    prop(kind, x, y, size, { dark: 0.25, ...o, edit: hazed });
}

function bush(x, y, size, colour) {
  const ball = ([a, b, k]) =>
    disc(x + a * size, y - k * size * 0.8 + b * size, k * size,
      radial(0.68, 0.36, 0.75, pale(colour, 0.42), colour + '/.55', dim(colour, 0.28)));
  return shadow(x, y, size * 1.7, 0.3) +
    through(toy(size * 0.2, { lightness: 0.45, shadiness: 0.34, shade: '#0f4a60' }),
      ...[[-0.55, 0, 0.42], [0.5, 0, 0.44], [0, -0.22, 0.56], [-0.1, 0.08, 0.46]].map(ball));
}

// A row of soft crowns far away.
function crowns(y, height, colour, seed, softness, step, light = '#fff4cf') {
  const r = chance(seed);
  let trees = '';
  for (let x = -40; x < 1330; x += step * (0.7 + r() * 0.6)) {
    const h = height * (0.75 + r() * 0.5), w = h * 0.62;
    trees += r() < 0.36
      ? shape(
        curve([
          [x, y - h * 1.12],
          [x + w * 0.2, y - h * 0.72],
          [x + w * 0.42, y - h * 0.2],
          [x + w * 0.4, y + 30],
          [x - w * 0.4, y + 30],
          [x - w * 0.42, y - h * 0.2],
          [x - w * 0.2, y - h * 0.72],
        ]),
        colour,
      )
      : box(x - w * 0.55, y - h * 0.74, w * 1.1, h, w * 0.5, colour) +
        disc(x + w * 0.08, y - h * 0.78, w * 0.34, colour);
  }
  return through(blur(softness),
    through(toy(height * 0.12, { light, lightness: 0.55, shade: mix(colour, '#1f5f6a', 0.7), shadiness: 0.4 }), trees));
}

// Uneven round stones and leaves of grass.
function blob(x, y, rx, ry, r, points = 9, uneven = 0.12) {
  const turn = r() * 6.28;
  return curve(Array.from({ length: points }, (_, i) => {
    const a = turn + (i / points) * 6.283, k = 1 + (r() - 0.5) * 2 * uneven;
    return [x + Math.cos(a) * rx * k, y + Math.sin(a) * ry * k];
  }));
}
function tuft(x, y, s, colour) {
  const q = (...v) => v.map((n) => round(n * s)).join(' ');
  return shape(
    `M${round(x)} ${round(y)}q${q(-0.5, -0.5, -0.7, -1.1)}q${q(0.6, 0.3, 0.72, 0.75)}q${q(0, -0.9, 0.15, -1.4)}q${
      q(0.4, 0.6, 0.3, 1.35)
    }q${q(0.25, -0.5, 0.7, -0.75)}q${q(-0.1, 0.6, -0.55, 1.15)}z`,
    colour,
  );
}

// ---- things of wood and light
const WOOD = ['#f3cf9d', '#cf9a6c/.5', '#8b5a50'];

// A lantern hanging at (x, y); with ground it stands on a post.
function lantern(x, y, ground, size) {
  const k = size / 10, iron = lit('#8d7392', '#4a3657');
  const post = ground
    ? soft(x - size * 0.5, ground, size * 1.1, size * 0.22, 0.4, 2) +
      part(x - k * 1.6, y + size * 0.7, k * 3.2, ground - y - size * 0.7, k * 1.4,
        linear(1, 0, 0, 0, '#c98f68', '#6d4450'), k)
    : '';
  return post + disc(x, y, size * 2, radial(0.5, 0.5, 0.5, '#fff0a8@.55', '#ffe08a@0')) +
    line(`M${x - k * 4} ${y - k * 7}Q${x} ${y - k * 14} ${x + k * 4} ${y - k * 7}`, '#5b4560', k * 1.5) +
    part(x - k * 6, y - k * 6.5, k * 12, k * 13, k * 4, radial(0.5, 0.5, 0.62, '#fffbe0', '#ffe07e/.45', '#f6a94a'),
      k * 1.6, { shadiness: 0.2 }) +
    line(`M${x - k * 2} ${y - k * 5}V${y + k * 5}M${x + k * 2.2} ${y - k * 5}V${y + k * 5}`, '#7a4f52', k * 0.8,
      'opacity=".5"') +
    part(x - k * 7, y - k * 9, k * 14, k * 4, k * 1.8, iron, k) +
    part(x - k * 7, y + k * 5.6, k * 14, k * 3.6, k * 1.6, iron, k);
}

const post = (x, ground, height, width) =>
  soft(x - width * 0.9, ground, width * 1.5, width * 0.36, 0.4, 2) +
  part(x - width / 2, ground - height, width, height, width * 0.36, linear(1, 0, 0, 0.25, ...WOOD), width * 0.25);
const rail = (x1, y1, x2, y2, w) =>
  line(`M${x1} ${y1 + w * 0.8}L${x2} ${y2 + w * 0.8}`, SHADE, w, `opacity=".22" filter="${blur(2)}"`) +
  line(`M${x1} ${y1}L${x2} ${y2}`, '#8b5a50', w) +
  line(`M${x1} ${y1 - w * 0.18}L${x2} ${y2 - w * 0.18}`, '#dcae7e', w * 0.62) +
  line(`M${x1} ${y1 - w * 0.34}L${x2} ${y2 - w * 0.34}`, '#ffe6bd', w * 0.2, 'opacity=".8"');

// posts: [x, ground, height, width] from left to right.
function fence(posts) {
  let rails = '';
  for (let i = 0; i + 1 < posts.length; i++) {
    const [a, b] = [posts[i], posts[i + 1]];
    for (const share of [0.7, 0.34]) rails += rail(a[0], a[1] - a[2] * share, b[0], b[1] - b[2] * share, 7);
  }
  return rails + posts.map((p) => post(...p)).join('');
}

// A raised bed of soil; h is the height of its front.
function bed(x, y, w, h) {
  const left = x - w / 2, right = x + w / 2, wood = linear(0.6, 0, 0.4, 1, '#ecc08c', '#c58d62/.45', '#8b5a50');
  return shadow(x, y + h * 0.62, w * 1.05, 0.34) +
    part(left + 7, y - h * 1.02, w - 14, h * 0.34, 4, linear(0, 0, 0, 1, '#c99a70', '#8f6152'), 2) +
    shape(`M${left + 4} ${y + h * 0.3}L${left + 10} ${y - h * 0.8}H${right - 10}L${right - 4} ${y + h * 0.3}Z`,
      linear(0.5, 0, 0.5, 1, '#7d5046', '#a87352')) +
    [-0.5, -0.14].map((k) => line(`M${left + 12} ${y + k * h}H${right - 12}`, '#5a343c', h * 0.12, 'opacity=".4"'))
      .join('') +
    part(left, y + h * 0.12, w, h * 0.46, 5, wood, 2.4) + part(left - 2, y - h * 0.02, 9, h * 0.72, 3, wood, 2) +
    part(right - 7, y - h * 0.02, 9, h * 0.72, 3, wood, 2);
}

const log = (x, y, w, h, colour = '#b57d58') =>
  shadow(x, y + h * 0.45, w * 1.1, 0.34) +
  part(x - w / 2, y - h / 2, w, h, h * 0.48,
    linear(0.5, 0, 0.5, 1, pale(colour, 0.35), colour + '/.4', dim(colour, 0.45)), h * 0.2) +
  oval(x + w / 2 - h * 0.28, y, h * 0.3, h * 0.48, '#f3cf9d') +
  oval(x + w / 2 - h * 0.28, y, h * 0.16, h * 0.27, 'none', 'stroke="#c78f62" stroke-width="1.4"');

function campfire(x, y, size = 46) {
  const k = size / 46,
    stones = [[-24, 46, 9], [-16, 52, 10], [-1, 55, 11], [13, 53, 10], [24, 47, 9], [-22, 39, 7], [22, 39, 7]];
  return shadow(x, y, 60 * k, 0.4) +
    stones.map(([dx, dy, s]) =>
      oval(x + dx * k, y + (dy - 46) * k, s * k, s * 0.7 * k, linear(0.7, 0, 0.3, 1, '#eee6ee', '#8a84a0'),
        `filter="${toy(2 * k)}"`)
    ).join('') + picked('fire', x - 22 * k, y - 46 * k, size);
}

const pumpkin = (x, y, size) =>
  shadow(x, y, size * 0.8, 0.3) +
  picked('jack-o-lantern', x - size / 2, y - size * 0.94, size, () => own('pumpkin'));

// Leaves close to the eye, out of focus.
const GREENS = ['#2f8a55', '#4ba655', '#7cc455', '#1f6f58'];
const leaf = (x, y, turn, l, c) =>
  at(`translate(${round(x)} ${round(y)}) rotate(${round(turn)})`,
    shape(
      `M0 0C${round(l * 0.25)} ${round(-l * 0.34)} ${round(l * 0.75)} ${round(-l * 0.3)} ${round(l)} 0C${
        round(l * 0.75)
      } ${round(l * 0.3)} ${round(l * 0.25)} ${round(l * 0.34)} 0 0Z`,
      linear(0.8, 0, 0.2, 1, pale(c, 0.35), dim(c, 0.25)),
    ));
function spray([x0, y0, x1, y1], count, seed, length, softness, greens = GREENS) {
  const r = chance(seed);
  const any = () => {
    const l = length * r(0.7, 1.3), c = greens[Math.floor(r(greens.length))];
    return leaf(r(x0, x1), r(y0, y1), r(360), l, c);
  };
  return through(blur(softness), Array.from({ length: count }, any).join(''));
}
// One plant of them, the same to its left and right: a mirrored half is its other half.
const rosette = (x, y, length, softness) =>
  through(blur(softness), [[78, 0.8, 3], [52, 1.05, 0], [27, 0.95, 1], [0, 1.2, 2]].map(([lean, long, green]) =>
    [-lean, lean].map((turn) => leaf(x, y, turn - 90, length * long, GREENS[green])).join('')
  ).join(''));

// Broad beams of light from the upper right; [x at the top, width, strength] each.
const beams = (list, colour = '#fffbe0') =>
  list.map(([x, w, strength]) =>
    shape(`M${x} -40L${x + w} -40L${x + w * 1.6 - 520} 560L${x - 520} 560Z`,
      linear(0.5, 0, 0.4, 1, colour, colour + '@0'), `opacity="${strength}" filter="${blur(14)}"`)
  ).join('');

const mound = (points, high, low, size = 9) =>
  shape(curve(points), linear(0.8, 0, 0.3, 1, high, low),
    `filter="${toy(size, { lightness: 0.5, shadiness: 0.22, shade: '#12505a' })}"`);
const cloud = (x, y, r, o = {}) =>
  through(toy(r * 0.18, { shade: '#5f9ad8', shadiness: 0.3, ...o }),
    ...[[0, 0, 1], [1, 0.25, 0.8], [-1, 0.3, 0.7]].map(([a, b, k]) =>
      disc(x + a * r, y + b * r, k * r, o.colour || '#fffaf0')
    ), box(x - r * 1.7, y + r * 0.1, r * 3.5, r * 0.95, r * 0.47, o.colour || '#fffaf0'));

module.exports = {
  SHADE,
  WIDE,
  toy,
  lit,
  pale,
  dim,
  part,
  soft,
  shadow,
  picked,
  prop,
  tinted,
  haze,
  tree,
  bush,
  crowns,
  blob,
  tuft,
  lantern,
  fence,
  bed,
  log,
  campfire,
  pumpkin,
  spray,
  rosette,
  beams,
  mound,
  cloud,
};
