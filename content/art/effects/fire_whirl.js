// The whirl of fire that the queen of the gate sends against the wall: flames wind upward around a glowing core and leap
// from its rim.
'use strict';
const { TURN, chance, disc, linear, round, shape } = require('../kit');
const { flame, halo, sequence } = require('./particles');
const { funnel } = require('./weather');

const LAYERS = [['#f2542e', 1], ['#ff9a2e', 0.74], ['#ffd45c', 0.46], ['#fffbd8', 0.2]]; // each thinner than the one beneath
const CORE = linear(0, 0, 1, 0, '#d8343c', '#f8762e/.3', '#ffb03a/.64', '#e84a30');
const STRANDS = 4, TURNS = 1.5;

// Where strands cross the near side, as shares of the height: from the left edge up to the right one.
function crossings(t) {
  const all = [];
  for (let i = -STRANDS; i < 2 * STRANDS; i++) {
    const from = (i / STRANDS + t) / TURNS, to = from + 0.5 / TURNS;
    if (to > 0.06 && from < 0.98) all.push([from, to]);
  }
  return all;
}

// One of them: thick in its middle, and thin where the whirl begins and ends.
function strand(band, [from, to], [colour, share]) {
  const first = Math.max(0, from), last = Math.min(1, to), upper = [], lower = [];
  for (let i = 0; i <= 12; i++) {
    const k = first + ((last - first) * i) / 12, { x, y, rx } = band(k), a = ((k - from) / (to - from)) * Math.PI;
    const thick = Math.sin(a) * (7 + 14 * k) * share * Math.min(1, 0.3 + k * 5, (1 - k) * 5), on = [x - Math.cos(a) * rx * 1.08, y + Math.sin(a) * rx * 0.2];
    upper.push([on[0], on[1] - thick * 1.2]);
    lower.unshift([on[0], on[1] + thick * 0.8]);
  }
  return shape(`M${[...upper, ...lower].map((p) => p.map(round).join(' ')).join('L')}Z`, colour);
}

// Flames in a ring around (x, y) that turn with it; those of its near or its far side.
function ringOf(t, n, near, [x, y], wide, high) {
  const places = Array.from({ length: n }, (_, i) => ((i + t) / n) * TURN).filter((a) => Math.sin(a) > 0 === near);
  return places.sort((a, b) => Math.sin(a) - Math.sin(b))
    .map((a) => flame(x + Math.cos(a) * wide, y + Math.sin(a) * wide * 0.2, high * (1 + 0.2 * Math.sin(a * 3)), high * 0.24 * Math.sin(a))).join('');
}

function sparks(t, band) {
  const r = chance(31);
  return Array.from({ length: 12 }, () => {
    const k = (t + r()) % 1, { x, y, rx } = band(k), a = (r() + k) * TURN;
    return disc(x + Math.cos(a) * rx * 1.4, y - 14, r(2, 4.4) * (1 - k * 0.6), '#ffd45c', `opacity="${round(1 - k * k)}"`);
  }).join('');
}

function whirl(t) {
  const { band, hull } = funnel(t, { height: 136, foot: 17, top: 64, lean: 8, colours: ['#f2542e', '#ff9a2e', '#ffd45c'], body: CORE });
  const rim = [band(1).x, band(1).y + 12], foot = [band(0).x, band(0).y + 4], near = crossings(t);
  return halo(0, -92, 100, '#ff8a2e', 0.6) + ringOf(t, 13, false, rim, 56, 64) + ringOf(t, 9, false, foot, 40, 30) + hull +
    LAYERS.map((layer) => near.map((one) => strand(band, one, layer)).join('')).join('') +
    ringOf(t, 13, true, rim, 62, 40) + ringOf(t, 9, true, foot, 42, 32) + sparks(t, band);
}

const pictures = sequence('assets/vfx/gate_fire/whirl_%02d.png', 16, [-116, -222, 232, 232], whirl, { scale: 1.55 })
  .map((frame) => ({ ...frame, encode: { quality: 80, alpha: 80 } }));
module.exports = { pictures };
