// Those who were people once: the three zombies, the hospital's night shift, and the school's anatomy model. One rig
// carries them all: two-bone legs, a torso that rocks over them, a nodding head, arms that reach.
'use strict';
const { fluent, monsterEye, joint, hand, line, shape, disc, linear, at, round, radial, ball, star } = require('../kit');
const { lit, dark, pale, wave, P, foot, aura, CLIPS, CAST, posed, button, calmer, marching, gesture } = require('./body');

const SKIN = '#6fa8a0',
  SKIN_DARK = '#4a7d86';

// Heads of the set turned to the left: features move towards where they look, the far ear is dropped.
const HEADS = {
  'person-zombie': { gone: '0-2,4-5,24-33', features: '10-19,22-23', some: '20-21', nose: '34-35', ear: '6-7' },
  'man-zombie': { gone: '0-3,20-29', features: '8-17,32', some: '18-19', nose: '30-31', ear: '4-5' },
  'woman-zombie': { gone: '1-2,8-17', features: '5-7,20-28', some: '18-19', nose: '29-30', ear: '' },
};
const SHIFT = { features: 1, some: 0.4, nose: 1.5, ear: 0.8 };

function turnedHead(kind, shift, hair) {
  const h = HEADS[kind],
    numbers = (list) =>
      list
        ? list.split(',').flatMap((part) => {
            const [a, b = a] = part.split('-').map(Number);
            return Array.from({ length: b - a + 1 }, (_, i) => a + i);
          })
        : [];
  let picture = fluent(kind);
  if (hair)
    picture = picture.paint(kind === 'woman-zombie' ? '0,31' : kind === 'man-zombie' ? '6' : '36-40', [
      dark(hair, 0.6),
      hair,
      pale(hair, 0.4),
    ]);
  const gone = numbers(h.gone),
    moves = Object.entries(SHIFT).map(([role, k]) => [numbers(h[role]), k]);
  return picture.parts
    .map((part, i) => {
      if (gone.includes(i)) return '';
      const move = moves.find(([list]) => list.includes(i));
      return `<g fill="none" transform="translate(${round(shift * (move ? move[1] : 0))},0)">${part}</g>`;
    })
    .join('');
}

function leg(hipX, t, p, cloth, shoe, skin) {
  const [fx, fy] = foot(t, 3.1 * (p.step ?? 1) * (p.gait ?? 1), 1.9 * (p.step ?? 1)),
    x = hipX * 0.55 + fx,
    y = -1.2 + fy,
    toe = fy < -0.4 ? 14 : 0;
  const hip = [hipX, -8.6 + (p.hurt || 0) * 0.6],
    knee = joint(hip, [x, y - 0.5], 4, 4.1, 1);
  return (
    line(P(hip, knee, [x + 0.1, y - 1.6]), cloth, 4) +
    line(P([x + 0.1, y - 1.5], [x, y - 0.4]), skin, 2.3) +
    at(
      `rotate(${toe},${round(x)},${round(y)})`,
      shape(`M${round(x - 3.2)} ${round(y + 1.2)}c-.3-1.9 1.3-2.5 2.7-2.6c.9-.6 2.7-.5 2.9.3c.3.9.3 1.6.2 2.3z`, shoe),
    )
  );
}

// o: head (svg in the 32 unit field), torso (svg), shirt, pants, shoe, skin, held (svg at the near hand), sleeve
function person(p, o) {
  const { shirt, pants = '#6c5f96', shoe = '#3a2a44', skin = SKIN, skinDark = SKIN_DARK } = o,
    step = p.step ?? 1,
    w = wave(p.ph || 0) * step;
  const wind = p.wind || 0,
    cast = p.cast || 0,
    hurt = p.hurt || 0;
  const boast = p.boast || 0,
    up = Math.max(0, -wind) * 5 + cast * 7 + hurt * 5 + boast * 4,
    out = Math.max(0, wind) * 4.4 - Math.max(0, -wind) * 5 - hurt * 6 - cast * 1.5 + boast * 6;
  const arm = (shoulder, to, cloth, c) => {
    const elbow = joint(shoulder, to, 5, 5.2, -1);
    return (
      line(P(elbow, to), c, 2.5) +
      line(
        P(shoulder, [shoulder[0] + (elbow[0] - shoulder[0]) * 0.95, shoulder[1] + (elbow[1] - shoulder[1]) * 0.95]),
        cloth,
        3.5,
      ) +
      hand(to[0], to[1], 168 + wind * 10 + cast * 50, 1.25, c)
    );
  };
  const far = [-12.6 - out, -16.4 + w * 0.8 - up],
    near = [-6.8 - out * 1.1, -12.8 - w * 0.8 - up * 1.1];
  const headAt = `translate(-.6,${round(-16.2 - hurt * 0.3)}) rotate(${round(w * 3.4 - wind * 6 + hurt * 14 - cast * 8)}) scale(.94) translate(-16,-21.2)`;
  const bob = -Math.abs(wave(p.ph || 0)) * 1.1 * step;
  const legs = p.legless
    ? ''
    : lit(leg(-1.9, (p.ph || 0) + 0.5, p, dark(pants), dark(shoe), skinDark)) +
      lit(leg(2.1, p.ph || 0, p, pants, shoe, skinDark));
  return posed(
    p,
    legs +
      at(
        `translate(0,${round(bob)}) rotate(-6,0,-8)`,
        lit(arm([-4.2, -15.6], far, dark(o.sleeve || shirt), skinDark)),
        lit(line('M0 -17L-.4 -15.5', skinDark, 4.4) + o.torso),
        lit(at(headAt, o.head)),
        lit(arm([4.4, -15.2], near, pale(o.sleeve || shirt, 0.1), skin)),
        o.held ? at(`translate(${near.map(round)})`, o.held) : '',
      ),
  );
}

// Torn at the hem, a lit and a shaded stripe.
const shirtOf = (c) =>
  shape(
    'M-5.6 -15.6C-5.8 -18 -3 -19 0 -19S5.8 -18 5.9 -15.4L5.5 -8.6L4.2 -7.2L3 -8.3L1.6 -6.8L.2 -8.2L-1.4 -6.9L-2.8 -8.2L-4.4 -7.1L-5.3 -8.6Z',
    linear(0, 0, 1, 0, dark(c, 0.28), c + '/.55', pale(c)),
  ) +
  line('M-5 -10.4L5.4 -10.2', dark(c, 0.3), 0.9, 'opacity=".55"') +
  line('M-5.2 -12.6L5.6 -12.4', pale(c, 0.5), 0.9, 'opacity=".5"');
// A long gown or coat that swings with the steps.
const gownOf = (c, w, hem = -4.4) =>
  shape(
    `M-5.6 -15.6C-5.8 -18 -3 -19 0 -19S5.8 -18 5.9 -15.4L${round(7 + w)} ${hem}Q${round(3 + w)} ${hem + 1.3} ${round(w)} ${hem + 0.3}T${round(-6.8 + w)} ${hem}Z`,
    linear(0, 0, 1, 0, dark(c, 0.24), c + '/.5', pale(c, 0.35)),
  );

// The three zombies: head, shirt, trousers.
const ZOMBIES = {
  zombie_a: ['person-zombie', '#c8553d', '#6c5f96'],
  zombie_b: ['woman-zombie', '#3d8f93', '#8a5a7a'],
  zombie_c: ['man-zombie', '#e0a93f', '#4f6a9a'],
};
const zombie =
  ([kind, shirt, pants]) =>
  (p) =>
    person(p, { head: turnedHead(kind, -1.5), torso: shirtOf(shirt), shirt, pants });

const patient = (p) => {
  const w = wave(p.ph || 0) * (p.step ?? 1) * 0.7,
    c = '#a8e0dc';
  const dots = [
    [-3.6, -14],
    [0.2, -12.6],
    [3.6, -14.4],
    [-2.4, -9.6],
    [2.4, -9.4],
    [-0.4, -16.6],
    [4.8, -6.8],
    [-4.8, -6.6],
  ]
    .map(([x, y]) => disc(x + w * 0.4, y, 0.55, '#4f9aa0', 'opacity=".7"'))
    .join('');
  const bandage =
    line('M8.6 8.4Q15 5.6 24 8.2', '#fff8ea', 2.6) +
    line('M8.8 9.6Q15 7 24 9.4', '#d8c4b4', 0.4) +
    shape('M21.4 6.4h3v3h-3z', '#ff8a9a', 'opacity=".8"');
  return person(p, {
    head: turnedHead('man-zombie', -1.5, '#5a4a68') + bandage,
    torso: gownOf(c, w) + dots + line('M-3 -18.4Q0 -16.6 3 -18.4', '#ffffff', 0.9),
    shirt: c,
    pants: SKIN,
    shoe: '#e8a0b0',
    sleeve: c,
  });
};

const green = (x, y, s) =>
  shape(
    `M${x - s} ${y - s * 3}h${s * 2}v${s * 2}h${s * 2}v${s * 2}h${-s * 2}v${s * 2}h${-s * 2}v${-s * 2}h${-s * 2}v${-s * 2}h${s * 2}z`,
    '#3fbf8a',
  );

const nurse = (p) => {
  const w = wave(p.ph || 0) * (p.step ?? 1) * 0.7,
    c = '#ffb8c8';
  const cap =
    shape('M9 7.4C9 2.8 12 1 16.4 1S24 2.8 24.2 7.2L22.6 8.6Q16.4 6 10.4 8.8Z', linear(1, 0, 0, 1, '#ffffff', '#e0c8e0')) +
    green(16.4, 5.2, 0.62);
  const needle =
    at(
      'rotate(-30)',
      line('M-1 0H-9', '#f0f4ff', 0.8),
      shape('M-8 -1.5H1Q2 -1.5 2 0T1 1.5H-8Z', linear(0, 0, 0, 1, '#d8ffe0', '#5fc87a')),
      line('M2 0H5M5 -1.6V1.6', '#b0a8d0', 1),
    ) + aura(-8, 4, 5, '#8affb0', p.cast || 0);
  return person(p, {
    head: turnedHead('woman-zombie', -1.5, '#7a3a50') + cap,
    torso: gownOf(c, w, -5) + shape('M-3.6 -14H3.4L4.6 -5.6H-4.6Z', '#fff8f4', 'opacity=".92"') + green(0, -11.4, 0.5),
    shirt: c,
    pants: '#f0e8f4',
    shoe: '#f4f0ff',
    sleeve: c,
    held: needle,
  });
};

const doctor = (p) => {
  const w = wave(p.ph || 0) * (p.step ?? 1) * 0.8,
    c = '#f0f4f4';
  const mirror =
    line('M8 9.6Q16 6.6 25 9.6', '#4a4468', 1.1) +
    disc(13, 6.6, 3, linear(1, 0, 0, 1, '#ffffff', '#8fa0c0')) +
    disc(13, 6.6, 1, '#3a3458');
  const flask =
    at(
      'translate(-2,-2)',
      shape('M-1.3 -6.4H1.3V-3L4 1.6Q4.6 3.4 2.6 3.4H-2.6Q-4.6 3.4 -4 1.6L-1.3 -3Z', '#e8fff4', 'opacity=".8"'),
      shape('M-2.4 -.8H2.4L4 1.8Q4.4 3.2 2.6 3.2H-2.6Q-4.4 3.2 -4 1.8Z', linear(0, 0, 0, 1, '#b8ff7a', '#3fae5a')),
      disc(0.8, 1.4, 0.6, '#f4ffd8'),
    ) + aura(-2, -2, 8, '#9cf0a0', 0.3 + (p.cast || 0) * 0.6);
  return person(p, {
    head: turnedHead('man-zombie', -1.5, '#d8d0e0') + mirror,
    torso:
      gownOf(c, w, -4) +
      shape('M-2.4 -18.6L.4 -11L2.8 -18.6Z', '#7ab0c8') +
      line('M-2 -18Q-4.6 -12 -1 -11.4Q2.4 -11.6 3.6 -17.6', '#4a4468', 0.9) +
      button(-1, -11.2, 0.9, '#c8c8e0') +
      shape('M2 -10.6h3v3h-3z', dark(c, 0.15)),
    shirt: c,
    pants: '#5f7a9a',
    sleeve: c,
    held: flask,
  });
};

// ---- bones
const BONE = '#f4ead8',
  BONE_DARK = '#c8b4b8';

function skeleton(p) {
  const step = p.step ?? 1,
    w = wave(p.ph || 0) * step,
    wind = p.wind || 0,
    hurt = p.hurt || 0,
    bone = (points, c, width = 1.5) =>
      line(P(...points), c, width) + points.map((q) => disc(q[0], q[1], width * 0.72, ball(c))).join('');
  const legOf = (hipX, t, c) => {
    const [fx, fy] = foot(t, 3.2 * step),
      to = [hipX * 0.6 + fx, -0.9 + fy],
      hip = [hipX, -9];
    return (
      bone([hip, joint(hip, to, 4.3, 4.3, 1), to], c) +
      shape(`M${round(to[0] - 3.2)} ${round(to[1] + 0.9)}q.4 -2 3 -1.8l.8 1.8z`, c)
    );
  };
  const armOf = (shoulder, to, c) =>
    bone([shoulder, joint(shoulder, to, 5, 5, -1), to], c, 1.35) +
    [-0.9, 0, 0.9].map((d) => line(P(to, [to[0] - 2.4, to[1] + d * 1.3 - 0.3]), c, 0.75)).join('');
  const up = Math.max(0, -wind) * 6 + hurt * 5,
    out = Math.max(0, wind) * 4 - Math.max(0, -wind) * 5 - hurt * 6;
  const ribs = [0, 1, 2, 3]
    .map((i) => line(`M-4.6 ${-16.6 + i * 1.9}Q0 ${-15 + i * 1.9} 4.8 ${-16.8 + i * 1.9}`, i % 2 ? BONE : pale(BONE, 0.5), 1.25))
    .join('');
  const scarf = shape(
    'M-4 -19.4Q0 -17.4 4.4 -19.4L4.8 -17.4Q0 -15.6 -4.2 -17.4ZM3 -18L9 -16.6L8 -15.4L9.4 -13.8L3.6 -15.4Z',
    '#e0505a',
  );
  const jaw = 1.2 + Math.abs(w) * 0.7 + Math.max(0, wind) * 1.6 + hurt * 1.4;
  const skull =
    shape(`M-5.6 ${-2.2 + jaw}Q-1 ${0.6 + jaw} 4 ${-2.6 + jaw}L4 -4H-5.4Z`, BONE_DARK) +
    shape(
      'M-7.4 -8.6C-7.8 -14 -3.6 -17 .8 -17C6 -17 8.8 -13.4 8.4 -8.8C8.2 -5.8 6.4 -4.4 4.6 -4V-1.8H-5V-4.2C-6.6 -5 -7.2 -6.4 -7.4 -8.6Z',
      radial(0.66, 0.28, 0.85, '#ffffff', BONE + '/.5', BONE_DARK),
    ) +
    line('M-3.4 -1.9V-3.6M-1 -1.9V-3.6M1.4 -1.9V-3.6', '#8a7488', 0.5) +
    shape('M-2.6 -6L-1.4 -8L-.2 -6Z', '#3a2448') +
    monsterEye(-4, -9.6, 2, { shut: p.shut ? 1 : 0 }) +
    monsterEye(2, -9.6, 2.2, { shut: p.shut ? -1 : 0 });
  return posed(
    p,
    lit(legOf(-1.7, (p.ph || 0) + 0.5, BONE_DARK)) +
      lit(legOf(1.9, p.ph || 0, BONE)) +
      at(
        `translate(0,${round(-Math.abs(w) * 1.1)}) rotate(-4,0,-9)`,
        lit(armOf([-4.4, -16.6], [-11.6 - out, -15 + w - up], BONE_DARK)),
        lit(
          line('M.2 -18.6V-9', BONE_DARK, 1.7) + ribs + shape('M-3.8 -10.4Q0 -8.4 4 -10.4L3 -7.2Q0 -9 -2.8 -7.2Z', BONE) + scarf,
        ),
        lit(at(`translate(-.4,-18.6) rotate(${round(w * 4 - wind * 8 + hurt * 18)}) scale(.86)`, skull)),
        lit(armOf([4.4, -16.4], [-6 - out * 1.1, -11.4 - w - up * 1.1], BONE)),
      ),
  );
}

// Director Ophelia: a crown of needles, a coat like a cape, one great syringe as sceptre.
function director(p) {
  const w = wave(p.ph || 0) * (p.step ?? 1) * 0.9,
    c = '#7a4a9c',
    cast = p.cast || 0;
  const crest =
    [-26, -13, 0, 13, 26]
      .map((a, i) =>
        at(
          `translate(16.6,8) rotate(${a})`,
          line('M0 -4V-10', '#e8ecff', 0.7),
          shape('M-1.2 -8H1.2V-1H-1.2Z', linear(0, 0, 0, 1, i % 2 ? '#ffb0d0' : '#b8ffc8', i % 2 ? '#e0508a' : '#3fbf7a')),
        ),
      )
      .join('') +
    line('M9 8.6Q16.6 5 24.4 8.4', '#ffd46a', 1.8) +
    disc(16.6, 6.6, 1.3, '#ff6a9a');
  const boast = p.boast || 0,
    jet = [0, 1, 2, 3].map((i) => disc((i % 2 ? 1 : -1) * (0.6 + i * 0.5), -29 - i * 2.3 + (p.spurt || 0) * 2, 1.5 - i * 0.16, i % 2 ? '#f4c8ff' : '#c86af0')).join('');
  const sceptre =
    at(
      `rotate(${round(-32 + boast * 26)})`,
      boast > 0.9 ? jet : '',
      line('M0 10V-9', '#d8d4f0', 1.2),
      shape('M-2.4 -20H2.4Q3 -20 3 -19V-9H-3V-19Q-3 -20 -2.4 -20Z', linear(0, 0, 1, 0, '#a04ad0', '#f0b0ff')),
      line('M0 -20V-27', '#f4f6ff', 0.9),
      line('M-3.8 -9H3.8', '#ffd46a', 1.4),
    ) + aura(-12 + boast * 9, -18 - boast * 4, 8 + cast * 6, '#e08aff', 0.35 + cast * 0.6);
  const coat = shape(
    `M-5.8 -15.6C-6 -18 -3 -19.2 0 -19.2S5.9 -18 6.2 -15.4L${round(11 + w * 1.4)} -1.6Q${round(7 + w)} -3 ${round(4 + w)} -1.4T${round(-3 + w)} -1.4T${round(-9 + w)} -1.6Z`,
    linear(0, 0, 1, 0, dark(c, 0.4), c + '/.5', pale(c, 0.35)),
  );
  return person(p, {
    head: turnedHead('woman-zombie', -1.5, '#e8d8f4') + crest,
    torso:
      coat +
      shape(`M-3 -18.6L-.6 -3.2L${round(3 + w)} -3.2L2.6 -18.6Z`, '#f8f0ff') +
      line('M-3.2 -18.6Q-6 -12 -1 -10.8Q3 -11.4 3.4 -18.4', '#3a2458', 1) +
      button(-1, -10.6, 1.1, '#ffd46a') +
      shape(star(4.6, -13, 1.4), '#ffd46a'),
    shirt: c,
    pants: '#4a3068',
    shoe: '#2a1840',
    sleeve: '#f0e8ff',
    held: sceptre,
  });
}

const withCast = { ...CLIPS, cast: CAST };

const RAISES = { boast: 0.5, lean: 6, step: 0.5 },
  PRESSES = { boast: 1, cast: 0.3, lean: 6, step: 0.5, squash: 1.04 },
  SPURTS = { boast: 1, cast: 0.5, spurt: 1, lean: 4, step: 0.5 };
const DIRECTOR = {
  ...marching(calmer(withCast, 0.8), 0.66),
  gesture: gesture(RAISES, RAISES, PRESSES, SPURTS, SPURTS, PRESSES, PRESSES, SPURTS, SPURTS, PRESSES, PRESSES, RAISES),
};

module.exports = {
  ZOMBIES,
  PEOPLE: {
    ...Object.fromEntries(
      Object.entries(ZOMBIES).map(([id, look]) => [id, { draw: zombie(look), body: [17, 33], clips: CLIPS }]),
    ),
    zpatient: { draw: patient, body: [17, 33], clips: CLIPS },
    znurse: { draw: nurse, body: [17, 34], clips: withCast },
    zdoctor: { draw: doctor, body: [17, 33], clips: withCast },
    zhead: { draw: director, body: [20, 39], boss: true, clips: DIRECTOR },
    skeleton: { draw: skeleton, body: [16, 33], clips: CLIPS },
  },
};
