// Hero cards: fifteen heroes in six frames. The figure of a hero is drawn once and set into each frame. Beside the
// full cards lie smaller copies with the attribute badge on them, at the widths that pages show most.
'use strict';
const { sharp, picture, oval, blur, at, badge } = require('../kit');
const { lettering } = require('../kit/lettering');
const { hero, CAST } = require('../heroes/figure');
const { TIERS, WIDTH, plate, stars, nameInk, svg, PIXELS } = require('./frames');
const { compose, reduced } = require('./compose');
const { heroes } = require('../../data/core/heroes.json');

const FOLDER = 'assets/cards';
const FACE = [585, 740]; // where portraits look for the face, in pixels of the card
const SCALE = 2.5; // card pixels for one figure pixel
const FIT_WIDTHS = [120, 144, 208, 288];
const BADGE = { size: 0.205, left: 0.045, top: 0.115 }; // shares of the card

// The figure on a sheet of the card's size, its face where portraits expect it.
function figure(id) {
  const { svg: body } = hero(id, { tilt: -2 });
  const place = `translate(${FACE[0] - 212 * SCALE} ${FACE[1] - 152 * SCALE}) scale(${SCALE})`;
  return picture(...PIXELS,
    oval(540, 1300, 360, 130, '#2a1d4a', `opacity=".28" filter="${blur(40)}"`) + at(place, body));
}

const nameplate = (tier, name) =>
  svg(
    plate(tier, 285, 47) +
      lettering(name, { x: WIDTH / 2, y: 307.5, size: 22, fit: 180, fill: nameInk(tier), bold: 0.7 }) +
      stars(tier, 321),
  );

const card = (id, tier) =>
  compose(id + tier.id, tier, { figure: () => figure(id), over: () => nameplate(tier, CAST[id].name) });

const attribute = Object.fromEntries(heroes.map((h) => [h.id, h.primary_stat || 'dex']));
const ATTRIBUTES = { str: ['biceps', 'coral'], dex: ['high-shot', 'leaf'], int: ['sparkles', 'sky'] };

// A smaller copy with its badge, made from the full card and sharpened for its size.
async function copy(id, tier, width) {
  const height = Math.round(width * 1.5), size = Math.round(width * BADGE.size);
  const mark = picture(size, size, badge(...ATTRIBUTES[attribute[id]], { shown: size }), [-0.5, -0.5, 33, 33]);
  const small = await reduced(await card(id, tier), width).png({ compressionLevel: 0 }).toBuffer();
  return sharp(small).composite([{
    input: Buffer.from(mark),
    left: Math.round(width * BADGE.left),
    top: Math.round(height * BADGE.top),
  }]);
}

const pictures = Object.keys(CAST).flatMap((id) => TIERS.flatMap((tier) => {
  const name = `${id}_${tier.id}.png`, colours = { colours: 256, dither: 0.3 };
  return [
    { file: `${FOLDER}/soft_glass_v1/${name}`, draw: () => card(id, tier), encode: colours },
    { file: `${FOLDER}/display_v082/${name}`, draw: () => copy(id, tier, 512), encode: colours },
    { file: `${FOLDER}/thumbnails_v082/${name}`, draw: () => copy(id, tier, 176), encode: colours },
    ...FIT_WIDTHS.map((width) => ({
      file: `${FOLDER}/fit_v082/w${width}/${name}`,
      draw: () => copy(id, tier, width),
      encode: colours,
    })),
  ];
}));
module.exports = { pictures };
