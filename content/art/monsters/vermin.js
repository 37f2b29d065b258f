// Stage 2: what came up when the lights went out. Alley rats, a crow, a shaman, and Grimtail, their king.
'use strict';
const { fluent, line, shape, disc, oval, linear, at, round, ball, mix, joint, star } = require('../kit');
const { lit, dark, pale, wave, P, foot, orb, button, CLIPS, RESTLESS, CAST, FLIP, VANISH, calmer, marching, gesture, posed } = require('./body');
const { eyes } = require('./insects');

const BROWN = ['#46263e', '#a06a6a', '#f0c4a4'],
  GREY = ['#3b2f52', '#8a7fa6', '#e0d6ee'],
  MOSS = ['#2c3a48', '#7a8f86', '#dce8c8'];

function crown(x, y, size, turn) {
  return at(`translate(${x},${y}) rotate(${turn}) scale(${size}) translate(-16,-26)`, lit(fluent('crown').draw()));
}

// What gold throws back when it is tossed up and caught.
const glint = ({ boast = 0 }) =>
  boast > 0.5 ? shape(star(17, -9, 3.4, 4, 0.22), '#fffbe0') + shape(star(4, -12, 2, 4, 0.22), '#fffbe0') : '';

// The rat of the set on four legs of its own, chest low, tail high. king: mantle, ruff and crown.
function ratOf(tint, king) {
  const f = fluent('rat').paint('0-3,5,8,10-14,16-17', tint),
    mid = tint[1],
    far = mix(tint[0], tint[1], 0.35);
  return (p) => {
    const t = p.ph || 0,
      step = p.step ?? 1,
      w = wave(t) * step,
      wind = p.wind || 0,
      hurt = p.hurt || 0;
    // A gallop: hind legs push together, front legs catch a moment later.
    const paw = (x, phase, c, top) => {
      const [fx, fy] = foot(t + phase, 3.2 * step * (p.gait ?? 1), 2.2 * step);
      return (
        shape(
          `M${x - 2.6} ${top}C${x - 3} ${top + 3} ${round(x + fx - 1.6)} 21 ${round(x + fx - 1.2)} ${round(24 + fy)}H${round(x + fx + 1.3)}C${round(x + fx + 1.6)} 21 ${x + 3.2} ${top + 3} ${x + 2.8} ${top}Z`,
          linear(0, 0, 0, 1, c + '@0', c + '/.42', c),
        ) + oval(x + fx - 0.8, 24.8 + fy, 2.2, 1.1, '#eb9195')
      );
    };
    const tail = (dx, k, c) =>
      line(
        `M${28.5 + dx} 19C${34 + dx} 20 ${round(35 + w * 1.5 + dx)} ${13 - k} ${round(33 + w * 1.8 + dx)} ${9 - k}S${37 + dx} ${round(3 - k - hurt * 4)} ${round(39.5 + dx + w)} ${round(5 + w * 2 - k)}`,
        c,
        1.7,
      );
    const gape = Math.max(0, wind) * 1 + hurt * 0.7;
    const face =
      (gape > 0.2 ? shape(`M3 14.6Q6 ${round(15 + gape * 4)} 10.4 14.6Z`, '#5a1a34') : '') +
      f.draw('5') +
      f.draw('9') +
      shape('M4.4 14.8l1.7 0l-.1 2.4l-.7 .2l-.7 -.2z', '#fff6e0') +
      line('M1.4 13.4l-3 -.7M1.6 14l-2.8 .8', mix(mid, '#ffffff', 0.5), 0.3, 'opacity=".8"') +
      eyes(p, [[8, 10.2, 1.95, { lid: mid, tilt: -0.36 }]]);
    const red = '#c02a46',
      sway = w * 0.8;
    const mantle = !king
      ? ''
      : lit(
          shape(
            `M13.4 5.6C20 2.6 30 5.4 33.8 13C36.4 18.4 36 22.6 ${round(38.6 + sway)} 25.4C${round(34.6 + sway)} 27 31 24.6 28.4 25.6C25.4 26.6 22 24.6 19.4 25C17 20 12.8 14 13.4 5.6Z`,
            linear(0, 0, 1, 1, mix(red, '#ffb07a', 0.3), red + '/.42', dark(red, 0.5)),
          ) +
            shape(
              'M21 6C26 11 28.4 18 28.2 25.4L25 25.9C25.4 18 23.6 11 19 5.6ZM29 8.4C32.6 13 33.6 19 34.6 25.4L32.4 25C31.8 18.6 30.6 13 27.4 7.6Z',
              dark(red, 0.45),
              'opacity=".4"',
            ) +
            line(`M${round(38.4 + sway)} 25.3C34.6 26.8 31 24.6 28.4 25.6C25.4 26.6 22 24.6 19.6 25`, '#ffd06a', 1.3),
        );
    const ruff = !king
      ? ''
      : lit(
          Array.from({ length: 7 }, (_, i) => {
            const k = i / 6;
            return disc(
              17.6 + 1.6 * Math.sin(k * Math.PI) - 3.4 * k * k - 1.6,
              4.6 + 14.4 * k,
              2.15,
              ball('#fff4e2', { shade: '#bfa4c4' }),
            );
          }).join('') +
            button(13.4, 20, 1.6, '#ffc94a') +
            disc(13.4, 20, 0.7, '#e0405a'),
        );
    const headTurn = `rotate(${round(-wind * 9 + hurt * 16 + w * 2.6)},15,14)`,
      hop = `translate(0,${round(-Math.abs(wave(t, 0.12)) * 1.3 * step)}) rotate(${round(w * 2.4)},18,20)`;
    return posed(
      p,
      at(
        'translate(-17,-25.6)',
        lit((king ? tail(-2, -5, '#a84a66') + tail(1, 3, '#c05a70') : '') + tail(0, 0, '#df7a82')),
        lit(paw(13.5, 0.42, far, 16) + paw(26, 0.1, far, 18)),
        at(hop, lit(f.draw('0-1') + f.draw('8,11')), mantle),
        king ? '' : lit(paw(22.6, 0, mid, 17.6)),
        lit(paw(11.6, 0.5, mid, 14)),
        at(hop, ruff, at(headTurn, lit(f.draw('2-3')), lit(face), king ? crown(10.4 - (p.boast || 0), 4.4 - (p.boast || 0) * 8, 0.44, -14 + (p.boast || 0) * 24) + glint(p) : '', lit(f.draw('14-17')))),
      ),
      king ? 11 : 9.6,
    );
  };
}

// Upright, in a hood of sacking, with a staff of bottle caps.
function shaman(p) {
  const [, mid] = MOSS,
    f = fluent('rat').paint('0-3,5,8,10-14,16-17', MOSS),
    t = p.ph || 0,
    step = p.step ?? 1,
    w = wave(t) * step,
    cast = p.cast || 0,
    wind = p.wind || 0,
    hurt = p.hurt || 0,
    cloth = '#b07c5e';
  const feet = [
    [-2.4, 0.5, '#c88088'],
    [2.6, 0, '#eb9195'],
  ].map(([x, phase, c]) => {
    const [fx, fy] = foot(t + phase, 3.4 * step, 1.7 * step);
    return oval(x + fx - 1, -0.8 + fy, 2.9, 1.3, c);
  });
  const robe =
    shape(
      `M-5.4 -17C-7 -12 ${round(-8.4 + w * 0.5)} -6 ${round(-8 + w * 0.8)} -1.8L${round(-5 + w * 0.8)} -3L${round(-2.4 + w * 0.8)} -1.4L${round(0.4 + w * 0.8)} -3L${round(3 + w * 0.8)} -1.4L${round(5.6 + w * 0.8)} -3L${round(8.2 + w * 0.8)} -1.8C8.4 -7 7 -13 5.2 -17Z`,
      linear(0, 0, 1, 0, dark(cloth, 0.4), cloth + '/.55', pale(cloth, 0.35)),
    ) +
    line('M-6.4 -9.6Q0 -7.6 6.8 -9.8', '#e8c06a', 1.2) +
    [-4, 0, 4].map((x) => button(x, -8.4, 0.9, '#9be36b')).join('');
  const head = at(
    `translate(-9.4,-33.4) rotate(${round(w * 3 - wind * 8 + hurt * 14 - cast * 6)},12,18) scale(.96)`,
    lit(
      shape(
        'M8.6 4.6C14 -1.4 22 2 22.6 9.6C23 15 20 18.6 15.4 19.4C10.6 17 8 11 8.6 4.6Z',
        linear(1, 0, 0, 1, pale(cloth, 0.25), dark(cloth, 0.35)),
      ),
    ),
    lit(
      f.draw('5') +
        f.draw('9') +
        shape('M4.4 14.8l1.7 0l-.1 2.4l-.7 .2l-.7 -.2z', '#fff6e0') +
        eyes(p, [[8, 10.2, 1.95, { lid: mid, tilt: -0.36 }]]),
    ),
    lit(f.draw('14-17')),
  );
  const hold = [-8 - Math.max(0, wind) * 5, -12 - cast * 6 + Math.max(0, wind) * 2],
    shoulder = [3.6, -14.6];
  const staff = at(
    `translate(${hold.map(round)}) rotate(${round(-8 - wind * 22 + cast * 12 + w * 2)})`,
    line('M0 12Q1.4 0 0 -12', '#8a5a44', 1.6) +
      line('M0 -12C-4 -13 -4.4 -18 -.6 -18.4C2.4 -18.6 3.4 -16 2 -14.6', '#8a5a44', 1.4) +
      button(-3.6, -8, 1, '#ffd06a') +
      line('M-.4 -11L-3.6 -8.6', '#c8b8a0', 0.4),
    orb(-0.6, -15.4, 1.9 + cast * 1.2, '#9be36b', 0.7 + cast * 0.5),
  );
  return posed(
    p,
    lit(line(`M5 -4C11 -2 13 -5 ${round(12 + w)} -9S15 -14 17 -12`, '#df7a82', 1.5)) +
      lit(feet.join('')) +
      at(
        `translate(0,${round(-Math.abs(w) * 0.9)})`,
        lit(robe),
        head,
        lit(staff),
        lit(
          line(P(shoulder, joint(shoulder, hold, 6.4, 6.4, -1), hold), pale(cloth, 0.1), 3) +
            disc(hold[0], hold[1], 1.5, '#eb9195'),
        ),
      ),
  );
}

// The standing bird laid flat, beak to the front, wings of our own. Its feathers are pale as the moon: dark ones are not to be seen
// on the roofs at night.
function crow(p) {
  const tint = ['#4a5b96', '#aec4f2', '#fbfdff'],
    f = fluent('blackbird').paint('7-9,12-14', tint).paint('6', ['#8a5a2a', '#f0a63a', '#ffe49a']),
    t = p.ph || 0,
    wind = p.wind || 0,
    hurt = p.hurt || 0;
  const flap = wave(t),
    high = 13 - flap * 1.6 - Math.max(0, wind) * 5 + Math.max(0, -wind) * 3 - hurt * 3;
  const wing = (c, c2, x, y, turn, size) =>
    at(
      `translate(${x},${y}) rotate(${round(turn)}) scale(${size})`,
      shape(
        'M-4 1C-4.6 -5 -1 -12 7.4 -18C7.6 -15.6 8.6 -14.8 10.8 -15C10.2 -12.4 11 -11.4 13.4 -11.2C11.6 -9 12 -7.8 14 -6.8C10.6 -3.6 7 2.4 1.6 4.6C-1 5 -3.6 3.8 -4 1Z',
        linear(0, 1, 1, 0, c, c2),
      ),
      shape('M-1.6 .2C-1.6 -4 1.4 -8.6 6.8 -12.6C6 -7 4.6 -2.6 1.2 1.6Z', mix(c2, '#ffffff', 0.3), 'opacity=".35"'),
    );
  const body = 'rotate(-26,11,14)';
  return posed(
    p,
    at(
      `translate(${round(-13 - Math.max(0, wind) * 3)},${round(-22 - high)}) rotate(${round(-Math.max(0, wind) * 12 + Math.max(0, -wind) * 12 + hurt * 14)},13,14)`,
      lit(wing(dark(tint[1], 0.45), dark(tint[1], 0.1), 14, 9, -12 - flap * 52, 0.86)),
      lit(line('M15 20l4.4 2.4M18 18.6l4.4 2', '#d99a4a', 1.1)),
      lit(at(body, at('translate(16.6,0) scale(-1,1) translate(.4,.6)', f.draw('6')), f.draw('9'))),
      at(body, eyes(p, [[7.4, 5.4, 1.9, { lid: tint[1], tilt: -0.34, look: -0.26 }]])),
      lit(wing(tint[1], tint[2], 14.5, 12, 26 - flap * 62, 0.95)),
    ),
    22,
  );
}

const BOWS = { wind: 0.4, lean: -4, step: 0.5 },
  TOSSES = { boast: 0.6, lean: 6, squash: 1.03, step: 0.5 },
  WAITS = { boast: 1, lean: 8, squash: 1.05, step: 0.5 },
  CATCHES = { step: 0.5, squash: 0.94 },
  STANDS = { wind: 0, step: 0.5 };
const KING = {
  ...marching(calmer({ ...CLIPS, cast: CAST, death: FLIP }, 0.6), 0.58),
  gesture: gesture(BOWS, BOWS, TOSSES, WAITS, WAITS, WAITS, TOSSES, CATCHES, CATCHES, STANDS, STANDS, STANDS),
};

const VERMIN = {
  rat: { draw: ratOf(BROWN), body: [32, 25], clips: { ...CLIPS, death: FLIP } },
  crow: {
    draw: crow,
    flies: true,
    body: [28, 33],
    clips: {
      ...RESTLESS,
      cast: CAST,
      // Tumbles out of the air.
      death: { ...VANISH, frames: VANISH.frames.map((q, i) => ({ ...q, dy: i * 2.8, spin: i * 38, squash: 1, fade: 1 })) },
    },
  },
  ratshaman: { draw: shaman, body: [20, 36], clips: { ...CLIPS, cast: CAST } },
  ratking: { draw: ratOf(GREY, true), body: [38, 33], boss: true, clips: KING },
};

module.exports = { VERMIN, crown };
