// Brings what the game consists of: its program and what it begins with, then packs of pictures and sounds while one plays
// already. They are kept in the browser in pieces, as they arrive, so a download that broke off goes on where it stopped, also
// after the page was closed. A pack is named after what it holds, so what was kept is good for ever. Those that `sleep` stay in the
// browser's storage, out of the page's memory, until the game wants something of them.
const PIECE = 2 << 20, SILENCE = 20, LONGEST_PAUSE = 30;  // bytes; seconds without a byte; seconds between two tries
const HUSH = 2;  // seconds without a byte, after which a player who wants to try again gets another line
const PIECES_FOR_SAVES = 10;  // that go when there is no more room: the player has more than one save to keep

let keeps = true;
const storage = window.caches ? caches.open('trelvo-packs').catch(() => null) : Promise.resolve(null);
const keyOf = (pack, from) => `${pack.name}?of=${pack.bytes.length}&from=${from}`;  // the same things may be packed anew

// Is it there now? Where there is no more room, the last of it is for the player's saves.
async function keepPiece(pack, from, bytes) {
  const store = await storage;
  if (!store || !keeps) return false;
  try {
    await store.put(keyOf(pack, from), new Response(bytes));
    return true;
  } catch (problem) {
    console.warn('A piece of a pack could not be kept: ' + problem);
    keeps = false;
    await remove(pieces => pieces.slice(-PIECES_FOR_SAVES));
    return false;
  }
}

// Those that `choose` takes out of all that are kept. Were there any? A storage in trouble may refuse even this: neither a pack
// nor a save stops for that.
async function remove(choose) {
  const store = await storage;
  if (!store) return false;
  try {
    const unwanted = choose(await store.keys());
    for (const piece of unwanted) await store.delete(piece);
    return unwanted.length > 0;
  } catch (problem) {
    console.warn('Pieces of packs could not be removed: ' + problem);
    return false;
  }
}
export const forget = unwanted => remove(pieces => pieces.filter(piece => unwanted(new URL(piece.url).pathname.split('/').pop())));

const resting = [], lines = new Set();
function wake() {
  for (const line of lines) if (performance.now() - line.heardAt > HUSH * 1000) line.giveUp();
  resting.splice(0).forEach(done => done());
}
// A moment, or less when the connection is back or the player wants to try again.
const rest = seconds => new Promise(done => { resting.push(done); setTimeout(done, seconds * 1000); });
addEventListener('online', wake);

// Should that not be enough: what is kept here goes, and nothing more comes until the page is loaded again. Was there anything?
export function makeRoom() {
  keeps = false;
  return remove(pieces => pieces);
}

// The server's page names all that its version begins with. One that names no pack at all comes from a server out of order.
async function isOutdated(signal) {
  const page = await (await fetch(location.pathname, { cache: 'no-store', signal })).text();
  return page.includes('.pack') && Object.values(FILES).flat().some(file => !page.includes(file.name));
}

// One pack on its way: its bytes from the beginning up to `loaded`. Up to `kept` the browser has them too.
class Pack {
  constructor({ name, bytes, sleeps = false }) {
    this.name = name;
    this.sleeps = sleeps;
    this.bytes = sleeps ? { length: bytes } : new Uint8Array(bytes);
    this.fresh = [];  // of one that sleeps: what is not kept yet
    this.loaded = this.kept = 0;
    this.wanted = false;  // it shall wake up
    this.near = false;  // it does, and lies in the storage as a whole
    this.error = '';
    this.state = 'waiting';  // or "outdated", "asleep" or "stored"
    this.hurries = false;  // the player has given up its line, and waits for the next
    this.rests = false;  // another comes first
    this.undivided = false;  // its server sends only whole files: what is broken off begins anew
    this.coming = null;  // while it is on its way: a promise
    this.breaker = new AbortController();
    this.moved = () => {};
    this.whole = null;  // as soon as it is on its way: a promise
  }

  // Until it is whole, or makes way.
  bring() {
    this.rests = false;
    this.coming ??= this.come().finally(() => { this.coming = null; });
    return Promise.race([this.coming, new Promise(done => { this.givesWay = done; })]);
  }

  async come() {
    if (!this.loaded && (this.wanted || !keeps || !await storage)) this.wakeUp();
    await this.readKept();
    this.near = false;
    for (let pause = 1; this.loaded < this.bytes.length && !this.rests; pause = Math.min(pause * 2, LONGEST_PAUSE)) {
      const before = this.loaded;
      try {
        await this.goOn();
      } catch (problem) {
        if (this.rests) return;
        if (this.loaded > before) pause = 1;
        this.error = String(problem.message || problem);
        if (!this.hurries) await rest(pause);
        this.hurries = false;
      }
    }
  }

  // What would be lost by that goes on beside the one that comes first.
  makeWay() {
    this.rests = true;
    if (this.undivided) return this.givesWay();
    this.breaker.abort();
    wake();
  }

  async readKept() {
    const store = await storage;
    try {
      for (let piece; store && (piece = await store.match(keyOf(this, this.loaded)));) {
        if (this.sleeps) this.count((await piece.blob()).size);
        else this.take(new Uint8Array(await piece.arrayBuffer()));
      }
    } catch (problem) {
      console.warn('A kept piece of a pack cannot be read, and is fetched again: ' + problem);
    }
    this.kept = this.loaded;
  }

  take(bytes) {
    const from = this.loaded;
    this.count(bytes.length);
    if (this.sleeps) this.fresh.push(bytes);
    else this.bytes.set(bytes, from);
    this.moved();
  }
  count(bytes) {
    if (!bytes || this.loaded + bytes > this.bytes.length) throw new Error(this.name + ' has another size');
    this.loaded += bytes;
    this.error = '';
    this.state = 'waiting';
  }

  async keep() {
    const from = this.kept;
    this.kept = this.loaded;
    if (from === this.loaded) return;
    const there = await keepPiece(this, from, this.sleeps ? new Blob(this.fresh.splice(0)) : this.bytes.slice(from, this.loaded));
    if (there || !this.sleeps) return;
    this.wakeUp();
    await this.readKept();
    throw new Error(this.name + ' cannot be kept');  // the rest comes over another line
  }

  // From now on its bytes are here: first those that were kept.
  wakeUp() {
    if (!this.sleeps) return;
    this.sleeps = false;
    this.bytes = new Uint8Array(this.bytes.length);
    this.fresh = [];
    this.loaded = this.kept = 0;
  }

  // From where it is up to its end, unless the connection breaks.
  async goOn() {
    const breaker = this.breaker = new AbortController();
    const line = { heardAt: 0, giveUp: () => { this.hurries = true; breaker.abort(); } };
    let clock = 0;
    const listen = () => {
      line.heardAt = performance.now();
      clearTimeout(clock);
      clock = setTimeout(() => breaker.abort(), SILENCE * 1000);
    };
    lines.add(line);
    try {
      listen();
      const cache = await storage ? 'no-store' : this.error ? 'reload' : 'default';  // over an open connection only the browser itself keeps it
      const answer = await fetch(this.name, { cache, signal: breaker.signal, headers: this.loaded ? { Range: `bytes=${this.loaded}-` } : {} });
      const page = (answer.headers.get('content-type') || '').startsWith('text/html');  // some servers send one in place of what they don't have
      if (!answer.ok || page) {
        this.state = await isOutdated(breaker.signal) ? 'outdated' : 'waiting';
        throw new Error(`${this.name}: ${answer.ok ? 'a page in its place' : answer.status}`);
      }
      this.undivided = answer.status !== 206 && answer.headers.get('accept-ranges') !== 'bytes';
      if (answer.status !== 206) {  // this server sends only whole files, or something else in their place
        const announced = !answer.headers.get('content-encoding') && answer.headers.get('content-length');
        if (announced && Number(announced) !== this.bytes.length) throw new Error(this.name + ' has another size');
        this.loaded = this.kept = 0;
        this.fresh = [];
      }
      for (const reader = answer.body.getReader(); ;) {
        const { done, value } = await reader.read();
        if (done) break;
        listen();
        this.take(value);
        if (this.loaded - this.kept >= PIECE) await this.keep();
      }
      if (this.loaded < this.bytes.length) throw new Error(this.name + ' broke off');
    } finally {
      clearTimeout(clock);
      lines.delete(line);
      breaker.abort();  // an answer that nobody reads to its end would keep a line busy, and a browser has few
      await this.keep();
    }
  }

  // All of it for one reader, who need not wait for the end. A server may begin anew meanwhile.
  stream() {
    let read = 0;
    return new ReadableStream({
      pull: async reader => {
        while (this.loaded <= read) await new Promise(done => { this.moved = done; });
        reader.enqueue(this.bytes.subarray(read, this.loaded));
        read = this.loaded;
        if (read === this.bytes.length) reader.close();
      },
    });
  }

  // Hands over its bytes, which then are no longer here.
  give() {
    const { bytes } = this;
    this.bytes = { length: this.loaded };
    this.state = 'stored';
    return bytes;
  }
}

let begun;
const folderOfGame = new Promise(done => { begun = done; });

// The page itself calls bring() and ahead(), before there is a game. The game calls start() and asks status() until every pack is
// "stored" or "asleep". It may start again: when the player does not want to wait for the next try, and when it could not read a pack, which
// is then fetched anew. With first() it says what the player waits for now; that also wakes a pack.
export const TrelvoExtra = {
  packs: {},
  waiting: [],
  // What the game cannot begin without: it comes at once, and is the page's.
  bring(file) {
    const pack = this.packs[file.name] = new Pack(file);
    pack.whole = pack.bring();
    return pack;
  },
  // What the game will ask for first.
  ahead(files) {
    for (const file of files) this.waiting.push(this.packs[file.name] = new Pack(file));
    this.bringAll();
  },
  async start(files, folder) {
    for (const file of files) {
      const known = this.packs[file.name];
      if (known && (known.whole || known.state !== 'stored')) continue;  // the first are the page's own
      if (known) await forget(name => name === file.name);
      this.waiting.push(this.packs[file.name] = new Pack(file));
    }
    wake();
    begun(folder);
    return this.bringAll();
  },
  // These come before all others, in this order, whatever is under way: that goes on later, from where it was.
  first(names) {
    const now = this.waiting[0], wanted = names.map(name => this.packs[name]).filter(pack => pack?.state === 'asleep' || this.waiting.includes(pack));
    for (const pack of wanted) {
      pack.wanted = true;
      if (pack.state === 'asleep') pack.state = 'waiting';
    }
    this.waiting = [...new Set([...wanted, ...this.waiting])];
    if (now && now !== this.waiting[0]) now.makeWay();
    this.bringAll();
  },
  async bringAll() {
    if (this.bringing) return;
    this.bringing = true;
    for (let pack; (pack = this.waiting[0]);) {
      await pack.bring();
      if (pack.loaded < pack.bytes.length || (pack.sleeps && pack.coming)) continue;
      if (pack.sleeps && pack.wanted) {
        pack.wakeUp();
        pack.near = true;
        continue;
      }
      this.waiting.splice(this.waiting.indexOf(pack), 1);
      if (pack.sleeps) {
        pack.state = 'asleep';
        continue;
      }
      const folder = await folderOfGame;
      FS.mkdirTree(folder);
      FS.writeFile(folder + pack.name, pack.give(), { canOwn: true });
    }
    this.bringing = false;
    await forget(name => !(name in this.packs));
  },
  status() {
    return JSON.stringify(Object.fromEntries(Object.entries(this.packs).map(
      ([name, { loaded, bytes, error, state, near }]) => [name, { loaded: near ? bytes.length : loaded, total: bytes.length, error, state }])));
  },
  // When a pack is outdated: loads the page anew, with the version that the server has now.
  renew() {
    navigator.serviceWorker?.controller?.postMessage(null);  // also where the line is slow this page is of no more use
    location.reload();
  },
};
