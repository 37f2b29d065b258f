// A UR card taken apart, for the hero who steps out of it: its empty frame and its badge. The layout says where they lie,
// where the cheering figure stands, and from which height on the card's own foot covers it, all in pixels of the card.
'use strict';
const { layer } = require('../kit');
const { CAST } = require('../heroes/cast');
const { FULL } = require('../heroes/frames');
const { TIERS, HEIGHT, PIXELS, back, front, tierBadge, svg } = require('./frames');
const { onCard, NOSE, PLATE } = require('./heroes');

const BADGE = [238, 0, 548, 204]; // with its wings and crown
const UR = TIERS.find(({ id }) => id === 'ur');

const frame = () => layer(back(UR)).composite([{ over: layer(front(UR)) }]);

function badge() {
  const [left, top, width, height] = BADGE;
  return layer(svg(tierBadge(UR))).extract({ left, top, width, height });
}

// Where heroes/<id>/cheer.png covers the figure on the card.
function figureBox(id) {
  const { place: [x, y], scale } = onCard(id, true), [left, top, width, height] = FULL.view;
  return [x + left * scale, y + top * scale, width * scale, height * scale].map(Math.round);
}

const layout = () => ({
  nose: [NOSE[0], NOSE[1] - 48], // where portraits are centred: a little higher, for the hats
  badge: BADGE,
  foot: Math.round((PLATE.top / HEIGHT) * PIXELS[1]),
  figures: Object.fromEntries(Object.keys(CAST).map((id) => [id, figureBox(id)])),
});

const pictures = [
  { file: 'assets/cards/reveal/frame.webp', draw: frame },
  { file: 'assets/cards/reveal/badge.webp', draw: badge },
  { file: 'assets/cards/templates/soft_glass_v1/layout.json', draw: () => JSON.stringify(layout()) },
];
module.exports = { pictures };
