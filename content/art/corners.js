// Corners of the camp, at the foot of pages that have little to show yet. Each stands on its own patch of grass.
'use strict';
const { picture, linear, radial, oval, disc, line, at, box, chance, define, own, fluent, round, through, shape, star } = require('./kit');
const { SHADE, toy, lit, pale, dim, part, shadow, picked, prop, tinted, bush, soft, tuft, bed, log, campfire, pumpkin, lantern } = require('./scenery/props');
const { van, tower: watchTower } = require('./scenery/buildings');
const { hero } = require('./heroes/figure');
const { CAST } = require('./heroes/cast');

const W = 520, H = 240, GROUND = 196;
const POST = linear(1, 0, 0, 0.2, '#f3cf9d', '#cf9a6c/.5', '#8b5a50'), PLANK = linear(0.6, 0, 0.4, 1, '#ecc08c', '#c58d62/.45', '#8b5a50');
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

// Free places, as many as one likes.
const chairs = () =>
  patch(9, 250) + lantern(36, 128, 198, 11) + lantern(484, 122, 198, 11) +
  ['#ee8a5c', '#8a6cc8', '#3fa3a0', '#e8b23c'].map((colour, i) => chair(107 + 102 * i, i % 3 ? 202 : 190, colour)).join('') +
  prop('backpack', 158, 214, 48, { width: 0.5 }) + prop('hedgehog', 360, 216, 38);

// Faces on a line, as they are on the cards. The last frame is still empty.
const FACE = [-25, -25, 50, 48];
const clipped = (kind, shape, ...inside) => `<g clip-path="${define(kind, shape, (id) => `<clipPath id="${id}">${shape}</clipPath>`)}">${inside.join('')}</g>`;

function face(id) {
  const { svg, nose } = hero(id, { ...CAST[id].stand, unarmed: true, hands: undefined, extra: '' }), size = 0.2;
  return at(`translate(${round(-nose[0] * size)} ${round(4 - nose[1] * size)}) scale(${size})`, svg);
}
const nobody = () => disc(0, -4, 11, '#fff', 'opacity=".55"') + oval(0, 22, 20, 14, '#fff', 'opacity=".55"');

const photo = (x, y, turn, id, colour) =>
  at(`translate(${x} ${y}) rotate(${turn})`, part(-32, -32, 64, 74, 6, linear(0.8, 0, 0.2, 1, '#ffffff', '#efe4d4'), 2.4),
    box(...FACE, 4, linear(0.8, 0, 0.2, 1, pale(colour, 0.5), colour)), clipped('ph', box(...FACE, 4, '#000'), id ? face(id) : nobody()),
    part(-4, -44, 8, 19, 3, lit('#f3cf9d', '#b5754e'), 1.4));

const photos = () =>
  patch(11, 244) + bush(40, 198, 22, '#63b552') +
  [62, 458].map((x) => shadow(x, 200, 30, 0.4) + part(x - 5, 52, 10, 148, 4.5, POST, 3)).join('') +
  line('M62 64Q260 104 458 64', '#7d5058', 3) + photo(113, 110, -5, 'jane', '#8ecb63') + photo(188, 121, 3, 'saki', '#8a7be0') +
  photo(262, 124, -2, 'noah', '#5fb4e8') + photo(336, 121, 5, 'joy', '#ff9cbc') + photo(408, 111, -4, '', '#c9bda8') +
  prop('camera', 236, 212, 46) + prop('tulip', 330, 212, 40) + prop('mushroom', 486, 206, 32);

// Cards beside the cake: a picnic.
const card = (x, y, turn, ...colours) =>
  at(`translate(${x} ${y}) rotate(${turn}) scale(1.25)`, part(-20, -30, 40, 60, 6, lit('#fff6d8', '#e2b25a'), 2.4), box(-16, -26, 32, 52, 4, lit(...colours)),
    shape(star(0, 0, 10, 5, 0.52), '#fffbe8', 'opacity=".95"'));

function blanket() {
  const outline = 'M96 178L392 170L446 214L52 222Z', cream = '#fff3dc';
  const stripes = [0.16, 0.38, 0.6, 0.82].map((k) => `M${round(96 + 296 * k)} ${round(178 - 8 * k)}L${round(52 + 394 * k)} ${round(222 - 8 * k)}`).join('');
  return soft(250, 212, 196, 14, 0.3, 6) + shape(outline, lit('#ff9a7c', '#d9575c'), `stroke="${cream}" stroke-width="5" stroke-linejoin="round"`) +
    clipped('bl', shape(outline, '#000'), line(stripes, cream, 20, 'opacity=".8"'), line('M80 196L420 188', cream, 9, 'opacity=".5"'));
}

const picnic = () =>
  patch(14, 244) + bush(450, 178, 30, '#63b552') + blanket() + prop('basket', 150, 196, 88, { base: 29 }) + shadow(272, 188, 100, 0.3) +
  card(232, 152, -16, '#9fe0ff', '#2588c7') + card(268, 148, 0, '#e6bfff', '#8a4fd0') + card(304, 152, 16, '#ffe9a0', '#e08f2a') +
  prop('teapot', 382, 200, 54) + prop('hot-beverage', 336, 210, 34) + prop('shortcake', 206, 212, 34);

// Friends of all kinds, under a string of lights.
function lights() {
  const bulb = (_, i) => {
    const k = (i + 1) / 10, x = 74 + 372 * k, y = 81 + 108 * k * (1 - k);
    return disc(x, y, 15, radial(0.5, 0.5, 0.5, '#fff0a8@.7', '#ffe08a@0')) + disc(x, y, 5, ['#ffe08a', '#ff9a7c', '#8fe0d0'][i % 3]);
  };
  return lantern(74, 84, 198, 12) + lantern(446, 84, 198, 12) + line('M74 74Q260 128 446 74', '#7d5058', 2.4) + Array.from({ length: 9 }, bulb).join('');
}

const friends = () =>
  patch(7, 244) + lights() + prop('dog', 202, 202, 96, { flip: true }) + prop('cat', 296, 204, 80, { base: 30.5 }) +
  log(376, 200, 62, 20) + prop('hedgehog', 374, 192, 44) + prop('chipmunk', 130, 208, 50, { flip: true }) +
  prop('two-hearts', 252, 120, 32, { floating: true }) + prop('mushroom', 424, 212, 28);

// What is left of a party.
function confetti() {
  const r = chance(21);
  return Array.from({ length: 46 }, (_, i) => {
    const x = r(70, 450), y = r(184, 222);
    return box(x - 4, y - 2, 8, 4, 1.5, ['#ff9a7c', '#ffd45c', '#7fd0d8', '#c9a2ff'][i % 4], `transform="rotate(${round(r(180))} ${round(x)} ${round(y)})"`);
  }).join('');
}

const party = () =>
  patch(17) + confetti() + bush(104, 192, 30, '#63b552') +
  prop('balloon', 172, 140, 80, { floating: true }) + prop('balloon', 212, 168, 62, { floating: true, edit: tinted(0.5, 1.6, 3) }) +
  prop('balloon', 400, 148, 72, { floating: true, edit: tinted(1, 3, 1.2) }) + log(284, 200, 116, 26) + prop('birthday-cake', 284, 190, 84) +
  prop('party-popper', 378, 212, 50) + prop('cat', 226, 216, 48, { base: 30.5 });

// A stall with some of all that the shop sells.
const MIDDLE = 350;

function awning() {
  const strip = (_, i) => {
    const [top, right] = [MIDDLE - 126 + 28 * i, MIDDLE - 119 + 34 * i], colour = i % 2 ? '#fff4dc' : '#e9605a', left = right - 34;
    return shape(`M${top} 30H${top + 28}L${right} 74Q${right} 90 ${right - 17} 90T${left} 74Z`,
      linear(0.5, 0, 0.5, 1, pale(colour, 0.3), colour, dim(colour, 0.12)));
  };
  return through(toy(4), ...Array.from({ length: 9 }, strip)) + part(MIDDLE - 130, 23, 260, 11, 5, PLANK, 2);
}

function counter() {
  const boards = [-98, -49, 0, 49, 98].map((x) => `M${MIDDLE + x} 162V196`).join('');
  return part(MIDDLE - 146, 154, 292, 46, 6, PLANK, 3) + line(boards, '#84545a', 2, 'opacity=".4"') +
    part(MIDDLE - 154, 148, 308, 13, 6, lit('#ffe6bd', '#cf9a6c'), 2.4) +
    disc(MIDDLE, 178, 15, lit('#ffe9a0', '#e08f2a'), `filter="${toy(2)}"`) + shape(star(MIDDLE, 179, 8, 5, 0.52), '#fffbe8');
}

const onShelf = (names, apart, y, size) => names.map((name, i) => prop(name, MIDDLE + apart * (i - 2), y, size, { width: 0.5 })).join('');

const stall = () =>
  patch(12, 320, MIDDLE) + bush(70, 190, 34, '#63b552') + bush(636, 192, 28, '#94cf5d') + soft(MIDDLE - 8, 200, 170, 14, 0.4, 6) +
  box(MIDDLE - 130, 70, 260, 84, 0, linear(0.5, 0, 0.5, 1, '#7d5058@.9', '#a9735a@.6')) +
  line(`M${MIDDLE - 128} 118H${MIDDLE + 128}`, '#c58d62', 5) + [-134, 134].map((x) => part(MIDDLE + x - 5, 60, 10, 138, 4, POST, 3)).join('') +
  onShelf(['potted-plant', 'teapot', 'crystal-ball', 'magic-wand', 'honey-pot'], 48, 117, 32) +
  onShelf(['money-bag', 'wrapped-gift', 'gem-stone', 'ticket', 'money-bag'], 52, 153, 40) + counter() + awning() +
  lantern(MIDDLE - 196, 104, 200, 12) + lantern(MIDDLE + 196, 104, 200, 12) + prop('package', 112, 200, 70, { base: 29 }) +
  prop('package', 156, 208, 54, { base: 29 }) + prop('toolbox', 566, 204, 62) + prop('basket', 620, 208, 54, { base: 29 }) +
  prop('cat', 520, 212, 50, { base: 30.5 });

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
const corner = (name, body, top, wide = W) => ({
  file: `assets/ui/corners/${name}.png`,
  draw: () => picture(2 * wide, 2 * (H - top), body(), [0, top, wide, H - top]),
  encode: { quality: 90, alpha: 92 },
});
exports.pictures = [
  corner('garden', garden, 60),
  corner('mailbox', mailbox, 48),
  corner('fire', fire, 92),
  corner('tower', tower, 14),
  corner('market', market, 78),
  corner('kitchen', kitchen, 66),
  corner('chair', seat, 44, 240),
  corner('shop', stall, 20, 2 * MIDDLE),
  corner('chairs', chairs, 88),
  corner('photos', photos, 44),
  corner('picnic', picnic, 96),
  corner('friends', friends, 58),
  corner('party', party, 46),
];
