// The workers that unpack the game's pictures. The game asks once a frame what has become ready, and for every picture it gets an
// answer: a worker whose program did not arrive, or that a picture was too much for, is replaced, and another takes what it owes.
const WORKERS = 2, TRIES = 2, LONGEST_PAUSE = 8;  // tries: of a picture that ends its worker; seconds until the next worker begins

export class Readers {
  constructor(program) {
    this.program = program;
    this.ready = [];
    this.workers = [];
    this.line = [];  // pictures that wait for a worker
    this.pause = 0;
    for (let i = 0; i < WORKERS; i++) this.begin();
  }

  begin() {
    const worker = new Worker('reader.js');
    worker.owes = [];  // pictures, in the order in which it answers
    worker.onmessage = ({ data }) => {
      if (data.problem) return this.replace(worker, data);
      this.pause = 0;
      worker.owes.shift();
      this.ready.push(data);
    };
    worker.onerror = ({ message }) => this.replace(worker, { problem: message });
    worker.postMessage({ program: this.program });
    this.workers.push(worker);
    this.line.splice(0).forEach(picture => this.give(picture));
  }

  replace(worker, { problem, unpacking }) {
    if (!this.workers.includes(worker)) return;
    console.warn('A worker for pictures has ended: ' + problem);
    this.workers = this.workers.filter(other => other !== worker);
    worker.terminate();
    if (unpacking && --worker.owes[0].tries === 0) this.ready.push({ path: worker.owes.shift().path, width: 0, height: 0 });  // it is damaged
    worker.owes.forEach(picture => this.give(picture));
    setTimeout(() => this.begin(), this.pause * 1000);
    this.pause = Math.min(LONGEST_PAUSE, 2 * this.pause || 1);
  }

  give(picture) {
    const worker = this.workers.shift();
    if (!worker) return void this.line.push(picture);
    this.workers.push(worker);  // in turn
    worker.owes.push(picture);
    worker.postMessage(picture);
  }

  ask(path, bytes, most) { this.give({ path, bytes, most, tries: TRIES }); }
  next() { return this.taken = this.ready.shift(); }  // the game takes its pixels piece by piece
}
