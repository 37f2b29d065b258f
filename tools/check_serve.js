#!/usr/bin/env node
// Checks the server of ./web show: whatever somebody asks for, it goes on, and it keeps no file open.
'use strict';
const fs = require('fs'), http = require('http'), os = require('os'), path = require('path');
const { answer } = require('./web_serve');

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'serve-')), PACK = path.join(folder, 'pack');
fs.writeFileSync(path.join(folder, 'index.html'), 'page');
fs.writeFileSync(path.join(folder, 'logo.webp'), 'logo');
fs.writeFileSync(PACK, Buffer.alloc(20_000_000));

const problems = [];
const server = http.createServer((request, reply) => answer(folder, request, reply));
const ask = address => new Promise(done => http.get({ port: server.address().port, path: address, agent: false }, done).on('error', () => done({ statusCode: 0 })));
const openFiles = () => fs.readdirSync('/proc/self/fd').filter(one => {
  try { return fs.readlinkSync('/proc/self/fd/' + one) === PACK; } catch { return false; }
}).length;

server.listen(0, '127.0.0.1', async () => {
  const asked = [['/', 200], ['/logo.webp?v=1', 200], ['/%00', 404], ['/%zz', 404], ['/logo.webp/', 404], ['/' + 'a'.repeat(300), 404], ['/../../etc/passwd', 404]];
  for (const [address, expected] of asked) {
    const reply = await ask(address);
    reply.resume?.();
    if (reply.statusCode !== expected) problems.push(`${address.slice(0, 30)} is answered with ${reply.statusCode}, not ${expected}`);
  }
  for (let i = 0; i < 10; i++) (await ask('/pack')).destroy();
  for (let tries = 0; openFiles() && tries < 50; tries++) await new Promise(done => setTimeout(done, 100));
  if (openFiles()) problems.push(`${openFiles()} of 10 broken downloads keep their file open`);
  server.close();
  fs.rmSync(folder, { recursive: true });
  for (const problem of problems) console.log(`tools/web_serve.js: ${problem}`);
  process.exitCode = problems.length ? 1 : 0;
});
