// The UR cards taken apart, for heroes who step out of them: each card without its hero, and the hero with all that is going on. The
// letters of the rarity stay on the card, behind hats and hair. The layout says where the hero lies, and from which height on the card's
// own foot covers them, in pixels of the card.
'use strict';
const { layer, picture } = require('../kit');
const { CAST } = require('../heroes/cast');
const { TIERS, HEIGHT, PIXELS, WIDTH, top, whole } = require('./frames');
const { NOSE, PLATE } = require('./heroes');
const { figure, inside } = require('./scenes');

const AROUND = [-46, -66, 328, 372], FINE = 2.2; // what a hero may reach outside, in card units; pixels for each
const UR = TIERS.find(({ id }) => id === 'ur');

const emptied = (id) => layer(whole(UR, inside(id, UR))).composite([{ over: layer(top(UR)) }]).resize(512, 768, { kernel: 'lanczos3' });
const stepping = (id) => picture(...AROUND.slice(2).map((side) => Math.round(side * FINE)), figure(id, UR), AROUND);

const layout = () => ({
  nose: [NOSE[0], NOSE[1] - 48], // where portraits are centred: a little higher, for the hats
  foot: Math.round((PLATE.top / HEIGHT) * PIXELS[1]),
  figure: AROUND.map((v) => Math.round((v / WIDTH) * PIXELS[0])),
});

const encode = { quality: 86, alpha: 90 };
const pictures = [
  ...Object.keys(CAST).flatMap((id) => [
    { file: `assets/cards/reveal/${id}_card.webp`, draw: () => emptied(id), encode },
    { file: `assets/cards/reveal/${id}.webp`, draw: () => stepping(id), encode },
  ]),
  { file: 'assets/cards/templates/soft_glass_v1/layout.json', draw: () => JSON.stringify(layout()) },
];
module.exports = { pictures };
