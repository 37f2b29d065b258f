// What a loading screen shows on the way to a stage or a raid: its place in its own light, with the boss large behind the field. The
// heroes of the story stand before it; the game lays them over, as they take turns.
'use strict';
const { TURN, entry, layer, picture, box, blur, clay, contour, disc, define, at, through, glow, linear, radial, radialAt, shape, round } = require('./kit');
const { hero } = require('./heroes/figure');
const { monster } = require('./monsters');
const { lit } = require('./monsters/light');
const { MAPS } = require('./stages/pictures');
const arena = require('./stages/arena');
const { FROM, TO } = require('./stages/land');
const { compose } = require('./stages/stage');
const { stages } = require('../data/core/stages.json');
const sets = require('../data/monster_sets.json');

const SIZE = [1920, 900];          // wider than most screens, for those of phones
const VIEW = [494, -46, 800, 375]; // of the battlefield
const PAD = 20;                    // blurs pale at a picture's edge: more is drawn than shown

// A figure against the light: in the colours of the air before it, with a bright edge.
const against = ({ air, light, dark }, width) =>
  define('ag', JSON.stringify([air, light, dark, width]), (id) =>
    `<filter id="${id}" x="-20%" y="-20%" width="140%" height="140%" color-interpolation-filters="sRGB">` +
      `<feGaussianBlur in="SourceAlpha" stdDeviation="${width}"/><feComponentTransfer result="m"><feFuncA type="linear" slope="2.6"/></feComponentTransfer>` +
      `<feFlood flood-color="${light}" flood-opacity=".8"/><feComposite in2="m" operator="in" result="r"/>` +
      `<feFlood flood-color="${dark}" flood-opacity=".3"/><feComposite in2="SourceGraphic" operator="atop" result="f"/>` +
      '<feMerge><feMergeNode in="r"/><feMergeNode in="f"/></feMerge></filter>');

// Where the boss stands and how tall it is, where sun or moon stand, and the colours of air, light and what is against it.
const LOOKS = {
  stage_01: { at: [1010, 262, 226], sun: [1010, 92, 74], air: '#ff9a5c', light: '#fff0b0', dark: '#7a2a4c',
    sky: ['#3a4a8c', '#6a5a98/.14', '#d8788a/.34', '#ff9f6a/.5', '#ffd08a/.66'] },
  stage_02: { at: [1030, 268, 250], sun: [990, 82, 70], air: '#6a5ab0', light: '#e6ecff', dark: '#1c1c5c' },
  stage_03: { at: [1010, 290, 272], sun: [1010, 78, 72], air: '#5f9488', light: '#f2ffd0', dark: '#0f3a48' },
  stage_04: { at: [1026, 278, 240], sun: [996, 88, 84], air: '#9cb8c0', light: '#fffbe4', dark: '#23365c' },
  stage_05: { at: [1010, 290, 272], sun: [1010, 78, 72], air: '#b0688c', light: '#ffe6d8', dark: '#3c1450' },
  raid: { at: [1010, 286, 262], sun: [1010, 132, 0], air: '#7a58d0', light: '#e8dcff', dark: '#1c1058' }, // the gate is its sun
};

// Sun or moon, large behind the boss, and rays around it.
function heavens({ sun: [x, y, r], light }) {
  const rays = Array.from({ length: 14 }, (_, i) => {
    const a = (i / 14) * TURN + 0.2, half = i % 2 ? 0.05 : 0.09, end = (turn) => [x + Math.cos(turn) * 520, y + Math.sin(turn) * 520].map(round).join(' ');
    return `M${x} ${y}L${end(a - half)}L${end(a + half)}Z`;
  }).join('');
  return disc(x, y, r * 4.2, glow(light, 0.62)) +
    through(blur(5), shape(rays, radialAt(x, y, 520, `${light}@.34`, `${light}@.12/.5`, `${light}@0`))) +
    disc(x, y, r, radial(0.6, 0.35, 0.75, '#ffffff', `${light}/.6`, light));
}

function boss(id, look) {
  const { body: [, tall], draw } = monster(id), [x, y, height] = look.at, k = round(height / tall);
  return at(`translate(${x} ${y}) scale(${k})`, through(against(look, round(1 / k)), draw({ ph: 0.1, wind: -0.4 })));
}

function poster(stage, look, monster) {
  const mist = box(FROM, 150, TO - FROM, 110, 0, linear(0, 0, 0, 1, `${look.air}@0`, `${look.air}@.6`));
  const far = (st) => stage.far(st) + heavens(look) + boss(monster, look) + mist;
  const [x, y, w, h] = VIEW, k = SIZE[0] / w, all = [w + 2 * PAD, h + 2 * PAD];
  const svg = picture(...all.map((side) => side * k), compose({ ...stage, sky: look.sky || stage.sky, far }), [x - PAD, y - PAD, ...all]);
  return layer(lit(svg, stage.light)).extract({ left: PAD * k, top: PAD * k, width: SIZE[0], height: SIZE[1] }).removeAlpha();
}

// ---- who stands before them, down to the knees, as the story covers their boots. They look at the boss, on the right, and its
// light falls on them from there: white, so that each place can tinge it. [hero, x of the middle, top, scale, pose]
const HEROES = [1120, 900], FIGURE = [-220, -260, 900, 1000];
const PAIRS = {
  janejoy: [['jane', 340, 130, 1.56, { tilt: -3, browTilt: 6 }], ['joy', 740, 180, 1.5, { tilt: 2 }]],
  lin: [['lin', 580, 110, 1.78, { tilt: -3 }]],
  emilymax: [['emily', 330, 120, 1.45, { tilt: -2 }], ['max', 700, 140, 1.66, { browTilt: 6 }]],
  charlotterose: [['charlotte', 380, 130, 1.6, { browTilt: 4 }], ['rose', 815, 170, 1.4, {}]],
};
const LIT = clay(7, { light: '#ffffff', lightness: 0.9, soft: 0.7, shade: '#2a1450', shadiness: 0.36, region: FIGURE });
const EDGE = contour(1.4, { colour: '#2a1838', opacity: 0.5, region: FIGURE });
const inFront = ([id, x, y, scale, pose]) =>
  at(`translate(${x} ${y}) scale(${scale}) translate(-210 0)`, through(EDGE, through(LIT, hero(id, { view: 'aim', ...pose }).svg)));

// WebP in both: see kit/render.js
const pictures = [
  ...stages.map(({ id, map_id }) => ({
    file: `assets/ui/loading/${id}.png`,
    draw: () => poster(entry(MAPS, map_id, 'MAPS of content/art/stages/pictures.js'), entry(LOOKS, id, 'LOOKS of content/art/loading_stages.js'), sets[id].boss.id),
    encode: { quality: 93 },
  })),
  { file: 'assets/ui/worldboss/loading.png', draw: () => poster(arena, LOOKS.raid, 'gatequeen'), encode: { quality: 93 } },
  ...Object.keys(PAIRS).map((name) => ({
    file: `assets/ui/loading/heroes_${name}.png`,
    draw: () => picture(...HEROES, PAIRS[name].map(inFront).join('')),
    encode: { quality: 84, alpha: 90 },
  })),
];
module.exports = { pictures };
