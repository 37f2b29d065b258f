// Baked files by content. blobs/ holds the bytes, named by a key; indexes/ remembers, for each version of a recipe,
// which files it makes and under which key each of them lies. Writes are atomic, so checkouts can share one cache.
'use strict';
const fs = require('fs');
const path = require('path');

const pause = () => new Promise((resolve) => setTimeout(resolve, 150 + Math.random() * 150));
const lives = (pid) => {
  try {
    process.kill(pid, 0);
    return true;
  } catch {
    return false;
  }
};
const readOr = (file, otherwise) => {
  try {
    return fs.readFileSync(file, 'utf8');
  } catch {
    return otherwise;
  }
};

class Cache {
  constructor(folder) {
    this.folder = folder;
    for (const part of ['blobs', 'indexes']) fs.mkdirSync(path.join(folder, part), { recursive: true });
  }

  // The one that all of the baker's processes share.
  static ofBaker() {
    return new Cache(process.env.TRELVO_BAKE_CACHE || path.resolve(__dirname, '../../.cache/bake'));
  }

  blob(key) {
    return path.join(this.folder, 'blobs', key);
  }
  has(key) {
    return fs.existsSync(this.blob(key));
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
    try {
      return JSON.parse(fs.readFileSync(path.join(this.folder, 'indexes', hash), 'utf8'));
    } catch {
      return null;
    }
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
        fs.rmSync(claim, { force: true });
      }
    }
  }

  // Puts our name on a file that only one process may have; the name of a dead process does not count.
  take(claim) {
    try {
      fs.writeFileSync(claim, String(process.pid), { flag: 'wx' });
      return true;
    } catch {
      const owner = Number(readOr(claim, ''));
      if (owner && !lives(owner)) fs.rmSync(claim, { force: true });
      return false;
    }
  }

  // Waits until no other process bakes into this cache: what one has made, the next finds ready.
  async alone() {
    const lock = path.join(this.folder, 'lock');
    while (!this.take(lock)) await pause();
    process.on('exit', () => fs.rmSync(lock, { force: true }));
  }

  write(file, bytes) {
    const half = `${file}.${process.pid}`;
    fs.writeFileSync(half, bytes);
    fs.renameSync(half, file);
  }
}

module.exports = { Cache };
