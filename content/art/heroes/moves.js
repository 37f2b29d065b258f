// How all heroes move, and the words in which their own poses are written. A clip is a list of poses for `hero()`; the
// numbers are figure pixels and degrees. Movement is small and well timed: wind up, strike, overshoot, settle.
'use strict';
const { TURN } = require('../kit');

const AIM = [236, 332, -3];
const gun = (dx = 0, dy = 0, turn = 0) => [AIM[0] + dx, AIM[1] + dy, AIM[2] + turn];
const count = (n, make) => Array.from({ length: n }, (_, i) => make(i / n, i));

// Breathing: the body leads, the weapon follows, the head nods last.
const breathe = (t) => ({
  bob: -1.6 + 1.6 * Math.cos(t * TURN),
  lean: 0.5 * Math.sin(t * TURN),
  gun: gun(0, 1.6 * Math.sin(t * TURN - 0.7), 0.8 * Math.sin(t * TURN - 0.9)),
  tilt: -1 + 0.9 * Math.sin(t * TURN - 1.3),
});

const recoil = (k) => ({
  gun: gun(-17 * k, -3 * k, -6 * k),
  lean: -2.4 * k,
  tilt: -1 - 2.5 * k,
  browTilt: 9,
  squash: 1 - 0.012 * k,
});

// Halfway from one pose to the next. A hand that has just let go of the weapon, or is about to take it, is on its way.
const AT_REST = { gun: AIM, tilt: -1, look: 1.7, browTilt: 0, squash: 1, lean: 0 };
const middle = (a, b) => (Array.isArray(a) ? a.map((value, i) => middle(value, b[i])) : (a + b) / 2);
function halfway(from, to) {
  const pose = {};
  for (const key of Object.keys(AT_REST)) if (key in from || key in to) pose[key] = middle(from[key] ?? AT_REST[key], to[key] ?? AT_REST[key]);
  if (from.weapon || to.weapon) pose.weapon = { draw: middle(from.weapon?.draw ?? 1, to.weapon?.draw ?? 1) };
  const [a, b] = [from.hands?.near, to.hands?.near];
  if (a && b) pose.hands = { near: middle(a, b) };
  else if (a || b) Object.assign(pose, { hands: { near: a || b }, letGo: 0.5 });
  return pose;
}

// Each pose is held for a while, and a short one leads to the next: `starts` are the shares of the reload at which the poses
// begin, and the end of the last one.
const ON_THE_WAY = 0.028;
function held(starts, poses) {
  const clip = { fps: 8, pose_starts: [starts[0]], poses: [poses[0]] };
  for (let i = 1; i < poses.length; i++) {
    clip.pose_starts.push(Math.round((starts[i] - ON_THE_WAY) * 1000) / 1000, starts[i]);
    clip.poses.push(halfway(poses[i - 1], poses[i]), poses[i]);
  }
  clip.pose_starts.push(starts[poses.length]);
  return clip;
}

// The weapon goes up, where it is seen over the parapet; the hand goes to the belt, to the magazine, a push, and back.
const RELOAD = held(
  [0.02, 0.12, 0.3, 0.5, 0.62, 0.8, 0.94],
  [
    { gun: gun(-6, -4, -16), tilt: 1 },
    { gun: gun(-14, -16, -34), tilt: 4, hands: { near: [172, 366] }, look: 1.1 },
    { gun: gun(-14, -14, -37), tilt: 6, hands: { near: [158, 384] }, look: 0.9 },
    { gun: gun(-14, -18, -35), tilt: 4, hands: { near: [196, 362] }, look: 1.1 },
    { gun: gun(-10, -28, -30), tilt: 0, hands: { near: [214, 338] }, squash: 1.015 },
    { gun: gun(4, 2, 6), tilt: -3, browTilt: 6 },
  ],
);

// An open throw with the near hand, the weapon resting in the other: far back, then past the body with all its weight.
const THROWN = [322, 282];
const THROW = [
  { gun: gun(0, 12, 14), hands: { near: [132, 336] }, lean: -3, tilt: -3 },
  { gun: gun(-4, 16, 18), hands: { near: [86, 286, -30] }, lean: -6, tilt: -6, mouth: 'firm', squash: 0.985 },
  { gun: gun(-4, 16, 18), hands: { near: [74, 252, -50] }, raised: true, lean: -8, tilt: -6, mouth: 'firm', squash: 0.98 },
  { gun: gun(4, 14, 16), hands: { near: [232, 290, 20] }, lean: 5, tilt: 3, mouth: 'shout', squash: 1.02 },
  { gun: gun(4, 16, 18), hands: { near: [...THROWN, 30] }, lean: 8, tilt: 5, mouth: 'shout', squash: 1.01 },
  { gun: gun(4, 10, 10), hands: { near: [292, 326, 40] }, lean: 6, tilt: 3 },
  { gun: gun(0, 4, 3), hands: { near: [224, 346] }, lean: 2, tilt: 0 },
];

// The weapon goes up, the other hand too, a cheer, and down again.
const CHEER = [
  { gun: gun(-4, 10, 8), squash: 0.97, tilt: 2 },
  { gun: gun(42, -14, -36), hands: { near: [112, 306, -20] }, squash: 1.02, tilt: -5, lean: -1, mouth: 'shout' },
  { gun: gun(74, -50, -68), hands: { near: [72, 214, -16] }, raised: true, squash: 1.02, tilt: -8, lean: -2, mouth: 'shout', bob: -3 },
  { gun: gun(72, -44, -64), hands: { near: [74, 222, -12] }, raised: true, squash: 1.01, tilt: -7, lean: -2, mouth: 'shout', bob: -3 },
  { gun: gun(30, -10, -24), hands: { near: [126, 318, -10] }, tilt: -3 },
];

// Lean in, hold the weapon steady and high, let go with the whole body.
const FOCUS = [
  { gun: gun(-8, -4, -2), lean: -2, browTilt: 8, squash: 0.985 },
  { gun: gun(-16, -10, -6), lean: -5, browTilt: 12, squash: 0.97, mouth: 'firm' },
  { gun: gun(-18, -11, -7), lean: -6, browTilt: 14, squash: 0.965, mouth: 'firm' },
  { gun: gun(16, -16, -11), lean: 6, browTilt: 14, squash: 1.02, mouth: 'shout' },
  { gun: gun(-12, -14, -14), lean: -3, browTilt: 12, mouth: 'shout' },
  { gun: gun(-4, -8, -7), lean: -1, browTilt: 8 },
  { gun: gun(2, -2, -2), lean: 1 },
];

const steps = (...starts) => starts;

const COMMON = {
  idle: { fps: 5, loop: true, poses: count(12, breathe) },
  blink: { fps: 20, poses: [0.55, 1, 0.5].map((blink) => ({ ...breathe(0), blink })) },
  fire: { fps: 24, duration: 0.22, poses: [1, 0.72, 0.36, -0.12].map(recoil) },
  reload: RELOAD,
  cast: { fps: 15, duration: 0.47, release: 0.2, hand: THROWN, poses: THROW },
  buff: { fps: 8, duration: 0.8, pose_starts: steps(0, 0.1, 0.22, 0.36, 0.74, 0.9), poses: CHEER },
  skill1: { fps: 12, duration: 0.6, release: 0.26, hand: THROWN, poses: THROW },
  skill2: { fps: 10, duration: 0.75, release: 0.32, hand: [330, 300], poses: FOCUS },
};

// Mages cast faster than they can strike a pose. What comes in between rises from circles in the air.
const casting = (clip) => ({ ...clip, min_gap: 0.9, overhead_auto: true, autospell_pose: true });
const MAGIC = { skill1: casting(COMMON.skill1), skill2: casting(COMMON.skill2) };

const shaken = (t) => ({
  gun: gun(-7 + 5 * Math.sin(t * TURN), -2, -3 + 1.4 * Math.sin(t * TURN * 2)),
  lean: -1.5,
  browTilt: 12,
  mouth: 'shout',
  tilt: -2 + Math.sin(t * TURN),
});

const HIP = [138, 366, -18]; // for a hand

// How heroes raise their weapon and a hand when they are glad, near enough to the face to be seen on a card.
const UP = { gun: [302, 276, -72], hands: { near: [86, 218, -12] }, raised: true, extra: '', tilt: -7, lean: -2, bob: -6, mouth: 'shout' };
const cheer = (hand, more) => ({ ...UP, hands: { near: hand }, ...more });

// They leap for joy: down on their knees, and up as they cheer.
const CROUCH = { gun: gun(-6, 22, 14), lean: 2, squash: 0.9, tilt: 5, browTilt: -4, mouth: 'smile' };
const leap = (glad) => ({ fps: 4, poses: [CROUCH, { ...glad, squash: 1.03 }] });

// All of them take a defeat alike: eyes closed, the weapon and the other arm hang.
const BEATEN = { gun: [246, 392, 40], hands: { near: [136, 404, 200] }, raised: false, extra: '', tilt: 10, lean: 3, bob: 8, blink: 1, browTilt: -18, mouth: 'sad' };

// How they take it when little is left of the wall, when it is healed, and when a heavy blow falls.
const MOODS = {
  worried: { browTilt: -24, mouth: 'uneasy', sweat: 1 },
  clenched: { browTilt: 17, mouth: 'teeth', blink: 0.3, sweat: 2 },
  relieved: { browTilt: -9, mouth: 'phew', eyes: 'glad' },
  struck: { browTilt: 20, mouth: 'teeth', eyes: 'pressed' },
};

module.exports = { BEATEN, MOODS, COMMON, MAGIC, HIP, UP, cheer, count, gun, held, leap, shaken };
