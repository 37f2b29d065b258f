// The pictures of the loading screens: heroes on their way, in the middle. Logo, lore and ring lie over the left
// and the lower edge, so no feet stand below y 600.
'use strict';
const { VIEWS } = require('./backdrops');
const { at, contour, through, oval, blur, clay, disc, glow, star, shape, chance, round } = require('./kit');
const { view, petals } = require('./scenery/views');
const { picked, tree, lantern, tinted, bush, spray, fence, campfire } = require('./scenery/props');
const { cabin, tower, van } = require('./scenery/buildings');

const { scene } = require('./scenery/scene');
const { hero } = require('./heroes/figure');

const SIZE = [1600, 900];

// A hero standing with the feet at (x, y), with a shadow away from the light.
function standing(id, x, y, size, pose, flip) {
  const edge = contour(1.6, { region: [-220, -260, 900, 900], opacity: 0.4 });
  return oval(x - 60 * size, y, 150 * size, 20 * size, '#1f2f50', `opacity=".34" filter="${blur(9)}"`) +
    oval(x, y - 2, 80 * size, 11 * size, '#1f2f50', `opacity=".45" filter="${blur(4)}"`) +
    at(`translate(${x} ${y}) scale(${flip ? -size : size} ${size}) translate(-210 -548)`,
      through(edge,
        through(clay(3, { lightness: 0.42, shadiness: 0.1, region: [-220, -260, 900, 900] }), hero(id, pose).svg)));
}

const sparkle = (seed, count, colour = '#fff6cf') => {
  const r = chance(seed);
  return Array.from({ length: count },
    () => shape(star(r(1280), r(60, 640), r(2, 8), 4, 0.14), colour, `opacity="${round(r(0.4, 1))}"`)).join('');
};
const leaves = (seed, greens) =>
  spray([-60, -60, 240, 30], 16, seed, 90, 5, greens) + spray([1120, -60, 1320, 60], 16, seed + 3, 96, 5, greens) +
  spray([1180, 620, 1340, 760], 12, seed + 5, 100, 6, greens);

const SCENES = {
  // Jane and Joy set out at noon.
  janejoy: () =>
    view({
      ...VIEWS.portrait_05,
      sun: [1120, 80, 44],
      things: () =>
        tree('deciduous-tree', 60, 520, 270, 0.05) + at('translate(-176 172)', cabin()) +
        at('translate(985 250) scale(.7)', van()) +
        fence([[166, 566, 62, 16], [262, 574, 62, 16], [362, 582, 62, 16]]) + bush(1240, 560, 60, '#63b552'),
    }) +
    standing('joy', 884, 584, 0.8, { tilt: 3 }, true) + standing('jane', 640, 594, 0.88, { tilt: -4 }) + leaves(5),
  // Lyn among cherry trees in the wind.
  lin: () =>
    view({ ...VIEWS.portrait_09, sun: [1060, 100, 46] }) + standing('lin', 740, 592, 0.92, { tilt: -5 }) +
    petals('#ff9cc0', 9, 70) + petals('#ffffff', 19, 30) + leaves(9, ['#f29ab8', '#ffc0d4', '#e07a9c', '#ffb0c8']),
  // Emily and Max at the evening fire.
  emilymax_v2: () =>
    view({
      ...VIEWS.play_01,
      road: undefined,
      things: () =>
        tree('evergreen-tree', 90, 520, 270, 0.05, { edit: tinted(0.8, 0.7, 0.8) }) +
        at('translate(236 206)', tower(914, 272)) + disc(756, 520, 290, glow('#ffd08a', 0.5)),
    }) +
    sparkle(4, 40, '#ffe0a0') + standing('max', 590, 588, 0.86, { tilt: -2 }) +
    standing('emily', 920, 588, 0.84, { tilt: 3 }, true) + campfire(756, 566, 104) +
    leaves(13, ['#8a5a3c', '#c07a48', '#e0a058', '#6a4448']),
  // Charlotte and Rose in the garden under the moon.
  charlotterose: () =>
    view({
      ...VIEWS.portrait_07,
      moon: [640, 110, 46],
      things: () =>
        tree('deciduous-tree', 60, 510, 280, 0, { edit: tinted(0.5, 0.62, 1.05) }) +
        tree('deciduous-tree', 1240, 510, 280, 0, { edit: tinted(0.5, 0.62, 1.05) }) +
        [430, 500, 1180].map((x) => lantern(x, 430, 600, 15)).join('') + disc(750, 500, 380, glow('#ffcf86', 0.3)) +
        [270, 340, 410, 480].map((x, i) => picked(i % 2 ? 'rose' : 'tulip', x, 548 + (i % 2) * 20, 60)).join(''),
    }) + sparkle(7, 60, '#e8ffb0') + standing('charlotte', 620, 590, 0.86, { tilt: -3 }) +
    standing('rose', 916, 588, 0.84, { tilt: 3 }, true) + leaves(17, ['#2f4a78', '#3f6a90', '#5f8ab0', '#26385f']),
};

const pictures = Object.keys(SCENES).map((name) => ({
  file: `assets/ui/loading/loading_${name}.png`,
  draw: () => scene(SCENES[name](), SIZE),
  encode: { quality: 87 },
}));
module.exports = { pictures, standing };
