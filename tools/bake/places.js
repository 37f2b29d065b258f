#!/usr/bin/env node
// Writes the numbers that follow from the art into the data: where each hero's belt and muzzle lie in the field picture
// and the eyes in the standing one, and the bunker's places in every map profile. Run it after changing a pose, a weapon
// or the bunker.
'use strict';
const fs = require('fs');
const path = require('path');
const { CAST, hero } = require('../../content/art/heroes/figure');
const { FIELD, FIELD_SCALE, FULL, SEAT, fraction } = require('../../content/art/heroes/frames');
const { parapetOutline } = require('../../content/art/stages/stone');
const places = require('../../content/art/stages/places.json');

const DATA = path.resolve(__dirname, '../../content/data');

const heroVisual = (id) => {
  const file = `heroes/${id}.png`,
    width = Math.round(FIELD.view[2] * FIELD_SCALE),
    seat = fraction(FIELD, SEAT),
    muzzle = fraction(FIELD, hero(id, { view: 'aim' }).muzzle);
  const bounds = [0, 0, ...FIELD.size];
  return {
    file,
    field_file: file,
    bounds,
    field_bounds: bounds,
    width,
    field_width: width,
    seat_anchor: seat,
    field_seat_anchor: seat,
    muzzle_anchor: muzzle,
    field_muzzle_anchor: muzzle,
  };
};

// The eyes of a standing hero, [x, y, width, height] in pixels of the picture: what blinks.
const eyesOf = (id) =>
  hero(id).eyes.map(([x, y]) => {
    const scale = FULL.size[0] / FULL.view[2], size = [56, 46]; // with their lashes
    return [x - FULL.view[0] - size[0] / 2, y - FULL.view[1] - size[1] / 2, ...size].map((v) => Math.round(v * scale));
  });
const shares = (box) => box.map((v, i) => Math.round((v / FULL.size[i % 2]) * 1e4) / 1e4);

const PLACED = ['canvas_size', 'hero_socket', 'bunker_hit', 'enemy_spawn', 'enemy_stop'];

function withPlaces(profile) {
  for (const key of PLACED) profile[key] = places[key];
  profile.parapet_outline = parapetOutline();
  profile.layout.hero.position = places.hero_socket;
  return profile;
}

// The documents as they should be, by file name.
function documents() {
  const read = (name) => JSON.parse(fs.readFileSync(path.join(DATA, name), 'utf8'));
  const scene = read('scene_art.json'), idle = read('crew_idle.json');
  const heroes = Object.keys(CAST), each = (tell) => Object.fromEntries(heroes.map((id) => [id, tell(id)]));
  scene.hero_visuals = each((id) => ({ ...scene.hero_visuals[id], ...heroVisual(id) })); // their colours are chosen by hand
  for (const profile of Object.values(scene.map_profiles || {})) withPlaces(profile);
  const all = {
    'scene_art.json': scene,
    'crew_idle.json': each((id) => ({ ...idle[id], eyes: eyesOf(id).map(shares), blink: true })),
    'crew_idle_v0842.json': each(eyesOf),
  };
  for (const name of fs.readdirSync(path.join(DATA, 'published_maps'))) {
    const map = read(`published_maps/${name}`);
    withPlaces(map.profile);
    all[`published_maps/${name}`] = map;
  }
  return all;
}

// Whatever fits stays on one line.
function write(value, indent = '') {
  const short = JSON.stringify(value, null, 1)
    .replace(/\n\s*/g, ' ')
    .replace(/([[{]) /g, '$1')
    .replace(/ ([\]}])/g, '$1');
  if (typeof value !== 'object' || value === null || (indent && short.length + indent.length < 132)) return short;
  const deeper = indent + '  ',
    list = Array.isArray(value);
  const lines = list
    ? value.map((v) => write(v, deeper))
    : Object.entries(value).map(([k, v]) => `${JSON.stringify(k)}: ${write(v, deeper)}`);
  return `${list ? '[' : '{'}\n${deeper}${lines.join(`,\n${deeper}`)}\n${indent}${list ? ']' : '}'}`;
}

if (require.main === module) {
  for (const [name, document] of Object.entries(documents())) fs.writeFileSync(path.join(DATA, name), write(document) + '\n');
}

module.exports = { documents, write, DATA };
