// Turns a landscape of 1280 × 720 units into a picture of any size.
'use strict';
const { layer, picture, round } = require('../kit');

const MARGIN = 64; // drawn around the picture and cut off, in pixels: blurs would pale at its edge

// Every shape with an opacity of its own costs a layer as large as the whole scene. Where a shape has only a fill or only
// a stroke, fading that paint looks the same and costs nothing.
function withoutLayers(svg) {
  return svg.replace(/<(?:path|circle|ellipse|rect|polygon)\b[^>]*?\/>/g, (shape) => {
    const stroked = / stroke="(?!none)/.test(shape), filled = !/ fill="none"/.test(shape);
    if ((stroked && filled) || / (filter|mask|clip-path|fill-opacity|stroke-opacity)=/.test(shape)) return shape;
    return shape.replace(/ opacity="/, stroked ? ' stroke-opacity="' : ' fill-opacity="');
  });
}

function scene(body, [width, height]) {
  const unit = 1280 / width, pad = MARGIN * unit, view = [-pad, -pad, 1280 + 2 * pad, 720 + 2 * pad].map(round);
  return layer(picture(width + 2 * MARGIN, height + 2 * MARGIN, withoutLayers(body), view))
    .extract({ left: MARGIN, top: MARGIN, width, height })
    .flatten({ background: '#cfe8c0' });
}

module.exports = { scene };
