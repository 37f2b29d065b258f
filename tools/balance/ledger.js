// Folds a hero's base values and all bonuses into the stats that a fight uses, by the rules of the game's stat ledger.
'use strict';

// Worn things add these as points of the fraction itself, all others as a percentage of the value.
const ADDED_BY_ITEMS = new Set([
  'reload_speed', 'regen_flat', 'regen_percent', 'cooldown_reduce', 'skill_damage', 'boss_damage',
  'silver_income', 'loot_quantity', 'wood_income', 'physical_damage', 'magical_damage', 'mdef', 'ignore_def',
  'ignore_mdef',
]);
const HP_PER_STR = 5;
const TIER_FACTOR = { common: 0.7, uncommon: 0.8, rare: 0.9, sr: 1, ssr: 1.1, ur: 1.3 };
const TIERS = Object.keys(TIER_FACTOR);
const STRENGTHS = [
  'value', 'chance', 'crit_bonus', 'crit_damage_bonus', 'reload_speed_bonus', 'boss_damage_bonus',
  'damage_multiplier', 'travel_multiplier', 'burn_multiplier', 'boss_burn_multiplier', 'damage_per_second',
  'heal_fraction', 'attack_speed_bonus', 'magazine_bonus', 'headshot_damage_bonus', 'headshot_chance_bonus',
  'damage_increase',
];
const TOXIN = { common: 0.1, uncommon: 0.12, rare: 0.14, sr: 0.16, ssr: 0.18, ur: 0.2 };

const clamp = (v, low, high) => Math.min(high, Math.max(low, v));

function cooldown_reduction(raw) {
  const r = Math.max(0, raw);
  return Math.min(1, Math.min(r, 0.5) + 0.1 * Math.max(0, r - 0.5));
}

// A skill as the hero's card tier makes it.
function scaled_skill(skill, tier, table) {
  const effect = structuredClone(skill.effect),
    factor = TIER_FACTOR[tier],
    index = TIERS.indexOf(tier);
  let grew = false;
  for (const key of STRENGTHS)
    if (effect[key] >= 0) {
      effect[key] *= factor;
      grew = true;
    }
  for (const key of ['chance', 'heal_fraction']) if (effect[key] !== undefined) effect[key] = clamp(effect[key], 0, 1);
  for (const m of effect.modifiers || []) {
    m.value *= factor;
    grew = true;
  }
  if (!grew && effect.duration_seconds) effect.duration_seconds *= factor;
  if (effect.type === 'precision_lock' || effect.type === 'critical_headshot') effect.conditional_damage_multiplier = factor;
  if (effect.type === 'evelyn_toxin') Object.assign(effect, { poison_multiplier: TOXIN[tier], duration_seconds: 5 });
  const rule = table[skill.id] || {};
  for (const key in rule.values || {}) effect[key] = rule.values[key][index];
  return { ...skill, effect, cooldown_seconds: rule.cooldown ? rule.cooldown[index] : skill.cooldown_seconds };
}

// What the hero's passive skill changes in the stats.
function passive_modifiers(skills) {
  const out = [],
    add = (stat, operation, value) => value && out.push({ stat, operation, value });
  for (const { kind, effect: e } of skills) {
    if (kind !== 'passive') continue;
    add('ricochet', 'flat', e.ricochet_targets);
    if (e.type === 'low_health_reload' || e.type === 'steve_burn' || e.type === 'evelyn_toxin') add('crit', 'flat', e.crit_bonus);
    if (e.type === 'precision_lock') {
      add('headshot', 'set', 1);
      add('crit_reduction', 'flat', e.crit_reduction);
    }
    if (e.type === 'john_headshot') add('crit_to_headshot', 'flat', e.crit_to_headshot);
    if (e.type === 'critical_headshot') {
      add('crit', 'flat', e.crit_bonus);
      add('headshot', 'flat', e.headshot_bonus);
    }
    if (e.type === 'saki_autospell') {
      add('crit_damage', 'flat', e.crit_damage_bonus);
      add('skill_crit', 'set', 1);
    }
    for (const m of e.modifiers || []) out.push(item_modifier(m));
  }
  return out;
}

function item_modifier({ stat, value }) {
  return { stat, operation: ADDED_BY_ITEMS.has(stat) ? 'flat' : 'percent', value };
}

function enhance_bonus(level) {
  const steps = [0.01, 0.015, 0.025, 0.03];
  let sum = 0;
  for (let i = 0; i < Math.min(level, 20); i++) sum += steps[Math.floor(i / 5)];
  return sum;
}

function base_stats(hero, weapon, tier_multiplier, enhancement) {
  const stats = {
    atk: 0,
    mdef: 0,
    regen_flat: 0,
    regen_percent: 0,
    regen_max_hp: 0,
    boss_damage: 0,
    physical_damage: 0,
    magical_damage: 0,
    ignore_def: 0,
    ignore_mdef: 0,
    evasion: 0,
    damage_reduce: 0,
    silver_income: 0,
    wood_income: 0,
    blood_income: 0,
    xp_income: 0,
    loot_quantity: 0,
    silver_rate: 0,
    blood_rate: 0,
    multishot: 0,
    ricochet: 0,
    multishot_damage: 0.3,
    ricochet_damage: 0.3,
    ...hero.base_stats,
    ...weapon.combat,
    reload_speed: 1,
    damage_increase: 0,
    cooldown_reduce: 0,
    skill_damage: 0,
    skill_crit: 0,
  };
  for (const key of ['max_hp', 'str', 'dex', 'int', 'def']) stats[key] *= tier_multiplier * (1 + enhance_bonus(enhancement));
  return stats;
}

function fold(base, modifiers, magazine_limit = 0) {
  const flat = {},
    percent = {},
    fixed = {};
  for (const { stat, operation, value } of modifiers) {
    if (operation === 'set') fixed[stat] = value;
    else {
      const sums = operation === 'percent' ? percent : flat;
      sums[stat] = (sums[stat] || 0) + value;
    }
  }
  const f = key => flat[key] || 0,
    p = key => 1 + (percent[key] || 0),
    s = {};
  for (const key in base) s[key] = (base[key] + f(key)) * p(key);
  Object.assign(s, fixed);
  s.atk = (Math.max(s.str, s.dex, s.int) + base.atk + f('atk')) * p('atk');
  s.max_hp = (base.max_hp + f('max_hp') + s.str * HP_PER_STR) * p('max_hp');
  s.mdef = clamp(s.mdef, 0, 0.75);
  for (const key of ['ignore_def', 'ignore_mdef', 'evasion', 'damage_reduce', 'crit', 'headshot']) s[key] = clamp(s[key], 0, 1);
  s.crit *= 1 - clamp(f('crit_reduction'), 0, 1);
  s.cooldown_reduce = cooldown_reduction(s.cooldown_reduce);
  s.reload_seconds = Math.max(0.35, s.reload_seconds / Math.max(0.01, s.reload_speed));
  s.magazine_size = Math.max(1, Math.round(s.magazine_size));
  if (magazine_limit) s.magazine_size = Math.min(magazine_limit, s.magazine_size);
  s.hp_regen = Math.max(0, s.regen_flat * (1 + s.regen_percent));
  if (fixed.headshot === undefined) s.headshot = clamp(s.headshot + s.crit * f('crit_to_headshot'), 0, 1);
  return s;
}

module.exports = { TIERS, clamp, scaled_skill, passive_modifiers, item_modifier, base_stats, fold };
