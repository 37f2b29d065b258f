// The stats of heroes as src/game/rules/stat_table.cpp lists them, for the rules about documents.
'use strict';
const fs = require('fs');
const path = require('path');

const TABLE = path.join(__dirname, '../src/game/rules/stat_table.cpp');
// stat, id, unit, items, start, gear, listed, words in runs
const ROW = /^ *\{\w+, +"(\w+)", +(\w+), +\w+, +[\w.]+, +(true|false), +\w+, +"([^"]+)"/gm;

const stats = Object.fromEntries(
  [...fs.readFileSync(TABLE, 'utf8').matchAll(ROW)].map(([, id, unit, gear, words]) => [id, { unit, gear: gear === 'true', words }]),
);
if (!stats.max_hp) throw new Error(`${TABLE} has no rows that tools/stats.js can read`);

// What can be done to a stat: "flat" adds to it, "percent" scales it.
const ways = { NUMBER: ['flat', 'percent'], PERCENT: ['flat'], COUNT: ['flat'], HP_A_SECOND: ['flat'], RESULT: [] };
const takes = (id, operation) => (ways[stats[id]?.unit] || []).includes(operation);

module.exports = { stats, takes };
