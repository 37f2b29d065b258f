// Buttons, pages, cards and rewards. Buttons are small pieces of wood; whatever one wins is bells and
// glass, and all of it stands in C major, so that no two of them clash with each other or the lobby's music.
const { tone, air, knock, pluck, drop, mix, room, series, between } = require('../../tools/sound/synth');

const C5 = 523.25, D5 = 587.33, E5 = 659.26, G5 = 783.99, A5 = 880, C6 = 1046.5, D6 = 1174.7, E6 = 1318.5, G6 = 1568,
  C7 = 2093;

const tap = (pitch, time = 0.07) => mix(knock('wood', pitch, time, { soft: 0.9 }),
  [0, tone([pitch / 2, pitch / 2.6], time * 0.8), 0.4]);
const tune = (material, notes, gap, time = 0.5) => series(notes.length, gap,
  n => knock(material, notes[n], time, { soft: 0.7 }));
const paper = (from, to, time) => air([from, to], time, { q: 0.9, attack: time * 0.3 });
const dust = (count, gap) => series(count, gap, () => knock('glass', between(2300, 4300), 0.22, { soft: 0.9 }));

const button = {
  click: () => tap(620),
  ui_back: () => mix(tap(560, 0.06), [0.05, tap(440, 0.07), 0.8]),
  ui_refused: () => mix(tap(310, 0.07), [0.07, tap(290, 0.09), 0.8]),
  ui_exit: () => mix(tap(500, 0.06), [0.055, tap(390, 0.07), 0.8], [0.11, tap(330, 0.08), 0.6]),
  equip: () => mix(air([700, 1600], 0.09, { attack: 0.03 }), [0.06, tap(480, 0.1), 1.2],
    [0.08, knock('tin', 980, 0.08, { soft: 1 }), 0.3]),
  unequip: () => mix(tap(470, 0.08), [0.03, air([1500, 600], 0.11, { attack: 0.02 }), 0.7]),
  ui_hero_switch: () => mix(air([500, 1700], 0.16, { attack: 0.07 }), [0.11, tune('marimba', [G5, C6], 0.06, 0.3), 0.8]),
  ui_card_choose: () => mix(tap(520, 0.08), [0.03, tune('marimba', [C5, G5], 0.06, 0.35), 0.7]),
  ui_card_stored: () => mix(paper(2300, 900, 0.13), [0.1, tap(390, 0.1), 1], [0.12, knock('marimba', G5, 0.3), 0.4]),
};

const page = {
  draw: () => mix(paper(800, 2700, 0.2), [0.13, tune('marimba', [E5, A5], 0.07, 0.35), 0.6]),
  reveal: () => mix(paper(1000, 2400, 0.1), [0.06, tune('marimba', [G5, C6], 0.07, 0.4), 0.7]),
  pack_tear: () => mix(series(9, 0.026, n => air(1100 + 130 * n, 0.05, { q: 1 })),
    [0.22, air([3000, 900], 0.2, { attack: 0.02 }), 0.7]),
  upgrade: () => mix(tap(420, 0.1), [0.06, tune('marimba', [C5, E5, G5], 0.06, 0.4), 0.8],
    [0.19, knock('bell', C6, 0.6), 0.3]),
  fusion: () => mix(tone([196, 392], 0.4, { wave: 'round', attack: 0.18, vibrato: [14, 0.02] }),
    [0.3, tune('bell', [C5, G5, C6], 0.05, 0.8), 0.8]),
  fusion_miss: () => mix(tune('marimba', [E5, D5 * 0.944, C5 * 0.944], 0.13, 0.35),
    [0.3, air([700, 240], 0.3, { attack: 0.03 }), 0.3]),
  gem_mine: () => mix(knock('metal', 830, 0.14, { soft: 0.8 }), [0, knock('bone', 330, 0.1), 0.9],
    [0.05, series(4, 0.045, () => knock('glass', between(1500, 2800), 0.12)), 0.25]),
  forge_hammer: () => mix(knock('metal', 523, 0.5, { soft: 0.8 }), [0, tone([170, 85], 0.14, { wave: 'round' }), 1],
    [0, air([2600, 1100], 0.04), 0.4]),
  forge_failed: () => mix(knock('metal', 277, 0.35, { soft: 0.9 }),
    [0.12, tune('marimba', [D5 / 2, C5 / 2.12], 0.14, 0.4), 0.9], [0.1, air([1500, 300], 0.45, { attack: 0.03 }), 0.4]),
  garden_plant: () => mix(air([500, 280], 0.13, { q: 0.6 }), [0.03, tone([150, 90], 0.09), 0.8],
    [0.15, knock('marimba', E5, 0.3), 0.4]),
  garden_water: () => mix(air([1500, 2300, 1400], 0.6, { q: 0.7, attack: 0.12, hold: 0.2 }),
    [0.04, series(11, 0.05, () => drop(between(480, 1000), 0.06)), 0.5]),
  garden_harvest: () => mix(pluck(220, 0.16, { damp: 0.8 }), [0.02, air([900, 2200], 0.12), 0.4],
    [0.12, tune('marimba', [C5, E5, A5], 0.06, 0.4), 0.7]),
  ui_shop_buy: () => mix(series(3, 0.05, n => knock('metal', 1480 + 210 * n, 0.16, { soft: 0.9 })), [0.02, tap(430), 0.7],
    [0.13, knock('marimba', C6, 0.35), 0.5]),
  ui_gear_upgrade: () => mix(knock('metal', 659, 0.18, { soft: 1 }), [0.1, knock('metal', 784, 0.18, { soft: 1 }), 0.9],
    [0.2, tune('bell', [G5, C6], 0.06, 0.6), 0.6]),
};

const reward = {
  ui_card_appear: () => mix(paper(900, 2600, 0.12), [0.08, knock('marimba', A5, 0.3), 0.5]),
  reward: () => room(mix(tune('marimba', [C5, E5, G5, C6], 0.07, 0.45), [0.21, knock('bell', C6, 0.8), 0.4],
    [0.24, dust(4, 0.05), 0.16]), 0.2, 0.4),
  ui_item_get: () => mix(tune('marimba', [G5, C6], 0.07, 0.4), [0.07, knock('bell', C6, 0.5), 0.3]),
  ui_talent_pick: () => mix(tune('marimba', [C5, G5, E6], 0.06, 0.45), [0.12, knock('glass', E6, 0.5), 0.3]),
  ui_perk_ready: () => room(tune('bell', [A5, E6], 0.12, 0.7), 0.2, 0.4),
  ui_challenge: () => mix(tune('marimba', [G5, G5, D6], 0.1, 0.35), [0, series(3, 0.1, () => knock('skin', 196, 0.14)), 0.8]),
  levelup_run: () => mix(tune('marimba', [C5, E5, G5, C6], 0.055, 0.4), [0.165, knock('bell', G6, 0.6), 0.2]),
  levelup_account: () => room(mix(tune('marimba', [C5, E5, G5, C6, E6], 0.08, 0.5),
    [0.32, tune('bell', [C5, G5, C6, E6], 0.012, 1.1), 0.5], [0.4, dust(7, 0.06), 0.15]), 0.25, 0.6),
  forge_success: () => room(mix(knock('metal', 523, 0.4, { soft: 0.8 }), [0.14, tune('bell', [G5, C6, E6], 0.07, 0.9), 0.7],
    [0.3, dust(6, 0.05), 0.15]), 0.2, 0.5),
  reveal_rare: () => room(mix(tune('bell', [C5, E5, G5, C6], 0.06, 0.9), [0.2, dust(6, 0.05), 0.16]), 0.25, 0.5),
  gacha_ssr: () => room(mix(tune('bell', [C5, G5, C6, E6, G6], 0.07, 1.2),
    [0.28, tune('marimba', [C5 / 2, G5 / 2, C5], 0.01, 0.9), 0.8], [0.35, dust(12, 0.05), 0.18]), 0.3, 0.8),
};

// The six stars of the rarest card light up, each a note higher.
const plate = {
  gacha_stars: () => room(tune('glass', [C5, D5, E5, G5, A5, C6].map(n => n * 2), 0.07, 0.5), 0.2, 0.4),
};

/** An orb that fills with light; what comes out of it is told by the reveals below. */
const charge = (base, material) => room(mix(
  tone([base, base * 2, base * 3], 1.5, { wave: 'round', attack: 0.9, hold: 0.4, vibrato: [9, 0.012] }),
  [0, air([400, 3000], 1.5, { q: 2, attack: 1.1, hold: 0.25 }), 0.35],
  [0.1, series(12, n => 1.3 * Math.sqrt(n / 12),
    n => knock(material, [C5, E5, G5, C6][n % 4] * (1 + Math.floor(n / 6)), 0.3)), 0.25]), 0.2, 0.4);

/** A reveal opens a chord. The rarer the find, the wider the chord, the lower its root and the more dust. */
const reveal = (material, notes, sparkle) => room(mix(
  [0, air([700, 3600], 0.22, { attack: 0.15 }), 0.4],
  [0.16, tone([C5 / 4, C5 / 4], 0.3 + 0.1 * sparkle, { wave: 'round', attack: 0.006 }), 0.5 + 0.05 * sparkle],
  [0.16, tune(material, notes, 0.035, 1 + 0.1 * sparkle), 0.6],
  [0.3, dust(3 + 2 * sparkle, 0.055), 0.2]), 0.3, 0.7);

const charging = {
  gacha_orb_charge: () => charge(C5 / 4, 'bell'),
  gem_orb_charge: () => charge(G5 / 4, 'glass'),
};

const sr = {
  gacha_reveal_sr: () => reveal('bell', [C5, E5, G5], 1),
  gem_reveal_sr: () => reveal('glass', [G5, C6, E6], 1),
};
const ssr = {
  gacha_reveal_ssr: () => reveal('bell', [C5 / 2, G5 / 2, E5, G5, C6], 4),
  gem_reveal_ssr: () => reveal('glass', [G5 / 2, C5, G5, C6, E6], 4),
};
const ur = {
  gacha_reveal_ur: () => reveal('bell', [C5 / 2, G5 / 2, D5, E5, G5, C6, E6, G6], 8),
  gem_reveal_ur: () => reveal('glass', [C5 / 2, G5 / 2, C5, E5, D6, E6, G6, C7], 8),
};

// A run's end. The last boss falls beneath a roll of drums, and when it lies there the chord stands; over it a bell begins the
// camp's tune. When the bunker breaks, its stones are heard first; then the same steps lead down, into the minor.
const horns = (notes, time) => mix(...notes.map(pitch => tone(pitch, time,
  { wave: 'reed', attack: 0.035, hold: time * 0.7, fall: 0.5, vibrato: [5.3, 0.005] })));
const victory = {
  ui_stage_clear: () => room(mix(
    [0, series(9, n => 0.62 * Math.sqrt(n / 9), n => knock('skin', 165 + 9 * n, 0.16)), 0.9],
    [0, air([350, 2800], 0.7, { attack: 0.6 }), 0.35],
    [0.66, tune('marimba', [G5 / 2, C5, E5], 0.12, 0.45), 0.8],
    [0.66, series(3, 0.12, n => horns([[G5 / 2], [C5 / 2, C5], [E5 / 2, E5]][n], 0.14)), 0.6],
    [1.04, tune('bell', [C5 / 2, G5 / 2, C5, E5, G5, C6], 0.014, 1.9), 0.75],
    [1.04, horns([C5 / 2, G5 / 2, C5, E5, G5], 1.7), 0.42],
    [1.04, series(2, 0.36, () => knock('skin', C5 / 4, 0.6)), 0.8],
    [1.04, tone([C5 / 4, C5 / 4], 1.3, { wave: 'round', attack: 0.01, hold: 0.4 }), 0.5],
    ...[E5, D5, E5, G5].map((pitch, n) => [[1.56, 1.86, 1.96, 2.16][n], tune('bell', [pitch], 0, 1.2), 0.5]),
    [1.2, dust(12, 0.06), 0.2]), 0.3, 0.8),
};
const defeat = {
  ui_stage_lost: () => room(mix(
    [0, tone([120, 42], 0.9, { wave: 'round' }), 1],
    [0, air([1100, 170], 1.1, { q: 0.6, attack: 0.02, hold: 0.1 }), 0.8],
    [0.05, series(10, n => 0.085 * n + 0.002 * n * n, () => knock('bone', between(150, 420), 0.12)), 0.5],
    [0.62, tune('marimba', [G5 / 2, G5 * 0.397, D5 / 2, C5 / 2], 0.21, 0.6), 0.8],
    [1.25, tone([C5 / 4, C5 / 4.04], 1.1, { wave: 'hollow', attack: 0.03, hold: 0.2 }), 0.45]), 0.3, 0.7),
};

module.exports = { button, page, reward, charging, plate, sr, ssr, ur, victory, defeat };
