// Combat power: the one number that rates a hero, by the formula and constants of data/combat.json.
'use strict';
const { clamp } = require('./ledger');

function roll_factor(s) {
  return s.headshot * s.headshot_damage + (1 - s.headshot) * (s.crit * s.crit_damage + 1 - s.crit);
}

// The passives' own changes of the two chances do not count: they would favour single heroes.
function without_passive_rolls(s, hero, modifiers) {
  let { crit, headshot } = s;
  for (const m of modifiers) {
    if (m.stat === 'crit_reduction') crit /= Math.max(0.05, 1 - clamp(m.value, 0, 0.95));
    if (m.stat === 'crit') crit -= m.value;
    if (m.stat === 'headshot') headshot = m.operation === 'set' ? hero.base_stats.headshot : headshot - m.value;
  }
  return { ...s, crit: clamp(crit, 0, 1), headshot: clamp(headshot, 0, 1) };
}

function fire_rate(s, weapon) {
  const speed = Math.max(0.1, s.attack_speed);
  if (weapon.infinite_ammo) return speed;
  return s.magazine_size / (s.magazine_size / speed + s.reload_seconds);
}

function offence(s, weapon, hero, passives, c) {
  const line = hero.primary_stat,
    magical = line === 'int';
  let hit = s.atk * c.reference_weapon_dps * (1 + s.damage_increase) * (1 + (magical ? s.magical_damage : s.physical_damage));
  hit *= roll_factor(without_passive_rolls(s, hero, passives));
  const d = c.reference_enemy_def;
  hit *= magical ? 1 + c.reference_enemy_mdef * s.ignore_mdef : (100 + d) / (100 + d * (1 - s.ignore_def));
  hit *=
    1 +
    (Math.floor(s.multishot + 0.001) * s.multishot_damage + Math.floor(s.ricochet + 0.001) * s.ricochet_damage) *
      c.multi_target_weight;
  hit *= 1 + s.boss_damage * c.boss_damage_weight;
  const skill = (c.skill_share * (1 + s.skill_damage)) / Math.max(0.1, 1 - s.cooldown_reduce),
    factor = c.hero_factor[hero.id] || 1;
  const total = ((hit * fire_rate(s, weapon)) / fire_rate(weapon.combat, weapon)) * (1 + skill) * factor;
  const leading = Math.max(s.str, s.dex, s.int);
  if (s[line] >= leading) return total;
  const part = Math.max(skill / (1 + skill), 1 - 1 / Math.max(1, factor * (1 + skill)));
  return total * (1 - part * (1 - s[line] / leading));
}

function defense_k(d, sector, floor) {
  return (d.k_base + (sector - 1) * d.k_per_stage) * (1 + (floor - 1) * d.k_per_floor);
}

function toughness(s, combat) {
  const c = combat.combat_power,
    k = defense_k(combat.player_defense, c.reference_stage, 1);
  const taken = (k / (k + s.def)) * (1 - clamp(s.damage_reduce, 0, 0.9)) * (1 - clamp(s.evasion, 0, 0.9));
  return (s.max_hp + (s.hp_regen + s.max_hp * s.regen_max_hp) * c.regen_seconds) / Math.max(0.05, taken);
}

function power(s, weapon, hero, passives, combat) {
  const c = combat.combat_power,
    w = c.offence_weight;
  return Math.round(
    Math.max(1, offence(s, weapon, hero, passives, c)) ** w * Math.max(1, toughness(s, combat)) ** (1 - w) * c.scale,
  );
}

module.exports = { power, defense_k };
