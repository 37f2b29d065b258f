// Stage 3: the lessons that never ended. A phantom of chalk, a tome that reads you, and the headmaster.
'use strict';
const { line, shape, disc, oval, linear, radial, at, round, mix, star } = require('../kit');
const { lit, dark, pale, wave, aura, orb, button, RESTLESS, CAST, calmer, drifting, gesture, posed } = require('./body');
const { eyes } = require('./insects');

// A sheet that hangs over nothing: its hem waves, its arms reach.
function sheet(t, { top, hem, wide, colours, lean = 0 }) {
  const points = 5,
    y = (i) => hem + wave(t, i * 0.21) * 1.1;
  let d = `M${-wide} ${round(hem - 7)}C${round(-wide * 1.02)} ${round(top + 6)} ${round(-wide * 0.7 + lean)} ${top} ${lean} ${top}S${round(wide * 1.02)} ${round(top + 6)} ${wide} ${round(hem - 7)}L${round(wide * 1.06)} ${round(y(0))}`;
  for (let i = 1; i <= points; i++) {
    const x = wide * 1.06 - (wide * 2.12 * i) / points,
      middle = x + (wide * 1.06) / points;
    d += `Q${round(middle)} ${round(i % 2 ? y(i) - 4 : y(i) + 1.6)} ${round(x)} ${round(y(i))}`;
  }
  return shape(d + 'Z', radial(0.68, 0.24, 0.95, ...colours));
}

const sleeve = (x, y, tx, ty, c, c2) =>
  shape(
    `M${x} ${round(y - 2.4)}Q${round((x + tx) / 2)} ${round((y + ty) / 2 - 3.4)} ${round(tx)} ${round(ty - 1.4)}Q${round(tx - 1.6)} ${round(ty)} ${round(tx)} ${round(ty + 1.5)}Q${round((x + tx) / 2)} ${round((y + ty) / 2 + 3)} ${x} ${round(y + 3)}Z`,
    linear(1, 0, 0, 1, c, c2),
  );

function chalk(p) {
  const t = p.ph || 0,
    wind = p.wind || 0,
    cast = p.cast || 0,
    hurt = p.hurt || 0,
    y = -3 - wave(t) * 1.4 - cast * 2,
    out = Math.max(0, wind) * 6 - Math.max(0, -wind) * 4 - hurt * 6,
    up = Math.max(0, -wind) * 7 + cast * 6 + hurt * 5;
  const colours = ['#ffffff', '#eef2ff/.4', '#b8c4ee/.75', '#7c84c8'],
    near = [-13 - out, y - 12 - up],
    far = [-11 - out, y - 15.6 - up];
  const stick = at(
    `translate(${near.map(round)}) rotate(${round(-34 - wind * 30)})`,
    shape('M-9 -1.5H1Q2.2 -1.5 2.2 0T1 1.5H-9Q-10 1.5 -10 0T-9 -1.5Z', linear(0, 0, 0, 1, '#ffe9a0', '#f0a84a')),
    shape('M-3 -1.6H1.6V1.6H-3Z', '#7a8ad8'),
  );
  const gape = 1 + Math.max(0, wind) * 0.7 + cast * 0.5 + hurt * 0.5,
    marks = [
      [5.4, -13.6, 'M0 0h3M1.5 -1.5v3'],
      [4.6, -8.4, 'M0 0l3 2M3 0l-3 2'],
      [-1.4, -6.6, 'M0 0h3M0 1.4h3'],
    ]
      .map(([x, dy, d]) => at(`translate(${x},${round(y + dy)})`, line(d, '#9aa6e4', 0.7)))
      .join('');
  return posed(
    p,
    aura(0, y - 14, 17, '#dfe6ff', 0.22 + cast * 0.3) +
      lit(sleeve(-4, y - 15, ...far, '#d4dcff', '#8a94d4')) +
      lit(sheet(t, { top: round(y - 28), hem: y, wide: 8.8, colours, lean: -1 })) +
      marks +
      oval(-4, y - 13.4, 2.2, 1.5 * gape + 0.7, '#3a2a6a') +
      eyes(p, [
        [-6.6, y - 18.6, 2.2, { lid: '#dfe6ff', tilt: -0.34 }],
        [-0.6, y - 18.8, 2.4, { lid: '#f4f6ff', tilt: 0.34 }],
      ]) +
      lit(sleeve(4, y - 13, ...near, '#ffffff', '#a8b2e4')) +
      lit(stick) +
      [0, 1, 2, 3]
        .map((i) =>
          disc(
            near[0] - 8 + wave(t, i * 0.3) * 2,
            near[1] + 4 + ((t + i * 0.25) % 1) * 9,
            0.6 + (i % 2) * 0.4,
            '#ffffff',
            `opacity="${round(0.9 - ((t + i * 0.25) % 1) * 0.8)}"`,
          ),
        )
        .join(''),
    16,
  );
}

// A book that flaps with its covers and speaks with its pages.
function bookghost(p) {
  const t = p.ph || 0,
    wind = p.wind || 0,
    cast = p.cast || 0,
    hurt = p.hurt || 0,
    w = wave(t),
    high = -15 - w * 1.6 - cast * 2,
    open = 26 + w * 12 + Math.max(0, -wind) * 16 - Math.max(0, wind) * 22 + cast * 12 - hurt * 20;
  const cover = (side) =>
    at(
      `rotate(${round(side * open)})`,
      shape(
        `M0 8V-12Q${side * 7} -15 ${side * 14} -12.4V7.6Q${side * 7} 5 0 8Z`,
        linear(0, 0, 1, 1, '#b06ae0', '#7a3fb8/.5', '#43207a'),
      ),
      shape(
        `M${side * 12.4} -12.6L${side * 14} -12.4V-9.4L${side * 11.4} -12.2ZM${side * 12.4} 7.4L${side * 14} 7.6V4.6L${side * 11.4} 7Z`,
        '#ffd46a',
      ),
    );
  const pages = (side, k) =>
    at(
      `rotate(${round(side * open * k)})`,
      shape(
        `M0 6.6V-11.4Q${side * 6} -14 ${side * 12} -11.6V6.2Q${side * 6} 4 0 6.6Z`,
        linear(side > 0 ? 1 : 0, 0, side > 0 ? 0 : 1, 0, '#fffaf0', '#e8d4d8'),
      ),
    );
  const ink = (side, k) =>
    at(
      `rotate(${round(side * open * k)})`,
      [-7.6, 3.4]
        .map((y) => line(`M${side * 2.6} ${y}Q${side * 6} ${y - 1.4} ${side * 9.8} ${y - 0.4}`, '#b89ab8', 0.6))
        .join(''),
    );
  const gape = 1 + Math.max(0, wind) * 1.4 + cast * 0.7 + hurt * 0.6;
  const mouth =
    shape(
      `M-4.6 2Q0 ${round(0.6)} 4.6 2Q${4} ${round(2 + 3.4 * gape)} 0 ${round(2 + 3.6 * gape)}Q-4 ${round(2 + 3.4 * gape)} -4.6 2Z`,
      '#4a1040',
    ) +
    shape('M-3.4 1.7l1 1.9l1 -2.1zM1.4 1.5l1 2.1l1 -1.9z', '#fffdf4') +
    shape(
      `M-.9 ${round(3 + gape)}Q-1.4 ${round(5 + 5 * gape)} .4 ${round(7.4 + 5 * gape)}Q2 ${round(5 + 5 * gape)} 1.1 ${round(3 + gape)}Z`,
      '#ff5a7c',
    );
  const letters = [
    'M0 3L1.6 -1.4L3.2 3M.6 1.6h2',
    'M0 -1.4V3M0 -1.2h1.6q1.4 1 0 2.1h-1.6M1.6 .9q1.6 1 0 2.1h-1.6',
    'M3 -.6q-3 -1.8 -3 1.4t3 1.4',
  ]
    .map((d, i) => {
      const k = (t + i / 3) % 1;
      return at(
        `translate(${round(-6 + i * 5 + wave(k) * 2)},${round(-14 - k * 11)}) rotate(${round(wave(k, 0.2) * 20)}) scale(.9)`,
        line(d, '#b48cff', 0.9, `opacity="${round(Math.sin(k * Math.PI))}"`),
      );
    })
    .join('');
  return posed(
    p,
    at(
      `translate(${round(-Math.max(0, wind) * 4)},${round(high)}) rotate(${round(w * 3 - Math.max(0, wind) * 16 + Math.max(0, -wind) * 12)})`,
      aura(0, -2, 18 + cast * 5, '#b48cff', 0.34 + cast * 0.4),
      lit(cover(-1) + cover(1)),
      lit(pages(-1, 0.86) + pages(1, 0.86)),
      lit(pages(-1, 0.66) + pages(1, 0.66)),
      ink(-1, 0.66),
      ink(1, 0.66),
      lit(line('M0 -11V7', '#e0c8d4', 0.8)),
      mouth,
      eyes(p, [
        [-4.2, -3.4, 2.4, { lid: '#f0dce0', tilt: -0.34 }],
        [3.4, -3.4, 2.6, { lid: '#fff4ec', tilt: 0.34 }],
      ]),
      letters,
      cast > 0.05 ? orb(-13, -12, 1.4 + cast * 1.9, '#b48cff', cast) : '',
    ),
    16,
  );
}

// Headmaster Wraithmore: a gown with nothing below it, a mortarboard, a long cane.
function headmaster(p) {
  const t = p.ph || 0,
    wind = p.wind || 0,
    cast = p.cast || 0,
    hurt = p.hurt || 0,
    y = -2.4 - wave(t) * 1.1,
    out = Math.max(0, wind) * 8 - Math.max(0, -wind) * 5 - hurt * 5,
    up = Math.max(0, -wind) * 9 + cast * 8 + hurt * 3,
    boast = p.boast || 0,
    gown = '#3a3478';
  const near = [-11 - out, y - 14 - up],
    far = [-9 - out * 0.4 - boast * 10, y - 18 - up * 0.4 - boast * 15],
    skin = '#a8e0d0';
  const claws = ([x, yy], c) =>
    [-26, 0, 26].map((a) => at(`translate(${round(x)},${round(yy)}) rotate(${a})`, line('M0 0H-3.4', c, 1))).join('') +
    disc(x, yy, 1.6, c);
  const cane = at(
    `translate(${near.map(round)}) rotate(${round(-20 - wind * 34 + cast * 16)})`,
    line('M0 9V-14Q0 -18 3.4 -18T6.6 -14.6', '#8a5444', 1.7) + line('M-.4 8V-14', '#d89a6a', 0.5),
    cast > 0.05 ? orb(0, -18, 1.6 + cast * 2.4, '#a98bff', cast) : '',
  );
  // The bell that ends every break. It hangs from his far hand.
  const bell = at(
    `translate(${far.map(round)}) rotate(${round((p.swing || 0) * 32)})`,
    line('M0 -1.6V5', '#8a5444', 2),
    disc(0, 14.6, 1.5, '#a8642a'),
    shape('M-6.6 13.6C-4.4 12 -5 4 0 4S4.4 12 6.6 13.6Q0 15.6 -6.6 13.6Z', linear(1, 0, 0, 1, '#fff6c0', '#ffc83a/.45', '#c0782a')),
    line('M-6.2 13.4Q0 15 6.2 13.4', '#fff0a8', 0.9),
  );
  const peal = [9, 12.4]
    .map((r) => line(`M${round(far[0] - r)} ${round(far[1] + 7)}Q${round(far[0] - r - 1.4)} ${round(far[1] + 11)} ${round(far[0] - r + 0.4)} ${round(far[1] + 15)}`, '#fff0a8', 1.1))
    .join('');
  const head = at(
    `translate(${round(-1.4)},${round(y - 25.4)}) rotate(${round(wave(t, 0.15) * 3 - wind * 7 + hurt * 12)})`,
    lit(
      shape(
        'M-7.8 -2C-8.4 -9 -4 -12 1 -12S9 -8.4 8.4 -1C8 6 4.6 10.4 -1.4 10.6C-5.4 8.6 -7.6 4.4 -7.8 -2Z',
        radial(0.68, 0.26, 0.9, '#e8fff4', skin + '/.5', '#5a8fa0'),
      ),
    ),
    lit(
      shape(
        'M-7 2.6C-9.4 4.4 -10.6 8 -8.6 11.4C-7 10 -5.4 10.6 -4.6 13.4C-2.6 11.4 -.4 11.4 .8 13.8C2.4 11 4.4 10.4 6.6 11.4C8 8 7.4 4 5.4 2.4C1.4 5.4 -3 5.4 -7 2.6Z',
        linear(1, 0, 0, 1, '#ffffff', '#a8a8d0'),
      ),
    ),
    oval(-1.6, 4.6, 2.4 + Math.max(0, wind), 0.8 + Math.max(0, wind) * 1.4 + cast * 0.8, '#2a1848'),
    eyes(p, [
      [-4.6, -1.6, 2.2, { lid: '#8ac4bc', tilt: -0.36 }],
      [1.6, -1.8, 2.4, { lid: '#a8e0d0', tilt: 0.36 }],
    ]),
    `<circle cx="1.6" cy="-1.6" r="3.2" fill="none" stroke="#ffd46a" stroke-width=".6"/>` +
      line('M4.8 -1Q7 3 5.6 8', '#ffd46a', 0.4),
    lit(
      shape('M-7.4 -8.4Q.8 -12.4 8.8 -8L8.4 -5.6Q.8 -9.2 -7 -6Z', dark(gown, 0.2)) +
        shape('M-12.4 -10.6L1 -15.4L14 -9.8L.6 -6Z', linear(1, 0, 0, 1, '#6a60b8', '#2a2460')),
    ),
    line(`M.8 -10.8L-9 -8.4Q-10.6 -5 ${round(-10 + wave(t, 0.3))} -2`, '#ffd46a', 0.8),
    disc(-10 + wave(t, 0.3), -1.4, 1.1, '#ffd46a'),
  );
  return posed(
    p,
    aura(0, y - 14, 22 + cast * 5, '#a98bff', 0.26 + cast * 0.35) +
      lit(sleeve(-3, y - 17, ...far, mix(gown, '#8a80d8', 0.3), dark(gown, 0.4)) + claws(far, '#7ab0a8')) +
      lit(sheet(t, { top: round(y - 24), hem: y, wide: 9.6, colours: ['#8f86dc', '#5a50a8/.4', gown + '/.75', '#1c1848'] })) +
      lit(
        shape(`M-3.4 ${round(y - 21)}L-.4 ${round(y - 9)}L3.6 ${round(y - 21)}Z`, '#f4f0ff') +
          shape(`M-1.4 ${round(y - 20)}L-.2 ${round(y - 11)}L1.4 ${round(y - 20)}Z`, '#d8405a'),
      ) +
      shape(star(5.6, y - 14, 1.7), '#ffd46a') +
      button(5.6, y - 11.4, 0.7, '#ffd46a') +
      head +
      lit(cane) +
      lit(sleeve(4, y - 15.4, ...near, pale(mix(gown, '#8a80d8', 0.4), 0.1), gown) + claws(near, skin)) +
      (boast > 0.4 ? lit(bell) + disc(...far, 1.5, '#7ab0a8') + (p.swing < 0 ? peal : '') : ''),
    18,
  );
}

const LIFTS = { boast: 0.5, lean: 6 },
  SWINGS = { boast: 1, swing: 1.2, lean: 5, squash: 1.03 },
  RINGS = { boast: 1, swing: -0.15, lean: 5, squash: 1.03 };
const HEADMASTER = {
  ...drifting(calmer({ ...RESTLESS, cast: CAST }, 0.75)),
  gesture: gesture(LIFTS, SWINGS, SWINGS, RINGS, RINGS, SWINGS, SWINGS, RINGS, RINGS, SWINGS, SWINGS, RINGS, LIFTS),
};

const HAUNT = {
  chalk: { draw: chalk, flies: true, body: [22, 32], clips: { ...RESTLESS, cast: CAST } },
  bookghost: { draw: bookghost, flies: true, body: [28, 33], clips: { ...RESTLESS, cast: CAST } },
  headmaster: { draw: headmaster, flies: true, body: [24, 42], boss: true, clips: HEADMASTER },
};

module.exports = { HAUNT, sheet, sleeve };
