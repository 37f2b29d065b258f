// The game in a real browser, as a player meets it: the first time on a line that breaks, and again later.
//   node --test tests/browser/      SITE: the folder that is served; PICTURES: a folder for what the browser showed
// Each step can be tried alone, with --test-name-pattern='second tab'.
'use strict';
const assert = require('assert'), http = require('http'), path = require('path'), { test, before, beforeEach, after } = require('node:test');
const { execFileSync } = require('child_process'), { readFileSync, readdirSync } = require('fs');
const { chromium, devices } = require('playwright-core');
const sharp = require('sharp');
const { answer } = require('../../tools/web_serve.js');

const SITE = process.env.SITE || 'build/site', CAMP = 'build/package/assets/art_v0827';
const SIZE = { width: 1280, height: 720 }, PATIENCE = 120_000;  // milliseconds; the machine may be busy
const PHONE = { userAgent: devices['Pixel 7'].userAgent, viewport: { width: 844, height: 390 }, isMobile: true, hasTouch: true };
const SOFTWARE_GL = ['--use-gl=angle', '--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'];
const SILENT_AT_FIRST = '--autoplay-policy=document-user-activation-required';  // as it is for everybody; not so without a window
const QUIET = ['--disable-quic', '--no-first-run', '--disable-background-networking', '--disable-component-update', '--disable-sync'];

const onPath = name => { try { return execFileSync('which', [name], { encoding: 'utf8' }).trim(); } catch { return ''; } };
const pause = milliseconds => new Promise(done => setTimeout(done, milliseconds));
async function until(what, look) {
  const end = Date.now() + PATIENCE, late = new Promise(done => setTimeout(done, PATIENCE).unref());  // a page that hangs never answers
  for (; Date.now() < end; await pause(100)) {
    const found = await Promise.race([look(), late]);
    if (found) return found;
  }
  throw new Error('This did not happen: ' + what);
}

// What a step does to the server: `meddle` tells whether it has answered in its place.
let meddle;
const isAlone = ({ url }, reply) => url === '/api/health' && !!reply.end('{}');  // the page asks whether there is a server to sign in to
const server = http.createServer((request, reply) => isAlone(request, reply) || meddle(request, reply) || answer(SITE, request, reply));
const refuse = (reply, status) => !!reply.writeHead(status, { 'content-type': 'text/html' }).end('Out of order');
// An answer falls silent after so many bytes. Then it may break off.
function cutShort(reply, most, breaks) {
  const write = reply.write.bind(reply);
  let sent = 0;
  reply.write = (bytes, ...rest) => {
    sent += bytes.length;
    if (sent > most && breaks) setTimeout(() => reply.destroy(), 500);
    return sent > most ? false : write(bytes, ...rest);
  };
}

let browser, player, page;
const errors = [];

// ---- what a player sees and does ----

// Somebody who has never been here.
async function newPlayer(device = { viewport: SIZE }) {
  await player?.close();
  player = await browser.newContext({ locale: 'en-GB', ...device });
}
async function open(prepare = () => {}, query = '') {
  if (page) await page.close();
  page = await player.newPage();
  await prepare();
  const expected = message => message.location().url.endsWith('.pack') || message.text().includes('touchcancel');  // broken off here
  page.on('console', message => { if (message.type() === 'error' && !expected(message)) errors.push(message.text()); });
  page.on('pageerror', problem => errors.push(String(problem)));
  await page.goto(`http://127.0.0.1:${server.address().port}/${query}`);
  await until('the camp shows', () => place('SettingsButton'));
}
// What the page answers. For Playwright's own evaluate() the player would have pressed something, and a page may sound from then on.
const lines = new Map();
async function ask(expression) {
  if (!lines.has(page)) lines.set(page, await player.newCDPSession(page));
  const reply = await lines.get(page).send('Runtime.evaluate', { expression, returnByValue: true }).catch(() => null);  // it is being loaded again
  return reply?.result.value;
}
async function place(name) {
  const shares = await ask(`window.Module && Module.calledRun && Module.ccall('control_place', 'string', ['string'], ['${name}'])`);
  if (!shares) return null;
  const size = page.viewportSize();
  const [x, y, width, height] = shares.trim().split(' ').map((share, i) => share * (i % 2 ? size.height : size.width));
  return { x, y, width, height };
}
const covers = () => ask('document.fullscreenElement === document.documentElement');
async function press(name) {
  const at = await until(name + ' can be pressed', () => place(name));
  await page.mouse.click(at.x + at.width / 2, at.y + at.height / 2);
}
async function saved(setting, value) {
  const now = () => ask(`FS.readFile('/saved/trelvo/settings.cfg', { encoding: 'utf8' }).match(/^${setting}=(.*)$/m)?.[1]`);
  await until(`${setting}=${value} is saved`, async () => await now() === value);
  await pause(1000);  // the browser has it a moment later
}
async function shot(name) {
  const options = { type: 'png' };
  if (process.env.PICTURES) options.path = path.join(process.env.PICTURES, name + '.png');
  return page.screenshot(options);
}

// How far two pictures of the camp lie apart, 0 to 255, as seen from afar: small things before them hardly count.
const OPEN_LAND = { left: 14, top: 5, width: 18, height: 10 };  // no hero and no button stands before it
async function apart(one, other) {
  const seen = picture => sharp(picture).removeAlpha().resize(32, 18, { fit: 'cover' }).toBuffer().then(small => sharp(small).extract(OPEN_LAND).raw().toBuffer());
  const [a, b] = await Promise.all([one, other].map(seen));
  return a.reduce((sum, value, i) => sum + Math.abs(value - b[i]), 0) / a.length;
}

// What the game's own work takes in each frame, in milliseconds of the processor: other programs and the drawing itself,
// which a graphics card does elsewhere, don't count.
async function workInFrames(seconds) {
  const session = await player.newCDPSession(page), events = [];
  session.on('Tracing.dataCollected', ({ value }) => events.push(...value));
  await session.send('Tracing.start', { transferMode: 'ReportEvents', traceConfig: { includedCategories: ['devtools.timeline'], excludedCategories: ['*'] } });
  await pause(seconds * 1000);
  const complete = new Promise(done => session.once('Tracing.tracingComplete', done));
  await session.send('Tracing.end');
  await complete;
  return events.filter(event => event.name === 'FireAnimationFrame' && event.tdur !== undefined).map(event => event.tdur / 1000).sort((a, b) => a - b);
}

before(async () => {
  await new Promise(done => server.listen(0, '127.0.0.1', done));
  browser = await chromium.launch({
    executablePath: process.env.CHROMIUM || onPath('chromium') || onPath('google-chrome'),
    chromiumSandbox: process.getuid?.() !== 0,  // it cannot start as root with its own protection
    args: [...SOFTWARE_GL, SILENT_AT_FIRST, ...QUIET],
  });
  await newPlayer();
});
beforeEach(() => { meddle = () => false; });
after(async () => {
  await browser?.close();
  server.close();
  server.closeAllConnections();
});

// ---- what they may rely on ----

test('the camp shows, and a download that broke off went on where it had stopped', async () => {
  const asked = [];
  meddle = (request, reply) => {
    if (request.url.startsWith('/first.') && asked.push(request.headers.range || 'all') === 1) cutShort(reply, 2e6, true);
  };
  await open();
  const seen = await shot('camp'), pictures = readdirSync(CAMP).filter(file => file.endsWith('.png'));
  const distances = await Promise.all(pictures.map(file => apart(seen, path.join(CAMP, file))));
  assert.ok(Math.min(...distances) < 20, `the window looks like none of the camp's pictures: ${distances.map(Math.round)}`);
  assert.match(await until('the pack is asked for again', () => asked[1]), /^bytes=\d{6,}-$/);
});

// By then only a part of its program is there.
test("the game's first picture comes before its rooms, and whatever a player does until then is no harm", async () => {
  await newPlayer();
  let opened = false, comes;
  const rooms = new Promise(done => { comes = done; });
  meddle = (request, reply) => request.url.startsWith('/rest.') && !!rooms.then(() => answer(SITE, request, reply));
  const camp = open(() => { opened = true; });
  await until('the game covers the page', () => opened && ask(`document.querySelector('#note')?.className === 'gone'`));
  for (const x of [200, 600, 1000]) {
    await page.mouse.move(x, x / 2);
    await page.mouse.click(x, 360);
  }
  for (const key of ['Escape', 'Enter', 'Tab', 'a']) await page.keyboard.press(key);
  for (const viewport of [{ width: 390, height: 844 }, SIZE]) {
    await page.setViewportSize(viewport);
    await pause(500);
  }
  assert.equal(await place('SettingsButton'), null);
  comes();
  await camp;
  assert.equal(await ask(`sessionStorage.getItem('trelvo-whole')`), null, 'it had to begin anew');
});

test('a press opens the menu, and what is chosen in the settings is there again after the page was closed', async () => {
  for (const value of ['false', 'true']) {  // the second press turns around what the first has left
    await open();
    for (const name of ['SettingsButton', 'MenuSettings', 'SettingsTab_gameplay', 'GameplayScreenShake', 'SettingsApply']) await press(name);
    await saved('screen_shake', value);
  }
});

test('what was copied elsewhere is pasted, and the browser gets the keys that are its own', async () => {
  await open();
  await player.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.evaluate(() => navigator.clipboard.writeText('Ranger of the North'));
  await press('SettingsButton');
  await press('MenuProfiles');
  await press('ProfileName');
  await page.evaluate(() => new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done))));  // letters are lost until the game has given the field the keys
  await page.keyboard.press('Control+V');
  await page.keyboard.type('!');
  await page.keyboard.press('Control+A');
  await page.keyboard.press('Control+C');
  await until('the words are in the field', () => page.evaluate(async () => await navigator.clipboard.readText() === 'Ranger of the North!'));

  await page.evaluate(() => {
    window.kept = [];
    addEventListener('keydown', event => { if (event.defaultPrevented) kept.push(event.key); });
  });
  for (const key of ['F5', 'F11', 'F12', 'Control+r', 'Control++', 'Control+-', 'Tab']) await page.keyboard.press(key);
  assert.deepEqual(await page.evaluate(() => kept), ['Tab']);
});

test('full screen is for the whole page, comes back with the first press after the page was loaded again, and goes when the player leaves it', async () => {
  await open();
  await press('SettingsButton');
  await press('MenuSettings');
  await press('SettingsTab_display');
  const row = await until('the choice shows', () => place('DisplayMode'));
  await page.mouse.click(row.x + row.width - 10, row.y + row.height / 2);
  await until('the page is full screen', covers);
  await press('SettingsApply');
  await saved('fullscreen', 'true');
  await open();
  assert.equal(await covers(), false);
  await press('SettingsButton');
  await until('the page is full screen again', covers);
  await page.evaluate(() => document.exitFullscreen());
  await saved('fullscreen', 'false');
});

test('the first stage opens, the hero hits the monsters, a frame of the fight takes no more than 4 ms, and nothing happens unseen', async () => {
  await open();
  await press('Dock_Play');
  await press('PlayStart');
  await press('MissionDeploy');
  await press('Next');
  await press('Confirm');
  const folded = await until('the fight begins', () => place('DamageMeter'));
  await until('a monster is hit', async () => (await place('DamageMeter'))?.height > folded.height + 20);
  const work = await workInFrames(5), median = work[work.length >> 1];
  await shot('fight');
  const hide = hidden => ask(`Object.defineProperty(document, 'hidden', { value: ${hidden}, configurable: true }); document.dispatchEvent(new Event('visibilitychange'))`);
  await hide(true);
  await pause(300);
  const left = await shot('left'), stands = async () => left.equals(await shot('left'));
  await pause(1000);
  assert.ok(await stands(), 'the fight went on behind another tab');
  await hide(false);
  await until('the fight goes on', async () => !await stands());
  let asks = 0;
  page.once('dialog', dialog => { asks++; dialog.dismiss(); });
  await page.close({ runBeforeUnload: true });
  await until('the browser asks before the fight is left', () => asks);
  assert.ok(work.length > 10, `only ${work.length} frames in 5 seconds`);
  assert.ok(median <= 4, `half of the frames take more than ${median} ms`);
});

test("a site that forbids the game's scripts is told so, and with the policy of the manual it plays", async () => {
  const manual = readFileSync('docs/working-here.md', 'utf8').match(/^ +(default-src .*)$/m)[1];
  let policy;
  meddle = (request, reply) => void reply.setHeader('content-security-policy', policy);
  for (const [left, words] of [["'unsafe-eval' ", '“wasm-eval”|“eval”|“blob”'], [' blob:', '“blob”'], ["script-src 'self' 'unsafe-inline'", 'does not let its scripts run']]) {
    policy = manual.replace(left, '');
    assert.notEqual(policy, manual);
    const visitor = await player.newPage();
    await visitor.goto(`http://127.0.0.1:${server.address().port}/`);
    await until(`without ${left} it says why it stands still`, () => visitor.locator('#note').innerText().then(said => new RegExp(words).test(said)));
    await visitor.close();
  }
  policy = manual;
  await open();
});

// Else a link to "?arguments=test" would lead into a game that keeps nothing.
test('on the public page nobody else decides how the game is started', async () => {
  const page = readFileSync(path.join(SITE, 'index.html'), 'utf8'), published = page.replace(/developer:\s*!0/, 'developer:!1');
  assert.notEqual(published, page);
  meddle = ({ url }, reply) => /^\/(\?|$)/.test(url) && !!reply.writeHead(200, { 'content-type': 'text/html' }).end(published);
  await open(() => {}, '?arguments=test');
  assert.deepEqual(await ask('JSON.stringify(Module.arguments)'), '[]');
});

test('a second tab waits, and goes on when the first is closed or its game has ended', async () => {
  await open();
  const first = page;
  page = await player.newPage();
  await page.goto(first.url());
  await until('it says why it waits', () => page.evaluate(() => document.querySelector('#note').innerText.includes('another tab')));
  await first.close();
  await until('the camp shows', () => place('SettingsButton'));

  const ended = page;
  await press('SettingsButton');
  await press('MenuQuit');
  await press('ConfirmQuit');
  await until('it says farewell', () => ended.evaluate(() => document.querySelector('#note').innerText.includes('See you soon')));
  page = null;
  await open();
  await ended.close();
});

test('without a network the game opens all the same', async () => {
  await open();
  await until('the browser has kept the page', () => page.evaluate(async () => !!await navigator.serviceWorker.ready));
  for (const answers of [reply => reply.destroy(), () => {}, reply => refuse(reply, 502)]) {  // or with a server that never answers, or is out of order
    meddle = (request, reply) => { answers(reply); return true; };
    await open();
  }
});

// The next version: one of its packs has another name.
function nextVersion(part = 'program') {
  const page = readFileSync(path.join(SITE, 'index.html'), 'utf8'), before = page.match(new RegExp(part + '\\.\\w+\\.pack'))[0];
  return { before, newer: `/${part}.newer.pack`, html: page.replace(before, part + '.newer.pack') };
}
const isPage = url => /^\/(\?|$)/.test(url), send = (reply, html) => !!reply.writeHead(200, { 'content-type': 'text/html' }).end(html);

test('after an update over a line that broke, the game opens without a network as it was before, again and again', async () => {
  for (const part of ['program', 'core']) {
    meddle = () => false;
    await newPlayer();
    await open();
    await until('the browser has kept the page', () => page.evaluate(async () => !!await caches.match('/')));
    const { newer, html } = nextVersion(part);
    meddle = ({ url }, reply) => { if (url === newer) cutShort(reply, 0); return isPage(url) ? send(reply, html) : url === newer; };
    await page.close();
    page = await player.newPage();
    await page.goto(`http://127.0.0.1:${server.address().port}/`);
    await until('the new version is on its way', () => page.evaluate(async name => (await (await caches.match('/?newer')).text()).includes(name), newer.slice(1)));
    meddle = (request, reply) => { reply.destroy(); return true; };
    for (let visit = 0; visit < 2; visit++) {
      await open();
      await pause(3000);  // by then the page knows that all it begins with is there
    }
  }
});

test('on a line that is always slow, too, the next version comes', async () => {
  await newPlayer();
  await open();
  await until('the browser has kept the page', () => page.evaluate(async () => !!await caches.match('/')));
  const { before, newer, html } = nextVersion();
  meddle = (request, reply) => {
    if (isPage(request.url)) return !!setTimeout(() => send(reply, html), 7000);
    if (request.url === newer) request.url = '/' + before;
  };
  await open();
  assert.ok(!(await page.content()).includes('program.newer.pack'));
  await until('it is there for the next visit', () => page.evaluate(async () => (await (await caches.match('/')).text()).includes('program.newer.pack')));
  await open();
  assert.ok((await page.content()).includes('program.newer.pack'));
});

test('what the browser has no room to save is told to the player, and kept once there is room', async () => {
  await newPlayer();
  const origin = `http://127.0.0.1:${server.address().port}`;
  let session;
  await open(async () => {
    session = await player.newCDPSession(page);
    await session.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1000 });
  });
  await until('a note says that nothing is saved', () => place('UnsavedWords'));
  await shot('not saved');
  await session.send('Storage.overrideQuotaForOrigin', { origin });
  await until('the note has gone', async () => !await place('UnsavedWords'));
});

test('what the browser has thrown away is saved again', async () => {
  await open();
  const kept = () => page.evaluate(() => new Promise(done => {
    const opening = indexedDB.open('trelvo');
    opening.onupgradeneeded = () => opening.transaction.abort();
    opening.onerror = () => done(0);
    opening.onsuccess = () => {
      const names = opening.result.transaction('files').objectStore('files').getAllKeys();
      names.onsuccess = () => { opening.result.close(); done(names.result.length); };
    };
  }));
  const before = await until('the game is saved', async () => await kept() > 1 && kept());
  await (await player.newCDPSession(page)).send('Storage.clearDataForOrigin', { origin: new URL(page.url()).origin, storageTypes: 'indexeddb' });
  await until('all of it is there again', async () => await kept() >= before);
});

test('on a phone the first tap brings the sound and full screen, a finger that a call takes away presses nothing, and Back is Escape', async () => {
  await newPlayer(PHONE);
  await open();
  const { x, y, width, height } = await place('SettingsButton'), session = await player.newCDPSession(page);
  const touch = async (...kinds) => {
    for (const type of kinds) await session.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchStart' ? [{ x: x + width / 2, y: y + height / 2 }] : [] });
    await pause(500);
  };
  const heard = () => ask('Module.SDL2.audioContext.state');
  assert.equal(await heard(), 'suspended');
  await touch('touchStart', 'touchCancel');
  assert.equal(await place('MenuSettings'), null);
  await ask('TrelvoWindow.cover(true)');  // as the game does that was left in full screen
  await touch('touchStart', 'touchEnd');
  await until('the page is full screen', covers);
  await until('the menu opens', () => place('MenuSettings'));
  await until('the game is heard', async () => await heard() === 'running');

  const game = await page.evaluateHandle(() => document), back = () => page.evaluate(() => history.back());  // as a swipe from the edge does
  for (const open of [false, true]) {
    await back();
    await until(open ? 'Back opens the menu' : 'Back closes the menu', async () => !!await place('MenuSettings') === open);
  }
  const onTop = selector => ask(`(() => {
    const card = document.querySelector('${selector}'), { x, y, width, height } = card.getBoundingClientRect();
    return card.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  })()`);
  await press('MenuProfiles');
  await press('ProfileName');
  await until('the card for texts shows, over the full screen', () => onTop('#trelvo-kb .card'));
  await back();
  await until('Back closes the card', async () => !await onTop('#trelvo-kb .card'));
  assert.ok(await place('ProfileName'));
  assert.ok(await game.evaluate(before => before === document), 'the page was left');

  await ask(`document.querySelector('canvas').getContext('webgl2').getExtension('WEBGL_lose_context').loseContext()`);
  await until('it says that the graphics are lost', () => onTop('#note'));
  await until('the browser shows its buttons again', async () => !await covers());
});

test('when the program breaks off, and when the line goes silent, the page says so and tries again', async () => {
  await newPlayer();
  let tries = 0;
  meddle = (request, reply) => {
    if (request.url.startsWith('/program.') && ++tries <= 2) cutShort(reply, 4e5, tries === 1);
  };
  const told = until('it says that nothing comes', () => page && page.evaluate(() => document.querySelector('#line')?.innerText.includes('interrupted')).catch(() => false));
  await Promise.all([open(), told]);
});

const toMission = async () => { for (const name of ['Dock_Play', 'PlayStart', 'MissionDeploy']) await press(name); };

test('whoever waits for a pack that never comes can go back', async () => {
  await newPlayer();
  meddle = (request, reply) => request.url.startsWith('/first.') && refuse(reply, 500);
  await open();
  await toMission();
  await press('ExtraBack');
  await until('the mission is there again', () => place('MissionDeploy'));
});

test('the cards that a player draws come before all that is under way, and until then there is a way back', async () => {
  await newPlayer();
  let comes = false;
  meddle = (request, reply) => {
    if (request.url.startsWith('/first.')) cutShort(reply, 1e6);  // it would take for ever
    return request.url.startsWith('/draw.') && !comes && refuse(reply, 500);
  };
  await open();
  await press('Dock_Gacha');
  await until('it says that the pictures are on their way', () => place('ComingWords'));
  await shot('pictures on their way');
  await press('GachaDraw1');
  await press('ExtraBack');
  await until('the page is there again', async () => await place('GachaDraw1') && !await place('ExtraBack'));
  comes = true;
  await press('GachaDraw1');
  await until('the cards are there', () => place('GachaOpenAll'));
});

test('after an update the page says so and loads the new version, while one plays and at its start', async () => {
  const NEWS = 'There is a new version of the game. Loading it…', PROGRAM = '/program.second.pack';
  const second = readFileSync(path.join(SITE, 'index.html'), 'utf8').replace(/program\.\w+\.pack/, PROGRAM.slice(1));
  let version = 1;
  meddle = ({ url }, reply) => {
    if (url === PROGRAM) version = 3;  // who has just got the second page comes too late, too
    if (url === '/' && version === 2) return !!reply.writeHead(200, { 'content-type': 'text/html' }).end(second);
    return (url === PROGRAM || (url.startsWith('/first.') && version < 3)) && refuse(reply, 404);
  };
  await newPlayer();
  await open();
  await toMission();
  version = 2;
  await ask(`dispatchEvent(new Event('online'))`);  // it tries again at once
  await until('the game says so', () => place(NEWS));
  await until('the page says so at its start', () => ask(`document.querySelector('#line')?.innerText === '${NEWS}'`));
  await until('the camp shows', () => place('SettingsButton'));
  await toMission();
  await until('the stage opens', () => place('Next'));
});

test('in a fight on a phone all that is pressed is as high as a fingertip', async () => {
  await newPlayer({ ...PHONE, deviceScaleFactor: 2 });  // a fingertip is not measured in the screen's own dots
  await open();
  for (const name of ['Dock_Play', 'PlayStart', 'MissionDeploy', 'Next', 'Confirm']) {
    const { x, y, width, height } = await until(name + ' can be pressed', () => place(name));
    await page.touchscreen.tap(x + width / 2, y + height / 2);
  }
  const low = [];
  for (const name of ['Skill0', 'HudReload', 'FieldUpgrade', 'RunItemSlot_0', 'HudOffer_0', 'HudReroll', 'PlayerSpeed', 'NavMenu', 'StatChoice0']) {
    const { height } = await until(name + ' shows', () => place(name));
    if (height < 39.9) low.push(`${name}: ${height.toFixed(1)}`);
  }
  await shot('fight on a phone');
  assert.deepEqual(low, []);
});

test('nothing was logged as an error', () => assert.deepEqual(errors, []));
