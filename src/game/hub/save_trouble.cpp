#include "game/hub/save_trouble.h"
#include "base/clocks.h"
#include "base/files.h"
#include "base/text.h"
#include "engine/tree/tree.h"
#include "game/hub/game.h"
#include "game/look/question.h"
#include "game/look/thai_wrap.h"
#include "game/rules/account_progression.h"
#include "game/rules/player_profile.h"

namespace save_trouble {
namespace {

struct Words { Text title, text; };

// After an update was taken back, or on the second of two devices that share a save.
bool is_newer_games(const PlayerProfile& profile) {
  return PlayerProfile::parse_file(profile.path).value_or(Value())["schema_version"].whole() > PlayerProfile::SCHEMA_VERSION;
}

Words words(const std::string& error, bool newer) {
  if (error == PlayerProfile::UNREADABLE && newer)
    return {both("PLEASE UPDATE TRELVO", "กรุณาอัปเดต TRELVO"),
            both("Your save comes from a newer Trelvo. It stays as it is. You can play, but nothing will be saved.",
                 "เซฟนี้มาจาก Trelvo รุ่นใหม่กว่า ไฟล์เดิมยังอยู่ครบ เล่นต่อได้ แต่จะไม่มีการบันทึก")};
  if (error == PlayerProfile::RESTORED)
    return {both("SAVE RESTORED", "กู้คืนเซฟแล้ว"),
            both("Your last save cannot be read, so the one from just before it was loaded. From now on everything is saved as usual.",
                 "อ่านเซฟล่าสุดไม่ได้ จึงโหลดเซฟก่อนหน้านั้นแทน ต่อจากนี้เกมจะบันทึกตามปกติ")};
  if (error == PlayerProfile::UNREADABLE)
    return {both("SAVE NOT READABLE", "อ่านเซฟไม่ได้"),
            both("Your save cannot be read. It stays as it is. You can play, but nothing will be saved.",
                 "อ่านเซฟไม่ได้ ไฟล์เดิมยังอยู่ครบ เล่นต่อได้ แต่จะไม่มีการบันทึก")};
  return {both("SAVING IS NOT POSSIBLE", "บันทึกไม่ได้"),
          both("The game cannot write your save. Please check that the disk has free space and is not write-protected, then start the game again.",
               "เกมเขียนไฟล์เซฟไม่ได้ กรุณาตรวจว่าดิสก์มีที่ว่างและเขียนได้ แล้วเปิดเกมใหม่")};
}

// Nothing is deleted: whoever can repair the old save finds it beside the new one.
void start_anew(Game& game) {
  for (const std::string& file : {game.profile->path, game.profile->path + ".bak"})
    if (files::exists(file) && files::set_aside(file) != 0) return tell(game, "Cannot replace save; previous save preserved.");
  game.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
}

void ask_to_start_anew(Game& game) {
  const Question question{.title = both("START ANEW?", "เริ่มเกมใหม่ไหม?"),
                          .words = both("You begin as a new player, and saving works again. The old save stays in its folder under another name.",
                                        "คุณจะเริ่มเป็นผู้เล่นใหม่ และเกมจะบันทึกได้อีกครั้ง เซฟเดิมยังเก็บไว้ในโฟลเดอร์เดิมด้วยชื่ออื่น"),
                          .yes = both("Start anew", "เริ่มใหม่"), .warns = true};
  ask(game, question, [&game] { start_anew(game); }, [&game] { tell(game, PlayerProfile::UNREADABLE); });
}

// ---- another save ----

struct Other { std::string file; int level = 0; };

Other other_save(const std::string& path) {
  const std::string folder = path.substr(0, path.rfind('/') + 1), begin = path.substr(folder.size()) + ".unread-";
  Other best;
  for (const std::string& name : files::list(folder)) {
    if (!text::begins(name, begin)) continue;
    const Value record = PlayerProfile::parse_file(folder + name).value_or(Value());
    if (!PlayerProfile::valid(record) || account_progression::level(record) <= best.level) continue;
    best = {folder + name, account_progression::level(record)};
  }
  return best;
}

// What is not played on with stays, under a name that is not asked about again.
std::string resting_place(const std::string& path) { return path + ".other-" + std::to_string(int64_t(clocks::unix_time())) + ".bak"; }

void play_on_with(Game& game, const std::string& other) {
  const std::string& path = game.profile->path;
  using files::Rights;
  if (files::copy(path, resting_place(path), Rights::OWNER) != 0 || files::copy(other, path, Rights::OWNER) != 0)
    return tell(game, "Cannot replace save; previous save preserved.");
  files::remove(other);
  game.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
}

}  // namespace

void offer_other_save(Game& game) {
  const Other other = other_save(game.profile->path);
  if (other.file.empty()) return;
  Panel& body = named("SaveTrouble", game.open_modal(both("ANOTHER SAVE WAS FOUND", "พบเซฟอีกไฟล์หนึ่ง"), 280, 650));
  Label& text = game.label(body, both("It appeared in the game's folder while you were playing. Which one do you want to keep playing? The other one stays on this device.",
                                      "ไฟล์นี้เข้ามาในโฟลเดอร์ของเกมระหว่างที่คุณเล่น จะเล่นต่อกับเซฟไหน? อีกเซฟจะยังเก็บไว้ในเครื่องนี้"), {32, 84, 586, 92}, 20).aligned(Across::CENTRE);
  text.wrap = true;
  thai_wrap::balance(text);
  auto add = [&](const char* name, const Text& caption, int level, float x, Action pressed) {
    named(name, game.button(body, fill(caption, level), {x, 204, 270, 46}, std::move(pressed), 18));
  };
  add("SaveKeepThis", both("This one: level %d", "เซฟนี้: เลเวล %d"), account_progression::level(game.profile->state), 45, [&game, other] {
    files::move(other.file, resting_place(game.profile->path));
    game.close_modal();
  });
  add("SaveTakeOther", both("The one found: level %d", "เซฟที่พบ: เลเวล %d"), other.level, 335, [&game, other] { play_on_with(game, other.file); });
}

void tell(Game& game, const std::string& error) {
  const bool unreadable = error == PlayerProfile::UNREADABLE, newer = unreadable && is_newer_games(*game.profile), lost = unreadable && !newer;
  const Words says = words(error, newer);
  const float details = error == PlayerProfile::RESTORED ? 0 : 52;  // for whoever helps the player
  Panel& body = named("SaveTrouble", game.open_modal(says.title, 226 + details, 650));
  Label& text = game.label(body, says.text, {32, 84, 586, 64}, 20).aligned(Across::CENTRE);
  text.wrap = true;
  thai_wrap::balance(text);
  if (details > 0) {
    const std::string reason = unreadable ? "" : english(error).shown() + "\n";
    Label& label = game.label(body, exact(reason + game.profile->path), {32, 152, 586, 44}, 14, Game::INK_MUTED);
    label.wrap = label.clipped = true;
  }
  game.button(body, "Resume", {lost ? 105.0f : 225.0f, 160 + details, 200, 46}, [&game] { game.close_modal(); });
  if (lost) named("SaveStartAnew", game.button(body, both("Start anew", "เริ่มใหม่"), {345, 160 + details, 200, 46}, [&game] { ask_to_start_anew(game); }));
}

}  // namespace save_trouble
