// Reads the packaged documents that the balance report speaks of.
'use strict';
const { load: read } = require('../documents');
const by_id = list => Object.fromEntries(list.map(entry => [entry.id, entry]));

function load() {
  const stages = read('core/stages.json');
  return {
    heroes: by_id(read('core/heroes.json').heroes),
    stages: stages.stages,
    floors: stages.difficulty_floors,
    combat: read('combat.json'),
    bosses: read('bosses.json'),
    upgrades: read('run_economy.json').upgrade.max_level,
  };
}

module.exports = { load };
