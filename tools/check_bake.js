#!/usr/bin/env node
// Checks the baker on a small project of its own: a change that leaves a drawing alone draws nothing, and what was lost
// or cut short on the disk is there again after the next run.
'use strict';
const assert = require('assert');
const fs = require('fs');
const { execFileSync, spawn } = require('child_process');
const { at, run } = require('./own_project');

const cached = () => fs.readdirSync(at('cache/blobs')).map((name) => at(`cache/blobs/${name}`));

const wordsOfLastRun = () => fs.readFileSync(at('words'), 'utf8');
function bake() {
  execFileSync(process.execPath, [at('tools/bake.js')], {
    env: { ...process.env, TRELVO_BAKE_CACHE: at('cache'), TRELVO_BAKE_JOBS: '1' },
    stdio: ['ignore', fs.openSync(at('words'), 'w'), 'inherit'],
    timeout: 120_000, // of a busy machine
  });
  return +wordsOfLastRun().match(/(\d+) baked/)[1];
}

const recipe = (colour) => `
const { picture, disc, layer, through, clay } = require('./kit');
const ball = (colour) => picture(40, 40, through(clay(4), disc(20, 20, 15, colour)));
exports.pictures = [
  { file: 'assets/ball.png', draw: () => ball('#ff0000') },
  { file: 'assets/two.png', draw: () => layer(ball('#ff0000')).composite([{ over: layer(ball('${colour}')), left: 9, top: 0 }]) },
];`;

const CHECKS = {
  'Each picture is drawn once'() {
    fs.writeFileSync(at('content/art/balls.js'), recipe('#00ff00'));
    assert.deepStrictEqual([bake(), bake()], [2, 0]);
  },
  'A new line in the kit that changes no drawing draws nothing'() {
    fs.appendFileSync(at('content/art/kit/clay.js'), '\n// words\n');
    assert.strictEqual(bake(), 0);
  },
  'Only the picture whose drawing changed is drawn'() {
    fs.writeFileSync(at('content/art/balls.js'), recipe('#0000ff'));
    assert.strictEqual(bake(), 1);
  },
  'A picture that became empty is put back, also when the cache has lost it'() {
    const sizes = () => ['ball', 'two'].map((name) => fs.statSync(at(`build/package/assets/${name}.png`)).size);
    const whole = sizes();
    fs.truncateSync(at('build/package/assets/two.png'));
    assert.strictEqual(bake(), 0);
    assert.deepStrictEqual(sizes(), whole);
    for (const file of [...cached(), at('build/package/assets/ball.png')]) fs.truncateSync(file);
    assert.strictEqual(bake(), 2);
    assert.deepStrictEqual(sizes(), whole);
  },
  'Nobody waits for a baker who has died, even where nobody has collected him'() {
    const dies = 'sleep 0.1 & ln -s "$! $(cut -d" " -f22 /proc/$!/stat)" "$0"; exec sleep 60'; // the 22nd is the moment it began
    const parent = spawn('sh', ['-c', dies, at('cache/lock')], { stdio: 'ignore' });
    execFileSync('sleep', ['0.5']);
    try {
      assert.strictEqual(bake(), 0);
    } finally {
      parent.kill();
    }
  },
  'Whoever waits for another baker reads so, and nobody waits for one that hangs'() {
    const bakes = 'ln -sfn "$$ $(cut -d" " -f22 /proc/$$/stat)" "$0"; ';
    const other = (until) => {
      const { pid } = spawn('sh', ['-c', bakes + until, at('cache/lock'), at('words')], { stdio: 'ignore' });
      while (!fs.lstatSync(at('cache/lock'), { throwIfNoEntry: false })) execFileSync('sleep', ['0.05']);
      return pid;
    };
    fs.truncateSync(at('words'));
    const first = other('while [ -e "$1" ] && ! grep -q Waiting "$1"; do sleep 0.1; done');
    bake();
    assert.match(wordsOfLastRun(), new RegExp(`Waiting for another checkout that bakes: process ${first}\n`));
    const hangs = other('exec sleep 200'), long = new Date(Date.now() - 3600_000);
    try {
      fs.lutimesSync(at('cache/lock'), long, long);
      for (const part of ['blobs', 'sound']) if (fs.existsSync(at(`cache/${part}`))) fs.utimesSync(at(`cache/${part}`), long, long);
      bake();
      assert.doesNotMatch(wordsOfLastRun(), /Waiting/);
    } finally {
      process.kill(hangs);
    }
  },
};

run(['tools/bake.js', 'tools/bake', 'content/art/kit'], CHECKS);
