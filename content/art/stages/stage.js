// Puts a battle stage together, back to front: sky, far rows, field between two banks, what stands on the far bank,
// the yard, the bunker, and dusk in the corners. A stage says what is its own: colours, far shapes, props.
'use strict';
const { linear, radialAt, shape, box, at, layer, blank, picture } = require('../kit');
const { bunker, wallX } = require('./stone');
const { W, H, SIDE, FROM, TO, farStep, nearStep } = require('./land');

const FIELD = `M${wallX(250) - 30} 250H${TO}V640H${wallX(640) - 30}Z`;
const YARD = `M${FROM} 240H-60L${wallX(222) - 50} 222L${wallX(780) - 54} 780H${FROM}Z`;

// st: shadow, banner, wall, light (of the clay), sky, far, ground [4 stops], field [4 stops], onField, steps, bank, yard
// [3 stops], inYard, beforeWall, air, corner.
function compose(st) {
  const fill = (stops) => linear(0, 0, 0, 1, ...stops);
  return [
    box(FROM, -60, TO - FROM, 420, 0, fill(st.sky)),
    st.far(st),
    shape(`M${FROM} 240H-60C200 234 420 244 640 240S1080 234 1340 242H${TO}V780H${FROM}Z`, fill(st.ground)),
    shape(FIELD, fill(st.field)),
    st.onField(st),
    farStep(252, 12, st.steps.far, st, st.steps),
    nearStep(612, st.steps.near, st.steps),
    st.bank(st),
    shape(YARD, fill(st.yard)),
    st.inYard(st),
    bunker(st),
    st.beforeWall(st),
    st.air ? st.air(st) : '',
    at('translate(724,293) scale(1,.6)', box(FROM - 724, -590, TO - FROM, 1404, 0, radialAt(0, 0, 1092, `${st.corner}@0`, `${st.corner}@0/.62`, `${st.corner}@.42`))),
    box(FROM, 540, TO - FROM, 240, 0, fill([`${st.corner}@0`, `${st.corner}@.5`])),
  ].join('');
}

const PAD = 48; // blurs pale at a picture's edge: more is drawn than shown

// Everything that was drawn, and parts of it.
function whole(st, scale) {
  const [w, h] = [W + 2 * SIDE + 2 * PAD, H + 2 * PAD];
  return layer(picture(Math.round(w * scale), Math.round(h * scale), compose(st), [-SIDE - PAD, -PAD, w, h]));
}
const cut = (st, scale, x, width) => {
  const [left, top, w, h] = [x + SIDE + PAD, PAD, width, H].map((v) => Math.round(v * scale));
  return whole(st, scale).extract({ left, top, width: w, height: h }).removeAlpha();
};
const render = (st, scale = 1) => cut(st, scale, 0, W);

// What wide windows show beside it: the left side, then the right one. They reach below the picture, so that no seam shows.
const OVERLAP = 4;
function renderBeside(st, scale = 1) {
  const wide = SIDE + OVERLAP, sides = [cut(st, scale, -SIDE, wide), cut(st, scale, W - OVERLAP, wide)];
  return blank(2 * wide * scale, H * scale).composite(sides.map((over, i) => ({ over, left: i * wide * scale, top: 0 }))).removeAlpha();
}

// The same stage where the bunker has suffered, as far as that can be seen.
const HARMED = [72, 160, 356, 372]; // x, y, width, height; the game lays it over the whole picture
function renderHarmed(st, harm, scale = 1) {
  const [left, top, width, height] = HARMED.map((side) => side * scale);
  return render({ ...st, harm }, scale).extract({ left, top, width, height });
}

module.exports = { compose, render, renderBeside, renderHarmed };
