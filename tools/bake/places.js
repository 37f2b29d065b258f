#!/usr/bin/env node
// Writes the numbers that follow from the art into the data: the bunker's places in every map profile. Run it after
// changing the bunker.
'use strict';
const fs = require('fs');
const path = require('path');
const { MAPS } = require('../../content/art/stages/pictures');
const { parapetOutline } = require('../../content/art/stages/stone');
const places = require('../../content/art/stages/places.json');

const DATA = path.resolve(__dirname, '../../content/data');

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
  const all = {};
  // Only those that are drawn here: on a map with a picture of its own, everything stands where its author has put it.
  for (const id of Object.keys(MAPS)) {
    const map = read(`published_maps/${id}.json`);
    withPlaces(map.profile);
    all[`published_maps/${id}.json`] = map;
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
