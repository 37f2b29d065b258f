// Saki calls fire down from the evening, and lightning out of the night.
'use strict';

module.exports = {
  ssr: {
    place: 'dusk',
    nose: [124, 186],
    size: -0.5,
    turn: -6,
    pose: { gun: [300, 312, -74], hands: { near: [78, 216, -4, 'palm'] }, raised: true, tilt: -4, mouth: 'shout', browTilt: 8 },
    far: [['vfx/saki_meteor/meteor_fly_30', 92, 70, 90, 128]],
    behind: [['vfx/saki_meteor/meteor_fly_12', 184, 78, 170, 128]],
    before: [['vfx/saki_magic/circle_fire_04', 192, 206, 76]],
  },
  ur: {
    place: 'storm',
    nose: [108, 176],
    turn: 5,
    pose: { gun: [332, 196, -84], hands: { near: [92, 330, 0, 'palm'] }, tilt: -5, mouth: 'shout', browTilt: 10 },
    far: [['vfx/saki_magic/circle_lightning_04', 112, 150, 230], ['vfx/saki_magic/chain_bolt_04', 150, 60, 260, -52]],
    behind: [['vfx/saki_magic/chain_bolt_09', 196, 186, 190, 76]],
    before: [['vfx/saki_magic/chain_hit_05', 195, 104, 130]],
  },
};
