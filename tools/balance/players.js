// Plays single runs and whole lives through the built game, as many at once as the machine has cores. Each player is a process that
// takes a run as a line of JSON and answers with its end; a life is a process of its own. Who
// shares the machine gives them fewer: taskset -c 0-3 node tools/balance.js
'use strict';
const { execFile, spawn, spawnSync } = require('child_process'),
  fs = require('fs'),
  os = require('os'),
  path = require('path'),
  readline = require('readline');
const ROOT = path.join(__dirname, '../..'),
  RUN = path.join(ROOT, 'build/play/rehearse'),
  LIFE = path.join(ROOT, 'build/play/road'),
  SETTLED = path.join(ROOT, 'build/settled');

const is_first = (wins, fight) => wins.find(other => other.place === fight.place) === fight;

function build() {
  const made = spawnSync('bash', ['-c', '. tools/setup.sh; build play rehearse && build play road && bake_once'], {
    cwd: ROOT,
    stdio: ['ignore', 'ignore', 'inherit'],
  });
  if (made.status) throw new Error('The game could not be built.');
}

class Players {
  constructor(count = os.availableParallelism()) {
    build();
    this.waiting = [];
    this.lanes = Array.from({ length: count }, () => Promise.resolve());
    this.idle = Array.from({ length: count }, () => {
      const child = spawn(RUN, { stdio: ['pipe', 'pipe', 'ignore'] }),
        player = { child, done: null };
      readline.createInterface({ input: child.stdout }).on('line', line => {
        const done = player.done;
        this.idle.push(player);
        this.next();
        done(JSON.parse(line));
      });
      child.on('exit', code => {
        if (player.done && code) throw new Error(`A player stopped with ${code}.`);
      });
      return player;
    });
    this.all = [...this.idle];
  }

  // account: what the player owns ({ tier, enhancement, modifiers }, or { record } with a hero of its own); place: [sector, difficulty], both from 0
  play(hero, account, [sector, floor], more = {}) {
    const run = { hero, ...account, stage: `stage_0${sector + 1}`, floor: floor + 1, ...more };
    return new Promise(done => {
      this.waiting.push({ run, done });
      this.next();
    });
  }

  // wish: { days, seed, online, choices }, and what else road.cpp reads; answers what is to be said of each day
  live(wish) {
    const live = () =>
      new Promise((done, failed) => {
        execFile(LIFE, [JSON.stringify(wish)], { maxBuffer: 1 << 28 }, (error, told) => (error ? failed(error) : done(told.trim().split('\n').map(line => JSON.parse(line)))));
      });
    const told = this.lanes.shift().then(live); // one after the other, in as many lanes as there are players
    this.lanes.push(told.catch(() => {}));
    return told;
  }

  // Answers who has just come to a difficulty ("3-1") with so much power: a dozen accounts, each as it was before a first win, there
  // or later. They live once for all parts of the report.
  settled() {
    this.lives ??= this.settle();
    return this.lives;
  }

  async settle() {
    fs.rmSync(SETTLED, { recursive: true, force: true });
    const lives = await Promise.all(Array.from({ length: 12 }, (_, i) => this.live({ days: 60, seed: i + 1, online: true, keeps: SETTLED })));
    return (place, power = 0) =>
      lives.flatMap((life, i) => {
        const wins = life.flatMap(day => day.fights).filter(fight => fight.won && !fight.place.startsWith('hunt')),
          come = wins.findIndex(fight => fight.place === place),
          strong = come < 0 ? undefined : wins.slice(come).find(fight => fight.power >= power && is_first(wins, fight));
        return strong ? [{ record: path.join(SETTLED, `${strong.place}-${i + 1}.json`) }] : [];
      });
  }

  next() {
    while (this.idle.length && this.waiting.length) {
      const player = this.idle.pop(),
        { run, done } = this.waiting.shift();
      player.done = done;
      player.child.stdin.write(JSON.stringify(run) + '\n');
    }
  }

  leave() {
    for (const { child } of this.all) child.stdin.end();
  }
}

module.exports = { Players };
