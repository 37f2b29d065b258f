// A mail of every kind, the newest last: for players of the stand-in server, and for pictures of the page.
#pragma once
#include "base/clocks.h"
#include "base/locale.h"
#include "game/rules/boss_parts.h"
#include "game/rules/gear.h"
#include "game/rules/market_items.h"

inline Value sample_mails(Random& dice, int64_t now) {
  auto mail = [now](const char* id, int64_t hours, Text subject, Text body, Value rewards, Value attachments) {
    return dict_of("id", id, "kind", "system", "title", subject.shown(), "subject", subject.shown(), "body", body.shown(), "rewards", rewards, "attachments", attachments,
                   "claimed", false, "read", false, "created", now - hours * 3600, "expires", now + 29 * clocks::DAY);
  };
  Value gloves = gear::generate("gloves", "ssr", dice, gear::config());
  gloves.set("level", 7);
  const Value part = dict_of("kind", "boss_part", "boss", boss_parts::boss_ids()[0], "part", boss_parts::parts()[0], "quantity", 1);
  Value sold = mail("market_sample", 5, "Sold on the market", Text(), Value::dict(), Value::list());
  sold.set("market", dict_of("kind", "sold", "qty", 1, "item", gloves, "item_kind", "gear", "name_th", market_items::name_th(gloves), "plus", 7,
      "price", 1200, "total", 1200, "fee", 120, "net", 1080));
  Value letter = mail("letter_sample", 3, both("Tonight at the wall?", "คืนนี้เจอกันที่กำแพงไหม"),
      both("We still need somebody who can hit a spitter.\nBring soup!", "ยังขาดคนยิงแม่น ๆ อยู่\nเอาซุปมาด้วยนะ"), Value::dict(), Value::list());
  for (const auto& [name, value] : {std::pair("kind", "player"), std::pair("sender", "Nok"), std::pair("sender_uid", "20841577")}) letter.set(name, value);
  return list_of(
      mail("news_sample", 70, both("A quiet night", "คืนที่เงียบสงบ"), both("Nothing moved beyond the wall. Sleep well.", "ไม่มีอะไรขยับนอกกำแพงเลย หลับให้สบายนะ"), Value::dict(), Value::list()),
      mail("boss_sample", 26, both("From the boss hunt", "จากการล่าบอส"), both("This lay where it fell.", "ของชิ้นนี้ตกอยู่ตรงที่มันล้ม"), dict_of("crystals", 250),
           list_of(dict_of("kind", "gear", "uid", "sample_gloves", "gear", gloves), part, dict_of("kind", "material", "id", "moon_cheese", "quantity", 3))),
      sold, letter,
      mail("harvest_sample", 1, both("Thank you for the harvest!", "ขอบคุณสำหรับผลผลิต!"),
           both("Dear defender,\nthe barns are full, and half of it grew behind your wall. We packed a basket for you: draw a card, feed the cat, rest a little.\nSee you at the fire tonight!",
                "ถึงผู้พิทักษ์\nยุ้งฉางเต็มหมดแล้ว และครึ่งหนึ่งโตหลังกำแพงของคุณ เราจัดตะกร้าไว้ให้ สุ่มการ์ดสักใบ ให้อาหารแมว แล้วพักสักหน่อย\nคืนนี้เจอกันที่กองไฟ!"),
           dict_of("tickets", 10, "coins", 12500, "diamonds", 150), list_of(dict_of("kind", "produce", "crop", "corn", "quantity", 24), dict_of("kind", "material", "id", "mithril", "quantity", 2))));
}
