// Round badges with a pale sign: attributes, talents, guild skills, achievements; guild emblems and skill pictures.
'use strict';
const { rows, badge, badgePicture, picture, through, clay, rim, shape, linear, star, line, at, SOLID, iconTable } =
  require('./kit');
const { inFolders } = require('../../tools/bake/folders');

const TONE_OF = { str: 'coral', dex: 'leaf', int: 'sky' };
const SIGN_OF = { str: 'biceps', dex: 'high-shot', int: 'sparkles' };

const badges = (folder, size, shown, table, tone, look) => rows(table).map(([name, source]) => {
  const [sign, own = tone] = source.split('/');
  return {
    file: `${folder}/${name}.png`,
    size: [size, size],
    draw: () => badgePicture(size, sign, own, { shown, ...look }),
  };
});

const talents = (branch, table) => badges('assets/ui/talent_v1010', 128, 30, table, TONE_OF[branch]);
const greatTalents = (branch, table) =>
  badges('assets/ui/talent_v1010', 144, 40, table, TONE_OF[branch], { metal: 'gold', scale: 1.08 });

// A medal on a ribbon. Each family has its ribbon, each step a nobler metal.
const METALS = [['#f0c09a', '#a8623f'], ['#eef2fa', '#8b94b0'], ['#fff2b0', '#d98a1f'], ['#ffe6fb', '#8f62dc']];
function medal(sign, ribbon, step) {
  const band = (d, colour) => shape(d, colour);
  const ribbonBody =
    through(clay(1.4, SOLID), band('M5.4 1H12.4L17.4 13H10.4Z', linear(0.8, 0, 0.2, 1, ...ribbon)),
      band('M26.6 1H19.6L14.6 13H21.6Z', linear(0.8, 0, 0.2, 1, ribbon[0], ribbon[1]))) +
    line('M8.9 1L13.9 13M23.1 1L18.1 13', '#fff', 1.4, 'opacity=".7"');
  const points = step === 3
    ? through(clay(1, SOLID),
      shape(star(16, 20, 12.6, 12, 0.84), linear(0.8, 0, 0.2, 1, '#ffd0ec', '#b59cff', '#8fd8ff')))
    : '';
  return picture(288, 288,
    through(rim(0.3), ribbonBody, points,
      at('translate(5.6 9.6) scale(.65)', badge(sign, ribbon, { metal: METALS[step], shown: 60 }))), [-1, -1, 34, 34]);
}
const medals = (family, sign, ribbon, count) => Array.from({ length: count }, (_, i) => {
  const step = count === 3 ? i + 1 : i;
  return { file: `assets/ui/achievements/${family}_${i}.png`, size: [288, 288], draw: () => medal(sign, ribbon, step) };
});

const SKILLS = Object.entries(inFolders(__dirname, '../heroes/*/look.js'))
  .flatMap(([hero, { icons }]) => Object.entries(icons).map(([skill, source]) => `${hero}_${skill} ${source}`))
  .join('\n');

exports.pictures = [
  // ---- attributes: on cards, on pages, and as the lanes of the talent board
  ...Object.keys(TONE_OF).flatMap((stat) => [
    {
      file: `assets/gems/v080/attribute_${stat}.png`,
      size: [256, 256],
      draw: () => badgePicture(256, SIGN_OF[stat], TONE_OF[stat], { shown: 60 }),
    },
    {
      file: `assets/ui/v087/${stat}.png`,
      size: [128, 128],
      draw: () => badgePicture(128, SIGN_OF[stat], TONE_OF[stat], { shown: 24 }),
    },
    {
      file: `assets/ui/v087/${stat}_notable.png`,
      size: [128, 128],
      draw: () => badgePicture(128, SIGN_OF[stat], TONE_OF[stat], { shown: 24, metal: 'gold' }),
    },
  ]),

  ...talents('str', `
    str_0    weight-lifting-up
    str_1    fist
    str_2    leather-vest
    str_4    heavy-bullets
    str_5    scar-wound
    str_6    crenulated-shield
    str_8    hammer-drop
    str_9    camp-cooking-pot
    str_11   scorpion-tail
    str_12   lungs`),
  ...greatTalents('str', `
    str_3          heart-plus
    str_7          flaming-claw
    str_10         anvil-impact
    str_ultimate_left   mailed-fist
    str_ultimate_right  heart-tower`),
  ...talents('dex', `
    dex_0    wingfoot
    dex_1    bullets
    dex_2    eye-target
    dex_4    reload-gun-barrel
    dex_5    footsteps
    dex_6    winchester-rifle
    dex_8    ammo-box
    dex_9    snowflake-1
    dex_11   missile-swarm
    dex_12   crosshair`),
  ...greatTalents('dex', `
    dex_3          on-target
    dex_7          human-target
    dex_10         broken-shield
    dex_ultimate_left   crossed-pistols
    dex_ultimate_right  arrow-flights`),
  ...talents('int', `
    int_0    idea
    int_1    hourglass
    int_2    spark-spirit
    int_4    magnifying-glass
    int_5    scroll-quill
    int_8    meditation
    int_9    star-formation
    int_11   clockwise-rotation
    int_12   crystal-wand`),
  ...greatTalents('int', `
    int_3          backward-time
    int_6          lantern-flame
    int_7          brainstorm
    int_10         portal
    int_ultimate_left   pocket-watch
    int_ultimate_right  echo-ripples`),

  ...badges('assets/ui/guild_v1014', 192, 72, `
    skill_crit             eye-target/coral
    skill_atk              crossed-swords/coral
    skill_headshot_damage  dead-eye/honey
    skill_def              brick-wall/slate
    skill_max_hp           hearts/rose
    skill_mdef             magic-shield/plum
    skill_str              biceps/coral
    skill_dex              wingfoot/leaf
    skill_int              scroll-unfurled/sky
    skill_boss_damage      daemon-skull/plum
    skill_skill_damage     spark-spirit/sky
    skill_xp_income        campfire/honey`, 'sky'),

  ...iconTable('assets/ui/guild_v0821', { size: 192, shown: 48 }, `
    wolf      wolf
    falcon    eagle
    bear      bear
    fox       fox
    owl       owl
    stag      deer
    lion      lion
    dragon    dragon-face
    phoenix   phoenix-bird
    turtle    turtle
    rose      rose
    clover    four-leaf-clover
    tree      deciduous-tree
    swords    crossed-swords
    moon      crescent-moon
    sun       sun`),

  ...iconTable('assets/ui/skills', { size: 160, shown: 40 }, SKILLS),

  ...medals('heroes', 'three-friends', ['#8fe6ff', '#2f76d2'], 3),
  ...medals('level', 'upgrade', ['#b8ea6a', '#2f9a58'], 4),
  ...medals('power', 'biceps', ['#ff9a70', '#e0424f'], 4),
];
