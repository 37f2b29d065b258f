// The draw: the machine that gives card packs, and the light of a reveal as frames on black, which the game adds onto
// the screen at 24 frames a second.
'use strict';
const { linear, radial, shape, disc, oval, box, line, at, through, star, chance, round, blur, clay, picture, polygon,
  drawing } = require('./kit');
const { lettering } = require('./kit/lettering');
const { spark } = require('./cards/frames');

const AREA = { region: [-30, -30, 460, 560] };
const toy = (size, o) => clay(size, { ...AREA, lightness: 0.6, ...o });

function machine() {
  const r = chance(8), red = ['#ff9a7c', '#e0524f/.5', '#9a2f54'], cream = ['#fffbe8', '#f2dcb8/.5', '#c49a86'],
    teal = ['#8fe6d6', '#3aa79f/.5', '#1b6272'];
  const lit = (colours) => linear(0.85, 0, 0.15, 1, ...colours);
  const cards = Array.from({ length: 13 }, (_, i) => {
    const x = 118 + (i % 5) * 42 + r(-8, 8), y = 196 - Math.floor(i / 5) * 34 + r(-6, 6), turn = r(-38, 38);
    return at(`translate(${round(x)} ${round(y)}) rotate(${round(turn)}) scale(1.7) translate(-16 -16)`,
      drawing(i % 3 ? '@card' : '@cards'));
  }).join('');
  return picture(800, 1000,
    oval(196, 482, 150, 14, '#2a1440', `opacity=".35" filter="${blur(7)}"`) +
      through(toy(7), box(60, 246, 280, 226, 34, lit(red))) + through(toy(5), box(44, 452, 312, 30, 14, lit(cream))) +
      disc(200, 152, 128, linear(0.8, 0, 0.2, 1, '#f4feff@.9', '#b4dcec@.85', '#7fa8d0@.9')) +
      `<clipPath id="gl"><circle cx="200" cy="152" r="120"/></clipPath><g clip-path="url(#gl)">${cards}</g>` +
      through(toy(6), disc(200, 152, 124, '#ffffff', 'fill-opacity=".16"')) +
      line('M226 42Q292 62 306 128', '#fff', 12, 'opacity=".85"') + line('M312 156V166', '#fff', 11, 'opacity=".8"') +
      through(toy(5), box(72, 242, 256, 34, 17, lit(cream))) +
      through(toy(5), box(142, 6, 116, 34, 15, lit(red)), disc(200, 8, 15, lit(['#fff2b0', '#f0a63a', '#b86a2a']))) +
      through(toy(5), box(112, 352, 176, 92, 20, lit(cream))) +
      box(126, 366, 148, 64, 12, linear(0, 0, 0, 1, '#3a1c4a', '#7a4468')) +
      at('translate(158 360) scale(2.6)', drawing('@cards')) +
      through(toy(4), disc(200, 314, 28, lit(teal)), box(192, 288, 16, 52, 7, lit(cream))) +
      through(toy(3), disc(96, 316, 13, lit(['#fff2b0', '#f0a63a', '#b86a2a'])),
        disc(304, 316, 13, lit(['#fff2b0', '#f0a63a', '#b86a2a']))) +
      lettering('TRELVO', { x: 200, y: 266, size: 23, font: 'lilita', fill: '#9a2f54', spacing: 2 }) +
      [[44, 60, 16], [350, 40, 20], [366, 300, 12], [30, 330, 12]].map(([x, y, s]) =>
        shape(star(x, y, s, 4, 0.16), '#ffd45c')
      ).join(''), [-16, -18, 432, 540]);
}

// ---- light on black, 640 × 360
const W = 640, H = 360, CX = W / 2, CY = H / 2;
const WARM = ['#ffffff', '#ffe9a8', '#ffb84a', '#ff7a5c'];
const dark = (...light) => picture(W, H, box(0, 0, W, H, 0, '#000') + light.join(''));
const light = (r, colour, strength, squash = 1) =>
  oval(CX, CY, r, r * squash,
    radial(0.5, 0.5, 0.5, `${colour}@${round(Math.min(1, strength))}`,
      `${colour}@${round(Math.min(1, strength * 0.45))}/.38`, `${colour}@0`));
const rays = (count, turn, length, width, opacity, colour, seed) => {
  const r = chance(seed), ray = (i) => {
    const a = turn + (i / count) * Math.PI * 2, l = length * r(0.6, 1), w = width * r(0.5, 1.3);
    return polygon([
      [CX, CY],
      [CX + l * Math.cos(a - w), CY + l * Math.sin(a - w)],
      [CX + l * Math.cos(a + w), CY + l * Math.sin(a + w)],
    ], colour);
  };
  return `<g opacity="${round(opacity)}" filter="${blur(5)}">${
    Array.from({ length: count }, (_, i) => ray(i)).join('')
  }</g>`;
};

// A burst: flash, ring, rays and sparks that fly out and go.
function burst(t) {
  const r = chance(31), out = 1 - Math.pow(1 - t, 3), fade = Math.max(0, 1 - t * t * 1.02);
  const sparks = Array.from({ length: 70 }, () => {
    const a = r(Math.PI * 2), far = out * r(60, 340), size = r(2, 9) * fade;
    return shape(star(CX + far * Math.cos(a), CY + far * Math.sin(a) * 0.9 + t * t * 40, Math.max(0.3, size), 4, 0.2),
      WARM[Math.floor(r(4))]);
  }).join('');
  return dark(light(60 + out * 230, WARM[2], fade * 0.9),
    light(30 + out * 120, '#ffffff', fade * (t < 0.12 ? t / 0.12 : 1)),
    rays(20, t * 0.5, 90 + out * 300, 0.05, fade * 0.75, WARM[1], 7),
    `<circle cx="${CX}" cy="${CY}" r="${round(20 + out * 250)}" fill="none" stroke="${WARM[1]}" stroke-width="${
      round(2 + 22 * fade)
    }" opacity="${round(fade * 0.8)}" filter="${blur(4)}"/>`, sparks);
}

// The shimmer round a card before it opens; played back and forth.
function flicker(t) {
  const r = chance(12), pulse = 0.55 + 0.45 * Math.sin(t * Math.PI);
  const wisps = Array.from({ length: 26 }, () => {
    const a = r(6.283), far = r(40, 110) + t * r(20, 70), s = r(2, 7);
    return shape(
      star(CX + far * Math.cos(a + t * 0.6), CY + far * Math.sin(a + t * 0.6),
        s * (0.3 + 0.7 * Math.abs(Math.sin(t * 5 + a * 3))), 4, 0.18),
      WARM[Math.floor(r(3))],
    );
  }).join('');
  return dark(light(90 + 70 * t, WARM[2], 0.8 * pulse), light(50 + 50 * t, '#ffffff', 0.6 * pulse),
    rays(14, t * 0.4, 120 + 90 * t, 0.045, 0.5 * pulse, WARM[1], 3), wisps);
}

// The slow halo behind a precious card; played back and forth.
function halo(t) {
  const r = chance(22);
  const drift = Array.from({ length: 30 }, () => {
    const x = r(W), y = r(H) - t * r(10, 30), s = r(1.5, 6) * (0.5 + 0.5 * Math.sin(t * 3.1 + r(6)));
    return spark(x, y, Math.max(0.4, Math.abs(s)), 0.9);
  }).join('');
  return dark(light(250, '#ff9a5c', 0.5 + 0.1 * t, 0.8), light(170, WARM[1], 0.6),
    rays(24, t * 0.13, 360, 0.05, 0.34 + 0.1 * t, WARM[1], 9), rays(16, -t * 0.1 + 0.1, 330, 0.03, 0.3, '#ffffff', 13),
    drift);
}

const clip = (name, count, frame) =>
  Array.from({ length: count }, (_, i) => ({
    file: `assets/vfx/gacha/${name}/f${String(i).padStart(2, '0')}.jpg`,
    draw: () => frame(i / (count - 1)),
    encode: { quality: 80 },
  }));

const pictures = [
  { file: 'assets/gacha/machine.png', draw: machine },
  ...clip('burst', 33, burst),
  ...clip('flicker', 31, flicker),
  ...clip('loop', 23, halo),
];
module.exports = { pictures };
