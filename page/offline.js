// Opens the page where there is no network. Its packs are kept by the page itself; here is the little around them. Whenever there
// is a network all of it comes from there, past what the browser itself has kept, so nobody stays with an older version.
const PARTS = ['', 'icon.png', 'logo.webp'].map(name => registration.scope + name);
const storage = caches.open('trelvo-page');

async function answer(address, event) {
  const kept = await storage;
  try {
    const reply = await fetch(address, { cache: 'no-cache', redirect: 'manual' });
    if (reply.ok) event.waitUntil(kept.put(address, reply.clone()));
    return reply;
  } catch (problem) {
    return await kept.match(address) || Promise.reject(problem);
  }
}

addEventListener('install', event => event.waitUntil(storage.then(kept => kept.addAll(PARTS))));
addEventListener('fetch', event => {
  const address = event.request.url.split(/[?#]/)[0];
  if (PARTS.includes(address)) event.respondWith(answer(address, event));
});
