// Joy has the street, and then the stage.
'use strict';

module.exports = {
  ssr: {
    place: 'parade',
    nose: [122, 176],
    size: -0.5,
    turn: 5,
    pose: { gun: [292, 310, -62], hands: { near: [86, 190, 10, 'peace'] }, raised: true, wink: 1, tilt: 5, mouth: 'smile' },
    behind: [['balloon', 206, 100, 64, 10], ['balloon', 40, 128, 50, -10]],
    before: [['party-popper', 42, 248, 64]],
  },
  ur: {
    place: 'void',
    nose: [116, 180],
    size: 0.5,
    turn: -5,
    pose: { gun: [294, 270, -64], hands: { near: [90, 186, 10, 'peace'] }, raised: true, tilt: 6, mouth: 'shout' },
    behind: [['vfx/heroes734/flow', 118, 160, 220]],
    before: [['glowing-star', 200, 238, 52, 12], ['glowing-star', 40, 246, 40, -12], ['sparkles', 206, 92, 40]],
  },
};
