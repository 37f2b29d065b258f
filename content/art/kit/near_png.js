// Writes a PNG that differs from its picture by a level or two in places, and is half as large. Not the colours are
// rounded but the steps between neighbours, so soft gradients stay free of bands. Outlines (alpha) stay exact.
'use strict';
const zlib = require('zlib');

const CRC = new Int32Array(256).map((_, n) => {
  for (let k = 0; k < 8; k++) n = n & 1 ? 0xedb88320 ^ (n >>> 1) : n >>> 1;
  return n;
});

function chunk(type, data) {
  const out = Buffer.alloc(12 + data.length);
  out.writeUInt32BE(data.length, 0);
  out.write(type, 4, 'latin1');
  data.copy(out, 8);
  let crc = -1;
  for (let i = 4; i < 8 + data.length; i++) crc = CRC[(crc ^ out[i]) & 255] ^ (crc >>> 8);
  out.writeUInt32BE((crc ^ -1) >>> 0, 8 + data.length);
  return out;
}

function paeth(a, b, c) {
  const pa = Math.abs(b - c),
    pb = Math.abs(a - c),
    pc = Math.abs(a + b - 2 * c);
  return pa <= pb && pa <= pc ? a : pb <= pc ? b : c;
}

// One row by one of PNG's filters (2 up, 3 average, 4 Paeth). above: the row before as it will be read again. Fills
// steps (what is stored) and row (what is read); answers how much there is to store.
function filterRow(kind, source, at, above, row, steps, width, most) {
  let cost = 0;
  for (let x = 0, i = 0; x < width; x++) {
    const clear = source[at + i + 3] === 0;
    for (let c = 0; c < 4; c++, i++) {
      const left = x ? row[i - 4] : 0,
        up = above[i];
      const guess = kind === 2 ? up : kind === 3 ? (left + up) >> 1 : paeth(left, up, x ? above[i - 4] : 0);
      let step = clear && c < 3 ? 0 : source[at + i] - guess;
      if (c < 3 && step) {
        step = Math.round(step / most) * most;
        while (guess + step > 255) step -= most;
        while (guess + step < 0) step += most;
      }
      row[i] = guess + step;
      steps[i] = step & 255;
      cost += step < 0 ? -step : step;
    }
  }
  return cost;
}

// pixels: RGBA, 8 bits each. most: size of the steps; colours are off by half of it at most.
function nearPng(pixels, width, height, most = 3) {
  const stride = width * 4,
    out = Buffer.alloc((stride + 1) * height),
    rows = [2, 3, 4].map((kind) => ({ kind, row: new Uint8Array(stride), steps: new Uint8Array(stride) }));
  let above = new Uint8Array(stride);
  for (let y = 0; y < height; y++) {
    let best = null,
      least = Infinity;
    for (const r of rows) {
      const cost = filterRow(r.kind, pixels, y * stride, above, r.row, r.steps, width, most);
      if (cost < least) {
        least = cost;
        best = r;
      }
    }
    out[y * (stride + 1)] = best.kind;
    out.set(best.steps, y * (stride + 1) + 1);
    [above, best.row] = [best.row, above];
  }
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 6, 0, 0, 0]);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('IDAT', zlib.deflateSync(out, { level: 8, memLevel: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

module.exports = { nearPng };
