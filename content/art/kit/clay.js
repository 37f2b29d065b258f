// The toy light. Everything solid in the game goes through one filter: a crescent of warm light along the upper
// right, a crescent of plum shade along the lower left, both inside the outline. It is what joins borrowed
// pictures and shapes of our own into one style. Rims, contours and shadows live here too.
'use strict';
const { define, round, oval, blur, at } = require('./draw');

const DAY = { light: '#ffeab8', lightness: 0.5, shade: '#4a1f5c', shadiness: 0.42 };
const NIGHT = { light: '#cfe4ff', lightness: 0.64, shade: '#0c0c3c', shadiness: 0.55 };

// size: about 2 to 3 % of the thing's height, in drawing units. o: colours as in DAY, soft (blur factor). Here and
// below picture() finds out which region the filter needs.
function clay(size = 1, o = {}) {
  const p = { ...DAY, soft: 1, ...o };
  return define('cl', JSON.stringify([size, p]), (id) => {
    const area = p.region
      ? `filterUnits="userSpaceOnUse" x="${p.region[0]}" y="${p.region[1]}" width="${p.region[2]}" height="${p.region[3]}"`
      : 'x="-10%" y="-10%" width="120%" height="120%"';
    const crescent = (dx, dy, soft, colour, opacity, over, result) =>
      `<feOffset in="SourceAlpha" dx="${round(dx * size)}" dy="${round(dy * size)}"/><feGaussianBlur stdDeviation="${round(soft * size * p.soft)}" result="m"/>` +
      `<feComposite in="SourceAlpha" in2="m" operator="out" result="c"/><feFlood flood-color="${colour}" flood-opacity="${opacity}"/>` +
      `<feComposite in2="c" operator="in"/><feComposite in2="${over}" operator="atop" result="${result}"/>`;
    return (
      `<filter id="${id}" ${area} color-interpolation-filters="sRGB">` +
      crescent(0.63, -0.85, 0.8, p.shade, p.shadiness, 'SourceGraphic', 'shaded') +
      crescent(-0.36, 0.46, 0.4, p.light, p.lightness, 'shaded', 'lit') +
      '</filter>'
    );
  });
}

// The silhouette grown by width and filled, under the picture: icons wear it thin and plum.
function rim(width = 0.5, o = {}) {
  const { colour = '#4a2f4f', opacity = 0.52, region = [-4, -4, 40, 40] } = o;
  return define(
    'rm',
    JSON.stringify([width, colour, opacity, region]),
    (id) =>
      `<filter id="${id}" filterUnits="userSpaceOnUse" x="${region[0]}" y="${region[1]}" width="${region[2]}" height="${region[3]}" color-interpolation-filters="sRGB">` +
      `<feMorphology in="SourceAlpha" operator="dilate" radius="${width}"/><feGaussianBlur stdDeviation="${round(width * 0.45)}" result="m"/>` +
      `<feFlood flood-color="${colour}" flood-opacity="${opacity}"/><feComposite in2="m" operator="in" result="r"/>` +
      '<feMerge><feMergeNode in="r"/><feMergeNode in="SourceGraphic"/></feMerge></filter>',
  );
}

// A thin soft edge of dusk around a figure, so that it never melts into the ground. reach and soft in units.
function contour(reach, o = {}) {
  const { colour = '#6a2340', opacity = 0.42, region = [-60, -70, 130, 130], soft = reach * 0.45 } = o;
  return define(
    'ct',
    JSON.stringify([reach, soft, colour, opacity, region]),
    (id) =>
      `<filter id="${id}" filterUnits="userSpaceOnUse" x="${region[0]}" y="${region[1]}" width="${region[2]}" height="${region[3]}" color-interpolation-filters="sRGB">` +
      `<feGaussianBlur in="SourceAlpha" stdDeviation="${reach}"/><feComponentTransfer><feFuncA type="linear" slope="3.4"/></feComponentTransfer>` +
      `<feGaussianBlur stdDeviation="${round(soft)}" result="a"/><feFlood flood-color="${colour}" flood-opacity="${opacity}"/>` +
      '<feComposite in2="a" operator="in" result="r"/><feMerge><feMergeNode in="r"/><feMergeNode in="SourceGraphic"/></feMerge></filter>',
  );
}

// Soft shadow behind a flat thing such as an icon or a card.
function drop(dx, dy, soft, o = {}) {
  const { colour = '#2a1d3c', opacity = 0.34, region = [-8, -8, 48, 50] } = o;
  return define(
    'dr',
    JSON.stringify([dx, dy, soft, colour, opacity, region]),
    (id) =>
      `<filter id="${id}" filterUnits="userSpaceOnUse" x="${region[0]}" y="${region[1]}" width="${region[2]}" height="${region[3]}" color-interpolation-filters="sRGB">` +
      `<feGaussianBlur in="SourceAlpha" stdDeviation="${soft}"/><feOffset dx="${dx}" dy="${dy}" result="b"/>` +
      `<feFlood flood-color="${colour}" flood-opacity="${opacity}"/><feComposite in2="b" operator="in" result="r"/>` +
      '<feMerge><feMergeNode in="r"/><feMergeNode in="SourceGraphic"/></feMerge></filter>',
  );
}

// The dark spot under feet.
const contact = (x, y, width, colour = '#5a2a55', opacity = 0.5) =>
  at(
    `translate(${round(x)},${round(y)})`,
    oval(0, 0, width, width * 0.17, colour, `opacity="${opacity}" filter="${blur(round(width * 0.07))}"`),
  );

module.exports = { DAY, NIGHT, clay, rim, contour, drop, contact };
