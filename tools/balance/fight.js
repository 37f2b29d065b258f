// Plays one mission in small steps: monsters walk in and grow stronger by the minute, the hero shoots, casts and levels up.
// Positions, ranges and damage follow the game's own rules. Potions, perks and challenges are left out, as the player's reserve.
'use strict';
const { clamp, scaled_skill, passive_modifiers, base_stats, fold } = require('./ledger');
const { defense_k } = require('./power');
const { Random } = require('./random');
const casts = require('./casts');
const { Choices } = require('./choices');

const STEP = 0.1,
  MUZZLE = { x: 385, y: 355 },
  ON_LINE = 20;
const BOSS_HP = 1.5,
  BOSS_SPEED = 0.65,
  SPEED = 1.872,
  BOSS_XP = 15,
  BOSS_DEF = 8;
const MISSION_HP = 1.3,
  MISSION_ATK = 1.2,
  HUNT_HP = 2;

// What skills and neighbours do to a monster: nothing yet. `guard` is the time until it shields others.
const UNHARMED = { slow: 0, slow_left: 0, stun: 0, shield: 0, poison: 0, guard: Infinity };

const distance = (a, b) => Math.hypot(a.x - b.x, a.y - b.y);

class Fight {
  // account: what the player owns ({ tier, enhancement, modifiers }).
  // style: "plain" picks like the game's own self-check, "player" also uses run cards and the shop.
  constructor(data, hero_id, account, stage, floor, { style = 'player', seed = 1 } = {}) {
    Object.assign(this, { data, stage, floor, style, muzzle: MUZZLE, rng: new Random(seed) });
    this.hero = data.heroes[hero_id];
    this.weapon = data.weapons[this.hero.weapon_id];
    this.skills = this.hero.skill_slots.map(id => scaled_skill(data.skills[id], account.tier, data.skill_table));
    this.passive = this.skills[0].effect;
    this.actives = this.skills.slice(1).map(skill => ({ ...skill, left: 0 }));
    this.base = base_stats(this.hero, this.weapon, data.tiers[account.tier].stat_multiplier, account.enhancement);
    this.fixed = [...passive_modifiers(this.skills), ...account.modifiers];
    this.choices = new Choices(this);
    this.cast_list = data.monster_sets[data.stages[stage].id];
    this.hp = Infinity;
    this.refresh();
    this.hp = this.stats.max_hp;
    Object.assign(this, {
      time: 0,
      wave: 0,
      wave_left: data.combat.waves[0].duration,
      minute: 0,
      grown: { hp: 1, atk: 1 },
      enemies: [],
      returning: [],
      effects: [],
      buffs: {},
      ammo: this.stats.magazine_size,
      reload: 0,
      fire_clock: 0,
      kills: 0,
      lowest: 1,
      boss_seconds: 0,
      level: 1,
      xp: 0,
    });
  }

  refresh() {
    const timed = Object.values(this.buffs || {}).flatMap(b => b.modifiers || []);
    this.stats = fold(this.base, [...this.fixed, ...this.choices.modifiers(), ...timed], this.weapon.magazine_limit || 0);
    this.hp = Math.min(this.hp, this.stats.max_hp);
  }

  run() {
    while (this.hp > 0 && this.wave < 4 && this.time < 1800) this.step();
    return {
      won: this.wave === 4,
      wave: this.wave + 1,
      seconds: this.time,
      kills: this.kills,
      level: this.level,
      lowest: this.lowest,
      boss_seconds: this.boss_seconds / 4,
      sets: this.choices.done.size,
    };
  }

  // A boss hunt: the sector's boss alone, shooting from a distance, against the clock. Answers the share of its health taken off.
  hunt(boss, { hp_multiplier, attack_multiplier, seconds }) {
    const full = boss.hp * HUNT_HP * hp_multiplier,
      kind = this.cast_list.boss;
    this.enemies = [
      {
        boss: true,
        kind: {},
        x: 1100,
        y: 430,
        hp: full,
        max: full,
        atk: boss.atk * attack_multiplier,
        stop: 680,
        def: boss.defense,
        mdef: this.data.combat.waves[0].boss_mdef,
        type: kind.damage_type || 'physical',
        speed: boss.speed,
        xp: 0,
        every: boss.attack_interval,
        clock: boss.attack_interval,
        ...UNHARMED,
      },
    ];
    this.hunting = true;
    while (this.hp > 0 && this.enemies.length && this.time < seconds) {
      this.time += STEP;
      this.act();
    }
    return this.enemies.length ? Math.max(0, 1 - this.enemies[0].hp / full) : 1;
  }

  step() {
    this.time += STEP;
    this.grow();
    this.choices.tick(STEP);
    this.advance_wave();
    this.act();
    this.lowest = Math.min(this.lowest, this.hp / this.stats.max_hp);
  }

  act() {
    const s = this.stats;
    this.hp = Math.min(s.max_hp, this.hp + (s.hp_regen + s.max_hp * s.regen_max_hp) * STEP);
    for (const key in this.buffs)
      if ((this.buffs[key].left -= STEP) <= 0) {
        delete this.buffs[key];
        this.refresh();
      }
    for (const e of this.enemies) this.advance_enemy(e);
    for (const f of [...this.effects]) this.advance_effect(f);
    this.cast();
    this.shoot();
  }

  // ---- monsters

  growth(stat, boss) {
    return 1 + (this.grown[stat] - 1) * (boss ? this.data.mission.minute_growth_boss_factor : 1);
  }

  grow() {
    if (Math.floor(this.time / 60) === this.minute) return;
    this.minute++;
    const before = [false, true].map(boss => [this.growth('hp', boss), this.growth('atk', boss)]),
      m = this.data.mission;
    this.grown.hp += m.minute_growth_hp[this.wave];
    this.grown.atk += m.minute_growth_atk[this.wave];
    for (const e of this.enemies) {
      const [hp, atk] = before[+e.boss],
        factor = this.growth('hp', e.boss) / hp;
      e.hp *= factor;
      e.max *= factor;
      e.atk *= this.growth('atk', e.boss) / atk;
    }
  }

  advance_wave() {
    const waves = this.data.combat.waves,
      m = this.data.mission,
      boss = this.enemies.some(e => e.boss);
    if (this.wave_left > 0) {
      this.wave_left -= STEP;
      if (this.wave_left <= 0) this.spawn(true);
    } else if (boss) this.boss_seconds += STEP;
    else if (++this.wave === waves.length) return;
    else this.wave_left = waves[this.wave].duration;
    this.returning = this.returning.map(t => t - STEP).filter(t => t > 0);
    const wanted = m.population_base + this.stage * m.population_per_chapter + this.wave * m.population_per_wave;
    for (let n = this.enemies.filter(e => !e.boss).length + this.returning.length; n < wanted; n++) this.spawn(false);
  }

  spawn(boss) {
    const { combat, mission: m, floors } = this.data,
      first = combat.waves[0],
      now = combat.waves[this.wave],
      set = this.cast_list,
      f = floors[this.floor];
    const kind = boss ? set.boss : set.normal[this.rng.weighted(set.normal.map(n => n.weight || 1))];
    const y = m.gate_center[1] + this.rng.between(-0.8, 0.8) * m.gate_radius[1];
    let hp =
      (boss ? first.boss_hp * BOSS_HP : first.hp) *
      this.growth('hp', boss) *
      f.monster_hp_multiplier *
      MISSION_HP *
      m.chapter_hp_step ** this.stage *
      m.mission_hp_base *
      (kind.hp || 1);
    let atk =
      (boss ? first.boss_atk : first.atk) *
      this.growth('atk', boss) *
      f.monster_damage_multiplier *
      MISSION_ATK *
      m.chapter_damage_step ** this.stage *
      m.mission_damage_base *
      m.stage_damage_multiplier *
      (kind.atk || 1);
    let stop = this.stop_line(y) + (boss ? combat.melee_stop_line.boss_offset : 0);
    if (kind.shot) {
      atk *= this.data.monster_sets._approach.shot_damage_scale;
      stop = Math.max(stop, Math.min(stop + this.rng.between(...kind.range), MUZZLE.x + 0.9 * this.stats.attack_range));
    }
    this.enemies.push({
      boss,
      kind,
      x: this.rng.between(...set.spawn_x),
      y,
      hp,
      max: hp,
      atk,
      stop,
      def: now.def + (boss ? BOSS_DEF : 0),
      mdef: boss ? now.boss_mdef : now.mdef,
      type: kind.damage_type || now.damage_type,
      speed: now.speed * (boss ? BOSS_SPEED : SPEED) * (kind.speed || 1),
      xp: now.xp * (boss ? BOSS_XP : 1),
      every: kind.shot ? kind.interval : boss ? 1.25 : 1.5,
      clock: kind.shot ? kind.windup : 0,
      ...UNHARMED,
      guard: kind.shield ? kind.shield.first : Infinity,
    });
  }

  stop_line(y) {
    const points = this.data.combat.melee_stop_line.points,
      [sx, sy] = this.data.socket,
      u = y - sy;
    let x = points[0][0];
    for (let i = 1; i < points.length && u > points[i - 1][1]; i++)
      x =
        points[i - 1][0] +
        (points[i][0] - points[i - 1][0]) * clamp((u - points[i - 1][1]) / (points[i][1] - points[i - 1][1]), 0, 1);
    return sx + x;
  }

  advance_enemy(e) {
    this.shield_neighbours(e);
    if (e.stun > 0) {
      e.stun -= STEP;
      return;
    }
    e.slow_left -= STEP;
    if (e.x > e.stop) {
      e.x = Math.max(e.stop, e.x - e.speed * STEP * (e.slow_left > 0 ? 1 - e.slow : 1));
      return;
    }
    if ((e.clock -= STEP) > 0) return;
    e.clock += e.every;
    this.hurt_hero(e);
  }

  shield_neighbours(e) {
    if ((e.guard -= STEP) > 0) return;
    const rule = e.kind.shield;
    e.guard = rule.every;
    const near = this.enemies
      .filter(o => !o.boss && distance(o, e) <= rule.radius && o.shield < (o.max * rule.pct) / 2)
      .sort((a, b) => distance(a, e) - distance(b, e));
    for (const o of near.slice(0, rule.targets)) o.shield = Math.max(o.shield, o.max * rule.pct);
  }

  hurt_hero(e) {
    if (this.buffs.guard || this.rng.next() < this.stats.evasion) return;
    const s = this.stats,
      d = this.data.combat.player_defense,
      k = this.hunting ? d.k_special_modes : defense_k(d, this.stage + 1, this.floor + 1);
    const taken = e.type === 'magical' ? 1 - s.mdef : k / (k + s.def);
    this.hp -= e.atk * taken * this.rng.between(0.8, 1.2) * (1 - s.damage_reduce);
  }

  // ---- damage

  aura() {
    const cut = !this.hunting && this.cast_list.boss_aura;
    return cut && this.enemies.some(e => e.boss) ? 1 - cut.damage_cut : 1;
  }

  lose(e, amount) {
    const final = amount * this.rng.between(0.8, 1.2) * this.aura(),
      soaked = Math.min(e.shield, final);
    e.shield -= soaked;
    e.hp -= final - soaked;
    if (e.hp > 0) return;
    const at = this.enemies.indexOf(e);
    if (at < 0) return;
    this.enemies.splice(at, 1);
    this.kills++;
    if (!e.boss) this.returning.push(this.data.mission.respawn_seconds);
    this.choices.killed(e);
    if (e.poison > 0) for (const o of this.enemies) if (distance(o, e) <= 150) this.poison(o);
  }

  // A hit of the weapon: attack against defence, then the rolls.
  strike(e, scale = 1, { head = false, critical = false } = {}) {
    const s = this.stats,
      t = this.buffs.tracer,
      hd = s.headshot_damage + (t ? t.headshot_damage_bonus : 0);
    let hit = (s.atk * (this.weapon.damage_coefficient || 1) * scale * 100) / (100 + e.def * (1 - s.ignore_def));
    if (head && critical) hit *= (s.crit_damage + hd) * 2;
    else if (head) hit *= hd;
    else if (critical) hit *= s.crit_damage;
    const locked = this.passive.type === 'precision_lock' ? head : this.passive.type === 'critical_headshot' && head && critical;
    if (locked) hit *= this.passive.conditional_damage_multiplier;
    if (this.buffs.sure) hit *= 1 + s.skill_damage;
    this.lose(e, hit * (1 + (e.boss ? s.boss_damage : 0)) * (1 + s.damage_increase) * (1 + s.physical_damage));
  }

  // A hit of a skill: the hero's own attribute, physical or magical.
  deal(e, multiplier) {
    if (e.hp <= 0) return;
    const s = this.stats,
      line = this.hero.primary_stat,
      magical = line === 'int';
    let hit = s[line] * (1 + s.skill_damage) * multiplier * (1 + (magical ? s.magical_damage : s.physical_damage));
    hit *= magical ? 1 - e.mdef * (1 - s.ignore_mdef) : 100 / (100 + e.def * (1 - s.ignore_def));
    if ((s.skill_crit > 0 || this.hero.id === 'evelyn' || this.hero.id === 'lin') && this.rng.next() < s.crit) hit *= s.crit_damage;
    this.lose(e, hit * (1 + (e.boss ? s.boss_damage : 0)) * (1 + s.damage_increase));
  }

  near(point, radius) {
    return this.enemies.filter(e => distance(e, point) <= radius);
  }
  // Everything close to the straight line from the muzzle through a point, nearest first.
  on_line(to, width, reach = 1500) {
    const d = distance(MUZZLE, to),
      ux = (to.x - MUZZLE.x) / d,
      uy = (to.y - MUZZLE.y) / d;
    const along = e => (e.x - MUZZLE.x) * ux + (e.y - MUZZLE.y) * uy;
    return this.enemies
      .filter(e => along(e) > 0 && along(e) < reach && Math.abs((e.x - MUZZLE.x) * uy - (e.y - MUZZLE.y) * ux) <= width)
      .sort((a, b) => along(a) - along(b));
  }
  poison(e) {
    if (e.poison >= this.passive.max_stacks) return;
    e.poison++;
    this.every(
      1,
      this.passive.duration_seconds,
      () => this.deal(e, this.passive.poison_multiplier),
      () => {
        e.poison--;
      },
    );
  }

  // Does something again and again for a while.
  every(interval, seconds, action, end) {
    this.effects.push({ interval, left: seconds, clock: interval, action, end });
  }
  advance_effect(f) {
    f.left -= STEP;
    if ((f.clock -= STEP) <= 1e-6) {
      f.clock += f.interval;
      f.action();
    }
    if (f.left <= 1e-6) {
      this.effects.splice(this.effects.indexOf(f), 1);
      if (f.end) f.end();
    }
  }

  // ---- the hero's hands

  target() {
    let best = null;
    for (const e of this.enemies)
      if (distance(e, MUZZLE) <= this.stats.attack_range && (!best || e.x - e.stop < best.x - best.stop)) best = e;
    return best;
  }

  cast() {
    for (const skill of this.actives) {
      skill.left -= STEP / Math.max(0.001, 1 - this.stats.cooldown_reduce);
      const target = skill.left <= 0 && this.target();
      if (!target) continue;
      skill.left = skill.cooldown_seconds;
      casts[skill.effect.type](this, skill.effect, target);
    }
  }

  shoot() {
    this.fire_clock -= STEP;
    if (this.reload > 0 && (this.reload -= STEP) <= 0) this.ammo = this.stats.magazine_size;
    const free = this.weapon.infinite_ammo || (this.buffs.speed && this.buffs.speed.free);
    while (this.fire_clock <= 0 && (free || (this.reload <= 0 && this.ammo > 0))) {
      const target = this.target();
      if (!target) break;
      this.fire_clock += 1 / this.stats.attack_speed;
      if (!free && --this.ammo === 0)
        this.reload =
          this.stats.reload_seconds *
          (this.passive.hp_threshold && this.hp < this.passive.hp_threshold * this.stats.max_hp
            ? 1 / (1 + this.passive.reload_speed_bonus)
            : 1);
      this.volley(target);
    }
    this.fire_clock = Math.max(0, this.fire_clock);
  }

  roll(extra_head = 0) {
    const s = this.stats,
      head = !!this.buffs.sure || this.rng.next() < s.headshot + extra_head;
    return { head, critical: (!head || !!this.passive.allow_critical_headshot) && this.rng.next() < s.crit };
  }

  volley(target) {
    const s = this.stats,
      { pellets = 1, spread_degrees = 0 } = this.weapon.shot_pattern || {},
      tracer = this.buffs.tracer;
    for (let i = 0; i < pellets; i++) {
      const rolled = this.roll(tracer ? tracer.headshot_chance_bonus : 0);
      if (pellets === 1) {
        this.bullet(target, rolled);
        continue;
      }
      const angle = ((i / (pellets - 1) - 0.5) * spread_degrees * Math.PI) / 180,
        dx = target.x - MUZZLE.x,
        dy = target.y - MUZZLE.y;
      const hit = this.on_line(
        { x: MUZZLE.x + dx * Math.cos(angle) - dy * Math.sin(angle), y: MUZZLE.y + dx * Math.sin(angle) + dy * Math.cos(angle) },
        ON_LINE,
        s.attack_range,
      )[0];
      if (hit) this.strike(hit, 1, rolled);
    }
    const others = this.near(MUZZLE, s.attack_range)
      .filter(e => e !== target)
      .sort((a, b) => distance(a, MUZZLE) - distance(b, MUZZLE));
    for (const e of others.slice(0, Math.floor(s.multishot + 0.001))) this.strike(e, s.multishot_damage, this.roll());
    if (this.buffs.spread) for (const e of others.slice(0, this.buffs.spread.targets - 1)) this.strike(e, 1, this.roll());
    for (const key of ['sure', 'spread', 'buff', 'tracer'])
      if (this.buffs[key] && --this.buffs[key].shots <= 0) {
        delete this.buffs[key];
        this.refresh();
      }
  }

  // One bullet with everything that the hero's passive adds to it.
  bullet(target, rolled) {
    const p = this.passive,
      s = this.stats,
      point = { x: target.x, y: target.y };
    if (p.type === 'steve_burn') {
      for (const e of this.near(point, 150)) {
        this.strike(e, 1, rolled);
        if (!e.burning && e.hp > 0) {
          e.burning = true;
          this.every(
            1,
            4,
            () => this.deal(e, p.burn_multiplier),
            () => {
              e.burning = false;
            },
          );
        }
      }
      return;
    }
    if (p.type === 'piercing' || (p.type === 'emily_pierce' && this.rng.next() < p.chance)) {
      const keep = this.buffs.tracer ? 1 : p.retention;
      this.on_line(target, ON_LINE)
        .slice(0, p.targets || 99)
        .forEach((e, i) => this.strike(e, Math.max(p.minimum_retention || 0, keep ** i), rolled));
      return;
    }
    this.strike(target, p.chain_multiplier || 1, rolled);
    if (p.type === 'noah_slow')
      for (const e of this.near(point, p.radius)) if (e !== target && e.x > point.x - 20) this.strike(e, 1, rolled);
    if (p.type === 'john_headshot' && rolled.head)
      for (const e of this.near(point, p.radius))
        this.deal(e, p.damage_multiplier * s.headshot_damage * (rolled.critical ? s.crit_damage : 1));
    if (p.type === 'rose_bloom' && rolled.critical) casts.plant(this, p);
    if (p.type === 'echo' && this.rng.next() < p.chance) this.deal(target, p.damage_multiplier);
    if (p.type === 'evelyn_toxin') for (const e of this.buffs.outbreak ? [...this.enemies] : [target]) if (e.hp > 0) this.poison(e);
    if (this.buffs.outbreak && --this.buffs.outbreak.shots <= 0) delete this.buffs.outbreak;
    if (p.type === 'lin_conversion' && this.rng.next() < p.chance)
      for (const skill of this.actives) skill.left -= p.cooldown_reduction_seconds;
    let from = target,
      hit = new Set([target]);
    for (let i = Math.floor(s.ricochet + 0.001); i > 0; i--) {
      const reach = this.near(from, this.data.combat.multi_target.ricochet_range).filter(e => e !== from),
        fresh = reach.filter(e => !hit.has(e)),
        list = fresh.length ? fresh : reach;
      if (!list.length) break;
      from = list.reduce((a, b) => (distance(a, from) < distance(b, from) ? a : b));
      hit.add(from);
      this.strike(from, s.ricochet_damage * (p.chain_multiplier || 1), rolled);
    }
  }
}

module.exports = { Fight };
