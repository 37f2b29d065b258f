// page/packs.js with a line and a storage that are played here.
'use strict';
const assert = require('assert'), { test } = require('node:test'), { readFileSync } = require('fs');

const source = readFileSync(require.resolve('../../page/packs.js'), 'utf8');
const PACK = Buffer.from(Array.from({ length: 5000 }, (_, i) => i % 251));

test('a page that comes in place of a pack is no part of it', async () => {
  const kept = new Map(), files = {}, asked = [];
  const store = { put: async (key, answer) => { kept.set(key, Buffer.from(await answer.arrayBuffer())); }, match: async key => kept.has(key) && new Response(kept.get(key)), keys: async () => [], delete: async () => {} };
  Object.assign(globalThis, {
    window: { caches: true }, caches: { open: async () => store }, addEventListener() {}, FS: { mkdirTree() {}, writeFile: (name, bytes) => { files[name] = Buffer.from(bytes); } },
    fetch: async (name, { headers }) => {
      asked.push(headers.Range || 'all');
      if (asked.length === 1) return new Response('<h1>Back soon</h1>', { headers: { 'Content-Length': 18 } });
      const from = headers.Range ? Number(headers.Range.match(/\d+/)[0]) : 0;
      return new Response(PACK.subarray(from), { status: from ? 206 : 200, headers: { 'Content-Length': PACK.length - from } });
    },
  });
  const { TrelvoExtra } = await import(`data:text/javascript,${encodeURIComponent(source)}`);
  await TrelvoExtra.start([{ name: 'base.pack', bytes: PACK.length }], '/tmp/');
  assert.deepEqual(asked, ['all', 'all']);
  assert.ok(files['/tmp/base.pack'].equals(PACK));
});
