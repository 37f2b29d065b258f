// The picture of the game's loading screen, long before there is a game: it comes first, and the game goes on with the same one. They take
// turns from visit to visit, and the game says whose turn it is next. The build gives their names (`SCENES`).
const KEY = 'trelvo-scene';

function number() {
  try { return Number(localStorage.getItem(KEY)) || 0; } catch { return 0; }  // some browsers keep nothing for a page
}
export function next(scene) {
  try { localStorage.setItem(KEY, scene); } catch { /* then it is the first one each time */ }
}

document.querySelector('#scene').src = SCENES[number() % SCENES.length];
