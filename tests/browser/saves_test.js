// page/saves.js over a storage that is played here: it refuses, and opens late.
'use strict';
const assert = require('assert'), { test } = require('node:test'), { readFileSync } = require('fs');

const source = readFileSync(require.resolve('../../page/saves.js'), 'utf8');

const anew = () => import(`data:text/javascript,${encodeURIComponent(source)}//${Math.random()}`);  // as in a page of its own

// `refuses(n)`: with which problem it ends the n. change, if any. `opens(n)` is called each time before it is open, and may take away
// what was kept.
async function play({ refuses = () => null, opens = () => {}, kept = {}, stuck }) {
  const disk = {}, stored = [];
  let opened = 0, done;
  const finished = new Promise(resolve => { done = resolve; });
  const ask = answer => {
    const request = {};
    setImmediate(() => {
      try { request.result = answer(); } catch (problem) { request.error = problem; }
      if (request.error) request.onerror(); else request.onsuccess();
    });
    return request;
  };
  const database = {
    transaction(store, how) {
      if (how !== 'readwrite') return { objectStore: () => ({ getAllKeys: () => ask(() => Object.keys(kept)), getAll: () => ask(() => Object.values(kept).map(bytes => ({ bytes }))) }) };
      const files = {}, all = { objectStore: () => ({ put: (file, name) => { files[name] = file.bytes; } }) };
      stored.push(files);
      all.error = refuses(stored.length);
      setImmediate(() => {
        if (all.error) return all.onabort();
        Object.assign(kept, files);
        all.oncomplete();
        done();
      });
      return all;
    },
  };
  Object.assign(globalThis, { addEventListener() {}, indexedDB: { open: () => ask(() => { opens(++opened); return database; }) } });
  const saves = await anew();
  await saves.read({
    mkdirTree() {}, utime() {}, analyzePath: name => ({ exists: name in disk }), readFile: name => disk[name], writeFile: (name, bytes) => { disk[name] = bytes; }, stat: () => ({ mtime: new Date() }),
  }, stuck);
  return { saves, disk, stored, finished, database, change: (...names) => names.forEach(name => { disk[name] = (disk[name] || 0) + 1; saves.keep(name); }) };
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

test('what the browser has thrown away is written again, all of it, whether the game saves or not', async () => {
  const before = { '/saved/trelvo/save': 7, '/saved/trelvo/slots/two': 8, '/saved/settings': 9 }, full = Object.assign(new Error('no room'), { name: 'QuotaExceededError' });
  for (const [closes, away] of [[false], [true], [true, true]]) {
    const kept = { ...before }, told = [];
    const opens = time => {
      if (time === 2) Object.keys(kept).forEach(name => delete kept[name]);
      if (time === 2 && away) throw new Error('Connection to Indexed Database server lost');
    };
    const game = await play({ kept, refuses: time => time === 1 && !closes && full, opens });
    game.saves.TrelvoSaves.told = trouble => told.push(trouble);
    if (closes) game.database.onclose();
    else game.change('/saved/settings');
    await game.finished;
    assert.deepEqual(kept, closes ? before : { ...before, '/saved/settings': 10 });
    assert.deepEqual(told, away ? ['failed', ''] : closes ? [] : ['full', '']);
  }
});

test('a storage that is lost for a moment costs no save', async () => {
  const game = await play({ kept: { '/saved/save': 7 }, opens: time => { if (time < 3) throw new Error('Connection to Indexed Database server lost'); } });
  assert.deepEqual(game.disk, { '/saved/save': 7 });
  assert.equal(game.saves.TrelvoSaves.trouble, '');
});

// Chromium opens none on a full disk. A new game, begun in place of the saved one, would never be kept.
test('on a full disk no new game begins, and the saved one opens by itself when there is room', async () => {
  const full = Object.assign(new Error('Encountered full disk while opening backing store for indexedDB.open.'), { name: 'QuotaExceededError' });
  let told = 0;
  const game = await play({ kept: { '/saved/save': 7 }, opens: time => { if (time < 5) throw full; }, stuck: () => { told++; return new Promise(() => {}); } });
  assert.equal(told, 1);
  assert.deepEqual(game.disk, { '/saved/save': 7 });
  assert.equal(game.saves.TrelvoSaves.trouble, '');
});

test('who plays on without the save, or in a browser that keeps none, writes nothing over it', async () => {
  for (const [problem, asked] of [[new Error('Internal error'), 1], [Object.assign(new Error('The operation is insecure.'), { name: 'SecurityError' }), 0]]) {
    let told = 0;
    const game = await play({ kept: { '/saved/save': 7 }, opens: time => { if (time < 4) throw problem; }, stuck: async () => { told++; } });
    assert.equal(told, asked);
    assert.deepEqual(game.disk, {});
    assert.equal(game.saves.TrelvoSaves.trouble, 'unreadable');
    game.change('/saved/save');
    await new Promise(done => setTimeout(done, 50));
    assert.deepEqual(game.stored, []);
  }
});

// A database of which a tab has a connection is not removed: whoever asks for that waits, and all who ask later.
function sharedDatabase() {
  const connections = new Set(), line = [];
  let there = false;
  const goOn = () => { while (line.length && !(line[0].removes && connections.size)) line.shift().act(); };
  const ask = (removes, act) => {
    const request = {};
    line.push({ removes, act: () => act(request) });
    setImmediate(goOn);
    return request;
  };
  const open = request => {
    const database = request.result = { close() { connections.delete(database); goOn(); } };
    connections.add(database);
    if (!there) request.onupgradeneeded();
    there = true;
    request.onsuccess();
  };
  const remove = request => { there = false; request.onsuccess(); };
  return { open: () => ask(false, open), deleteDatabase: () => ask(true, remove), closeTab: () => [...connections][0].close() };
}

test('without locks, too, the game is played in one tab', async () => {
  const indexedDB = sharedDatabase(), playing = [];
  Object.assign(globalThis, { indexedDB });
  Object.defineProperty(globalThis, 'navigator', { value: {}, configurable: true });
  const tabs = await Promise.all([anew(), anew(), anew()]);
  assert.deepEqual((await Promise.all(tabs.map(tab => tab.hold()))).sort(), [false, false, true]);
  tabs.forEach(tab => tab.turn().then(() => playing.push(tab)));
  for (let count = 1; count <= tabs.length; count++) {
    await new Promise(done => setTimeout(done, 50));
    assert.equal(playing.length, count);
    indexedDB.closeTab();
  }
});

test('where the browser keeps nothing, the game is played all the same', async () => {
  Object.defineProperty(globalThis, 'navigator', { value: { locks: { request: () => Promise.reject(new Error('The request was denied.')) } }, configurable: true });
  assert.equal(await (await anew()).hold(), true);
});
