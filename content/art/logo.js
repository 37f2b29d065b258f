// The game's name over the tower that it is about. Boxes of many shapes show it, so it is nearly square.
'use strict';
const { linear, radial, shape, disc, box, line, at, through, star, polygon, blur, clay, rim, picture, round } =
  require('./kit');
const { outline } = require('./kit/lettering');

const SIZE = [840, 780];
const AREA = { region: [-20, -20, 460, 430] };
const toy = (size, o) =>
  clay(size, { light: '#fff4cf', lightness: 0.6, shade: '#5b1a66', shadiness: 0.36, ...AREA, ...o });

// Letters stand on a shallow arch, the outer ones turned outwards.
function wordmark(word, { middle, base, size, bend }) {
  const letters = [...word].map((c) => outline(c, 'lilita', size)), gap = size * 0.015;
  const whole = letters.reduce((sum, l) => sum + l.width + gap, -gap);
  let x = middle - whole / 2;
  return letters.map(({ d, width }) => {
    const share = (x + width / 2 - middle) / (whole / 2),
      letter = {
        d,
        place: `translate(${round(x)} ${round(base + bend * share * share)}) rotate(${round(share * 5)} ${
          round(width / 2)
        } 0)`,
      };
    x += width + gap;
    return letter;
  });
}

function tower() {
  const stone = linear(1, 0, 0, 1, '#fff6dc', '#e8bf98/.5', '#a8707c'),
    cap = linear(1, 0, 0, 1, '#fffbe8', '#f0cfa4', '#b98088');
  const teeth = [113, 161, 209, 257].map((x) => box(x, 104, 30, 32, 6, cap)).join('');
  const joints = line('M138 172H176M204 172H262M150 196H190M222 196H252M136 220H168M196 220H240', '#a8707c', 2.6,
    'opacity=".4"');
  const pole = line('M200 108V22', '#8b5a50', 6) + disc(200, 18, 6, linear(0.8, 0, 0.2, 1, '#fff0b0', '#e0963a'));
  const flag =
    through(toy(3),
      shape('M203 28C226 18 244 42 272 30L262 52L274 74C246 86 226 62 203 72Z',
        linear(1, 0, 0, 1, '#5fd0c0', '#1f8f92'))) + shape(star(232, 52, 13, 5, 0.5), '#fff3cf');
  return pole + flag + through(toy(6), shape('M124 150H276L268 262H132Z', stone)) + joints +
    through(toy(5), box(112, 128, 176, 30, 9, cap), teeth) +
    through(toy(2), shape('M188 262V224Q188 204 200 204Q212 204 212 224V262Z', '#6a4368'));
}

function logo() {
  const rays = Array.from({ length: 20 }, (_, i) =>
    polygon([
      [200, 170],
      ...[-0.075, 0.075].map((d) => [200 + 178 * Math.cos(i * 0.31416 + d), 170 + 178 * Math.sin(i * 0.31416 + d)]),
    ], '#fff6cf', 'opacity=".5"')).join('');
  const sun = through(toy(6), disc(200, 166, 142, radial(0.62, 0.3, 0.8, '#fff8d0', '#ffd873/.5', '#f79a4c'))) +
    `<clipPath id="sn"><circle cx="200" cy="166" r="136"/></clipPath><g clip-path="url(#sn)">${rays}${
      [[110, 252, 70], [292, 250, 76], [200, 282, 96]].map(([x, y, r], i) =>
        disc(x, y, r, radial(0.7, 0.3, 0.8, ['#b8ea6a', '#9fdc6a', '#8fd06a'][i], ['#3f9b58', '#2f8f5a', '#3a9a5c'][i]))
      ).join('')
    }</g>` +
    disc(200, 166, 136, 'none', 'stroke="#fff8e0" stroke-width="5" opacity=".8"');
  const word = wordmark('TRELVO', { middle: 200, base: 326, size: 103, bend: 10 });
  const each = (more) => word.map(({ d, place }) => `<path transform="${place}" d="${d}" ${more}/>`).join('');
  const stroke = (colour, width) =>
    each(`fill="${colour}" stroke="${colour}" stroke-width="${width}" stroke-linejoin="round"`);
  const leaf = (x, y, turn, size, c) =>
    at(`translate(${x} ${y}) rotate(${turn}) scale(${size})`,
      through(toy(2.4), shape('M0 0C12 -22 40 -24 56 0C40 22 12 20 0 0Z', linear(0.8, 0, 0.2, 1, ...c))),
      line('M6 0H44', '#2f7a4a', 2, 'opacity=".5"'));
  const leaves = leaf(52, 268, 205, 0.9, ['#c9f07a', '#3f9b58']) + leaf(64, 252, 240, 0.8, ['#a8e070', '#2f8f5a']) +
    leaf(348, 268, -25, 0.9, ['#c9f07a', '#3f9b58']) + leaf(336, 252, -60, 0.8, ['#a8e070', '#2f8f5a']);
  return picture(...SIZE,
    through(rim(4, { colour: '#3a1c4a', opacity: 0.5, ...AREA }), sun, leaves, tower()) +
      `<g transform="translate(2 8)" opacity=".4" filter="${blur(5)}">${stroke('#2a1440', 34)}</g>` +
      stroke('#4a2058', 34) + stroke('#fff8e4', 20) +
      through(toy(5, { lightness: 0.75 }), stroke('#e8653a', 5),
        each(`fill="${linear(0.7, 0, 0.3, 1, '#ffe47a', '#ffa83e/.45', '#ee5a4a')}"`)) +
      each(`fill="none" stroke="#fff8d8" stroke-width="1.6" opacity=".5"`), [-10, 2, 420, 390]);
}

const pictures = [{ file: 'assets/ui/logo/trelvo_logo.png', draw: logo }];
module.exports = { pictures, logo };
