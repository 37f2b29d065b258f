// The pictures of the game's loading screen, long before there is a game. They come first, in a small pack with which the game goes on, so
// nobody fetches them twice. The scenes take turns from visit to visit, and the game says whose turn it is next. The build gives the packs'
// names, and where the pictures lie in them (`SCENES`).
const KEY = 'trelvo-scene';

let turn = 0;
try { turn = Number(localStorage.getItem(KEY)) || 0; } catch { /* some browsers keep nothing for a page */ }
export const number = () => turn;
export function next(scene) {
  turn = scene;
  try { localStorage.setItem(KEY, scene); } catch { /* then it is the first one each time */ }
}

function show(element, bytes) {
  const reader = new FileReader();
  reader.onload = () => { document.querySelector(element).src = reader.result; };
  reader.readAsDataURL(new Blob([bytes], { type: 'image/webp' }));
}

async function bring({ name, scene, logo }) {
  const answer = await fetch(name);
  if (!answer.ok) throw new Error(`${name}: ${answer.status}`);
  const pack = new Uint8Array(await answer.arrayBuffer());
  show('#scene', pack.subarray(...scene));
  show('#logo', pack.subarray(...logo));
  return pack;
}

// Without them the game begins, too: then they come with its other pictures.
export const pack = bring(SCENES[turn % SCENES.length]).catch(problem => console.warn('The first picture has not come: ' + problem));
