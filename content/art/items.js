// Things that players carry: materials, gear in its two looks, what the run shop sells, run cards and boss trophies.
'use strict';
const { iconTable, rows, worn, picture, disc, oval, shape, star, glow, blur, chance, at } = require('./kit');

const BOSS_TONES = { scorpion: 'honey', ratking: 'leaf', headmaster: 'plum', kraken: 'sky', zhead: 'rose' };
const BOSS_PARTS = rows(`
  eye        eyeball
  heart      heart-organ
  crest      imperial-crown
  chain      crossed-chains
  seal       wax-seal
  essence    bubbling-flask`);

// The picture on a perk: its icon floating over a soft light.
function perk(source, seed) {
  const r = chance(seed),
    sparks = Array.from({ length: 9 },
      () => shape(star(r(8, 102), r(12, 128), r(2, 5), 4, 0.16), '#fff', `opacity="${r(0.4, 0.95).toFixed(2)}"`)).join(
        '',
      );
  return picture(220, 300,
    disc(55, 66, 64, glow('#fff0c0', 0.9)) + oval(55, 128, 34, 7, '#3a1c4a', `opacity=".32" filter="${blur(3)}"`) +
      at('translate(10 20) scale(2.8)', worn(source, 90)) + sparks, [0, 0, 110, 150]);
}

exports.pictures = [
  ...iconTable('assets/items/materials', { size: 160, shown: 44 }, `
    iron             @iron
    ticket           ticket
    coin             @coin
    crystal          @crystal
    wood             wood
    exp_tome         closed-book tint:275 + star 8,6,15
    amber_sting      scorpion-tail/honey
    moon_cheese      cheese-wedge + crescent-moon 17,-1,13
    silver_inkwell   @inkwell
    abyss_pearl      oyster
    violet_serum     test-tube tint:285 from:85 width:80`),

  ...iconTable('assets/items/v081', { size: 192, shown: 48 }, `
    mithril          @mithril
    aetherite        @aetherite
    account_exp      glowing-star
    card_box_rare_sr package tint:282 + @card 8,6,16
    card_box_ssr     package tint:44 light:.1 + @card 8,6,16`),

  ...iconTable('assets/items/gear', { size: 256, shown: 70 }, `
    gloves_v1        gloves tint:16 sat:.8
    glasses_v1       goggles tint:178 sat:.75
    shirt_v1         t-shirt tint:205
    vest_v1          safety-vest
    hat_v1           billed-cap tint:95 sat:.7
    boots_v1         hiking-boot tint:28 sat:.8`),

  ...iconTable('assets/items/wayfarer_v087', { size: 256, shown: 70 }, `
    gloves           gloves tint:150 sat:.4
    glasses          steampunk-goggles/gold
    shirt            kimono tint:158 sat:.45 width:130
    vest             @cloak
    hat              @hood
    boots            womans-boot tint:24 sat:.5`),

  ...iconTable('assets/items/run', { size: 160, shown: 40 }, `
    exp_book         notebook-with-decorative-cover + star 9,7,14
    wood_bundle      wood 0,9,20 + wood 13,9,20 + wood 6,0,20
    red_potion       @red-potion
    purple_potion    @purple-potion
    green_potion     @green-potion
    red_book         closed-book
    green_book       green-book
    blue_book        blue-book
    grey_book        blue-book tint:250 sat:.14
    gold_book        orange-book tint:44
    tri_candy        @candy
    choice_card      @card
    lucky_bag        clutch-bag + four-leaf-clover 9,10,14`),

  ...iconTable('assets/items/field825', { size: 224, shown: 100 }, `
    courier_motor    motor-scooter
    courier_satchel  briefcase tint:24
    courier_goggles  goggles tint:38
    dawn_journal     notebook
    dawn_lantern     diya-lamp
    dawn_bugle       postal-horn
    camp_handsaw     carpentry-saw
    camp_handcart    wheelbarrow/wood
    camp_sawmill     circular-sawblade/slate
    market_scales    balance-scale
    market_ledger    ledger
    market_strongbox strongbox/slate
    oath_vial        @red-potion
    oath_chalice     jeweled-chalice/gold
    oath_banner      vertical-banner/coral
    eagle_scope      telescope
    eagle_feather    feather
    eagle_perch      eagle
    circle_whetstone rock
    circle_needle    sewing-needle
    circle_razor     razor-blade/sky
    rampart_brick    brick
    rampart_gate     medieval-gate/wood
    rampart_well     well/slate
    rampart_keep     castle
    choir_chime      wind-chime
    choir_horn       hunting-horn/honey
    choir_organ      pipe-organ/gold
    choir_baton      magic-wand
    hunter_harpoon   aerodynamic-harpoon/slate
    hunter_chart     world-map
    hunter_trophy    trophy
    yard_dumbbell    weight/slate
    yard_rope        jumping-rope/rose
    yard_riddles     open-book
    yard_medal       sports-medal
    mirror_shard     mirror
    mirror_prism     gem-stone + rainbow 15,16,17
    mirror_crown     crown
    tea_kettle       teapot
    tea_cup          teacup-without-handle`),

  ...rows(`
    timber_raid      wood
    silver_raid      @silver
    blood_raid       drop-of-blood
    duel_of_kings    crown
    trial_of_stone   stone-wall/slate
    battle_trance    crossed-swords
    quick_hands      high-voltage
    clear_mind       brain
    warm_meal        pot-of-food
    card_keeper      @cards`).map(([name, source], i) => ({
    file: `assets/items/perks/${name}.png`,
    size: [220, 300],
    draw: () => perk(source, i + 3),
  })),

  ...Object.entries(BOSS_TONES).flatMap(([boss, tone]) =>
    iconTable('assets/items/boss_parts', { size: 128, shown: 44 },
      BOSS_PARTS.map(([part, sign]) => `${boss}_${part} ${sign}/${tone}`).join('\n'))
  ),

  ...iconTable('assets/ui/shop', { size: 224, shown: 80 }, `
    premium_pass     admission-tickets + crown 15,-2,18,14
    market_license   page-with-curl + rosette 14,13,18
    tickets_10       ticket 1,8,24,-24 + ticket 5,4,24,-4 + ticket 8,6,24,16
    tickets_55       @chest-open + ticket 3,-3,16,-30 + ticket 13,-4,16,20
    pick_axes_10     pick 0,2,28 + pick 4,4,28,90
    pick_axes_55     @chest-open + pick 4,-5,18,-30 + pick 11,-5,18,40`),
];
