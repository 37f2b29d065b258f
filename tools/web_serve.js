// Serves the web build on this machine, to try it: node tools/web_serve.js FOLDER PORT
// Below /api the page finds its server. As any web site would, this one hands it on: to ./server.
'use strict';
const fs = require('fs'), http = require('http'), net = require('net'), path = require('path'), { pipeline } = require('stream');
const SERVER = { host: '127.0.0.1', port: 8790 };
const KINDS = { '.html': 'text/html', '.js': 'text/javascript', '.webp': 'image/webp', '.png': 'image/png' };

// What a request asks for: a file, and from which byte on. It throws for what can be no file's address: "%zz", "%00", one that
// is too long.
function find(folder, request) {
  const name = path.normalize('/' + decodeURIComponent(request.url.split('?')[0]));  // never above the folder
  const file = path.join(folder, name === '/' ? 'index.html' : name);
  if (!fs.statSync(file, { throwIfNoEntry: false })?.isFile()) return null;
  const from = Number(/^bytes=(\d+)-$/.exec(request.headers.range)?.[1] || 0), { size, mtimeMs } = fs.statSync(file);
  return { file, from, size, version: `"${size}-${Math.round(mtimeMs)}"`, kind: KINDS[path.extname(file)] || 'application/octet-stream' };
}

function answer(folder, request, reply) {
  let found = null;
  try {
    found = find(folder, request);
  } catch {}
  const { file, from, size, version, kind } = found || {};
  if (!file) return reply.writeHead(404).end();
  if (request.headers['if-none-match'] === version) return reply.writeHead(304, { etag: version }).end();
  if (from >= size && from > 0) return reply.writeHead(416, { 'content-range': `bytes */${size}` }).end();
  reply.writeHead(from ? 206 : 200, {
    'content-type': kind,
    'content-length': size - from,
    'cache-control': 'no-cache',  // asked for each time, sent only when it has changed
    etag: version,
    'accept-ranges': 'bytes',
    ...(from && { 'content-range': `bytes ${from}-${size - 1}/${size}` }),
  });
  pipeline(fs.createReadStream(file, { start: from }), reply, () => {});  // closes the file, too, when the line breaks
}

function handOn(request, reply) {
  const { method, url, headers } = request;
  const asked = http.request({ ...SERVER, method, path: url, headers }, answered => {
    reply.writeHead(answered.statusCode, answered.headers);
    pipeline(answered, reply, () => {});
  });
  asked.on('error', () => { if (reply.headersSent) reply.destroy(); else reply.writeHead(502).end(); });
  pipeline(request, asked, () => {});
}

// The chat keeps its line open, both ways.
function handOnLine({ method, url, rawHeaders }, line, first) {
  const onward = net.connect(SERVER);
  const headers = rawHeaders.map((word, i) => i % 2 ? `${word}\r\n` : `${word}: `).join('');
  onward.write(`${method} ${url} HTTP/1.1\r\n${headers}\r\n`);
  onward.write(first);
  pipeline(line, onward, line, () => {});
}

module.exports = { answer };
if (require.main === module) {
  const [folder, port] = process.argv.slice(2);
  const isForServer = ({ url }) => url.startsWith('/api/');
  http.createServer((request, reply) => isForServer(request) ? handOn(request, reply) : answer(folder, request, reply))
    .on('upgrade', (request, line, first) => isForServer(request) ? handOnLine(request, line, first) : line.destroy())
    .on('error', problem => { console.error(`The page cannot be served at port ${port}: ${problem.code === 'EADDRINUSE' ? 'another program has it' : problem.message}`); process.exitCode = 1; })
    .listen(Number(port), '127.0.0.1', () => console.log(`The game is at http://127.0.0.1:${port}`));
}
