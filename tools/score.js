#!/usr/bin/env node
// What a composer wants to know of a piece without hearing it.
//
//   node tools/score.js stage1               its faults, and how loud everybody is in each section
//   node tools/score.js stage1 stage1.png    draws the baked piece, with its sections named
const crew = require('./sound/crew');
const proof = require('./sound/proof');
const { score } = require('./sound/music');
const { sectionsOf, draw } = require('./sound/portrait');

const SILENT = -69, NARROW = 9;

async function table(name) {
  const piece = score(name), sections = sectionsOf(piece), instruments = Object.keys(piece.instruments);
  const results = await crew.run(instruments.map(instrument => ({ task: 'solo', name, instrument })));
  const row = (title, cells) => console.log(title.padEnd(12) + cells.map(cell => String(cell).slice(0, NARROW - 1).padStart(NARROW)).join(''));
  row('LUFS', sections.map(section => section.name));
  for (const instrument of instruments) {
    const { answer, error } = results.find(({ job }) => job.instrument === instrument);
    if (error) throw new Error(`${instrument}: ${error}`);
    row(instrument, answer.map(level => (level < SILENT ? '.' : level.toFixed(0))));
  }
}

async function main([name, picture]) {
  if (!name) throw new Error('node tools/score.js PIECE [PICTURE]');
  if (picture) return draw(name, picture);
  for (const fault of proof.faults(score(name), true)) console.log(fault);
  return table(name);
}

main(process.argv.slice(2)).catch(error => {
  console.error(error.message);
  process.exitCode = 1;
});
