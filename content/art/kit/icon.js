// One treatment for every icon, whoever drew it: the same light, the same thin plum rim.
//
// An icon is named in one line of text, so that tables of icons stay tables:
//   crossed-swords             a picture of the Fluent set
//   gloves tint:8 sat:.9       the same with its main hue moved (see tint() in colour.js)
//   death-skull/plum           a one-colour sign of Game Icons as a solid in one of the tones below
//   @coin                      one of our own drawings (shapes.js)
//   pot-of-food + crown 17,-1,13    layers; the numbers place a layer: left, top, size, turn
'use strict';
const { tint, mix } = require('./colour');
const { define, linearAt, picture, at, through, round } = require('./draw');
const { clay, rim, drop } = require('./clay');
const { raw } = require('./fluent');
const SIGNS = require('@iconify-json/game-icons/icons.json').icons;

const TONES = { // light at the upper right, dark at the lower left
  honey: ['#ffe07a', '#f08f26'],
  coral: ['#ff9a70', '#e0424f'],
  leaf: ['#b8ea6a', '#2f9a58'],
  sky: ['#8fe6ff', '#2f76d2'],
  plum: ['#d9b2ff', '#7443cf'],
  rose: ['#ffa9cb', '#df4a8a'],
  slate: ['#cfd6e6', '#66709a'],
  cream: ['#fffaea', '#cdb8a6'],
  teal: ['#8ff0dc', '#1f8f92'],
  wood: ['#f0c48e', '#8b5a50'],
  gold: ['#fff2b0', '#d98a1f'],
  night: ['#8d86c8', '#3a3468'],
};
const FIELD = [-2, -2, 36, 36];
const SOLID = { lightness: 0.62, shadiness: 0.34, region: FIELD };

// How wide the rim is, in 1/32 of the icon, by the size at which the icon is mostly shown.
const rimWidth = (shown) => (shown <= 30 ? 0.72 : shown <= 60 ? 0.5 : shown <= 110 ? 0.4 : 0.26);

const toneFill = (tone) => linearAt(24, 2, 8, 30, ...(TONES[tone] || tone));

// Livelier colours and a little more warmth for pictures of the set.
const lively = () =>
  define('gr', 'lively',
    (id) =>
      `<filter id="${id}" filterUnits="userSpaceOnUse" x="-2" y="-2" width="36" height="36" color-interpolation-filters="sRGB"><feColorMatrix type="saturate" values="1.08"/>` +
      '<feColorMatrix values="1.02 .02 0 0 .012  0 1 .01 0 .006  0 0 .95 0 .002  0 0 0 1 0"/></filter>');

const SIGN_SCALE = 0.0508; // signs are 512 units wide; here they are 26

// The outline of a sign in one paint, its corners rounded by a stroke of the same.
function signShape(name, paint, stroke) {
  if (!SIGNS[name]) throw new Error(`There is no sign "${name}" in Game Icons.`);
  const body = SIGNS[name].body.replace(/fill="currentColor"/g, '');
  return `<g fill="${paint}" stroke="${paint}" stroke-width="${stroke}" stroke-linejoin="round">${body}</g>`;
}

// A flat sign becomes a toy, lit like everything else.
function sign(name, tone, shown) {
  const paint = linearAt(400, 0, 110, 512, ...(TONES[tone] || tone));
  return through(clay(1.7, SOLID),
    at(`translate(3 3) scale(${SIGN_SCALE})`, signShape(name, paint, shown <= 30 ? 26 : 15)));
}

function layer(text, shown) {
  const [name, ...words] = text.trim().split(/\s+/);
  const options = Object.fromEntries(
    words.filter((w) => w.includes(':')).map((w) => w.split(':')).map(([k, v]) => [k, +v]),
  );
  const place = words.find((w) => !w.includes(':'));
  let body;
  if (name.startsWith('@')) body = require('./shapes').own(name.slice(1));
  else if (name.includes('/')) body = sign(...name.split('/'), shown);
  else {
    const picked = raw(name);
    body = through(lively(), options.tint === undefined ? picked : tint(options.tint, options)(picked));
  }
  if (!place) return body;
  const [left, top, size, turn = 0] = place.split(',').map(Number);
  return at(`translate(${left} ${top}) scale(${round(size / 32 * 1000) / 1000}) rotate(${turn} 16 16)`, body);
}

// The drawing alone, in a field of 32 by 32 units, without its rim.
const drawing = (source, shown = 64) => source.split(' + ').map((text) => layer(text, shown)).join('');

// With its rim, still in the field of 32: for use inside a larger picture.
const worn = (source, shown = 64, o) =>
  through(rim(rimWidth(shown), { opacity: shown <= 30 ? 0.7 : 0.55, ...o }), drawing(source, shown));

// A square picture of its own, a little smaller than its frame so that the rim has room.
function icon(source, size, shown = size / 2, o) {
  return picture(size, size, worn(source, shown, o), [-1, -1, 34, 34]);
}

// The lines of a table in text: [name, the rest of the line].
function rows(table) {
  return table.trim().split('\n').map((row) => row.trim()).filter(Boolean).map((row) => {
    const [name, ...source] = row.split(/\s+/);
    return [name, source.join(' ')];
  });
}

// A table of icons: "name   source" on each line, all in one folder. `shown`: the usual size on the page.
function iconTable(folder, { size, shown = size / 2, ...look }, table) {
  return rows(table).map(([name, source]) => ({
    file: `${folder}/${name}.png`,
    size: [size, size],
    draw: () => icon(source, size, shown, look),
  }));
}

// A round badge with a pale sign on it, such as an attribute or a talent. metal: tone of its edge.
function badge(signName, tone, { metal = 'cream', shown = 32, scale = 1 } = {}) {
  const deep = (TONES[tone] || tone)[1], size = 17.6 * scale, place = round(16 - size / 2),
    ours = signName.startsWith('@');
  const mark = ours
    ? require('./shapes').own(signName.slice(1))
    : signShape(signName, '#fffdf2', shown <= 30 ? 18 : 10);
  const unit = Math.round((size / (ours ? 32 : 512)) * 1e5) / 1e5;
  return through(clay(1.6, SOLID), `<circle cx="16" cy="16" r="15" fill="${toneFill(metal)}"/>`) +
    through(clay(1.4, { ...SOLID, lightness: 0.4 }), `<circle cx="16" cy="16" r="12.9" fill="${toneFill(tone)}"/>`) +
    through(drop(-0.3, 0.6, 0.5, { colour: mix(deep, '#1c0f3a', 0.5), opacity: 0.6 }),
      at(`translate(${place} ${place}) scale(${unit})`, mark));
}

const badgePicture = (size, ...words) =>
  picture(size, size, through(rim(0.4, { opacity: 0.5 }), badge(...words)), [-1, -1, 34, 34]);

module.exports = { TONES, SOLID, drawing, worn, icon, iconTable, rows, badge, badgePicture };
