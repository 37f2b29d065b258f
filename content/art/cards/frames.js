// The card of each rarity: what lies behind the picture and what lies over it. Heroes, monsters and gems share the
// six frames; the rarer a card, the more light, metal and ornament. Drawn in units of 236 × 354 for 1024 × 1536 px.
'use strict';
const { define, linear, radial, shape, disc, box, line, at, through, curve, star, chance, round, blur, mix, clay, worn,
  picture } = require('../kit');
const { lettering } = require('../kit/lettering');

const WIDTH = 236, HEIGHT = 354, PIXELS = [1024, 1536];
const BODY = { x: 8, y: 20, w: 220, h: 327, r: 19 }; // the card itself; wings, crown and glow have room around it
const MIDDLE = WIDTH / 2, TOP = BODY.y, BOTTOM = BODY.y + BODY.h, SIDES = [BODY.x, BODY.x + BODY.w];
const RAINBOW = ['#ff8d9f', '#ffbf66', '#fff08a', '#8df0ae', '#7ad2ff', '#bda0ff', '#ff98d6'];
const AREA = { region: [-20, -20, 280, 400] };

const TIERS = [
  { id: 'common',   letters: 'C',   ink: '#808985', metal: ['#c3cbc6', '#808985', '#5c6664'], sky: ['#e9efe6', '#b9c8bb'], frame: 8,    glow: 0 },
  { id: 'uncommon', letters: 'U',   ink: '#299d49', metal: ['#9be08a', '#299d49', '#176a48'], sky: ['#f3f8c8', '#86cf86'], frame: 8.6,  glow: 0.3 },
  { id: 'rare',     letters: 'R',   ink: '#2588c7', metal: ['#9fe0ff', '#2588c7', '#1c4f98'], sky: ['#e8fbff', '#6fbdec'], frame: 9.4,  glow: 0.42 },
  { id: 'sr',       letters: 'SR',  ink: '#9854c9', metal: ['#e6bfff', '#9854c9', '#4f2a93'], sky: ['#ffd0f0', '#6a49b8'], frame: 10.2, glow: 0.6 },
  { id: 'ssr',      letters: 'SSR', ink: '#be881b', metal: ['#fff0b0', '#e2a62e', '#9a5a1c'], sky: ['#fff9dc', '#f0a23c'], frame: 11,   glow: 0.75 },
  { id: 'ur',       letters: 'UR',  ink: '#db6388', metal: ['#ffffff', '#ffd3ea', '#b48ae0'], sky: ['#ffe9fb', '#6a5ad8'], frame: 11,   glow: 0.9 },
].map((tier, level) => ({ ...tier, level }));

const rainbow = (x1, y1, x2, y2, opacity = 1) =>
  linear(x1, y1, x2, y2, ...[...RAINBOW, RAINBOW[0]].map((c) => `${c}@${opacity}`));
const metalOf = (
  { id, metal },
) => (id === 'ur' ? rainbow(0, 0, 1, 1) : linear(0.85, 0, 0.15, 1, metal[0], metal[1] + '/.45', metal[2]));
const spark = (x, y, r, opacity = 1) => shape(star(x, y, r, 4, 0.13), '#fff', `opacity="${round(opacity)}"`);
const grown = (by) => [BODY.x - by, BODY.y - by, BODY.w + 2 * by, BODY.h + 2 * by, BODY.r + by];

// Where the picture shows, inside the frame.
const windowOf = ({ frame }) => [
  BODY.x + frame,
  BODY.y + frame,
  BODY.w - 2 * frame,
  BODY.h - 2 * frame,
  BODY.r - frame * 0.55,
];
const inWindow = (tier, ...parts) => {
  const [x, y, w, h, r] = windowOf(tier);
  const clip = define('cw', tier.id,
    (id) => `<clipPath id="${id}"><rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}"/></clipPath>`);
  return `<g clip-path="${clip}">${parts.join('')}</g>`;
};

// ---- the scene behind the figure
const BEHIND_HEAD = [126, 150], BEHIND_GEM = [118, 163];

const hill = (y, high, low) =>
  shape(curve([[-30, y + 14], [50, y - 8], [120, y + 8], [190, y - 12], [270, y + 6], [280, 380], [-40, 380]]),
    linear(0.8, 0, 0.3, 1, high, low), `filter="${clay(6)}"`);

// What shines from one point behind the figure.
const shining = ([x, y]) => ({
  rays(count, width, colour, opacity) {
    const far = (t) => `${round(x + 340 * Math.cos(t))} ${round(y + 340 * Math.sin(t))}`;
    const ray = (i) =>
      `M${x} ${y}L${far((i / count) * Math.PI * 2 + 0.08)}L${far((i / count) * Math.PI * 2 + 0.08 + width)}Z`;
    return shape(Array.from({ length: count }, (_, i) => ray(i)).join(''), colour,
      `opacity="${opacity}" filter="${blur(1.6)}"`);
  },
  halo: (r, ...colours) => disc(x, y, r, radial(0.5, 0.5, 0.5, ...colours)),
  ring: (r, colour, width, more = '') => disc(x, y, r, 'none', `stroke="${colour}" stroke-width="${width}" ${more}`),
});
const cloud = (x, y, r) =>
  through(clay(2.6, { shade: '#5f9ad8', shadiness: 0.35, ...AREA }), disc(x, y, r, '#fff'),
    disc(x + r, y + r * 0.25, r * 0.8, '#fff'), disc(x - r, y + r * 0.3, r * 0.7, '#fff'),
    box(x - r * 1.7, y + r * 0.1, r * 3.5, r * 0.95, r * 0.47, '#fff'));
const crystal = (x, y, w, h, turn, colour) =>
  at(`translate(${x} ${y}) rotate(${turn})`,
    through(clay(2.4),
      shape(`M${-w} ${-h * 0.5}L0 ${-h}L${w} ${-h * 0.5}V${h}H${-w}Z`,
        linear(0.9, 0, 0.1, 1, '#ffffff', colour, mix(colour, '#5a3fd0', 0.5)))));

const SCENES = {
  common: () => hill(236, '#cfdbca', '#93a89a'),
  uncommon: () =>
    [0, 1, 2, 3, 4].map((i) =>
      disc(20 + i * 52, 214 - (i % 2) * 16, 34 - (i % 2) * 5, radial(0.7, 0.3, 0.8, '#c6ec92', '#5cb06a'),
        `filter="${blur(1)}"`)
    ).join('') + hill(234, '#b7e67a', '#3f9b58'),
  rare: ({ rays }) =>
    cloud(44, 128, 15) + cloud(198, 96, 18) + cloud(204, 206, 13) + cloud(26, 216, 12) +
    hill(250, '#7fd0d8', '#2b7fb4') + rays(10, 0.18, '#fff', 0.22),
  sr: ({ rays, halo, ring }) =>
    rays(12, 0.2, '#ffe3ff', 0.26) + halo(98, '#fff1ff@.95', '#ffc9f3@.6/.6', '#ffb0ee@0') +
    ring(90, '#fff', 2, 'opacity=".6"') + hill(262, '#b07fe0', '#4a2a90'),
  ssr: ({ rays, halo, ring }) =>
    rays(16, 0.2, '#fffbe0', 0.5) + halo(106, '#fffef0', '#ffeaa0@.7/.6', '#ffdf80@0') + ring(96, '#fff8d0', 5) +
    ring(103, '#c97f24', 1.5, 'stroke-dasharray="3 7" opacity=".7"') + hill(266, '#ffd47a', '#b8622e'),
  ur: ({ rays, halo, ring }) =>
    box(0, 0, WIDTH, HEIGHT, 0, linear(0.9, 0, 0.1, 1, '#6f6bf0', '#b57af0/.45', '#ff9ac8')) +
    shape('M-24 354L118 0H212L71 354Z', rainbow(0, 0, 0, 1, 0.55)) + rays(18, 0.18, '#fff', 0.36) +
    halo(110, '#ffffff', '#fff0fb@.75/.55', '#ffd8f4@0') +
    RAINBOW.slice(0, 6).map((c, i) => ring(104 - i * 3.4, c, 3.6)).join('') +
    crystal(24, 268, 12, 44, -14, '#ffb0e0') + crystal(49, 284, 9, 34, -4, '#a8d8ff') +
    crystal(212, 270, 12, 46, 14, '#b8ffd8') + crystal(188, 286, 9, 32, 5, '#ffe08a'),
};

const SHEEN = [0, 0, 0.16, 0.2, 0.3, 0.34];

function glitter({ level }) {
  const r = chance(level * 97 + 5);
  return Array.from({ length: [0, 4, 8, 16, 22, 34][level] }, () => spark(r(16, 220), r(30, 280), r(1.4, 2.6 + level * 0.6), r(0.5, 1)))
    .join('');
}

function scene(tier, centre) {
  const sheen = SHEEN[tier.level] &&
    shape('M-24 354L118 0H175L33 354ZM57 354L198 0H212L71 354Z', '#fff', `opacity="${SHEEN[tier.level]}"`);
  return box(0, 0, WIDTH, HEIGHT, 0, radial(0.55, 0.4, 0.8, ...tier.sky)) + SCENES[tier.id](shining(centre)) + glitter(tier) +
    (sheen || '');
}

// ---- frame and ornaments
function frame(tier) {
  const { level, id, metal } = tier, ur = id === 'ur';
  const glow = tier.glow &&
    box(...grown(1), ur ? rainbow(0, 0, 1, 1) : tier.ink,
      `opacity="${tier.glow}" filter="${blur([0, 2.6, 2.8, 3, 3.2, 3.4][level])}"`);
  const second = level >= 2 &&
    box(...grown(-3.2), 'none', `stroke="${ur ? '#fff' : metal[0]}" stroke-width="1.3" opacity=".9"`);
  return (glow || '') +
    through(
      clay(3.6 + level * 0.4, {
        light: '#fff4cf',
        lightness: 0.75,
        shade: ur ? '#7a3fb0' : '#1f1747',
        shadiness: 0.34,
        ...AREA,
      }),
      box(...grown(0), metalOf(tier)),
    ) + (second || '');
}

const jewel = (x, y, r, pale, deep, area = AREA) =>
  through(clay(r * 0.32, { lightness: 0.8, ...area }),
    shape(`M${x} ${y - r}L${x + r * 0.8} ${y}L${x} ${y + r}L${x - r * 0.8} ${y}Z`, linear(0.9, 0, 0.1, 1, pale, deep),
      `stroke="${deep}" stroke-width="1.2" stroke-linejoin="round"`)) +
  line(`M${x + r * 0.1} ${y - r * 0.6}L${x + r * 0.45} ${y}`, '#fff', r * 0.16, 'opacity=".9"');

// A claw of metal with a gem over each corner.
function corners(tier) {
  const { level, id, metal } = tier, ur = id === 'ur', long = level > 3 ? 50 : 40, inner = level > 3 ? 34 : 28;
  const gem = ur ? ['#ffffff', '#ff9fd6'] : id === 'ssr' ? ['#fffbe0', '#e08f2a'] : ['#ffe6ff', '#a35be6'];
  const claw =
    through(clay(2.6, { lightness: 0.8, ...AREA }),
      shape(`M-4 38C-6 7 7 -6 ${long} -4C${inner} 3 27 5 25 14C17 15 15 17 14 25C5 27 3 ${inner} -4 ${long}Z`,
        ur ? rainbow(0, 0, 1, 1) : linear(0.8, 0, 0.2, 1, metal[0], metal[1]),
        `stroke="${ur ? '#fff' : metal[2]}" stroke-opacity="${ur ? 0.9 : 0.4}" stroke-width="1.2"`)) +
    jewel(10, 10, level > 3 ? 7.6 : 6.4, ...gem);
  const [l, r] = SIDES;
  return [[l, TOP, 1, 1], [r, TOP, -1, 1], [l, BOTTOM, 1, -1], [r, BOTTOM, -1, -1]].map(([x, y, sx, sy]) =>
    at(`translate(${x} ${y}) scale(${sx} ${sy})`, claw)
  ).join('');
}

function ornaments(tier) {
  const { level, id } = tier, [left, right] = SIDES;
  if (id === 'uncommon') {
    const leaf = (x, y, turn) =>
      at(`translate(${x} ${y}) rotate(${turn})`,
        shape('M0 0C6 -12 20 -14 28 -8C22 2 10 6 0 0Z', linear(0.8, 0, 0.2, 1, '#d2f59a', '#3fa055'),
          `filter="${clay(1.8)}"`));
    return leaf(left + 24, BOTTOM - 6, 196) + leaf(right - 24, TOP + 6, 16);
  }
  if (id === 'rare') {
    return [[MIDDLE, BOTTOM - 2], [left + 5, 184], [right - 5, 184]].map(([x, y]) => jewel(x, y, 7, '#e2fbff', '#3f9fe0'))
      .join('');
  }
  return level < 3 ? '' : corners(tier);
}

// Golden or rainbow feathers at both sides of the badge.
function wings(tier) {
  const ur = tier.id === 'ur';
  if (tier.level < 4) return '';
  const wing = [[34, -4, -24], [30, 4, -8], [26, 11, 8]].map(([l, y, turn]) =>
    at(`translate(22 ${y}) rotate(${turn})`,
      shape(`M0 -6C${l * 0.4} -10 ${l} -8 ${l + 10} 0C${l} 5 ${l * 0.4} 7 0 6Z`,
        ur ? rainbow(0, 0, 1, 0) : linear(0.5, 0, 0.5, 1, '#fff6c8', '#e5a133'),
        `stroke="${ur ? '#fff' : '#a8641e'}" stroke-opacity=".5"`))
  ).join('');
  return [1, -1].map((side) =>
    at(`translate(${MIDDLE} ${TOP + 5}) scale(${side * 0.92} .92)`, through(clay(2.2, { lightness: 0.8, ...AREA }), wing))
  ).join('');
}

// The letters of the rarity on the upper edge, with what crowns them.
function tierBadge(tier) {
  const { level, id, metal, letters } = tier, ur = id === 'ur';
  const w = [33, 33, 35, 48, 60, 52][level], h = [25, 25, 27, 28, 30, 30][level], x = MIDDLE - w / 2,
    y = TOP - (ur ? 4 : 9), r = h / 2.3;
  const size = [16, 16, 17, 18, 18, 19][level],
    crown = ur ? at(`translate(${MIDDLE - 10.4} ${TOP - 20}) scale(.65)`, worn('crown', 60)) : '';
  return wings(tier) + box(x, y + 2.6, w, h, r, '#1a1238', `opacity=".4" filter="${blur(2.4)}"`) +
    box(x, y, w, h, r, ur ? rainbow(0, 0, 1, 0.4) : linear(0.7, 0, 0.3, 1, ...metal),
      `filter="${clay(2.6, { lightness: 0.8 })}"`) +
    box(x + 1.4, y + 1.4, w - 2.8, h - 2.8, r - 1, 'none', 'stroke="#fff" stroke-width="1.3" opacity=".85"') +
    lettering(letters, {
      x: MIDDLE,
      y: y + h / 2 + size * 0.35,
      size,
      font: 'mitr',
      fill: '#fff',
      edge: ur ? '#7a3fb0' : metal[2],
      edgeWidth: 3,
    }) + crown;
}

// The plate for a name: a little glass at the foot of the card. top and height in card units.
function plate(tier, top, height) {
  const { id, level } = tier, ur = id === 'ur', x = 18.4, w = WIDTH - 2 * x, r = 13;
  return box(x, top + 2.6, w, height, r, '#141a30', `opacity=".35" filter="${blur(3.4)}"`) +
    box(x, top, w, height, r, id === 'ssr' ? '#fff3cf' : ur ? '#fff5fb' : '#ffffff',
      `fill-opacity="${level >= 4 ? 0.92 : 0.84}"`) +
    (ur ? box(x, top, w, height, r, rainbow(0, 0, 1, 0, 0.34)) : '') +
    box(x + 0.8, top + 0.8, w - 1.6, height - 1.6, r - 0.8, 'none',
      `stroke="${id === 'ssr' ? '#e9b24a' : '#fff'}" stroke-width="${level >= 3 ? 1.9 : 1.3}"`);
}

function stars(tier, y, size = 5.4, gap = 15.4) {
  const ur = tier.id === 'ur', plain = tier.id === 'common';
  return Array.from({ length: tier.level + 1 }, (_, i) => {
    const x = 118 + (i - tier.level / 2) * gap;
    return shape(star(x, y, size, 5, 0.52), ur ? RAINBOW[i] : plain ? '#c3cbc6' : '#ffc445',
      `stroke="${ur ? '#a8488a' : plain ? '#6f7a76' : '#c77a22'}" stroke-width="1.2" stroke-linejoin="round"`) +
      shape(star(x + 0.5, y - 0.6, size * 0.46, 5, 0.52), '#fff', 'opacity=".75"');
  }).join('');
}

const nameInk = ({ id, ink }) => mix(id === 'ur' ? '#b0407e' : ink, '#2a2440', 0.35);

// Shade at the foot, so that the plate stands out from any figure.
const footShade = (tier) =>
  box(0, HEIGHT - 130, WIDTH, 130, 0, linear(0, 0, 0, 1, tier.metal[2] + '@0', tier.metal[2] + '@.85'));
const innerRim = (tier) => {
  const [x, y, w, h, r] = windowOf(tier);
  return box(x, y, w, h, r, 'none', `stroke="#1f1747" stroke-width="4.4" opacity=".22" filter="${blur(1.8)}"`) +
    box(x, y, w, h, r, 'none', `stroke="#fff" stroke-width="1.4" opacity="${round(0.6 + tier.level * 0.08)}"`);
};
const edgeSparks = (tier) => {
  const r = chance(tier.level + 50);
  return Array.from({ length: [0, 0, 0, 4, 9, 14][tier.level] }, () => {
    const side = Math.floor(r(4)), t = r();
    return spark(side < 2 ? 12 + t * 212 : SIDES[side - 2], side < 2 ? [TOP + 2, BOTTOM - 3][side] : TOP + t * BODY.h,
      r(3.4, 8), 0.95);
  }).join('');
};

const svg = (body) => picture(...PIXELS, body, [0, 0, WIDTH, HEIGHT]);

// The two layers of a card. Between them comes the figure, cut to the window.
const back = (tier, centre = BEHIND_HEAD) => svg(frame(tier) + inWindow(tier, scene(tier, centre)));
const front = (tier, ...more) =>
  svg(
    inWindow(tier, footShade(tier)) + innerRim(tier) + ornaments(tier) + tierBadge(tier) + more.join('') +
      edgeSparks(tier),
  );

// The same for a figure that steps over the frame: all of the frame lies behind it but the letters of the rarity.
const whole = (tier, inside) => svg(frame(tier) + inWindow(tier, inside) + innerRim(tier) + ornaments(tier) + edgeSparks(tier));
const top = (tier) => svg(inWindow(tier, footShade(tier)) + tierBadge(tier));

module.exports = {
  BEHIND_GEM,
  TIERS,
  WIDTH,
  HEIGHT,
  PIXELS,
  RAINBOW,
  spark,
  inWindow,
  back,
  front,
  whole,
  top,
  glitter,
  plate,
  stars,
  nameInk,
  svg,
  metalOf,
  jewel,
  frame,
};
