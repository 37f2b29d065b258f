// What all parts of the balance report need to tell of runs: tables, and promises that hold or not.
'use strict';
const faults = []; // broken promises, in words
const expect = (holds, sentence) => {
  if (!holds) faults.push(sentence);
};
const within = (value, [low, high]) => value >= low && value <= high;
const mean = (list, key) => list.reduce((sum, r) => sum + r[key], 0) / list.length;
const middle = list => [...list].sort((a, b) => a - b)[list.length >> 1];

function table(title, head, rows) {
  const all = [head, ...rows].map(row => row.map(String)),
    width = head.map((_, i) => Math.max(...all.map(row => row[i].length)));
  console.log(`\n${title}`);
  for (const row of all) console.log('  ' + row.map((cell, i) => (i ? cell.padStart(width[i]) : cell.padEnd(width[i]))).join('  '));
}

module.exports = { faults, expect, within, mean, middle, table };
