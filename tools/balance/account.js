// The account of someone who plays a few missions every day: cards, gems, gear, talents, collection and food, day by day.
// What a day brings follows the quests, chests and drops of the game; only the market, the guild and paid things are left out.
'use strict';
const { TIERS, item_modifier, passive_modifiers, fold, base_stats, scaled_skill } = require('./ledger');
const { power } = require('./power');
const { Random } = require('./random');

// A day's income: five quests, all point chests and a seventh of the weekly ones; after the missions ten minutes of endless play.
const DAY = { missions: 4, tickets: 15 + 25 + 18, pick_axes: 25 + 4, endless_cards: 20 };
const GEMS = {
  ruby: ['str'],
  amber: ['str'],
  emerald: ['dex'],
  jade: ['dex'],
  sapphire: ['int'],
  lapis_lazuli: ['int'],
  diamonds: ['str', 'dex', 'int'],
};
const GEM = {
  base: [10, 20, 30, 40, 50, 100],
  weight: [59, 20, 12, 5, 3, 1],
  fragments: [1, 2, 3, 5, 10, 50],
  price: [10, 20, 30, 50, 100, 500],
};
const GEM_PERCENT = ['amber', 'jade', 'lapis_lazuli', 'diamonds'],
  GEM_GROWS = ['ruby', 'emerald', 'sapphire', 'diamonds'],
  GEM_GROWTH = 300;
const MISSION_SLOTS = ['glasses', 'shirt', 'vest', 'hat', 'boots'],
  BRANCHES = ['str', 'dex', 'int'];
const PIECE_LEVEL_IRON = 100;

class Account {
  constructor(data, hero_id, seed = 7) {
    Object.assign(this, {
      data,
      hero: data.heroes[hero_id],
      rng: new Random(seed),
      day: 0,
      cards: { jane: { uncommon: 1 } },
      gems: new Set(),
      fragments: 0,
      level: 1,
      exp: 0,
      points: 0,
      talents: {},
      gear: {},
      iron: 0,
      crystals: 0,
      enhancement: 0,
      monsters: {},
      cleared: [0, 0, 0, 0, 0],
    });
    this.weapon = data.weapons[this.hero.weapon_id];
    if (hero_id !== 'jane') this.cards[hero_id] = { uncommon: 1 };
  }

  get tier() {
    const own = this.cards[this.hero.id];
    return [...TIERS].reverse().find(t => own[t]);
  }
  // The newest place won: [sector, floor], both from 0.
  get place() {
    const sector = Math.max(
      0,
      this.cleared.findLastIndex(n => n > 0),
    );
    return [sector, Math.max(0, this.cleared[sector] - 1)];
  }

  live(days) {
    for (let i = 0; i < days; i++) {
      this.day++;
      for (let n = 0; n < DAY.tickets; n++) this.draw();
      for (let n = 0; n < DAY.pick_axes; n++) this.dig();
      for (let n = 0; n < DAY.missions; n++) this.win(n);
      for (let n = 0; n < DAY.endless_cards; n++) this.find_monster();
      this.buy_gem();
      this.enhance();
      this.learn();
    }
  }

  draw() {
    const tier = this.rng.weighted(Object.fromEntries(this.data.gacha.tiers.map(t => [t.id, t.weight]))),
      own = (this.cards[this.rng.pick(this.data.gacha.hero_ids)] ??= {});
    own[tier] = (own[tier] || 0) + 1;
  }

  dig() {
    const tier = +this.rng.weighted(Object.fromEntries(GEM.weight.entries())),
      id = `${this.rng.pick(Object.keys(GEMS))}:${tier}`;
    if (this.gems.has(id)) this.fragments += GEM.fragments[tier];
    else this.gems.add(id);
  }
  buy_gem() {
    const stat = this.hero.primary_stat,
      missing = Object.keys(GEMS)
        .flatMap(kind => GEM.price.map((_, tier) => ({ id: `${kind}:${tier}`, tier, own: GEMS[kind].includes(stat) })))
        .filter(g => !this.gems.has(g.id));
    const wish = missing.sort((a, b) => b.own - a.own || b.tier - a.tier)[0];
    if (wish && this.fragments >= GEM.price[wish.tier]) {
      this.fragments -= GEM.price[wish.tier];
      this.gems.add(wish.id);
    }
  }

  win(nth) {
    const [sector, floor] = this.place,
      resources = (100 + 110 * sector + 20 * floor) / 100;
    this.exp += nth < 5 ? 100 : 25;
    if (this.exp >= 1000 && this.level < 100) {
      this.exp -= 1000;
      this.level++;
      this.points += 5;
    }
    this.crystals += 20 * resources;
    this.iron += 25 * resources;
    for (let n = 0; n < this.data.rewards.minimum_items; n++)
      this.keep_gear(this.roll_gear(this.rng.pick(MISSION_SLOTS), sector, floor));
    // a boss hunt brings gloves; it opens with the sector's last floor
    if (nth === 0 && this.cleared[sector] === 5) this.keep_gear(this.roll_gear('gloves', sector, 0));
    for (const slot in this.gear)
      while (this.iron >= PIECE_LEVEL_IRON && this.gear[slot].level < 15 && this.rng.next() < 0.3) {
        this.iron -= PIECE_LEVEL_IRON;
        this.gear[slot].level++;
      }
  }

  roll_gear(slot, sector, floor) {
    const { gear, rewards } = this.data,
      weights = { ...rewards.item_tiers[sector + 1] },
      keys = Object.keys(weights),
      shift = rewards.difficulty_shift_percent * floor;
    weights[keys[0]] -= shift;
    weights[keys[keys.length - 1]] += shift;
    const tier = this.rng.weighted(weights),
      count = TIERS.indexOf(tier) + 1;
    const options = this.rng
      .some(gear.option_pool, count)
      .map(o => ({ ...o, value: o.value * rewards.option_multipliers[this.rng.weighted(rewards.option_tiers[floor + 1])] }));
    const [low, high] = gear.common_ranges[tier],
      common = Array.from({ length: count }, () => ({ stat: this.rng.pick(BRANCHES), value: this.rng.between(low, high) }));
    return { slot, tier, level: 0, options, common, set: this.rng.pick(Object.keys(this.data.gear_sets)) };
  }
  keep_gear(piece) {
    const worn = this.gear[piece.slot];
    if (!worn) {
      this.gear[piece.slot] = piece;
      return;
    }
    const before = this.power();
    this.gear[piece.slot] = { ...piece, level: worn.level };
    if (this.power() <= before) this.gear[piece.slot] = worn;
    else this.gear[piece.slot].level = Math.min(worn.level, 10);
  }

  find_monster() {
    const [sector] = this.place,
      set = this.data.monster_sets[this.data.stages[sector].id],
      kind = this.rng.pick([...set.normal, set.boss]),
      tier = this.rng.weighted(this.data.monster_cards.endless.drop_chance.normal);
    const best = this.monsters[kind.id] || { tier: -1, sector, role: kind === set.boss ? 'boss' : kind.role };
    this.monsters[kind.id] = { ...best, tier: Math.max(best.tier, TIERS.indexOf(tier)) };
  }

  enhance() {
    while (this.enhancement < 20 && this.crystals >= 10 * (this.enhancement + 1)) {
      this.crystals -= 10 * (this.enhancement + 1);
      this.enhancement++;
    }
  }

  // Own branch first, then strength for health, then the rest.
  learn() {
    const { talents } = this.data,
      order = [this.hero.primary_stat, ...BRANCHES.filter(b => b !== this.hero.primary_stat)];
    for (const id of order.flatMap(b => Object.keys(talents).filter(k => talents[k].branch === b))) {
      const node = talents[id],
        cost = node.cost || 1;
      while (
        (this.talents[id] || 0) < node.max_rank &&
        this.points >= cost &&
        (this.talents[id] || node.parents.every(p => (this.talents[p] || 0) >= 5))
      ) {
        this.points -= cost;
        this.talents[id] = (this.talents[id] || 0) + 1;
      }
    }
  }

  // ---- what all of this adds to the hero

  modifiers() {
    return [
      ...this.gem_modifiers(),
      ...this.gear_modifiers(),
      ...this.talent_modifiers(),
      ...this.collection_modifiers(),
      ...this.monster_modifiers(),
      ...this.food_modifiers(),
    ];
  }

  gem_modifiers() {
    const out = [];
    for (const id of this.gems) {
      const [kind, tier] = id.split(':'),
        top = +tier === 5;
      for (const stat of GEMS[kind]) {
        out.push({ stat, operation: 'flat', value: GEM.base[tier] + (top && GEM_GROWS.includes(kind) ? GEM_GROWTH : 0) });
        if (top && GEM_PERCENT.includes(kind)) out.push({ stat, operation: 'percent', value: 0.25 });
      }
    }
    return out;
  }

  gear_modifiers() {
    const out = [],
      worth = 1 + this.level / 100,
      sets = {};
    for (const piece of Object.values(this.gear)) {
      for (const o of piece.common)
        out.push(item_modifier({ stat: o.stat, value: o.value * worth + piece.level * 0.01 * this.data.gear.common_scale }));
      for (const o of piece.options) out.push(item_modifier({ stat: o.stat, value: o.value * worth }));
      sets[piece.set] = (sets[piece.set] || 0) + 1;
    }
    for (const id in sets) {
      const step = [6, 4, 2].find(n => sets[id] >= n),
        bonuses = step ? this.data.gear_sets[id].bonuses[step] : {};
      for (const stat in bonuses) out.push({ stat, operation: 'flat', value: bonuses[stat] });
    }
    return out;
  }

  talent_modifiers() {
    const out = Object.entries(this.talents).flatMap(([id, rank]) =>
      (this.data.talents[id].modifiers || []).map(m => ({ ...m, value: m.value * rank })),
    );
    if (this.talents.str_ultimate_left) out.push({ stat: 'damage_increase', operation: 'flat', value: 0.2 });
    if (this.talents.str_ultimate_right) out.push({ stat: 'regen_max_hp', operation: 'flat', value: 0.01 });
    if (this.talents.dex_ultimate_left && this.hero.primary_stat === 'dex')
      out.push({ stat: 'multishot', operation: 'flat', value: 1 });
    if (this.talents.dex_ultimate_right) out.push({ stat: 'ricochet', operation: 'flat', value: 1 });
    return out;
  }

  collection_modifiers() {
    const { collections, collection_sets: sets } = this.data,
      held = collections.filter(e => (this.cards[e.hero_id] || {})[e.tier]),
      out = held.flatMap(e => e.modifiers);
    for (const hero in this.cards) {
      const count = held.filter(e => e.hero_id === hero).length;
      for (const step of sets.hero_milestones[hero] || sets.milestones)
        if (count >= step.count) out.push(...step.modifiers);
    }
    return out;
  }

  monster_modifiers() {
    const { slot_flat, stage_multiplier, role_stat, boss_share } = this.data.monster_cards.collection;
    return Object.values(this.monsters).flatMap(m =>
      (m.role === 'boss' ? BRANCHES : [role_stat[m.role]]).map(stat => ({
        stat,
        operation: 'flat',
        value: slot_flat[TIERS[m.tier]] * stage_multiplier[m.sector] * (m.role === 'boss' ? boss_share : 1),
      })),
    );
  }

  // The best dish a gardener of that many days can cook.
  food_modifiers() {
    const stars = Math.min(5, 1 + Math.floor(this.day / 14)),
      dish = Object.values(this.data.farm.foods)
        .filter(f => f.stat === 'atk' && f.stars <= stars)
        .pop();
    return dish ? [{ stat: dish.stat, operation: 'percent', value: dish.value }] : [];
  }

  stats() {
    const { data, hero, weapon, tier } = this,
      skills = hero.skill_slots.map(id => scaled_skill(data.skills[id], tier, data.skill_table)),
      passives = passive_modifiers(skills);
    return {
      passives,
      values: fold(
        base_stats(hero, weapon, data.tiers[tier].stat_multiplier, this.enhancement),
        [...passives, ...this.modifiers()],
        weapon.magazine_limit || 0,
      ),
    };
  }
  power() {
    const { passives, values } = this.stats();
    return power(values, this.weapon, this.hero, passives, this.data.combat);
  }
  loadout() {
    return { tier: this.tier, enhancement: this.enhancement, modifiers: this.modifiers() };
  }
}

module.exports = { Account };
