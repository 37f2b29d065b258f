// Contact sheets: every baked picture of a folder on one sheet, to be looked at.
'use strict';
const fs = require('fs');
const path = require('path');
const sharp = require('sharp');

const CELL = 150, GAP = 6, LABEL = 14, COLUMNS = 10, MOST = 140;

const isPicture = (name) => /\.(png|jpe?g|webp)$/.test(name);

function foldersOf(root, under = '') {
  const entries = fs.readdirSync(path.join(root, under), { withFileTypes: true });
  const deeper = entries.filter((e) => e.isDirectory()).flatMap((e) => foldersOf(root, path.join(under, e.name)));
  return entries.some((e) => isPicture(e.name)) ? [under, ...deeper] : deeper;
}

async function makeSheet(folder, names, target) {
  const rows = Math.ceil(names.length / COLUMNS), columns = Math.min(COLUMNS, names.length);
  const width = columns * (CELL + GAP) + GAP, height = rows * (CELL + LABEL + GAP) + GAP, layers = [];
  let labels = '';
  for (const [i, name] of names.entries()) {
    const x = GAP + (i % COLUMNS) * (CELL + GAP), y = GAP + Math.floor(i / COLUMNS) * (CELL + LABEL + GAP);
    const input = await sharp(path.join(folder, name)).resize(CELL, CELL, { fit: 'contain', background: '#0000' }).png().toBuffer();
    layers.push({ input, left: x, top: y });
    labels += `<text x="${x}" y="${y + CELL + 10}" font-size="10" font-family="sans-serif" fill="#402c38">${name.replace(/[<&]/g, '')}</text>`;
  }
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${labels}</svg>`;
  await sharp({ create: { width, height, channels: 3, background: '#cfc6ba' } }).composite([...layers, { input: Buffer.from(svg), left: 0, top: 0 }]).png().toFile(target);
}

async function makeSheets(root, out, only = '') {
  fs.mkdirSync(out, { recursive: true });
  for (const folder of foldersOf(root).filter((f) => f.startsWith(only.replace(/\/$/, '')))) {
    const names = fs.readdirSync(path.join(root, folder)).filter(isPicture).sort().slice(0, MOST);
    const target = path.join(out, folder.replace(/\//g, '_') + '.png');
    await makeSheet(path.join(root, folder), names, target);
    console.log(`${path.relative(process.cwd(), target)}: ${names.length} pictures`);
  }
  return 0;
}

module.exports = { makeSheets };
