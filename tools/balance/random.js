// A small repeatable source of random numbers, so that every report is the same for the same data.
'use strict';

class Random {
  constructor(seed) {
    this.state = seed >>> 0;
  }
  next() {
    this.state = (this.state + 0x6d2b79f5) >>> 0;
    let t = this.state;
    t = Math.imul(t ^ (t >>> 15), t | 1);
    t ^= t + Math.imul(t ^ (t >>> 7), t | 61);
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  }
  between(low, high) {
    return low + (high - low) * this.next();
  }
  whole(low, high) {
    return Math.floor(this.between(low, high + 1));
  }
  pick(list) {
    return list[this.whole(0, list.length - 1)];
  }
  weighted(weights) {
    let roll = this.next() * Object.values(weights).reduce((a, b) => a + b, 0);
    for (const key in weights) if ((roll -= weights[key]) <= 0) return key;
    return Object.keys(weights)[0];
  }
  some(list, count) {
    const copy = [...list];
    for (let i = copy.length - 1; i > 0; i--) {
      const j = this.whole(0, i);
      [copy[i], copy[j]] = [copy[j], copy[i]];
    }
    return copy.slice(0, count);
  }
}

module.exports = { Random };
