// The team's bunker: a slanted wall of blocks and the round nest in which the hero stands. The same in every stage,
// at the places of places.json; only its colours follow the stage's light.
'use strict';
const { mix, linear, polygon, line, shape, oval, disc, ball, star, blur, at, round } = require('../kit');
const { NEST, wallX, sizeAt, face, block, stump, cosine, sine } = require('./blocks');
const { BROKEN, FALLEN, GONE, scars } = require('./harm');

// The wall from one height of the screen to another: one long body with joints, then its teeth. `gone`: those that were struck off.
function wallRun(from, to, { wall: c, shadow }, gone = []) {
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
  for (let y = from + 8, i = 0; y < to - 16; y += 46 * sizeAt(y), i++) {
    const k = sizeAt(y),
      whole = !gone.includes(i),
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
        `opacity="${whole ? 0.17 : 0.06}"`,
      ) + (whole ? block : stump)(wallX(y) + 1, y, 24 * k, 19 * k, 54 * k, 22 * k, c.merlon);
  }
  return s;
}

// Where the nest's teeth stand, in the order in which they hide each other. One stands before the hero's legs, and none
// where the weapon looks out.
const BACK_TEETH = [163, 203, 123, 243],
  FRONT_TEETH = [-77, -37, 3];

// A stone tooth on the nest's rim. Angle 0 looks at the viewer, 90 to the right. `chipped`: a piece of it is gone.
const JAGS = [17, 15, 16, 9, 7, 2, 3];
function tooth(angle, yTop, c, chipped = false) {
  const { x: cx, rx, ry } = NEST,
    depth = 17,
    tops = chipped ? JAGS : Array(7).fill(20),
    [from, to] = [angle - 13, angle + 13];
  const point = (a, inward, up = 0) => [cx + sine(a) * (rx - inward), yTop + cosine(a) * (ry - inward * 0.42) - up];
  const arc = (inward, up = []) => tops.map((_, i) => point(from + ((to - from) * i) / 6, inward, up[i]));
  const lit = 0.5 + 0.5 * sine(angle),
    shade = (t) => mix(c.front, c.right, Math.max(0, Math.min(1, t)));
  const front = cosine(angle) > 0,
    near = front ? 0 : depth,
    end = front ? (angle > 0 ? from : to) : angle > 0 && angle < 180 ? to : from;
  return (
    face(
      [point(end, 0), point(end, depth), point(end, depth, tops[end === from ? 0 : 6]), point(end, 0, tops[end === from ? 0 : 6])],
      shade(front ? (angle > 0 ? 0.1 : 0.75) : 0.35),
      2.5,
    ) +
    face([...arc(near), ...arc(near, tops).reverse()], shade(front ? lit : 1 - lit), 2.5) +
    face([...arc(0, tops), ...arc(depth, tops).reverse()], c.top, 2.5) +
    line(
      'M' +
        arc(near, tops)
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
function nest(st, { teeth = [], chipped = [] }) {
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
    BACK_TEETH.filter((a) => !teeth.includes(a)).map((a) => tooth(a, top, c.merlon, chipped.includes(a))).join('') +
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

// torn: its end hangs in rags.
function flag(x, y, height, cloth, torn = false) {
  const top = y - height;
  const end = torn
    ? `L${x - 36} ${top + 10}L${x - 43} ${top + 13}L${x - 34} ${top + 18}L${x - 40} ${top + 25}L${x - 30} ${top + 24}L${x - 33} ${top + 38}`
    : `L${x - 42} ${top + 18}L${x - 52} ${top + 33}`;
  return (
    line(`M${x} ${y}V${top}`, '#8a5440', 4.4) +
    line(`M${x + 0.9} ${y}V${top}`, '#e8ae78', 1.3) +
    disc(x, top - 2, 4, ball('#ffc84a')) +
    shape(
      `M${x - 2} ${top + 5}C${x - 16} ${top - 4} ${x - 26} ${top + 12} ${torn ? x - 38 : x - 50} ${top + 4}${end}C${x - 28} ${top + 40} ${x - 16} ${top + 26} ${x - 2} ${top + 35}Z`,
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

// Wall, flag and nest in the order in which they hide each other, with their shadows on yard and field. `harm` says how much it
// has suffered, up to the last blow, after which the flag lies in the yard.
function bunker(st) {
  const strip = (a, b, c, d) =>
    `M${round(wallX(222) + a)} 222L${round(wallX(780) + b)} 780L${round(wallX(780) + c)} 780L${round(wallX(222) + d)} 230Z`;
  const harm = st.harm || 0,
    gone = harm >= BROKEN ? GONE : {},
    leans = harm === FALLEN ? -66 : harm === BROKEN ? -9 : 0,
    pole = flag(222, 388, 140, st.banner, harm === BROKEN);
  return (
    at(
      'translate(0,0)',
      shape(strip(-50, -50, -150, -84), st.shadow, `opacity=".42" filter="${blur(5)}"`),
      shape(strip(2, 4, -20, -20), st.shadow, `opacity=".5" filter="${blur(5)}"`),
    ) +
    wallRun(222, 446, st, gone.far) +
    (leans ? at(`rotate(${leans} 222 388)`, pole) : pole) +
    nest(st, gone) +
    scars(harm, st).nest +
    wallRun(486, 900, st, gone.near) +
    scars(harm, st).wall
  );
}

module.exports = { parapetOutline, bunker, wallX, sizeAt, face };
