// All monsters by id, with the size at which their sheets are drawn and the light of the stage where they live.
'use strict';
const { entry, picture, round } = require('../kit');
const LIGHT = require('../stages/light');
const { stages } = require('../../data/core/stages.json');
const SETS = require('../../data/monster_sets.json');
const { lit, standing, underfoot } = require('./light');
const { PEOPLE } = require('./people');
const { INSECTS } = require('./insects');
const { VERMIN } = require('./vermin');
const { HAUNT } = require('./haunt');
const { SEA } = require('./sea');
const { WORLD_BOSSES } = require('./worldboss');

const MONSTERS = { ...PEOPLE, ...INSECTS, ...VERMIN, ...HAUNT, ...SEA, ...WORLD_BOSSES };

const monster = (id) => entry(MONSTERS, id, 'content/art/monsters');

const livesIn = (id) => (stage) => {
  const { normal, boss } = entry(SETS, stage.id, 'content/data/monster_sets.json');
  return [...normal, boss].some((one) => one.id === id);
};
function lightOf(id) {
  const home = WORLD_BOSSES[id] ? 'arena' : (stages.find(livesIn(id)) || stages[0]).map_id;
  return entry(LIGHT, home, 'content/art/stages/light.js');
}

// Height of a standing body in sheet pixels: half as much again as the game shows it.
const bodyHeight = (id) => (WORLD_BOSSES[id] ? 300 : MONSTERS[id].boss ? 270 : 156);
const pixelsPerUnit = (id) => bodyHeight(id) / MONSTERS[id].body[1];

// A large monster has several sheets.
const sheetFile = (id, sheet) =>
  `assets/monsters/${WORLD_BOSSES[id] ? 'worldboss/' : ''}${id}${sheet ? `_${sheet + 1}` : ''}.${WORLD_BOSSES[id] ? 'png' : 'webp'}`;

// One frame on a canvas of whole pixels; reach: [left, top, right, bottom] in pixels around the feet. shrink: how many of
// those are one on the canvas.
function onCanvas(id, drawing, [left, top, right, bottom], shrink) {
  const s = pixelsPerUnit(id), w = right - left, h = bottom - top;
  const svg = picture(Math.ceil(w / shrink), Math.ceil(h / shrink), drawing, [left, top, w, h].map((v) => round((v * 100) / s) / 100));
  return lit(svg, lightOf(id).light);
}

const frame = (id, pose, reach, shrink = 1) =>
  onCanvas(id, standing(MONSTERS[id].draw(pose), lightOf(id), round(1.1 / pixelsPerUnit(id))), reach, shrink);

// The same frame's shadow. It is soft, so it is drawn small and shown large.
const GRAIN = 4;
function shadow(id, pose, reach) {
  const { draw, body, flies } = MONSTERS[id];
  return onCanvas(id, underfoot(draw(pose), lightOf(id), body[0], flies, pose), reach, GRAIN);
}

module.exports = { MONSTERS, monster, WORLD_BOSSES, GRAIN, bodyHeight, pixelsPerUnit, frame, shadow, sheetFile };
