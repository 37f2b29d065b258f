// What all monsters share: units, light, legs that walk, and the poses of their clips. A monster is a function of a
// pose that draws it in units with its feet on (0, 0), looking left, about 26 units tall.
'use strict';
const { TURN, clay, through, at, line, round, mix, ball, disc, radial } = require('../kit');

const lit = (...parts) => through(clay(0.95), ...parts); // one solid; several of them make a figure

const dark = (c, share = 0.35) => mix(c, '#2a1440', share),
  pale = (c, share = 0.25) => mix(c, '#ffe9bd', share);
const wave = (t, shift = 0) => Math.sin((t + shift) * TURN);
const P = (...points) => 'M' + points.map((p) => p.map(round).join(' ')).join('L');

// Where a foot is at phase t of its step: lifted forward, then on the ground, where it goes back under the body as fast
// as the body walks on.
function foot(t, stride = 3, lift = 1.9) {
  const u = t - Math.floor(t);
  return u < 0.5 ? [Math.cos(u * TURN) * stride, -Math.sin(u * TURN) * lift] : [(4 * u - 3) * stride, 0];
}

const aura = (x, y, r, colour, strength = 0.8) =>
  strength > 0.02
    ? disc(
        x,
        y,
        r,
        radial(0.5, 0.5, 0.5, `${colour}@${round(strength)}`, `${colour}@${round(strength * 0.4)}/.45`, `${colour}@0`),
      )
    : '';
const orb = (x, y, r, colour, strength = 1) =>
  aura(x, y, r * (2 + strength * 0.8), colour, 0.8 * strength) +
  disc(x, y, r, radial(0.6, 0.35, 0.75, '#ffffff', colour + '/.5', mix(colour, '#1a2a7a', 0.4)));
const button = (x, y, r, c) => disc(x, y, r, ball(c));

// ---- clips
// Channels of a pose: ph (phase of the walk), step (size of the steps), gait (only their length), wind (-1 drawn back …
// 1 struck), cast (0 … 1), hurt (0 … 1), shut (eyes); and for the whole figure lean (minus is forward), squash, dx, dy,
// rot about the heel, fade. A pose that is held stands twice: equal drawings share their place on the sheet.
const walk = (n = 12, fps = 15, gait = 1) => ({ fps, loop: true, frames: Array.from({ length: n }, (_, i) => ({ ph: i / n, gait })) });

// Drawn back and held, so that the blow is seen coming; it lands 0.3 s in, when it is heard and shots leave.
const DRAWN = { wind: -1, lean: 12, squash: 0.92, step: 0.4, dx: 1.4 },
  STANDING = { wind: 0, step: 0.5 };
const ATTACK = {
  fps: 10,
  frames: [
    { wind: -0.5, lean: 6, squash: 0.96, step: 0.5 },
    DRAWN,
    DRAWN,
    { wind: 1, lean: -14, squash: 1.05, step: 1.1, dx: -4, ph: 0.02 },
    { wind: 0.85, lean: -10, squash: 0.96, step: 1, dx: -3.6, ph: 0.02 },
    { wind: 0.3, lean: -4, dx: -1.6, step: 0.7 },
    STANDING,
  ],
};
// Waits at the wall and breathes.
const BREATH = { ...STANDING, squash: 0.98 };
const IDLE = { fps: 5, loop: true, frames: [STANDING, BREATH, { ...STANDING, squash: 0.96, lean: 1 }, BREATH] };
const CAST = {
  fps: 8,
  frames: [
    { cast: 0.3, lean: 5, squash: 0.95, step: 0.4 },
    { cast: 0.7, lean: 8, squash: 0.94, step: 0.4 },
    { cast: 1, lean: -6, squash: 1.06, step: 0.5, dy: -0.8 },
    { cast: 0.9, lean: -4, squash: 1.02, step: 0.5 },
    { cast: 0.4, step: 0.5 },
  ],
};
const HIT = {
  fps: 10,
  frames: [
    { hurt: 1, shut: true, lean: 16, squash: 0.88, dx: 2.6, step: 0.5 },
    { hurt: 0.6, shut: true, lean: 8, squash: 1.05, dx: 1.6, step: 0.5 },
    STANDING,
  ],
};
// Thrown back, the feet slip forward, and it lies above its shadow: the game fades whoever has fallen.
const FALLEN = { hurt: 0.7, shut: true, rot: 87, dx: -12 };
const TOPPLE = {
  fps: 10,
  frames: [
    { hurt: 1, shut: true, lean: 18, squash: 0.92, dx: 1.5 },
    { hurt: 1, shut: true, rot: 34, dx: -1, dy: -2.2 },
    { hurt: 1, shut: true, rot: 70, dx: -7, dy: -1.4 },
    { hurt: 0.8, shut: true, rot: 88, dx: -12, squash: 0.94 },
    FALLEN,
    FALLEN,
    FALLEN,
  ],
};
// For things with many legs: thrown up, on the back, legs curl.
const ON_BACK = { hurt: 1, shut: true, spin: 180, dx: 5, squash: 0.9 };
const FLIP = {
  fps: 10,
  frames: [
    { hurt: 1, shut: true, lean: 14, squash: 0.9 },
    { hurt: 1, shut: true, spin: 50, dx: 2, dy: -8 },
    { hurt: 1, shut: true, spin: 130, dx: 4, dy: -7 },
    { hurt: 0.9, shut: true, spin: 180, dx: 5, squash: 0.84 },
    ON_BACK,
    ON_BACK,
    ON_BACK,
  ],
};
// For what floats: it swells, sinks and dissolves.
const VANISH = {
  fps: 10,
  frames: [
    { hurt: 1, shut: true, lean: 14, squash: 1.08 },
    { hurt: 1, shut: true, lean: 18, squash: 0.9, dx: 2, dy: -2 },
    { hurt: 1, shut: true, lean: 10, squash: 1.16, dx: 3, dy: -4, fade: 0.85 },
    { hurt: 1, shut: true, lean: -6, squash: 1.22, dx: 3, dy: -7, fade: 0.6 },
    { hurt: 1, shut: true, lean: 8, squash: 1.28, dx: 4, dy: -10, fade: 0.35 },
    { hurt: 1, shut: true, squash: 1.34, dx: 4, dy: -13, fade: 0.14 },
  ],
};

// For soft things: they sink into themselves and stay there.
const SLUMP = {
  fps: 10,
  frames: [
    { hurt: 1, shut: true, lean: 12, squash: 1.08 },
    { hurt: 1, shut: true, lean: -6, squash: 0.84 },
    { hurt: 1, shut: true, lean: 4, squash: 0.62 },
    { hurt: 0.9, shut: true, squash: 0.42 },
    { hurt: 0.8, shut: true, squash: 0.48 },
    { hurt: 0.8, shut: true, squash: 0.4 },
    { hurt: 0.8, shut: true, squash: 0.4 },
  ],
};
// For what is blown up: the air goes out, and so does it.
const WHIZZ = {
  fps: 12,
  frames: [
    { hurt: 1.4, shut: true, squash: 0.94, size: 1.12 },
    { hurt: 1, shut: true, spin: -50, dx: 6, dy: -4, size: 0.9 },
    { hurt: 0.6, shut: true, spin: -150, dx: 11, dy: -13, size: 0.74 },
    { hurt: 0.3, shut: true, spin: -250, dx: 2, dy: -22, size: 0.6 },
    { shut: true, spin: -340, dx: -9, dy: -17, size: 0.48 },
    { shut: true, spin: -430, dx: -5, dy: -8, size: 0.38 },
    { shut: true, spin: -500, dx: 4, dy: -12, size: 0.28, fade: 0.7 },
    { shut: true, spin: -560, dx: 9, dy: -20, size: 0.2, fade: 0.3 },
  ],
};

const CLIPS = { walk: walk(), attack: ATTACK, hit: HIT, death: TOPPLE, idle: IDLE };
// What flies or writhes never stands still.
const RESTLESS = { ...CLIPS, death: VANISH, idle: CLIPS.walk };

// Bosses are much larger than the others and a little slower: long steps that take their time.
const marching = (clips, gait) => ({ ...clips, walk: walk(20, 9.5, gait) });
// So do those that float or crawl, also at the wall.
const drifting = (clips) => ({ ...clips, walk: walk(16, 10), idle: walk(16, 10) });

// What a boss does when it has come into the picture: one gesture of its own (boast: 0 … 1). Its loudest moment is after 0.3 s.
const gesture = (...frames) => ({ fps: 10, frames: [...frames, STANDING] });

// Heavier things lean and hop less, and take their time.
const calmer = (clips, k) =>
  Object.fromEntries(
    Object.entries(clips).map(([name, clip]) => [
      name,
      {
        ...clip,
        fps: clip.loop ? clip.fps * 0.8 : clip.fps,
        frames: clip.frames.map((p) => ({
          ...p,
          lean: (p.lean || 0) * k,
          dx: (p.dx || 0) * k,
          dy: (p.dy || 0) * k,
          squash: 1 + ((p.squash || 1) - 1) * k,
        })),
      },
    ]),
  );

// The whole figure as the pose moves it. mid: height about which a spin turns.
function posed(p, svg, mid = 13) {
  const turn = p.spin
      ? ` rotate(${p.spin},0,${-mid})`
      : p.rot
        ? ` rotate(${p.rot},4,0)`
        : p.lean
          ? ` rotate(${round(p.lean)},0,-2)`
          : '',
    k = p.squash || 1,
    size = p.size || 1;
  const body = at(`translate(${round(p.dx || 0)},${round(p.dy || 0)})${turn} scale(${round((2 - k) * size)},${round(k * size)})`, svg);
  return p.fade ? `<g opacity="${p.fade}">${body}</g>` : body;
}

module.exports = {
  lit,
  dark,
  pale,
  wave,
  P,
  foot,
  aura,
  orb,
  button,
  walk,
  CLIPS,
  RESTLESS,
  CAST,
  ATTACK,
  HIT,
  TOPPLE,
  FLIP,
  SLUMP,
  WHIZZ,
  VANISH,
  calmer,
  marching,
  drifting,
  gesture,
  posed,
};
