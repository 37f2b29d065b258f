// Plays a score's notes as people would, and writes them into a MIDI file. Nobody is on the beat to a hair or strikes twice
// alike: a player runs ahead a little and falls back again, leans on the high notes of a phrase, and breathes behind it. All
// of it is worked out from the notes and the player's name, so a score always sounds the same.
const { notes } = require('./score');

const TICKS = 480;
const REST = 0.45, PHRASE = 4;           // beats without a note end a phrase, so do bars
const LOOSE = 0.007, TIGHT = 0.0025;     // seconds that a player strays from the beat, and a drummer
const STRUM = 0.009, APART = 0.004;      // seconds between the notes of one chord: on strings, and of an ensemble
const SLUR = 0.025, BREATH = 0.09;       // seconds that a note runs into the next one, or that are missing before a rest
const CALM = 94, BLOOM = 22;             // expression of those who can swell

/** Chance that a name begins: between -1 and 1, mostly near 0. */
function hand(name) {
  let state = 7;
  for (const letter of name) state = Math.imul(state, 31) + letter.charCodeAt(0) & 0x7fffffff;
  const next = () => { state = Math.imul(state, 1103515245) + 12345 & 0x7fffffff; return state / 0x3fffffff - 1; };
  return () => (next() + next()) / 2;
}

/** What is struck at once, in order: { start, end, notes }. */
function strokes(own) {
  const found = new Map();
  for (const note of own) {
    const key = Math.round(note.start * TICKS);
    if (!found.has(key)) found.set(key, { start: note.start, end: 0, notes: [] });
    const stroke = found.get(key);
    stroke.notes.push(note);
    stroke.end = Math.max(stroke.end, note.start + note.length);
  }
  return [...found.values()].sort((a, b) => a.start - b.start);
}

/** Strokes that belong together, each a list. */
function phrases(all, bar) {
  const found = [];
  for (const stroke of all) {
    const phrase = found.at(-1), last = phrase?.at(-1);
    if (!last || stroke.start - last.end > REST || stroke.start >= phrase[0].start + PHRASE * bar - 0.01) found.push([stroke]);
    else phrase.push(stroke);
  }
  return found;
}

const top = stroke => Math.max(...stroke.notes.map(({ pitch }) => pitch));

/** One phrase rises to its highest note and falls behind it: 0 at its ends, 1 at that note. */
function arch(phrase) {
  const summit = phrase.reduce((best, stroke) => (top(stroke) > top(best) ? stroke : best));
  const begin = phrase[0].start, end = phrase.at(-1).end, peak = Math.min(Math.max(summit.start, begin + (end - begin) / 3), begin + (end - begin) * 0.8);
  return beat => Math.sin(Math.PI / 2 * Math.max(0, beat < peak ? (beat - begin) / (peak - begin) : (end - beat) / (end - peak)));
}

/** One player's part: its notes as { on, off, pitch, power }, and how loud it is in between as { at, value }. Times are beats. */
function performed(name, setup, own, piece, { beats: bar, swing, tempo }) {
  const chance = hand(name), second = tempo / 60, played = [], turned = [];
  const metre = beat => (beat % bar < 0.01 ? 6 : beat % 1 < 0.01 ? 2 : -3);
  const swung = beat => beat + (Math.abs(beat % 1 - 0.5) < 0.01 ? swing : 0);
  let drift = 0;
  for (const phrase of phrases(strokes(own), bar)) {
    const risen = arch(phrase);
    phrase.forEach((stroke, n) => {
      drift = 0.7 * drift + 0.6 * chance();
      const next = phrase[n + 1], joined = next && next.start - stroke.end < 0.01;
      const lean = setup.drums ? 0 : 7 * risen(stroke.start) - 3, beat = setup.swell ? metre(stroke.start) / 2 : metre(stroke.start);
      stroke.notes.sort((a, b) => a.pitch - b.pitch).forEach((note, voice) => {
        const late = setup.drums ? TIGHT * drift : LOOSE * drift + (setup.ring ? STRUM * voice : APART * chance());
        const on = swung(note.start) + late * second, again = joined && next.notes.some(({ pitch }) => pitch === note.pitch);
        const legato = setup.swell && joined && !again ? SLUR * second : -Math.min(0.1 * note.length, BREATH * second);
        const length = note.short ? note.length * 0.5 : note.length + legato;
        const power = setup.touch + beat + lean + note.strength + piece.force(note.start) + 5 * chance();
        played.push({ on, off: Math.max(on + 0.05, swung(note.start) + length), pitch: note.pitch, power });
      });
    });
    if (!setup.swell) continue;
    for (let beat = phrase[0].start; beat < phrase.at(-1).end; beat += 1 / 16) {                // so finely that no step is heard
      const stroke = phrase.findLast(({ start }) => start <= beat + 1e-6), since = beat - stroke.start, long = stroke.end - stroke.start;
      const swelled = long > 1.4 ? Math.sin(Math.PI * Math.min(1, since / long)) : 0.3;      // a long note opens and closes
      const louder = piece.force(beat) - piece.force(stroke.start);
      turned.push({ at: beat, value: CALM + BLOOM * (0.6 * risen(beat) + 0.6 * swelled) + louder - 6 });
    }
  }
  return { played, turned };
}

/** A MIDI file of the piece, or of what those play whom `heard` takes by their settings. The last notes have time to ring out. */
function toMidi(score, heard = () => true) {
  const piece = notes(score), events = [], perSecond = score.tempo / 60, byte = value => Math.max(1, Math.min(127, Math.round(value)));
  const add = (beat, order, ...bytes) => events.push({ tick: Math.max(0, Math.round(beat * TICKS)), order, bytes });
  const tempo = Math.round(60000000 / score.tempo);
  add(0, 0, 0xff, 0x51, 3, tempo >> 16, (tempo >> 8) & 255, tempo & 255);
  let free = 0;
  for (const [name, setup] of Object.entries(score.instruments)) {
    const channel = setup.drums ? 9 : free === 9 ? (free += 2) - 1 : free++;
    if (channel > 15) throw new Error('more than 16 instruments');
    if (!heard(setup)) continue;
    const control = (beat, number, value) => add(beat, 1, 0xb0 | channel, number, value);
    control(0, 0, setup.bank);
    add(0, 1, 0xc0 | channel, setup.program);
    for (const { start, level } of piece.sections) control(start, 7, byte(setup.volume * Math.pow(10, (level[name] || 0) / 40)));
    for (const [number, value] of [[10, 64 + setup.pan], [91, 0], [93, 0]]) control(0, number, value);
    // The pedal comes up with each chord, and down again as soon as its first notes are held.
    for (const { start } of setup.ring ? [...piece.changes, { start: piece.beats }] : []) {
      control(start, 64, 0);
      control(start + 0.1, 64, 127);
    }
    const { played, turned } = performed(name, setup, piece.found.filter(({ instrument }) => instrument === name), piece, score);
    for (const [n, { at, value }] of turned.entries()) if (!n || byte(value) !== byte(turned[n - 1].value)) control(at, 11, byte(value));
    for (const { on, off, pitch, power } of played) {
      add(on, 3, 0x90 | channel, pitch, byte(power));
      add(off, 2, 0x80 | channel, pitch, 0);
    }
  }
  add(piece.beats + 4 * perSecond, 9, 0xff, 0x2f, 0);
  events.sort((a, b) => a.tick - b.tick || a.order - b.order);
  return file(events);
}

function file(events) {
  const body = [];
  let now = 0;
  for (const { tick, bytes } of events) {
    const wait = tick - now;
    for (let shift = 21; shift > 0; shift -= 7) if (wait >> shift) body.push((wait >> shift) & 127 | 128);
    body.push(wait & 127, ...bytes);
    now = tick;
  }
  const head = Buffer.from('MThd\0\0\0\x06\0\0\0\x01\0\0MTrk\0\0\0\0', 'latin1');
  head.writeUInt16BE(TICKS, 12);
  head.writeUInt32BE(body.length, 18);
  return Buffer.concat([head, Buffer.from(body)]);
}

module.exports = { toMidi };
