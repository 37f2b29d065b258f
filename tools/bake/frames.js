#!/usr/bin/env node
// Lays out the monsters' sheets and writes content/data/enemy_frames.json: for every frame the part of the picture
// that shows it and its place on the canvas. The baker draws the sheets by this table and complains when a figure has
// outgrown it; then run this again.
//
//   node tools/bake/frames.js [monster …]
'use strict';
const fs = require('fs');
const path = require('path');
const { MONSTERS, bodyHeight, pixelsPerUnit, frame } = require('../../content/art/monsters');
const { drawn } = require('../../content/art/kit');
const { write } = require('./places');

const TABLE = path.resolve(__dirname, '../../content/data/enemy_frames.json');
const SHRINK = 3,
  MARGIN = 5,
  WIDEST = 2048,
  GAP = 2;

// The visible part of a frame in sheet pixels around the feet, with a little air, or null when nothing shows.
async function visible(id, pose) {
  const size = bodyHeight(id),
    reach = [-2 * size, -2.2 * size, 2 * size, 0.6 * size].map(Math.round);
  const { data, raw: { width, height } } = await drawn(frame(id, pose, reach, SHRINK)).pixels();
  let [left, top, right, bottom] = [width, height, -1, -1];
  for (let y = 0, i = 3; y < height; y++) {
    for (let x = 0; x < width; x++, i += 4) {
      if (data[i] < 5) continue;
      if (x < left) left = x;
      if (x > right) right = x;
      if (y < top) top = y;
      bottom = y;
    }
  }
  if (right < 0) return null;
  return [
    reach[0] + left * SHRINK - MARGIN,
    reach[1] + top * SHRINK - MARGIN,
    reach[0] + (right + 1) * SHRINK + MARGIN,
    reach[1] + (bottom + 1) * SHRINK + MARGIN,
  ];
}

// Rows of frames, the tallest first.
function pack(boxes) {
  const order = boxes.map((b, i) => ({ i, w: b[2] - b[0], h: b[3] - b[1] })).sort((a, b) => b.h - a.h),
    places = [];
  const area = order.reduce((sum, f) => sum + (f.w + GAP) * (f.h + GAP), 0),
    width = Math.min(WIDEST, Math.max(Math.ceil(Math.sqrt(area) * 1.1), ...order.map((f) => f.w)));
  let x = 0,
    y = 0,
    row = 0;
  for (const f of order) {
    if (x + f.w > width) {
      x = 0;
      y += row + GAP;
      row = 0;
    }
    places[f.i] = [x, y];
    x += f.w + GAP;
    row = Math.max(row, f.h);
  }
  return places;
}

async function entry(id) {
  const { clips, body } = MONSTERS[id],
    boxes = [],
    known = new Map(),
    anims = {};
  for (const [name, clip] of Object.entries(clips)) {
    const frames = [];
    for (const pose of clip.frames) {
      const text = frame(id, pose, [-10, -10, 10, 10]); // equal drawings share their place
      if (!known.has(text)) {
        known.set(text, boxes.length);
        boxes.push((await visible(id, pose)) || [-2, -4, 2, 0]);
      }
      frames.push(known.get(text));
    }
    anims[name] = { loop: Boolean(clip.loop), fps: clip.fps, frames };
  }
  const half = Math.max(...boxes.map((b) => Math.max(-b[0], b[2]))),
    up = -Math.min(...boxes.map((b) => b[1])),
    foot = Math.max(...boxes.map((b) => b[3])),
    places = pack(boxes);
  const record = (i) => [
    ...places[i],
    boxes[i][2] - boxes[i][0],
    boxes[i][3] - boxes[i][1],
    boxes[i][0] + half,
    boxes[i][1] + up,
  ];
  for (const clip of Object.values(anims)) clip.frames = clip.frames.map(record);
  return { canvas: [2 * half, up + foot], body: [Math.round(body[0] * pixelsPerUnit(id)), bodyHeight(id)], foot, anims };
}

async function main(ids) {
  const table = fs.existsSync(TABLE) ? JSON.parse(fs.readFileSync(TABLE, 'utf8')) : {};
  const fresh = await Promise.all(ids.map(async (id) => [id, await entry(id)]));
  const all = { ...table, ...Object.fromEntries(fresh) };
  fs.writeFileSync(
    TABLE,
    write(
      Object.fromEntries(
        Object.keys(MONSTERS)
          .filter((id) => all[id])
          .map((id) => [id, all[id]]),
      ),
    ) + '\n',
  );
  console.log(`Frames of ${ids.length} monsters laid out.`);
}

main(process.argv.length > 2 ? process.argv.slice(2) : Object.keys(MONSTERS));
