#include "game/sound/sound_cues.h"
#include <algorithm>
#include "base/package.h"
#include "base/text.h"

namespace sound_cues {
namespace {

// ---- how cues are heard ----

// In decibels. Recordings are baked for these volumes: content/sound/package.js has the same table, and a check compares them.
struct Volume { double decibels; const char* cues; };
constexpr double OTHER_CUES = -9;
constexpr Volume VOLUMES[] = {
    {0.6, "noah_whirlpool"},
    {0, "gacha_reveal_sr steve_reload joy_reload"},
    {-1, "gem_reveal_sr gem_reveal_ssr"},
    {-1.2, "evelyn_toxin_burst"},
    {-2, "rose_flower_shot charlotte_shuriken_spin_loop"},
    {-2.1, "saki_autospell lucas_rain_hit"},
    {-2.4, "evelyn_reload"},
    {-3, "gacha_reveal_ssr gacha_reveal_ur gem_orb_charge gem_reveal_ur arrow charlotte_reload_ready max_toss marry_fire_ground steve_shot"},
    {-3.2, "lucas_headshot"},
    {-3.3, "throw rose_turret_shot"},
    {-3.5, "emily_heal"},
    {-4, "sniper syringe"},
    {-4.1, "lin_autospell"},
    {-4.4, "rose_thorn_hit"},
    {-5, "garden_water gacha_orb_charge garden_plant max_overdrive rose_shot shotgun"},
    {-5.4, "saki_hit"},
    {-6, "click levelup_account ui_hero_switch ui_perk_ready ui_card_choose suppressed deagle charlotte_skill_shuriken kenny_shot kenny_combo "
         "john_shot noah_shot"},
    {-6.5, "evelyn_signal noah_wave lin_tornado"},
    {-6.6, "joy_gold"},
    {-6.8, "kenny_tracer"},
    {-6.9, "lin_gust"},
    {-7, "ui_item_get ui_card_stored ui_shop_buy ui_gear_upgrade ui_challenge ui_talent_pick ui_card_appear arrow_skill arrow_rain magic_fire "
         "lucas_critical lucas_combo rocket"},
    {-7.9, "emily_rage evelyn_poison_hit joy_guard"},
    {-8, "rifle levelup_run garden_harvest gacha_ssr ui_back ui_exit glock jane_shot jane_headshot jane_critical charlotte_reload_draw "
         "charlotte_shot charlotte_headshot charlotte_critical charlotte_combo charlotte_skill_flow emily_headshot emily_critical emily_reload "
         "max_shot max_headshot max_critical max_reload kenny_headshot kenny_critical kenny_reload john_headshot john_critical john_reload "
         "john_magazine marry_shot marry_reload steve_headshot evelyn_buff wind ak47"},
    {-8.3, "marry_turret_land"},
    {-8.5, "jane_buff"},
    {-9.5, "charlotte_shuriken_slice"},
    {-10, "gem_mine upgrade draw fusion pack_tear ui_click emily_shot rose_headshot"},
    {-10.1, "kenny_blackhole"},
    {-10.7, "max_flashbang"},
    {-11, "steve_critical"},
    {-11.6, "marry_turret_gun rose_critical"},
    {-12, "equip combo explosion reveal reveal_rare fusion_miss minigun magic_chain"},
    {-12.7, "lin_gust_hit"},
    {-13, "unequip"},
    {-13.6, "lin_tornado_hit"},
    {-14, "headshot critical"},
    {-15.2, "jane_grenade"},
    {-17, "death"},
    {-18.6, "marry_fire_hit"},
    {-24, "laser"},
};

// Seconds until what one sees is there to be heard.
struct Delay { std::string_view cue; double seconds; };
constexpr Delay DELAYS[] = {{"arrow_skill", 0.1}, {"wind", 0.12}, {"john_magazine", 0.26}, {"arrow_rain", 0.4}};

// How soon a cue is heard again at the earliest, in milliseconds.
struct Gap { int64_t milliseconds; const char* cues; };
constexpr int64_t OTHER_GAP = 28;
constexpr Gap GAPS[] = {{100, "death marry_fire_hit evelyn_poison_hit"}, {45, "rifle jane_shot"}};

constexpr const char* PRIORITY =
    "magic_chain magic_fire saki_autospell jane_grenade jane_buff charlotte_skill_shuriken charlotte_skill_flow emily_heal emily_rage "
    "max_overdrive max_flashbang max_toss kenny_blackhole kenny_tracer marry_fire_ground marry_turret_land lin_tornado lin_gust lin_autospell "
    "arrow_rain arrow_skill john_airstrike john_magazine evelyn_signal evelyn_toxin_burst evelyn_buff joy_gold joy_guard noah_wave "
    "noah_whirlpool water_cast wind_cast thorn_cast plant_cast heal_cast airstrike";
constexpr const char* SKILL_HITS =
    "charlotte_shuriken_slice charlotte_shuriken_spin_loop lin_tornado_hit lin_gust_hit lucas_rain_hit marry_fire_hit marry_turret_gun "
    "evelyn_poison_hit rose_thorn_hit rose_turret_shot saki_hit saki_fireball saki_lightning explosion throw";
constexpr const char* CLICKS = "click ui_click ui_back ui_exit";
constexpr const char* UI_BEGINNINGS[] = {"ui_", "click", "equip", "unequip", "upgrade", "gem_", "draw", "fusion", "reveal", "pack_tear", "gacha_", "forge_", "garden_", "levelup_", "reward"};
constexpr const char* WIDE_PITCH = "charlotte_shuriken_slice evelyn_poison_hit rose_thorn_hit rose_turret_shot";
constexpr const char* SOME_PITCH = "rifle jane_shot emily_shot max_shot kenny_shot marry_shot marry_turret_gun death";

// Is a word in a list of words with blanks between them?
bool holds(std::string_view words, std::string_view word) {
  for (size_t at = words.find(word); at != std::string_view::npos; at = words.find(word, at + 1)) {
    size_t end = at + word.size();
    if ((at == 0 || words[at - 1] == ' ') && (end == words.size() || words[end] == ' ')) return true;
  }
  return false;
}

// ---- which recordings there are ----

constexpr const char* OWN_FILES =
    "gem_mine equip unequip upgrade click critical combo throw explosion draw fusion reveal reveal_rare fusion_miss levelup_run "
    "levelup_account garden_water garden_harvest pack_tear gacha_ssr ui_hero_switch ui_item_get gacha_orb_charge gacha_reveal_sr gacha_reveal_ssr "
    "gacha_reveal_ur gacha_stars gem_orb_charge gem_reveal_sr gem_reveal_ssr gem_reveal_ur ui_click ui_back ui_exit garden_plant ui_card_stored ui_shop_buy "
    "ui_gear_upgrade ui_challenge ui_talent_pick ui_perk_ready ui_card_appear ui_card_choose "
    "headshot=headshot_entry_exit rifle=m4a1_shot_1,m4a1_shot_2,m4a1_shot_3 death=zombie_death_1,zombie_death_2,zombie_death_3 "
    "sniper suppressed kunai shuriken_cast shuriken_hit flow_buff minigun deagle glock arrow arrow_skill arrow_rain thorn_cast laser magic_chain "
    "magic_fire plant_cast heal_cast airstrike";

// Heroes' own sounds. "<" names the cue whose recordings stand in where the hero has none.
struct Folder { const char *name, *cues; };
constexpr Folder HEROES[] = {
    {"jane_v1008/", "jane_reload_out jane_reload_drop jane_reload_in jane_shot<rifle jane_headshot<headshot jane_critical<critical jane_grenade<explosion jane_buff<flow_buff"},
    {"charlotte_v1008/", "charlotte_reload_draw charlotte_reload_ready charlotte_shot<kunai charlotte_headshot<headshot charlotte_critical<critical "
                         "charlotte_combo<combo charlotte_shuriken_slice<shuriken_hit charlotte_skill_shuriken<shuriken_cast charlotte_skill_flow<flow_buff "
                         "charlotte_shuriken_spin_loop"},
    {"emily_v7/", "emily_shot<minigun emily_headshot<headshot emily_critical<critical emily_heal<heal_cast emily_rage<flow_buff emily_reload"},
    {"max_v1010/", "max_shot<shotgun max_headshot<headshot max_critical<critical max_overdrive<flow_buff max_flashbang<explosion max_reload max_toss<throw"},
    {"kenny_v1010/", "kenny_shot<sniper kenny_headshot<headshot kenny_critical<critical kenny_combo<critical kenny_blackhole<explosion kenny_tracer<flow_buff kenny_reload"},
    {"john_v1010/", "john_shot<deagle john_headshot<headshot john_critical<critical john_reload john_airstrike<airstrike john_magazine<equip"},
    {"marry_v1010/", "marry_shot<suppressed marry_turret_gun marry_fire_ground<magic_fire marry_turret_land marry_fire_hit marry_reload"},
    {"steve_v1011/", "steve_shot<rocket steve_reload steve_critical<critical steve_headshot<headshot"},
    {"evelyn_v1011/", "evelyn_signal<airstrike evelyn_toxin_burst evelyn_reload evelyn_buff<flow_buff evelyn_poison_hit"},
    {"rose_v1011/", "rose_shot<glock rose_headshot<headshot rose_critical<critical rose_thorn_hit rose_turret_shot rose_flower_shot"},
    {"joy_v1011/", "joy_gold<flow_buff joy_guard<heal_cast joy_reload"},
    {"noah_v1011/", "noah_wave noah_whirlpool noah_shot"},
};

// Later recordings take the place of earlier ones, folder after folder. "=" names the file where it is not the cue's own.
constexpr Folder BEFORE_MANIFESTS[] = {
    {"v0842/", "garden_water garden_harvest"},
    {"sfx_v1010/", "levelup_run levelup_account garden_water garden_harvest"},
};
constexpr Folder NEWER_PAGES[] = {
    {"", "laser"},
    {"sfx_v1010/", "draw=gacha_draw pack_tear=gacha_pack_tear reveal_rare=gacha_reveal_rare gacha_ssr"},
};
constexpr Folder NEWER_BUTTONS[] = {
    {"sfx_v1011/", "ui_click ui_back ui_exit garden_plant garden_water ui_hero_switch ui_item_get gacha_orb_charge gacha_reveal_sr gacha_reveal_ssr "
                   "gacha_reveal_ur gem_orb_charge gem_reveal_sr gem_reveal_ssr gem_reveal_ur"},
};
constexpr Folder NEWER_SKILLS[] = {
    {"sfx_v1014/", "ui_shop_buy ui_gear_upgrade ui_challenge ui_talent_pick ui_perk_ready ui_card_appear ui_card_choose"},
    {"saki_v1010/", "laser=saki_shot magic_fire=saki_fireball magic_chain=saki_lightning saki_hit saki_autospell"},
    {"lin_v1023/", "wind=lin_shot lin_tornado lin_gust lin_autospell lin_tornado_hit lin_gust_hit"},
    {"evelyn_v1011/", "syringe=evelyn_shot"},
};
constexpr Folder NEWER_ARROWS[] = {
    {"lucas_v1010/", "arrow_rain=lucas_arrow_rain arrow_skill=lucas_pierce_shot arrow=lucas_bow_shot"},
    {"lucas_v1011/", "arrow=lucas_bow_shot arrow_rain=lucas_arrow_rain arrow_skill=lucas_speed_buff"},
};
constexpr Folder LUCAS = {"lucas_v1011/", "lucas_rain_hit<arrow lucas_headshot<headshot lucas_critical<critical lucas_combo<critical"};

class Reader {
 public:
  Table cues;

  // Every cue of the list gets an entry, with what there is of its files.
  void fill(const char* folder, const char* list) {
    for (const std::string& word : text::split(list, " ")) {
      size_t equals = word.find('=');
      std::string cue = word.substr(0, equals);
      cues[cue] = present(folder, equals == std::string::npos ? cue : word.substr(equals + 1));
    }
  }
  // Only cues whose file is there change.
  void replace(std::span<const Folder> folders) {
    for (const Folder& folder : folders) {
      for (const std::string& word : text::split(folder.cues, " ")) {
        size_t equals = word.find('=');
        auto files = present(folder.name, equals == std::string::npos ? word : word.substr(equals + 1));
        if (!files.empty()) cues[word.substr(0, equals)] = std::move(files);
      }
    }
  }
  void fill_with_stand_ins(const Folder& folder) {
    for (const std::string& word : text::split(folder.cues, " ")) {
      size_t sign = word.find('<');
      std::string cue = word.substr(0, sign);
      auto files = present(folder.name, cue);
      if (files.empty() && sign != std::string::npos) files = of(word.substr(sign + 1));
      cues[cue] = std::move(files);
    }
  }
  void stand_in(const char* cue, const char* by) { if (!cues.count(cue)) cues[cue] = of(by); }

  // A folder that says itself what it holds. "rifle_2" is a further recording of "rifle", where variants are allowed.
  void read_manifest(const std::string& folder, bool variants) {
    const Value listed = package::document(FOLDER + folder + "manifest.json");
    for (const Value& entry : listed.items()) {
      std::string cue = entry["name"].text();
      auto files = present(folder, cue);
      if (files.empty()) continue;
      if (!variants || !text::ends(cue, "_2")) cues[cue] = files;
      else if (auto base = cues.find(cue.substr(0, cue.size() - 2)); base != cues.end()) base->second.push_back(files[0]);
    }
  }

 private:
  std::vector<std::string> of(const std::string& cue) const {
    auto known = cues.find(cue);
    return known == cues.end() ? std::vector<std::string>() : known->second;
  }
  static std::vector<std::string> present(const std::string& folder, const std::string& names) {
    std::vector<std::string> files;
    for (const std::string& name : text::split(names, ",")) {
      std::string path = FOLDER + folder + name + ".wav";
      if (package::has(path)) files.push_back(std::move(path));
    }
    return files;
  }
};

}  // namespace

Table read() {
  Reader all;
  all.fill("", OWN_FILES);
  for (const Folder& hero : HEROES) all.fill_with_stand_ins(hero);
  all.fill("v089/", "forge_hammer forge_success forge_failed");
  all.replace(BEFORE_MANIFESTS);
  all.read_manifest("v0748/", false);
  all.read_manifest("v0751/", true);
  all.replace(NEWER_PAGES);
  if (all.cues["gacha_ssr"].empty()) all.cues["gacha_ssr"] = all.cues["reveal_rare"];
  all.replace(NEWER_BUTTONS);
  if (!all.cues["ui_click"].empty()) all.cues["click"] = all.cues["ui_click"];
  all.replace(NEWER_SKILLS);
  all.stand_in("lin_tornado", "wind_cast");
  all.stand_in("lin_gust", "wind_cast");
  all.stand_in("lin_autospell", "saki_autospell");
  all.replace(NEWER_ARROWS);
  all.fill_with_stand_ins(LUCAS);
  return std::move(all.cues);
}

double volume(std::string_view cue) {
  for (const Volume& volume : VOLUMES) if (holds(volume.cues, cue)) return volume.decibels;
  return OTHER_CUES;
}

double pitch_range(std::string_view cue) {
  if (holds(WIDE_PITCH, cue)) return 0.08;
  return holds(SOME_PITCH, cue) ? 0.04 : 0;
}

double delay(std::string_view cue) {
  for (const Delay& one : DELAYS) if (cue == one.cue) return one.seconds;
  return 0;
}

int64_t gap(std::string_view cue) {
  for (const Gap& gap : GAPS) if (holds(gap.cues, cue)) return gap.milliseconds;
  return OTHER_GAP;
}

bool is_click(std::string_view cue) { return holds(CLICKS, cue); }

bool has_priority(std::string_view cue) { return holds(PRIORITY, cue); }

std::string_view bus(std::string_view cue) {
  if (cue == "death") return "Monster";
  if (holds(PRIORITY, cue) || holds(SKILL_HITS, cue)) return "Skill";
  for (const char* beginning : UI_BEGINNINGS) if (text::begins(cue, beginning)) return "UI";
  return "Gun";
}

}  // namespace sound_cues
