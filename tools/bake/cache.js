// Baked files by content. blobs/ holds the bytes, named by a key; indexes/ remembers, for each version of a recipe,
// which files it makes and under which key each of them lies. Writes are atomic, so checkouts can share one cache.
'use strict';
const fs = require('fs');
const path = require('path');

class Cache {
  constructor(folder) {
    this.folder = folder;
    for (const part of ['blobs', 'indexes']) fs.mkdirSync(path.join(folder, part), { recursive: true });
  }

  // The one that all of the baker's processes share.
  static ofBaker() {
    return new Cache(process.env.TRELVO_BAKE_CACHE || path.resolve(__dirname, '../../.cache/bake'));
  }

  blob(key) { return path.join(this.folder, 'blobs', key); }
  has(key) { return fs.existsSync(this.blob(key)); }
  read(key) { return fs.readFileSync(this.blob(key)); }
  copy(key, target) { fs.copyFileSync(this.blob(key), target, fs.constants.COPYFILE_FICLONE); }
  keep(key, bytes) { this.write(this.blob(key), bytes); }

  index(hash) {
    try { return JSON.parse(fs.readFileSync(path.join(this.folder, 'indexes', hash), 'utf8')); } catch { return null; }
  }

  keepIndex(hash, index) { this.write(path.join(this.folder, 'indexes', hash), JSON.stringify(index)); }

  // Waits until no other process bakes into this cache: what one has made, the next finds ready.
  async alone() {
    const lock = path.join(this.folder, 'lock');
    for (;;) {
      try {
        fs.writeFileSync(lock, String(process.pid), { flag: 'wx' });
        process.on('exit', () => fs.rmSync(lock, { force: true }));
        return;
      } catch {
        const owner = Number(fs.readFileSync(lock, { encoding: 'utf8', flag: 'a+' }));
        const living = owner && (() => { try { process.kill(owner, 0); return true; } catch { return false; } })();
        if (owner && !living) fs.rmSync(lock, { force: true });
        else await new Promise((resolve) => setTimeout(resolve, 200 + Math.random() * 200));
      }
    }
  }

  write(file, bytes) {
    const half = `${file}.${process.pid}`;
    fs.writeFileSync(half, bytes);
    fs.renameSync(half, file);
  }
}

module.exports = { Cache };
