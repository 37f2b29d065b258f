// What the game cannot begin without: its program and the first pack. The build gives their names (`FILES`). They come side by
// side, each is asked for until it is there, and the page tells how far they are.
import { XzReadableStream } from 'xz-decompress';
import { TrelvoExtra, forget } from './packs.js';
import { both } from './words.js';

const SILENCE = 5000, READ = 2500;  // milliseconds: without a byte, until words say so; for words before the page goes
const SETTLED = 20_000;  // also milliseconds: by then the camp stands, and the line may have time for another version
const bar = document.querySelector('#bar i'), line = document.querySelector('#line');

const [code, program, core] = [FILES.code, FILES.program, FILES.core].map(file => TrelvoExtra.bring(file));
const all = [code, program, core];
const sum = count => all.reduce((before, pack) => before + count(pack), 0);

let most = 0, movedAt = performance.now();
const following = setInterval(() => {
  const loaded = sum(pack => pack.loaded), bytes = sum(pack => pack.bytes.length);
  if (loaded > most) [most, movedAt] = [loaded, performance.now()];
  bar.style.width = most / bytes * 100 + '%';
  line.textContent = performance.now() - movedAt < SILENCE ? '' : both('Download interrupted, trying again…', 'ดาวน์โหลดสะดุด กำลังลองใหม่…');
  const outdated = all.some(pack => pack.state === 'outdated');
  if (!outdated && loaded < bytes) return;
  clearInterval(following);
  if (!outdated) return;
  line.textContent = both('There is a new version of the game. Loading it…', 'เกมมีเวอร์ชันใหม่ กำลังโหลด…');
  setTimeout(() => TrelvoExtra.renew(), READ);
}, 100);

// From now on the newest page opens without a network, if it begins with no other packs than those that are here by now (page/offline.js).
const takeNewer = async () => (await navigator.serviceWorker?.ready)?.active.postMessage(Object.keys(TrelvoExtra.packs));

// On a slow line the kept page opens before a newer one has come. That one would never be seen, unless its packs come behind all else.
async function bringNewer() {
  const kept = await window.caches?.match(location.pathname + '?newer');
  const files = kept ? [...(await kept.text()).matchAll(/name:"([^"]+\.pack)",bytes:(\d+)/g)] : [];
  for (const [, name, bytes] of files) {
    if (TrelvoExtra.packs[name]) continue;
    const pack = TrelvoExtra.bring({ name, bytes: Number(bytes) });
    await pack.whole;
    pack.give();
  }
  if (files.length) takeNewer();
}

// The line would rest while the game starts.
const rest = Promise.all(all.map(pack => pack.whole)).then(() => TrelvoExtra.bring(FILES.rest));
rest.then(async () => {
  TrelvoExtra.ahead(FILES.next);
  while ([FILES.rest, FILES.next[0]].some(({ name }) => TrelvoExtra.packs[name].state !== 'stored')) await new Promise(done => setTimeout(done, 1000));
  takeNewer();
  setTimeout(bringNewer, SETTLED);
});

const unpack = async (pack, type) => new Response(new XzReadableStream(pack.stream()), { headers: { 'Content-Type': type } });

// When all has been read, its bytes can go. When that failed, what was kept may be damaged: the next visit fetches it anew.
function read(pack, work) {
  Promise.allSettled([work, pack.whole]).then(([{ status }]) => {
    pack.give();
    if (status === 'rejected') forget(name => name === pack.name);
  });
  return work;
}

// The program, compiled while it comes; the address of the script that goes with it; the content of the first pack. One is unpacked
// after the other, the largest first.
const compile = pack => WebAssembly.compileStreaming(unpack(pack, 'application/wasm'));
export const compiled = read(program, compile(program));
export const script = read(code, unpack(code, 'text/javascript').then(reply => reply.blob())).then(URL.createObjectURL);
export const firstPack = read(core, unpack(core).then(reply => reply.arrayBuffer())).then(bytes => new Uint8Array(bytes));

// What the game needs only behind its first picture. It takes the place of the substitutes that the first part was given, and the game
// waits for that.
export async function complete({ exports: primary }) {
  const pack = await rest;
  await read(pack, compile(pack).then(program => WebAssembly.instantiate(program, { primary })));
}
