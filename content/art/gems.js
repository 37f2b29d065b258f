// Gems and everything around digging for them. A cut stone is an outline, a smaller one inside it (the table), and
// facets between the two, each as bright as it faces the light at the upper right.
'use strict';
const { ramp, mix, linear, radial, shape, disc, oval, line, at, through, polygon, star, blur, picture, round, clay, rim,
  iconTable } = require('./kit');

const GEMS = 'assets/gems/v080';
const AREA = [-2, -2, 36, 36];

const COLOURS = { // deep, middle, pale
  ruby: ['#8a0f3f', '#e8345c', '#ffb3b8'],
  amber: ['#a3480f', '#f5982a', '#ffe9a0'],
  emerald: ['#0b5a46', '#22b573', '#b8f7c8'],
  jade: ['#2c6e4a', '#6fc58a', '#e2f7d4'],
  sapphire: ['#152a86', '#3a6ff0', '#b4dcff'],
  lapis_lazuli: ['#1b2470', '#3d50c4', '#93b0f5'],
  diamonds: ['#6d8fd8', '#c4e6ff', '#ffffff'],
};

const ring = (n, rx, ry, turn = 0) => Array.from({ length: n }, (_, i) => {
  const a = ((i + turn) / n) * Math.PI * 2 - Math.PI / 2;
  return [16 + Math.cos(a) * rx, 16 + Math.sin(a) * ry];
});
const inner = (points, share, dy = 0) => points.map(([x, y]) => [16 + (x - 16) * share, 16 + (y - 16) * share + dy]);

// How much a facet between two points of the outline looks at the light, 0..1.
function facing([x0, y0], [x1, y1]) {
  const nx = y1 - y0, ny = x0 - x1, length = Math.hypot(nx, ny) || 1;
  return 0.5 + (nx * 0.62 - ny * 0.78) / length / 2;
}

function facets(outer, table, paint, low = 0.05, high = 0.95) {
  return outer.map((a, i) => {
    const b = outer[(i + 1) % outer.length], c = table[(i + 1) % outer.length], d = table[i];
    const bright = low + (high - low) * facing(a, b) + (i % 2 ? 0.06 : -0.04);
    return polygon([a, b, c, d], paint(bright),
      `stroke="${paint(bright + 0.12)}" stroke-width=".12" stroke-linejoin="round"`);
  }).join('');
}

const outline = (points) => 'M' + points.map((p) => p.map(round).join(' ')).join('L') + 'Z';
const gleam = (x, y, r) =>
  shape(star(x, y, r, 4, 0.14), '#fff') + disc(x, y, r * 0.9, radial(0.5, 0.5, 0.5, '#ffffff@.7', '#ffffff@0'));

// A stone with steps of facets; each step is [share of the outline, darkest, brightest].
function cutStone(kind, outer, steps, extra = '') {
  const paint = ramp(COLOURS[kind]);
  let body = '', edge = outer;
  for (const [share, low, high] of steps) {
    const next = inner(outer, share, -0.3);
    body += facets(edge, next, paint, low, high);
    edge = next;
  }
  const [deep, middle, pale] = COLOURS[kind];
  return through(clay(1.3, { lightness: 0.5, shadiness: 0.3, shade: mix(deep, '#1c0f4a', 0.5), region: AREA }),
    shape(outline(outer), middle, `stroke="${deep}" stroke-width=".6" stroke-linejoin="round"`), body,
    shape(outline(edge), linear(0.85, 0, 0.15, 1, pale, middle + '/.45', mix(middle, deep, 0.35))),
    shape(outline([edge[0], edge[1], [16, 16], edge[edge.length - 1]]), '#fff', 'opacity=".28"')) + extra;
}

// Opaque stones are polished, not cut.
function polished(kind, d, extra) {
  const [deep, middle, pale] = COLOURS[kind];
  return through(clay(2.2, { lightness: 0.7, shadiness: 0.42, shade: mix(deep, '#1c0f4a', 0.4), region: AREA }),
    shape(d, radial(0.68, 0.26, 0.9, pale, middle + '/.4', deep)), extra);
}

const DROP = 'M16 1.8C20 7.6 26.6 13 26.6 19.6A10.6 10.6 0 0 1 5.4 19.6C5.4 13 12 7.6 16 1.8Z';
const STONES = {
  ruby: () => cutStone('ruby', ring(8, 14.2, 13.6, 0.5), [[0.78, 0.1, 0.85], [0.52, 0.25, 1]], gleam(22.4, 8.6, 3)),
  emerald: () =>
    cutStone('emerald', [[9, 2.6], [23, 2.6], [27, 6.8], [27, 25.2], [23, 29.4], [9, 29.4], [5, 25.2], [5, 6.8]], [
      [0.82, 0.05, 0.8],
      [0.64, 0.2, 0.95],
      [0.46, 0.35, 1],
    ], gleam(22.6, 7, 3)),
  sapphire: () =>
    cutStone('sapphire', [
      [16, 1.4],
      [21.6, 5.4],
      [26, 11],
      [27.4, 17.4],
      [25, 23.6],
      [16, 30],
      [7, 23.6],
      [4.6, 17.4],
      [6, 11],
      [10.4, 5.4],
    ], [[0.74, 0.08, 0.85], [0.46, 0.25, 1]], gleam(21.6, 10, 3.2)),
  amber: () =>
    polished('amber', DROP,
      oval(13.4, 20, 6, 5, '#fff0b0', `opacity=".35" filter="${blur(1)}"`) +
        shape('M14 22.4C13 19.6 15 17.6 18.4 17.2C18.2 20.4 16.6 22.2 14 22.4Z', '#7a3a10', 'opacity=".75"') +
        line('M13 23.6L17 18.6', '#5d2a0c', 0.5) +
        disc(11, 24.6, 0.7, '#fff4c8') + disc(20.8, 23, 0.9, '#fff4c8', 'opacity=".8"')) +
    line('M18.6 8.6Q22.4 12.4 23.6 16.4', '#fff', 1.6, 'opacity=".85"'),
  jade: () =>
    polished('jade', 'M16 1.8A14.2 14.2 0 1 0 16.1 1.8ZM16 11.2A4.8 4.8 0 1 1 15.9 11.2Z',
      disc(16, 16, 9.6, 'none', 'stroke="#2c6e4a" stroke-width="1" opacity=".55"') +
        [0, 60, 120, 180, 240, 300].map((a) =>
          at(`rotate(${a} 16 16)`, line('M14 4.8Q16 3.6 18 4.8Q17.6 6.8 16 6.6', '#2c6e4a', 0.7, 'opacity=".7"'))
        ).join('')) + line('M21 5.4Q26 8.6 27 14', '#fff', 1.5, 'opacity=".8"'),
  lapis_lazuli: () =>
    polished('lapis_lazuli', 'M16 3C24 3 29.4 9 29.4 16S24 29 16 29S2.6 23 2.6 16S8 3 16 3Z',
      line('M4.6 20Q11 13.6 16 17.6T28 12', '#f5c95a', 0.9, 'opacity=".9"') +
        line('M7 24Q13 20.6 18 23.4', '#f5c95a', 0.6, 'opacity=".8"') +
        [
          [9, 11, 0.8],
          [13, 8, 0.5],
          [20, 21, 0.7],
          [24, 18, 0.5],
          [11, 17, 0.5],
          [18, 12, 0.6],
          [22, 24, 0.5],
          [7, 16, 0.4],
        ].map(([x, y, r]) => disc(x, y, r, '#ffe28a')).join('')) +
    line('M20 5.8Q25.6 8 27 13', '#fff', 1.5, 'opacity=".8"'),
  diamonds: () =>
    brilliant(16, 15.4, 1, 0) + brilliant(7.4, 24.4, 0.36, -18) + brilliant(25.4, 24.8, 0.3, 16) + gleam(22, 7.4, 3.4) +
    gleam(8, 11, 1.8),
};

// A diamond from the side: crown, girdle and point, with a little of every colour in it.
function brilliant(x, y, size, turn) {
  const top = [[-7, -10], [-2.6, -10], [2.6, -10], [7, -10]], girdle = [[-13.4, -3], [-5, -3], [5, -3], [13.4, -3]],
    tip = [0, 12.6];
  const joined = (colour) => `stroke="${colour}" stroke-width=".5" stroke-linejoin="round"`;
  const pane = (points, colour) => polygon(points, colour, joined(mix(colour, '#8fb4ea', 0.35)));
  const panes = [
    [[girdle[0], top[0], girdle[1]], '#bfe3ff'],
    [[top[0], top[1], girdle[1]], '#e8f7ff'],
    [[top[1], top[2], girdle[2], girdle[1]], '#ffffff'],
    [[top[2], top[3], girdle[2]], '#fff3fb'],
    [[top[3], girdle[3], girdle[2]], '#e6fbff'],
    [[girdle[0], girdle[1], tip], '#8fb9f2'],
    [[girdle[1], [0, -3], tip], '#c9e4ff'],
    [[[0, -3], girdle[2], tip], '#f4e6ff'],
    [[girdle[2], girdle[3], tip], '#b6f0ec'],
  ];
  return at(`translate(${x} ${y}) scale(${size}) rotate(${turn})`,
    through(clay(1, { lightness: 0.5, shadiness: 0.3, shade: '#3a3f9c', region: [-16, -14, 32, 30] }),
      panes.map(([points, colour]) => pane(points, colour)).join('')));
}

const gem = (kind, size) => picture(size, size, through(rim(0.3, { opacity: 0.6 }), STONES[kind]()), [-1, -1, 34, 34]);

exports.gem = (kind) => STONES[kind]();
exports.pictures = [
  ...Object.keys(STONES).map((kind) => ({ file: `${GEMS}/${kind}.png`, size: [400, 400], draw: () => gem(kind, 400) })),
  ...iconTable(GEMS, { size: 320, shown: 140 }, `
    ore           @ore
    ore_chips     @ore-chips
    shards        @shards`),
  ...iconTable(GEMS, { size: 192, shown: 48 }, `
    pick_axe      pick
    gem_fragment  @fragment`),
];
