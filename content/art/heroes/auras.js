// Light around a hero on the wall: six loops shared by all of them, drawn on the hero's own canvas. Also the healing
// ring of the green potion.
'use strict';
const { FIELD } = require('./frames');
const { TURN, picture, radial, glow, disc, oval, line, shape, star, at, faint, round, chance, blur } = require('../kit');

const CENTRE = [210, 270],
  N = 12;

// Things that rise beside the body (the face stays clear), each at its own time; t runs once around the loop.
function rising(seed, count, t, draw, { width = 170, low = 430, high = 70, clear = 74 } = {}) {
  const r = chance(seed);
  return Array.from({ length: count }, () => {
    const x = CENTRE[0] + (r() < 0.5 ? -1 : 1) * r(clear, width),
      start = r(),
      size = r(0.6, 1.15),
      age = (t + start) % 1;
    return faint(
      Math.sin(age * Math.PI),
      at(
        `translate(${round(x + 9 * Math.sin((age + start) * TURN))},${round(low + (high - low) * age)}) scale(${round(size)})`,
        draw(age, start),
      ),
    );
  }).join('');
}

const twinkle = (colour) => () => shape(star(0, 0, 15, 4, 0.26, 0), colour) + disc(0, 0, 4, '#ffffff');
const plus = (colour) => () => line('M0 -11V11M-11 0H11', colour, 9) + line('M-1 -10V9M-10 -1H9', '#f4fff0', 3.4);
const flame = (a, b) => (age) =>
  at(
    'scale(1.5)',
    shape(`M0 -34C6 -20 20 -14 17 4C14 20 -14 20 -17 4C-18 -6 -8 -10 -6 -18C-3 -14 -1 -20 0 -34Z`, a) +
      shape('M1 -12C5 -4 9 0 7 7C5 14 -7 14 -8 6C-8 1 -2 -2 1 -12Z', b, `opacity="${round(1 - age * 0.5)}"`),
  );

const ring = (t, colour, y, rx, width) =>
  `<ellipse cx="${CENTRE[0]}" cy="${y}" rx="${round(rx)}" ry="${round(rx * 0.2)}" fill="none" stroke="${colour}" stroke-width="${width}" opacity="${round(0.75 * Math.sin(t * Math.PI))}"/>`;
const rings = (t, colour) =>
  [0, 0.5]
    .map((s) => {
      const a = (t + s) % 1;
      return ring(a, colour, 430 - a * 250, 150 - a * 26, 7) + ring(a, '#ffffff', 428 - a * 250, 148 - a * 26, 2);
    })
    .join('');
const veil = (colour, strength) => radial(0.5, 0.5, 0.5, `${colour}@0/.3`, `${colour}@${strength}/.66`, `${colour}@0/1`);
const halo = (colour, strength, pulse, fill = veil) =>
  oval(CENTRE[0], CENTRE[1], 230 + pulse * 12, 250 + pulse * 12, fill(colour, strength));

const AURAS = {
  aura: (t) => halo('#ffd45c', 0.34, Math.sin(t * TURN)) + rising(3, 11, t, twinkle('#ffdf7a')),
  heal_aura: (t) => halo('#7dffa0', 0.36, Math.sin(t * TURN)) + rings(t, '#7dffa0') + rising(5, 9, t, plus('#3fd07a')),
  rage_aura: (t) => halo('#ff8a3a', 0.36, Math.sin(t * TURN * 2)) + rising(7, 12, t, flame('#ff7a2e', '#ffe28a'), { high: 130 }),
  berserk_aura: (t) =>
    halo('#ff3a4a', 0.34, Math.sin(t * TURN * 2)) + rising(9, 12, t, flame('#e8304a', '#ffb45c'), { high: 130 }),
  // Behind the hero: turning rays.
  overdrive_aura: (t) =>
    halo('#6fd8ff', 0.7, Math.sin(t * TURN), glow) +
    `<g opacity=".55" filter="${blur(5)}">` +
    Array.from({ length: 12 }, (_, i) =>
      at(`translate(${CENTRE}) rotate(${round(i * 30 + t * 30)})`, shape('M-9 -90L0 -262L9 -90Z', i % 2 ? '#8fe6ff' : '#e8fbff')),
    ).join('') +
    '</g>' +
    rising(11, 8, t, twinkle('#8fe6ff')),
  // A bubble; square, drawn around its own centre.
  shield: (t) =>
    disc(210, 210, 190, radial(0.5, 0.5, 0.5, '#7fe0ff@0/.6', '#7fe0ff@.22/.86', '#c8f6ff@.75/.97', '#ffffff@0/1')) +
    at(
      `translate(210 210) rotate(${round(t * 60)})`,
      Array.from({ length: 6 }, (_, i) =>
        at(
          `rotate(${i * 60})`,
          shape(
            'M0 -176L26 -161V-131L0 -116L-26 -131V-161Z',
            '#c8f6ff',
            `opacity="${round(0.22 + 0.2 * Math.sin((t + i / 6) * TURN))}"`,
          ),
        ),
      ).join(''),
    ) +
    line('M96 118Q130 70 186 56', '#ffffff', 13, 'opacity=".7"') +
    line('M80 150L78 158', '#ffffff', 12, 'opacity=".6"'),
};

const VIEW = { shield: [0, 0, 420, 420] };

// The potion's ring: 560 by 486, the hero's belt a third from the left.
const potion = (t) =>
  picture(
    280,
    243,
    at(
      'translate(-29 -152) scale(1)',
      faint(
        0.9,
        oval(210, 330, 190, 160, glow('#7dffa0', 0.4)),
        rings(t, '#8dffb0'),
        rising(21, 10, t, plus('#3fd07a'), { width: 140, low: 470, high: 170 }),
      ),
    ),
    [0, 0, 560, 486],
  );

const pictures = [
  ...Object.entries(AURAS).flatMap(([name, draw]) =>
    Array.from({ length: N }, (_, i) => ({
      file: `assets/heroes/auras/${name}_${String(i).padStart(2, '0')}.webp`,
      encode: { quality: 80 },
      draw: () =>
        name === 'shield'
          ? picture(210, 210, draw(i / N), VIEW.shield)
          : picture(...FIELD.size.map((v) => Math.round(v / 2)), draw(i / N), FIELD.view),
    })),
  ),
  ...Array.from({ length: 18 }, (_, i) => ({
    file: `assets/heroes/emily/v7/heal_aura_${String(i).padStart(2, '0')}.png`,
    draw: () => potion(i / 18),
  })),
];

module.exports = { N, pictures };
