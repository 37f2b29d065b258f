// page/readers.js with workers that are played here.
'use strict';
const assert = require('assert'), { test } = require('node:test'), { readFileSync } = require('fs');

const source = readFileSync(require.resolve('../../page/readers.js'), 'utf8');
const clock = setTimeout, pause = milliseconds => new Promise(done => clock(done, milliseconds));
globalThis.setTimeout = (act, milliseconds) => clock(act, milliseconds / 50);  // the workers' time runs faster

async function answers(readers, names) {
  const widths = {};
  for (const name of names) readers.ask(name, new Uint8Array(1), 0);
  for (let waited = 0; waited < 100 && Object.keys(widths).length < names.length; waited++) {
    await pause(10);
    for (let picture; (picture = readers.next());) widths[picture.path] = picture.width;
  }
  return widths;
}

test('workers end when they have nothing to do, and others begin with the next picture', async () => {
  const alive = new Set();
  globalThis.Worker = class {
    constructor() { alive.add(this); }
    terminate() { alive.delete(this); }
    postMessage({ path }) { if (path) setImmediate(() => this.onmessage({ data: { path, width: 5, pixels: [] } })); }
  };
  const { Readers } = await import(`data:text/javascript,${encodeURIComponent(source)}//idle`);
  const readers = new Readers('program');
  assert.deepEqual(await answers(readers, ['a', 'b']), { a: 5, b: 5 });
  assert.equal(alive.size, 2);
  await pause(1000);
  assert.equal(alive.size, 0);
  assert.deepEqual(await answers(readers, ['c']), { c: 5 });
});

test('after a large picture another worker goes on, with all that the first one owes', async () => {
  const alive = new Set();
  let begun = 0;
  globalThis.Worker = class {
    constructor() { begun++; alive.add(this); }
    terminate() { alive.delete(this); }
    postMessage({ path }) {
      const pixels = new Uint8Array(path === 'boss' ? 9 << 20 : 4);
      if (path) setImmediate(() => { if (alive.has(this)) this.onmessage({ data: { path, width: 5, pixels } }); });
    }
  };
  const { Readers } = await import(`data:text/javascript,${encodeURIComponent(source)}//large`);
  assert.deepEqual(await answers(new Readers('program'), ['boss', 'a', 'b', 'c']), { boss: 5, a: 5, b: 5, c: 5 });
  assert.deepEqual([begun, alive.size], [3, 2]);
});

test('every picture gets an answer, whatever becomes of the workers', async () => {
  let begun = 0;
  globalThis.Worker = class {
    constructor() { this.broken = ++begun <= 2; }  // the line breaks while the first two fetch their program
    terminate() { this.ended = true; }
    postMessage({ program, path }) {
      setImmediate(() => {
        if (this.ended || (program && !this.broken)) return;
        const ends = path === 'monstrous';
        if (this.broken || ends) this.onmessage({ data: { problem: 'it ended', unpacking: ends && !this.broken } });
        else this.onmessage({ data: { path, width: 5, height: 5, pixels: [] } });
      });
    }
  };
  const { Readers } = await import(`data:text/javascript,${encodeURIComponent(source)}`);
  const widths = await answers(new Readers('program'), ['a', 'b', 'monstrous', 'c', 'd', 'e']);
  assert.deepEqual(widths, { a: 5, b: 5, c: 5, d: 5, e: 5, monstrous: 0 });
});
