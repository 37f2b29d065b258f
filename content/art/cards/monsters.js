// Monster cards: all monsters in six frames, with an empty plate on which the game writes the name.
'use strict';
const { picture, oval, blur, at, through, contour, round, solidBox } = require('../kit');
const { monster } = require('../monsters');
const { TIERS, HEIGHT, BEHIND_GEM, plate, stars, svg, PIXELS } = require('./frames');
const { compose, reduced } = require('./compose');
const sets = require('../../data/monster_sets.json');

const PLATE = { top: 0.842 * HEIGHT, height: 0.1 * HEIGHT }; // where pages print the name
const ROOM = { left: 110, right: 914, top: 250, ground: 1215 }; // for the figure, in card pixels

// As large as the room allows, and in its middle.
async function figure(id) {
  const { draw } = monster(id), body = draw({ ph: 0.1 }),
    [left, top, right, bottom] = await solidBox(body, [-60, -70, 120, 80]);
  const k = round(
    Math.min((ROOM.right - ROOM.left) / (right - left), (ROOM.ground - ROOM.top) / (Math.max(bottom, 0) - top)),
  );
  const ground = ROOM.ground - round((ROOM.ground - ROOM.top - (Math.max(bottom, 0) - top) * k) * 0.28); // low ones stand nearer the middle
  const x = round((ROOM.left + ROOM.right) / 2 - ((left + right) / 2) * k),
    edge = contour(0.5, { region: [-90, -90, 180, 120], opacity: 0.35 });
  return picture(...PIXELS,
    oval(512, ground, Math.min(360, (right - left) * k * 0.42), 44, '#2a1d4a', `opacity=".4" filter="${blur(22)}"`) +
      at(`translate(${x} ${round(ground - Math.max(bottom, 0) * k)}) scale(${k})`, through(edge, body)));
}

const card = async (id, tier) =>
  compose(tier, {
    figure: await figure(id),
    centre: BEHIND_GEM,
    over: svg(stars(tier, PLATE.top - 8) + plate(tier, PLATE.top, PLATE.height)),
  });

const stages = Object.entries(sets).filter(([stage]) => stage.startsWith('stage_'));
const pictures = stages.flatMap(([stage, { normal, boss }]) =>
  [...normal, boss].flatMap(({ id }) =>
    TIERS.flatMap((tier) => [['monsters', 512], ['monsters_thumbs', 176]].map(([folder, width]) => (
      {
        file: `assets/cards/${folder}/${stage}/${id}_${tier.id}.png`,
        draw: async () => reduced(await card(id, tier), width),
        encode: { quality: 88, alpha: 90 },
      }
    )))
  )
);
module.exports = { pictures };
