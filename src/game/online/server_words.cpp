#include "game/online/server_words.h"
#include <unordered_map>
#include "base/locale.h"
#include "base/text.h"

namespace server_words {
namespace {

using Words = std::unordered_map<std::string, std::string>;

constexpr const char* CARDS_TOO_FAST = "Card drops came too fast. Close this box (X) and keep playing; no need to retry.";
const Words ENGLISH = {{"Too many card drops", CARDS_TOO_FAST}, {"Too many card drops for the Endless kills saved", CARDS_TOO_FAST}};

constexpr const char* OTHERWISE = "ทำรายการไม่สำเร็จ ลองใหม่อีกครั้ง";
const Words THAI = {
    {"Cannot connect to the server.", "เชื่อมต่อเซิร์ฟเวอร์ไม่ได้ ลองใหม่อีกครั้ง"},
    {"Connection interrupted. Retry safely with the same request.", "การเชื่อมต่อหลุด กดลองอีกครั้งได้เลย"},
    {"Invalid server response.", "เซิร์ฟเวอร์ตอบกลับผิดปกติ ลองใหม่อีกครั้ง"},
    {"Server is updating. Wait a moment and retry.", "เซิร์ฟเวอร์กำลังอัปเดต รอสักครู่แล้วลองใหม่"},
    {"Server rejected the request.", "เซิร์ฟเวอร์ไม่รับคำขอนี้ ลองใหม่อีกครั้ง"},
    {"Too many requests; retry later", "ส่งคำขอบ่อยเกินไป รอสักครู่แล้วลองใหม่"},
    {"Profile changed; refresh and retry", "ข้อมูลบัญชีเปลี่ยน กดรีเฟรชแล้วลองใหม่"},
    {"Transaction produced invalid profile", "ทำรายการไม่สำเร็จ ข้อมูลบัญชีไม่ถูกต้อง กรุณาติดต่อทีมงาน"},
    {"Operation not allowed", "ทำรายการนี้ไม่ได้"},
};  // the other texts join here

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
  if (!locale::thai()) return key;
  const std::string& translated = locale::translate(key);
  return translated != key && is_thai(translated) ? translated : OTHERWISE;
}

}  // namespace server_words
