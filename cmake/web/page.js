// The page around the game. It brings the first pack before the game starts and the others while one plays, keeps the
// player's files in the browser's storage, and says what went wrong when the game itself cannot.
'use strict';

const thai = navigator.language.startsWith('th');
const note = document.querySelector('#note'), bar = note.querySelector('i');
function say(english, inThai) {
  note.style.display = '';
  note.querySelector('span').textContent = thai ? inThai : english;
}

// ---- packs ----

async function fetchWhole(name, progress) {
  const answer = await fetch(name);
  if (!answer.ok) throw new Error(`${name}: ${answer.status}`);
  const total = Number(answer.headers.get('content-length')) || 0, parts = [];
  let loaded = 0;
  for (const reader = answer.body.getReader(); ;) {
    const { done, value } = await reader.read();
    if (done) break;
    parts.push(value);
    progress(loaded += value.length, total);
  }
  return new Uint8Array(await new Blob(parts).arrayBuffer());
}

// Packs are named after what they hold, so one that was stored is good for ever. A browser's own cache does not keep files
// of this size.
const storage = window.caches ? caches.open('trelvo-packs').catch(() => null) : Promise.resolve(null);
async function bringPack(name, progress) {
  const store = await storage, kept = store && await store.match(name);
  if (kept) return new Uint8Array(await kept.arrayBuffer());
  const whole = await fetchWhole(name, progress);
  if (store) store.put(name, new Response(whole)).catch(problem => console.warn('A pack could not be stored: ' + problem));
  return whole;
}
async function forgetOldPacks(names) {
  const store = await storage;
  if (!store) return;
  for (const request of await store.keys()) if (!names.some(name => request.url.endsWith('/' + name))) store.delete(request);
}

// The game calls start() once and asks status() until every pack is "stored".
window.TrelvoExtra = {
  packs: {},
  async start(files, folder) {
    FS.mkdirTree(folder);
    for (const { name, bytes } of files) this.packs[name] = { loaded: 0, total: bytes, error: '', state: 'waiting' };
    for (const { name } of files) await this.bring(name, folder + name, this.packs[name]);
    forgetOldPacks(files.map(file => file.name));
  },
  async bring(name, path, pack) {
    for (let pause = 1; pack.state !== 'stored'; pause = Math.min(pause * 2, 30)) {
      try {
        const whole = await bringPack(name, loaded => { pack.loaded = loaded; pack.error = ''; });
        FS.writeFile(path, whole, { canOwn: true });
        pack.loaded = whole.length;
        pack.error = '';
        pack.state = 'stored';
      } catch (problem) {
        pack.error = String(problem.message || problem);
        await new Promise(done => setTimeout(done, pause * 1000));
      }
    }
  },
  status() { return JSON.stringify(this.packs); },
};

// ---- the player's files ----

const SAVED = '/saved';

// Two tabs over one save would each write only what happened in their own.
function holdSave() {
  return new Promise(held => {
    if (!navigator.locks) return held(true);  // an open connection, as in a home network
    navigator.locks.request('trelvo', { ifAvailable: true }, lock => { held(!!lock); return lock && new Promise(() => {}); });
  });
}

// One hand-over at a time; what changes meanwhile goes with the next.
let keeping = false, keepAgain = false;
function keepFiles() {
  if (keeping) { keepAgain = true; return; }
  keeping = true;
  FS.syncfs(false, problem => {
    if (problem) console.error('The save could not be kept: ' + problem);
    keeping = false;
    if (keepAgain) { keepAgain = false; keepFiles(); }
  });
}

function readSaved() {
  ENV.XDG_DATA_HOME = SAVED;
  FS.mkdir(SAVED);
  FS.mount(IDBFS, {}, SAVED);
  Module.addRunDependency('saved');
  holdSave().then(held => {
    if (!held) return say('Trelvo is open in another tab already.', 'Trelvo เปิดอยู่ในแท็บอื่นแล้ว');
    FS.syncfs(true, problem => {
      if (problem) console.error('No saved games can be read: ' + problem);
      Module.removeRunDependency('saved');
    });
  });
  if (navigator.storage && navigator.storage.persist) navigator.storage.persist();  // else a full disk may cost the save
}

// ---- the program ----

function hasGraphics() {
  if (document.createElement('canvas').getContext('webgl2')) return true;
  say('Trelvo needs WebGL 2, which this browser does not offer here.', 'Trelvo ต้องใช้ WebGL 2 ซึ่งเบราว์เซอร์นี้ใช้ไม่ได้');
  return false;
}

const core = fetchWhole('trelvo.pack', (loaded, total) => { bar.style.width = total ? loaded / total * 100 + '%' : '50%'; });
function placeCore() {
  Module.addRunDependency('core');
  core.then(bytes => {
    FS.writeFile('/trelvo.pack', bytes, { canOwn: true });
    Module.removeRunDependency('core');
  }, problem => say('The game could not be loaded: ' + problem.message, 'โหลดเกมไม่ได้: ' + problem.message));
}

const canvas = document.querySelector('#canvas');
var Module = {
  canvas,
  thisProgram: '/trelvo',  // it looks for its pack beside itself
  arguments: (new URLSearchParams(location.search).get('arguments') || '').split(' ').filter(word => word),
  print: text => console.log(text),
  printErr: text => console.warn(text),
  preRun: [() => { if (hasGraphics()) readSaved(), placeCore(); else Module.addRunDependency('graphics'); }],
  postRun: [() => { note.style.display = 'none'; canvas.focus(); }],
  keepFiles: () => setTimeout(keepFiles, 0),
  onExit: () => say('See you soon! Load the page to play again.', 'แล้วพบกันใหม่! โหลดหน้านี้อีกครั้งเพื่อเล่นต่อ'),
  onAbort: () => say('The game has stopped. Please load the page again.', 'เกมหยุดทำงาน โปรดโหลดหน้านี้อีกครั้ง'),
};

canvas.addEventListener('pointerdown', () => canvas.focus());  // it takes the keys only while it has the focus
canvas.addEventListener('webglcontextlost', () => say('The graphics have stopped. Please load the page again.', 'กราฟิกหยุดทำงาน โปรดโหลดหน้านี้อีกครั้ง'));
document.addEventListener('contextmenu', event => event.preventDefault());
