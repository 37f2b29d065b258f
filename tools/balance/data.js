// Reads the packaged documents that an account's growth is made of.
'use strict';
const fs = require('fs'),
  path = require('path');
const ROOT = path.join(__dirname, '../../content/data');
const read = file => JSON.parse(fs.readFileSync(path.join(ROOT, file), 'utf8'));
const by_id = list => Object.fromEntries(list.map(entry => [entry.id, entry]));

function load() {
  const stages = read('core/stages.json');
  return {
    heroes: by_id(read('core/heroes.json').heroes),
    weapons: by_id(read('core/weapons.json').weapons),
    skills: by_id(read('core/skills.json').skills),
    tiers: by_id(read('core/card_tiers.json').tiers),
    skill_table: read('skill_balance_v0821.json'),
    stages: stages.stages,
    floors: stages.difficulty_floors,
    combat: read('combat.json'),
    monster_sets: read('monster_sets.json'),
    bosses: read('bosses.json'),
    rewards: read('rewards.json'),
    monster_cards: read('monster_cards.json'),
    gear: read('gear.json'),
    gear_sets: read('gear_sets.json'),
    talents: read('talents.json').nodes,
    collections: read('collections.json'),
    collection_sets: read('collection_sets.json'),
    gacha: read('gacha.json'),
    farm: read('farm.json'),
  };
}

module.exports = { load, read };
