// Text entry on phones: a small card over the game with a real input, which brings up the phone's own keyboard.
// The game calls show(), focus() and close(); every change comes back to it through cb(kind, text), with the kinds
// "input", "ok" and "cancel".
(function () {
  'use strict';
  if (window.TrelvoKeyboard) return;
  const LONGEST = 524288;
  const agent = navigator.userAgent || '';
  const ios = /iPhone|iPad|iPod/.test(agent) || (/Macintosh/.test(agent) && navigator.maxTouchPoints > 1);

  const style = document.createElement('style');
  style.textContent = `
    #trelvo-kb { position: fixed; inset: 0; z-index: 2147483000; display: none; justify-content: center; align-items: flex-start;
      box-sizing: border-box; padding: 14px; padding-top: max(14px, env(safe-area-inset-top)); background: rgba(20, 24, 28, .38); }
    #trelvo-kb.open { display: flex; }
    #trelvo-kb .card { width: min(560px, 100%); box-sizing: border-box; padding: 14px; background: #fffaf0; border: 2px solid #fff3c4;
      border-radius: 18px; box-shadow: 0 10px 28px rgba(0, 0, 0, .28); font-family: system-ui, sans-serif; color: #394247; }
    #trelvo-kb .title { font-size: 15px; font-weight: 600; margin-bottom: 10px; }
    #trelvo-kb input, #trelvo-kb textarea { display: none; width: 100%; box-sizing: border-box; padding: 12px 14px; font: inherit; font-size: 18px;
      color: inherit; background: #fff; border: 2px solid #e9b949; border-radius: 12px; outline: none; }
    #trelvo-kb textarea { height: 7.5em; max-height: 38vh; resize: none; }
    #trelvo-kb .shown { display: block; }
    #trelvo-kb .hint { display: none; margin-top: 8px; font-size: 14px; font-weight: 600; color: #8a5a14; }
    #trelvo-kb .buttons { display: flex; gap: 10px; margin-top: 12px; }
    #trelvo-kb button { flex: 1; padding: 12px; border: 0; border-radius: 12px; font: inherit; font-size: 16px; font-weight: 600; }
    #trelvo-kb .cancel { background: #eef1ec; color: #394247; }
    #trelvo-kb .ok { background: #e9b949; color: #5a3d05; }`;
  document.head.appendChild(style);

  const make = (tag, name, parent) => {
    const element = document.createElement(tag);
    element.className = name;
    parent.appendChild(element);
    return element;
  };
  const overlay = make('div', '', document.body);
  overlay.id = 'trelvo-kb';
  const card = make('div', 'card', overlay), title = make('div', 'title', card);
  const line = make('input', '', card), area = make('textarea', '', card);
  const hint = make('div', 'hint', card), buttons = make('div', 'buttons', card);
  const cancel = make('button', 'cancel', buttons), ok = make('button', 'ok', buttons);
  area.rows = 4;
  line.enterKeyHint = 'done';
  area.enterKeyHint = 'enter';
  for (const input of [line, area]) {
    for (const [name, value] of [['autocomplete', 'off'], ['autocapitalize', 'off'], ['autocorrect', 'off'], ['spellcheck', 'false']]) input.setAttribute(name, value);
  }

  let input = line;
  const open = () => overlay.classList.contains('open');
  const canvas = () => document.querySelector('canvas');
  const tell = (kind) => { if (keyboard.cb) keyboard.cb(kind, input.value); };

  const keyboard = window.TrelvoKeyboard = {
    cb: null,
    show(text, most, secret, caption, okCaption, cancelCaption, manyLines, hintText) {
      title.textContent = caption;
      hint.textContent = hintText;
      hint.style.display = ios && hintText ? 'block' : 'none';
      ok.textContent = okCaption;
      cancel.textContent = cancelCaption;
      input = manyLines ? area : line;
      line.className = manyLines ? '' : 'shown';
      area.className = manyLines ? 'shown' : '';
      line.type = secret ? 'password' : 'text';
      input.maxLength = most > 0 ? most : LONGEST;
      input.value = text;
      overlay.classList.add('open');
      setTimeout(() => {
        keyboard.focus();
        try { input.setSelectionRange(input.value.length, input.value.length); } catch (e) { /* some inputs have no caret */ }
      }, 30);
    },
    focus() { if (open()) input.focus(); },
    close(kind) {
      if (!open()) return;
      overlay.classList.remove('open');
      input.blur();
      tell(kind);
      if (canvas()) canvas().focus();
    },
  };

  for (const one of [line, area]) {
    one.addEventListener('input', () => { hint.style.display = 'none'; tell('input'); });
    // The game asks for the keyboard itself now and then; while one writes here it does not get it.
    one.addEventListener('blur', () => setTimeout(() => {
      const taker = document.activeElement;
      if (open() && one === input && taker && (taker === canvas() || taker.hasAttribute('data-game-input'))) one.focus();
    }, 0));
    for (const kind of ['keydown', 'keypress', 'keyup']) {
      one.addEventListener(kind, (event) => {
        event.stopPropagation();
        if (kind !== 'keydown' || event.key !== 'Enter' || one === area || event.isComposing) return;
        event.preventDefault();
        keyboard.close('ok');
      });
    }
  }
  document.addEventListener('keydown', (event) => {  // a phone's Back comes as this key, wherever the focus is
    if (event.key !== 'Escape' || !open()) return;
    event.stopPropagation();
    keyboard.close('cancel');
  }, true);
  ok.addEventListener('click', () => keyboard.close('ok'));
  cancel.addEventListener('click', () => keyboard.close('cancel'));
  overlay.addEventListener('pointerup', (event) => {
    if (event.target === ok || event.target === cancel) return;
    if (document.activeElement === input) input.blur();
    input.focus();
  });
  for (const kind of ['touchstart', 'touchmove', 'touchend', 'mousedown', 'mousemove', 'mouseup', 'pointerdown', 'pointermove', 'pointerup', 'click', 'wheel']) {
    overlay.addEventListener(kind, (event) => event.stopPropagation());
  }
}());
