// One hero as a toy figure: `hero(id, pose)` draws any of the fifteen, standing for portraits and cards or aiming
// from the wall. Figure space is 420 × 580 px, feet on y 548; a hat or a weapon may reach over its edges.
'use strict';
const { at, joint, line, round, rad } = require('../kit');
const { solid, tube, deep, pale, stitch } = require('./solids');
const { head, SKIN } = require('./head');
const { OUTFITS, scarf, collar, shoulders } = require('./outfits');
const { WEAPONS } = require('./weapons');
const { CAST } = require('./cast');

const HEAD = { x: 85, y: 14, size: 250 / 32 }; // where the 32 unit head field lies
const SHOULDER = { near: [166, 288], far: [254, 286] };
const ARM = [45, 45];

// Poses as they are changed by clips; numbers in figure pixels and degrees.
const POSES = {
  stand: { gun: [222, 338, -30], tilt: -3, look: 0 },
  aim: { gun: [236, 332, -3], tilt: -1, look: 1.7 },
};

const turned = ([x, y], [ox, oy, angle]) => {
  const c = Math.cos(rad(angle)),
    s = Math.sin(rad(angle));
  return [ox + x * c - y * s, oy + x * s + y * c];
};

function sleeve(from, to, bend, colour, width) {
  const [ex, ey] = joint(from, to, ...ARM, bend).map(round);
  return tube(`M${from}Q${ex} ${ey} ${to.map(round)}`, width, colour, 8);
}

function glove([x, y], colour, angle = 0) {
  return at(
    `translate(${round(x)},${round(y)}) rotate(${round(angle)})`,
    solid('M-18 -10C-16 -20 8 -22 16 -14C24 -6 22 12 12 18C0 24 -14 20 -18 10Z', [pale(colour, 0.3), deep(colour, 0.25)], 5),
    stitch('M-4 -16Q2 -8 -1 0M7 -14Q12 -6 9 2', deep(colour, 0.4), 2.4, 0.45),
  );
}

// pose: { view: 'stand' | 'aim', gun: [x, y, angle], hands: {near, far} (free hands, [x, y]), tilt, look, lean, bob, squash,
// blink 0..1, mouth, browTilt, weapon (options of the weapon), colours (over those of the cast), legs: false, unarmed }.
function hero(id, pose = {}) {
  const c = { ...CAST[id], ...pose.colours },
    p = { ...POSES[pose.view || 'stand'], ...pose };
  const gun = WEAPONS[c.weapon](p.weapon),
    gunAt = gun.high ? [p.gun[0], p.gun[1] - 44, p.gun[2]] : p.gun;
  const outfit = OUTFITS[c.outfit](c),
    neck = { scarf, collar, none: () => ({}) }[c.neck](c.neckColour);
  const parts = head(c, p),
    worn = c.gear(c),
    skinned = SKIN[c.tone];
  const near = p.hands?.near || turned(gun.grip, gunAt),
    far = p.hands?.far || turned(gun.fore, gunAt);
  const arm = c.sleeve || c.coat,
    held = p.unarmed ? '' : at(`translate(${gunAt[0]},${gunAt[1]}) rotate(${round(gunAt[2])})`, gun.svg);
  const low = p.unarmed || !gun.low ? '' : at(`translate(${gunAt[0]},${gunAt[1]}) rotate(${round(gunAt[2])})`, gun.low);
  const headAt = (...svg) => at(`rotate(${p.tilt} 210 240) translate(${HEAD.x} ${HEAD.y}) scale(${HEAD.size})`, ...svg);
  const gearAt = (layer) =>
    worn
      .map((g) => g[layer] || '')
      .map((s) => (s && p.look ? at(`translate(${round(p.look * 0.3)},0)`, s) : s))
      .join('');
  const cuff = ([x, y], from) =>
    line(`M${round(x + (from[0] - x) * 0.2 - 8)} ${round(y - 14)}l20 4`, c.trim || '#fff0d0', 9, 'opacity=".95"');

  const upper = (outfit.back || '') + (neck.back || '');
  const arms =
    sleeve(SHOULDER.far, far, -1, deep(arm, 0.1), 38) +
    low +
    held +
    glove(far, c.glove || skinned, gunAt[2]) +
    sleeve(SHOULDER.near, near, 1, arm, 40) +
    cuff(near, SHOULDER.near) +
    glove(near, c.glove || skinned, gunAt[2]);
  const top = (c.shoulders ? shoulders(c.shoulders) : '') + (neck.over || '');
  const squash = p.squash || 1,
    move = `translate(0 ${round(p.bob || 0)}) rotate(${round(p.lean || 0)} 210 400)`;
  const figure =
    at(move, upper, headAt(gearAt('back'), parts.back)) +
    (p.legs === false ? '' : outfit.legs) +
    at(move, outfit.body, arms, top, headAt(parts.face, parts.front, gearAt('front')));
  const svg = squash === 1 ? figure : at(`translate(210 548) scale(${round(2 - squash)} ${squash}) translate(-210 -548)`, figure);
  return { svg, muzzle: turned(gun.muzzle, gunAt), hand: near };
}

module.exports = { hero, CAST };
