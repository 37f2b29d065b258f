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

// Steps rounded to a multiple, by value + 255: looked up, since there are millions of them.
const rounded = (most) => Int16Array.from({ length: 511 }, (_, i) => Math.round((i - 255) / most) * most);

// One row by one of PNG's filters (2 up, 3 average, 4 Paeth). above: the row before as it will be read again. Fills
// steps (what is stored) and row (what is read, after one empty pixel); answers how much there is to store.
function filterRow(kind, source, at, above, row, steps, most, round) {
  let cost = 0;
  for (let i = 0; i < steps.length; i++) {
    const left = row[i],
      up = above[i + 4],
      colour = (i & 3) < 3;
    let guess = up;
    if (kind === 3) guess = (left + up) >> 1;
    else if (kind === 4) {
      const corner = above[i],
        a = Math.abs(up - corner),
        b = Math.abs(left - corner),
        c = Math.abs(left + up - 2 * corner);
      guess = a <= b && a <= c ? left : b <= c ? up : corner;
    }
    let step = source[at + i] - guess;
    if (colour) {
      step = source[at + (i | 3)] ? round[step + 255] : 0; // what is not seen may have any colour
      if (guess + step > 255) step -= most;
      else if (guess + step < 0) step += most;
    }
    row[i + 4] = guess + step;
    steps[i] = step;
    cost += step < 0 ? -step : step;
  }
  return cost;
}

// pixels: RGBA, 8 bits each. most: size of the steps; colours are off by half of it at most.
function nearPng(pixels, width, height, most = 3) {
  const stride = width * 4,
    out = Buffer.alloc((stride + 1) * height),
    round = rounded(most);
  const rows = [2, 3, 4].map((kind) => ({ kind, row: new Uint8Array(stride + 4), steps: new Int16Array(stride) }));
  let above = new Uint8Array(stride + 4);
  for (let y = 0; y < height; y++) {
    let best = null,
      least = Infinity;
    for (const r of rows) {
      const cost = filterRow(r.kind, pixels, y * stride, above, r.row, r.steps, most, round);
      if (cost < least) {
        least = cost;
        best = r;
      }
    }
    const at = y * (stride + 1);
    out[at] = best.kind;
    for (let i = 0; i < stride; i++) out[at + 1 + i] = best.steps[i];
    [above, best.row] = [best.row, above];
  }
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 6, 0, 0, 0]);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('IDAT', zlib.deflateSync(out, { level: 6, memLevel: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

module.exports = { nearPng };
