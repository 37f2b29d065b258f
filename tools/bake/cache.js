// Baked files by content. blobs/ holds the bytes, named by a key; indexes/ remembers, for each version of a recipe,
// which files it makes and under which key each of them lies. Writes are atomic, so checkouts can share one cache.
'use strict';
const fs = require('fs');
const os = require('os');
const path = require('path');

// One for all checkouts of this user, beside ccache's.
const OF_USER = path.join(process.env.XDG_CACHE_HOME || path.join(os.homedir(), '.cache'), 'trelvo-bake');
const FOLDER = path.resolve(process.env.TRELVO_BAKE_CACHE || OF_USER);

const pause = () => new Promise((resolve) => setTimeout(resolve, 150 + Math.random() * 150));
const or = (otherwise, ask) => {
  try {
    return ask();
  } catch {
    return otherwise;
  }
};

const PATIENCE = 5 * 60_000; // a single picture or piece of music takes far less, on a busy machine too

const sizeOf = (file) => fs.statSync(file, { throwIfNoEntry: false })?.size || 0;

// A process by its number and the moment it began: numbers are given again, above all in containers. Where nobody collects
// them, dead ones keep theirs.
const signature = (pid) => {
  const facts = or('', () => fs.readFileSync(`/proc/${pid}/stat`, 'utf8')).split(') ').pop().split(' ');
  return `${pid} ${facts[0] === 'Z' ? 'dead' : facts[19]}`;
};
const ownerOf = (claim) => or('', () => fs.readlinkSync(claim));

class Cache {
  constructor(folder) {
    this.folder = folder;
    for (const part of ['blobs', 'indexes']) fs.mkdirSync(path.join(folder, part), { recursive: true });
  }

  // The one that all of the baker's processes share.
  static ofBaker() {
    return new Cache(FOLDER);
  }

  blob(key) {
    return path.join(this.folder, 'blobs', key);
  }
  // What a power cut left empty does not count.
  has(key) {
    return sizeOf(this.blob(key)) > 0;
  }
  read(key) {
    return fs.readFileSync(this.blob(key));
  }
  copy(key, target) {
    fs.copyFileSync(this.blob(key), target, fs.constants.COPYFILE_FICLONE);
  }
  keep(key, bytes) {
    this.write(this.blob(key), bytes);
  }

  index(hash) {
    return or(null, () => JSON.parse(fs.readFileSync(path.join(this.folder, 'indexes', hash), 'utf8')));
  }

  keepIndex(hash, index) {
    this.write(path.join(this.folder, 'indexes', hash), JSON.stringify(index));
  }

  // Makes what is missing, once: whichever process comes second waits for the first.
  async once(key, make) {
    while (!this.has(key)) {
      const claim = this.blob(key) + '.claim';
      if (!this.take(claim)) {
        await pause();
        continue;
      }
      try {
        this.keep(key, await make());
      } finally {
        this.release(claim);
      }
    }
  }

  // Claims what only one process may have. A claim is a link that leads to its owner's name, so it is there with the name
  // or not at all. That of a process that died does not count, nor that of one that hangs: nothing in `traces` is new.
  take(claim, traces = [claim]) {
    try {
      fs.symlinkSync(signature(process.pid), claim);
      return true;
    } catch (error) {
      if (error.code !== 'EEXIST') throw error; // such as a folder that we may not write to: waiting would not help
    }
    const owner = ownerOf(claim);
    const latest = () => Math.max(...traces.map((file) => or(0, () => fs.lstatSync(file).mtimeMs)));
    if (!owner || (owner === signature(owner.split(' ')[0]) && Date.now() - latest() < PATIENCE)) return false;
    // One at a time may take it away: the second would take away what the first has claimed since.
    const broom = `${claim}~`;
    if (!this.take(broom)) return false;
    if (ownerOf(claim) === owner) fs.rmSync(claim, { force: true });
    this.release(broom);
    return this.take(claim, traces);
  }

  release(claim) {
    if (ownerOf(claim) === signature(process.pid)) fs.rmSync(claim, { force: true });
  }

  // Waits until no other process bakes into this cache: what one has made, the next finds ready.
  async alone() {
    const lock = path.join(this.folder, 'lock');
    const traces = [lock, ...['blobs', 'sound'].map((part) => path.join(this.folder, part))];
    const began = Date.now();
    for (let told = ''; !this.take(lock, traces); await pause()) {
      const [other] = ownerOf(lock).split(' ');
      if (other && !told) console.log(`Waiting for another checkout that bakes: process ${(told = other)}`);
      if (process.stdout.isTTY) process.stdout.write(`  ${Math.floor((Date.now() - began) / 1000)} s\r`);
    }
    process.on('exit', () => this.release(lock));
  }

  write(file, bytes) {
    const half = `${file}.${process.pid}`;
    fs.writeFileSync(half, bytes);
    fs.renameSync(half, file);
  }
}

module.exports = { Cache, FOLDER, sizeOf };
