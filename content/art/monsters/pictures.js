// The monsters' sheets, drawn by the table of frames, and their still pictures.
'use strict';
const { blank, entry, layer, picture } = require('../kit');
const { MONSTERS, GRAIN, frame, shadow, sheetFile } = require('./index');
const { gate } = require('./worldboss');
const TABLE = require('../../data/enemy_frames.json');

// A drawing that reaches beyond its place would be cut in the game: the table is then out of date.
const within = (id, clip) => ({ data, raw: { width, height } }) => {
  const alpha = (x, y) => data[(y * width + x) * 4 + 3];
  let loud = 0;
  for (let x = 0; x < width; x++) loud = Math.max(loud, alpha(x, 0), alpha(x, height - 1));
  for (let y = 0; y < height; y++) loud = Math.max(loud, alpha(0, y), alpha(width - 1, y));
  if (loud > 60) throw new Error(`the clip "${clip}" of ${id} has outgrown its frames; run node tools/bake/frames.js ${id}`);
};

function sheet(id, number) {
  const { canvas, foot, shadow: under, anims } = entry(TABLE, id, 'content/data/enemy_frames.json (node tools/bake/frames.js writes it)'),
    cells = new Map();
  const cell = ([x, y, w, h, dx, dy, lies = 0], on, lowest, grain, draw) => {
    if (lies !== number) return;
    const left = dx - on[0] / 2, top = dy - on[1] + lowest,
      reach = [left, top, left + w, top + h].map((v) => v * grain);
    if (!cells.has(`${x},${y}`)) cells.set(`${x},${y}`, { over: draw(reach), left: x, top: y, right: x + w, bottom: y + h });
  };
  for (const [name, clip] of Object.entries(anims)) {
    for (const [i, pose] of MONSTERS[id].clips[name].frames.entries()) {
      cell(clip.frames[i], canvas, foot, 1, (reach) => layer(frame(id, pose, reach)).checked(within(id, name)));
      cell(clip.shadows[i], under.canvas, under.foot, GRAIN, (reach) => layer(shadow(id, pose, reach)));
    }
  }
  const all = [...cells.values()],
    width = Math.max(...all.map((l) => l.right)),
    height = Math.max(...all.map((l) => l.bottom));
  return blank(width, height).composite(all.map(({ over, left, top }) => ({ over, left, top })));
}

// A monster standing, on its own.
function still(id, height) {
  const [w] = MONSTERS[id].body,
    h = MONSTERS[id].body[1],
    k = height / (h + 6);
  return picture(Math.round((w + 12) * k), height, MONSTERS[id].draw({ ph: 0.1 }), [-(w + 12) / 2, -h - 4, w + 12, h + 6]);
}

const pictures = [
  ...Object.keys(MONSTERS).flatMap((id) =>
    (TABLE[id]?.sheets || [id]).map((_, number) => ({
      file: sheetFile(id, number),
      draw: () => sheet(id, number),
      encode: { quality: 92 },
    })),
  ),
  ...['zombie_a', 'zombie_b', 'zombie_c'].map((id) => ({
    file: `assets/soft_diorama_v1/enemies/${id}.png`,
    draw: () => still(id, 260),
  })),
  { file: 'assets/soft_diorama_v1/enemies/boss.png', draw: () => still('scorpion', 420) },
  { file: 'assets/monsters/fx/warpgate.png', draw: () => picture(240, 340, gate(0, 0, 8, 11.6, 1, 0.1), [-12, -17, 24, 34]) },
];

module.exports = { pictures };
