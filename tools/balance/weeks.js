// The first week of many kinds of players, with fights as they are: who uses some of the pages between them, and who all; who lets
// a quarter of an hour pass without a choice. Nobody may be stuck in it, and nobody may doze.
'use strict';
const { expect, within, mean, middle, table } = require('./report');

const DAYS = 7,
  MINUTES = [20, 40, 90], // an evening
  SEEDS = 16; // for each
// One thing every 12 seconds, whichever comes to mind, and skills cast by hand.
const SLOW = { press_every: 12 };
// Fights, draws and daily rewards are for everybody, and everybody wears what they find.
const KINDS = {
  'nothing else': { ...SLOW, uses: 'nothing' },
  'forge, heroes, talents, packs': { ...SLOW, uses: 'forge heroes talents packs' },
  'gems': { ...SLOW, uses: 'gems' },
  'card book': { ...SLOW, uses: 'book' },
  'gems and card book': { ...SLOW, uses: 'gems book' },
  'everything': { press_every: 6, cast_themselves: true },
  'everything, no choice in fights': { choices: 'none', calls: false },
};
const PROMISES = {
  // who does what everybody does first gets through the second sector without gems and card book, with effort
  stuck: {
    who: 'forge, heroes, talents, packs',
    tries: [3, 0.6], // until this day so many of their fights in the second sector are won
    first: 0.9, // of those who have come there win its first difficulty within the week
  },
  // who uses everything still feels each mission: so much of the wall is left at its worst moment
  dozes: { who: 'everything', places: ['1-2', '1-3', '1-4', '1-5'], least: [0.5, 0.85] },
  // and choices in a fight matter to them, too
  idle: { who: 'everything, no choice in fights', places: ['1-3', '1-4', '1-5'], least: [0, 0.5], won: [0.6, 0.97] },
};
const PLACES = ['1-1', '1-2', '1-3', '1-4', '1-5', '2-1', '2-2', '2-3', '2-4', '2-5', '3-1'];
const ENOUGH = 5; // players who have come to a place, to speak of it

const percent = share => `${Math.round(share * 100)}%`;
const fights = (life, days = DAYS) => life.slice(0, days).flatMap(day => day.fights);
const share_won = tries => mean(tries, 'won');

async function weeks(players) {
  const lives = {};
  for (const [kind, habits] of Object.entries(KINDS)) {
    const wishes = MINUTES.flatMap((minutes, i) =>
      Array.from({ length: SEEDS }, (_, seed) => ({ days: DAYS, minutes, seed: 1000 * i + seed + 1, online: true, keeps_time: true, ...habits })),
    );
    lives[kind] = await Promise.all(wishes.map(wish => players.live(wish)));
  }
  const first_tries = (kind, place) => lives[kind].map(life => fights(life).find(fight => fight.place === place)).filter(Boolean);
  table(
    'The first week, by what players use besides fights: what is left of the wall at the worst moment of the first try, and how many win it',
    ['who uses', ...PLACES],
    Object.keys(KINDS).map(kind => [
      kind,
      ...PLACES.map(place => {
        const tries = first_tries(kind, place);
        return tries.length < ENOUGH ? '' : `${percent(middle(tries.map(fight => fight.health)))}, ${percent(share_won(tries))}`;
      }),
    ]),
  );
  const second = Object.fromEntries(Object.keys(KINDS).map(kind => [kind, second_sector(lives[kind])]));
  table(
    'Their second sector',
    ['who uses', 'come there', 'win 2-1', `tries won by day ${PROMISES.stuck.tries[0]}`, `by day ${DAYS}`, 'are through'],
    Object.entries(second).map(([kind, s]) => [kind, s.come, s.won, percent(s.early), percent(s.all), s.through]),
  );

  const { stuck, dozes, idle } = PROMISES,
    theirs = second[stuck.who];
  expect(theirs.early >= stuck.tries[1], `who uses ${stuck.who} wins ${percent(theirs.early)} of the first fights in the second sector`);
  expect(theirs.won >= theirs.come * stuck.first, `who uses ${stuck.who} is stuck on 2-1: ${theirs.won} of ${theirs.come} win it in the first week`);
  for (const place of dozes.places) {
    const least = middle(first_tries(dozes.who, place).map(fight => fight.health));
    expect(within(least, dozes.least), `on ${place}, who uses everything keeps ${percent(least)} of the wall`);
  }
  const careless = idle.places.flatMap(place => first_tries(idle.who, place)),
    least = middle(careless.map(fight => fight.health));
  expect(within(least, idle.least), `who uses everything and chooses nothing in a fight keeps ${percent(least)} of the wall`);
  expect(within(share_won(careless), idle.won), `who uses everything and chooses nothing in a fight wins ${percent(share_won(careless))} of them`);
}

// Who comes on the last day has no time to win.
function second_sector(lives) {
  const come = lives.filter(life => fights(life, DAYS - 1).some(fight => fight.place === '2-1')),
    won = (life, place) => fights(life).some(fight => fight.place === place && fight.won),
    tries = days => lives.flatMap(life => fights(life, days)).filter(fight => fight.place.startsWith('2-'));
  return {
    come: come.length,
    won: come.filter(life => won(life, '2-1')).length,
    early: share_won(tries(PROMISES.stuck.tries[0])),
    all: share_won(tries(DAYS)),
    through: lives.filter(life => won(life, '2-5')).length,
  };
}

module.exports = { weeks };
