// The game's window, as far as a browser gives it one. Browsers go full screen only from a press, want some keys for themselves, and
// leave a page with a swipe: here that becomes what players know from a game of its own.
const canvas = document.querySelector('#canvas'), whole = document.documentElement;
const phone = matchMedia('(pointer: coarse)').matches, backLeavesFullScreen = /Android/.test(navigator.userAgent);

function pressEscape() {
  const focused = document.activeElement, target = focused === document.body ? canvas : focused;
  for (const kind of ['keydown', 'keyup']) target.dispatchEvent(new KeyboardEvent(kind, { key: 'Escape', code: 'Escape', keyCode: 27, bubbles: true }));
}

// ---- full screen: of the whole page, for it shows more than the canvas ----

let wished = false, ended = false, left = false;
const plays = () => !ended && !!window.Module?.calledRun;

async function cover() {
  if (!wished || document.fullscreenElement) return;
  try {
    await whole.requestFullscreen({ navigationUI: 'hide' });
    if (navigator.keyboard) await navigator.keyboard.lock(['Escape']);  // held down it still leaves
  } catch { /* the next press tries again */ }
}
for (const press of ['pointerup', 'keydown']) addEventListener(press, cover, true);  // a finger is heard when it is lifted

// The game sets `changed` and `pasted`. The first hears when the page has become full screen, or is no longer meant to be.
export const TrelvoWindow = {
  changed: () => {},
  pasted: () => {},
  cover(on) {
    wished = on && !!document.fullscreenEnabled;
    if (wished) cover();
    else if (document.fullscreenElement) document.exitFullscreen();
    else if (on) this.changed(false);
  },
  async paste() {
    let words = '';
    try { words = await navigator.clipboard.readText(); } catch { /* the player does not want that */ }
    this.pasted(words);
  },
};

// A tab that is closed ends full screen while it goes. That is no choice of the player: the next visit begins as this one was.
for (const kind of ['pagehide', 'pageshow']) addEventListener(kind, () => { left = kind === 'pagehide'; });
document.addEventListener('fullscreenchange', () => {
  if (left) return;
  const on = !!document.fullscreenElement;
  if (!on && wished && backLeavesFullScreen) return pressEscape();  // the next press covers the screen again
  wished = on;
  TrelvoWindow.changed(on);
});

// ---- keys ----

// The window library keeps every key from the browser. So nothing could be pasted, and a page not be loaded again or made larger.
const A = 65, ARROWS = [37, 38, 39, 40];  // the game's own, also together with Ctrl
addEventListener('keydown', event => {
  const held = event.ctrlKey || event.metaKey || event.altKey;
  if (/^F\d/.test(event.key) || (held && ![A, ...ARROWS].includes(event.keyCode))) event.preventDefault = () => {};
}, true);

// ---- the way out ----

// A phone's Back is Escape: there is always an entry to go back to, and the page returns from it at once.
const PLAYING = 'playing';
if (phone) {
  addEventListener('pointerup', () => { if (plays() && history.state !== PLAYING) history.pushState(PLAYING, ''); }, true);
  addEventListener('popstate', () => {
    if (!plays() || history.state === PLAYING) return;
    history.forward();
    pressEscape();
  });
}

// Some browsers let a page go on that nobody sees, others don't: no fight is lost behind another tab.
document.addEventListener('visibilitychange', () => {
  if (plays()) document.hidden ? Module.pauseMainLoop() : Module.resumeMainLoop();
});

addEventListener('beforeunload', event => {
  if (plays() && !Module.ccall('may_close', 'number', [], [])) event.returnValue = true;
});

// The game is over, or can no longer be seen: it falls silent, and the player gets the browser's own buttons back.
export function end() {
  if (ended) return;
  ended = true;
  Module.SDL2?.audioContext?.close();
  TrelvoWindow.changed = () => {};  // the choice of full screen is for the next time, too
  TrelvoWindow.cover(false);
  if (history.state === PLAYING) history.back();  // the next Back leaves
}
