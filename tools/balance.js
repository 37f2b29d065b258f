#!/usr/bin/env node
// Shows whether the numbers under content/data/ still give the game that content/data/BALANCE.md promises, and fails when
// they do not. It plays whole missions through the built game, without a window; name parts to run only those: first, months,
// heroes, choices.
'use strict';
const { load } = require('./balance/data');
const { Players } = require('./balance/players');
const { Account } = require('./balance/account');

const PROMISES = {
  first: { seeds: 8, lowest_health: 0.4, seconds: [1200, 1800], level: [30, 40] },
  accounts: [7, 8, 9, 10, 11],
  // the day on which a player with four missions a day first wins in a sector; the last row is the game's last difficulty
  months: [
    ['sector 2', [1, 0], 1, 4],
    ['sector 3', [2, 0], 3, 10],
    ['sector 4', [3, 0], 9, 30],
    ['sector 5', [4, 0], 25, 70],
    ['the last difficulty', [4, 4], 90, 240],
  ],
  hunts: { first: 0.25, days: 60 }, // the first try brings something home, the kill follows within so many days
  power: [0.5, 2], // power at the first win against the power that the mission page recommends
  heroes: [0.7, 1.4], // monster health that a hero can beat, against the middle one of all heroes
  choices: 1.15, // how much more a run with good choices beats than one with any, and that than one with none
};
const NEW = { tier: 'uncommon', enhancement: 0, modifiers: [] };
const MONSTERS = { health: [0.1, 9], seeds: 8 }; // to try a hero's strength on
const faults = [];
const expect = (holds, sentence) => {
  if (!holds) faults.push(sentence);
};
const within = (value, [low, high]) => value >= low && value <= high;
const mean = (list, key) => list.reduce((sum, r) => sum + r[key], 0) / list.length;

function table(title, head, rows) {
  const all = [head, ...rows].map(row => row.map(String)),
    width = head.map((_, i) => Math.max(...all.map(row => row[i].length)));
  console.log(`\n${title}`);
  for (const row of all) console.log('  ' + row.map((cell, i) => (i ? cell.padStart(width[i]) : cell.padEnd(width[i]))).join('  '));
}

// A new player with Jane's first card, on the first mission: one who reads nothing and takes anything, and one who chooses well.
async function first(data, players) {
  const p = PROMISES.first,
    rows = [];
  for (const choices of ['any', 'good']) {
    const runs = await Promise.all(Array.from({ length: p.seeds }, (_, i) => players.play('jane', NEW, [0, 0], { seed: i + 1, choices }))),
      won = runs.filter(r => r.won).length,
      health = mean(runs, 'least_health'),
      level = mean(runs, 'level');
    rows.push([
      choices,
      `${won}/${p.seeds}`,
      mean(runs, 'wave').toFixed(1),
      health.toFixed(2),
      Math.round(mean(runs, 'seconds')),
      level.toFixed(0),
      Math.round(mean(runs, 'kills')),
      Math.round(mean(runs, 'boss_seconds')),
    ]);
    const who = `a new player with ${choices} choices`;
    expect(won === p.seeds, `${who} wins ${won} of ${p.seeds} first missions`);
    expect(health >= p.lowest_health, `${who} falls to ${health.toFixed(2)} of the health on average`);
    expect(
      runs.every(r => within(r.seconds, p.seconds)),
      `${who} does not take ${p.seconds.join(' to ')} seconds for a first mission`,
    );
    expect(within(level, p.level), `${who} ends a first mission at level ${level}`);
  }
  table('The first mission', ['choices', 'won', 'wave', 'least health', 'seconds', 'level', 'kills', 'seconds a boss'], rows);
}

// The story of one account: every day up to four new difficulties, until two attempts are lost.
async function live(data, players, seed) {
  const account = new Account(data, 'jane', seed),
    rows = [],
    first_win = {},
    hunts = [];
  let tries = 0;
  for (let day = 0; day <= 400 && !(hunts[4] && hunts[4].killed); day += day < 14 ? 1 : 7) {
    if (day) account.live(day <= 14 ? 1 : 7);
    const won = [],
      most = day <= 14 ? 4 : 28;
    for (let lost = 0; lost < 2 && won.length < most;) {
      const sector = account.cleared.findIndex(n => n < 5),
        floor = account.cleared[sector];
      if (sector < 0) break;
      if (!(await players.play('jane', account.loadout(), [sector, floor], { seed: ++tries })).won) {
        lost++;
        continue;
      }
      account.cleared[sector]++;
      first_win[[sector, floor]] = { day, power: account.power() };
      won.push(`${sector + 1}-${floor + 1}`);
    }
    for (const sector of data.bosses.keys()) {
      const hunt = (hunts[sector] ??= {});
      if (account.cleared[sector] < 5 || hunt.killed !== undefined) continue;
      const share = (await players.play('jane', account.loadout(), [sector, 0], { hunt: true, seed: day + 1 })).hunted;
      if (hunt.opened === undefined) Object.assign(hunt, { opened: day, first: share });
      if (share === 1) hunt.killed = day;
    }
    const { values: v } = account.stats();
    if (won.length)
      rows.push([
        day,
        account.level,
        `${account.tier} +${account.enhancement}`,
        Math.round(v.atk),
        Math.round(v.max_hp),
        account.power(),
        won.length > 3 ? `${won[0]} to ${won[won.length - 1]}` : won.join(', '),
      ]);
  }
  return { rows, first_win, hunts };
}

// Months of play. Luck with cards and gems moves single dates by weeks, so the promises count for the middle of several accounts.
async function months(data, players) {
  const lives = await Promise.all(PROMISES.accounts.map(seed => live(data, players, seed))),
    middle = pick => lives.map(pick).sort((a, b) => a - b)[lives.length >> 1];
  const day = place => middle(l => (l.first_win[place] ? l.first_win[place].day : Infinity));
  table(
    'Months of play (Jane, four missions a day, no guild, nothing bought)',
    ['day', 'account', 'card', 'ATK', 'HP', 'power', 'first wins'],
    lives[0].rows,
  );
  table(
    'First win of each difficulty, in days (middle account)',
    ['sector', ...data.floors.map(f => `difficulty ${f.floor}`)],
    data.stages.map((stage, sector) => [stage.display_name, ...data.floors.map((_, floor) => day([sector, floor]))]),
  );
  for (const [name, place, low, high] of PROMISES.months)
    expect(within(day(place), [low, high]), `${name} is first won on day ${day(place)}, not between ${low} and ${high}`);

  const hunts = data.bosses.map((boss, i) => ({
    name: boss.name,
    first: middle(l => l.hunts[i].first ?? 0), // nobody has come that far
    wait: middle(l => (l.hunts[i].killed ?? Infinity) - (l.hunts[i].opened ?? 0)),
  }));
  table(
    'Boss hunts',
    ['boss', 'first try takes', 'killed after days'],
    hunts.map(h => [h.name, `${Math.round(h.first * 100)}%`, h.wait]),
  );
  for (const h of hunts)
    expect(
      h.first >= PROMISES.hunts.first && h.wait <= PROMISES.hunts.days,
      `the first hunt for ${h.name} takes ${Math.round(h.first * 100)}%, the kill follows ${h.wait} days later`,
    );

  const c = data.combat.combat_power;
  data.floors.forEach((f, floor) =>
    c.stages.forEach((power, sector) => {
      if (sector === 0) return; // a new player's power jumps within the first evening
      const wanted = power * f.monster_hp_multiplier ** c.offence_weight * f.monster_damage_multiplier ** (1 - c.offence_weight),
        had = middle(l => l.first_win[[sector, floor]]?.power ?? Infinity);
      expect(
        within(had / wanted, PROMISES.power),
        `${sector + 1}-${floor + 1} recommends ${Math.round(wanted)} power and is ${had < Infinity ? `won with ${had}` : 'never won'}`,
      );
    }),
  );
}

// How strong monsters a hero beats. What turns up within a run decides single ones, so it is the middle of several.
async function strength(players, hero, account, sector, choices = 'good') {
  const beaten = async seed => {
    let [low, high] = MONSTERS.health.map(Math.log);
    for (let i = 0; i < 6; i++) {
      const middle = (low + high) / 2,
        run = await players.play(hero, account, [sector, 0], { seed, monster_hp: Math.exp(middle), choices });
      if (run.won) low = middle;
      else high = middle;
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
      values: await Promise.all([strength(players, hero.id, NEW, 0), strength(players, hero.id, GROWN(hero), 2)]),
    })),
  );
  const middle = [0, 1].map(i => rows.map(r => r.values[i]).sort((a, b) => a - b)[rows.length >> 1]);
  table(
    'Heroes: monster health that each can beat, against the middle hero',
    ['hero', 'line', 'new', 'grown'],
    rows.map(r => [
      r.hero.display_name,
      r.hero.primary_stat.toUpperCase(),
      ...r.values.map((v, i) => `${Math.round((v / middle[i]) * 100)}%`),
    ]),
  );
  for (const r of rows)
    r.values.forEach((v, i) =>
      expect(
        within(v / middle[i], PROMISES.heroes),
        `${r.hero.display_name} stands at ${Math.round((v / middle[i]) * 100)}% of the middle hero when ${['new', 'grown'][i]}`,
      ),
    );
}

// What the player takes within a run has to matter: levels, shop, cards and perks, chosen well, at random, or not at all.
async function choices(data, players) {
  const tastes = ['none', 'any', 'good'],
    accounts = [
      ['Jane, new', 'jane', NEW, 0],
      ['Jane, grown', 'jane', GROWN(data.heroes.jane), 2],
      ['Saki, grown', 'saki', GROWN(data.heroes.saki), 2],
    ],
    rows = await Promise.all(
      accounts.map(async ([name, hero, account, sector]) => [
        name,
        ...(await Promise.all(tastes.map(taste => strength(players, hero, account, sector, taste)))),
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

const parts = { first, months, heroes, choices },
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
