// Pictures of fights for pages: three of each stage, one of each boss, and the world bosses. They show the battlefields
// themselves, nearer, with who walks on them. The subject stands right of the middle; texts lie on the left.
'use strict';
const { layer, picture, box, disc, at, glow, linear, radial, round } = require('./kit');
const { monster } = require('./monsters');
const light = require('./monsters/light');
const { MAPS, bake } = require('./stages/pictures');
const { stages } = require('../data/core/stages.json');
const sets = require('../data/monster_sets.json');
const bosses = require('../data/bosses.json');
const arena = require('./stages/arena');

const SIZE = [1280, 720], SMALL = [480, 270];

// A monster standing at (x, y) of a stage, so many pixels tall, as the fight shows it.
function standing(stage, id, x, y, height, pose = {}) {
  const { body: [wide, tall], draw, flies } = monster(id), k = round(height / tall), figure = draw({ ph: 0.1, ...pose });
  return at(`translate(${x} ${y}) scale(${k})`, light.underfoot(figure, stage, wide, flies, pose),
    light.standing(figure, stage, round(2 / k)));
}

// A part of a battlefield as large as the whole picture. view: [x, y, width] on the canvas of 1280 × 720.
function place(stage, [x, y, width], [w, h]) {
  const k = 1.5;
  return bake(stage, k)().extract({
    left: Math.round(x * k),
    top: Math.round(y * k),
    width: Math.round(width * k),
    height: Math.round((width * h / w) * k),
  }).resize(w, h, { kernel: 'lanczos3' });
}

// Figures over a place.
const poster = (stage, view, figures, size = SIZE) =>
  place(stage, view, size).composite([{ over: layer(light.lit(picture(...size, figures), stage.light)) }]);

const corners = (colour, [w, h] = SIZE) =>
  box(0, 0, w, h, 0, radial(0.66, 0.45, 0.8, `${colour}@0`, `${colour}@0/.5`, `${colour}@.55`));

// What happens on the three pictures of a stage: where we look, and who stands where [which of the stage, x, y, height].
const SHOTS = [
  { view: [300, 60, 980], who: [[1, 1130, 420, 190], [0, 780, 560, 280], [2, 1010, 640, 290]] },
  { view: [520, 150, 700], who: [[2, 580, 440, 190], [1, 900, 640, 400]] },
  { view: [460, 40, 820], who: [[0, 1080, 450, 210], [2, 820, 600, 330]] },
];

function stagePictures({ id, map_id }) {
  const stage = MAPS[map_id], { normal, boss } = sets[id], colour = bosses.find((b) => b.stage === id).color;
  const shots = SHOTS.map(({ view, who }, i) => [
    `${id}_${i + 1}`,
    view,
    () =>
      who.map(([n, x, y, height]) => standing(stage, normal[n].id, x, y, height, { ph: n * 0.3 })).join('') +
      corners(stage.corner),
  ]);
  const fight = [
    `boss_${id}`,
    [430, 70, 850],
    () =>
      box(0, 0, ...SIZE, 0, linear(0, 0, 1, 0, `${stage.corner}@.5`, `${stage.corner}@.1`)) +
      disc(880, 400, 460, glow(colour, 0.55)) + standing(stage, boss.id, 890, 640, 540, { wind: -0.4 }) +
      corners(stage.corner),
  ];
  return [...shots, fight].flatMap(([name, view, figures]) => {
    const draw = () => poster(stage, view, figures());
    return [
      { file: `assets/ui_bg/stages/${name}.jpg`, draw, encode: { quality: 86 } },
      {
        file: `assets/ui_bg/stages/${name}_s.jpg`,
        draw: () => draw().resize(...SMALL, { kernel: 'lanczos3' }).sharpen({ sigma: 0.5 }),
        encode: { quality: 84 },
      },
    ];
  });
}

// ---- the world bosses before their gate; pages cut them to head and figure, so their places are fixed
const WORLD = {
  gatetitan: { at: [940, 884, 735], light: '#ffd9a0' },
  gatequeen: { at: [1030, 704, 570], light: '#c8a0ff' },
  voiddragon: { at: [1020, 850, 600], light: '#ff9aa8' },
};
const GREAT = [1440, 928], NEAR = { ...arena, tinge: '#f8f5ff' };  // so near, they keep their own colours in the violet light
const worldBoss = (id, size = GREAT) => {
  const { at: [x, y, height], light } = WORLD[id];
  return poster(arena, [330, 60, 900],
    disc(x, y - height / 2, height * 0.8, glow(light, 0.7)) + standing(NEAR, id, x, y, height, { wind: -0.2 }) +
      corners('#1a0f3c', size), size);
};

const pictures = [
  ...stages.flatMap(stagePictures),
  ...Object.keys(WORLD).map((id) => ({
    file: `assets/ui/worldboss/select/${id}.jpg`,
    draw: () => worldBoss(id),
    encode: { quality: 86 },
  })),
  { file: 'assets/ui/worldboss/gatequeen_banner.jpg', draw: () => worldBoss('gatequeen'), encode: { quality: 88 } },
];
module.exports = { pictures };
