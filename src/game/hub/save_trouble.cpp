#include "game/hub/save_trouble.h"
#include "game/hub/game.h"
#include "game/look/thai_wrap.h"
#include "game/rules/player_profile.h"

namespace save_trouble {
namespace {

struct Words { Text title, text; };

Words words(const std::string& error) {
  if (error == PlayerProfile::RESTORED)
    return {both("SAVE RESTORED", "กู้คืนเซฟแล้ว"),
            both("Your last save cannot be read, so the one from just before it is loaded. From here on everything is saved as always.",
                 "อ่านเซฟล่าสุดไม่ได้ จึงโหลดเซฟก่อนหน้านั้นแทน ต่อจากนี้เกมจะบันทึกตามปกติ")};
  if (error == PlayerProfile::UNREADABLE)
    return {both("SAVE NOT READABLE", "อ่านเซฟไม่ได้"),
            both("Your save cannot be read. It stays as it is. You can play, but nothing will be saved.",
                 "อ่านเซฟไม่ได้ ไฟล์เดิมยังอยู่ครบ เล่นต่อได้ แต่จะไม่มีการบันทึก")};
  return {both("SAVING IS NOT POSSIBLE", "บันทึกไม่ได้"),
          both("The game cannot write your save. Please see that the disk has room and may be written to, then start the game again.",
               "เกมเขียนไฟล์เซฟไม่ได้ โปรดตรวจว่าดิสก์มีที่ว่างและเขียนได้ แล้วเปิดเกมใหม่")};
}

}  // namespace

void tell(Game& game, const std::string& error) {
  const Words says = words(error);
  const float details = error == PlayerProfile::RESTORED ? 0 : 52;  // for whoever helps the player
  Panel& body = named("SaveTrouble", game.open_modal(says.title, 226 + details, 650));
  Label& text = game.label(body, says.text, {32, 84, 586, 64}, 20).aligned(Across::CENTRE);
  text.wrap = true;
  thai_wrap::balance(text);
  if (details > 0) {
    const std::string reason = error == PlayerProfile::UNREADABLE ? "" : english(error).shown() + "\n";
    Label& label = game.label(body, exact(reason + game.profile->path), {32, 152, 586, 44}, 14, Game::INK_MUTED);
    label.wrap = label.clipped = true;
  }
  game.button(body, "Resume", {225, 160 + details, 200, 46}, [&game] { game.close_modal(); });
}

}  // namespace save_trouble
