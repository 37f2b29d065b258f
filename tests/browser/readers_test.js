// page/readers.js with workers that are played here.
'use strict';
const assert = require('assert'), { test } = require('node:test'), { readFileSync } = require('fs');

const source = readFileSync(require.resolve('../../page/readers.js'), 'utf8');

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
        else this.onmessage({ data: { path, width: 5, height: 5 } });
      });
    }
  };
  const { Readers } = await import(`data:text/javascript,${encodeURIComponent(source)}`);
  const readers = new Readers('program'), names = ['a', 'b', 'monstrous', 'c', 'd', 'e'], widths = {};
  for (const name of names) readers.ask(name, new Uint8Array(1), 0);
  for (let waited = 0; waited < 100 && Object.keys(widths).length < names.length; waited++) {
    await new Promise(done => setTimeout(done, 100));
    for (let picture; (picture = readers.next());) widths[picture.path] = picture.width;
  }
  assert.deepEqual(widths, { a: 5, b: 5, c: 5, d: 5, e: 5, monstrous: 0 });
});
