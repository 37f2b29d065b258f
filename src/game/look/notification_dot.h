// The red dot on a button, tab or tile: something waits there, or so many things do. It looks for itself, four times a
// second, so no page has to think of it.
#pragma once
#include <functional>
#include "base/geometry.h"

class Control;
class Node;

inline constexpr const char* NOTIFICATION_DOT = "NotificationDot";
Control& notification_dot(Node& parent, Vec2 at, std::function<bool()> waits);
Control& notification_dot(Control& parent, std::function<bool()> waits);  // in its upper right corner
Control& count_badge(Control& parent, std::function<int64_t()> waiting);  // there too: how many; none at 0
