// Noah waits for the wave, and turns the whole sea.
'use strict';

module.exports = {
  ssr: {
    place: 'sea',
    nose: [108, 176],
    turn: 5,
    pose: { gun: [250, 312, -28], tilt: -6, look: 1.2 },
    far: [['heroes/noah/v1011/fx/wave_16', 84, 176, 400]],
    before: [['vfx/heroes748/water', 200, 196, 62, -24], ['sweat-droplets', 208, 150, 34, -20]],
  },
  ur: {
    place: 'stormsea',
    nose: [122, 172],
    turn: -6,
    pose: { gun: [290, 286, -58], hands: { near: [80, 208, -14, 'palm'] }, raised: true, tilt: -3, mouth: 'shout' },
    behind: [['heroes/noah/v1011/fx/wave_24', 140, 204, -276]],
    before: [['heroes/noah/v1011/fx/wave_10', 66, 242, 190, 2], ['bubbles', 204, 244, 40]],
  },
};
