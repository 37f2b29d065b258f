#!/usr/bin/env node
// Shows whether the numbers under content/data/ still give the game that content/data/BALANCE.md promises, and fails when
// they do not. It plays whole missions through the built game, without a window; name parts to run only those: first, later,
// between, outgrown, lucky, weeks, months, heroes, choices.
'use strict';
const { load } = require('./balance/data');
const { Players } = require('./balance/players');
const { faults, expect, within, mean, middle, table } = require('./balance/report');
const { weeks } = require('./balance/weeks');

const PROMISES = {
  // Whoever only takes what a new level offers and presses UPGRADE, whoever takes anything at all, and whoever chooses well: so much
  // health is left.
  // Danger comes early: the wall feels its first blow within so many seconds, and who does nothing at all has no more than so much
  // of it left at some time in the first wave.
  first: {
    seeds: 96,
    won: 0.9, // of the missions: some call for more monsters than they can take
    least_health: { levels: 0.35, any: 0.45, good: 0.65 },
    seconds: [1200, 1800],
    level: [30, 40],
    struck_after: 120,
    idle_health: 0.85,
  },
  // The first evening: one thing at a time, whichever comes to mind, every few seconds. All win, the slow one not always. Each later
  // wave is a danger again, more so to who only watches it. Who lets skills cast by themselves is strong, and finds that danger in
  // calling for more monsters. Level-ups and upgrades go on into the last wave, and three wins pay for a first upgrade of gear.
  later: {
    seeds: 96,
    newcomers: {
      quick: { how: { press_every: 6 }, won: 0.9, least: [0.9, 0.87, 0.82] },
      slow: { how: { press_every: 12 }, won: 0.85, least: [0.9, 0.8, 0.7] },
      strong: { how: { press_every: 12, cast_themselves: true }, won: 0.88, least: [0.9, 0.88, 0.86] },
      daring: { how: { press_every: 12, cast_themselves: true, wood_every: 90 }, won: 0.8, least: [0.9, 0.85, 0.75] },
      eager: { how: { choices: 'good', wood_every: 30 }, won: 0.85, least: [0.88, 0.9, 0.9] }, // takes the best of all there is, and calls at every chance
    },
    watched: [0.85, 0.8, 0.6],
    boss: 18, // seconds that the last one lives, whoever of these plays: time enough to strike the wall
    blow: 0.23, // the heaviest that is not a boss's, also by somebody who was called
    growing: 1000, // seconds
    iron: 130,
  },
  // Between the bosses, too, and from monsters that nobody has called, whoever acts feels danger in every wave of every sector: on a
  // difficulty that suits them so much of the wall falls at once, however well they choose, and it stands again when the boss comes.
  between: {
    seeds: 96,
    newcomers: { quick: { press_every: 6 }, slow: { press_every: 12 }, strong: { press_every: 12, cast_themselves: true }, good: { choices: 'good' } },
    settled: { quick: { press_every: 6, cast_themselves: true }, slow: { press_every: 12, cast_themselves: true }, good: { choices: 'good' } },
    sectors: [2, 3, 4, 5],
    fell: [0.12, 0.54],
    at_once: 0.24, // in the last wave of the first two sectors, within a few seconds, and in none before it as much
    blow: 0.2, // in the first sector, the heaviest of a mission that is not a boss's
    to_last_boss: 0.15, // in the first sector, and none before it takes as much
    stands: 0.85,
    won: 0.75, // of first tries, by whoever has just come with the recommended power
  },
  // What one has outgrown is a matter of minutes: who has collected on a server since the first evening is through with the rest of
  // the first sector as soon as its waves are. Who calls for more monsters is in danger there, too, grows further and takes more home.
  outgrown: {
    seeds: 48,
    places: ['1-2', '1-3', '1-4', '1-5'],
    wood_every: 20, // seconds
    seconds: 1400,
    won: 0.9, // by who calls
    called: 0.12, // of the wall, in the middle wave
    more: 1.5, // upgrades
    iron: 1.04, // times as much
  },
  // Who has drawn an SSR card on the first evening finds the next difficulties easier, not empty, and is through with each of them
  // sooner. Who then calls for more monsters is in danger, and grows faster by it; a higher difficulty pays more.
  lucky: {
    seeds: 48,
    heroes: ['steve', 'jane', 'saki'],
    wood_every: 60,
    won: 0.75,
    fell: 0.05, // of the wall, in the middle wave, while they call nobody
    called: 0.08, // and when they call
    seconds: 1700, // of the longest mission
    more: 0.5, // upgrades
    pays: 1.2, // times the Gold of the difficulty before
  },
  months: {
    days: 60,
    accounts: Array.from({ length: 24 }, (_, i) => i + 1),
    // the day on which somebody with 40 minutes an evening first wins there; nobody sees the end of the game within six weeks,
    // however well they play
    first_wins: [['2-1', 2, 4], ['3-1', 5, 8], ['4-1', 8, 20], ['5-1', 12, 60], ['5-5', 42, Infinity]],
    end: { days: 120, accounts: 8 }, // and on a server everybody can see it: the middle one of so many within so many days
    longest_wait: [[21, 8], [60, 21]], // so many days without anything new, within the first so many
    power: { ready: [0.65, 1], low: [0, 0.35] }, // share of fights for something new that are won, by what the mission page says before
    hunts: { first: 0.2, days: 35 }, // the first try brings something home, the kill follows within so many days
  },
  heroes: [0.7, 1.55], // monster health that a hero can beat, against the middle one of all heroes
  choices: 1.15, // how much more a run with good choices beats than one with any, and that than one with none
};
// Who first tries the difficulties of the first sector: their card, and how much stronger than with nothing but that card they are.
// Two wins buy an SSR hero, so that is whom everybody has from the third on.
const EVENING = [
  { tier: 'uncommon', strength: 1 },
  { tier: 'uncommon', strength: 1.75 },
  { tier: 'ssr', strength: 1.4 },
  { tier: 'ssr', strength: 1.65 },
  { tier: 'ssr', strength: 1.9 },
];
const NEW = { tier: 'uncommon', enhancement: 0, modifiers: [] };
const FIRST = [0, 1],
  LATER = [2, 0]; // where they are tried: sector and difficulty, both from 0. The very first missions are too easy to tell
const MONSTERS = { health: [0.1, 9], seeds: 24 }; // to try a hero's strength on
const boss = (runs, wave = 3) => middle(runs.map(r => r.boss_times[wave] ?? 0)); // seconds that the boss of a wave lived

// A new player with Jane's first card, on the first mission. Two of them don't act: one makes no choice, the other doesn't even cast.
async function first(data, players) {
  const p = PROMISES.first,
    rows = [];
  for (const choices of ['nothing', 'none', ...Object.keys(p.least_health)]) {
    const runs = await Promise.all(Array.from({ length: p.seeds }, (_, i) => players.play('jane', NEW, [0, 0], { seed: i + 1, choices }))),
      won = runs.filter(r => r.won).length,
      health = mean(runs, 'least_health'),
      level = mean(runs, 'level'),
      struck = middle(runs.map(r => r.struck_after)),
      least_health = p.least_health[choices];
    rows.push([
      choices,
      `${won}/${p.seeds}`,
      mean(runs, 'wave').toFixed(1),
      health.toFixed(2),
      Math.round(struck),
      of_waves(runs, 'least_of_wave')[0].toFixed(2),
      Math.round(mean(runs, 'seconds')),
      level.toFixed(0),
      Math.round(mean(runs, 'kills')),
      Math.round(boss(runs)),
    ]);
    const who = `a new player with ${choices} choices`;
    expect(struck <= p.struck_after, `${who} feels safe for ${Math.round(struck)} seconds`);
    if (choices === 'nothing') expect(of_waves(runs, 'least_of_wave')[0] <= p.idle_health, 'who does nothing hardly notices the first wave');
    if (!least_health) continue;
    expect(won >= p.won * p.seeds, `${who} wins ${won} of ${p.seeds} first missions`);
    expect(health >= least_health, `${who} falls to ${health.toFixed(2)} of the health on average`);
    expect(
      runs.every(r => !r.won || within(r.seconds, p.seconds)),
      `${who} does not take ${p.seconds.join(' to ')} seconds for a first mission`,
    );
    expect(within(level, p.level), `${who} ends a first mission at level ${level}`);
  }
  table('The first mission', ['choices', 'won', 'wave', 'least health', 'struck after', 'of wave 1', 'seconds', 'level', 'kills', 'seconds of the last boss'], rows);
}

// What is left of the wall in each later wave of the first three missions, for who acts and for who watches it.
async function later(data, players) {
  const p = PROMISES.later,
    waves = [1, 2, 3],
    left = (runs, wave) => runs.reduce((sum, r) => sum + r.least_of_wave[wave], 0) / runs.length,
    rows = [],
    iron = {};
  for (const floor of [0, 1, 2]) {
    const accounts = evening(data, floor),
      play = how => Promise.all(Array.from({ length: p.seeds }, (_, i) => players.play(undefined, accounts[i % accounts.length], [0, floor], { seed: i + 1, ...how }))),
      watched = await Promise.all(waves.map(async wave => left(await play({ choices: 'levels', active_waves: wave }), wave)));
    for (const [newcomer, { how, won, least }] of Object.entries(p.newcomers)) {
      const runs = await play(how),
        wins = mean(runs, 'won'),
        grown = middle(runs.map(r => r.grown_after)),
        upgrades = Math.max(...runs.map(r => r.upgrades)),
        last = boss(runs),
        blow = mean(runs, 'blow'),
        who = `on difficulty ${floor + 1}, a ${newcomer} newcomer`;
      iron[newcomer] = (iron[newcomer] ?? 0) + mean(runs.filter(r => r.won), 'iron');
      rows.push([
        `${floor + 1}, ${newcomer}`,
        `${Math.round(wins * 100)}%`,
        ...waves.map(wave => left(runs, wave).toFixed(2)),
        Math.round(last),
        blow.toFixed(2),
        ...watched.map(health => (newcomer === 'quick' ? health.toFixed(2) : '')),
        grown < 3600 ? Math.round(grown) : 'never',
        upgrades,
      ]);
      expect(wins >= won, `${who} wins ${Math.round(wins * 100)}% of the missions`);
      waves.forEach((wave, i) => expect(left(runs, wave) <= least[i], `${who} is never in danger in wave ${wave + 1}`));
      expect(last >= p.boss, `${who} fells the last boss within ${Math.round(last)} seconds`);
      expect(blow <= p.blow, `${who} loses ${blow.toFixed(2)} of the wall at one blow`);
      expect(grown >= p.growing, `${who} has reached the last level after ${Math.round(grown)} seconds`);
      expect(upgrades < data.upgrades, `${who} runs out of upgrades`);
    }
    watched.forEach((health, i) => expect(health <= p.watched[i], `on difficulty ${floor + 1}, who watches wave ${waves[i] + 1} keeps ${health.toFixed(2)} of the wall`));
  }
  table(
    'The first evening: what is left of the wall',
    ['difficulty, newcomer', 'won', ...waves.map(wave => `wave ${wave + 1}`), 'last boss, seconds', 'heaviest blow', ...waves.map(wave => `${wave + 1} watched`), 'last level', 'most upgrades'],
    rows,
  );
  console.log(`  Three wins bring ${Math.round(iron.quick)} iron, or ${Math.round(iron.slow)} to a slow newcomer.`);
  expect(iron.slow >= p.iron, `the first three wins bring a slow newcomer ${Math.round(iron.slow)} iron`);
}

const WAVES = [0, 1, 2, 3];
const ENOUGH = 6; // accounts that come to a difficulty within two months, to speak of it
const of_waves = (runs, key) => WAVES.map(wave => runs.reduce((sum, r) => sum + r[key][wave], 0) / runs.length);
const stronger = times => ['atk', 'max_hp'].map(stat => ({ stat, operation: 'percent', value: times - 1 }));

function evening(data, floor) {
  const { tier, strength } = EVENING[floor],
    heroes = tier === 'ssr' ? Object.keys(data.heroes) : ['jane'];
  return heroes.map(hero => ({ hero, tier, enhancement: 0, modifiers: stronger(strength) }));
}

// What monsters do to the wall that nobody has called: the usual ones, what is left of it when a wave's boss comes, and what falls while
// that is there. Before newcomers on their first evening, and in later sectors before those who have just come there.
async function between(data, players) {
  const p = PROMISES.between,
    rows = [];
  async function feel(place, who, how, accounts) {
    const [sector, floor] = place.split('-').map(Number),
      runs = await Promise.all(
        Array.from({ length: p.seeds }, (_, i) => {
          const { hero, ...account } = accounts[i % accounts.length];
          return players.play(hero, account, [sector - 1, floor - 1], { seed: i + 1, calls: false, ...how });
        }),
      ),
      wins = mean(runs, 'won'),
      falls = of_waves(runs, 'fell'),
      to_bosses = of_waves(runs, 'fell_to_boss'),
      met = of_waves(runs.filter(r => r.won), 'met'),
      lived = WAVES.map(wave => Math.round(boss(runs, wave))),
      at_once = of_waves(runs, 'rush'),
      blow = mean(runs, 'blow');
    rows.push([
      `${place}, ${who}`,
      `${Math.round(wins * 100)}%`,
      ...[...falls, ...met, ...to_bosses].map(share => share.toFixed(2)),
      ...lived,
      ...[at_once[3], blow].map(share => share.toFixed(2)),
    ]);
    expect(wins >= p.won, `on ${place}, ${who} hands win ${Math.round(wins * 100)}% of the missions`);
    for (const wave of WAVES) {
      expect(within(falls[wave], p.fell), `on ${place}, ${who} hands lose ${falls[wave].toFixed(3)} of the wall before the boss of wave ${wave + 1}`);
      expect(met[wave] >= p.stands, `on ${place}, ${who} hands meet the boss of wave ${wave + 1} with ${met[wave].toFixed(2)} of the wall`);
    }
    if (sector > 2) return;
    expect(at_once[3] >= p.at_once && at_once[3] > Math.max(...at_once.slice(0, 3)), `on ${place}, ${who} hands are struck no harder in the last wave`);
    if (sector > 1) return;
    const [last, ...before] = [...to_bosses].reverse();
    expect(blow <= p.blow, `on ${place}, ${who} hands lose ${blow.toFixed(2)} of the wall at one blow`);
    expect(last >= p.to_last_boss && last > Math.max(...before), `on ${place}, the last boss takes no more than ${last.toFixed(2)} of the wall from ${who} hands`);
  }
  for (const floor of EVENING.keys()) for (const [who, how] of Object.entries(p.newcomers)) await feel(`1-${floor + 1}`, who, how, evening(data, floor));
  const settled = await players.settled();
  for (const sector of p.sectors)
    for (const { floor } of data.floors) {
      const place = `${sector}-${floor}`,
        accounts = settled(place, asked_power(data, place));
      if (accounts.length >= ENOUGH) for (const [who, how] of Object.entries(p.settled)) await feel(place, who, how, accounts);
      else expect(floor > 1, `hardly anybody comes to ${place} within two months`);
    }
  table(
    'How deep the wall falls in each wave, what stands when its boss comes, what falls to that and how many seconds it lives, what the last wave takes within six seconds, and the heaviest usual blow',
    ['difficulty, hands', 'won', ...['wave', 'met', 'boss', 'lives'].flatMap(what => WAVES.map(wave => `${what} ${wave + 1}`)), 'at once', 'blow'],
    rows,
  );
}

// Danger that one calls for oneself, where no other is left.
async function outgrown(data, players) {
  const p = PROMISES.outgrown,
    settled = await players.settled(),
    rows = [];
  for (const place of p.places) {
    const accounts = settled(place),
      floor = Number(place.split('-')[1]) - 1,
      play = how =>
        Promise.all(
          Array.from({ length: p.seeds }, (_, i) =>
            players.play(undefined, accounts[i % accounts.length], [0, floor], { seed: i + 1, ...PROMISES.between.settled.quick, ...how }),
          ),
        ),
      both = [await play({ calls: false }), await play({ wood_every: p.wood_every })],
      wins = both.map(runs => mean(runs, 'won')),
      fell = both.map(runs => middle(of_waves(runs, 'fell'))),
      seconds = middle(both[0].map(r => r.seconds)),
      upgrades = both.map(runs => mean(runs, 'upgrades')),
      iron = both.map(runs => mean(runs.filter(r => r.won), 'iron'));
    rows.push([
      place,
      ...wins.map(share => `${Math.round(share * 100)}%`),
      ...fell.map(share => share.toFixed(2)),
      Math.round(seconds),
      ...upgrades.map(count => count.toFixed(1)),
      ...iron.map(Math.round),
    ]);
    expect(seconds <= p.seconds, `on ${place}, who has outgrown it waits ${Math.round(seconds)} seconds for the end`);
    expect(wins[1] >= p.won, `on ${place}, who has outgrown it and calls for more wins ${Math.round(wins[1] * 100)}% of the missions`);
    expect(fell[1] >= p.called, `on ${place}, who has outgrown it loses ${fell[1].toFixed(3)} of the wall to those that they call`);
    expect(upgrades[1] - upgrades[0] >= p.more, `on ${place}, who has outgrown it grows hardly more by calling`);
    expect(iron[1] >= iron[0] * p.iron, `on ${place}, who has outgrown it takes hardly more home by calling`);
  }
  table(
    'What collectors have outgrown',
    ['difficulty', 'won', 'who calls', 'wall falls by', 'who calls', 'seconds', 'upgrades', 'who calls', 'iron', 'who calls'],
    rows,
  );
}

// An SSR card on the first evening. Each difficulty finds its hero a little stronger than the one before.
const LUCKY = { 1: 1.2, 2: 1.6, 3: 1.9, 4: 2.2 };
async function lucky(data, players) {
  const p = PROMISES.lucky,
    rows = [];
  for (const hero of p.heroes)
    for (const [floor, strength] of Object.entries(LUCKY)) {
      const account = { tier: 'ssr', enhancement: 0, modifiers: stronger(strength) },
        play = how => Promise.all(Array.from({ length: p.seeds }, (_, i) => players.play(hero, account, [0, Number(floor)], { seed: i + 1, press_every: 6, ...how }))),
        [alone, calling] = [await play({ calls: false }), await play({ wood_every: p.wood_every })],
        fell = [alone, calling].map(runs => middle(of_waves(runs, 'fell'))),
        seconds = middle(alone.map(r => r.seconds)),
        upgrades = [alone, calling].map(runs => mean(runs, 'upgrades')),
        wins = mean(alone, 'won'),
        who = `on difficulty ${Number(floor) + 1}, a lucky ${data.heroes[hero].display_name}`;
      rows.push([
        `${Number(floor) + 1}, ${data.heroes[hero].display_name}`,
        `${Math.round(wins * 100)}%`,
        ...fell.map(share => share.toFixed(2)),
        Math.round(seconds),
        ...upgrades.map(count => count.toFixed(1)),
      ]);
      expect(wins >= p.won, `${who} wins ${Math.round(wins * 100)}% of the missions`);
      expect(mean(calling, 'won') >= p.won, `${who} who calls wins ${Math.round(mean(calling, 'won') * 100)}% of the missions`);
      expect(fell[0] >= p.fell, `${who} loses ${fell[0].toFixed(3)} of the wall between bosses`);
      expect(fell[1] >= p.called, `${who} loses ${fell[1].toFixed(3)} of the wall to those that they call`);
      expect(seconds <= p.seconds, `${who} waits ${Math.round(seconds)} seconds for the next one`);
      expect(upgrades[1] - upgrades[0] >= p.more, `${who} gains nothing by calling`);
    }
  table('An SSR card on the first evening', ['difficulty, hero', 'won', 'wall falls by', 'who calls', 'seconds', 'upgrades', 'who calls'], rows);
  for (const [i, floor] of data.floors.slice(1).entries())
    expect(floor.reward_multiplier >= data.floors[i].reward_multiplier * p.pays, `difficulty ${floor.floor} hardly pays more than the one before`);
}

// Two months of play, from the first evening on: without a server, on one, and there by somebody who chooses well in every fight.
// Luck moves single dates by weeks, so the promises count for the middle of several accounts.
const LIVES = { alone: {}, 'on a server': { online: true }, 'on a server, choosing well': { online: true, choices: 'good' } };
async function months(data, players) {
  for (const [where, habits] of Object.entries(LIVES)) {
    const lives = await Promise.all(PROMISES.months.accounts.map(seed => players.live({ days: PROMISES.months.days, seed, ...habits })));
    tell_of_a_life(where, lives);
    check_first_wins(data, where, lives);
    check_hunts(data, where, lives);
    const full = lives.flat().filter(day => day.room <= 0).length;
    expect(!full, `${where}, ${full} evenings end with a full stash`);
  }
  await see_the_end(players);
}

async function see_the_end(players) {
  const { days, accounts } = PROMISES.months.end,
    lives = await Promise.all(Array.from({ length: accounts }, (_, i) => players.live({ days, seed: i + 1, online: true }))),
    ends = lives.map(life => life.find(day => !day.next)?.day ?? Infinity);
  console.log(`\nThe last difficulty of the last sector is won after ${ends.sort((a, b) => a - b).join(', ')} days on a server.`);
  expect(middle(ends) <= days, `on a server, hardly anybody sees the end of the game within ${days} days`);
}

const TOLD = [1, 2, 3, 5, 7, 10, 14, 21, 28, 42, 60];
const income = (day, currency) => Object.values(day.came).reduce((sum, from) => sum + (from[currency] || 0), 0);

// Every number is that of the middle account on this day.
function tell_of_a_life(where, lives) {
  const at = (day, pick) => Math.round(middle(lives.map(life => pick(life[day - 1]))));
  const held = name => day => at(day, d => d.held[name]);
  table(
    `Forty minutes an evening, ${where}`,
    ['day', 'power', 'account', 'card book', 'gems', 'garden', 'room for gear', 'gear', 'Gold a day', 'iron a day', 'tickets a day', 'holds crystals', 'fragments', 'mithril', 'set stones'],
    TOLD.map(day => [
      day,
      ...['power', 'level', 'book', 'gems', 'garden', 'room'].map(key => at(day, d => d[key])),
      '+' + at(day, d => middle(d.gear)),
      ...['coins', 'iron', 'tickets'].map(key => at(day, d => income(d, key))),
      ...['crystals', 'gem_fragments', 'mithril', 'set_stone'].map(key => held(key)(day)),
    ]),
  );
  const sources = Object.keys(lives[0][0].strength).filter(name => name !== 'Card' && name !== 'Guild');
  table(
    'How many times stronger each makes the hero, one after the other',
    ['day', ...sources],
    TOLD.map(day => [
      day,
      ...sources.map(name =>
        middle(
          lives.map(life => {
            const all = Object.entries(life[day - 1].strength),
              place = all.findIndex(([own]) => own === name),
              before = all.slice(0, place).reduce((sum, [, points]) => sum + points, 0);
            return (before + all[place][1]) / before;
          }),
        ).toFixed(1),
      ),
    ]),
  );
}

function check_first_wins(data, where, lives) {
  const p = PROMISES.months,
    news = lives.map(life => {
      const seen = {};
      for (const { day, fights } of life) for (const { place, won, power } of fights) if (won && !place.startsWith('hunt')) seen[place] ??= { day, power };
      return seen;
    }),
    first = (place, key) => middle(news.map(seen => seen[place]?.[key] ?? Infinity));
  table(
    'First win of each difficulty, in days',
    ['sector', ...data.floors.map(f => `difficulty ${f.floor}`)],
    data.stages.map((stage, i) => [stage.display_name, ...data.floors.map(f => first(`${i + 1}-${f.floor}`, 'day'))]),
  );
  for (const [place, low, high] of p.first_wins)
    expect(within(first(place, 'day'), [low, high]), `${where}, ${place} is first won on day ${first(place, 'day')}, not between ${low} and ${high}`);

  for (const [days, most] of p.longest_wait) {
    const wait = middle(
      news.map(seen => {
        const dates = [...new Set(Object.values(seen).map(one => one.day))].filter(day => day <= days).sort((a, b) => a - b);
        return Math.max(...[...dates, days].map((day, i) => day - (dates[i - 1] ?? 0)));
      }),
    );
    expect(wait <= most, `${where}, ${wait} of the first ${days} days pass without anything new`);
  }

  for (const [rating, [low, high]] of Object.entries(p.power)) {
    const tries = lives.flat().flatMap(day => day.fights.filter(fight => rating_of(data, fight) === rating)),
      share = tries.filter(fight => fight.won).length / tries.length;
    if (tries.length) expect(within(share, [low, high]), `${where}, ${Math.round(share * 100)}% of the missions are won whose power is "${rating}"`);
  }
}

// What the mission page asks for.
function asked_power(data, place) {
  const [sector, floor] = place.split('-').map(Number),
    c = data.combat.combat_power,
    f = data.floors[floor - 1];
  return c.stages[sector - 1] * f.monster_hp_multiplier ** c.offence_weight * f.monster_damage_multiplier ** (1 - c.offence_weight);
}

// What it says of a hero's power. Sectors 1 and 2 are easy for everybody.
function rating_of(data, { place, power }) {
  if (place.startsWith('hunt') || place < '3') return '';
  const asked = asked_power(data, place);
  return power >= asked ? 'ready' : power >= asked * data.combat.combat_power.close_share ? 'close' : 'low';
}

function check_hunts(data, where, lives) {
  const p = PROMISES.months.hunts,
    tries = lives.map(life => life.flatMap(({ day, fights }) => fights.map(fight => ({ day, ...fight }))));
  const rows = data.bosses.map((boss, i) => {
    const own = tries.map(all => all.filter(fight => fight.place === `hunt ${i + 1}`)).filter(all => all.length);
    if (own.length <= lives.length / 2) return [boss.name, '', ''];
    const first = middle(own.map(all => all[0].hunted)),
      wait = middle(own.map(all => (all.find(fight => fight.won)?.day ?? Infinity) - all[0].day));
    expect(first >= p.first, `${where}, the first hunt for ${boss.name} takes ${Math.round(first * 100)}% of the health`);
    if (wait < Infinity) expect(wait <= p.days, `${where}, ${boss.name} is beaten ${wait} days after the first hunt`);
    return [boss.name, `${Math.round(first * 100)}%`, wait];
  });
  table('Boss hunts', ['boss', 'first try takes', 'beaten after days'], rows);
}

// How strong monsters a hero beats. What turns up within a run decides single ones, so it is the middle of several.
async function strength(players, hero, account, place, choices = 'good') {
  const beaten = async seed => {
    let [low, high] = MONSTERS.health.map(Math.log);
    for (let i = 0; i < 6; i++) {
      const tried = (low + high) / 2,
        run = await players.play(hero, account, place, { seed, monster_hp: Math.exp(tried), choices });
      if (run.won) low = tried;
      else high = tried;
    }
    return (low + high) / 2;
  };
  const all = await Promise.all(Array.from({ length: MONSTERS.seeds }, (_, i) => beaten(i + 1)));
  return Math.exp(all.reduce((sum, one) => sum + one) / all.length);
}

const GROWN = hero => ({
  tier: 'ssr',
  enhancement: 15,
  modifiers: [
    ['flat', 700, hero.primary_stat],
    ['percent', 1, hero.primary_stat],
    ['percent', 0.6, 'atk'],
    ['flat', 4000, 'max_hp'],
    ['percent', 1.5, 'max_hp'],
  ].map(([operation, value, stat]) => ({ stat, operation, value })),
});

async function heroes(data, players) {
  const rows = await Promise.all(
    Object.values(data.heroes).map(async hero => ({
      hero,
      values: await Promise.all([strength(players, hero.id, NEW, FIRST), strength(players, hero.id, GROWN(hero), LATER)]),
    })),
  );
  const usual = [0, 1].map(i => middle(rows.map(r => r.values[i])));
  table(
    'Heroes: monster health that each can beat, against the middle hero',
    ['hero', 'line', 'new', 'grown'],
    rows.map(r => [
      r.hero.display_name,
      r.hero.primary_stat.toUpperCase(),
      ...r.values.map((v, i) => `${Math.round((v / usual[i]) * 100)}%`),
    ]),
  );
  for (const r of rows)
    r.values.forEach((v, i) =>
      expect(
        within(v / usual[i], PROMISES.heroes),
        `${r.hero.display_name} stands at ${Math.round((v / usual[i]) * 100)}% of the middle hero when ${['new', 'grown'][i]}`,
      ),
    );
}

// What the player takes within a run has to matter: levels, shop, cards and perks, chosen well, at random, or not at all.
async function choices(data, players) {
  const tastes = ['none', 'any', 'good'],
    accounts = [
      ['Jane, new', 'jane', NEW, FIRST],
      ['Jane, grown', 'jane', GROWN(data.heroes.jane), LATER],
      ['Saki, grown', 'saki', GROWN(data.heroes.saki), LATER],
    ],
    rows = await Promise.all(
      accounts.map(async ([name, hero, account, place]) => [
        name,
        ...(await Promise.all(tastes.map(taste => strength(players, hero, account, place, taste)))),
      ]),
    );
  table(
    'Choices within a run: monster health that can be beaten',
    ['player', ...tastes],
    rows.map(([name, ...values]) => [name, ...values.map(v => v.toFixed(2))]),
  );
  for (const [name, none, any, good] of rows)
    expect(any >= none * PROMISES.choices && good >= any * PROMISES.choices, `${name}: good choices beat ${good.toFixed(2)}, any ${any.toFixed(2)}, none ${none.toFixed(2)}`);
}

const parts = { first, later, between, outgrown, lucky, weeks: (_, players) => weeks(players), months, heroes, choices },
  asked = process.argv.slice(2);
const unknown = asked.find(name => !parts[name]);
if (unknown) {
  console.error(`No part "${unknown}"; there are: ${Object.keys(parts).join(', ')}`);
  process.exit(2);
}

async function report() {
  const data = load(),
    players = new Players();
  for (const name of asked.length ? asked : Object.keys(parts)) await parts[name](data, players);
  players.leave();
  console.log(faults.length ? `\nBroken promises:\n  ${faults.join('\n  ')}` : '\nAll promises hold.');
  process.exitCode = faults.length ? 1 : 0;
}
report();
