// Keeps the player's files. The game saves into a folder in memory; from there, every file that has changed goes into the
// browser's storage. What changed in one frame goes together, so a page that is closed at any moment leaves the old state or
// the new one, never a part of it.
//
// When the browser cannot store something, what can be fetched again makes room for it. If that does not help, the game is told
// at once (it shows that to the player), and the file is tried again until it is stored.
export const FOLDER = '/saved';
const STORE = 'files', TAB = 'trelvo-tab', LONGEST_PAUSE = 10;  // seconds between two tries
const AWAY = 300, TAKEN = 2000;  // milliseconds: after one a storage that was lost may be back; after the other it is another tab's turn, or there may be room

const TRIES = 3, FORBIDDEN = /denied|Security|InvalidState|NotSupported|TypeError|ReferenceError/;  // as browsers say that they keep nothing for a page

const all = new Set(), changed = new Set();  // names of the player's files
let FS, opened = null, taken = null, own = null, keeping = false, writing = null, locked = false, makeRoom = async () => false;

// The way to throw away what is no save; it answers whether there was anything.
export function whenFull(way) { makeRoom = way; }

// The game sets `told`, and hears "" when all is well, else the kind of trouble. Only what shall stay is safe from a full disk, so
// stay() asks for that with the first save. Firefox asks the player then, in a box over the game. So there the game calls it, when the
// player comes home and has something to lose: once a visit, and not over the full screen, which the box would end.
const asksPlayer = /Firefox/.test(globalThis.navigator?.userAgent);
export const TrelvoSaves = {
  trouble: '',
  told: null,
  stay() {
    if (asksPlayer && document.fullscreenElement) return;
    this.stay = () => {};
    globalThis.navigator?.storage?.persist?.().catch(() => {});
  },
};
function tell(trouble) {
  if (trouble === TrelvoSaves.trouble) return;
  TrelvoSaves.trouble = trouble;
  if (TrelvoSaves.told) TrelvoSaves.told(trouble);
}

const answered = request => new Promise((resolve, reject) => {
  request.onsuccess = () => resolve(request.result);
  request.onerror = () => reject(request.error);
});

// Chromium gives a page no way back to a storage that it could not open once. A frame of its own has another line to it.
let frame = null, failures = 0;
function source() {
  if (failures < TRIES || !globalThis.document?.body) return indexedDB;
  frame?.remove();
  frame = document.createElement('iframe');
  frame.hidden = true;
  document.body.append(frame);
  return frame.contentWindow.indexedDB;
}

function open() {
  opened ??= openAnew().then(database => { failures = 0; return database; }, problem => { failures++; throw problem; });
  return opened;
}

// On a full disk Chromium throws away all that the page had stored, and goes on as if nothing had been there. So what the storage
// lacks is written again, together with what has just changed.
async function openAnew() {
  const request = source().open('trelvo', 1);
  request.onupgradeneeded = () => request.result.createObjectStore(STORE);
  const database = await answered(request);
  database.onclose = () => {  // some browsers do that while the page is hidden, others when they have thrown it away
    opened = null;
    all.forEach(name => changed.add(name));
    setTimeout(begin, AWAY);
  };
  const kept = new Set(await answered(database.transaction(STORE).objectStore(STORE).getAllKeys()));
  for (const name of all) if (!kept.has(name)) changed.add(name);
  return database;
}

let letGo;
const released = new Promise(done => { letGo = done; });

// When the game has ended and all is kept, another tab may play.
export async function release() {
  await writing;
  locked = true;  // what this one remembers is soon older than what is kept
  letGo();
  if (own) own.close();
}

// Two tabs over one save would each write only what happened in their own.
export function hold() {
  return new Promise(held => {
    if (!navigator.locks) {
      setTimeout(held, TAKEN, false);
      return void turn().then(() => held(true));
    }
    navigator.locks.request('trelvo', { ifAvailable: true }, lock => { held(!!lock); return lock && released; })
      .catch(() => held(true));  // the browser keeps nothing for this page: there is no save to harm
  });
}

// Until the other tab is closed.
export function turn() {
  if (navigator.locks) return new Promise(held => navigator.locks.request('trelvo', () => { held(); return released; }));
  return taken ??= takeDatabase().catch(() => {});  // as above
}

// Over an open connection, as in a home network, there are no locks. But no database is removed while a tab has it open, however
// busy that tab is. So each asks for that, and whoever then makes it anew plays, and leaves it open.
async function takeDatabase() {
  while (!own) {
    await answered(indexedDB.deleteDatabase(TAB));
    const request = indexedDB.open(TAB);
    let anew = false;
    request.onupgradeneeded = () => { anew = true; };
    const database = await answered(request);
    if (anew) own = database;
    else database.close();
  }
}

async function readAll() {
  const files = (await open()).transaction(STORE).objectStore(STORE);
  return Promise.all([files.getAllKeys(), files.getAll()].map(answered));
}

// Puts all that was kept into the game's folder. Some browsers lose their storage for a moment, and on a full disk they don't open it
// at all. A new game would hide the old one then, and nothing of it would be kept. So `stuck` tells the player, who has time to make
// room; it resolves when they would rather play without their save. What is there is not written over in any case.
export async function read(fileSystem, stuck) {
  FS = fileSystem;
  FS.mkdirTree(FOLDER);
  let alone = false, choice = null;
  for (let tries = 1; !alone; tries++) {
    try {
      const [names, kept] = await readAll();
      names.forEach((name, place) => {
        all.add(name);
        FS.mkdirTree(name.slice(0, name.lastIndexOf('/')));
        FS.writeFile(name, kept[place].bytes, { canOwn: true });
        FS.utime(name, kept[place].time, kept[place].time);
      });
      return;
    } catch (problem) {
      console.warn('No saved games can be read: ' + problem);
      opened = null;
      if (tries >= TRIES && FORBIDDEN.test(problem)) break;
      if (tries >= TRIES) choice ??= stuck().then(() => { alone = true; });
      if (choice && await makeRoom()) continue;
      const pause = new Promise(done => setTimeout(done, choice ? TAKEN : AWAY));
      await (choice ? Promise.race([choice, pause]) : pause);
    }
  }
  locked = true;
  tell('unreadable');
}

function write(database, names) {
  return new Promise((resolve, reject) => {
    const change = database.transaction(STORE, 'readwrite', { durability: 'strict' }), files = change.objectStore(STORE);
    change.oncomplete = resolve;
    change.onabort = () => reject(change.error || new Error('the browser gave no reason'));
    for (const name of names) {
      if (FS.analyzePath(name).exists) files.put({ bytes: FS.readFile(name), time: FS.stat(name).mtime.getTime() }, name);
      else files.delete(name);
    }
    if (change.commit) change.commit();  // then it is carried out even when the page is closed now
  });
}

async function keepAll() {
  for (let pause = 1; changed.size; pause = Math.min(pause * 2, LONGEST_PAUSE)) {
    let names = [];
    try {
      const database = await open();
      names = [...changed];  // now: while the storage opened, the game may have gone on
      changed.clear();
      await write(database, names);
      tell('');
      pause = 0.5;
    } catch (problem) {
      console.warn('The save could not be kept: ' + problem);
      names.forEach(name => changed.add(name));
      opened = null;
      const full = problem.name === 'QuotaExceededError';
      if (full && await makeRoom()) continue;
      tell(full ? 'full' : 'failed');
      await new Promise(done => setTimeout(done, pause * 1000));
    }
  }
  keeping = false;
}

function begin() {
  if (keeping || locked || !changed.size) return;
  keeping = true;
  if (!asksPlayer) TrelvoSaves.stay();
  writing = Promise.resolve().then(keepAll);  // when the frame is done
}

// The game calls this for each file that it has written or removed.
export function keep(name) {
  if (locked || !name.startsWith(FOLDER + '/')) return;
  all.add(name);
  changed.add(name);
  begin();
}

addEventListener('beforeunload', event => { if (TrelvoSaves.trouble && !locked) event.returnValue = true; });
