// Wind and water: tornadoes, gusts, waves, whirlpools and the shots of those who command them.
'use strict';
const { TURN, at, chance, disc, line, linear, mix, oval, radial, round, shape } = require('../kit');
const { out, span, swell, faded, place, puff, cloud, spark, halo, ring, arc, sequence, single, sheet } = require('./particles');

const MINT = ['#2f9fb8', '#8fe8e0', '#f4fffc'],
  SEA = ['#1f62a8', '#3fa8e0', '#b8f0ff'],
  FOAM = ['#cfeefa', '#ffffff'],
  SPRAY = { light: '#ffffff', shade: '#2f6fb0', shadiness: 0.34 };
const leaf = (x, y, turn, s, c) =>
  place(x, y, turn, s, shape('M-8 0C-5 -6 4 -6 8 0C4 6 -5 6 -8 0Z', c), line('M-7 0H7', mix(c, '#2a1440', 0.35), 1));

// A funnel of turning bands, its foot at (0, 0). foot and top: half widths; lean: how far it sways.
function funnel(t, { height, foot, top, lean, colours: [deep, bright, white], body }) {
  const band = (k) => ({
      y: -6 - height * k,
      rx: foot + (top - foot) * Math.pow(k, 1.25),
      x: lean * Math.sin((t + k * 0.8) * TURN) * (0.3 + k),
    }),
    sides = [[], []];
  for (let i = 0; i <= 12; i++) {
    const b = band(i / 12);
    sides[0].push([b.x - b.rx, b.y]);
    sides[1].push([b.x + b.rx, b.y]);
  }
  const ribbons = Array.from({ length: 11 }, (_, i) => {
    const k = (i + 0.5) / 11,
      b = band(k),
      ry = b.rx * 0.2,
      from = t * (i % 2 ? 2 : 1) * -1 + i * 0.37;
    return (
      line(arc(b.x, b.y, b.rx, ry, from, 0.42), i % 3 ? white : bright, 4 + 6 * k, 'opacity=".85"') +
      line(arc(b.x, b.y, b.rx * 1.06, ry * 1.1, from + 0.5, 0.3), deep, 3 + 4 * k, 'opacity=".55"')
    );
  }).join('');
  const { x, y, rx } = band(1),
    opening = oval(x, y, rx, rx * 0.2, linear(0, 0, 0, 1, deep, bright), 'opacity=".8"'),
    hull = shape('M' + [...sides[0], ...sides[1].reverse()].map((p) => p.map(round).join(' ')).join('L') + 'Z', body);
  return { band, hull, svg: hull + opening + ribbons };
}

function tornado(t) {
  const r = chance(8),
    { band, svg } = funnel(t, {
      height: 180,
      foot: 12,
      top: 88,
      lean: 9,
      colours: MINT,
      body: linear(0, 0, 1, 0, '#5fc0cc@.75', '#c8f8f4@.8/.55', '#ffffff@.7/.8', '#8fdce0@.75'),
    });
  const thrown = Array.from({ length: 8 }, (_, i) => {
    const b = band(r(0.15, 0.95)),
      a = (t + r()) * TURN;
    return leaf(
      b.x + Math.cos(a) * b.rx * 1.2,
      b.y + Math.sin(a) * b.rx * 0.24,
      a * 60,
      r(0.5, 0.9),
      ['#8fd06a', '#ffb84a', '#e8f4c0'][i % 3],
    );
  }).join('');
  return (
    halo(0, -90, 116, '#a8f4ec', 0.34) +
    oval(0, 0, 46, 9, '#2a4a5a', 'opacity=".3"') +
    faded(
      0.85,
      cloud(
        Array.from({ length: 11 }, (_, i) => (t + i / 11) * TURN).map((a, i) => [Math.cos(a) * 42, -5 + Math.sin(a) * 8, 12 + 3.4 * Math.sin(i * 2.3)]),
        ['#cbbfae', '#f2ead8'],
      ),
    ) +
    svg +
    thrown
  );
}

// Lyn's bolt: a bent blade of wind flying right, its point at the right.
const windBolt = (t) =>
  at(
    'translate(-14,0)',
    halo(0, 0, 44, '#a8f4ec', 0.6),
    ...[0, 1, 2].map((i) =>
      line(
        `M${-52 - i * 14 + 8 * Math.sin((t + i / 3) * TURN)} ${-12 + i * 12}H${-8 + i * 2}`,
        i === 1 ? '#ffffff' : MINT[1],
        4,
        'opacity=".8"',
      ),
    ),
    shape(
      'M-6 -26C30 -24 48 -10 52 0C48 10 30 24 -6 26C16 14 20 -14 -6 -26Z',
      linear(0, 0, 1, 0, MINT[0], MINT[1] + '/.5', '#ffffff'),
    ),
    line('M12 -16C28 -8 30 8 12 16', '#ffffff', 3.4, 'opacity=".9"'),
    spark(50, 0, 9 + 5 * Math.sin(t * TURN * 2), '#ffffff'),
  );

const gust = (t) =>
  [-44, -22, 0, 22, 44]
    .map((y, i) => {
      const k = (t + i * 0.23) % 1,
        x = -90 + 40 * k;
      return faded(
        swell(k) * 0.95,
        line(
          `M${round(x)} ${y}C${round(x + 50)} ${y - 14} ${round(x + 90)} ${y + 12} ${round(x + 130)} ${y - 2}${i % 2 ? 'c20 -8 24 -28 8 -30c-12 -1 -16 12 -7 16' : ''}`,
          i % 2 ? '#ffffff' : MINT[1],
          8 - Math.abs(y) * 0.05,
        ),
      );
    })
    .join('') +
  leaf(-30 + 80 * t, -34, t * 300, 1, '#8fd06a') +
  leaf(40 - 60 * (1 - t), 30, t * 200, 0.8, '#ffb84a');

const drops = (seed, n, t, width, height) => {
  const r = chance(seed);
  return Array.from({ length: n }, () => {
    const k = (t + r()) % 1,
      x = r(-width, width),
      h = r(0.4, 1) * height;
    return disc(x + 20 * k, -h * 4 * k * (1 - k), r(2.4, 6) * (1 - k * 0.4), '#e4fbff', `opacity="${round(0.95 - k * 0.6)}"`);
  }).join('');
};

// A wave that rises, curls over to the right, and rolls. Ground at y 0.
function wave(t) {
  const up = out(span(t, 0, 0.4)),
    roll = t * 2,
    sway = 6 * Math.sin(roll * TURN);
  const h = 168 * up,
    crest = `M-196 0C-150 -4 -120 ${round(-h * 0.36)} -70 ${round(-h * 0.74)}C-30 ${round(-h * 1.02)} 44 ${round(-h * 1.12)} ${round(96 + sway)} ${round(-h * 0.8)}C${round(128 + sway)} ${round(-h * 0.58)} ${round(116 + sway)} ${round(-h * 0.36)} ${round(88 + sway)} ${round(-h * 0.4)}C${round(104 + sway)} ${round(-h * 0.62)} 62 ${round(-h * 0.72)} 34 ${round(-h * 0.5)}C14 ${round(-h * 0.3)} 60 -6 176 0Z`;
  const line2 = (k, c, w, o) =>
    line(
      `M${-160 + k * 60} -6C${-110 + k * 50} ${round(-h * 0.3)} ${-70 + k * 40} ${round(-h * (0.72 - k * 0.22))} ${round(-6 + k * 18)} ${round(-h * (0.92 - k * 0.3))}`,
      c,
      w,
      `opacity="${o}"`,
    );
  const breathes = (r, i) => r + 2.4 * Math.sin((roll + i * 0.37) * TURN);
  const crown = [
    [-8, 0.94, 7],
    [14, 0.98, 10],
    [34, 1.0, 12],
    [54, 0.99, 14],
    [74, 0.93, 16],
    [92, 0.83, 18],
    [106, 0.7, 17],
    [114, 0.56, 14],
    [106, 0.45, 12],
    [92, 0.4, 9],
  ].map(([x, y, r], i) => [x + sway, -h * y, breathes(r, i) * up]);
  const foot = Array.from({ length: 27 }, (_, i) => [-184 + i * 14, -2 - 3 * Math.abs(Math.sin(i * 1.9)), breathes(8 + 4 * Math.abs(Math.sin(i * 1.3)), i)]);
  return (
    oval(0, 2, 190, 14, SEA[0], 'opacity=".35"') +
    shape(crest, linear(0, 0, 0.4, 1, SEA[2], SEA[1] + '/.4', SEA[0])) +
    line2(0, SEA[2], 7, 0.7) +
    line2(1, SEA[2], 5, 0.6) +
    line2(2, '#ffffff', 4, 0.6) +
    cloud(crown, FOAM, 3, SPRAY) +
    at('translate(110,-20)', drops(4, 12, roll % 1, 70, 120 * up)) +
    cloud(foot, FOAM, 3, SPRAY)
  );
}

// A whirlpool that lies flat on the ground and throws a crown of water up: it opens, turns, and closes.
function whirl(size, turn) {
  const flat = 0.22,
    arms = Array.from({ length: 6 }, (_, i) =>
      line(
        'M' +
          Array.from({ length: 15 }, (__, j) => {
            const k = j / 14,
              a = (turn + i / 6 + k * 0.62) * TURN;
            return `${round(Math.cos(a) * 250 * k)} ${round(Math.sin(a) * 250 * k * flat)}`;
          }).join('L'),
        i % 2 ? '#e4fbff' : SEA[2],
        10,
        'opacity=".75"',
      ),
    ).join('');
  const rim = (front) =>
    cloud(
      Array.from({ length: 44 }, (_, i) => [(turn + i / 44) * TURN, i])
        .filter(([a]) => Math.sin(a) > 0 === front)
        .map(([a, i]) => [Math.cos(a) * 254, Math.sin(a) * 254 * flat, 12 + 5 * Math.sin(i * 2.4)]),
      FOAM,
      3,
      SPRAY,
    );
  const spout = funnel(turn, {
    height: 176,
    foot: 60,
    top: 112,
    lean: 10,
    colours: [SEA[0], SEA[2], '#ffffff'],
    body: linear(0, 0, 1, 0, '#2f7fc0@.8', '#7fd0f4@.8/.5', '#e4fbff@.75/.8', '#5fb4e4@.8'),
  }).svg;
  return at(
    `scale(${round(size)})`,
    oval(0, 3, 268, 268 * flat, SEA[0], 'opacity=".4"'),
    oval(0, 0, 256, 256 * flat, radial(0.5, 0.5, 0.5, '#0f2c6a', SEA[0] + '/.34', SEA[1] + '/.75', SEA[2])),
    rim(false),
    arms,
    spout,
    cloud(
      Array.from({ length: 13 }, (_, i) => (turn + i / 13) * TURN).map((a, i) => [Math.cos(a) * 66, Math.sin(a) * 14 - 2, 14 + 4 * Math.sin(i * 2.1)]),
      FOAM,
      3,
      SPRAY,
    ),
    rim(true),
    drops(9, 14, turn % 1, 170, 190),
  );
}
const whirlFrame = (t, i) =>
  i <= 12 ? whirl(out((i + 1) / 13), i / 60) : i <= 22 ? whirl(1, (i - 13) / 60 + 1 / 6) : whirl(1 - span(i, 23, 39), i / 60);

const waterShot = (t) =>
  at(
    'translate(-6,0)',
    halo(0, 0, 42, '#8fe0ff', 0.5),
    ...[0, 1, 2].map((i) => puff(-26 - i * 15, 5 * Math.sin((t + i * 0.3) * TURN), 9 - i * 2.4, SEA[1], 0.85 - i * 0.2)),
    shape(
      'M-34 0C-20 -8 -8 -20 10 -20A20 20 0 0 1 10 20C-8 20 -20 8 -34 0Z',
      radial(0.66, 0.3, 0.9, '#f4feff', SEA[2] + '/.3', SEA[1] + '/.7', SEA[0]),
    ),
    line('M4 -12Q18 -12 22 -2', '#ffffff', 4, 'opacity=".9"'),
  );

// A cloud of poison that keeps bubbling.
const FUMES = [
  [-52, 8, 22],
  [50, 8, 24],
  [-34, -14, 28],
  [34, -18, 29],
  [0, -28, 32],
  [-16, 10, 27],
  [20, 12, 25],
];
const poison = (t) =>
  halo(0, -6, 92, '#9fe85c', 0.45) +
  faded(
    0.88,
    cloud(
      FUMES.map(([x, y, r], i) => [
        x + 4 * Math.sin((t + i / 7) * TURN),
        y + 3 * Math.cos((t + i / 7) * TURN),
        r * (1 + 0.07 * Math.sin((t + i * 0.3) * TURN)),
      ]),
      ['#5fa648', '#86c84e', '#b4e470'],
      4,
      { light: '#f4ffc0', shade: '#1f4a4a', shadiness: 0.36 },
    ),
  ) +
  [0, 1, 2, 3, 4]
    .map((i) => {
      const k = (t + i / 5) % 1;
      return ring(-40 + i * 20, 6 - 66 * k, 6 + 3 * k, 6 + 3 * k, '#e8ffb0', 3, 1 - k);
    })
    .join('');

const pictures = [
  ...sequence('assets/heroes/lin/v1010/tornado_%02d.png', 39, [-116, -222, 232, 232], tornado, { scale: 1.55 }),
  ...sequence('assets/heroes/lin/v1010/bullet_%02d.png', 39, [-84, -32, 128, 64], windBolt),
  ...sequence('assets/heroes/noah/v1011/fx/wave_%02d.png', 36, [-206, -212, 412, 232], wave, { scale: 1.3 }),
  ...sequence('assets/heroes/noah/v1011/fx/whirl_%02d.png', 39, [-291, -259, 576, 324], whirlFrame),
  ...[
    ['tornado', [-94, -206, 188, 240], (t) => tornado(t)],
    ['wind', [-104, -72, 208, 142], gust],
    ['water_wave', [-206, -212, 412, 471], wave],
    ['whirlpool', [-291, -230, 582, 324], (t) => whirl(1, t)],
    ['poison', [-90, -90, 180, 150], poison],
  ].map(([key, view, draw]) => sheet(`assets/vfx/heroes751/${key}.png`, 16, 4, view, draw, 240 / Math.max(view[2], view[3]))),
  single('assets/vfx/heroes748/wind.png', [-104, -72, 208, 142], () => windBolt(0.1), 240 / 208),
  single('assets/vfx/heroes748/poison.png', [-90, -90, 180, 150], () => poison(0.1), 240 / 180),
  single('assets/vfx/heroes748/water.png', [-48, -32, 76, 64], () => waterShot(0.1), 1.8),
];

module.exports = { pictures, funnel };
