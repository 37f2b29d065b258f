// Corners of the camp, at the foot of pages that have little to show yet. Each stands on its own patch of grass.
'use strict';
const { picture, linear, radial, oval, disc, line, at, chance, own, fluent } = require('./kit');
const { SHADE, pale, dim, part, shadow, picked, prop, tinted, bush, tuft, bed, log, campfire, pumpkin, lantern } = require('./scenery/props');
const { van, tower: watchTower } = require('./scenery/buildings');

const W = 520, H = 240, GROUND = 196;
const tent = fluent('tent'); // without the moon above it

function patch(seed, wide = 236, middle = W / 2) {
  const r = chance(seed), inside = () => {
    const turn = r(6.283), far = Math.sqrt(r()) * 0.8;
    return [middle + Math.cos(turn) * far * wide, GROUND + Math.sin(turn) * far * 30];
  };
  const grass = Array.from({ length: wide / 4.4 }, (_, i) => tuft(...inside(), r(4, 8), i % 3 ? '#4d9f55' : '#cfe97f'));
  const flowers = Array.from({ length: wide / 18 }, (_, i) => {
    const [x, y] = inside();
    return oval(x - 1, y + 3, 3.4, 1.4, SHADE, 'opacity=".25"') + disc(x, y, 3.2, ['#fff6df', '#ffd45e', '#ff9c8a'][i % 3]) + disc(x, y, 1.3, '#e9a83a');
  });
  return oval(middle, GROUND + 2, wide + 22, 42, radial(0.5, 0.5, 0.5, '#9fd46a@.95', '#8ecb63@.85/.6', '#8ecb63@0')) + grass.join('') + flowers.join('');
}

// A folding chair: crossed legs, and canvas between two posts.
function chair(x, ground, colour, lean = 0) {
  const wood = '#a9735a', cloth = linear(0.8, 0, 0.2, 1, pale(colour, 0.4), colour + '/.5', dim(colour, 0.2));
  const stripes = [-15, 0, 15].map((dx) => line(`M${dx} -90V-60`, '#fff8e6', 6, 'opacity=".85"')).join('');
  return shadow(x, ground, 74, 0.4) + at(`translate(${x} ${ground}) skewX(${lean})`,
    line('M-25 -2L24 -42M25 -2L-24 -42', '#7d5058', 6) + line('M-25 -3L24 -43', wood, 4.4) + line('M-27 -40V-96M27 -40V-96', wood, 5.4) +
    line('M28.4 -42V-94', '#ffe0b0', 1.5, 'opacity=".8"') + part(-27, -94, 54, 36, 9, cloth, 3) + stripes + part(-30, -48, 60, 15, 7.5, cloth, 3) +
    line('M-31 -61H-20M20 -61H31', '#c58d62', 6));
}

const garden = () =>
  patch(3) + prop('sunflower', 92, 184, 132, { base: 31, width: 0.4 }) + prop('sunflower', 50, 194, 96, { base: 31, width: 0.4 }) +
  bed(402, 176, 150, 28) + [346, 378, 410, 442].map((x) => picked('seedling', x - 17, 128, 36)).join('') +
  pumpkin(206, 180, 76) + pumpkin(268, 178, 72) + pumpkin(238, 138, 58) + pumpkin(170, 204, 74) + pumpkin(302, 206, 66) + pumpkin(236, 212, 88) +
  shadow(368, 212, 50) + picked('seedling', 338, 160, 56, () => own('watering-can'));

const mailbox = () =>
  patch(8) + bush(120, 194, 34, '#63b552') + bush(160, 200, 22, '#94cf5d') + lantern(410, 120, 190, 12) +
  prop('closed-mailbox-with-raised-flag', 244, 204, 168, { base: 31, width: 0.5, edit: tinted(1.25, 0.92, 0.82) }) +
  prop('cat', 344, 212, 76, { base: 30.5, flip: true }) + prop('tulip', 176, 214, 44) + prop('mushroom', 448, 206, 34);

const fire = () =>
  patch(5) + prop('tent', 110, 190, 130, { base: 29, edit: () => tent.draw(tent.within([0, 12, 32, 32])) }) +
  chair(216, 196, '#3fa3a0', -3) + chair(378, 196, '#ee8a5c', 3) + log(450, 204, 58, 17, '#a86f52') + campfire(298, 214, 68) + prop('guitar', 438, 200, 70, { width: 0.3 });

// One free place beside others.
const seat = () =>
  patch(9, 92, 120) + at('translate(-60 -98) scale(1.5)', chair(122, 196, '#3fa3a0')) + prop('backpack', 184, 212, 60, { width: 0.5 }) + prop('mushroom', 56, 212, 30);

const tower = () =>
  patch(4) + bush(118, 196, 34, '#63b552') + at('translate(260 202) scale(1.02)', watchTower(0, 0)) + bush(330, 200, 24, '#94cf5d') +
  prop('trophy', 398, 208, 76, { width: 0.5 }) + prop('bullseye', 176, 210, 62, { width: 0.6 }) + prop('tulip', 446, 204, 36);

const market = () =>
  patch(12) + at('translate(96 -32) scale(.7)', van()) + prop('package', 380, 196, 68, { base: 29 }) + prop('package', 428, 206, 52, { base: 29 }) +
  picked('red-apple', 362, 122, 30) + prop('basket', 128, 212, 66, { base: 29 });

const kitchen = () =>
  patch(6) + log(120, 200, 84, 22) + log(402, 202, 84, 22, '#a86f52') + campfire(260, 212, 76) +
  line('M198 208L262 74M322 208L258 74', '#7d5058', 6) + line('M200 208L262 76', '#c58d62', 3) + line('M260 78V112', '#5b4560', 2.4) +
  picked('pot-of-food', 216, 92, 88) + prop('carrot', 374, 196, 40) + prop('tomato', 424, 196, 36) + prop('bread', 126, 194, 46);

// Each begins where the highest thing on it ends: words stand right above.
const corner = (name, body, top, wide = W) =>
  ({ file: `assets/ui/corners/${name}.png`, draw: () => picture(2 * wide, 2 * (H - top), body(), [0, top, wide, H - top]) });
exports.pictures = [
  corner('garden', garden, 60),
  corner('mailbox', mailbox, 48),
  corner('fire', fire, 92),
  corner('tower', tower, 14),
  corner('market', market, 78),
  corner('kitchen', kitchen, 66),
  corner('chair', seat, 44, 240),
];
