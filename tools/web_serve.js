// Serves the web build on this machine, to try it: node tools/web_serve.js FOLDER PORT
'use strict';
const fs = require('fs'), http = require('http'), path = require('path');
const [folder, port] = process.argv.slice(2);
const KINDS = { '.html': 'text/html', '.js': 'text/javascript', '.wasm': 'application/wasm' };

http.createServer((request, reply) => {
  const name = path.normalize(decodeURIComponent(request.url.split('?')[0])), file = path.join(folder, name === '/' ? 'index.html' : name);
  const packed = fs.existsSync(file + '.gz');
  if (!fs.statSync(file, { throwIfNoEntry: false })?.isFile()) return reply.writeHead(404).end();
  reply.writeHead(200, {
    'content-type': KINDS[path.extname(file)] || 'application/octet-stream',
    'content-length': fs.statSync(packed ? file + '.gz' : file).size,
    'cache-control': 'no-cache',
    ...(packed && { 'content-encoding': 'gzip' }),
  });
  fs.createReadStream(packed ? file + '.gz' : file).pipe(reply);
}).listen(Number(port), '127.0.0.1', () => console.log(`The game is at http://127.0.0.1:${port}`));
