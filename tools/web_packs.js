// Packs the content for the web build: a small pack that comes before the first picture, and the parts that are fetched
// behind the loading screen or while one plays already (web_extra.json lists them). Pictures and sounds are written anew,
// smaller, under the names that the game knows: it looks at what a file holds, not at what it is called.
//   node tools/web_packs.js FOLDER [PART…]     only these of the fetched parts; the others never come, as on a very slow line
'use strict';
const fs = require('fs'), path = require('path'), { execFileSync } = require('child_process');
const { createHash } = require('crypto');
const sharp = require('sharp');
const { LOGO, nameOf, packProgram, packTight, tell, writePage } = require('./web_page.js');

const [site, ...only] = process.argv.slice(2), STAGED = 'build/web-packs', AT_ONCE = 3, AHEAD = 4;  // parts that come before the game asks for any
if (!site || site.startsWith('-')) {
  console.error('node tools/web_packs.js FOLDER [PART…]');
  process.exit(2);
}
const PACKED_ALREADY = '.png:.jpg:.webp:.ogg:.wav';  // not worth packing a second time

// The web build shows heroes by their lighter frames wherever there are some.
const shownLighter = name => name.startsWith('assets/heroes/') && fs.existsSync(path.join('build/package', name.replace('/heroes/', '/heroes_lite/')));
const SOURCES = [['build/documents', name => name.startsWith('data/')], ['content', name => !/^(art|heroes|sound)\/|\.(bak|tmp|md)$/.test(name)],
                 ['build/package', name => !shownLighter(name) && name !== 'data/pictures.json']];

// A stage: its monsters, their voices, its ground; then what nobody waits for the first time, the call of the boss who comes minutes later.
// A hero: all that bears their name. Nobody ever waits for music: each piece is a part, and begins when it is there.
const document = name => JSON.parse(fs.readFileSync(`content/data/${name}.json`, 'utf8')), casts = document('monster_sets');
const ofStage = ({ id, map_id: map }) => {
  const monsters = [...casts[id].normal, casts[id].boss].map(({ id }) => id).join('|');
  return [new RegExp(`^assets/((audio/)?monsters/(${monsters})[._](?!spawn)|published_maps/${map}/)`), new RegExp(`^assets/audio/monsters/${casts[id].boss.id}_spawn`)];
};
const CAMP_MUSIC = 'music_lobby', musicOf = ({ id }) => `music_${id.replace('_0', '')}`;
const [FIRST_STAGE, ...stages] = document('core/stages').stages, FIRST_HERO = 'jane';
const heroes = fs.readdirSync('content/heroes').filter(name => !name.includes('.') && name !== FIRST_HERO);

// Every file goes to the first part that it fits. "core" is the game's own pack, the others are fetched. A new player waits for
// "base" and for the camp at this time of the day before they see it, for "field" and "first" before the first stage and for "draw"
// before the first cards; the rest comes while they play, and each further fight waits for its stage and its hero. So these hold
// nothing that others could wait for.
// The game may ask for any of them before all others, so "draw" holds all that it fits: also what comes with "first".
const TIMES = fs.readdirSync('build/package/assets/art_v0827').map(file => path.parse(file).name);
const PARTS = {
  core: [/^(data|assets\/fonts(?!\/(Emoji|Symbols)))\//, /^credits/],
  ...Object.fromEntries(TIMES.map(time => [time, [new RegExp(`^assets/art_v0827/${time}\\.`)]])),
  base: [/^assets\/.*\.json$/, /^assets\/heroes\/(jane(?!\/(mood|beaten|portrait_(?!blink)))|v0842\/jane)/, /^assets\/audio\/(click|ui_|v0748\/ui_refused)/,
         /^assets\/ui\/(?!achievements|altar|corners|forge|guild|loading|logo|play_cards|shop|skills|talent|v0827\/frame(?!_common)|v086|victory|worldboss)/],
  posters: [/^assets\/ui\/loading\/(heroes|stage_01)/],  // seen while the first stage is on its way
  field: [ofStage(FIRST_STAGE)[0]],  // comes before "first", so that its pictures are unpacked meanwhile
  first: [/^assets\/ui\/(play_cards|victory)/, /^assets\/ui_bg\/(stages\/(stage_01|.*_1_s\.|boss_stage_01)|portrait_05)/,
          /^assets\/(fx|items\/(gear|materials|run)|soft_diorama_v1\/heroes\/jane|ui\/(guild_v1014|skills\/jane))/, /^assets\/gems\/v080\/attribute/,
          /^assets\/heroes(_lite)?\/(jane|auras\/aura)/, /^assets\/audio\/(jane_|v0748\/.*wav|(?!gacha|garden|gem|pack)[^/]*$)/,
          /^assets\/vfx\/(grenade_v6\/|v0846\/|[^/]*$)/, /^assets\/cards\/fit_v082\/w(120|208)\/.*(_common|jane_uncommon)\./],
  draw: [/^assets\/(gacha|vfx\/gacha\/(?!cutscene)|cards\/fit_v082\/w208)\//, /^assets\/gems\/v080\/card_back/, /^assets\/ui_bg\/gacha/, /^assets\/audio\/(gacha|pack)/,
         /^assets\/heroes\/(v0842\/)?(saki|marry)(_closed|\/full|\/cheer)\./],
  shared: [/^assets\/(heroes\/auras|items\/perks|soft_diorama_v1|ui\/(loading|logo|skills))\//, /^assets\/audio\/[^/]*$/],  // what any fight may show later on
  cards: [/^assets\/cards\/(fit_v082\/w[2-4]|display_|monsters\/)/],  // the large ones
  gacha: [/^assets\/(vfx\/gacha|gacha|cards\/reveal)\//],
  raid: [/^assets\/((maps|monsters)\/worldboss\/|audio\/monsters\/(gate|void))/],
  ...Object.fromEntries([CAMP_MUSIC, ...[FIRST_STAGE, ...stages].map(musicOf)].map(part => [part, [new RegExp(`^assets/audio/v0753/${part.replace('music_', '')}\\.`)]])),
  rooms: [/^assets\/(?!heroes|monsters|vfx|audio|published_maps)/, /^assets\/heroes\/v0842\//, ofStage(FIRST_STAGE)[1], /^assets\/audio\/(v0748|v089|sfx_v1010)/],
  ...Object.fromEntries(heroes.map(name => [name, [new RegExp(`^assets/(heroes|heroes_lite|vfx|audio)/${name}[/_.]`)]])),
  ...Object.fromEntries(stages.map(stage => [stage.id, ofStage(stage)])),
  fight: [/./],  // what many of them share
};
const FETCHED = ['base', 'posters', 'field', 'first', 'shared', 'draw', CAMP_MUSIC, musicOf(FIRST_STAGE), ...TIMES, 'rooms', 'gacha', 'fight', ...heroes, ...stages.flatMap(stage => [stage.id, musicOf(stage)]),
                 'raid', 'cards']  // in this order
  .filter(part => !only.length || only.includes(part));
// These stay in the browser's storage, out of the page's memory, until somebody wants to see or hear something of them.
const SLEEP = ['cards', 'raid', ...heroes, ...stages.flatMap(stage => [stage.id, musicOf(stage)])];
const fits = (part, name) => PARTS[part].some(pattern => pattern.test(name)), partOf = name => Object.keys(PARTS).find(part => fits(part, name));
const holds = (part, name) => partOf(name) === part || (part === 'draw' && fits(part, name));

function* filesIn(folder, below = '') {
  for (const entry of fs.readdirSync(path.join(folder, below), { withFileTypes: true })) {
    const name = path.posix.join(below, entry.name);
    if (entry.isDirectory()) yield* filesIn(folder, name);
    else yield name;
  }
}

const isWebp = bytes => bytes.subarray(8, 12).toString('latin1') === 'WEBP';

async function smaller(file, bytes) {
  if (isWebp(bytes)) return bytes;  // written a second time, it would only get worse
  if (/\.(png|jpg)$/.test(file)) return sharp(bytes).webp({ quality: 88, alphaQuality: 95, smartSubsample: true }).toBuffer();
  if (/\.wav$/.test(file)) return execFileSync('oggenc', ['-Q', '-q', '4', '-o', '-', file], { maxBuffer: 1e8 });
  return bytes;
}

async function stage([folder, name]) {
  const from = path.join(folder, name), to = path.join(STAGED, name);
  if (fs.existsSync(to) && fs.statSync(to).mtimeMs >= fs.statSync(from).mtimeMs) return;
  const bytes = fs.readFileSync(from), other = await smaller(from, bytes);
  fs.mkdirSync(path.dirname(to), { recursive: true });
  fs.writeFileSync(to, other.length < bytes.length ? other : bytes);
}

function pack(file, names, tightly = '-8') {
  fs.rmSync(file, { force: true });
  execFileSync('zip', ['-q', '-X', tightly, '-n', PACKED_ALREADY, path.resolve(file), '-@'], { cwd: STAGED, input: names.sort().join('\n') });
}

// Named after what it holds: browsers may keep it for ever.
function packPart(part, names) {
  const hash = createHash('sha256');
  for (const name of names.sort()) hash.update(name).update(fs.readFileSync(path.join(STAGED, name)));
  const file = nameOf(part, hash);
  pack(path.join(site, file), names);
  return { part, file, bytes: tell(site, file), ...SLEEP.includes(part) && { sleeps: true } };
}

// The page unpacks what comes before the first picture as a whole, so nothing in it is packed by itself.
function packCore(names) {
  const loose = 'build/web-core.zip';
  pack(loose, names, '-0');
  return packTight(site, 'core', loose);
}

async function forEach(list, work) {
  const waiting = [...list];
  await Promise.all(Array.from({ length: AT_ONCE }, async () => { while (waiting.length) await work(waiting.pop()); }));
}

// The game knows of every file that is on its way, and how large its picture is: pages keep its place free, and ask for its part.
async function describe(all) {
  const files = {};
  await forEach(all, async ([folder, name]) => {
    if (!/\.(png|jpg|webp)$/.test(name)) return files[name] = [];
    const { width, height } = await sharp(path.join(folder, name)).metadata();
    files[name] = [width, height, holds('draw', name) ? 'draw' : partOf(name)];
  });
  return files;
}

// For the page's tab; and the logo as large as the page shows it.
async function drawPagePictures() {
  const logo = path.join('build/package', LOGO), { width, height } = await sharp(logo).metadata();
  const tower = { left: Math.round(width * 0.15), top: 0, width: Math.round(width * 0.7), height: Math.round(height * 0.62) };
  await sharp(logo).extract(tower).resize(64, 64, { fit: 'contain', background: '#0000' }).png().toFile(path.join(site, 'icon.png'));
  return sharp(logo).resize(480).webp({ quality: 82 }).toBuffer();
}

// The libraries that the page takes along ask that their licences come, too.
function writeCredits() {
  const sources = process.env.TRELVO_WEB_SOURCES, read = file => fs.readFileSync(file, 'utf8').trim();
  const folders = fs.readdirSync(sources).filter(name => fs.existsSync(path.join(sources, name, 'debian')));
  const licences = folders.map(name => {
    const files = fs.readdirSync(path.join(sources, name)).filter(file => /^(licen[cs]e|copying|patents)(\.txt)?$/i.test(file));
    if (!files.length) throw new Error(`${name} has no licence where it is looked for`);
    if (name.startsWith('freetype')) files.push('docs/FTL.TXT');
    return `${name.replace(/[-+].*/, '')}\n\n${files.map(file => read(path.join(sources, name, file))).join('\n\n')}`;
  });
  fs.writeFileSync(path.join(site, 'credits.txt'), [read('build/package/credits.txt'), ...licences].join('\n\n-----\n\n') + '\n');
}

(async () => {
  sharp.concurrency(1);
  fs.mkdirSync(site, { recursive: true });
  const all = [], taken = new Set();  // of two files with one name that of the first folder counts, as in the game
  for (const [folder, wanted] of SOURCES) {
    for (const name of filesIn(folder)) {
      if (!wanted(name) || taken.has(name)) continue;
      taken.add(name);
      all.push([folder, name]);
    }
  }
  await forEach(all.filter(([, name]) => ['core', ...FETCHED].some(part => holds(part, name))), stage);
  const namesOf = part => all.map(([, name]) => name).filter(name => holds(part, name));
  const parts = FETCHED.map(part => packPart(part, namesOf(part))), program = await packProgram(site);
  const inPage = { part: 'program', file: program.rest.name, bytes: program.rest.bytes };
  fs.writeFileSync(path.join(STAGED, 'web_extra.json'), JSON.stringify({ parts: [inPage, ...parts], files: await describe(all.filter(([, name]) => partOf(name) !== 'core')) }));
  const next = parts.slice(0, AHEAD).map(({ file, bytes }) => ({ name: file, bytes }));
  writePage(site, { ...program, core: packCore([...namesOf('core'), 'web_extra.json']), next }, await drawPagePictures());
  writeCredits();
})();
