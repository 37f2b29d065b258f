// Colours as the art recipes use them: mixing, lightness, ramps, and moving a picture's main hue.
// Everything takes and gives "#rrggbb" texts.
'use strict';

const clamp = (v, low, high) => Math.max(low, Math.min(high, v));
const HEX = /#[0-9a-fA-F]{6}\b|#[0-9a-fA-F]{3}\b/g;

function channels(colour) {
  let c = colour.slice(1);
  if (c.length === 3) c = [...c].map((x) => x + x).join('');
  return [0, 2, 4].map((i) => parseInt(c.slice(i, i + 2), 16));
}

const toHex = (rgb) => '#' + rgb.map((v) => clamp(Math.round(v), 0, 255).toString(16).padStart(2, '0')).join('');

function mix(a, b, share) {
  const x = channels(a),
    y = channels(b);
  return toHex(x.map((v, i) => v + (y[i] - v) * share));
}

// Shade falls into plum and light into honey, never into grey.
const dark = (colour, share = 0.35) => mix(colour, '#2a1440', share);
const light = (colour, share = 0.25) => mix(colour, '#ffe9bd', share);

function lightness(colour) {
  const [r, g, b] = channels(colour);
  return (0.299 * r + 0.587 * g + 0.114 * b) / 255;
}

// A ramp turns 0..1 into a colour between evenly spaced stops.
function ramp(stops) {
  return (t) => {
    const k = clamp(t, 0, 1) * (stops.length - 1);
    const i = Math.min(stops.length - 2, Math.floor(k));
    return mix(stops[i], stops[i + 1], k - i);
  };
}

function toHsl(colour) {
  const [r, g, b] = channels(colour).map((v) => v / 255);
  const high = Math.max(r, g, b),
    low = Math.min(r, g, b),
    l = (high + low) / 2,
    d = high - low;
  if (!d) return [0, 0, l];
  const hue = high === r ? ((g - b) / d + 6) % 6 : high === g ? (b - r) / d + 2 : (r - g) / d + 4;
  return [hue * 60, d / (1 - Math.abs(2 * l - 1)), l];
}

function fromHsl([hue, saturation, l]) {
  const h = ((hue % 360) + 360) % 360,
    s = clamp(saturation, 0, 1),
    bright = clamp(l, 0, 1);
  const c = (1 - Math.abs(2 * bright - 1)) * s,
    x = c * (1 - Math.abs(((h / 60) % 2) - 1)),
    m = bright - c / 2;
  const rgb = [
    [c, x, 0],
    [x, c, 0],
    [0, c, x],
    [0, x, c],
    [x, 0, c],
    [c, 0, x],
  ][Math.floor(h / 60) % 6];
  return toHex(rgb.map((v) => (v + m) * 255));
}

const PAINTED = /(fill|stop-color|flood-color|stroke)="(#[0-9A-Fa-f]{6})"/g;

// The hue that most of a picture wears, greys left out.
function mainHue(svg) {
  const bins = Array(36).fill(0);
  for (const m of svg.matchAll(PAINTED)) {
    const [h, s, l] = toHsl(m[2]);
    if (s > 0.2 && l > 0.12 && l < 0.95) bins[Math.floor(h / 10) % 36] += s;
  }
  const sum = (i) => bins[i] + bins[(i + 1) % 36] + bins[(i + 35) % 36];
  return bins.reduce((best, _, i) => (sum(i) > sum(best) ? i : best), 0) * 10 + 5;
}

// Gives a function that moves the main hue of a picture to another one. Greys and trims of other hues stay.
// o: from (hue to move), width (how far from it still counts), keep (share of the spread), sat, light, lift.
function tint(hue, o = {}) {
  const width = o.width || 70,
    keep = o.keep ?? 0.45,
    sat = o.sat ?? 1;
  return (svg) => {
    const base = o.from ?? mainHue(svg);
    const move = (colour) => {
      const [h, s, l] = toHsl(colour);
      const away = ((h - base + 540) % 360) - 180;
      if (s < 0.08 || Math.abs(away) > width) return colour;
      return fromHsl([hue + away * keep, s * sat, l + (o.light || 0) * (1 - Math.abs(2 * l - 1)) + (o.lift || 0)]);
    };
    // The set's soft inner shades are colours too, written as a matrix.
    const matrix = /values="0 0 0 0 ([\d.]+) 0 0 0 0 ([\d.]+) 0 0 0 0 ([\d.]+) 0 0 0 ([\d.]+) 0"/g;
    return svg
      .replace(PAINTED, (all, key, colour) => `${key}="${move(colour)}"`)
      .replace(matrix, (all, r, g, b, a) => {
        const moved = channels(move(toHex([r, g, b].map((v) => v * 255)))).map((v) => (v / 255).toFixed(3));
        return `values="0 0 0 0 ${moved.join(' 0 0 0 0 ')} 0 0 0 ${a} 0"`;
      });
  };
}

module.exports = { HEX, channels, toHex, mix, dark, light, lightness, ramp, toHsl, fromHsl, mainHue, tint };
