// One hero as a toy figure: `hero(id, pose)` draws any of them, standing for portraits and cards or aiming
// from the wall. Figure space is 420 × 580 px, feet on y 548; a hat or a weapon may reach over its edges.
'use strict';
const { at, blur, joint, line, oval, round, rad } = require('../kit');
const { solid, tube, deep, pale, stitch } = require('./solids');
const { head, SKIN } = require('./head');
const { scarf, collar, shoulders } = require('./outfits');
const { CAST } = require('./cast');

const HEAD = { x: 85, y: 14, size: 250 / 32 }; // where the 32 unit head field lies
const SHOULDER = { near: [166, 288], far: [254, 286] };
const NOSE = [16.2, 20.4]; // on the head
const ARM = 45; // from shoulder to elbow, and on to the hand; more for who reaches far
const MIDDLE = 210;

// Poses as they are changed by clips; numbers in figure pixels and degrees. How each hero stands is in their folder.
const AIM = { gun: [236, 332, -3], tilt: -1, look: 1.7 };

const turned = ([x, y], [ox, oy, angle]) => {
  const c = Math.cos(rad(angle)),
    s = Math.sin(rad(angle));
  return [ox + x * c - y * s, oy + x * s + y * c];
};

// An arm in its sleeve; cuff: the colour of its seam.
function sleeve(from, [x, y], bend, colour, width, cuff) {
  const bone = Math.max(ARM, Math.hypot(x - from[0], y - from[1]) * 0.58),
    [ex, ey] = joint(from, [x, y], bone, bone, bend),
    along = Math.atan2(y - ey, x - ex);
  const seam = `translate(${round(x - Math.cos(along) * 15)} ${round(y - Math.sin(along) * 15)}) rotate(${round((along * 180) / Math.PI)})`;
  return (
    tube(`M${from}Q${round(ex)} ${round(ey)} ${round(x)} ${round(y)}`, width, colour, 8) +
    (cuff ? at(seam, line('M0 -14Q4 0 0 14', cuff, 8, 'opacity=".95"')) : '')
  );
}

// What a free hand does: fingers that stand out of the fist, or a thing that it holds.
const FINGERS = {
  peace: ['M-5 -10L-13 -40', 'M6 -12L13 -41'],
  palm: ['M-13 -4L-25 -20', 'M-8 -12L-15 -36', 'M3 -14L3 -41', 'M13 -10L20 -34'],
};
const HELD = {
  wrench: () =>
    solid('M-6 34V-36C-18 -42 -22 -56 -14 -68L-5 -54H5L14 -68C22 -56 18 -42 6 -36V34Q0 42 -6 34Z', ['#f4f2ff', '#77749a'], 3.4),
};

function glove([x, y], colour, angle = 0, sign = '') {
  return at(
    `translate(${round(x)},${round(y)}) rotate(${round(angle)})`,
    HELD[sign] ? HELD[sign]() : (FINGERS[sign] || []).map((d) => tube(d, 12, colour, 2.6)).join(''),
    solid('M-18 -10C-16 -20 8 -22 16 -14C24 -6 22 12 12 18C0 24 -14 20 -18 10Z', [pale(colour, 0.3), deep(colour, 0.25)], 5),
    sign === 'palm' ? '' : stitch('M-4 -16Q2 -8 -1 0M7 -14Q12 -6 9 2', deep(colour, 0.4), 2.4, 0.45),
  );
}

// The shade of the chin on what is worn below it.
const chinShade = oval(MIDDLE, 256, 42, 10, '#8a2450', `opacity=".34" filter="${blur(4)}"`);

// pose: { view: 'stand' | 'aim', gun: [x, y, angle], hands: {near, far} (free hands, [x, y, angle, sign]), raised: the
// hand that is held before the face, tilt, look, lean, bob, squash, blink 0..1, wink, mouth, browTilt, eyes, sweat, weapon (options of
// the weapon), letGo (how far the free hands have come from it, 0..1), extra (drawn over all), colours (over those of the
// cast), legs: false, unarmed }.
function hero(id, pose = {}) {
  const c = { ...CAST[id], ...pose.colours },
    p = { ...(pose.view === 'aim' ? AIM : c.stand), ...pose };
  const gun = c.weapon(p.weapon),
    gunAt = gun.high ? [p.gun[0], p.gun[1] - 44, p.gun[2]] : p.gun;
  const outfit = c.outfit(c),
    neck = { scarf, collar, none: () => ({}) }[c.neck](c.neckColour);
  const parts = head(c, p),
    worn = c.gear(c),
    skinned = SKIN[c.tone],
    broad = c.broad || 1;
  const wide = (svg) => (svg && broad !== 1 ? at(`translate(${round(MIDDLE * (1 - broad))} 0) scale(${broad} 1)`, svg) : svg || '');
  const shoulder = (side) => [round(MIDDLE + (SHOULDER[side][0] - MIDDLE) * broad), SHOULDER[side][1]];
  const handOf = (side, held) => {
    const grip = [...turned(held, gunAt), gunAt[2]],
      free = p.hands?.[side];
    return free && p.letGo ? grip.map((value, i) => value + ((free[i] ?? gunAt[2]) - value) * p.letGo) : free || grip;
  };
  const near = handOf('near', gun.grip),
    far = handOf('far', gun.fore);
  const sleeveColour = c.sleeve || c.coat,
    held = p.unarmed ? '' : at(`translate(${gunAt[0]},${gunAt[1]}) rotate(${round(gunAt[2])})`, gun.svg);
  const low = p.unarmed || !gun.low ? '' : at(`translate(${round(near[0])},${round(near[1])}) rotate(${round(near[2] ?? gunAt[2])})`, gun.low);
  const headAt = (...svg) => at(`rotate(${p.tilt} 210 240) translate(${HEAD.x} ${HEAD.y}) scale(${HEAD.size})`, ...svg);
  const gearAt = (layer) =>
    worn
      .map((g) => g[layer] || '')
      .map((s) => (s && p.look ? at(`translate(${round(p.look * 0.3)},0)`, s) : s))
      .join('');
  const hand = ([x, y, angle = gunAt[2], sign]) => glove([x, y], c.glove || skinned, angle, sign);

  const farArm = sleeve(shoulder('far'), far, -1, deep(sleeveColour, 0.1), 38),
    from = p.raised ? [shoulder('near')[0] - 12, 298] : shoulder('near'), // a raised arm leaves the collar free
    nearArm = sleeve(from, near, p.raised ? -1 : 1, sleeveColour, 40, c.trim || '#fff0d0') + hand(near);
  const upper = wide(outfit.back) + (neck.back || '');
  const arms = farArm + low + held + hand(far) + (p.raised ? '' : nearArm);
  const top = (c.shoulders ? wide(shoulders(c.shoulders)) : '') + (neck.over || '') + chinShade;
  const squash = p.squash || 1,
    move = `translate(0 ${round(p.bob || 0)}) rotate(${round(p.lean || 0)} 210 400)`;
  const figure =
    at(move, upper, headAt(gearAt('back'), parts.back)) +
    (p.legs === false ? '' : wide(outfit.legs)) +
    at(move, wide(outfit.body), arms, top, headAt(parts.face, parts.front, gearAt('front')), p.raised ? nearArm : '', p.extra || '');
  const svg = squash === 1 ? figure : at(`translate(210 548) scale(${round(2 - squash)} ${squash}) translate(-210 -548)`, figure);
  const onHead = ([x, y]) => {
    const [atX, atY] = turned([HEAD.x + x * HEAD.size - 210, HEAD.y + y * HEAD.size - 240], [210, 240, p.tilt]);
    return turned([atX - 210, atY - 400], [210, 400 + (p.bob || 0), p.lean || 0]);
  };
  const nose = onHead(NOSE),
    face = [210 + (nose[0] - 210) * (2 - squash), 548 + (nose[1] - 548) * squash, p.tilt + (p.lean || 0)]; // where it is, and how it is turned
  return { svg, muzzle: turned(gun.muzzle, gunAt), nose, face };
}

module.exports = { hero };
