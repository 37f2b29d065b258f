// Is the browser that the game runs in a phone's? The status chip and the keyboard ask.
#pragma once

namespace phone_page {
bool is_phone();
}
