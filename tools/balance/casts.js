// What each active skill does in the simulated fight, by effect type. Flight times are left out.
'use strict';

const FOREVER = 1e9;
const at = target => ({ x: target.x, y: target.y });
const buff = (fight, key, value) => {
  fight.buffs[key] = { left: FOREVER, ...value };
  fight.refresh();
};
const hit_all = (fight, list, multiplier) => list.forEach(e => fight.deal(e, multiplier));
const slow = (fight, e, share, seconds) => Object.assign(e, { slow: share, slow_left: seconds });
const zone = (fight, point, radius, seconds, multiplier, more) =>
  fight.every(1, seconds, () =>
    fight.near(point, radius).forEach(e => {
      fight.deal(e, multiplier);
      if (more) more(e);
    }),
  );
const push = (e, pixels) => {
  if (!e.boss) e.x = Math.min(1240, e.x + pixels);
};
const faster = (fight, seconds, bonus, free) =>
  buff(fight, 'speed', { left: seconds, free, modifiers: [{ stat: 'attack_speed', operation: 'percent', value: bonus }] });
const shooter = (fight, seconds, interval, reach, from, multiplier) =>
  fight.every(interval, seconds, () => {
    const list = fight.near(from, reach);
    if (list.length)
      fight.deal(
        list.reduce((a, b) => (a.x < b.x ? a : b)),
        multiplier,
      );
  });

const casts = {
  area_damage: (f, e, t) => hit_all(f, f.near(t, e.radius), e.damage_multiplier),
  forced_headshot: (f, e) => buff(f, 'sure', { shots: e.shots }),
  gravity_line: (f, e, t) => {
    const boss = f.enemies.find(o => o.boss),
      list = f.enemies.filter(o => !o.boss),
      centre = boss
        ? at(boss)
        : { x: list.reduce((a, o) => a + o.x, 0) / list.length, y: list.reduce((a, o) => a + o.y, 0) / list.length };
    for (const o of list) {
      Object.assign(o, centre);
      slow(f, o, e.slow, e.duration_seconds);
    }
    if (boss) for (let i = 0; i < e.boss_hits && boss.hp > 0; i++) f.strike(boss, e.boss_hit_multiplier, f.roll());
  },
  tracer_bullet: (f, e) => buff(f, 'tracer', { ...e }),
  combat_buff: (f, e) =>
    buff(f, 'buff', {
      shots: e.shots,
      modifiers: [
        ['crit', e.crit_bonus],
        ['crit_damage', e.crit_damage_bonus],
        ['headshot', e.headshot_bonus],
      ].map(([stat, value]) => ({ stat, operation: 'flat', value })),
    }),
  flashbang: (f, e, t) =>
    f.near(t, e.radius).forEach(o => {
      if (!o.boss) o.stun = Math.max(o.stun, e.duration_seconds);
    }),
  spinning_blade: (f, e, t) => {
    hit_all(f, f.on_line(t, e.radius, Math.hypot(t.x - f.muzzle.x, t.y - f.muzzle.y)), e.travel_multiplier);
    zone(f, at(t), e.radius, e.duration_seconds, e.damage_multiplier);
  },
  infinite_ammo: (f, e) => buff(f, 'spread', { shots: e.shots, targets: e.targets }),
  turret: (f, e, t) => shooter(f, e.duration_seconds, 1 / e.attack_speed, e.radius, at(t), e.damage_multiplier),
  fire_zone: (f, e, t) => zone(f, at(t), e.radius, e.duration_seconds, e.damage_multiplier),
  emily_heal: (f, e) =>
    f.every(1, e.duration_seconds, () => {
      f.hp = Math.min(f.stats.max_hp, f.hp + f.stats.max_hp * e.heal_fraction);
    }),
  emily_speed: (f, e) => {
    faster(f, e.duration_seconds, e.attack_speed_bonus, true);
    f.reload = 0;
    f.ammo = f.stats.magazine_size;
  },
  john_magazine: (f, e) => {
    buff(f, 'belt', {
      left: e.duration_seconds,
      modifiers: [
        ['magazine_size', 'percent', e.magazine_bonus],
        ['headshot', 'flat', e.headshot_chance_bonus],
        ['damage_increase', 'flat', e.damage_increase],
      ].map(([stat, operation, value]) => ({ stat, operation, value })),
    });
    f.reload = 0;
    f.ammo = f.stats.magazine_size;
  },
  john_airstrike: (f, e, t) => hit_all(f, f.near(t, e.radius), e.damage_multiplier),
  lucas_rain: (f, e) => hit_all(f, [...f.enemies], e.damage_multiplier),
  lucas_pierce: (f, e) => faster(f, e.duration_seconds, e.attack_speed_bonus, false),
  saki_fire: (f, e) => {
    const list = f.enemies
      .filter(o => o.x <= 1240)
      .sort((a, b) => b.x - a.x)
      .slice(0, e.targets);
    for (const o of list) {
      f.deal(o, e.impact_multiplier);
      if (!o.boss) o.stun = Math.max(o.stun, e.stun_seconds);
      f.every(1, e.duration_seconds, () => f.deal(o, o.boss ? e.boss_burn_multiplier : e.burn_multiplier));
    }
  },
  saki_chain: (f, e, t) =>
    hit_all(
      f,
      [...f.enemies].sort((a, b) => Math.hypot(a.x - t.x, a.y - t.y) - Math.hypot(b.x - t.x, b.y - t.y)).slice(0, e.targets),
      e.damage_multiplier,
    ),
  rose_garden: (f, e) => {
    for (let i = 0; i < e.count; i++) casts.plant(f, e);
  },
  rose_thorns: (f, e, t) =>
    f.near(t, e.radius).forEach(o => {
      slow(f, o, e.slow, e.duration_seconds);
      f.every(1, e.duration_seconds, () => f.deal(o, e.damage_per_second));
    }),
  evelyn_airstrike: (f, e, t) =>
    f.near(t, e.radius).forEach(o => {
      f.poison(o);
      f.deal(o, e.damage_multiplier);
    }),
  evelyn_speed: (f, e) => buff(f, 'outbreak', { shots: e.shots }),
  steve_grenade: (f, e, t) => hit_all(f, f.near(t, e.radius), e.damage_multiplier),
  steve_fire: (f, e, t) => zone(f, at(t), e.radius, e.duration_seconds, e.damage_multiplier),
  joy_damage: (f, e) => buff(f, 'spread', { shots: e.shots, targets: e.targets }),
  joy_guard: (f, e) => buff(f, 'guard', { left: e.duration_seconds }),
  lin_tornado: (f, e, t) => {
    for (const o of f.on_line({ x: t.x, y: f.muzzle.y }, 95, Math.max(80, t.x - f.muzzle.x))) {
      f.deal(o, e.damage_multiplier);
      if (!o.boss) {
        o.stun = Math.max(o.stun, 0.8);
        f.deal(o, e.damage_multiplier);
      }
    }
    zone(f, { x: t.x, y: f.muzzle.y }, e.linger_radius, e.linger_seconds, e.damage_multiplier);
  },
  lin_gust: (f, e) =>
    f.on_line({ x: 1240, y: f.muzzle.y }, 95, 912).forEach(o => {
      f.deal(o, e.damage_multiplier);
      zone(f, at(o), e.fire_radius, e.fire_seconds, e.damage_multiplier);
      push(o, 300);
    }),
  noah_wave: (f, e, t) =>
    f.on_line(t, 300, 912).forEach(o => {
      f.deal(o, e.damage_multiplier);
      slow(f, o, f.passive.slow, f.passive.duration_seconds);
      push(o, 60);
    }),
  noah_whirlpool: (f, e, t) => {
    const point = at(t);
    zone(f, point, e.radius, e.duration_seconds, e.damage_multiplier, o => {
      slow(f, o, f.passive.slow, f.passive.duration_seconds);
      if (!o.boss) {
        o.x += (point.x - o.x) / 2;
        o.y += (point.y - o.y) / 2;
      }
    });
  },
  // A flower that shoots with the hero's own attack speed; new ones push out the oldest.
  plant: (f, e) => {
    const cap = f.passive.max_plants,
      flowers = (f.flowers = (f.flowers || []).filter(p => f.effects.includes(p)));
    if (cap && flowers.length >= cap) f.effects.splice(f.effects.indexOf(flowers.shift()), 1);
    shooter(f, e.duration_seconds, 1 / f.stats.attack_speed, FOREVER, f.muzzle, e.damage_multiplier);
    flowers.push(f.effects[f.effects.length - 1]);
  },
};
module.exports = casts;
