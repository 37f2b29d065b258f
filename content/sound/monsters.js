// Monsters. A monster is a throat and a body: its throat gives the attack, the hit and the death their
// pitch and vowels, its body (shell, bone, paper, water ...) is what one hears being struck.
const { tone, air, knock, drop, voice, mix, warm, room, series } = require('../../tools/sound/synth');

const swing = (from, to, time = 0.16) => air([from, to, from * 0.7], time, { q: 1.3, attack: time * 0.4 });

// What a body sounds like when something lands on it.
const bodies = {
  shell: pitch => knock('wood', pitch, 0.1, { soft: 0.7 }),
  bone: pitch => series(2, 0.035, n => knock('bone', pitch * (1 + 0.2 * n), 0.09)),
  soft: pitch => tone([pitch, pitch * 0.5], 0.11, { wave: 'round' }),
  feather: pitch => air([pitch * 5, pitch * 2.5], 0.11, { q: 0.8, attack: 0.01 }),
  paper: pitch => series(3, 0.022, () => air([pitch * 7, pitch * 3], 0.05, { q: 0.9 })),
  chalk: pitch => mix(knock('bone', pitch * 2, 0.05), [0, air([3200, 1600], 0.08, { q: 1.4 }), 0.5]),
  water: pitch => mix(drop(pitch, 0.11), [0.03, drop(pitch * 1.5, 0.08), 0.6]),
  metal: pitch => knock('metal', pitch, 0.2, { soft: 1 }),
};

/** The moves of one monster. `cry` is the pitch of its throat, `say` its vowels, `times` how often it calls
    in one attack (a rat squeaks twice, a bone man rattles). */
function creature({ cry, say = 'ae', times = 1, size = 1, growl = 0.3, breath = 0.15, body = 'soft', skin = 240, big = false,
  spell }) {
  const long = big ? 1.5 : 1, land = bodies[body], back = [...say].reverse().join('');
  const call = (pitches, time, vowels) =>
    voice(pitches.map(step => cry * step), time, { vowels, size, growl, breath, wobble: 0.03 });
  const moves = {
    attack: () => mix([0, series(times, 0.27 * long / times,
    n => call([0.8, 1.45 + 0.1 * n, 1], 0.3 * long / times + 0.03, say))],
      [0.14 * long, swing(500 / size, 1900 / size, 0.14 * long), 0.25], [0.22 * long, land(skin * 0.8), 0.35],
      [0.22 * long, tone([190 / size, 80 / size], 0.12), big ? 0.5 : 0.2]),
    hit: () => mix([0, land(skin), 0.6], [0.01, call([1.2, 1.6, 1.3], 0.13 * long, back), 0.8]),
    death: () => mix([0, call([1.2, 1.6, 1.1, 0.8, 0.5], 0.55 * long, back + say[0])],
      [0.4 * long, land(skin * 0.7), 0.5], [0.49 * long, land(skin * 0.55), 0.25],
      [0.42 * long, air([900, 250], 0.22, { q: 0.6 }), 0.12],
      [0.42 * long, tone([120, 48], 0.3), big ? 0.6 : 0]),
  };
  if (spell) moves.cast = () => room(mix([0, call([0.9, 1.1, 1.5], 0.4 * long, say + say), 0.7], [0.12, spell(), 0.6]), 0.2,
    0.4);
  return moves;
}

const chimes = (...notes) => () => series(notes.length, 0.07, n => knock('bell', notes[n], 0.35));
const bubbles = () => series(6, 0.055, n => drop(260 + 60 * n, 0.1));
const rumble = () => warm(mix(tone([110, 165, 92], 0.6, { wave: 'reed', attack: 0.1, hold: 0.1 }),
  [0, air([300, 900, 200], 0.6, { attack: 0.15 }), 0.6], [0.05, tone([880, 1320, 740], 0.5, { wave: 'hollow', attack: 0.12, hold: 0.1, vibrato: [17, 0.05] }), 0.45]), 0.6);

/** Who leads a stage is heard before they are looked for: a blow that all of them share, in the `key` of the stage's music, and
    over it what only they have. `enters` gets their throat: steps of its pitch, and how long it calls. */
function leader({ key, enters, ...form }) {
  const { cry, say, size, growl = 0.3, breath = 0.15 } = form, back = [...say].reverse().join('');
  const call = (steps, time) => voice(steps.map(step => cry * step), time,
    { vowels: say + back, size: size * 0.85, growl: growl + 0.1, breath, wobble: 0.035, hold: time * 0.55 });
  const spawn = () => room(mix(
    [0, tone([key * 4, key * 2, key * 2], 1.3, { wave: 'reed', attack: 0.004, hold: 0.2 }), 0.45],
    [0, knock('skin', key * 2, 0.8), 0.7],
    [0.1, enters(call)],
  ), 0.35, 0.9);
  return { ...creature({ ...form, big: true }), spawn };
}

const enters = {
  // Claws that beat ever faster, sand that runs off a back, and a roar.
  scorpion: call => mix(series(12, n => 0.42 * Math.sqrt(n / 3), n => knock('bone', 640 + 90 * (n % 3), 0.1, { soft: 0.1 })),
    [0, air([5200, 3000, 1700], 1.1, { q: 0.7, attack: 0.25, hold: 0.3 }), 0.3], [0.45, call([0.8, 1.9, 2.1, 1.6, 0.7], 1.4), 1.5]),
  // His court blows the trumpets, and he laughs.
  ratking: call => mix(series(4, 0.13, n => tone(n < 3 ? 440 : 659, n < 3 ? 0.12 : 0.5,
    { wave: 'reed', attack: 0.012, hold: n < 3 ? 0.05 : 0.3, vibrato: [6, 0.008] })),
  [0.62, series(6, 0.19, n => call([2.1 - 0.16 * n, 1.5 - 0.12 * n], n < 5 ? 0.17 : 0.5)), 1.7]),
  // The bell before the lesson, and a long wail through the corridors.
  headmaster: call => mix([0, series(10, 0.07, n => knock('bell', n % 2 ? 988 : 1003, 0.45, { soft: 0.5 })), 0.4],
    [0.4, call([1.2, 2.2, 3.1, 2.9, 3, 1.4], 1.6), 1.4], [0.5, air([900, 2400, 1100], 1.4, { q: 3, attack: 0.5, hold: 0.3 }), 0.35]),
  // A horn out of the deep, which no ship blows.
  kraken: call => mix(tone([147, 220, 208, 147], 1.7, { wave: 'reed', attack: 0.25, hold: 0.8, vibrato: [4, 0.014] }),
    [0.1, air([500, 1500, 500], 1.4, { q: 0.6, attack: 0.5, hold: 0.2 }), 0.35], [0.35, bubbles(), 0.6], [0.5, call([1.6, 2.6, 1.2], 1.3), 1.2]),
  // The machine beside a bed, whose last note does not end; a tray falls, and somebody screams.
  zhead: call => mix([0, series(3, 0.17, () => tone(1047, 0.08, { wave: 'hollow', attack: 0.004, hold: 0.05 })), 0.5],
    [0.51, tone(1047, 1, { wave: 'hollow', attack: 0.004, hold: 0.6 }), 0.3], [0.42, series(5, 0.05, n => knock('tin', 900 + 190 * n, 0.25)), 0.45],
    [0.6, call([1.7, 4.1, 3.9, 3.2, 1.5], 1.2), 1.6]),
};

const monsters = {
  // The desert
  mantis: creature({ times: 3, cry: 330, say: 'ie', size: 0.75, growl: 0.5, breath: 0.3, body: 'shell', skin: 620 }),
  worm: creature({ cry: 105, say: 'uo', size: 1.35, growl: 0.4, breath: 0.35, body: 'soft', skin: 190 }),
  scarab: creature({ times: 2, cry: 210, say: 'eu', size: 0.95, growl: 0.6, body: 'shell', skin: 430,
    spell: chimes(440, 554, 659) }),
  scorpion: leader({ key: 73.4, enters: enters.scorpion, cry: 92, say: 'oa', size: 1.5, growl: 0.6, body: 'shell', skin: 290, spell: rumble }),
  // The city
  rat: creature({ times: 2, cry: 390, say: 'ia', size: 0.72, growl: 0.2, body: 'soft', skin: 330 }),
  crow: creature({ times: 2, cry: 300, say: 'ao', size: 0.8, growl: 0.75, breath: 0.3, body: 'feather', skin: 420 }),
  ratshaman: creature({ cry: 260, say: 'eo', size: 0.9, growl: 0.35, body: 'soft', skin: 280, spell: chimes(330, 392, 494) }),
  ratking: leader({ key: 110, enters: enters.ratking, cry: 130, say: 'oe', size: 1.35, growl: 0.5, body: 'soft', skin: 170, spell: rumble }),
  // The school
  skeleton: creature({ times: 4, cry: 180, say: 'ea', size: 1, growl: 0.1, breath: 0.5, body: 'bone', skin: 540 }),
  chalk: creature({ cry: 440, say: 'ui', size: 0.85, growl: 0, breath: 0.5, body: 'chalk', skin: 620,
    spell: chimes(880, 831, 988) }),
  bookghost: creature({ cry: 240, say: 'uo', size: 1, growl: 0, breath: 0.4, body: 'paper', skin: 360,
    spell: chimes(523, 622, 784) }),
  headmaster: leader({ key: 82.4, enters: enters.headmaster, cry: 115, say: 'oae', size: 1.3, growl: 0.25, breath: 0.35, body: 'paper', skin: 260,
    spell: chimes(262, 311, 370, 523) }),
  // The harbour
  crab: creature({ times: 2, cry: 230, say: 'oe', size: 0.9, growl: 0.5, body: 'shell', skin: 520 }),
  puffer: creature({ cry: 290, say: 'uo', size: 0.9, growl: 0.1, body: 'water', skin: 260 }),
  jelly: creature({ cry: 370, say: 'ui', size: 0.95, growl: 0, breath: 0.25, body: 'water', skin: 380, spell: bubbles }),
  kraken: leader({ key: 73.4, enters: enters.kraken, cry: 78, say: 'uoa', size: 1.6, growl: 0.45, breath: 0.25, body: 'water', skin: 150,
    spell: () => mix(rumble(), [0.1, bubbles(), 0.6]) }),
  // The hospital
  zpatient: creature({ cry: 140, say: 'ua', size: 1.1, growl: 0.4, breath: 0.3, body: 'soft', skin: 210 }),
  znurse: creature({ cry: 235, say: 'ea', size: 0.95, growl: 0.3, breath: 0.3, body: 'soft', skin: 260 }),
  zdoctor: creature({ cry: 165, say: 'oi', size: 1.05, growl: 0.35, body: 'soft', skin: 230,
    spell: () => mix(bubbles(), [0.1, knock('glass', 1175, 0.4), 0.4]) }),
  zhead: leader({ key: 65.4, enters: enters.zhead, cry: 108, say: 'aoe', size: 1.35, growl: 0.5, breath: 0.25, body: 'metal', skin: 260,
    spell: rumble }),
};

// World bosses arrive through a gate in the air and leave by it. Their strikes are spells of the skills,
// so they need no attack of their own.
const gate = up => room(mix(
  tone(up ? [85, 150, 260] : [260, 140, 75], 1.3, { wave: 'round', attack: 0.35, hold: 0.4, vibrato: [5, 0.04] }),
  [0, air(up ? [240, 900, 2200] : [2200, 800, 200], 1.3, { q: 2, attack: 0.4, hold: 0.3 }), 0.6],
  [up ? 0.95 : 0.1, series(5, 0.06, n => knock('bell', (up ? 392 : 784) * Math.pow(1.19, up ? n : -n), 0.5)), 0.25]), 0.3,
    0.6);

function worldBoss(form) {
  const { hit, death } = creature({ ...form, big: true });
  const cry = () => voice([form.cry, form.cry * 1.4, form.cry * 0.9], 0.9,
    { vowels: form.say, size: form.size, growl: form.growl });
  return { spawn: () => mix(gate(true), [0.9, cry(), 0.9]), hit, death, warpout: () => mix(gate(false), [0, cry(), 0.4]) };
}

Object.assign(monsters, {
  gatequeen: worldBoss({ cry: 175, say: 'aei', size: 1.1, growl: 0.2, body: 'metal', skin: 520 }),
  gatetitan: worldBoss({ cry: 66, say: 'uo', size: 1.7, growl: 0.5, body: 'metal', skin: 170 }),
  voiddragon: worldBoss({ cry: 84, say: 'oae', size: 1.55, growl: 0.65, breath: 0.3, body: 'shell', skin: 230 }),
});

/** Gathers moves of monsters under their file names: mantis_hit, worm_hit ... */
const all = (moves, ids = Object.keys(monsters)) => Object.fromEntries(ids.flatMap(id =>
  moves.filter(move => monsters[id][move]).map(move => [`${id}_${move}`, monsters[id][move]])));
const leaders = Object.keys(enters), others = Object.keys(monsters).filter(id => !leaders.includes(id));

// Ordinary zombies share three ways to fall over.
const zombieDeath = {
  zombie_death_1: () => mix(voice([150, 130, 70], 0.32, { vowels: 'ao', size: 1.1, growl: 0.4 }),
    [0.2, tone([140, 60], 0.14), 0.8]),
  zombie_death_2: () => mix(voice([190, 140, 85], 0.28, { vowels: 'eo', size: 1, growl: 0.3 }),
    [0.17, bodies.soft(180), 0.9]),
  zombie_death_3: () => mix(voice([125, 110, 62], 0.36, { vowels: 'oau', size: 1.2, growl: 0.5 }),
    [0.22, tone([120, 52], 0.16), 0.9]),
};

module.exports = { monsterHit: all(['hit']), monsterDeath: all(['death']), blow: all(['attack', 'cast'], others),
  leaderBlow: all(['attack', 'cast'], leaders), arrival: all(['spawn', 'warpout']), zombieDeath };
