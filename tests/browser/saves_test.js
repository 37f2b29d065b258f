// page/saves.js over a storage that is played here: it refuses, and opens late.
'use strict';
const assert = require('assert'), { test } = require('node:test'), { readFileSync } = require('fs');

const source = readFileSync(require.resolve('../../page/saves.js'), 'utf8');

test('what changed in one frame is stored together, though the game goes on while the storage opens', async () => {
  const disk = {}, stored = [];
  let saves, opened = 0, done;
  const finished = new Promise(resolve => { done = resolve; });
  const change = (...names) => names.forEach(name => { disk[name] = (disk[name] || 0) + 1; saves.keep(name); });
  const ask = answer => { const request = {}; setImmediate(() => { request.result = answer(); request.onsuccess(); }); return request; };
  const database = {
    transaction(store, how) {
      if (how !== 'readwrite') return { objectStore: () => ({ getAllKeys: () => ask(() => []), getAll: () => ask(() => []) }) };
      const files = {}, all = { objectStore: () => ({ put: (file, name) => { files[name] = file.bytes; } }) };
      stored.push(files);
      setImmediate(() => stored.length === 1 ? all.onabort() : (all.oncomplete(), done()));
      return all;
    },
  };
  Object.assign(globalThis, {
    addEventListener() {},
    indexedDB: { open: () => ask(() => { if (++opened === 2) change('/saved/save', '/saved/backup'); return database; }) },
  });
  saves = await import('data:text/javascript,' + encodeURIComponent(source));
  await saves.read({ mkdirTree() {}, analyzePath: name => ({ exists: name in disk }), readFile: name => disk[name], stat: () => ({ mtime: new Date() }) });
  change('/saved/save');
  await finished;
  assert.deepEqual(stored, [{ '/saved/save': 1 }, { '/saved/save': 2, '/saved/backup': 1 }]);
});
