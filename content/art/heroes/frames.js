// Which part of figure space each kind of hero picture shows, and at what size.
'use strict';

const frame = (view, scale) => ({ view, size: [Math.round(view[2] * scale), Math.round(view[3] * scale)] });

const FIELD = frame([-76, -108, 552, 603], 0.72); // on the wall; shown at FIELD_SCALE
const SAVER = { ...FIELD, size: FIELD.size.map((side) => Math.round(side * 0.65)) }; // for phones, and who chooses it
const FULL = frame([-44, -104, 508, 656], 1.4); // standing on the lower edge
const PORTRAIT = frame([-12, -92, 444, 444], 0.95);
const FACE = frame([-92, -76, 184, 152], FIELD.size[0] / FIELD.view[2]); // around the nose: it is laid over the faces on the wall
const FIELD_SCALE = 0.4; // canvas pixels for a figure pixel
const SEAT = [210, 398]; // the belt: this point sits on the map's hero socket

// A point of the figure as shares of a picture's width and height.
const fraction = ({ view }, [x, y]) => [(x - view[0]) / view[2], (y - view[1]) / view[3]].map((v) => Math.round(v * 1000) / 1000);

module.exports = { FACE, FIELD, SAVER, FULL, PORTRAIT, FIELD_SCALE, SEAT, fraction };
