#!/usr/bin/env node
// A Value that has no such key answers "nothing", without a word: `state["dayly"]["kills"]` is 0 for ever. So every key that code
// reads must be written somewhere, too: by other code, by a recipe, or in a document of the content. What only others write, or
// what content may say though none does today, stands in the lists below.
// The other way round, "spede" in a document would change nothing, without a word either.
'use strict';
const fs = require('fs');
const path = require('path');
const documents = require('./documents');

const OF_OTHER_CONTENT = `sprite grounded_rig walk_sheet walk_fps regions sheets field_full_reach field_reach_strip_x erase
  skill_tier_effects base_attribute_multipliers stat_gains button_art bonus_text stat_labels percent_stats
  slot_type weapon_category_id compatible_weapon_category_ids item_ids`;
const OF_OTHER_SERVERS = 'hide_title boss_seconds boss_tries_per_day terms_url privacy_url material_count';
const OF_BROWSERS = 'rtt';
const KEYS_ARE_IDS = /^(localization|skill_|gear_sets|rewards|sounds)/;

const files = (folder, kinds) => fs.readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
  const file = path.join(folder, entry.name);
  return entry.isDirectory() ? files(file, kinds) : kinds.test(entry.name) ? [file] : [];
});
const read = (file) => fs.readFileSync(file, 'utf8').replace(/(^|\s)\/\/.*$/gm, '');  // without its comments

const written = new Set([OF_OTHER_CONTENT, OF_OTHER_SERVERS, OF_BROWSERS].join(' ').split(/\s+/));
const note = (value) => {
  if (value && typeof value === 'object') for (const [key, part] of Object.entries(value)) written.add(key), note(part);
  else if (typeof value === 'string') written.add(value);
};
for (const name of documents.names()) note(documents.load(name));
for (const file of files('src', /\.json$/)) note(JSON.parse(fs.readFileSync(file, 'utf8')));
for (const file of [...files('content', /\.js$/), ...files('page', /\.js$/)])
  for (const [word] of read(file).matchAll(/[a-z_]\w*/g)) written.add(word);

const READS = /\[("(?:\\.|[^"\\])*")\]/g, SQL = /\b(SELECT|INSERT|CREATE|UPDATE|PRAGMA)\b/;
const asked = new Map();
for (const file of files('src', /\.(h|cpp)$/)) {
  const text = read(file);
  for (const [, key] of text.matchAll(READS)) if (/^"\w+"$/.test(key)) asked.set(JSON.parse(key), file);
  for (const [, words] of text.replace(READS, '').matchAll(/"((?:\\.|[^"\\\n])*)"/g)) {
    written.add(words);
    if (SQL.test(words)) for (const [column] of words.matchAll(/\w+/g)) written.add(column);
  }
}

for (const [key, file] of asked) {
  if (written.has(key)) continue;
  console.error(`${file} reads "${key}", and nobody writes that`);
  process.exitCode = 1;
}

// ---- what documents say, and nobody reads ----

const known = new Set();
for (const file of files('src', /\.(h|cpp)$/)) for (const [, words] of read(file).matchAll(/"((?:\\.|[^"\\\n])*)"/g)) known.add(words);
for (const file of [...files('tools', /\.js$/), ...files('content', /\.js$/)]) for (const [word] of read(file).matchAll(/[A-Za-z_]\w*/g)) known.add(word);
const note_values = (value) => {                 // a key can be an id that another document says
  if (value && typeof value === 'object') Object.values(value).forEach(note_values);
  else known.add(value);
};
for (const name of documents.names()) note_values(documents.load(name));

const unread = (value, found = new Set()) => {
  if (!value || typeof value !== 'object') return found;
  for (const [key, part] of Object.entries(value)) {
    if (!Array.isArray(value) && !known.has(key)) found.add(key);
    unread(part, found);
  }
  return found;
};
for (const name of documents.names().filter((name) => !KEYS_ARE_IDS.test(name)))
  for (const key of unread(documents.load(name))) {
    console.error(`content/data/${name} says "${key}", and nobody reads that`);
    process.exitCode = 1;
  }
