// Hero cards: every hero in six frames. In the first four the same figure stands; the last two are pictures of their own. What the
// game shows are copies with the attribute badge on them, one for each size of page and window.
'use strict';
const { layer, picture, at, badge, round } = require('../kit');
const { lettering } = require('../kit/lettering');
const { hero } = require('../heroes/figure');
const { CAST } = require('../heroes/cast');
const { TIERS, WIDTH, plate, stars, nameInk, svg, PIXELS } = require('./frames');
const { compose, composeOver, reduced } = require('./compose');
const scenes = require('./scenes');

const FOLDER = 'assets/cards';
const NOSE = [556, 738]; // where portraits look for the face, in pixels of the card
const SCALE = 2.85, CHEERING = 2.7; // card pixels for one figure pixel
const FIT_WIDTHS = [120, 144, 208, 240, 288, 336, 400, 464]; // thumbnails are 176 wide, copies for display 512
const NAMED_WIDTH = 256; // of the file by whose path the game knows a card; it shows the copies
const BADGE = { size: 0.205, left: 0.045, top: 0.115 }; // shares of the card
const PLATE = { top: 288, height: 46 }; // in card units

// The figure as it lies on a card, its nose where portraits expect it. On sr cards, heroes are glad to be drawn.
function figure(id, { level }) {
  const glad = level === 3, drawn = hero(id, CAST[id][glad ? 'cheer' : 'stand']), scale = glad ? CHEERING : SCALE;
  const place = NOSE.map((at, i) => round(at - drawn.nose[i] * scale));
  return picture(...PIXELS, at(`translate(${place}) scale(${scale})`, drawn.svg));
}

const nameplate = (tier, name) =>
  svg(
    plate(tier, PLATE.top, PLATE.height) +
      lettering(name, { x: WIDTH / 2, y: PLATE.top + 22, size: 22, fit: 180, fill: nameInk(tier), bold: 0.7 }) +
      stars(tier, PLATE.top + 35.5),
  );

function card(id, tier) {
  const over = nameplate(tier, CAST[id].name);
  if (tier.level < 4) return compose(tier, { figure: figure(id, tier), over });
  return composeOver(tier, { inside: scenes.inside(id, tier), figure: scenes.figure(id, tier), over });
}

const ATTRIBUTES = { str: ['biceps', 'coral'], dex: ['high-shot', 'leaf'], int: ['sparkles', 'sky'] };

// A smaller copy with its badge, made from the full card and sharpened for its size.
function copy(id, tier, width) {
  const height = Math.round(width * 1.5), size = Math.round(width * BADGE.size);
  const mark = picture(size, size, badge(...ATTRIBUTES[CAST[id].attribute], { shown: size }), [-0.5, -0.5, 33, 33]);
  return reduced(card(id, tier), width).composite([{
    over: layer(mark),
    left: Math.round(width * BADGE.left),
    top: Math.round(height * BADGE.top),
  }]);
}

const COPY = { quality: 86, alpha: 90 };

const pictures = Object.keys(CAST).flatMap((id) =>
  TIERS.flatMap((tier) => {
    const name = `${id}_${tier.id}.png`;
    return [
      { file: `${FOLDER}/soft_glass_v1/${name}`, draw: () => reduced(card(id, tier), NAMED_WIDTH), encode: COPY },
      { file: `${FOLDER}/display_v082/${name}`, draw: () => copy(id, tier, 512), encode: COPY },
      { file: `${FOLDER}/thumbnails_v082/${name}`, draw: () => copy(id, tier, 176), encode: COPY },
      ...FIT_WIDTHS.map((width) => ({
        file: `${FOLDER}/fit_v082/w${width}/${name}`,
        draw: () => copy(id, tier, width),
        encode: COPY,
      })),
    ];
  })
);
module.exports = { pictures, NOSE, PLATE };
