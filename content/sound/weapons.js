// What the heroes fire and how they reload. All of them are toys: a pop instead of a bang, a puff of air
// instead of a crack. Each hero has a pitch, a material and a rhythm of their own.
const { tone, air, knock, pluck, drop, mix, warm, room, low, series } = require('../../tools/sound/synth');

/** A pop gun. `pop` is the pitch of the barrel, `puff` the brightness of the air behind it, `thump` the
    weight in the stomach, `snap` the hammer. */
function gun({ pop, time = 0.12, puff = 2600, air: blow = 0.5, thump = 0, snap = 0.25, wave = 'round' }) {
  return warm(mix(
    tone([pop * 3, pop * 1.2, pop * 0.7], time, { wave, attack: 0.001 }),
    [0, air([puff, puff * 0.5, puff * 0.16], time * 1.3, { q: 0.6, attack: 0.001 }), blow],
    [0, knock('wood', pop * 5, 0.03, { soft: 0.2 }), snap],
    [0.002, tone([thump * 2 || 40, thump || 40], time * 1.8), thump ? 0.8 : 0],
  ), 0.8);
}

const clack = (pitch, time = 0.07) => mix(knock('tin', pitch, time, { soft: 0.7 }),
  [0.004, knock('wood', pitch / 2, time), 0.7]);
const slide = (from, to, time) => air([from, to], time, { q: 1.6, attack: time * 0.4 });

const shot = {
  m4a1_shot_1: () => gun({ pop: 190, puff: 2800 }),
  m4a1_shot_2: () => gun({ pop: 182, puff: 2500, snap: 0.35 }),
  m4a1_shot_3: () => gun({ pop: 200, puff: 3000, air: 0.42 }),
  sniper: () => room(gun({ pop: 150, time: 0.2, puff: 3600, thump: 62 }), 0.35, 0.6),
  suppressed: () => low(gun({ pop: 140, time: 0.13, puff: 1100, air: 0.8, snap: 0.1 }), 2600),
  minigun: () => gun({ pop: 260, time: 0.1, puff: 3400, snap: 0.4 }),
  deagle: () => room(gun({ pop: 128, time: 0.19, puff: 2200, thump: 58 }), 0.2, 0.35),
  glock: () => gun({ pop: 235, time: 0.1, puff: 2400, snap: 0.45 }),
  ak47: () => mix(gun({ pop: 150, time: 0.13, puff: 1900, thump: 72, wave: 'hollow' }),
    [0.012, knock('wood', 410, 0.09), 0.45]),

  // Jane: a light, dry rifle that one can hear all day.
  jane_shot: () => mix(gun({ pop: 215, time: 0.1, puff: 3100, snap: 0.3 }),
    [0.016, knock('tin', 1500, 0.05, { soft: 0.8 }), 0.12]),
  // Emily: small and quick, almost a typewriter.
  emily_shot: () => gun({ pop: 330, time: 0.085, puff: 3600, snap: 0.5, wave: 'hollow' }),
  // Max: a shotgun; a wide boom, and the pump after it.
  max_shot: () => mix(room(gun({ pop: 98, time: 0.24, puff: 1500, air: 1, thump: 50 }), 0.18, 0.3),
    [0.25, clack(640), 0.16], [0.34, clack(820), 0.16]),
  // Kenny: one long shot that rolls over the hills.
  kenny_shot: () => room(mix(gun({ pop: 168, time: 0.17, puff: 4200, air: 0.8, thump: 66 }),
    [0.01, tone([2100, 900], 0.3, { attack: 0.004 }), 0.1]), 0.5, 0.75),
  // John: a heavy pistol with a ring of brass.
  john_shot: () => mix(gun({ pop: 122, time: 0.17, puff: 2300, thump: 60, snap: 0.4 }),
    [0.012, knock('bell', 1180, 0.28), 0.11]),
  // Marry: a slug through a thick barrel, "thoomp".
  marry_shot: () => mix(low(gun({ pop: 108, time: 0.18, puff: 800, air: 0.7, thump: 64, snap: 0 }), 1900),
    [0, drop(210, 0.11), 0.5]),
  // Steve: a rocket leaves its tube.
  steve_shot: () => mix(gun({ pop: 84, time: 0.22, puff: 900, air: 0.8, thump: 48 }),
    [0.03, air([700, 1900, 900, 400], 0.5, { q: 0.9, attack: 0.07, hold: 0.1, fall: 0.6 }), 1.1]),
  // Rose: a seed pod that bursts open.
  rose_shot: () => mix(gun({ pop: 250, time: 0.08, puff: 1700, air: 0.3 }), [0.004, pluck(523, 0.2, { damp: 0.8 }), 0.5]),
  rose_flower_shot: () => mix(tone([420, 880], 0.09, { attack: 0.005 }), [0.03, pluck(784, 0.22, { damp: 0.7 }), 0.6],
    [0.02, air([1200, 2600], 0.12), 0.25]),
  rose_turret_shot: () => mix(tone([300, 660], 0.07, { wave: 'hollow' }), [0.01, air([2200, 900], 0.08), 0.3]),
  marry_turret_gun: () => mix(tone([900, 420, 300], 0.13, { wave: 'hollow' }), [0, air([3000, 1200], 0.06), 0.3]),
  // Noah: a jet of water, plop.
  noah_shot: () => mix(drop(260, 0.13), [0.03, drop(420, 0.08), 0.5],
    [0, air([900, 2200, 1100], 0.2, { attack: 0.02 }), 0.45]),
  // Lucas: the string, then the arrow.
  arrow: () => mix(pluck(165, 0.22, { damp: 0.75 }), [0, knock('wood', 330, 0.05), 0.5],
    [0.02, air([1000, 2100, 1200], 0.24, { q: 2, attack: 0.05, hold: 0.03 }), 1.1]),
  // Saki: a warm beam, two voices an octave apart. It is played very softly, so it fills all the room that it has.
  laser: () => warm(mix(tone([1050, 700, 560], 0.2, { wave: 'round', hold: 0.12 }),
    [0, tone([525, 350, 280], 0.2, { wave: 'round', hold: 0.12 }), 0.4]), 1.5),
  // Evelyn: an air gun with a glass needle.
  syringe: () => mix(air([3200, 1300], 0.1, { q: 1.1, attack: 0.003 }), [0, tone([520, 260], 0.08), 0.7],
    [0.025, knock('glass', 1760, 0.16), 0.22]),
  // Lin: a breath over the mouth of a flute.
  wind: () => mix(air([700, 1500, 900], 0.3, { q: 2.2, attack: 0.05 }),
    [0.01, tone([590, 660, 620], 0.26, { attack: 0.05 }), 0.35]),
  // Charlotte: a flick of the wrist, a thin blade.
  kunai: () => mix(air([1600, 3900, 2200], 0.13, { q: 1.8, attack: 0.02 }), [0.015, knock('glass', 1480, 0.14), 0.25]),
  charlotte_shot: () => mix(air([1400, 4200, 1800], 0.15, { q: 2, attack: 0.025 }), [0, tone([310, 190], 0.06), 0.5],
    [0.03, knock('glass', 1865, 0.2), 0.28]),
};

const reload = {
  jane_reload_out: () => mix(clack(760), [0.05, slide(1800, 900, 0.12), 0.4]),
  jane_reload_drop: () => mix(knock('tin', 420, 0.12), [0.07, knock('tin', 470, 0.09), 0.45],
    [0.115, knock('tin', 510, 0.06), 0.2]),
  jane_reload_in: () => mix([0, slide(900, 1900, 0.1), 0.4], [0.09, clack(620, 0.1), 1], [0.24, clack(980), 0.7]),
  charlotte_reload_draw: () => mix(slide(1300, 4300, 0.24), [0.08, knock('glass', 2093, 0.4), 0.3]),
  charlotte_reload_ready: () => mix(clack(1150, 0.06), [0.03, knock('glass', 1568, 0.4), 0.5],
    [0.09, knock('glass', 2349, 0.4), 0.35]),
  emily_reload: () => mix(series(5, 0.055, n => clack(980 + 70 * n, 0.045)), [0.34, clack(700, 0.1), 1.2]),
  max_reload: () => mix([0, clack(520, 0.1), 1], [0.16, clack(560, 0.1), 1], [0.38, slide(700, 1500, 0.12), 0.5],
    [0.46, clack(430, 0.14), 1.3]),
  kenny_reload: () => mix([0, clack(880), 0.8], [0.08, slide(1500, 800, 0.16), 0.5], [0.3, slide(800, 1700, 0.12), 0.5],
    [0.41, clack(690, 0.12), 1.1]),
  john_reload: () => mix(series(6, n => 0.004 * n * n + 0.04 * n, () => knock('tin', 1250, 0.05)),
    [0.46, clack(540, 0.14), 1.5]),
  marry_reload: () => mix([0, low(clack(380, 0.16), 1800), 1], [0.15, drop(190, 0.14), 0.7], [0.36, clack(460, 0.14), 1]),
  steve_reload: () => mix(slide(500, 1200, 0.25), [0.22, knock('metal', 210, 0.3, { soft: 0.9 }), 0.8],
    [0.42, clack(400, 0.16), 1.2]),
  evelyn_reload: () => mix(series(4, 0.075, n => drop(430 + 90 * n, 0.07)), [0.34, knock('glass', 1319, 0.25), 0.6],
    [0.4, clack(900), 0.5]),
  joy_reload: () => mix([0, clack(560, 0.1), 1], [0.14, knock('wood', 300, 0.12), 0.9], [0.33, clack(740, 0.08), 0.8],
    [0.41, clack(500, 0.12), 1.1]),
};

module.exports = { shot, reload };
