#include "game/run/save_errors.h"
#include "base/text.h"
#include "game/rules/refusals.h"

namespace save_errors {
namespace {

struct Row { const char *reason, *english, *thai; };

constexpr Row ROWS[] = {
    {"Invalid boss times", "The boss kill times looked wrong.", "เวลาฆ่าบอสผิดปกติ"},
    {"Boss count outside bounds", "The boss count looked wrong.", "จำนวนบอสผิดปกติ"},
    {"Kill count outside bounds", "The kill count looked wrong.", "จำนวนที่ฆ่าผิดปกติ"},
    {"Invalid run duration", "The run time looked wrong.", "เวลาเล่นรอบนี้ผิดปกติ"},
    {"Run completed too quickly", "The run ended too quickly.", "รอบนี้จบเร็วผิดปกติ"},
    {"Invalid run report", "The run data looked wrong.", "ข้อมูลรอบนี้ผิดปกติ"},
    {"Invalid score", "The run data looked wrong.", "ข้อมูลรอบนี้ผิดปกติ"},
    {"Invalid score timing", "The run data looked wrong.", "ข้อมูลรอบนี้ผิดปกติ"},
    {"Run rewards outside bounds", "The rewards looked wrong.", "ของรางวัลผิดปกติ"},
    {"Score already submitted", "This run was already saved.", "รอบนี้บันทึกไปแล้ว"},
    {refusals::NO_SUCH_RUN, "This run was not found (it may have timed out).", "ไม่พบรอบนี้ (อาจหมดเวลาไปแล้ว)"},
    {refusals::SIGN_IN, "Please sign in again.", "กรุณาเข้าสู่ระบบใหม่"},
    {refusals::TOO_MANY, "Too many tries. Wait a moment, then retry.", "ส่งถี่เกินไป รอสักครู่แล้วลองใหม่"},
    {refusals::PROFILE_CHANGED, "Your account changed. Press retry.", "ข้อมูลบัญชีเปลี่ยน กดบันทึกอีกครั้ง"},
    {"Stage locked", "This stage is still locked.", "ด่านนี้ยังไม่ปลดล็อก"},
    {"Sector locked", "This stage is still locked.", "ด่านนี้ยังไม่ปลดล็อก"},
    {refusals::NOT_KEPT, "The server cannot save right now. Retry soon.", "เซิร์ฟเวอร์บันทึกไม่ได้ชั่วคราว ลองใหม่อีกครั้ง"},
    {refusals::NO_CONNECTION, "Cannot reach the server. Retry.", "เชื่อมต่อเซิร์ฟเวอร์ไม่ได้ ลองใหม่อีกครั้ง"},
    {refusals::CUT_OFF, "The connection dropped. Retry.", "การเชื่อมต่อหลุด กดบันทึกอีกครั้งได้เลย"},
    {refusals::NONSENSE, "The server answer was wrong. Retry.", "เซิร์ฟเวอร์ตอบกลับผิดปกติ ลองใหม่อีกครั้ง"},
    {refusals::RENEWED, "The server is updating. Wait a moment, then retry.", "เซิร์ฟเวอร์กำลังอัปเดต รอสักครู่แล้วกดบันทึกอีกครั้ง"},
    {refusals::UNEXPLAINED, "The server refused it. Retry.", "เซิร์ฟเวอร์ไม่รับ ลองใหม่อีกครั้ง"},
};

}  // namespace

Text words(const std::string& reason) {
  const std::string key = text::trim(reason);
  for (const Row& row : ROWS) if (key == row.reason) return both(row.english, row.thai);
  return both("Saving failed. Please retry.", "บันทึกไม่สำเร็จ ลองใหม่อีกครั้ง");
}

}  // namespace save_errors
