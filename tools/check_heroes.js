#!/usr/bin/env node
// Checks on a project of its own that a folder and the fight's file are all it takes to add a hero, and that what is missing
// is said in words.
'use strict';
const assert = require('assert');
const fs = require('fs');
const { spawnSync } = require('child_process');
const { at, run } = require('./own_project');

const FIGHT = 'src/game/fight/heroes';
const call = (tool) => spawnSync(process.execPath, [at(tool)], { encoding: 'utf8', env: { ...process.env, TRELVO_BAKE_CACHE: at('cache') } });
const written = (name) => JSON.parse(fs.readFileSync(at(`build/documents/data/${name}`), 'utf8'));

function copy() {
  fs.cpSync(at(`${FIGHT}/steve.cpp`), at(`${FIGHT}/ada.cpp`));
  fs.cpSync(at('content/heroes/steve'), at('content/heroes/ada'), { recursive: true });
}
// As somebody who begins with a new hero would have it. What Steve's skills do is borrowed.
function rename() {
  for (const file of [at(`${FIGHT}/ada.cpp`), ...fs.readdirSync(at('content/heroes/ada')).map((name) => at(`content/heroes/ada/${name}`))]) {
    const text = fs.readFileSync(file, 'utf8');
    fs.writeFileSync(file, text.replace(/(?<!"type": ")steve/g, 'ada').replace(/Steve/g, 'Ada').replace('STEVE', 'ADA').replace('street_rocket', 'ada_rocket').replace('"joined": 12', '"joined": 99'));
  }
}

const CHECKS = {
  'Who is a mere copy is told what they need of their own'() {
    copy();
    const { status, stderr } = call('tools/documents.js');
    assert.strictEqual(status, 1);
    for (const words of ['both joined as number 12', 'are both called Steve', 'both carry the street_rocket', 'both have a sound called steve_', 'does not say HeroCraft ADA{ .id = "ada"'])
      assert(stderr.includes(words), `nobody says: ${words}`);
  },
  'Whose skill nobody casts is told so'() {
    const file = at('content/heroes/ada/fight.json'),
      text = fs.readFileSync(file, 'utf8');
    fs.writeFileSync(file, text.replace('"steve_fire"', '"ada_fire"'));
    assert.match(call('tools/documents.js').stderr, /ada cannot cast .*ada_fire/);
    fs.writeFileSync(file, text);
  },
  'Whoever has a folder is in every list, after those who were there'() {
    rename();
    const { status, stderr } = call('tools/documents.js');
    assert.strictEqual(status, 0, stderr);
    assert.strictEqual(written('gacha.json').hero_ids.at(-1), 'ada');
    assert.strictEqual(written('core/heroes.json').heroes.at(-1).weapon_id, 'ada_rocket');
    assert.strictEqual(written('collections.json').at(-1).id, 'ada_ur');
    for (const [name, list] of [['lore.json', 'entries'], ['scene_art.json', 'hero_visuals'], ['collection_sets.json', 'hero_milestones']])
      assert(written(name)[list].ada, `${name} does not know them`);
    const rules = call('tools/check_data.js');
    assert.strictEqual(rules.status, 0, rules.stdout);
  },
  'What nobody writes any more hides no other file'() {
    fs.writeFileSync(at('build/documents/data/core/ranks.json'), '{}');
    fs.writeFileSync(at('content/data/core/ranks.json'), '{"ranks": []}');
    assert.strictEqual(call('tools/documents.js').status, 0);
    assert(!fs.existsSync(at('build/documents/data/core/ranks.json')));
  },
  'What is missing is said in words'() {
    fs.rmSync(at('content/heroes/ada/story.json'));
    const { status, stderr } = call('tools/documents.js');
    assert.strictEqual(status, 1);
    assert.match(stderr, /^ada has no story/);
  },
  'Whose folder is gone is gone'() {
    fs.rmSync(at('content/heroes/ada'), { recursive: true });
    assert.strictEqual(call('tools/documents.js').status, 0);
    assert(!written('gacha.json').hero_ids.includes('ada'));
  },
};

run(['tools', 'content', 'src/game/fight', 'src/game/rules'], CHECKS);
