// Words in pictures, as outlines from the pinned fonts: the same on every machine, whatever fonts it has.
'use strict';
const fontkit = require('fontkit');
const { round } = require('./draw');

const FILES = {
  mitr: '@expo-google-fonts/mitr/600SemiBold/Mitr_600SemiBold.ttf',
  itim: '@expo-google-fonts/itim/400Regular/Itim_400Regular.ttf',
  lilita: '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf',
};
const opened = {};
const open = (font) => (opened[font] ||= fontkit.openSync(require.resolve(FILES[font])));

// The outline of one line of text and its width, baseline at 0, in font size 1 × size.
function outline(text, font, size, spacing = 0) {
  const face = open(font), run = face.layout(text), k = size / face.unitsPerEm;
  let x = 0, d = '';
  run.glyphs.forEach((glyph, i) => {
    const p = run.positions[i];
    d += glyph.path.scale(k, -k).translate(x + p.xOffset * k, -p.yOffset * k).toSVG();
    x += p.xAdvance * k + spacing;
  });
  return { d: d.replace(/-?\d+\.\d+/g, (v) => round(+v)), width: x - spacing };
}

// o: x, y (baseline), size, font, anchor 'middle' or 'start', fill, edge, edgeWidth, bold (stroke in its own colour), fit (greatest width).
function lettering(text, o) {
  const { x = 0, y = 0, font = 'itim', anchor = 'middle', fill = '#fff', fit = Infinity } = o;
  let { d, width } = outline(text, font, o.size, o.spacing);
  const k = Math.min(1, fit / width), left = round(x - (anchor === 'middle' ? (width * k) / 2 : 0));
  const place = `transform="translate(${left} ${round(y)}) scale(${round(k)})"`;
  const stroke = (colour, w) => `stroke="${colour}" stroke-width="${w}" stroke-linejoin="round"`;
  return (o.edge ? `<path d="${d}" ${place} fill="${o.edge}" ${stroke(o.edge, o.edgeWidth || 3)}/>` : '') +
    `<path d="${d}" ${place} fill="${fill}" ${o.bold ? stroke(fill, o.bold) : ''}/>`;
}

module.exports = { lettering, outline };
