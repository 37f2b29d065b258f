// The battle stages as files: one background for each map, the arena, and the picture that stands for "any field".
'use strict';
const { render, renderBeside, renderHarmed } = require('./stage');
const { CRACKED, BROKEN, FALLEN } = require('./harm');

const MAPS = {
  desert_bunker: require('./desert'),
  city_rooftops: require('./city'),
  haunted_school: require('./school'),
  storm_harbor: require('./harbour'),
  night_hospital: require('./garden'),
};

const bake = (st, scale) => () => render(st, scale);

// What blows leave of the bunker.
const harmed = (folder, st) =>
  Object.entries({ cracked: CRACKED, broken: BROKEN, fallen: FALLEN }).map(([name, harm]) => ({ file: `${folder}/${name}.png`, draw: () => renderHarmed(st, harm, 1.5) }));

const pictures = [
  ...Object.entries(MAPS).map(([id, st]) => ({ file: `assets/published_maps/${id}/background.png`, draw: bake(st, 1.5) })),
  ...Object.entries(MAPS).map(([id, st]) => ({ file: `assets/published_maps/${id}/beside.png`, draw: () => renderBeside(st, 1.5) })),
  ...Object.entries(MAPS).flatMap(([id, st]) => harmed(`assets/published_maps/${id}`, st)),
  ...harmed('assets/maps/worldboss', require('./arena')),
  { file: 'assets/maps/worldboss/worldboss_arena.png', draw: bake(require('./arena'), 1.5) },
  { file: 'assets/maps/worldboss/beside.png', draw: () => renderBeside(require('./arena'), 1.5) },
  { file: 'assets/soft_diorama_v1/battlefield-v0.3.2.png', draw: bake(MAPS.desert_bunker, 1) },
];

module.exports = { MAPS, bake, pictures };
