#include "game/goods/gear_stat_text.h"
#include "base/format.h"
#include "base/locale.h"
#include "base/text.h"
#include "game/look/rating_stars.h"

namespace gear_stat_text {
namespace {

std::string line(const ItemStat& stat, bool next, int star_size) {
  std::string words = stat_name(name_of(stat.stat)) + "  " + amount(stat);
  if (next && stat.common) words += format::fill(" [color=#23863e]→ %.2f%%[/color]", shown_value(stat) + gear::common_scale_of(gear::config()));
  return words + "  " + rating_stars::bbcode(gear::option_count(stat.tier), star_size) + "\n";
}

}  // namespace

std::string stat_name(std::string_view key) {
  const auto& name = stat_table::of(stat_of(key)).name;
  return *name.english ? both(name.english, name.thai).shown() : text::upper(text::replace(key, "_", " "));
}

std::string signed_number(double value, int decimals) {
  std::string number = format::with_commas(format::trimmed(value, decimals));
  return value < 0 ? number : "+" + number;
}

double shown_value(const ItemStat& stat) { return stat_table::of(stat.stat).unit == stat_table::HP_A_SECOND ? stat.value : stat.value * 100; }
const char* unit(Stat stat) { return stat_table::of(stat).unit != stat_table::HP_A_SECOND ? "%" : locale::thai() ? " HP/วิ" : " HP/s"; }
std::string amount(const ItemStat& stat) { return signed_number(shown_value(stat)) + unit(stat.stat); }

std::string text(const gear::Definition& piece, bool next, Part part, int star_size) {
  std::string lines;
  for (const Part shown : {Part::COMMON, Part::FIXED}) {
    if (part != Part::ALL && part != shown) continue;
    const bool common = shown == Part::COMMON;
    lines += "[b][u]" + locale::translate(common ? "Common Stats" : "Fixed Stats") + "[/u][/b]\n";
    for (const ItemStat& stat : piece.modifiers) if (stat.common == common) lines += line(stat, next, star_size);
    lines += "\n";
  }
  if (part != Part::ALL || !piece.potential) return lines;
  return lines + locale::translate("Potential") + format::fill(": %d\n", *piece.potential) + locale::translate("Re-Potential") + format::fill(": %d / %d", piece.potential_resets, gear::MOST_RESETS);
}

}  // namespace gear_stat_text
