/*
 * Builds the markup of a chat line. marked() writes the head, with channel, time and names, and
 * hands the typed text to marked_words(), which cuts it at its brackets. Linked things go to
 * thing(), the stretches between to with_ur() and on to written(), where they are escaped and
 * signs become pictures. The player's wishes set the text size and whether the time is shown. An
 * open chat gets links and running hues, a folded one plain colours.
 */
#include "game/social/chat_words.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/text/markup.h"
#include "game/goods/chat_link.h"
#include "game/goods/staff_tag.h"
#include "game/look/by_day.h"
#include "game/look/rarity_ui.h"
#include "game/social/chat_wishes.h"
#include "game/social/linked_things.h"

namespace chat_words {
namespace {

constexpr int MOST_SYSTEM_SIZE = 12;

struct Tone { std::string_view channel; Color ink; };
// marked() takes the ink from the entry whose name equals the line's channel, so a new channel
// needs its entry here.
constexpr Tone TONES[] = {{"All", rgb(0x76828f)}, {"Guild", rgb(0x2f8f4e)}, {"Whisper", rgb(0xb0468e)}, {"System", rgb(0xb97a12)}};
constexpr Color NAME_INK = rgb(0x3b6fb6), TO_INK = rgb(0xb0468e), QUIET = rgb(0x7d868b), GUILD_INK = rgb(0x1f6b35);

// The words go in as finished markup; written() and marked_name() escape what they are given
// before it gets here.
std::string in_color(Color ink, const std::string& words) { return "[color=#" + inked(ink).hex() + "]" + words + "[/color]"; }

// The signs that are most in use are little pictures; the rest are letters of the emoji font.
std::string written(std::string_view typed, int size) {
  constexpr uint32_t FIRST_SIGN = 0x2600;
  auto belongs_to_last = [](uint32_t sign) { return sign == 0xfe0f || sign == 0x200d || (sign >= 0x1f3fb && sign <= 0x1f3ff); };  // its form, its colour
  // A picture is a quarter larger than the letters, rounded down: size 14 gives 17.
  const std::string side = std::to_string(size * 5 / 4);
  std::string all;
  size_t from = 0;
  for (size_t at = 0; at < typed.size();) {
    const size_t begin = at;
    const uint32_t sign = text::next(typed, at);
    if (sign < FIRST_SIGN) continue;
    const std::string picture = "assets/emoji/" + std::to_string(sign) + ".png";
    // A sign without a picture stays in the stretch that began at from and is escaped with it
    // later.
    if (!package::here(picture)) continue;
    all += markup::escape(typed.substr(from, begin - from)) + "[img=" + side + "x" + side + "]" + picture + "[/img]";
    // Marks after the sign, such as a skin tone, are swallowed with it, since one picture stands
    // for the whole. from moves past those that belong; at may have read one sign too many and is
    // set back.
    for (from = at; at < typed.size() && belongs_to_last(text::next(typed, at));) from = at;
    at = from;
  }
  return all + markup::escape(typed.substr(from));
}

// It runs through all hues where one reads; the folded chat rests.
std::string shining(const std::string& words, bool open) {
  return open ? "[rainbow freq=0.35 sat=0.8 val=0.8][b]" + words + "[/b][/rainbow]" : in_color(rarity_ui::ur_tint, "[b]" + words + "[/b]");
}

std::string with_ur(std::string_view plain, bool open, int size) {
  auto joins = [&plain](size_t at) { return at < plain.size() && std::isalnum(static_cast<unsigned char>(plain[at])); };
  std::string all;
  size_t from = 0;
  for (size_t at = plain.find("UR"); at != std::string_view::npos; at = plain.find("UR", from)) {
    all += written(plain.substr(from, at - from), size);
    // "UR!" shines, "HOUR" does not: a letter or digit on either side makes it part of a longer
    // word.
    const bool word = !joins(at + 2) && (at == 0 || !joins(at - 1));
    all += word ? shining("UR", open) : "UR";
    from = at + 2;
  }
  return all + written(plain.substr(from), size);
}

std::string thing(std::string_view name, bool open) {
  const size_t dot = name.rfind("·");
  const bool ur = dot != std::string_view::npos && text::trim(name.substr(dot + std::string_view("·").size())) == "UR";
  const auto& linked = chat::room().things;
  const auto known = linked.find(std::string(name));
  const Color tone = known == linked.end() ? chat_link::PLAIN : known->second;
  // The name holds no brackets, as marked_words() cut it at the nearest ones, so it goes in
  // unescaped.
  const std::string words = "[lb]" + std::string(name) + "]";
  const std::string shown = ur || rarity_ui::is_ur(tone) ? shining(words, open) : in_color(tone, "[b]" + words + "[/b]");
  return open ? "[url=" + std::string(linked_things::LINK) + std::string(name) + "]" + shown + "[/url]" : shown;
}

// "[Jane · SSR]" is a thing that was linked. Everything else is shown as it was typed.
std::string marked_words(std::string_view typed, bool open, int size) {
  std::string all;
  for (size_t at = 0; at < typed.size();) {
    const size_t begin = typed.find('[', at), end = begin == std::string_view::npos ? begin : typed.find_first_of("[]", begin + 1);
    if (end == std::string_view::npos) return all + with_ur(typed.substr(at), open, size);
    const bool is_thing = typed[end] == ']' && end > begin + 1;
    // An opening bracket followed by another is plain text, and the second gets its own chance:
    // "[a [Jane · SSR]" gives "[a " and then the thing. Empty brackets stay as typed.
    all += with_ur(typed.substr(at, (is_thing ? begin : end) - at), open, size);
    if (is_thing) all += thing(typed.substr(begin + 1, end - begin - 1), open);
    at = end;
    if (typed[end] == ']') at++;
    if (typed[end] == ']' && !is_thing) all += "]";
  }
  return all;
}

std::string marked_name(const std::string& name, const std::string& uid, Color ink, bool link) {
  const std::string words = in_color(ink, "[b]" + markup::escape(name) + "[/b]");
  // The link is the bare uid, while that of a thing starts with linked_things::LINK, which tells
  // the two apart.
  return link && text::is_whole(uid) ? "[url=" + uid + "]" + words + "[/url]" : words;
}

}  // namespace

int size_of(const chat::Line& line) {
  const int64_t size = chat_wishes::now().text_size;
  return int(line.channel == "System" ? std::min<int64_t>(size, MOST_SYSTEM_SIZE) : size);
}

std::string marked(const chat::Line& line, bool open) {
  if (line.channel.empty()) return in_color(QUIET, line.text);
  const auto tone = std::find_if(std::begin(TONES), std::end(TONES), [&line](const Tone& one) { return one.channel == line.channel; });
  std::string all = "[font_size=" + std::to_string(size_of(line) - 2) + "]" + in_color(tone->ink, "[lb]" + locale::translate(line.channel) + "]");
  if (chat_wishes::now().time && line.at > 0) {
    const clocks::Date date = clocks::local_date(int64_t(line.at));
    all += " " + in_color(QUIET, format::fill("%02d:%02d", date.hour, date.minute));
  }
  all += "[/font_size] ";
  const bool by_system = line.channel == "System" && line.who == locale::translate("System");  // its channel says so already
  if (!line.who.empty() && !by_system) {
    // In the open chat one's own name is no link, but the name of the person one wrote to still
    // is.
    all += staff_tag::markup(line.tag) + marked_name(line.who, line.uid, NAME_INK, open && !line.mine);
    if (!line.to.empty()) all += " → " + staff_tag::markup(line.to_tag) + marked_name(line.to, line.to_uid, TO_INK, open);
    all += ": ";
  }
  const std::string words = marked_words(line.text, open, size_of(line));
  if (line.notice) return all + "[i]" + in_color(QUIET, words) + "[/i]";
  return all + (line.channel == "Guild" ? in_color(GUILD_INK, words) : words);
}

}  // namespace chat_words
