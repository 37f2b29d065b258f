// For checks that change a project to see what becomes of it: parts of this one lie in a folder of their own, which goes afterwards.
'use strict';
const fs = require('fs');
const os = require('os');
const path = require('path');

const HERE = path.resolve(__dirname, '..');
const project = fs.mkdtempSync(path.join(os.tmpdir(), 'trelvo-'));
const at = (file) => path.join(project, file);

// `checks` by what they hold, in this order: one goes on where the other has ended.
function run(parts, checks) {
  try {
    for (const part of [...parts, 'package.json']) fs.cpSync(path.join(HERE, part), at(part), { recursive: true });
    fs.symlinkSync(path.join(HERE, 'node_modules'), at('node_modules'));
    for (const [name, check] of Object.entries(checks)) {
      try {
        check();
      } catch (error) {
        console.error(`${name}: ${error.message}`);
        process.exitCode = 1;
      }
    }
  } finally {
    fs.rmSync(project, { recursive: true, force: true });
  }
}

module.exports = { at, run };
