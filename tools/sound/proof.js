// Reads a score as an editor would before it goes to the players, and says what nobody should hear: notes that an
// instrument does not have, voices that rub against each other, mud in the bass, and music that comes back too soon.
const { notes } = require('./score');

const LASTS = 240, AWAY = 180;           // seconds: a piece that is played for hours, and how long its parts stay away at least
const RUB = 0.65, MUD = 46, ROOM = 5;    // seconds; below this pitch notes of two instruments keep so many semitones apart
const GRID = 24;                         // places in a beat where notes can begin: all of two, three and four parts, and their halves
const WINDOW = 4;                        // bars that one would know again
// What instruments can play, by their General MIDI numbers; the others have all keys.
const RANGES = {
  21: [53, 93], 22: [55, 96], 23: [50, 90], 24: [40, 83], 25: [40, 86], 26: [40, 86], 27: [40, 86], 32: [28, 67], 33: [28, 67],
  35: [28, 67], 40: [55, 100], 41: [48, 88], 42: [36, 76], 46: [24, 103], 52: [43, 79], 53: [43, 81], 56: [52, 84],
  57: [40, 72], 58: [26, 65], 60: [41, 77], 68: [58, 91], 69: [52, 81], 70: [34, 75], 71: [50, 94], 72: [74, 108], 73: [60, 96], 74: [60, 98],
  75: [60, 96], 79: [60, 92],
};

const NAMES = ['c', 'c#', 'd', 'eb', 'e', 'f', 'f#', 'g', 'ab', 'a', 'bb', 'b'];
const nameOf = pitch => NAMES[pitch % 12] + (Math.floor(pitch / 12) - 1);

/** Two notes a semitone apart, or a ninth that small, unless the chord wants them. */
function rubs(one, other, chord) {
  const apart = Math.abs(one.pitch - other.pitch);
  const wanted = [one, other].every(({ pitch }) => chord.tones.includes(pitch % 12) || chord.root === pitch % 12);
  return apart % 12 === 1 && apart < 26 && !wanted;
}

const muddy = (one, other) => Math.min(one.pitch, other.pitch) < MUD && one.pitch !== other.pitch && Math.abs(one.pitch - other.pitch) < ROOM;

/** Who writes seven words into a bar for eight has everybody play beside the beat. */
const strayFaults = ({ found }, where) => found.filter(({ start }) => Math.abs(start * GRID - Math.round(start * GRID)) > 0.01)
  .map(note => `${where(note)}: ${note.instrument} is beside the beat`);

/** Who strikes a note again and again holds it, as ears have it. */
function held(found) {
  const last = new Map(), all = [];
  for (const note of found) {
    const key = `${note.instrument} ${note.pitch}`, before = last.get(key);
    if (before && note.start < before.start + before.length + 0.01) {
      before.length = note.start + note.length - before.start;
    } else {
      last.set(key, { ...note });
      all.push(last.get(key));
    }
  }
  return all;
}

function soundingFaults({ found, changes, instruments }, second, where) {
  const pitched = held(found.filter(({ instrument }) => !instruments[instrument].drums).sort((a, b) => a.start - b.start)), faults = [];
  for (const [n, note] of pitched.entries()) {
    const { program, bank } = instruments[note.instrument], [lowest, highest] = (!bank && RANGES[program]) || [0, 127];
    if (note.pitch < lowest || note.pitch > highest) faults.push(`${where(note)}: ${note.instrument} has no ${nameOf(note.pitch)}`);
    for (let m = n + 1; m < pitched.length && pitched[m].start < note.start + note.length; m++) {
      const other = pitched[m], { chord } = changes.findLast(({ start }) => start <= other.start + 1e-6);
      const together = Math.min(note.start + note.length, other.start + other.length) - other.start;
      if (other.instrument === note.instrument || together < RUB * second) continue;
      const both = `${note.instrument} ${nameOf(note.pitch)} and ${other.instrument} ${nameOf(other.pitch)}`;
      if (rubs(note, other, chord)) faults.push(`${where(other)}: ${both} rub over ${chord.name}`);
      if (muddy(note, other)) faults.push(`${where(other)}: ${both} are mud`);
    }
  }
  return faults;
}

/** Bars whose tunes and chords are those of others less than three minutes before, also over the seam of the loop. */
function returnFaults({ found, beats, instruments }, bar, second, where) {
  const count = Math.round(beats / bar), bars = Array.from({ length: count }, () => []), faults = [];
  for (const { instrument, pitch, start, length } of found) {
    const own = Math.floor(start / bar + 1e-6);
    if (!instruments[instrument].drums) bars[own].push(`${instrument} ${pitch} ${(start - own * bar).toFixed(2)} ${length.toFixed(2)}`);
  }
  const texts = bars.map(notes => notes.sort().join()), last = new Map();
  for (let n = 0; n < count * 2; n++) {
    const text = Array.from({ length: WINDOW }, (_, k) => texts[(n + k) % count]).join('|'), before = last.get(text);
    const away = (n - before) * bar / second;
    if (n >= count && away < AWAY) faults.push(`${where({ start: n % count * bar })} and what follows come back after ${away.toFixed(0)} s`);
    last.set(text, n);
  }
  return faults;
}

/** The faults of a score, each a few words. `endless`: it is played for as long as somebody fights or rests. */
function faults(score, endless) {
  const piece = { ...notes(score), instruments: score.instruments }, second = score.tempo / 60;
  const where = ({ start }) => {
    const section = piece.sections.findLast(section => section.start <= start + 1e-6);
    return `${section.name}, bar ${Math.floor((start - section.start) / score.beats + 1e-6) + 1}`;
  };
  const found = [...strayFaults(piece, where), ...soundingFaults(piece, second, where)], seconds = piece.beats / second;
  if (endless && seconds < LASTS) found.push(`lasts ${seconds.toFixed(0)} s, which is not ${LASTS}`);
  if (endless) found.push(...returnFaults(piece, score.beats, second, where));
  return [...new Set(found)];
}

module.exports = { faults, nameOf };
