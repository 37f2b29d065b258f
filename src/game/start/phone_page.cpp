#include "game/start/phone_page.h"
#include "base/edition.h"
#include "engine/system/page.h"

namespace phone_page {
namespace {

constexpr const char* ASK = R"((function () {
  try {
    if (navigator.userAgentData && navigator.userAgentData.mobile) return true;
    const agent = navigator.userAgent || '';
    if (/Android|iPhone|iPad|iPod|Mobile|Silk|Kindle|IEMobile|Opera Mini/i.test(agent)) return true;
    return /Macintosh/.test(agent) && navigator.maxTouchPoints > 1;  // a tablet that says it is a computer
  } catch (e) { return false; }
}()))";

}  // namespace

bool is_phone() {
  if (!edition().web || !Page::current()) return false;
  if (edition().phone) return true;
  Value answer = Page::current()->run(ASK);
  return answer.flag() || answer.real() != 0;
}

}  // namespace phone_page
