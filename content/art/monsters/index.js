// All monsters by id, with the size at which their sheets are drawn and the light of the stage where they live.
'use strict';
const { picture, round } = require('../kit');
const LIGHT = require('../stages/light');
const SETS = require('../../data/monster_sets.json');
const { lit, standing, underfoot } = require('./light');
const { PEOPLE } = require('./people');
const { INSECTS } = require('./insects');
const { VERMIN } = require('./vermin');
const { HAUNT } = require('./haunt');
const { SEA } = require('./sea');
const { WORLD_BOSSES } = require('./worldboss');

const MONSTERS = { ...PEOPLE, ...INSECTS, ...VERMIN, ...HAUNT, ...SEA, ...WORLD_BOSSES };

const HOMES = { stage_02: 'city', stage_03: 'school', stage_04: 'harbour', stage_05: 'garden' };
const livesIn = (id) => (stage) => [...SETS[stage].normal, SETS[stage].boss].some((one) => one.id === id);
const lightOf = (id) => LIGHT[WORLD_BOSSES[id] ? 'arena' : HOMES[Object.keys(HOMES).find(livesIn(id))] || 'desert'];

// Height of a standing body in sheet pixels: half as much again as the game shows it.
const bodyHeight = (id) => (WORLD_BOSSES[id] ? 300 : MONSTERS[id].boss ? 270 : 156);
const pixelsPerUnit = (id) => bodyHeight(id) / MONSTERS[id].body[1];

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

module.exports = { MONSTERS, WORLD_BOSSES, GRAIN, bodyHeight, pixelsPerUnit, frame, shadow };
