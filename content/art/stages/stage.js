// Puts a battle stage together, back to front: sky, far rows, field between two banks, what stands on the far bank,
// the yard, the bunker, and dusk in the corners. A stage says what is its own: colours, far shapes, props.
'use strict';
const { linear, radial, shape, box, layer, picture } = require('../kit');
const { bunker, wallX } = require('./stone');
const { W, H, farStep, nearStep } = require('./land');

const FIELD = `M${wallX(250) - 30} 250H1400V640H${wallX(640) - 30}Z`;
const YARD = `M-60 240L${wallX(222) - 50} 222L${wallX(780) - 54} 780H-60Z`;

// st: shadow, banner, wall, light (of the clay), sky, far, ground [4 stops], field [4 stops], onField, steps, bank, yard
// [3 stops], inYard, beforeWall, air, corner.
function compose(st) {
  const fill = (stops) => linear(0, 0, 0, 1, ...stops);
  return [
    box(-60, -60, W + 120, 420, 0, fill(st.sky)),
    st.far(st),
    shape('M-60 240C200 234 420 244 640 240S1080 234 1340 242V780H-60Z', fill(st.ground)),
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
    box(-60, -60, W + 120, H + 120, 0, radial(0.56, 0.42, 0.78, `${st.corner}@0`, `${st.corner}@0/.62`, `${st.corner}@.42`)),
    box(-60, 540, W + 120, 240, 0, fill([`${st.corner}@0`, `${st.corner}@.5`])),
  ].join('');
}

const PAD = 48; // blurs pale at a picture's edge: more is drawn than shown

function render(st, scale = 1) {
  const [w, h] = [W, H].map((v) => Math.round(v * scale)),
    pad = Math.round(PAD * scale);
  return layer(picture(w + 2 * pad, h + 2 * pad, compose(st), [-PAD, -PAD, W + 2 * PAD, H + 2 * PAD]))
    .extract({ left: pad, top: pad, width: w, height: h })
    .removeAlpha();
}

// The same stage where the bunker has fallen, as far as that can be seen.
const FALLEN = [72, 232, 356, 300]; // x, y, width, height; the game lays it over the whole picture
function renderFallen(st, scale = 1) {
  const [left, top, width, height] = FALLEN.map((side) => side * scale);
  return render({ ...st, fallen: true }, scale).extract({ left, top, width, height });
}

module.exports = { compose, render, renderFallen };
