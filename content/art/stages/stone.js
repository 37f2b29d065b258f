// The team's bunker: a slanted wall of blocks and the round nest in which the hero stands. The same in every stage,
// at the places of places.json; only its colours follow the stage's light.
'use strict';
const { mix, linear, polygon, line, shape, oval, disc, ball, star, blur, at, round } = require('../kit');
const { wall: WALL, nest: NEST } = require('./places.json');

const wallX = (y) => WALL.x_at_top + (y - WALL.top) * WALL.slope;
const sizeAt = (y) => 0.8 + (y - WALL.top) * 0.00112;

// A flat face with slightly rounded corners.
const face = (points, fill, width = 4) =>
  polygon(points, fill, `stroke="${fill}" stroke-width="${width}" stroke-linejoin="round"`);

function block(x, y, length, depth, base, height, c) {
  const x2 = x + WALL.slope * length,
    y2 = y + length;
  return (
    face(
      [
        [x2, y2 - base],
        [x2 - depth, y2 - base],
        [x2 - depth, y2 - base - height],
        [x2, y2 - base - height],
      ],
      c.front,
    ) +
    face(
      [
        [x, y - base],
        [x2, y2 - base],
        [x2, y2 - base - height],
        [x, y - base - height],
      ],
      c.right,
    ) +
    face(
      [
        [x, y - base - height],
        [x2, y2 - base - height],
        [x2 - depth, y2 - base - height],
        [x - depth, y - base - height],
      ],
      c.top,
    ) +
    line(
      `M${round(x - 1)} ${round(y - base - height)}L${round(x2)} ${round(y2 - base - height)}L${round(x2 - depth)} ${round(y2 - base - height)}`,
      c.edge,
      1.6,
      'opacity=".8"',
    )
  );
}

// The wall from one height of the screen to another: one long body with joints, then its teeth.
function wallRun(from, to, { wall: c, shadow }) {
  const at3 = (y, depth, height) => [wallX(y) - depth * 58 * sizeAt(y), y - height * 54 * sizeAt(y)];
  const joint = (a, b, width, opacity) =>
    line(`M${at3(...a).map(round)}L${at3(...b).map(round)}`, c.joint, width, `opacity="${opacity}"`);
  let s =
    face([at3(to, 0, 0), at3(to, 1, 0), at3(to, 1, 1), at3(to, 0, 1)], c.front, 2.5) +
    face(
      [at3(from, 0, 0), at3(to, 0, 0), at3(to, 0, 1), at3(from, 0, 1)],
      linear(0, 0, 0, 1, c.right, mix(c.right, c.front, 0.18)),
      2.5,
    ) +
    face([at3(from, 0, 1), at3(to, 0, 1), at3(to, 1, 1), at3(from, 1, 1)], c.top, 2.5) +
    polygon([at3(from, 0.86, 1), at3(to, 0.86, 1), at3(to, 1, 1), at3(from, 1, 1)], mix(c.top, c.front, 0.22));
  for (let y = from, i = 0; y < to; i++) {
    const length = 44 * sizeAt(y),
      end = Math.min(y + length, to),
      half = Math.min(y + length / 2, to);
    s += joint([y, 0, 0.5], [end, 0, 0.5], 1.7, 0.42) + joint([half, 0, 0], [half, 0, 0.48], 1.6, 0.4);
    if (i) s += joint([y, 0, 0.52], [y, 0, 1], 1.6, 0.4) + joint([y, 0.37, 1], [y, 0.89, 1], 1.4, 0.28);
    if (i % 3 === 1)
      s += face(
        [at3(y + 3, 0, 0.56), at3(end - 4, 0, 0.56), at3(end - 4, 0, 0.94), at3(y + 3, 0, 0.94)],
        mix(c.right, c.front, 0.22),
        1,
      );
    y = end;
  }
  s += line(`M${at3(from, 0, 1).map(round)}L${at3(to, 0, 1).map(round)}`, c.edge, 1.8, 'opacity=".9"');
  for (let y = from + 8; y < to - 16; y += 46 * sizeAt(y)) {
    const k = sizeAt(y),
      x2 = wallX(y + 24 * k);
    s +=
      polygon(
        [
          [wallX(y) - 18 * k, y - 54 * k],
          [x2 - 18 * k, y - 30 * k],
          [x2 - 58 * k, y - 21 * k],
          [wallX(y) - 58 * k, y - 45 * k],
        ],
        shadow,
        'opacity=".17"',
      ) + block(wallX(y) + 1, y, 24 * k, 19 * k, 54 * k, 22 * k, c.merlon);
  }
  return s;
}

const cosine = (degrees) => Math.cos((degrees * Math.PI) / 180),
  sine = (degrees) => Math.sin((degrees * Math.PI) / 180);

// Where the nest's teeth stand, in the order in which they hide each other. One stands before the hero's legs, and none
// where the weapon looks out.
const BACK_TEETH = [163, 203, 123, 243],
  FRONT_TEETH = [-77, -37, 3];

// A stone tooth on the nest's rim. Angle 0 looks at the viewer, 90 to the right.
function tooth(angle, yTop, c) {
  const { x: cx, rx, ry } = NEST,
    depth = 17,
    height = 20,
    [from, to] = [angle - 13, angle + 13];
  const point = (a, inward, up = 0) => [cx + sine(a) * (rx - inward), yTop + cosine(a) * (ry - inward * 0.42) - up];
  const arc = (inward, up) => Array.from({ length: 7 }, (_, i) => point(from + ((to - from) * i) / 6, inward, up));
  const lit = 0.5 + 0.5 * sine(angle),
    shade = (t) => mix(c.front, c.right, Math.max(0, Math.min(1, t)));
  const front = cosine(angle) > 0,
    near = front ? 0 : depth,
    end = front ? (angle > 0 ? from : to) : angle > 0 && angle < 180 ? to : from;
  return (
    face(
      [point(end, 0), point(end, depth), point(end, depth, height), point(end, 0, height)],
      shade(front ? (angle > 0 ? 0.1 : 0.75) : 0.35),
      2.5,
    ) +
    face([...arc(near, 0), ...arc(near, height).reverse()], shade(front ? lit : 1 - lit), 2.5) +
    face([...arc(0, height), ...arc(depth, height).reverse()], c.top, 2.5) +
    line(
      'M' +
        arc(near, height)
          .map((p) => p.map(round).join(' '))
          .join('L'),
      c.edge,
      1.5,
      'opacity=".85"',
    )
  );
}

function banner(x, y, cloth) {
  const flag = `M${x - 17} ${y - 1}Q${x} ${y + 2} ${x + 19} ${y - 2}L${x + 19} ${y + 33}L${x + 1} ${y + 44}L${x - 17} ${y + 34}Z`;
  return (
    shape(flag, '#2a1440', `opacity=".4" transform="translate(-4,3)" filter="${blur(1.5)}"`) +
    shape(flag, linear(0, 0, 1, 0, mix(cloth, '#1a1040', 0.25), cloth + '/.5', mix(cloth, '#ffffff', 0.3))) +
    shape(star(x + 1, y + 18, 10), '#fff3cf') +
    line(`M${x - 19} ${y - 1}Q${x} ${y + 2} ${x + 21} ${y - 2}`, '#ffcf73', 3.4)
  );
}

// The part of the picture that hides the hero: the nest's front with its teeth, as the map profiles outline it. It hides
// monsters too, so it is no larger than the hero needs: who strikes at the nest from the right stands before it.
function parapetOutline() {
  const { x: cx, y: cy, rx, ry, height } = NEST,
    top = cy - height,
    point = (a, up) => [cx + sine(a) * (rx - 17), top + cosine(a) * (ry - 7.14) - up].map(Math.round);
  const rim = [
    ...FRONT_TEETH.flatMap((a) => [
      [a - 13, 0],
      [a - 13, 20],
      [a, 20],
      [a + 13, 20],
      [a + 13, 0],
    ]),
    [34, 0],
    [52, 0],
  ];
  const right = point(52, 0)[0],
    feet = top + 66; // no hero reaches lower
  return [...rim.map(([a, up]) => point(a, up)), [right, feet], [cx - rx, feet], [cx - rx, top]];
}

// The drum in which the hero stands. The game draws its front again over the hero.
function nest(st) {
  const c = st.wall,
    { x: cx, y: cy, rx, ry, height } = NEST,
    top = cy - height,
    depth = 17,
    inner = ry - depth * 0.42;
  const body = linear(
    0,
    0,
    1,
    0,
    mix(c.front, '#3a1a50', 0.25),
    c.front + '/.25',
    mix(c.front, c.right, 0.55) + '/.55',
    c.right + '/.8',
    mix(c.right, '#fff4d0', 0.35) + '/.94',
    c.right + '/1',
  );
  const arc = (y) => `M${cx - rx + 1} ${round(y)}A${rx} ${ry} 0 0 0 ${cx + rx - 1} ${round(y)}`;
  let s =
    shape(
      `M${cx + rx - 6} ${cy + 8}L${cx + 8} ${cy + ry + 10}L${cx - rx - 70} ${cy + ry + 34}L${cx - rx - 60} ${cy}Z`,
      st.shadow,
      `opacity=".34" filter="${blur(6)}"`,
    ) +
    oval(cx, cy + 5, rx + 9, ry + 6, st.shadow, `opacity=".4" filter="${blur(4)}"`) +
    oval(cx, top, rx, ry, c.merlon.top) +
    oval(cx, top + 1, rx - depth, inner, mix(c.front, '#2c1440', 0.25)) +
    oval(cx - 10, top + 6, rx - depth - 16, inner - 7, mix(c.right, c.front, 0.35), `opacity=".9" filter="${blur(3)}"`) +
    BACK_TEETH.map((a) => tooth(a, top, c.merlon)).join('') +
    shape(`M${cx - rx} ${top}V${cy}A${rx} ${ry} 0 0 0 ${cx + rx} ${cy}V${top}A${rx} ${ry} 0 0 1 ${cx - rx} ${top}Z`, body);
  const rows = [0, 0.34, 0.67, 1];
  for (const t of rows.slice(1, 3))
    s +=
      line(arc(top + height * t), c.joint, 1.7, 'opacity=".42"') +
      line(arc(top + height * t + 1.8), c.edge, 1.1, 'opacity=".35"');
  for (let r = 0; r < 3; r++) {
    for (let a = -72 + (r % 2) * 17; a < 80; a += 34) {
      const y = top + cosine(a) * ry;
      s += line(
        `M${round(cx + sine(a) * rx)} ${round(y + height * rows[r] + 1)}V${round(y + height * rows[r + 1] - 1)}`,
        c.joint,
        1.6,
        'opacity=".36"',
      );
    }
  }
  s +=
    shape(
      `M${cx - rx} ${top}A${rx} ${ry} 0 0 0 ${cx + rx} ${top}L${cx + rx - depth} ${top}A${rx - depth} ${round(inner)} 0 0 1 ${cx - rx + depth} ${top}Z`,
      c.merlon.top,
    ) + line(arc(top + 1), c.edge, 1.8, 'opacity=".9"');
  return s + FRONT_TEETH.map((a) => tooth(a, top, c.merlon)).join('') + banner(cx + 6, top + ry + 7, st.banner);
}

function flag(x, y, height, cloth) {
  const top = y - height;
  return (
    line(`M${x} ${y}V${top}`, '#8a5440', 4.4) +
    line(`M${x + 0.9} ${y}V${top}`, '#e8ae78', 1.3) +
    disc(x, top - 2, 4, ball('#ffc84a')) +
    shape(
      `M${x - 2} ${top + 5}C${x - 16} ${top - 4} ${x - 26} ${top + 12} ${x - 50} ${top + 4}L${x - 42} ${top + 18}L${x - 52} ${top + 33}C${x - 28} ${top + 40} ${x - 16} ${top + 26} ${x - 2} ${top + 35}Z`,
      linear(
        0,
        0,
        1,
        0,
        mix(cloth, '#1a1040', 0.18),
        mix(cloth, '#ffffff', 0.16) + '/.4',
        mix(cloth, '#1a1040', 0.1) + '/.62',
        mix(cloth, '#ffffff', 0.3),
      ),
    ) +
    shape(star(x - 23, top + 20, 8), '#fff3cf')
  );
}

const crack = (points, c) => {
  const way = points.map(([x, y]) => `${x} ${y}`).join('L');
  return line(`M${way}`, mix(c.front, '#2c1440', 0.75), 3.4) + at('translate(2 1)', line(`M${way}`, c.edge, 1.2, 'opacity=".7"'));
};

// What the last blow leaves: a gap in the nest where the weapon looked out, its stones below, and a crack that runs on.
function damage({ wall: c, shadow }) {
  const { x: cx, y: cy, rx, ry, height } = NEST,
    rim = (a, inward) => [round(cx + sine(a) * (rx - inward)), round(cy - height + cosine(a) * (ry - inward * 0.42))];
  const broken = [rim(20, 0), [329, 438], [324, 449], [335, 461], [338, 480], [348, 468], [346, 452], [358, 446], [359, 430], rim(62, 0)],
    dark = mix(c.front, '#2c1440', 0.72);
  const stone = (x, y, size, turn) =>
    oval(x, y + size * 0.7, size * 1.3, size * 0.45, shadow, `opacity=".45" filter="${blur(2)}"`) +
    at(
      `translate(${x} ${y}) rotate(${turn})`,
      face([[-size, -size * 0.3], [size * 0.9, -size * 0.45], [size, size * 0.7], [-size * 0.9, size * 0.75]], c.right, 3),
      face([[-size, -size * 0.3], [size * 0.9, -size * 0.45], [size * 0.6, -size * 0.95], [-size * 0.7, -size * 0.85]], c.top, 3),
    );
  return (
    polygon([...broken, rim(62, 17), rim(40, 17), rim(20, 17)], dark, `stroke="${c.edge}" stroke-width="1.6" stroke-linejoin="round"`) +
    crack([[338, 478], [331, 486], [336, 496]], c) +
    stone(366, 500, 9, -8) +
    stone(388, 508, 7, 14) +
    stone(346, 510, 6, 30) +
    stone(404, 498, 5, -20)
  );
}

// Wall, flag and nest in the order in which they hide each other, with their shadows on yard and field. Fallen: the nest is
// broken, and the flag lies in the yard.
function bunker(st) {
  const strip = (a, b, c, d) =>
    `M${round(wallX(222) + a)} 222L${round(wallX(780) + b)} 780L${round(wallX(780) + c)} 780L${round(wallX(222) + d)} 230Z`;
  return (
    at(
      'translate(0,0)',
      shape(strip(-50, -50, -150, -84), st.shadow, `opacity=".42" filter="${blur(5)}"`),
      shape(strip(2, 4, -20, -20), st.shadow, `opacity=".5" filter="${blur(5)}"`),
    ) +
    wallRun(222, 446, st) +
    (st.fallen ? at('rotate(-66 222 388)', flag(222, 388, 140, st.banner)) : flag(222, 388, 140, st.banner)) +
    nest(st) +
    (st.fallen ? damage(st) : '') +
    wallRun(486, 900, st) +
    (st.fallen ? crack([[275, 455], [268, 466], [272, 477], [262, 490], [265, 501], [256, 514]], st.wall) : '')
  );
}

module.exports = { parapetOutline, bunker, wallX, sizeAt, face };
