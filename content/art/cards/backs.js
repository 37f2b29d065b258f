// Card backs, the empty frames of gem cards, and the pack that cards come in.
'use strict';
const { linear, linearAt, radial, shape, disc, box, line, at, through, polygon, star, chance, round, clay, picture,
  glow, mix } = require('../kit');
const { lettering } = require('../kit/lettering');
const { BEHIND_GEM, WIDTH, PIXELS, spark, back, front, plate, stars, jewel, TIERS } = require('./frames');
const { layer } = require('../kit');

// Where pages write a gem's name, in card pixels.
const TITLE = { y: 1326, height: 134 };
const unit = WIDTH / PIXELS[0];

const gemFrame = (tier) =>
  layer(back(tier, BEHIND_GEM)).composite([{
    over: layer(front(tier, plate(tier, TITLE.y * unit, TITLE.height * unit), stars(tier, TITLE.y * unit - 9))),
  }]);

// ---- the back: the team's star on woven cloth, plain or precious
const BACKS = {
  card_back: {
    metal: ['#bff0e4', '#3aa79f', '#15545f'],
    cloth: ['#3fb5ab', '#146a74'],
    thread: '#8fe6d2',
    emblem: ['#fffbe8', '#e3c48c'],
    gem: ['#ffe6a8', '#e08f2a'],
  },
  card_back_rare: {
    metal: ['#fff0b0', '#e2a62e', '#9a5a1c'],
    cloth: ['#8a5fd8', '#3a2486'],
    thread: '#c9a2ff',
    emblem: ['#fffbe0', '#f0ac3a'],
    gem: ['#ffd9f6', '#c04fd0'],
  },
};

function cardBack(name) {
  const look = BACKS[name], rare = name === 'card_back_rare', r = chance(9);
  const lattice = Array.from({ length: 22 },
    (_, i) => `M${-180 + i * 26} -10L${200 + i * 26} 370M${-180 + i * 26} 370L${200 + i * 26} -10`).join('');
  const petals = Array.from({ length: 12 },
    (_, i) =>
      at(`rotate(${i * 30} 118 177)`,
        shape('M118 84C128 104 128 120 118 136C108 120 108 104 118 84Z', look.thread, 'opacity=".42"'))).join('');
  const region = { region: [-10, -10, 260, 380] };
  const cloth = box(10, 10, 216, 334, 14, radial(0.5, 0.45, 0.75, ...look.cloth)) +
    line(lattice, look.thread, 1.1, 'opacity=".22"') + petals +
    disc(118, 177, 78, glow(look.emblem[0], rare ? 0.55 : 0.3)) +
    disc(118, 177, 56, 'none', `stroke="${look.thread}" stroke-width="2" opacity=".8"`) +
    disc(118, 177, 61, 'none', `stroke="${look.thread}" stroke-width="1" stroke-dasharray="2 6" opacity=".8"`);
  const emblem =
    through(clay(4, region),
      shape(star(118, 179, 44, 5, 0.52), linear(0.85, 0, 0.15, 1, ...look.emblem),
        `stroke="${look.emblem[1]}" stroke-width="9" stroke-linejoin="round"`)) +
    shape(star(118, 179, 25, 5, 0.52), mix(look.emblem[1], '#8a4a1c', 0.25), 'opacity=".4"');
  const sparks = rare
    ? Array.from({ length: 24 }, () => spark(r(20, 216), r(20, 334), r(1.6, 6), r(0.5, 1))).join('')
    : '';
  const clip = '<clipPath id="bk"><rect x="11" y="11" width="214" height="332" rx="12"/></clipPath>';
  return picture(512, 768,
    through(clay(4, { ...region, lightness: 0.75 }), box(4, 4, 228, 346, 20, linear(0.85, 0, 0.15, 1, ...look.metal))) +
      clip + `<g clip-path="url(#bk)">${cloth}${emblem}${sparks}</g>` +
      box(11, 11, 214, 332, 12, 'none', 'stroke="#fff" stroke-width="1.6" opacity=".7"') +
      [[118, 11], [118, 343], [11, 177], [225, 177]].map(([x, y]) => jewel(x, y, 8, ...look.gem)).join(''), [
    0,
    0,
    236,
    354,
  ]);
}

// ---- the pack: foil with crimped ends; it tears at 19.5 % of its height
function pack() {
  const teeth = (y, step) =>
    Array.from({ length: 31 }, (_, i) => `${i ? 'L' : ''}${round(12 + i * 9.2)} ${y + (i % 2 ? step : 0)}`).join('');
  const body = `M${teeth(8, 5)}L288 442${
    Array.from({ length: 31 }, (_, i) => `L${round(288 - i * 9.2)} ${442 - (i % 2 ? 5 : 0)}`).join('')
  }Z`;
  const folds = [20, 25, 30, 420, 425, 430].map((y) =>
    line(`M14 ${y}H286`, '#fff', 1.4, 'opacity=".5"') + line(`M14 ${y + 2}H286`, '#3a2486', 1.2, 'opacity=".35"')
  ).join('');
  const r = chance(4), region = { region: [-10, -10, 320, 470] };
  const rays = Array.from({ length: 14 }, (_, i) =>
    polygon([
      [150, 232],
      ...[-0.09, 0.09].map((d) => [150 + 400 * Math.cos(i * 0.4488 + d), 232 + 400 * Math.sin(i * 0.4488 + d)]),
    ], '#fff', 'opacity=".13"')).join('');
  const cards = [[-20, 84, '#bda0ff', '#6a48b8'], [16, 96, '#9fe0ff', '#2588c7'], [-3, 90, '#fff8e0', '#f0c98a']].map((
    [turn, x, pale, deep],
  ) =>
    at(`rotate(${turn} 150 330)`,
      through(clay(4, region), box(x + 6, 150, 112, 164, 14, linear(0.8, 0, 0.2, 1, pale, deep))),
      box(x + 12, 156, 100, 152, 10, 'none', 'stroke="#fff" stroke-width="2" opacity=".7"'))
  ).join('');
  const emblem =
    through(clay(4, region),
      shape(star(150, 236, 40, 5, 0.52), linear(0.85, 0, 0.15, 1, '#ffd873', '#ef7f3c'),
        'stroke="#f2913f" stroke-width="10" stroke-linejoin="round"')) +
    shape(star(150, 236, 22, 5, 0.52), '#fff6cf', 'opacity=".7"');
  return picture(600, 900,
    `<clipPath id="pk"><path d="${body}"/></clipPath>` +
      through(clay(7, { ...region, lightness: 0.7 }),
        shape(body, linearAt(280, 0, 20, 450, '#7fe3d2', '#2f9bb0/.35', '#5a4fc0/.75', '#8a4fb8'))) +
      `<g clip-path="url(#pk)">${rays}${disc(150, 232, 150, glow('#fff6cf', 0.75))}</g>` + cards + emblem +
      lettering('TRELVO', {
        x: 150,
        y: 128,
        size: 50,
        font: 'lilita',
        fill: '#fffaf0',
        edge: '#4a2f8a',
        edgeWidth: 9,
        spacing: 2,
      }) +
      lettering('HERO CARDS', {
        x: 150,
        y: 392,
        size: 24,
        font: 'mitr',
        fill: '#fff',
        edge: '#4a2f8a',
        edgeWidth: 5,
        spacing: 2,
      }) +
      folds +
      `<g clip-path="url(#pk)">${polygon([[40, 450], [190, 0], [226, 0], [76, 450]], '#fff', 'opacity=".16"')}${
        polygon([[92, 450], [242, 0], [252, 0], [102, 450]], '#fff', 'opacity=".2"')
      }</g>` +
      Array.from({ length: 16 }, () => spark(r(26, 274), r(50, 400), r(2, 7), r(0.5, 1))).join(''), [0, 0, 300, 450]);
}

const pictures = [
  ...TIERS.map((tier) => ({
    file: `assets/cards/gems/soft_glass_v1/${tier.id}_master.png`,
    draw: () => gemFrame(tier),
    encode: { quality: 88, alpha: 90 },
  })),
  ...Object.keys(BACKS).map((name) => ({ file: `assets/gems/v080/${name}.png`, draw: () => cardBack(name) })),
  { file: 'assets/gacha/pack.png', draw: pack },
];
module.exports = { pictures };
