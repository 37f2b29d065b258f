// Heads of the heroes: skin of the Fluent set in six tones, hair by pieces of the set or our own, and the bead-eyed
// face. All in the 32 unit field of a head picture. What a hero wears on the head is in gear.js.
'use strict';
const { fluent, heroFace, mix, at, round } = require('../kit');
const { solid, pale, deep } = require('./solids');

// A skull of the set: its parts and how its features sit on it.
const SKULLS = {
  soft: { picture: 'boy', parts: '0-4' },
  square: { picture: 'man-bald', parts: '0-5' },
};

// Pieces of hair in the set; every colour of hair is painted over them.
const HAIR = {
  long: { picture: 'woman-white-hair', back: '0', front: '27-28' },
  short: { picture: 'man', front: '5-6' },
  mop: { picture: 'boy', front: '9-10,24-25' },
  swept: { picture: 'person', back: '0-1', front: '8,11-12' },
  side: { picture: 'girl', front: '11,14,25' },
  bun: { picture: 'old-woman', back: '0', front: '1-2,29-30' },
  none: null,
};

const shades = (colour) => [deep(colour, 0.5), colour, pale(colour, 0.45)];

function hairPieces(kind, colour) {
  const style = HAIR[kind];
  if (!style) return { back: '', front: '' };
  const picture = fluent(`${style.picture}-medium-light`).paint([style.back, style.front].filter(Boolean).join(), shades(colour));
  return { back: style.back ? picture.draw(style.back) : '', front: picture.draw(style.front) };
}

// Skin by the tone's name; the set's own soft shading is laid over it, warm in the light and rosy in the shade.
const SKIN = { light: '#ffd2ac', 'medium-light': '#f3b98c', medium: '#c98f66', 'medium-dark': '#9c6a4c', dark: '#74503c' };

function skin({ skull = 'soft', tone = 'medium-light' }) {
  const { picture, parts } = SKULLS[skull],
    c = SKIN[tone];
  return fluent(`${picture}-medium-light`)
    .paint(parts, [mix(c, '#a03a5e', 0.55), mix(c, '#d0605e', 0.16), c, mix(c, '#fff0cc', 0.45)])
    .draw(parts);
}

function beard(colour, kind) {
  const c = [pale(colour, 0.25), deep(colour, 0.4)];
  if (kind === 'full') {
    return (
      solid(
        'M5.6 16.5C5.4 26 8.4 33.5 16 35.5C23.6 33.5 26.8 26 26.6 16.5C25 20.6 22.6 21.6 19.6 21.3C17.6 20.9 14.6 20.9 12.6 21.3C9.6 21.6 7.2 20.6 5.6 16.5Z',
        c,
        1,
      ) +
      solid(
        'M16.1 21.2C13.6 19.9 10.4 20.8 8.9 23.3C11.4 24.4 14.4 24.4 16.1 22.9C17.8 24.4 20.8 24.4 23.3 23.3C21.8 20.8 18.6 19.9 16.1 21.2Z',
        [pale(colour, 0.4), deep(colour, 0.2)],
        0.6,
      )
    );
  }
  if (kind === 'moustache')
    return solid(
      'M16.1 21.4C13.8 20.4 10.9 21.2 9.2 23.9C11.8 24.6 14.6 24.2 16.1 23C17.6 24.2 20.4 24.6 23 23.9C21.3 21.2 18.4 20.4 16.1 21.4Z',
      c,
      0.6,
    );
  return '';
}

// look: units to the right (the hero turns the face). Gives layers, back to front.
function head(o, { look = 0, blink = 0, wink = 0, mouth, browTilt, eyes, sweat } = {}) {
  const hair = o.hair || {},
    pieces = hairPieces(hair.kind || 'none', hair.colour || '#7a4a34');
  const own = hair.own ? hair.own(hair.colour) : {};
  const face = heroFace({
    brow: deep(hair.brow || hair.colour || '#7a4a34', 0.25),
    iris: o.iris,
    lash: mix('#3a1f2e', '#000000', o.tone === 'dark' ? 0.2 : 0),
    mouth: mouth || o.mouth,
    browTilt: browTilt ?? o.browTilt ?? 0,
    lashes: o.lashes,
    blink,
    wink,
    eyes,
    sweat,
    look,
    cheeks: o.cheeks ?? 0.42,
    skin: SKIN[o.tone],
  });
  const turned = (share, svg) => (svg && look ? at(`translate(${round(look * share)},0)`, svg) : svg || '');
  return {
    back: turned(-0.35, (own.back || '') + pieces.back),
    face: skin(o) + face + turned(0.7, o.beard ? beard(hair.colour, o.beard) : ''),
    front: turned(0.35, pieces.front + (own.front || '')),
  };
}

module.exports = { head, SKIN };
