// What monsters, bosses and their rewards must keep to.
'use strict';

const TIERS = ['common', 'uncommon', 'rare', 'sr', 'ssr', 'ur'],
  STAGES = ['stage_01', 'stage_02', 'stage_03', 'stage_04', 'stage_05'];
// Saves hold cards of these monsters: none of them may go. Whoever is new stands beside them.
const CASTS = [
  ['mantis', 'worm', 'scarab', 'scorpion'],
  ['rat', 'crow', 'ratshaman', 'ratking'],
  ['skeleton', 'chalk', 'bookghost', 'headmaster'],
  ['crab', 'puffer', 'jelly', 'kraken'],
  ['zpatient', 'znurse', 'zdoctor', 'zhead'],
];
const BY_WAVE = ['weight', 'hp', 'atk', 'speed', 'interval', 'fire_range', 'again']; // one number, or one for each wave
const AT_THE_WALL = 20; // pixels before it
const COMBAT_KEYS = ['max_level', 'xp_base', 'xp_per_level', 'waves'];
const SPITTER_KEYS = [
  'share_base',
  'share_per_wave',
  'share_per_stage',
  'share_max',
  'hp_multiplier',
  'attack_multiplier',
  'attack_interval',
  'windup',
  'spit_range',
  'range_min',
  'range_max',
  'hero_range_share',
  'tint',
  'shot_color',
  'projectile_speed',
];

const whole = (value, least) => Number.isInteger(value) && value >= least;
const range = (low, high) => whole(low, 0) && whole(high, low);
const colour = text => /^#?[0-9a-f]{6}$/.test(text);

module.exports = function monsters(load, fail) {
  const sets = load('monster_sets.json'),
    bosses = load('bosses.json'),
    cards = load('monster_cards.json');

  function fight() {
    const combat = load('combat.json'),
      { waves, player_defense: defense, melee_stop_line: line, combat_power: power } = combat;
    for (const key of COMBAT_KEYS) if (!(key in combat)) fail(`combat: ${key} is missing`);
    if (combat.max_level !== 40 || 39 * combat.xp_base + 780 * combat.xp_per_level > 500000)
      fail('combat: a million experience must reach level 40');
    if (waves.length !== 4 || waves.some(wave => wave.duration !== 300)) fail('combat: a mission has four waves of 300 seconds');
    for (const [at, wave] of waves.entries()) {
      for (const key of ['def', 'speed', 'xp']) if (!(wave[key] > 0)) fail(`combat: wave ${at + 1} has no ${key}`);
      for (const key of ['hp', 'atk', 'boss_hp', 'boss_atk'])
        if (at ? key in wave : !(wave[key] > 0)) fail(`combat: ${key} stands in the first wave, from where it grows, and only there`);
    }
    if (!['k_base', 'k_per_stage', 'k_per_floor'].every(key => defense[key] >= 0)) fail('combat: the hero has no defence constant');
    if (line.points.some(([, y], at) => at && y <= line.points[at - 1][1])) fail('combat: the stop line must go down the screen');
    for (const key of SPITTER_KEYS) if (!(key in combat.spitter)) fail(`combat: spitters lack ${key}`);
    if (power.stages.length !== 5) fail('combat: five recommended powers');
    recommended(power, load('core/stages.json').difficulty_floors);
  }

  // Whoever has won the last difficulty of a sector reads that the next sector asks for more.
  function recommended({ stages, offence_weight: weight }, floors) {
    const asked = stages.flatMap(power =>
      floors.map(floor => power * floor.monster_hp_multiplier ** weight * floor.monster_damage_multiplier ** (1 - weight)),
    );
    asked.forEach((power, at) => {
      if (at && power <= asked[at - 1]) fail(`combat: ${Math.floor(at / 5) + 1}-${(at % 5) + 1} recommends no more power than the stage before`);
    });
  }

  function casts() {
    const seen = [];
    STAGES.forEach((stage, sector) => {
      const { normal, boss, spawn_x: gate, difficulties: bent = {} } = sets[stage],
        everyone = [...normal, boss];
      for (const id of CASTS[sector])
        if (!everyone.some(monster => monster.id === id)) fail(`monster_sets: ${id}, whom saves know, has left ${stage}`);
      if (gate.length !== 2 || gate[0] >= gate[1]) fail(`monster_sets: ${stage} has no place to come from`);
      for (const key in bent)
        if (!['hp', 'atk'].includes(key) || bent[key].length !== 5 || !bent[key].every(share => share > 0))
          fail(`monster_sets: the difficulties of ${stage} want five numbers above 0 for hp or atk`);
      if (boss.id !== bosses[sector].monster) fail(`monster_sets: the boss of ${stage} would change its look when hunted`);
      for (const monster of everyone) {
        const where = `monster_sets, ${monster.id}`;
        if (seen.includes(monster.id)) fail(`${where} lives in two sectors`);
        seen.push(monster.id);
        if (!monster.sheet || !(monster.height > 60)) fail(`${where} cannot be drawn`);
        if ((monster.aim[1] - monster.aim[3]) * monster.height <= 20) fail(`${where}: head and body must be 20 pixels apart`);
        for (const key of BY_WAVE)
          if (Array.isArray(monster[key]) && (monster[key].length !== 4 || monster[key].some(number => !(number >= 0))))
            fail(`${where}: ${key} is one number or four`);
        if (!cards.names[monster.id]) fail(`monster_cards: ${monster.id} has no name`);
        if (!(monster.role in cards.collection.role_stat)) fail(`${where}: no attribute for the role ${monster.role}`);
        if (
          monster.shot &&
          !(colour(monster.shot.color) && (monster.range || []).length === 2 && monster.range[0] <= monster.range[1])
        )
          fail(`${where}: wrong shot`);
      }
      if (!sector && normal.some(monster => monster.shot && monster.range[1] > AT_THE_WALL))
        fail('monster_sets: the first monsters that a player meets must come to the wall');
    });
    for (const id in cards.names) if (!seen.includes(id)) fail(`monster_cards: there is no monster ${id}`);
  }

  function hunts() {
    const hunt = load('boss_hunt.json'),
      parts = load('boss_parts.json');
    if (bosses.length !== 5 || new Set(bosses.map(boss => boss.material)).size !== 5)
      fail('bosses: five bosses with a material each');
    bosses.forEach((boss, at) => {
      const where = `bosses, ${boss.name}`;
      if (boss.stage !== STAGES[at]) fail(`${where} stands in the wrong place`);
      for (const key of ['hp', 'atk', 'defense', 'speed', 'attack_interval']) if (!(boss[key] > 0)) fail(`${where} has no ${key}`);
      if (!range(boss.crystals, boss.crystals_max) || !range(boss.iron, boss.iron_max)) fail(`${where}: the rewards are no range`);
      if (!(boss.power > (bosses[at - 1]?.power ?? 0))) fail(`${where} asks for no more strength than the one before`);
      if (!colour(boss.color)) fail(`${where} has no colour`);
      if (!parts.bosses[boss.monster]) fail(`boss_parts: none of ${boss.name}`);
    });
    if (hunt.tiers.length !== 3 || hunt.tiers.some((step, at) => step <= (hunt.tiers[at - 1] || 0) || step >= 1))
      fail('boss_hunt: three rising steps below the whole');
    if (parts.parts.length > 6 || parts.parts.some(id => !parts.part_names[id]))
      fail('boss_parts: at most six parts, all with a name');
    if (!(parts.drop_chance > 0 && parts.drop_chance <= 1)) fail('boss_parts: the boss page shows the drop chance');
    for (const [boss, { sets: steps }] of Object.entries(parts.bosses))
      if (
        steps.length > 3 ||
        steps.some(
          step =>
            step.pieces > parts.parts.length ||
            !step.label ||
            !step.modifiers.every(m => ['flat', 'percent'].includes(m.operation) && m.value > 0),
        )
      )
        fail(`boss_parts: the sets of ${boss}`);
  }

  function drops() {
    const { endless, collection } = cards,
      rewards = load('rewards.json'),
      most = Math.max(...endless.stage_drop_boost);
    for (const [kind, factor] of [
      ['normal', 1],
      ['boss', most],
    ])
      if (Object.values(endless.drop_chance[kind]).reduce((a, b) => a + b, 0) * factor > 1)
        fail(`monster_cards: a ${kind} monster drops more than one card`);
    if (endless.boss_interval_seconds !== 10) fail('monster_cards: the endless page promises a boss every 10 seconds');
    for (const tier of TIERS)
      if (!(collection.damage_vs_monster[tier] > 0 && collection.slot_flat[tier] > 0))
        fail(`monster_cards: a ${tier} card gives nothing`);
    if (rewards.minimum_items !== 2 || rewards.maximum_items !== 2)
      fail('rewards: the mission page promises two pieces of equipment');
    for (const table of ['item_tiers', 'option_tiers'])
      for (const step of ['1', '2', '3', '4', '5']) {
        const weights = rewards[table][step],
          order = Object.keys(weights).map(tier => TIERS.indexOf(tier));
        if (order.some((at, i) => at !== i)) fail(`rewards: ${table} ${step} must begin with the lowest tier`);
        if (Object.values(weights)[0] < 4 * rewards.difficulty_shift_percent)
          fail(`rewards: a weight of ${table} ${step} turns negative on the last difficulty`);
      }
    for (const tier of TIERS) if (!(rewards.option_multipliers[tier] > 0)) fail(`rewards: fusion needs a factor for ${tier}`);
  }

  for (const rules of [fight, casts, hunts, drops]) rules();
};
