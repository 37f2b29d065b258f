#!/usr/bin/env node
// Walks all documents under content/data/ and names every broken rule: a reference that leads nowhere, a number that a
// page or a save could not take, a text without its Thai. The rules stand in tools/data_rules/, a file for each half of
// the game; each exports a function of `load(path)` and `fail(sentence)`.
'use strict';
const fs = require('fs');
const path = require('path');

const DATA = path.join(__dirname, '../content/data'),
  RULES = path.join(__dirname, 'data_rules');
const faults = [],
  documents = {};
const fail = sentence => faults.push(sentence);

function load(file) {
  return (documents[file] ??= JSON.parse(fs.readFileSync(path.join(DATA, file), 'utf8')));
}

// A document that no JSON reader takes would hide everything else that is wrong with it.
for (const file of fs.readdirSync(DATA, { recursive: true }).filter(name => name.endsWith('.json')))
  try {
    load(file);
  } catch (error) {
    fail(`${file}: ${error.message}`);
  }

if (!faults.length)
  for (const file of fs
    .readdirSync(RULES)
    .filter(name => name.endsWith('.js'))
    .sort())
    try {
      require(path.join(RULES, file))(load, fail);
    } catch (error) {
      fail(`${file} stopped: ${error.stack.split('\n').slice(0, 2).join(' ')}`);
    }

for (const sentence of faults) console.log(sentence);
console.log(faults.length ? `${faults.length} broken rules` : `${Object.keys(documents).length} documents hold all rules`);
process.exitCode = faults.length ? 1 : 0;
