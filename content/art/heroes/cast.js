// The fifteen heroes: one entry each for face, hair, clothes and weapon. Outlines differ first, colours second.
'use strict';
const { line } = require('../kit');
const { solid, ball, pale, deep } = require('./solids');
const gear = require('./gear');

// Hair of our own, in head space: { back, front }.
const ponytail = (c) => ({ back: solid('M10 6C2 -6 -8 -8 -13 -1C-18 7 -12 16 -16 25C-9 24 -4 17 -4 9C-3 6 2 6 8 10Z', [pale(c, 0.3), deep(c, 0.4)], 1.2) + ball(4.4, 4.6, 2.6, '#e0475a', 0.6) });
const buns = (c) => ({ back: ball(4.2, 4, 6, [pale(c, 0.3), deep(c, 0.4)], 1.2) + ball(28, 4, 6, [pale(c, 0.3), deep(c, 0.4)], 1.2) + ribbons('#ff8a9a'), front: gear.band('M1.8 8.2Q5 9.6 8 7.4M24.4 7.4Q27.4 9.6 30.4 8.2', 1.5, '#ff8a9a', 0.3) });
const ribbons = (c) => solid('M0 7C-6 12 -5 19 -10 26C-7 25.6 -5.6 26.4 -4.6 28.6C-1 21 1 14 3.4 9Z', c, 0.8) + solid('M32.4 7C38 12 37 19 42 26C39 25.6 37.6 26.4 36.6 28.6C33 21 31.4 14 29 9Z', c, 0.8);
const spikes = (c) => ({ back: solid('M3 17C-4 15 -6 9 -5 5C-2 7 0 6.4 1 5C-2 0 0 -6 4 -8C4.6 -4.6 6.6 -3.6 8.4 -4.4C9 -9 13 -12.4 18 -12C16 -9 17.4 -7 19.6 -6.6C23 -10 29 -9.6 32 -6C28.6 -5 28.4 -2.6 29.4 -.8C33 -.4 36 3 36 7.4C33.6 5.6 31.4 7 31 9C33 12 32 16 29.4 18Z', [pale(c, 0.35), deep(c, 0.35)], 1.3) });
const pigtails = (c) => ({ back: solid('M5 24C-1 22 -6 25 -7 31C-8 37 -5 41 -7 46C-2 45 3 41 4 36C5 32 6 30 7 28Z', [pale(c, 0.3), deep(c, 0.35)], 1) + solid('M27.4 24C33.4 22 38.4 25 39.4 31C40.4 37 37.4 41 39.4 46C34.4 45 29.4 41 28.4 36C27.4 32 26.4 30 25.4 28Z', [pale(c, 0.2), deep(c, 0.4)], 1) + ball(1.4, 25.4, 2.4, '#ffd45c', 0.5) + ball(31, 25.4, 2.4, '#ffd45c', 0.5) });
const waves = (c) => ({ back: [[0, 14, 6], [-1.6, 21, 6.4], [1, 28, 6], [32, 14, 6], [34, 21, 6.4], [31, 28, 6]].map(([x, y, r]) => ball(x, y, r, [pale(c, 0.3), deep(c, 0.35)], 1.1)).join('') });

const CAST = {
  jane: { name: 'Jane', tone: 'medium-light', hair: { kind: 'long', colour: '#dd6433', brow: '#b14a2c' }, gear: () => [gear.goggles()], outfit: 'jacket', weapon: 'blaster',
    coat: '#f4714e', coatDark: '#a9304f', pants: '#5f79b8', boots: '#b5674a', glove: '#8a5648', neck: 'scarf', neckColour: '#ffc452' },
  kenny: { name: 'Kenny', tone: 'medium-dark', skull: 'square', hair: { kind: 'short', colour: '#3a2a3e' }, gear: () => [gear.phones('#7a5cf0', '#39d0d8')], outfit: 'vest', weapon: 'rail', mouth: 'grin',
    coat: '#7a5cf0', shirt: '#ffe9d0', pants: '#4a4a80', boots: '#f2efff', trim: '#39d0d8', glove: '#39a8b8', sleeve: '#ffe9d0', neck: 'collar', neckColour: '#39d0d8' },
  max: { name: 'Max', tone: 'medium-light', skull: 'square', hair: { kind: 'short', colour: '#8a5434' }, beard: 'moustache', gear: () => [gear.cowboy('#b87748', '#7a3f3a')], outfit: 'poncho', weapon: 'shotgun', browTilt: 6,
    coat: '#4f9a8a', shirt: '#f6dcb4', pants: '#7a5a4a', boots: '#8a4f38', trim: '#ffc452', glove: '#a8694c', neck: 'scarf', neckColour: '#e0504a' },
  charlotte: { name: 'Charlotte', tone: 'light', hair: { kind: 'side', colour: '#3c3560', own: ponytail }, gear: () => [gear.headband('#e0475a', ['#f4f2ff', '#8a86ae'])], outfit: 'vest', weapon: 'kunai', mouth: 'firm', browTilt: 8, lashes: 1, iris: ['#3a1238', '#c8406a'],
    coat: '#43386e', shirt: '#6a5a9c', pants: '#3a3160', boots: '#e0475a', trim: '#ffe9d0', glove: '#e0475a', neck: 'scarf', neckColour: '#e0475a' },
  marry: { name: 'Marry', tone: 'medium', hair: { kind: 'swept', colour: '#5a2f2a' }, gear: () => [gear.hardHat('#ffc23d')], outfit: 'overalls', weapon: 'slugger', mouth: 'grin',
    coat: '#4f74b0', shirt: '#ff9a4e', pants: '#4f74b0', boots: '#7a4a3a', glove: '#ffc23d', sleeve: '#ff9a4e', neck: 'collar', neckColour: '#ff9a4e' },
  emily: { name: 'Emily', tone: 'light', hair: { kind: 'long', colour: '#f2c45c', brow: '#c98a3a' }, gear: () => [gear.beret('#f6f4ff', '#3fbf7f')], outfit: 'coat', weapon: 'medigun', iris: ['#143a3c', '#2fae7f'], lashes: 1,
    coat: '#f6f2ff', shirt: '#5cc99a', pants: '#5a86a8', boots: '#f6f2ff', trim: '#5cc99a', glove: '#5cc99a', badge: '#3fbf7f', pack: '#5cc99a', neck: 'collar', neckColour: '#5cc99a' },
  john: { name: 'John', tone: 'medium', skull: 'square', hair: { kind: 'short', colour: '#4a3a34' }, gear: () => [gear.aviators(), gear.officer('#5f8060', '#ffd45c')], outfit: 'coat', weapon: 'drum', mouth: 'firm', cheeks: 0.2,
    coat: '#6a8a5f', shirt: '#d9c394', pants: '#7a6a4e', boots: '#5a4038', trim: '#d9b25c', glove: '#4a4038', badge: '#ffd45c', neck: 'collar', neckColour: '#d9c394', shoulders: '#ffd45c' },
  lucas: { name: 'Lucas', tone: 'light', hair: { kind: 'mop', colour: '#c98a4a' }, gear: () => [gear.feather('#4f9a4f', '#ff6a5c')], outfit: 'vest', weapon: 'bow', iris: ['#1c3a24', '#5fae4a'],
    coat: '#a8694c', shirt: '#6fb85c', pants: '#8a6a4a', boots: '#7a4a34', trim: '#ffe0a0', glove: '#8a5440', sleeve: '#6fb85c', pack: '#8a5440', neck: 'collar', neckColour: '#4f9a4f' },
  saki: { name: 'Saki', tone: 'light', hair: { kind: 'long', colour: '#b58cf0', brow: '#7a52b8' }, gear: () => [gear.witch('#5a3fa0', '#ffb84a')], outfit: 'robe', weapon: 'wand', iris: ['#2a1254', '#9b5cff'], lashes: 1,
    coat: '#6f4fc0', shirt: '#fff0dc', pants: '#4a3680', boots: '#4a3680', trim: '#ffb84a', glove: '#f7cdb0', sleeve: '#6f4fc0', neck: 'collar', neckColour: '#ffb84a', cape: '#4a3680' },
  rose: { name: 'Rose', tone: 'medium-light', hair: { kind: 'swept', colour: '#e87a9a', brow: '#b84a70', own: waves }, gear: () => [gear.sunHat('#ffe3a0', '#6fbf7a', '#ff5c7c')], outfit: 'dress', weapon: 'watering', iris: ['#3a1230', '#d0507c'], lashes: 1,
    coat: '#6fbf7a', shirt: '#fff0dc', pants: '#ffe3d0', boots: '#b5674a', trim: '#fff4e0', glove: '#ffb84a', sleeve: '#fff4e0', neck: 'collar', neckColour: '#ff8aa4' },
  evelyn: { name: 'Evelyn', tone: 'medium-light', hair: { kind: 'bun', colour: '#4a4468', brow: '#3a3458' }, gear: () => [gear.roundGlasses()], outfit: 'coat', weapon: 'syringe', mouth: 'calm', iris: ['#1c3a1c', '#6fbf3a'], lashes: 1,
    coat: '#e8f4ec', shirt: '#9a6ad0', pants: '#5a4a80', boots: '#5a4a80', trim: '#9fe85c', glove: '#9a6ad0', tank: '#8fe04a', neck: 'collar', neckColour: '#9a6ad0' },
  steve: { name: 'Steve', tone: 'medium-light', skull: 'square', hair: { kind: 'none', colour: '#e0803a', brow: '#b85a2a' }, beard: 'full', gear: () => [gear.horned('#a9a6cc')], outfit: 'vest', weapon: 'rocket', mouth: 'none', browTilt: 4,
    coat: '#a85a3a', shirt: '#f0d9b0', pants: '#5f6f9a', boots: '#7a4a34', trim: '#f0d9b0', glove: '#7a4a34', sleeve: '#f0d9b0', neck: 'none' },
  joy: { name: 'Joy', tone: 'light', hair: { kind: 'side', colour: '#a8623e', own: pigtails }, gear: () => [gear.bunny('#ff9ac0', '#fff0f4')], outfit: 'jacket', weapon: 'golden', mouth: 'smile', iris: ['#3a1a2a', '#e0607a'], lashes: 1, cheeks: 0.6,
    coat: '#ff9ac0', pants: '#fff0e4', boots: '#ffc23d', glove: '#ffd45c', trim2: '#ffd45c', neck: 'collar', neckColour: '#fff0f4' },
  lin: { name: 'Lyn', tone: 'light', hair: { kind: 'side', colour: '#3a5a78', own: buns }, gear: () => [], outfit: 'robe', weapon: 'fan', mouth: 'calm', iris: ['#12304a', '#4fb0d8'], lashes: 1,
    coat: '#eafcff', shirt: '#ff8a9a', pants: '#7fc0d0', boots: '#ff8a9a', trim: '#6fd0dc', glove: '#f7cdb0', sleeve: '#eafcff', neck: 'collar', neckColour: '#6fd0dc' },
  noah: { name: 'Noah', tone: 'medium', hair: { kind: 'mop', colour: '#3aa0d8', own: spikes }, gear: () => [gear.diver()], outfit: 'vest', weapon: 'soaker', mouth: 'grin', iris: ['#12284a', '#3a8ad8'],
    coat: '#ff7a3a', shirt: '#2f6fa8', pants: '#24588a', boots: '#ffd45c', trim: '#ffffff', glove: '#24588a', sleeve: '#2f6fa8', neck: 'none' },
};

module.exports = { CAST, line };
