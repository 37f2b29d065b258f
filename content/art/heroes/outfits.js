// Bodies of the heroes in figure space: legs with boots, and what is worn over them. Each outfit gives
// { back, legs, body, over }: behind everything, below the torso, the torso itself, and over the arms.
'use strict';
const { line, disc, shape, star, blur, at, mix } = require('../kit');
const { solid, ball, block, ribbon, hollow, stitch, pale, deep, egg, tube } = require('./solids');

// Two legs in a relaxed stand: the weight on the left one, the other knee a little out.
function legs(c, { boots = '#b5674a', trim = '#fff0d0', bare = false } = {}) {
  const cloth = [pale(c, 0.2), mix(c, '#241a5c', 0.4)];
  const boot = (x, flip, turn) =>
    at(
      `translate(${x} 0)${flip ? ' scale(-1 1)' : ''} rotate(${turn} 0 548)`,
      solid(
        'M-23 494Q-23 486 -15 486H16Q25 486 25 494V514Q46 519 46 538Q46 548 35 548H-18Q-27 548 -27 538Z',
        [pale(boots, 0.25), deep(boots, 0.35)],
        6,
      ),
      shape('M-27 538H46Q46 551 35 551H-18Q-27 551 -27 538Z', '#4d3047'),
      line('M-21 498H23', trim, 8),
    );
  return (
    solid(
      'M166 376C154 414 160 436 156 462C153 482 153 496 155 508H205C207 488 205 470 208 448C210 430 214 416 214 398L212 376Z',
      cloth,
      7,
    ) +
    solid(
      'M208 376C212 410 224 430 234 456C240 474 238 492 238 508H288C290 486 288 470 280 446C274 424 268 400 254 376Z',
      cloth,
      7,
    ) +
    line('M214 400C213 416 211 430 208 446', '#241b4a', 4, `opacity=".3" filter="${blur(1.5)}"`) +
    (bare ? '' : stitch('M166 452Q182 458 198 452M244 456Q258 462 274 454', deep(c, 0.3), 2.4, 0.5)) +
    boot(180, true, 3) +
    boot(263, false, 2)
  );
}

const TORSO =
  'M170 256C146 286 144 344 150 388Q150 400 164 402Q210 410 258 402Q272 400 272 388C276 340 272 286 250 256Q210 240 170 256Z';

const belt = (c = '#a8694c') =>
  solid('M151 366Q210 380 273 366V384Q210 398 151 384Z', c, 3) +
  block(200, 366, 31, 28, 6, ['#ffe08a', '#d98a35'], 4) +
  block(206, 373, 16, 14, 2, '#7a4a3a', 0);
const pouch = (c, x = 234) => block(x, 372, 34, 34, 8, c, 4) + stitch(`M${x + 4} 384H${x + 30}`, deep(c, 0.4), 2.4, 0.5);
const backpack = (c, trim) =>
  solid('M146 268Q146 246 172 246H252Q278 246 278 268V370Q278 392 254 392H168Q146 392 146 370Z', c, 9) +
  solid('M138 250Q138 232 156 232H266Q284 232 284 250T266 268H156Q138 268 138 250Z', trim, 6);

function scarf(c) {
  return {
    back:
      solid(
        ribbon(
          [
            [186, 276],
            [160, 284],
            [142, 302],
            [122, 318],
            [98, 322],
          ],
          24,
          30,
        ),
        deep(c, 0.18),
        6,
      ) +
      solid(
        ribbon(
          [
            [186, 266],
            [158, 262],
            [134, 272],
            [110, 282],
            [86, 276],
            [62, 262],
          ],
          26,
          34,
        ),
        c,
        7,
      ) +
      line('M79 256L73 288', '#fff6dc', 5, 'opacity=".9"') +
      line('M108 308L114 334', '#fff6dc', 4.4, 'opacity=".8"'),
    over:
      hollow(210, 262, 52, 14, 0.4, 6) +
      solid('M152 246Q158 230 210 236Q262 230 268 246Q272 266 246 272Q210 282 174 272Q148 266 152 246Z', c, 8) +
      solid('M222 258Q240 252 246 264Q246 280 232 280Q216 279 216 268Z', pale(c, 0.2), 4),
  };
}

const collar = (c) => ({
  back: '',
  over:
    hollow(210, 256, 46, 12, 0.35, 6) +
    solid('M160 250Q164 236 186 240L210 262L234 240Q256 236 260 250L240 280L210 268L180 280Z', c, 5),
});

// A glass tank of something that glows, with a hose to the weapon.
const tank = (c) =>
  block(88, 196, 62, 176, 28, [pale(c, 0.55), deep(c, 0.2)], 9) +
  block(96, 250, 46, 112, 20, [pale(c, 0.15), deep(c, 0.45)], 6) +
  block(84, 186, 70, 24, 10, ['#f4f2ff', '#77749a'], 5) +
  block(84, 352, 70, 22, 10, ['#f4f2ff', '#77749a'], 5) +
  line('M106 226V330', '#ffffff', 6, 'opacity=".75"') +
  [
    [124, 280, 6],
    [116, 316, 4],
    [130, 334, 5],
  ]
    .map(([x, y, r]) => disc(x, y, r, '#f4ffd8', 'opacity=".8"'))
    .join('') +
  tube('M120 188C118 150 60 170 64 240C66 300 92 380 150 372', 11, '#9a6ad0', 3);

const cape = (c) =>
  solid(
    'M168 258C132 300 112 380 92 470Q112 462 126 474Q146 458 164 474Q186 460 206 476Q232 460 252 474Q270 458 288 472Q304 462 322 468C306 380 290 300 254 258Z',
    deep(c, 0.12),
    9,
  );

const OUTFITS = {
  jacket: (o) => ({
    back: backpack(deep(o.trim2 || '#e58a3c', 0.1), '#f2e3c4'),
    legs: legs(o.pants, o),
    body:
      solid(TORSO, o.coat, 11) +
      stitch('M211 262V404', deep(o.coat, 0.5), 3) +
      stitch('M214 262V404', pale(o.coat, 0.5), 1.6, 0.6) +
      belt() +
      pouch('#c98a62'),
  }),

  // A quilted vest over a shirt.
  vest: (o) => ({
    back: o.pack ? backpack(o.pack, deep(o.pack, 0.2)) : '',
    legs: legs(o.pants, o),
    body:
      solid(TORSO, o.shirt, 10) +
      solid(
        'M166 260C146 290 146 336 152 374Q176 384 204 382L206 262Q184 252 166 260ZM254 260C274 290 274 336 268 374Q246 384 216 382L214 262Q236 252 254 260Z',
        o.coat,
        9,
      ) +
      stitch(
        'M152 304Q178 312 204 310M152 338Q178 346 204 344M216 310Q244 312 268 304M216 344Q244 346 268 338',
        deep(o.coat, 0.4),
        3,
        0.55,
      ) +
      belt(deep(o.coat, 0.4)),
  }),

  // A wide cloth over the shoulders with a border.
  poncho: (o) => ({
    back: '',
    legs: legs(o.pants, o),
    body:
      solid(TORSO, o.shirt, 10) +
      belt('#6a4038') +
      solid(
        'M160 256C132 290 116 326 108 362L138 372L150 360L172 384L190 368L212 392L232 368L252 384L272 360L286 372L314 362C304 326 288 290 260 256Q210 238 160 256Z',
        o.coat,
        9,
      ) +
      line('M118 346L146 354L164 346L186 362L212 372L236 362L258 346L276 354L304 346', o.trim, 6, 'opacity=".95"') +
      line('M126 326L154 332L212 348L268 332L296 326', pale(o.trim, 0.4), 3, 'opacity=".75"'),
  }),

  // Overalls with a bib and a pocket.
  overalls: (o) => ({
    back: o.pack ? backpack(o.pack, deep(o.pack, 0.2)) : '',
    legs: legs(o.coat, o),
    body:
      solid(TORSO, o.shirt, 10) +
      solid(
        'M176 312Q210 320 246 312L250 350Q274 360 272 388Q272 400 258 402Q210 410 164 402Q150 400 150 388Q150 360 172 350Z',
        o.coat,
        8,
      ) +
      solid('M170 258L184 254L192 322H176ZM250 258L236 254L230 322H246Z', o.coat, 4) +
      ball(184, 320, 6, ['#ffe08a', '#d98a35'], 2) +
      ball(238, 320, 6, ['#ffe08a', '#d98a35'], 2) +
      block(190, 336, 42, 30, 8, deep(o.coat, 0.16), 4) +
      stitch('M194 344H228', pale(o.coat, 0.5), 2.4),
  }),

  // A long coat, open in front.
  coat: (o) => ({
    back:
      (o.pack ? backpack(o.pack, deep(o.pack, 0.25)) : o.tank ? tank(o.tank) : '') +
      solid('M164 280C150 340 138 420 134 478Q172 488 210 478Q250 488 290 478C284 420 272 340 256 280Z', deep(o.coat, 0.28), 8),
    legs: legs(o.pants, o),
    body:
      solid(TORSO, o.shirt, 10) +
      solid(
        'M168 256C144 288 140 350 134 470Q156 482 184 476C190 420 200 360 204 300L196 258Q180 250 168 256ZM252 256C278 288 284 350 290 470Q266 482 240 476C232 420 220 360 216 300L224 258Q240 250 252 256Z',
        o.coat,
        9,
      ) +
      solid('M190 254L206 300L196 318L172 268ZM230 254L214 300L224 318L250 268Z', pale(o.coat, 0.25), 4) +
      (o.badge ? shape(star(176, 332, 11), o.badge) : '') +
      stitch('M150 410H180M244 410H274', deep(o.coat, 0.4), 3, 0.5),
  }),

  // A robe that widens to the ground.
  robe: (o) => ({
    back: o.cape ? cape(o.cape) : '',
    legs: legs(o.pants || '#5a3f7a', o),
    body:
      solid(
        'M168 256C146 300 132 390 116 486Q140 500 166 490Q190 504 212 492Q236 504 260 490Q286 500 308 486C292 390 276 300 252 256Q210 240 168 256Z',
        o.coat,
        11,
      ) +
      solid('M198 256L210 300L222 256Z', o.shirt, 3) +
      stitch('M210 300V488', deep(o.coat, 0.5), 3, 0.45) +
      line('M118 474Q142 488 166 478Q190 492 212 480Q236 492 260 478Q286 488 306 474', o.trim, 8) +
      solid('M150 352Q210 368 272 352L274 376Q210 392 147 376Z', o.trim, 4),
  }),

  // A dress with an apron.
  dress: (o) => ({
    back: '',
    legs: legs('#ffe3d0', { ...o, bare: true }),
    body:
      solid(
        'M170 256C152 290 156 330 152 352C140 392 126 424 118 446Q150 466 212 464Q276 466 306 446C296 424 282 392 270 352C266 330 268 290 250 256Q210 240 170 256Z',
        o.coat,
        11,
      ) +
      solid('M180 300Q210 308 242 300L246 350Q272 400 268 440Q212 456 156 440Q152 400 176 350Z', o.trim, 7) +
      solid('M152 346Q210 362 270 346L272 364Q210 380 150 364Z', deep(o.coat, 0.2), 3) +
      stitch('M164 428Q212 442 260 428', o.coat, 4, 0.8),
  }),
};

const shoulders = (c) => egg(158, 284, 26, 20, c, 5) + egg(264, 284, 26, 20, c, 5);

module.exports = { OUTFITS, scarf, collar, shoulders };
