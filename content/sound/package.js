// Which sounds the game's package holds, where, and how loud each is to be heard.
//
// A new effect needs a recipe in one of the files beside this one, under its cue's name, and a place in FOLDERS.
// Monsters' sounds find their places by themselves. `node tools/bake_sound.js` makes it, tools/check_sound.js measures it.

// How loud a family is heard in the game, in LUFS over the loudest tenth of a second. Music plays near -30.
const HEARD = {
  shot: -23, reload: -27, hit: -23, skill: -21, skillHit: -26, loop: -27,
  button: -27, page: -24, reward: -22, charging: -23, treasure: -20, ending: -20,  // what charges lasts: its end has to be the loud part
  monster: -24, monsterHit: -27, worldBoss: -20, zombieDeath: -28,
};

// The game turns each cue to a volume of its own, in decibels (the table of its sound cues). A recording is
// baked that much louder or softer, so that a family is heard evenly.
const VOLUMES = {
  0.6: 'noah_whirlpool',
  0: 'gacha_reveal_sr steve_reload joy_reload',
  [-1]: 'gem_reveal_sr gem_reveal_ssr',
  [-1.2]: 'evelyn_toxin_burst',
  [-2]: 'rose_flower_shot charlotte_shuriken_spin_loop',
  [-2.1]: 'saki_autospell lucas_rain_hit',
  [-2.4]: 'evelyn_reload',
  [-3]: `gacha_reveal_ssr gacha_reveal_ur gem_orb_charge gem_reveal_ur arrow charlotte_reload_ready max_toss
    marry_fire_ground steve_shot`,
  [-3.2]: 'lucas_headshot',
  [-3.3]: 'throw rose_turret_shot',
  [-3.5]: 'emily_heal',
  [-4]: 'sniper syringe',
  [-4.1]: 'lin_autospell',
  [-4.4]: 'rose_thorn_hit',
  [-5]: 'garden_water gacha_orb_charge garden_plant max_overdrive rose_shot shotgun',
  [-5.4]: 'saki_hit',
  [-6]: `click levelup_account ui_hero_switch ui_perk_ready ui_card_choose suppressed deagle charlotte_skill_shuriken
    kenny_shot kenny_combo john_shot noah_shot`,
  [-6.5]: 'evelyn_signal noah_wave lin_tornado',
  [-6.6]: 'joy_gold',
  [-6.8]: 'kenny_tracer',
  [-6.9]: 'lin_gust',
  [-7]: `ui_item_get ui_card_stored ui_shop_buy ui_gear_upgrade ui_challenge ui_talent_pick ui_card_appear arrow_skill
    arrow_rain magic_fire lucas_critical lucas_combo rocket`,
  [-7.9]: 'emily_rage evelyn_poison_hit joy_guard',
  [-8]: `rifle levelup_run garden_harvest gacha_ssr ui_back ui_exit glock wind ak47 evelyn_buff steve_headshot
    jane_shot jane_headshot jane_critical charlotte_reload_draw charlotte_shot charlotte_headshot charlotte_critical
    charlotte_combo charlotte_skill_flow emily_headshot emily_critical emily_reload max_shot max_headshot max_critical
    max_reload kenny_headshot kenny_critical kenny_reload john_headshot john_critical john_reload john_magazine
    marry_shot marry_reload`,
  [-8.3]: 'marry_turret_land',
  [-8.5]: 'jane_buff',
  [-9.5]: 'charlotte_shuriken_slice',
  [-10]: 'gem_mine upgrade draw fusion pack_tear emily_shot rose_headshot',
  [-10.1]: 'kenny_blackhole',
  [-10.7]: 'max_flashbang',
  [-11]: 'steve_critical',
  [-11.6]: 'marry_turret_gun rose_critical',
  [-12]: 'equip combo explosion reveal reveal_rare fusion_miss minigun magic_chain',
  [-12.7]: 'lin_gust_hit',
  [-13]: 'unequip',
  [-13.6]: 'lin_tornado_hit',
  [-14]: 'headshot critical',
  [-15.2]: 'jane_grenade',
  [-17]: 'death',
  [-18.6]: 'marry_fire_hit',
  [-24]: 'laser',
};
const OTHER_CUES = -9, MONSTER_HIT = -8.5, MONSTER = -6;

// Files that serve a cue of another name.
const CUES = {
  headshot_entry_exit: 'headshot', m4a1_shot_1: 'rifle', m4a1_shot_2: 'rifle', m4a1_shot_3: 'rifle',
  zombie_death_1: 'death', zombie_death_2: 'death', zombie_death_3: 'death', ui_click: 'click',
  gacha_draw: 'draw', gacha_pack_tear: 'pack_tear', gacha_reveal_rare: 'reveal_rare',
  saki_shot: 'laser', saki_fireball: 'magic_fire', saki_lightning: 'magic_chain',
  lin_shot: 'wind', evelyn_shot: 'syringe',
  lucas_bow_shot: 'arrow', lucas_arrow_rain: 'arrow_rain', lucas_pierce_shot: 'arrow_skill', lucas_speed_buff: 'arrow_skill',
};

// WAV files by folder. A sound that stands in several folders is baked once.
const FOLDERS = {
  '.': `gem_mine equip unequip upgrade click critical combo throw explosion draw fusion reveal reveal_rare fusion_miss
    levelup_run levelup_account garden_water garden_harvest pack_tear gacha_ssr gacha_orb_charge gacha_reveal_sr
    gacha_reveal_ssr gacha_reveal_ur gacha_stars gem_orb_charge gem_reveal_sr gem_reveal_ssr gem_reveal_ur garden_plant ui_hero_switch
    ui_item_get ui_click ui_back ui_exit ui_card_stored ui_shop_buy ui_gear_upgrade ui_challenge ui_talent_pick
    ui_perk_ready ui_card_appear ui_card_choose headshot_entry_exit m4a1_shot_1 m4a1_shot_2 m4a1_shot_3
    zombie_death_1 zombie_death_2 zombie_death_3
    sniper suppressed kunai shuriken_cast shuriken_hit flow_buff minigun deagle glock arrow arrow_skill arrow_rain
    thorn_cast laser magic_chain magic_fire plant_cast heal_cast airstrike`,
  v089: 'forge_hammer forge_success forge_failed',
  v0842: 'garden_water garden_harvest',
  jane_v1008: `jane_reload_out jane_reload_drop jane_reload_in jane_shot jane_headshot jane_critical jane_grenade jane_buff`,
  charlotte_v1008: `charlotte_reload_draw charlotte_reload_ready charlotte_shot charlotte_headshot charlotte_critical
    charlotte_combo charlotte_shuriken_slice charlotte_skill_shuriken charlotte_skill_flow charlotte_shuriken_spin_loop`,
  emily_v7: 'emily_shot emily_headshot emily_critical emily_heal emily_rage emily_reload',
  max_v1010: 'max_shot max_headshot max_critical max_overdrive max_flashbang max_reload max_toss',
  kenny_v1010: 'kenny_shot kenny_headshot kenny_critical kenny_combo kenny_blackhole kenny_tracer kenny_reload',
  john_v1010: 'john_shot john_headshot john_critical john_reload john_airstrike john_magazine',
  marry_v1010: 'marry_shot marry_turret_gun marry_fire_ground marry_turret_land marry_fire_hit marry_reload',
  steve_v1011: 'steve_shot steve_reload steve_critical steve_headshot',
  evelyn_v1011: 'evelyn_signal evelyn_toxin_burst evelyn_reload evelyn_buff evelyn_poison_hit evelyn_shot',
  rose_v1011: 'rose_shot rose_headshot rose_critical rose_thorn_hit rose_turret_shot rose_flower_shot',
  joy_v1011: 'joy_gold joy_guard joy_reload',
  noah_v1011: 'noah_wave noah_whirlpool noah_shot',
  saki_v1010: 'saki_shot saki_fireball saki_lightning saki_hit saki_autospell',
  lin_v1023: 'lin_shot lin_tornado lin_gust lin_autospell lin_tornado_hit lin_gust_hit',
  lucas_v1010: 'lucas_arrow_rain lucas_pierce_shot lucas_bow_shot',
  lucas_v1011: 'lucas_bow_shot lucas_arrow_rain lucas_speed_buff lucas_rain_hit lucas_headshot lucas_critical lucas_combo',
  sfx_v1010: `levelup_run levelup_account garden_water garden_harvest gacha_draw gacha_pack_tear gacha_reveal_rare gacha_ssr`,
  sfx_v1011: `ui_click ui_back ui_exit garden_plant garden_water ui_hero_switch ui_item_get gacha_orb_charge gacha_reveal_sr
    gacha_reveal_ssr gacha_reveal_ur gem_orb_charge gem_reveal_sr gem_reveal_ssr gem_reveal_ur`,
  sfx_v1014: 'ui_shop_buy ui_gear_upgrade ui_challenge ui_talent_pick ui_perk_ready ui_card_appear ui_card_choose',
  // These two folders have a manifest, and the game learns their cues from it. A name that ends in "_2" is a
  // second recording of a cue that one hears often.
  v0748: 'ak47 reward water_cast wind_cast ui_stage_clear ui_stage_lost ui_refused',
  v0751: `headshot_2 critical_2 explosion_2 jane_shot_2 charlotte_shot_2 emily_shot_2 max_shot_2 kenny_shot_2 john_shot_2
    marry_shot_2 steve_shot_2 rose_shot_2 noah_shot_2 ak47_2 marry_turret_gun_2 rose_turret_shot_2`,
};
const MANIFESTS = ['v0748', 'v0751'];

// Music and the sounds of the lobby's surroundings, as OGG files.
const MUSIC = { v0748: 'menu_piano', v0753: 'lobby stage1 stage2 stage3 stage4 stage5' };
const SURROUNDINGS = {
  sfx_v1010: `amb_day amb_night birds_01 birds_02 birds_03 birds_04 birds_05
    crickets_01 crickets_02 crickets_03 crickets_04 crickets_05`,
};

const words = text => text.trim().split(/\s+/);

function volume(cue, family) {
  if (family === 'monsterHit') return MONSTER_HIT;
  if (family === 'monster' || family === 'worldBoss') return MONSTER;
  const found = Object.entries(VOLUMES).find(([, cues]) => words(cues).includes(cue));
  return found ? Number(found[0]) : OTHER_CUES;
}

module.exports = { HEARD, CUES, FOLDERS, MANIFESTS, MUSIC, SURROUNDINGS, words, volume };
