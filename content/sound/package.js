// How loud the game's sounds are to be heard, and its music. Which cues there are, their recordings and the volume at which
// the game plays them stand in content/data/sounds.json and in the heroes' folders. A new cue needs a line there, and a
// recipe under the recording's name in one of the files beside this one. Monsters' sounds find their places by themselves.
// `node tools/bake_sound.js` makes them all, tools/check_sound.js measures them.
'use strict';

// How loud a family is heard in the game, in LUFS over the loudest tenth of a second. Music plays near -26. The best moments are the
// loudest: of the camp the rarest card, of a run its victory. `node tools/loudness.js` measures what comes of it all together.
const HEARD = {
  shot: -23, reload: -27, hit: -23, skill: -21, skillHit: -26, loop: -27,
  button: -27, page: -24, reward: -22, charging: -23, plate: -20, sr: -15.8, ssr: -14.4, ur: -12.8, victory: -13, defeat: -19,
  blow: -22, leaderBlow: -19, arrival: -18,             // what one has to hear through all of one's own shots
  monsterHit: -27, monsterDeath: -24, zombieDeath: -28,
};

// What is heard many times a minute has several takes, so that a long burst is no machine. Each is played anew, and as much higher than
// the first as it says here. Hits ring on neighbouring steps of a scale.
const TAKES = { shot: [1, 0.96, 1.035, 0.985], hit: [1, 9 / 8, 8 / 9], skillHit: [1, 0.96, 1.04] };

// How loud music is baked, in LUFS over the whole piece. The game plays it 8 dB softer, and 4 dB more until the player chooses.
const MUSIC_LEVELS = { lobby: -12.5, menu_piano: -16, stage: -13.2 };
const musicLevel = name => MUSIC_LEVELS[name.replace(/\d+$/, '')];
const PLACE = -20, CALL = -17;  // the camp's surroundings, which the game plays 16 dB softer, and single birds and crickets in them

// Music and the sounds of the lobby's surroundings, as OGG files.
const MUSIC = { v0748: 'menu_piano', v0753: 'lobby stage1 stage2 stage3 stage4 stage5' };
const SURROUNDINGS = {
  sfx_v1010: `amb_day amb_night birds_01 birds_02 birds_03 birds_04 birds_05
    crickets_01 crickets_02 crickets_03 crickets_04 crickets_05`,
};

const words = text => text.trim().split(/\s+/);

module.exports = { HEARD, TAKES, PLACE, CALL, musicLevel, MUSIC, SURROUNDINGS, words };
