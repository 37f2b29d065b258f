// Content that stands in folders, one for each hero: with the pattern heroes/*/look.js, `inFolders` gives { id: module }.
// A recipe calls it with __dirname and the pattern written out, by which the baker knows what its pictures depend on.
'use strict';
const fs = require('fs');
const path = require('path');

// The files of a pattern by the name of the folder that stands for the star.
function filesOf(from, pattern) {
  const [above, file] = pattern.split('/*/'),
    folder = path.resolve(from, above);
  return Object.fromEntries(
    fs.readdirSync(folder).sort().map((name) => [name, path.join(folder, name, file)]).filter(([, full]) => fs.existsSync(full)),
  );
}

const inFolders = (from, pattern) =>
  Object.fromEntries(Object.entries(filesOf(from, pattern)).map(([name, file]) => [name, require(file)]));

module.exports = { filesOf, inFolders };
