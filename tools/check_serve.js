#!/usr/bin/env node
// Checks the server of ./web show: whatever somebody asks for, it goes on, and it keeps no file open. And that a folder that is
// served has a whole page at any moment while ./web puts a new one there.
'use strict';
const fs = require('fs'), http = require('http'), os = require('os'), path = require('path');
const { answer } = require('./web_serve'), { replace } = require('./web_page');

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'serve-')), PACK = path.join(folder, 'pack');
fs.writeFileSync(path.join(folder, 'index.html'), 'page');
fs.writeFileSync(path.join(folder, 'logo.webp'), 'logo');
fs.writeFileSync(PACK, Buffer.alloc(20_000_000));

const problems = [];
function checkReplacing() {
  const [site, fresh] = ['site', 'fresh'].map(name => fs.mkdtempSync(path.join(os.tmpdir(), name)));
  for (const [place, pack] of [[site, 'a.pack'], [fresh, 'z.pack']]) for (const file of ['index.html', pack, 'logo.webp']) fs.writeFileSync(path.join(place, file), pack);
  const steps = {};
  for (const name of ['renameSync', 'rmSync']) {
    const step = steps[name] = fs[name];
    fs[name] = (...how) => {
      step(...how);
      const page = path.join(site, 'index.html');
      if (!fs.existsSync(page) || !fs.existsSync(path.join(site, fs.readFileSync(page, 'utf8')))) problems.push(`${path.basename(how[0])} leaves a page without its pack`);
    };
  }
  replace(fresh, site);
  Object.assign(fs, steps);
  const left = fs.readdirSync(site).join();
  if (left !== 'index.html,logo.webp,z.pack') problems.push(`${left} is left when the new page is there`);
  fs.rmSync(site, { recursive: true });
}
checkReplacing();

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
  for (const problem of problems) console.log(`./web: ${problem}`);
  process.exitCode = problems.length ? 1 : 0;
});
