#include "game/online/server_words.h"
#include <algorithm>
#include <unordered_map>
#include "base/locale.h"
#include "base/text.h"
#include "base/value.h"
#include "game/rules/refusals.h"

namespace server_words {
namespace {

using Words = std::unordered_map<std::string, std::string>;

constexpr const char* CARDS_TOO_FAST = "Card drops came too fast. Close this box (X) and keep playing; no need to retry.";
const Words ENGLISH = {{"Too many card drops", CARDS_TOO_FAST}, {"Too many card drops for the Endless kills saved", CARDS_TOO_FAST}};

constexpr const char *CANNOT = "ทำรายการนี้ไม่ได้", *LOCKED = "ด่านนี้ยังไม่ปลดล็อก", *ODD_RUN = "ข้อมูลรอบนี้ผิดปกติ";
constexpr const char* DROPS_TOO_FAST = "การ์ดดรอปถี่เกินไป กดปิด (X) แล้วเล่นต่อได้เลย ไม่ต้องกดลองใหม่";
constexpr const char* OTHERWISE = "ทำรายการไม่สำเร็จ ลองใหม่อีกครั้ง";
const Words THAI = {
    {refusals::NO_CONNECTION, "เชื่อมต่อเซิร์ฟเวอร์ไม่ได้ ลองใหม่อีกครั้ง"},
    {refusals::CUT_OFF, "การเชื่อมต่อหลุด กดลองอีกครั้งได้เลย"},
    {refusals::NONSENSE, "เซิร์ฟเวอร์ตอบกลับผิดปกติ ลองใหม่อีกครั้ง"},
    {refusals::RENEWED, "เซิร์ฟเวอร์กำลังอัปเดต รอสักครู่แล้วลองใหม่"},
    {refusals::UNEXPLAINED, "เซิร์ฟเวอร์ไม่รับคำขอนี้ ลองใหม่อีกครั้ง"},
    {refusals::TOO_MANY, "ส่งคำขอบ่อยเกินไป รอสักครู่แล้วลองใหม่"},
    {refusals::NOT_KEPT, "เซิร์ฟเวอร์บันทึกไม่ได้ชั่วคราว ลองใหม่อีกครั้ง"},
    {"Request too large", "ข้อมูลที่ส่งใหญ่เกินไป"},
    {refusals::PROFILE_CHANGED, "ข้อมูลบัญชีเปลี่ยน กดรีเฟรชแล้วลองใหม่"},
    {"Invalid stored profile", "ข้อมูลบัญชีผิดปกติ กรุณาติดต่อทีมงาน"},
    {"Transaction produced invalid profile", "ทำรายการไม่สำเร็จ ข้อมูลบัญชีไม่ถูกต้อง กรุณาติดต่อทีมงาน"},
    {refusals::NOT_ALLOWED, CANNOT},
    {"Social operation not allowed", CANNOT},
    {"Not found", "ไม่พบข้อมูลที่ขอ"},

    // ---- accounts ----
    {refusals::SIGN_IN, "กรุณาเข้าสู่ระบบใหม่"},
    {"Invalid login", "ชื่อผู้ใช้หรือรหัสผ่านไม่ถูกต้อง"},
    {"Sign-in failed", "เข้าสู่ระบบไม่สำเร็จ ลองใหม่อีกครั้ง"},
    {"Username already exists", "ชื่อผู้ใช้นี้มีคนใช้แล้ว"},
    {"Use a player account in the game", "ในเกมต้องใช้บัญชีผู้เล่น"},
    {"Password must contain 12–128 characters", "รหัสผ่านต้องมี 12–128 ตัว"},
    {"Username: 3–24 letters, numbers or underscore", "ชื่อผู้ใช้: ตัวอักษร ตัวเลข หรือ _ รวม 3–24 ตัว"},
    {"This recovery code is wrong or has expired. Ask an admin for a new one.", "โค้ดผิดหรือหมดอายุแล้ว ขอโค้ดใหม่จากแอดมิน"},
    {refusals::NO_SUCH_PLAYER, "ไม่พบผู้เล่นคนนี้"},
    {refusals::TERMS_OWED, "กรุณายอมรับข้อตกลงการใช้งานก่อน"},
    {"The terms have changed. Please read them again.", "ข้อตกลงมีการเปลี่ยนแปลง กรุณาอ่านอีกครั้ง"},
    {"You can change your country once every 30 days.", "เปลี่ยนประเทศได้ 1 ครั้งทุก 30 วัน"},

    // ---- names ----
    {"Enter a name.", "ใส่ชื่อ"},
    {"Too short (at least 2 letters).", "ชื่อสั้นไป (อย่างน้อย 2 ตัว)"},
    {"Too long: Thai 16 / other 10 letters.", "ยาวไป: ไทย 16 ตัว / อังกฤษ 10 ตัว"},
    {"Letters, numbers, space, _ - . only (no emoji).", "ใช้ได้แค่ตัวอักษร ตัวเลข เว้นวรรค _ - . (ไม่มีอีโมจิ)"},
    {"This name is reserved.", "ชื่อนี้สงวนไว้"},
    {"This account is linked already", "ไอดีนี้เชื่อมบัญชีนี้ไว้แล้ว"},
    {"Someone already has this name.", "ชื่อนี้มีคนใช้แล้ว"},

    // ---- drops ----
    {"Daily card drop limit reached", "วันนี้ได้การ์ดดรอปครบจำนวนแล้ว"},
    {"Daily Endless loot limit reached", "วันนี้ได้ของจากโหมดไม่รู้จบครบจำนวนแล้ว"},
    {"Invalid card drop", "การ์ดใบนี้ดรอปจากมอนตัวนี้ไม่ได้"},
    {"Monster cards drop in Endless after a win on that stage", "ต้องชนะด่านนี้ก่อน การ์ดมอนสเตอร์จึงจะดรอปในโหมดไม่รู้จบ"},
    {"Too many card drops", DROPS_TOO_FAST},
    {"Too many card drops for the Endless kills saved", DROPS_TOO_FAST},

    // ---- login calendars ----
    {"Already claimed today", "วันนี้รับไปแล้ว"},
    {"Link your account to claim", "ผูกบัญชีก่อนถึงรับได้"},
    {"This event is over", "กิจกรรมนี้จบแล้ว"},

    // ---- runs ----
    {"Hero not owned", "ยังไม่มีฮีโร่ตัวนี้"},
    {"Stage locked", LOCKED},
    {"Sector locked", LOCKED},
    {"Invalid stage", "ไม่พบด่านนี้"},
    {"Finish or abandon the active run first", "จบหรือออกจากรอบที่เล่นค้างอยู่ก่อน"},
    {"Finish the active mission first", "จบภารกิจที่เล่นค้างอยู่ก่อน"},
    {refusals::NO_SUCH_RUN, "ไม่พบรอบนี้ (อาจหมดเวลาไปแล้ว)"},
    {"Score already submitted", "รอบนี้บันทึกไปแล้ว"},
    {"Invalid boss times", "เวลาที่สู้บอสผิดปกติ"},
    {"Boss count outside bounds", "จำนวนบอสผิดปกติ"},
    {"Kill count outside bounds", "จำนวนมอนที่กำจัดผิดปกติ"},
    {"Invalid run duration", "เวลาที่เล่นผิดปกติ"},
    {"Run completed too quickly", "รอบนี้จบเร็วผิดปกติ"},
    {"Invalid run report", ODD_RUN},
    {"Invalid score", ODD_RUN},
    {"Invalid score timing", ODD_RUN},
    {"Run rewards outside bounds", "รางวัลของรอบนี้ผิดปกติ"},
    {"A damage test is already running", "มีการทดสอบดาเมจที่กำลังเล่นอยู่"},

    // ---- the Cash shop ----
    {"Could not load the shop. Try again.", "โหลดร้านไม่สำเร็จ ลองใหม่อีกครั้ง"},
    {"Sold out", "ของหมดแล้ว"},
    {"Limit reached", "ซื้อครบแล้ว"},
    {"Link account", "ผูกบัญชีก่อนซื้อ"},

    // ---- items, guild, market ----
    {"Insufficient cards", "การ์ดไม่พอ"},
    {"Not enough items", "ของไม่พอ"},
    {"Link your account (Google, Facebook or a username) to use the market", "ผูกบัญชีกับ Google, Facebook หรือชื่อผู้ใช้ก่อน จึงจะใช้ตลาดได้"},
    {"Not enough items in this listing", "ของในรายการขายนี้ไม่พอ"},
    {"Not enough selected food", "อาหารที่เลือกไว้ไม่พอ"},
    {"Two free equipment slots required", "ต้องมีช่องอุปกรณ์ว่าง 2 ช่อง"},
    {"Leave your current guild first", "ออกจากกิลด์ปัจจุบันก่อน"},
    {"Invalid guild name or icon", "ชื่อหรือไอคอนกิลด์ใช้ไม่ได้"},
    {"Keep at least one of each boss part", "ต้องเหลือชิ้นส่วนบอสไว้อย่างน้อยอย่างละ 1 ชิ้น"},
    {"This material cannot be sold", "วัสดุนี้ขายไม่ได้"},
    {"This listing belongs to another player", "รายการขายนี้เป็นของผู้เล่นคนอื่น"},
    {"Legacy listing must be bought as a whole stack", "รายการขายแบบเก่าต้องซื้อทั้งกอง"},
    {"Listing time must be 3, 12 or 24 hours", "ตั้งเวลาขายได้ 3, 12 หรือ 24 ชั่วโมง"},
    {"Listing total must exceed 10 Cash", "ราคารวมต้องมากกว่า 10 แคช"},
    {"Price must be an integer from 1–1000000 Cash", "ราคาต้องเป็นจำนวนเต็ม 1–1,000,000 แคช"},
    {"Quantity must be 1–1000", "จำนวนต้องอยู่ระหว่าง 1–1,000"},
};

// A translation that still holds two English words is none.
bool is_thai(const std::string& words) {
  int runs = 0, letters = 0;
  for (char c : words) {
    letters = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ? letters + 1 : 0;
    runs += letters == 2;
  }
  return runs < 2;
}

}  // namespace

std::string friendly(const std::string& reason) {
  const std::string key = text::trim(reason);
  const Words& known = locale::thai() ? THAI : ENGLISH;
  if (auto found = known.find(key); found != known.end()) return found->second;
  if (!locale::thai() || text::has_thai(key)) return key;
  const std::string& translated = locale::translate(key);
  return translated != key && is_thai(translated) ? translated : OTHERWISE;
}

Text why(const Value& reply) { return exact(friendly(reply["error"].text())); }

bool refuses(const Value& reply) {
  const int64_t status = reply["http_status"].whole();
  return status >= 400 && status < 500 && status != 401 && status != 408 && status != 429 && reply["error"].text() != refusals::TERMS_OWED;
}

bool is_lost(const Value& reply) {
  constexpr const char* LOST[] = {refusals::CUT_OFF, refusals::RENEWED, refusals::NONSENSE, refusals::SERVICE_SILENT, refusals::SERVICE_NONSENSE};
  const std::string& reason = reply["error"].text();
  return std::any_of(std::begin(LOST), std::end(LOST), [&reason](const char* one) { return reason == one; });
}

bool goes_again(const Value& reply) { return is_lost(reply) && !reply[SILENT].flag(); }

}  // namespace server_words
