// Saki has a spell burning over her hand. Her beam is raised, held and lowered.
'use strict';
const { disc, glow, shape, star, TURN } = require('../../art/kit');
const { MAGIC, cheer, count, gun } = require('../../art/heroes/moves');

// Magic over an open hand.
const spell = (x, y) =>
  disc(x, y, 44, glow('#c08cff', 0.9)) + shape(star(x, y, 17, 4, 0.3), '#fff4ff') + shape(star(x + 20, y - 16, 8, 4, 0.3), '#ffe9a0');

module.exports = {
  stand: { gun: [300, 320, -80], hands: { near: [100, 300, 0, 'palm'] }, extra: spell(98, 232), tilt: -3 },
  cheer: cheer([92, 246, -4, 'palm'], { extra: spell(90, 176), gun: [306, 290, -82] }),
  clips: {
    ...MAGIC,
    laser_raise: {
      fps: 16,
      poses: [{ gun: gun(-4, 4, 4) }, { gun: gun(-6, -6, -4), lean: -2 }, { gun: gun(4, -12, -5), lean: 2, browTilt: 8 }],
    },
    laser_hold: {
      fps: 14,
      loop: true,
      poses: count(6, (t) => ({
        gun: gun(6 + 2 * Math.sin(t * TURN), -12 + 1.5 * Math.cos(t * TURN), -4 + 1.2 * Math.sin(t * TURN * 2)),
        lean: 2.4,
        browTilt: 9,
        mouth: 'shout',
      })),
    },
    // Now and then, while the beam holds: she leans back and laughs, or is lifted by it for a moment.
    laser_ins1: {
      fps: 8,
      poses: [
        { gun: gun(4, -12, -3), lean: 0, tilt: -4, mouth: 'shout' },
        { gun: gun(2, -13, -2), lean: -3, tilt: -9, blink: 1, mouth: 'shout' },
        { gun: gun(3, -12, -3), lean: -3.6, tilt: -10, blink: 1, mouth: 'shout', bob: -1.5 },
        { gun: gun(2, -13, -2), lean: -3, tilt: -8, blink: 1, mouth: 'shout' },
        { gun: gun(5, -12, -4), lean: 1, tilt: -3, browTilt: 6, mouth: 'shout' },
      ],
    },
    laser_ins2: {
      fps: 10,
      poses: [
        { gun: gun(2, -6, 2), squash: 0.975, lean: 1, browTilt: 12, mouth: 'firm' },
        { gun: gun(8, -18, -8), squash: 1.02, lean: 4, bob: -5, browTilt: 12, mouth: 'shout' },
        { gun: gun(10, -20, -9), squash: 1.015, lean: 5, bob: -7, browTilt: 12, mouth: 'shout' },
        { gun: gun(7, -14, -5), squash: 0.985, lean: 3, browTilt: 10, mouth: 'shout' },
      ],
    },
    laser_lower: { fps: 14, poses: [{ gun: gun(2, -8, -3), lean: 1 }, { gun: gun(0, -2, 2) }, { gun: gun(0, 2, 1) }] },
  },
};
