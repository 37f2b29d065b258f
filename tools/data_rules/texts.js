// The Thai catalogue. A pattern is filled after it was translated, so its places must stay, and in the same order.
// Of two entries with one English text only the last would count, so each text stands there once.
'use strict';
const fs = require('fs');
const path = require('path');
const { stats } = require('../stats');

const CATALOGUE = path.join(__dirname, '../../content/data/localization/th.json');
const places = text => text.match(/%(?:[-+0]*\d*(?:\.\d+)?[sdf%])/g) || [];
const named = text => (text.toLowerCase().match(/\{[\w/]+\}%?/g) || []).sort(); // in any order
const SHOWN = [
  'display_name',
  'summary',
  'name',
  'short',
  'full_name',
  'material_name',
  'label',
  'description',
  'story',
  'title',
  'subtitle',
  'text',
];
const DOCUMENTS = [
  'core/heroes.json',
  'core/weapons.json',
  'core/skills.json',
  'core/card_tiers.json',
  'core/stages.json',
  'bosses.json',
  'monster_cards.json',
  'boss_parts.json',
  'run_economy.json',
  'perks.json',
  'field_cards.json',
  'inventory_items.json',
  'market_materials.json',
  'shop.json',
  'gear_sets.json',
  'talents.json',
  'farm.json',
  'guild_talents.json',
  'lore.json',
];

module.exports = function texts(load, fail) {
  const thai = load('localization/th.json').messages,
    heroes = load('core/heroes.json').heroes.map(hero => hero.display_name);

  for (const [english, text] of Object.entries(thai)) {
    if (typeof text !== 'string' || !text.trim()) fail(`th: nothing stands for "${english}"`);
    else if (String(places(english)) !== String(places(text)) || String(named(english)) !== String(named(text))) fail(`th: "${english}" and "${text}" have different places to fill`);
    else if (english.split('\n').length !== text.split('\n').length) fail(`th: "${english}" has another number of lines in Thai`);
  }
  const seen = new Set();
  for (const line of fs.readFileSync(CATALOGUE, 'utf8').split('\n')) {
    const key = (line.match(/^\s*("(?:\\.|[^"\\])*")\s*:\s*"/) || [])[1];
    if (key && seen.has(key)) fail(`th: ${key} stands there twice`);
    seen.add(key);
  }

  // Heroes keep their names; everything else that a document shows is translated.
  function walk(value, where) {
    if (!value || typeof value !== 'object') return;
    for (const [key, part] of Object.entries(value)) {
      if (typeof part !== 'string') walk(part, where);
      else if (SHOWN.includes(key) && !(part in thai) && !heroes.includes(part)) fail(`${where}: localization/th.json has no Thai for "${part}"`);
    }
  }
  for (const file of DOCUMENTS) walk(load(file), file);
  for (const text of [...Object.values(stats).map(stat => stat.words), ...Object.values(load('boss_parts.json').part_names)])
    if (!(text in thai)) fail(`localization/th.json has no Thai for "${text}", the name of a stat in runs or of a boss's part`);
};
