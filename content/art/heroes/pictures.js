// Everything that shows a hero outside the cards: portrait, full figure (eyes open and closed), the figure on the
// wall with its clips, and the manifest that names them.
'use strict';
const { at, blur, layer, oval, picture } = require('../kit');
const { hero } = require('./figure');
const { CAST, clipsOf } = require('./cast');
const { BEATEN, MOODS } = require('./moves');
const { N } = require('./auras');
const { FACE, FIELD, SAVER, FULL, PORTRAIT, fraction } = require('./frames');

const OPACITY = { aura: 0.9, heal_aura: 0.95, rage_aura: 0.9, berserk_aura: 0.85, overdrive_aura: 0.9, shield: 0.9 };

// Where magic circles open: around the head, clear of hat and weapon.
const CIRCLES = [
  [14, -34],
  [204, -96],
  [402, -58],
  [462, 92],
];

const ON_PORTRAIT = ['worried', 'clenched', 'relieved'];
const frameFile = (id, clip, i) => `assets/heroes/${id}/${clip}_${String(i).padStart(2, '0')}.webp`;
const drawIn = ({ size, view }, id, pose) => picture(...size, hero(id, pose).svg, view);
const onWall = (id, pose, frame = FIELD) => drawIn(frame, id, { view: 'aim', ...pose });

// Where a face is in a frame, so that a mood can be laid over it. Some poses have an expression of their own, or a hand before it.
function faceIn(id, pose) {
  if (pose.mouth || pose.raised || pose.extra) return [];
  const [x, y, turn] = hero(id, { view: 'aim', ...pose }).face;
  return [...fraction(FIELD, [x, y]), Math.round(turn * 10) / 10, ...(pose.blink > 0.5 ? [true] : [])];
}

function clipRecord(id, name, { poses, hand, ...clip }) {
  const faces = poses.map((pose) => faceIn(id, pose));
  return {
    frames: poses.map((_, i) => frameFile(id, name, i)),
    ...clip,
    ...(hand ? { hand: fraction(FIELD, hand) } : {}),
    ...(faces.some((face) => face.length) ? { faces } : {}),
  };
}

// In the order in which the game knows them.
const EXPRESSIONS = [MOODS.worried, { ...MOODS.worried, blink: 1 }, MOODS.clenched, { ...MOODS.clenched, blink: 1 }, MOODS.relieved, MOODS.struck];
function expression(id, mood) {
  const { svg, face: [x, y] } = hero(id, { view: 'aim', tilt: 0, ...mood });
  const seen = picture(...FACE.size, oval(4, -6, 74, 62, '#fff', `filter="${blur(4)}"`), FACE.view);
  return layer(picture(...FACE.size, at(`translate(${-x} ${-y})`, svg), FACE.view)).composite([{ over: layer(seen), blend: 'dest-in' }]);
}

function overlayRecord(name) {
  const frames = Array.from({ length: N }, (_, i) => `assets/heroes/auras/${name}_${String(i).padStart(2, '0')}.webp`);
  return {
    frames,
    fps: 12,
    loop: true,
    opacity: OPACITY[name],
    overlay_center: fraction(FIELD, [210, 260]),
    ...(name === 'shield' ? { overlay_size: 0.86 } : {}),
  };
}

function manifest(id) {
  const clips = Object.fromEntries(Object.entries(clipsOf(id)).map(([name, clip]) => [name, clipRecord(id, name, clip)]));
  for (const name of CAST[id].auras || []) clips[name] = overlayRecord(name);
  const moods = { frames: EXPRESSIONS.map((_, i) => frameFile(id, 'mood', i)), fps: 1, overlay_center: [0.5, 0.5], overlay_size: FACE.view[2] / FIELD.view[2] };
  const folder = `assets/heroes/${id}`;
  return {
    schema_version: 1,
    status: 'final',
    portrait: {
      canvas: PORTRAIT.size,
      clips: {
        idle: { frames: [`${folder}/portrait.png`], fps: 1, loop: true },
        blink: { frames: [`${folder}/portrait_blink.png`], fps: 8 },
        cheer: { frames: [`${folder}/portrait_cheer.png`], fps: 1 },
        beaten: { frames: [`${folder}/portrait_beaten.png`], fps: 1 },
        ...Object.fromEntries(ON_PORTRAIT.map((mood) => [mood, { frames: [`${folder}/portrait_${mood}.png`], fps: 1 }])),
      },
    },
    field: {
      canvas: FIELD.size,
      trim_rect: [0, 0, ...FIELD.size],
      clips: { ...clips, mood: moods },
      circle_slots: CIRCLES.map((place) => fraction(FIELD, place)),
      circle_size: 44,
      ...(CAST[id].berserk ? { berserk: CAST[id].berserk } : {}),
    },
    full_body: {
      poses: [
        { id: 'ready', file: `${folder}/full.png` },
        { id: 'cheer', file: `${folder}/cheer.png` },
        { id: 'aim', file: `${folder}/field.png` },
      ],
    },
    card: { file: `assets/cards/soft_glass_v1/${id}_ur.png` },
  };
}

function picturesOf(id) {
  const folder = `assets/heroes/${id}`,
    full = () => drawIn(FULL, id, {}),
    encode = { quality: 92, alpha: 95 };
  return [
    { file: `${folder}/manifest.json`, draw: () => JSON.stringify(manifest(id), null, 1) },
    { file: `${folder}/portrait.png`, encode, draw: () => drawIn(PORTRAIT, id, {}) },
    { file: `${folder}/portrait_blink.png`, encode, draw: () => drawIn(PORTRAIT, id, { blink: 1 }) },
    { file: `${folder}/portrait_cheer.png`, encode, draw: () => drawIn(PORTRAIT, id, CAST[id].cheer) },
    { file: `${folder}/portrait_beaten.png`, encode, draw: () => drawIn(PORTRAIT, id, BEATEN) },
    ...ON_PORTRAIT.map((mood) => ({ file: `${folder}/portrait_${mood}.png`, encode: { quality: 88, alpha: 90 }, draw: () => drawIn(PORTRAIT, id, MOODS[mood]) })),
    ...EXPRESSIONS.map((mood, i) => ({ file: frameFile(id, 'mood', i), encode: { quality: 88, alpha: 90 }, draw: () => expression(id, mood) })),
    { file: `${folder}/full.png`, encode, draw: full },
    { file: `${folder}/cheer.png`, encode, draw: () => drawIn(FULL, id, CAST[id].cheer) },
    { file: `${folder}/beaten.png`, encode, draw: () => drawIn(FULL, id, BEATEN) },
    { file: CAST[id].standing || `assets/heroes/v0842/${id}.png`, encode, draw: full },
    ...(CAST[id].standing
      ? []
      : [{ file: `assets/heroes/v0842/${id}_closed.png`, encode, draw: () => drawIn(FULL, id, { blink: 1 }) }]),
    { file: `${folder}/field.png`, encode, draw: () => onWall(id, {}) },
    { file: `assets/soft_diorama_v1/heroes/${id}.png`, encode, draw: () => onWall(id, {}) },
    ...Object.entries(clipsOf(id)).flatMap(([name, { poses }]) =>
      poses.flatMap((pose, i) => {
        const file = frameFile(id, name, i),
          encode = { quality: 86, alpha: 80 };
        return [
          { file, encode, draw: () => onWall(id, pose) },
          { file: file.replace('/heroes/', '/heroes_lite/'), encode, draw: () => onWall(id, pose, SAVER) },
        ];
      }),
    ),
  ];
}

const pictures = Object.keys(CAST).flatMap(picturesOf);

module.exports = { pictures };
