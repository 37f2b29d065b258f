// Reads a score, as content/sound/scores/README.md describes it, and answers its notes, or a MIDI file.

const NAMES = { c: 0, d: 2, e: 4, f: 5, g: 7, a: 9, b: 11 };
const CHORDS = {
  '': [0, 4, 7], m: [0, 3, 7], 7: [0, 4, 7, 10], m7: [0, 3, 7, 10], maj7: [0, 4, 7, 11], 6: [0, 4, 7, 9], m6: [0, 3, 7, 9],
  add9: [0, 2, 4, 7], madd9: [0, 2, 3, 7], m9: [0, 2, 3, 7, 10], sus2: [0, 2, 7], sus4: [0, 5, 7], '7sus4': [0, 5, 7, 10],
  dim: [0, 3, 6], dim7: [0, 3, 6, 9], m7b5: [0, 3, 6, 10], aug: [0, 4, 8],
};
// Drum letters, by the General MIDI percussion map.
const DRUMS = {
  k: 36, s: 38, x: 37, h: 42, o: 46, r: 51, c: 49, l: 45, t: 47, T: 50, g: 54, m: 70, w: 76, W: 77, b: 61, B: 60, q: 64,
    Q: 63, i: 81, d: 35,
};

function pitchClass(name) {
  const bend = { '#': 1, b: -1 }[name[1]] || 0;
  return (NAMES[name[0].toLowerCase()] + bend + 12) % 12;
}

function noteNumber(name) {
  const [, letter, octave] = /^([a-g][#b]?)(\d)$/.exec(name) || [];
  if (!letter) throw new Error(`no such note: "${name}"`);
  const bend = { '#': 1, b: -1 }[letter[1]] || 0;
  return 12 * (Number(octave) + 1) + NAMES[letter[0]] + bend;
}

function chordOf(name) {
  const [, root, kind, bass] = /^([A-G][#b]?)([^/]*)(?:\/([A-G][#b]?))?$/.exec(name) || [];
  if (!root || !CHORDS[kind]) throw new Error(`no such chord: "${name}"`);
  return { tones: CHORDS[kind].map(step => (pitchClass(root) + step) % 12),
    root: pitchClass(bass || root), fifth: (pitchClass(root) + CHORDS[kind].find(step => step >= 6 && step <= 8)) % 12 };
}

const atOrAbove = (low, wanted) => low + (wanted - low % 12 + 12) % 12;

/** The pitches of one word: c#5, a chord tone counted up from the instrument's lowest note, or a bass letter. */
function pitchOf(word, instrument, chord) {
  if (instrument.drums) {
    if (!DRUMS[word]) throw new Error(`no such drum: "${word}"`);
    return DRUMS[word];
  }
  if (/^[a-g][#b]?\d$/.test(word)) return noteNumber(word);
  if (word === 'r') return atOrAbove(instrument.low, chord.root);
  if (word === 'R') return atOrAbove(instrument.low, chord.root) + 12;
  if (word === 'f') return atOrAbove(atOrAbove(instrument.low, chord.root), chord.fifth);
  const count = Number(word);
  if (!Number.isInteger(count) || count < 1) throw new Error(`not a note: "${word}"`);
  const tones = chord.tones.map(tone => atOrAbove(instrument.low, tone)).sort((a, b) => a - b);
  return tones[(count - 1) % tones.length] + 12 * Math.floor((count - 1) / tones.length);
}

/** Splits "a [b c] d" into words and groups. */
function grouped(text) {
  const stack = [[]];
  for (const word of text.match(/\[|\]|[^\s[\]]+/g) || []) {
    if (word === '[') stack.push([]);
    else if (word === ']') { const group = stack.pop(); stack[stack.length - 1].push(group); }
    else stack[stack.length - 1].push(word);
  }
  return stack[0];
}

function parse(text) {
  const score = { tempo: 100, beats: 4, swing: 0, instruments: {}, sections: {}, order: [] };
  let section;
  text.split('\n').forEach((line, number) => {
    const [word, ...rest] = line.replace(/(^|\s)\/\/.*/, '').trim().split(/\s+/);
    if (!word) return;
    try {
      if (['tempo', 'beats', 'swing'].includes(word)) score[word] = Number(rest[0]);
      else if (word === 'order') {
        const unknown = rest.find(name => !score.sections[name]);
        if (unknown) throw new Error(`no section "${unknown}"`);
        score.order.push(...rest);
      }
      else if (word === 'section') {
        const [name, like, model] = rest;
        if (like && !score.sections[model]) throw new Error(`no section "${model}"`);
        section = score.sections[name] = { ...(like && score.sections[model]) };
        section.fresh = new Set();
      } else if (word === 'instrument') score.instruments[rest[0]] = instrumentOf(rest);
      else {
        if (!section || (word !== 'chords' && !score.instruments[word])) throw new Error(`what is "${word}"?`);
        const bars = rest.join(' ').split('|').map(bar => bar.trim()).filter(Boolean);
        // The first line of an instrument replaces what the section took over, further ones go on from it.
        section[word] = section.fresh.has(word) ? [...section[word], ...bars] : bars;
        section.fresh.add(word);
      }
    } catch (error) {
      throw new Error(`line ${number + 1}: ${error.message}`);
    }
  });
  return score;
}

function instrumentOf([, program, ...settings]) {
  const made = { program: Number(program), low: 48, volume: 80, pan: 0, touch: 80, drums: false, swell: false,
    ring: false };
  for (let i = 0; i < settings.length; i++) {
    if (['drums', 'swell', 'ring'].includes(settings[i])) made[settings[i]] = true;
    else if (settings[i] === 'low') made.low = noteNumber(settings[++i]);
    else if (settings[i] in made) made[settings[i]] = Number(settings[++i]);
    else throw new Error(`no such setting: "${settings[i]}"`);
  }
  return made;
}

/** One instrument's way through a section: its notes, with times in beats from where the section begins. */
function part(setup, bars, chords, beats) {
  const found = [];
  let held = [];          // what a "-" holds on
  const chordAt = time => {
    const bar = Math.floor(time / beats + 1e-6), names = chords[bar];
    return names[Math.floor((time / beats - bar) * names.length + 1e-6)];
  };
  const play = (words, start, length) => words.forEach((word, n) => {
    const slot = length / words.length, at = start + n * slot;
    if (Array.isArray(word)) return play(word, at, slot);
    if (word === '-') return held.forEach(note => { note.length += slot; });
    const strength = word.endsWith('!') ? 14 : word.endsWith('?') ? -16 : 0;
    const pitches = word === '.' ? [] : word.replace(/[!?]$/, '').split('+').map(name => pitchOf(name, setup, chordAt(at)));
    held = pitches.map(pitch => ({ pitch, start: at, length: slot, strength }));
    found.push(...held);
  });
  chords.forEach((_, n) => play(grouped(bars[n % bars.length]), n * beats, beats));
  return found;
}

/** All notes of the piece, { instrument, pitch, start, length, strength }, and when its chords change, in beats. */
function notes(score) {
  const found = [], changes = [];
  let start = 0;
  for (const name of score.order) {
    const section = score.sections[name], chords = section.chords.map(bar => bar.split(/\s+/).map(chordOf));
    for (const [instrument, setup] of Object.entries(score.instruments)) {
      const bars = section[instrument] || ['.'];
      if (chords.length % bars.length) throw new Error(`section ${name}: ${instrument} has ${bars.length} bars of ${chords.length}`);
      for (const note of part(setup, bars, chords, score.beats)) found.push({ ...note, instrument, start: start + note.start });
    }
    chords.forEach((bar, n) => bar.forEach((_, part) => changes.push(start + (n + part / bar.length) * score.beats)));
    start += chords.length * score.beats;
  }
  return { found, changes: [...changes, start], beats: start };
}

/** Hands are not machines: small, repeatable differences in time and strength. */
function hand(seed) {
  let state = seed;
  return () => { state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff; return state / 0x3fffffff - 1; };
}

const TICKS = 480;

/** How long one round of the piece lasts, in seconds. */
const duration = score =>
  score.order.reduce((bars, name) => bars + score.sections[name].chords.length, 0) * score.beats * 60 / score.tempo;

/** A MIDI file of the piece. The last notes have time to ring out. */
function toMidi(score) {
  const { found, changes, beats } = notes(score);
  const events = [], jitter = hand(7), perSecond = score.tempo / 60;
  const add = (beat, order, ...bytes) => events.push({ tick: Math.max(0, Math.round(beat * TICKS)), order, bytes });
  const tempo = Math.round(60000000 / score.tempo);
  add(0, 0, 0xff, 0x51, 3, tempo >> 16, (tempo >> 8) & 255, tempo & 255);
  const channels = {};
  let free = 0;
  for (const [name, setup] of Object.entries(score.instruments)) {
    const channel = setup.drums ? 9 : free === 9 ? (free += 2) - 1 : free++;
    channels[name] = channel;
    add(0, 1, 0xc0 | channel, setup.program);
    for (const [control, value] of [[7, setup.volume], [10, 64 + setup.pan], [91, 0], [93, 0]]) add(0, 1, 0xb0 | channel,
    control, value);
    // Long notes breathe over phrases of four bars.
    for (let beat = 0; setup.swell && beat < beats; beat += 0.5) {
      const wave = Math.sin(Math.PI * (beat / score.beats % 4) / 4);
      add(beat, 1, 0xb0 | channel, 11, Math.round(88 + 32 * wave));
    }
    // The pedal comes up with each chord, and down again as soon as its first notes are held.
    for (const change of setup.ring ? changes : []) {
      add(change, 1, 0xb0 | channel, 64, 0);
      add(change + 0.1, 1, 0xb0 | channel, 64, 127);
    }
  }
  for (const { instrument, pitch, start, length, strength } of found) {
    const { touch, drums } = score.instruments[instrument], channel = channels[instrument];
    const inBar = start % score.beats, half = inBar % 1;
    const swung = start + (Math.abs(half - 0.5) < 0.01 ? score.swing : 0);
    const accent = inBar === 0 ? 6 : half === 0 ? 2 : -3;
    const power = Math.max(1, Math.min(127, Math.round(touch + accent + strength + 4 * jitter())));
    const at = swung + jitter() * (drums ? 0.002 : 0.006) * perSecond;
    add(at, 3, 0x90 | channel, pitch, power);
    add(Math.max(at + 0.05, swung + length * 0.97), 2, 0x80 | channel, pitch, 0);
  }
  add(beats + 4 * perSecond, 9, 0xff, 0x2f, 0);
  events.sort((a, b) => a.tick - b.tick || a.order - b.order);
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

module.exports = { parse, notes, duration, toMidi };
