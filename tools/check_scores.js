#!/usr/bin/env node
// Reads the game's scores as an editor would before the players get them, and tries the editor on scores with one fault each.
'use strict';
const assert = require('assert');
const fs = require('fs');
const path = require('path');
const { parse, notes } = require('./sound/score');
const { toMidi } = require('./sound/players');
const { faults } = require('./sound/proof');
const { MUSIC, words } = require('../content/sound/package');

const SCORES = path.join(__dirname, '../content/sound/scores');
const BRIEF = 'menu_piano';  // nobody hears it for long

const HEAD = `tempo 60
instrument flute 73 swell
instrument bass 32 low e1
section A
`;
const pitches = (text, instrument = 'flute') => notes(parse(text)).found.filter(note => note.instrument === instrument).map(({ pitch }) => pitch);
const faultsOf = text => faults(parse(text), false).join('\n');

const CHECKS = {
  'The game has its scores, and none has a fault'() {
    const names = Object.values(MUSIC).flatMap(words), written = fs.readdirSync(SCORES).filter(file => file.endsWith('.txt'));
    assert.deepStrictEqual(written.sort(), names.map(name => `${name}.txt`).sort());
    const read = name => parse(fs.readFileSync(path.join(SCORES, `${name}.txt`), 'utf8'));
    const found = names.flatMap(name => faults(read(name), name !== BRIEF).map(fault => `${name}: ${fault}`));
    assert.deepStrictEqual(found, []);
  },
  'What nobody should hear is found'() {
    const cases = [
      ['flute | c5 e5 g5 - |', ''],
      ['flute | c5 d5 e5 d5 c5 d5 e5 |', 'A, bar 1: flute is beside the beat'],
      ['flute | c3 - - - |', 'A, bar 1: flute has no c3'],
      ['flute | f4 - - - |\n bass | e3 - - - |', 'A, bar 1: flute f4 and bass e3 rub over C'],
      ['flute | f4 e4 - - |\n bass | e3 - - - |', 'A, bar 1: flute f4 and bass e3 rub over C'],
      ['flute | f4 f4 f4 f4 f4 f4 f4 f4 |\n bass | e3 - - - |', 'A, bar 1: flute f4 and bass e3 rub over C'],
      ['flute | [f4 e4] - - - |\n bass | e3 - - - |', ''],                  // it only passes
    ];
    for (const [lines, fault] of cases) assert.strictEqual(faultsOf(`${HEAD}chords | C |\n${lines}\norder A`), fault, lines);
    const low = HEAD.replace('flute 73', 'flute 0');
    assert.match(faultsOf(`${low}chords | C |\nflute | e2 - - - |\nbass | c2 - - - |\norder A`), /are mud/);
  },
  'What comes back too soon is found, also over the seam'() {
    const section = (name, up) => `section ${name}\nchords | C |%|%|%|\nflute | ${[0, 1, 2, 3].map(n => `${'cdefgab'[(n + up) % 7]}5 - - -`).join('|')} |\n`;
    const text = HEAD.replace('section A\n', '') + section('A', 0) + section('B', 1) + section('C', 2);
    assert.match(faults(parse(`${text}order A B A C`), true).join('\n'), /A, bar 1 and what follows come back after 32 s/);
    assert.match(faults(parse(`${text}order A B C`), true).join('\n'), /lasts 48 s, which is not 240\nA, bar 1 and what follows come back after 48 s/);
  },
  'Bars repeat, sections rise, and strengths lead from one to the next'() {
    assert.deepStrictEqual(pitches(`${HEAD}chords | C |%|%|%|\nflute | c5 | d5 |%%|%|\norder A`), [72, 74, 72, 72]);
    assert.deepStrictEqual(pitches(`${HEAD}chords | C |\nflute | c5 1 |\nsection B like A up 2\norder A B`), [72, 48, 74, 50]);
    const { force } = notes(parse(`${HEAD}chords | C |%|%|%|\ndynamics | mf | < | < | f |\norder A`));
    assert.deepStrictEqual([0, 4, 8, 12, 15].map(force), [0, 0, 3.5, 7, 7]);
    assert.throws(() => parse(`${HEAD}flute | % |`), /line 5: nothing before "%"/);
  },
  'Players are the same people every time, but no machines'() {
    const text = `${HEAD}chords | C |%|%|%|\nflute | c5 d5 e5 c5 |%|%|%|\norder A`, midi = toMidi(parse(text));
    assert.deepStrictEqual(toMidi(parse(text)), midi);
    const strikes = [];
    for (let at = 0; at < midi.length - 2; at++) if (midi[at] === 0x90 && midi[at + 1] === 72) strikes.push(midi[at + 2]);
    assert.strictEqual(strikes.length, 8);
    assert.ok(new Set(strikes).size > 4, `struck at ${strikes}`);
  },
};

for (const [name, check] of Object.entries(CHECKS)) {
  try {
    check();
  } catch (error) {
    console.error(`${name}:\n${error.message}`);
    process.exitCode = 1;
  }
}
