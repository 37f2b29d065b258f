// Where the two highest cards of the heroes are set: landscapes in the words of scenery/views.js. `light` is what falls on whoever
// stands there, `shade` the colour of what it does not reach.
'use strict';
const { at, entry, tint } = require('../kit');
const { view } = require('../scenery/views');
const { lantern, prop, tinted, tree } = require('../scenery/props');

const TREES = 'deciduous-tree', FIRS = 'evergreen-tree';
const row = (kind, xs, y, size, edit) => xs.map((x, i) => tree(kind, x, y + (i % 2) * 14, size * (1 - (i % 3) * 0.1), 0.04, { edit })).join('');
const lamps = (places) => places.map(([x, y]) => lantern(x, y, 0, 20)).join('');
const PINK = tint(335, { width: 60, lift: 0.18, sat: 1.2 });

// What is seen of a landscape lies between x 440 and 840.
const PLACES = {
  dunes: {
    sky: ['#146a94', '#4fb8c8', '#ffe6ac'],
    sun: [770, 150, 44],
    clouds: [[500, 230, 34]],
    far: ['buttes', '#ffb070', '#b05a5c'],
    ground: ['#ffc878', '#e08a50/.4', '#8a4250'],
    things: () => [[486, 150], [800, 120]].map(([x, size]) => prop('cactus', x, 520, size)).join(''),
    light: '#ffe08a',
    shade: '#5a2060',
  },
  battlefield: {
    sky: ['#2a1c60', '#a03a68', '#ff8a50', '#ffd88a'],
    sun: [640, 330, 70, '#fff0b0'],
    far: ['town', '#7a3468', '#4a2458'],
    windows: 0.06,
    ground: ['#d8744c', '#7a3450/.4', '#32183c'],
    light: '#ffb45c',
    shade: '#4a0f4c',
  },
  dusk: {
    sky: ['#24145a', '#74308a', '#e0507a', '#ffa868'],
    sun: [640, 400, 50, '#ffd090'],
    stars: 60,
    far: ['hills', '#9a3f80', '#52246a'],
    ground: ['#9a4070', '#522460/.4', '#241044'],
    things: () => row(FIRS, [470, 830], 500, 220, tinted(0.8, 0.5, 0.8)),
    light: '#ffa860',
    shade: '#340c58',
  },
  storm: {
    sky: ['#080a34', '#1c2074', '#4440c0', '#8a84f4'],
    clouds: [[470, 90, 56], [640, 50, 66], [820, 110, 56], [770, 230, 34]],
    cloud: '#4646a4',
    cloudShade: '#080a34',
    stars: 50,
    far: ['crowns', '#3a3f98', '#24287a'],
    ground: ['#4444a4', '#262670/.4', '#0e0e38'],
    light: '#9fdcff',
    shade: '#0a0844',
  },
  blossoms: {
    sky: ['#5fa8ec', '#b8d8f8', '#ffe4ec'],
    sun: [790, 100, 40],
    clouds: [[500, 150, 36]],
    far: ['hills', '#f4b8d0', '#c0d0a0'],
    ground: ['#dcec9c', '#94cc6c/.4', '#3f8f58'],
    grass: ['#4d9f55', '#cfe97f'],
    things: () => row(TREES, [450, 840], 520, 300, PINK),
    light: '#fff2d0',
    shade: '#7a3080',
  },
  lanterns: {
    sky: ['#140e4c', '#44247c', '#a8407c', '#ff8a64'],
    moon: [790, 110, 40],
    stars: 110,
    far: ['town', '#5a3480', '#341e64'],
    windows: 0.5,
    ground: ['#9a5080', '#522c70/.4', '#241450'],
    things: () => lamps([[470, 330], [520, 410], [770, 400], [815, 320]]),
    light: '#ffa860',
    shade: '#240c58',
  },
  sea: {
    sky: ['#1a7ad0', '#5fc8f4', '#dcfbf4'],
    sun: [790, 110, 42],
    clouds: [[500, 220, 40], [760, 310, 30]],
    far: ['hills', '#6fd4d0', '#3098c0'],
    ground: ['#7fece8', '#209cd0/.35', '#10508c'],
    beams: false,
    light: '#e8fff0',
    shade: '#0c3080',
  },
  stormsea: {
    sky: ['#0a1448', '#20388c', '#4488c8', '#9ae4ec'],
    moon: [790, 110, 46],
    stars: 90,
    clouds: [[480, 150, 46], [820, 250, 40]],
    cloud: '#4f70b8',
    cloudShade: '#0a1448',
    far: ['hills', '#3864b4', '#1c3c80'],
    ground: ['#54b8d8', '#1c4ca0/.35', '#0a1c58'],
    light: '#9cf0ff',
    shade: '#081050',
  },
  rooftops: {
    sky: ['#0c1050', '#2a3a9c', '#7a6ad0', '#f0a0c8'],
    moon: [700, 190, 84],
    stars: 120,
    far: ['town', '#4a50a8', '#2a2c74'],
    windows: 0.5,
    ground: ['#6a6ac0', '#34347c/.4', '#141444'],
    light: '#b8d0ff',
    shade: '#0c0a4c',
  },
  redmoon: {
    sky: ['#1c0830', '#5a1048', '#c0284c', '#ff7a5c'],
    sun: [690, 190, 90, '#ff8a70'],
    stars: 60,
    far: ['crowns', '#6a1c50', '#3a0f3c'],
    ground: ['#8a2850', '#44143c/.4', '#180824'],
    beams: false,
    light: '#ff9a7c',
    shade: '#28043c',
  },
  void: {
    sky: ['#0a0628', '#2c1468', '#7a2ca8', '#e060c0'],
    stars: 190,
    far: ['buttes', '#5a2c98', '#2c1460'],
    ground: ['#8a44c0', '#3c1c78/.4', '#100834'],
    light: '#d8a0ff',
    shade: '#140444',
  },
  forest: {
    sky: ['#1f8a80', '#8ad89c', '#f4fcc0'],
    sun: [760, 130, 50],
    far: ['crowns', '#a8dc8c', '#58ac70'],
    ground: ['#c4e884', '#5cac58/.4', '#1c5c4c'],
    grass: ['#3f8f4c', '#c4e474'],
    things: () => row(FIRS, [450, 830, 560], 510, 290),
    light: '#fbffb0',
    shade: '#0c3c58',
  },
  aurora: {
    sky: ['#061c3c', '#0c5c6c', '#2cc09c', '#b8ffc8'],
    stars: 140,
    far: ['crowns', '#1f7c7c', '#104c5c'],
    ground: ['#3c9c8c', '#145460/.4', '#062430'],
    things: () => row(FIRS, [440, 845], 510, 290, tinted(0.4, 0.7, 0.8)),
    light: '#b0ffd0',
    shade: '#04203c',
  },
  heaven: {
    sky: ['#1c62d0', '#68b0f8', '#ffe2a8'],
    sun: [640, 230, 60, '#fff6c8'],
    clouds: [[480, 330, 56], [800, 300, 60], [600, 400, 70], [740, 420, 70], [470, 450, 60]],
    far: ['hills', '#d8ecfc', '#a8ccf0'],
    ground: ['#ffffff', '#c8e0fc/.4', '#7aa4e0'],
    light: '#fff4c0',
    shade: '#4450a8',
  },
  flypast: {
    sky: ['#0e5a86', '#2fa8a8', '#ffd878', '#ff9a5c'],
    sun: [640, 380, 90, '#fff2b0'],
    clouds: [[470, 390, 46], [815, 400, 40]],
    cloud: '#ffe6b8',
    cloudShade: '#d8705c',
    far: ['hills', '#e08a60', '#94486a'],
    ground: ['#d87858', '#7a3860/.4', '#2c1448'],
    light: '#ffdc8c',
    shade: '#34205c',
  },
  poison: {
    sky: ['#14203c', '#245c50', '#7cc044', '#f0ff90'],
    moon: [780, 120, 42],
    stars: 40,
    far: ['hills', '#4c8c48', '#245040'],
    ground: ['#8cc048', '#347044/.4', '#102c34'],
    things: () => row(TREES, [450, 845], 510, 250, tinted(0.5, 0.6, 0.6)),
    light: '#d8ff70',
    shade: '#0c1c44',
  },
  parade: {
    sky: ['#2c94ec', '#8cd4fc', '#fff0f4'],
    clouds: [[480, 150, 44], [800, 210, 40]],
    far: ['town', '#ff9cbc', '#b05cb0'],
    windows: 0.3,
    ground: ['#ffd0c0', '#f08ca0/.4', '#94407c'],
    light: '#fff0b0',
    shade: '#6c2480',
  },
  volcano: {
    sky: ['#240c24', '#741c2c', '#e8502c', '#ffc05c'],
    far: ['buttes', '#8c2c34', '#481428'],
    ground: ['#ff8c3c', '#8c2430/.35', '#28081c'],
    light: '#ffa444',
    shade: '#34042c',
  },
};

// A place in the units of a card, its horizon behind the shoulders.
const SCALE = 0.56, HORIZON = 236;
const placeOf = (name) => entry(PLACES, name, 'content/art/cards/places.js');
const place = (name) => at(`translate(${118 - 640 * SCALE} ${HORIZON - 430 * SCALE}) scale(${SCALE})`, view(placeOf(name)));

module.exports = { placeOf, place };
