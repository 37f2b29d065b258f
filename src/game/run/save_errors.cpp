#include "game/run/save_errors.h"
#include "base/text.h"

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
    {"No matching active run", "This run was not found (it may have timed out).", "ไม่พบรอบนี้ (อาจหมดเวลาไปแล้ว)"},
    {"Sign in required", "Please sign in again.", "กรุณาเข้าสู่ระบบใหม่"},
    {"Too many requests; retry later", "Too many tries. Wait a moment, then retry.", "ส่งถี่เกินไป รอสักครู่แล้วลองใหม่"},
    {"Profile changed; refresh and retry", "Your account changed. Press retry.", "ข้อมูลบัญชีเปลี่ยน กดบันทึกอีกครั้ง"},
    {"Stage locked", "This stage is still locked.", "ด่านนี้ยังไม่ปลดล็อก"},
    {"Sector locked", "This stage is still locked.", "ด่านนี้ยังไม่ปลดล็อก"},
    {"Storage unavailable", "The server cannot save right now. Retry soon.", "เซิร์ฟเวอร์บันทึกไม่ได้ชั่วคราว ลองใหม่อีกครั้ง"},
    {"Cannot connect to the server.", "Cannot reach the server. Retry.", "เชื่อมต่อเซิร์ฟเวอร์ไม่ได้ ลองใหม่อีกครั้ง"},
    {"Connection interrupted. Retry safely with the same request.", "The connection dropped. Retry.", "การเชื่อมต่อหลุด กดบันทึกอีกครั้งได้เลย"},
    {"Invalid server response.", "The server answer was wrong. Retry.", "เซิร์ฟเวอร์ตอบกลับผิดปกติ ลองใหม่อีกครั้ง"},
    {"Server is updating. Wait a moment and retry.", "The server is updating. Wait a moment, then retry.", "เซิร์ฟเวอร์กำลังอัปเดต รอสักครู่แล้วกดบันทึกอีกครั้ง"},
    {"Server rejected the request.", "The server refused it. Retry.", "เซิร์ฟเวอร์ไม่รับ ลองใหม่อีกครั้ง"},
};

}  // namespace

Text words(const std::string& reason) {
  const std::string key = text::trim(reason);
  for (const Row& row : ROWS) if (key == row.reason) return both(row.english, row.thai);
  return both("Saving failed. Please retry.", "บันทึกไม่สำเร็จ ลองใหม่อีกครั้ง");
}

}  // namespace save_errors
