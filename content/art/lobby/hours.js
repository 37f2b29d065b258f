// The lobby at seven hours of the day: one noon picture times a map of light. Halos, fireflies and mist are the
// game's own; here is only the light that falls on things.
'use strict';
const { layer, picture, box, oval, linear, radial, round } = require('../kit');
const { scene } = require('../scenery/scene');
const { clearing } = require('./clearing');
const { SIZE, LANTERNS, WINDOWS, HEADLIGHTS } = require('./places');

// ambient: colour of the light from top to bottom; sky: a patch of brighter sky, upper right; lamps: 0..1;
// warmth: a veil of colour laid over everything ("screen"), strongest at the upper right;
// lively: saturation, lifted where little light is left.
const HOURS = {
  predawn: { ambient: ['#7d86c4', '#6673ac', '#4d5b90'], sky: ['#f0c4d8', 0.8], lamps: 0.85, lively: 1.12 },
  morning: { ambient: ['#fff0dc', '#ffeeda', '#dfe6dd'], sky: ['#fff6dc', 0.8], lamps: 0, warmth: ['#ffcf94', 0.26] },
  noon: { ambient: ['#ffffff', '#ffffff', '#ffffff'], lamps: 0 },
  afternoon: { ambient: ['#fff3d6', '#ffeec6', '#f3dfc0'], lamps: 0, warmth: ['#ffc870', 0.14] },
  evening: {
    ambient: ['#ffcfa2', '#f4b591', '#b98c96'],
    sky: ['#ffe6b4', 0.9],
    lamps: 0.45,
    warmth: ['#ff8f4a', 0.28],
  },
  dusk: {
    ambient: ['#d29cc4', '#a084bf', '#655f9f'],
    sky: ['#ffc0a8', 0.9],
    lamps: 0.85,
    warmth: ['#ff6a6a', 0.12],
    lively: 1.16,
  },
  night: { ambient: ['#5a6cab', '#4d5f98', '#3b4a7c'], sky: ['#8fa9e0', 0.75], lamps: 1, lively: 1.08 },
};

function lightMap({ ambient, sky, lamps }) {
  const pool = (x, y, rx, ry, colour, strength) =>
    oval(x, y, rx, ry,
      radial(0.5, 0.5, 0.5, `${colour}@${round(strength * lamps)}`, `${colour}@${round(strength * lamps * 0.62)}/.35`,
        `${colour}@0`));
  const lamp = ([x, y, r]) =>
    pool(x, y + r * 1.3, r * 4.2, r * 2.3, '#ffcf86', 0.8) + pool(x, y, r * 1.6, r * 1.6, '#ffe7b0', 1);
  const pane = ([x, y, r]) =>
    pool(x, y, r * 1.5, r * 1.3, '#fff0c0', 1) + pool(x + 6, y + 110, r * 3.4, r * 1.3, '#ffc777', 0.6);
  const beam = ([x, y, r]) =>
    pool(x, y, r * 1.6, r * 1.5, '#fff4d0', 1) + pool(x + 46, y + 66, r * 7, r * 2.3, '#ffe0a0', 0.55);
  return picture(...SIZE,
    box(-9, -9, 1298, 738, 0, linear(0.5, 0, 0.5, 1, ambient[0], ambient[1] + '/.3', ambient[2])) +
      (sky ? oval(980, 20, 560, 260, radial(0.5, 0.5, 0.5, `${sky[0]}@${sky[1]}`, `${sky[0]}@0`)) : '') +
      (lamps
        ? LANTERNS.map(lamp).join('') + WINDOWS.map(pane).join('') + HEADLIGHTS.map(beam).join('') +
          pool(812, 392, 190, 86, '#ffb869', 0.95) + pool(812, 384, 60, 50, '#fff0c0', 1)
        : ''), [0, 0, 1280, 720]);
}

const veil = ([colour, strength]) =>
  picture(...SIZE,
    box(-9, -9, 1298, 738, 0, '#000') +
      oval(1100, 0, 1300, 760,
        radial(0.5, 0.5, 0.5, `${colour}@${strength}`, `${colour}@${round(strength * 0.55)}`, `${colour}@0`)), [
    0,
    0,
    1280,
    720,
  ]);

function hour(name) {
  const look = HOURS[name], light = [{ over: layer(lightMap(look)), blend: 'multiply' }];
  if (look.warmth) light.push({ over: layer(veil(look.warmth)), blend: 'screen' });
  const day = scene(clearing(), SIZE).modulate({ saturation: 1.1 }).linear(1.1, -14);
  return day.composite(light).modulate({ saturation: look.lively || 1 });
}

const pictures = [
  ...Object.keys(HOURS).map((name) => ({ file: `assets/art_v0827/${name}.png`, draw: () => hour(name) })),
  { file: 'assets/art_v0734/base_outpost_open.png', draw: () => hour('noon'), encode: { quality: 90 } }, // shown small, behind a profile
];
module.exports = { pictures };
