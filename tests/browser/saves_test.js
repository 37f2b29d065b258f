// page/saves.js over a storage that is played here: it refuses, and opens late.
'use strict';
const assert = require('assert'), { test } = require('node:test'), { readFileSync } = require('fs');

const source = readFileSync(require.resolve('../../page/saves.js'), 'utf8');

// `refuses(n)`: with which problem it ends the n. change, if any. `opens(n)` is called each time before it is open.
async function play({ refuses, opens = () => {} }) {
  const disk = {}, stored = [];
  let opened = 0, done;
  const finished = new Promise(resolve => { done = resolve; });
  const ask = answer => { const request = {}; setImmediate(() => { request.result = answer(); request.onsuccess(); }); return request; };
  const database = {
    transaction(store, how) {
      if (how !== 'readwrite') return { objectStore: () => ({ getAllKeys: () => ask(() => []), getAll: () => ask(() => []) }) };
      const files = {}, all = { objectStore: () => ({ put: (file, name) => { files[name] = file.bytes; } }) };
      stored.push(files);
      all.error = refuses(stored.length);
      setImmediate(() => all.error ? all.onabort() : (all.oncomplete(), done()));
      return all;
    },
  };
  Object.assign(globalThis, { addEventListener() {}, indexedDB: { open: () => ask(() => { opens(++opened); return database; }) } });
  const saves = await import(`data:text/javascript,${encodeURIComponent(source)}//${Math.random()}`);  // each time anew
  await saves.read({ mkdirTree() {}, analyzePath: name => ({ exists: name in disk }), readFile: name => disk[name], stat: () => ({ mtime: new Date() }) });
  return { saves, stored, finished, change: (...names) => names.forEach(name => { disk[name] = (disk[name] || 0) + 1; saves.keep(name); }) };
}

test('what changed in one frame is stored together, though the game goes on while the storage opens', async () => {
  const game = await play({ refuses: time => time === 1 && new Error('busy'), opens: time => { if (time === 2) game.change('/saved/save', '/saved/backup'); } });
  game.change('/saved/save');
  await game.finished;
  assert.deepEqual(game.stored, [{ '/saved/save': 1 }, { '/saved/save': 2, '/saved/backup': 1 }]);
});

test('what can be fetched again makes room for a save, and the player hears of it only when that does not help', async () => {
  for (const helps of [true, false]) {
    const told = [], game = await play({ refuses: time => time === 1 && Object.assign(new Error('no room'), { name: 'QuotaExceededError' }) });
    game.saves.TrelvoSaves.told = trouble => told.push(trouble);
    game.saves.whenFull(async () => helps);
    game.change('/saved/save');
    await game.finished;
    await new Promise(setImmediate);
    assert.deepEqual(told, helps ? [] : ['full', '']);
  }
});
