// How each hero stands when nobody attacks, and how each one cheers: who they are, told by their hands. Numbers are
// figure pixels and degrees; figure.js lists what a pose may hold.
'use strict';
const { disc, glow, oval, shape, star } = require('../kit');

const HIP = [138, 366, -18];

// Magic over an open hand.
const spell = (x, y) =>
  disc(x, y, 44, glow('#c08cff', 0.9)) + shape(star(x, y, 17, 4, 0.3), '#fff4ff') + shape(star(x + 20, y - 16, 8, 4, 0.3), '#ffe9a0');
// The small black hole from the lunch box.
const hole = (x, y) =>
  disc(x, y, 40, glow('#8a6bff', 0.9)) +
  disc(x, y, 15, '#1a1038') +
  oval(x, y, 27, 7, 'none', `stroke="#ffc46a" stroke-width="5" transform="rotate(-18 ${x} ${y})"`) +
  oval(x, y, 27, 7, 'none', `stroke="#fff3c0" stroke-width="1.6" transform="rotate(-18 ${x} ${y})"`);

const STAND = {
  jane: { gun: [222, 338, -30], tilt: -3 },
  kenny: { gun: [296, 318, -78], hands: { near: [98, 296, 0, 'palm'] }, extra: hole(98, 226), tilt: -5 },
  max: { gun: [290, 300, -58], hands: { near: HIP }, tilt: 3 },
  charlotte: { gun: [244, 322, -52], hands: { near: [134, 360, 196] }, tilt: -3 },
  marry: { gun: [286, 296, -50], hands: { near: [98, 300, -16, 'wrench'] }, raised: true, tilt: 3 },
  emily: { gun: [282, 316, -58], hands: { near: [98, 270, -12, 'palm'] }, raised: true, tilt: -4 },
  john: { gun: [276, 322, -74], tilt: 0 },
  lucas: { gun: [262, 304, -20], weapon: { draw: 0 }, hands: { near: HIP }, tilt: -3 },
  saki: { gun: [300, 320, -80], hands: { near: [100, 300, 0, 'palm'] }, extra: spell(98, 232), tilt: -3 },
  rose: { gun: [222, 338, -30], tilt: 4 },
  evelyn: { gun: [282, 312, -64], hands: { near: HIP }, tilt: -4 },
  steve: { gun: [250, 314, -16], tilt: 2 },
  joy: { gun: [292, 318, -70], hands: { near: [96, 258, -10, 'peace'] }, raised: true, tilt: 5 },
  lin: { gun: [244, 312, -46], hands: { near: [178, 352, 20] }, tilt: -4 },
  noah: { gun: [290, 312, -62], hands: { near: HIP }, tilt: -5 },
};

// The weapon goes up on one side, a hand on the other, both near enough to the face to be seen on a card.
const UP = { gun: [302, 276, -72], hands: { near: [86, 218, -12] }, raised: true, extra: '', tilt: -7, lean: -2, bob: -6, mouth: 'shout' };
const cheer = (hand, more) => ({ ...UP, hands: { near: hand }, ...more });

const CHEER = {
  jane: UP,
  kenny: cheer([92, 240, -4, 'palm'], { extra: hole(92, 170) }),
  max: cheer([88, 222, -8, 'palm'], { tilt: 6 }),
  charlotte: cheer([88, 214, 10], { gun: [284, 284, -66], mouth: 'smile', browTilt: 2 }),
  marry: cheer([86, 226, -14, 'wrench']),
  emily: cheer([86, 212, -8, 'palm'], { mouth: 'smile' }),
  john: cheer([100, 112, 58, 'palm'], { tilt: 0, lean: 0, mouth: 'none' }),
  lucas: { ...UP, gun: [284, 276, -40], weapon: { draw: 0 } },
  saki: cheer([92, 246, -4, 'palm'], { extra: spell(90, 176), gun: [306, 290, -82] }),
  rose: cheer([88, 224, -8, 'palm'], { gun: [284, 304, -34], tilt: 6, mouth: 'smile' }),
  evelyn: cheer([88, 216, -6, 'peace'], { mouth: 'smile' }),
  steve: cheer([84, 218, -14], { gun: [296, 284, -54], mouth: 'none' }),
  joy: cheer([94, 170, 14, 'peace'], { wink: 1, tilt: 8 }),
  lin: cheer([90, 240, -8, 'palm'], { gun: [256, 290, -62], mouth: 'smile' }),
  noah: cheer([84, 214, -14]),
};

// All of them take a defeat alike: eyes closed, the weapon and the other arm hang.
const BEATEN = { gun: [246, 392, 40], hands: { near: [136, 404, 200] }, raised: false, extra: '', tilt: 10, lean: 3, bob: 8, blink: 1, browTilt: -18, mouth: 'sad' };

module.exports = { STAND, CHEER, BEATEN };
