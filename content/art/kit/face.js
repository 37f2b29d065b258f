// The two faces of the game. Heroes have bead eyes; every monster has the same glowing one, which alone turns a
// friendly animal into a foe. Both are drawn in the 32 unit field of a head picture.
'use strict';
const { mix } = require('./colour');
const { round, linear, radial, blur, shape, disc, oval, line, at, faint } = require('./draw');

const MOUTHS = {
  smile:
    '<path d="M14.2 22.9Q16.1 23.5 18 22.9Q17.7 25 16.1 25Q14.5 25 14.2 22.9Z" fill="#8d2a45"/><path d="M14.95 24.3Q16.1 23.7 17.25 24.3Q16.8 25 16.1 25Q15.4 25 14.95 24.3Z" fill="#ff8d86"/>',
  calm: line('M14.6 23.3Q16.1 24.2 17.6 23.3', '#8d2a45', 0.62),
  grin: line('M14 22.9Q16.4 24.9 18.4 22.5', '#8d2a45', 0.66),
  firm: line('M14.7 23.7Q16.1 23.2 17.6 23.6', '#8d2a45', 0.66),
  shout:
    '<path d="M13.9 22.7Q16.1 22 18.3 22.7Q18.5 26 16.1 26Q13.7 26 13.9 22.7Z" fill="#7a1f3c"/><path d="M14.6 22.9Q16.1 22.4 17.6 22.9L17.4 23.5Q16.1 23.1 14.8 23.5Z" fill="#fff6e8"/><path d="M14.8 25.2Q16.1 24.3 17.4 25.2Q16.9 26 16.1 26Q15.3 26 14.8 25.2Z" fill="#ff8d86"/>',
  sad: line('M14.5 24.5Q16.1 23 17.7 24.5', '#8d2a45', 0.66),
  uneasy: line('M13.8 24.4Q14.9 23.1 16.1 23.9T18.4 23.5', '#8d2a45', 0.8),
  teeth:
    '<path d="M13.5 22.9Q16.1 22.2 18.7 22.9Q19 25.5 18.4 25.6Q16.1 26.2 13.8 25.6Q13.2 25.5 13.5 22.9Z" fill="#fff6e8" stroke="#7a1f3c" stroke-width=".55" stroke-linejoin="round"/><path d="M13.6 24.3Q16.1 24.6 18.6 24.3M15.2 22.7L15.1 25.8M17 22.7L17.1 25.8" fill="none" stroke="#7a1f3c" stroke-width=".3"/>',
  phew:
    '<path d="M13.9 22.8Q16.1 23.5 18.3 22.8Q18.1 26 16.1 26Q14.1 26 13.9 22.8Z" fill="#7a1f3c"/><path d="M14.9 25.2Q16.1 24.4 17.3 25.2Q16.8 26 16.1 26Q15.4 26 14.9 25.2Z" fill="#ff8d86"/>',
  none: '',
};

// Eyes that are shut in joy, or pressed together.
const SHUT = {
  glad: (x, y) => `M${round(x - 1.9)} ${y + 1}Q${round(x)} ${y - 1.9} ${round(x + 1.9)} ${y + 1}`,
  pressed: (x, y, side) => `M${round(x - 1.6 * side)} ${y - 1.5}L${round(x + 1.5 * side)} ${y + 0.2}L${round(x - 1.6 * side)} ${y + 1.8}`,
};

const sweat = (x, y, size) =>
  at(
    `translate(${round(x)} ${y}) scale(${size})`,
    shape('M0 -2.2C.5 -1 1.5 -.2 1.5 1A1.5 1.5 0 0 1 -1.5 1C-1.5 -.2 -.5 -1 0 -2.2Z', linear(0, 0, 0, 1, '#d8f4ff', '#7cc8f2'), 'stroke="#4f94c8" stroke-width=".25"'),
    oval(0.55, 0.8, 0.3, 0.55, '#fff', 'opacity=".9"'),
  );

// o: iris [dark, light], lash, brow, browTilt (degrees, plus is cross), mouth (name above), blink 0..1, wink,
// cheeks (opacity), eyes (a way above in which they are shut), sweat (drops), skin (colour), look (units towards the right that all features move; the nose moves further).
function heroFace(o = {}) {
  const {
    iris = ['#2c1b3d', '#7a4436'],
    lash = '#3a1f2e',
    brow = '#a2492f',
    browTilt = 0,
    mouth = 'smile',
    blink = 0,
    wink = 0,
    cheeks = 0.42,
    eyes = '',
    sweat: drops = 0,
    look = 0,
    lashes = 0,
    skin = '#eeb792',
  } = o;
  const eye = (x, y, k, blink, side) => {
    if (eyes) return line(SHUT[eyes](x, y, side), lash, 0.75);
    if (blink >= 0.95)
      return line(`M${round(x - 1.8 * k)} ${y + 0.3}Q${round(x)} ${y + 1.9} ${round(x + 1.8 * k)} ${y + 0.3}`, lash, 0.66);
    const open = 1 - blink * 0.75,
      ry = 2.3 * k * open;
    return (
      oval(x, y, 1.72 * k, ry, linear(0.5, 0, 0.5, 1, iris[0], iris[0] + '/.55', iris[1])) +
      oval(x - 0.1, y + 1.35 * k * open, 1.05 * k, 0.62 * k * open, mix(iris[1], '#ffb070', 0.55), 'opacity=".75"') +
      disc(x + 0.62 * k, y - 0.88 * k * open, 0.68 * k * Math.sqrt(open), '#fff') +
      disc(x - 0.66 * k, y + 0.86 * k * open, 0.3 * k, '#fff', 'opacity=".9"') +
      line(
        `M${round(x - 1.95 * k)} ${round(y - 1.1 * k * open)}Q${round(x)} ${round(y - 3.5 * k * open)} ${round(x + 1.95 * k)} ${round(y - 1.1 * k * open)}` +
          (lashes ? `l.7 -.5` : ''),
        lash,
        0.62,
      )
    );
  };
  const left = 11.8 + look,
    right = 20.4 + look * 0.92,
    narrow = 1 - Math.abs(look) * 0.035;
  const eyebrow = (x, turn) =>
    at(`rotate(${turn},${round(x)},13.6)`, line(`M${round(x - 1.9)} 14Q${round(x)} 12.9 ${round(x + 1.9)} 14`, brow, 0.78));
  const cheek = (x) => oval(x, 20.9, 2, 1.15, '#ff7a72', `opacity="${cheeks}" filter="${blur(0.5)}"`);
  return (
    cheek(9.1 + look * 0.6) +
    cheek(23 + look * 0.6) +
    eye(left, 17.9, 1, blink, 1) +
    eye(right, 17.9, look > 0 ? narrow : 1, Math.max(blink, wink), -1) +
    eyebrow(left - 0.4, browTilt) +
    eyebrow(right + 0.4, -browTilt) +
    at(
      `translate(${round(look * 1.4)},0)`,
      oval(16.3, 20.35, 0.8, 0.5, mix(skin, '#fff0d0', 0.5), 'opacity=".9"'),
      line('M15.5 20.9Q16.1 21.35 16.8 20.95', mix(skin, '#8a2a3a', 0.5), 0.4, 'opacity=".8"'),
    ) +
    at(`translate(${round(look * 1.1)},0)`, MOUTHS[mouth]) +
    (drops > 0 ? sweat(24.4 + look * 0.4, 15.6, 1) : '') +
    (drops > 1 ? sweat(7.9 + look * 0.4, 16.6, 0.8) : '')
  );
}

// The eye of all monsters. o: look (-.24 looks left), lid (colour; makes it cross), tilt (inner end down),
// shut (a squeezed eye: 1 opens to the right, -1 to the left).
function monsterEye(x, y, r, o = {}) {
  if (o.shut) {
    const s = o.shut * r * 0.75;
    return line(
      `M${round(x - s)} ${round(y - r * 0.62)}L${round(x + s)} ${round(y)}L${round(x - s)} ${round(y + r * 0.62)}`,
      '#2b1238',
      r * 0.36,
    );
  }
  const look = o.look ?? -0.24;
  let eye =
    disc(x, y + r * 0.08, r * 1.24, '#2b1238', 'opacity=".9"') +
    disc(x, y, r, radial(0.6, 0.35, 0.75, '#fff6b0', '#ffc93d/.5', '#f07a1e/1')) +
    disc(x + r * look, y + r * 0.08, r * 0.4, '#8f1233') +
    disc(x + r * (look + 0.17), y - r * 0.14, r * 0.14, '#fff');
  if (o.lid) {
    const slant = -(o.tilt || 0) * 1.1,
      half = r * 1.3 * Math.cos(0.3);
    const a = [x - half, y - r * (0.5 + slant)].map(round).join(' '),
      b = [x + half, y - r * (0.5 - slant)].map(round).join(' ');
    const top = round(y - r * 1.62);
    eye +=
      shape(`M${a}C${round(x - r * 0.9)} ${top} ${round(x + r * 0.9)} ${top} ${b}Z`, o.lid) +
      line(`M${a}L${b}`, '#2b1238', r * 0.26);
  }
  return eye;
}

module.exports = { heroFace, monsterEye, MOUTHS, faint };
