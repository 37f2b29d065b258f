// What heroes, weapons, skills and cards must keep to. Saves, sounds and poses know the heroes by id, and the fight knows
// each skill by its effect type, so neither may go missing or change places.
'use strict';

const TIERS = ['common', 'uncommon', 'rare', 'sr', 'ssr', 'ur'];
const CATEGORIES = ['assault_rifle', 'lmg', 'sniper', 'shotgun', 'hand_gun', 'flex'];
// Saves know these heroes: none of them may go or change places. Whoever is new comes after them.
const FIRST = 'jane kenny max charlotte marry emily john lucas saki rose evelyn steve joy lin noah'.split(' ');

// Values of an effect that the fight reads without a fallback.
const NEEDS = {
  stat_modifiers: 'modifiers',
  area_damage: 'radius damage_multiplier',
  forced_headshot: 'shots',
  piercing: 'retention',
  gravity_line: 'duration_seconds slow pull_seconds',
  tracer_bullet: 'headshot_damage_bonus headshot_chance_bonus',
  low_health_reload: 'hp_threshold reload_speed_bonus crit_bonus',
  combat_buff: 'shots',
  flashbang: 'radius duration_seconds',
  precision_lock: 'crit_reduction',
  spinning_blade: 'speed radius travel_multiplier damage_multiplier duration_seconds',
  infinite_ammo: 'shots targets',
  echo: 'chance',
  turret: 'attack_speed radius damage_multiplier duration_seconds',
  fire_zone: 'radius damage_multiplier duration_seconds',
  emily_pierce: 'chance retention targets',
  emily_heal: 'duration_seconds heal_fraction',
  emily_speed: 'duration_seconds attack_speed_bonus',
  john_headshot: 'radius damage_multiplier crit_to_headshot',
  john_magazine: 'duration_seconds magazine_bonus',
  john_airstrike: 'radius damage_multiplier',
  lucas_chain: 'chain_multiplier',
  lucas_rain: 'damage_multiplier',
  lucas_pierce: 'duration_seconds attack_speed_bonus',
  saki_autospell: 'crit_damage_bonus',
  saki_fire: 'stun_seconds burn_multiplier boss_burn_multiplier duration_seconds',
  saki_chain: 'targets damage_multiplier',
  rose_bloom: 'duration_seconds damage_multiplier max_plants',
  rose_garden: 'count duration_seconds damage_multiplier',
  rose_thorns: 'radius duration_seconds slow',
  evelyn_toxin: 'max_stacks',
  evelyn_airstrike: 'radius damage_multiplier',
  evelyn_speed: 'shots',
  steve_burn: 'burn_multiplier',
  steve_grenade: 'radius damage_multiplier',
  steve_fire: 'radius duration_seconds damage_multiplier',
  critical_headshot: 'crit_bonus headshot_bonus allow_critical_headshot',
  joy_damage: 'shots targets',
  joy_guard: 'duration_seconds',
  lin_conversion: 'chance cooldown_reduction_seconds',
  lin_tornado: 'damage_multiplier',
  lin_gust: 'damage_multiplier',
  noah_slow: 'radius duration_seconds slow',
  noah_wave: 'damage_multiplier',
  noah_whirlpool: 'radius duration_seconds damage_multiplier',
};
// With these passives a shot never finds a head.
const NO_HEADSHOTS = ['saki_autospell', 'evelyn_toxin', 'steve_burn'];
// Values that a card tier writes into an effect.
const BY_TIER = {
  precision_lock: ['conditional_damage_multiplier'],
  critical_headshot: ['conditional_damage_multiplier'],
  evelyn_toxin: ['poison_multiplier', 'duration_seconds'],
};

const placeholders = text => [...text.matchAll(/\{(\w+)\}/g)].map(match => match[1]);
const positive = value => typeof value === 'number' && value > 0;
const repeated = list => list.filter((item, at) => list.indexOf(item) !== at);

module.exports = function heroes(load, fail) {
  const list = load('core/heroes.json').heroes,
    weapons = load('core/weapons.json'),
    skills = load('core/skills.json').skills;
  const weapon = id => weapons.weapons.find(entry => entry.id === id),
    skill = id => skills.find(entry => entry.id === id);

  function cast() {
    if (load('core/heroes.json').active_hero_id !== 'jane') fail('heroes: a new player owns only jane');
    if (String(list.slice(0, FIRST.length).map(hero => hero.id)) !== String(FIRST))
      fail('heroes: some whom saves know are missing or in another place');
    for (const name of repeated(list.map(hero => hero.display_name))) fail(`heroes: two are called ${name}`);
    for (const hero of list) {
      const where = `heroes, ${hero.id}`,
        types = hero.skill_slots.map(id => (skill(id) || { effect: {} }).effect.type),
        stats = hero.base_stats;
      if (!(hero.summary.length > 20 && hero.summary.length <= 50)) fail(`${where}: the summary must fit two short lines`);
      if (!['str', 'dex', 'int'].includes(hero.primary_stat)) fail(`${where} has no line`);
      else if (Math.max(stats.str, stats.dex, stats.int) !== stats[hero.primary_stat])
        fail(`${where}: another attribute is stronger than the hero's own`);
      if (!weapon(hero.weapon_id)) fail(`${where}: there is no weapon ${hero.weapon_id}`);
      if (types.length !== 3) fail(`${where}: a hero has a passive skill and two active ones, not ${types.length}`);
      for (const key of ['max_hp', 'str', 'dex', 'int', 'def', 'crit', 'crit_damage', 'headshot_damage', 'regen_max_hp'])
        if (!positive(stats[key])) fail(`${where} has no ${key}`);
      if ((stats.headshot === 0) !== NO_HEADSHOTS.includes(types[0])) fail(`${where}: wrong headshot chance`);
      for (const tier of TIERS)
        if (!(hero.assets.cards[tier] || '').includes('/cards/soft_glass_v1/')) fail(`${where} has no ${tier} card`);
      if (!load('scene_art.json').hero_visuals[hero.assets.field_visual_id]) fail(`${where} has no look on the wall`);
    }
  }

  function arms() {
    if (String(weapons.categories.map(entry => entry.id)) !== String(CATEGORIES)) fail('weapons: the six categories');
    for (const entry of weapons.weapons) {
      const where = `weapons, ${entry.id}`;
      if (!CATEGORIES.includes(entry.category_id)) fail(`${where} belongs to no category`);
      for (const key of ['attack_speed', 'attack_range', 'projectile_speed', 'reload_seconds', 'magazine_size'])
        if (!positive(entry.combat[key])) fail(`${where} has no ${key}`);
      if (!positive(entry.damage_coefficient)) fail(`${where} does no damage`);
      if (!list.some(hero => hero.weapon_id === entry.id)) fail(`${where} belongs to nobody`);
    }
    // jane's bullets must reach a boss that has just come in
    const carbine = weapon(list[0].weapon_id).combat;
    if (carbine.projectile_speed * 2 < 1100) fail('weapons: the first hero shoots too slowly');
  }

  function effects() {
    const table = load('skill_balance_v0821.json');
    for (const entry of skills) {
      const { type, ...values } = entry.effect,
        where = `skills, ${entry.id}`,
        passive = list.some(hero => hero.skill_slots[0] === entry.id);
      if (!list.some(hero => hero.skill_slots.includes(entry.id))) fail(`${where} belongs to nobody`);
      if (entry.kind !== (passive ? 'passive' : 'active')) fail(`${where} is of the wrong kind`);
      if (!passive && !(entry.cooldown_seconds >= 5)) fail(`${where} has no cooldown`);
      for (const key of (NEEDS[type] || '').split(' ').filter(Boolean)) if (!(key in values)) fail(`${where} lacks ${key}`);
      for (const [key, value] of Object.entries(values))
        if (typeof value === 'number' && !(value > 0)) fail(`${where}: ${key} is ${value}`);
    }
    for (const [id, rule] of Object.entries(table)) {
      if (!skill(id)) {
        fail(`skill_balance: there is no skill ${id}`);
        continue;
      }
      for (const [key, values] of Object.entries(rule.values || {})) {
        if (!(key in skill(id).effect)) fail(`skill_balance: ${id} has no ${key}`);
        if (values.length !== 6 || values.some((value, at) => at && value < values[at - 1]))
          fail(`skill_balance: ${key} of ${id} must grow over six tiers`);
        if (values[3] !== skill(id).effect[key]) fail(`skill_balance: ${key} of ${id} differs from the SR value in skills`);
      }
    }
  }

  // Descriptions name values of the effect; whatever cannot be filled in would show its braces.
  function descriptions() {
    const english = load('localization/skill_details_en.json'),
      thai = load('skill_text_v0821.json');
    for (const entry of skills) {
      const { type, ...values } = entry.effect,
        known = [...Object.keys(values).filter(key => typeof values[key] === 'number'), ...(BY_TIER[type] || [])],
        en = english.templates[entry.id],
        th = thai[entry.id];
      if (!en !== !th) {
        fail(`skill texts: ${entry.id} is described in one language only`);
        continue;
      }
      if (!en) {
        if (!english.notes[type]) fail(`skill texts: ${entry.id} is not described`);
        continue;
      }
      for (const key of [...placeholders(en), ...placeholders(th)])
        if (!known.includes(key)) fail(`skill texts: ${entry.id} names ${key}, which its effect does not have`);
      if (String(placeholders(en).sort()) !== String(placeholders(th).sort()))
        fail(`skill texts: the languages name different values for ${entry.id}`);
    }
    for (const id of [...Object.keys(english.templates), ...Object.keys(thai)])
      if (!skill(id)) fail(`skill texts: there is no skill ${id}`);
  }

  function cards() {
    const tiers = load('core/card_tiers.json').tiers;
    if (String(tiers.map(tier => tier.id)) !== String(TIERS)) fail('card_tiers: the six tiers, lowest first');
    tiers.forEach((tier, at) => {
      const last = at === 5;
      if (at && !(tier.stat_multiplier > tiers[at - 1].stat_multiplier))
        fail(`card_tiers: ${tier.id} is no better than the tier before`);
      if (last ? tier.copies_to_next || tier.gold_to_next : !(tier.copies_to_next >= 2 && tier.gold_to_next >= 0))
        fail(`card_tiers: the upgrade of ${tier.id}`);
    });
  }

  for (const entries of [list, weapons.weapons, skills])
    for (const id of repeated(entries.map(entry => entry.id))) fail(`core content: ${id} stands there twice`);
  for (const rules of [cast, arms, effects, descriptions, cards]) rules();
};
