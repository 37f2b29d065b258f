// The heroes' weapons in figure pixels, pointing to the right. Each gives the drawing, where the two hands hold it
// (grip, fore) and where the shot leaves (muzzle). `hand` is drawn over the near fist, `back` behind the body.
'use strict';
const { line, disc, shape, star, glow, at } = require('../kit');
const { solid, ball, egg, block, tube } = require('./solids');

const STEEL = ['#f4f2ff', '#77749a'],
  WOOD = ['#eebb80', '#8a4f38'],
  BRASS = ['#ffe89a', '#c9772c'],
  CREAM = ['#fff8e4', '#d2b79f'];
const TEAL = ['#7fd9cc', '#2d8a8e'],
  RED = ['#ff9a6e', '#c2404a'],
  DARK = ['#8b7aa0', '#43335c'];
const shine = (d, width = 4, opacity = 0.8) => line(d, '#ffffff', width, `opacity="${opacity}"`);

const WEAPONS = {
  // A cream toy rifle with a glass dome full of light.
  blaster: () => ({
    grip: [-47, 11],
    fore: [64, 26],
    muzzle: [142, -4],
    svg:
      solid('M-122 -12Q-122 -22 -112 -22H-60V22H-96Q-122 22 -122 2Z', RED) +
      solid('M-8 18H18L12 50Q10 58 2 58H-10Q-18 58 -16 50Z', DARK, 4) +
      solid('M-74 -18Q-74 -30 -62 -30H52Q66 -30 66 -16V10Q66 24 52 24H-62Q-74 24 -74 12Z', CREAM, 8) +
      solid('M62 -16H122V10H62Z', TEAL) +
      solid('M116 -22Q116 -28 124 -28H132Q140 -28 140 -20V14Q140 22 132 22H124Q116 22 116 16Z', ['#ffd873', '#e0873a'], 5) +
      solid('M-40 -30Q-40 -58 -12 -58H20Q46 -58 46 -30Z', ['#b5f0ee', '#3c9fb8'], 7) +
      shine('M-26 -38Q-24 -50 -8 -51', 5) +
      disc(20, -42, 5, '#fff', 'opacity=".55"') +
      line('M-62 -4H50', '#ff8a62', 8),
  }),

  // Long thin rail rifle with a big scope; two rails glow.
  rail: () => ({
    grip: [-44, 12],
    fore: [62, 20],
    muzzle: [196, -6],
    svg:
      solid('M-132 -14Q-132 -24 -120 -24L-64 -16V18L-100 22Q-112 40 -124 34Q-134 28 -132 8Z', ['#a99cf0', '#4f3f9c']) +
      block(-72, -22, 126, 40, 12, ['#6f64a8', '#2c2456'], 7) +
      block(44, -18, 146, 9, 4, STEEL, 3) +
      block(44, 0, 146, 9, 4, STEEL, 3) +
      line('M54 -5H184', '#6ff0ff', 6) +
      line('M54 -5H184', '#ffffff', 2) +
      [84, 124, 164].map((x) => block(x, -22, 9, 34, 4, ['#a99cf0', '#4f3f9c'], 3)).join('') +
      block(-46, -52, 86, 24, 11, ['#8a7fd0', '#352a70'], 5) +
      egg(40, -40, 9, 15, ['#e4fdff', '#3f9fd8'], 3) +
      block(-22, -30, 10, 12, 2, DARK, 2) +
      block(14, -30, 10, 12, 2, DARK, 2) +
      solid('M-20 16H4L-2 48Q-4 54 -10 54H-20Q-28 54 -26 46Z', DARK, 4) +
      shine('M-56 -10H20', 3.4, 0.35),
  }),

  // Two wide barrels and a walnut stock.
  shotgun: () => ({
    grip: [-46, 12],
    fore: [58, 18],
    muzzle: [142, -10],
    svg:
      solid('M-136 -6Q-138 -18 -122 -20L-54 -22L-40 12L-66 20L-116 34Q-132 36 -134 22Z', WOOD, 7) +
      block(-60, -28, 56, 42, 10, ['#b6b0d4', '#5b5680'], 6) +
      block(-10, -32, 150, 22, 9, STEEL, 5) +
      block(-10, -10, 150, 22, 9, ['#d2cfe8', '#5f5c85'], 5) +
      egg(140, -21, 6, 11, '#4a3f6a', 2) +
      egg(140, 1, 6, 11, '#3a3058', 2) +
      solid('M20 -6Q20 -14 30 -14H84Q96 -14 96 -2V8Q96 20 84 20H30Q20 20 20 10Z', WOOD, 6) +
      line('M36 -8V14M50 -8V14M64 -8V14M78 -8V14', '#7a4434', 3, 'opacity=".45"') +
      ball(128, -36, 4, BRASS),
  }),

  // A fan of throwing blades in each hand.
  kunai: () => {
    const blade = (turn, x, y) =>
      at(
        `translate(${x},${y}) rotate(${turn})`,
        solid('M4 -4L14 -13Q36 -9 66 0Q36 9 14 13L4 4Z', STEEL, 3),
        line('M16 -1H56', '#ffffff', 2, 'opacity=".7"'),
        block(-26, -4, 32, 8, 3, '#c9405a', 2),
        `<circle cx="-32" cy="0" r="7" fill="none" stroke="#8a86ae" stroke-width="5"/>`,
      );
    return {
      grip: [-48, 16],
      fore: [58, 30],
      muzzle: [126, 8],
      svg: blade(-24, 62, 16) + blade(0, 66, 26) + blade(24, 62, 38),
      low: blade(-104, -8, -8) + blade(-80, 0, -12), // in the near hand
    };
  },

  // One barrel as wide as a bucket, with a crank.
  slugger: () => ({
    grip: [-44, 16],
    fore: [56, 34],
    muzzle: [140, -4],
    svg:
      solid('M-118 -10Q-118 -22 -104 -22H-58V20H-92Q-118 22 -118 6Z', ['#ffd45c', '#d9812e']) +
      block(-70, -34, 92, 60, 20, ['#ffd45c', '#d9812e'], 9) +
      solid('M14 -30L106 -36V28L14 22Z', ['#a9a6cc', '#565284'], 8) +
      block(98, -44, 40, 80, 14, ['#ffd45c', '#d9812e'], 8) +
      egg(138, -4, 10, 34, '#3a2f58', 4) +
      egg(140, -4, 6, 25, '#1f1636', 0) +
      line('M30 -33V25M52 -34V26M74 -35V27', '#4a4676', 4, 'opacity=".5"') +
      tube('M-30 -32V-52H-6', 8, STEEL) +
      ball(-4, -52, 9, RED) +
      solid('M-24 24H2L-4 50Q-6 56 -12 56H-22Q-30 56 -28 48Z', DARK, 4) +
      [-54, -8].map((x) => ball(x, -20, 4, '#fff3c0', 1)).join(''),
  }),

  // A light gun with a green flask of medicine.
  medigun: () => ({
    grip: [-40, 14],
    fore: [50, 22],
    muzzle: [132, -8],
    svg:
      block(-104, -18, 56, 30, 12, ['#ffffff', '#b9b4d6']) +
      block(-62, -26, 128, 44, 16, ['#ffffff', '#c3bfdc'], 8) +
      block(60, -18, 66, 20, 8, ['#7fe8b4', '#2a9a72'], 5) +
      block(118, -24, 14, 32, 6, BRASS, 4) +
      solid('M-18 -26Q-22 -62 6 -62H14Q42 -62 38 -26Z', ['#c8ffd8', '#3fbf7f'], 6) +
      shine('M-6 -36Q-6 -52 6 -53', 4) +
      disc(20, -38, 4, '#fff', 'opacity=".6"') +
      disc(26, -48, 2.6, '#fff', 'opacity=".6"') +
      block(0, -70, 20, 10, 4, BRASS, 3) +
      solid(
        'M-38 -6C-50 -14 -46 -24 -40 -23C-38 -22 -36 -20 -36 -18C-36 -20 -34 -22 -32 -23C-26 -24 -24 -14 -36 -5Z',
        '#3fbf7f',
        2,
      ) +
      solid('M4 16H28L22 52Q20 58 12 58H6Q-2 58 0 50Z', DARK, 4),
  }),

  // A heavy gun with a drum.
  drum: () => ({
    grip: [-52, 14],
    fore: [72, 20],
    muzzle: [170, -8],
    svg:
      solid('M-136 -16Q-136 -26 -124 -26L-66 -20V14L-110 22Q-134 24 -136 8Z', WOOD, 6) +
      block(-74, -30, 132, 48, 12, ['#8fae8a', '#3f5f55'], 8) +
      block(50, -20, 84, 26, 10, ['#c9c6e0', '#5b5880'], 5) +
      line('M64 -12H120M64 -3H120', '#4a4670', 4, 'opacity=".6"') +
      block(128, -16, 40, 16, 6, STEEL, 4) +
      block(158, -22, 12, 28, 5, BRASS, 3) +
      ball(2, 32, 33, ['#d9b25c', '#7a5230'], 8) +
      disc(2, 32, 19, '#7a5230', 'opacity=".35"') +
      [0, 60, 120, 180, 240, 300]
        .map((a) => disc(2 + Math.cos(a / 57.3) * 21, 32 + Math.sin(a / 57.3) * 21, 4, '#fff0b0', 'opacity=".85"'))
        .join('') +
      ball(2, 32, 7, BRASS, 2) +
      tube('M-40 -32Q-10 -56 24 -32', 8, STEEL) +
      shape(star(-50, -6, 10), '#fff3c0'),
  }),

  // A recurve bow: the fore hand holds it, the near hand draws the string.
  bow: ({ draw = 1 } = {}) => {
    const string = 60 - draw * 88;
    return {
      grip: [string, 6],
      fore: [84, 4],
      muzzle: [150, 4],
      svg:
        line(`M52 -118L${string} 6L52 126`, '#fff6dc', 3) +
        tube('M52 -118C76 -112 70 -78 84 -56C98 -34 98 38 84 62C70 84 76 118 52 126', 13, ['#c9f08a', '#3f8f4a'], 3) +
        block(76, -22, 17, 52, 8, WOOD, 4) +
        ball(52, -119, 8, BRASS, 2) +
        ball(52, 127, 8, BRASS, 2) +
        line(`M${string} 5H138`, '#8a5440', 6) +
        line(`M${string} 3.6H138`, '#f0c48a', 2) +
        solid('M134 -10L164 5L134 20L140 5Z', ['#c8fff0', '#2fa7a2'], 3) +
        solid(`M${string + 2} 4L${string - 12} -9H${string + 18}L${string + 32} 4L${string + 18} 18H${string - 12}Z`, RED, 2),
    };
  },

  // A staff whose star holds violet light.
  wand: () => ({
    grip: [-40, 10],
    fore: [42, 4],
    muzzle: [150, -8],
    svg:
      tube('M-118 22L112 -4', 12, ['#d9a0f0', '#5a2f8a'], 3) +
      ball(-120, 22, 10, BRASS, 3) +
      tube('M108 -4C112 -40 150 -46 168 -26M108 -4C114 32 152 30 168 10', 10, BRASS, 3) +
      disc(142, -8, 56, glow('#c08cff', 0.8)) +
      solid(star(142, -8, 34, 5, 0.52, -90), ['#fff0ff', '#9b5cff'], 5) +
      shape(star(144, -10, 15, 5, 0.52, -90), '#ffffff', 'opacity=".8"'),
  }),

  // Half watering can, half gun: it shoots seeds.
  watering: () => ({
    grip: [-52, 8],
    fore: [48, 36],
    muzzle: [146, -34],
    svg:
      tube('M-62 -18C-112 -30 -112 36 -60 28', 13, ['#ff9ab8', '#c43f78'], 3) +
      solid('M-70 -34H34Q46 -34 44 -22L36 28Q34 40 22 40H-56Q-70 40 -70 26Z', ['#ffb0c8', '#d04f86'], 9) +
      solid('M30 6L112 -46L124 -28L38 34Z', ['#ffb0c8', '#d04f86'], 5) +
      solid('M104 -58L120 -66Q142 -48 146 -16L134 -10Z', BRASS, 4) +
      egg(-18, -34, 50, 12, ['#8fd08a', '#3f8f5a'], 4) +
      [-48, -18, 12].map((x, i) => ball(x, -46 - (i % 2) * 8, 11, ['#ffe08a', '#ff7a8a', '#ffd0e4'][i], 3)).join('') +
      line('M-54 8Q-18 20 24 8', '#fff0f4', 5, 'opacity=".8"'),
  }),

  // A syringe as long as an arm.
  syringe: () => ({
    grip: [-44, 20],
    fore: [46, 24],
    muzzle: [178, -4],
    svg:
      block(-134, -22, 12, 38, 5, STEEL, 3) +
      block(-126, -8, 56, 10, 4, STEEL, 2) +
      block(-80, -34, 14, 60, 6, ['#d9a0f0', '#6a3fa8'], 3) +
      block(-70, -26, 150, 44, 14, ['#f0fff4', '#9fd8c0'], 7) +
      block(-40, -20, 112, 32, 9, ['#b6ff8a', '#3fae4a'], 5) +
      shine('M-58 -17H64', 5, 0.7) +
      line('M-20 12V2M2 12V-2M24 12V2M46 12V-2', '#2a7a4a', 3.4) +
      block(76, -16, 22, 24, 6, ['#d9a0f0', '#6a3fa8'], 4) +
      solid('M96 -9L180 -5.4V-2.6L96 1Z', STEEL, 1.6) +
      disc(12, -4, 4, '#f4ffe0', 'opacity=".8"') +
      disc(30, -8, 3, '#f4ffe0', 'opacity=".8"') +
      solid('M-26 16H-2L-8 46Q-10 52 -16 52H-24Q-32 52 -30 44Z', DARK, 4),
  }),

  // A tube on the shoulder with a rocket looking out.
  rocket: () => ({
    grip: [-26, 30],
    fore: [50, 30],
    muzzle: [164, -14],
    high: 1,
    svg:
      solid('M-150 -44L-120 -36V8L-150 16Z', ['#a9a6cc', '#565284'], 5) +
      block(-128, -36, 232, 46, 16, ['#8fc48a', '#3f7055'], 9) +
      block(-86, -40, 14, 54, 5, BRASS, 3) +
      block(58, -40, 14, 54, 5, BRASS, 3) +
      block(96, -42, 20, 58, 8, ['#a9a6cc', '#565284'], 4) +
      solid('M112 -32Q146 -34 166 -13Q146 8 112 6Z', RED, 6) +
      shine('M122 -25Q138 -24 150 -16', 4, 0.7) +
      solid('M-34 8H-10L-14 44Q-16 50 -22 50H-30Q-38 50 -36 42Z', DARK, 4) +
      block(40, 8, 18, 34, 6, DARK, 4) +
      block(-8, -62, 40, 18, 7, DARK, 4) +
      egg(33, -53, 6, 9, ['#e4fdff', '#3f9fd8'], 2) +
      shape(star(-10, -13, 13), '#fff3c0'),
  }),

  // A golden rifle with a bent magazine.
  golden: () => ({
    grip: [-46, 14],
    fore: [62, 18],
    muzzle: [158, -10],
    svg:
      solid('M-134 -18Q-134 -28 -122 -28L-66 -20V12L-112 26Q-132 28 -134 12Z', ['#ffb0d0', '#c9407a'], 6) +
      block(-74, -28, 112, 42, 12, ['#fff0a0', '#e0902e'], 8) +
      solid('M-4 12H30Q28 44 50 62L24 76Q-4 52 -4 12Z', ['#ffe08a', '#b8662a'], 5) +
      block(30, -24, 66, 34, 12, ['#ffb0d0', '#c9407a'], 6) +
      block(92, -18, 56, 14, 6, ['#fff0a0', '#e0902e'], 4) +
      block(144, -24, 14, 26, 5, ['#fff0a0', '#e0902e'], 3) +
      block(116, -38, 9, 24, 3, ['#fff0a0', '#e0902e'], 2) +
      solid('M-34 10H-12L-18 44Q-20 50 -26 50H-34Q-42 50 -40 42Z', DARK, 4) +
      shine('M-60 -18H26', 4, 0.7) +
      solid('M-34 -4C-50 -14 -46 -24 -40 -23Q-35 -22 -34 -17Q-33 -22 -28 -23C-22 -24 -18 -14 -34 -4Z', '#ff5a8a', 2),
  }),

  // A folding fan that throws the wind.
  fan: ({ spread = 1 } = {}) => {
    const leaves = 7,
      reach = 112,
      out = [];
    for (let i = 0; i < leaves; i++) {
      const a = (-58 + (116 / (leaves - 1)) * i) * spread,
        c = i % 2 ? ['#ffffff', '#a9d8e0'] : ['#c8fbff', '#4fb0c9'];
      out.push(
        at(
          `rotate(${a})`,
          solid(`M22 -4L${reach - 8} -17Q${reach + 6} 0 ${reach - 8} 17L22 4Z`, c, 3),
          line(`M0 0H${reach - 6}`, '#c98a4a', 3),
        ),
      );
    }
    return {
      grip: [-46, 30],
      fore: [58, 14],
      muzzle: [186, 4],
      svg: at(
        'translate(58,10)',
        ...out,
        ball(0, 0, 9, BRASS, 2),
        line('M0 4C-6 26 -14 34 -12 54', '#ff8a9a', 5),
        ball(-12, 56, 7, '#ff6a8a', 2),
      ),
      low: '',
    };
  },

  // A pump with a bottle of sea on top.
  soaker: () => ({
    grip: [-46, 12],
    fore: [58, 24],
    muzzle: [160, -6],
    svg:
      solid('M-118 -14Q-118 -24 -106 -24H-62V16H-94Q-118 18 -118 2Z', ['#ffb35c', '#d9502e']) +
      block(-70, -26, 134, 44, 18, ['#ffd45c', '#e0812e'], 8) +
      egg(-12, -48, 50, 28, ['#c8f6ff', '#2f8fd0'], 8) +
      shine('M-44 -54Q-34 -66 -12 -67', 5) +
      line('M-56 -44Q-34 -52 -12 -45T32 -46', '#eaffff', 4, 'opacity=".75"') +
      block(56, -20, 62, 28, 10, ['#ffb35c', '#d9502e'], 6) +
      line('M70 -16V4M84 -16V4M98 -16V4', '#a83a26', 4, 'opacity=".55"') +
      block(114, -14, 34, 16, 6, ['#8fe6ff', '#2f76d2'], 4) +
      block(142, -22, 18, 32, 7, ['#ffd45c', '#e0812e'], 4) +
      solid('M-24 16H2L-4 48Q-6 54 -12 54H-22Q-30 54 -28 46Z', ['#8fe6ff', '#2f76d2'], 4),
  }),
};

module.exports = { WEAPONS };
