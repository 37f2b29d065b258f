// page/packs.js with a line and a storage that are played here.
'use strict';
const assert = require('assert'), { test } = require('node:test'), { readFileSync } = require('fs');

const source = readFileSync(require.resolve('../../page/packs.js'), 'utf8');
const PACK = Buffer.from(Array.from({ length: 5000 }, (_, i) => i % 251));

// The page's packs, as in a page of its own.
async function load(store, fetch) {
  const files = {}, events = {};
  Object.assign(globalThis, {
    window: { caches: true }, caches: { open: async () => store }, addEventListener: (kind, act) => { events[kind] = act; }, fetch,
    FS: { mkdirTree() {}, writeFile: (name, bytes) => { files[name] = Buffer.from(bytes); } },
  });
  return { files, events, ...await import(`data:text/javascript,${encodeURIComponent(source)}//${Math.random()}`) };
}

test('a page that comes in place of a pack is no part of it', async () => {
  const kept = new Map(), asked = [], lines = [];
  const store = { put: async (key, answer) => { kept.set(key, Buffer.from(await answer.arrayBuffer())); }, match: async key => kept.has(key) && new Response(kept.get(key)), keys: async () => [], delete: async () => {} };
  const { TrelvoExtra, files } = await load(store, async (name, { headers, signal }) => {
    asked.push(headers.Range || 'all');
    lines.push(signal);
    if (asked.length === 1) return new Response('<h1>Back soon</h1>', { headers: { 'Content-Length': 18 } });
    const from = headers.Range ? Number(headers.Range.match(/\d+/)[0]) : 0;
    return new Response(PACK.subarray(from), { status: from ? 206 : 200, headers: { 'Content-Length': PACK.length - from } });
  });
  await TrelvoExtra.start([{ name: 'base.pack', bytes: PACK.length }], '/tmp/');
  assert.deepEqual(asked, ['all', 'all']);
  assert.ok(files['/tmp/base.pack'].equals(PACK));
  assert.ok(lines.every(line => line.aborted), 'what nobody reads is not fetched');
});

test('when the connection is back, all that has waited for it goes on at once', async () => {
  let connected = false;
  const { TrelvoExtra, events } = await load(null, async () => {
    if (!connected) throw new Error('no network');
    return new Response(PACK);
  });
  const packs = ['code', 'program', 'core'].map(name => TrelvoExtra.bring({ name, bytes: PACK.length }));
  while (!packs.every(pack => pack.error)) await new Promise(done => setImmediate(done));
  connected = true;
  const began = performance.now();
  events.online();
  await Promise.all(packs.map(pack => pack.whole));
  assert.ok(performance.now() - began < 500);
});

test('whoever tries again gets another line than the one that has gone silent', async () => {
  const lines = [];
  const { TrelvoExtra } = await load(null, (name, { signal }) => {
    lines.push(signal);
    return lines.length > 1 ? Promise.resolve(new Response(PACK)) : new Promise((_, fail) => signal.addEventListener('abort', () => fail(signal.reason)));
  });
  const pack = [{ name: 'base.pack', bytes: PACK.length }], all = TrelvoExtra.start(pack, '/tmp/');
  await new Promise(done => setTimeout(done, 100));
  TrelvoExtra.start(pack, '/tmp/');
  assert.equal(lines[0].aborted, false, 'it has only begun');
  await new Promise(done => setTimeout(done, 2000));
  const began = performance.now();
  TrelvoExtra.start(pack, '/tmp/');
  await all;
  assert.equal(lines.length, 2);
  assert.ok(performance.now() - began < 500, 'at once');
});

test('what the player waits for comes first, in their order, and nothing that was under way is lost', async () => {
  for (const divides of [true, false]) {
    const asked = [];
    let goOn;
    const { TrelvoExtra, files } = await load(null, async (name, { headers, signal }) => {
      const from = divides ? Number((headers.Range || '').match(/\d+/) || 0) : 0, begins = new ReadableStream({
        start(reader) {
          reader.enqueue(PACK.subarray(0, 1000));
          signal.addEventListener('abort', () => reader.error(signal.reason));
          goOn ??= () => { reader.enqueue(PACK.subarray(1000)); reader.close(); };
        },
      });
      asked.push(name + ' from ' + from);
      if (name === 'draw' && !divides) goOn();
      return new Response(asked.length === 1 ? begins : PACK.subarray(from), { status: from ? 206 : 200, headers: divides ? { 'Accept-Ranges': 'bytes' } : {} });
    });
    const all = TrelvoExtra.start(['rooms', 'cards', 'fight', 'draw'].map(name => ({ name, bytes: PACK.length })), '/tmp/');
    while (!TrelvoExtra.packs.rooms.loaded) await new Promise(done => setImmediate(done));
    TrelvoExtra.first(['draw', 'fight']);
    await all;
    assert.deepEqual(asked, ['rooms from 0', 'draw from 0', 'fight from 0', ...divides ? ['rooms from 1000'] : [], 'cards from 0']);
    assert.ok(files['/tmp/rooms'].equals(PACK));
  }
});

test('a pack that sleeps stays in the storage until the game wants it, and needs no line then', async () => {
  const kept = new Map(), asked = [], names = ['cards', 'raid'];
  const store = { put: async (key, answer) => { kept.set(key, Buffer.from(await answer.arrayBuffer())); }, match: async key => kept.has(key) && new Response(kept.get(key)), keys: async () => [], delete: async () => {} };
  for (const visit of ['first', 'second']) {
    const { TrelvoExtra, files } = await load(store, async name => (asked.push(name), new Response(PACK)));
    await TrelvoExtra.start(names.map(name => ({ name, bytes: PACK.length, sleeps: true })), '/tmp/');
    const status = () => JSON.parse(TrelvoExtra.status()), all = { loaded: PACK.length, total: PACK.length, error: '' };
    assert.deepEqual([status(), files], [{ cards: { ...all, state: 'asleep' }, raid: { ...all, state: 'asleep' } }, {}], visit);
    TrelvoExtra.first(['raid']);
    while (status().raid.state !== 'stored') await new Promise(done => setImmediate(done));
    assert.ok(files['/tmp/raid'].equals(PACK));
    assert.equal(status().cards.state, 'asleep');
  }
  assert.deepEqual(asked, names);
});

test('where nothing can be kept no pack sleeps', async () => {
  const refuse = async () => { throw new Error('QuotaExceededError'); };
  for (const store of [null, { put: refuse, match: async () => {}, keys: async () => [], delete: refuse }]) {
    const { TrelvoExtra, files } = await load(store, async (name, { headers }) => {
      const from = headers.Range ? Number(headers.Range.match(/\d+/)[0]) : 0;
      return new Response(PACK.subarray(from), { status: from ? 206 : 200 });
    });
    await TrelvoExtra.start(['cards', 'raid'].map(name => ({ name, bytes: PACK.length, sleeps: true })), '/tmp/');
    assert.ok(files['/tmp/cards'].equals(PACK) && files['/tmp/raid'].equals(PACK));
  }
});

test('a storage in trouble stops neither a pack nor a save that needs its room', async () => {
  const refuse = async () => { throw new Error('Unexpected internal error'); };
  const { TrelvoExtra, makeRoom, files } = await load({ put: refuse, match: refuse, keys: refuse, delete: refuse }, async () => new Response(PACK));
  await TrelvoExtra.start([{ name: 'base.pack', bytes: PACK.length }], '/tmp/');
  assert.ok(files['/tmp/base.pack'].equals(PACK));
  assert.equal(JSON.parse(TrelvoExtra.status())['base.pack'].error, '');
  assert.equal(await makeRoom(), false);
});

test('a pack that the server no longer has is outdated only when its page is of another version', async () => {
  const pages = { 'core.1.pack': 'waiting', 'core.2.pack': 'outdated', '<h1>Back soon</h1>': 'waiting' };
  Object.assign(globalThis, { location: { pathname: '/' }, FILES: { core: { name: 'core.1.pack' } } });
  for (const [page, state] of Object.entries(pages)) {
    let there = false;
    const { TrelvoExtra } = await load(null, async name => name === '/' ? new Response(page) : new Response(PACK, { status: there ? 200 : 404 }));
    const all = TrelvoExtra.start([{ name: 'base.pack', bytes: PACK.length }], '/tmp/');
    const pack = () => JSON.parse(TrelvoExtra.status())['base.pack'];
    while (!pack().error) await new Promise(done => setImmediate(done));
    assert.equal(pack().state, state, page);
    there = true;
    await all;
  }
});
