#!/usr/bin/env node
// Checks what the art recipes promise: the kit's light and its fitted filters, and that the numbers in the data still
// follow from the figures and the bunker they were taken from.
'use strict';
const assert = require('assert');
const fs = require('fs');
const path = require('path');
const kit = require('../content/art/kit');
const { MONSTERS } = require('../content/art/monsters');
const { placeOf } = require('../content/art/cards/places');
const { hero } = require('../content/art/heroes/figure');
const { CAST, clipsOf } = require('../content/art/heroes/cast');
const frames = require('../content/art/heroes/frames');
const { documents, DATA } = require('./bake/places');
const TABLE = require('../content/data/enemy_frames.json');

// The colour of one pixel of a drawing, [r, g, b, alpha].
async function pixelsOf(svg, ...points) {
  const { data, raw: { width } } = await kit.drawn(svg).pixels();
  return points.map(([x, y]) => [...data.subarray((y * width + x) * 4, (y * width + x) * 4 + 4)]);
}

const bright = ([r, g, b]) => r + g + b;

const CHECKS = {
  async 'Light comes from the upper right, and stays inside the outline'() {
    const ball = kit.picture(100, 100, kit.through(kit.clay(10), kit.disc(50, 50, 40, '#3f8a6a')));
    const [lit, plain, shaded, outside] = await pixelsOf(ball, [76, 24], [50, 50], [24, 76], [84, 16]);
    assert(
      bright(lit) > bright(plain) + 40 && bright(shaded) < bright(plain) - 25,
      'the crescents of light and shade are missing',
    );
    assert.strictEqual(outside[3], 0);
  },

  async 'A filter cuts neither strokes nor blurs, turned or not'() {
    const limb = kit.at('rotate(90 50 50)', kit.through(kit.clay(1), kit.line('M20 50H80', '#ff0000', 30)));
    const [edge] = await pixelsOf(kit.picture(100, 100, limb), [37, 50]);
    assert(edge[3] > 250, 'a thick straight stroke lost its sides');
    const [glow] = await pixelsOf(kit.picture(100, 100, kit.disc(50, 50, 10, '#ff0000', `filter="${kit.blur(8)}"`)), [50, 28]);
    assert(glow[3] > 8, 'a blur ends at the shape it belongs to');
  },

  'A part keeps its place when it is painted anew'() {
    const crab = kit.fluent('crab'),
      blue = crab.paint('23', ['#102040', '#4080ff']);
    assert.deepStrictEqual(blue.boxes, crab.boxes);
    assert.notStrictEqual(blue.parts[23], crab.parts[23]);
    assert.strictEqual(blue.parts[0], crab.parts[0]);
  },

  'A drawing is the same text, whoever used its parts before'() {
    const crown = () => kit.picture(64, 64, kit.raw('crown'), [0, 0, 32, 32]),
      first = crown();
    kit.fluent('crown').draw();
    assert.strictEqual(crown(), first);
  },

  'Who misspells the place of a card reads which there are'() {
    assert.throws(() => placeOf('rooftop'), /"rooftop" is missing .* rooftops/);
  },

  'Every monster has its frames in the table'() {
    assert.deepStrictEqual(Object.keys(TABLE).sort(), Object.keys(MONSTERS).sort());
    for (const [id, { clips }] of Object.entries(MONSTERS)) {
      const drawn = Object.fromEntries(
        Object.entries(clips).map(([name, clip]) => [name, [clip.fps, Boolean(clip.loop), clip.frames.length]]),
      );
      const listed = Object.fromEntries(
        Object.entries(TABLE[id].anims).map(([name, clip]) => [name, [clip.fps, clip.loop, clip.frames.length]]),
      );
      assert.deepStrictEqual(listed, drawn, `${id} moves otherwise than the table says; run node tools/bake/frames.js ${id}`);
    }
  },

  async 'No picture cuts off a hero'() {
    const { FIELD, FULL, PORTRAIT } = frames, small = 0.2;
    for (const id of Object.keys(CAST)) {
      const { buff, cast } = clipsOf(id);
      const wall = [buff.poses[2], cast.poses[2], cast.poses[4]].map((pose) => [FIELD, { view: 'aim', ...pose }]);
      for (const [frame, pose] of [[FULL, {}], [FULL, CAST[id].cheer], [PORTRAIT, {}], ...wall]) {
        const [width, height] = frame.view.slice(2).map((side) => Math.round(side * small));
        const edge = [...Array(height * 0.7 | 0).keys()].flatMap((y) => [[0, y], [width - 1, y]]).concat([...Array(width).keys()].map((x) => [x, 0]));
        const touched = (await pixelsOf(kit.picture(width, height, hero(id, pose).svg, frame.view), ...edge)).some((pixel) => pixel[3] > 20);
        assert(!touched, `${id} reaches beyond the picture`);
      }
    }
  },

  'The bunker stands where the data says'() {
    for (const [name, document] of Object.entries(documents())) {
      assert.deepStrictEqual(
        JSON.parse(fs.readFileSync(path.join(DATA, name), 'utf8')),
        document,
        `${name} is out of date; run node tools/bake/places.js`,
      );
    }
  },
};

async function main() {
  let failed = 0;
  for (const [name, check] of Object.entries(CHECKS)) {
    try {
      await check();
    } catch (error) {
      failed++;
      console.error(`${name}: ${error.message}`);
    }
  }
  process.exit(failed ? 1 : 0);
}

main();
