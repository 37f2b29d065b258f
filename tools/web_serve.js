// Serves the web build on this machine, to try it: node tools/web_serve.js FOLDER PORT
'use strict';
const fs = require('fs'), http = require('http'), path = require('path'), { pipeline } = require('stream');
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

module.exports = { answer };
if (require.main === module) {
  const [folder, port] = process.argv.slice(2);
  http.createServer((request, reply) => answer(folder, request, reply))
    .on('error', problem => { console.error(`The page cannot be served at port ${port}: ${problem.code === 'EADDRINUSE' ? 'another program has it' : problem.message}`); process.exitCode = 1; })
    .listen(Number(port), '127.0.0.1', () => console.log(`The game is at http://127.0.0.1:${port}`));
}
