#!/usr/bin/env node
// Lays out the monsters' sheets and writes content/data/enemy_frames.json: for every frame and its shadow the part of the
// picture that shows it and its place on the canvas. The baker draws the sheets by this table and complains when a figure has
// outgrown it; then run this again.
//
//   node tools/bake/frames.js [monster …]
'use strict';
const fs = require('fs');
const path = require('path');
const { MONSTERS, monster, GRAIN, bodyHeight, pixelsPerUnit, frame, shadow, sheetFile } = require('../../content/art/monsters');
const { drawn } = require('../../content/art/kit');
const { write } = require('./places');

const TABLE = path.resolve(__dirname, '../../content/data/enemy_frames.json');
const SHRINK = 3,
  LARGEST = 1.7e6, // pixels of one picture: a boss has several, so that never much of him is unpacked at once
  GAP = 2;

// The visible part of a drawing in sheet pixels around the feet, with a little air. grain: sheet pixels in one of the drawing.
async function visible(id, draw, grain) {
  const size = bodyHeight(id),
    reach = [-2.4 * size, -2.2 * size, 2 * size, 0.9 * size].map((v) => Math.round(v / 12) * 12);
  const { data, raw: { width, height } } = await drawn(draw(reach)).pixels();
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
  if (right < 0) return [-12, -12, 12, 12];
  return [left - 1, top - 1, right + 2, bottom + 2].map((v, i) => reach[i % 2] + v * grain);
}

// Rows of frames, the tallest first: where each lies, and in which picture.
function pack(boxes) {
  const order = boxes.map((b, i) => ({ i, w: b[2] - b[0], h: b[3] - b[1] })).sort((a, b) => b.h - a.h),
    places = [];
  const area = order.reduce((sum, f) => sum + (f.w + GAP) * (f.h + GAP), 0),
    width = Math.max(Math.ceil(Math.sqrt(Math.min(area, LARGEST)) * 1.1), ...order.map((f) => f.w));
  let x = 0,
    y = 0,
    row = 0,
    sheet = 0;
  for (const f of order) {
    if (x + f.w > width) {
      x = 0;
      y += row + GAP;
      row = 0;
    }
    if (y && (y + f.h) * width > LARGEST) {
      y = 0;
      sheet++;
    }
    places[f.i] = [x, y, sheet];
    x += f.w + GAP;
    row = Math.max(row, f.h);
  }
  return places;
}

// Frames that share a canvas: boxes are pixels around the feet, sizes those on the sheet.
function canvasOf(boxes) {
  const half = Math.max(...boxes.map((b) => Math.max(-b[0], b[2]))),
    up = -Math.min(...boxes.map((b) => b[1])),
    foot = Math.max(...boxes.map((b) => b[3]));
  return { canvas: [2 * half, up + foot], foot, place: (b) => [b[0] + half, b[1] + up] };
}

async function entry(id) {
  const { clips, body } = monster(id),
    poses = new Map(); // equal drawings share their place
  for (const pose of Object.values(clips).flatMap((clip) => clip.frames)) {
    const text = frame(id, pose, [-10, -10, 10, 10]);
    if (!poses.has(text)) poses.set(text, pose);
  }
  const shadows = new Map();
  for (const pose of poses.values()) {
    const text = shadow(id, pose, [-12, -12, 12, 12]);
    if (!shadows.has(text)) shadows.set(text, pose);
  }
  const figureBoxes = [], shadowBoxes = [];
  for (const pose of poses.values()) figureBoxes.push(await visible(id, (reach) => frame(id, pose, reach, SHRINK), SHRINK));
  for (const pose of shadows.values()) {
    const box = await visible(id, (reach) => shadow(id, pose, reach), GRAIN);
    shadowBoxes.push(box.map((v) => v / GRAIN));
  }
  const places = pack([...figureBoxes, ...shadowBoxes]), size = (b) => [b[2] - b[0], b[3] - b[1]];
  const figures = canvasOf(figureBoxes), under = canvasOf(shadowBoxes);
  const record = (texts, text, boxes, canvas, first) => {
    const i = [...texts.keys()].indexOf(text);
    const [x, y, sheet] = places[first + i];
    return [x, y, ...size(boxes[i]), ...canvas.place(boxes[i]), ...(sheet ? [sheet] : [])];
  };
  const anims = {};
  for (const [name, clip] of Object.entries(clips)) {
    anims[name] = {
      loop: Boolean(clip.loop),
      fps: clip.fps,
      frames: clip.frames.map((pose) => record(poses, frame(id, pose, [-10, -10, 10, 10]), figureBoxes, figures, 0)),
      shadows: clip.frames.map((pose) => record(shadows, shadow(id, pose, [-12, -12, 12, 12]), shadowBoxes, under, figureBoxes.length)),
    };
  }
  const sheets = Math.max(...places.map(([, , sheet]) => sheet)) + 1;
  return {
    ...(sheets > 1 && { sheets: Array.from({ length: sheets }, (_, i) => path.basename(sheetFile(id, i))) }),
    canvas: figures.canvas,
    body: [Math.round(body[0] * pixelsPerUnit(id)), bodyHeight(id)],
    foot: figures.foot,
    shadow: { canvas: under.canvas, foot: under.foot, grain: GRAIN },
    anims,
  };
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

main(process.argv.length > 2 ? process.argv.slice(2) : Object.keys(MONSTERS)).catch((error) => {
  console.error(error.message);
  process.exitCode = 1;
});
