// The workers that unpack the game's pictures. The game asks once a frame what has become ready.
const WORKERS = 2;

export class Readers {
  constructor(program) {
    this.ready = [];
    this.workers = Array.from({ length: WORKERS }, () => {
      const worker = new Worker('reader.js');
      worker.postMessage({ program });
      worker.onmessage = ({ data }) => this.ready.push(data);
      return worker;
    });
  }

  ask(path, bytes, most) {
    const worker = this.workers.shift();  // in turn
    this.workers.push(worker);
    worker.postMessage({ path, bytes, most }, [bytes.buffer]);
  }

  next() { return this.taken = this.ready.shift(); }  // the game takes its pixels piece by piece
}
