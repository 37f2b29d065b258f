// The pictures of the game's loading screen, long before there is a game. They come first, and the game goes on with the same ones, so
// nobody fetches them twice. The scenes take turns from visit to visit, and the game says whose turn it is next. The build gives their
// names (`SHOWN`).
const KEY = 'trelvo-scene';

let turn = 0;
try { turn = Number(localStorage.getItem(KEY)) || 0; } catch { /* some browsers keep nothing for a page */ }
export const number = () => turn;
export function next(scene) {
  turn = scene;
  try { localStorage.setItem(KEY, scene); } catch { /* then it is the first one each time */ }
}

function show(picture, bytes) {
  const reader = new FileReader();
  reader.onload = () => { document.querySelector(picture).src = reader.result; };
  reader.readAsDataURL(new Blob([bytes], { type: 'image/webp' }));
}

// `path`: where the game looks for it. One that does not come now comes with the game's own pictures.
async function bring(picture, { name, path }) {
  try {
    const answer = await fetch(name);
    if (!answer.ok) return [];
    const bytes = new Uint8Array(await answer.arrayBuffer());
    show(picture, bytes);
    return [{ path, bytes }];
  } catch {
    return [];
  }
}

export const shown = Promise.all([bring('#scene', SHOWN.scenes[turn % SHOWN.scenes.length]), bring('#logo', SHOWN.logo)]).then(files => files.flat());
