#include "engine/system/page.h"
#include "base/module_state.h"

namespace {
ModuleState<std::unique_ptr<Page>> page;
}  // namespace

Page* Page::current() { return page->get(); }
void Page::set_current(std::unique_ptr<Page> now) { *page = std::move(now); }
