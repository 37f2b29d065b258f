// How the light of a stage falls on its monsters: the two colours of the toy light, a thin edge of dusk that keeps them off the
// ground, and a long soft shadow, away from the sun or moon at the upper right.
'use strict';
const { DAY, channels, define, round, through, at, oval, blur } = require('../kit');

// A drawing with the toy light of another place.
function lit(svg, light) {
  const there = { ...DAY, ...light },
    flood = (colour, opacity) => `flood-color="${colour}" flood-opacity="${opacity}"`;
  return svg
    .replaceAll(flood(DAY.light, DAY.lightness), flood(there.light, there.lightness))
    .replaceAll(flood(DAY.shade, DAY.shadiness), flood(there.shade, there.shadiness));
}

const filter = (kind, words, body) =>
  define(kind, JSON.stringify(words), (id) =>
    `<filter id="${id}" x="-20%" y="-20%" width="140%" height="140%" color-interpolation-filters="sRGB">${body}</filter>`);

// What is solid in a figure, without its glows.
const SOLID = '<feComponentTransfer in="SourceAlpha"><feFuncA type="linear" slope="6" intercept="-4.4"/></feComponentTransfer>';
const flood = (colour, opacity) =>
  `<feFlood flood-color="${colour}" flood-opacity="${opacity}"/><feComposite in2="m" operator="in" result="r"/>`;

// A bright edge toward the light, on the outline alone: by it one tells each from the next where they stand in a crowd.
const gleam = (colour, width) =>
  SOLID.replace('>', ' result="s">') +
  `<feOffset dx="${round(-1.3 * width)}" dy="${round(1.5 * width)}"/><feGaussianBlur stdDeviation="${round(0.5 * width)}" result="o"/>` +
  `<feComposite in="s" in2="o" operator="out" result="m"/>${flood(colour, 0.95)}<feComposite in="r" in2="f" operator="atop" result="g"/>`;

// The figure in the stage's tinge, with a dark edge around it. width: of the edges, in units.
function standing(svg, { shadow, tinge, light }, width) {
  const [r, g, b] = channels(tinge).map((v) => round(v / 255)),
    { light: bright } = { ...DAY, ...light };
  return through(
    filter('ed', [shadow, tinge, bright, width],
      SOLID + `<feGaussianBlur stdDeviation="${width}"/><feComponentTransfer result="m"><feFuncA type="linear" slope="2.6"/></feComponentTransfer>` +
        flood(shadow, 0.62).replace('"r"', '"e"') +
        `<feColorMatrix in="SourceGraphic" values="${r} 0 0 0 0 0 ${g} 0 0 0 0 0 ${b} 0 0 0 0 0 1 0" result="f"/>` +
        gleam(bright, width) +
        '<feMerge><feMergeNode in="e"/><feMergeNode in="g"/></feMerge>'),
    svg);
}

// What it leaves on the ground: a dark spot between its feet and the long shadow. What flies has only the spot.
function underfoot(svg, { shadow, dim }, wide, flies, pose) {
  const spot = oval(pose.dx || 0, 0, round(wide * 0.36), round(wide * 0.07), shadow,
    `opacity="${round((dim + 0.1) * (pose.fade ?? 1))}" filter="${blur(flies ? 0.9 : 0.7)}"`);
  if (flies) return spot;
  const long = through(filter('sh', [shadow, dim], SOLID + '<feGaussianBlur stdDeviation=".9" result="m"/>' + flood(shadow, dim)),
    at('matrix(1 0 .62 -.34 0 0)', svg));
  return (pose.rot || pose.spin ? '' : spot) + long;
}

module.exports = { lit, standing, underfoot };
