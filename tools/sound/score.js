// Reads a score, as content/sound/scores/README.md describes it, and answers its notes. players.js plays them.

const NAMES = { c: 0, d: 2, e: 4, f: 5, g: 7, a: 9, b: 11 };
const CHORDS = {
  '': [0, 4, 7], m: [0, 3, 7], 7: [0, 4, 7, 10], m7: [0, 3, 7, 10], maj7: [0, 4, 7, 11], 6: [0, 4, 7, 9], m6: [0, 3, 7, 9],
  add9: [0, 2, 4, 7], madd9: [0, 2, 3, 7], m9: [0, 2, 3, 7, 10], sus2: [0, 2, 7], sus4: [0, 5, 7], '7sus4': [0, 5, 7, 10],
  dim: [0, 3, 6], dim7: [0, 3, 6, 9], m7b5: [0, 3, 6, 10], aug: [0, 4, 8],
};
// Drum letters, by the General MIDI percussion map.
const DRUMS = {
  k: 36, s: 38, x: 37, h: 42, o: 46, p: 44, r: 51, R: 53, c: 49, C: 57, u: 55, l: 45, t: 47, T: 50, g: 54, m: 70, z: 82, y: 39,
  w: 76, W: 77, b: 61, B: 60, q: 64, Q: 63, i: 81, I: 80, d: 35,
};
const MARKS = { pp: -20, p: -13, mp: -6, mf: 0, f: 7, ff: 13 };      // in steps of MIDI's 127
const HOWS = { '!': { strength: 14 }, '?': { strength: -16 }, "'": { short: true } };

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

function chordOf(name, up) {
  const [, root, kind, bass] = /^([A-G][#b]?)([^/]*)(?:\/([A-G][#b]?))?$/.exec(name) || [];
  if (!root || !CHORDS[kind]) throw new Error(`no such chord: "${name}"`);
  const raised = step => (pitchClass(root) + step + up + 12) % 12;
  return { name, tones: CHORDS[kind].map(raised), root: (pitchClass(bass || root) + up + 12) % 12,
    fifth: raised(CHORDS[kind].find(step => step >= 6 && step <= 8)) };
}

const atOrAbove = (low, wanted) => low + (wanted - low % 12 + 12) % 12;

/** The pitches of one word: c#5, a chord tone counted up from the instrument's lowest note, or a bass letter. */
function pitchOf(word, instrument, chord, up) {
  if (instrument.drums) {
    if (!DRUMS[word]) throw new Error(`no such drum: "${word}"`);
    return DRUMS[word];
  }
  if (/^[a-g][#b]?\d$/.test(word)) return noteNumber(word) + up;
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

/** Bars between "|". "%" repeats the bar before, "%%" the one before that. */
function barsOf(text, before) {
  const bars = [...before];
  for (const bar of text.split('|').map(bar => bar.trim()).filter(Boolean)) {
    const again = /^%%?$/.test(bar) ? bars[bars.length - bar.length] : bar;
    if (!again) throw new Error(`nothing before "${bar}"`);
    bars.push(again);
  }
  return bars;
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
        const [name, like, model, raised, steps] = rest;
        if (like && !score.sections[model]) throw new Error(`no section "${model}"`);
        section = score.sections[name] = { up: 0, ...(like && score.sections[model]), fresh: new Set() };
        if (raised) section.up += Number(steps);
      } else if (word === 'level' && section) section.level = levelsOf(rest, score, section);
      else if (word === 'instrument') score.instruments[rest[0]] = instrumentOf(rest);
      else {
        if (!section || (!['chords', 'dynamics'].includes(word) && !score.instruments[word])) throw new Error(`what is "${word}"?`);
        // The first line of an instrument replaces what the section took over, further ones go on from it.
        section[word] = barsOf(rest.join(' '), section.fresh.has(word) ? section[word] : []);
        section.fresh.add(word);
      }
    } catch (error) {
      throw new Error(`line ${number + 1}: ${error.message}`);
    }
  });
  return score;
}

/** "flute 4 bass -3": by how many decibels a section has its players louder than the others have them. */
function levelsOf(words, { instruments }, { level }) {
  const made = { ...level };
  for (let i = 0; i < words.length; i += 2) {
    if (!instruments[words[i]] || !Number.isFinite(Number(words[i + 1]))) throw new Error(`no such level: "${words[i]} ${words[i + 1]}"`);
    made[words[i]] = Number(words[i + 1]);
  }
  return made;
}

function instrumentOf([, program, ...settings]) {
  const [bank, sound] = program.includes(':') ? program.split(':') : [0, program];
  const made = { bank: Number(bank), program: Number(sound), low: 48, volume: 80, pan: 0, touch: 80, drums: false, swell: false,
    ring: false };
  for (let i = 0; i < settings.length; i++) {
    if (['drums', 'swell', 'ring'].includes(settings[i])) made[settings[i]] = true;
    else if (settings[i] === 'low') made.low = noteNumber(settings[++i]);
    else if (settings[i] in made) made[settings[i]] = Number(settings[++i]);
    else throw new Error(`no such setting: "${settings[i]}"`);
  }
  return made;
}

/** How loud a section is at any beat: a mark holds, and bars of "<" or ">" lead to the next one. */
function dynamicsOf({ dynamics = ['mf'] }, bars, beats) {
  const words = Array.from({ length: bars }, (_, n) => dynamics[Math.min(n, dynamics.length - 1)]);
  const wrong = words.find(word => !(word in MARKS) && word !== '<' && word !== '>') || (words[0] in MARKS ? '' : words[0]);
  if (wrong) throw new Error(`dynamics cannot be "${wrong}" there`);
  const marks = words.flatMap((word, bar) => (word in MARKS ? [{ bar, level: MARKS[word] }] : []));
  return beat => {
    const bar = Math.min(bars - 1, Math.floor(beat / beats + 1e-6)), from = marks.findLast(mark => mark.bar <= bar);
    if (words[bar] in MARKS) return from.level;
    const to = marks.find(mark => mark.bar > bar) || { bar: bars, level: from.level + (words[bar] === '<' ? 8 : -8) };
    return from.level + (to.level - from.level) * (beat / beats - from.bar - 1) / (to.bar - from.bar - 1);
  };
}

/** One instrument's way through a section: its notes, with times in beats from where the section begins. */
function part(setup, bars, chords, beats, up) {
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
    const [, names, hows] = /^(.*?)([!?']*)$/.exec(word), how = { strength: 0, short: false };
    for (const mark of hows) Object.assign(how, HOWS[mark]);
    const pitches = names === '.' ? [] : names.split('+').map(name => pitchOf(name, setup, chordAt(at), up));
    held = pitches.map(pitch => ({ pitch, start: at, length: slot, ...how }));
    found.push(...held);
  });
  chords.forEach((_, n) => play(grouped(bars[n % bars.length]), n * beats, beats));
  return found;
}

/** All notes of the piece, { instrument, pitch, start, length, strength, short }, where its sections begin, and when
    its chords change, with times in beats. `force` says how loud it is at a beat. */
function notes(score) {
  const found = [], changes = [], sections = [];
  let start = 0;
  for (const name of score.order) {
    const section = score.sections[name], chords = section.chords.map(bar => bar.split(/\s+/).map(chord => chordOf(chord, section.up)));
    for (const [instrument, setup] of Object.entries(score.instruments)) {
      const bars = section[instrument] || ['.'];
      if (chords.length % bars.length) throw new Error(`section ${name}: ${instrument} has ${bars.length} bars of ${chords.length}`);
      for (const note of part(setup, bars, chords, score.beats, section.up)) found.push({ ...note, instrument, start: start + note.start });
    }
    chords.forEach((bar, n) => bar.forEach((chord, part) => changes.push({ start: start + (n + part / bar.length) * score.beats, chord })));
    sections.push({ name, start, level: section.level || {}, force: dynamicsOf(section, chords.length, score.beats) });
    start += chords.length * score.beats;
  }
  const force = beat => {
    const section = sections.findLast(section => section.start <= beat + 1e-6) || sections[0];
    return section.force(Math.max(0, beat - section.start));
  };
  return { found, changes, sections, force, beats: start };
}

/** How long one round of the piece lasts, in seconds. */
const duration = score =>
  score.order.reduce((bars, name) => bars + score.sections[name].chords.length, 0) * score.beats * 60 / score.tempo;

module.exports = { parse, notes, duration };
