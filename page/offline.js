// Opens the page where there is no network, or a server that does not answer or is out of order. Its packs are kept by the page
// itself; here is the little around them. Whenever there is a network all of it comes from there, past what the browser itself has
// kept; and what comes too late for this visit is there for the next one. A newer page waits beside the kept one until all that it
// begins with has come, too (page/first.js sees to that): else a line that breaks after an update would leave none that opens.
const PAGE = registration.scope, NEWER = PAGE + '?newer', PARTS = [PAGE, PAGE + 'icon.png'];
const SCENE = /\/loading_\w+\.\w+\.zip$/;  // what the page shows first; what was kept under that name is good for ever
const PATIENCE = 5000, SILENCE = 20000;  // milliseconds until what is kept opens, and until nobody waits for an answer any more
const storage = caches.open('trelvo-page');

async function bring(address) {
  const breaker = new AbortController(), clock = setTimeout(() => breaker.abort(), SILENCE);
  try {
    return await fetch(address, { cache: 'no-cache', redirect: 'manual', signal: breaker.signal });
  } finally {
    clearTimeout(clock);
  }
}

async function answer(address, event) {
  const kept = await storage, coming = bring(address);
  event.waitUntil(coming.then(reply => reply.ok && kept.put(address === PAGE ? NEWER : address, reply.clone())).catch(() => {}));
  const late = new Promise(done => setTimeout(done, PATIENCE)), reply = await Promise.race([coming, late]).catch(() => {});
  if (reply && reply.status < 500) return reply;  // also one that leads elsewhere, or says that one may not come in
  return await kept.match(address) || coming;
}

// `here`: the packs that are there; none said: the kept page is of no use any more. A newer one takes its place if it begins with no others.
async function take(here) {
  const kept = await storage, newer = await kept.match(NEWER), words = newer ? await newer.clone().text() : '';
  const packs = [...words.matchAll(/name:"([^"]+\.pack)"/g)].map(([, name]) => name);
  if (!packs.length || (here && !packs.every(name => here.includes(name)))) return;
  await kept.put(PAGE, newer);
  for (const name of new Set(words.match(/loading_\w+\.\w+\.zip/g))) {  // the next visit begins with another of them
    if (!await kept.match(PAGE + name)) await kept.add(PAGE + name).catch(() => {});
  }
}

addEventListener('install', event => event.waitUntil(storage.then(kept => kept.addAll([NEWER, ...PARTS.slice(1)]))));
addEventListener('message', event => event.waitUntil(take(event.data)));
addEventListener('fetch', event => {
  const address = event.request.url.split(/[?#]/)[0];
  if (PARTS.includes(address)) event.respondWith(answer(address, event));
  if (SCENE.test(address)) event.respondWith(storage.then(kept => kept.match(address)).then(kept => kept || fetch(event.request)));
});
