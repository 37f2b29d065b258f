// What happens within one run: shop, levels, perks, run cards and challenges.
'use strict';
const fs = require('fs');
const path = require('path');
const { stats } = require('../stats');

const TIERS = ['common', 'uncommon', 'rare', 'sr', 'ssr', 'ur'];

// What a card can do besides raising a stat: KINDS, as the game reads them.
const READER = path.join(__dirname, '../../src/game/fight/gains/field_card_data.cpp');
const KINDS = [...fs.readFileSync(READER, 'utf8').matchAll(/\{"(\w+)", CardEffect::/g)].map(([, kind]) => kind);
if (!KINDS.length) throw new Error(`${READER} has no KINDS that this file can read`);

const repeated = list => list.filter((item, at) => list.indexOf(item) !== at);

module.exports = function runs(load, fail) {
  const stat = (id, where) => {
    if (!stats[id]) fail(`${where}: there is no stat ${id}`);
  };
  const bonus = (m, where) => {
    stat(m.stat, where);
    if (!['flat', 'percent'].includes(m.operation) || !(m.value > 0)) fail(`${where}: a bonus to ${m.stat} that does nothing`);
  };

  // The game reads the same (src/game/fight/gains/run_text.cpp).
  const number = (record, name) =>
    [...(record.modifiers || []), ...(record.reward_modifiers || [])].find(m => m.stat === name)?.value ?? record[name] ?? record.reward?.[name];
  const described = (record, where) => {
    for (const [, names] of record.description.matchAll(/\{([^}]*)\}?/g))
      for (const name of names.toLowerCase().split('/'))
        if (typeof number(record, name) !== 'number') fail(`${where}: its description names {${name}}, which is no number of it`);
  };

  function shop() {
    const { shop: items, ...economy } = load('run_economy.json'),
      { wood_bundle: wood, green_potion: green, tri_candy: candy } = items;
    if (!(wood.wood > 0 && wood.wood_min <= wood.wood_max)) fail('run_economy: the wood bundle');
    if (!(green.value > 0 && green.regen_value > 0 && green.duration >= 1)) fail('run_economy: the green potion heals at once, then for some seconds');
    if (!(candy.max_uses > 0 && candy.value > 0)) fail('run_economy: the candy moves nothing');
    for (const [id, item] of Object.entries(items)) {
      if (!Number.isInteger(item.silver_cost) || !item.label || !item.description || !item.icon)
        fail(`run_economy: ${id} is unfinished`);
      else described(item, `run_economy, ${id}`);
      if ((item.mode === 'manual') !== ['timed', 'heal', 'choice', 'candy', 'store'].includes(item.effect))
        fail(`run_economy: ${id} cannot be used`);
      if (!['book', 'timed'].includes(item.effect)) continue;
      if (!item.modifiers?.length) fail(`run_economy: ${id} does nothing`);
      else item.modifiers.forEach(m => bonus(m, `run_economy, ${id}`));
    }
    if (
      repeated(
        Object.values(items)
          .filter(item => item.effect === 'book')
          .map(item => item.icon),
      ).length
    )
      fail('run_economy: two books with one icon would count as one');
    if (Object.values(items).filter(item => !item.wood).length < 3)
      fail('run_economy: a boss hunt needs three offers without wood');
    if (!(economy.silver_min <= economy.silver_max)) fail('run_economy: silver drops');
    levels(economy);
  }

  function levels({ level_up: table, stat_rarities: rarities, stat_choice_count: count, stat_percent_bands: percents }) {
    if (!(count >= 1 && count <= 3)) fail('run_economy: the level panel has three rows');
    if (String(rarities.map(r => r.id)) !== String(TIERS) || rarities.reduce((sum, r) => sum + r.weight, 0) !== 100)
      fail('run_economy: the weights of the six rarities make 100');
    if (percents.some(({ ranges }) => ranges.length !== TIERS.length || ranges.some(([low, high]) => !(low > 0 && low <= high))))
      fail('run_economy: the percents of stats without a line of their own');
    for (const [id, entry] of Object.entries(table.stats)) {
      stat(id, 'run_economy, levels');
      if (entry.bands.length !== table.band_levels.length || entry.bands.some(([low, high]) => !(low > 0 && low <= high)))
        fail(`run_economy: the bands of ${id}`);
    }
  }

  function perks() {
    const { perks: list, choices, kills_needed: kills } = load('perks.json');
    if (repeated(list.map(perk => perk.id)).length || !(kills > 0)) fail('perks: each perk once');
    if (list.filter(perk => perk.effect === 'store_card').length >= choices)
      fail('perks: an offer could hold nothing that can be taken');
    for (const perk of list) {
      const hunt = ['elites', 'boss'].includes(perk.effect);
      if (!hunt && !['store_card', 'buff', 'heal'].includes(perk.effect)) fail(`perks: ${perk.id} does nothing`);
      if (hunt && !Object.keys(perk.reward || {}).every(key => ['wood', 'silver', 'blood'].includes(key)))
        fail(`perks: the reward of ${perk.id}`);
      described(perk, `perks, ${perk.id}`);
      if (!perk.art || !/^[0-9a-f]{6}$/.test(perk.color)) fail(`perks: ${perk.id} cannot be shown`);
      for (const m of [...(perk.modifiers || []), ...(perk.reward_modifiers || [])]) bonus(m, `perks, ${perk.id}`);
    }
  }

  function effects(owner, where) {
    for (const effect of owner.effects) {
      if (effect.kind === 'income_second') {
        if (!['wood', 'silver', 'blood'].includes(effect.stat)) fail(`${where}: no income of ${effect.stat}`);
      } else if (effect.kind === 'kill_haste') {
        if (!(effect.cap && effect.duration)) fail(`${where}: the haste never ends`);
      } else stat(effect.stat, where);
      if (effect.kind && !KINDS.includes(effect.kind)) fail(`${where}: field_card_data.cpp knows no kind ${effect.kind}`);
      if (!effect.kind && !['flat', 'percent', 'snapshot'].includes(effect.operation))
        fail(`${where}: unknown ${effect.operation}`);
      if (!(effect.value > 0)) fail(`${where} gives nothing`);
    }
    if (repeated(owner.effects.filter(e => e.kind).map(e => e.stat || e.kind)).length)
      fail(`${where}: two growing effects on one stat share a clock`);
  }

  function cards() {
    const { cards: list, sets, ...rules } = load('field_cards.json'),
      card = id => list.find(entry => entry.id === id);
    if (!(rules.draw_cost_wood > 0 && rules.initial_refreshes >= 0 && rules.initial_slots > 0) || rules.choices_per_draw !== 3)
      fail('field_cards: a draw costs wood, and the screen has room for three cards');
    if (repeated([...list, ...sets].map(entry => entry.id)).length) fail('field_cards: cards and sets need ids of their own');
    for (const entry of list) {
      const set = sets.find(other => other.id === entry.set_id);
      if (!set || !set.required.includes(entry.id)) fail(`field_cards: ${entry.id} is in no set`);
      if (!TIERS.includes(entry.tier) || !entry.art || !entry.name || !entry.description)
        fail(`field_cards: ${entry.id} is unfinished`);
      else described(entry, `field_cards, ${entry.id}`);
      if (entry.name.split(' ').length < 2)
        fail(`field_cards: "${entry.name}" is a common word and would be coloured in other texts`);
      effects(entry, `field_cards, ${entry.id}`);
    }
    for (const set of sets) {
      if (set.required.some(id => !card(id) || card(id).set_id !== set.id))
        fail(`field_cards: ${set.id} asks for a card of another set`);
      if (set.required.length > rules.initial_slots) fail(`field_cards: ${set.id} does not fit the slots`);
      effects(set, `field_cards, ${set.id}`);
    }
    if (list.filter(entry => entry.available_from_start || ['common', 'uncommon', 'ur'].includes(entry.tier)).length < 3)
      fail('field_cards: the first draw is not full');
    const haste = [...list, ...sets].flatMap(owner =>
      owner.effects.filter(e => e.kind === 'kill_haste').map(() => owner),
    );
    if (haste.length > 1 || haste.some(owner => !sets.includes(owner))) fail('field_cards: the buff bar knows one haste, that of a set');
  }

  function challenges() {
    const data = load('mission_challenges.json'),
      {
        gate_center: [x],
        gate_radius: [rx],
        wood,
      } = data;
    if (String(Object.keys(data.rewards)) !== 'exp,blood,silver,wood') fail('mission_challenges: the four buttons');
    for (const key of [
      'elite_count',
      'elite_hp_multiplier',
      'recharge_seconds',
      'population_base',
      'population_per_wave',
      'chapter_hp_step',
      'chapter_damage_step',
    ])
      if (!(data[key] > 0)) fail(`mission_challenges: ${key} is missing`);
    if (!(data.population_per_chapter >= 0)) fail('mission_challenges: population_per_chapter is missing');
    if (data.charge_cap !== 2) fail('mission_challenges: the buttons count to two');
    if (!['max_level', 'boss_interval', 'hp_step', 'attack_step'].every(key => wood[key] > 0))
      fail('mission_challenges: the wood ladder');
    if (x - rx < 700 || x + rx > 1280) fail('mission_challenges: the gate must lie on the field');
    if (data.population_base + 4 * data.population_per_chapter + 3 * data.population_per_wave > 60)
      fail('mission_challenges: too many monsters for the last field');
    for (const key of ['minute_growth_hp', 'minute_growth_atk', 'respawn_seconds'])
      if (data[key].length !== load('combat.json').waves.length) fail(`mission_challenges: ${key} needs a value for each wave`);
  }

  for (const rules of [shop, perks, cards, challenges]) rules();
};
