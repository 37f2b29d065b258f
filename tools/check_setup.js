#!/usr/bin/env node
// What ./play does on machines in trouble. Builds belong to the folder they were made in: one that was moved or copied is made
// anew. Packages that cannot be installed: whoever reads that is told why, and is asked for the password once. The compiler, sudo
// and apt are scripts that only write down that they were called.
'use strict';
const fs = require('fs'), os = require('os'), path = require('path'), { execFileSync, spawnSync } = require('child_process');

const room = fs.mkdtempSync(path.join(os.tmpdir(), 'trelvo setup '));
const CMAKE = `#!/bin/sh
[ "$1" = --preset ] || exit 0
echo prepared >>"$CALLS"
mkdir -p "build/$2" && touch "build/$2/build.ninja" && printf '%s\n' "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "TRELVO_DEVELOPER:BOOL=\${3#*=}" >"build/$2/CMakeCache.txt"
`;

function build(folder, options = {}) {
  const calls = path.join(room, 'calls');
  fs.writeFileSync(calls, '');
  const env = { ...process.env, PATH: path.join(room, 'bin') + ':' + process.env.PATH, CALLS: calls, ...options };
  execFileSync('bash', ['-c', '. tools/setup.sh; need_packages() { :; }; build play'], { cwd: folder, env, stdio: 'pipe' });
  return fs.readFileSync(calls, 'utf8') !== '';
}

// What the player reads when packages are missing, and how often the password was asked for.
const APT = `#!/bin/sh
case $TROUBLE in
  network) echo "Err: Temporary failure resolving 'packages.example'"; exit 100 ;;
  power) grep -q mended "$CALLS" || { echo "E: dpkg was interrupted, you must manually run 'dpkg --configure -a'" >&2; exit 100; } ;;
  disk) echo "E: You don't have enough free space in /var/cache/apt/archives/."; exit 100 ;;
  other) grep -q waited "$CALLS" || { echo waited >>"$CALLS"; echo "E: Could not get lock /x. It is held by process 7 (packagekitd)" >&2; exit 100; } ;;
esac
`;
const SUDO = `#!/bin/sh
echo asked >>"$CALLS"
case $TROUBLE in
  password) echo "sudo: 3 incorrect password attempts" >&2; exit 1 ;;
  rights) echo "pia is not in the sudoers file." >&2; exit 1 ;;
esac
exec "$@"
`;
function install(folder, trouble) {
  const calls = path.join(room, 'calls'), bin = path.join(room, 'sick');
  fs.writeFileSync(calls, '');
  fs.mkdirSync(bin, { recursive: true });
  const scripts = { 'apt-get': APT, sudo: SUDO, id: '#!/bin/sh\necho 1000\n', 'dpkg-query': '#!/bin/sh\n', dpkg: '#!/bin/sh\necho mended >>"$CALLS"\n' };
  for (const [name, script] of Object.entries(scripts)) fs.writeFileSync(path.join(bin, name), script, { mode: 0o755 });
  const env = { ...process.env, PATH: bin + ':' + process.env.PATH, CALLS: calls, TROUBLE: trouble };
  const done = spawnSync('bash', ['-c', '. tools/setup.sh; mkdir -p build; echo "No space left, yesterday" >"$LOG"; need_packages clang mold; echo "all is there"'], { cwd: folder, env });
  return { words: `${done.stdout}${done.stderr}`, asked: fs.readFileSync(calls, 'utf8').split('asked').length - 1 };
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

  for (const [trouble, told] of [['', 'all is there'], ['network', 'The network does not answer'], ['disk', 'The disk is full'],
    ['power', 'all is there'], ['other', 'Waiting for another program that installs: process 7 (packagekitd)\nall is there'], ['password', 'The password was wrong'],
    ['rights', 'the rights of the administrator. Ask for: apt-get install clang mold']]) {
    const { words, asked } = install(first, trouble);
    check(words.includes(told) && asked === 1, `with trouble of the ${trouble || 'usual kind'} it says "${told}" after one question: ${asked} questions, ${words}`);
  }
  check(build(first), 'a new folder is prepared');
  check(!build(first), 'it is prepared once');
  for (const TRELVO_DEVELOPER of ['OFF', 'ON']) {
    check(build(first, { TRELVO_DEVELOPER }), 'another edition is prepared anew');
    check(!build(first, { TRELVO_DEVELOPER }), 'and once');
  }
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
