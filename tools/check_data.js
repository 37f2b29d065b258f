#!/usr/bin/env node
// Walks all documents of the game's data and names every broken rule: a reference that leads nowhere, a number that a
// page or a save could not take, a text without its Thai. The rules stand in tools/data_rules/, a file for each half of
// the game; each exports a function of `load(path)` and `fail(sentence)`.
'use strict';
const fs = require('fs');
const path = require('path');
const documents = require('./documents');

const RULES = path.join(__dirname, 'data_rules');
const faults = documents.missing();
const fail = sentence => faults.push(sentence);

// A document that no JSON reader takes would hide everything else that is wrong with it.
if (!faults.length)
  for (const file of documents.names())
    try {
      documents.load(file);
    } catch (error) {
      fail(`${file}: ${error.message}`);
    }

if (!faults.length)
  for (const file of fs
    .readdirSync(RULES)
    .filter(name => name.endsWith('.js'))
    .sort())
    try {
      require(path.join(RULES, file))(documents.load, fail);
    } catch (error) {
      fail(`${file} stopped: ${error.stack.split('\n').slice(0, 2).join(' ')}`);
    }

for (const sentence of faults) console.log(sentence);
console.log(faults.length ? `${faults.length} broken rules` : `${documents.names().length} documents hold all rules`);
process.exitCode = faults.length ? 1 : 0;
