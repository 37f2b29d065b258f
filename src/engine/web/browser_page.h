// The page that the browser shows, behind the interface that the game knows.
#pragma once
#include "engine/system/page.h"

std::unique_ptr<Page> browser_page();
