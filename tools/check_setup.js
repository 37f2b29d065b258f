#!/usr/bin/env node
// Builds belong to the folder they were made in: what ./play does in one that was moved or copied, with a compiler that only
// writes down that it was called.
'use strict';
const fs = require('fs'), os = require('os'), path = require('path'), { execFileSync } = require('child_process');

const room = fs.mkdtempSync(path.join(os.tmpdir(), 'trelvo setup '));
const CMAKE = `#!/bin/sh
[ "$1" = --preset ] || exit 0
echo prepared >>"$CALLS"
mkdir -p "build/$2" && touch "build/$2/build.ninja" && echo "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" >"build/$2/CMakeCache.txt"
`;

function build(folder) {
  const calls = path.join(room, 'calls');
  fs.writeFileSync(calls, '');
  const env = { ...process.env, PATH: path.join(room, 'bin') + ':' + process.env.PATH, CALLS: calls };
  execFileSync('bash', ['-c', '. tools/setup.sh; need_packages() { :; }; build play'], { cwd: folder, env, stdio: 'pipe' });
  return fs.readFileSync(calls, 'utf8') !== '';
}

const problems = [];
const check = (holds, what) => holds || problems.push(what);
try {
  const first = path.join(room, 'first'), moved = path.join(room, 'moved'), copy = path.join(room, 'copy'), link = path.join(room, 'link');
  fs.mkdirSync(path.join(room, 'bin'));
  fs.writeFileSync(path.join(room, 'bin', 'cmake'), CMAKE, { mode: 0o755 });
  fs.mkdirSync(path.join(first, 'tools'), { recursive: true });
  fs.copyFileSync('tools/setup.sh', path.join(first, 'tools/setup.sh'));
  fs.writeFileSync(path.join(first, 'tools/packages.txt'), '');
  fs.writeFileSync(path.join(first, 'CMakePresets.json'), '{}');
  fs.symlinkSync(room, path.join(first, 'node_modules'));  // nothing to fetch

  check(build(first), 'a new folder is prepared');
  check(!build(first), 'it is prepared once');
  fs.symlinkSync(first, link);
  check(!build(link), 'by another name it is still the same folder');
  for (const [how, folder] of [['copied', copy], ['moved', moved]]) {
    fs.writeFileSync(path.join(first, 'build/play/old.o'), '');
    if (how === 'copied') fs.cpSync(first, folder, { recursive: true, preserveTimestamps: true, verbatimSymlinks: true });
    else fs.renameSync(first, folder);
    check(build(folder), `a ${how} folder is prepared anew`);
    check(!fs.existsSync(path.join(folder, 'build/play/old.o')), `a ${how} folder keeps nothing of the old build`);
  }
} finally {
  fs.rmSync(room, { recursive: true, force: true });
}
for (const problem of problems) console.log(`tools/setup.sh: not so: ${problem}`);
process.exitCode = problems.length ? 1 : 0;
