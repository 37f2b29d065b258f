#!/usr/bin/env node
// Writes the documents in which the game reads about its heroes, into build/documents/. Each hero has a folder below
// content/heroes/; what is the same for all of them stands in rules.json there, and what a document tells besides
// heroes in the document of the same name below content/data/. Every build runs this; it does nothing when nothing changed.
'use strict';
const fs = require('fs');
const path = require('path');
const { createHash } = require('crypto');
const { inFolders } = require('./bake/folders');
const { TAKES } = require('../content/sound/package');

const ROOT = path.join(__dirname, '..'),
  DATA = path.join(ROOT, 'content/data'),
  HEROES = path.join(ROOT, 'content/heroes'),
  TARGET = path.join(ROOT, 'build/documents');
const FIGHT = 'src/game/fight/heroes',
  CHARGES = 'src/game/fight/charges.cpp'; // skills that any hero can have
const SOURCES = ['content/data', 'content/heroes', 'content/art/heroes', 'content/art/kit', 'content/sound', FIGHT, CHARGES, 'tools'];

const read = (file) => JSON.parse(fs.readFileSync(file, 'utf8'));
const mapped = (record, change) => Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value, key)]));

// ---- who there is ----

// What the folder of a hero holds, and what is said when it doesn't.
const PARTS = {
  hero: ['hero.json', 'does not say who they are'],
  fight: ['fight.json', 'cannot fight'],
  story: ['story.json', 'has no story'],
  look: ['look.js', 'has no look'],
  poses: ['poses.js', 'has no poses'],
  card: ['card.js', 'has no pictures for their highest cards'],
  sounds: ['sounds.js', 'has no sounds'],
};

// What heroes lack, in words.
function missing() {
  const folders = fs.readdirSync(HEROES, { withFileTypes: true }).filter((entry) => entry.isDirectory());
  const files = folders.flatMap(({ name }) => [
    ...Object.values(PARTS).map(([file, fault]) => [`content/heroes/${name}/${file}`, `${name} ${fault}`]),
    [`${FIGHT}/${name}.cpp`, `${name} has no shots and skills`],
  ]);
  const absent = files.filter(([file]) => !fs.existsSync(path.join(ROOT, file)));
  if (absent.length) return absent.map(([file, fault]) => `${fault}: there is no ${file}`);
  const heroes = cast();
  return [...heroes.flatMap(wordless), ...shared(heroes), ...heroes.flatMap(powerless)];
}

// What every hero has for themselves, and what is said of two who don't: mostly one of them was copied from the other.
const OWN = [
  [({ hero }) => [hero.joined], (place) => `both joined as number ${place} (hero.json)`],
  [({ hero }) => [hero.display_name], (name) => `are both called ${name} (hero.json)`],
  [({ fight }) => [fight.weapon.id], (weapon) => `both carry the ${weapon} (fight.json)`],
  [({ sounds }) => Object.keys(sounds.cues), (cue) => `both have a sound called ${cue} (sounds.js)`],
];

const shared = (heroes) =>
  OWN.flatMap(([tell, fault]) => {
    const first = {};
    return heroes.flatMap((one) =>
      tell(one)
        .filter((value) => (first[value] ??= one.id) !== one.id)
        .map((value) => `${first[value]} and ${one.id} ${fault(value)}`),
    );
  });

// The fight finds heroes by their name and skills by their type.
function powerless({ id, fight }) {
  const code = (file) => fs.readFileSync(path.join(ROOT, file), 'utf8'),
    own = `HeroCraft ${id.toUpperCase()}{ .id = "${id}"`,
    everybody = [CHARGES, ...fs.readdirSync(path.join(ROOT, FIGHT)).map((name) => `${FIGHT}/${name}`)].map(code).join(''),
    idle = Object.entries(fight.skills).slice(1).filter(([, { effect }]) => !everybody.includes(`"${effect.type}"`));
  return [
    ...(code(`${FIGHT}/${id}.cpp`).replace(/\s+/g, ' ').includes(own) ? [] : [`${id} cannot shoot: ${FIGHT}/${id}.cpp does not say ${own}`]),
    ...idle.map(([name, { effect }]) => `${id} cannot cast ${name}: no skill in ${FIGHT} has the type ${effect.type}`),
  ];
}

function wordless({ id, hero, fight, story, look }) {
  const skills = Object.entries(fight.skills),
    texts = { 'summary in hero.json': hero.summary, 'weapon in fight.json': fight.weapon.display_name };
  for (const [title, text] of Object.entries(story)) texts[`"${title}" in story.json`] = text;
  for (const [name, skill] of skills) {
    texts[`name of ${name} in fight.json`] = skill.display_name;
    if (skill.description) texts[`description of ${name} in fight.json`] = skill.description;
  }
  const untold = Object.keys(texts).filter((what) => !isText(texts[what]));
  const bare = skills.filter(([name]) => !look.icons?.[name]);
  return [
    ...untold.map((what) => `${id}: the ${what} is to be told in both languages, { "en": …, "th": … }`),
    ...bare.map(([name]) => `${id} has no icon for ${name} in look.js`),
  ];
}

// All heroes in the order in which they joined: { id, hero, fight, story, look, poses, sounds }.
function cast() {
  const found = mapped(PARTS, ([file]) => inFolders(HEROES, `./*/${file}`));
  return Object.keys(found.hero)
    .map((id) => ({ id, ...mapped(found, (part) => part[id]) }))
    .sort((a, b) => a.hero.joined - b.hero.joined);
}

// ---- one text in two languages: { en, th } ----

const isText = (value) => value && typeof value === 'object' && 'en' in value && 'th' in value;

function english(value) {
  if (!value || typeof value !== 'object') return value;
  if (isText(value)) return value.en;
  return Array.isArray(value) ? value.map(english) : mapped(value, english);
}

function thai(value) {
  if (!value || typeof value !== 'object') return {};
  return isText(value) ? { [value.en]: value.th } : Object.assign({}, ...Object.values(value).map(thai));
}

// ---- the documents ----

const skillId = (id, name) => `${id}_${name}`;
// The first skill of a hero is the passive one.
const skillsOf = (heroes) =>
  heroes.flatMap(({ id, fight }) =>
    Object.entries(fight.skills).map(([name, skill], at) => ({ id: skillId(id, name), kind: at ? 'active' : 'passive', ...skill })),
  );
const byId = (entries, tell) => Object.fromEntries(entries.map((entry) => [entry.id, tell(entry)]));

function record({ id, hero, fight }) {
  const folder = `assets/heroes/${id}`,
    cards = mapped(rules().cards, (_, tier) => `assets/cards/soft_glass_v1/${id}_${tier}.png`);
  return {
    id,
    display_name: hero.display_name,
    summary: hero.summary.en,
    primary_stat: hero.primary_stat,
    weapon_id: fight.weapon.id,
    skill_slots: Object.keys(fight.skills).map((name) => skillId(id, name)),
    base_stats: {...fight.base_stats, ...rules().every_hero},
    assets: {
      portrait: `${folder}/portrait.png`,
      field: `${folder}/field.png`,
      showcase_full: `${folder}/full.png`,
      card: cards.common,
      full_body: [`${folder}/full.png`],
      animation_manifest: `${folder}/manifest.json`,
      field_visual_id: id,
      cards,
    },
  };
}

const skillRecord = ({ id, kind, display_name, cooldown_seconds, effect }) => ({
  id,
  kind,
  display_name: display_name.en,
  icon: `assets/ui/skills/${id}.png`,
  ...(cooldown_seconds && { cooldown_seconds }),
  effect,
});

const rules = () => read(path.join(HEROES, 'rules.json'));
// "$LINE" and "$line" in a rule are the hero's own attribute.
const forHero = (rule, { hero }) =>
  JSON.parse(JSON.stringify(rule).replace(/\$LINE/g, hero.primary_stat.toUpperCase()).replace(/\$line/g, hero.primary_stat));

const cardsOf = (one) =>
  Object.entries(rules().cards).map(([tier, bonus]) => ({
    id: `${one.id}_${tier}`,
    category: 'Cards',
    hero_id: one.id,
    tier,
    ...(bonus === 'card_bonus' ? one.hero.card_bonus : forHero(bonus, one)),
  }));

function storyOf({ hero, story: { subtitle, ...sections } }) {
  const told = Object.entries(sections).map(([title, text]) => ({ title, text: text.en }));
  return { title: hero.display_name, subtitle: subtitle.en, sections: told };
}

function visualOf({ id, hero }) {
  const { onWall } = require('../content/art/heroes/wall');
  return { color: hero.color, ...(hero.hud_colours && { hud_colours: hero.hud_colours }), ...onWall(id) };
}

const idleOf = ({ look: { sway, standing } }) => ({ blink: true, ...(sway && { hair: sway }), ...(standing && { portrait: standing }) });

// Cues by the bus through which they go. A hero's cue without a recipe borrows the recordings of another (`instead`).
function cuesOf({ id, sounds }) {
  const buses = {};
  for (const [cue, { make, kind, file = `${sounds.folder || id}/${cue}`, bus, ...facts }] of Object.entries(sounds.cues)) {
    const isSkill = ['skill', 'skillHit', 'loop'].includes(kind),
      files = make ? (TAKES[kind] || [1]).map((_, n) => (n ? `${file}_${n + 1}` : file)) : [];
    (buses[bus || (isSkill ? 'Skill' : 'Gun')] ??= {})[cue] = { files, ...facts, ...(kind === 'skill' && { priority: true }) };
  }
  return buses;
}

const described = (heroes, language) =>
  byId(skillsOf(heroes).filter((skill) => skill.description), ({ description }) => description[language]);
// Descriptions of skills have documents of their own.
const textsOf = ({ hero, fight, story }) =>
  thai({ hero, story, weapon: fight.weapon, skills: Object.values(fight.skills).map((skill) => skill.display_name) });

const DOCUMENTS = {
  'core/heroes.json': (heroes) => ({ schema_version: 1, active_hero_id: heroes[0].id, heroes: heroes.map(record) }),
  'core/skills.json': (heroes) => ({ schema_version: 1, skills: skillsOf(heroes).map(skillRecord) }),
  'core/weapons.json': (heroes, rest) => ({ ...rest, weapons: heroes.map(({ fight }) => english(fight.weapon)) }),
  'collections.json': (heroes) => heroes.flatMap(cardsOf),
  'collection_sets.json': (heroes, rest) => ({
    ...rest,
    hero_milestones: byId(heroes, (one) => forHero(rules().milestones, one)),
    hero_combat_bonuses: byId(heroes, ({ hero }) => ({ kind: hero.battle_bonus, ...rules().battle_bonuses[hero.battle_bonus] })),
  }),
  'gacha.json': (heroes, rest) => ({ ...rest, hero_ids: heroes.map(({ id }) => id) }),
  'lore.json': (heroes, rest) => ({ entries: { ...rest.entries, ...byId(heroes, storyOf) } }),
  'crew_idle.json': (heroes) => byId(heroes, idleOf),
  'scene_art.json': (heroes, rest) => ({ ...rest, hero_visuals: byId(heroes, visualOf) }),
  'sounds.json': (heroes, rest) =>
    mapped(rest, (cues, bus) =>
      Object.assign(mapped(cues, (facts, cue) => ({ files: [cue], ...facts })), ...heroes.map((one) => cuesOf(one)[bus])),
    ),
  'skill_text_v0821.json': (heroes) => described(heroes, 'th'),
  'skill_balance_v0821.json': (heroes) => byId(skillsOf(heroes).filter((skill) => skill.by_tier), ({ by_tier }) => ({ values: by_tier })),
  'localization/skill_details_en.json': (heroes, rest) => ({ templates: described(heroes, 'en'), ...rest }),
  'localization/th.json': (heroes, rest) => ({ messages: Object.assign({}, rest.messages, ...heroes.map(textsOf)) }),
};

// All documents by their paths below data/, and any of them as the game reads it.
const names = () => {
  const files = fs.readdirSync(DATA, { recursive: true }).filter((name) => name.endsWith('.json'));
  return [...new Set([...files, ...Object.keys(DOCUMENTS)])];
};
const kept = {};
function load(name) {
  const own = path.join(DATA, name),
    rest = () => (fs.existsSync(own) ? read(own) : {});
  return (kept[name] ??= DOCUMENTS[name] ? DOCUMENTS[name]((kept.cast ??= cast()), rest()) : read(own));
}

// ---- writing them ----

// Whatever they could follow from, by its size and the moment it was written.
function state() {
  const sum = createHash('sha256');
  const add = (file) => {
    const now = fs.statSync(file);
    if (!now.isDirectory()) return sum.update(`${file} ${now.size} ${now.mtimeMs}\n`);
    for (const name of fs.readdirSync(file).sort()) add(path.join(file, name));
  };
  for (const source of SOURCES) add(path.join(ROOT, source));
  return sum.digest('hex');
}

function put(file, text) {
  fs.mkdirSync(path.dirname(file), { recursive: true });
  fs.writeFileSync(`${file}.${process.pid}`, text);
  fs.renameSync(`${file}.${process.pid}`, file); // two builds may write at the same time
}

// The game finds what is written here before content/data: a document that has moved back there would stay hidden.
function dropOthers() {
  const written = [...Object.keys(DOCUMENTS), 'documents.json'].map((name) => path.normalize(name)),
    found = fs.readdirSync(path.join(TARGET, 'data'), { recursive: true });
  for (const name of found) if (name.endsWith('.json') && !written.includes(name)) fs.rmSync(path.join(TARGET, 'data', name), { force: true });
}

function main() {
  const stamp = path.join(TARGET, 'written_for'),
    now = state();
  if (fs.existsSync(stamp) && fs.readFileSync(stamp, 'utf8') === now) return 0;
  const faults = missing();
  for (const fault of faults) console.error(fault);
  if (faults.length) return 1;
  for (const name of Object.keys(DOCUMENTS)) put(path.join(TARGET, 'data', name), JSON.stringify(load(name), null, 1));
  put(path.join(TARGET, 'data/documents.json'), JSON.stringify(names())); // by which the game sees whether all are there
  dropOthers();
  put(stamp, now);
  return 0;
}

module.exports = { load, missing, names };
if (require.main === module) process.exitCode = main();
