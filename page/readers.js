// The workers that unpack the game's pictures. The game asks once a frame what has become ready, and for every picture it gets an
// answer: a worker that a picture was too much for is replaced, and another takes what it owes. They take as much memory as a
// small game each, and what one has taken it never gives back. So they end when there is nothing to do, and after a large picture.
const WORKERS = 2, TRIES = 2, LONGEST_PAUSE = 8;  // tries: of a picture that ends its worker; seconds until the next worker begins
const IDLE = 20, LARGE = 8 << 20;  // seconds; bytes of pixels

// What a worker runs: the game's own program once more, of which only one function is called. It is handed over as text, and nothing
// around it is there.
function unpackBeside() {
  let ready;

  function begin({ program, code }) {
    return new Promise((done, fail) => {
      self.Module = {
        noInitialRun: true,
        onRuntimeInitialized: done,
        instantiateWasm(imports, receive) {
          const placeholder = new Proxy({}, { get: () => () => {} });  // what it lacks has nothing to do with pictures
          WebAssembly.instantiate(program, { ...imports, placeholder }).then(receive, fail);
          return {};
        },
      };
      importScripts(code);
    });
  }

  function unpack({ path, bytes, most }) {
    const from = _malloc(bytes.length), size = _malloc(8);
    HEAPU8.set(bytes, from);
    const pixels = _unpack_picture(from, bytes.length, most, size);
    const width = HEAP32[size >> 2], height = HEAP32[(size >> 2) + 1];
    _free(from);
    _free(size);
    return { path, width, height, pixels: pixels ? HEAPU8.slice(pixels, pixels + width * height * 4) : new Uint8Array() };
  }

  onmessage = async ({ data }) => {
    let unpacking = false;
    try {
      if (data.program) ready = begin(data);
      await ready;
      if (data.program) return;
      unpacking = true;
      const picture = unpack(data);
      postMessage(picture, [picture.pixels.buffer]);
    } catch (problem) {
      postMessage({ problem: String(problem), unpacking });  // this one is of no more use
    }
  };
}

export class Readers {
  constructor(program, code) {
    this.program = program;
    this.code = code;
    this.source = URL.createObjectURL(new Blob([`(${unpackBeside})()`], { type: 'text/javascript' }));
    this.ready = [];
    this.workers = [];
    this.line = [];  // pictures that wait for a worker
    this.pause = 0;
    this.coming = 0;  // workers, after their pause
    this.beginAll();
  }

  beginAll() { while (this.workers.length + this.coming < WORKERS) this.begin(); }
  begin() {
    const worker = new Worker(this.source);
    worker.owes = [];  // pictures, in the order in which it answers
    worker.onmessage = ({ data }) => {
      if (data.problem) return this.replace(worker, data);
      this.pause = 0;
      worker.owes.shift();
      this.ready.push(data);
      if (data.pixels.length > LARGE) this.change(worker);
    };
    worker.onerror = ({ message }) => this.replace(worker, { problem: message });
    worker.postMessage({ program: this.program, code: this.code });
    this.workers.push(worker);
    this.line.splice(0).forEach(picture => this.give(picture));
  }

  // Another takes what it owes.
  change(worker) {
    this.end(worker);
    this.begin();
    worker.owes.forEach(picture => this.give(picture));
  }
  end(worker) {
    this.workers = this.workers.filter(other => other !== worker);
    worker.terminate();
  }

  replace(worker, { problem, unpacking }) {
    if (!this.workers.includes(worker)) return;
    console.warn('A worker for pictures has ended: ' + problem);
    this.end(worker);
    if (unpacking && --worker.owes[0].tries === 0) this.ready.push({ path: worker.owes.shift().path, width: 0, height: 0 });  // it is damaged
    worker.owes.forEach(picture => this.give(picture));
    this.coming++;
    setTimeout(() => { this.coming--; this.begin(); }, this.pause * 1000);
    this.pause = Math.min(LONGEST_PAUSE, 2 * this.pause || 1);
  }

  endAll() {
    if (this.workers.some(worker => worker.owes.length)) return this.endLater();
    this.workers.splice(0).forEach(worker => worker.terminate());
  }
  endLater() {
    clearTimeout(this.rest);
    this.rest = setTimeout(() => this.endAll(), IDLE * 1000);
  }

  give(picture) {
    const worker = this.workers.shift();
    if (!worker) return void this.line.push(picture);
    this.workers.push(worker);  // in turn
    worker.owes.push(picture);
    worker.postMessage(picture);
  }

  ask(path, bytes, most) {
    this.beginAll();
    this.endLater();
    this.give({ path, bytes, most, tries: TRIES });
  }
  next() { return this.taken = this.ready.shift(); }  // the game takes its pixels piece by piece
}
