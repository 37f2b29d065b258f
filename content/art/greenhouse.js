// The greenhouse in which the garden lies. The middle of the floor stays free for sixteen plots, the lower left for the
// seed tray, a spot at the right for the sprinkler; lanterns hang where the game lets them glow.
'use strict';
const { linear, radial, shape, disc, oval, box, line, at, through, faint, chance, round, glow, mix } = require('./kit');
const { toy, lit, part, soft, crowns, lantern, spray, rosette, beams, picked, prop, cloud, blob, WIDE, tuft } =
  require('./scenery/props');
const { scene } = require('./scenery/scene');

const LANTERNS = [[492, 80, 11], [75, 320, 12], [944, 130, 11], [1178, 242, 12], [1146, 576, 13]];
const PLOTS = [322, 210, 636, 408]; // the free floor: x, y, width, height
const FLOOR = 214; // where the back wall meets the floor
const CREAM = ['#fffdf2', '#ecdcc2', '#b99a92'], WOOD = ['#f3cf9d', '#cf9a6c', '#8b5a50'],
  TEAL = ['#7fd9cc', '#3fa39c', '#1f6a78'];

// What one sees through the panes.
const outside = () =>
  box(-60, -60, 1400, 300, 0, linear(0.5, 0, 0.5, 1, '#a8dcf0', '#e4f4dc/.6', '#f8f2cc')) +
  disc(1010, 20, 260, glow('#fffbe0', 0.9)) + cloud(240, 60, 26) + cloud(760, 44, 20) +
  crowns(130, 110, '#cfe6b4', 5, 2, 60) + crowns(170, 120, '#9fd08a', 9, 1.4, 70);

function wall() {
  const bay = (x, w) => {
    const pane = `M${x + 7} ${FLOOR - 34}V74Q${x + w / 2} ${-16} ${x + w - 7} 74V${FLOOR - 34}Z`, middle = x + w / 2;
    return shape(pane, linear(0.8, 0, 0.2, 1, '#e8fbff@.5', '#bfe4ec@.18')) +
      shape(`M${x + w * 0.34} ${FLOOR - 34}L${x + w * 0.7} 40H${x + w * 0.84}L${x + w * 0.48} ${FLOOR - 34}Z`, '#fff',
        'opacity=".22"') +
      line(`M${middle} 28V${FLOOR - 34}M${x + 8} 104H${x + w - 8}`, CREAM[1], 4) +
      line(`M${middle + 1} 28V${FLOOR - 34}`, '#fff', 1.4, 'opacity=".8"');
  };
  const bays = [-40, 110, 260, 560, 710, 860, 1010, 1160, 1310].map((x) => bay(x, 150)).join('');
  const posts = [110, 260, 410, 560, 710, 860, 1010, 1160].map((x) =>
    part(x - 8, -20, 16, FLOOR - 10, 6, lit(...CREAM), 3)
  ).join('');
  const spandrel = through(toy(4, WIDE),
    shape(
      [-40, 110, 260, 560, 710, 860, 1010, 1160, 1310].map((x) => `M${x} -60H${x + 150}V82Q${x + 75} -24 ${x} 82Z`)
        .join('') + 'M410 -60H560V74H410Z',
      lit(...CREAM),
    ));
  const bricks = Array.from({ length: 30 },
    (_, i) =>
      line(`M${-40 + i * 46 + (i % 2) * 8} ${FLOOR - 32}V${FLOOR - 17}M${-20 + i * 46} ${FLOOR - 17}V${FLOOR - 4}`,
        '#9c5f56', 2, 'opacity=".4"')).join('');
  return bays + spandrel + posts + part(-40, FLOOR - 36, 1360, 36, 4, linear(0, 0, 0, 1, '#e8a888', '#b86f62'), 4) +
    line(`M-40 ${FLOOR - 17}H1320`, '#9c5f56', 2, 'opacity=".4"') + bricks +
    part(-40, FLOOR - 42, 1360, 10, 4, lit(...CREAM), 2);
}

function door() {
  const leaf = (x) =>
    part(x, 84, 44, 126, 6, lit(...TEAL), 4) +
    part(x + 7, 94, 30, 54, 5, linear(0.8, 0, 0.2, 1, '#fffbe0', '#ffe9a8', '#f8d488'), 2) +
    part(x + 7, 158, 30, 42, 5, lit('#8fe0d2', '#2f8f8e'), 2);
  return part(418, 66, 134, 150, 14, lit(...CREAM), 5) + leaf(438) + leaf(487) + disc(480, 154, 3, '#ffd977') +
    disc(489, 154, 3, '#ffd977') + part(424, 208, 122, 10, 4, lit(...WOOD), 3) +
    oval(470, 232, 110, 26, radial(0.5, 0.5, 0.5, '#fff2c0@.9', '#fff2c0@0'));
}

function floor() {
  const r = chance(21), [x, y, w, h] = PLOTS, tiles = [];
  for (let row = 0; row < 9; row++) {
    const top = FLOOR + row * (46 + row * 3), tall = 44 + row * 3;
    for (let i = -1; i < 12; i++) {
      tiles.push(
        box(-60 + i * 118 + (row % 2) * 58, top, 114, tall, 10, mix('#e9c49c', '#c99a7c', r()), 'opacity=".55"'),
      );
    }
  }
  const edge = []; // stones all round, nearly touching
  for (let px = x; px < x + w + 8; px += 36) edge.push([px, y - 2], [px + 10, y + h + 2]);
  for (let py = y + 24; py < y + h; py += 27) edge.push([x - 3, py], [x + w + 4, py + 6]);
  const stones = edge.sort((a, b) => a[1] - b[1]).map(([px, py]) =>
    shape(blob(px + r(-3, 3), py, r(15, 20), r(9, 12), r, 8, 0.1), linear(0.75, 0, 0.25, 1, '#f2ece4', '#a8a0b0'),
      `filter="${toy(2.4)}"`)
  ).join('');
  const moss = Array.from({ length: 90 },
    () => tuft(x + r(20, w - 20), y + r(14, h - 8), r(4, 8), r() > 0.5 ? '#5fa858' : '#cfe97f')).join('');
  return box(-60, FLOOR, 1400, 620, 0, linear(0.6, 0, 0.4, 1, '#f3d7ac', '#d9a985/.5', '#a8766c')) + tiles.join('') +
    soft(x + w / 2 - 8, y + h / 2 + 14, w * 0.56, h * 0.6, 0.3, 14, '#5a2f4a') +
    through(toy(8, { light: '#3f7a4a', lightness: 0.4, shade: '#f0f8c0', shadiness: 0.5 }),
      box(x, y, w, h, 30, radial(0.6, 0.3, 0.9, '#c4e288', '#93c765/.5', '#5f9f5a'))) +
    faint(0.6, moss) + stones;
}

// A staging of two boards with pots on it.
const pot = (name, x, y, size, pots = ['#f09a70', '#a8524a']) =>
  soft(x - 6, y, size * 0.4, 6, 0.4, 3, '#5a2f4a') +
  picked(name, x - size / 2, y - size * 1.28, size) +
  part(x - size * 0.3, y - size * 0.42, size * 0.6, size * 0.42, 6, lit(...pots), 3) +
  part(x - size * 0.35, y - size * 0.46, size * 0.7, size * 0.15, 4, lit(...pots), 2);
const bench = (x, y, w, depth) =>
  soft(x + w / 2 - 10, y + depth + 40, w * 0.55, 16, 0.36, 8, '#5a2f4a') +
  [x + 8, x + w - 22].map((leg) => part(leg, y + depth - 6, 14, 46, 4, lit(...WOOD), 3)).join('') +
  part(x, y, w, depth, 9, lit('#f6d8ac', '#d9a878', '#a87058'), 4) +
  [0.33, 0.66].map((k) => line(`M${x + 8} ${y + depth * k}H${x + w - 8}`, '#8b5a50', 2, 'opacity=".4"')).join('') +
  part(x, y + depth - 8, w, 14, 6, lit(...WOOD), 3);

// Wide windows mirror the picture at 0 and 1280: what stands there is the same on both sides, and nothing that the eye would know
// again stands near it.
const left = () =>
  bench(-15, 330, 289, 64) + pot('sunflower', 196, 360, 62) + pot('herb', 250, 372, 44, ['#8fd0e8', '#3f7ab0']) +
  pot('tulip', 140, 372, 50, ['#ffe08a', '#c98a32']) + prop('potted-plant', 0, 262, 92) + bench(-15, 470, 205, 40) +
  pot('seedling', 28, 494, 44) + pot('seedling', 84, 498, 44) + pot('seedling', 140, 496, 44);
const right = () =>
  bench(1010, 300, 285, 62) + pot('rose', 1036, 334, 52, ['#c9a8f0', '#7a56b8']) + pot('hibiscus', 1082, 340, 46) +
  pot('cactus', 1128, 342, 48, ['#8fd0e8', '#3f7ab0']) + [1196, 1238, 1280].map((x) => pot('seedling', x, 338, 40)).join('') +
  soft(1280, 261, 36, 7, 0.4, 2) + prop('potted-plant', 1280, 262, 90, { floating: true }) +
  prop('package', 1040, 640, 76) + prop('bucket', 1008, 664, 66);

function greenhouse() {
  const [a, b, c, d, e] = LANTERNS, hook = (x, y) => line(`M${x} ${y - 44}V${y - 8}`, '#5b4560', 3);
  return outside() + wall() + door() + floor() + lantern(d[0], d[1], 318, d[2]) + left() + right() + hook(a[0], a[1]) +
    hook(c[0], c[1]) + lantern(a[0], a[1], 0, a[2]) + lantern(b[0], b[1], 0, b[2]) + lantern(c[0], c[1], 0, c[2]) +
    lantern(e[0], e[1], 650, e[2]) +
    beams([[1180, 90, 0.28], [940, 70, 0.22], [700, 60, 0.16], [420, 50, 0.12]]) +
    spray([-60, -60, 180, 30], 14, 4, 80, 4) + spray([1120, -60, 1320, 40], 14, 6, 84, 4) +
    rosette(1280, 752, 118, 5) + spray([-60, 690, 300, 770], 12, 12, 80, 5);
}

const pictures = [{ file: 'assets/farm/v088/greenhouse.png', draw: () => scene(greenhouse(), [1600, 900]) }];
module.exports = { pictures };
