// Landscapes for backdrops, each from one line of wishes: sky, sun or moon, clouds, what stands far away, ground, and
// what stands on it. Drawn in a scene of 1280 × 720; the ground begins about y 430.
'use strict';
const { linear, radial, shape, disc, oval, box, line, through, faint, curve, star, chance, round, blur, mix, glow } =
  require('../kit');
const { toy, crowns, tuft, cloud, mound, beams } = require('./props');

const HORIZON = 430;

function sun([x, y, r, colour = '#fff6cf'], veil = 1) {
  return disc(x, y, r * 8, glow(colour, 0.75 * veil)) + disc(x, y, r, radial(0.6, 0.35, 0.8, '#fffdf0', colour));
}
function moon([x, y, r]) {
  return disc(x, y, r * 6, glow('#cfdcff', 0.5)) + disc(x, y, r, radial(0.6, 0.35, 0.8, '#fffdf0', '#d8def8')) +
    disc(x - r * 0.3, y + r * 0.2, r * 0.2, '#b9c2ea', 'opacity=".5"') +
    disc(x + r * 0.3, y - r * 0.3, r * 0.13, '#b9c2ea', 'opacity=".5"');
}
function starry(count, seed = 3, depth = 360) {
  const r = chance(seed);
  return Array.from({ length: count }, (_, i) => (i % 9
    ? disc(r(-40, 1320), r(-40, depth), r(0.6, 1.9), '#fff', `opacity="${round(r(0.3, 0.9))}"`)
    : shape(star(r(0, 1280), r(0, depth), r(4, 9), 4, 0.14), '#fff', 'opacity=".85"'))).join('');
}

// A town far away: rounded blocks, some windows lit.
function skyline(y, colours, lit, seed = 5, size = 1) {
  const r = chance(seed);
  let town = '';
  for (let x = -40; x < 1320;) {
    const w = r(46, 96) * size, h = r(70, 230) * size, c = mix(colours[0], colours[1], r());
    town += box(x, y - h, w, h + 40, 8, linear(1, 0, 0, 1, mix(c, '#fff0d0', 0.22), c), `filter="${toy(3)}"`);
    if (r() < 0.3) town += line(`M${round(x + w / 2)} ${round(y - h)}V${round(y - h - 26 * size)}`, c, 3);
    for (let wy = y - h + 14; wy < y - 10; wy += 17) {
      for (let wx = x + 9; wx < x + w - 12; wx += 15) {
        if (r() < lit) town += box(wx, wy, 7, 9, 2, r() < 0.8 ? '#ffe08a' : '#ffb070', `opacity="${round(r(0.6, 1))}"`);
      }
    }
    x += w + r(2, 10);
  }
  return town;
}

const buttes = (y, c, seed, n = 7) => {
  const r = chance(seed);
  return Array.from({ length: n }, (_, i) => {
    const x = (i + r(0.2, 0.8)) * (1320 / n), h = r(60, 190);
    return [0, 1, 2].map((k) =>
      box(x + k * 30 - 40, y - h * [0.7, 1, 0.8][k], 44, h + 30, 16, linear(1, 0, 0, 0, ...c), `filter="${toy(4)}"`)
    ).join('');
  }).join('');
};

// A road or path to the horizon.
function road([colour, edge], turn = 0) {
  const d = curve([
    [640 + turn, HORIZON + 4],
    [660 + turn, HORIZON + 4],
    [700 + turn * 0.3, 520],
    [860, 700],
    [1000, 840],
    [280, 840],
    [420, 700],
    [600 + turn * 0.3, 520],
  ]);
  return shape(d, mix(edge, '#1c2350', 0.3), `opacity=".4" transform="translate(-6 5)" filter="${blur(5)}"`) +
    shape(d, linear(0.5, 0, 0.5, 1, colour, edge),
      `filter="${toy(8, { light: edge, shade: '#fffbe8', shadiness: 0.5, lightness: 0.4 })}"`);
}

// Grass grows larger towards the eye, and not on the road.
function grass(colours, seed, free) {
  const r = chance(seed), tufts = [];
  for (let i = 0; i < 130; i++) {
    const y = HORIZON + 16 + r() * r() * 280, near = (y - HORIZON) / 290, x = r(-20, 1300);
    if (!free || Math.abs(x - 640) > 30 + near * 260) {
      tufts.push(tuft(x, y, 4 + near * 12, colours[i % colours.length]));
    }
  }
  return faint(0.7, ...tufts);
}

function petals(colour, seed, count = 60) {
  const r = chance(seed);
  return Array.from({ length: count }, () => {
    const x = r(1280), y = r(720);
    return oval(x, y, r(3, 8), r(2, 4), colour,
      `opacity="${round(r(0.4, 0.95))}" transform="rotate(${round(r(180))} ${round(x)} ${round(y)})"`);
  }).join('');
}

const FAR = {
  crowns: (c, o) =>
    [[HORIZON - 30, 170, c[0], 5, 2.4, 64], [HORIZON, 150, c[1], 9, 1.2, 74]].map((row) =>
      crowns(...row, o.moon ? mix(row[2], '#c8d4ff', 0.4) : undefined)
    ).join(''),
  hills: (c) =>
    mound([
      [-80, 420],
      [120, 330],
      [330, 380],
      [560, 300],
      [800, 372],
      [1040, 312],
      [1360, 390],
      [1360, 520],
      [-80, 520],
    ], c[0], mix(c[0], c[1], 0.6), 8) +
    mound([[-80, 440], [200, 380], [480, 420], [760, 372], [1100, 420], [1360, 380], [1360, 540], [-80, 540]],
      mix(c[0], c[1], 0.5), c[1], 8),
  town: (c, o) => through(blur(1.2), skyline(HORIZON + 6, c, o.windows ?? 0.25, 5)),
  buttes: (c) => through(blur(1.4), buttes(HORIZON + 4, [c[0], c[1]], 7)),
};

// o: sky (colours from top to horizon), sun, moon, stars, clouds [[x, y, r]], cloud (colour), far: [kind, high, low],
// ground (near horizon, middle, near the eye), road, grass, things: svg, beams, tint: a last veil of colour.
function view(o) {
  const ground = shape(
    `M-80 ${HORIZON}C200 ${HORIZON - 16} 420 ${HORIZON + 8} 660 ${HORIZON}S1100 ${HORIZON - 12} 1360 ${
      HORIZON + 4
    }V820H-80Z`,
    linear(0.5, 0, 0.5, 1, ...o.ground),
  );
  return box(-80, -80, 1440, 900, 0, linear(0.5, 0, 0.5, 0.7, ...o.sky)) + (o.stars ? starry(o.stars) : '') +
    (o.sun ? sun(o.sun) : '') + (o.moon ? moon(o.moon) : '') +
    (o.clouds || []).map(([x, y, r]) =>
      cloud(x, y, r, { colour: o.cloud || '#fffaf0', shade: o.cloudShade || '#5f9ad8' })
    ).join('') + FAR[o.far[0]](o.far.slice(1), o) +
    box(-80, HORIZON - 150, 1440, 170, 0, linear(0, 0, 0, 1, `${o.sky.at(-1)}@0`, `${o.sky.at(-1)}@.55`)) + ground +
    (o.road ? road(o.road, o.turn) : '') + (o.grass ? grass(o.grass, 7, o.road) : '') + (o.things ? o.things() : '') +
    (o.sun && o.beams !== false ? beams([[1180, 90, 0.26], [1010, 60, 0.2], [840, 50, 0.14]], o.sun[3]) : '');
}

module.exports = { view, petals, starry };
