// Some things have to be read before anything else happens: such a page stays until one of its own buttons leads on. Nothing
// closes it, and what opens by itself meanwhile is not seen.
#pragma once
#include "engine/controls/control.h"

namespace staying_page {

inline constexpr const char* MARK = "page_stays";

inline void keep(Control& page) { page.marks.set(MARK, true); }
inline bool is(const Control* page) { return page && page->marks.has(MARK); }

}  // namespace staying_page
