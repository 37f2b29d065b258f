// The outpost's buildings and its van, each in pixels of a 1280 × 720 scene.
'use strict';
const { linear, radial, shape, disc, oval, line, at, through, blur } = require('../kit');
const { SHADE, WIDE, toy, lit, part, soft } = require('./props');

const ROOF = ['#ff9265', '#c24f43'], PLANK = '#a5704a';

const planks = (x0, x1, from, to, inset = () => 0) => {
  let boards = '';
  for (let y = from; y < to; y += 17) {
    const i = inset(y);
    boards += line(`M${x0 + i} ${y}H${x1 - i}`, PLANK, 2, 'opacity=".4"') +
      line(`M${x0 + i} ${y + 1.6}H${x1 - i}`, '#ffe3b8', 1.4, 'opacity=".5"');
  }
  return boards;
};

function glowingWindow(x, y, w, h) {
  return part(x - w / 2 - 5, y - h / 2 - 5, w + 10, h + 10, 6, lit('#b9805a', '#7d4c46'), 3) +
    part(x - w / 2, y - h / 2, w, h, 3, linear(0.8, 0, 0.2, 1, '#fffbe0', '#ffe49a', '#ffc766')) +
    line(`M${x} ${y - h / 2}V${y + h / 2}M${x - w / 2} ${y}H${x + w / 2}`, '#9a6650', 3) +
    part(x - w / 2 - 8, y + h / 2 + 3, w + 16, 6, 3, lit('#dba478', '#96624e'), 2);
}

// The cabin stands with its door at (543, 266).
function cabin() {
  const wing = part(464, 128, 112, 138, 6, lit('#e9b981', '#c98f5f'), 6, { lightness: 0.2 }) +
    planks(466, 574, 146, 262) +
    shape('M452 142L468 92H574V142Z', lit('#ee7a52', '#c24f43'),
      `stroke="#d9634b" stroke-width="10" stroke-linejoin="round" filter="${toy(7)}"`) +
    [108, 124].map((y) => line(`M${462 - (y - 92) * 0.2} ${y}H574`, '#9c3b3e', 2.4, 'opacity=".35"')).join('');
  const gable =
    shape('M562 266V136L626 74L694 136V266Z', lit('#f6cd95', '#c98f5f'), `filter="${toy(7, { lightness: 0.3 })}"`) +
    planks(564, 692, 118, 262, (y) => (y < 136 ? (136 - y) * 1.03 : 0));
  const slabs = line('M549 149L623 77L701 149', '#5d2d3a', 20, `opacity=".25" filter="${blur(3)}"`) +
    through(toy(6, WIDE), line('M550 140L626 66L704 140', lit(...ROOF), 20));
  const flowers =
    Array.from({ length: 7 },
      (_, i) =>
        disc(598 + i * 8, 202 - (i % 2) * 3, 5.4, ['#ffc94f', '#fff3d6', '#ff8f7a'][i % 3], `filter="${toy(2)}"`)).join(
        '',
      ) + part(592, 205, 60, 11, 4, lit('#a4c26a', '#5d8f58'), 3);
  return shape('M440 268L470 258L700 256L708 272L600 286Z', SHADE, `opacity=".35" filter="${blur(6)}"`) +
    part(486, 66, 22, 50, 5, lit('#d9a98a', '#9d6f66'), 4) + part(482, 60, 30, 12, 5, lit('#f0cdb0', '#b58377'), 3) +
    wing + gable + slabs +
    glowingWindow(502, 165, 24, 26) + glowingWindow(622, 178, 46, 42) + flowers +
    part(526, 192, 34, 74, 12, lit('#5aa79a', '#2f6f75'), 4) + disc(552, 232, 2.8, '#ffd977') +
    part(516, 262, 56, 9, 4, lit('#f0d9b4', '#b99a80'), 3) +
    disc(626, 122, 10, lit('#fff3c0', '#ffc766'), 'stroke="#8d5a4a" stroke-width="4"');
}

// Smoke from a chimney that ends at (x, y), drifting to the left.
const smoke = (x, y) =>
  [[0, 0, 8, 0.8], [-7, -14, 12, 0.7], [-21, -30, 16, 0.55], [-41, -48, 21, 0.42], [-67, -64, 26, 0.3]].map((
    [dx, dy, r, strength],
  ) =>
    disc(x + dx, y + dy, r, radial(0.65, 0.3, 0.8, '#ffffff', '#e9e6da'), `opacity="${strength}" filter="${blur(2)}"`)
  ).join('');

// The watch tower with its flag, standing at (x, g).
function tower(x, g) {
  const wood = linear(1, 0, 0, 0.3, '#f0c592', '#c58d62', '#84545a');
  return soft(x - 6, g, 38, 6, 0.4, 3) +
    line(`M${x - 18} ${g - 6}L${x - 13} ${g - 72}M${x + 18} ${g - 6}L${x + 13} ${g - 72}`, '#7d5058', 5) +
    line(`M${x - 24} ${g}L${x - 17} ${g - 74}M${x + 24} ${g}L${x + 17} ${g - 74}`, '#c58d62', 7) +
    line(`M${x - 21} ${g - 18}L${x + 19} ${g - 44}M${x + 21} ${g - 18}L${x - 19} ${g - 44}`, '#a9735a', 3.4) +
    line(`M${x + 22} ${g - 2}L${x + 15.4} ${g - 72}`, '#ffe0b0', 1.8, 'opacity=".8"') +
    part(x - 30, g - 84, 60, 12, 5, wood, 3) + part(x - 26, g - 106, 52, 24, 4, wood, 4) +
    line(`M${x - 13} ${g - 105}V${g - 84}M${x} ${g - 105}V${g - 84}M${x + 13} ${g - 105}V${g - 84}`, '#84545a', 2,
      'opacity=".45"') +
    line(`M${x - 20} ${g - 106}V${g - 128}M${x + 20} ${g - 106}V${g - 128}`, '#a9735a', 4) +
    line(`M${x - 8} ${g - 117}H${x + 8}`, '#3f4a5e', 20, 'opacity=".3"') +
    shape(`M${x - 36} ${g - 124}L${x} ${g - 150}L${x + 36} ${g - 124}Z`, lit(...ROOF),
      `stroke="#e0705a" stroke-width="7" stroke-linejoin="round" filter="${toy(4)}"`) +
    line(`M${x} ${g - 150}V${g - 178}`, '#7d5058', 2.6) +
    shape(
      `M${x} ${g - 177}C${x - 10} ${g - 182} ${x - 16} ${g - 171} ${x - 28} ${g - 176}L${x - 27} ${g - 161}C${x - 16} ${
        g - 157
      } ${x - 10} ${g - 166} ${x} ${g - 162}Z`,
      lit('#ffe08a', '#ee9a34'),
      `filter="${toy(2)}"`,
    );
}

// The van, three quarters from the front; its headlights are at (257, 294) and (321, 280).
function van() {
  const wheel = (x, y, rx, ry) =>
    oval(x, y, rx, ry, radial(0.6, 0.35, 0.7, '#6a6478', '#2f2a42')) + oval(x + 1, y, rx * 0.5, ry * 0.5, '#e9dcc8');
  const pane = (x, w) => part(x, 228, w, 34, 7, lit('#a8dde6', '#5c93b5'), 2);
  const side = at('translate(234 0) skewY(10)',
    part(-120, 212, 122, 112, 16, lit('#e9d6bb', '#bfa59a'), 6, { lightness: 0.2 }),
    shape('M-120 276H2V316Q2 322 -4 322H-108Q-120 322 -120 308Z', lit('#3d9c98', '#1f6a78')), pane(-110, 34),
    pane(-70, 30), pane(-34, 28), line('M-118 276H0', '#fff4dc', 2, 'opacity=".6"'));
  const lamp = (x) => disc(x, 299.5, 11, '#e8f1ea') + disc(x, 299.5, 8, radial(0.6, 0.35, 0.8, '#fffef0', '#ffe08a'));
  const front = at('translate(232 0) skewY(-12.33)',
    through(toy(6), part(0, 206, 116, 118, 20, lit('#fff4dc', '#e2cbb0')),
      shape('M0 280Q58 258 116 280V306Q116 324 98 324H18Q0 324 0 306Z', lit('#62c2b4', '#2c8488'))),
    part(12, 220, 92, 42, 12, lit('#d7f6f4', '#8fd3e4', '#5fa3c4'), 3),
    shape('M62 222L90 222L66 260L38 260Z', '#fff', 'opacity=".35"'), lamp(25), lamp(89),
    part(42, 292, 32, 12, 6, '#f3e6cc', 2), part(6, 316, 104, 12, 6, linear(0, 0, 0, 1, '#f2ead8', '#b9a9a2'), 3));
  const roof = shape('M122 196L232 172Q238 170 246 172L342 186L236 216Z', lit('#fffbea', '#f3dfc0'),
    'stroke="#faeed6" stroke-width="14" stroke-linejoin="round"');
  return soft(215, 336, 140, 22, 0.45, 6) + wheel(152, 314, 15, 19) + wheel(214, 330, 16, 20) + roof + side +
    wheel(156, 322, 13, 17) + wheel(212, 333, 13, 18) + front;
}

module.exports = { cabin, smoke, tower, van };
