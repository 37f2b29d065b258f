// The player's decisions within a run: one stat for each level, Blood upgrades, run cards for Wood and books for Silver.
// A "player" takes whatever raises combat power most; the "plain" style follows the fixed order of the game's own self-check.
'use strict';
const { TIERS, FRACTIONS, fold, passive_modifiers, white } = require('./ledger');
const { power } = require('./power');

const PLAIN_ORDER = ['atk', 'attack_speed', 'def', 'max_hp', 'attack_range'];
const NO_HEADSHOTS = ['saki', 'evelyn', 'steve'];

class Choices {
  constructor(fight) {
    Object.assign(this, {
      fight,
      economy: fight.data.economy,
      cards: fight.data.field_cards,
      picked: [],
      upgrades: 0,
      blood: 0,
      silver: 0,
      wood: fight.data.economy.starting_wood,
      slots: [],
      kept: [],
      done: new Set(),
      counted: {},
      frozen: {},
      growth: {},
      haste: 0,
      haste_left: 0,
      offers: [],
      shop_left: 0,
      books: [],
      refreshes: fight.data.field_cards.initial_refreshes,
      second: 0,
      dirty: false,
    });
    this.passives = passive_modifiers(fight.skills);
  }

  modifiers() {
    return [...this.picked, ...this.books, ...this.card_modifiers()];
  }

  tick(step) {
    const f = this.fight,
      s = f.stats;
    if (this.haste_left > 0 && (this.haste_left -= step) <= 0) {
      this.haste = 0;
      this.dirty = true;
    }
    this.second += step;
    if (this.second < 1) return;
    this.second -= 1;
    const income = {};
    for (const e of this.effects('income_second')) income[e.stat] = (income[e.stat] || 0) + e.value;
    this.wood += this.economy.wood_per_second * (1 + s.wood_income) + (income.wood || 0);
    this.silver += (income.silver || 0) + s.silver_rate;
    this.blood += (income.blood || 0) + s.blood_rate;
    for (const e of this.effects('per_second')) this.grow(e);
    this.upgrade();
    if (f.style === 'player') {
      this.draw_card();
      this.shop();
    }
    if (this.dirty) {
      this.dirty = false;
      f.refresh();
    }
  }

  // ---- kills and levels

  killed(enemy) {
    const f = this.fight,
      e = this.economy,
      { max_level, xp_base, xp_per_level } = f.data.combat;
    this.blood += e.blood_per_kill * (1 + f.stats.blood_income);
    if (f.rng.next() < e.silver_drop_chance) this.silver += f.rng.whole(e.silver_min, e.silver_max) * (1 + f.stats.silver_income);
    for (const rule of this.effects('per_kill')) this.grow(rule);
    for (const rule of this.effects('kill_haste')) {
      this.haste = Math.min(rule.cap, this.haste + 1);
      this.haste_left = rule.duration;
      this.dirty = true;
    }
    for (const id of enemy.boss ? [] : this.slots.filter(id => id in this.counted))
      if (++this.counted[id] >= this.card(id).stack_target) {
        delete this.counted[id];
        this.slots.splice(this.slots.indexOf(id), 1);
        this.kept.push(id);
        this.complete_sets();
      }
    if (f.level >= max_level) return;
    f.xp += enemy.xp * 0.5 * (1 + f.stats.xp_income);
    while (f.level < max_level && f.xp >= xp_base + f.level * xp_per_level) {
      f.xp -= xp_base + f.level * xp_per_level;
      f.level++;
      this.pick_stat();
    }
  }

  pick_stat() {
    const { fight: f, economy } = this,
      { stats, band_levels, rarity_span } = economy.level_up,
      headless = NO_HEADSHOTS.includes(f.hero.id);
    const open = Object.keys(stats).filter(
      k =>
        !stats[k].special &&
        k in f.stats &&
        !(headless && k.startsWith('headshot')) &&
        !(k === 'magazine_size' && f.weapon.magazine_limit === 1),
    );
    const offers = f.rng.some(open, economy.stat_choice_count).map(key => {
      const [low, high] = stats[key].bands[band_levels.filter(l => l <= f.level).length - 1],
        span = rarity_span[f.rng.weighted(Object.fromEntries(economy.stat_rarities.map(r => [r.id, r.weight])))];
      const step = stats[key].step || 1,
        gain = Math.min(high, Math.max(low, Math.round((low + (high - low) * f.rng.between(...span)) / step) * step));
      return this.level_modifier(key, gain / 100);
    });
    const plain = PLAIN_ORDER.map(key => offers.find(o => o.stat === key)).find(Boolean) || offers[0];
    this.picked.push(f.style === 'plain' ? plain : this.best(offers, o => [o]));
    f.refresh();
  }

  level_modifier(stat, share) {
    if (stat === 'atk') return { stat, operation: 'percent', value: share };
    return {
      stat,
      operation: 'flat',
      value: FRACTIONS.has(stat) ? share : share * white(this.fight.base, [...this.fight.fixed, ...this.modifiers()], stat),
    };
  }

  worth(modifiers) {
    const f = this.fight;
    return power(
      fold(f.base, [...f.fixed, ...this.modifiers(), ...modifiers], f.weapon.magazine_limit || 0),
      f.weapon,
      f.hero,
      this.passives,
      f.data.combat,
    );
  }
  best(list, modifiers) {
    const rated = list.map(item => [item, this.worth(modifiers(item))]);
    return rated.reduce((a, b) => (b[1] > a[1] ? b : a))[0];
  }

  // ---- Blood and Silver

  upgrade() {
    const u = this.economy.upgrade,
      cost = u.blood_base + this.upgrades * u.blood_step;
    if (this.upgrades >= u.max_level || this.blood < cost) return;
    this.blood -= cost;
    const gain = u.atk_base + this.upgrades * u.atk_growth;
    for (const stat of ['str', 'dex', 'int']) this.picked.push({ stat, operation: 'flat', value: gain });
    this.picked.push({ stat: 'def', operation: 'flat', value: u.def_base + this.upgrades * u.def_growth });
    this.upgrades++;
    this.dirty = true;
  }

  shop() {
    const shop = this.economy.shop,
      f = this.fight;
    if (this.shop_left-- <= 0) {
      this.shop_left = 60;
      this.offers = f.rng.some(Object.keys(shop), 3);
    }
    for (const id of [...this.offers]) {
      const item = shop[id];
      if (this.silver < item.silver_cost || !(item.effect === 'book' || item.xp || item.wood)) continue;
      const useful = item.effect === 'book' && this.worth(item.modifiers) > this.worth([]) * 1.004;
      if (item.effect === 'book' && !useful) {
        this.offers.splice(this.offers.indexOf(id), 1);
        continue;
      }
      this.silver -= item.silver_cost;
      this.offers.splice(this.offers.indexOf(id), 1);
      if (useful) {
        this.books.push(...item.modifiers);
        this.dirty = true;
      }
      this.wood += item.wood_min ? f.rng.whole(item.wood_min, item.wood_max) : 0;
      if (item.xp) f.xp += item.xp / 2;
    }
  }

  // ---- run cards

  card(id) {
    return this.cards.cards.find(c => c.id === id);
  }
  active() {
    return [...this.slots.filter(id => !(id in this.counted)), ...this.kept];
  }
  // Rebuilt only when a card comes, goes or begins to count: it is asked for at every kill.
  all_effects() {
    const key = `${this.slots}|${Object.keys(this.counted)}|${this.kept}|${this.done.size}`;
    if (this.known !== key) {
      this.known = key;
      this.known_effects = this.list_effects();
    }
    return this.known_effects;
  }
  list_effects() {
    return [...this.active().map(id => this.card(id)), ...this.cards.sets.filter(s => this.done.has(s.id))].flatMap(owner =>
      owner.effects.map(e => ({ ...e, owner: owner.id })),
    );
  }
  effects(kind) {
    return this.all_effects().filter(e => e.kind === kind);
  }

  grow(rule) {
    const key = `${rule.owner}:${rule.stat}`;
    this.growth[key] = Math.min(rule.cap, (this.growth[key] || 0) + rule.value);
    this.dirty = true;
  }

  card_modifiers() {
    const out = this.all_effects()
      .filter(e => !e.kind)
      .map(e =>
        e.operation === 'snapshot' ? { stat: e.stat, operation: 'flat', value: (this.frozen[e.owner] || {})[e.stat] || 0 } : e,
      );
    for (const key in this.growth) out.push({ stat: key.split(':')[1], operation: 'flat', value: this.growth[key] });
    if (this.haste)
      out.push({ stat: 'attack_speed', operation: 'percent', value: this.effects('kill_haste')[0].value * this.haste });
    return out;
  }

  draw_card() {
    const { fight: f, cards } = this;
    if (this.wood < cards.draw_cost_wood) return;
    const open = cards.cards.filter(c => !this.slots.includes(c.id) && !this.kept.includes(c.id) && this.unlocked(c)),
      mate = c => this.slots.some(id => this.card(id).set_id === c.set_id);
    let offers = f.rng.some(open, cards.choices_per_draw);
    if (!offers.length) return;
    this.wood -= cards.draw_cost_wood;
    while (this.slots.length > 1 && this.refreshes > 0 && !offers.some(mate)) {
      this.refreshes--;
      offers = f.rng.some(open, cards.choices_per_draw);
    }
    // a card of a set that was begun counts for the share of the set bonus that it brings closer
    const value = c => {
      const set = cards.sets.find(s => s.id === c.set_id),
        held = set.required.filter(id => this.slots.includes(id) || this.kept.includes(id)).length,
        plain = list => list.filter(e => !e.kind && e.operation !== 'snapshot');
      return (
        this.worth(plain(c.effects)) / this.worth([]) +
        ((this.worth(plain(set.effects)) / this.worth([]) - 1 + 0.05) * 2 * held) / set.required.length
      );
    };
    const taken = offers.map(c => [c, value(c)]).reduce((a, b) => (b[1] > a[1] ? b : a))[0];
    if (this.slots.length >= cards.initial_slots) this.make_room(taken);
    this.slots.push(taken.id);
    this.frozen[taken.id] = Object.fromEntries(
      taken.effects
        .filter(e => e.operation === 'snapshot')
        .map(e => [e.stat, e.value * white(f.base, [...f.fixed, ...this.modifiers()], e.stat)]),
    );
    if (taken.stack) this.counted[taken.id] = 0;
    this.complete_sets();
  }

  // The card that leaves is one whose set is farthest from done.
  make_room(card) {
    const mates = id =>
      this.slots.filter(other => this.card(other).set_id === this.card(id).set_id).length +
      (this.card(id).set_id === card.set_id ? 9 : 0) +
      (id in this.counted ? 1 : 0);
    const leaving = this.slots.reduce((a, b) => (mates(b) < mates(a) ? b : a));
    this.slots.splice(this.slots.indexOf(leaving), 1);
    delete this.counted[leaving];
  }

  unlocked(card) {
    const { time, wave } = this.fight;
    if (card.available_from_start || (card.tier === 'ssr' && card.stack)) return true;
    return { rare: time >= 60, sr: wave >= 1, ssr: wave >= 2 }[card.tier] ?? TIERS.includes(card.tier);
  }

  complete_sets() {
    for (const set of this.cards.sets) {
      const live = this.active();
      if (this.done.has(set.id) || !set.required.every(id => live.includes(id))) continue;
      this.done.add(set.id);
      this.slots = this.slots.filter(id => !set.required.includes(id));
      this.kept = [...new Set([...this.kept, ...set.required])];
    }
    this.dirty = true;
  }
}

module.exports = { Choices };
