// The two highest cards of a hero are pictures of their own: another place, another pose, a skill at work, and what is too large
// for the frame steps over it. card.js in the hero's folder says it in units of the card, 236 wide and 354 high:
//
//   place    where it is: a name of places.js
//   pose     in the words of heroes/figure.js;  nose: where the face is, turn: how far all of the figure leans
//   size     units for a figure pixel; negative for who looks to the left
//   far      pictures inside the frame;  behind, before: the hero, over the frame
//
// Each picture is [name, x, y, width, turn, light], by its middle; a negative width mirrors it, a light above 1 makes it paler. The
// name is the path of an effect of the fight below assets/, or that of a picture in the Fluent set.
'use strict';
const { at, blur, box, clay, define, disc, glow, piece, radial, raw, round, shape, through } = require('../kit');
const { hero } = require('../heroes/figure');
const { CAST } = require('../heroes/cast');
const { tinted } = require('../scenery/props');
const { place, placeOf } = require('./places');
const { WIDTH, HEIGHT, glitter } = require('./frames');
const EFFECTS = [
  require('../effects/fire'),
  require('../effects/magic'),
  require('../effects/weather'),
  require('../effects/things'),
  require('../effects/plants'),
].flatMap(({ pictures }) => pictures);

const NOSE = [122, 166], SIZE = 0.54;
const sceneOf = (id, tier) => CAST[id].card[tier.id];

// The drawing of an effect, its middle at (0, 0).
function effect(name, width) {
  const found = EFFECTS.find(({ file }) => file === `assets/${name}.png`);
  if (!found) throw new Error(`No effect is drawn into assets/${name}.png.`);
  const svg = found.draw(), [x, y, wide, tall] = svg.match(/viewBox="([^"]+)"/)[1].split(' ').map(Number);
  const drawing = svg.slice(svg.indexOf('>') + 1, svg.lastIndexOf('</svg>'));
  return at(`scale(${(width / wide).toFixed(3)}) translate(${round(-x - wide / 2)} ${round(-y - tall / 2)})`, drawing);
}

function thing([name, x, y, size, turn = 0, light = 1]) {
  const width = Math.abs(size), own = (svg) => (light === 1 ? svg : tinted(light, light, light)(svg));
  const fluent = () => piece(`translate(${-width / 2} ${-width / 2}) scale(${round(width / 32)})`, own(raw(name)));
  return at(`translate(${x} ${y}) rotate(${turn}) scale(${Math.sign(size)} 1)`, name.includes('/') ? own(effect(name, width)) : fluent());
}
const things = (list = []) => list.map(thing).join('');

// The place, far away: rays and light stand behind the head, and the corners are dark.
const RAYS = 15;
function inside(id, tier) {
  const { place: name, nose: [x, y] = NOSE, far } = sceneOf(id, tier), { light, shade } = placeOf(name);
  const end = (turn) => [x + 330 * Math.cos(turn), y + 330 * Math.sin(turn)].map(round).join(' ');
  const ray = (_, i) => `M${x} ${y}L${end((i / RAYS) * 6.283)}L${end((i / RAYS) * 6.283 + 0.14)}Z`;
  return through(blur(0.6), place(name)) + shape(Array.from({ length: RAYS }, ray).join(''), light, `opacity=".2" filter="${blur(2)}"`) +
    disc(x, y, 110, glow(light, 0.55)) + things(far) +
    box(0, 0, WIDTH, HEIGHT, 0, radial(0.5, 0.45, 0.62, `${shade}@0/.55`, `${shade}@.6`)) + glitter(tier);
}

// The hero in the light of the place, with a shadow on what lies behind.
function figure(id, tier) {
  const { place: name, pose, nose = NOSE, turn = 0, size = SIZE, behind, before } = sceneOf(id, tier), { light, shade } = placeOf(name);
  const drawn = hero(id, { ...CAST[id].stand, extra: '', ...pose }), scale = [size, Math.abs(size)];
  const there = nose.map((to, i) => round(to - drawn.nose[i] * scale[i]));
  const lit = through(clay(7, { light, lightness: 0.85, shade, shadiness: 0.4 }), drawn.svg);
  const standing = at(`rotate(${turn} ${nose}) translate(${there}) scale(${scale})`, lit);
  return through(edge(shade), things(behind)) + through(edge(shade), standing) + things(before);
}

// A thin dark edge around what is solid, and a soft shadow to the lower left.
const edge = (colour) => define('ce', colour, (id) => {
  const laid = (from, opacity, result) =>
    `<feFlood flood-color="${colour}" flood-opacity="${opacity}"/><feComposite in2="${from}" operator="in" result="${result}"/>`;
  return `<filter id="${id}" x="-10%" y="-10%" width="120%" height="120%" color-interpolation-filters="sRGB">` +
    '<feComponentTransfer in="SourceAlpha" result="m"><feFuncA type="linear" slope="6" intercept="-4.4"/></feComponentTransfer>' +
    '<feGaussianBlur in="m" stdDeviation="1.1"/><feComponentTransfer result="e"><feFuncA type="linear" slope="2"/></feComponentTransfer>' +
    '<feGaussianBlur in="m" stdDeviation="4"/><feOffset dx="-4" dy="6" result="s"/>' + laid('s', 0.55, 'far') + laid('e', 0.6, 'near') +
    '<feMerge><feMergeNode in="far"/><feMergeNode in="near"/><feMergeNode in="SourceGraphic"/></feMerge></filter>';
});

module.exports = { inside, figure };
