// The page around the game: it starts the program when that has come, gives the player's files back to the game, and says what
// went wrong when the game itself cannot. The build puts all of it into index.html, so no part can be missing or older.
import * as scene from './scene.js';
import { compiled, complete, firstPack, script } from './first.js';
import { TrelvoExtra, makeRoom } from './packs.js';
import { Readers } from './readers.js';
import * as saves from './saves.js';
import { TrelvoWindow, end } from './window.js';
import { both } from './words.js';

const PATIENCE = 5000;  // milliseconds, for the first picture when all else is there
const canvas = document.querySelector('#canvas'), note = document.querySelector('#note');
document.querySelector('#stuck').remove();  // its words are for a browser that does not run this

// Without words, a bar shows how much has come.
function say(english = '', inThai = '') {
  note.className = english && 'speaks';
  note.querySelector('span').textContent = both(english, inThai);
}
// The game is wide: on a phone that is held upright it has a narrow strip, with room above it for this.
document.querySelector('#turn').textContent = both('Turn your phone sideways to play on the whole screen', 'หมุนโทรศัพท์เป็นแนวนอนเพื่อเล่นเต็มจอ');
const uncover = () => { note.className = 'gone'; };  // the game calls it when it has something to show

function cannotLoad(problem) {
  console.warn(problem);
  if (!forbidden) say('The game could not be loaded. Please load the page again.', 'โหลดเกมไม่ได้ กรุณาโหลดหน้านี้อีกครั้ง');
}

// A site's own rules can forbid what the game is made of. Then loading it again helps nobody: who runs the site has to hear of it.
let forbidden = false;
document.addEventListener('securitypolicyviolation', ({ effectiveDirective: rule, blockedURI: what }) => {
  if (Module.calledRun || !/^(script|connect|worker)/.test(rule)) return;
  forbidden = true;
  say(`This web site does not let the game start. Its Content-Security-Policy blocks “${what}” (${rule}).`,
      `เว็บไซต์นี้ไม่อนุญาตให้เกมเริ่มทำงาน เพราะ Content-Security-Policy บล็อก “${what}” (${rule})`);
});
const mayRunScripts = () => { try { return (0, eval)('true'); } catch { return false; } };  // by them the game speaks with its page

// The game finds these in the page.
Object.assign(window, { TrelvoExtra, TrelvoSaves: saves.TrelvoSaves, TrelvoWindow, TrelvoPage: { uncover, scene: scene.number, nextScene: scene.next } });

// The game has ended, on purpose or not: these words stay.
function over(english, inThai) {
  say(english, inThai);
  end();
  saves.release();
}

// The saved game cannot be opened now. Resolves when the player wants to play without it.
function stuck() {
  say('Your saved game cannot be opened yet: the disk seems to be full. Please free some space; the game then goes on by itself.',
      'ยังเปิดเกมที่บันทึกไว้ไม่ได้ ดูเหมือนดิสก์จะเต็ม กรุณาเพิ่มที่ว่าง แล้วเกมจะไปต่อเอง');
  const alone = document.createElement('button');
  alone.textContent = both('Play without saving', 'เล่นโดยไม่บันทึก');
  note.querySelector('span').append(document.createElement('br'), alone);
  return new Promise(done => { alone.onclick = done; });
}

// The game begins when all that it needs lies in its folders.
async function prepare() {
  if (!mayRunScripts()) return;
  if (!document.createElement('canvas').getContext('webgl2'))
    return say('Trelvo needs WebGL 2, which this browser does not offer here. Please update it or try another browser.', 'Trelvo ต้องใช้ WebGL 2 ซึ่งเบราว์เซอร์นี้ไม่รองรับ กรุณาอัปเดตหรือลองเบราว์เซอร์อื่น');
  if (!await saves.hold()) {
    say('Trelvo is open in another tab. Close that one to play here.', 'Trelvo เปิดอยู่ในแท็บอื่น ปิดแท็บนั้นเพื่อเล่นที่นี่');
    await saves.turn();
    say();
  }
  ENV.XDG_DATA_HOME = saves.FOLDER;
  await saves.read(FS, stuck);
  say();
  FS.writeFile('/trelvo.pack', await firstPack, { canOwn: true });
  const shown = await Promise.race([scene.pack, new Promise(done => setTimeout(done, PATIENCE))]);
  if (shown) FS.writeFile('/shown.pack', shown, { canOwn: true });
  Module.removeRunDependency('files');
}

// Should the game ever call what has not come yet, it begins anew, and with all of it.
const WHOLE = 'trelvo-whole';
function startsWhole() {
  try { return !!sessionStorage.getItem(WHOLE); } catch { return false; }
}
function callTooEarly(place) {
  try { sessionStorage.setItem(WHOLE, 'yes'); } catch { /* then it may be there the next time */ }
  location.reload();
  throw new Error(`The game has called a part of its program that is still on its way: ${place} in build/web/first.wasm.placeholders`);
}

saves.whenFull(makeRoom);
window.Module = {
  canvas,
  thisProgram: '/trelvo',  // it looks for its pack beside itself
  arguments: EDITION.developer ? (new URLSearchParams(location.search).get('arguments') || '').split(' ').filter(word => word) : [],  // else any link could play a trial that keeps nothing
  print: text => console.log(text),
  printErr: text => (text.startsWith('Warning: ') ? console.error : console.log)(text),
  preRun: [() => { Module.addRunDependency('files'); prepare(); }],
  postRun: [() => { canvas.focus(); if (Module.arguments.length) uncover(); }],  // a developer's words may lead elsewhere than to the start
  instantiateWasm(imports, receive) {
    compiled.then(async program => {
      Module.readers = new Readers(program, await script);
      const game = await WebAssembly.instantiate(program, { ...imports, placeholder: new Proxy({}, { get: (_, place) => () => callTooEarly(place) }) });
      if (startsWhole()) await complete(game);
      receive(game);
      if (!startsWhole()) await complete(game);
    }).catch(cannotLoad);
    return {};
  },
  keepFile: saves.keep,
  onExit: () => over('See you soon! Load the page to play again.', 'แล้วพบกันใหม่! โหลดหน้านี้อีกครั้งเพื่อเล่นต่อ'),
  onAbort: () => over('The game has stopped. Please load the page again.', 'เกมหยุดทำงาน กรุณาโหลดหน้านี้อีกครั้ง'),
};

canvas.addEventListener('pointerdown', () => canvas.focus());  // it takes the keys only while it has the focus

// Browsers keep a page silent until it is pressed, and again after a call. One that nobody sees shall be silent too.
async function sound() {
  const heard = Module.SDL2 && Module.SDL2.audioContext;
  if (!heard || (heard.state === 'running') === !document.hidden) return;
  try { await (document.hidden ? heard.suspend() : heard.resume()); } catch { /* the next press tries again */ }
}
for (const press of ['pointerup', 'touchend', 'keydown']) addEventListener(press, sound, true);
document.addEventListener('visibilitychange', sound);

// A finger that a call or a gesture of the phone's own takes away presses nothing: the game lets go of all before it hears of it.
addEventListener('touchcancel', () => ['blur', 'focus'].forEach(kind => dispatchEvent(new Event(kind))), true);

canvas.addEventListener('webglcontextlost', () => {
  Module.pauseMainLoop();  // nobody can see what happens to the hero
  say('The graphics have stopped. Please load the page again.', 'กราฟิกหยุดทำงาน กรุณาโหลดหน้านี้อีกครั้ง');
  end();
});
document.addEventListener('contextmenu', event => event.preventDefault());

script.then(address => {
  const program = document.createElement('script');
  program.src = address;
  document.head.append(program);
}).catch(cannotLoad);

// From then on the page opens without a network, too. Browsers allow that over a safe connection.
compiled.then(() => navigator.serviceWorker?.register('offline.js')).catch(problem => console.warn('The page needs a network each time: ' + problem));
