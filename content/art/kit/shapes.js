// Small drawings of our own in the field of 32 units. Icon tables name them with an at sign: "@coin".
'use strict';
const { mix } = require('./colour');
const { linear, linearAt, radial, shape, disc, oval, box, line, at, through, faint, star, polygon } = require('./draw');
const { clay } = require('./clay');
const { fluent } = require('./fluent');
const { heroFace } = require('./face');

const AREA = [-2, -2, 36, 36];
const soft = (size, o) => clay(size, { lightness: 0.7, shadiness: 0.32, region: AREA, ...o });
const tones = () => require('./icon').TONES;
const fill = (tone) => linearAt(25, 3, 8, 29, ...(tones()[tone] || tone));

// A filled form and a thick round stroke, both as toys.
const solid = (d, tone, size = 1.8) => through(soft(size), shape(d, fill(tone)));
const bar = (d, tone, width = 5, size = 1.5) => through(soft(size), line(d, fill(tone), width));

// ---- signs for buttons
const circleArrow = (tone) =>
  bar('M24.6 11.2A10 10 0 1 0 26 17.4', tone, 4.8) + solid('M27.8 3.4L27.6 13.8L18 11.6Z', tone, 1);
const tile = (x, y, tone) => through(soft(1.5), box(x - 5.6, y - 5.6, 11.2, 11.2, 3.4, fill(tone)));

const BUTTONS = {
  close: () => bar('M6.2 6.2L25.8 25.8M25.8 6.2L6.2 25.8', 'coral', 7.2),
  plus: () => bar('M16 5.6V26.4M5.6 16H26.4', 'leaf', 7.2),
  minus: () => bar('M5.6 16H26.4', 'coral', 7.2),
  check: () => bar('M6.5 16.5L13 23L25.5 9', 'leaf', 6.2),
  back: () => bar('M20.4 5.4L9.8 16L20.4 26.6', 'honey', 7),
  forward: () => bar('M11.6 5.4L22.2 16L11.6 26.6', 'honey', 7),
  down: () => bar('M6.5 12L16 21.5L25.5 12', 'slate', 6.2),
  more: () => tile(9, 9, 'coral') + tile(23, 9, 'honey') + tile(9, 23, 'sky') + tile(23, 23, 'leaf'),
  grid: () => [[9, 9], [23, 9], [9, 23], [23, 23]].map(([x, y]) => tile(x, y, 'sky')).join(''),
  refresh: () =>
    bar('M25 14A9.6 9.6 0 0 0 8.2 10.6M7 18A9.6 9.6 0 0 0 23.8 21.4', 'sky', 4.8) +
    solid('M4.2 6.2L5 15.2L13.4 12.2Z', 'sky', 1) + solid('M27.8 25.8L27 16.8L18.6 19.8Z', 'sky', 1),
  reset: () => at('translate(32,0) scale(-1,1)', circleArrow('coral')),
  sort: () => bar('M7 9H25', 'honey', 4.6) + bar('M7 16H20', 'coral', 4.6) + bar('M7 23H14', 'plum', 4.6),
  filter: () =>
    solid(
      'M4 6.4Q4 4 6.6 4H25.4Q28 4 28 6.4Q28 8 26.6 9.4L19.6 17V25.4Q19.6 26.8 18.4 27.4L14.6 29Q12.4 29.6 12.4 27.2V17L5.4 9.4Q4 8 4 6.4Z',
      'sky',
      2,
    ),
  play: () => solid('M8.4 6.2Q8.4 2.8 11.6 4.2L26.6 13.4Q29.4 16 26.6 18.6L11.6 27.8Q8.4 29.2 8.4 25.8Z', 'leaf', 2.4),
  pause: () => bar('M11 7.5V24.5M21 7.5V24.5', 'honey', 6.2),
  search: () =>
    bar('M20.5 20.5L26.5 26.5', 'coral', 5.6) + disc(13.6, 13.6, 8.6, '#d9f6f6') +
    line('M9 13Q9.4 9.4 13 8.8', '#fff', 1.8) + bar('M13.6 5A8.6 8.6 0 1 0 13.7 5Z', 'honey', 3.6, 1.2),
  help: () =>
    solid('M16 2.5A13.5 13.5 0 1 0 16.1 2.5Z', 'sky', 3) +
    line('M11.6 12.6Q11.8 8.4 16 8.4Q20.4 8.4 20.4 12Q20.4 14.4 18 15.6Q16 16.8 16 18.6', '#fffdf2', 3.4) +
    disc(16, 23.6, 2.1, '#fffdf2'),
  speed: () =>
    solid('M3.4 7.4Q3.4 4.6 6 6L15.4 14.2Q17.2 16 15.4 17.8L6 26Q3.4 27.4 3.4 24.6Z', 'honey', 1.6) +
    solid('M15.4 7.4Q15.4 4.6 18 6L28.4 14.2Q30.2 16 28.4 17.8L18 26Q15.4 27.4 15.4 24.6Z', 'coral', 1.6),
};

// ---- money and materials
function coin(tone, inner) {
  const [, deep] = tones()[tone];
  return solid('M16 2A14 14 0 1 0 16.1 2Z', tone, 3) +
    disc(16, 16, 10.4, 'none', `stroke="${deep}" stroke-width="1.5" opacity=".75"`) +
    disc(15.7, 16.5, 10.4, 'none', 'stroke="#fff8d8" stroke-width=".8" opacity=".8"') + inner;
}

// A star pressed into a coin.
const stamp = (pale, deep) =>
  shape(star(16, 16.6, 6.6, 5, 0.52), pale, `stroke="${pale}" stroke-width="2" stroke-linejoin="round"`) +
  shape(star(15.7, 17, 6, 5, 0.52), deep, `stroke="${deep}" stroke-width="1.2" stroke-linejoin="round"`);

// One standing crystal with a dark left side and a lit edge.
function spire(x, y, w, h, turn, [pale, middle, deep]) {
  const body = `M${-w} ${-h * 0.62}L0 ${-h}L${w} ${-h * 0.62}L${w * 0.86} ${h * 0.74}L0 ${h}L${-w * 0.86} ${h * 0.74}Z`;
  return at(`translate(${x} ${y}) rotate(${turn})`,
    through(clay(1.3, { shade: '#3b0f7a', lightness: 0.55, region: [-16, -18, 32, 36] }),
      shape(body, linear(0.8, 0, 0.2, 1, pale, middle, deep),
        `stroke="${middle}" stroke-width=".5" stroke-linejoin="round"`)),
    shape(`M${-w} ${-h * 0.62}L${-w * 0.25} ${-h * 0.42}L${-w * 0.2} ${h * 0.95}L${-w * 0.86} ${h * 0.74}Z`,
      mix(deep, '#2a0f70', 0.5), 'opacity=".4"'),
    shape(`M${w} ${-h * 0.62}L${w * 0.42} ${-h * 0.42}L0 ${-h}Z`, '#fff', 'opacity=".75"'),
    line(`M${w * 0.5} ${-h * 0.3}V${h * 0.4}`, '#fff', 1.1, 'opacity=".6"'));
}

const crystals = (...colours) =>
  spire(8.6, 19.4, 3.9, 8, -20, colours) + spire(23.6, 19.8, 3.8, 7.6, 20, colours) +
  spire(16, 15.6, 5.4, 12.6, 0, colours);

// A cast bar of metal, seen from its right end.
function ingot([pale, middle, deep], mark = '') {
  const joined = (colour) => `stroke="${colour}" stroke-width="1.6" stroke-linejoin="round"`;
  return at('rotate(-10 16 16)',
    through(soft(2),
      polygon([[3, 24], [7.5, 13], [22, 13], [24.5, 24]], linear(1, 0, 0, 1, middle, deep), joined(middle)),
      polygon([[24.5, 24], [22, 13], [26.5, 9.6], [30, 19.4]], linear(0, 0, 0, 1, pale, middle), joined(pale)),
      polygon([[7.5, 13], [12.5, 9.6], [26.5, 9.6], [22, 13]], linear(1, 0, 0, 0, '#fff', pale), joined(pale))),
    line('M10.4 15.6L8.8 20', '#fff', 1.3, 'opacity=".75"'), mark);
}

const stackOfCash = () =>
  at('rotate(-8 16 16)', through(soft(1.5), box(4, 11, 25, 15, 3.4, '#2f8f62')),
    through(soft(1.9), box(2.6, 6.8, 26, 15.6, 3.4, linear(0.9, 0, 0.1, 1, '#a8eba0', '#3fae6c'))),
    box(5.4, 9.6, 20.4, 10, 2, 'none', 'stroke="#eaffdc" stroke-width="1.2" opacity=".8"'),
    disc(15.6, 14.6, 4.4, '#eaffdc'), shape(star(15.6, 14.8, 3, 5, 0.52), '#2f9a5e'));

const rock = () =>
  solid(
    'M4 22Q2.6 17.6 6.4 15.6L11 9.6Q13 7 16.4 8.4L22 10Q25 10.6 26 14L29 19.6Q30.4 24 26.6 26.6Q16 29.6 7 27Q4.6 25.6 4 22Z',
    ['#c3b6cf', '#5d5376'],
    2.4,
  ) +
  faint(0.5, line('M9 16.4L13.4 14.2M20 14.4L23.4 17.4M8.4 22.4L12 23.4', '#efe6f7', 1.4));

const MATERIALS = {
  coin: () => coin('honey', stamp('#fff6cf', '#f4a93c')),
  silver: () => coin('slate', stamp('#ffffff', '#8b96b4')),
  crystal: () => crystals('#e6c8ff', '#b07cff', '#7a3fe0'),
  cash: stackOfCash,
  iron: () => ingot(['#e3e7f2', '#a6aec6', '#626c90']),
  mithril: () => ingot(['#d8f6ff', '#6cc0f2', '#2f6fc4'], shape(star(15.6, 18.6, 3.2, 4, 0.3), '#fff', 'opacity=".9"')),
  aetherite: () =>
    at('translate(16 16) scale(1.08) translate(-16 -16)',
      spire(9.4, 20, 3.4, 7, -26, ['#ffd6fb', '#c77be8', '#6d3cb4']),
      spire(22.8, 19.6, 3.6, 7.4, 24, ['#ffd6fb', '#c77be8', '#6d3cb4']),
      spire(16.2, 15, 5.2, 12.4, 4, ['#fff0ff', '#b98af2', '#5b3aa8']), shape(star(24.6, 7, 3.2, 4, 0.22), '#fff'),
      shape(star(7.4, 10.4, 2.2, 4, 0.22), '#fff')),
  shards: () =>
    spire(10, 13, 3.4, 6.4, -32, ['#ffe0ee', '#f27fb4', '#a8327e']) +
    spire(22, 12, 3.6, 6.8, 28, ['#d8f4ff', '#5fb8ee', '#2c62b4']) +
    spire(15, 22, 3.6, 6.6, 74, ['#e4ffd2', '#7ccf62', '#2c8a58']) +
    spire(24.4, 23, 2.4, 4.4, -20, ['#fff3c4', '#f5b83c', '#b86a1c']),
  fragment: () =>
    spire(12.4, 16.4, 5, 11, 18, ['#d8fff6', '#5fd6c4', '#1f8498']) +
    spire(22.8, 20.4, 3.6, 7.4, -16, ['#ffe6fb', '#e28ae8', '#8a3fb4']),
  ore: () =>
    rock() + spire(12.4, 12, 2.8, 6.4, -18, ['#ffd9ee', '#f0629c', '#a02468']) +
    spire(20.4, 11, 3, 7.2, 14, ['#d8f4ff', '#5fb8ee', '#2c62b4']) +
    spire(25, 17.4, 2.2, 4.8, 38, ['#fff3c4', '#f5b83c', '#b86a1c']),
  'ore-chips': () =>
    [
      [7, 9, 4, 20],
      [16, 5, 3.4, -30],
      [25, 9, 4.4, 40],
      [5, 20, 3, 70],
      [27, 20, 3.4, 10],
      [12, 15, 3, -12],
      [20.6, 16, 2.6, 60],
      [15, 25, 3.2, 30],
    ]
      .map(([x, y, r, turn], i) =>
        at(`rotate(${turn} ${x} ${y})`,
          through(soft(0.8),
            polygon([[x - r, y + r * 0.4], [x - r * 0.2, y - r], [x + r, y - r * 0.1], [x + r * 0.3, y + r * 0.9]],
              i % 3 ? ['#b3a6c4', '#8d7ea6'][i % 2] : ['#f27fb4', '#5fb8ee', '#f5b83c'][i / 3])))
      ).join(''),
};

// ---- cards, boxes and other things
const page = (x, y, w, h, top, low, mark) =>
  through(soft(1.9), box(x, y, w, h, 3.2, linear(0.8, 0, 0.2, 1, top, low))) + mark;
const orange = (x, y, r) =>
  shape(star(x, y, r, 5, 0.52), '#ff8a5c', 'stroke="#ff8a5c" stroke-width="1.4" stroke-linejoin="round"');

function chest(open = false) {
  const wood = linear(0.7, 0, 0.3, 1, '#f0b87a', '#9a5a44'), gold = linear(0.7, 0, 0.3, 1, '#fff0a8', '#d98a2a');
  const lid = open
    ? at('translate(0 -1.4) rotate(-12 4 14)',
      through(soft(1.6), shape('M3 15Q3 4 10 4H22Q29 4 29 15Z', wood), shape('M3 15V12.4H29V15Z', gold)))
    : through(soft(1.6), shape('M3 15.4Q3 5 10 5H22Q29 5 29 15.4Z', wood),
      shape('M7 5.9Q8 5 10 5H11V15.4H7ZM21 5H22Q24 5 25 5.9V15.4H21Z', gold));
  const inside = open ? oval(16, 14, 11.4, 4.4, radial(0.5, 0.4, 0.6, '#fffbe0', '#ffd860', '#e08f2a')) : '';
  return lid + inside +
    through(soft(1.8), box(3, 14.6, 26, 13, 2.6, wood), box(7, 14.6, 4, 13, 0.6, gold), box(21, 14.6, 4, 13, 0.6, gold),
      box(3, 14, 26, 2.8, 1, gold)) +
    through(soft(1), box(12.6, 13, 6.8, 7.6, 1.8, gold)) + disc(16, 16.2, 1.2, '#7a4426') +
    box(15.4, 16.4, 1.2, 2.6, 0.5, '#7a4426');
}

const THINGS = {
  cards: () =>
    at('rotate(-14 12 20)', page(4.6, 7.6, 15, 21, '#b89af2', '#6a48b8', '')) +
    at('rotate(9 19 18)', page(11.6, 4, 16.4, 23, '#fff8e0', '#f0c98a', orange(19.8, 15.8, 5))),
  card: () => at('rotate(6 16 16)', page(7, 3, 18, 26, '#fff8e0', '#f0c98a', orange(16, 16, 5.6))),
  chest: () => chest(),
  'chest-open': () => at('translate(1.4 2.8) scale(.91)', chest(true)),
  pumpkin: () =>
    through(soft(0.9), shape('M14.4 9.4Q15 5.4 12.4 3.6L16.2 2Q19 5 18 9.6Z', fill('leaf'))) +
    [[7.6, 6.2, 9.2], [24.4, 6.2, 9.2], [11.6, 6.4, 10.4], [20.4, 6.4, 10.4], [16, 5.6, 11]].map(([x, rx, ry], i) =>
      through(soft(1.5), oval(x, 18.6, rx, ry, linear(0.7, 0, 0.3, 1, ['#ffb45c', '#ffbc64', '#ffc872'][i >> 1], '#f2762e/.55', '#d24a2c')))
    ).join('') +
    line('M17.4 9.6Q22 6.4 25.4 8.4Q27.4 9.8 26 11.4', '#5fa84c', 1.3),
  // Between the sprout and the harvest: a leafy plant on the sprout's own mound.
  young: () =>
    at('translate(15.5 23.5) scale(1.3) translate(-16 -19.2)', fluent('potted-plant').draw('0-10,12-17,21-23')) +
    fluent('seedling').draw('6'),
  // A hero's head, with the face that all heroes have.
  hero: () => {
    const head = fluent('woman-red-hair-medium-light');
    return head.draw('0-6') + heroFace() + head.draw('26-30');
  },
  // A market stall under a striped awning.
  stall: () =>
    through(soft(1.2), box(4.6, 12, 2.6, 17, 1, fill('wood')), box(24.8, 12, 2.6, 17, 1, fill('wood'))) +
    through(soft(1.6), box(3.4, 19, 25.2, 9, 1.8, fill('wood'))) +
    [[8.4, 'coral'], [14, 'honey'], [19.4, 'leaf'], [24, 'coral']].map(([x, tone]) =>
      through(soft(0.9), disc(x, 18.2, 2.9, fill(tone)))
    ).join('') +
    through(soft(1.8),
      [0, 1, 2, 3, 4, 5].map((i) =>
        shape(`M${7 + i * 3} 3.4H${10 + i * 3}L${6.3 + i * 4.55} 11.6Q${4 + i * 4.55} 15.4 ${1.75 + i * 4.55} 11.6Z`,
          i % 2 ? '#fff6e0' : fill('coral'))
      ).join('')),
};

// ---- food in a bowl: what swims in it, and the bowl's own colours
function bowl(soup, [pale, deep], floating) {
  return through(soft(1.9),
    shape('M2.6 14.4H29.4Q29 23.4 21.4 27.4H10.6Q3 23.4 2.6 14.4Z', linear(0.8, 0, 0.2, 1, pale, deep))) +
    oval(16, 14.2, 13.6, 5.2, mix(pale, '#ffffff', 0.4)) +
    oval(16, 14.5, 11.8, 4.1, linear(0.8, 0, 0.2, 1, ...soup)) + floating;
}
const leafy = (x, y, turn) =>
  at(`translate(${x} ${y}) rotate(${turn})`, shape('M0 0C1 -2.2 3.6 -2.4 5 0C3.6 1.6 1 1.6 0 0Z', '#5fb04a'));
const button = (x, y) => oval(x, y, 2.6, 1.5, '#c79a74') + oval(x - 0.2, y - 0.3, 1.6, 0.8, '#f3dcc0');
const steam = faint(0.65, line('M11 8Q9 5.6 11 3.6M17 7.4Q15 4.6 17 2.4M23 8Q21 5.6 23 3.6', '#fff', 1.5));

const DISHES = {
  'tomato-soup': () =>
    bowl(['#ff9a6a', '#e2412f'], ['#fff4de', '#cdb094'],
      leafy(12.4, 14.4, 10) + leafy(19.6, 14.8, -20) + oval(16, 13.4, 3, 1, '#fff', 'opacity=".75"')) + steam,
  'mushroom-soup': () =>
    bowl(['#f3dcb8', '#c99a6c'], ['#b79a86', '#6a4a50'],
      button(11.6, 14.6) + button(18.4, 13.4) + button(20.8, 16) + leafy(14, 16, 0)) + steam,
  'golden-soup': () =>
    bowl(['#fff0a0', '#f5a623'], ['#8ec8f0', '#3a66b4'],
      shape(star(16, 14.4, 2.8, 4, 0.3), '#fff') + leafy(9.4, 14.6, -10) + disc(21.4, 14.6, 1, '#fff8d0')) + steam,
  risotto: () =>
    bowl(['#fff6dc', '#e8c98c'], ['#9ad08c', '#3f8a5c'],
      oval(16, 12.2, 10, 4.4, linear(0.8, 0, 0.2, 1, '#fffbe8', '#ecd3a0')) + button(12, 11.4) + button(19, 10.2) +
        leafy(14.4, 13.4, 0) + leafy(20, 13, 30)),
  'star-rice': () =>
    bowl(['#f0e6ff', '#b9a6ee'], ['#5a5fb8', '#2a2a70'],
      oval(16, 11, 10, 6, linear(0.8, 0, 0.2, 1, '#ffffff', '#cfc4f4')) +
        [[12, 9.6, 2.2], [18.6, 7.8, 2.8], [21, 12, 1.8], [14.6, 12.8, 1.6]].map(([x, y, r]) =>
          shape(star(x, y, r, 5, 0.5), '#ffc93d')
        ).join('')),
};

// ---- bottles and candy
const glass = (d, liquid, level) =>
  through(soft(1.6), shape(d, linear(0.8, 0, 0.2, 1, '#f2fbff@.95', '#b6c8dc@.9')), liquid) + level;
function flask([pale, deep]) {
  return glass('M12.6 6H19.4V12.4Q28 15.6 28 22A12 9.6 0 0 1 4 22Q4 15.6 12.6 12.4Z',
    shape('M6 19.6Q11 17.4 16 19.6T26 19.6Q27.6 28.6 16 29.6Q4.4 28.6 6 19.6Z', linear(0.8, 0, 0.2, 1, pale, deep)),
    disc(11, 24, 1.3, '#fff', 'opacity=".7"') + disc(14.6, 26.6, 0.8, '#fff', 'opacity=".7"') +
      line('M20.6 14.4Q24.8 16.4 25.4 19.6', '#fff', 1.6, 'opacity=".9"')) +
    through(soft(1), box(11, 2, 10, 5, 1.8, fill('wood')));
}
const BOTTLES = {
  'red-potion': () => flask(['#ff9a86', '#d92f4f']),
  'green-potion': () => flask(['#c9f58a', '#2f9a58']),
  'purple-potion': () => flask(['#e2b4ff', '#7a3fd0']),
  candy: () =>
    at('rotate(-24 16 16)',
      through(soft(1.2), shape('M9 16L2 10.4Q.8 16 2 21.6ZM23 16L30 10.4Q31.2 16 30 21.6Z', fill('rose'))),
      through(soft(1.8), disc(16, 16, 8.6, fill('cream')), shape('M16 7.4A8.6 8.6 0 0 1 23.4 11.6L16 16Z', '#ff6f6f'),
        shape('M24.6 16A8.6 8.6 0 0 1 20.4 23.4L16 16Z', '#6fd07a'),
        shape('M11.6 23.4A8.6 8.6 0 0 1 7.4 16L16 16Z', '#5fb0f2'))),
  inkwell: () =>
    through(soft(1.8), shape('M9 12H23L27 17V26Q27 29 24 29H8Q5 29 5 26V17Z', fill('slate'))) +
    oval(16, 12, 7, 2.4, '#2b2458') +
    through(soft(0.8), shape('M16.4 13C14.6 8 19 2.4 27 1.4C28 6 24 11 18.4 13.4Z', fill('sky'))) +
    line('M16 13.6Q19 7 25 3.2', '#fff', 0.9) + line('M9 20H23', '#fff', 1.2, 'opacity=".6"'),
};

// ---- clothes of the wayfarer
const CLOTHES = {
  hood: () =>
    through(soft(1.9),
      shape('M16 2.4C25 3 27.6 11 27.2 18Q27.6 24.6 30 29.4H2Q4.4 24.6 4.8 18C4.4 11 7 3 16 2.4Z',
        linear(0.85, 0, 0.2, 1, '#7ed0b0', '#2b6e78'))) +
    shape('M16 8.6C21.6 9.4 22.8 14.4 21.8 19.4Q20.4 24.4 16 26.6Q11.6 24.4 10.2 19.4C9.2 14.4 10.4 9.4 16 8.6Z',
      linear(0.5, 0, 0.5, 1, '#2a2148', '#4b3f6c')) +
    line('M16 8.6C21.6 9.4 22.8 14.4 21.8 19.4Q20.4 24.4 16 26.6Q11.6 24.4 10.2 19.4C9.2 14.4 10.4 9.4 16 8.6Z',
      '#f0cf8c', 1.1) +
    through(soft(0.8), disc(16, 27, 2.2, fill('gold'))),
  cloak: () =>
    through(soft(1.9),
      shape('M11 4.4Q16 7 21 4.4Q26.4 13 28.6 27.4Q24.4 30 20.6 28Q16 30.6 11.4 28Q7.6 30 3.4 27.4Q5.6 13 11 4.4Z',
        linear(0.85, 0, 0.2, 1, '#7ed0b0', '#2b6e78'))) +
    line('M12.4 11Q10.6 19 10.8 27M19.6 11Q21.4 19 21.2 27M16 12V28.4', '#1d4c5c', 0.9, 'opacity=".45"') +
    line('M4.6 25.6Q8 28 11.4 26.2Q16 28.6 20.6 26.2Q24 28 27.4 25.6', '#f0cf8c', 1.1) +
    through(soft(1.2),
      shape('M9.6 5.2Q9.6 2.6 12.6 2.8Q16 4.4 19.4 2.8Q22.4 2.6 22.4 5.2Q21.6 10 16 11Q10.4 10 9.6 5.2Z',
        fill('wood'))) +
    through(soft(0.8), disc(16, 10.4, 2.4, fill('gold'))),
};

// ---- tools of the garden
const drops = (...places) =>
  places.map(([x, y, r]) =>
    through(soft(0.6),
      shape(`M${x} ${y - r * 1.7}Q${x + r * 1.3} ${y} ${x} ${y + r}Q${x - r * 1.3} ${y} ${x} ${y - r * 1.7}Z`,
        fill('sky')))
  ).join('');
const GARDEN = {
  // The spout points left, where the water of the watering animation begins.
  'watering-can': () =>
    bar('M21 14.6Q30.4 12 27.6 20.4L24 24', 'honey', 2.6, 0.9) + bar('M14.6 13Q19 4.6 23.6 12.6', 'honey', 2.4, 0.9) +
    bar('M14 22L6.4 13.4', 'teal', 3.6, 1) +
    at('rotate(-42 5 11.8)', through(soft(0.9), box(1.2, 9.6, 7.6, 4, 1.6, fill('honey')))) +
    through(soft(1.9),
      shape('M12 13.6Q12 12 13.6 12H23.4Q25 12 25 13.6L26.2 26Q26.2 28.6 23.6 28.6H13.4Q10.8 28.6 10.8 26Z',
        fill('teal'))) +
    line('M12 18.4H25.2', '#fff6d8', 1.4, 'opacity=".8"'),
  sickle: () =>
    through(soft(1.4),
      shape('M20.6 19C26.4 13 24.6 5.4 14.4 4.4Q8.6 4 4 7.4C12 5.6 18.6 8.4 17.8 13.4Q17.4 16 15.6 17.4Z',
        fill('slate'))) + bar('M18.6 18.6L24.6 27', 'wood', 4.6) + line('M18 17.8L19.8 20.2', '#ffd873', 3.4),
  // Its mouth is at the top edge, where the seeds of the planting animation begin.
  'seed-bag': () =>
    through(soft(2),
      shape('M8.6 5Q16 7.4 23.4 5L25 11.4Q30 20 27 27Q25 30 16 30Q7 30 5 27Q2 20 7 11.4Z',
        linear(0.85, 0, 0.2, 1, '#f6dcae', '#a9744f'))) +
    oval(16, 5, 7.6, 2.4, '#6d4636') +
    [[12.4, 4.6], [15.6, 5.2], [19, 4.4]].map(([x, y]) => oval(x, y, 1.7, 1.2, '#f3c65a')).join('') +
    line('M7.4 11.4Q16 14.4 24.6 11.4', '#d9573f', 1.9) +
    through(soft(0.8),
      shape('M16 26Q9.6 24 11 17.4Q16.6 17.6 16 26ZM16 26Q22.4 24 21 17.4Q15.4 17.6 16 26Z', fill('leaf'))),
  sprinkler: () =>
    bar('M16 29V16', 'slate', 3.4) + through(soft(1.2), box(9.6, 26.6, 12.8, 3.4, 1.6, fill('wood'))) +
    bar('M8.4 14.4H23.6', 'gold', 3) + through(soft(1.3), disc(16, 14.4, 3.6, fill('coral'))) +
    line('M7 12Q4 8 1.8 10.6M8.6 11.4Q8 5.6 4.4 4.4M25 12Q28 8 30.2 10.6M23.4 11.4Q24 5.6 27.6 4.4M16 9.6V4', '#8fd8ff',
      1.7) +
    drops([2, 14.4, 1.2], [30, 14.4, 1.2], [4, 7.6, 0.9], [28, 7.6, 0.9], [16, 2.6, 1.2]),
  sprout: () => fluent('seedling').draw(),
};

// ---- signs that must read at 24 pixels: few parts, thick, each with a dark line where it lies on another
const EDGE = '#4a2f4f';
const bustShape = 'M0 -7.4A5.4 5.4 0 0 1 0 3.4A5.4 5.4 0 0 1 0 -7.4ZM-8.8 13.4Q-8.8 5 0 5Q8.8 5 8.8 13.4Q8.8 15 7.2 15H-7.2Q-8.8 15 -8.8 13.4Z';
const bust = (x, y, scale, tone, edge = 0) =>
  at(`translate(${x} ${y}) scale(${scale})`,
    edge ? shape(bustShape, EDGE, `stroke="${EDGE}" stroke-width="${edge}" stroke-linejoin="round" opacity=".6"`) : '',
    through(clay(1.6, { lightness: 0.7, shadiness: 0.32, region: [-12, -12, 24, 30] }),
      shape(bustShape, linearAt(7, -8, -6, 15, ...tones()[tone]))));
const sparkle = (x, y, r) => shape(star(x, y, r, 4, 0.34), '#ffd24f');

const SIGNS = {
  crew: () => bust(21.6, 11.4, 0.94, 'sky') + bust(11.6, 13.4, 1.1, 'leaf', 1.7),
  members: () => bust(7.6, 12, 0.74, 'plum') + bust(24.4, 12, 0.74, 'plum') + bust(16, 13.6, 1.1, 'sky', 1.7),
  power: () => bar('M9.6 9.2A10.2 10.2 0 1 0 22.4 9.2', 'coral', 4.6) + bar('M16 4.6V14.6', 'coral', 4.6),
  leave: () =>
    through(soft(1.8), box(3, 2.6, 17, 26.8, 3.2, fill('wood'))) + box(6.2, 5.8, 10.6, 23.6, 1.4, '#5a3550') +
    line('M13 17H27M22.4 11.6L27.8 17L22.4 22.4', EDGE, 7, 'opacity=".8"') +
    bar('M13 17H27M22.4 11.6L27.8 17L22.4 22.4', 'coral', 4.4, 1.2),
  anvil: () =>
    solid('M2.4 12.4Q2 11 3.6 11H28Q30 11 29.6 13Q28.4 18 21 18.6Q20 22 23.4 24.2Q25 25 25 27V28Q25 29.4 23.6 29.4H9.4Q8 29.4 8 28V27Q8 25 9.6 24.2Q13 22 11.6 18.8Q4 18.4 2.4 12.4Z',
      'slate', 2) +
    through(soft(1), box(9.4, 6.4, 14, 5.2, 2, linear(0, 0, 0, 1, '#fff0a0', '#ff8a3c'))) +
    sparkle(6, 5.4, 3) + sparkle(27, 5, 3.6),
  wand: () =>
    bar('M6 26.6L16.4 16', 'plum', 5) + line('M5.8 26.8L7.6 25', '#fff6dc', 4) +
    through(soft(1.3), shape(star(20.6, 11.6, 8.4, 5, 0.52), fill('honey'),
      `stroke="#ffc24a" stroke-width="2" stroke-linejoin="round"`)) + sparkle(7, 9.4, 3.8) + sparkle(26.2, 25, 3.8),
  grenade: () =>
    bar('M19.4 6.6Q27 7 26.4 17', 'slate', 3.2, 0.9) +
    through(soft(2.2), oval(14.6, 19.6, 10, 10.2, linearAt(21, 9, 8, 29, '#a6ec9c', '#1f7f6c'))) +
    faint(0.5, line('M5.6 17Q14.6 20.4 23.6 17M6.2 23.6Q14.6 26.6 23 23.6M11.4 10.6Q9.4 19 11.6 28.4M18 10.6Q20 19 17.8 28.4', '#12504e', 1.5)) +
    through(soft(1), box(10, 4.6, 9.6, 6, 1.8, fill('slate'))) +
    line('M9.6 7A3.4 3.4 0 1 1 9.5 6.8', '#ffc24a', 2.2),
};

const ALL = { ...BUTTONS, ...SIGNS, ...MATERIALS, ...THINGS, ...DISHES, ...BOTTLES, ...CLOTHES, ...GARDEN };

function own(name) {
  if (!ALL[name]) throw new Error(`There is no drawing "@${name}" in kit/shapes.js.`);
  return ALL[name]();
}

module.exports = { own, solid, soft };
