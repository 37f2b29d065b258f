// What the heroes wear on their heads, in the 32 unit field of a head. Each piece gives { back, front }: behind the
// hair and over it. These shapes carry most of a hero's outline.
'use strict';
const { line, disc, oval, linear, shape, star, mix, at, round } = require('../kit');
const { solid, ball, egg, pale, deep, tube } = require('./solids');

const band = tube;
const glint = (x, y, r) =>
  line(
    `M${round(x - r * 0.1)} ${round(y - r * 0.42)}Q${round(x + r * 0.42)} ${round(y - r * 0.4)} ${round(x + r * 0.46)} ${round(y)}`,
    '#ffffff',
    r * 0.14,
    'opacity=".9"',
  );

function lens(x, y, r, glass = ['#d6fbf4', '#5fc9c6', '#23708c'], frame = ['#ffe9a6', '#c9773a']) {
  return egg(x, y, r, r * 0.86, frame, 0.5) + oval(x, y, r * 0.7, r * 0.58, linear(0.8, 0, 0.2, 1, ...glass)) + glint(x, y, r);
}

const goggles = () => ({
  front:
    band('M5 9.3Q10 4.2 16.4 5.6Q22.6 4.4 27.2 9.1', 1.9, ['#7a5268', '#3d2a4a'], 0.3) +
    line('M14 6.4H18.6', '#c9773a', 1.2) +
    lens(12.2, 6.4, 3) +
    lens(20.6, 6.2, 3),
});

// Cap worn backwards, headphones over it, an aerial.
const phones = (c, trim) => ({
  back: solid('M3 12C-3 11 -6 13 -7.4 16.4C-3 17.6 1 17 5 15.4Z', c, 0.9),
  front:
    solid('M4.6 13.4C3.8 5.4 9.2 1 16.2 1C23.4 1 28.4 5.6 27.6 13.2C23.6 10.6 20 9.8 16 9.8S8.4 10.8 4.6 13.4Z', c, 1) +
    line('M16.2 1.4V9.4M9.6 3Q8.6 6.4 8.8 11M22.8 3Q23.8 6.4 23.4 11', deep(c, 0.3), 0.4, 'opacity=".5"') +
    band('M3.6 16C3 2.6 10 -1.4 16 -1.4S29.2 2.6 28.6 16', 2, trim, 0.4) +
    egg(3.6, 17.4, 2.8, 4, trim, 0.7) +
    egg(28.6, 17.4, 2.8, 4, trim, 0.7) +
    oval(28.9, 17.2, 1.4, 2.3, '#6ff0ff') +
    line('M29.4 13.6L32.2 5', '#5b5878', 0.8) +
    ball(32.4, 4.6, 1.3, '#ff6a6a'),
});

const cowboy = (c, trim) => ({
  front:
    solid(
      'M-5.6 8.2C-6.4 4.8 -2.6 6.6 3.4 7.8C11.6 9.4 20.6 9.4 28.8 7.8C34.8 6.6 38.6 4.8 37.8 8.2C36 14 26.4 13.6 16 13.6S-4 14 -5.6 8.2Z',
      c,
      1.1,
    ) +
    solid(
      'M5.6 9.4C5.6 1.6 7 -5.6 11.4 -6.2C13.8 -6.4 14.6 -4.8 16.2 -4.8S18.8 -6.4 21.2 -6.2C25.6 -5.6 26.8 1.6 26.8 9.4C20 11.2 12.4 11.2 5.6 9.4Z',
      c,
      1.3,
    ) +
    solid('M5.6 6.2C12.4 8 20 8 26.8 6.2L26.9 9.6C20 11.6 12.4 11.6 5.5 9.6Z', trim, 0.5) +
    shape(star(16.2, 8.9, 1.9), '#ffe08a'),
});

const hardHat = (c) => ({
  back: band('M4.4 20C3 6 29.4 6 28 20', 1.6, '#5b5878', 0.3),
  front:
    solid('M3.6 12.4C3 3.4 9 -1.6 16.2 -1.6S29.4 3.4 28.8 12.4C20.6 9.8 11.8 9.8 3.6 12.4Z', c, 1.2) +
    solid('M13.6 -2.8H18.8L19.8 9.8Q16.2 9.4 12.6 9.8Z', pale(c, 0.35), 0.7) +
    solid('M1.4 12.6C1.6 10.6 9 9 16.2 9S30.8 10.6 31 12.6C31 14.8 24 12.6 16.2 12.6S1.4 14.8 1.4 12.6Z', c, 0.7) +
    egg(16.2, 4.4, 3.9, 3.6, ['#e8e6f4', '#6b6888'], 0.6) +
    disc(16.2, 4.4, 2.5, linear(0.8, 0, 0.2, 1, '#ffffff', '#fff0a0', '#ffc23d')) +
    egg(3.6, 17.6, 2.6, 3.8, '#e0475a', 0.7) +
    egg(28.8, 17.6, 2.6, 3.8, '#e0475a', 0.7),
});

// A medic's white beret with a green heart.
const beret = (c, badge) => ({
  front:
    solid('M3 9.6C-1 3.6 5 -2.8 14 -3.2C24 -3.6 33.4 -1 33 4.6C32.6 8.6 27.6 10 22.4 9.6C16 9.2 9 10.4 5.4 12.4Z', c, 1.3) +
    band('M4.6 12.4C9.6 9.4 20.4 8.4 27.6 10.8', 2.2, deep(badge, 0.1), 0.4) +
    at(
      'translate(10.4,4.6) rotate(-12) scale(.62)',
      solid('M0 5.4C-7 .8 -5 -4.4 -2 -4.2C-.8 -4 0 -2.8 0 -2.2C0 -2.8 .8 -4 2 -4.2C5 -4.4 7 .8 0 5.4Z', badge, 0.8),
    ) +
    ball(18.6, -3.4, 1.2, c),
});

const officer = (c, trim) => ({
  front:
    solid('M2.8 8.6C-.6 5.2 -1.8 .6 2 -1.8C9 -5.8 24 -5.8 30.6 -1.8C34.2 .6 33 5.2 29.6 8.6C21 5.6 11.4 5.6 2.8 8.6Z', c, 1.2) +
    solid('M4.6 7.4C12 4.8 20.4 4.8 27.8 7.4L27.4 11.6C20 9.4 12.4 9.4 5 11.6Z', deep(c, 0.45), 0.6) +
    band('M5.4 9.9C12.4 7.6 20 7.6 27 9.9', 0.8, trim, 0) +
    solid('M5 11.4C12 8.8 20.4 8.8 27.4 11.4C26.4 14.2 22.6 14.4 16.2 14.4S6 14.2 5 11.4Z', ['#5b4a70', '#1d1430'], 0.7) +
    shape(star(16.2, 1.6, 3.1), '#ffd45c') +
    shape(star(16, 1.9, 1.7), '#fff3c0'),
});

// Pilot's glasses, pushed up onto the cap: his eyes are for the people.
const aviators = () => ({
  front: at(
    'translate(0 -9.4)',
    solid(
      'M7.6 15.4C9.8 14.6 13.4 14.8 15 15.6C15.4 18.8 13.4 20.6 11.2 20.6S7.6 18.8 7.6 15.4ZM17.2 15.6C18.8 14.8 22.4 14.6 24.6 15.4C24.6 18.8 23 20.6 20.8 20.6S16.8 18.8 17.2 15.6Z',
      ['#8fd0e8', '#2c4a7a'],
      0.5,
    ),
    band('M7.4 15.5C9.8 14.5 13.4 14.7 15 15.6Q16.1 15 17.2 15.6C18.8 14.7 22.4 14.5 24.8 15.5', 0.7, '#ffd45c', 0.1),
    line('M11.8 16.4L9.6 18.8M21.6 16.4L19.4 18.8', '#ffffff', 0.7, 'opacity=".7"'),
  ),
});

// The archer's long pointed hat with a feather.
const feather = (c, plume) => ({
  back: at(
    'rotate(2 6 4) translate(2 1.4) scale(.72)',
    solid('M7 6C1 -3 -7 -9 -16 -9.4C-13.6 -7.6 -13.6 -6.4 -15 -5C-11.4 -4.6 -11 -3 -12 -1.6C-7.4 -1.2 -4 1.4 1 8Z', plume, 1) +
      line('M4 5C-2 -3 -8 -7 -13.4 -8.2', '#fff6d8', 0.5, 'opacity=".7"'),
  ),
  front:
    solid(
      'M3.4 10.4C4.4 2.6 9.4 -3.4 16 -3.8C22 -4 26 -.6 29 4.6C31 7.6 33.6 8.8 37.2 8.6C34.6 11.6 31 13 27.4 12.2C19.6 9.8 11.6 9.4 3.4 10.4Z',
      c,
      1.2,
    ) +
    solid(
      'M1.6 12C3.4 7.6 10 7 17 8C24.4 9.2 31.6 11.8 37.2 8.6C34 14.4 27 14.8 20.6 13.4C13 11.8 6.6 12.8 2.8 14.6Z',
      pale(c, 0.12),
      0.8,
    ),
});

// A pointed hat whose tip has had enough and hangs over.
const witch = (c, trim) => ({
  front:
    solid('M-5 10.6C-5.6 6.8 3.6 5.4 16.2 5.4S38 6.8 37.4 10.6C36.2 14.8 27.4 12.8 16.2 12.8S-3.8 14.8 -5 10.6Z', c, 1.2) +
    solid(
      'M5.2 8.6C8.2 4 8.8 -1.4 11.4 -5.2C14.6 -9.8 21 -11.6 26.6 -9.2C31.4 -7 34.4 -2.6 35.4 2C35.6 4 33.2 4.4 32.2 2.8C30.6 .2 28.6 -1.6 25.8 -1.8C25.6 1.8 26.2 5.4 27.6 8.4C20.4 11 12 11 5.2 8.6Z',
      c,
      1.4,
    ) +
    line('M25.6 -1.6C23 -2.4 21 -4.2 20.4 -6.4', deep(c, 0.45), 0.6, 'opacity=".5"') +
    solid('M6.6 6.2C13 8.6 20 8.6 26.4 6L27.8 9C20.4 11.8 12 11.8 5 9.2Z', trim, 0.5) +
    shape(star(18.4, 0.6, 2.4), '#ffe38a') +
    shape(star(13.4, 3.4, 1.1), '#ffe38a') +
    shape(star(15.4, -5.2, 1.2), '#ffe38a') +
    ball(33.8, 4, 2.1, '#ffe08a'),
});

const sunHat = (c, band2, rose) => {
  const bloom = (x, y, r) =>
    [0, 72, 144, 216, 288]
      .map((a) => ball(x + Math.cos(a / 57.3) * r * 0.62, y + Math.sin(a / 57.3) * r * 0.62, r * 0.66, rose, 0.4))
      .join('') + ball(x, y, r * 0.55, deep(rose, 0.25), 0.3);
  return {
    front:
      solid('M-5.6 9.4C-6.4 4.8 3 3.4 16.2 3.4S38.8 4.8 38 9.4C36.8 14.2 27.4 12.2 16.2 12.2S-4.4 14.2 -5.6 9.4Z', c, 1.1) +
      line('M-3.6 9.6C4 6.8 28.4 6.8 36 9.6M-1 11.2C7 9 25.4 9 33.4 11.2', deep(c, 0.25), 0.5, 'opacity=".35"') +
      solid('M5.6 7.8C5 -.6 9.6 -4.4 16.2 -4.4S27.4 -.6 26.8 7.8C20 10 12.4 10 5.6 7.8Z', c, 1.2) +
      solid('M5.5 4.6C12.4 7 20 7 26.9 4.6L26.9 8C20 10.4 12.4 10.4 5.5 8Z', band2, 0.5) +
      solid('M24 8C27 5.6 31 6 33 8.6C30 10.6 26.6 10.6 24 8Z', '#6fbf6a', 0.5) +
      bloom(23, 5, 3) +
      bloom(27.6, 7.6, 2),
  };
};

const roundGlasses = (frame = '#ffcf6a') => ({
  front:
    [
      [11.8, 18],
      [20.6, 18],
    ]
      .map(
        ([x, y]) =>
          disc(x, y, 3.9, '#c8fff2', 'opacity=".1"') +
          `<circle cx="${x}" cy="${y}" r="3.9" fill="none" stroke="${frame}" stroke-width=".7"/>` +
          line(`M${x + 1.9} ${y - 2.6}Q${x + 3} ${y - 1.7} ${x + 3} ${y - 0.4}`, '#ffffff', 0.5, 'opacity=".8"'),
      )
      .join('') + line('M15.8 17.6Q16.2 17 16.6 17.6M7.8 17.4L5.4 16.4M24.6 17.4L27 16.4', frame, 0.8),
});

const horned = (c) => {
  const horn = solid('M4.2 8C-2.6 7.6 -7 3 -6.6 -5.4C-3.2 -1.4 .6 -.2 5.8 .2Z', ['#fff6e0', '#c9a083'], 1);
  return {
    back:
      horn +
      at(
        'translate(32.4,0) scale(-1,1)',
        solid('M4.2 8C-2.6 7.6 -7 3 -6.6 -5.4C-3.2 -1.4 .6 -.2 5.8 .2Z', ['#e8cfae', '#b98a72'], 1),
      ),
    front:
      solid('M3.8 12.4C3.2 2.6 9 -3 16.2 -3S29.2 2.6 28.6 12.4C20.6 9.4 11.8 9.4 3.8 12.4Z', c, 1.2) +
      solid('M14.2 -3.4H18.2L19 10.2Q16.2 9.8 13.4 10.2Z', ['#ffe08a', '#c9773a'], 0.6) +
      solid('M3 9.6C11.6 6.4 20.8 6.4 29.4 9.6L29 13.6C20.8 10.6 11.6 10.6 3.4 13.6Z', ['#ffe08a', '#c9773a'], 0.7) +
      [6.6, 11, 21.4, 25.8].map((x) => ball(x, 10.6 - Math.abs(Math.abs(x - 16.2) - 10) * 0.1, 0.8, '#fff3c0', 0.2)).join(''),
  };
};

// A hood with two long ears, one of them bent.
const bunny = (c, inner) => ({
  back:
    solid('M7.2 5C2.6 -1.4 1.6 -9.4 5.6 -11.4C10.4 -13.2 14.4 -6 14.6 3Z', c, 1.1) +
    shape('M8.8 2C5.6 -3 4.8 -8 6.8 -9C9.4 -9.6 11.8 -4.4 12.2 1.4Z', inner) +
    solid(
      'M18 2C17.8 -5 20 -10.4 24.4 -11.2C30.4 -12 36.6 -7.6 37 .4C33.8 -3.4 29.8 -4 27.8 -1.4C26.4 .6 26 3 25.4 5.4Z',
      c,
      1.1,
    ) +
    shape('M20.4 1.4C20.4 -4 22.2 -8 25 -8.6C27 -8.8 29 -8 30.8 -6.4C26.6 -6.4 24.4 -3 23.8 1.8Z', inner) +
    solid('M3.2 16C.8 24 3 31 9 33H24C30 31 31.8 24 29.4 16Z', deep(c, 0.3), 1),
  front: solid(
    'M2.4 20C.6 7 7.4 -.2 16.2 -.2S31.8 7 30 20C30 27 28.4 31 25.6 32.6C27.8 25 27.6 17.6 25.2 12.8C22.8 9.2 19.6 8.2 16.2 8.2S9.6 9.2 7.2 12.8C4.8 17.6 4.6 25 6.8 32.6C4 31 2.4 27 2.4 20Z',
    c,
    1.1,
  ),
});

// Diving mask pushed up, snorkel at the side.
const diver = () => ({
  back: band('M29.6 20C34 18 33.6 10 33 -3', 2.6, ['#ffb35c', '#d9502e'], 0.5) + band('M33 -3V-6', 3, '#fff6e0', 0.4),
  front:
    band('M3.8 11C8 5.6 24.4 5.6 28.6 11', 2, '#3d4a78', 0.4) +
    solid(
      'M6.4 5.8C6.6 2.4 9.6 1 16.2 1S25.8 2.4 26 5.8C26.2 9.6 23.6 11.2 20.4 10.8C18.2 10.4 17.8 9 16.2 9S14.2 10.4 12 10.8C8.8 11.2 6.2 9.6 6.4 5.8Z',
      ['#ffb35c', '#d9502e'],
      0.7,
    ) +
    shape(
      'M8.4 5.9C8.6 3.8 11 3 16.2 3S23.8 3.8 24 5.9C24.2 8.2 22.4 9.2 20.4 9C18.6 8.8 18 7.2 16.2 7.2S13.8 8.8 12 9C10 9.2 8.2 8.2 8.4 5.9Z',
      linear(0.8, 0, 0.2, 1, '#e4fdff', '#7fdcf0', '#2f7fb8'),
    ) +
    line('M19.4 4.4L22.2 4.9', '#ffffff', 0.8, 'opacity=".9"'),
});

const headband = (c, badge) => ({
  back:
    solid('M27 10C31 7.6 34.4 9.4 38.6 7.2C37.6 9.6 38.4 10.8 40 12C35.6 13.8 31.6 13.8 27.4 12.6Z', c, 0.7) +
    solid('M27 11C31 13 32.4 17 37 18.6C34.6 19.6 34.4 21 34.8 23C30.6 21.2 28 17.6 26 13.4Z', deep(c, 0.2), 0.7),
  front:
    band('M5.2 12.2C10 8.8 22.4 8.8 27.2 12.2', 3, c, 0.5) +
    solid('M11.6 7.9Q16.2 6.9 20.8 7.9L20.4 11.8Q16.2 10.8 12 11.8Z', badge, 0.5) +
    disc(16.2, 9.4, 1, mix('#3a2a58', '#000000', 0.2)),
});

module.exports = {
  goggles,
  phones,
  cowboy,
  hardHat,
  beret,
  officer,
  aviators,
  feather,
  witch,
  sunHat,
  roundGlasses,
  horned,
  bunny,
  diver,
  headband,
  band,
};
