// What the documents of the collecting half must keep to: draws, gear, fusion, cards, talents, shop, farm,
// guild skills, lore and countries. A broken rule here would cost a player something: a refused save,
// a reward that cannot be given, a page with a hole in it.
// `load(path)` answers a parsed document under content/data; `fail(text)` reports one broken rule.

const { stats, takes } = require('../stats');

const TIERS = ['common', 'uncommon', 'rare', 'sr', 'ssr', 'ur'];
const ATTRIBUTES = ['str', 'dex', 'int'];

const DISHES = ['roasted_carrot', 'lettuce_salad', 'tomato_soup', 'baked_potato', 'camp_bread', 'herb_corn',
  'mushroom_soup', 'bean_stir_fry', 'wayfarer_stew', 'watcher_sandwich', 'mushroom_rice', 'pumpkin_pie', 'wild_risotto',
  'campfire_vegetables', 'berry_tart', 'golden_soup', 'guardian_feast', 'king_stew', 'starlight_rice', 'hunter_feast'];

const whole = (value, least, most = 1e12) => Number.isInteger(value) && value >= least && value <= most;
const COLOUR = /^[0-9a-f]{6}$/;
const text = value => typeof value === 'string' && value.trim() === value && value !== '';
const repeated = list => list.filter((item, at) => list.indexOf(item) !== at);

module.exports = function collecting(load, fail) {
  const heroes = load('core/heroes.json').heroes.map(hero => hero.id);

  function modifiers(list, where) {
    for (const { stat, operation, value } of list) {
      if (!takes(stat, operation)) fail(`${where}: "${operation}" does nothing to ${stat}`);
      if (!(value > 0)) fail(`${where}: ${stat} has no bonus`);
      if (stat === 'loot_quantity') fail(`${where}: only the sets of gear raise what is found`);
    }
  }

  function draws() {
    const draw = load('gacha.json');
    if (repeated(draw.hero_ids).length) fail(`gacha: ${repeated(draw.hero_ids)} stands in the pool twice`);
    for (const id of draw.hero_ids) if (!heroes.includes(id)) fail(`gacha: no hero ${id}, so every draw would be refused`);
    if (String(draw.tiers.map(tier => tier.id)) !== String(TIERS)) fail('gacha: the tiers must be the six card tiers, lowest first');
    const sum = draw.tiers.reduce((total, tier) => total + tier.weight, 0);
    if (sum !== draw.roll_total) fail(`gacha: the weights make ${sum}, not ${draw.roll_total}`);
    for (const tier of draw.tiers)
      if (tier.rate_text !== `${100 * tier.weight / sum}%`) fail(`gacha: ${tier.id} promises ${tier.rate_text}`);
    if (draw.ticket_cost_per_draw !== 1) fail('gacha: the draw buttons count one ticket for each card');
  }

  function items() {
    const all = load('inventory_items.json');
    for (const id of ['mithril', 'aetherite', 'set_stone', 'card_box_rare_sr', 'card_box_ssr'])
      if (!all[id]) fail(`inventory_items: ${id} is missing`);
    for (const [id, item] of Object.entries(all)) {
      for (const key of ['name', 'description', 'icon', 'category', 'use'])
        if (!text(item[key])) fail(`inventory_items: ${id} has no ${key}`);
      if (item.use !== 'hero_box') continue;
      if (!['rare', 'sr', 'ssr'].includes(item.tier)) fail(`inventory_items: a save could not keep the ${item.tier} cards of ${id}`);
      if (!whole(item.cards_per_pack, 1, 10)) fail(`inventory_items: 100 packs of ${id} give more cards than can wait`);
      if (id !== `card_box_${item.box_id}`) fail(`inventory_items: the season pass will not find ${id}`);
    }
    for (const [id, material] of Object.entries(load('market_materials.json'))) {
      if (!text(material.name) || !text(material.icon)) fail(`market_materials: ${id} needs a name and an icon`);
      if (material.bucket === 'item_inventory' && !all[id]) fail(`market_materials: ${id} is no item`);
    }
    for (const boss of load('bosses.json'))
      if (!load('market_materials.json')[boss.material]) fail(`market_materials: ${boss.material} of ${boss.name} is missing`);
  }

  function shop() {
    const { cash_offers: offers, hidden_offers: hidden, stash_prices: pages } = load('shop.json');
    for (const kind of ['premium_pass', 'market_license'])
      if (offers.filter(offer => offer.id === kind && offer.kind === kind).length !== 1) fail(`shop: there must be one ${kind}`);
    for (const offer of offers) {
      if (!whole(offer.cost, 1)) fail(`shop: ${offer.id} has no price`);
      if (!offer.kind && !['tickets', 'pick_axes'].includes(offer.receive)) fail(`shop: ${offer.id} can never be bought`);
    }
    if (!hidden.includes('diamonds') && !hidden.includes('gold')) fail('shop: Gold and Cash buy each other without end');
    if (pages.length > 9) fail('shop: only nine stash pages can be bought');
  }

  function gear() {
    const rules = load('gear.json');
    const pool = rules.option_pool.map(option => option.stat);
    if (!rules.random_options_enabled || !rules.upgrade_enabled) fail('gear: nothing could drop, or nothing could be forged');
    if (pool.length < 6 || repeated(pool).length) fail('gear: the best tier needs six different options');
    for (const option of rules.option_pool)
      if (!stats[option.stat]?.gear || ATTRIBUTES.includes(option.stat) || !(option.value > 0)) fail(`gear: an item with ${option.stat} would break its save`);
    for (const tier of TIERS) {
      if (!whole(rules.common_caps[tier], 1)) fail(`gear: ${tier} has no highest roll`);
      const [low, high] = rules.common_ranges[tier] || [];
      if (!(low > 0 && low < high)) fail(`gear: ${tier} has no range`);
    }
    const sets = Object.entries(load('gear_sets.json'));
    if (sets.length < 2) fail('gear_sets: a set reroll needs another set to go to');
    for (const [id, set] of sets) {
      if (!(set.hue >= 0 && set.hue < 1)) fail(`gear_sets: ${id} has no hue to dye its pieces in`);
      for (const step of ['2', '4', '6'])
        for (const [stat, value] of Object.entries(set.bonuses[step] || { nothing: 0 }))
          if (stats[stat]?.unit !== 'PERCENT' || !(value > 0)) fail(`gear_sets: ${id} gives ${stat} at ${step} pieces`);
    }
  }

  function fusion() {
    const { success_chance: chance, pity_limits: limits } = load('fusion.json');
    if (!(chance > 0 && chance <= 1)) fail('fusion: the chance must lie between 0 and 1');
    for (const tier of TIERS.slice(0, 5)) if (!whole(limits[tier], 1)) fail(`fusion: ${tier} has no guarantee`);
  }

  function collection() {
    const entries = load('collections.json'), sets = load('collection_sets.json');
    const wanted = heroes.flatMap(hero => TIERS.map(tier => `${hero}_${tier}`));
    if (String(entries.map(entry => entry.id)) !== String(wanted)) fail('collections: every hero needs six cards, in the order of the heroes');
    for (const entry of entries) {
      if (entry.id !== `${entry.hero_id}_${entry.tier}`) fail(`collections: ${entry.id} is filed under another card`);
      modifiers(entry.modifiers, `collections, ${entry.id}`);
    }
    for (const [hero, steps] of [['everyone', sets.milestones], ...Object.entries(sets.hero_milestones)]) {
      if (hero !== 'everyone' && !heroes.includes(hero)) fail(`collection_sets: no hero ${hero}`);
      for (const step of steps) modifiers(step.modifiers, `collection_sets, ${hero} at ${step.count}`);
    }
    for (const hero of load('core/heroes.json').heroes) {
      const bonus = sets.hero_combat_bonuses[hero.id];
      if (!bonus) { fail(`collection_sets: ${hero.id} has no bonus in battle`); continue; }
      if (String(bonus.thresholds) !== '4,6' || bonus.values.length !== 2) fail(`collection_sets: the page shows 4 and 6 cards for ${hero.id}`);
      if ((bonus.kind === 'autospell') !== (hero.primary_stat === 'int')) fail(`collection_sets: auto-spells are for INT heroes, see ${hero.id}`);
    }
  }

  function talents() {
    const nodes = load('talents.json').nodes;
    const places = new Set();
    const named = ['str_3', 'str_7', 'str_10', 'dex_3', 'int_3', 'int_6'];
    for (const id of named) if (!(nodes[id] && nodes[id].per_rank > 0)) fail(`talents: ${id} has no strength`);
    for (const branch of ATTRIBUTES)
      for (const id of ['0', 'ultimate_left', 'ultimate_right']) if (!nodes[`${branch}_${id}`]) fail(`talents: ${branch}_${id} is missing`);
    for (const [id, node] of Object.entries(nodes)) {
      const centre = { str: -265, dex: 0, int: 265 }[node.branch];
      const column = node.ultimate ? 'last' : Math.round((node.position[1] - 140) / 62);
      if (node.parents.length && !node.ultimate && !(column >= 0 && column <= 4)) fail(`talents: ${id} lies outside the board`);
      const place = node.parents.length ? `${node.branch} ${column} ${Math.sign(node.position[0] - centre)}` : `${node.branch} root`;
      if (places.has(place)) fail(`talents: ${id} covers another talent`);
      places.add(place);
      for (const parent of node.parents)
        if (!nodes[parent] || nodes[parent].max_rank < 5) fail(`talents: ${id} can never be learned after ${parent}`);
      if (typeof node.notable !== 'boolean' || !whole(node.max_rank, 1) || !whole(node.cost, 1)) fail(`talents: ${id} is not whole`);
      if (!node.description && !(node.modifiers || []).length) fail(`talents: ${id} does nothing`);
      modifiers(node.modifiers || [], `talents, ${id}`);
    }
  }

  function farm() {
    const { crops, foods, plot_prices: plots, sprinkler_price: sprinkler } = load('farm.json');
    if (!crops.carrot || crops.carrot.level !== 1) fail('farm: new players hold carrot seeds and must be able to plant them');
    if (plots.length !== 12 || !plots.every(price => whole(price, 1)) || !whole(sprinkler, 1)) fail('farm: twelve plots and a sprinkler are for sale');
    for (const [id, crop] of Object.entries(crops)) {
      if (!whole(crop.price, 1) || !whole(crop.sell, 1) || !whole(crop.xp, 0) || !whole(crop.level, 1, 15)) fail(`farm: ${id} has a wrong number`);
      if (!(crop.seconds > 0) || crop.seconds % 60) fail(`farm: the seed shop shows whole minutes, ${id} takes ${crop.seconds} s`);
      if (!whole(crop.yield_min, 1) || !whole(crop.yield_max, crop.yield_min)) fail(`farm: ${id} has no harvest`);
      if (!COLOUR.test(crop.color)) fail(`farm: ${id} has no colour for its seed bag`);
      const harvest = crop.sell * (crop.yield_min + crop.yield_max) / 2;
      if (harvest <= crop.price) fail(`farm: ${id} costs ${crop.price} and brings ${harvest}`);
    }
    if (String(Object.keys(foods)) !== String(DISHES)) fail('farm: the dishes must be the twenty of the collection, in its order');
    for (const [id, food] of Object.entries(foods)) {
      const amounts = Object.entries(food.recipe);
      if (amounts.length < 1 || amounts.length > 4) fail(`farm: the recipe of ${id} does not fit its page`);
      for (const [crop, amount] of amounts) if (!crops[crop] || !whole(amount, 1)) fail(`farm: ${id} needs ${amount} ${crop}`);
      if (!takes(food.stat, 'percent') && !['skill_damage', 'boss_damage'].includes(food.stat)) fail(`farm: ${id} raises ${food.stat}, which does nothing`);
      if (!whole(food.stars, 1, 6) || !whole(Math.round(food.value * 1e6) / 1e4, 1)) fail(`farm: ${id} needs stars and whole per cents`);
    }
  }

  function guild() {
    const skills = load('guild_talents.json');
    if (skills.length > 12 || repeated(skills.map(skill => skill.id)).length) fail('guild_talents: the page has room for twelve different skills');
    for (const skill of skills) {
      modifiers([skill], `guild_talents, ${skill.id}`);
      if (skill.value !== (skill.id === 'def' ? 10 : 0.01)) fail(`guild_talents: the page promises something else for ${skill.id}`);
    }
  }

  function stories() {
    const lore = load('lore.json').entries;
    for (const id of ['world', ...heroes]) {
      const entry = lore[id];
      if (!entry) { fail(`lore: nothing is told about ${id}`); continue; }
      if (!text(entry.title) || !text(entry.subtitle) || entry.sections.length < 2) fail(`lore: ${id} is unfinished`);
      for (const section of entry.sections.slice(0, 2)) if (section.text.length > 220) fail(`lore: "${section.title}" of ${id} is too long for its card`);
    }
    const countries = load('countries.json').countries;
    if (repeated(countries.map(country => country.code)).length || !countries.some(country => country.code === 'TH')) fail('countries: each once, and Thailand among them');
    for (const country of countries)
      if (!/^[A-Z]{2}$/.test(country.code) || !text(country.en) || !text(country.th)) fail(`countries: ${country.code} needs both names`);
  }

  for (const rules of [draws, items, shop, gear, fusion, collection, talents, farm, guild, stories]) rules();
};
