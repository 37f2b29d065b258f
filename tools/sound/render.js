// Renders one sound into the cache.
const fs = require('fs');
const path = require('path');
const effects = require('./effects');
const music = require('./music');

const KINDS = { effect: effects.render, score: music.renderScore, place: music.renderPlace };

/** Writes a file whole or not at all; other bakers may be reading the same cache. */
function put(file, data) {
  fs.mkdirSync(path.dirname(file), { recursive: true });
  const draft = `${file}.${process.pid}.part`;
  fs.writeFileSync(draft, data);
  fs.renameSync(draft, file);
}

const render = ({ kind, order, target }) => put(target, KINDS[kind](order));

module.exports = { put, render };
