// The heroes as they are drawn, put together from their folders: { id: { name, attribute, how they look, how they pose } }.
'use strict';
const { inFolders } = require('../../../tools/bake/folders');
const { BEATEN, COMMON, leap } = require('./moves');

const WHO = inFolders(__dirname, '../../heroes/*/hero.json');
const LOOKS = inFolders(__dirname, '../../heroes/*/look.js');
const POSES = inFolders(__dirname, '../../heroes/*/poses.js');
const CARDS = inFolders(__dirname, '../../heroes/*/card.js');

const drawable = Object.keys(WHO).filter((id) => LOOKS[id] && POSES[id]);
const inOrder = drawable.sort((a, b) => WHO[a].joined - WHO[b].joined);
const CAST = Object.fromEntries(
  inOrder.map((id) => [id, { ...LOOKS[id], ...POSES[id], card: CARDS[id], name: WHO[id].display_name, attribute: WHO[id].primary_stat }]),
);

// All clips of a hero, with what is heard while they reload.
function clipsOf(id) {
  const { cheer, clips, reloadSounds } = CAST[id],
    all = { ...COMMON, cheer: leap(cheer), beaten: { fps: 1, poses: [BEATEN] }, ...clips };
  return reloadSounds ? { ...all, reload: { ...all.reload, sounds: reloadSounds } } : all;
}

module.exports = { CAST, clipsOf };
