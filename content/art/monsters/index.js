// All monsters by id, with the size at which their sheets are drawn.
'use strict';
const { picture, round } = require('../kit');
const { PEOPLE } = require('./people');
const { INSECTS } = require('./insects');
const { VERMIN } = require('./vermin');
const { HAUNT } = require('./haunt');
const { SEA } = require('./sea');
const { WORLD_BOSSES } = require('./worldboss');

const MONSTERS = { ...PEOPLE, ...INSECTS, ...VERMIN, ...HAUNT, ...SEA, ...WORLD_BOSSES };

// Height of a standing body in sheet pixels: half as much again as the game shows it.
const bodyHeight = (id) => (WORLD_BOSSES[id] ? 300 : MONSTERS[id].boss ? 270 : 156);
const pixelsPerUnit = (id) => bodyHeight(id) / MONSTERS[id].body[1];

// One frame on a canvas of whole pixels; reach: [left, top, right, bottom] in pixels around the feet.
function frame(id, pose, [left, top, right, bottom], shrink = 1) {
  const s = pixelsPerUnit(id),
    w = right - left,
    h = bottom - top;
  return picture(
    Math.ceil(w / shrink),
    Math.ceil(h / shrink),
    MONSTERS[id].draw(pose),
    [left, top, w, h].map((v) => round((v * 100) / s) / 100),
  );
}

module.exports = { MONSTERS, WORLD_BOSSES, bodyHeight, pixelsPerUnit, frame };
