// Where the game finds a hero's belt and muzzle in the picture that stands on the wall.
'use strict';
const { hero } = require('./figure');
const { FIELD, FIELD_SCALE, SEAT, fraction } = require('./frames');

function onWall(id) {
  const file = `heroes/${id}.png`,
    bounds = [0, 0, ...FIELD.size],
    width = Math.round(FIELD.view[2] * FIELD_SCALE),
    seat = fraction(FIELD, SEAT),
    muzzle = fraction(FIELD, hero(id, { view: 'aim' }).muzzle);
  return {
    file,
    field_file: file,
    bounds,
    field_bounds: bounds,
    width,
    field_width: width,
    seat_anchor: seat,
    field_seat_anchor: seat,
    muzzle_anchor: muzzle,
    field_muzzle_anchor: muzzle,
  };
}

module.exports = { onWall };
