// Tables of recipes that content names by a word: who misspells one, or adds a stage and forgets a line, reads what is missing and where.
'use strict';

function entry(table, name, where) {
  if (Object.hasOwn(table, name)) return table[name];
  throw new Error(`"${name}" is missing from ${where}, which has ${Object.keys(table).join(', ')}.`);
}

module.exports = { entry };
