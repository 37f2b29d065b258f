// Reads the packaged documents that the balance report is made of, indexed the way the fight needs them.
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
    mission: read('mission_challenges.json'),
    monster_sets: read('monster_sets.json'),
    economy: read('run_economy.json'),
    field_cards: read('field_cards.json'),
    socket: read(`published_maps/${stages.stages[0].map_id}.json`).profile.hero_socket,
    bosses: read('bosses.json'),
    boss_hunt: read('boss_hunt.json'),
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
