// How much a new player waits for. What is not needed by then belongs to a later part (tools/web_packs.js).
'use strict';
const assert = require('assert'), fs = require('fs'), path = require('path'), { test } = require('node:test');

const SITE = process.env.SITE || 'build/site', MB = 1e6;
const size = part => Math.max(...fs.readdirSync(SITE).filter(file => file.split('.')[0] === part).map(file => fs.statSync(path.join(SITE, file)).size));

// At 10 Mbit/s each of them is a second for 1.25 MB.
for (const [until, most, ...parts] of [
  ['the game shows its first picture', 2 * MB, 'index', 'loading_janejoy', 'code', 'program', 'core'],
  ['the camp', 2.2 * MB, 'rest', 'base', 'noon'],
  ['the first fight', 6.3 * MB, 'posters', 'field', 'first'],
]) {
  test(`no more than ${most / MB} MB come before ${until}`, () => {
    const sizes = parts.map(size), sum = sizes.reduce((a, b) => a + b);
    assert.ok(sum <= most, `${sum} bytes: ${parts.map((part, i) => `${part} ${sizes[i]}`).join(', ')}`);
  });
}
